#include "host/journal/query.h"

#include "host/journal/internal/rows.h"

using DBMgr::Statement;

namespace {

// What a query reads from.
enum QuerySource : std::uint8_t { kLine = 1, kLinks = 2, kTransfers = 4, kVersions = 8, kVersionLines = 16 };

enum class ValueKind : std::uint8_t { Plain, Money, Quantity, Text, Real };

struct FieldInfo {
    std::uint16_t table, column;
    const char* expression;
    ValueKind kind = ValueKind::Plain;
};

struct TableInfo {
    std::uint16_t table;
    QuerySource source;
};

constexpr TableInfo kHostTables[] = {{2, kLine},        {3, kLine},      {191, kLinks},
                                     {197, kTransfers}, {24, kVersions}, {25, kVersionLines}};

constexpr FieldInfo kFields[] = {
    {2, 1786, "l.trans_id"},
    {2, 1677, "l.id"},
    {2, 1678, "l.line_no"},
    {2, 107, "l.amount", ValueKind::Money},
    {2, 110, "0"},
    {2, 1784, "l.date"},
    {2, 1801, "l.view"},
    {2, 841, "l.line_no = 0 AND l.kind = 0"},
    {2, 1043,
     "(SELECT n.id FROM line n WHERE n.trans_id = l.trans_id AND n.kind = 0 AND n.line_no = l.line_no + 1)"},
    {2, 889, "l.item_id"},
    {2, 1405, "l.tax_code_id"},
    {2, 1874, "l.name_id"},
    {2, 37, "l.account_id"},
    {2, 1833, "l.unit_price", ValueKind::Quantity},
    {2, 1834, "l.price_is_percent"},
    {2, 1835, "NULL"},
    {2, 869, "l.trans_tax"},
    {2, 760, "l.group_end"},
    {2, 733, "l.item_id IN (SELECT id FROM item WHERE type = 8)"},

    {191, 957, "k.sequence"},
    {191, 1786, "k.owner_trans"},
    {191, 1670, "k.owner_line"},
    {191, 1779, "k.linked_trans"},
    {191, 1672, "k.linked_line"},
    {191, 958, "k.type"},
    {191, 855, "k.reverse"},
    {191, 729, "0"},
    {191, 834, "k.skip"},
    {191, 1780, "k.linked_view"},
    {191, 1778, "0"},
    {191, 1784, "k.date"},
    {191, 107, "k.amount", ValueKind::Money},
    {191, 110, "0"},

    {197, 1786, "c.entry_trans"},
    {197, 1677, "c.other_trans"},
    {197, 978, "0"},
    {197, 979, "0"},

    {24, 1786, "v.trans_id"},
    {24, 1357, "v.revision"},
    {24, 1776, "v.number"},
    {24, 326, "v.created"},
    {24, 1021, "v.modified"},
    {24, 1784, "v.date"},
    {24, 431, "v.doc_number", ValueKind::Text},
    {24, 588, "NULL"},
    {24, 1737, "v.terms_id"},
    {24, 1738, "v.terms", ValueKind::Text},
    {24, 1401, "v.rep_id"},
    {24, 1402, "v.rep", ValueKind::Text},
    {24, 1471, "NULL"},
    {24, 1472, "NULL"},
    {24, 1677, "v.source_line"},
    {24, 1066, "v.detail_lines"},
    {24, 1453, "v.ship_date"},
    {24, 1015, "v.user_id"},
    {24, 1016, "v.user", ValueKind::Text},
    {24, 705, "1"},
    {24, 714, "v.closing_exception"},
    {24, 727, "v.is_deletion"},
    {24, 395, "v.deleted_at"},
    {24, 396, "v.deleted_by"},
    {24, 397, "v.deleted_by_name", ValueKind::Text},
    {24, 915, "v.last_action"},
    {24, 1783, "v.name_id"},
    {24, 1799, "v.name_id"},
    {24, 1785, "v.name_id"},
    {24, 1792, "v.name_id"},
    {24, 1791, "v.name_type"},
    {24, 1790, "v.name", ValueKind::Text},

    {25, 1786, "v.trans_id"},
    {25, 1357, "v.revision"},
    {25, 1678, "v.line_no"},
    {25, 1677, "v.line_id"},
    {25, 37, "v.account_id"},
    {25, 38, "v.account", ValueKind::Text},
    {25, 1489, "v.other_id"},
    {25, 1490, "v.other", ValueKind::Text},
    {25, 252, "v.class_id"},
    {25, 253, "v.class", ValueKind::Text},
    {25, 954, "v.name_type"},
    {25, 951, "v.name_id"},
    {25, 956, "v.name_id"},
    {25, 952, "v.name_id"},
    {25, 955, "v.name_id"},
    {25, 953, "v.name", ValueKind::Text},
    {25, 889, "v.item_id"},
    {25, 891, "v.item", ValueKind::Text},
    {25, 107, "v.amount", ValueKind::Money},
    {25, 110, "0"},
    {25, 591, "v.foreign_amount", ValueKind::Money},
    {25, 592, "0"},
    {25, 340, "v.currency_id"},
    {25, 339, "v.currency", ValueKind::Text},
    {25, 550, "v.exchange_rate", ValueKind::Real},
    {25, 1295, "v.quantity", ValueKind::Quantity},
    {25, 1300, "0"},
    {25, 1833, "v.unit_price", ValueKind::Quantity},
    {25, 1834, "NULL"},
    {25, 1835, "NULL"},
    {25, 1825, "v.unit", ValueKind::Text},
    {25, 1139, "v.pay_meth_id"},
    {25, 1140, "v.pay_meth", ValueKind::Text},
    {25, 431, "v.doc_number", ValueKind::Text},
    {25, 992, "v.memo", ValueKind::Text},
    {25, 437, "v.due_date"},
    {25, 199, "v.billed_date"},
    {25, 256, "v.cleared"},
    {25, 1801, "v.view"},
    {25, 841, "v.line_no = 0"},
    {25, 733, "v.discount"},
    {25, 794, "v.no_post"},
    {25, 842, "v.is_split"},
    {25, 760, "v.group_end"},
    {25, 705, "1"},
    {25, 714, "v.closing_exception"},
    {25, 866, "NULL"},
    {25, 1015, "v.user_id"},
    {25, 1016, "NULL"},
    {25, 1510, "NULL"},
    {25, 1511, "v.site", ValueKind::Text},
    {25, 1380, "v.bin", ValueKind::Text},
    {25, 1527, "v.lots", ValueKind::Text},
};

constexpr std::uint16_t kSecondLineTable = 3;  // has the fields of table 2

const FieldInfo* FindField(DQE::TableColumnIdentifier field) {
    const auto column = std::uint16_t(field & 0xFFFF);
    std::uint32_t table = field >> 16;
    table = table == kSecondLineTable ? 2 : table;
    const auto* found = std::ranges::find_if(
        kFields, [&](const FieldInfo& info) { return info.table == table && info.column == column; });
    return found == std::end(kFields) ? nullptr : found;
}

std::uint8_t SourceOf(std::uint32_t table) {
    const auto* found = std::ranges::find(kHostTables, table, &TableInfo::table);
    return found == std::end(kHostTables) ? 0 : found->source;
}

// Empty: fields of these tables cannot stand in one query.
const char* TablesOf(std::uint8_t sources) {
    switch (sources) {
        case kLine:
            return "line l";
        case kLinks:
            return "link_side k";
        case kTransfers:
            return "credit_transfer c";
        case kVersions:
            return "audit_trans v";
        case kVersionLines:
            return "audit_line v";
        default:
            return "";
    }
}

using Value = std::variant<std::monostate, std::int64_t, double, Util::TString>;

// "(1,2,0)" as a list for json_each; empty when the text is anything else.
std::string ListOf(std::string_view text) {
    std::string list(text);
    if (list.size() < 2 || list.front() != '(' || list.back() != ')' ||
        list.find_first_not_of("0123456789,", 1) != list.size() - 1)
        return {};
    list.front() = '[';
    list.back() = ']';
    return list;
}

const char* ComparisonOf(int op) {
    switch (op) {
        case 4:
            return " IN (SELECT value FROM json_each(?))";
        case 6:
            return " = ?";
        case 8:
            return " > ?";
        case 10:
            return " >= ?";
        case 11:
            return " <= ?";
        default:
            return nullptr;
    }
}

}  // namespace

namespace DQE {
class IDBResultSetRow {
public:
    std::vector<Value> values;
};
}  // namespace DQE

struct DQEWrapper::Plan {
    struct Condition {
        std::string text;
        std::vector<Value> values;
    };

    // The first thing that went wrong; told by DoQuery.
    void Fail(const char* pattern, std::uint32_t number) {
        if (failure.IsEmpty()) failure = Util::FormatText(pattern, number);
    }
    const FieldInfo* Use(DQE::TableColumnIdentifier field) {
        const FieldInfo* info = FindField(field);
        if (info)
            sources |= SourceOf(field >> 16);
        else
            Fail("The query asks for the unknown field %u.", field);
        return info;
    }

    std::uint8_t sources = 0;
    TViewBitset types;
    std::vector<const FieldInfo*> columns;
    std::string sorting;
    std::vector<Condition> conditions;
    Util::TString failure;
    std::vector<DQE::IDBResultSetRow> rows;
    std::size_t current = 0;
};

DQEWrapper::DQEWrapper(DBMgr::DMTransaction* /*transaction*/) : plan(std::make_unique<Plan>()) {}
DQEWrapper::~DQEWrapper() = default;

Util::DraftStatus DQEWrapper::SetTrans(int table) {
    if (table > 0) plan->sources |= SourceOf(std::uint32_t(table));
    return Util::Status::GetSucceeded();
}

Util::DraftStatus DQEWrapper::SetTrans(const TViewBitset& types) {
    plan->types = types;
    return Util::Status::GetSucceeded();
}

Util::DraftStatus DQEWrapper::SetSelect(DQE::TableColumnIdentifier field) {
    plan->columns.push_back(plan->Use(field));
    return Util::Status::GetSucceeded();
}

Util::DraftStatus DQEWrapper::SetSorting(DQE::TableColumnIdentifier field, DQE::SortDir direction) {
    if (const FieldInfo* info = plan->Use(field)) {
        plan->sorting += plan->sorting.empty() ? " ORDER BY " : ", ";
        plan->sorting += info->expression;
        plan->sorting += direction == DQE::SortDir::Descending ? " DESC" : "";
    }
    return Util::Status::GetSucceeded();
}

std::int32_t DQEWrapper::AddCondition(DQE::TableColumnIdentifier field, int op, std::int64_t value) {
    const FieldInfo* info = plan->Use(field);
    const char* comparison = ComparisonOf(op);
    if (!comparison) plan->Fail("The query uses the unknown operator %u.", std::uint32_t(op));
    plan->conditions.push_back(
        {std::string(info ? info->expression : "") + (comparison ? comparison : ""), {value}});
    return std::int32_t(plan->conditions.size()) - 1;
}

std::int32_t DQEWrapper::SetStatement(DQE::TableColumnIdentifier field, int op, const Util::TString& value) {
    constexpr int kInList = 4;
    const std::int32_t handle = AddCondition(field, op, 0);
    const std::string list = op == kInList ? ListOf(value) : std::string();
    if (op == kInList && list.empty())
        plan->Fail("The query got a list of ids for field %u that is none.", field);
    plan->conditions.back().values = {op == kInList ? Util::TString(list) : value};
    return handle;
}

std::int32_t DQEWrapper::SetStatement(DQE::TableColumnIdentifier field, int op, std::uint32_t value) {
    return AddCondition(field, op, value);
}

std::int32_t DQEWrapper::SetStatement(DQE::TableColumnIdentifier field, int op, DateType32 value) {
    return AddCondition(field, op, value.GetYmd());
}

std::int32_t DQEWrapper::SetStatement(std::int32_t a, int op, std::int32_t b) {
    constexpr int kAnd = 2, kOr = 3;
    const auto count = std::int32_t(plan->conditions.size());
    if (a < 0 || b < 0 || a >= count || b >= count || (op != kAnd && op != kOr)) {
        plan->Fail("The query joins unknown conditions with operator %u.", std::uint32_t(op));
        return -1;
    }
    const Plan::Condition& first = plan->conditions[std::size_t(a)];
    const Plan::Condition& second = plan->conditions[std::size_t(b)];
    Plan::Condition both{"(" + first.text + (op == kAnd ? " AND " : " OR ") + second.text + ")",
                         first.values};
    both.values.insert(both.values.end(), second.values.begin(), second.values.end());
    plan->conditions.push_back(std::move(both));
    return count;
}

namespace {

std::string TypesCondition(const TViewBitset& types, std::uint8_t sources) {
    if (types.none() || types.test(0) || !(sources & kLine)) return {};
    std::string list;
    for (std::size_t type = 1; type < 127; ++type) {
        if (types.test(type)) list += (list.empty() ? "" : ", ") + std::to_string(type);
    }
    return "l.view IN (" + list + ")";
}

Value TakeValue(const Statement& read, int col, ValueKind kind) {
    if (read.IsNull(col)) return {};
    if (kind == ValueKind::Text) return read.Text(col);
    return kind == ValueKind::Real ? Value(read.Real(col)) : Value(read.Int(col));
}

}  // namespace

Util::Status DQEWrapper::DoQuery() {
    constexpr std::int32_t kWrongQuery = -6031;
    plan->rows.clear();
    plan->current = 0;
    const char* tables = TablesOf(plan->sources);
    if (!*tables || plan->columns.empty())
        plan->Fail("The query's fields do not belong together (%u).", plan->sources);
    if (!plan->failure.IsEmpty()) return Util::Status(kWrongQuery, plan->failure);

    std::string sql = "SELECT ";
    for (const FieldInfo* column : plan->columns)
        sql += (column == plan->columns.front() && sql.size() == 7 ? "" : ", ") +
               std::string(column->expression);
    sql += std::string(" FROM ") + tables + " WHERE " + (plan->sources & kLine ? "l.kind = 0" : "1");
    if (const std::string types = TypesCondition(plan->types, plan->sources); !types.empty())
        sql += " AND " + types;
    if (!plan->conditions.empty()) sql += " AND " + plan->conditions.back().text;
    Statement read(sql + plan->sorting);
    int index = 0;
    if (!plan->conditions.empty()) {
        for (const Value& value : plan->conditions.back().values) read.Bind(++index, value);
    }
    while (read.Step()) {
        DQE::IDBResultSetRow& row = plan->rows.emplace_back();
        for (std::size_t col = 0; col < plan->columns.size(); ++col)
            row.values.push_back(TakeValue(read, int(col), plan->columns[col]->kind));
    }
    return read.Failed() ? Util::Status::GetFailed() : Util::Status::GetSucceeded();
}

DQE::IDBResultSetRow* DQEWrapper::First() {
    plan->current = 0;
    return plan->rows.empty() ? nullptr : &plan->rows.front();
}

DQE::IDBResultSetRow* DQEWrapper::Last() {
    plan->current = plan->rows.empty() ? 0 : plan->rows.size() - 1;
    return plan->rows.empty() ? nullptr : &plan->rows.back();
}

DQE::IDBResultSetRow* DQEWrapper::Next() {
    if (plan->current + 1 >= plan->rows.size()) return nullptr;
    return &plan->rows[++plan->current];
}

DQE::IDBResultSetRow* DQEWrapper::Prev() {
    return plan->current == 0 || plan->rows.empty() ? nullptr : &plan->rows[--plan->current];
}

namespace {

const Value& ValueOf(const DQE::IDBResultSetRow* row, int col) {
    static const Value none;
    return row && col >= 0 && std::size_t(col) < row->values.size() ? row->values[std::size_t(col)] : none;
}

std::int64_t NumberAt(const DQE::IDBResultSetRow* row, int col) {
    const auto* number = std::get_if<std::int64_t>(&ValueOf(row, col));
    return number ? *number : 0;
}

}  // namespace

bool DQEWrapper::GetIsValid(DQE::IDBResultSetRow* row, int col) { return ValueOf(row, col).index() != 0; }
std::int32_t DQEWrapper::GetInt(DQE::IDBResultSetRow* row, int col) {
    return std::int32_t(NumberAt(row, col));
}
std::int32_t DQEWrapper::GetListElementIDType(DQE::IDBResultSetRow* row, int col) { return GetInt(row, col); }
bool DQEWrapper::GetBoolean(DQE::IDBResultSetRow* row, int col) { return NumberAt(row, col) != 0; }

float DQEWrapper::GetFloat(DQE::IDBResultSetRow* row, int col) {
    const auto* real = std::get_if<double>(&ValueOf(row, col));
    return real ? float(*real) : float(NumberAt(row, col));
}

Util::TString DQEWrapper::GetString(DQE::IDBResultSetRow* row, int col) {
    const auto* text = std::get_if<Util::TString>(&ValueOf(row, col));
    return text ? *text : Util::TString();
}

DateType32 DQEWrapper::GetDateType(DQE::IDBResultSetRow* row, int col) {
    return DateType32::FromYmd(GetInt(row, col));
}
TViewType DQEWrapper::GetTViewType(DQE::IDBResultSetRow* row, int col) { return TViewType(GetInt(row, col)); }

std::uint32_t DQEWrapper::GetTargPtrType(DQE::IDBResultSetRow* row, int col) {
    return std::uint32_t(NumberAt(row, col));
}

std::uint32_t DQEWrapper::GetTransPtrType(DQE::IDBResultSetRow* row, int col) {
    return std::uint32_t(NumberAt(row, col));
}

BalType DQEWrapper::GetBalType(DQE::IDBResultSetRow* row, int c1, int /*c2*/) {
    const bool isColumn = c1 >= 0 && std::size_t(c1) < plan->columns.size();
    const bool isQuantity = isColumn && plan->columns[std::size_t(c1)]->kind == ValueKind::Quantity;
    const std::int64_t value = GetIsValid(row, c1) ? NumberAt(row, c1) : journal::kBlank;
    return isQuantity ? journal::Quantity(value) : journal::Money(value);
}

bool TransactionIdInClause::Add(std::uint32_t id) {
    constexpr std::size_t kMost = 512;
    if (ids.size() == kMost) return false;
    ids.push_back(id);
    return true;
}

Util::TString TransactionIdInClause::GetText() const {
    std::string text = "(";
    for (const std::uint32_t id : ids) text += (text.size() > 1 ? "," : "") + std::to_string(id);
    return Util::TString(text + ")");
}

std::unordered_map<std::uint32_t, Util::TString> CustomFieldTexts(std::span<const std::uint32_t> lineIds,
                                                                  int field) {
    constexpr int kTransFields = 30;
    const bool ofLine = field >= kTransFields;
    const std::string sql = std::string(R"(
        SELECT l.id, c.text FROM line l JOIN custom_text c ON c.trans_id = l.trans_id AND c.field = ?1
          AND c.line_id = )") +
                            (ofLine ? "l.id" : "0") + " WHERE l.id IN (SELECT value FROM json_each(?2))";
    Statement read(sql, ofLine ? field - kTransFields : field, lineIds);
    std::unordered_map<std::uint32_t, Util::TString> texts;
    while (read.Step()) texts[std::uint32_t(read.Int(0))] = read.Text(1);
    return texts;
}
