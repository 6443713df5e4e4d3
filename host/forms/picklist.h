// Pick lists: the values that a field offers, with their texts, in the order shown.
//
// A list on screen may be changed in place; the caller then refreshes its object. An item with the id
// kPickHeading is a heading: shown, never chosen.
#pragma once
#include "host/foundation/texts.h"

struct PickItem {
    std::int32_t id = 0;
    Util::TString text;
};
inline constexpr std::int32_t kPickHeading = 32000;

struct PickListTag {
    std::vector<PickItem> items;
};
using PickListPtr = std::shared_ptr<PickListTag>;  // who shows or keeps a list holds it

PickListPtr PickListNew();  // empty

// New copies of a resource; unknown: empty, logged. The second numbers the items 0, 1, 2 ...
PickListPtr PickListIDLoadResource(short id);
PickListPtr PickListLoadResource(short id);

void PickListAddItem(PickListTag& list, std::int32_t id, const Util::TString& text);
void PickListDeleteItemID(PickListTag& list, std::int32_t id);  // the first with that id; none: nothing
void PickListClear(PickListTag& list);
Util::TString PickListGetText(const PickListTag& list, std::int32_t id);  // "" when there is no such item

// The item with that whole text, letter case ignored; else null.
const PickItem* PickListSearch(const PickListTag& list, const Util::TString& text);
