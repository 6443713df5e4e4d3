// The report procedure of stock reports, and what single ones do while they are made.
#include "engine/definitions/viewercallbacks.h"
#include "engine/manager/generation.h"
#include "engine/stock/rptinv.h"

bool CreateInvReport(TreeTAG* tree, ReportDefTag* report) {
    RptSyncCompareColumnsOption(report);
    ChooseItemRows(report);
    report->rowAxisTypeInUse = report->rowAxisType;
    report->hColAxis.reset();
    report->hSubColAxis.reset();
    if (!CreateTransReport(tree, report)) return false;
    report->rowsCumulative = report->hRowAxis->cumulative == kBalances;
    if (!report->bits.Has(RptBit::FromEarliestDate)) tree->flags.Set(TreeBit::AsOfTitles, false);
    tree->colCount = kInventoryCellsPerRow;
    return true;
}

MsgValue InvRptProc(ReportDefTag* report, RptProcMsgTag message, MsgValue tree, MsgValue) {
    return message == RptProcMsgTag::CreateReport && CreateInvReport(tree.To<TreeTAG>(), report);
}

void QtyOnHandBySiteCallback(ReportDefTag* report, RptMsgTag message, MsgValue read, MsgValue) {
    if (message == RptMsgTag::CellsPopulated) RefreshReportTitleWithSiteAndLocationName(report);
    if (message != RptMsgTag::TxListCreated) return;
    const bool filled = GenInvItemHistSmryColsNewSchema_WithSites(report);
    if (bool* answer = read.To<bool>()) *answer = filled;
}
