// The codes of the fixed selections on lists (EdListCritTag::sel) that callers name. Memorized reports store
// them; internal/critgroups.cpp has all of them, and what each one chooses.
#pragma once

namespace criteria {

enum Selection : unsigned {
    // of every list
    kEverything = 0,
    kSet = 1,   // explicit: EdListCritTag::list
    kNone = 2,  // only lines without an element
    // of accounts
    kAssetAccounts = 4,
    kBankAccounts = 6,
    kReceivableAccounts = 7,
    kLiabilityAndEquityAccounts = 11,
    kPayableAccounts = 14,
    kIncomeExpenseAccounts = 20,
    kIncomeAccounts = 23,
    kCostOfGoodsAccounts = 24,
    kOtherIncomeExpenseAccounts = 26,
    kOtherIncomeAccounts = 27,
    kForecastAccounts = 29,
    kAllIncomeAccounts = 30,
    kCostAccounts = 31,
    kOrdinaryAccounts = 32,
    kPayrollAccounts = 33,
    kCashAccounts = 34,
    kMoneyAccounts = 37,  // that documents are paid from or into
    kPurchaseOrderAccount = 38,
    k1099Accounts = 39,
    // of names
    kCustomerNames = 3,
    kVendorNames = 4,
    kEmployeeNames = 5,
    // of items
    kServiceItems = 3,
    kTradedItems = 8,
    kTaxItems = 9,
    kPaymentItems = 10,
    kAssemblyItems = 11,
    kStockedItems = 12,
    kFixedAssetItems = 13
};

}  // namespace criteria
