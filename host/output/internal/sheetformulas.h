// Totals and computed cells as spreadsheet formulas.
//
// A formula is only used when it gives, over the figures of the sheet, what the report shows. So a rounded or
// special figure is written as it is.
#pragma once
#include <deque>

#include "host/output/reporttable.h"

struct SheetPlace {  // of the table in its sheet
    int firstRow = 0, firstColumn = 0;
};

// What formulas need of the rows of a sheet, which are not kept themselves.
class SheetFigures {
public:
    explicit SheetFigures(std::size_t columns) : values(columns) {}
    void Add(const ReportTable::Row& row);  // one after the other

    std::size_t Columns() const { return values.size(); }
    std::size_t Rows() const { return rows; }
    std::int32_t FirstRow() const { return firstRow; }  // its display row
    double At(std::size_t row, std::size_t column) const {
        return row < values[column].size() ? values[column][row] : 0;
    }

private:
    std::int32_t firstRow = 0;
    std::size_t rows = 0;
    std::vector<std::deque<double>> values;  // by column, as far down as it has figures
};

// The text after "=", empty when the cell must be written as a number.
std::string SheetFormula(const SheetFigures& figures, const ReportTable::Cell& cell, const SheetPlace& place);

// "B6", from 0, 0.
std::string CellName(int row, int column);
