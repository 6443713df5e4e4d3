// Whose names count in a filter's two criteria on names: 1 customers, 2 vendors, 3 employees, 0 all.
//
// A name of another kind counts as none, and a line's own name comes before that of its transaction.
// TCritEditTag::nameTypeKZ holds both numbers, that of critName as it stands.
#pragma once
#include "host/criteria/txcritedit.h"

struct NameKinds {
    std::uint8_t ofName = 0;
    std::uint8_t ofOtherName = 0;
};

inline constexpr std::uint8_t kNameKinds = 4;

inline NameKinds NameKindsOf(const TCritEditTag& crit) {
    return {std::uint8_t(crit.nameTypeKZ % kNameKinds), std::uint8_t(crit.nameTypeKZ / kNameKinds)};
}
inline void SetNameKinds(TCritEditTag& crit, NameKinds kinds) {
    crit.nameTypeKZ = std::uint8_t(kinds.ofName + kNameKinds * kinds.ofOtherName);
}
