/*
 * These are the shared steps behind `Write`: dates from the real clock, the accounts a document
 * needs, and the opening of the document itself. `Open` has to succeed before `fill` adds lines
 * through `AddItem` and `AddExpense`. Failures come back as false or null, which lets callers
 * chain the steps with `&&`.
 */
#include "testsupport/internal/testdocuments.h"

#include "host/shell/preferences.h"

namespace testentries {

DateType32 ClockToday() { return DateAndTimeToDate(GetWZRealSystemTime()); }

DateType32 AYearAgo() {
    const DateType32 today = ClockToday();
    const int month = today.GetMonth(), year = today.GetYear() - 1;
    // The day is cut to the length of the month a year earlier: 29 February 2024 gives 28 February
    // 2023.
    return CreateDate(std::min(today.GetDay(), DaysInMonth(month, year)), month, year);
}

bool NeedAccounts() {
    using enum AccntTypeType;
    // Stops at the first type that has no account and for which none can be made.
    return std::ranges::all_of(std::array{Receivable, Payable, Bank}, [](AccntTypeType type) {
        return FindFirstAccnt(type) != 0 || TestUtil::CreateTestAccount(type) != kNone;
    });
}

bool Open(CTransDocument& document, DateType32 date, int name) {
    LockReturnInfoType lock;
    // The lock comes before the first change. If it is refused, the document is left as it was.
    if (document.Lock(&lock) < 0) return false;
    document.SetSwitch(1);
    return Accepted({document.SetTransDate(date), document.SetName(Entry<CName>(name))});
}

CDocLine* AddItem(CTransDocument& document, int item) {
    CDocLine* line = nullptr;
    if (document.AddItemLine(line) < 0 || line->SetItem(Entry<CItem>(item)) < 0) return nullptr;
    // Without several sites the line is complete once it has its item, and no site is set.
    if (!PrefsTag::Current().GetMultiSite()) return line;
    const CSite standard = CSite::FindSpecial(SpecialSiteKind::Unspecified, SpecialAction::LookUp);
    return line->SetSite(standard) < 0 ? nullptr : line;
}

bool AddExpense(CTransDocument& document, const BalType& amount) {
    const int account = TestUtil::CreateTestAccount(AccntTypeType::Expense);
    CDocLine* line = nullptr;
    // The account is made before the line, so a failed account leaves no empty line behind.
    return account != kNone && document.AddExpenseLine(line) >= 0 &&
           Accepted({line->SetAmount(amount), line->SetAccount(CAccnt(account))});
}

}  // namespace testentries
