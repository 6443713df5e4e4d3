// What is done with the reports that were chosen in "Process Multiple Reports".
#pragma once
#include "storage/memorized/rptmem.h"

namespace memorized {

struct ChosenReport {
    TString name;
    CMemRpt memorized;
    std::optional<DateCritTag> dates;  // none: as memorized
    std::int32_t snapshotID = 0;       // of a commented report
};

// Each in the order of the form; whatever a failure keeps from being done is named to the user.
struct ChosenReports {
    std::vector<ChosenReport> memorized, commented;
};
void DisplayReports(const ChosenReports& chosen);
void PrintReports(const ChosenReports& chosen);  // the first asks for the printer
void EmailReports(const ChosenReports& chosen);  // one mail with a PDF of each

}  // namespace memorized
