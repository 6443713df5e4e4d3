// How a field of a list becomes a column.
#pragma once
#include "engine/report/txdict.h"
#include "host/lists/fieldnumbers.h"

namespace listfields {

// Run-time ids; the margin takes the one that no field has.
inline constexpr int kMarginField = 0, kNoField = -1;
constexpr TxDictIDTag ColumnOfField(int runTimeId) { return TxDictIDTag(runTimeId + 1); }
constexpr int FieldOfColumn(TxDictIDTag column) { return int(column) - 1; }

// Run-time ids of the columns shown, in the order of the dictionary, without the margin.
std::vector<std::int32_t> ShownFields(const ListReportDefTag* report);

// The filter that limits quantities to some sites; null: there is none.
const CEdListMemorizableFilter* SiteFilterOf(const ListReportDefTag* report);

}  // namespace listfields
