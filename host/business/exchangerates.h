#pragma once
#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"
#include "host/foundation/status.h"
// Home currency for one unit of the currency. asOf null = the newest rate. Always above 0; 1 for the home
// currency.
float GetLatestNumericExchangeRateForCurrency(std::int32_t currency, DateType32 asOf);
// replaces that day's rate; 0 or below is refused
Util::Status SetExchangeRate(std::int32_t currency, DateType32 date, float rate);
struct CCurrencyHelper {
    static BalType GetForeignToHomeAmount(const BalType& amount, float rate);
};
