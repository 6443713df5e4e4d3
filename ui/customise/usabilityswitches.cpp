#include "ui/customise/usabilityswitches.h"

#include "engine/report/rptdef.h"
#include "host/foundation/settings.h"
#include "host/windows/drawing.h"

namespace {

constexpr const char* kGroup = "UsabilityEnhancements";
constexpr int kPlainDpi = 96;

}  // namespace

bool CUsabilityVXCHelper::IsFeatureEnabled(const char* key) {
    return KillSwitchHelper::IsFeatureEnabledInVXC(kGroup, key);
}

TString CUsabilityVXCHelper::GetValue(const char* key) {
    return KillSwitchHelper::GetKeyValueFromVXC(kGroup, key);
}

bool CUsabilityVXCHelper::IsFeatureEnabledForReport(const char* featureKey, const char* forAllKey,
                                                    const char* listKey, const ReportDefTag* report) {
    return (IsFeatureEnabled(featureKey) && IsFeatureEnabled(forAllKey)) ||
           IsFeatureEnabledForGTMReports(featureKey, listKey, report);
}

bool CUsabilityVXCHelper::IsFeatureEnabledForGTMReports(const char* featureKey, const char* listKey,
                                                        const ReportDefTag* report) {
    if (!report || !IsFeatureEnabled(featureKey)) return false;
    const std::vector<TString> listed = FileSystem::VXC::GetValue2(kGroup, listKey).Tokenize(",");
    return std::ranges::count(listed, Util::FormatText("%d", report->requestedReportType)) != 0;
}

CXTPDpi::CXTPDpi(int dotsPerInch)
    : dotsPerInch_(UtilGetPrivateProfileInt("DPI", "BLOCKDPI", 0) == 1 ? kPlainDpi : dotsPerInch) {}

int CXTPDpi::ScaleY(int measure) const {
    return MulDiv(measure, std::max(dotsPerInch_, kPlainDpi), kPlainDpi);
}
int CXTPDpi::UnscaleX(int pixels) const { return MulDiv(pixels, kPlainDpi, dotsPerInch_); }

const CXTPDpi* XTPDpiHelper() {
    static const CXTPDpi screen(GetScreenDpi());
    return &screen;
}
