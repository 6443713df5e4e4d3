#include "host/journal/internal/nobin.h"

#include "host/journal/change.h"
#include "host/lists/bins.h"

using DBMgr::Statement;

namespace journal {
namespace {

constexpr const char* kSitesWithoutNoBin = R"(
    SELECT s.id FROM site s JOIN site b ON b.parent_id = s.id
    WHERE s.parent_id IS NULL AND NOT s.is_deleted AND NOT b.is_deleted GROUP BY s.id HAVING sum(b.special_kind = 3) = 0)";

const std::string kLooseLines = R"(bin_id IS NULL AND site_id IS NOT NULL
    AND (SELECT type FROM item WHERE id = line.item_id) IN (1, 2))";
const std::string kOfTransactions = " AND trans_id IN (SELECT value FROM json_each(?1))";

bool HasBins() {
    return std::ranges::any_of(GetSiteListPtr()->GetIndex(),
                               [](std::int32_t place) { return CSite(place).GetSubLevel() > 0; });
}

bool GiveNoBinTo(Statement& sites) {
    std::vector<CSite> found;
    while (sites.Step()) found.emplace_back(std::int32_t(sites.Int(0)));
    return !sites.Failed() && std::ranges::all_of(found, [](const CSite& site) {
        return site.IsNotValid() || site.GetSubLevel() > 0 || NoBinOf(site).IsValid();
    });
}

// Null: of all transactions.
bool PutAway(const Ids* transactions) {
    const std::string lines = transactions ? kLooseLines + kOfTransactions : kLooseLines;
    Statement sites("SELECT DISTINCT site_id FROM line WHERE " + lines);
    Statement put(
        "UPDATE line SET bin_id = (SELECT min(id) FROM site WHERE parent_id = line.site_id"
        " AND special_kind = 3) WHERE " +
        lines);
    if (transactions) {
        sites.Bind(1, *transactions);
        put.Bind(1, *transactions);
    }
    return GiveNoBinTo(sites) && put.Run() >= 0;
}

}  // namespace

void PutStockInBins(const Ids& transactions) {
    if (HasBins()) std::ignore = StoreChange([&] { return PutAway(&transactions); });
}

bool PutAllStockInBins() {
    if (!LacksNoBin()) return true;
    return bool(StoreChange([] {
        Statement sites(kSitesWithoutNoBin);
        const bool putAway = GiveNoBinTo(sites) && PutAway(nullptr);
        CountLineChange();
        return putAway;
    }));
}

bool LacksNoBin() { return Statement(kSitesWithoutNoBin).Step(); }

}  // namespace journal
