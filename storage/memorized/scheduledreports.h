// What scheduled reports need of the engine: the system's hourly task that starts the runner, the switch that
// turns the feature off, and the memorized reports to choose from. The schedules themselves are the
// program's.
#pragma once
#include <list>
#include <tuple>

#include "host/foundation/texts.h"

class ScheduledReportsHelper {
public:
    // True: the task exists, now or already. A half-made one is removed, and one that starts a program
    // elsewhere made anew: this one was moved.
    [[nodiscard]] static bool SetupScheduleReportTask();
    static bool ScheduleReportTaskExists();
    static bool DeleteScheduleReportTask();  // true: there is none afterwards
    [[nodiscard]] static bool EnableScheduleReportTaskIfDisabled();
    static Util::TString GetSchedulerAppPath();  // the program that the task starts

    // Once the switch has been read, the answer stays for the life of the process.
    static bool IsScheduledReportDeactivatedFromOCD();

    // Group name, own name, qualified name and the words for its dates.
    using Details = std::tuple<std::string, std::string, std::string, std::string>;
    static void GetMemorizedReportDetails(std::list<Details>& details);  // appends; groups are left out
    // Of the whole list, groups included; from 0. Empty: no such element.
    static void GetNumberOfMemorizedReports(int& count);
    static Util::TString GetNameOfNthMemorizedReport(int n);
};
