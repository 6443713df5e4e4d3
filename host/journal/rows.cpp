#include "host/journal/internal/rows.h"

namespace journal {

const std::array<Column, std::size_t(Line::Count)> kLineColumns = {{
    {"id", Null::Never},
    {"trans_id", Null::Never},
    {"line_no", Null::Never},
    {"kind", Null::Never},
    {"view", Null::Never},
    {"date", Null::Never},
    {"posting", Null::Never},
    {"account_id", Null::Zero},
    {"amount", Null::Blank},
    {"foreign_amount", Null::Blank},
    {"quantity", Null::Blank},
    {"name_id", Null::Zero},
    {"source_name_id", Null::Zero},
    {"class_id", Null::Zero},
    {"item_id", Null::Zero},
    {"of_line", Null::Zero},
    {"other_id", Null::Zero},
    {"tax_code_id", Null::Zero},
    {"pay_meth_id", Null::Zero},
    {"pay_item_id", Null::Zero},
    {"unit_id", Null::Zero},
    {"site_id", Null::Zero},
    {"bin_id", Null::Zero},
    {"rep_id", Null::Zero},
    {"wc_code_id", Null::Zero},
    {"unit_price", Null::Blank},
    {"price_is_percent", Null::Never},
    {"on_hand", Null::Blank},
    {"on_po", Null::Blank},
    {"on_so", Null::Blank},
    {"for_builds", Null::Blank},
    {"open_amount", Null::Blank},
    {"open_foreign", Null::Blank},
    {"open_qty", Null::Blank},
    {"closed_qty", Null::Blank},
    {"cleared", Null::Never},
    {"reconcile_date", Null::Zero},
    {"due_date", Null::Zero},
    {"billed_date", Null::Zero},
    {"thru_date", Null::Zero},
    {"trans_tax", Null::Never},
    {"group_end", Null::Never},
    {"overridden", Null::Never},
    {"billing", Null::Never},
}};

const std::array<Column, std::size_t(Trans::Count)> kTransColumns = {{
    {"id", Null::Never},          {"view", Null::Never},
    {"number", Null::Never},      {"date", Null::Never},
    {"due_date", Null::Zero},     {"terms_id", Null::Zero},
    {"rep_id", Null::Zero},       {"ship_via_id", Null::Zero},
    {"ship_date", Null::Zero},    {"ship_to_id", Null::Zero},
    {"style_id", Null::Zero},     {"currency_id", Null::Zero},
    {"posting", Null::Never},     {"to_print", Null::Never},
    {"inactive", Null::Never},    {"finance_charge", Null::Never},
    {"adjusting", Null::Never},   {"pay_begin", Null::Zero},
    {"pay_end", Null::Zero},      {"tax_table", Null::Never},
    {"created", Null::Never},     {"modified", Null::Never},
    {"modified_by", Null::Never}, {"last_action", Null::Never},
    {"write_count", Null::Never},
}};

const std::array<const char*, std::size_t(LineText::Count)> kLineTexts = {"memo", "other2", "other3"};
const std::array<const char*, std::size_t(TransText::Count)> kTransTexts = {"doc_number", "ref_doc", "so_doc",
                                                                            "fob", "ship_to"};

LineRow::LineRow() {
    static const auto kEmpty = [] {
        std::array<std::int64_t, kLineColumns.size()> values{};
        for (std::size_t i = 0; i < values.size(); ++i)
            values[i] = kLineColumns[i].null == Null::Blank ? kBlank : 0;
        return values;
    }();
    numbers = kEmpty;
    (*this)[Line::Billing] = 3;
}

std::string WriteRowSql(const char* table, std::span<const Column> numbers,
                        std::span<const char* const> texts, std::initializer_list<const char*> others) {
    std::string names, places, changes;
    const auto add = [&](const char* name) {
        const std::string separator = names.empty() ? "" : ", ";
        names += separator + name;
        places += separator + "?";
        changes += separator + name + " = excluded." + name;
    };
    for (const Column& column : numbers) add(column.name);
    for (const char* column : texts) add(column);
    for (const char* column : others) add(column);
    return std::string("INSERT INTO ") + table + " (" + names + ") VALUES (" + places +
           ") ON CONFLICT (id) DO UPDATE SET " + changes;
}

BalType Money(std::int64_t cents) {
    if (cents == kBlank) return refBalEmptyDollar;
    BalType amount;
    amount.SetKind(0);
    amount.SetFromPennies(cents);
    return amount;
}

BalType Quantity(std::int64_t units) {
    if (units == kBlank) return refBalEmptyQty;
    BalType quantity;
    quantity.SetKind(1);
    quantity.SetFromUnits(units);
    return quantity;
}

std::int64_t Cents(const BalType& amount) {
    return amount.GetMbits() & kBalNoValue ? kBlank : amount.GetPennies();
}

std::int64_t Units(const BalType& quantity) {
    return quantity.GetMbits() & kBalNoValue ? kBlank : quantity.GetUnits();
}

std::int64_t Scale(std::int64_t a, std::int64_t n, std::int64_t b) {
    const __int128 product = __int128(a) * n;
    const __int128 size = product < 0 ? -product : product, by = b < 0 ? -__int128(b) : b;
    const auto rounded = std::int64_t((2 * size + by) / (2 * by));
    return (product < 0) != (b < 0) ? -rounded : rounded;
}

}  // namespace journal
