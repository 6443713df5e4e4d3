#include "host/foundation/collections.h"

WZBitMapTag::WZBitMapTag(std::size_t size) : bits(size) {}
std::size_t WZBitMapTag::Size() const { return bits.size(); }

void WZBitMapTag::Set(std::size_t bit) {
    if (bit < bits.size()) bits[bit] = true;
}

void WZBitMapTag::Clear(std::size_t bit) {
    if (bit < bits.size()) bits[bit] = false;
}

bool WZBitMapTag::Test(std::size_t bit) const { return bit < bits.size() && bits[bit]; }
void WZBitMapTag::SetAll() { bits.assign(bits.size(), true); }
void WZBitMapTag::ClearAll() { bits.assign(bits.size(), false); }

std::size_t WZBitMapTag::Count() const {
    return static_cast<std::size_t>(std::count(bits.begin(), bits.end(), true));
}

std::size_t WZBitMapTag::First(std::size_t from) const {
    if (from >= bits.size()) return Util::npos;
    const auto found = std::find(bits.begin() + static_cast<std::ptrdiff_t>(from), bits.end(), true);
    return found == bits.end() ? Util::npos : static_cast<std::size_t>(found - bits.begin());
}

void InitBitMap(WZBitMapTag& map, std::size_t size) { map = WZBitMapTag(size); }
std::size_t CountBitsInMap(const WZBitMapTag& map) { return map.Count(); }
std::size_t GetBitMapSize(const WZBitMapTag& map) { return map.Size(); }
