#include "tests/engine/axes/axes.h"

namespace {

TEST_F(Axes, DivideTheReportsDatesIntoPeriods) {
    const Texts months = {"  20240115-20240131", "  20240201-20240229", "  20240301-20240331", "TOTAL"};
    SetRange("2024-01-15", "2024-03-31");
    EXPECT_EQ(Rows(*Build(axis::kMonths)), months);
    const Texts halves = Rows(*Build(axis::kHalfMonths));
    EXPECT_EQ(halves.size(), 7u);
    EXPECT_EQ(halves.front(), "  20240115-20240115");
    // Balances have no total: every column holds what came before.
    EXPECT_EQ(Rows(*Build(axis::kMonths, {.otherDateNeeds = true})),
              (Texts{"20240115-20240131", "20240201-20240229", "20240301-20240331"}));
    SetRange("2024-01-01", "2024-01-31");
    EXPECT_EQ(Rows(*Build(axis::kMonths)), (Texts{"TOTAL"}));
}

TEST_F(Axes, PutLinesIntoTheirPeriod) {
    company.Journal("2024-01-15", {{"Checking", 10}, {"Sales", -10}});
    company.Journal("2024-02-29", {{"Checking", 20}, {"Sales", -20}});
    company.Journal("2024-03-31", {{"Checking", 30}, {"Sales", -30}});
    SetRange("2024-01-15", "2024-03-31");
    report.critEdit.critAccount.sel = 6;  // banks
    EXPECT_EQ(Amounts(*Build(axis::kMonths)),
              (Figures{{"20240115-20240131", 10}, {"20240201-20240229", 20}, {"20240301-20240331", 30}}));
}

// 30 days before 30 June is 31 May, 90 days is 1 April.
TEST_F(Axes, AgeByDueDate) {
    const std::pair<const char*, double> invoices[] = {{"2024-06-30", 100},
                                                       {"2024-05-31", 200},
                                                       {"2024-05-30", 300},
                                                       {"2024-04-01", 400},
                                                       {"2024-03-31", 500}};
    for (const auto& [due, amount] : invoices) company.Invoice("Abbott", due, {{"Sales", amount}});
    SetRange("2024-06-01", "2024-06-30");
    report.critEdit.critAccount.sel = 7;  // receivables
    report.agingInterval = 30;
    report.agingThrough = 90;
    EXPECT_EQ(
        Amounts(*Build(axis::kReceivablesAging)),
        (Figures{{"Current", 100}, {"1 - 30", 200}, {"31 - 60", 300}, {"61 - 90", 400}, {"> 90", 500}}));
    report.agingInterval = 60;
    report.agingThrough = 45;
    EXPECT_EQ(Amounts(*Build(axis::kReceivablesAging)),
              (Figures{{"Current", 100}, {"1 - 45", 500}, {"> 45", 900}}));
}

}  // namespace
