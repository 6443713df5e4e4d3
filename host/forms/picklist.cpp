#include "host/forms/picklist.h"

#include "host/forms/internal/formresource.h"
#include "host/foundation/status.h"

PickListPtr PickListNew() { return std::make_shared<PickListTag>(); }

PickListPtr PickListIDLoadResource(short id) {
    const std::vector<PickItem>* items = formresource::FindPickList(id);
    if (!items) Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "Pick list %d is missing", id);
    return std::make_shared<PickListTag>(items ? PickListTag{*items} : PickListTag());
}

PickListPtr PickListLoadResource(short id) {
    PickListPtr list = PickListIDLoadResource(id);
    for (std::size_t i = 0; i < list->items.size(); ++i) list->items[i].id = static_cast<std::int32_t>(i);
    return list;
}

void PickListAddItem(PickListTag& list, std::int32_t id, const Util::TString& text) {
    list.items.push_back({id, text});
}

void PickListDeleteItemID(PickListTag& list, std::int32_t id) {
    const auto found = std::ranges::find(list.items, id, &PickItem::id);
    if (found != list.items.end()) list.items.erase(found);
}

void PickListClear(PickListTag& list) { list.items.clear(); }

Util::TString PickListGetText(const PickListTag& list, std::int32_t id) {
    for (const PickItem& item : list.items)
        if (item.id == id) return item.text;
    return {};
}

const PickItem* PickListSearch(const PickListTag& list, const Util::TString& text) {
    for (const PickItem& item : list.items)
        if (item.id != kPickHeading && GlueCompare(item.text, text) == 0) return &item;
    return nullptr;
}
