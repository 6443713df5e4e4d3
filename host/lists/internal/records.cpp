/*
 * Answers what takes more than reading one member of a record: extra fields by component and
 * number, addresses by use or as printable lines, and whether a record refers to another one.
 * Lookups that find nothing give an empty value or a shared empty address, so callers need no test
 * for null.
 */
#include "host/lists/internal/records.h"

namespace lists {
namespace {

bool Contains(const std::vector<std::int32_t>& records, std::int32_t record) {
    return std::ranges::find(records, record) != records.end();
}

}  // namespace

Util::TString ElementRecord::Extra(ComponentType component, std::int32_t field) const {
    for (const ExtraField& entry : extra) {
        if (entry.component == component && entry.field == field) return entry.value;
    }
    return {};
}

// Removing first keeps at most one entry for a component and field. An empty value is not stored,
// since Extra gives an empty one for a missing entry anyway.
void ElementRecord::SetExtra(ComponentType component, std::int32_t field, const Util::TString& value) {
    std::erase_if(extra, [&](const ExtraField& e) { return e.component == component && e.field == field; });
    if (!value.IsEmpty()) extra.push_back({component, field, value});
}

bool Address::IsEmpty() const { return Lines().empty(); }

std::vector<Util::TString> Address::Lines() const {
    Util::TString place = city;
    // Separators appear only between parts that exist: "Austin", "TX", "78701" become "Austin, TX
    // 78701", without the state "Austin 78701".
    if (!place.IsEmpty() && !(state.IsEmpty() && zip.IsEmpty())) place += state.IsEmpty() ? " " : ", ";
    place += state;
    if (!state.IsEmpty() && !zip.IsEmpty()) place += " ";
    place += zip;
    std::vector<Util::TString> lines;
    for (const Util::TString& line : {street1, street2, street3, place, country}) {
        if (!line.IsEmpty()) lines.push_back(line);
    }
    return lines;
}

const Address& NameRecord::Main() const {
    static const Address none;
    for (const Address& address : addresses) {
        if (!address.isShipping) return address;
    }
    return none;
}

const Address& NameRecord::Shipping() const {
    static const Address none;
    const Address* first = nullptr;
    for (const Address& address : addresses) {
        if (!address.isShipping) continue;
        if (address.isDefault) return address;
        if (!first) first = &address;
    }
    // Without a default the first shipping address counts.
    return first ? *first : none;
}

Address& NameRecord::Edit(bool shipping) {
    const Address& existing = shipping ? Shipping() : Main();
    for (Address& address : addresses) {
        // Compared by identity, not content: the shared empty address is not among the record's
        // own, so it is never handed out for changes and a new one is added.
        if (&address == &existing) return address;
    }
    addresses.emplace_back().isShipping = shipping;
    return addresses.back();
}

bool ItemRecord::Lists(EdListTypeType list, std::int32_t record) const {
    return (list == EdListTypeType::Names && Contains(otherVendors, record)) ||
           (list == EdListTypeType::Items && Contains(members, record));
}

bool PriceLevelRecord::Lists(EdListTypeType list, std::int32_t record) const {
    return list == EdListTypeType::Items && prices.count(record) != 0;
}

bool PriceRuleRecord::Lists(EdListTypeType list, std::int32_t record) const {
    // Both halves must match, as the same record number can occur in several lists.
    return std::ranges::find(scope, std::pair{list, record}) != scope.end();
}

}  // namespace lists
