// Finds transactions of which a former version matches a filter, and reads what names a transaction.
#include "host/journal/internal/conditions.h"
#include "host/journal/internal/linereader.h"
#include "host/journal/query.h"

using journal::Line;
using journal::LineReader;
using journal::LineRow;
using journal::Trans;

namespace {

// The columns that take a former line back into a line; what a version does not keep stays empty.
constexpr std::pair<const char*, Line> kLineValues[] = {
    {"a.trans_id", Line::Trans},
    {"a.line_id", Line::Id},
    {"a.line_no", Line::No},
    {"a.view", Line::View},
    {"v.date", Line::Date},
    {"NOT a.no_post", Line::Posting},
    {"a.account_id", Line::Account},
    {"a.amount", Line::Amount},
    {"a.foreign_amount", Line::ForeignAmount},
    {"a.quantity", Line::Quantity},
    {"a.name_id", Line::Name},
    {"v.name_id", Line::SourceName},
    {"a.class_id", Line::Class},
    {"a.item_id", Line::Item},
    {"a.other_id", Line::Other},
    {"a.pay_meth_id", Line::PayMeth},
    {"a.unit_price", Line::UnitPrice},
    {"a.cleared", Line::Cleared},
    {"a.due_date", Line::DueDate},
    {"a.billed_date", Line::BilledDate},
};

using HeaderValues = std::span<const std::pair<const char*, Trans>>;
constexpr std::pair<const char*, Trans> kHeaderValues[] = {
    {"v.trans_id", Trans::Id},        {"a.view", Trans::View},
    {"v.number", Trans::Number},      {"v.date", Trans::Date},
    {"v.terms_id", Trans::Terms},     {"v.rep_id", Trans::Rep},
    {"v.ship_date", Trans::ShipDate}, {"a.currency_id", Trans::Currency},
    {"v.created", Trans::Created},
};

// The change that a version came from, and the one that it gave way to: its deletion, the next version (n) or
// the present one (t).
constexpr std::pair<const char*, Trans> kChangeBefore[] = {
    {"v.modified", Trans::Modified},
    {"v.user_id", Trans::ModifiedBy},
    {"v.last_action", Trans::LastAction},
};
constexpr std::pair<const char*, Trans> kChangeAfter[] = {
    {"coalesce(v.deleted_at, n.modified, t.modified)", Trans::Modified},
    {"coalesce(v.deleted_by, n.user_id, t.modified_by)", Trans::ModifiedBy},
    {"iif(v.is_deletion, 4, coalesce(n.last_action, t.last_action))", Trans::LastAction},
};

constexpr int kClosingExceptions = 1;

std::string SearchSql(int kind) {
    std::string sql = "SELECT v.doc_number, a.memo";
    for (const auto& [column, value] : kLineValues) sql += std::string(", ") + column;
    for (const HeaderValues values :
         {HeaderValues(kHeaderValues), HeaderValues(kChangeBefore), HeaderValues(kChangeAfter)})
        for (const auto& [column, value] : values) sql += std::string(", ") + column;
    sql += R"(
        FROM audit_trans v JOIN audit_line a ON a.trans_id = v.trans_id AND a.revision = v.revision
        LEFT JOIN audit_trans n ON n.trans_id = v.trans_id AND n.revision = v.revision + 1
        LEFT JOIN trans t ON t.id = v.trans_id)";
    return kind == kClosingExceptions ? sql + " WHERE v.closing_exception = 1" : sql;
}

constexpr int kHeaderColumn = 2 + int(std::size(kLineValues));
constexpr int kBeforeColumn = kHeaderColumn + int(std::size(kHeaderValues));
constexpr int kAfterColumn = kBeforeColumn + int(std::size(kChangeBefore));

void TakeHeaderValues(const DBMgr::Statement& read, int col, HeaderValues values, TargType& line) {
    journal::TransRow& header = LineReader::HeaderValues(line);
    for (const auto& [column, value] : values) header[value] = read.Int(col++);
}

void TakeVersion(const DBMgr::Statement& read, TargType& line) {
    line = TargType();
    LineRow& row = LineReader::Values(line);
    LineReader::HeaderValues(line)[journal::TransText::DocNumber] = read.Text(0);
    row[journal::LineText::Memo] = read.Text(1);
    int col = 2;
    for (const auto& [column, value] : kLineValues)
        row[value] = ValueOf(read, col++, journal::kLineColumns[std::size_t(value)].null);
    TakeHeaderValues(read, kHeaderColumn, kHeaderValues, line);
    LineReader::SetAmount(line, row[Line::Amount]);
    LineReader::SetShownName(line, std::int32_t(row[Line::Name]));
    static const auto nothing = std::make_shared<const journal::LineExtras>();
    LineReader::SetExtras(line, nothing);
}

}  // namespace

Util::Status FindAuditTransactions(const TCritType& criteria, int kind, std::set<std::uint32_t>& ids) {
    const journal::Conditions conditions(TCritConditions(criteria), &criteria);
    DBMgr::Statement read(SearchSql(kind));
    TargType line;
    const auto matches = [&](int column, HeaderValues change) {
        TakeHeaderValues(read, column, change, line);
        return conditions.Match(line);
    };
    while (read.Step()) {
        TakeVersion(read, line);
        if (ids.contains(line.GetMaster())) continue;
        // Closed books are changed when a version gives way, however old it is itself.
        if (matches(kAfterColumn, kChangeAfter) ||
            (kind != kClosingExceptions && matches(kBeforeColumn, kChangeBefore)))
            ids.insert(line.GetMaster());
    }
    return read.Failed() ? Util::Status::GetFailed() : Util::Status::GetSucceeded();
}

bool ReadTransactionHeads(const std::vector<std::uint32_t>& ids,
                          const std::function<void(TransactionHead)>& take) {
    DBMgr::Statement read(
        "SELECT id, number, view, modified_by, doc_number FROM trans"
        " WHERE id IN (SELECT value FROM json_each(?))",
        ids);
    constexpr std::size_t kLongestNumber = 20;
    while (read.Step())
        take({std::uint32_t(read.Int(0)), std::uint32_t(read.Int(1)), TViewType(read.Int(2)),
              std::uint16_t(read.Int(3)), read.Text(4).LeftChars(kLongestNumber)});
    return !read.Failed();
}
