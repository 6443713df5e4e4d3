// Divides balance sheet lines among the classes.
#include "host/journal/internal/reading.h"

namespace journal {
namespace {

using Parts = std::map<std::int32_t, std::int64_t>;  // cents by class, 0 = none

std::int64_t SumOf(const Parts& parts) {
    std::int64_t sum = 0;
    for (const auto& part : parts) sum += part.second;
    return sum;
}

// The same division for another amount; the largest part takes the cents that rounding misses.
Parts ScaleTo(const Parts& parts, std::int64_t amount) {
    const std::int64_t total = SumOf(parts);
    if (total == amount) return parts;
    if (total == 0) return {{0, amount}};
    Parts scaled;
    std::int64_t left = amount;
    for (const auto& [element, part] : parts) left -= scaled[element] = Scale(part, amount, total);
    const auto largest = std::max_element(parts.begin(), parts.end(), [](const auto& a, const auto& b) {
        return std::abs(a.second) < std::abs(b.second);
    });
    scaled[largest->first] += left;
    return scaled;
}

void Add(Parts& parts, const Parts& more, int sign = 1) {
    for (const auto& [element, part] : more) parts[element] += sign * part;
}

// How each line divides among the classes: by its own class, by what it settles, or as the opposite of its
// transaction's other lines. The whole company is read once, because a deposit leads to a payment and that to
// an invoice.
class Divisions {
public:
    explicit Divisions(bool onCashBasis) {
        ReadLines();
        ReadSettled();
        if (onCashBasis) ReadShares();
    }

    // settledBy: of a share that counts on a cash basis, else 0.
    Parts OfLine(std::uint32_t id, std::uint32_t settledBy = 0) {
        const auto share = shares.find({id, settledBy});
        if (share != shares.end()) return share->second;
        const Entered* line = Find(id);
        if (!line) return {};
        if (IsUndivided(*line)) return {{line->element, line->amount}};
        const auto [known, isNew] =
            divided.try_emplace(id);  // while it is empty, a circle of settlements ends here
        Parts& parts = known->second;
        if (isNew) parts = Divide(*line);
        return parts;
    }

    // Most lines are: all of them belongs to the class that they name, or to none.
    bool IsUndivided(std::uint32_t id, std::uint32_t settledBy) const {
        const Entered* line = Find(id);
        return line && !line->isSource && IsUndivided(*line) && !shares.contains({id, settledBy});
    }

private:
    struct Entered {
        std::uint32_t id, trans;
        std::int32_t element;
        std::int64_t amount;
        bool isSource, isJournal;
    };
    using Detail = std::pair<std::uint32_t, std::uint32_t>;  // transaction and line
    struct Settled {
        std::uint32_t line;
        std::int64_t amount;  // with the sign of the settling line
    };

    void ReadLines() {
        DBMgr::Statement read(
            "SELECT id, trans_id, coalesce(class_id, 0), coalesce(amount, 0), line_no = 0, view = 8 FROM "
            "line "
            "WHERE kind = 0 AND +posting = 1 ORDER BY id");
        while (read.Step()) {
            const auto id = std::uint32_t(read.Int(0)), trans = std::uint32_t(read.Int(1));
            lines.push_back(
                {id, trans, std::int32_t(read.Int(2)), read.Int(3), read.Int(4) != 0, read.Int(5) != 0});
            if (!lines.back().isSource) details.push_back({trans, id});
        }
        std::ranges::sort(details);
    }

    void ReadSettled() {
        DBMgr::Statement read(
            "SELECT other_line, line_id, -amount FROM link WHERE role = 1 AND type IN (2, 3, 5, 15)");
        while (read.Step())
            settled[std::uint32_t(read.Int(0))].push_back({std::uint32_t(read.Int(1)), read.Int(2)});
    }

    // The line that is settled is, to the cent, the opposite of the shares of the others.
    void ReadShares() {
        DBMgr::Statement read(R"(
            SELECT o.id, k.other_line, coalesce(l.class_id, 0), -sum(k.amount)
            FROM (SELECT DISTINCT line_trans, line_id, other_line FROM link WHERE role IN (0, 2)) own
            JOIN line o ON o.id = own.line_id AND coalesce(o.class_id, 0) = 0
              AND (o.open_amount IS NOT NULL OR o.id = own.other_line)
            JOIN link k ON k.line_trans = own.line_trans AND k.other_line = own.other_line
              AND k.role IN (0, 2) AND k.line_id <> own.line_id
            JOIN line l ON l.id = k.line_id AND l.kind = 0 AND l.open_amount IS NULL
            GROUP BY 1, 2, 3)");
        while (read.Step())
            shares[{std::uint32_t(read.Int(0)), std::uint32_t(read.Int(1))}][std::int32_t(read.Int(2))] =
                read.Int(3);
    }

    const Entered* Find(std::uint32_t id) const {
        const auto found = std::ranges::lower_bound(lines, id, {}, &Entered::id);
        return found != lines.end() && found->id == id ? &*found : nullptr;
    }

    bool IsUndivided(const Entered& line) const {
        return line.element != 0 || line.isJournal || (!line.isSource && !settled.contains(line.id));
    }

    Parts Divide(const Entered& line) {
        Parts parts;
        if (line.isSource) {
            for (const Detail& detail : std::ranges::equal_range(details, line.trans, {}, &Detail::first))
                Add(parts, OfLine(detail.second), -1);
            return parts;
        }
        for (const Settled& part : settled.at(line.id))
            Add(parts, ScaleTo(OfLine(part.line, line.id), part.amount));
        parts[0] += line.amount - SumOf(parts);
        return parts;
    }

    std::vector<Entered> lines;   // by id
    std::vector<Detail> details;  // in order
    std::unordered_map<std::uint32_t, std::vector<Settled>> settled;
    std::map<std::pair<std::uint32_t, std::uint32_t>, Parts> shares;  // of settled lines, by settling line
    std::unordered_map<std::uint32_t, Parts> divided;
};

class ByClass : public TxBasisFilter {
public:
    explicit ByClass(const TxBasisFilter* on) : basis(on) {}

    bool Read(const Reading& reading, const LineSink& sink) const override {
        Divisions divisions(basis != nullptr);
        const auto divide = [&](TargType& line, const TargExtra& extra) {
            HandOut(divisions, line, extra, sink);
        };
        return basis ? basis->Read(reading, divide) : ReadSelected(reading, "", divide);
    }

private:
    // Stock and cost lines have the class of their sale.
    static void HandOut(Divisions& divisions, TargType& line, const TargExtra& extra, const LineSink& sink) {
        LineRow& row = LineReader::Values(line);
        const std::int64_t amount = OrZero(row[Line::Amount]);
        if (row[Line::Kind] != 0 || divisions.IsUndivided(line.GetThisTarg(), extra.settledBy))
            return sink(line, extra);
        const Parts division = divisions.OfLine(line.GetThisTarg(), extra.settledBy);
        const Parts parts = ScaleTo(division, amount);
        const std::int64_t element = row[Line::Class], foreign = row[Line::ForeignAmount];
        Parts foreignParts = foreign == kBlank ? Parts() : ScaleTo(division, foreign);
        for (const auto& [part, share] : parts) {
            if (share == 0 && foreignParts[part] == 0 && parts.size() > 1) continue;
            row[Line::Class] = part;
            row[Line::ForeignAmount] = foreign == kBlank ? kBlank : foreignParts[part];
            LineReader::SetAmount(line, share);
            sink(line, extra);
        }
        row[Line::Class] = element;
        row[Line::ForeignAmount] = foreign;
        LineReader::SetAmount(line, amount);
    }

    const TxBasisFilter* basis;  // null: accrual
};

const ByClass byClass(nullptr);
const ByClass byClassOnCashBasis(&CashBasisFilterProc);

}  // namespace
}  // namespace journal

const TxBasisFilter& BalanceSheetByClassFilterProc = journal::byClass;
const TxBasisFilter& BalanceSheetByClassCashBasisFilterProc = journal::byClassOnCashBasis;
const TxBasisFilter& KiroZoomBalanceSheetByClassFilterProc = journal::byClass;
const TxBasisFilter& KiroZoomBalanceSheetByClassCashBasisFilterProc = journal::byClassOnCashBasis;
