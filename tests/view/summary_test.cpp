// Summary reports: their rows and figures, worked out by hand.
#include <gtest/gtest.h>

#include "engine/axes/axiskinds.h"
#include "tests/support/company.h"
#include "tests/support/openreport.h"

namespace {

enum Type { kProfitAndLoss = 0, kProfitAndLossPrevYear = 1 };

class Summary : public testing::Test {
protected:
    Summary() {
        company.Deposit("2024-01-10", {{"Sales", 1000}});
        company.Deposit("2024-01-20", {{"Services", 250.50}});
        company.Deposit("2024-02-10", {{"Sales", 800}});
        company.Deposit("2023-01-15", {{"Sales", 1250}});
        company.Check("Lord", "2024-01-25", {{"Rent", 400}});
        company.Check("Power", "2024-01-28", {{"Utilities", 99.99}});
        company.Check("Lord", "2024-02-25", {{"Rent", 400}});
        company.Check("Lord", "2023-01-20", {{"Rent", 500}});
    }
    Company company;
    Today today{"2024-03-15"};
};

TEST_F(Summary, ProfitAndLossAddsUpItsGroups) {
    const OpenReport report(kProfitAndLoss, "2024-01-01", "2024-01-31");
    EXPECT_EQ(report.Titles(), "Jan 2024");
    EXPECT_EQ(report.Text(),
              "    Income\n"
              "      Sales | 1,000.00\n"
              "      Services | 250.50\n"
              "    Total Income | 1,250.50\n"
              "  Gross Profit | 1,250.50\n"
              "    Expense\n"
              "      Rent | 400.00\n"
              "      Utilities | 99.99\n"
              "    Total Expense | 499.99\n"
              "Net Income | 750.51\n");
}

TEST_F(Summary, MonthsAddUpToATotalColumn) {
    OpenReport report(kProfitAndLoss, "2024-01-01", "2024-02-29");
    report.Change([](ReportDefTag& r) { r.colAxisType = axis::kMonths; });
    EXPECT_EQ(report.Titles(), "Jan 2024 | Feb 2024 | TOTAL");
    EXPECT_EQ(report.Text(),
              "    Income\n"
              "      Sales | 1,000.00 | 800.00 | 1,800.00\n"
              "      Services | 250.50 | 0.00 | 250.50\n"
              "    Total Income | 1,250.50 | 800.00 | 2,050.50\n"
              "  Gross Profit | 1,250.50 | 800.00 | 2,050.50\n"
              "    Expense\n"
              "      Rent | 400.00 | 400.00 | 800.00\n"
              "      Utilities | 99.99 | 0.00 | 99.99\n"
              "    Total Expense | 499.99 | 400.00 | 899.99\n"
              "Net Income | 750.51 | 400.00 | 1,150.51\n");
}

TEST_F(Summary, ComparesWithTheYearBefore) {
    const OpenReport report(kProfitAndLossPrevYear, "2024-01-01", "2024-01-31");
    EXPECT_EQ(report.Titles(), "Jan 2024 | Jan 2023 | $ Change | % Change");
    EXPECT_EQ(report.Text(),
              "    Income\n"
              "      Sales | 1,000.00 | 1,250.00 | -250.00 | -20.0%\n"
              "      Services | 250.50 | 0.00 | 250.50 | 100.0%\n"
              "    Total Income | 1,250.50 | 1,250.00 | 0.50 | 0.0%\n"
              "  Gross Profit | 1,250.50 | 1,250.00 | 0.50 | 0.0%\n"
              "    Expense\n"
              "      Rent | 400.00 | 500.00 | -100.00 | -20.0%\n"
              "      Utilities | 99.99 | 0.00 | 99.99 | 100.0%\n"
              "    Total Expense | 499.99 | 500.00 | -0.01 | 0.0%\n"
              "Net Income | 750.51 | 750.00 | 0.51 | 0.1%\n");
}

}  // namespace
