// Sales by item: categories, and the columns that are calculated from others.
#include <gtest/gtest.h>

#include "engine/axes/rptaxis.h"
#include "engine/manager/creation.h"
#include "host/criteria/selections.h"
#include "host/shell/reporttypes.h"
#include "tests/support/company.h"
#include "tests/support/otherprogram.h"
#include "tests/support/reportof.h"
#include "tests/support/shownreport.h"

namespace {

class ItemSales : public testing::Test {
protected:
    // February has 5 rakes for 25.00 and 3 hoes for 75.00, which cost 15.00 and 30.00; January has
    // 2 rakes for 10.00. Of 9 pieces each, 2 rakes at 3 and 6 hoes at 10 are left. The figures
    // expected below follow from these.
    ItemSales() {
        company.Prefer({{"Inventory", "1"}});
        company.Part("Rake", 3, 5);
        company.Part("Hoe", 10, 25);
        company.Bill("Mill", "2024-01-02", {{"Rake", 9_pcs}, {"Hoe", 9_pcs}});
        company.Invoice("Abel", "2024-01-20", {{"Rake", 2_pcs}});
        company.Invoice("Abel", "2024-02-05", {{"Rake", 5_pcs}, {"Hoe", 3_pcs}});
    }
    // Counts on the first category having the number 1. A failed ASSERT leaves this function but
    // not the test, so callers wrap it in ASSERT_NO_FATAL_FAILURE. The item is changed by a plain
    // statement, and the company is opened again before a report reads it.
    void PutRakesAmongTools() {
        CAbstractEdListElement tools(EdListTypeType::Categories, kNewElement);
        tools.SetName("Tools");
        ASSERT_TRUE(tools.WriteToDisk());
        ASSERT_EQ(DBMgr::Statement("UPDATE item SET category_id = 1 WHERE name = 'Rake'").Run(), 1);
        company.Reopen();
        company.Prefer({{"ActivateCategoriesPrefVal", "1"}});
    }
    Company company;
};

// "title=cell" for each column that is shown.
std::string ShownCells(const ShownReport& report, const char* row) {
    std::string text;
    const ReportTag* view = report.view();
    // Cell counts from the first column after the titles, hence the subtraction. Columns that are
    // not shown are skipped but keep their place in the count.
    for (std::size_t column = view->tree->rowTitleColumns; column < view->cols.size(); ++column) {
        if (!view->cols[column].bits.Has(ColBit::Shown)) continue;
        text += std::string(*view->cols[column].titles[0]) + "=" +
                report.Cell(row, int(column - view->tree->rowTitleColumns)) + "; ";
    }
    return text;
}

TEST_F(ItemSales, HaveSharesAndCollapseByCategory) {
    constexpr int kShare = 2;
    ASSERT_NO_FATAL_FAILURE(PutRakesAmongTools());
    ShownReport report(rpt::kSalesByItemSummary, "2024-02-01", "2024-02-29");
    EXPECT_EQ(report.Cell("Total Tools", kShare), "25.0%") << report.Text();
    EXPECT_EQ(report.Cell("Total no category", kShare), "75.0%");
    // Collapsed, the rows of the items are gone, and the share stands in the category's own row
    // instead of that of its total.
    report.Change([](ReportDefTag& def) { def.bits.Set(RptBit::RowsCollapsed); });
    EXPECT_EQ(report.Cell("Rake"), "no such row");
    EXPECT_EQ(report.Cell("Tools", kShare), "25.0%") << report.Text();
}

TEST_F(ItemSales, HaveTheSameTotalByCategoryWhateverIsFiltered) {
    company.Service("Levy", 7, "Sales");
    company.Invoice("Abel", "2024-02-06", {{"Levy", 7}});
    // Changed after the invoice, which was written as for a service. The report's first filter on
    // items leaves it out of the 100.00; with that filter cleared, its 7.00 come on top.
    ASSERT_EQ(DBMgr::Statement("UPDATE item SET type = 10 WHERE name = 'Levy'").Run(), 1);  // a sales tax
    company.Reopen();
    company.Prefer({{"ActivateCategoriesPrefVal", "1"}});
    ShownReport report(rpt::kSalesByItemSummary, "2024-02-01", "2024-02-29");
    EXPECT_EQ(report.Cell("TOTAL", 1), "100.00") << report.Text();
    report.Change([](ReportDefTag& def) { EdListCritClear(def.critEdit.critItem); });
    EXPECT_EQ(report.Cell("Levy", 1), "7.00") << report.Text();
    EXPECT_EQ(report.Cell("TOTAL", 1), "107.00");
}

TEST_F(ItemSales, HaveTheSameTotalWhetherCategoriesAreHiddenOrNot) {
    ASSERT_NO_FATAL_FAILURE(PutRakesAmongTools());
    struct Case {
        StandardReportType type;
        int column;
        const char *all, *none, *tools;
    };
    // The second report values what is left at the end of February: 2 rakes make 6.00 and 6 hoes
    // 60.00.
    for (const Case& c : {Case{rpt::kSalesByItemSummary, 1, "100.00", "75.00", "25.00"},
                          {rpt::kValuationSummary, 2, "66.00", "60.00", "6.00"}}) {
        ShownReport report(c.type, "2024-02-01", "2024-02-29");
        for (const bool hidden : {false, true}) {
            // One report goes through all these settings, so each choice has to replace the one
            // before. The second round starts with Tools still chosen.
            const auto total = [&](auto choose) {
                report.Change([&](ReportDefTag& def) {
                    def.hideCategory = hidden;
                    choose(def.critEdit.critCategory);
                });
                return report.Cell("TOTAL", c.column);
            };
            EXPECT_EQ(total(EdListCritClear), c.all) << report.Text();
            // 0 chooses the items without a category, here the hoes; 1 below chooses Tools.
            EXPECT_EQ(total([](EdListCritTag& category) { EdListCritSetOne(category, 0); }), c.none)
                << report.Text();
            EXPECT_EQ(total([](EdListCritTag& category) { EdListCritSetOne(category, 1); }), c.tools)
                << report.Text();
        }
    }
    company.Service("Sharpening", 80, "Sales");
    ShownReport stock(rpt::kValuationSummary, "2024-02-01", "2024-02-29");
    // With the filter on items cleared, it is the report itself that leaves out what has no stock.
    stock.Change([](ReportDefTag& def) { EdListCritClear(def.critEdit.critItem); });
    EXPECT_EQ(stock.Cell("Sharpening"), "no such row") << stock.Text();
}

// A margin says nothing of goods where services without costs are among them.
TEST_F(ItemSales, HaveNoMarginWhereServicesAreInTheirCategory) {
    company.Service("Sharpening", 80, "Sales");
    company.Invoice("Abel", "2024-02-06", {{"Sharpening", 80}});
    CAbstractEdListElement tools(EdListTypeType::Categories, kNewElement);
    tools.SetName("Tools");
    ASSERT_TRUE(tools.WriteToDisk());
    ASSERT_EQ(DBMgr::Statement("UPDATE item SET category_id = 1 WHERE name IN ('Rake', 'Sharpening')").Run(),
              2);
    company.Reopen();
    company.Prefer({{"ActivateCategoriesPrefVal", "1"}});
    ShownReport report(rpt::kSalesByItemSummary, "2024-02-01", "2024-02-29");
    // Replaces the options as a whole: those not named are off, so no quantity is shown. Tools
    // have 25.00 + 80.00 and an empty margin; the hoes have (75.00 - 30.00) / 75.00 = 60.0%.
    report.Change([](ReportDefTag& def) { def.compareOptions = {.grossMarginPct = true}; });
    EXPECT_EQ(ShownCells(report, "Total Tools"), "Amount=105.00; Gross Margin %=; ") << report.Text();
    EXPECT_EQ(ShownCells(report, "Total no category"), "Amount=75.00; Gross Margin %=60.0%; ");
}

// What goods have cost belongs to their taxable sales, but is none.
TEST_F(ItemSales, OfATaxCodeHaveTheirCosts) {
    company.Prefer({{"IsSalesTaxEnabled", "1"}});
    // Gives the tax code to lines of kind 0. The costs must still come with them where the filter
    // asks for taxable sales: 5 rakes at 3 are 15.00.
    OtherProgram(GetWZCurDataFSSpec())
        .Run("UPDATE line SET tax_code_id = 1 WHERE view = 4 AND kind = 0 AND unit_price = 500000");
    company.Reopen();
    ShownReport report(rpt::kSalesByItemSummary, "2024-02-01", "2024-02-29");
    report.Change([](ReportDefTag& def) {
        def.compareOptions = {.cogs = true, .grossMargin = true};
        EdListCritSetOne(def.critEdit.critTaxable, 1);
    });
    EXPECT_EQ(ShownCells(report, "Rake"), "Amount=25.00; COGS=15.00; Gross Margin=10.00; ") << report.Text();
    // The revenue stays at the 25.00 of the sale; the 15.00 of costs neither add to it nor reduce
    // it.
    EXPECT_EQ(ShownReport(rpt::kSalesTaxRevenueSummary, "2024-02-01", "2024-02-29").Cell("TOTAL"), "25.00");
    ReportOf taxed(rpt::kSalesTaxCodeKiroReport, "2024-02-01", "2024-02-29", [&](ReportDefTag& def) {
        def.critEdit.critSalesTax = 1;
        def.critEdit.critAccount.sel = criteria::kSet;
        def.critEdit.critAccount.list =
            EdListSelHandle({company.Account("Sales").GetRecNum(), company.Account("Checking").GetRecNum()});
    });
    EXPECT_EQ(taxed.Row("TOTAL", {kColAmount}), "25.00");  // whichever accounts are chosen
}

TEST_F(ItemSales, HoldNoOrdersAlsoWhereTheFilterAsksForThem) {
    company.SalesOrder("Abel", "2024-02-07", {{"Rake", 10_pcs}});
    ShownReport report(rpt::kSalesByItemSummary, "2024-02-01", "2024-02-29");
    report.Change([](ReportDefTag& def) {
        // The order for 10 rakes must not come in with this setting: the quantity stays 5 and does
        // not become 15.
        def.critEdit.critSwitch2 = 0;
        def.compareOptions = {.qty = true, .cogs = true, .grossMargin = true};
    });
    EXPECT_EQ(ShownCells(report, "Rake"), "Qty=5; Amount=25.00; COGS=15.00; Gross Margin=10.00; ");
}

TEST_F(ItemSales, ShowAveragesAndMarginsWithoutTheColumnsThatTheyComeFrom) {
    ShownReport report(rpt::kSalesByItemSummary, "2024-02-01", "2024-02-29");
    // The average is 25.00 / 5 and the margin (25.00 - 15.00) / 25.00. Quantity and costs are
    // needed for them but not asked for, so they must not show up as columns.
    report.Change([](ReportDefTag& def) {
        def.compareOptions = {.avgPrice = true, .grossMarginPct = true, .prevPeriod = true};
    });
    EXPECT_EQ(ShownCells(report, "Rake"),
              "Amount=25.00; Avg Price=5.00; Gross Margin %=40.0%; Jan 2024=10.00; ");
    // Asking for the quantity brings that of the period before as well, the 2 rakes of January.
    report.Change([](ReportDefTag& def) { def.compareOptions = {.qty = true, .prevPeriod = true}; });
    EXPECT_EQ(ShownCells(report, "Rake"), "Qty=5; Amount=25.00; Qty Jan 2024=2; Jan 2024=10.00; ");
}

// Nobody else bought anything in the period before.
TEST_F(ItemSales, ShowFormerQuantitiesAsSuchForEachCustomer) {
    // Aaron buys in February alone, so his quantity for January is 0, while the 2 rakes sold then
    // went to Abel. Both are expected as plain numbers of pieces.
    company.Invoice("Aaron", "2024-02-06", {{"Rake", 1_pcs}});
    ShownReport report(rpt::kSalesByItemSummary, "2024-02-01", "2024-02-29");
    report.Change([](ReportDefTag& def) {
        def.colAxisType = axis::kCustomers;
        def.compareOptions = {.qty = true, .prevPeriod = true, .ytd = true};
    });
    EXPECT_EQ(report.Cell("Rake", 2), "0") << report.Text();  // Aaron in January
    EXPECT_EQ(report.Cell("Rake", 14), "2") << report.Text();
}

TEST_F(ItemSales, AreSortedByWhatWasEarnedAndNotByPieces) {
    ShownReport report(rpt::kSalesByItemSummary, "2024-02-01", "2024-02-29");
    // Rakes come first with 25.00 against 75.00, from the smaller amount to the larger. By pieces
    // in the same direction, the 3 hoes would stand before the 5 rakes.
    report.Change([](ReportDefTag& def) { def.summarySortBy = 1; });
    const std::string text = report.Text();
    EXPECT_LT(text.find("Rake | 5 | 25.00"), text.find("Hoe | 3 | 75.00")) << text;
}

}  // namespace
