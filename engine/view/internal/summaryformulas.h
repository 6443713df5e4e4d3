// Formulas of the cells of summary reports. Null: the cell has none.
#pragma once
#include "engine/view/cellformulas.h"

// Of a total or computed column: made of other columns in the same row.
CellFormula GetSummaryColFormula(ReportTag* view, int column, int row);
// Of a total row: made of other rows in the same column.
CellFormula GetSummaryRowFormula(ReportTag* view, int column, int row);
// Of the cash-flow forecast, whose columns have fixed roles.
CellFormula SmryTransFormula(ReportTag* view, int column, int row);
