// Lines of stock that the database has added up, for lists that would only add them up themselves.
#include "host/journal/internal/reading.h"
#include "host/journal/inventory.h"

using DBMgr::Statement;

namespace journal {
namespace {

using LineTaker = void (*)(const Statement& row, TargType& line);

// The queries select these columns first. They take the first and last day, and the types as bits.
constexpr Line kGroup[] = {Line::Item, Line::Site, Line::Bin, Line::View, Line::Date};
constexpr int kFirstSum = std::size(kGroup);

// Every condition is answered alike for all lines of a sum.
bool HoldForSums(std::span<const TxCondition> conditions) {
    using enum TxFact;
    constexpr TxFact kKnown[] = {Item, Site, Type, Date, Posting, Movement};
    return std::ranges::all_of(conditions, [&](const TxCondition& condition) {
        return condition.orFact == None && std::ranges::count(kKnown, condition.fact) != 0;
    });
}

// One of the conditions lets only such records or types through.
bool AllowOnly(std::span<const TxCondition> conditions, TxFact fact, bool (*isSuch)(std::int32_t)) {
    return std::ranges::any_of(conditions, [&](const TxCondition& condition) {
        const EdListCritSet& set = condition.set;
        return condition.fact == fact && condition.test == TxTest::InSet && set.records && !set.blank &&
               std::ranges::all_of(*set.records, isSuch);
    });
}

bool Require(std::span<const TxCondition> conditions, TxFact fact) {
    return std::ranges::any_of(conditions, [&](const TxCondition& condition) {
        const auto* value = std::get_if<std::int64_t>(&condition.a);
        return condition.fact == fact && condition.test == TxTest::Equal && value && *value == 1;
    });
}

bool IsSetOfTypes(const TxCondition& condition) {
    return condition.fact == TxFact::Type &&
           (condition.test == TxTest::InSet || condition.test == TxTest::NotInSet);
}

std::int64_t TypesAllowedBy(std::span<const TxCondition> conditions) {
    constexpr int kBits = 63;
    std::int64_t types = -1;
    for (const TxCondition& condition : conditions) {
        if (!IsSetOfTypes(condition)) continue;
        for (int type = 0; type < kBits; ++type)
            if (condition.set.Has(type) != (condition.test == TxTest::InSet))
                types &= ~(std::int64_t{1} << type);
    }
    return types;
}

bool IsStocked(std::int32_t item) { return CItem(item).IsInventoryOrAssembly(); }
bool Posts(std::int32_t type) { return ViewIsPosting(TViewType(type)); }
bool IsPurchaseOrder(std::int32_t type) { return TViewType(type) == TViewType::PurchaseOrder; }

bool SelectOnlyStockLines(std::span<const TxCondition> conditions) {
    return (Require(conditions, TxFact::Posting) || AllowOnly(conditions, TxFact::Type, Posts)) &&
           AllowOnly(conditions, TxFact::Item, IsStocked);
}
bool SelectOnlyStockOfAllSites(std::span<const TxCondition> conditions) {
    return SelectOnlyStockLines(conditions) &&
           std::ranges::none_of(conditions, [](const TxCondition& condition) {
               return condition.fact == TxFact::Site ||
                      (condition.fact == TxFact::Type && !IsSetOfTypes(condition));
           });
}
bool SelectOnlyPurchaseOrders(std::span<const TxCondition> conditions) {
    return AllowOnly(conditions, TxFact::Type, IsPurchaseOrder);
}

void TakeMovements(const Statement& row, TargType& line) {
    LineRow& values = LineReader::Values(line);
    values[Line::Kind] = values[Line::Posting] = 1;
    values[Line::Quantity] = values[Line::OnHand] = row.Int(kFirstSum);
    LineReader::SetAmount(line, row.Int(kFirstSum + 1));
}
void TakeNextDelivery(const Statement& row, TargType& line) {
    LineReader::HeaderValues(line)[Trans::ShipDate] = row.Int(kFirstSum);
}

class SumsFilter : public TxBasisFilter {
public:
    // `covers`: the query misses no line that these conditions select. Where it would, `finer` reads.
    SumsFilter(const char* itsQuery, bool (*itCovers)(std::span<const TxCondition>), LineTaker itsTaker,
               const SumsFilter* itsFiner = nullptr)
        : query(itsQuery), covers(itCovers), take(itsTaker), finer(itsFiner) {}

    bool Read(const Reading& reading, const LineSink& sink) const override {
        const std::vector<TxCondition>& conditions = reading.conditions.Given();
        if (!HoldForSums(conditions) || !Require(conditions, TxFact::Movement) || !covers(conditions))
            return finer ? finer->Read(reading, sink) : ReadSelected(reading, "", sink);
        const DateSpan dates = DatesOf(reading.conditions);
        Statement read(query, dates.from, dates.to, TypesAllowedBy(conditions));
        TargType line;
        LineReader::SetFolded(line);
        LineRow& values = LineReader::Values(line);
        values[Line::No] = 1;
        while (read.Step()) {
            for (int column = 0; column < kFirstSum; ++column) values[kGroup[column]] = read.Int(column);
            take(read, line);
            if (reading.conditions.Match(line)) sink(line, {line.GetAmount()});
        }
        return !read.Failed();
    }

private:
    const char* query;
    bool (*covers)(std::span<const TxCondition>);
    LineTaker take;
    const SumsFilter* finer;
};

const SumsFilter kStockSums(R"(
    SELECT item_id, site_id, bin_id, view, date, sum(on_hand), sum(amount) FROM stock_line
    WHERE (?3 >> view) & 1 AND date BETWEEN ?1 AND ?2 GROUP BY 1, 2, 3, 4)",
                            SelectOnlyStockLines, TakeMovements);

const SumsFilter kItemSums(R"(
    SELECT item_id, 0, 0, view, date, sum(on_hand), sum(amount) FROM stock_line
    WHERE (?3 >> view) & 1 AND date BETWEEN ?1 AND ?2 GROUP BY 1)",
                           SelectOnlyStockOfAllSites, TakeMovements, &kStockSums);

// Of orders that were still open on the last day.
const SumsFilter kNextDeliveries(R"(
    SELECT l.item_id, l.site_id, l.bin_id, l.view, l.date, min(t.ship_date)
    FROM promise l CROSS JOIN trans t INDEXED BY trans_expected ON t.id = l.trans_id AND t.view = 17
    WHERE (?3 >> l.view) & 1 AND l.date BETWEEN ?1 AND ?2 AND t.ship_date > 0 AND (l.open_qty IS NOT 0 OR
      (?2 < (SELECT max(date) FROM link) AND
       (SELECT max(k.date) > ?2 AND sum(iif(k.date > ?2, 0, abs(coalesce(k.quantity, l.quantity)))) < abs(l.quantity)
        FROM delivery k WHERE k.line_id = l.id)))
    GROUP BY 1, 2, 3, 4)",
                                 SelectOnlyPurchaseOrders, TakeNextDelivery);

}  // namespace
}  // namespace journal

const TxBasisFilter& StockSumsFilterProc = journal::kStockSums;
const TxBasisFilter& ItemSumsFilterProc = journal::kItemSums;
const TxBasisFilter& NextDeliveriesFilterProc = journal::kNextDeliveries;
