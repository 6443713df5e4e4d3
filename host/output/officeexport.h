#pragma once
#include "host/output/reportdraw.h"
class ExcelFile;  // a workbook file that one or several reports are written into
// choices of one export; owned here, valid until the next MsIntgCreateExportOptions
class ExportOptions;
// "slot 97"
class CReportXmlWriter : public CReportDraw {
public:
    virtual bool SaveXml(const Util::TString& path) = 0;
};
// "slot 93": the text written, empty on failure
class CReportXamlWriter : public CReportDraw {
public:
    virtual Util::TString SaveXaml(std::uint32_t rows, std::uint32_t deepestLevel,
                                   const Util::TString& path) = 0;
};
// "slot 95"
class CReportXamlStringWriter : public CReportDraw {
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
    // 4; null = cancelled
    virtual ExportOptions* MsIntgCreateExportOptions(bool ownOptions, std::int32_t dataType,
                                                     std::int32_t fileType, std::uint16_t reportType) = 0;
    // 11
    virtual ExportKind MsIntgGetExportKind(const ExportOptions*) = 0;
    virtual std::int32_t MsIntgOpenExcelWorkbook(ExportOptions*, ExcelFile* target,
                                                 const Util::TString* sheetName,
                                                 // 2; < 0 failed, writer null
                                                 ReportTag* view, CReportDraw*& writer) = 0;
    // 3; deletes it
    virtual void MsIntgReleaseExcelWorkbook(CReportDraw* writer) = 0;
    // 5; always true
    virtual bool MsIntgCanExportToExcel() = 0;
    // 6; the settings box below
    virtual void MsIntgShowExportOptions() = 0;
    // 7; null = cannot be created; sheetName is emptied
    virtual ExcelFile* MsIntgCreateExcelFileWriter(const Util::TString& path, Util::TString* sheetName) = 0;
    // 8; asks for the file; null = cancelled
    virtual ExcelFile* MsIntgGetConsolidationFileName() = 0;
    // 9; completes the file and opens it
    virtual void MsIntgShowExportedFile(ExcelFile*) = 0;
    // 10; an uncompleted file is discarded
    virtual void MsIntgReleaseWriter(ExcelFile*) = 0;
    // 18; replace that sheet
    virtual void MsIntgSetExportTarget(ExportOptions*, const Util::TString& path,
                                       const Util::TString& sheetName) = 0;
    virtual std::int32_t MsIntgGetExportRequest(const Util::TString& path, const Util::TString& sheetName,
                                                // 19; 0 = found
                                                std::vector<std::byte>& memorizedRecord) = 0;
    // 20; deleted by the caller, as the next two
    virtual CReportXamlWriter* MsIntgCreateXamlWriter() = 0;
    // 21
    virtual CReportXamlStringWriter* MsIntgCreateXamlStringWriter() = 0;
    // 22
    virtual CReportXmlWriter* MsIntgCreateXmlWriter() = 0;
};

// What a writer must know of the report beyond the draw calls; asked through OutputEngineProcedures
// (plugins.h).
struct ExportedReportFacts {
    Util::TString title;                     // sheet name when none is given
    std::uint16_t numberFormat = 0;          // number format word of the format block
    std::vector<std::byte> memorizedRecord;  // BuildAndWriteMemRptRecord into a buffer; may be empty
};
