// The rows of a report as print lines.
#pragma once
#include "output/internal/printcolumns.h"

struct PrintLine {
    PrintLineValues values;
    PrintLineLayout layout;
};

class PrintLines {
public:
    // Shading: every second line of transactions has a grey ground.
    PrintLines(const PrintRun& run, const PrintColumns& columns, bool shading);

    void BeginStrip(const ColumnStrip& itsStrip);

    // Takes the texts out of the row. The line is good until the next call.
    const PrintLine& Make(ReportTable::Row& row);

private:
    void IndentAmounts(const RowEntry& entry);
    void PutTitle(const ReportTable::Row& row, const RowEntry& entry);
    void PutCell(std::size_t place, ReportTable::Cell& value, std::int32_t row);
    void PutLook(std::size_t place, const ReportTable::Cell& value, std::int32_t row);  // on pages only
    PrintBorder BorderOf(ReportTable::Rule rule, std::size_t place) const;
    void PutGroupTitle(const ReportTable::Row& row, const RowEntry& entry);
    int LinesOfText() const;
    std::int32_t HeightOf(const ReportTable::Row& row, const RowEntry& entry) const;

    const PrintRun& run;
    const PrintColumns& columns;
    const bool shading;
    PrintLine line;  // made last; its cells keep their memory
    ColumnStrip strip;
    int transactionLines = 0;                     // of this strip so far
    std::map<std::pair<int, int>, int> comments;  // by display row and column entry: the comment's number
};
