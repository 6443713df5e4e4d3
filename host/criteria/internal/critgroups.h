// The fixed groups of each list: which code selects which elements, and what the user reads.
#pragma once
#include "host/criteria/listcrit.h"
#include "host/criteria/selections.h"
#include "host/journal/transtypes.h"

namespace criteria {

// EdListCritTag::active of a group of names. The first two are choices of the Filters page, the last one is
// that of the 1099 reports.
inline constexpr std::uint8_t kActive = 1, kInactive = 2, kEligibleFor1099 = 3;
inline constexpr std::uint16_t kNoCategory = 32000, kEveryCategory = 32001,
                               kAnyCategory = 32002;  // of Forms 1099

// Whether the element belongs to the fixed group of that code; false for reserved codes.
bool IsInGroup(const CAbstractEdListElement& element, std::uint32_t code);
// Whether elements of that kind can belong to it.
bool CanHoldKind(EdListTypeType list, std::uint32_t code, std::int32_t kind);
Util::TString GroupText(EdListTypeType list, std::uint32_t code);  // "" = reserved

// No transaction type is left out.
inline bool HasAllTypes(const TViewBitset& types) {
    return types.none() || (types.count() == 1 && types.test(std::size_t(TViewType::Any)));
}

// A resolved selection of those records.
EdListCritSet MakeSet(std::vector<std::int32_t> records, bool blank);

struct ListWords {
    const char* one;
    const char* many;
};
ListWords WordsOf(EdListTypeType list, std::uint8_t option);  // "account", "accounts"

}  // namespace criteria
