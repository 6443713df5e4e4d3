// The rows of a report as print lines.
#pragma once
#include "output/src/printcolumns.h"

struct PrintLine {
    PrintLineValues values;
    PrintLineLayout layout;
};

class PrintLines {
public:
    // Shading: every second line of transactions has a grey ground.
    PrintLines(const PrintRun& run, const PrintColumns& columns, bool shading);

    void BeginStrip(const ColumnStrip& itsStrip);
    PrintLine Make(const ReportTable::Row& row);

private:
    void PutTitle(PrintLine& line, const ReportTable::Row& row, const RowEntry& entry) const;
    void PutCell(PrintLine& line, std::size_t cell, const ReportTable::Cell& value, std::int32_t row) const;
    PrintBorder BorderOf(ReportTable::Rule rule, std::size_t place) const;
    void PutGroupTitle(PrintLine& line, const ReportTable::Row& row, const RowEntry& entry) const;
    std::int32_t HeightOf(const PrintLine& line, const ReportTable::Row& row, const RowEntry& entry) const;

    const PrintRun& run;
    const PrintColumns& columns;
    const bool shading;
    ColumnStrip strip;
    int transactionLines = 0;                     // of this strip so far
    std::map<std::pair<int, int>, int> comments;  // by display row and column entry: the comment's number
};
