#pragma once
#include "host/foundation/texts.h"
struct PickItem {
    std::int32_t id = 0;
    Util::TString text;
};
// in the order shown; texts may be rewritten in place
struct PickListTag {
    std::vector<PickItem> items;
};
using PickListPtr = std::shared_ptr<PickListTag>;  // who shows or keeps a list holds it

// empty; grows as needed, so adding never fails
PickListPtr PickListNew();
// a new copy, item ids as in the resource; unknown: empty, logged
PickListPtr PickListIDLoadResource(short id);
PickListPtr PickListLoadResource(short id);  // the same with ids 0, 1, 2 ...
void PickListAddItem(PickListTag&, std::int32_t id, const Util::TString& text);
void PickListDeleteItemID(PickListTag&, std::int32_t id);  // the first with that id; none: nothing
void PickListClear(PickListTag&);
// "" when there is no such item
Util::TString PickListGetText(const PickListTag&, std::int32_t id);
int PickListGetWidth(const PickListTag&);  // characters of the longest text
// whole text, letter case ignored; else null
const PickItem* PickListSearch(const PickListTag&, const Util::TString& text);
