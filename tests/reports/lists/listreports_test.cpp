#include <gtest/gtest.h>

#include "engine/manager/generation.h"
#include "engine/report/regeneration.h"
#include "host/journal/internal/connection.h"
#include "host/shell/companyfile.h"
#include "host/shell/reporttypes.h"
#include "host/shell/users.h"
#include "reports/lists/lrptmgr.h"
#include "tests/support/company.h"
#include "tests/support/shownreport.h"
#include "ui/window/viewinput.h"

namespace {

ListReportDefTag* ListOf(const ShownReport& open) { return static_cast<ListReportDefTag*>(open.report); }

void Write(CAbstractEdListElement element, int subtype, ComponentType component, int field, DictValue value) {
    const CElDictionary* dictionary = GetElDictionary(GetDictID(element.GetListType(), subtype));
    ASSERT_TRUE(dictionary->SetField(element, component, field, value));
    ASSERT_TRUE(element.WriteToDisk());
}

void Customer(Company& company, const char* name, const char* phone) {
    DictValue value;
    value.text = phone;
    Write(company.Name(name, NameTypeType::Customer), 1, ComponentType::Own, 12, value);
}

TEST(ListReports, PhoneListShowsActiveCustomersSortsAndFollowsTheList) {
    Company company;
    Customer(company, "Abel", "555-9");
    Customer(company, "Baker", "555-1");
    CName gone = company.Name("Cole", NameTypeType::Customer);
    gone.SetHidden(true);
    ASSERT_TRUE(gone.WriteToDisk());
    company.Name("Vendor", NameTypeType::Vendor);

    ShownReport phones(rpt::kCustomerPhoneList);
    EXPECT_EQ(phones.Titles(), "Customer | Phone");
    EXPECT_EQ(phones.Text(), " | Abel | 555-9\n | Baker | 555-1\n");
    const std::vector<PickItem> choices = BuildEdListReportSortingPickList(ListOf(phones))->items;
    ASSERT_EQ(choices.size(), 3u);
    EXPECT_EQ(choices[0].text + "," + choices[1].text + "," + choices[2].text, "Default,Customer,Phone");

    phones.Change([&](ReportDefTag&) { SetListSortBy(ListOf(phones), choices[2].id, false); });
    EXPECT_EQ(phones.Text(), " | Baker | 555-1\n | Abel | 555-9\n");

    Customer(company, "Dunn", "555-5");
    EXPECT_TRUE(phones.report->bits.Has(RptBit::RegenPending));
    ASSERT_TRUE(RptReGen(phones.report));
    EXPECT_EQ(phones.Text(), " | Baker | 555-1\n | Dunn | 555-5\n | Abel | 555-9\n");
}

TEST(ListReports, NumbersOfDaysSortByTheirValue) {
    constexpr int kNetDue = 5;
    const Company company;
    for (const char* days : {"119", "28", "7"}) {
        TListElement<EdListTypeType::Terms> terms(kNewElement);
        terms.SetName(Util::TString("In ") + days);
        DictValue value;
        value.text = days;
        Write(terms, 0, ComponentType::Own, kNetDue, value);
    }
    ShownReport listing(rpt::kTermsListing);
    const PickListPtr orders = BuildEdListReportSortingPickList(ListOf(listing));
    for (const PickItem& order : orders->items)
        if (order.text == "Net Due")
            listing.Change([&](ReportDefTag&) { SetListSortBy(ListOf(listing), order.id, false); });
    const std::string text = listing.Text();
    EXPECT_LT(text.find("In 7 "), text.find("In 28 ")) << text;
    EXPECT_LT(text.find("In 28 "), text.find("In 119 ")) << text;
}

// Nobody is told of it: whoever prints or exports looks once more.
TEST(ListReports, AreOutOfDateWhenAnotherUserHasChangedWhatTheyShow) {
    Company company;
    company.Part("Hose", 8, 14);
    ShownReport prices(rpt::kItemPriceList);
    EXPECT_FALSE(RptIsOutOfDate(prices.report));
    DBMgr::Connection colleague;
    ASSERT_EQ(colleague.Open(GetWZCurDataFSSpec(), SQLITE_OPEN_READWRITE), SQLITE_OK);
    ASSERT_EQ(colleague.Execute("UPDATE item SET sales_price = 5000000"), SQLITE_OK);
    EXPECT_TRUE(RptIsOutOfDate(prices.report));
    ASSERT_TRUE(RptReGen(prices.report));
    EXPECT_NE(prices.Text().find("50.00"), std::string::npos) << prices.Text();

    // Balances come from the journal, not from the list.
    company.Invoice("Abel", "2024-01-10", {{"Sales", 100}});
    ShownReport accounts(rpt::kAccountListing);
    EXPECT_FALSE(RptIsOutOfDate(accounts.report));
    ASSERT_EQ(colleague.Execute("UPDATE line SET amount = 7 * amount; UPDATE trans SET to_print = 1"),
              SQLITE_OK);
    EXPECT_TRUE(RptIsOutOfDate(accounts.report));
    ASSERT_TRUE(RptReGen(accounts.report));
    EXPECT_NE(accounts.Text().find("700.00"), std::string::npos) << accounts.Text();
}

TEST(ListReports, ShowTheBalancesOfAPastDay) {
    const Today today("2024-03-15");
    Company company;
    company.Prefer({{"Inventory", "1"}});
    company.Part("Lamp", 10, 30);
    company.Bill("Mill", "2024-01-10", {{.what = "Lamp", .amount = 100, .quantity = 10_pcs}});
    company.Invoice("Abel", "2024-01-20", {{"Lamp", 4_pcs}});
    company.Payment("Abel", "2024-02-10", 50);
    company.Invoice("Abel", "2024-02-20", {{"Lamp", 1_pcs}});
    struct Case {
        StandardReportType list;
        const char *now, *then;
    };
    for (const Case& shown : {Case{rpt::kAccountListing, "Receivables | Accounts Receivable | 100.00",
                                   "Receivables | Accounts Receivable | 120.00"},
                              Case{rpt::kCustomerContactList, "| 100.00", "| 120.00"},
                              Case{rpt::kPhysicalInventoryWorksheet, "| 5 |", "| 6 |"}}) {
        ShownReport list(shown.list);
        EXPECT_THAT(list.Text(), testing::HasSubstr(shown.now));
        list.Change([](ReportDefTag& report) {
            report.dateCrit = {kCustomRange, {}, {}, Day("2024-01-31")};
        });
        EXPECT_THAT(list.Text(), testing::HasSubstr(shown.then));
    }
}

// Left open over the end of a month.
TEST(ListReports, NameTheMonthWhoseHiresTheyShow) {
    Company company;
    company.Describe(company.Name("Ann", NameTypeType::Employee), {{"Hire Date", "2024-03-01"}});
    const Today today("2024-02-29");
    ShownReport hires(rpt::kNewHireList);
    SetSystemDate(Day("2024-03-02"));
    hires.Change([](ReportDefTag&) {});
    EXPECT_THAT(hires.Text(), testing::HasSubstr("Ann"));
    EXPECT_EQ(hires.report->format.defaultSubtitle, "March 2024");
}

TEST(ListReports, HideWhatMemorizedTransactionsPayFromHiddenAccounts) {
    Company company;
    company.Account("Checking", AccntTypeType::Bank);
    company.Account("Receivables", AccntTypeType::Receivable);
    DBMgr::Connection books;
    ASSERT_EQ(books.Open(GetWZCurDataFSSpec(), SQLITE_OPEN_READWRITE), SQLITE_OK);
    ASSERT_EQ(books.Execute(
                  "INSERT INTO mem_transaction (name, account_id, amount) "
                  "SELECT 'From ' || name, id, 7700 FROM account WHERE name IN ('Checking', 'Receivables');"
                  "INSERT INTO role (id, name) VALUES (70, 'Sales');"
                  "INSERT INTO role_right (role_id, area, level) VALUES (70, 0, 3), (70, 1, 3), (70, 6, 3);"
                  "INSERT INTO app_user (id, name, role_id) VALUES (70, 'Sam', 70)"),
              SQLITE_OK);
    company.Reopen();
    ASSERT_TRUE(LogOn("Sam"));
    const std::string text = ShownReport(rpt::kMemorizedTransactionListing).Text();
    EXPECT_NE(text.find("Receivables | 77.00"), std::string::npos) << text;
    EXPECT_EQ(text.find("77.00"), text.rfind("77.00")) << text;
}

TEST(ListReports, NegativeListingShowsOnlyWhatIsBelowZeroAndFollowsTheBooks) {
    Company company;
    company.Part("Bolt", 1, 2);
    company.Part("Nut", 1, 2);
    company.Bill("Supplier", "2024-03-01", {{"Nut", 5_pcs}});
    company.Invoice("Abel", "2024-03-02", {{"Bolt", 2_pcs}});
    ShownReport negative(rpt::kNegativeInventoryListing);
    EXPECT_EQ(negative.Text(), " | Bolt |  | Inventory Part | -2\n");

    company.Invoice("Abel", "2024-03-03", {{"Nut", 9_pcs}});
    EXPECT_TRUE(negative.report->bits.Has(RptBit::RegenPending));
    ASSERT_TRUE(RptReGen(negative.report));
    EXPECT_EQ(negative.Text(), " | Nut |  | Inventory Part | -4\n | Bolt |  | Inventory Part | -2\n");
}

// A transfer moves no money: only the whole stock has a value.
TEST(ListReports, NegativeListingOfASiteOpensTheWholeStock) {
    Company company;
    company.Prefer({{"MultiSite", "1"}});
    company.Part("Bolt", 4, 9);
    company.Bill("Supplier", "2024-03-01", {{"Bolt", 100_pcs}}, {.site = "Warehouse"});
    company.MoveStock("Warehouse", "Shop", "2024-03-05", {{"Bolt", 60_pcs}});
    company.Invoice("Abel", "2024-03-09", {{"Bolt", 70_pcs}}, {.site = "Shop"});
    ShownReport negative(rpt::kNegativeInventoryListing);
    negative.Change([](ReportDefTag& report) {
        constexpr int kSite = 54;
        EdListCritTag shop(EdListTypeType::Sites, 0);
        EdListCritSetOne(shop, EdListStringToItem(GetSiteListPtr(), "Shop").GetRecNum());
        static_cast<ListReportDefTag&>(report).pMemFilterBag->Add(
            std::make_unique<CEdListMemorizableFilter>(ComponentType::Own, kSite, shop.listType, 0, shop));
    });
    EXPECT_EQ(negative.Text(), " | Bolt |  | Inventory Part | -10\n");
    RepViewKiroZoomCurrentCell(negative.view());
    const ShownReport behind(WindowData<ReportDefTag>(WMFrontWindow()));
    EXPECT_THAT(behind.Text(), testing::HasSubstr("TOTAL |  |  |  |  |  |  | 30 |  | 120.00"));
}

TEST(ListReports, FiltersOnAmountsLeaveOutWhatHasNone) {
    Company company;
    company.Part("Bolt", 1, 2);
    company.Service("Installation", 50, "Services");
    ShownReport items(rpt::kItemListing);
    items.Change([](ReportDefTag& report) {
        constexpr int kQuantityOnHand = 8;
        static_cast<ListReportDefTag&>(report).pMemFilterBag->Add(std::make_unique<CBalTypeMemorizableFilter>(
            ComponentType::Own, kQuantityOnHand, 5_usd, FilterMode::AtMost));
    });
    EXPECT_EQ(items.Text().find("Installation"), std::string::npos) << items.Text();
    EXPECT_NE(items.Text().find("Bolt"), std::string::npos);
}

// A trade price is a tenth less: of whole cents in whole cents.
TEST(ListReports, PricesAreSaidWithAllTheirDecimals) {
    Company company;
    company.Part("Screw", 0.0075, 0.015);
    company.Part("Vise", 20, 49.99);
    company.Sql("INSERT INTO price_level (name, percent) VALUES ('Trade', -1000000)");
    company.Reopen();
    ShownReport prices(rpt::kItemPriceList);
    prices.Change([](ReportDefTag& report) {
        const std::size_t last = report.hTransDict->columns.size() - 1;
        MarkColumnAsVisible(TxDictColTag(int(last)), report.hTransDict.get());
    });
    EXPECT_EQ(prices.Titles(), "Item | Description | Preferred Vendor | Price | Trade");
    EXPECT_EQ(prices.Text(), " | Screw |  |  | 0.015 | 0.0135\n | Vise |  |  | 49.99 | 44.99\n");
}

TEST(ListReports, LongAddressesAreCompleteAndBeginBesideTheName) {
    Company company;
    const CName abel = company.Name("Abel", NameTypeType::Customer);
    const TString street(std::string(41, 'w'));
    DBMgr::Statement write(
        "INSERT INTO address (name_id, street1, street2, city, state, zip) VALUES (?1, ?2, ?2, ?2, 'OR', "
        "'97401')");
    write.BindId(1, abel.GetRecNum());
    write.Bind(2, street);
    ASSERT_EQ(write.Run(), 1);
    company.Reopen();
    const ShownReport contacts(rpt::kCustomerContactList);
    EXPECT_NE(contacts.Text().find("OR 97401"), std::string::npos) << contacts.Text();
    TransFillTAG request = RptLineRequest(contacts.view(), 0);
    const auto line = RptFetchLine(contacts.view(), request, nullptr);
    for (const ColEntry& column : contacts.view()->cols) {
        const CellText cell = TransCellText(contacts.view(), line->GetCell(int(column.colID)), 0);
        EXPECT_EQ(cell.format & (DT_BOTTOM | DT_VCENTER | DT_CENTER), 0u);
    }
    EXPECT_GT(contacts.view()->linesPerRow, 1);
}

TEST(ListReports, ColumnsOfFeaturesThatAreOffLeaveNoGap) {
    Company company;
    EXPECT_EQ(ShownReport(rpt::kAccountListing).Titles(),
              "Account | Type | Balance Total | Description | Tax Line");
}

}  // namespace
