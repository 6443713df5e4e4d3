// The test utility's transactions, as the books and the reports show them.
#include <gmock/gmock.h>

#include "host/foundation/settings.h"
#include "host/lists/eldictionary.h"
#include "host/shell/companyfile.h"
#include "host/shell/preferences.h"
#include "host/shell/reporttypes.h"
#include "tests/support/company.h"
#include "tests/support/shownreport.h"
#include "testsupport/paymentrow.h"
#include "testsupport/txneditunittestutil.h"

namespace {

using testing::HasSubstr;
using testing::Not;
using U = TxnEditUnitTestUtil;

class TestUtility : public testing::Test {
protected:
    ~TestUtility() override { delete U::Instance; }
    Company company;
};

DateType32 ClockToday() { return DateAndTimeToDate(GetWZRealSystemTime()); }

// "type, years back: type of account and cents of each line".
std::string Stored(const CTransDocument* document) {
    if (!document) return "null";
    DBMgr::Statement lines(R"(
        SELECT l.view, l.date / 10000, l.account_id, l.amount FROM line l
        WHERE l.trans_id = ? AND l.kind = 0 ORDER BY l.line_no)");
    lines.Bind(1, std::int64_t(document->GetNumber()));
    Util::TString text;
    while (lines.Step()) {
        if (text.IsEmpty()) text.Format("%d, %d:", lines.Int(0), ClockToday().GetYear() - lines.Int(1));
        const CAccnt account{std::int32_t(lines.Int(2))};
        text += account.IsValid() ? Util::FormatText(" %d=%d", account.GetType(), lines.Int(3)) : " none";
    }
    return text.c_str();
}

std::string NameOf(int name) { return CName(name).GetName().c_str(); }

// Account types: 0 bank, 1 receivable, 2 other asset, 5 payable, 6 card, 10 income, 12 expense, 15
// non-posting.
TEST_F(TestUtility, EveryKindIsSavedWithItsAmountsInACompanyWithoutAccounts) {
    const Util::TString path = GetUserFolder(UserFolder::Data) + "bare.wzw";
    ASSERT_TRUE(CompanyFile::Create(path, {.name = "Bare"}));
    ASSERT_TRUE(CompanyFile::Open(path, {}, false, OpenMode::Silent));
    const std::pair<std::string, const char*> kinds[] = {
        {Stored(U::GetSavedCInvoice(false)), "4, 1: 1=100 10=-100"},
        {Stored(U::GetSavedCReceivedPayment(false)), "7, 1: 2=200 1=-200"},
        {Stored(U::GetSavedCEstimate(false)), "24, 0: 15=100 15=-100"},
        {Stored(U::GetSavedCSalesOrder(false)), "27, 0: 15=100 15=-100"},
        {Stored(U::GetSavedCCreditMemo(false)), "6, 0: 1=-100 10=100"},
        {Stored(U::GetSavedCCashSale(false)), "5, 0: 2=100 10=-100"},
        {Stored(U::GetSavedCCombinedStmtCharges(false)), "25, 1: 1=100 10=-100"},
        {Stored(U::GetSavedCBill(false)), "9, 1: 5=-100 10=100"},
        {Stored(U::GetSavedCDeposit(false)), "2, 0: 0=100 10=-100"},
        {Stored(U::GetSavedCBillCheck(U::GetSavedCBill(false), false)), "14, 1: 0=-100 5=100"},
        {Stored(U::GetSavedCBillRef(false)), "12, 1: 5=100 10=-100"},
        {Stored(U::GetSavedCPurchaseOrder(false)), "17, 0: 15=-100 15=100"},
        {Stored(U::GetSavedCItemReceipt(false)), "19, 0: 5=-100 10=100"},
        {Stored(U::GetSavedCCreditCard(false)), "1, 1: 6=-44544 12=44444 10=100"},
        {Stored(U::GetSavedCCheck(false)), "3, 1: 0=-44544 10=100 12=44444"},
        {Stored(U::GetSavedCLiabilityCheck(false)), "21, 1: 0=-30030 none 12=30030"},
        {Stored(U::GetSavedCTransfer(false)), "26, 0: 0=-100 0=100"},
        {Stored(U::GetSavedCGeneralJournal(false)), "8, 1: 0=100 0=-100"},
        {Stored(U::GetSavedCInventoryTransfer(false)), "36, 1: 2=0 2=0 2=0 2=0 2=0"},
        {Stored(U::GetSavedCBeginBal(false)), "22, 0: 0=0"},
    };
    for (const auto& [stored, expected] : kinds) EXPECT_EQ(stored, expected);

    const std::string journal = ShownReport(rpt::kJournal, "2000-01-01", "2100-12-31").Text();
    for (const char* text : {"Final", "444.44", "300.30", "999", "boost test line 2", "BoostEmployee_"})
        EXPECT_THAT(journal, HasSubstr(text));
}

TEST_F(TestUtility, ThePaymentSettlesTheInvoiceAndLeavesADollarOfCredit) {
    ASSERT_TRUE(U::GetSavedCReceivedPayment(false));
    EXPECT_EQ(ShownReport(rpt::kCustomerBalanceSummary).Cell(NameOf(U::GetCustomerID()).c_str()), "-1.00");
    EXPECT_THAT(ShownReport(rpt::kOpenInvoices).Text(), Not(HasSubstr("Invoice")));
    EXPECT_FALSE(U::GetSavedCReceivedPayment(true));  // nothing is open any more
    EXPECT_THAT(Stored(U::CreateTestReceivedPayment(false).get()), "7, 0: 2=200 1=-200");
}

TEST_F(TestUtility, TheBillIsLongOverdueAndBringsItsTerms) {
    ASSERT_TRUE(U::GetSavedCBill(false));
    const std::string vendor = NameOf(U::GetVendorID());
    EXPECT_THAT(ShownReport(rpt::kPayablesAgingSummary).Text(),
                HasSubstr(vendor + " | 0.00 | 0.00 | 0.00 | 0.00 | 1.00 | 1.00"));
    EXPECT_THAT(ShownReport(rpt::kTermsListing).Text(), testing::ContainsRegex("20% 5 Net 31.*31.*20.*5"));
}

TEST_F(TestUtility, WithSeveralSitesAndUsersTheBillHasTheStandardSiteAndNoTerms) {
    company.Prefer({{"MultiSite", "1"}});
    const CSite standard = CSite::FindSpecial(SpecialSiteKind::Unspecified, SpecialAction::FindOrMake);
    const int site = standard.GetRecNum();
    ASSERT_TRUE(CompanyFile::Open(GetWZCurDataFSSpec(), {}, true, OpenMode::Silent));
    ASSERT_TRUE(U::GetSavedCBill(false));
    DBMgr::Statement line("SELECT site_id FROM line WHERE item_id > 0");
    ASSERT_TRUE(line.Step());
    EXPECT_EQ(line.Int(0), site);
    EXPECT_THAT(ShownReport(rpt::kTermsListing).Text(), Not(HasSubstr("20% 5 Net 31")));
}

TEST_F(TestUtility, ARowThatAnotherUserHoldsIsNotPaid) {
    constexpr int kTransactionFeature = 48;
    company.Invoice("Abel", "2024-01-10", {{"Sales", 30}});
    ASSERT_TRUE(CompanyFile::Open(GetWZCurDataFSSpec(), {}, true, OpenMode::Silent));
    CReceivedPayment& payment = *U::GetCReceivedPayment(false);
    ASSERT_EQ(payment.SetName(company.Name("Abel", NameTypeType::Customer)), 0);
    CInvoiceTxItem& row = *payment.InvoiceRows().at(0);
    CFeatureLock other;
    Util::TString holder;
    ASSERT_TRUE(other.AcquireLock(kTransactionFeature, std::int32_t(row.transactionId), holder));
    EXPECT_EQ(SetPaymentRowSelected(row, true), paymentrow::kLocked);
    EXPECT_TRUE(!row.selected && payment.GetAmount().IsZero());
    other.Unlock();
    EXPECT_EQ(SetPaymentRowSelected(row, true), S_OK);
}

TEST_F(TestUtility, DocumentsAreKeptUntilAFreshOneIsAskedFor) {
    EXPECT_EQ(U::GetCBillCreditCard(false), U::GetCBillCreditCard(false));
    const CInvoice* first = U::GetSavedCInvoice(false);
    EXPECT_EQ(U::GetSavedCInvoice(false), first);
    const CInvoice* second = U::GetSavedCInvoice(true);
    EXPECT_EQ(second->GetNumber(), first->GetNumber() + 1);
    EXPECT_TRUE(U::GetCInvoice(false)->GetName().IsValid());
    EXPECT_FALSE(U::GetCInvoice(true)->GetName().IsValid());
    EXPECT_EQ(U::GetEmployeeID(), U::GetEmployeeID());
}

TEST_F(TestUtility, ACustomerThatInvoicesNoLongerTakeIsReplaced) {
    CName former(U::GetCustomerID());
    ASSERT_TRUE(former.SetType(NameTypeType::OtherName) && former.WriteToDisk());
    const CName customer(U::GetCustomerID());
    EXPECT_TRUE(customer.IsValid() && customer.GetType() == NameTypeType::Customer);
}

TEST_F(TestUtility, WhatIsMissingGivesNoDocument) {
    const int customer = U::GetCustomerID(), item = U::GetItemID(AccntTypeType::Income);
    EXPECT_FALSE(U::CreateTestInvoice(U::kNone, item));
    EXPECT_FALSE(U::CreateTestEstimate(customer, U::kNone));
    EXPECT_FALSE(U::CreateTestBill(customer, item, "Net"));
    EXPECT_FALSE(U::CreateTestCheck(U::GetVendorID(), nullptr));
    CompanyFile::Close(OpenMode::Silent);
    EXPECT_FALSE(U::GetSavedCCheck(false));
    EXPECT_EQ(U::CreateTestAccount(AccntTypeType::Bank), U::kNone);
}

TEST_F(TestUtility, OrdersTakeTheirAmountsAndBecomeInvoices) {
    const int customer = U::GetCustomerID(), item = U::GetItemID(AccntTypeType::Income);
    const std::vector<BalType> amounts = {-2_usd, -3_usd};
    EXPECT_EQ(Stored(U::CreateTestSalesOrder(customer, item, 2, amounts).get()),
              "27, 0: 15=500 15=-200 15=-300");
    EXPECT_EQ(Stored(U::CreateTestSalesOrder(customer, item, 1, amounts).get()), "27, 0: 15=100 15=-100");
    EXPECT_EQ(Stored(U::CreateTestSalesOrder(customer, item, 0, {}).get()), "27, 0: 15=0");

    std::unique_ptr<CEstimate> estimate;
    CInvoice* invoice = U::GetEstimateLinkedInvoice(estimate);
    ASSERT_TRUE(invoice && invoice->Save() >= 0);
    EXPECT_EQ(invoice->EstimateToLink(), estimate->GetNumber());
    EXPECT_EQ(Stored(invoice), "4, 0: 1=100 10=-100");
    std::unique_ptr<CSalesOrder> order;
    invoice = U::GetSalesOrderLinkedInvoice(order);
    ASSERT_TRUE(invoice && invoice->Save() >= 0);
    EXPECT_EQ(Stored(invoice), "4, 0: 1=-200 10=100 10=100");
}

TEST_F(TestUtility, EntriesMadeInQuickSuccessionAreAllNew) {
    std::set<int> accounts;
    for (int i = 0; i < 200; ++i) accounts.insert(U::CreateTestAccount(AccntTypeType::Bank));
    EXPECT_EQ(accounts.size(), 200u);
    EXPECT_FALSE(accounts.contains(U::kNone));

    const int income = U::CreateTestAccount(AccntTypeType::Income);
    const CItem parent(U::CreateInventoryPart(income, "Pot", CItem(), false));
    const CItem child(U::CreateInventoryPart(income, "Lid", parent, true));
    EXPECT_TRUE(child.GetParent() == parent && child.GetIsHidden() && !parent.GetIsHidden());
}

TEST_F(TestUtility, SalesTaxAndCustomFieldsAreSetUp) {
    U::EnableSalexTaxItem();
    EXPECT_TRUE(PrefsTag::Current().IsSalesTaxEnabled());
    U::DisableSalexTaxItem();
    EXPECT_FALSE(PrefsTag::Current().IsSalesTaxEnabled());
    EXPECT_EQ(PrefsTag::Current().GetDefaultTaxItem().GetName(), "BoostSalesItem");

    EXPECT_FALSE(U::CreateCustomFiled(-1) || U::CreateCustomFiled(30));
    EXPECT_TRUE(U::CreateCustomFiled(0) && U::CreateCustomFiled(29));
    EXPECT_EQ(CCustomFieldDefs::CustomDictIndexInUse(29), 29);
}

TEST_F(TestUtility, TickedRowsTakeWhatThePaymentHasLeft) {
    for (const int amount : {30, 50, 10}) company.Invoice("Abel", "2024-01-10", {{"Sales", amount}});
    CReceivedPayment& payment = *U::GetCReceivedPayment(false);
    ASSERT_EQ(payment.SetName(company.Name("Abel", NameTypeType::Customer)), 0);
    const auto& rows = payment.InvoiceRows();
    const auto tick = [&](int row, bool on) { return U::MakePaymentRowBinder(*rows[row])->Set(on, {}); };

    // Without an amount of its own the payment follows its rows.
    EXPECT_EQ(tick(1, true), S_OK);
    EXPECT_EQ(payment.GetAmount(), 50_usd);
    EXPECT_EQ(tick(1, false), S_OK);
    EXPECT_TRUE(payment.GetAmount().IsZero() && !rows[1]->lock);

    ASSERT_EQ(payment.SetAmount(45_usd), 0);
    EXPECT_EQ(tick(0, true), S_OK);
    EXPECT_EQ(tick(1, true), S_OK);
    EXPECT_EQ(rows[1]->payment, 15_usd);
    EXPECT_EQ(tick(2, true), paymentrow::kNothingAvailable);
    EXPECT_EQ(ApplyPaymentToRow(*rows[2], 11_usd), paymentrow::kMoreThanDue);
    EXPECT_EQ(tick(0, false), S_OK);
    ASSERT_TRUE(DeleteTransaction(rows[2]->transactionId));
    EXPECT_EQ(tick(2, true), paymentrow::kDeleted);
    rows[2]->secondAdjustment = rows[2]->amountDue;
    EXPECT_EQ(tick(2, true), paymentrow::kNothingDue);
    EXPECT_FALSE(rows[2]->selected);
}

}  // namespace
