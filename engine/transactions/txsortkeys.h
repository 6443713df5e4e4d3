// What the columns of transaction reports are sorted by: one value rule for each column, and the keys that
// are no column.
#pragma once
#include "engine/report/rptdef.h"
#include "host/criteria/sortbags.h"
#include "host/journal/txlist.h"

// Kinds of keys, as CSort::component keeps them.
inline constexpr std::int32_t kByColumn = 1;  // the field is a position of the column dictionary
inline constexpr std::int32_t kByFixed = 2;   // the field is a FixedSortKey

enum FixedSortKey : std::int32_t {
    kFixedNameType = 0,
    kFixedItemType = 1,
    kFixedItem = 2,
    kFixedItemOrders = 3,
    kFixedJobType = 5,
    kFixedJournal = 6,
    kFixedDate = 7,
    kFixedAgingDate = 8,
    kFixedAgingDueDate = 9,
    kFixedAccount = 10,
    kFixedNamePayItem = 11,
    kFixedRow = 12  // of the report: its lines stand together, however they are sorted
};

// Bytes that the key takes in a row; 0: there is no such key.
std::uint16_t SortKeySize(std::int32_t kind, std::int32_t field);

// Compares such keys; null: there is none.
std::unique_ptr<CSort> MakeColumnSort(ReportDefTag* report, std::int32_t kind, std::int32_t field,
                                      bool descending);

// Writes a line's key. What the line does not have stays as the area was, which is zeroed before.
void WriteSortKey(std::span<std::byte> area, std::int32_t kind, std::int32_t field, ReportDefTag* report,
                  const ItemInTxListTag& row, const TargType& line);

// The custom field of a column (0 to 44), whose texts are read for many lines at once; -1: it is none.
int CustomFieldOfColumn(std::int32_t position);
