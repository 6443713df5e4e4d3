#include "engine/report/usage.h"

#include "engine/report/siblingproxies.h"
#include "host/foundation/platform.h"

void SendTrackingEvent(unsigned eventId, const TString& text) {
    if (UsageLogger* logger = TrackingGetUsageLogger()) logger->LogTrackingEvent(eventId, text);
}

void LogUsagePair(TrackingPair operation, std::uint32_t first, std::uint32_t second) {
    if (UsageLogger* logger = TrackingGetUsageLogger()) logger->LogTrackingPair(operation, first, second);
}

// One line of name=value pairs and the process's session.
void LogReportUsageEvent(unsigned eventId, TString event, TString userAction, TString accessPoint,
                         TString parameters) {
    static const TString session = Util::NewUuidText();
    TString record;
    const std::pair<const char*, const TString*> pairs[] = {{"Event=", &event},
                                                            {"UserAction=", &userAction},
                                                            {"AccessPoint=", &accessPoint},
                                                            {"PARAMS=", &parameters}};
    for (const auto& [name, value] : pairs) {
        if (!value->IsEmpty()) record = record + name + *value + ",";
    }
    SendTrackingEvent(eventId, record + "SessionID=" + session);
}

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
