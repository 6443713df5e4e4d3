// The report procedure of stock reports, and what single ones do while they are made.
#include "engine/definitions/viewercallbacks.h"
#include "engine/manager/generation.h"
#include "engine/manager/useractions.h"
#include "engine/stock/rptinv.h"
#include "host/foundation/settings.h"

namespace {

// Items stand under their categories unless the user hides those.
void ChooseItemRows(ReportDefTag* report) {
    static const bool canHide =
        KillSwitchHelper::IsFeatureEnabled("InventoryReportEnhancements", "HideCategoryEnabled");
    const StandardReportType type = report->stdReportType;
    if (!canHide ||
        !rpt::IsOneOf(type, {rpt::kValuationSummary, rpt::kStockStatusByItem, rpt::kShortageByItem}))
        return;
    const AxisType flat = type == rpt::kValuationSummary ? axis::kValuationSummary : axis::kInventoryItems;
    if (report->hideCategory) {
        report->rowAxisType = flat;
        TrackReportUserAction(report, 0, "REPORTS_PERFORMANCE", "HIDE_CATEGORY", "REPORTS_MENU");
    } else if (PrefsTag::Current().GetActivateCategories()) {
        report->rowAxisType = axis::kItemsByCategory;
    } else if (report->rowAxisType == axis::kItemsByCategory) {
        report->rowAxisType = flat;
    }
}

}  // namespace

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
