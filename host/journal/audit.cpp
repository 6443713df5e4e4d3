// Keeps a version of a transaction: its header and lines, with names as they are now.
#include "host/journal/internal/store.h"
#include "host/lists/elements.h"
#include "host/shell/users.h"

using DBMgr::Statement;

namespace journal {
namespace {

// A value of a column; monostate is NULL.
using Value = std::variant<std::monostate, std::int64_t, double, Util::TString>;
using Fields = std::vector<std::pair<const char*, Value>>;

void Insert(const char* table, const Fields& fields) {
    std::string names, places;
    for (const auto& [name, value] : fields) {
        names += (names.empty() ? "" : ", ") + std::string(name);
        places += places.empty() ? "?" : ", ?";
    }
    const std::string sql = std::string("INSERT INTO ") + table + " (" + names + ") VALUES (" + places + ")";
    Statement insert(sql);
    int index = 0;
    for (const auto& [name, value] : fields) insert.Bind(++index, value);
    insert.RunInTransaction();
}

Value OrNull(std::int64_t value) { return value == 0 || value == kBlank ? Value() : Value(value); }

Value AmountOrNull(std::int64_t value) { return value == kBlank ? Value() : Value(value); }

// A former version is compared with the live line, which answers in the home currency when no other was used.
Util::TString CurrencyCode(std::int64_t currency) {
    return (currency ? CCurrency(std::int32_t(currency)) : CCurrency::GetHome()).GetCode();
}

std::int64_t ForeignAmount(const LineRow& line) {
    return line[line[Line::ForeignAmount] == kBlank ? Line::Amount : Line::ForeignAmount];
}

Util::TString SiteName(std::int64_t site) { return CSite(std::int32_t(site)).GetName(); }

// The name that an element has now; versions keep texts, because elements are renamed and deleted.
Value NameIn(EdListTypeType list, std::int64_t record) {
    const CAbstractEdListElement element(list, std::int32_t(record));
    return element.IsValid() ? Value(element.GetQualifiedName()) : Value();
}

Value KindOfName(std::int64_t record) {
    const CName name{std::int32_t(record)};
    return name.IsValid() ? Value(std::int64_t(name.GetType())) : Value();
}

std::int64_t NextRevision(std::int64_t transaction) {
    Statement read("SELECT coalesce(max(revision), 0) + 1 FROM audit_trans WHERE trans_id = ?", transaction);
    return read.Step() ? read.Int(0) : 1;
}

Value LotsOf(std::int64_t line) {
    Statement read("SELECT group_concat(lot, ', ') FROM line_lot WHERE line_id = ?", line);
    return read.Step() && !read.IsNull(0) ? Value(read.Text(0)) : Value();
}

Util::TString UserName(std::int64_t user) { return GetPffFormatWZUserName(std::uint16_t(user), 2); }

Fields HeaderFields(const Entry& entry, std::int64_t revision, bool isDeletion, bool closingException) {
    const TransRow& header = entry.header;
    const LineRow& source = entry.lines.front();
    Fields fields = {
        {"trans_id", header[Trans::Id]},
        {"revision", revision},
        {"number", header[Trans::Number]},
        {"created", header[Trans::Created]},
        {"modified", header[Trans::Modified]},
        {"date", header[Trans::Date]},
        {"doc_number", header[TransText::DocNumber]},
        {"terms_id", OrNull(header[Trans::Terms])},
        {"terms", NameIn(EdListTypeType::Terms, header[Trans::Terms])},
        {"rep_id", OrNull(header[Trans::Rep])},
        {"rep", NameIn(EdListTypeType::SalesReps, header[Trans::Rep])},
        {"source_line", source[Line::Id]},
        {"detail_lines", std::int64_t(entry.lines.size()) - 1},
        {"ship_date", OrNull(header[Trans::ShipDate])},
        {"user_id", header[Trans::ModifiedBy]},
        {"user", UserName(header[Trans::ModifiedBy])},
        {"closing_exception", std::int64_t(closingException)},
        {"is_deletion", std::int64_t(isDeletion)},
        {"last_action", header[Trans::LastAction]},
        {"name", NameIn(EdListTypeType::Names, source[Line::Name])},
        {"name_type", KindOfName(source[Line::Name])},
        {"name_id", OrNull(source[Line::Name])},
    };
    if (isDeletion) {
        const std::uint16_t user = GetCurrentUserID();
        fields.insert(fields.end(), {{"deleted_at", std::int64_t(GetWZSystemTime())},
                                     {"deleted_by", std::int64_t(user)},
                                     {"deleted_by_name", UserName(user)}});
    }
    return fields;
}

Fields LineFields(const Entry& entry, const LineRow& line, std::int64_t revision, bool closingException) {
    using enum EdListTypeType;
    const TransRow& header = entry.header;
    const CItem item{std::int32_t(line[Line::Item])};
    return {
        {"trans_id", header[Trans::Id]},
        {"revision", revision},
        {"line_no", line[Line::No]},
        {"line_id", line[Line::Id]},
        {"account_id", OrNull(line[Line::Account])},
        {"account", NameIn(Accnts, line[Line::Account])},
        {"other_id", OrNull(line[Line::Other])},
        {"other", NameIn(Accnts, line[Line::Other])},
        {"class_id", OrNull(line[Line::Class])},
        {"class", NameIn(Classes, line[Line::Class])},
        {"name_type", KindOfName(line[Line::Name])},
        {"name_id", OrNull(line[Line::Name])},
        {"name", NameIn(Names, line[Line::Name])},
        {"item_id", OrNull(line[Line::Item])},
        {"item", NameIn(Items, line[Line::Item])},
        {"amount", AmountOrNull(line[Line::Amount])},
        {"foreign_amount", AmountOrNull(ForeignAmount(line))},
        {"currency_id", OrNull(header[Trans::Currency])},
        {"currency", CurrencyCode(header[Trans::Currency])},
        {"exchange_rate", header.exchangeRate},
        {"quantity", AmountOrNull(line[Line::Quantity])},
        {"unit_price", AmountOrNull(line[Line::UnitPrice])},
        {"unit", CUnit(std::int32_t(line[Line::Unit])).GetAbbv()},
        {"pay_meth_id", OrNull(line[Line::PayMeth])},
        {"pay_meth", NameIn(PayMethods, line[Line::PayMeth])},
        {"doc_number", header[TransText::DocNumber]},
        {"memo", line[LineText::Memo]},
        {"due_date", OrNull(line[Line::DueDate])},
        {"billed_date", OrNull(line[Line::BilledDate])},
        {"cleared", line[Line::Cleared]},
        {"view", line[Line::View]},
        {"discount", std::int64_t(item.IsValid() && item.GetType() == ItemTypeType::Discount)},
        {"no_post", std::int64_t(line[Line::Posting] == 0)},
        {"is_split", std::int64_t(entry.lines.size() > 2)},
        {"group_end", line[Line::GroupEnd]},
        {"closing_exception", std::int64_t(closingException)},
        {"site", SiteName(line[Line::Site])},
        {"bin", SiteName(line[Line::Bin])},
        {"lots", LotsOf(line[Line::Id])},
        {"user_id", header[Trans::ModifiedBy]},
    };
}

}  // namespace

void KeepVersion(const Entry& entry, bool isDeletion, bool closingException) {
    const std::int64_t revision = NextRevision(entry.header[Trans::Id]);
    Insert("audit_trans", HeaderFields(entry, revision, isDeletion, closingException));
    for (const LineRow& line : entry.lines)
        Insert("audit_line", LineFields(entry, line, revision, closingException));
}

}  // namespace journal
