// What falls on each line of a document when the document is settled, in part or whole.
#include "host/journal/internal/derived.h"

using DBMgr::Statement;

namespace journal {
namespace {

struct Settlement {
    std::int64_t type, date, amount, foreign, otherTrans, otherLine, otherView, role;
};

enum Value : std::size_t { kAmount, kForeign, kQuantity };

struct SharedLine {
    std::int64_t id, kind, number;
    std::array<std::int64_t, 3> values;  // by Value
    std::int64_t Amount() const { return values[kAmount]; }
    std::int64_t Foreign() const { return values[kForeign]; }
};

// How much of a document's total is settled, in home currency and in its own.
struct Paid {
    std::int64_t amount = 0, foreign = 0;
};

// What settled a document, seen with the sign of its own total, in order of date and entry. Role 0: somebody
// settled it; 2: it settled somebody else.
std::vector<Settlement> ReadSettlements(std::uint32_t transaction) {
    Statement read(R"(
        SELECT type, date, amount, foreign_amount, other_trans, other_line, other_view, 0, id
        FROM settlement WHERE line_trans = ?1
        UNION ALL
        SELECT type, date, -amount, -foreign_amount, line_trans, line_id, line_view, 2, id
        FROM settlement WHERE other_trans = ?1
        ORDER BY date, id)");
    read.Bind(1, std::int64_t(transaction));
    std::vector<Settlement> settlements;
    while (read.Step()) {
        settlements.push_back({read.Int(0), read.Int(1), read.Int(2), read.IsNull(3) ? kBlank : read.Int(3),
                               read.Int(4), read.Int(5), read.Int(6), read.Int(7)});
    }
    return settlements;
}

std::vector<SharedLine> ReadSharedLines(std::uint32_t transaction) {
    Statement read(R"(
        SELECT id, kind, line_no, amount, foreign_amount, quantity, item_id, unit_price, price_is_percent
        FROM line WHERE trans_id = ? ORDER BY line_no, kind)");
    read.Bind(1, std::int64_t(transaction));
    std::vector<SharedLine> lines;
    while (read.Step()) {
        LineRow line;
        int col = 3;
        for (const Line column : {Line::Amount, Line::ForeignAmount, Line::Quantity, Line::Item,
                                  Line::UnitPrice, Line::PriceIsPercent}) {
            if (!read.IsNull(col)) line[column] = read.Int(col);
            ++col;
        }
        lines.push_back({read.Int(0),
                         read.Int(1),
                         read.Int(2),
                         {OrZero(line[Line::Amount]), line[Line::ForeignAmount], RealQuantity(line)}});
    }
    return lines;
}

// The line that takes the cents by which rounded shares miss their sum.
std::size_t LargestDetail(const std::vector<SharedLine>& lines) {
    std::size_t largest = 0;
    for (std::size_t i = 1; i < lines.size(); ++i) {
        if (lines[i].kind == 0 &&
            (largest == 0 || std::abs(lines[i].Amount()) > std::abs(lines[largest].Amount())))
            largest = i;
    }
    return largest;
}

// What was settled in another currency is known in that currency: payments have rates of their own.
bool HasForeignTotal(const SharedLine& source) { return source.Foreign() != kBlank && source.Foreign() != 0; }

void ShareOutAmounts(std::vector<SharedLine>& lines, Value value, std::int64_t paid, std::int64_t total,
                     std::size_t largest) {
    std::int64_t whole = 0, shared = 0;
    for (SharedLine& line : lines) {
        std::int64_t& amount = line.values[value];
        if (amount == kBlank) continue;
        whole += amount;
        amount = Scale(amount, paid, total);
        shared += amount;
    }
    std::int64_t& rest = lines[largest].values[value];
    if (rest != kBlank) rest += Scale(whole, paid, total) - shared;
}

// What of each line counts once so much of the document's total is settled.
std::vector<SharedLine> SettledParts(const std::vector<SharedLine>& lines, const Paid& paid) {
    const SharedLine& source = lines.front();
    const std::size_t largest = LargestDetail(lines);
    const bool foreign = HasForeignTotal(source);
    std::vector<SharedLine> parts = lines;
    ShareOutAmounts(parts, kAmount, paid.amount, source.Amount(), largest);
    ShareOutAmounts(parts, kForeign, foreign ? paid.foreign : paid.amount,
                    foreign ? source.Foreign() : source.Amount(), largest);
    for (SharedLine& part : parts) {
        std::int64_t& quantity = part.values[kQuantity];
        if (quantity != kBlank) quantity = Scale(quantity, paid.amount, source.Amount());
    }
    return parts;
}

void Add(Paid& paid, const Settlement& settlement, const SharedLine& source) {
    paid.amount += settlement.amount;
    if (!HasForeignTotal(source)) return;
    paid.foreign += settlement.foreign != kBlank
                        ? settlement.foreign
                        : Scale(settlement.amount, source.Foreign(), source.Amount());
}

void WriteShare(std::uint32_t transaction, TViewType type, const Settlement& by, const SharedLine& now,
                const SharedLine& before) {
    Statement insert(R"(
        INSERT INTO link (type, date, role, line_trans, line_id, line_view, other_trans, other_line, other_view,
          skip, amount, foreign_amount, quantity) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?))");
    const bool skip = now.kind != 0 || now.number == 0;
    int index = 0;
    for (const std::int64_t value :
         {by.type, by.date, by.role, std::int64_t(transaction), now.id, std::int64_t(type), by.otherTrans,
          by.otherLine, by.otherView, std::int64_t(skip)})
        insert.Bind(++index, value);
    for (std::size_t i = 0; i < now.values.size(); ++i) {
        if (now.values[i] == kBlank)
            insert.BindNull(++index);
        else
            insert.Bind(++index, now.values[i] - before.values[i]);
    }
    insert.RunInTransaction();
}

void ShareOut(std::uint32_t transaction, TViewType type) {
    const std::vector<SharedLine> lines = ReadSharedLines(transaction);
    if (lines.empty() || lines.front().Amount() == 0) return;
    Paid paid;
    std::vector<SharedLine> before = SettledParts(lines, paid);
    for (const Settlement& settlement : ReadSettlements(transaction)) {
        Add(paid, settlement, lines.front());
        std::vector<SharedLine> now = SettledParts(lines, paid);
        for (std::size_t i = 0; i < lines.size(); ++i)
            WriteShare(transaction, type, settlement, now[i], before[i]);
        before = std::move(now);
    }
}

// How reports read links: from which side a link shows depends on the sign of the owner's total; a
// prepayment's own links (4: it is used up, 28: an order it was taken for) show from its side. A settlement
// that was shared out shows through its shares.
constexpr const char* kLinkMarks = R"(
    UPDATE link SET
      line_reverse = type = 4 OR coalesce((SELECT amount < 0 FROM line
        WHERE trans_id = link.line_trans AND line_no = 0 AND kind = 0), 0),
      other_reverse = type = 28 OR coalesce((SELECT amount < 0 FROM line
        WHERE trans_id = link.other_trans AND line_no = 0 AND kind = 0), 0),
      skip = iif(role <> 1, skip, type IN (2, 3, 5) AND
        (line_view IN (4, 6, 9, 12, 19, 25) OR other_view IN (4, 6, 9, 12, 19, 25)))
    WHERE id IN (SELECT k.id FROM json_each(?1) g JOIN link k ON k.line_trans = g.value
                 UNION SELECT k.id FROM json_each(?1) g JOIN link k ON k.other_trans = g.value))";

}  // namespace

void UpdateShares(const Ids& transactions) {
    RunFor(transactions,
           "DELETE FROM link WHERE role <> 1 AND line_trans IN (SELECT value FROM json_each(?1))");
    Statement read(R"(
        SELECT id, view FROM trans t WHERE posting = 1 AND id IN (SELECT value FROM json_each(?1))
          AND (EXISTS (SELECT 1 FROM settlement WHERE line_trans = t.id) OR
               EXISTS (SELECT 1 FROM settlement WHERE other_trans = t.id)))");
    read.BindIds(1, transactions);
    std::vector<std::pair<std::uint32_t, TViewType>> settled;
    while (read.Step()) settled.emplace_back(std::uint32_t(read.Int(0)), TViewType(read.Int(1)));
    for (const auto& [transaction, type] : settled) {
        if (WaitsForMoney(type)) ShareOut(transaction, type);
    }
    RunFor(transactions, kLinkMarks);
}

}  // namespace journal
