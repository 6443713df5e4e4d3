// Line items of former versions of transactions, made from their audit records. The records stay the
// caller's.
#pragma once
#include "engine/audittrail/audittrailreportdata.h"
#include "engine/transactions/lineitem.h"

std::unique_ptr<ReportTransactionLineItem> CreateAuditTrailLineItem(
    const AuditTrailReportData::TransactionHeader& header,
    const AuditTrailReportData::TransactionLineItem& line);
// Of a deleted transaction little more is shown than that, when and by whom it was deleted.
std::unique_ptr<ReportTransactionLineItem> CreateDeletedLineItem(
    const AuditTrailReportData::TransactionHeader& header,
    const AuditTrailReportData::TransactionLineItem& line);
