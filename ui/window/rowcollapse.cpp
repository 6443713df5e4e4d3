#include "ui/window/rowcollapse.h"

#include "engine/axes/rowchanges.h"
#include "engine/axes/rptaxis.h"
#include "engine/definitions/initialisers.h"
#include "engine/manager/creation.h"
#include "engine/manager/loggedfailure.h"
#include "engine/manager/useractions.h"
#include "engine/report/questions.h"
#include "engine/report/regeneration.h"
#include "engine/transactions/gathering.h"
#include "engine/view/repview.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "ui/customise/reportsearch.h"
#include "ui/window/buttonbar.h"
#include "ui/window/rptwind.h"

namespace {

constexpr int kTotalByUnsupported = 35;
constexpr int kColumnsWouldHide = 15064, kCollapse = 1;
constexpr short kTotalByList = 4;  // of the layout toolbar

bool Relayout(ReportDefTag* report) { return RepViewResetTree(report->tree.hRV, &report->tree, false); }

// Totals by class or item cannot be kept when detail lines are merged.
bool IsTotalByUnsupported(AxisType axis) { return int(axis) == 19 || int(axis) == 21; }

void TellUnsupported(ReportDefTag* report) {
    const PickListPtr choices = FormObjGetPickList(ToolbarGetObjHandle(report->hLayoutToolbar, kTotalByList));
    const TString totalBy =
        choices ? PickListGetText(*choices, std::int32_t(report->rowAxisType)) : TString();
    WZInfoMsgO(MsgText(HINSTANCE::Engine, texts::kWarnings, kTotalByUnsupported).Arg(totalBy));
}

// A parent whose only row says the same stays folded.
void FoldRepeatedRows(ReportDefTag* report) {
    if (report->reportType == RT_SUMMARY) SummaryRecalcDone(report);
    if (report->reportType == RT_TRANS) TxRecalcDone(report);
}

void ToggleCondensedDetail(ReportDefTag* report) {
    if (IsTotalByUnsupported(report->rowAxisType)) return TellUnsupported(report);
    const bool condense = !report->bits3.Has(RptBit3::DetailCondensed);
    report->bits3.Set(RptBit3::DetailCondensed, condense);
    const bool hidesColumns = condense && RptCondensedColumnsShown(report);
    if (hidesColumns && WZActionMessageO(kColumnsWouldHide) != kCollapse) {
        report->bits3.Set(RptBit3::DetailCondensed, false);
        return RptUpdateButtonBarTitles(report);
    }
    ApplyCondensedDetail(report);
    if (hidesColumns) TransDictChanged(report->tree.hRV);
    RptUpdateButtonBarTitles(report);
    PostRegenReport(report, true);
}

bool ToggleColumns(ReportDefTag* report) {
    const bool collapse = !report->bits3.Has(RptBit3::ColumnsCollapsed);
    report->bits3.Set(RptBit3::ColumnsCollapsed, collapse);
    AxisExpandCollapseForColumn(report->hColAxis.get(), collapse, true);
    if (Relayout(report)) return true;
    LogFailure("HorizontalCollapse: Relayout of report failed during Toggle Mode (Collapse Button click)");
    return false;
}

// A search looks at everything: folded rows and columns are opened. False: nothing was changed.
bool UnfoldForSearch(ReportDefTag* report) {
    if (report->bits3.Has(RptBit3::CanCondense)) {
        // Lines that are merged by the report's nature would not come back.
        if (!report->bits3.Has(RptBit3::DetailCondensed) || report->bits.Has(RptBit::NoCollapseRows))
            return true;
        report->bits3.Set(RptBit3::DetailCondensed, false);
        if (RptCondensedColumnsShown(report)) {
            LogFailure(
                "REPORT_SEARCH: Found unsupportted columns "
                "CheckForUnsupportableColumnsOnCondensedDetailReport");
            report->bits3.Set(RptBit3::DetailCondensed);
        } else {
            ApplyCondensedDetail(report);
        }
        RptUpdateButtonBarTitles(report);
        PostRegenReport(report, true);
        return true;
    }
    const FlagSet<RptBit> bitsBefore = report->bits;
    const FlagSet<RptBit3> bits3Before = report->bits3;
    report->bits.Set(RptBit::RowsCollapsed, false);
    AxisExpandCollapse(report->hRowAxis.get(), false, false);
    if (report->snapshotKind == kLiveReport && IsHorizontalCollapseAllowed(report)) {
        report->bits3.Set(RptBit3::ColumnsCollapsed, false);
        AxisExpandCollapseForColumn(report->hColAxis.get(), false, false);
    }
    if (Relayout(report)) {
        RptUpdateButtonBarTitles(report);
        return true;
    }
    report->bits = bitsBefore;
    report->bits3 = bits3Before;
    LogFailure("REPORT_SEARCH: Relayout of report failed during report search");
    return false;
}

}  // namespace

void ToggleExpandMode(ReportDefTag* report) {
    if (report->bits3.Has(RptBit3::CanCondense)) return ToggleCondensedDetail(report);
    const bool collapse = !report->bits.Has(RptBit::RowsCollapsed);
    AxisExpandCollapse(report->hRowAxis.get(), collapse, true);
    if (collapse && !HasRowsToCollapse(report->hRowAxis.get())) return;  // the user was told
    report->bits.Set(RptBit::RowsCollapsed, collapse);
    report->bits.Set(RptBit::CollapseIsForColumns, false);
    if (!collapse && report->snapshotKind == kLiveReport) FoldRepeatedRows(report);
    TrackReportUserAction(report, 0, "REPORTS_PERFORMANCE", "EXPAND_COLLAPSE_BUTTON", "REPORTS_MENU");
    if (Relayout(report))
        RptUpdateButtonBarTitles(report);
    else
        RptDestroy(report);
}

void ToggleExpandModeForColumn(ReportDefTag* report) {
    if (!report || !IsHorizontalCollapseAllowed(report)) return;
    constexpr unsigned kAllGroups = 2;  // of the usage log
    if (TryOrLog("HorizontalCollapse: Failed to apply the behavior on Collapse Column button click",
                 [report] { return ToggleColumns(report); }))
        SetColumnCollapseTitle(report);
    LogHorizontalCollapseUsage(report, kAllGroups, false);
}

bool ExpandRowColumnAndSearch(ReportDefTag* report, TString searchText) {
    if (!report) return false;
    const auto unfold = [report] { return UnfoldForSearch(report); };
    if (IsReportSearchExpandRows() && !TryOrLog("REPORT_SEARCH: Failed to Expand Row and Column", unfold))
        return false;
    report->search.text = searchText;
    GluePostMessage(report->hWnd, kMsgSearch);
    return true;
}
