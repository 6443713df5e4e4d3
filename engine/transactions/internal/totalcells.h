// The cells that each row of a transaction report has for its totals.
#pragma once

enum TotalCell : unsigned {
    kAmountTotal = 0,
    kOpeningBalance = 1,  // what the group held before its first line
    kDebitTotal = 2,
    kCreditTotal = 3,  // negative, as credits are
    kOpenBalanceTotal = 4,
    kQuantityTotal = 5,
    kOpeningQuantity = 6,
    kOpeningUnit = 7,  // only the unit total
    kUnitTotal = 8,    // the same
    kWageBaseTotal = 9,
    kPaidTotal = 10,  // detail and history reports
    kTaxableIncomeTotal = 11,
    kTipsWageBaseTotal = 12,
    kCalculatedTotal = 13,
    kDifferenceTotal = 14,
    kOvertimePremiumTotal = 15,
    kWCWagesTotal = 16,
    kWCPremiumTotal = 17,
    kWCAdjustedPremiumTotal = 18,
    kForeignAmountTotal = 19,
    kForeignOpenBalanceTotal = 20,
    kForeignOpeningBalance = 21,
    kRealizedGainTotal = 22,
    kPrepaymentTotal = 23,  // what is still open
    kPrepaidAmountTotal = 24,
    kDaysToPayTotal = 25,
    kOpenQuantityTotal = 26,
    kReceivedQuantityTotal = 27,
    kInvoicedQuantityTotal = 28
};
