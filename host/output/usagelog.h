// The usage log: a local text file of what was done with reports, off by default. Nothing leaves the machine.
//
// [UsageLog] On=1 in the settings writes it to usage.log in the user's data folder.
#pragma once
#include "host/windows/types.h"

// What a record of two numbers tells.
//   Event              (3,1) balance sheet out of balance, (129,36) its help opened, (5,1) balance sheet by
//                      class set up
//   ReportCreated      (5, report type)
//   CommandLineExport  (17,128)
enum class TrackingPair : std::uint32_t { Event = 4, ReportCreated = 5, CommandLineExport = 6 };

class UsageLogger {
public:
    virtual ~UsageLogger() = default;
    virtual void LogTrackingPair(TrackingPair operation, std::uint32_t first, std::uint32_t second) = 0;
    virtual void LogTrackingEvent(std::uint32_t eventId, const Util::TString& text) = 0;
};

// What the user does in one window; the object belongs to its window.
class LogUserAction {
public:
    // The window was opened. The title may be null.
    void Form(HWND, std::int32_t kind, const char* title);
};

class Tracking_FunctionsInterface {
public:
    virtual ~Tracking_FunctionsInterface() = default;
    static constexpr const char* kKey = "Tracking_Functions::CTOR()::80be2cd9-2de3-42ad-ac54-cc6b9970df17";
    static constexpr const char* kLibrary = "usagetrk.dll";

    // Null while the log is off: callers then drop the record. Never deleted by callers.
    virtual UsageLogger* TrackingGetUsageLogger() = 0;
};
