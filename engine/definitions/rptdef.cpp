// The members of a report are declared in rptdef.h by name alone; here they are complete, so that a report
// can be made and ended.
#include "engine/definitions/rptdef.h"

#include "engine/axes/rptaxis.h"
#include "engine/definitions/txdict.h"
#include "engine/transactions/rpttx.h"
#include "host/output/usagelog.h"
#include "reports/lists/lrptmgr.h"
#include "reports/special/audittrailreportdata.h"
#include "reports/special/specialreports.h"
#include "storage/snapshots/rptsnapshot.h"
#include "ui/customise/filterbar.h"
#include "ui/properties/reportproperties.h"
#include "ui/window/rptwind.h"

ReportDefTag::ReportDefTag() { tree.hReport = this; }
ReportDefTag::~ReportDefTag() = default;

void ReportDefTag::CloseList::operator()(TxListTag* list) const { CloseTxList(list); }

KDTReportClientData::KDTReportClientData(unsigned firstValue, unsigned secondValue, bool thirdValue)
    : first(firstValue), second(secondValue), third(thirdValue) {}
