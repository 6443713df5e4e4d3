// Which reports offer to collapse rows and columns, and the usage log of collapsed columns.
#include "engine/report/axiskinds.h"
#include "engine/report/questions.h"
#include "engine/report/usage.h"
#include "host/foundation/settings.h"

bool IsHorizontalCollapseAllowed(const ReportDefTag* report) {
    static const bool enabled = KillSwitchHelper::IsFeatureEnabled("HorizontalCollapse", "FeatureEnabled");
    if (!report || (report->colAxisType != axis::kCustomers && report->colAxisType != axis::kClasses))
        return false;
    return enabled;
}

// Commented reports keep the state that they were frozen with.
bool IsLevelCollapseAllowed(const ReportDefTag* report) { return report->snapshotKind == kLiveReport; }

void LogHorizontalCollapseUsage(ReportDefTag* report, unsigned action, bool individually) {
    constexpr unsigned kIndividually = 3;
    static const std::pair<unsigned, const char*> kActions[] = {
        {0, "ReportOpened"},
        {1, "UserChoosedCustomerJobOrClassFilter"},
        {2, "CollapseColumnBtnClicked"},
        {kIndividually, "IndividualCollapseClicked"},
        {107, "Print"},
        {1805, "SaveAsPDF"},
        {6881, "PrintWithGrid"},
        {16254, "CreateNewWorkSheet"},
        {16255, "UpdateExistingWorkSheet"},
    };
    if (!IsHorizontalCollapseAllowed(report)) return;
    const auto* known = std::ranges::find(kActions, action, &std::pair<unsigned, const char*>::first);
    TString text = Util::FormatText(
        "BraskInitiative=HorizontalCollapse,ReportType=%d,ColumnAxis=%s,CollapseColumnBtnStatus=%d,"
        "Function=%s",
        int(report->stdReportType), report->colAxisType == axis::kCustomers ? "AXIS_CUSTOMER" : "AXIS_CLASS",
        int(report->bits3.Has(RptBit3::ColumnsCollapsed)), known == std::end(kActions) ? "" : known->second);
    if (action == kIndividually)
        text += Util::FormatText(",isIndividualColumnCollapsed=%d", int(individually));
    SendTrackingEvent(kFeatureUsageEvent, text);
}
