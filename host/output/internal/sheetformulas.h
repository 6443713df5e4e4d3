// Totals and computed cells as spreadsheet formulas.
//
// A formula is only used when it gives, over the figures of the sheet, what the report shows. So a rounded or
// special figure is written as it is.
#pragma once
#include "host/output/reporttable.h"

struct SheetPlace {  // of the table in its sheet
    int firstRow = 0, firstColumn = 0;
};

// The text after "=", empty when the cell must be written as a number.
std::string SheetFormula(const ReportTable& table, const ReportTable::Cell& cell, const SheetPlace& place);

// "B6", from 0, 0.
std::string CellName(int row, int column);
