// Questions about report types, and about what the company uses.
#include "engine/report/questions.h"
#include "engine/report/reportkeys.h"
#include "host/foundation/settings.h"

bool ContainsBasisSetting(StandardReportType type) {
    return DDM::HasProperty(type, DDM::ReportKeyTag::HasBasisSetting) || type == rpt::kNoReportType;
}
bool ContainsDateSetting(StandardReportType type) {
    return DDM::HasProperty(type, DDM::ReportKeyTag::HasDateSettings) ||
           StateReportFactory::isValidReport(type);
}
bool IsGraphReport(StandardReportType type) { return DDM::HasProperty(type, DDM::ReportKeyTag::IsGraph); }
bool IsKiroReport(StandardReportType type) { return DDM::HasProperty(type, DDM::ReportKeyTag::IsKiroReport); }

// ---- What the company uses

bool UOMUnitColumnIsEnabled() {
    const int units = PrefsTag::Current().GetUoMFeature();
    return units == 1 || units == 2;
}

bool HasPayrollItemsForAccount() {
    const PrefsTag& prefs = PrefsTag::Current();
    constexpr int kSlots = 10;
    for (int slot = 0; slot < kSlots; ++slot) {
        if (prefs.GetPRWage(slot).IsValid() || prefs.GetPRWH(slot).IsValid() ||
            prefs.GetPRTax(slot).IsValid()) {
            return true;
        }
    }
    return false;
}

bool IsInventoryRowCollapseEnabled() {
    static const bool enabled =
        KillSwitchHelper::IsFeatureEnabled("InventoryReportEnhancements", "RowCollapseEnabledInventory");
    return enabled;
}
