#include "app/samplecompany.h"

#include <gtest/gtest.h>

#include "host/foundation/settings.h"
#include "host/shell/companyfile.h"
#include "tests/support/company.h"
#include "tests/support/shownreport.h"
#include "tests/support/smallbooks.h"

namespace {

CAccnt Account(const char* name) { return CAccnt(EdListStringToItem(GetAccntListPtr(), name)); }

TEST(SampleCompany, HasSalesInThisMonthButNothingAfterToday) {
    StartEngineOnce();
    for (const char* day : {"2025-01-01", "2024-02-29", "2026-12-31"}) {
        const Today today(day);
        const Util::TString path = GetUserFolder(UserFolder::Data) + day + ".wzw";
        ASSERT_EQ(CreateSampleCompany(path).Text(), "") << day;
        EXPECT_FALSE(CreateSampleCompany(path).Succeeded());  // never written over
        ASSERT_TRUE(CompanyFile::Open(path, {}, false, OpenMode::Silent).Succeeded());
        EXPECT_TRUE(CompanyFile::IsSample());
        EXPECT_EQ(CMemRpt(GetMemorizedGroupRecNum("Month End")).GetChildren().size(), 3u);
        DBMgr::Statement last("SELECT max(date), max(date) FILTER (WHERE view = ?) FROM trans");
        last.Bind(1, std::int64_t(TViewType::Invoice));
        ASSERT_TRUE(last.Step());
        EXPECT_LE(last.Date(0), Day(day));
        EXPECT_EQ(DateToMonth(last.Date(1)), DateToMonth(Day(day)));
    }
}

TEST(CompanyBuilder, WritesTheBooksOfASmallShop) {
    const Today today("2024-03-15");
    const Util::TString path = GetUserFolder(UserFolder::Data) + "small.wzw";
    ASSERT_EQ(CreateSmallBooks(path).Text(), "");
    ASSERT_TRUE(CompanyFile::Open(path, {}, false, OpenMode::Silent).Succeeded());
    const std::pair<const char*, BalType> balances[] = {
        {"Checking", 19295_usd},        {"Accounts Receivable", 4500_usd},      {"Inventory Asset", 1125_usd},
        {"Accounts Payable", -600_usd}, {"Opening Balance Equity", -10000_usd}, {"Sales", -5625_usd},
        {"Services", -30000_usd},       {"Cost of Goods Sold", 3375_usd},       {"Rent", 18000_usd},
        {"Interest Earned", -70_usd}};
    BalType sum = 0_usd;
    for (const auto& [name, balance] : balances) {
        EXPECT_EQ(Account(name).GetEndingBalHome(), balance) << name;
        sum = sum + balance;
    }
    EXPECT_EQ(sum, 0_usd);
}

TEST(CompanyBuilder, WritesDocumentsInALine) {
    Company company;
    company.Invoice("Abel", "2024-01-10", {{"Sales", 1000_usd}, {"Consulting", 50.50_usd}});
    company.Payment("Abel", "2024-02-01", 400);
    company.CreditMemo("Abel", "2024-02-02", {{"Sales", 100}});
    const std::uint32_t bill = company.Bill("Northside", "2024-01-11", {{"Supplies", 300}});
    company.PayBill("Northside", "2024-02-11", {{bill, 300}});
    company.CardCharge("Northside", "2024-02-12", {{"Supplies", 20}});
    company.Transfer("Checking", "Savings", "2024-02-13", 60);
    company.Journal("2024-02-14", {{"Checking", 5}, {"Interest", -5}});
    const std::pair<const char*, std::int64_t> balances[] = {
        {"Receivables", 55050}, {"Sales", -90000},   {"Consulting", -5050}, {"Checking", 4500},
        {"Payables", 0},        {"Supplies", 32000}, {"Card", -2000},       {"Savings", 6000}};
    for (const auto& [name, balance] : balances) EXPECT_EQ(company.Balance(name), balance) << name;
    EXPECT_THROW(company.Journal("2024-02-14", {{"Checking", 5}}), std::runtime_error);
}

}  // namespace
