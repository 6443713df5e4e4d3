// What several steps of commented reports tell the user and the log.
#pragma once
#include "storage/snapshots/rptsnapshot.h"

namespace snapshot {

inline constexpr int kCommentedReportLock = 47;  // the feature of which the host tells who holds it

enum class Warning {
    NotSaved = 1,
    DamagedData = 2,
    FileBusy = 3,
    TooManyComments = 4,
    Unexpected = 5,
    NoMemory = 6,
    NotDeleted = 7,
    Vanished = 8  // while it was being saved
};
void Warn(Warning warning);

inline TString WindowTitle(const TString& name) { return "Comment on Report: " + name; }

// Stops the load timer and, when it ran, logs `what` with the rows of the report and the time.
void LogLoadingTime(const TString& what, const ReportDefTag& report);

}  // namespace snapshot
