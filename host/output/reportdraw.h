// The interface between a report and what it is drawn on: the window, a workbook, XML.
//
// Whoever draws walks over the report's titles, rows and cells and tells each one to a CReportDraw; screen
// renderers of the engine and the document writers of this folder derive from it. Rows are display rows,
// columns are column entries of the report's view; `format` is a set of text flags (0x828 left, 0x829
// centred, 0x82A and 0x92A right); `fontSection` is one of the report's twelve fonts.
#pragma once
#include "host/windows/drawing.h"

struct ReportTag;  // the report's view; nothing in host/ looks inside these three
struct ColEntry;
struct RowEntry;

enum CellDataType : std::int32_t {
    kCellAmount = 1,
    kCellInteger = 2,
    kCellDate = 3,
    kCellDateTime = 4,
    kCellText = 5,
    kCellRatio = 6,  // percentage or quantity
    kCellNegativeAmount = 7,
    kCellPlainAmount = 8  // plain amount or time
};

// How a term of a formula combines with the next.
enum FormulaOperator : std::uint32_t {
    kNoOperator = 0,
    kPlus = 1,
    kMinus = 2,
    kPercentChange = 3,
    kPercentOfBase = 4,
    kInventoryProduct = 5,
    kPercentInRow = 6,
    kQuantityTimesPrice = 7
};

struct FormulaTerm {
    std::uint32_t column = 0;  // 1 = first data column
    std::uint32_t row = 0;     // display row
    FormulaOperator op = kNoOperator;
    bool negate = false;
};

// How a computed cell follows from others, for documents that calculate.
struct ReportCellFormulaType {
    std::vector<FormulaTerm> terms;
    std::uint32_t kind = 0;  // 0, or 4: the result is a percentage
    bool sameRow = false, sameColumn = false, negateResult = false;
    bool operatorForm = false;  // combine by operators, else add up
    bool isRange = false;       // two terms: first and last cell of a range to add up
};

class CReportDraw {
public:
    CReportDraw() = default;
    CReportDraw(const CReportDraw&) = default;
    CReportDraw& operator=(const CReportDraw&) = default;
    virtual ~CReportDraw() = default;

    // Set before drawing. None of the three is owned.
    void SetReportHandle(ReportTag* view) { report = view; }
    ReportTag* GetReportHandle() const { return report; }
    void SetCurrentColEntryHandle(ColEntry* column) { currentColumn = column; }
    void SetCurrentRowEntryHandle(RowEntry* row) { currentRow = row; }
    void SetDateFormat(std::int16_t format) { dateFormat = format; }
    void SetHasSummaryReport(bool summary) { hasSummaryReport = summary; }
    void StoreFonts(const WZFontTAG* twelveFonts);
    void SetColors();  // takes the colours of the stored fonts

    // --- the frame of a document and the order of its parts

    // 0 screen; 1 document that prints the present time in its header; 2 other documents
    virtual int GetOutputKind() = 0;
    virtual void InitializeReport() {}
    // false: no header, and nothing is drawn
    virtual bool InitializeHeader() { return true; }
    virtual void InitializeMainReport(std::int32_t /*lastRow*/) {}
    virtual void InitializeColumnTitles() {}
    virtual void InitializeRowTitles() {}
    virtual void InitializeTwoTitles() {}
    virtual void InitializeSummaryBody() {}
    virtual void InitializeTransBody() {}
    virtual void FinishHeader() {}
    virtual void FinishColumnTitles(std::int16_t /*lines*/) {}
    virtual void FinishTwoTitles(std::int16_t /*lines*/) {}
    virtual void FinishRowTitles(std::int32_t /*nextRow*/) {}  // type 387 only
    virtual void FinishRowTitles() {}
    virtual void FinishSummaryBody(std::int32_t /*lastRow*/) {}
    virtual void FinishTransBody(std::int32_t /*lastRow*/) {}
    virtual void FinishMainReport() {}

    // --- what the writer wants

    virtual bool NeedsFormula() { return false; }
    virtual void SetNeedsFormula(bool) {}
    virtual bool NeedsFormulaForCashFlowForecast(std::int32_t /*column*/) { return false; }
    // Which rows and columns to draw: sets `lastRow`, `firstColumn` and `endColumn` below. The base takes
    // what is shown, no further than the last row.
    virtual void GetRowRange(std::int32_t firstShown, std::int32_t lastShown, std::int32_t rowCount,
                             std::int32_t* firstRow);
    virtual void GetColRange(std::int32_t firstShown, std::int32_t endShown, std::int32_t columnCount);
    virtual std::uint16_t GetNumFormat() { return numberFormat; }
    virtual void SetNumFormat(std::uint16_t word) { numberFormat = word; }

    // --- around the single titles, rows and cells

    virtual void PreColumnTitles(std::int32_t /*column*/, std::int32_t /*line*/) {}
    // false: skip
    virtual bool PrepareSummaryRowTitle(std::int32_t /*row*/) { return true; }
    virtual bool PrepareSummaryRow(std::int32_t /*row*/, std::int16_t /*height*/) { return true; }
    virtual void PrepareTransLineRow(std::int32_t /*row*/, std::int32_t /*entryIndex*/,
                                     std::int16_t /*fontSection*/) {}
    virtual void PrepareBegBalTransRow(std::int32_t /*row*/) {}
    virtual void PrepareEndBalTransRow(std::int32_t /*row*/, std::int16_t /*fontSection*/) {}
    virtual bool PrepareTransRow(std::int32_t /*row*/, std::int32_t /*entryIndex*/, std::int16_t /*height*/) {
        return true;
    }
    virtual void AfterTwoTitlesColumn(std::int16_t /*groupColumns*/) {}
    virtual void AfterColumnTitle(std::int16_t /*width*/) {}
    virtual void AfterColumnInRow(std::int32_t /*column*/) {}
    // false ends the body
    virtual bool AfterSummaryRow(std::int32_t /*row*/, bool /*inBody*/) { return true; }
    virtual bool AfterTxRow(std::int32_t /*entryIndex*/, std::int32_t /*row*/) { return true; }
    virtual void AfterTranslineColumnInRow(std::int32_t /*column*/, std::int32_t /*row*/) {}
    virtual void FormatSmryNumberCell(std::int32_t /*row*/, std::int32_t /*column*/,
                                      std::int16_t /*fontSection*/) {}
    virtual void FormatGrandTotalRow(std::int32_t /*row*/) {}
    virtual void AfterTransDataCell(std::int16_t /*fontSection*/) {}
    virtual void AfterTransTotalTitle() {}
    virtual void BeforeTwoTitlesText(std::int16_t /*groupColumns*/) { groupTitlePosition = 0; }
    virtual void BeforeTwoTitlesTextSpecialized(bool /*shown*/, int /*width*/) {}
    virtual void BeforeColumnTitleSpecialized() {}
    virtual void BeforeTransTotalTitle(const char* /*text*/, std::int32_t /*entryIndex*/) {}
    virtual void BeforeTranslineCell(std::int32_t /*column*/, std::int32_t /*entryIndex*/) {}
    virtual void FixFirstTotalStartsAt(bool) {}

    // --- before the first call of a document: its size and choices

    virtual void SetFirstDataColumn(std::uint32_t) {}
    // false: too many
    virtual bool SetTotalNumOfDataColumns(std::uint32_t) { return true; }
    virtual void DataColumnsExceedLimitMessage(std::uint32_t) {}
    virtual bool ValidateTotalNumOfDataRows(std::uint32_t) { return true; }
    // writers must give > 0
    virtual void GetMaxTotalNumOfDataRows(std::uint32_t* /*perSheet*/) {}
    virtual void DataRowsExceedLimitMessage(std::uint32_t) {}
    virtual void SetHasCashFlowReport(bool) {}
    virtual void SetPrefs(void* /*exportOptions*/) {}

    // --- the content

    // Side 2, line 1 to 3: company, title, subtitle; side 1, line 1 to 3: time, date, basis.
    virtual void PutText(const char* text, int format, int clipMode, int side, int line) = 0;
    virtual void PutRowTitle(const char* text, std::int16_t width, int format, int indentLevel,
                             std::int32_t row) = 0;
    // text may be null
    virtual void PutColumnTitle(const char* text, std::int16_t width, int format, std::int32_t columnNumber,
                                std::int16_t line, std::int32_t column) = 0;
    virtual void PutTwoTitlesText(const char* text, int format, int, std::int32_t line) = 0;
    virtual void PutCheckMark(int checkKind, std::int32_t column, std::int32_t row) = 0;
    virtual void PutBitmap(const char* bitmapName, std::int32_t column, std::int32_t row) = 0;
    virtual void PutCellText(Util::TString text, int format, int fontSection, CellDataType type,
                             std::int32_t column, std::int32_t row) = 0;
    virtual void PutFormulaCell(const ReportCellFormulaType* /*formula*/, const Util::TString& /*text*/,
                                std::int16_t /*width*/, int /*format*/, CellDataType /*type*/,
                                std::int32_t /*column*/, std::int32_t /*row*/) {}
    virtual void SelectSummaryCell(std::int32_t /*column*/, std::int32_t /*row*/) {}
    virtual void SelectRowTitleCells(std::int32_t /*column*/, std::int32_t /*row*/) {}
    virtual void UnderlineColumnTitle(std::int32_t /*columnNumber*/, std::int32_t /*lines*/) {}
    virtual void PutTotalLines(std::int32_t column, std::int32_t row) = 0;
    virtual void UnderlineTwoTitles(std::int16_t /*lines*/) {}
    virtual void PutSubtotalLine(std::int32_t column, std::int32_t row) = 0;
    virtual void SetTheRedFlag(bool /*negative*/) {}
    // Page number style 0 to 4; alignment 0 standard, 4 left, 8 right, 12 centred.
    virtual void SetFooterFormat(const char* /*text*/, std::int16_t /*pageNumberStyle*/,
                                 bool /*showPageNumber*/, bool /*showText*/, std::int16_t /*alignment*/) {}
    virtual bool CacheRows() { return false; }
    virtual void SetBoldFont() = 0;
    virtual void SetNormalFont() = 0;
    virtual void PrepareSmryTransCol(std::int16_t /*kind*/, std::int32_t /*column*/, std::int32_t /*row*/) {}
    virtual void PutRowSeperator(std::int32_t /*row*/) {}
    virtual void PutVerticalLine(RECT /*cell*/) {}
    virtual void DrawFootnoteReference(std::int32_t /*row*/, std::int32_t /*column*/, RECT& /*cell*/,
                                       int /*number*/) {}
    virtual void DrawVisualCue(std::int32_t /*row*/, std::int32_t /*column*/) {}

    // --- workbooks

    virtual std::int32_t ExportInstructionSheet() { return std::int32_t(0x80004005); }
    virtual bool SaveExcelFile(bool /*saveAsNew*/) { return false; }
    virtual std::int32_t ShowExcel(bool = false) { return std::int32_t(0x80004005); }
    virtual bool CreateAndSetActiveWorksheet(int /*number*/) { return false; }  // from 1
    virtual void SetRowRangeLimit(int /*sheets*/) {}
    virtual void SetNextRowRange() {}

    // --- screens

    virtual void PutHeaderText(const char* /*text*/, int /*format*/, int /*clipMode*/, int /*line*/) {}
    virtual void DrawRowBackground(std::int32_t /*row*/) {}
    virtual void DrawColumnTitleBackground() {}
    virtual void DrawSearchRowBackground(std::int32_t /*row*/) {}
    virtual void DrawCollapseExpand(bool /*collapsed*/, std::int32_t /*column*/) {}

    // Set by a writer, ended by whoever started the export.
    bool busyIndicatorStarted = false;
    struct ProgressMessage* progressMessage = nullptr;

    // What to draw, read by the drawing code: first data column, counted after the row titles; end of the
    // columns, counted from the first of all, exclusive; last row, inclusive.
    std::uint32_t firstColumn = 0;
    std::int32_t endColumn = 0, lastRow = 0;

protected:
    std::int32_t groupTitlePosition = 0;
    std::int16_t dateFormat = 0;
    std::uint16_t numberFormat = 0;
    bool hasSummaryReport = false;
    std::array<WZFontTAG, 12> fonts{};
    std::array<COLORREF, 12> colours{};
    ReportTag* report = nullptr;
    ColEntry* currentColumn = nullptr;
    RowEntry* currentRow = nullptr;
};
