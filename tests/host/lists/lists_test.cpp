#include "host/lists/taxlines.h"
#include "tests/support/companylists.h"

namespace {

using Lists = CompanyLists;

std::vector<std::string> Names(const EdListTag* list, std::int32_t view = 0,
                               EdListHideType hide = EdListHideType::All) {
    std::vector<std::string> names;
    EdListViewIter iter(list, view, hide);
    for (auto element = iter.First(); element.IsValid(); element = iter.Next())
        names.emplace_back(std::string_view(element.GetQualifiedName()));
    return names;
}

using Texts = std::vector<std::string>;

TEST_F(Lists, StandInOutlineOrderAndSurviveReopening) {
    const CAccnt sales = Account("Sales", AccntTypeType::Income);
    const CAccnt savings = Account("Savings", AccntTypeType::Bank);
    Account("Checking", AccntTypeType::Bank);
    Account("Reserve", AccntTypeType::Bank, savings);
    const Texts expected = {"Checking", "Savings", "Savings:Reserve", "Retained Earnings", "Sales"};
    EXPECT_EQ(Names(GetAccntListPtr()), expected);
    Reopen();
    EXPECT_EQ(Names(GetAccntListPtr()), expected);
    EXPECT_EQ(FindFirstAccnt(AccntTypeType::IncomeAndExpense), 5);
    EXPECT_EQ(FindFirstAccnt(AccntTypeType::OtherIncomeExpense), 0);
    EXPECT_EQ(Names(GetAccntListPtr(), 1), (Texts{"Checking", "Savings", "Savings:Reserve"}));
    EXPECT_EQ(Names(GetAccntListPtr(), 39), (Texts{"Retained Earnings", "Sales"}));
    EXPECT_EQ(CAccnt(sales.GetRecNum()).GetType(), AccntTypeType::Income);
}

TEST_F(Lists, HideWhatLiesBelowAnInactiveElement) {
    CAccnt savings = Account("Savings", AccntTypeType::Bank);
    const CAccnt reserve = Account("Reserve", AccntTypeType::Bank, savings);
    savings.SetHidden(true);
    ASSERT_TRUE(savings.WriteToDisk());
    EXPECT_TRUE(reserve.GetIsHidden());
    EXPECT_EQ(Names(GetAccntListPtr(), 0, EdListHideType::WithoutHidden), Texts{"Retained Earnings"});
    EXPECT_EQ(GetAccntListPtr()->GetTotUsed(), 3);
}

TEST_F(Lists, RefuseElementsThatWouldBreakTheList) {
    const CAccnt savings = Account("Savings", AccntTypeType::Bank);
    const CAccnt reserve = Account("Reserve", AccntTypeType::Bank, savings);
    const auto save = [](const char* name, AccntTypeType type, const CAccnt& parent) {
        CAccnt account(kNewElement);
        account.SetName(name);
        account.SetType(type);
        account.SetParent(parent);
        return account.WriteToDisk().Succeeded();
    };
    EXPECT_FALSE(save("", AccntTypeType::Bank, {}));
    EXPECT_FALSE(save("SAVINGS", AccntTypeType::Income, {}));
    EXPECT_FALSE(save("A:B", AccntTypeType::Bank, {}));
    EXPECT_FALSE(save("Rent", AccntTypeType::Expense, savings));  // another type than its parent
    EXPECT_TRUE(save("Savings", AccntTypeType::Bank, savings));   // the same name on another level

    CAccnt turned = savings;
    turned.SetParent(reserve);
    EXPECT_FALSE(turned.WriteToDisk());  // below itself
    CAccnt retyped = savings;
    retyped.SetType(AccntTypeType::Income);
    EXPECT_FALSE(retyped.WriteToDisk());  // its sub-accounts would stay bank accounts
    CAccnt deleted = savings;
    deleted.SetDeleted(true);
    EXPECT_FALSE(deleted.WriteToDisk());  // sub-accounts use it
    EXPECT_EQ(GetAccntListPtr()->GetTotUsed(), 4);
}

TEST_F(Lists, NeverGiveARecordNumberTwice) {
    CAccnt rent = Account("Rent", AccntTypeType::Expense);
    const CAccnt seen(rent.GetRecNum());
    rent.SetDeleted(true);
    ASSERT_TRUE(rent.WriteToDisk());
    EXPECT_TRUE(seen.IsNotValid());
    EXPECT_EQ(seen.GetName(), "Rent");
    Reopen();
    EXPECT_GT(Account("Rent", AccntTypeType::Expense).GetRecNum(), seen.GetRecNum());
}

TEST_F(Lists, KeepBothOfTwoChangesToOneElement) {
    const CItem made = Item("Lamp", ItemTypeType::InventoryPart);
    CItem first(made.GetRecNum()), second(made.GetRecNum());
    first.SetSalesPrice(BalCreate(0, 25, 0));
    ASSERT_TRUE(first.WriteToDisk());
    second.SetUnitCost(BalCreate(0, 15, 0));
    ASSERT_TRUE(second.WriteToDisk());
    Reopen();
    EXPECT_EQ(CItem(made.GetRecNum()).GetSalesPrice(), BalCreate(0, 25, 0));
    EXPECT_EQ(CItem(made.GetRecNum()).GetUnitCost(), BalCreate(0, 15, 0));
}

TEST_F(Lists, FindElementsByNameAndKind) {
    const CName kitchen = Name("Kitchen", NameTypeType::Customer, Name("Abel", NameTypeType::Customer));
    const CName other = Name("Kitchen", NameTypeType::Customer, Name("Baker", NameTypeType::Customer));
    Name("Vale", NameTypeType::Vendor);
    const auto find = [](const char* name, std::int32_t kind = 0) {
        return EdListStringToItem(GetNameListPtr(), name, kind).GetRecNum();
    };
    EXPECT_EQ(find("KITCHEN"), kitchen.GetRecNum());  // the first in list order
    EXPECT_EQ(find("baker:kitchen"), other.GetRecNum());
    EXPECT_NE(find("Vale", 2), 0);
    EXPECT_EQ(find("Vale", 1), 0);
    EXPECT_EQ(EdListGetUnqualifiedName("Baker:Kitchen"), "Kitchen");
    EXPECT_TRUE(other.IsDescendant(other.GetParent()));
    EXPECT_FALSE(other.IsDescendant(kitchen.GetParent()));
}

TEST_F(Lists, ForgetWhatAnUndoneTransactionWrote) {
    ASSERT_EQ(TransactionManager::BeginTransaction(), 0);
    Account("Rent", AccntTypeType::Expense);
    EXPECT_FALSE(TransactionManager::EndTransaction(false));
    EdListRefreshAllLists();
    EXPECT_TRUE(EdListStringToItem(GetAccntListPtr(), "Rent").IsNotValid());
    Account("Rent", AccntTypeType::Expense);
}

struct Listener : CNotify<CNotifyDataEdListElementForUI> {
    void Notify(const CNotifyDataEdListElementForUI* change) override {
        actions.push_back(change->action);
        names.emplace_back(std::string_view(change->before.GetName()));
    }
    std::vector<EdListAction> actions;
    Texts names;
};

TEST_F(Lists, TellWhatAnElementWasBefore) {
    CAccnt rent = Account("Rent", AccntTypeType::Expense);
    Listener listener;
    rent.SetName("Lease");
    ASSERT_TRUE(rent.WriteToDisk());
    rent.SetDeleted(true);
    ASSERT_TRUE(rent.WriteToDisk());
    EXPECT_EQ(listener.actions,
              (std::vector{EdListAction::Saved, EdListAction::Deleted, EdListAction::Gone}));
    EXPECT_EQ(listener.names, (Texts{"Rent", "Lease", "Lease"}));
}

TEST_F(Lists, MakeSpecialAccountsOnceAndFindThemAgain) {
    using enum SpecialAccountTypeType;
    EXPECT_TRUE(CAccnt::FindSpecial(SalesTaxPayable, SpecialAction::LookUp).IsNotValid());
    const CAccnt made = CAccnt::FindSpecial(SalesTaxPayable, SpecialAction::FindOrMake);
    EXPECT_EQ(made.GetType(), AccntTypeType::OtherCurrentLiability);
    Reopen();
    EXPECT_EQ(CAccnt::FindSpecial(SalesTaxPayable, SpecialAction::FindOrMake), made);
    EXPECT_EQ(GetTaxIDPtr()->GetTaxString(made.GetTaxLineID()), "Unassigned");
    EXPECT_EQ(GetTaxIDPtr()->GetTaxString(306), "Rent");
}

TEST(AccountGroups, HoldTheTypesThatStatementsExpect) {
    using enum AccntTypeType;
    EXPECT_TRUE(DoAccntTypesMatch(Income, AllIncome));
    EXPECT_TRUE(DoAccntTypesMatch(Income, EquityGroup));  // the year's result belongs to the equity
    EXPECT_FALSE(DoAccntTypesMatch(Income, Assets));
    EXPECT_FALSE(DoAccntTypesMatch(Equity, Liabilities));
    EXPECT_FALSE(DoAccntTypesMatch(Bank, AccntTypeType(28)));
}

}  // namespace
