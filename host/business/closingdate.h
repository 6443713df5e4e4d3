#pragma once
#include "host/foundation/callbacks.h"
#include "host/foundation/dates.h"
#include "host/foundation/status.h"
struct ClosingDateState {  // dates are null when there is none, times 0
    // previous: the newest earlier entry of the history that had a date
    DateType32 current, previous;
    std::uint32_t currentSetAt, previousSetAt;  // when that entry was made
};
const ClosingDateState& GetClosingDateState();  // from memory; all empty without a company file.
                                                // host/shell: GetCurrentClosingDate and its three relatives
// null date: reopens the books. The same date as
Util::Status SetClosingDate(DateType32 date, const Util::TString& userName);
// now changes nothing. Stores, then CNotifyClosingDateChanged
class ClosingDate {  // one entry of the history
public:
    Util::TString GetClosingDate() const;                  // "12/31/2023"; "" = the date was cleared
    std::uint32_t GetClosingDateCreatedTimeStamp() const;  // 0 = not known (rows of other programs)
    Util::TString GetModUser() const;                      // "" = not known
    bool GetIsSDKApp() const;                              // the row was written by another program
};
using ClosingDateHistoryList = std::vector<ClosingDate>;
// oldest first; empty: never set
struct ClosingDateHistory {
    static ClosingDateHistoryList Read();
};

// before and after; null = none
struct CNotifyClosingDateChanged {
    DateType32 previous, current;
};
// adds the tables of this target to the schema; StartShell of host/shell calls it
void RegisterCompanyFacts();
