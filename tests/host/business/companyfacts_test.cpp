/*
 * Checks what a company keeps about itself: closing dates, the cash flow section and 1099 category
 * of its accounts, and the dates allowed for 1099 reports. An account's cash flow section follows
 * from its type unless a stored choice overrides it, and the tests set one source against the
 * other. The managers are reached through GetManager, and the section list is read again after
 * accounts or stored rows have changed.
 */
#include "host/business/accountgroups.h"
#include "host/business/closingdate.h"
#include "tests/support/companylists.h"

namespace {

class CompanyFacts : public CompanyLists {
protected:
    void SetUp() override {
        RegisterListTables();
        RegisterCompanyFacts();
        CompanyLists::SetUp();
    }
};

// Four calls leave three entries: the second one with 12/31/2023 adds nothing, even though another
// user makes it.
TEST_F(CompanyFacts, KeepEveryClosingDate) {
    const DateType32 first = CreateDate(31, 12, 2022), second = CreateDate(31, 12, 2023);
    EXPECT_TRUE(GetClosingDateState().current.IsZero());
    ASSERT_TRUE(SetClosingDate(first, "Ann"));
    ASSERT_TRUE(SetClosingDate(second, "Ann"));
    ASSERT_TRUE(SetClosingDate(second, "Ben"));  // no change
    EXPECT_EQ(GetClosingDateState().current, second);
    EXPECT_EQ(GetClosingDateState().previous, first);
    // An empty date lifts the closing date. It is recorded as an entry of its own with an empty
    // text, and the date in force until then becomes the previous one.
    ASSERT_TRUE(SetClosingDate({}, "Ben"));
    EXPECT_TRUE(GetClosingDateState().current.IsZero());
    EXPECT_EQ(GetClosingDateState().previous, second);
    const ClosingDateHistoryList history = ClosingDateHistory::Read();
    ASSERT_EQ(history.size(), 3u);
    EXPECT_EQ(history[1].GetClosingDate(), "12/31/2023");
    EXPECT_EQ(history[2].GetClosingDate(), "");
    EXPECT_EQ(history[2].GetModUser(), "Ben");
}

TEST_F(CompanyFacts, PutAccountsIntoCashFlowSections) {
    const CAccnt truck = Account("Truck", AccntTypeType::FixedAsset);
    const CAccnt loan = Account("Loan", AccntTypeType::LongTermLiability);
    const CAccnt checking = Account("Checking", AccntTypeType::Bank);
    TCashFlowManagerType& manager = TCashFlowManagerType::GetManager();
    ASSERT_TRUE(manager.m_ReadSectionList());
    EXPECT_EQ(manager.m_GetSection(CashFlowSection::Investing), std::vector{truck.GetRecNum()});
    EXPECT_EQ(manager.m_GetSectionIDByAccnt(checking), CashFlowSection::None);

    // This moves the truck: it leaves Investing, where its type had put it, and the choice has to
    // survive being written and read again.
    manager.m_AddAccountToSection(CashFlowSection::Financing, truck.GetRecNum());
    ASSERT_TRUE(manager.m_WriteSectionList());
    const CAccnt van = Account("Van", AccntTypeType::FixedAsset);  // by the rule, at once
    ASSERT_TRUE(manager.m_ReadSectionList());
    EXPECT_EQ(manager.m_GetSection(CashFlowSection::Investing), std::vector{van.GetRecNum()});
    EXPECT_EQ(manager.m_GetSectionIDByAccnt(truck), CashFlowSection::Financing);
    EXPECT_EQ(manager.m_GetSectionIDByAccnt(loan), CashFlowSection::Financing);
}

// Else the sections would not add up to the change in cash.
TEST_F(CompanyFacts, KeepNetIncomeAndCashOutOfCashFlowSections) {
    const CAccnt truck = Account("Truck", AccntTypeType::FixedAsset);
    // Written straight to the table, past the manager, so the reading itself has to drop the
    // expense and the bank account. The truck is stored with 0 and still falls under Investing, as
    // its type says.
    DBMgr::Statement assign("INSERT INTO cash_flow_account VALUES (?, ?)");
    for (const auto& [account, section] : {std::pair(Account("Depreciation", AccntTypeType::Expense), 1),
                                           {Account("Bank", AccntTypeType::Bank), 2},
                                           {truck, 0}}) {
        assign.Bind(1, std::int64_t{account.GetRecNum()});
        assign.Bind(2, std::int64_t{section});
        ASSERT_EQ(assign.Run(), 1);
    }
    TCashFlowManagerType& manager = TCashFlowManagerType::GetManager();
    ASSERT_TRUE(manager.m_ReadSectionList());
    EXPECT_TRUE(manager.m_GetSection(CashFlowSection::Operating).empty());
    EXPECT_EQ(manager.m_GetSection(CashFlowSection::Investing), std::vector{truck.GetRecNum()});
}

TEST_F(CompanyFacts, GiveAnAccountOne1099Category) {
    const std::int32_t rent = Account("Rent", AccntTypeType::Expense).GetRecNum();
    T1099ManagerType& manager = T1099ManagerType::GetManager();
    ASSERT_EQ(manager.m_GetNumCategories(), 13);
    T1099CategoryTag category;
    // The same account is saved in category 0 and then in 11, and the second save has to take it
    // away from the first.
    for (std::int32_t index : {0, 11}) {
        ASSERT_TRUE(manager.m_GetCategory(index, category));
        category.accounts = {rent};
        ASSERT_TRUE(manager.m_SaveCategory(index, category));
    }
    EXPECT_TRUE(manager.m_GetAccounts(0).empty());
    EXPECT_EQ(manager.m_GetAccounts(11), std::vector{rent});
    EXPECT_EQ(manager.m_GetAccounts(32001), std::vector{rent});
    EXPECT_EQ(manager.m_GetAccounts(32000).size(), 1u);  // Retained Earnings
}

// The check also corrects the range it is given, and returns false when it had to, so the
// corrected range passes at the second call. A beginning of 7/1/2019 becomes 1/1/2020, while the
// end stays as it was.
TEST(Range1099, BeginsIn2020) {
    DateCritTag range{13, 0, CreateDate(1, 7, 2019), CreateDate(30, 6, 2021)};
    EXPECT_FALSE(CheckDateRangeValid(range, Form1099TypeTag::MISC));
    EXPECT_EQ(range, (DateCritTag{13, 0, CreateDate(1, 1, 2020), CreateDate(30, 6, 2021)}));
    EXPECT_TRUE(CheckDateRangeValid(range, Form1099TypeTag::MISC));
    // A range wholly before 2020 cannot keep its end, which would then lie before the earliest
    // beginning, so the end moves to the last day of 2020.
    range = {13, 0, CreateDate(1, 1, 2019), CreateDate(31, 12, 2019)};
    EXPECT_FALSE(CheckDateRangeValid(range, Form1099TypeTag::NEC));
    EXPECT_EQ(range.to, CreateDate(31, 12, 2020));
    range.to = CreateDate(31, 12, 2019);  // typed after the other one
    EXPECT_FALSE(CheckDateRangeValid(range, Form1099TypeTag::MISC));
    EXPECT_EQ(range.to, CreateDate(31, 12, 2020));
}

}  // namespace
