// What jobs, programs and their budgets show, worked out by hand.
#include <gtest/gtest.h>

#include "tests/support/reportof.h"

namespace {

constexpr int kUnpaidBillsByJob = 280, kUnpaidJobBillsByVendor = 281, kFunctionalExpenses = 374;

// Half of the bill is paid, so half of what it says for the job is open.
TEST(Jobs, HaveTheirPartOfUnpaidBills) {
    Company company;
    const std::uint32_t bill = company.Bill("Mill", "2024-02-10", {{"Rent", 30, "Abel"}, {"Rent", 70}});
    ReportOf byJob(kUnpaidBillsByJob, "2024-01-01", "2024-12-31");
    ReportOf byVendor(kUnpaidJobBillsByVendor, "2024-01-01", "2024-12-31");
    company.PayBill("Mill", "2024-03-01", {{bill, 50}});
    byJob.Redraw();
    byVendor.Redraw();
    EXPECT_EQ(byJob.Lines({kColSourceName, kColAmount, kColOpenBalance}),
              std::vector<std::string>{"Mill 30.00 15.00"});
    EXPECT_EQ(byJob.Row("TOTAL", {kColAmount, kColOpenBalance}), "30.00 15.00");
    EXPECT_EQ(byVendor.Lines({kColName, kColAmount, kColOpenBalance}),
              std::vector<std::string>{"Abel 30.00 15.00"});
}

// Its dates lie in two fiscal years, and begin within the first one.
TEST(Programs, HaveTheExpensesOfTheDatesShown) {
    Company company;
    company.Prefer({{"UseClasses", "1"}, {"FiscalBegin", "4"}});
    for (const char* date : {"2024-01-20", "2024-02-20", "2024-03-20", "2024-04-20", "2024-05-20"})
        company.Check("Mill", date, {{"Rent", 10, "", "East"}});
    EXPECT_EQ(ReportOf(kFunctionalExpenses, "2024-02-01", "2024-04-30").Row("Rent"), "30.00 30.00");
}

}  // namespace
