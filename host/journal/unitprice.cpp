#include "host/journal/unitprice.h"

// The five decimals of one sheet leave the cents of a carton open. They follow from the amount.
BalType PriceIn(const TargType& line, const CUnit& unit) {
    const BalType price = line.GetUnitPrice();
    if (!HasValue(price) || (price.GetMbits() & kBalPercent) != 0) return price;
    const BalType converted = ConvertRateFromBaseUnitToRelatedUnit(price, unit);
    const BalType count = BalAbs(ConvertQtyFromBaseUnitToRelatedUnit(line.GetQuantity(), unit));
    const double open = unit.GetFactor() / 2;  // hundred-thousandths
    if (open < 1 || converted.IsNegative() || !HasValue(count) || count.IsZero()) return converted;
    const BalType amount = BalAbs(line.GetForeignAmount());
    const auto givesAmount = [&](const BalType& rate) {
        const std::int64_t halfCent = 500;
        return std::abs(BalMultiply(rate, count).GetUnits() - amount.GetUnits()) <= halfCent;
    };
    if (givesAmount(converted)) return converted;
    BalType paid = BalDivide(amount, count);
    if (const BalType inCents = BalRound(paid, 0, 2); givesAmount(inCents)) paid = inCents;
    const double kept = double(price.GetUnits()) * unit.GetFactor();
    return std::abs(double(paid.GetUnits()) - kept) <= open
               ? BalType(paid.GetWZDecimal(), converted.GetMbits())
               : converted;
}
