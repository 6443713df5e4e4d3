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

// A deletion is a change of its own: by another user, at another time.
constexpr std::pair<const char*, Trans> kHeaderValues[] = {
    {"v.trans_id", Trans::Id},
    {"a.view", Trans::View},
    {"v.number", Trans::Number},
    {"v.date", Trans::Date},
    {"v.terms_id", Trans::Terms},
    {"v.rep_id", Trans::Rep},
    {"v.ship_date", Trans::ShipDate},
    {"a.currency_id", Trans::Currency},
    {"v.created", Trans::Created},
    {"coalesce(v.deleted_at, v.modified)", Trans::Modified},
    {"coalesce(v.deleted_by, v.user_id)", Trans::ModifiedBy},
    {"iif(v.is_deletion, 4, v.last_action)", Trans::LastAction},
};

// What a deleted version was before: entered, changed or voided. This is found for itself as well.
constexpr std::pair<const char*, Trans> kBeforeDeletion[] = {
    {"v.modified", Trans::Modified},
    {"v.user_id", Trans::ModifiedBy},
    {"v.last_action", Trans::LastAction},
};

// Closed books are changed when a version gives way to the next one, however old it is itself.
constexpr const char* kReplaced = R"(coalesce(v.deleted_at,
    (SELECT n.modified FROM audit_trans n WHERE n.trans_id = v.trans_id AND n.revision = v.revision + 1),
    (SELECT t.modified FROM trans t WHERE t.id = v.trans_id)))";

constexpr int kClosingExceptions = 1;

std::string SearchSql(int kind) {
    std::string sql = "SELECT v.doc_number, a.memo";
    for (const auto& [column, value] : kLineValues) sql += std::string(", ") + column;
    for (const auto& [column, value] : kHeaderValues) {
        const bool replaced = kind == kClosingExceptions && value == Trans::Modified;
        sql += std::string(", ") + (replaced ? kReplaced : column);
    }
    for (const auto& [column, value] : kBeforeDeletion) sql += std::string(", ") + column;
    sql += ", v.is_deletion";
    sql += " FROM audit_trans v JOIN audit_line a ON a.trans_id = v.trans_id AND a.revision = v.revision";
    return kind == kClosingExceptions ? sql + " WHERE v.closing_exception = 1" : sql;
}

constexpr int kHeaderColumn = 2 + int(std::size(kLineValues));
constexpr int kBeforeDeletionColumn = kHeaderColumn + int(std::size(kHeaderValues));
constexpr int kIsDeletionColumn = kBeforeDeletionColumn + int(std::size(kBeforeDeletion));

void TakeHeaderValues(const DBMgr::Statement& read, int col,
                      std::span<const std::pair<const char*, Trans>> values, TargType& line) {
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
    const auto matchesBeforeDeletion = [&] {
        if (kind == kClosingExceptions || read.Int(kIsDeletionColumn) == 0) return false;
        TakeHeaderValues(read, kBeforeDeletionColumn, kBeforeDeletion, line);
        return conditions.Match(line);
    };
    while (read.Step()) {
        TakeVersion(read, line);
        if (ids.contains(line.GetMaster())) continue;
        if (conditions.Match(line) || matchesBeforeDeletion()) ids.insert(line.GetMaster());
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
