#include "host/lists/internal/childtables.h"

#include "host/journal/companydb.h"

namespace lists {
namespace {

using DBMgr::Statement;

template <class R>
R* RecordAt(Records& records, std::int64_t recNum) {
    if (recNum <= 0 || recNum >= std::int64_t(records.size())) return nullptr;
    return static_cast<R*>(records[std::size_t(recNum)].get());
}

// Deletes the rows of one element before they are written anew.
bool Clear(const char* sql, std::int32_t recNum) { return Statement(sql, recNum).Run() >= 0; }

bool WritePair(const char* sql, std::int32_t first, std::int32_t second) {
    return Statement(sql, first, second).Run() >= 0;
}

constexpr Util::TString Address::*kAddressTexts[] = {&Address::street1, &Address::street2, &Address::street3,
                                                     &Address::city,    &Address::state,   &Address::zip,
                                                     &Address::country};

bool WriteAddress(std::int32_t name, Address& address) {
    // A stored address keeps its id: transaction lines refer to it.
    Statement statement(
        "INSERT INTO address (id, name_id, kind, is_default, street1, street2, street3, city, state, zip, "
        "country) "
        "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?) "
        "ON CONFLICT (id) DO UPDATE SET kind = excluded.kind, is_default = excluded.is_default, "
        "street1 = excluded.street1, street2 = excluded.street2, street3 = excluded.street3, "
        "city = excluded.city, state = excluded.state, zip = excluded.zip, country = excluded.country");
    if (address.id == 0) {
        Statement next("SELECT ifnull(max(id), 0) + 1 FROM address");
        if (!next.Step()) return false;
        address.id = std::int32_t(next.Int(0));
    }
    statement.BindAll(address.id, name, address.isShipping, address.isDefault);
    int index = 5;
    for (auto text : kAddressTexts) statement.Bind(index++, address.*text);
    return statement.Run() >= 0;
}

}  // namespace

void ReadAddresses(Records& names) {
    Statement rows(
        "SELECT name_id, id, kind, is_default, street1, street2, street3, city, state, zip, country "
        "FROM address ORDER BY id");
    while (rows.Step()) {
        NameRecord* name = RecordAt<NameRecord>(names, rows.Int(0));
        if (!name) continue;
        Address& address = name->addresses.emplace_back();
        address.id = std::int32_t(rows.Int(1));
        address.isShipping = rows.Int(2) == 1;
        address.isDefault = rows.Int(3) != 0;
        int index = 4;
        for (auto text : kAddressTexts) address.*text = rows.Text(index++);
    }
}

bool WriteAddresses(ElementRecord& record) {
    auto& name = static_cast<NameRecord&>(record);
    for (Address& address : name.addresses) {
        if (address.id == 0 && address.IsEmpty()) continue;
        if (!WriteAddress(name.recNum, address)) return false;
    }
    return true;
}

void ReadItemTables(Records& items) {
    Statement vendors("SELECT item_id, vendor_id FROM item_vendor ORDER BY item_id, vendor_id");
    while (vendors.Step()) {
        if (auto* item = RecordAt<ItemRecord>(items, vendors.Int(0)))
            item->otherVendors.push_back(std::int32_t(vendors.Int(1)));
    }
    Statement members("SELECT group_id, item_id FROM tax_group_item ORDER BY group_id, item_id");
    while (members.Step()) {
        if (auto* item = RecordAt<ItemRecord>(items, members.Int(0)))
            item->members.push_back(std::int32_t(members.Int(1)));
    }
    // Other programs name one of its units in place of the set.
    Statement units(
        "SELECT i.id, u.parent_id FROM item i JOIN unit u ON u.id = i.unit_set_id WHERE u.parent_id IS NOT "
        "NULL");
    while (units.Step()) {
        if (auto* item = RecordAt<ItemRecord>(items, units.Int(0)))
            item->unitSet = std::int32_t(units.Int(1));
    }
    // And the account of a fixed asset like that of a stock.
    Statement assets(
        "SELECT id, asset_id FROM item WHERE type = 4 AND coalesce(income_id, 0) = 0 AND asset_id > 0");
    while (assets.Step()) {
        if (auto* item = RecordAt<ItemRecord>(items, assets.Int(0)))
            item->incomeAccnt = std::int32_t(assets.Int(1));
    }
}

bool WriteItemTables(ElementRecord& record) {
    const auto& item = static_cast<const ItemRecord&>(record);
    if (!Clear("DELETE FROM item_vendor WHERE item_id = ?", item.recNum)) return false;
    if (!Clear("DELETE FROM tax_group_item WHERE group_id = ?", item.recNum)) return false;
    for (std::int32_t vendor : item.otherVendors) {
        if (!WritePair("INSERT INTO item_vendor (item_id, vendor_id) VALUES (?, ?)", item.recNum, vendor))
            return false;
    }
    for (std::int32_t member : item.members) {
        if (!WritePair("INSERT INTO tax_group_item (group_id, item_id) VALUES (?, ?)", item.recNum, member))
            return false;
    }
    return true;
}

void ReadLevelPrices(Records& levels) {
    Statement rows("SELECT level_id, item_id, price FROM price_level_item");
    while (rows.Step()) {
        auto* level = RecordAt<PriceLevelRecord>(levels, rows.Int(0));
        if (!level || rows.IsNull(2)) continue;
        BalType price = rows.Quantity(2);
        price.SetKind(0);
        level->prices[std::int32_t(rows.Int(1))] = price;
    }
}

bool WriteLevelPrices(ElementRecord& record) {
    const auto& level = static_cast<const PriceLevelRecord&>(record);
    if (!Clear("DELETE FROM price_level_item WHERE level_id = ?", level.recNum)) return false;
    for (const auto& [item, price] : level.prices) {
        Statement row("INSERT INTO price_level_item (level_id, item_id, price) VALUES (?, ?, ?)",
                      level.recNum, item);
        row.BindQuantity(3, price);
        if (row.Run() < 0) return false;
    }
    return true;
}

void ReadRuleScopes(Records& rules) {
    Statement rows(
        "SELECT rule_id, list_type, element_id FROM price_rule_for ORDER BY rule_id, list_type, element_id");
    while (rows.Step()) {
        if (auto* rule = RecordAt<PriceRuleRecord>(rules, rows.Int(0)))
            rule->scope.emplace_back(EdListTypeType(rows.Int(1)), std::int32_t(rows.Int(2)));
    }
}

bool WriteRuleScopes(ElementRecord& record) {
    const auto& rule = static_cast<const PriceRuleRecord&>(record);
    if (!Clear("DELETE FROM price_rule_for WHERE rule_id = ?", rule.recNum)) return false;
    for (const auto& [list, element] : rule.scope) {
        Statement row("INSERT INTO price_rule_for (rule_id, list_type, element_id) VALUES (?, ?, ?)",
                      rule.recNum, list, element);
        if (row.Run() < 0) return false;
    }
    return true;
}

void ReadExtraFields(EdListTypeType list, Records& records) {
    Statement rows(
        "SELECT element_id, component, field, value FROM element_field WHERE list_type = ? "
        "ORDER BY element_id, component, field",
        list);
    while (rows.Step()) {
        if (auto* record = RecordAt<ElementRecord>(records, rows.Int(0)))
            record->extra.push_back({ComponentType(rows.Int(1)), std::int32_t(rows.Int(2)), rows.Text(3)});
    }
}

bool WriteExtraFields(EdListTypeType list, const ElementRecord& record) {
    Statement clear("DELETE FROM element_field WHERE list_type = ? AND element_id = ?", list, record.recNum);
    if (clear.Run() < 0) return false;
    for (const ExtraField& field : record.extra) {
        Statement row(
            "INSERT INTO element_field (list_type, element_id, component, field, value) "
            "VALUES (?, ?, ?, ?, ?)",
            list, record.recNum, field.component, field.field, field.value);
        if (row.Run() < 0) return false;
    }
    return true;
}

}  // namespace lists
