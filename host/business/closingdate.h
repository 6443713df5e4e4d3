// The closing date: the books are closed up to and including that day.
//
// Saving a transaction compares with it and asks for confirmation; nothing is ever refused because of it.
// Every change is kept, for the report on exceptions.
#pragma once
#include "host/foundation/callbacks.h"
#include "host/foundation/dates.h"
#include "host/foundation/status.h"

struct ClosingDateState {
    DateType32 current;   // no date: the books are open
    DateType32 previous;  // the newest earlier entry of the history that had a date
    std::uint32_t currentSetAt = 0;
    std::uint32_t previousSetAt = 0;
};
const ClosingDateState& GetClosingDateState();  // from memory; all empty without a company file

// No date reopens the books; the same date as now changes nothing. Stores, then tells with
// CNotifyClosingDateChanged.
Util::Status SetClosingDate(DateType32 date, const Util::TString& userName);

struct CNotifyClosingDateChanged {
    DateType32 previous;  // before the change
    DateType32 current;
};

// One entry of the history.
class ClosingDate {
public:
    Util::TString GetClosingDate() const;                  // "12/31/2023"; "" = the date was cleared
    std::uint32_t GetClosingDateCreatedTimeStamp() const;  // 0 = not known (rows of other programs)
    Util::TString GetModUser() const;                      // "" = not known
    bool GetIsSDKApp() const;                              // the row was written by another program

private:
    friend struct ClosingDateHistory;
    DateType32 date_;
    std::uint32_t setAt_ = 0;
    Util::TString user_;
    bool byOtherProgram_ = false;
};
using ClosingDateHistoryList = std::vector<ClosingDate>;

struct ClosingDateHistory {
    static ClosingDateHistoryList Read();  // oldest first; empty: never set
};

// The tables of the closing date and of the account groups. Called once, before the first company file opens.
void RegisterCompanyFacts();
