// The fixed groups of each list: which code selects which elements, and what the user reads.
#pragma once
#include "host/criteria/listcrit.h"

namespace criteria {

inline constexpr std::uint32_t kEverything = 0, kSet = 1, kNone = 2;

// Whether the element belongs to the fixed group of that code; false for reserved codes.
bool IsInGroup(const CAbstractEdListElement& element, std::uint32_t code);
Util::TString GroupText(EdListTypeType list, std::uint32_t code);  // "" = reserved

struct ListWords {
    const char* one;
    const char* many;
};
ListWords WordsOf(EdListTypeType list, std::uint8_t option);  // "account", "accounts"

}  // namespace criteria
