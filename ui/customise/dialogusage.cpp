/*
 * Sends usage events for the dialog that customises a report: when it is opened, when columns are
 * chosen and when settings have changed. LogChanges compares the settings from before and after,
 * and passes on only a changed basis or a switched vendor column. Nothing is kept between calls,
 * so the caller must supply both states.
 */
#include "ui/customise/internal/dialogusage.h"

#include "engine/manager/useractions.h"
#include "engine/report/usage.h"
#include "engine/stock/rptinv.h"
#include "host/shell/reporttypes.h"
#include "ui/properties/transactionproperties.h"

namespace dialogusage {
namespace {

constexpr unsigned kColumnsEvent = 222, kBasisEvent = 231;

void LogAlternateVendors(const CRPTransaction& before, const CRPTransaction& after) {
    const StandardReportType type = before.GetStandardReport();
    if (!rpt::IsOneOf(type, {rpt::kValuationSummary, rpt::kStockStatusByItem}) || !HasOtherVendors()) return;
    const char* tag = type == rpt::kValuationSummary ? "STDREP_INV_VALSMRY" : "STDREP_INV_STOCKBYITEM";
    // Columns are matched by position, so `after` must have at least as many columns as `before`,
    // in the same order.
    for (int i = 0; i < before.GetColumnCount(); ++i) {
        const TransColTAG& column = before.GetColumn(i);
        if (!column.title || *column.title != "Alternate Vendors") continue;
        const bool isShown = after.GetColumn(i).flags.Has(TxColBit::Shown);
        if (isShown == column.flags.Has(TxColBit::Shown)) continue;
        const TString text = isShown ? "Alternate Vendors Field Turned: On, Report: "
                                     : "Alternate Vendors Field Turned: Off, Report: ";
        SendTrackingEvent(kFeatureUsageEvent, text + tag);
    }
}

// With a basis that is neither accrual nor cash, the text after "ToggledTo=" stays empty.
void LogBasis(const CReportProperties& settings) {
    TString text = "Event=CashAccrualToggle,From=CustomizeReport,ToggledTo=";
    if (settings.GetBasis() == kAccrualBasis) text += "Accrual";
    if (settings.GetBasis() == kCashBasis) text += "Cash";
    if (!settings.GetDefaultTitle().IsEmpty()) text += ", ReportTitle=" + settings.GetDefaultTitle();
    SendTrackingEvent(kBasisEvent, text);
}

}  // namespace

// The first event depends on the preference; the second is sent at every call.
void LogOpened(ReportDefTag* report, const TString& title, int startTab, const char* selectedFilter) {
    if (PrefsTag::IsPrePaymentFeatureEnabled("PREPAYMENTSO_REPORT")) {
        LogReportUsageEvent(
            kFeatureUsageEvent, "FEATURE_DISCOVERY", "ModifyReportFeatureUsed", "Reports",
            Util::FormatText(" ReportName=%s, tabId=%d, selectedFilter=%s", title, startTab, selectedFilter));
    }
    TrackReportUserAction(report, 0, "REPORTS_PERFORMANCE", "CUSTOMIZE_DISPLAY", "REPORTS_MENU");
}

void LogChanges(const CReportProperties& before, const CReportProperties& after) {
    // The cast gives null for settings that are not a CRPTransaction. Their columns are then
    // skipped, but the basis is still compared.
    const auto* columnsBefore = dynamic_cast<const CRPTransaction*>(&before);
    const auto* columnsAfter = dynamic_cast<const CRPTransaction*>(&after);
    if (columnsBefore && columnsAfter) LogAlternateVendors(*columnsBefore, *columnsAfter);
    if (before.GetBasis() != after.GetBasis()) LogBasis(after);
}

void LogColumnsChosen(StandardReportType type) {
    if (rpt::IsOneOf(type, {rpt::kStockStatusByItem, rpt::kValuationSummary, rpt::kShortageByItem}))
        SendTrackingEvent(kColumnsEvent, Util::FormatText("CustomizeColumns, ReportID=%d", type));
}

}  // namespace dialogusage
