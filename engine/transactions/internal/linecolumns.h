// Signs, units and texts of the lines of a transaction report.
#pragma once
#include "engine/transactions/translines.h"

// The row that the line belongs to.
NodeTAG& NodeOf(TreeTAG* tree, const TransFillTAG* fill);

// Amounts of this row change sign before they are shown.
bool TransRowFlipSign(const TreeTAG* tree, const TransFillTAG* fill);

// Groups hold the common unit of their quantities.
bool ReportUsesUnitTotals(const ReportDefTag* report);

TString ShortenCellText(const TString& text);  // a description or memo as a cell shows it

bool IsColumnShown(const ReportDefTag* report, int position);
// Boxes and dozens stand in one column only where another says which is which. Elsewhere all are pieces.
bool ShowsUnits(const ReportDefTag* report);

// Further lines of a transaction leave out what its first line says, where rows are grouped by transaction.
TransLineShowType ShowTypeOf(const TreeTAG* tree, const TransFillTAG* fill);

// Nothing is behind the row that the line belongs to.
void MakeUnselectable(TreeTAG* tree, const TransFillTAG* fill);
