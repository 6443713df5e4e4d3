/*
 * Checks figures that are derived from stored records: budget amounts for date ranges, conversions
 * between currencies, rates as text, and what became of reconciled lines. The budget and exchange
 * rate tests share a fixture that registers the tables and starts the business before the lists
 * are set up; the reconciliation test takes these steps itself, with its own company. Expected
 * amounts of money are given in cents.
 */
#include "host/business/budgets.h"

#include "host/business/closingdate.h"
#include "host/business/exchangerates.h"
#include "host/business/reconciliation.h"
#include "host/business/services.h"
#include "host/foundation/rates.h"
#include "host/journal/openbalance.h"
#include "host/lists/internal/liststore.h"
#include "tests/support/company.h"
#include "tests/support/companylists.h"

namespace {

class Business : public CompanyLists {
protected:
    void SetUp() override {
        RegisterListTables();
        RegisterJournalTables();
        RegisterCompanyFacts();
        StartBusiness();
        CompanyLists::SetUp();
    }
};

BalType Dollars(std::int64_t cents) {
    BalType amount;
    amount.SetFromPennies(cents);
    return amount;
}

DateType32 March(int day) { return CreateDate(day, 3, 2024); }

// March has 31 days and a budget of 100.00. Nine days get 10000 * 9 / 31 = 2903 cents, seven get
// 2258 and fifteen get 4839, which add up to 10000 again. The range over the whole year names no
// account and gets the full 10000 from the one month that is filled.
TEST_F(Business, BudgetMonthsAreSharedByDays) {
    const std::int32_t rent = Account("Rent", AccntTypeType::Expense).GetRecNum();
    const std::int32_t header = EncodeBudgetHeaderRecNum(kBudgetAccounts, kBudgetProfitAndLoss, 2024);
    BudgetRow row{rent, 0, 0, {}};
    // Months count from 0, so this is March.
    row.months[2] = Dollars(10000);
    ASSERT_TRUE(SaveBudget(header, {row}));
    std::vector<BudDateRangeTag> ranges = {{March(1), March(9), rent, 0, 0, {}},
                                           {March(10), March(16), rent, 0, 0, {}},
                                           {March(17), March(31), rent, 0, 0, {}},
                                           {CreateDate(1, 1, 2024), CreateDate(31, 12, 2024), 0, 0, 0, {}},
                                           {CreateDate(1, 4, 2024), CreateDate(30, 4, 2024), rent, 0, 0, {}}};
    // The header number given here has 0 for the year, yet the budget of 2024 has to be found.
    ASSERT_TRUE(BudGetDateRange(ranges, *GetTCrit(), EncodeBudgetHeaderRecNum(0, 1, 0)));
    const std::int64_t expected[] = {2903, 2258, 4839, 10000};
    for (int i = 0; i < 4; ++i) EXPECT_EQ(ranges[std::size_t(i)].amount, Dollars(expected[i])) << i;
    // A range without a budget is marked as having no value, which differs from an amount of zero.
    EXPECT_TRUE(ranges[4].amount.GetMbits() & kBalNoValue);  // nothing is budgeted in April
    BudgetHeader read;
    ASSERT_TRUE(ReadBudgetHeader(header, read));
    EXPECT_EQ(read.name, "FY2024 Profit & Loss by Account");
}

// A 0 for the account or the class leaves that side open. Rent without a class adds up both rows,
// 6000 + 4000 = 10000; rent with East takes the first row, and West without an account takes the
// second.
TEST_F(Business, BudgetsByClassAnswerEachQuestion) {
    const std::int32_t rent = Account("Rent", AccntTypeType::Expense).GetRecNum();
    const auto makeClass = [](const char* name) {
        CClass made(kNewElement);
        made.SetName(name);
        EXPECT_TRUE(made.WriteToDisk());
        return made.GetRecNum();
    };
    const std::int32_t east = makeClass("East"), west = makeClass("West");
    BudgetRow first{rent, 0, east, {}}, second{rent, 0, west, {}};
    first.months[2] = Dollars(6000);
    second.months[2] = Dollars(4000);
    const std::int32_t header = EncodeBudgetHeaderRecNum(kBudgetClasses, kBudgetProfitAndLoss, 2024);
    ASSERT_TRUE(SaveBudget(header, {first, second}));
    std::vector<BudDateRangeTag> ranges = {{March(1), March(31), rent, 0, 0, {}},
                                           {March(1), March(31), rent, 0, east, {}},
                                           {March(1), March(31), 0, 0, west, {}}};
    ASSERT_TRUE(BudGetDateRange(ranges, *GetTCrit(), header));
    EXPECT_EQ(ranges[0].amount, Dollars(10000));
    EXPECT_EQ(ranges[1].amount, Dollars(6000));
    EXPECT_EQ(ranges[2].amount, Dollars(4000));
}

// A rate holds from its day until the next one: 15 February still has the rate of 31 January, 28
// February already the new one. A day before the first stored rate takes that first rate, and with
// no rate stored the answer is 1.
TEST_F(Business, RatesCountFromTheirDay) {
    CCurrency euro(kNewElement);
    euro.SetName("Euro");
    ASSERT_TRUE(euro.WriteToDisk());
    const auto rate = [&](int day, int month) {
        return GetLatestNumericExchangeRateForCurrency(euro.GetRecNum(), CreateDate(day, month, 2024));
    };
    EXPECT_EQ(rate(1, 1), 1.0f);
    ASSERT_TRUE(SetExchangeRate(euro.GetRecNum(), CreateDate(31, 1, 2024), 1.1f));
    ASSERT_TRUE(SetExchangeRate(euro.GetRecNum(), CreateDate(28, 2, 2024), 1.2f));
    EXPECT_EQ(rate(15, 2), 1.1f);
    EXPECT_EQ(rate(28, 2), 1.2f);
    EXPECT_EQ(rate(1, 1), 1.1f);
    EXPECT_FALSE(SetExchangeRate(euro.GetRecNum(), CreateDate(1, 3, 2024), 0));
    // The float nearest to 1.1 is about 1.1000000238, which would add 2 cents to this amount. The
    // conversion has to go by the decimal digits of the rate.
    EXPECT_EQ(CCurrencyHelper::GetForeignToHomeAmount(Dollars(100'000'000), 1.1f), Dollars(110'000'000));
    // 1000 * 1.2345 is 1234.5 cents, and the half is rounded up.
    EXPECT_EQ(CCurrencyHelper::GetForeignToHomeAmount(Dollars(1000), 1.2345f), Dollars(1235));
    EXPECT_EQ(CCurrencyHelper::GetForeignToHomeAmount(Dollars(100'000'000'000), 0.0000385f),
              Dollars(3'850'000));
    EXPECT_EQ(CCurrencyHelper::GetHomeToForeignAmount(Dollars(3'850'000), 0.0000385f),
              Dollars(100'000'000'000));
}

// A float carries about seven digits, and the text has to end before the noise behind them. Small
// rates keep their last digits instead of being cut at a fixed number of decimals.
TEST(Rates, AreShownWithTheDigitsThatCount) {
    EXPECT_EQ(Rate2String(0.0063478f), "0.0063478");
    EXPECT_EQ(Rate2String(0.00098f), "0.00098");
    EXPECT_EQ(Rate2String(1.1f), "1.1");
    EXPECT_EQ(Rate2String(150.1235f), "150.1235");
}

// Voiding the check takes a payment of 100.00 out of the account, so its effect is +10000.
// Deleting the deposit takes away a receipt of 400.00, so its effect is -40000.
TEST(ReconciledLines, TellWhatChangedSince) {
    RegisterListTables();
    RegisterJournalTables();
    RegisterCompanyFacts();
    StartBusiness();
    Company company;
    const std::uint32_t check = company.Check("Vale", "2024-01-10", {{"Rent", 100}});
    const std::uint32_t deposit = company.Journal("2024-01-20", {{"Checking", 400}, {"Sales", -400}});
    const CAccnt checking = company.Account("Checking");
    std::vector<std::uint32_t> lines;
    DBMgr::Statement rows("SELECT id FROM line WHERE account_id = ? ORDER BY id");
    rows.Bind(1, std::int64_t{checking.GetRecNum()});
    while (rows.Step()) lines.push_back(std::uint32_t(rows.Int(0)));
    ASSERT_EQ(lines.size(), 2u);
    Reconcile(lines, "2024-01-31");

    std::vector<ReconciledStatement> statements;
    // An ASSERT in a lambda leaves the lambda, not the test. The vector is used for both readings,
    // and the second has to replace its content, since one statement is expected each time.
    const auto read = [&] {
        ASSERT_TRUE(ReconciliationDiscrepancyTrackerAPI::getAccountStatementIterator(checking, statements));
        ASSERT_EQ(statements.size(), 1u);
    };
    read();
    EXPECT_TRUE(statements[0].discrepancies.empty());
    ASSERT_TRUE(VoidTransaction(check));
    ASSERT_TRUE(DeleteTransaction(deposit));
    read();
    ASSERT_EQ(statements[0].discrepancies.size(), 2u);
    const std::pair<std::int32_t, BalType> expected[] = {{ReconDiscrepancy::kAmount, Dollars(10000)},
                                                         {ReconDiscrepancy::kDeleted, Dollars(-40000)}};
    for (std::size_t i = 0; i < 2; ++i) {
        std::int32_t change = 0;
        BalType effect;
        statements[0].discrepancies[i]->GetChange(change, effect);
        EXPECT_EQ(change, expected[i].first);
        EXPECT_EQ(effect, expected[i].second);
    }
}

}  // namespace
