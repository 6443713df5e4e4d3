// Texts of a report: amounts, dates, header lines and titles as every output shows them.
//
// RptCellText turns any cell into its text. The screen, the exports, the search and automation all ask it, so
// that a figure reads the same everywhere.
#pragma once
#include "engine/view/viewentries.h"
#include "host/output/reportdraw.h"

// How a cell is shown.
struct CellText {
    enum Shape { Text, Number, CheckMark, Bitmap } shape = Text;
    TString text;                    // empty: nothing is shown; Bitmap: the picture's name
    CellDataType type = kCellText;   // for writers that keep values
    unsigned format = 0x828;         // alignment, as DrawText takes it
    bool negative{}, highlighted{};  // highlighted: in the bold font
    int checkKind{};                 // of DrawCheckInRect
    std::optional<BalType> amount;   // signed as shown
};

// The cell of a summary report. `row` and `column` are entries of the view; title rows have no texts. A
// document may want the amounts in another number format (NumberFlag) than the report's.
CellText SummaryCellText(ReportTag* view, int row, int column, unsigned short numberFormat);
CellText SummaryCellText(ReportTag* view, int row, int column);
// The cell of a transaction line, a group header or a footer.
CellText TransCellText(const ReportTag* view, const TransCell& cell, unsigned short numberFormat);
// The text of any cell. `displayRow` counts lines on the screen, `column` is a column entry. Fetches the
// transaction line when the report has any.
TString RptCellText(ReportTag* view, int displayRow, int column);
// What stands on a line of a transaction report: a transaction, or the amounts of a group's header or total.
// The report kind answers some facts of the line in the request. Null: there is nothing but a title.
TransFillTAG RptLineRequest(const ReportTag* view, int displayRow);
std::unique_ptr<TransLine> RptFetchLine(ReportTag* view, TransFillTAG& request, CReportDraw* renderer);

// Lines of at most 75 characters, broken after a ";" where there is one, else at a blank.
std::vector<TString> RptBreakNote(const TString& note);

// An amount in the report's number format (NumberFlag). `flags` are further ones of Money2Str.
TString RptMoney2Str(unsigned short numberFormat, const BalType& amount, unsigned flags);

// Header lines. No date or time: now.
TString RptFormatHeaderDate(DateType32 date, int dateFormat);
TString RptFormatHeaderTime(unsigned time);
// The subtitle that tells the dates of a report. `asOf`: its titles name only the last day (AsOfTitles).
TString RptFormatDatesSubtitle(const DateCritTag& dates, bool asOf);
bool RptOnlyLastDayCounts(const DateCritTag& dates, bool asOf);
// "Page %1" in one of five styles, the number left to the print service.
TString RptFormatPageNumber(int style);
TString RptFormatBasisText(ReportBasisTag basis, bool showBasis, bool thousands);

// The text of a node's title, kept by `strings`. Null for labels without a text.
TString* RptFormatTitle(const ReportTag* view, CReportStrings& strings, const LabelTAG& label, int dateStyle);
// 0 for one day to 8 for several years: how precisely dates of that range are worth showing.
int RptChooseDateFormat(DateType32 first, DateType32 last);
// Summary reports of customers or vendors, whose titles tell the currency.
bool IsNameSummaryReportType(StandardReportType type);
