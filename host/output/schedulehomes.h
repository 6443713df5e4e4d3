// Where schedules run: for the user who set them up, on his computer and for that very company file.
//
// A company file is copied and handed on, and others open it; its schedules are in all of these. So each
// user's settings, which only he can read, list those that he has set up, with their folders and passwords.
// All others write nothing for him.
#pragma once
#include "host/output/schedules.h"

// The company files with schedules of this user.
std::vector<Util::TString> ScheduledCompanies();

enum class ScheduleHome {
    Here,
    Elsewhere,  // another user, computer or copy
    Unsettled   // the user decides: it comes from an older program, its company file was moved, or it has
                // another folder than it was given here, such as from a backup
};
ScheduleHome HomeOf(const ReportSchedule& schedule);  // of the open company

// From now on it runs here. False: the settings cannot be written, and it does not.
[[nodiscard]] bool SetUpHere(const ReportSchedule& schedule, const Util::TString& password);
// It does not, and is no longer unsettled.
[[nodiscard]] bool KeepFromHere(const ReportSchedule& schedule);
// It was deleted.
[[nodiscard]] bool ForgetHome(const ReportSchedule& schedule);

// For its PDF files; empty: none is known here.
Util::TString GetSchedulePassword(const ReportSchedule& schedule);

// Several company files may have one name and one folder for their PDF files. Which of them the open one is,
// from 1 on; it keeps its number.
std::size_t NumberAmongNamesakes(const Util::TString& folder, const Util::TString& companyName);
