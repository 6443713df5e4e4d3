// One report that the export harness is to write, and the two ways to write it.
#pragma once
#include "engine/report/rptdef.h"

enum class ExportTestKind { ByOptions, Csv, Spreadsheet, Pdf, Display, Xml };

struct ExportReportTestingStructTag {
    StandardReportType report = rpt::kNoReportType;
    std::int32_t dateMacro = 0;  // as DateCritTag::range
    ExportTestKind kind = ExportTestKind::ByOptions;
    DateType32 from, to;  // of a custom range
    TString folder;       // ends in a separator
    BudgetSelection budget{};
    std::int16_t budgetYear = 0;
    bool isBudgetReport = false;
    bool noDateFilter = false;  // the report keeps its own dates
};

// The request of one line of a configuration file. Dates that cannot be read are warned of and become "all".
// False: the line does not begin with a number.
[[nodiscard]] bool GetExportReportTestStruct(ExportReportTestingStructTag& request, const TString& line);

struct ExportTestResult {
    bool succeeded = false;
    std::uint32_t milliseconds = 0;  // of making the report, without the export
};

// Makes the report, exports it and has its window closed. `strict`: only reports with an accounting basis,
// only with the right to print them, and the time goes to the folder's log.
[[nodiscard]] ExportTestResult ExportTestReport(const ExportReportTestingStructTag& request, bool strict);

// Exports the report and its commented copy, which is in the company file only for so long.
[[nodiscard]] bool ExportTestReportSnapshot(const ExportReportTestingStructTag& request);

TString ExportTestTitle(StandardReportType report);  // empty: there is no such report
TString GetReportLogPath(const TString& folder);
void WriteReportLog(const TString& folder, const TString& text);  // appends; dropped when that fails
