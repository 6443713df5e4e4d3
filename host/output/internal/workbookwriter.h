// The writer that draws one report into a workbook.
#pragma once
#include "host/output/internal/exporttarget.h"
#include "host/output/internal/rowprogress.h"
#include "host/output/internal/sheetwriter.h"
#include "host/output/internal/workbookupdate.h"

// Opens it with the desktop's program, or says where it is.
void ShowWorkbook(const Util::TString& path);

class WorkbookWriter : public CountingRows<ReportTableRecorder> {
public:
    // Without a target the workbook is the writer's own.
    WorkbookWriter(ExcelFile* target, std::unique_ptr<ExcelFile> own, const ExportOptions& options,
                   const Util::TString& sheetName, ExportedReportFacts facts);

    bool NeedsFormula() override { return settings.formulas && formulasWanted; }
    void SetNeedsFormula(bool wanted) override { formulasWanted = wanted; }
    bool NeedsFormulaForCashFlowForecast(std::int32_t column) override;
    void SetHasCashFlowReport(bool cashFlow) override { hasCashFlow = cashFlow; }
    std::uint16_t GetNumFormat() override { return 0; }  // exact figures; their look is the cell's format

    void SetFirstDataColumn(std::uint32_t columns) override { titleColumns = int(columns); }
    bool SetTotalNumOfDataColumns(std::uint32_t columns) override;
    void DataColumnsExceedLimitMessage(std::uint32_t columns) override;
    bool ValidateTotalNumOfDataRows(std::uint32_t rows) override;
    void GetMaxTotalNumOfDataRows(std::uint32_t* perSheet) override;
    void DataRowsExceedLimitMessage(std::uint32_t rows) override;

    bool CreateAndSetActiveWorksheet(int number) override;
    void SetRowRangeLimit(int sheets) override { sheetCount = std::max(1, sheets); }
    void SetNextRowRange() override;
    bool AfterSummaryRow(std::int32_t row, bool inBody) override;
    bool AfterTxRow(std::int32_t entryIndex, std::int32_t row) override;
    void SetFooterFormat(const char* text, std::int16_t pageNumberStyle, bool showPageNumber, bool showText,
                         std::int16_t alignment) override;  // ends the sheet

    std::int32_t ExportInstructionSheet() override { return 0; }  // there is none
    std::int32_t ShowExcel(bool = false) override;
    bool SaveExcelFile(bool saveAsNew) override;

private:
    void WriteRows(std::int32_t last);
    bool Complete();
    bool Finish();
    ExcelFile* file;
    std::unique_ptr<ExcelFile> ownFile;
    ExportOptions options;
    Util::TString sheetName;  // wanted
    WrittenSheet place;       // where the report's first sheet really is
    ExportedReportFacts facts;
    SheetSettings settings = ReadSheetSettings();
    lxw_worksheet* sheet = nullptr;
    std::optional<SheetWriter> writing;  // of the present sheet, from its first row on
    int titleColumns = 0, sheetCount = 1, sheetNumber = 0;
    std::uint32_t rowCount = 0;
    bool formulasWanted = false, hasCashFlow = false;
};
