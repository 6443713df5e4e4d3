#include "host/journal/inventory.h"

#include "host/foundation/cutamounts.h"
#include "host/foundation/progress.h"
#include "host/journal/internal/derived.h"
#include "host/journal/internal/linereader.h"
#include "host/journal/internal/places.h"

using DBMgr::Statement;
using journal::kOnePiece;
using journal::Money;
using journal::Quantity;
using Sums = journal::StockSums;

namespace {

ItemHistEntryType BlankEntry() {
    const BalType none = refBalEmptyQty;
    return {none, none, none, none, none, refBalEmptyDollar, refBalEmptyDollar};
}

std::string Delivered(const char* when) {
    return std::string("(SELECT coalesce(sum(coalesce(k.quantity, l.quantity)), 0) FROM delivery k") +
           " WHERE k.line_id = l.id AND k.date " + when + ")";
}

// What was delivered of an order after the date ?1 was still open then; but of what was ordered, no more than
// had not come by that day, as later deliveries may have brought too much. An order can also have lines of
// what goes back, whose quantities have the other sign.
std::string Promised(const std::string& column, const char* sign) {
    const std::string ordered = std::string(sign) + "l.quantity";
    const std::string open = "l." + column + " " + sign + " " + Delivered("> ?1");
    const std::string rest = std::string(sign) + "(l.quantity - " + Delivered("<= ?1") + ")";
    return "sum(iif(" + ordered + " < 0, max(" + ordered + ", " + open + ", min(" + rest + ", 0)), min(" +
           ordered + ", " + open + ", max(" + rest + ", 0)))) FILTER (WHERE l." + column + " IS NOT NULL)";
}

std::string Promises() {
    return Promised("on_po", "+") + ", " + Promised("on_so", "-") + R"(,
    sum(for_builds) FILTER (WHERE line_no = 0), sum(for_builds) FILTER (WHERE line_no > 0)
    FROM promise l WHERE coalesce(on_po, on_so, for_builds) IS NOT NULL)";
}

// Adds up the lines until a day that agree in the columns of `group`. `sumsOf` finds these first in the row,
// and answers where their sums go; null: nowhere.
bool AddUp(const std::string& group, DateType32 asOf, const std::function<Sums*(const Statement&)>& sumsOf) {
    const int first = int(std::ranges::count(group, ',')) + 1;
    const auto add = [&](const std::string& sums, std::initializer_list<std::int64_t Sums::*> members) {
        Statement read("SELECT " + group + ", " + sums + " AND date <= ?1 GROUP BY " + group,
                       asOf.IsZero() ? HighDate() : asOf);
        while (read.Step()) {
            Sums* into = sumsOf(read);
            if (!into) continue;
            int column = first;
            for (const auto member : members) into->*member += read.Int(column++);
        }
        return !read.Failed();
    };
    return add("sum(on_hand), sum(amount) FROM stock_line WHERE true", {&Sums::onHand, &Sums::value}) &&
           add(Promises(), {&Sums::onPurchaseOrder, &Sums::onSalesOrder, &Sums::toBeBuilt, &Sums::required});
}

struct Component {
    std::int32_t item;
    std::int64_t quantity;  // for one piece
};

// Work and glue are parts, too, but nobody keeps them in stock.
std::map<std::int32_t, std::vector<Component>> ReadAssemblies() {
    std::map<std::int32_t, std::vector<Component>> assemblies;
    Statement read(R"(
        SELECT p.assembly_id, p.item_id, p.quantity FROM assembly_part p
        JOIN item i ON i.id = p.item_id AND i.type IN (1, 2))");
    while (read.Step())
        assemblies[std::int32_t(read.Int(0))].push_back({std::int32_t(read.Int(1)), read.Int(2)});
    return assemblies;
}

}  // namespace

ItemHistEntryType Sums::Entry() const {
    return {.onPurchaseOrder = Quantity(onPurchaseOrder),
            .onSalesOrder = Quantity(onSalesOrder),
            .onHand = Quantity(onHand),
            .toBeBuilt = Quantity(toBeBuilt),
            .requiredByBuilds = Quantity(required),
            .assetValue = Money(value),
            .averageCost = onHand != 0 ? BalDivideCut(Money(value), Quantity(onHand)) : refBalEmptyDollar};
}

InvSummaryReportHelper::InvSummaryReportHelper(DateType32 asOf, bool fullAssemblies)
    : date(asOf), full(fullAssemblies), added(GetItemListPtr()->GetFileCount() + 1) {}

void InvSummaryReportHelper::AddItem(const CItem& item) {
    if (std::size_t(item.GetRecNum()) < added.size()) added[std::size_t(item.GetRecNum())] = true;
}

bool InvSummaryReportHelper::IsAdded(std::int32_t item) const {
    return std::size_t(item) < added.size() && added[std::size_t(item)];
}

std::optional<Sums> InvSummaryReportHelper::SumsOf(std::int32_t item) const {
    return std::size_t(item) < sums.size() ? sums[std::size_t(item)] : std::nullopt;
}

bool InvSummaryReportHelper::AddItemExtraQuantity(const CItem& item, const BalType& qty,
                                                  const BalType& /*previousQty*/, Util::TString& /*reply*/,
                                                  const Util::TString& /*previousText*/, bool /*saved*/) {
    if (item.GetType() != ItemTypeType::Assembly) return false;
    AddItem(item);
    extraBuilds[item.GetRecNum()] += qty.GetUnits();
    return true;
}

// What the parts of these builds come to; of pending ones, those that were entered with them. A sub-assembly
// is taken from the stock, from what was ordered and from those of the builds that make it; only the rest is
// built beside them, from parts of its own.
InvSummaryReportHelper::Quantities InvSummaryReportHelper::Requirements(Quantities builds,
                                                                        bool andPending) const {
    if (builds.empty() && !andPending) return {};
    constexpr int kDeepestAssembly = 64;
    const auto assemblies = ReadAssemblies();
    Quantities made = builds;
    Quantities required;
    const auto need = [&](std::int32_t part, std::int64_t quantity) {
        const Sums stock = SumsOf(part).value_or(Sums());
        const std::int64_t there = std::max<std::int64_t>(stock.onHand, 0) +
                                   std::max<std::int64_t>(stock.onPurchaseOrder, 0) + made[part];
        const std::int64_t before = std::max<std::int64_t>(required[part] - there, 0);
        required[part] += quantity;
        const std::int64_t now = std::max<std::int64_t>(required[part] - there, 0);
        if (full && assemblies.contains(part) && now > before) builds[part] += now - before;
    };
    for (std::size_t item = 0; andPending && item < sums.size(); ++item)
        if (sums[item]) made[std::int32_t(item)] += sums[item]->toBeBuilt;
    for (std::size_t item = 0; andPending && item < sums.size(); ++item)
        if (sums[item] && sums[item]->required != 0) need(std::int32_t(item), sums[item]->required);
    for (int level = 0; level < kDeepestAssembly && !builds.empty(); ++level) {
        for (const auto& [assembly, quantity] : std::exchange(builds, {})) {
            const auto parts = assemblies.find(assembly);
            if (parts == assemblies.end()) continue;
            for (const Component& part : parts->second)
                need(part.item, journal::Scale(part.quantity, quantity, kOnePiece));
        }
    }
    return required;
}

bool InvSummaryReportHelper::Load() {
    sums.assign(added.size(), std::nullopt);
    const auto sumsOf = [&](const Statement& row) -> Sums* {
        const auto item = std::size_t(row.Int(0));
        if (item >= sums.size()) return nullptr;
        return sums[item] ? &*sums[item] : &sums[item].emplace();
    };
    if (!AddUp("item_id", date, sumsOf)) return false;
    Quantities ofAdded = extraBuilds;
    for (std::size_t item = 0; extraBuilds.empty() && item < sums.size(); ++item)
        if (added[item] && sums[item] && sums[item]->toBeBuilt != 0)
            ofAdded[std::int32_t(item)] = sums[item]->toBeBuilt;
    forAdded = Requirements(std::move(ofAdded), false);
    forExtra = Requirements(extraBuilds, false);
    forAll = Requirements(extraBuilds, true);
    return true;
}

bool InvSummaryReportHelper::LoadDate() {
    Statement read(
        "SELECT item_id, min(date), max(date) FROM line WHERE item_id IS NOT NULL GROUP BY item_id");
    while (read.Step()) {
        const auto item = std::int32_t(read.Int(0));
        if (IsAdded(item)) dates[item] = {item, read.Date(1), read.Date(2)};
    }
    return !read.Failed();
}

ItemHistEntryType InvSummaryReportHelper::GetItemHist(std::int32_t item) const {
    std::optional<Sums> found = SumsOf(item);
    if (!found || !(IsAdded(item) || forAdded.contains(item))) return BlankEntry();
    if (full && forAll.contains(item)) found->required = forAll.at(item);
    return found->Entry();
}

ItemHistDateEntryTag InvSummaryReportHelper::GetDate(std::int32_t item) const {
    const auto found = dates.find(item);
    return found == dates.end() ? ItemHistDateEntryTag{item, {}, {}} : found->second;
}

BalType InvSummaryReportHelper::GetQuantityFromAssemblies(std::int32_t item) const {
    const auto found = forAll.find(item);
    return Quantity(found == forAll.end() ? 0 : found->second);
}

BalType InvSummaryReportHelper::GetQuantityForJustThisBuild(std::int32_t item) const {
    const auto found = forExtra.find(item);
    return Quantity(found == forExtra.end() ? 0 : found->second);
}

bool InvSummaryReportHelper::ItemIsUsedInTrackingAssemblyPrts(std::int32_t item) const {
    return forAdded.contains(item);
}

std::optional<ItemSiteSums> SumItemSites(const TCritType& criteria, DateType32 asOf, bool bins) {
    const EdListCritSet items = EdListCritEditToCrit(criteria.crit.critItem);
    const EdListCritSet sites = EdListCritEditToCrit(criteria.crit.critSite);
    const auto counts = [&](std::size_t type) {
        return !criteria.exclusionInForce || !criteria.GetExclusionView().test(type);
    };
    std::map<ItemSiteSums::key_type, Sums> byPlace;
    const auto sumsOf = [&](const Statement& row) {
        const auto item = std::int32_t(row.Int(0));
        const journal::Place place(row, 1);
        const bool chosen = items.Has(item) && place.IsIn(sites) && counts(std::size_t(row.Int(3)));
        return chosen ? &byPlace[{item, place.Record(bins)}] : nullptr;
    };
    if (!AddUp("item_id, site_id, bin_id, view", asOf, sumsOf)) return std::nullopt;
    ItemSiteSums entries;
    for (const auto& [key, sums] : byPlace) entries.emplace_hint(entries.end(), key, sums.Entry());
    return entries;
}

std::optional<PlacesAndItems> ItemsAtPlaces() {
    Statement read(
        "SELECT DISTINCT item_id, site_id, bin_id FROM line NOT INDEXED WHERE item_id IS NOT NULL");
    PlacesAndItems pairs;
    while (read.Step()) {
        const journal::Place place(read, 1);
        for (const bool bins : {false, true}) pairs.emplace(place.Record(bins), std::int32_t(read.Int(0)));
    }
    return read.Failed() ? std::nullopt : std::optional(std::move(pairs));
}

std::optional<PlacesAndItems> ItemsWithLots(const EdListCritTag* sites, bool bins, DateType32 asOf) {
    const std::optional<std::vector<journal::LotInStock>> lots = journal::ReadLotsInStock(asOf);
    if (!lots) return std::nullopt;
    const EdListCritSet chosen = sites ? EdListCritEditToCrit(*sites) : EdListCritSet();
    std::map<std::tuple<std::int32_t, std::int32_t, Util::TString>, std::int64_t> quantities;
    for (const journal::LotInStock& lot : *lots) {
        if (lot.place.IsIn(chosen))
            quantities[{lot.place.Record(bins), lot.item, lot.number}] += lot.quantity;
    }
    PlacesAndItems pairs;
    for (const auto& [lot, quantity] : quantities) {
        if (quantity > 0) pairs.emplace(std::get<0>(lot), std::get<1>(lot));
    }
    return pairs;
}

// A number expires on one day, whichever of its lines says so.
std::optional<std::vector<journal::LotInStock>> journal::ReadLotsInStock(DateType32 asOf) {
    Statement read(R"(
        SELECT m.item_id, m.site_id, m.bin_id, k.lot, sum(iif(m.on_hand < 0, -abs(k.quantity), abs(k.quantity))),
          max(max(k.expires)) OVER (PARTITION BY m.item_id, k.lot)
        FROM line_lot k CROSS JOIN line m ON m.id = k.line_id WHERE m.on_hand <> 0 AND m.date <= ?1
        GROUP BY 1, 4, 2, 3 ORDER BY 1, 4, 2, 3)",
                   asOf.IsZero() ? HighDate() : asOf);
    std::vector<LotInStock> lots;
    while (read.Step()) {
        lots.push_back({std::int32_t(read.Int(0)), Place(read, 1), read.Text(3), read.Int(4), read.Date(5)});
        Percent(0, false);
    }
    return read.Failed() ? std::nullopt : std::optional(std::move(lots));
}
