// The fields of the lists' dictionaries that list reports know by name, and how a field becomes a column.
#pragma once
#include "engine/report/txdict.h"

namespace listfields {

// Of every list
inline constexpr int kActiveStatus = 1, kElementItself = 2;
// Of accounts
inline constexpr int kTaxLine = 12;
// Of items
inline constexpr int kQuantityOnHand = 8, kPrice = 9, kPhysicalCount = 47, kSite = 54;
// Of units
inline constexpr int kUnitSet = 13, kUnitSize = 14, kRelatedQuantity = 16;
// Of the components payroll, job and employment
inline constexpr int kHireDate = 1, kPayAmount = 5, kAnnualLimit = 6, kTaxTracking = 12,
                     kPaymentSchedule = 38;
inline constexpr int kJobStatus = 1;
inline constexpr int kTerminationDate = 2;

// Run-time ids; the margin takes the one that no field has.
inline constexpr int kMarginField = 0, kNoField = -1;
constexpr TxDictIDTag ColumnOfField(int runTimeId) { return TxDictIDTag(runTimeId + 1); }
constexpr int FieldOfColumn(TxDictIDTag column) { return int(column) - 1; }

// Run-time ids of the columns shown, in the order of the dictionary, without the margin.
std::vector<std::int32_t> ShownFields(const ListReportDefTag* report);

// The filter that limits quantities to some sites; null: there is none.
const CEdListMemorizableFilter* SiteFilterOf(const ListReportDefTag* report);

}  // namespace listfields
