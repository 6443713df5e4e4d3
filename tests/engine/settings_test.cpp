// What cannot depend on how a report is shown.
#include <gtest/gtest.h>

#include "engine/manager/creation.h"
#include "engine/report/axiskinds.h"
#include "engine/report/regeneration.h"
#include "host/shell/reporttypes.h"
#include "host/windows/messages.h"
#include "tests/support/company.h"
#include "tests/support/reportof.h"
#include "tests/support/shownreport.h"
#include "ui/properties/reportproperties.h"
#include "ui/window/rowcollapse.h"

namespace {

// As the user sets it: the report is computed anew.
void Set(const ShownReport& open, const std::function<void(CReportProperties&)>& change) {
    change(*CReportProperties::Create(open.report));
    PostRegenReport(open.report, true);
    ProcessPendingMessages();
}

class ShownReports : public testing::Test {
protected:
    Company company;
};

TEST_F(ShownReports, FollowTheBooksAsIfOpenedAnew) {
    company.Prefer({{"Inventory", "1"}});
    company.Name("Baker", NameTypeType::Customer);
    company.Service("Advice", 90, "Sales");
    company.Invoice("Abel", "2024-01-10", {{"Sales", 70}});
    const ShownReport byCustomer(rpt::kSalesByCustomerSummary, "2024-01-01", "2024-01-31");
    const ShownReport byItem(rpt::kSalesByItemSummary, "2024-01-01", "2024-01-31");
    company.Invoice("Baker", "2024-01-11", {{"Sales", 30}});
    ProcessPendingMessages();
    EXPECT_EQ(byCustomer.Text(), "  Abel | 70.00\n  Baker | 30.00\nTOTAL | 100.00\n");
    EXPECT_EQ(byItem.Text(), ShownReport(rpt::kSalesByItemSummary, "2024-01-01", "2024-01-31").Text());
}

TEST_F(ShownReports, HaveCostsOfGoodsOnceThereAreSomeUnlessSwitchedOff) {
    const auto hasCosts = [] {
        const std::string titles = ShownReport(rpt::kSalesByItemSummary, "2024-01-01", "2024-01-31").Titles();
        return titles.find("COGS") != std::string::npos;
    };
    company.Service("Advice", 90, "Sales");
    EXPECT_FALSE(hasCosts());
    company.Part("Bolt", 4, 10);
    EXPECT_TRUE(hasCosts());
    company.Prefer({{"Inventory", "0"}});
    EXPECT_FALSE(hasCosts());
}

TEST_F(ShownReports, NameFullAmountsAsSuchAfterCashBasis) {
    const ShownReport sales(rpt::kSalesByCustomerDetail, "2024-01-01", "2024-01-31");
    const std::string titles = sales.Titles();
    Set(sales, [](CReportProperties& settings) { settings.SetBasis(kCashBasis); });
    EXPECT_NE(sales.Titles().find("Paid Amount"), std::string::npos);
    Set(sales, [](CReportProperties& settings) { settings.SetBasis(kAccrualBasis); });
    EXPECT_EQ(sales.Titles(), titles);
}

TEST_F(ShownReports, NameAccountsAndItemsAsThePreferencesSay) {
    company.Prefer({{"UseANumbers", "1"}, {"RptItemShow", "1"}});
    company.Service("Advice", 90, "Sales");
    company.Invoice("Abel", "2024-01-10", {{"Advice", 90}});
    company.Sql("UPDATE account SET number = '4000' WHERE name = 'Sales'");
    EXPECT_EQ(ShownReport(rpt::kTrialBalance, "2024-01-01", "2024-01-31").Cell("4000 \u00B7 Sales", 1),
              "90.00");
    EXPECT_EQ(ReportOf(rpt::kSalesByCustomerDetail, "2024-01-01", "2024-01-31").Lines({kColItem}),
              std::vector<std::string>{"Advice"});  // it has no description
}

TEST_F(ShownReports, SayOnceWhichDaysTheyShow) {
    company.Invoice("Abel", "2024-05-20", {{"Sales", 90}});
    const ShownReport toDate(rpt::kProfitAndLossYtdComparison, "2024-05-20", "2024-05-31");
    EXPECT_EQ(toDate.view()->twoTitleLines, 0);
}

// Ten days for a job, twenty for a customer. The customer of the job had no invoices himself.
TEST_F(ShownReports, AverageDaysToPayHoweverOftenTheyAreComputed) {
    const auto pay = [&](const char* customer, const char* date) {
        company.Payment(customer, date, 50, {{company.Invoice(customer, "2024-01-01", {{"Sales", 50}}), 50}});
    };
    pay("Abel:Kitchen", "2024-01-11");
    pay("Baker", "2024-01-21");
    const ShownReport days(rpt::kAverageDaysToPaySummary);
    const std::string expected = "  Abel | 10.00\n  Baker | 20.00\nTOTAL | 15.00\n";
    EXPECT_EQ(days.Text(), expected);
    Set(days, [](CReportProperties&) {});
    EXPECT_EQ(days.Text(), expected);
}

// 10 and 30 days in the east, 15 in the west: no total is the average of averages.
TEST_F(ShownReports, AverageDaysToPayOfTheInvoicesOfEachColumn) {
    company.Prefer({{"UseClasses", "1"}});
    const auto pay = [&](const char* customer, const char* className, const char* date) {
        const auto invoice =
            company.Invoice(customer, "2024-01-01", {{"Sales", 50}}, {.className = className});
        company.Payment(customer, date, 50, {{invoice, 50}});
    };
    pay("Abel:Kitchen", "East", "2024-01-11");
    pay("Baker", "East", "2024-01-31");
    pay("Baker", "West", "2024-01-16");
    ShownReport days(rpt::kAverageDaysToPaySummary);
    days.Change([](ReportDefTag& report) { report.colAxisType = axis::kClasses; });
    EXPECT_EQ(days.Titles(), "East | West | TOTAL");
    EXPECT_EQ(days.Text(),
              "  Abel | 10.00 |  | 10.00\n  Baker | 30.00 | 15.00 | 22.50\nTOTAL | 20.00 | 15.00 | 18.33\n");
}

// 40 days in the year before, 10 and 20 in this one.
TEST_F(ShownReports, AverageDaysToPayOfTheInvoicesWithinTheDates) {
    const auto pay = [&](const char* billed, const char* paid) {
        company.Payment("Abel", paid, 50, {{company.Invoice("Abel", billed, {{"Sales", 50}}), 50}});
    };
    pay("2023-01-01", "2023-02-10");
    pay("2024-01-01", "2024-01-11");
    pay("2024-02-01", "2024-02-21");
    ShownReport days(rpt::kAverageDaysToPaySummary, "2024-01-01", "2024-12-31");
    EXPECT_EQ(days.Text(), "  Abel | 15.00\nTOTAL | 15.00\n");
    days.Change([](ReportDefTag& report) { report.colAxisType = axis::kItemTypes; });
    EXPECT_EQ(days.Cell("TOTAL", int(days.view()->cols.size()) - 1 - int(days.view()->tree->rowTitleColumns)),
              "15.00");
}

// Who has just filed a return may leave it as it is.
TEST_F(ShownReports, KeepTheirBasisUntilTheyAreMadeAnew) {
    company.Prefer({{"IsSalesTaxEnabled", "1"}, {"TaxAppMeth", "1"}});
    const ShownReport sales(rpt::kSalesTaxRevenueSummary, "2024-01-01", "2024-01-31");
    company.Prefer({{"TaxAppMeth", "0"}});
    EXPECT_EQ(sales.report->basis, kAccrualBasis);
    ProcessPendingMessages();
    EXPECT_EQ(sales.report->basis, kCashBasis);
}

TEST_F(ShownReports, ForecastTheSameAfterTheCompanyGotAnotherName) {
    company.Journal("2024-01-02", {{"Checking", 1000}, {"Capital", -1000}});
    company.Invoice("Abel", "2024-01-02", {{"Sales", 70}}, {.due = "2024-02-05"});
    const ShownReport forecast(rpt::kCashFlowForecast, "2024-02-01", "2024-02-28");
    const std::string before = forecast.Text();
    company.Prefer({{"CompanyName", "Another"}});
    SendMessage(forecast.report->hWnd, kMsgRegenerate);
    EXPECT_EQ(forecast.Text(), before);
}

// Two bought for 4.00 each, two for 8.00 each, three sold: by the oldest lots that costs 16.00, else 18.00.
TEST_F(ShownReports, KnowWhenCostsAreWorkedOutAnew) {
    company.Prefer({{"Inventory", "1"}, {"RptRerun", "1"}});
    company.Part("Bolt", 4, 10);
    company.Bill("Mill", "2024-01-02", {{.what = "Bolt", .amount = 8, .quantity = 2_pcs}});
    company.Bill("Mill", "2024-01-03", {{.what = "Bolt", .amount = 16, .quantity = 2_pcs}});
    company.Invoice("Abel", "2024-01-04", {{"Bolt", 3_pcs}});
    const StandardReportType types[] = {rpt::kProfitAndLoss, rpt::kValuationSummary, rpt::kValuationDetail,
                                        rpt::kGeneralLedger, rpt::kSalesByItemSummary};
    std::vector<std::unique_ptr<ShownReport>> open;
    for (const auto type : types)
        open.push_back(std::make_unique<ShownReport>(type, "2024-01-01", "2024-01-31"));
    company.Prefer({{"FIFO", "1"}});
    for (const auto& report : open) {
        SendMessage(report->report->hWnd, kMsgRegenerate);
        EXPECT_EQ(report->Text(),
                  ShownReport(report->report->stdReportType, "2024-01-01", "2024-01-31").Text());
    }
}

// The report of orders was opened before there were any; the first brings their account.
TEST_F(ShownReports, FollowTheirAccounts) {
    company.Prefer({{"RptRerun", "1"}});
    company.Account("Zeal", AccntTypeType::Expense);
    company.Bill("Mill", "2024-01-04", {{"Rent", 5}, {"Zeal", 7}, {"Advice", 9}});
    const ShownReport taxes(rpt::kIncomeTaxPreparation, "2024-01-01", "2024-12-31");
    const ShownReport orders(rpt::kOpenOrdersCustomDetail);
    const std::string before = taxes.Text();
    CAccnt moved = company.Account("Zeal");
    moved.SetParent(company.Account("Advice"));
    ASSERT_TRUE(moved.WriteToDisk());
    company.Part("Bolt", 4, 10);
    company.PurchaseOrder("Mill", "2024-01-05", {{"Bolt", 2_pcs}});
    for (const ShownReport* report : {&taxes, &orders}) SendMessage(report->report->hWnd, kMsgRegenerate);
    EXPECT_NE(taxes.Text(), before);
    EXPECT_EQ(taxes.Text(), ShownReport(rpt::kIncomeTaxPreparation, "2024-01-01", "2024-12-31").Text());
    EXPECT_NE(orders.Text().find("Mill"), std::string::npos) << orders.Text();
}

TEST_F(ShownReports, AgeAnewInAColumnOfAnyReport) {
    company.Prefer({{"RptRerun", "1"}});
    company.Invoice("Abel", "2024-01-04", {{"Sales", 50}}, {.due = "2024-02-03"});
    const ShownReport collections(rpt::kCollections, "", "2024-03-31");
    const std::string byDueDate = collections.Text();
    company.Prefer({{"AgeFromTxDate", "1"}});
    SendMessage(collections.report->hWnd, kMsgRegenerate);
    EXPECT_NE(collections.Text(), byDueDate);
    EXPECT_EQ(collections.Text(), ShownReport(rpt::kCollections, "", "2024-03-31").Text());
}

// What earlier years earned is in retained earnings, so that all accounts add up to nothing.
TEST_F(ShownReports, PrepareTaxesOfOneYearByAccountAndByLine) {
    company.Invoice("Abel", "2022-05-01", {{"Sales", 100}});
    company.Invoice("Abel", "2023-05-01", {{"Sales", 30}});
    const ShownReport taxes(rpt::kIncomeTaxPreparation, "2023-01-01", "2023-12-31");
    EXPECT_EQ(taxes.Cell("Jan - Dec 2023", 3), "0.00");
    ToggleExpandMode(taxes.report);
    ProcessPendingMessages();
    EXPECT_EQ(taxes.Cell("Jan - Dec 2023", 3), "0.00");
}

// An invoice that is paid on several days is one sale.
TEST_F(ShownReports, PrepareTaxesOfWhatWasPaidInParts) {
    const auto invoice = company.Invoice("Cora", "2023-01-05", {{"Sales", 100}});
    company.Payment("Cora", "2023-01-20", 30, {{invoice, 30}});
    company.Payment("Cora", "2023-01-25", 70, {{invoice, 70}});
    ReportOf taxes(rpt::kIncomeTaxPreparation, "2023-01-01", "2023-12-31",
                   Showing(kColOriginalAmount, kCashBasis));
    EXPECT_THAT(taxes.Lines({kColAccount, kColOriginalAmount}), testing::Contains("Sales -100.00"));
}

// No line is posted to them: they are what earlier years earned.
TEST_F(ShownReports, KeepRetainedEarningsWhenTheyAreTheOnlyAccount) {
    company.Invoice("Abel", "2022-05-01", {{"Sales", 100}});
    company.Invoice("Abel", "2023-05-01", {{"Sales", 30}});
    const ShownReport balance(rpt::kBalanceSheet, "", "2023-12-31");
    Set(balance, [&](CReportProperties& settings) {
        CTCritEditWrapper filter = settings.GetTCritEdit();
        EdListCritSetOne(filter->critAccount, company.Account("Retained Earnings").GetRecNum());
        settings.SetTCritEdit(filter);
    });
    EXPECT_EQ(balance.Cell("Retained Earnings"), "100.00");
    EXPECT_EQ(balance.Cell("TOTAL LIABILITIES & EQUITY"), "100.00");
}

TEST_F(ShownReports, KeepLinesWithoutAnItemApartFromServices) {
    for (const char* date : {"2024-01-10", "2024-01-11"}) company.Invoice("Abel", date, {{"Sales", 70}});
    ReportOf lines(rpt::kCustomDetail, "2024-01-01", "2024-01-31", [](ReportDefTag& report) {
        report.bits.Set(RptBit::CustomizeOnOpen, false);
        report.rowAxisType = axis::kItemTypes;
    });
    EXPECT_EQ(lines.Lines({kColAccount}),
              (std::vector<std::string>{"Sales", "Sales", "Receivables", "Receivables"}));
}

}  // namespace
