// Writes a report into a sheet while it is drawn: header, titles, rows, and how it prints.
//
// A long report is never held as a whole: a row is written as soon as the rows are there that its formulas
// name.
#pragma once
#include <deque>

#include "host/output/internal/workbook.h"

struct SheetSettings {  // section [Spreadsheet] of the settings
    bool formulas = true;
    bool headerInCells = true;  // else as page header
    bool freezePanes = true;
    bool gridLines = true;
    bool autoFilter = false;
};
SheetSettings ReadSheetSettings();
void KeepSheetSettings(const SheetSettings& settings);

// How the report shows its amounts, as a number format of spreadsheets. The number format word is that of
// the report's format block.
std::string AmountFormat(std::uint16_t numberFormat);

struct SheetJob {
    Workbook& book;
    lxw_worksheet* sheet;
    const ReportTable& table;  // with its header and titles when the first row comes, its footer at the end
    int titleColumns;          // outline levels stand in columns of their own
    std::uint16_t numberFormat;
    SheetSettings settings;
    bool landscape = false;  // when it is printed
    // Titles of a group of lines run over the empty cells beside them, and need no column as wide as they
    // are.
    bool titlesOverCells = false;
    bool daysFrom1904 = false;  // how the workbook into which it is put counts them
};

class SheetWriter {
public:
    // Display rows behind `lastRow` are on other sheets.
    SheetWriter(const SheetJob& job, std::int32_t lastRow);
    ~SheetWriter();
    SheetWriter(const SheetWriter&) = delete;
    SheetWriter& operator=(const SheetWriter&) = delete;

    void Put(ReportTable::Row row);
    void Finish();

private:
    void PutWaiting(bool all);
    struct WaitingRow {
        ReportTable::Row row;
        std::int64_t neededRow;  // the last one that its formulas name
    };
    class Cells;
    std::unique_ptr<Cells> cells;
    std::deque<WaitingRow> waiting;
    std::int32_t lastRow;
};
