/*
 * Stores and deletes whole transactions and brings what depends on them up to date. Save checks
 * the balance and Delete reads the stored entry; both then pass through Change, which looks for a
 * refusal before the work runs. Write goes from header to lines to lot numbers and settlements,
 * because the lines need the header's id and the other two need the ids of the lines. Links of
 * role 1 tie a settled line to the line that settles it, so one change can reach other
 * transactions. Their ids are gathered along the way and handed to UpdateDerived near the end.
 */
#include "host/journal/internal/store.h"

#include "host/business/closingdate.h"
#include "host/journal/change.h"
#include "host/journal/internal/changes.h"
#include "host/journal/internal/linereader.h"
#include "host/shell/users.h"

using DBMgr::Statement;

namespace journal {
namespace {

// Save answers with this both for an entry without lines and for one whose amounts do not add up
// to zero.
constexpr std::int32_t kNotBalanced = std::int32_t(0x80041149);

// Every transaction whose open values hang on this one, itself included.
Ids WithLinked(std::uint32_t transaction) {
    Ids ids = Statement(R"(
        SELECT other_trans FROM link WHERE role = 1 AND line_trans = ?1
        UNION SELECT line_trans FROM link WHERE role = 1 AND other_trans = ?1)",
                        transaction)
                  .ReadIds();
    // The transaction's own id must stay in front: Write skips the first element and Delete erases
    // it to get at the others alone.
    ids.insert(ids.begin(), transaction);
    return ids;
}

ItemIds ItemsOf(const Entry& entry) {
    ItemIds items;
    for (const LineRow& line : entry.lines)
        if (line[Line::Item] != 0) items.insert(std::int32_t(line[Line::Item]));
    return items;
}

// The closing date itself still belongs to the closed books, and a zero closing date means that
// nothing is closed.
bool IsClosed(std::int64_t date) {
    const DateType32 closed = GetClosingDateState().current;
    return !closed.IsZero() && date <= closed.GetYmd();
}

// Also when it was moved out of the closed books before.
bool IsClosingException(const Entry& deleted) {
    return IsClosed(deleted.header[Trans::Date]) ||
           Statement("SELECT 1 FROM audit_trans WHERE trans_id = ? AND closing_exception = 1",
                     deleted.header[Trans::Id])
               .Step();
}

// An empty table makes max() NULL, which coalesce turns into 0, so the first transaction gets
// number 1.
std::int64_t NextNumber() {
    Statement read("SELECT coalesce(max(number), 0) + 1 FROM trans");
    return read.Step() ? read.Int(0) : 1;
}

// ---- Writing rows

void WriteHeader(TransRow& header) {
    // Values are bound by position, so the loops below must follow the order given here: number
    // columns, texts, exchange rate.
    static const std::string sql = WriteRowSql("trans", kTransColumns, kTransTexts, {"exchange_rate"});
    Statement write(sql);
    int index = 0;
    for (const Column& column : kTransColumns) {
        // The index is advanced while reading, so it already is the one-based parameter number
        // below, and index == 1 means the first column.
        const std::int64_t value = header.numbers[std::size_t(index++)];
        if (column.null == Null::Zero || index == 1)
            write.BindId(index, value);
        else
            write.Bind(index, value);
    }
    for (const Util::TString& text : header.texts) write.Bind(++index, text);
    write.Bind(++index, header.exchangeRate);
    // An id of zero marks a new transaction. Its real id is taken over at once, since WriteLines
    // and WriteSettlements refer to it.
    if (write.Run() == 1 && header[Trans::Id] == 0) header[Trans::Id] = Statement::LastInsertId();
}

void WriteLines(Entry& entry) {
    Ids kept;
    std::int64_t number = 0;
    for (LineRow& line : entry.lines) {
        line[Line::Trans] = entry.header[Trans::Id];
        line[Line::No] = number++;
        line[Line::View] = entry.header[Trans::View];
        line[Line::Date] = entry.header[Trans::Date];
        line[Line::Posting] = entry.header[Trans::Posting];
        WriteLine(line);
        // Taken only after WriteLine, because a line whose id is not in this list is deleted
        // below.
        kept.push_back(std::uint32_t(line[Line::Id]));
    }
    // Lines of the stored transaction that the entry no longer has go away. Other kinds than 0 are
    // not part of the entry and stay.
    Statement(
        "DELETE FROM line WHERE trans_id = ?1 AND kind = 0 AND id NOT IN (SELECT value FROM json_each(?2))",
        entry.header[Trans::Id], kept)
        .RunInTransaction();
}

void WriteNumbers(const Entry& entry) {
    Ids lines;
    for (const NumberedPieces& pieces : entry.numbers)
        lines.push_back(std::uint32_t(entry.lines.at(pieces.line)[Line::Id]));
    if (lines.empty()) return;
    // Old pieces are deleted for all lines at once, before the first insert. Several pieces can
    // share a line, and deleting inside the loop would remove those just written.
    RunFor(lines, "DELETE FROM line_lot WHERE line_id IN (SELECT value FROM json_each(?1))");
    Statement insert("INSERT INTO line_lot (line_id, lot, quantity, expires) VALUES (?, ?, ?, ?)");
    for (const NumberedPieces& pieces : entry.numbers) {
        insert.BindAll(entry.lines[pieces.line][Line::Id], pieces.number, pieces.quantity, pieces.expires);
        insert.RunInTransaction();
    }
}

// ---- Links

// Dates and types are filled in with the other copies. Who pays a document of another currency in home
// currency settles as much of its foreign amount as of the rest that is open.
void WriteSettlements(const Entry& entry) {
    // The old links go first, so that the share computed below does not count them as settled
    // already.
    Statement("DELETE FROM link WHERE role = 1 AND other_trans = ?", entry.header[Trans::Id])
        .RunInTransaction();
    // Without a foreign amount, the payment takes its share of what is open. A line of 1000 home
    // and 800 foreign with 400 and 320 settled has 600 and 480 open; paying 300 then settles 300 *
    // 480 / 600 = 240. The factor 1.0 keeps SQLite from dividing integers. An open line that does
    // not exist yields no row, so nothing is inserted.
    Statement insert(R"(
        INSERT INTO link (type, date, role, line_trans, line_id, line_view, other_trans, other_line, other_view,
          amount, foreign_amount, quantity)
        SELECT ?1, 0, 1, trans_id, id, view, ?2, ?3, 0, ?4, coalesce(?5,
          (SELECT CAST(round(1.0 * ?4 * (l.foreign_amount - coalesce(sum(k.foreign_amount), 0)) /
             (l.amount - coalesce(sum(k.amount), 0))) AS INTEGER) FROM settlement k WHERE k.line_id = l.id)), ?6
        FROM line l WHERE id = ?7)");
    for (const Settlement& settlement : entry.settlements) {
        insert.BindAll(settlement.type, entry.header[Trans::Id], entry.lines.at(settlement.byLine)[Line::Id],
                       UnlessBlank(settlement.amount), UnlessBlank(settlement.foreign),
                       UnlessBlank(settlement.quantity), settlement.openLine);
        insert.RunInTransaction();
    }
}

// Links of lines that were removed settle nothing any more.
void RemoveLooseLinks(std::int64_t transaction) {
    // Either end can be the missing one, so both are checked, each against the lines of the
    // transaction that the link names. This has to follow WriteLines, which deletes lines.
    Statement(R"(
        DELETE FROM link WHERE role = 1 AND (line_trans = ?1 OR other_trans = ?1)
          AND (line_id NOT IN (SELECT id FROM line WHERE trans_id = link.line_trans)
               OR other_line NOT IN (SELECT id FROM line WHERE trans_id = link.other_trans)))",
              transaction)
        .RunInTransaction();
}

struct AppliedPart {
    std::int64_t id, amount;    // with the sign of the line that is asked about
    std::uint32_t transaction;  // on the other side
};

// The line can be the settled one, whose amount is taken as stored, or the settling one, whose
// amount is negated. The order by date and id decides in TrimSettlements which part is served
// first.
std::vector<AppliedPart> ReadApplied(std::int64_t line) {
    Statement read(R"(
        SELECT id, amount, other_trans, date FROM settlement WHERE line_id = ?1
        UNION ALL SELECT id, -amount, line_trans, date FROM settlement WHERE other_line = ?1 ORDER BY date, id)",
                   line);
    std::vector<AppliedPart> parts;
    while (read.Step()) parts.push_back({read.Int(0), read.Int(1), std::uint32_t(read.Int(2))});
    return parts;
}

// The sign of the stored amount is kept, because the caller may see the link from the other side
// with the sign turned. A link of -100 with -80 foreign that is cut to 60 becomes -60 with -48.
// SQL computes both columns from the old row, so the foreign share still divides by the old
// amount.
void StoreApplied(const AppliedPart& part, std::int64_t amount) {
    Statement change(amount == 0 ? "DELETE FROM link WHERE id = ?1"
                                 : "UPDATE link SET foreign_amount = CAST(round(1.0 * foreign_amount * "
                                   "abs(?2) / abs(amount)) AS INTEGER), "
                                   "amount = iif(amount < 0, -abs(?2), abs(?2)) WHERE id = ?1",
                     part.id);
    if (amount != 0) change.Bind(2, amount);
    change.RunInTransaction();
}

// A total that became smaller than what was applied to it gives the newest applications back. Answers the
// transactions that got some back.
Ids TrimSettlements(const LineRow& line) {
    Ids changed;
    std::int64_t left = OrZero(line[Line::Amount]);
    for (const AppliedPart& part : ReadApplied(line[Line::Id])) {
        const bool fits = (part.amount < 0) == (left < 0) && std::abs(part.amount) <= std::abs(left);
        // A line of 100 with parts of 60, 50 and 10 keeps 60, cuts 50 to the remaining 40 and
        // drops the 10. A part whose sign differs from what is left is dropped as well.
        const std::int64_t now = fits ? part.amount : (part.amount < 0) == (left < 0) ? left : 0;
        left -= now;
        if (now == part.amount) continue;
        StoreApplied(part, now);
        changed.push_back(part.transaction);
    }
    return changed;
}

LineRow ReadLine(std::uint32_t id) {
    const TargType line(id, TViewType::Any);
    return LineReader::Values(line);
}

// Amounts are signed, so 100, -60 and -40 balance. Blank amounts count as zero.
bool IsBalanced(const Entry& entry) {
    std::int64_t sum = 0;
    for (const LineRow& line : entry.lines) sum += OrZero(line[Line::Amount]);
    return sum == 0;
}

// Has to run before WriteHeader, which fills in the id: only while that is zero does the header
// get a number and a creation time.
void StampHeader(TransRow& header, TActionType action) {
    const std::int64_t now = GetWZSystemTime();
    if (header[Trans::Id] == 0) {
        header[Trans::Number] = NextNumber();
        header[Trans::Created] = now;
    }
    header[Trans::Modified] = now;
    header[Trans::ModifiedBy] = GetCurrentUserID();
    header[Trans::LastAction] = std::int64_t(action);
    ++header[Trans::WriteCount];
}

// Who may change transactions depends on their type.
template <class Work>
Util::Status Change(const Entry& entry, Work work) {
    return StoreChange([&]() -> Util::Status {
        const Util::TString refusal = RefusalToChange("trans", std::int32_t(entry.header[Trans::View]));
        if (!refusal.IsEmpty()) return {Util::Status::GetFailed().Code(), refusal};
        work();
        return {};
    });
}

// The result is sorted and free of duplicates, so the first id is no longer the transaction's own
// as it is after WithLinked.
void MergeIds(Ids& into, const Ids& more) {
    into.insert(into.end(), more.begin(), more.end());
    std::ranges::sort(into);
    into.erase(std::unique(into.begin(), into.end()), into.end());
}

void Write(Entry& entry, TActionType action) {
    Entry before;
    Ids touched;
    const auto id = std::uint32_t(entry.header[Trans::Id]);
    if (id != 0 && ReadEntry(id, before)) {
        // Read before anything is written, because WriteSettlements deletes the old links, and a
        // document that is no longer paid must be updated too.
        touched = WithLinked(id);
        RememberLines(touched);
        KeepVersion(before, false,
                    IsClosed(before.header[Trans::Date]) || IsClosed(entry.header[Trans::Date]));
    }
    StampHeader(entry.header, action);
    WriteHeader(entry.header);
    WriteLines(entry);
    WriteNumbers(entry);
    WriteSettlements(entry);
    RemoveLooseLinks(entry.header[Trans::Id]);
    // A second look finds the transactions that are linked only since this write.
    const Ids linked = WithLinked(std::uint32_t(entry.header[Trans::Id]));
    RememberLines(Ids(linked.begin() + 1, linked.end()));
    MergeIds(touched, linked);
    for (const LineRow& line : entry.lines) TrimSettlements(line);
    for (const Settlement& settlement : entry.settlements) {
        // Another user may have paid the document meanwhile, with a payment that this one knows nothing of.
        const Ids trimmed = TrimSettlements(ReadLine(settlement.openLine));
        RememberLines(trimmed);
        MergeIds(touched, trimmed);
    }
    ItemIds items = ItemsOf(entry);
    // An item that the edit took off the transaction needs updating as much as one that it added.
    items.merge(ItemsOf(before));
    UpdateDerived(touched, std::move(items));
    NoteChange(std::uint32_t(entry.header[Trans::Id]), TViewType(entry.header[Trans::View]), action);
}

}  // namespace

// Settlements are read only where this transaction is the settling side, and byLine is the
// position of the settling line in the entry, not its id. Lot numbers are not read, so
// entry.numbers is empty afterwards.
bool ReadEntry(std::uint32_t transaction, Entry& into) {
    into = Entry();
    if (!ReadTransRow(transaction, into.header)) return false;
    TransTag lines;
    lines.ReadTrans(transaction);
    // GetNumTargets does not count the source line and so equals the last index, hence the <=.
    for (std::int32_t i = 0; i <= lines.GetNumTargets(); ++i)
        into.lines.push_back(LineReader::Values(lines.GetTargetByIndex(i)));
    Statement read(
        "SELECT type, line_id, other_line, amount, foreign_amount, quantity FROM link "
        "WHERE role = 1 AND other_trans = ? ORDER BY id",
        transaction);
    while (read.Step()) {
        const auto by = std::ranges::find_if(
            into.lines, [&](const LineRow& line) { return line[Line::Id] == read.Int(2); });
        if (by != into.lines.end())
            into.settlements.push_back({LinkTypeType(read.Int(0)), std::uint32_t(read.Int(1)),
                                        std::size_t(by - into.lines.begin()), ValueOrBlank(read, 3),
                                        ValueOrBlank(read, 4), ValueOrBlank(read, 5)});
    }
    return !into.lines.empty();
}

Util::Status Save(Entry& entry, TActionType action) {
    if (entry.lines.empty() || !IsBalanced(entry))
        return Util::Status(kNotBalanced, "The transaction is not in balance. Debits must equal credits.");
    // Work is done on a copy, since Write fills in ids, numbers and times. The caller's entry
    // takes them over only when the change succeeded.
    Entry written = entry;
    const Util::Status status = Change(written, [&] { Write(written, action); });
    if (status) entry = std::move(written);
    return status;
}

Util::Status Delete(std::uint32_t transaction) {
    Entry entry;
    if (!ReadEntry(transaction, entry)) return Util::Status::GetInvalidArg();
    return Change(entry, [&] {
        // The links are read while the transaction still exists, so that the documents it settled
        // can be updated after it is gone.
        Ids touched = WithLinked(transaction);
        RememberLines(touched);
        KeepVersion(entry, true, IsClosingException(entry));
        Statement("DELETE FROM trans WHERE id = ?", transaction).RunInTransaction();
        touched.erase(touched.begin());
        UpdateDerived(touched, ItemsOf(entry));
        NoteChange(transaction, TViewType(entry.header[Trans::View]), TActionType::Deleted);
    });
}

}  // namespace journal
