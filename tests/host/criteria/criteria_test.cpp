/*
 * Checks how a filter set by the user turns into a test of single lines. A list selection is a
 * code, one record or a set, and is matched by record number. EditToCrit settles relative dates,
 * and TCritConditions then gives the conditions a line has to meet. Further tests join filters,
 * store selections and ask which lists a filter depends on. The fixture has a parent with a child
 * among both accounts and names, since selecting a parent can bring its child along.
 */
#include "host/criteria/txcrit.h"
#include "tests/support/companylists.h"

namespace {

class Criteria : public CompanyLists {
protected:
    void SetUp() override {
        CompanyLists::SetUp();
        savings = Account("Savings", AccntTypeType::Bank);
        reserve = Account("Reserve", AccntTypeType::Bank, savings);
        sales = Account("Sales", AccntTypeType::Income);
        rent = Account("Rent", AccntTypeType::Expense);
        abel = Name("Abel", NameTypeType::Customer);
        kitchen = Name("Kitchen", NameTypeType::Customer, abel);
        vale = Name("Vale", NameTypeType::Vendor);
    }
    // The system date set by one test must not reach the next.
    void TearDown() override {
        SetSystemDate({});
        CompanyLists::TearDown();
    }
    CAccnt savings, reserve, sales, rent;
    CName abel, kitchen, vale;
};

EdListCritTag Accounts(std::uint32_t code) {
    EdListCritTag crit(EdListTypeType::Accnts);
    crit.sel = code;
    return crit;
}

EdListCritTag Set(std::vector<std::int32_t> records) {
    EdListCritTag crit = Accounts(1);
    crit.list = EdListSelHandle(std::move(records));
    return crit;
}

TEST_F(Criteria, SelectElementsGroupsAndSets) {
    EdListCritTag one(EdListTypeType::Accnts);
    EdListCritSetOne(one, savings.GetRecNum());
    const auto passes = [](const EdListCritTag& crit, const CAccnt& account) {
        return DoesELCritMatch(crit, account.GetRecNum());
    };
    // A single record shares one number with the group codes, moved up by 39: record 5 would be
    // stored as 44.
    EXPECT_EQ(one.sel, 39u + std::uint32_t(savings.GetRecNum()));
    EXPECT_TRUE(passes(one, savings) && passes(one, reserve) && !passes(one, sales) &&
                !passes(one, CAccnt()));
    // Without this flag, savings brings its child reserve along. A set does not, as the next check
    // shows: there the child has to be picked itself.
    one.flags.thisOnly = true;
    EXPECT_TRUE(passes(one, savings) && !passes(one, reserve));
    EXPECT_TRUE(passes(Set({savings.GetRecNum()}), savings) && !passes(Set({savings.GetRecNum()}), reserve));
    EXPECT_TRUE(passes(Accounts(20), sales) && passes(Accounts(20), rent) && !passes(Accounts(20), savings));
    EXPECT_TRUE(passes(Accounts(31), rent) && !passes(Accounts(31), sales));
    // Code 0 takes everything, even a line without an account; code 2 takes the lines without one.
    EXPECT_TRUE(passes(Accounts(0), CAccnt()) && passes(Accounts(2), CAccnt()) &&
                !passes(Accounts(2), sales));
    // Code 1 without a set: every account, but no line without one.
    EXPECT_TRUE(passes(Accounts(1), sales) && !passes(Accounts(1), CAccnt()));
}

// The code is looked up in the list when matching, so an account added after the selection was
// made belongs to it as well.
TEST_F(Criteria, FollowTheirList) {
    const EdListCritTag expenses = Accounts(25);
    EXPECT_EQ(EdListCritEditToCrit(expenses).recNum, rent.GetRecNum());
    const CAccnt travel = Account("Travel", AccntTypeType::Expense);
    EXPECT_TRUE(DoesELCritMatch(expenses, travel.GetRecNum()));
}

// Joining keeps what passes both sides. Code 20 takes income and expense, the set holds sales and
// savings, so sales is left. Joining with code 0 changes nothing.
TEST_F(Criteria, JoinSelectionsOfOneList) {
    const EdListCritTag both = EdListCritAnd(Accounts(20), Set({sales.GetRecNum(), savings.GetRecNum()}));
    EXPECT_EQ(EdListCritGetOne(both), sales.GetRecNum());
    EXPECT_TRUE(EdListCritCompare(EdListCritAnd(Accounts(0), Accounts(20)), Accounts(20)));
    EXPECT_EQ(EdListCritGetString(both), "Selected accounts (1)");
}

TEST_F(Criteria, AreStoredAndReadAgain) {
    EdListCritTag crit = Set({1, 2, 3, 7});
    crit.flags.withBlank = true;
    const EdListCritRecordBuffer stored(crit);
    EdListCritTag read(EdListTypeType::Accnts);
    ASSERT_TRUE(
        EdListCritRecordBuffer::MakeEdListCrit(stored.GetBytes(), std::size_t(stored.GetSize()), read));
    EXPECT_TRUE(EdListCritCompare(crit, read));
    // A code alone takes 11 bytes and this list adds 16, which makes 27. A record cut to 20 bytes
    // therefore ends within the list and is refused.
    EXPECT_EQ(stored.GetSize(), 11 + 2 * 8);
    EXPECT_EQ(EdListCritRecordBuffer(Accounts(20)).GetSize(), 11);
    EXPECT_FALSE(EdListCritRecordBuffer::MakeEdListCrit(stored.GetBytes(), 20, read));
    EXPECT_TRUE(EdListCritCompare(crit, read));  // a damaged record changes nothing
}

std::vector<TxFact> Facts(const TCritEditTag& edit) {
    std::vector<TxFact> facts;
    for (const TxCondition& condition : TCritConditions(*EditToCrit(edit))) facts.push_back(condition.fact);
    return facts;
}

TEST_F(Criteria, AskOfALineOnlyWhatRestricts) {
    // Month to date depends on the current day, so the day is pinned to get 1 to 15 March.
    SetSystemDate(CreateDate(15, 3, 2024));
    TCritEditTag edit;
    EXPECT_EQ(Facts(edit), std::vector{TxFact::Posting});
    edit.dateCrit.range = 20;  // this month to date
    edit.critAccount.sel = 20;
    EXPECT_EQ(Facts(edit), (std::vector{TxFact::Posting, TxFact::Date, TxFact::Account}));
    const auto crit = EditToCrit(edit);
    EXPECT_EQ(crit->From, CreateDate(1, 3, 2024));
    EXPECT_EQ(crit->To, CreateDate(15, 3, 2024));
    // An untouched edit filter still asks about posting, while the plain one from GetTCrit asks
    // nothing.
    EXPECT_TRUE(TCritConditions(*GetTCrit()).empty());
}

TEST_F(Criteria, FindNamesOnTheLineOrItsTransaction) {
    TCritEditTag edit;
    EdListCritSetOne(edit.critName, abel.GetRecNum());
    TxCondition name = TCritConditions(*EditToCrit(edit)).back();
    EXPECT_EQ(name.fact, TxFact::Name);
    // The name may stand in either place, and one match is enough. Kitchen passes as a child of
    // Abel.
    EXPECT_EQ(name.orFact, TxFact::SourceName);
    EXPECT_TRUE(name.set.Has(kitchen.GetRecNum()) && !name.set.Has(vale.GetRecNum()) && !name.set.Has(0));

    // "No name" wants both names to be none.
    EdListCritSetOne(edit.critName, 0);
    // A single condition with an alternative would pass as soon as one of the names is missing. So
    // two conditions follow the one on posting, and each refuses a line whose name is in the set;
    // 0 is not in it and gets through.
    const std::vector<TxCondition> none = TCritConditions(*EditToCrit(edit));
    ASSERT_EQ(none.size(), 3u);
    for (std::size_t i = 1; i < 3; ++i) {
        EXPECT_EQ(none[i].test, TxTest::NotInSet);
        EXPECT_TRUE(none[i].set.Has(vale.GetRecNum()) && !none[i].set.Has(0));
    }
}

TEST_F(Criteria, JoinFilters) {
    TCritEditTag report, cell;
    report.dateCrit = {13, 0, CreateDate(1, 1, 2024), CreateDate(31, 3, 2024)};
    report.critMemo = "rent";
    cell.dateCrit = {13, 0, CreateDate(1, 3, 2024), CreateDate(30, 4, 2024)};
    cell.critMemo = "other";
    cell.critFOB = "dock";
    const auto both = TCritEditAnd(report, cell);
    // The periods overlap from 1 to 31 March. The first filter's memo wins over the second's,
    // while its empty FOB is filled in.
    EXPECT_EQ(both->dateCrit, (DateCritTag{13, 0, CreateDate(1, 3, 2024), CreateDate(31, 3, 2024)}));
    EXPECT_EQ(both->critMemo, "rent");
    EXPECT_EQ(both->critFOB, "dock");

    // The two views have nothing in common, so the joined filter must pass nothing. It shows in
    // the account selection, which now refuses an account that neither filter had excluded.
    report.view.set(std::size_t(TViewType::Invoice));
    cell.view.set(std::size_t(TViewType::Bill));
    EXPECT_FALSE(DoesELCritMatch(TCritEditAnd(report, cell)->critAccount, sales.GetRecNum()));
    EXPECT_TRUE(*TCritEditAnd(report, TCritEditTag()) == report);
}

TEST_F(Criteria, KnowWhichListsTheyDependOn) {
    TCritEditTag edit;
    edit.critAccount.sel = 20;  // income and expense
    const auto kind = [](AccntTypeType type) { return std::uint8_t(int(type) + 1); };
    using enum AccntTypeType;
    EXPECT_TRUE(CritEditUsesEdList(edit, EdListTypeType::Accnts, kind(Bank), kind(Expense)));
    EXPECT_FALSE(CritEditUsesEdList(edit, EdListTypeType::Accnts, kind(Bank), kind(Bank)));
    EXPECT_FALSE(CritEditUsesEdList(edit, EdListTypeType::Names, 0, 0));
    EXPECT_TRUE(AccntCritInCrit(edit, Income));
    EXPECT_FALSE(AccntCritInCrit(edit, Any));  // no balance-sheet account comes through
    // A group code does not count as a selected item, but a single record does, as the class
    // below.
    EXPECT_FALSE(TCritEditHasSelectedItems(edit));
    EdListCritSetOne(edit.critClass, 5);
    EXPECT_TRUE(TCritEditHasSelectedItems(edit));
}

}  // namespace
