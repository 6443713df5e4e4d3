// What customers, jobs, programs and their budgets show, worked out by hand.
#include <gtest/gtest.h>

#include "host/business/budgets.h"
#include "host/shell/reporttypes.h"
#include "tests/support/reportof.h"

namespace {

// Half of the bill is paid, so half of what it says for the job is open.
TEST(Jobs, HaveTheirPartOfUnpaidBills) {
    Company company;
    const std::uint32_t bill = company.Bill("Mill", "2024-02-10", {{"Rent", 30, "Abel"}, {"Rent", 70}});
    ReportOf byJob(rpt::kUnpaidBillsByJob, "2024-01-01", "2024-12-31");
    ReportOf byVendor(rpt::kUnpaidJobBillsByVendor, "2024-01-01", "2024-12-31");
    company.PayBill("Mill", "2024-03-01", {{bill, 50}});
    byJob.Redraw();
    byVendor.Redraw();
    EXPECT_EQ(byJob.Lines({kColSourceName, kColAmount, kColOpenBalance}),
              std::vector<std::string>{"Mill 30.00 15.00"});
    EXPECT_EQ(byJob.Row("TOTAL", {kColAmount, kColOpenBalance}), "30.00 15.00");
    EXPECT_EQ(byVendor.Lines({kColName, kColAmount, kColOpenBalance}),
              std::vector<std::string>{"Abel 30.00 15.00"});
}

// What a check to a customer pays back is no cost of his, and the bank's line takes none away.
TEST(Jobs, CostWhatIsSpentOnThem) {
    Company company;
    company.Invoice("Abel", "2024-01-10", {{"Sales", 100}});
    company.Check("Abel", "2024-02-10", {{"Accounts Receivable", 40, "Abel"}, {"Rent", 30, "Abel"}});
    EXPECT_EQ(ReportOf(rpt::kJobCostsDetail, "2024-01-01", "2024-12-31").Lines({kColAccount, kColAmount}),
              std::vector<std::string>{"Rent 30.00"});
}

// What is not on this list is never invoiced.
TEST(Jobs, AreBilledForCostsOnWhateverLineOfAJournalEntry) {
    Company company;
    company.Journal("2024-01-25", {{"Rent", 80, "Abel"}, {"Checking", -80}});
    company.Journal("2024-01-26", {{"Checking", -70}, {"Rent", 70, "Abel"}});
    company.Sql("UPDATE line SET billing = 0 WHERE amount > 0");
    EXPECT_EQ(ReportOf(rpt::kUnbilledCostsByJob, "2024-01-01", "2024-12-31").Row("TOTAL", {kColAmount}),
              "150.00");
}

// Goods for the stock and what waits on an asset account, too: what is marked is to be billed. The same bills
// are then on the list of those to be paid.
TEST(Jobs, AreBilledForCostsOnWhateverAccount) {
    Company company;
    company.Account("Advances", AccntTypeType::OtherCurrentAsset);
    company.Part("Lamp", 10, 15);
    company.Bill("Mill", "2024-01-10",
                 {{"Lamp", 2_pcs, "Abel"}, {"Advances", 40, "Abel"}, {"Rent", 5, "Abel"}});
    company.Bill("Mill", "2024-01-11", {{"Advances", 7, "Abel"}});
    company.Sql("UPDATE line SET billing = 0 WHERE line_no > 0 AND trans_id = 1");
    const auto total = [](StandardReportType type) {
        return ReportOf(type, "2024-01-01", "2024-12-31").Row("TOTAL", {kColAmount});
    };
    const std::string unbilled = total(rpt::kUnbilledCostsByJob);
    EXPECT_EQ(unbilled, "65.00");
    EXPECT_EQ(total(rpt::kUnbilledExpensesByProject), unbilled);
    EXPECT_EQ(total(rpt::kUnpaidJobBillsByVendor), unbilled);
    for (const auto type :
         {rpt::kJobCostsDetail, rpt::kJobCostsByVendorAndJobDetail, rpt::kJobCostsByJobAndVendorDetail})
        EXPECT_EQ(total(type), unbilled) << type;
    for (const auto type : {rpt::kJobCostsByVendorAndJobSummary, rpt::kJobCostsByJobAndVendorSummary})
        EXPECT_EQ(ReportOf(type, "2024-01-01", "2024-12-31").Row("TOTAL"), unbilled) << type;
}

TEST(Jobs, HaveNothingOfAnInvoiceThatItsLinesLeaveToOthers) {
    Company company;
    company.Invoice("Abel:North", "2024-01-10", {{"Sales", 60, "Abel:North"}, {"Sales", 40, "Abel:South"}});
    for (const auto& [job, amount] :
         {std::pair{"Abel:North", "60.00"}, {"Abel:South", "40.00"}, {"Abel", "100.00"}}) {
        const std::int32_t record = company.Name(job, NameTypeType::Customer).GetRecNum();
        ReportOf report(rpt::kProfitAndLoss, "2024-01-01", "2024-12-31", [&](ReportDefTag& definition) {
            EdListCritSetOne(definition.critEdit.critName, record);
        });
        EXPECT_EQ(report.Row("Sales"), amount) << job;
    }
}

// Few write a customer's type on each of his jobs.
TEST(Jobs, AreOfTheTypeOfTheirCustomerUnlessTheyHaveTheirOwn) {
    Company company;
    const auto setType = [&](const char* customer, const char* type) {
        company.Element(EdListTypeType::CustomerTypes, type);
        company.Describe(company.Name(customer, NameTypeType::Customer), {{"Customer Type", type}});
    };
    setType("Abel", "Trade");
    setType("Abel:Garden", "Private");
    for (const auto& [job, amount] : {std::pair{"Abel", 100}, {"Abel:Kitchen", 20}, {"Abel:Garden:Pond", 3}})
        company.Invoice(job, "2024-01-10", {{"Sales", amount}});
    ReportOf byType(rpt::kSalesByCustomerType, "2024-01-01", "2024-12-31");
    EXPECT_EQ(byType.Row("Trade"), "120.00");
    EXPECT_EQ(byType.Row("Private"), "3.00");
    const std::int32_t trade = company.Element(EdListTypeType::CustomerTypes, "Trade").GetRecNum();
    ReportOf ofTrade(rpt::kSalesByCustomerSummary, "2024-01-01", "2024-12-31",
                     [&](ReportDefTag& report) { EdListCritSetOne(report.critEdit.critCustType, trade); });
    EXPECT_EQ(ofTrade.Row("TOTAL"), "120.00");
}

// The check goes to a vendor, but the customer owes what it paid for him.
TEST(Customers, OweWhatOthersWerePaidForThem) {
    Company company;
    company.Invoice("Abel", "2024-01-10", {{"Sales", 100}});
    company.Check("Mill", "2024-02-10", {{"Accounts Receivable", 40, "Abel"}});
    EXPECT_EQ(ReportOf(rpt::kOpenInvoices, "", "2024-12-31").Row("TOTAL", {kColOpenBalance}), "140.00");
}

TEST(Programs, AreOwedWhatIsNotPaidYet) {
    Company company;
    company.Prefer({{"UseClasses", "1"}});
    const std::uint32_t invoice =
        company.Invoice("Abel", "2024-01-10", {{"Sales", 100}}, {.className = "East"});
    company.Payment("Abel", "2024-01-20", 40, {{invoice, 40}});
    ReportOf report(rpt::kReceivablesAgingDetailByClass, "2024-01-01", "2024-12-31");
    EXPECT_EQ(report.Row("Total East", {kColAmount, kColOpenBalance}), "100.00 60.00");
}

// Its dates lie in two fiscal years, and begin within the first one.
TEST(Programs, HaveTheExpensesOfTheDatesShown) {
    Company company;
    company.Prefer({{"UseClasses", "1"}, {"FiscalBegin", "4"}});
    for (const char* date : {"2024-01-20", "2024-02-20", "2024-03-20", "2024-04-20", "2024-05-20"})
        company.Check("Mill", date, {{"Rent", 10, "", "East"}});
    EXPECT_EQ(ReportOf(rpt::kStatementOfFunctionalExpenses, "2024-02-01", "2024-04-30").Row("Rent"),
              "30.00 30.00");
}

void Budget(BudgetKind kind, int year, BudgetRow row, double monthly) {
    row.months.fill(Double2Bal(monthly, 0));
    EXPECT_TRUE(SaveBudget(EncodeBudgetHeaderRecNum(kind, kBudgetProfitAndLoss, year), {row}));
}

// What has no class has no budget either, which is not the same as a budget of nothing.
TEST(Programs, AreComparedWithTheirBudgetAlone) {
    Company company;
    company.Prefer({{"UseClasses", "1"}});
    company.Check("Mill", "2024-01-20", {{"Rent", 50, "", "East"}, {"Rent", 30}});
    const BudgetRow row{company.Account("Rent").GetRecNum(), 0, company.Class("East").GetRecNum(), {}};
    Budget(kBudgetClasses, 2024, row, 100);
    ReportOf report(rpt::kBudgetVsActualByPrograms, "2024-01-01", "2024-01-31", [](ReportDefTag& definition) {
        definition.budgetCriteria = EncodeBudgetHeaderRecNum(kBudgetClasses, kBudgetProfitAndLoss, 2024);
    });
    EXPECT_EQ(report.Row("Rent"), "50.00 100.00 -50.00 50.0% 30.00 - - - 80.00 100.00 -20.00 80.0%");
}

// A budget by class may plan some costs for the whole company. They count in its total as in that by month.
TEST(Programs, HaveBesideThemWhatIsBudgetedWithoutAClass) {
    Company company;
    company.Prefer({{"UseClasses", "1"}});
    company.Check("Mill", "2024-01-20", {{"Rent", 50, "", "East"}, {"Rent", 30}});
    const std::int32_t rent = company.Account("Rent").GetRecNum();
    const std::int32_t budget = EncodeBudgetHeaderRecNum(kBudgetClasses, kBudgetProfitAndLoss, 2024);
    BudgetRow east{rent, 0, company.Class("East").GetRecNum(), {}}, whole{rent, 0, 0, {}};
    east.months.fill(Double2Bal(100, 0));
    whole.months.fill(Double2Bal(20, 0));
    ASSERT_TRUE(SaveBudget(budget, {east, whole}));
    const auto choose = [=](ReportDefTag& report) { report.budgetCriteria = unsigned(budget); };
    EXPECT_EQ(ReportOf(rpt::kBudgetVsActualByPrograms, "2024-01-01", "2024-01-31", choose).Row("Rent"),
              "50.00 100.00 -50.00 50.0% 30.00 20.00 10.00 150.0% 80.00 120.00 -40.00 66.7%");
}

// A budget made of last year's figures names who was paid, too. Both stand under "No name".
TEST(Budgets, ByCustomerHaveVendorsAmongThoseWithoutAName) {
    Company company;
    company.Check("Mill", "2024-01-20", {{"Rent", 50, "Abel"}, {"Rent", 30, "Mill"}});
    const std::int32_t rent = company.Account("Rent").GetRecNum();
    const std::int32_t budget = EncodeBudgetHeaderRecNum(kBudgetJobs, kBudgetProfitAndLoss, 2024);
    std::vector<BudgetRow> rows;
    for (const auto& [name, type] :
         {std::pair{"Abel", NameTypeType::Customer}, {"Mill", NameTypeType::Vendor}}) {
        rows.push_back({rent, company.Name(name, type).GetRecNum(), 0, {}});
        rows.back().months.fill(Double2Bal(100, 0));
    }
    ASSERT_TRUE(SaveBudget(budget, rows));
    const auto choose = [=](ReportDefTag& report) { report.budgetCriteria = unsigned(budget); };
    EXPECT_EQ(ReportOf(rpt::kBudgetVsActualByDonors, "2024-01-01", "2024-01-31", choose).Row("Rent"),
              "50.00 100.00 -50.00 50.0% 30.00 100.00 -70.00 30.0% 80.00 200.00 -120.00 40.0%");
}

// Jobs of other types have neither figures nor a budget in such a report.
TEST(Budgets, OfJobsPassTheFiltersOnTypes) {
    Company company;
    const auto budget = EncodeBudgetHeaderRecNum(kBudgetJobs, kBudgetProfitAndLoss, 2024);
    const std::int32_t rent = company.Account("Rent").GetRecNum();
    std::vector<BudgetRow> rows;
    for (const char* customer : {"Abel", "Baker"}) {
        const CName name = company.Name(customer, NameTypeType::Customer);
        company.Element(EdListTypeType::CustomerTypes, customer);
        company.Describe(name, {{"Customer Type", customer}});
        rows.push_back({rent, name.GetRecNum(), 0, {}});
        rows.back().months.fill(Double2Bal(rows.size() * 10, 0));
    }
    ASSERT_TRUE(SaveBudget(budget, rows));
    const std::int32_t type = company.Element(EdListTypeType::CustomerTypes, "Abel").GetRecNum();
    ReportOf report(rpt::kBudgetVsActualByDonors, "2024-01-01", "2024-01-31", [=](ReportDefTag& definition) {
        definition.budgetCriteria = unsigned(budget);
        EdListCritSetOne(definition.critEdit.critCustType, type);
    });
    EXPECT_EQ(report.Row("Rent"), "0.00 10.00 -10.00 0.0% 0.00 10.00 -10.00 0.0%");
}

// The report runs from the end of one fiscal year into the next.
TEST(Budgets, OfTheYearToDateCoverTheDaysOfTheActualFigures) {
    Company company;
    company.Prefer({{"FiscalBegin", "4"}});
    for (const char* date : {"2023-04-05", "2024-03-05", "2024-04-05"})
        company.Check("Mill", date, {{"Rent", 10}});
    const BudgetRow rent{company.Account("Rent").GetRecNum(), 0, 0, {}};
    Budget(kBudgetAccounts, 2023, rent, 1);
    Budget(kBudgetAccounts, 2024, rent, 2);
    EXPECT_EQ(ReportOf(rpt::kProfitAndLossBudgetPerformance, "2024-03-01", "2024-04-30").Row("Rent"),
              "20.00 3.00 30.00 14.00 24.00");
}

}  // namespace
