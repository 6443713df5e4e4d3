#pragma once
#include "host/criteria/txcrit.h"
#include "host/foundation/callbacks.h"
enum BudgetKind : std::int32_t {  // low six bits of a header number
    // by account; by account and class; by account and customer:job
    kBudgetAccounts = 0,
    kBudgetClasses = 1,
    kBudgetJobs = 2,
    // the same for forecasts. 3 to 5: kinds of old files, never made here
    kForecastAccounts = 6,
    kForecastClasses = 7,
    kForecastJobs = 8
};
// 0 is read as 1
enum BudgetAxis : std::int32_t { kBudgetOldAxis = 0, kBudgetProfitAndLoss = 1, kBudgetBalanceSheet = 2 };

// kind in bits 0 to 5, axis in bits 6 to 15, fiscal year (the calendar year it begins in) in bits 16 to 31.
// Stored in reports.
constexpr std::int32_t EncodeBudgetHeaderRecNum(std::int32_t kind, std::int32_t axis, std::int32_t year) {
    return kind | axis << 6 | year << 16;
}
constexpr void DecodeBudgetHeaderRecNum(std::int32_t headerRecNum, std::int32_t& kind, std::int32_t& axis,
                                        std::int16_t& year) {
    kind = headerRecNum & 63;
    axis = headerRecNum >> 6 & 1023;
    year = std::int16_t(headerRecNum >> 16);
}
// ; the constants 64, 65, kinds 0 to 2, no year

// name: 60 characters; savedAt: the newest one is the wizard's default
struct BudgetHeader {
    Util::TString name;
    std::int32_t savedAt = 0;
};
// false: no such budget. The numbers come from DBKey(337)
bool ReadBudgetHeader(std::int32_t headerRecNum, BudgetHeader& out);
// of host/journal, ascending, so Last is the newest year
struct BudDateRangeTag {                         // a question and its answer
    DateType32 from, to;                         // null: open
    std::int32_t accnt = 0, name = 0, clas = 0;  // record numbers; 0 = not asked for, all together
    BalType amount;                              // out: debits positive; blank = nothing is budgeted
};
// Fills every amount. false: no company file is open. Only kind and axis of the header number count: the
// years are those that the ranges touch. Rows also have to pass the account, name and class selections of the
// criteria.
bool BudGetDateRange(std::vector<BudDateRangeTag>& ranges, const TCritType& criteria,
                     std::int32_t headerRecNum);

// Writing: the budget form, the sample company, tests
// from the first month of the fiscal year
struct BudgetRow {
    std::int32_t accnt = 0, name = 0, clas = 0;
    std::array<BalType, 12> months;
};
Util::Status ReadBudget(std::int32_t headerRecNum, std::vector<BudgetRow>& rows);
// replaces the whole budget; no rows: deletes it
Util::Status SaveBudget(std::int32_t headerRecNum, const std::vector<BudgetRow>& rows);
// ignore: only a remark changed, reports stay as they are
struct CNotifyDataBudgetChanged {
    bool ignore = false;
};
