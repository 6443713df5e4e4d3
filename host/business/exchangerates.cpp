#include "host/business/exchangerates.h"

#include <cmath>

#include "host/foundation/rates.h"
#include "host/journal/companydb.h"
#include "host/lists/elements.h"

namespace {

struct DatedRate {
    std::int64_t date = 0;  // yyyymmdd, 0 = none
    double rate = 0;
};

// The newest rate up to the date or, asked for later ones, the oldest after it.
DatedRate FindRate(const char* sql, std::int32_t currency, std::int64_t date) {
    DBMgr::Statement row(sql, currency, date);
    return row.Step() && row.Real(1) > 0 ? DatedRate{row.Int(0), row.Real(1)} : DatedRate();
}

constexpr const char* kTableBefore =
    "SELECT date, rate FROM exchange_rate WHERE currency_id = ? AND date <= ? ORDER BY date DESC LIMIT 1";
// An entry for the difference of two rates converts nothing, and has no rate of its own.
#define CONVERTS \
    "exchange_rate > 0 AND EXISTS (SELECT 1 FROM line WHERE trans_id = trans.id AND foreign_amount <> 0) "
constexpr const char* kTransBefore =
    "SELECT date, exchange_rate FROM trans WHERE currency_id = ? AND date <= ? AND " CONVERTS
    "ORDER BY date DESC, id DESC LIMIT 1";
constexpr const char* kTableAfter =
    "SELECT date, rate FROM exchange_rate WHERE currency_id = ? AND date > ? ORDER BY date LIMIT 1";
constexpr const char* kTransAfter =
    "SELECT date, exchange_rate FROM trans WHERE currency_id = ? AND date > ? AND " CONVERTS
    "ORDER BY date, id LIMIT 1";
#undef CONVERTS

}  // namespace

std::optional<float> FindExchangeRate(std::int32_t currency, DateType32 asOf) {
    const CCurrency element(currency);
    if (element.IsNotValid() || element.IsHomeCurrency()) return 1;
    const std::int64_t date = (asOf.IsZero() ? HighDate() : asOf).GetYmd();
    const DatedRate table = FindRate(kTableBefore, currency, date),
                    trans = FindRate(kTransBefore, currency, date);
    if (table.date != 0 || trans.date != 0) return float(table.date >= trans.date ? table.rate : trans.rate);
    const DatedRate later = FindRate(kTableAfter, currency, date),
                    laterTrans = FindRate(kTransAfter, currency, date);
    if (later.date == 0 && laterTrans.date == 0) return std::nullopt;
    const bool takeTable = later.date != 0 && (laterTrans.date == 0 || later.date <= laterTrans.date);
    return float(takeTable ? later.rate : laterTrans.rate);
}

float GetLatestNumericExchangeRateForCurrency(std::int32_t currency, DateType32 asOf) {
    return FindExchangeRate(currency, asOf).value_or(1);
}

Util::Status SetExchangeRate(std::int32_t currency, DateType32 date, float rate) {
    if (!(rate > 0) || !LegalDate(date) || CCurrency(currency).IsNotValid())
        return Util::Status::GetInvalidArg();
    DBMgr::Statement row("INSERT OR REPLACE INTO exchange_rate (currency_id, date, rate) VALUES (?, ?, ?)",
                         currency, date, double(rate));
    return row.Run() == 1 ? Util::Status::GetSucceeded() : Util::Status::GetFailed();
}

namespace {

// A float cannot hold 1.1: the rate is what its digits say, as a fraction of whole numbers.
struct RateFraction {
    std::int64_t home, foreign;
    explicit RateFraction(float rate) : foreign(1) {
        for (int i = DecimalsOfRate(rate); i > 0; --i) foreign *= 10;
        home = std::llround(double(rate) * double(foreign));
    }
};

// Cents are rounded once: as whole numbers of cents.
BalType ScaleCents(const BalType& amount, std::int64_t n, std::int64_t m) {
    constexpr std::int64_t kUnitsOfACent = 1000;
    if (amount.GetUnits() % kUnitsOfACent != 0) return QtyScale(amount, n, m);
    BalType cents = amount;
    cents.SetWZDecimal(WZDecimal64::FromUnits(amount.GetUnits() / kUnitsOfACent));
    return QtyScale(QtyScale(cents, n, m), kUnitsOfACent, 1);
}

bool HasNoRate(const BalType& amount, const RateFraction& rate) {
    return (amount.GetMbits() & (kBalNoValue | kBalPercent)) != 0 || rate.home == rate.foreign;
}

}  // namespace

BalType CCurrencyHelper::GetForeignToHomeAmount(const BalType& amount, float rate) {
    const RateFraction fraction(rate);
    return HasNoRate(amount, fraction) ? amount : ScaleCents(amount, fraction.home, fraction.foreign);
}

BalType CCurrencyHelper::GetHomeToForeignAmount(const BalType& amount, float rate) {
    const RateFraction fraction(rate);
    return HasNoRate(amount, fraction) ? amount : ScaleCents(amount, fraction.foreign, fraction.home);
}

BalType CCurrencyHelper::AmountIn(std::int32_t currency, std::int32_t ofDocument, const BalType& home,
                                  const BalType& foreign, DateType32 day) {
    if (currency == ofDocument) return foreign.In(currency);
    const std::optional<float> rate = FindExchangeRate(currency, day);
    if (!rate && home.GetUnits() != 0)
        return {WZDecimal64(), std::uint8_t(kBalNoValue | kBalBlank), BalType::kSeveralCurrencies};
    return GetHomeToForeignAmount(home, rate.value_or(1)).In(currency);
}
