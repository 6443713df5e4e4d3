// Where stock lies: the site and bin of a line, and the serial and lot numbers that are there.
#pragma once
#include "host/criteria/listcrit.h"
#include "host/journal/companydb.h"

namespace journal {

struct Place {
    // From the columns site_id and bin_id, which follow one another.
    Place(const DBMgr::Statement& read, int column)
        : site(std::int32_t(read.Int(column))), bin(std::int32_t(read.Int(column + 1))) {}
    bool IsIn(const EdListCritSet& chosen) const { return chosen.Has(site) || (bin != 0 && chosen.Has(bin)); }
    std::int32_t Record(bool bins) const { return bins && bin != 0 ? bin : site; }

    std::int32_t site, bin;  // 0: none
};

struct LotInStock {
    std::int32_t item;
    Place place;
    Util::TString number;
    std::int64_t quantity;  // 0: it has been there; below: more left than came
    DateType32 expires;
};
// By item, number and place, in the evening of a day; no date: now. None: the company file could not be read.
std::optional<std::vector<LotInStock>> ReadLotsInStock(DateType32 asOf = {});

}  // namespace journal
