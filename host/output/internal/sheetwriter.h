// Writes a recorded report into a sheet: header, titles, rows, and how it prints.
#pragma once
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
    const ReportTable& table;
    int titleColumns;  // outline levels stand in columns of their own
    std::uint16_t numberFormat;
    SheetSettings settings;
};
void WriteSheet(const SheetJob& job);
