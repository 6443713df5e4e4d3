// Workbooks, XML and XAML of reports: writers that are drawn on like a screen, and the choices of an export.
//
// A workbook is written through a CReportDraw from MsIntgOpenExcelWorkbook. Its totals are formulas, so the
// file calculates with the report's exact amounts. A file appears only when it is whole.
#pragma once
#include "host/output/reporttable.h"

// A workbook file that one or several reports are written into.
class ExcelFile;

// Choices of one export; owned by the service, valid until the next MsIntgCreateExportOptions.
class ExportOptions;

// These two write their file while they are drawn on. Until it is saved, a former one stays as it is.
class CReportXmlWriter : public ReportTableRecorder {
public:
    // False: the file could not be written; the user was told.
    virtual bool SaveXml() = 0;
};

class CReportXamlWriter : public ReportTableRecorder {
public:
    virtual bool SaveXaml() = 0;  // as SaveXml
};

class CReportXamlStringWriter : public ReportTableRecorder {
public:
    virtual void GetXaml(std::uint32_t deepestLevel, std::string& text) = 0;
};

enum ExportKind : std::int32_t {
    kNewWorkbook = 0,
    kNewSheet = 1,
    kReplaceSheet = 2,
    kExportCsv = 3,
    kExportCancelled = -1
};

class WZMSIntg_FunctionsInterface {
public:
    virtual ~WZMSIntg_FunctionsInterface() = default;
    static constexpr const char* kKey = "WZMSIntg_Functions::CTOR()::373c80ff-0399-4262-9e43-50d12953f000";
    static constexpr const char* kLibrary = "officexp.dll";

    // --- choices

    // `ownOptions`: the user chooses; else a new workbook. File types 0 and 4 propose a new workbook, 2 the
    // replacement of a sheet, first of all of one that shows this report; data type 1 asks nothing.
    // Null = cancelled.
    virtual ExportOptions* MsIntgCreateExportOptions(bool ownOptions, std::int32_t dataType,
                                                     std::int32_t fileType, std::uint16_t reportType,
                                                     const Util::TString& title) = 0;
    virtual ExportKind MsIntgGetExportKind(const ExportOptions*) = 0;

    // Replace that sheet of an existing workbook.
    virtual void MsIntgSetExportTarget(ExportOptions*, const Util::TString& path,
                                       const Util::TString& sheetName) = 0;
    virtual bool MsIntgCanExportToExcel() = 0;   // always true
    virtual void MsIntgShowExportOptions() = 0;  // the box with the spreadsheet settings

    // --- workbooks

    // Negative: failed, the writer is null. No target: the options or the user name the file. No sheet name:
    // the report's title.
    virtual std::int32_t MsIntgOpenExcelWorkbook(ExportOptions*, ExcelFile* target,
                                                 const Util::TString* sheetName, ReportTag* view,
                                                 CReportDraw*& writer) = 0;
    virtual void MsIntgReleaseExcelWorkbook(CReportDraw* writer) = 0;  // deletes it

    // Null = cannot be created; sheetName, when given, is emptied.
    virtual ExcelFile* MsIntgCreateExcelFileWriter(const Util::TString& path, Util::TString* sheetName) = 0;

    // Asks for the file that several reports go into; null = cancelled.
    virtual ExcelFile* MsIntgGetConsolidationFileName() = 0;
    virtual void MsIntgShowExportedFile(ExcelFile*) = 0;  // completes the file and opens it
    virtual void MsIntgReleaseWriter(ExcelFile*) = 0;     // an uncompleted file is discarded

    // The memorized report that a sheet was written from. 0 = found.
    virtual std::int32_t MsIntgGetExportRequest(const Util::TString& path, const Util::TString& sheetName,
                                                std::vector<std::byte>& memorizedRecord) = 0;

    // --- XML and XAML; the caller deletes the writer

    virtual CReportXamlWriter* MsIntgCreateXamlWriter(const Util::TString& path,
                                                      std::uint32_t deepestLevel) = 0;
    virtual CReportXamlStringWriter* MsIntgCreateXamlStringWriter() = 0;
    virtual CReportXmlWriter* MsIntgCreateXmlWriter(const Util::TString& path) = 0;
};

// What a writer must know of the report beyond the draw calls; asked through OutputEngineProcedures.
struct ExportedReportFacts {
    Util::TString title;                     // sheet name when none is given
    std::uint16_t numberFormat = 0;          // how the report shows its amounts
    std::vector<std::byte> memorizedRecord;  // may be empty
    bool landscape = false;                  // when it is printed
};
