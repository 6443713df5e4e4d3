// Where an export goes: the user's choices, and a file that takes several reports.
#pragma once
#include "host/output/internal/workbook.h"
#include "host/output/officeexport.h"

class ExportOptions {
public:
    ExportKind kind = kNewWorkbook;
    Util::TString path, sheetName;  // of an existing workbook; empty: asked for
};

class ExcelFile {
public:
    ExcelFile(const Util::TString& path, bool severalReports) : book(path), collects(severalReports) {}
    Workbook book;
    const bool collects;  // completed only when the last report is in it
};

// The boxes for a report of this type and title that goes into an existing workbook. False: cancelled. Never
// headless.
bool AskExportOptions(ExportOptions& options, std::int32_t reportType, const Util::TString& title);

// The box with the spreadsheet settings. Never headless.
void AskSheetSettings();
