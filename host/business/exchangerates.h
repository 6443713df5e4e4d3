// Currency rates by date, and foreign amounts in home currency.
//
// Rates come from the company's rate table and from the transactions in that currency, so a company has rates
// without entering any. The newest one up to the date counts, on one day the table before a transaction;
// before the first one the oldest later rate does.
#pragma once
#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"
#include "host/foundation/status.h"

// Home currency for one unit of the currency. No date = the newest rate. Always above 0; 1 for the home
// currency. None when the company knows no rate at all, which is 1 to the second function.
std::optional<float> FindExchangeRate(std::int32_t currency, DateType32 asOf);
float GetLatestNumericExchangeRateForCurrency(std::int32_t currency, DateType32 asOf);
Util::Status SetExchangeRate(std::int32_t currency, DateType32 date, float rate);  // replaces that day's rate

struct CCurrencyHelper {
    // Whole cents stay whole cents, halves rounded away from zero; a unit price with finer parts keeps five
    // decimals.
    static BalType GetForeignToHomeAmount(const BalType& amount, float rate);
    static BalType GetHomeToForeignAmount(const BalType& amount, float rate);
    // An amount of a document, known at home and in the document's currency, in a third one: at that day's
    // rate, and blank without one.
    static BalType AmountIn(std::int32_t currency, std::int32_t ofDocument, const BalType& home,
                            const BalType& foreign, DateType32 day);
};
