// A report's header lines, and its ways out of the program: workbook, CSV, XML and XAML.
//
// Every export is one walk of DrawReport over the view with a writer in place of the screen.
#pragma once
#include "engine/report/rptdef.h"
#include "host/output/reportdraw.h"
class CArguments;
class ExcelFile;
class ExportOptions;

enum ExportReportOptions { kExportSpreadsheet = 0, kExportCSV = 3, kExportByOptions = 4 };
enum ExportReportAction { kShowWorkbook, kSaveWorkbook, kSaveNewWorkbook };
enum ExportDataType : int {};
enum ExportFileType : int {};

// The user's export. Data and file type count for kExportByOptions only.
[[nodiscard]] HRESULT ExportReport(ReportTag* view, ExportReportOptions options, ExportReportAction action,
                                   ExcelFile* target, const TString& file, ExportDataType dataType,
                                   ExportFileType fileType);
// The command's export of a memorized report. 0x80040506: the dates are the wrong way round.
inline constexpr HRESULT kWrongDateOrder = HRESULT(0x80040506);
inline constexpr HRESULT kSheetNotWritten = HRESULT(0x80040507);
[[nodiscard]] HRESULT ExportReport(const CArguments& arguments);
[[nodiscard]] HRESULT ExportReportToCSV(ReportTag* view);
[[nodiscard]] HRESULT ExportReportToExcel(ReportTag* view, ExportOptions* options, ExportReportAction action,
                                          ExcelFile* target, const TString& file);
[[nodiscard]] HRESULT ExportReportToNewExcelFile(ReportTag* view, const TString& file);
[[nodiscard]] HRESULT ExportReportToXml(ReportTag* view, const TString& file);
bool ExportReportToXaml(ReportTag* view, const TString& file);
TString ReportAsXaml(ReportTag* view);  // what would stand in the file; empty: failed
