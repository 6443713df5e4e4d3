/*
 * Prints a rate with the decimals that the gap to the next float allows: at 1.5 the gap is about
 * 1.2e-7, so six.
 */
#include "host/foundation/rates.h"

#include "host/foundation/settings.h"

int DecimalsOfRate(float rate) {
    constexpr int kMost = 15;
    const double step = std::nextafter(rate, HUGE_VALF) - rate;
    return rate > 0 ? std::clamp(int(std::floor(-std::log10(step))), 0, kMost) : 0;
}

Util::TString Rate2String(float rate) {
    Util::TString text = Float2String(rate, DecimalsOfRate(rate));
    text.ReplaceFirst(".", GetRegionalFormat().decimalPoint);
    return text;
}
