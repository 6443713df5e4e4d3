// The steps that every test transaction takes: made, locked, dated and named; filled; saved and closed.
#pragma once
#include "testsupport/internal/testentries.h"

namespace testentries {

// By the real clock, whatever day the program takes for today.
DateType32 ClockToday();
DateType32 AYearAgo();

// Documents take the first account of a type: there must be one.
[[nodiscard]] bool NeedAccounts();

[[nodiscard]] bool Open(CTransDocument& document, DateType32 date, int name);

// The saved document; null when it was not made, or a step or `fill` answered false.
template <class Document, class Fill>
std::unique_ptr<Document> Write(DateType32 date, int name, Fill fill) {
    std::unique_ptr<Document> document = NewTestDocument<Document>();
    const bool saved = document && NeedAccounts() && Open(*document, date, name) && fill(*document) &&
                       document->Save() >= 0 && document->Close() >= 0;
    return saved ? std::move(document) : nullptr;
}

// A line with nothing but the item and, in a company with several sites, the standard site. Null: refused.
CDocLine* AddItem(CTransDocument& document, int item);

// On a new expense account.
[[nodiscard]] bool AddExpense(CTransDocument& document, const BalType& amount);

}  // namespace testentries
