#include "host/journal/inventory.h"

#include "host/journal/internal/linereader.h"
#include "host/journal/internal/places.h"

using DBMgr::Statement;
using journal::Money;
using journal::Quantity;

namespace {

std::vector<std::uint32_t> ToIds(const std::set<std::int32_t>& items) { return {items.begin(), items.end()}; }

ItemHistEntryType BlankEntry() {
    const BalType none = refBalEmptyQty;
    return {none, none, none, none, none, refBalEmptyDollar, refBalEmptyDollar};
}

ItemHistEntryType MakeEntry(const Statement& read, int first) {
    const std::int64_t onHand = read.Int(first), value = read.Int(first + 1);
    return {.onPurchaseOrder = Quantity(read.Int(first + 2)),
            .onSalesOrder = Quantity(read.Int(first + 3)),
            .onHand = Quantity(onHand),
            .toBeBuilt = Quantity(read.Int(first + 4)),
            .requiredByBuilds = Quantity(read.Int(first + 5)),
            .assetValue = Money(value),
            .averageCost = onHand != 0 ? BalDivide(Money(value), Quantity(onHand)) : refBalEmptyDollar};
}

// Sums of the lines `l`. What was delivered of an order after the date ?1 was still open then.
constexpr const char* kSums = R"(
    coalesce(sum(l.on_hand), 0), coalesce(sum(iif(l.on_hand IS NULL, 0, l.amount)), 0),
    coalesce(sum(min(l.quantity, l.on_po + (SELECT coalesce(sum(k.quantity), 0) FROM delivery k
      WHERE k.line_id = l.id AND k.date > ?1))) FILTER (WHERE l.on_po IS NOT NULL), 0),
    coalesce(sum(min(-l.quantity, l.on_so - (SELECT coalesce(sum(k.quantity), 0) FROM delivery k
      WHERE k.line_id = l.id AND k.date > ?1))) FILTER (WHERE l.on_so IS NOT NULL), 0),
    coalesce(sum(iif(l.line_no = 0, l.for_builds, 0)), 0), coalesce(sum(iif(l.line_no > 0, l.for_builds, 0)), 0))";
constexpr const char* kStockLines = "coalesce(l.on_hand, l.on_po, l.on_so, l.for_builds) IS NOT NULL";

std::int64_t LastDay(DateType32 date) { return date.IsZero() ? HighDate().GetYmd() : date.GetYmd(); }

struct Part {
    std::int32_t item;
    std::int64_t quantity;  // for one piece
};

std::map<std::int32_t, std::vector<Part>> ReadAssemblies() {
    std::map<std::int32_t, std::vector<Part>> assemblies;
    Statement read("SELECT assembly_id, item_id, quantity FROM assembly_part");
    while (read.Step())
        assemblies[std::int32_t(read.Int(0))].push_back({std::int32_t(read.Int(1)), read.Int(2)});
    return assemblies;
}

}  // namespace

InvSummaryReportHelper::InvSummaryReportHelper(DateType32 asOf, bool fullAssemblies)
    : date(asOf), full(fullAssemblies) {}

void InvSummaryReportHelper::AddItem(const CItem& item) { items.insert(item.GetRecNum()); }

bool InvSummaryReportHelper::AddItemExtraQuantity(const CItem& item, const BalType& qty,
                                                  const BalType& /*previousQty*/, Util::TString& /*reply*/,
                                                  const Util::TString& /*previousText*/, bool /*saved*/) {
    if (item.GetType() != ItemTypeType::Assembly) return false;
    AddItem(item);
    extraBuilds[item.GetRecNum()] += qty.GetUnits();
    return true;
}

// What the parts of these builds come to. A sub-assembly is taken from the stock first; only the rest is
// built, from parts of its own. Its demand is complete when all assemblies above it were seen.
InvSummaryReportHelper::Quantities InvSummaryReportHelper::Requirements(Quantities builds) const {
    constexpr std::int64_t kOnePiece = 100'000;
    constexpr int kDeepestAssembly = 64;
    const auto assemblies = ReadAssemblies();
    Quantities required;
    for (int level = 0; level < kDeepestAssembly && !builds.empty(); ++level) {
        Quantities next;
        for (const auto& [assembly, quantity] : builds) {
            const auto parts = assemblies.find(assembly);
            if (parts == assemblies.end()) continue;
            for (const Part& part : parts->second) {
                const std::int64_t need = journal::Scale(part.quantity, quantity, kOnePiece);
                const auto stock = onHand.find(part.item);
                const std::int64_t there =
                    stock == onHand.end() ? 0 : std::max<std::int64_t>(stock->second, 0);
                const std::int64_t before = std::max<std::int64_t>(required[part.item] - there, 0);
                required[part.item] += need;
                const std::int64_t now = std::max<std::int64_t>(required[part.item] - there, 0);
                if (full && assemblies.contains(part.item) && now > before) next[part.item] += now - before;
            }
        }
        builds = std::move(next);
    }
    return required;
}

bool InvSummaryReportHelper::Load() {
    const std::string sql = std::string("SELECT l.item_id, ") + kSums +
                            " FROM line l WHERE l.date <= ?1 AND " + kStockLines + " GROUP BY l.item_id";
    Statement read(sql.c_str());
    read.Bind(1, LastDay(date));
    Quantities pending;
    figures.clear();
    onHand.clear();
    while (read.Step()) {
        const auto item = std::int32_t(read.Int(0));
        onHand[item] = read.Int(1);
        if (read.Int(5) != 0) pending[item] = read.Int(5);
        figures[item] = MakeEntry(read, 1);
    }
    Quantities ofAdded = pending;
    std::erase_if(ofAdded, [&](const auto& build) { return !items.contains(build.first); });
    forAdded = Requirements(extraBuilds.empty() ? ofAdded : extraBuilds);
    std::erase_if(figures, [&](const auto& entry) {
        return !items.contains(entry.first) && !forAdded.contains(entry.first);
    });
    forExtra = Requirements(extraBuilds);
    for (const auto& [item, quantity] : extraBuilds) pending[item] += quantity;
    forAll = Requirements(std::move(pending));
    for (auto& [item, entry] : figures) {
        if (const auto found = forAll.find(item); full && found != forAll.end())
            entry.requiredByBuilds = Quantity(found->second);
    }
    return !read.Failed();
}

bool InvSummaryReportHelper::LoadDate() {
    Statement read(
        "SELECT item_id, min(date), max(date) FROM line WHERE item_id IN (SELECT value FROM json_each(?)) "
        "GROUP BY item_id");
    read.BindIds(1, ToIds(items));
    while (read.Step()) {
        const auto item = std::int32_t(read.Int(0));
        dates[item] = {item, read.Date(1), read.Date(2)};
    }
    return !read.Failed();
}

const ItemHistEntryType& InvSummaryReportHelper::GetItemHist(std::int32_t item) const {
    static const ItemHistEntryType blank = BlankEntry();
    const auto found = figures.find(item);
    return found == figures.end() ? blank : found->second;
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
    const std::string sql = std::string("SELECT l.item_id, l.site_id, l.bin_id, l.view, ") + kSums +
                            " FROM line l WHERE l.date <= ?1 AND " + kStockLines + " GROUP BY 1, 2, 3, 4";
    const EdListCritSet items = EdListCritEditToCrit(criteria.crit.critItem);
    const EdListCritSet sites = EdListCritEditToCrit(criteria.crit.critSite);
    const TViewBitset& types = criteria.GetView();
    const auto counts = [&](std::size_t type) {
        const bool excluded = criteria.exclusionInForce && criteria.GetExclusionView().test(type);
        return !excluded && (types.none() || types.test(0) || types.test(type));
    };
    Statement read(sql.c_str());
    read.Bind(1, LastDay(asOf));
    ItemSiteSums sums;
    while (read.Step()) {
        const auto item = std::int32_t(read.Int(0));
        const journal::Place place(read, 1);
        if (!items.Has(item) || !place.IsIn(sites) || !counts(std::size_t(read.Int(3)))) continue;
        const ItemHistEntryType more = MakeEntry(read, 4);
        const auto [entry, isNew] = sums.try_emplace({item, place.Record(bins)}, more);
        if (isNew) continue;
        BalAddPtr(entry->second.onHand, more.onHand);
        BalAddPtr(entry->second.onPurchaseOrder, more.onPurchaseOrder);
        BalAddPtr(entry->second.onSalesOrder, more.onSalesOrder);
        BalAddPtr(entry->second.requiredByBuilds, more.requiredByBuilds);
        BalAddPtr(entry->second.toBeBuilt, more.toBeBuilt);
    }
    return read.Failed() ? std::nullopt : std::optional(std::move(sums));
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

std::optional<PlacesAndItems> ItemsWithLots(const EdListCritTag* sites, bool bins) {
    const std::optional<std::vector<journal::LotInStock>> lots = journal::ReadLotsInStock();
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
std::optional<std::vector<journal::LotInStock>> journal::ReadLotsInStock() {
    Statement read(R"(
        SELECT m.item_id, m.site_id, m.bin_id, k.lot, sum(iif(m.on_hand < 0, -abs(k.quantity), abs(k.quantity))),
          max(max(k.expires)) OVER (PARTITION BY m.item_id, k.lot)
        FROM line_lot k CROSS JOIN line m ON m.id = k.line_id WHERE m.on_hand <> 0
        GROUP BY 1, 4, 2, 3 ORDER BY 1, 4, 2, 3)");
    std::vector<LotInStock> lots;
    while (read.Step())
        lots.push_back({std::int32_t(read.Int(0)), Place(read, 1), read.Text(3), read.Int(4), read.Date(5)});
    return read.Failed() ? std::nullopt : std::optional(std::move(lots));
}
