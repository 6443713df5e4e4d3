// Usage records of reports: one line of name=value pairs and the process's session.
#include "host/foundation/platform.h"
#include "output/repprint.h"
#include "output/siblingproxies.h"

void LogReportUsageEvent(unsigned eventId, TString event, TString userAction, TString accessPoint,
                         TString parameters) {
    static const TString session = Util::NewUuidText();
    UsageLogger* logger = TrackingGetUsageLogger();
    if (!logger) return;
    TString record;
    const std::pair<const char*, const TString*> pairs[] = {{"Event=", &event},
                                                            {"UserAction=", &userAction},
                                                            {"AccessPoint=", &accessPoint},
                                                            {"PARAMS=", &parameters}};
    for (const auto& [name, value] : pairs) {
        if (!value->IsEmpty()) record = record + name + *value + ",";
    }
    logger->LogTrackingEvent(eventId, record + "SessionID=" + session);
}

void LogUsagePair(TrackingPair operation, std::uint32_t first, std::uint32_t second) {
    if (UsageLogger* logger = TrackingGetUsageLogger()) logger->LogTrackingPair(operation, first, second);
}
