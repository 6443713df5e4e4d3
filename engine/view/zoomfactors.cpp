// Zoom: eight levels, kept as the user's choice, with the log lines that tell how it is used.
#include "engine/report/questions.h"
#include "engine/report/usage.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/reportfonts.h"
#include "host/foundation/settings.h"

namespace {

constexpr char kSettings[] = "UsabilityEnhancements";
constexpr char kStoredLevel[] = "REPORT_ZOOMLEVEL";
constexpr int kZoomLevels = kLargestZoomLevel + 1, kUsualLevel = 2;
constexpr double kScreenFactors[kZoomLevels] = {0.75, 0.9, 1.3, 1.4, 1.5, 1.75, 2.0, 2.25};
constexpr double kPrinterFactors[kZoomLevels] = {0.75, 0.85, 1.0, 1.05, 1.1, 1.15, 1.2, 1.25};

TString Setting(const char* key) { return FileSystem::VXC::GetValue2(kSettings, key); }
bool IsOn(const char* key) { return KillSwitchHelper::IsFeatureEnabledInVXC(kSettings, key); }

double FallbackFactor() {
    const TString factor = Setting("scaleFactor");
    return factor.IsEmpty() ? 1.0 : std::strtod(factor.c_str(), nullptr);
}

void LogUse(const char* event, const char* action, const char* access, const TString& text, bool usage) {
    Util::Ops::Log(Util::Ops::kMetrics, Util::Ops::kMetricsEvent, "Action=%s, Access=%s, Message=%s", action,
                   access, text);
    if (usage) LogReportUsageEvent(kFeatureUsageEvent, event, action, access, text);
}

// How much wider than at 100 % texts are on the screen.
double Enlargement(const ReportDefTag* report) {
    const double usual = GetZoomScaleFactor(kUsualLevel, false);
    const double factor = GetZoomScaleFactor(report->zoomLevel, false);
    if (!isZoomEnabledForReport(report) || usual <= 0 || factor <= 0 || factor == usual) return 1;
    return RptLetterGrowth(report->format.fonts[kTransactionFont].logFont, usual, factor);
}

}  // namespace

int StoredZoomLevel() {
    TString text;
    if (!DBPreferences::GetUserDBPreference(kStoredLevel, text)) return kUsualLevel;
    const bool isLevel = text.Length() == 1 && text[0] >= '0' && text[0] < '0' + kZoomLevels;
    return isLevel ? text[0] - '0' : kUsualLevel;
}

int Unzoomed(const ReportDefTag* report, int pixels) {
    return int(std::lround(pixels / Enlargement(report)));
}

int Zoomed(const ReportDefTag* report, int pixels) { return int(std::lround(pixels * Enlargement(report))); }

bool isZoomEnabledForReport(const ReportDefTag* report) {
    if (!IsOn("isZoomEnabled") || IsGraphReport(report->stdReportType)) return false;
    return !IsCommentedReport(report) || !IsOn("IsZoomDisabledForSnapShot");
}

bool IsZoomPersistenceEnabled(const ReportDefTag* report) {
    return !isZoomEnabledForReport(report) || IsOn("isZoomPersistenceEnabled");
}

int GetVXCOptimizationLevel() { return std::atoi(Setting("optimizationLevel").c_str()); }

double GetZoomScaleFactor(int zoomLevel, bool printer) {
    const std::size_t level = std::size_t(zoomLevel);
    const std::vector<TString> table =
        Setting(printer ? "printerScaleTable" : "scaleTable").Tokenize(" \t\r\n");
    if (table.empty()) {
        if (zoomLevel < 0 || zoomLevel >= kZoomLevels) return FallbackFactor();
        return printer ? kPrinterFactors[level] : kScreenFactors[level];
    }
    if (zoomLevel < 0 || level >= table.size()) return FallbackFactor();
    const double factor = std::strtod(table[level].c_str(), nullptr);
    return factor == -1.0 ? FallbackFactor() : factor;
}

void buildFontsForZoom(ReportDefTag* report, RVFontChangeInfoType* change, const char* action,
                       const char* access) {
    if (!report) {
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary,
                       "Invalid Report Handle sent to buildFontsForZoom");
        return;
    }
    const int stored = StoredZoomLevel();
    const int level = report->zoomLevel;
    const char* what = level == stored ? "No Change" : stored < level ? "ZoomIn" : "ZoomOut";
    if (level != stored && level < kZoomLevels && IsZoomPersistenceEnabled(report))
        Util::LocalOps::ReportStatus(
            DBPreferences::SetUserDBPreference(kStoredLevel, Util::FormatText("%d", level)));
    const TString message = Util::FormatText("BuildFontsForZoom CZL=%d, Zoom=%s", stored, what);
    doZoomLogging(report, action, access, message.c_str(), level != stored);
    BuildFonts(report->format, change, GetZoomScaleFactor(level, false));
}

void MakeFonts(ReportDefTag* report, RVFontChangeInfoType* change, const char* access) {
    constexpr double kOwnSize = -1.0;
    if (isZoomEnabledForReport(report)) return buildFontsForZoom(report, change, "ReportZoom", access);
    RptDeleteFonts(report->format);
    BuildFonts(report->format, change, kOwnSize);
}

void doZoomLogging(ReportDefTag* report, const char* action, const char* access, const char* message,
                   bool usage) {
    const int type = report ? int(report->stdReportType) : -1;
    const int level = report ? report->zoomLevel : -1;
    LogUse("WZDTZoom", action, access,
           Util::FormatText("WZDTZoom - Report ID=%d, TZL=%d, Message=%s", type, level, message), usage);
}

void doFeatureLogging(ReportDefTag* report, const char* feature, const char* action, const char* access,
                      const char* message, bool usage) {
    const int type = report ? int(report->stdReportType) : -1;
    LogUse(feature, action, access,
           Util::FormatText("%s - Report ID=%d, Message=%s", feature, type, message ? message : "No Message"),
           usage);
}
