#include "host/lists/taxlines.h"

#include "host/lists/internal/liststore.h"
#include "host/lists/internal/taxform.h"

namespace {

struct FormLine {
    const char* group;
    int id;
    const char* name;
};

// Form 1, the general business return.
constexpr FormLine kStandardForm[] = {
    {"Income", 101, "Gross receipts or sales"},
    {"Income", 102, "Returns and allowances"},
    {"Income", 103, "Interest income"},
    {"Income", 104, "Other income"},
    {"Cost of goods sold", 201, "Purchases"},
    {"Cost of goods sold", 202, "Cost of labor"},
    {"Cost of goods sold", 203, "Other costs"},
    {"Deductions", 301, "Advertising"},
    {"Deductions", 302, "Depreciation"},
    {"Deductions", 303, "Insurance"},
    {"Deductions", 304, "Interest expense"},
    {"Deductions", 305, "Office expenses"},
    {"Deductions", 306, "Rent"},
    {"Deductions", 307, "Repairs"},
    {"Deductions", 308, "Salaries and wages"},
    {"Deductions", 309, "Taxes and licenses"},
    {"Deductions", 310, "Travel"},
    {"Deductions", 311, "Utilities"},
    {"Deductions", 312, "Other deductions"},
    {"Balance sheet", 401, "Cash"},
    {"Balance sheet", 402, "Receivables"},
    {"Balance sheet", 403, "Inventories"},
    {"Balance sheet", 404, "Other current assets"},
    {"Balance sheet", 405, "Fixed assets"},
    {"Balance sheet", 406, "Other assets"},
    {"Balance sheet", 407, "Payables"},
    {"Balance sheet", 408, "Other current liabilities"},
    {"Balance sheet", 409, "Long-term debt"},
    {"Balance sheet", 410, "Capital"},
};

// Costs and assets are debits: the form shows them as they are. Returns reduce the income above them.
constexpr bool IsAsShown(int id) { return id == 102 || (id >= 201 && id <= 312) || (id >= 401 && id <= 406); }
constexpr bool IsIncomeExpense(int id) { return id < 400; }

// Lines of accounts that have none, for balance-sheet accounts; income and expense accounts have the next id.
constexpr std::int16_t kUnassigned = 9901, kObsolete = 9911, kNotTaxRelated = 9921;

}  // namespace

std::string lists::StandardTaxFormSql() {
    std::string sql;
    int position = 0;
    for (const FormLine& line : kStandardForm) {
        sql += "INSERT INTO tax_line VALUES (1, " + std::to_string(line.id) + ", " +
               std::to_string(++position) + ", '" + line.group + "', '" + line.name + "', " +
               (IsIncomeExpense(line.id) ? "1" : "0") + ", " + (IsAsShown(line.id) ? "1" : "0") + ");\n";
    }
    return sql;
}

TaxIDList& TaxIDList::Instance() {
    static TaxIDList list;
    return list;
}

TaxIDList* GetTaxIDPtr() {
    TaxIDList& list = TaxIDList::Instance();
    if (list.form_ != lists::Features().taxForm) TaxIDList::SetUp();
    return &list;
}

void TaxIDList::Unload() {
    Instance().form_ = 0;
    Instance().groups_.clear();
}

bool TaxIDList::SetUp() {
    Unload();
    if (!DBMgr::DBManager::GetActiveFileMgr()) return false;
    DBMgr::Statement rows(
        "SELECT group_name, id, name, income_expense, as_shown FROM tax_line WHERE form = ? ORDER BY "
        "position, id",
        lists::Features().taxForm);
    std::vector<TaxLineGroup>& groups = Instance().groups_;
    while (rows.Step()) {
        if (groups.empty() || groups.back().name != rows.Text(0)) groups.push_back({rows.Text(0), {}});
        groups.back().lines.push_back(
            {std::int16_t(rows.Int(1)), rows.Text(2).LeftChars(39), rows.Int(3) != 0, rows.Int(4) != 0});
    }
    if (rows.Failed()) return false;
    Instance().form_ = lists::Features().taxForm;
    return true;
}

const std::vector<TaxLineGroup>& TaxIDList::GetGroups() const { return groups_; }

const TaxLine* TaxIDList::Find(std::int32_t id) const {
    for (const TaxLineGroup& group : groups_) {
        for (const TaxLine& line : group.lines) {
            if (line.id == id) return &line;
        }
    }
    return nullptr;
}

Util::TString TaxIDList::GetTaxString(std::int16_t id) const {
    if (const TaxLine* line = Find(id)) return line->name;
    switch (id) {
        case kUnassigned:
        case kUnassigned + 1:
            return "Unassigned";
        case kObsolete:
        case kObsolete + 1:
            return "Obsolete";
        case kNotTaxRelated:
        case kNotTaxRelated + 1:
            return "Not tax related";
        default:
            return {};
    }
}

std::int16_t TaxIDList::GetDetailTaxID(const CAccnt& account) const {
    const std::int32_t line = lists::Get<lists::AccntRecord>(account).taxLine;
    if (line > 0 && Find(line)) return std::int16_t(line);
    const int isIncomeExpense = DoAccntTypesMatch(account.GetType(), AccntTypeType::IncomeAndExpense);
    if (line == lists::AccntRecord::kNoTaxLine) return std::int16_t(kUnassigned + isIncomeExpense);
    return std::int16_t((line == 0 ? kNotTaxRelated : kObsolete) + isIncomeExpense);
}
