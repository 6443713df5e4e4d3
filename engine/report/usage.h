// What is logged of the use of reports. Nothing is, and nothing fails, while nobody keeps it.
#pragma once
#include "engine/report/rptdef.h"
#include "host/output/usagelog.h"

inline constexpr unsigned kFilterUsageEvent = 222, kFeatureUsageEvent = 242;

void SendTrackingEvent(unsigned eventId, const TString& text);
void LogUsagePair(TrackingPair operation, std::uint32_t first, std::uint32_t second);
void LogReportUsageEvent(unsigned eventId, TString event, TString userAction, TString accessPoint,
                         TString parameters);

// What happened in report windows; without the second's type "NA" is logged.
void LogReportWindowAction(const char* window, const char* action);
void LogReportWindowActionWithType(const char* window, const char* action, int reportType);
