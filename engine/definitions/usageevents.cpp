#include "engine/definitions/rptdef.h"
#include "ui/customise/filterbar.h"

namespace {

constexpr unsigned kReportWindowEvent = 215;

void LogWindowAction(const char* window, const char* action, const TString& type) {
    SendTrackingEvent(kReportWindowEvent,
                      Util::FormatText("Window=%s,Action=%s,ReportType=%s", window, action, type));
}

}  // namespace

void LogReportWindowAction(const char* window, const char* action) { LogWindowAction(window, action, "NA"); }
void LogReportWindowActionWithType(const char* window, const char* action, int reportType) {
    LogWindowAction(window, action, Util::FormatText("%d", reportType));
}
