// The report kinds: who answers the view, and who builds the report.
#include "engine/audittrail/audittrailreportdata.h"
#include "engine/definitions/catalogue.h"
#include "engine/definitions/viewercallbacks.h"
#include "engine/manager/generation.h"
#include "reports/lists/lrptmgr.h"
#include "reports/special/consolidatedreport.h"

namespace {

constexpr NodeCount kTxCellsPerRow = 37;

MsgValue BuildSummary(ReportDefTag* report, RptProcMsgTag message, MsgValue, MsgValue) {
    return message == RptProcMsgTag::CreateReport && CreateSummaryReport(&report->tree, report);
}

MsgValue BuildTransactions(ReportDefTag* report, RptProcMsgTag message, MsgValue, MsgValue) {
    return message == RptProcMsgTag::CreateReport && CreateTransReport(&report->tree, report);
}

// Kinds whose row axis groups whole transactions keep totals in every column.
MsgValue BuildGroupedTransactions(ReportDefTag* report, RptProcMsgTag message, MsgValue, MsgValue) {
    if (message != RptProcMsgTag::CreateReport) return 0;
    report->pAuditTrailList.reset();
    if (!CreateTransReport(&report->tree, report)) return 0;
    report->tree.colCount = kTxCellsPerRow;
    return 1;
}

MsgValue BuildDetail(ReportDefTag* report, RptProcMsgTag message, MsgValue, MsgValue) {
    return message == RptProcMsgTag::CreateReport && CreateTransDetailReport(&report->tree, report);
}

}  // namespace

// Tree kinds: 0 summary, 1 transaction lines, 2 to 4 inventory. Nothing makes a report of kind 3 or 4.
const ReportCallBackFuncTag ReportKindTable[15] = {
    {RT_SUMMARY, RTSummaryCallBackProc, BuildSummary, 0, false},
    {RT_TRANS, RTTransCallBackProc, BuildTransactions, 1, true},
    {RT_FORECAST, RTCFFCallBackProc, BuildSummary, 0, false},
    {RT_AUDIT, RTAuditCallBackProc, BuildGroupedTransactions, 1, true},
    {RT_INV_SUMMARY, RTInvSmryCallBackProc, InvRptProc, 2, true},
    {RT_INV_WORKSHEET, RTInvWorksheetCallBackProc, InvRptProc, 3, true},
    {RT_INV_DETAIL, RTInvDetailCallBackProc, InvRptProc, 4, true},
    {ReportTypeTag(3), RTDefaultCallBackProc, nullptr, 1, false},
    {ReportTypeTag(4), RTDefaultCallBackProc, nullptr, 1, false},
    {RT_HISTORY, RTTransHistoryCallBackProc, TransHistRptProc, 1, true},
    {RT_DETAIL, RTTransDetailCallBackProc, BuildDetail, 1, true},
    {RT_LIST, RTListCallBackProc, ListRptProc, 1, true},
    {RT_CONSOLIDATED, ConsolidatedReportViewerProc, BuildSummary, 0, false},
    {RT_DISCREPANCY, RTReconDiscCallBackProc, BuildGroupedTransactions, 1, true},
    {RT_NONE, nullptr, nullptr, 0, false},
};

bool RptKindUsesEdListDict(ReportTypeTag kind) {
    const auto* row = std::ranges::find(ReportKindTable, kind, &ReportCallBackFuncTag::reportKind);
    return row != std::end(ReportKindTable) && row->memorizesColumns;
}
