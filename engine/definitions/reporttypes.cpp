// What is known of a report type before there is a report. Types that are described by a class answer for
// themselves.
#include "engine/definitions/ddm.h"
#include "engine/definitions/rptdef.h"
#include "host/foundation/settings.h"

namespace {

struct TypeRange {
    int first;
    int last;
};
// clang-format off
constexpr TypeRange kWithBasis[] = {
    {0, 8}, {10, 11}, {19, 19}, {22, 23}, {26, 27}, {41, 44}, {47, 49}, {54, 59}, {61, 61}, {64, 73},
    {76, 78}, {80, 83}, {85, 88}, {96, 96}, {108, 111}, {113, 113}, {118, 119}, {131, 131}, {201, 207},
    {230, 234}, {237, 237}, {240, 240}, {242, 242}, {246, 248}, {250, 253}, {259, 259}, {262, 262},
    {265, 265}, {267, 271}, {273, 273}, {276, 276}, {278, 281}, {287, 292}, {294, 294}, {296, 296},
    {298, 298}, {301, 303}, {386, 387}, {392, 392}, {395, 395}, {398, 398}, {400, 400}, {403, 403},
    {406, 406}, {424, 424}, {9999, 9999},
};
constexpr TypeRange kWithDates[] = {
    {0, 16}, {18, 21}, {23, 23}, {25, 28}, {39, 39}, {41, 59}, {61, 90}, {92, 93}, {96, 97}, {104, 105},
    {107, 111}, {113, 113}, {115, 116}, {118, 122}, {124, 134}, {143, 146}, {155, 155}, {201, 205},
    {208, 208}, {230, 238}, {240, 242}, {246, 259}, {272, 276}, {278, 283}, {287, 292}, {294, 294},
    {296, 296}, {298, 298}, {301, 303}, {357, 358}, {360, 360}, {363, 363}, {381, 381}, {386, 387},
    {392, 393}, {395, 397}, {399, 399}, {402, 403}, {405, 413}, {415, 415}, {418, 418}, {421, 424},
    {428, 430}, {432, 432}, {484, 484},
};
constexpr TypeRange kGraphs[] = {{29, 38}, {243, 244}};
constexpr TypeRange kKiroReports[] = {
    {61, 73}, {77, 77}, {81, 81}, {83, 83}, {96, 97}, {110, 110}, {131, 131}, {232, 233}, {240, 240},
    {248, 249}, {258, 258}, {272, 272}, {395, 395},
};
// clang-format on

bool Answer(StandardReportType type, DDM::ReportKeyTag key, std::span<const TypeRange> types) {
    if (const auto* definition = DDM::ReportDefinitionManager::Instance().GetReportDefinition(type)) {
        return definition->GetBooleanProperty(key);
    }
    return std::ranges::any_of(
        types, [&](const TypeRange& range) { return int(type) >= range.first && int(type) <= range.last; });
}

}  // namespace

bool ContainsBasisSetting(StandardReportType type) {
    return Answer(type, DDM::ReportKeyTag::HasBasisSetting, kWithBasis);
}
bool ContainsDateSetting(StandardReportType type) {
    return Answer(type, DDM::ReportKeyTag::HasDateSettings, kWithDates) ||
           StateReportFactory::isValidReport(type);
}
bool IsGraphReport(StandardReportType type) { return Answer(type, DDM::ReportKeyTag::IsGraph, kGraphs); }
bool IsKiroReport(StandardReportType type) {
    return Answer(type, DDM::ReportKeyTag::IsKiroReport, kKiroReports);
}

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
