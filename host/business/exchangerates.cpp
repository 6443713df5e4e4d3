#include "host/business/exchangerates.h"

#include <cmath>

#include "host/journal/companydb.h"
#include "host/lists/elements.h"

namespace {

struct DatedRate {
    std::int64_t date = 0;  // yyyymmdd, 0 = none
    double rate = 0;
};

// The newest rate up to the date or, asked for later ones, the oldest after it.
DatedRate FindRate(const char* sql, std::int32_t currency, std::int64_t date) {
    DBMgr::Statement row(sql);
    row.Bind(1, std::int64_t{currency});
    row.Bind(2, date);
    return row.Step() && row.Real(1) > 0 ? DatedRate{row.Int(0), row.Real(1)} : DatedRate();
}

constexpr const char* kTableBefore =
    "SELECT date, rate FROM exchange_rate WHERE currency_id = ? AND date <= ? ORDER BY date DESC LIMIT 1";
constexpr const char* kTransBefore =
    "SELECT date, exchange_rate FROM trans WHERE currency_id = ? AND date <= ? AND exchange_rate > 0 "
    "ORDER BY date DESC, id DESC LIMIT 1";
constexpr const char* kTableAfter =
    "SELECT date, rate FROM exchange_rate WHERE currency_id = ? AND date > ? ORDER BY date LIMIT 1";
constexpr const char* kTransAfter =
    "SELECT date, exchange_rate FROM trans WHERE currency_id = ? AND date > ? AND exchange_rate > 0 "
    "ORDER BY date, id LIMIT 1";

}  // namespace

float GetLatestNumericExchangeRateForCurrency(std::int32_t currency, DateType32 asOf) {
    const CCurrency element(currency);
    if (element.IsNotValid() || element.IsHomeCurrency()) return 1;
    const std::int64_t date = (asOf.IsZero() ? HighDate() : asOf).GetYmd();
    const DatedRate table = FindRate(kTableBefore, currency, date),
                    trans = FindRate(kTransBefore, currency, date);
    if (table.date != 0 || trans.date != 0) return float(table.date >= trans.date ? table.rate : trans.rate);
    const DatedRate later = FindRate(kTableAfter, currency, date),
                    laterTrans = FindRate(kTransAfter, currency, date);
    if (later.date == 0 && laterTrans.date == 0) return 1;
    const bool takeTable = later.date != 0 && (laterTrans.date == 0 || later.date <= laterTrans.date);
    return float(takeTable ? later.rate : laterTrans.rate);
}

Util::Status SetExchangeRate(std::int32_t currency, DateType32 date, float rate) {
    if (!(rate > 0) || !LegalDate(date) || CCurrency(currency).IsNotValid())
        return Util::Status::GetInvalidArg();
    DBMgr::Statement row("INSERT OR REPLACE INTO exchange_rate (currency_id, date, rate) VALUES (?, ?, ?)");
    row.Bind(1, std::int64_t{currency});
    row.Bind(2, date);
    row.Bind(3, double(rate));
    return row.Run() == 1 ? Util::Status::GetSucceeded() : Util::Status::GetFailed();
}

// A float cannot hold 1.1: the rate is first rounded to six decimals, and the product is made with whole
// numbers.
BalType CCurrencyHelper::GetForeignToHomeAmount(const BalType& amount, float rate) {
    constexpr std::int64_t kMillion = 1'000'000, kUnitsOfACent = 1000;
    const std::int64_t millionths = std::llround(double(rate) * double(kMillion));
    if ((amount.GetMbits() & (kBalNoValue | kBalPercent)) != 0 || millionths == kMillion) return amount;
    if (amount.GetUnits() % kUnitsOfACent != 0) return QtyScale(amount, millionths, kMillion);
    // Cents are rounded once: as whole numbers of cents.
    BalType cents = amount;
    cents.SetWZDecimal(WZDecimal64::FromUnits(amount.GetUnits() / kUnitsOfACent));
    BalType home = QtyScale(cents, millionths, kMillion);
    return QtyScale(home, kUnitsOfACent, 1);
}
