// In a company with bins all stock lies in one, so that the bins of an item add up to the item: lines that
// name only a site get that site's "No bin". A site has one as soon as it has bins or such lines.
#pragma once
#include "host/journal/internal/derived.h"

namespace journal {

// Inside a write transaction, which a failure undoes.
void PutStockInBins(const Ids& transactions);
// The whole file, after a bin was made; false: nothing was stored.
[[nodiscard]] bool PutAllStockInBins();

// A site has bins but no "No bin": another program has made them.
bool LacksNoBin();

}  // namespace journal
