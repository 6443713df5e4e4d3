/*
 * Computes a product or quotient with the rounding amount functions, then lets Cut compare it with
 * the exact 128-bit dividend and take off one unit where it came out too large in size.
 */
#include "host/foundation/cutamounts.h"

namespace {

using Wide = __int128;
Wide Size(Wide number) { return number < 0 ? -number : number; }

const std::int64_t kOne = BalType::ONE_DOLLAR.GetUnits();

// `rounded` is dividend / divisor in units; one unit less where that was rounded up.
BalType Cut(const BalType& rounded, Wide dividend, Wide divisor) {
    const std::int64_t units = rounded.GetUnits();
    const bool isExact = !HasValue(rounded) || (rounded.GetMbits() & kBalOverflow) || divisor == 0;
    // Multiplied back instead of divided again: for 200000 / 3 a rounded 66667 gives 200001, more
    // than 200000, so 66666 is returned.
    if (isExact || Size(units) * Size(divisor) <= Size(dividend)) return rounded;
    BalType cut = rounded;
    cut.SetFromUnits(units > 0 ? units - 1 : units + 1);
    cut.SetMbits(rounded.GetMbits());
    return cut;
}

}  // namespace

BalType BalScaleCut(const BalType& a, std::int64_t n, const BalType& b) {
    return Cut(BalScale(a, n, b), Wide(a.GetUnits()) * n * kOne, b.GetUnits());
}

BalType BalMultiplyCut(const BalType& a, const BalType& b) {
    return Cut(BalMultiply(a, b), Wide(a.GetUnits()) * b.GetUnits(), kOne);
}

BalType BalDivideCut(const BalType& a, const BalType& b) {
    return Cut(BalDivide(a, b), Wide(a.GetUnits()) * kOne, b.GetUnits());
}
