// What a report answers its view, and what single reports do when something happens to them.
//
// The view knows no kinds of report: it sends messages to the viewer callback in `TreeTAG::callBackProc`. The
// client callbacks belong to report types; their catalogue rows install them.
#pragma once
#include "engine/axes/rptaxis.h"

std::unique_ptr<RowHdrsTAG> FillInRowHdrs();

// Viewer callbacks by report kind: 0, 1, 2, 5 to 8, any other, 13, 10 and 9.
RTCallBackProc RTTransCallBackProc;
RTCallBackProc RTSummaryCallBackProc;
RTCallBackProc RTCFFCallBackProc;
RTCallBackProc RTAuditCallBackProc;
RTCallBackProc RTInvSmryCallBackProc;
RTCallBackProc RTInvWorksheetCallBackProc;
RTCallBackProc RTInvDetailCallBackProc;
RTCallBackProc RTDefaultCallBackProc;
RTCallBackProc RTReconDiscCallBackProc;
RTCallBackProc RTTransDetailCallBackProc;
RTCallBackProc RTTransHistoryCallBackProc;

// Reports whose rows are single transactions, and stock reports: they are built by procedures of their own.
bool CreateTransDetailReport(TreeTAG* tree, ReportDefTag* report);
[[nodiscard]] bool CreateInvReport(TreeTAG* tree, ReportDefTag* report);
RptProc TransHistRptProc;
RptProc InvRptProc;
// Opens the transaction of a line.
void TransHistoryReportKZ(ReportDefTag* report, NodeCount node, NodeCount lineOffset);
void TransDetailReportKZ(ReportDefTag* report, NodeCount node, NodeCount lineOffset);

// Client callbacks.
RptMsgProc CustomTransDetailRptMsgProc;
RptMsgProc FifoRptMsgProc;
RptMsgProc ItemPriceByCustomerRptMsgProc;
RptMsgProc ItemPriceRuleRptMsgProc;
RptMsgProc PriceRuleRptMsgProc;
RptMsgProc SOtoPORptMsgProc;
RptMsgProc TurnOverRptMsgProc;
RptMsgProc SiteTitleRptMsgProc;
RptMsgProc QtyOnHandBySiteCallback;
RptMsgProc WZReport1099UpdateProc;
RptMsgProc HandleRptMsgForBSOB;

// The two halves of a balance sheet differ in some column.
bool IsBalanceSheetOutOfBalance(const ReportDefTag* report);
void RefreshReportTitleWithSiteAndLocationName(ReportDefTag* report);
