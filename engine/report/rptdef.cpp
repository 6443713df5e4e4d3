#include "engine/report/rptdef.h"

#include "engine/report/txdict.h"
#include "host/journal/transaction.h"
#include "host/journal/txlist.h"
#include "host/lists/eldictionary.h"

ReportDefTag::ReportDefTag() { tree.hReport = this; }
ReportDefTag::~ReportDefTag() = default;

void ReportDefTag::CloseList::operator()(TxListTag* list) const { CloseTxList(list); }

ListReportDefTag::ListReportDefTag() = default;
ListReportDefTag::~ListReportDefTag() = default;
