// A report as a plain table, recorded from one walk over its view.
//
// ReportTableRecorder takes the draw calls that would paint the report and keeps words, places and rules.
// Paper, workbooks, XML and XAML are written from the table, so a figure is the same in all of them.
#pragma once
#include "host/output/reportdraw.h"

struct ReportTable {
    enum class Rule { None, Subtotal, Total };  // lines under a cell
    enum class Shape { Text, CheckMark, Barcode };

    struct Header {
        Util::TString company, title, subtitle, time, date, basis;
    };
    struct Footer {
        Util::TString text;
        int pageNumberStyle = 0;  // 0 to 4
        bool showPageNumber = false, showText = false;
        int alignment = 0;  // 0 standard, 4 left, 8 right, 12 centred
    };
    struct Column {
        std::int32_t entry = 0;             // column entry of the view
        std::int32_t width = 0;             // pixels
        std::vector<Util::TString> titles;  // from top to bottom, some may be empty
        bool underlined = false;
    };
    struct Group {  // one title over several columns
        std::size_t first = 0, count = 0;
        std::vector<Util::TString> titles;
    };
    struct Cell {
        Util::TString text;  // of a check mark: what stands for it in words
        Shape shape = Shape::Text;
        CellDataType type = kCellText;
        int format = 0;        // text flags
        int fontSection = -1;  // -1: that of transaction lines
        bool bold = false, red = false;
        Rule rule = Rule::None;
        std::shared_ptr<const ReportCellFormulaType> formula;
    };
    struct Row {
        std::int32_t number = 0;  // display row
        Util::TString title;
        int level = 0;  // indent of the title
        bool grandTotal = false;
        std::vector<Cell> cells;  // as many as columns
    };

    Header header;
    Footer footer;
    std::vector<Column> columns;
    std::vector<Group> groups;
    std::vector<Row> rows;

    std::size_t TitleLines() const;  // of the columns
    std::size_t GroupLines() const;
};

// Without bytes that are no text, and the two characters that XML does not allow: they would make the whole
// file unreadable.
Util::TString Legible(Util::TString text);

class ReportTableRecorder : public CReportDraw {
public:
    // Of the next walk: display rows from `first` on; the rows recorded before are dropped. At first all
    // rows.
    void TakeRows(std::int32_t first, std::int32_t count);

    // For who writes rows as they come: the next one that was not taken yet, up to display row `last`.
    std::optional<ReportTable::Row> TakeNextRow(std::int32_t last);

    const ReportTable& Table() const { return table; }
    std::vector<ReportTable::Row>& Rows() { return table.rows; }  // for taking their texts

    int GetOutputKind() override { return 2; }
    void InitializeMainReport(std::int32_t lastRow) override;
    void FinishMainReport() override;
    void InitializeTwoTitles() override { table.groups.clear(); }
    void InitializeColumnTitles() override { table.columns.clear(); }
    void InitializeSummaryBody() override { ofTransactions = false; }
    void InitializeTransBody() override { ofTransactions = true; }
    void GetRowRange(std::int32_t firstShown, std::int32_t lastShown, std::int32_t rowCount,
                     std::int32_t* firstRow) override;
    void GetColRange(std::int32_t firstShown, std::int32_t endShown, std::int32_t columnCount) override;
    void BeforeTwoTitlesText(std::int16_t groupColumns) override;
    void BeforeTwoTitlesTextSpecialized(bool shown, int width) override;
    void BeforeTranslineCell(std::int32_t column, std::int32_t entryIndex) override;
    bool PrepareSummaryRow(std::int32_t row, std::int16_t height) override;
    bool PrepareTransRow(std::int32_t row, std::int32_t entryIndex, std::int16_t height) override;
    void FormatGrandTotalRow(std::int32_t row) override;

    void PutText(const char* text, int format, int clipMode, int side, int line) override;
    void PutRowTitle(const char* text, std::int16_t width, int format, int indentLevel,
                     std::int32_t row) override;
    void PutColumnTitle(const char* text, std::int16_t width, int format, std::int32_t columnNumber,
                        std::int16_t line, std::int32_t column) override;
    void PutTwoTitlesText(const char* text, int format, int, std::int32_t line) override;
    void PutCheckMark(int checkKind, std::int32_t column, std::int32_t row) override;
    void PutBitmap(const char* bitmapName, std::int32_t column, std::int32_t row) override;
    void PutCellText(Util::TString text, int format, int fontSection, CellDataType type, std::int32_t column,
                     std::int32_t row) override;
    void PutFormulaCell(const ReportCellFormulaType* formula, const Util::TString& text, std::int16_t width,
                        int format, CellDataType type, std::int32_t column, std::int32_t row) override;
    void UnderlineColumnTitle(std::int32_t columnNumber, std::int32_t lines) override;
    void PutTotalLines(std::int32_t column, std::int32_t row) override;
    void PutSubtotalLine(std::int32_t column, std::int32_t row) override;
    void SetTheRedFlag(bool negative) override { red = negative; }
    void SetFooterFormat(const char* text, std::int16_t pageNumberStyle, bool showPageNumber, bool showText,
                         std::int16_t alignment) override;
    void SetBoldFont() override { bold = true; }
    void SetNormalFont() override { bold = false; }

private:
    ReportTable::Row& RowAt(std::int32_t row);
    ReportTable::Row& RowWithCells(std::int32_t row);
    ReportTable::Cell* CellAt(std::int32_t column, std::int32_t row);  // null: a hidden column
    ReportTable::Cell* PutWords(Util::TString text, int format, CellDataType type, std::int32_t column,
                                std::int32_t row);

    ReportTable table;
    std::size_t recorded = 0;  // rows of this walk; those behind are of the one before and lend their memory
    std::size_t taken = 0;     // of the recorded ones
    std::int32_t recordedFrom = 0;
    std::int32_t firstRow = 0, rowLimit = std::numeric_limits<std::int32_t>::max();
    std::int32_t drawnColumn = 0;  // column entry of the transaction cell being drawn
    bool ofTransactions = false, bold = false, red = false;
};
