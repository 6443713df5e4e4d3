// What surrounds and carries the figures of a report: header texts, widths, zoom and the ways out.
#include <gtest/gtest.h>

#include "engine/manager/creation.h"
#include "engine/report/axiskinds.h"
#include "engine/view/automation.h"
#include "engine/view/reportfonts.h"
#include "engine/view/reporttext.h"
#include "host/foundation/settings.h"
#include "host/shell/reporttypes.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"
#include "output/reportexport.h"
#include "tests/support/company.h"
#include "tests/support/richcompany.h"
#include "tests/support/shownreport.h"
#include "ui/window/viewinput.h"

namespace {

class View : public testing::Test {
protected:
    View() {
        company.Deposit("2024-01-10", {{"Sales", 1000}});
        company.Check("Lord", "2024-01-25", {{"Rent", 400}});
    }
    Company company;
    Today today{"2024-03-15"};
};

TEST(ReportTexts, HeaderLines) {
    EXPECT_EQ(RptFormatHeaderTime(5 * 60), "12:05 AM");
    EXPECT_EQ(RptFormatBasisText(kAccrualBasis, true, false), "Accrual Basis");
    EXPECT_EQ(RptFormatBasisText(kAccrualBasis, true, true), "Accrual Basis ($ in 1,000's)");
}

TEST(ReportTexts, NotesBreakBetweenWords) {
    const std::string words = std::string(40, 'a') + " " + std::string(40, 'b') + " c";
    EXPECT_EQ(RptBreakNote(words.c_str()),
              (std::vector<TString>{std::string(40, 'a').c_str(), (std::string(40, 'b') + " c").c_str()}));
    EXPECT_EQ(RptBreakNote(std::string(100, 'x').c_str()).front().Length(), 75u);
}

TEST_F(View, NarrowReportsStandInTheMiddle) {
    const ShownReport report(rpt::kProfitAndLoss, "2024-01-01", "2024-01-31");
    GlueSetWindowSizePos(report.report->hWnd, {30, 30, 1030, 530});
    int width = 0;
    for (const ColEntry& column : report.view()->cols) width += column.width;
    EXPECT_EQ(width, 457);
    EXPECT_EQ(report.view()->leftMargin, 250);
}

TEST_F(View, ColumnsCutByTheWindowsEdgeLeaveTheOneBeforeReadable) {
    ShownReport report(rpt::kProfitAndLoss, "2024-01-01", "2024-12-31");
    report.Change([](ReportDefTag& definition) { definition.colAxisType = axis::kMonths; });
    constexpr int kIncome = 2, kApril = 4, kWide = 1000, kLow = 500;
    RECT cell;
    const auto picture = [&](int width) {
        GlueSetWindowSizePos(report.report->hWnd, {0, 0, width, kLow});
        EXPECT_TRUE(RepViewGetCellRect(report.view(), kIncome, kApril, cell));
        return WidgetOf(report.report->hWnd)
            ->grab({cell.left, cell.top, cell.right - cell.left, 20})
            .toImage();
    };
    const QImage whole = picture(kWide);
    const int edge = cell.right + 20;
    for (int width = edge; width < edge + 60; width += 6) EXPECT_EQ(picture(width), whole) << width - edge;
}

// Whoever makes all columns as narrow as the widest amount allows finds them so after every refresh.
TEST_F(View, ColumnsMayBeAsNarrowAsTheirAmounts) {
    ShownReport report(rpt::kProfitAndLoss, "2024-01-01", "2024-12-31");
    report.Change([](ReportDefTag& definition) { definition.colAxisType = axis::kMonths; });
    const std::vector<ColEntry>& columns = report.view()->cols;
    const int widest = std::ranges::max(columns, {}, &ColEntry::numberWidth).numberWidth;
    report.Change([=](ReportDefTag& definition) { definition.format.sizeAllColumns = widest; });
    for (std::size_t c = 1; c < columns.size(); ++c) EXPECT_EQ(columns[c].width, widest) << c;
}

// What a column shows in the font of a section.
int WidthOf(const ShownReport& report, int section, const TString& text) {
    GDrawTempDevice device;
    device.SelectFont(report.report->format.fonts[std::size_t(section)].font);
    return device.TextWidth(text);
}

const ColEntry& ColumnTitled(const ShownReport& report, const char* title) {
    for (const ColEntry& column : report.view()->cols)
        if (column.titles[0] && *column.titles[0] == title) return column;
    throw std::runtime_error(title);
}

TEST(ColumnTitles, NameTheTotalOfABudgetByMonths) {
    const Company company;
    const ShownReport budget(rpt::kProfitAndLossBudgetOverview, "2024-01-01", "2024-03-31");
    EXPECT_EQ(budget.Titles(), "Jan 2024 | Feb 2024 | Mar 2024 | TOTAL");
    EXPECT_EQ(budget.view()->twoTitleLines, 0);
}

TEST(Widths, FitWhatTheColumnsShow) {
    const RichCompany company;
    const ShownReport sales(rpt::kInventorySalesBySite, "2024-01-01", "2024-03-15");
    const auto& columns = sales.view()->cols;
    const auto& groups = sales.view()->twoTitles;
    ASSERT_GE(groups.size(), 3u);
    EXPECT_EQ(*groups[0][0], "Shop");  // its bins are not shown
    constexpr int kGap = 14;
    for (std::size_t group = 0, next = 1; group < groups.size(); ++group, next += 2) {
        if (!columns[next].bits.Has(ColBit::Shown) || !groups[group][0]) continue;
        EXPECT_GE(columns[next].width + kGap + columns[next + 1].width,
                  WidthOf(sales, kColumnLabelFont, *groups[group][0]));
    }

    const ShownReport deposits(rpt::kDepositDetail, "2024-01-01", "2024-03-15");
    EXPECT_GE(ColumnTitled(deposits, "Name").width,
              WidthOf(deposits, kDataFont, "Abel Gardens:Kitchen Garden"));
    EXPECT_EQ(deposits.view()->rows[0].themeStyle, 0);  // a blank heading is no bar

    // A report that is wider than a page takes no more room than its texts.
    const ShownReport status(rpt::kStockStatusByItem);
    EXPECT_LT(ColumnTitled(status, "Category").width, 100);
}

TEST_F(View, ZoomIsKeptForTheNextReport) {
    constexpr char kGroup[] = "UsabilityEnhancements";
    SetSetting(kGroup, "isZoomEnabled", "1");
    SetSetting(kGroup, "isZoomPersistenceEnabled", "1");
    {
        const ShownReport report(rpt::kProfitAndLoss, "2024-01-01", "2024-01-31");
        EXPECT_EQ(ClientFntHeight(report.view(), kDataFont), 14);
        EXPECT_TRUE(RptZoomStep(report.report, true, "Key"));
        buildFontsForZoom(report.report, nullptr, "ReportZoom", "Test");
        EXPECT_EQ(ClientFntHeight(report.view(), kDataFont), 15);
    }
    const ShownReport next(rpt::kTransactionDetailByAccount);
    EXPECT_EQ(next.report->zoomLevel, 3);
    next.report->zoomLevel = 7;
    EXPECT_FALSE(RptZoomStep(next.report, true, "Key"));
    SetSetting(kGroup, "isZoomEnabled", "");
    SetSetting(kGroup, "isZoomPersistenceEnabled", "");
}

TEST_F(View, AClickOpensTheTransactionsBehindAnAmount) {
    const ShownReport report(rpt::kProfitAndLoss, "2024-01-01", "2024-01-31");
    const HWND window = report.report->hWnd;
    RowName name;
    int row = 0;
    while (WZQAPEX_ReportGetRowName(window, row, name) && name.title != "Rent") ++row;
    RECT line, column;
    ASSERT_TRUE(WZQAPEX_ReportGetRowRect(window, row, line));
    ASSERT_TRUE(WZQAPEX_ReportGetColumnRect(window, 0, column));
    const Point amount{(column.left + column.right) / 2, (line.top + line.bottom) / 2};
    const MouseState state = HandleLButtonDown(window, amount, report.view(), kMouseIdle);
    HandleLButtonUp(window, amount, report.view(), state);

    const HWND detail = WMFrontWindow();
    ASSERT_NE(detail, window);
    TString total;
    const int last = WZQAPEX_ReportGetRowCount(detail) - 1, balance = WZQAPEX_ReportGetColCount(detail) - 1;
    EXPECT_TRUE(WZQAPEX_ReportGetCellValue(detail, last, balance, total));
    EXPECT_EQ(total, "400.00");
    RptDestroy(WindowData<ReportDefTag>(detail));
}

TEST_F(View, FailedExportsAreNotReportedAsDone) {
    const ShownReport report(rpt::kProfitAndLoss, "2024-01-01", "2024-01-31");
    EXPECT_LT(ExportReportToNewExcelFile(report.view(), "/no such folder/report.xlsx"), 0);
    EXPECT_EQ(report.Cell("Sales"), "1,000.00");
}

}  // namespace
