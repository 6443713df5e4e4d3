/*
 * Keeps a fixed number of flags in a vector of bits; writes beyond its size are dropped, and
 * Util::npos marks a search without result.
 */
#include "host/foundation/collections.h"

WZBitMapTag::WZBitMapTag(std::size_t size) : bits(size) {}

void WZBitMapTag::Set(std::size_t bit) {
    if (bit < bits.size()) bits[bit] = true;
}

void WZBitMapTag::Clear(std::size_t bit) {
    if (bit < bits.size()) bits[bit] = false;
}

std::size_t WZBitMapTag::Count() const { return static_cast<std::size_t>(std::ranges::count(bits, true)); }

std::size_t WZBitMapTag::First(std::size_t from) const {
    // Also ends a walk by First(found + 1) after the last bit.
    if (from >= bits.size()) return Util::npos;
    const auto found = std::find(bits.begin() + static_cast<std::ptrdiff_t>(from), bits.end(), true);
    return found == bits.end() ? Util::npos : static_cast<std::size_t>(found - bits.begin());
}
