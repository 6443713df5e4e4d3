// Budgets and forecasts: one amount for a month and an account, perhaps also for a class or a customer or
// job.
//
// There is one budget for each kind, axis and fiscal year; its header number says which. Amounts have the
// signs of postings, so an income of 500.00 is -500.00 and actual and budget columns add up alike.
//
// A range of a profit and loss budget is the sum of its months; of a month it covers in part it gets its
// share of the days, so that neighbouring ranges always add up to the month. A balance sheet budget is the
// position at the end of the month that holds the range's last day.
#pragma once
#include "host/criteria/txcrit.h"
#include "host/foundation/callbacks.h"

enum BudgetKind : std::int32_t {
    kBudgetAccounts = 0,  // by account
    kBudgetClasses = 1,   // by account and class
    kBudgetJobs = 2,      // by account and customer or job
    kForecastAccounts = 6,
    kForecastClasses = 7,
    kForecastJobs = 8
};
enum BudgetAxis : std::int32_t {
    kBudgetOldAxis = 0,  // read as profit and loss
    kBudgetProfitAndLoss = 1,
    kBudgetBalanceSheet = 2
};

// Kind in bits 0 to 5, axis in bits 6 to 15, fiscal year (the calendar year it begins in) in bits 16 to 31.
// Stored in reports; a number without a year names the kind and axis alone.
constexpr std::int32_t EncodeBudgetHeaderRecNum(std::int32_t kind, std::int32_t axis, std::int32_t year) {
    return kind | axis << 6 | year << 16;
}
constexpr void DecodeBudgetHeaderRecNum(std::int32_t headerRecNum, std::int32_t& kind, std::int32_t& axis,
                                        std::int16_t& year) {
    kind = headerRecNum & 63;
    axis = headerRecNum >> 6 & 1023;
    year = std::int16_t(headerRecNum >> 16);
}

struct BudgetKey {
    constexpr explicit BudgetKey(std::int32_t recNum) { DecodeBudgetHeaderRecNum(recNum, kind, axis, year); }
    std::int32_t kind = 0, axis = 0;
    std::int16_t year = 0;
};

// The budget or the forecast of the same kind, axis and year.
constexpr std::int32_t SelectPlan(std::int32_t headerRecNum, bool forecast) {
    constexpr std::int32_t kKindBits = 63, kKinds = kForecastAccounts - kBudgetAccounts;
    const std::int32_t kind = headerRecNum & kKindBits, plain = kind >= kKinds ? kind - kKinds : kind;
    return (headerRecNum & ~kKindBits) | (forecast ? plain + kKinds : plain);
}

struct BudgetHeader {
    Util::TString name;        // at most 60 characters
    std::int32_t savedAt = 0;  // the newest one is the wizard's default
};
// False: no such budget. DBKey(337) walks the header numbers, so its last one is the newest year.
bool ReadBudgetHeader(std::int32_t headerRecNum, BudgetHeader& out);

// As the name or class of a question: only the amounts that have none.
constexpr std::int32_t kBudgetedForNone = -1;

// A question and its answer.
struct BudDateRangeTag {
    DateType32 from;  // no date: open
    DateType32 to;
    std::int32_t accnt = 0;  // records; 0 = not asked for, all together
    std::int32_t name = 0;   // a customer or job; who is neither counts as none
    std::int32_t clas = 0;
    BalType amount;  // out: debits positive; blank = nothing is budgeted
};
// Fills every amount. False: no company file is open. Only kind and axis of the header number count: the
// years are those that the ranges touch. Rows also have to pass the account, name and class selections of the
// criteria, and those of types of names; under one of items or others that budgets lack there is none.
bool BudGetDateRange(std::vector<BudDateRangeTag>& ranges, const TCritType& criteria,
                     std::int32_t headerRecNum);

// For writing: twelve months from the first one of the fiscal year; one without value is not budgeted.
struct BudgetRow {
    std::int32_t accnt = 0;
    std::int32_t name = 0;
    std::int32_t clas = 0;
    std::array<BalType, 12> months;
};
// Replaces the whole budget; no rows: deletes it. Then CNotifyDataBudgetChanged.
Util::Status SaveBudget(std::int32_t headerRecNum, const std::vector<BudgetRow>& rows);

struct CNotifyDataBudgetChanged {
    bool ignore = false;  // only a remark changed, reports stay as they are
};
