// Formulas of the cells of summary reports. Null: the cell has none.
#pragma once
#include "engine/view/cellformulas.h"

// Where rows and columns stand. It is looked up once for a drawing, since each formula names many of them.
class SummaryPlaces {
public:
    explicit SummaryPlaces(ReportTag* view);
    ReportTag* View() const { return view_; }

    // Sheet column of a column entry, from 1: hidden ones are not written.
    unsigned SheetColumn(int column) const { return sheetColumns_[std::size_t(column)]; }
    // -1: there is none.
    int FindColumn(NodeCount node, NodeCount subNode) const;
    int FindRow(NodeCount node) const;  // with amounts

private:
    ReportTag* view_;
    std::vector<unsigned> sheetColumns_;
    std::map<std::pair<NodeCount, NodeCount>, int> columns_;
    std::vector<int> rows_;  // by node
};

// Of a total or computed column: made of other columns in the same row.
CellFormula GetSummaryColFormula(const SummaryPlaces& places, int column, int row);
// Of a total row: made of other rows in the same column.
CellFormula GetSummaryRowFormula(const SummaryPlaces& places, int column, int row);
// Of the cash-flow forecast, whose columns have fixed roles.
CellFormula SmryTransFormula(const SummaryPlaces& places, int column, int row);
