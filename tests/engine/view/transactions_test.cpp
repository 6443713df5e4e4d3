// Transaction reports: their groups, running balances and totals.
#include <gtest/gtest.h>

#include "engine/manager/creation.h"
#include "engine/report/txcolumns.h"
#include "engine/view/reportfonts.h"
#include "host/shell/reporttypes.h"
#include "storage/memorized/rptmem.h"
#include "tests/support/company.h"
#include "tests/support/shownreport.h"
#include "ui/window/rowcollapse.h"
#include "ui/window/viewinput.h"

namespace {

TEST(TransactionReport, GroupsCarryBalancesAndTotals) {
    const Today today("2024-03-15");
    Company company;
    company.Deposit("2024-01-10", {{"Sales", 1000}});
    company.Deposit("2024-01-20", {{"Services", 250.50}});
    company.Check("Lord", "2024-01-25", {{"Rent", 400}});
    const ShownReport report(rpt::kTransactionDetailByAccount, "2024-01-01", "2024-01-31");
    EXPECT_EQ(report.Titles(),
              "Type | Date | Num | Adj | Name | Memo | Clr | Split | Debit | Credit | Balance");
    const std::string text = report.Text();
    EXPECT_EQ(text.substr(0, text.find("  Sales\n")),
              "  Checking\n"
              "   | Deposit | 01/10/2024 |  |  |  |  |  | Sales | 1,000.00 |  | 1,000.00\n"
              "   | Deposit | 01/20/2024 |  |  |  |  |  | Services | 250.50 |  | 1,250.50\n"
              "   | Check | 01/25/2024 |  |  | Lord |  |  | Rent |  | 400.00 | 850.50\n"
              "  Total Checking |  |  |  |  |  |  |  |  | 1,250.50 | 400.00 | 850.50\n");
    EXPECT_EQ(text.substr(text.find("TOTAL")),
              "TOTAL |  |  |  |  |  |  |  |  | 1,650.50 | 1,650.50 | 0.00\n");
}

TEST(TransactionReport, CollapsedRowsStaySoWhenTotalsAreWorkedOutAgain) {
    const Today today("2024-03-15");
    Company company;
    company.Invoice("Abel:North", "2024-03-10", {{"Sales", 60}});
    company.Invoice("Abel:South", "2024-03-11", {{"Sales", 40}});
    const ShownReport report(rpt::kTransactionListByCustomer, "2024-03-01", "2024-03-31");
    const std::string open = report.Text();
    ToggleExpandMode(report.report);
    const std::string collapsed = report.Text();
    EXPECT_NE(collapsed, open);
    ASSERT_TRUE(RefreshReport(report.view(), {.rebuildRows = true, .recalc = true, .notify = true}));
    EXPECT_EQ(report.Text(), collapsed);
}

TEST(TransactionReport, MovedColumnsStayWhereTheyWerePut) {
    const Today today("2024-03-15");
    Company company;
    company.Deposit("2024-03-10", {{"Sales", 1000}});
    ShownReport report(rpt::kTransactionDetailByAccount);
    constexpr short kBeforeDate = 3;  // the margin is first
    MoveColumnBeforePosition(kBeforeDate, kColName, report.report->hTransDict.get());
    TransDictChanged(report.view());
    const std::string moved =
        "Type | Name | Date | Num | Adj | Memo | Clr | Split | Debit | Credit | Balance";
    EXPECT_EQ(report.Titles(), moved);
    report.Change([](ReportDefTag&) {});
    EXPECT_EQ(report.Titles(), moved);
}

int WidthOfNames(const ShownReport& report) {
    for (const ColEntry& column : report.view()->cols)
        if (column.titles[0] && *column.titles[0] == "Name") return column.width;
    return 0;
}

ReportDefTag* OpenMemorized(const Bytes& image) {
    using enum StdRptFlag;
    return RptMemGenBuffer(-1, image, true, {}, nullptr, FlagSet<StdRptFlag>{Hidden, NoModify, NoToolbars});
}

TEST(TransactionReport, NamesFitAtEveryZoom) {
    const Today today("2024-03-15");
    Company company;
    const char* const name = "William Illingworth of Little Hill Mill";
    company.Invoice(name, "2024-03-10", {{"Sales", 1000}});
    const auto expectFit = [&](const ShownReport& report) {
        GDrawTempDevice device;
        device.SelectFont(report.report->format.fonts[kTransactionFont].font);
        EXPECT_GE(WidthOfNames(report) - 3, device.TextWidth(name)) << "zoom " << report.report->zoomLevel;
    };
    for (const char* first : {"1", "2", "7"}) {
        ASSERT_TRUE(DBPreferences::SetUserDBPreference("REPORT_ZOOMLEVEL", first));
        const ShownReport report(rpt::kTransactionDetailByAccount);
        expectFit(report);
        const Bytes image = MemRptToDisk(RptMemNew(report.report, true, false).get(), false);
        for (const char* later : {"0", "2", "6"}) {
            ASSERT_TRUE(DBPreferences::SetUserDBPreference("REPORT_ZOOMLEVEL", later));
            expectFit(ShownReport(OpenMemorized(image)));
        }
        for (const bool larger : {true, false}) {
            while (RptZoomStep(report.report, larger, "")) {
                ProcessPendingMessages();
                expectFit(report);
            }
        }
    }
}

TEST(TransactionReport, ZoomedColumnsAreAsWideAsThoseOfANewReportAtThatZoom) {
    const Today today("2024-03-15");
    Company company;
    for (int i = 0; i < 60; ++i) company.Invoice("Al", "2024-03-10", {{"Sales", 1}});
    company.Invoice("William and Mildred Illingworth", "2024-03-11", {{"Sales", 1000}});
    ASSERT_TRUE(DBPreferences::SetUserDBPreference("REPORT_ZOOMLEVEL", "7"));
    const ShownReport zoomed(rpt::kTransactionDetailByAccount);
    for (int level = 7; level > 0; --level) {
        RptZoomStep(zoomed.report, false, "");
        ProcessPendingMessages();
        const ShownReport fresh(rpt::kTransactionDetailByAccount);
        ASSERT_EQ(fresh.report->zoomLevel, level - 1);
        for (std::size_t c = 0; c < fresh.view()->cols.size(); ++c)
            EXPECT_EQ(zoomed.view()->cols[c].width, fresh.view()->cols[c].width) << level - 1 << ", " << c;
    }
}

TEST(TransactionReport, ColumnsFitLinesAlsoWhenTheseComeLater) {
    const Today today("2024-05-15");
    Company company;
    company.Invoice("Abel Gardens and Greenhouses of the North", "2024-03-10", {{"Sales", 1000}});
    company.Invoice("Al", "2024-04-10", {{"Sales", 1000}});
    const ShownReport full(rpt::kTransactionListByDate, "2024-03-01", "2024-03-31");
    const auto expectFit = [&](ShownReport& report) {
        report.Change([](ReportDefTag& changed) {
            changed.dateCrit.from = Day("2024-03-01");
            changed.dateCrit.to = Day("2024-03-31");
        });
        EXPECT_EQ(WidthOfNames(report), WidthOfNames(full));
    };
    ShownReport empty(rpt::kTransactionListByDate, "2024-05-01", "2024-05-31");
    expectFit(empty);
    ShownReport few(rpt::kTransactionListByDate, "2024-04-01", "2024-04-30");
    ShownReport memorized(OpenMemorized(MemRptToDisk(RptMemNew(few.report, true, false).get(), false)));
    expectFit(few);
    expectFit(memorized);
}

TEST(TransactionReport, ColumnsFitNamesThatStandFarDown) {
    const Today today("2024-03-15");
    Company company;
    company.Deposit("2024-03-01", DocumentLines(1100, {"Sales", 1}));
    for (int i = 0; i < 30; ++i)
        company.Invoice("William and Mildred Illingworth", "2024-03-10", {{"Sales", 1}});
    EXPECT_EQ(WidthOfNames(ShownReport(rpt::kJournal, "2024-03-01", "2024-03-31")),
              WidthOfNames(ShownReport(rpt::kJournal, "2024-03-10", "2024-03-10")));
}

}  // namespace
