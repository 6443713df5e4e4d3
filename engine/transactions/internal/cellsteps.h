// Steps of the recalculation that work on the report's own cells.
#pragma once
#include "engine/transactions/cellarray.h"

inline bool HasNonZeroValue(const BalType& amount) { return HasValue(amount) && !amount.IsZero(); }
inline bool IsBlank(const BalType& amount) { return (amount.GetMbits() & kBalBlank) != 0; }

// As `AddBalToArray`, on a cell already found.
void AddToCell(BalType& cell, const BalType& amount);
void SubtractFromCell(BalType& cell, const BalType& amount);

// Shows each row without children on one side only, debit or credit. Before the totals are calculated.
void NetLeafRows(ReportDefTag* report);

// Bottles that were sold singly add up to whole ones.
void CountWholePieces(ReportDefTag* report);

// Sales by item: blanks what has no meaning for totals and discounts.
void FixUpSalesByItemCells(ReportDefTag* report);
