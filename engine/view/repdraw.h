// Renderers of the engine: the report window, and one that only answers like it.
#pragma once
#include "engine/view/repview.h"

// How many lines a text takes in a column of this width, when it goes on below; at most `most`.
int LinesInCell(GDrawDeviceType& device, const Util::TString& text, int columnWidth, int most);

// Paints a view into its window. Lives for one paint, and paints only what is invalid.
class CReportDrawScreen : public CReportDraw {
public:
    CReportDrawScreen(ReportTag* view, GDrawDeviceType* device);

    int GetOutputKind() override { return 0; }
    bool CacheRows() override { return true; }
    bool InitializeHeader() override;
    void PutText(const char* text, int format, int clipMode, int side, int line) override;
    void PutHeaderText(const char* text, int format, int clipMode, int line) override;
    void FinishHeader() override;

    void InitializeMainReport(std::int32_t lastRow) override;
    void FinishMainReport() override;

    void DrawColumnTitleBackground() override;
    void InitializeColumnTitles() override;
    void BeforeColumnTitleSpecialized() override;
    void PreColumnTitles(std::int32_t column, std::int32_t line) override;
    void PutColumnTitle(const char* text, std::int16_t width, int format, std::int32_t columnNumber,
                        std::int16_t line, std::int32_t column) override;
    void UnderlineColumnTitle(std::int32_t columnNumber, std::int32_t lines) override;
    void DrawCollapseExpand(bool collapsed, std::int32_t column) override;
    void BeforeTwoTitlesText(std::int16_t groupColumns) override;
    void BeforeTwoTitlesTextSpecialized(bool shown, int width) override;
    void PutTwoTitlesText(const char* text, int format, int, std::int32_t line) override;
    void UnderlineTwoTitles(std::int16_t lines) override;

    bool PrepareSummaryRowTitle(std::int32_t row) override;
    bool PrepareSummaryRow(std::int32_t row, std::int16_t height) override;
    bool PrepareTransRow(std::int32_t row, std::int32_t entryIndex, std::int16_t height) override;
    void PrepareTransLineRow(std::int32_t row, std::int32_t entryIndex, std::int16_t fontSection) override;
    void PrepareBegBalTransRow(std::int32_t row) override;
    void PrepareEndBalTransRow(std::int32_t row, std::int16_t fontSection) override;
    void FinishRowTitles(std::int32_t nextRow) override;
    void FinishRowTitles() override {}

    void DrawRowBackground(std::int32_t row) override;
    void DrawSearchRowBackground(std::int32_t row) override;
    void PutRowSeperator(std::int32_t row) override;
    void PutVerticalLine(RECT cell) override;

    void PutRowTitle(const char* text, std::int16_t width, int format, int indentLevel,
                     std::int32_t row) override;
    void FormatSmryNumberCell(std::int32_t row, std::int32_t column, std::int16_t fontSection) override;
    void PrepareSmryTransCol(std::int16_t kind, std::int32_t column, std::int32_t row) override;
    void BeforeTranslineCell(std::int32_t column, std::int32_t entryIndex) override;
    void FixFirstTotalStartsAt(bool isTotal) override;
    void SetTheRedFlag(bool negative) override { red_ = negative; }
    void SetBoldFont() override;
    void SetNormalFont() override;
    void PutCellText(TString text, int format, int fontSection, CellDataType type, std::int32_t column,
                     std::int32_t row) override;
    void PutCheckMark(int checkKind, std::int32_t column, std::int32_t row) override;
    void PutBitmap(const char* bitmapName, std::int32_t column, std::int32_t row) override;
    void PutSubtotalLine(std::int32_t column, std::int32_t row) override;
    void PutTotalLines(std::int32_t column, std::int32_t row) override;

    void FinishSummaryBody(std::int32_t lastRow) override;
    void SelectRowTitleCells(std::int32_t column, std::int32_t row) override;
    void FinishTransBody(std::int32_t lastRow) override;
    void DrawVisualCue(std::int32_t row, std::int32_t column) override;
    void DrawFootnoteReference(std::int32_t row, std::int32_t column, RECT& cell, int number) override;

private:
    struct RowPlace {
        int top, height, lineHeight;
    };
    const FormatTAG& Format() const;
    void UseSection(int section);
    bool IsInvalid(const RECT& place) const;
    RowPlace PlaceOf(int row);
    RECT RowRect(int row);
    void SetCell(int column, int row, int width);
    void DrawSelection();
    void DrawNumber(const TString& text, int format, int fontSection);
    void UnderlineCell(int row, int aboveBottom);
    RECT DrawCommentPicture(const RECT& cell, int number);  // where it stands
    RECT PlaceInHeader(int textWidth, unsigned format, int top, int lineHeight) const;
    RECT GroupTitleRect() const;
    void DrawTitle(const TString& text, RECT place, int format);
    int TitleLineHeight() const;
    int TitlesBottom() const;

    GDrawDeviceType* device_;
    std::unique_ptr<GDrawDeviceType::Saved> saved_;
    HFONT boldFont_;
    RECT cell_{};     // of the cell being drawn, without the gap to the next
    int titleY_ = 0;  // where the next title line stands; titles are drawn from the bottom up
    int groupLeft_ = 0;
    int firstTotalLeft_ = -1;  // where the amounts of a total row begin
    int placedRow_ = -1, placedTop_ = 0;
    bool red_ = false;
};

// Answers as the screen does and draws nothing; for lines that are built ahead.
class CReportDrawFakeScreen : public CReportDraw {
public:
    int GetOutputKind() override { return 0; }
    void PutText(const char*, int, int, int, int) override {}
    void PutRowTitle(const char*, std::int16_t, int, int, std::int32_t) override {}
    void PutColumnTitle(const char*, std::int16_t, int, std::int32_t, std::int16_t, std::int32_t) override {}
    void PutTwoTitlesText(const char*, int, int, std::int32_t) override {}
    void PutCheckMark(int, std::int32_t, std::int32_t) override {}
    void PutBitmap(const char*, std::int32_t, std::int32_t) override {}
    void PutCellText(TString, int, int, CellDataType, std::int32_t, std::int32_t) override {}
    void PutTotalLines(std::int32_t, std::int32_t) override {}
    void PutSubtotalLine(std::int32_t, std::int32_t) override {}
    void SetBoldFont() override {}
    void SetNormalFont() override {}
};
