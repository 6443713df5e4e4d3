/*
 * Checks transaction lists: which lines they choose, in what order, and with which figures on each
 * basis. A request joins criteria with callbacks; the list asks a callback for the fields it
 * needs, then tells it the lines while the list is being made, and later reports changes as long
 * as it stays open. Lists may keep their rows or just pass them on, and the results must agree.
 * The long lists near the end check that reading in blocks gives the same as reading line by line.
 */
#include <gtest/gtest.h>

#include "host/criteria/linefields.h"
#include "host/journal/openbalance.h"
#include "host/journal/txfilters.h"
#include "tests/support/company.h"

namespace {

// What a list tells while it is made, summed by account.
using Sums = std::map<std::string, std::int64_t>;

// Names account and amount as its needs before any line is read, then sums the lines by account.
// The refCon must point to Sums.
std::int64_t AddLine(TxListTag& list, TxListProcMsgTag message, TxListChange& change) {
    if (message == TxListProcMsgTag::Needs) list.Criteria().TargetNeeds.set(kAccountField).set(kAmountField);
    if (message == TxListProcMsgTag::Read) {
        const TargType& line = *change.newLine;
        (*static_cast<Sums*>(list.GetRefCon()))[std::string(line.GetAccount().GetName())] +=
            line.GetAmount().GetPennies();
    }
    return 0;
}

// Makes a list, lets the callback fill the sums and closes it again. Folded means that no rows are
// kept and none will be read later, which leaves the list free to pass sums in place of single
// lines. Accounts that come to zero are removed, so an empty result means that nothing counted.
Sums Read(TCritType& criteria, const TxBasisFilter* basis, bool folded, TxListProc add) {
    Sums sums;
    TxListRequest request;
    request.criteria = &criteria;
    request.listProc = add;
    request.refCon = &sums;
    request.clientProc = basis;
    request.keepRows = !folded;
    request.noLaterRead = folded;
    TxListTag* list = CreateTxList(std::move(request));
    EXPECT_NE(list, nullptr);
    CloseTxList(list);
    std::erase_if(sums, [](const auto& sum) { return sum.second == 0; });
    return sums;
}

Sums Read(const char* from, const char* to, const TxBasisFilter* basis, bool folded) {
    TCritType criteria;
    criteria.From = Day(from);
    criteria.To = Day(to);
    return Read(criteria, basis, folded, AddLine);
}

// The same figures must come from sums and from single lines.
void ExpectSums(const char* from, const char* to, const TxBasisFilter* basis, const Sums& expected) {
    for (const bool folded : {true, false})
        EXPECT_EQ(Read(from, to, basis, folded), expected)
            << from << " to " << to << (folded ? ", folded" : "");
}

TEST(TransactionTypes, HaveNamesInSql) {
    // A group name in braces becomes the numbers of its types in parentheses, also when several
    // groups stand in one text.
    EXPECT_EQ(WithTypeNumbers("a.view IN {sales, estimate} OR b.view NOT IN {bills}"),
              "a.view IN (4, 5, 6, 24, 25) OR b.view NOT IN (9, 12, 19)");
    // A name that is no group stays as written, braces included.
    EXPECT_EQ(WithTypeNumbers("view IN {sale}"), "view IN {sale}");
}

TEST(TransactionLists, CountOnAccrualAndCashBasis) {
    Company company;
    company.Check("Landlord", "2024-01-05", {{"Rent", 600}, {"Supplies", 400}});
    const auto invoice = company.Invoice("Alpha", "2024-01-10", {{"Sales", 300}, {"Services", 200}});
    company.Payment("Alpha", "2024-01-20", 200, {{invoice, 200}});
    company.Payment("Alpha", "2024-02-20", 300, {{invoice, 300}});

    // Without a basis the invoice counts in full on its own date, whether paid or not.
    ExpectSums("2024-01-01", "2024-01-15", nullptr,
               {{"Checking", -100000},
                {"Rent", 60000},
                {"Supplies", 40000},
                {"Receivables", 50000},
                {"Sales", -30000},
                {"Services", -20000}});
    // The check lies before this range and the invoice is still unpaid, so nothing is left.
    ExpectSums("2024-01-10", "2024-01-15", &CashBasisFilterProc, {});
    // The first payment is 200.00 of 500.00, so 40 percent of both income lines count: 120.00 and
    // 80.00.
    ExpectSums("2024-01-10", "2024-01-31", &CashBasisFilterProc,
               {{"Checking", 20000}, {"Sales", -12000}, {"Services", -8000}});
    // The invoice is older than this range. Its other 60 percent still counts here, since the
    // payment's date decides.
    ExpectSums("2024-02-01", "2024-02-29", &CashBasisFilterProc,
               {{"Checking", 30000}, {"Sales", -18000}, {"Services", -12000}});
}

TEST(TransactionLists, ShareOutEveryCentOfPartialPayments) {
    Company company;
    const auto invoice =
        company.Invoice("Alpha", "2024-01-01", {{"Sales", 33.33}, {"Services", 33.33}, {"Interest", 33.34}});
    company.Payment("Alpha", "2024-02-01", 0.05, {{invoice, 0.05}});
    company.Payment("Alpha", "2024-03-01", 10, {{invoice, 10}});
    company.Payment("Alpha", "2024-04-01", 89.95, {{invoice, 89.95}});
    // 1.6665 cents of each line are 2 + 2, and the largest line takes what is missing.
    ExpectSums("2024-02-01", "2024-02-01", &CashBasisFilterProc,
               {{"Checking", 5}, {"Sales", -2}, {"Services", -2}, {"Interest", -1}});
    // The three payments make 100.00. However each was rounded, together they must give the
    // invoice's lines to the cent.
    ExpectSums("2024-01-01", "2024-12-31", &CashBasisFilterProc,
               {{"Checking", 10000}, {"Sales", -3333}, {"Services", -3333}, {"Interest", -3334}});
}

// Sums by account and class, with a key such as "Sales East". Class has to be among the needs, as
// the key is made from it.
std::int64_t AddClassLine(TxListTag& list, TxListProcMsgTag message, TxListChange& change) {
    if (message == TxListProcMsgTag::Needs)
        list.Criteria().TargetNeeds.set(kAccountField).set(kClassField).set(kAmountField);
    if (message == TxListProcMsgTag::Read) {
        const TargType& line = *change.newLine;
        const std::string name(line.GetAccount().GetName());
        (*static_cast<Sums*>(list.GetRefCon()))[name + " " + std::string(line.GetClass().GetName())] +=
            line.GetAmount().GetPennies();
    }
    return 0;
}

// Who bought what, and what it cost: cents and pieces.
using Trade = std::map<std::string, std::pair<std::int64_t, std::int64_t>>;

// Collects cents and pieces by customer and item, with the lines of kind 2 apart under "cost".
// Amounts of kind 1 are left out, and pieces are taken from kind 0 alone, so that one sale is not
// counted once for each of its lines.
std::int64_t AddTrade(TxListTag& list, TxListProcMsgTag message, TxListChange& change) {
    if (message == TxListProcMsgTag::Needs) {
        for (const LineField field :
             {kNameField, kItemField, kLineKindField, kAmountField, kRealQuantityField})
            list.Criteria().TargetNeeds.set(field);
    }
    // Lines without an item, such as the receivable, tell nothing about the trade.
    if (message != TxListProcMsgTag::Read || !change.newLine->GetItem().IsValid()) return 0;
    const TargType& line = *change.newLine;
    auto& [cents, pieces] = (*static_cast<Trade*>(
        list.GetRefCon()))[std::string(line.GetName().GetName() + " " + line.GetItem().GetName() +
                                       (line.GetLineKind() == 2 ? " cost" : ""))];
    if (line.GetLineKind() != 1) cents += line.GetAmount().GetPennies();
    const BalType quantity = RealTargQty(line);
    // Quantities are kept in units of 1/100000, so 200000 are two pieces. A line may have none,
    // which must not be added.
    if (line.GetLineKind() == 0 && HasValue(quantity)) pieces += quantity.GetUnits() / 100'000;
    return 0;
}

TEST(TransactionLists, GiveSumsOfWhatTheirReaderTellsApart) {
    Company company;
    company.Part("Rake", 3, 5);
    company.Bill("Mill", "2024-01-02", {{"Rake", 9_pcs}});
    company.Invoice("Abel", "2024-01-31", {{"Rake", 1_pcs}});
    // Both days lie on the borders of the range and must be in it. The sale of 31 January must
    // not.
    for (const char* day : {"2024-02-01", "2024-02-29"}) company.Invoice("Abel", day, {{"Rake", 2_pcs}});
    company.Invoice("Beth", "2024-02-03", {{"Rake", 1_pcs}});
    // A price without a quantity is that of one piece.
    company.Sql("UPDATE line SET quantity = NULL WHERE kind = 0 AND item_id IS NOT NULL AND amount = -500");

    TCritType criteria;
    criteria.From = Day("2024-02-01");
    criteria.To = Day("2024-02-29");
    criteria.dupSourceName = true;
    for (const bool folded : {true, false}) {
        Trade trade;
        TxListRequest request;
        request.criteria = &criteria;
        request.listProc = AddTrade;
        request.refCon = &trade;
        request.keepRows = false;
        // Rows are not kept in either pass. What differs is whether the list may count on no later
        // read.
        request.noLaterRead = folded;
        CloseTxList(CreateTxList(std::move(request)));
        // Abel took 2 + 2 rakes at 5.00, which had cost 3.00 each. Beth's line has lost its
        // quantity and still counts as one piece.
        EXPECT_EQ(trade, (Trade{{"Abel Rake", {-2000, -4}},
                                {"Abel Rake cost", {1200, 0}},
                                {"Beth Rake", {-500, -1}},
                                {"Beth Rake cost", {300, 0}}}))
            << (folded ? "sums" : "lines");
    }
}

TEST(TransactionLists, DivideBalanceSheetLinesByWhatTheySettle) {
    Company company;
    const auto invoice =
        company.Invoice("Alpha", "2024-01-10", {{"Sales", 300, "", "East"}, {"Sales", 200, "", "West"}});
    company.Payment("Alpha", "2024-01-20", 200, {{invoice, 200}});
    // East has 300.00 of the 500.00 and West 200.00, so lines without a class of their own are
    // divided 60 to 40. The open 300.00 becomes 180.00 and 120.00, the money received 120.00 and
    // 80.00. On cash basis there is no receivable, and the sales shrink to the 200.00 that was
    // paid.
    const std::pair<const TxBasisFilter*, Sums> cases[] = {
        {&BalanceSheetByClassFilterProc,
         {{"Receivables East", 18000},
          {"Receivables West", 12000},
          {"Checking East", 12000},
          {"Checking West", 8000},
          {"Sales East", -30000},
          {"Sales West", -20000}}},
        {&BalanceSheetByClassCashBasisFilterProc,
         {{"Checking East", 12000}, {"Checking West", 8000}, {"Sales East", -12000}, {"Sales West", -8000}}},
    };
    for (const auto& [basis, expected] : cases) {
        for (const bool folded : {true, false}) {
            // No dates are set, so everything in the books counts.
            TCritType criteria;
            EXPECT_EQ(Read(criteria, basis, folded, AddClassLine), expected) << (folded ? "sums" : "lines");
        }
    }
}

TEST(TransactionLists, CountWhatWasPaidToVendorsByCheck) {
    Company company;
    company.Check("Vale", "2024-01-05", {{"Rent", 100}});
    const auto bill = company.Bill("Vale", "2024-01-10", {{"Rent", 300}});
    company.Bill("Vale", "2024-01-11", {{"Rent", 999}});
    company.PayBill("Vale", "2024-01-20", {{bill, 200}});
    const Sums sums = Read("2024-01-01", "2024-12-31", &F1099FilterProc, false);
    // The check counts in full and the first bill with the 200.00 paid of it. The bill for 999.00
    // was never paid.
    EXPECT_EQ(sums.at("Rent"), 10000 + 20000);
}

// Writes down what an open list is told: "+" added, "-" deleted, "*" changed, with account and position.
std::int64_t WriteDown(TxListTag& list, TxListProcMsgTag message, TxListChange& change) {
    // The refCon must point to a vector of strings, which grows with each change until the test
    // clears it.
    auto& told = *static_cast<std::vector<std::string>*>(list.GetRefCon());
    const auto text = [](const TargType& line, std::uint32_t position) {
        return std::string(line.GetAccount().GetName()) + " " +
               std::to_string(line.GetAmount().GetPennies()) + " open " +
               std::to_string(line.GetOpenBalance().GetPennies()) + " at " + std::to_string(position);
    };
    if (message == TxListProcMsgTag::Added) told.push_back("+ " + text(*change.newLine, change.newPos));
    // A deleted line is described by its old state and old place, the others by their new ones.
    if (message == TxListProcMsgTag::Deleted) told.push_back("- " + text(*change.oldLine, change.oldPos));
    if (message == TxListProcMsgTag::Changed) told.push_back("* " + text(*change.newLine, change.newPos));
    // Would show that the list gave up on single changes and was made anew.
    if (message == TxListProcMsgTag::Regenerate) told.push_back("all");
    return 0;
}

TEST(TransactionLists, TellEveryChangedLineWhileTheyAreOpen) {
    Company company;
    const auto invoice = company.Invoice("Alpha", "2024-01-10", {{"Sales", 500}});
    TCritType criteria;  // by date
    std::vector<std::string> told;
    TxListRequest request;
    request.criteria = &criteria;
    request.listProc = WriteDown;
    request.refCon = &told;
    TxListTag* list = CreateTxList(std::move(request));
    // The receivable and the sale of the invoice.
    ASSERT_EQ(list->Count(), 2u);

    const auto payment = company.Payment("Alpha", "2024-01-05", 200, {{invoice, 200}});
    // The changed lines of the invoice are told first, while they are still at 0 and 1. The
    // payment is dated earlier, so its lines then go in before them.
    EXPECT_EQ(told,
              (std::vector<std::string>{"* Receivables 50000 open 30000 at 0", "* Sales -50000 open 0 at 1",
                                        "+ Checking 20000 open 0 at 0", "+ Receivables -20000 open 0 at 1"}));
    told.clear();
    EXPECT_TRUE(DeleteTransaction(payment));
    // Again the invoice comes first, now at 2 and 3 behind the payment. Both deleted lines are
    // told at 0, because the second moves up once the first is gone.
    EXPECT_EQ(told,
              (std::vector<std::string>{"* Receivables 50000 open 50000 at 2", "* Sales -50000 open 0 at 3",
                                        "- Checking 20000 open 0 at 0", "- Receivables -20000 open 0 at 0"}));
    EXPECT_FALSE(list->AnyTargsNewer());
    CloseTxList(list);
}

TEST(TransactionLists, PassLinesWithoutADateWhereOnlyEarlierOnesAreLeftOut) {
    Company company;
    company.Invoice("Alpha", "2024-01-10", {{"Sales", 500}});
    TCritType criteria;
    criteria.FourthFrom = Day("2024-01-31");  // reconciled from here on, or not at all
    TxListRequest request;
    request.criteria = &criteria;
    TxListTag* list = CreateTxList(std::move(request));
    // Neither line of the invoice was reconciled, so neither has such a date. A lower limit alone
    // must not shut them out.
    EXPECT_EQ(list->Count(), 2u);
    CloseTxList(list);
}

TEST(TransactionLists, FilterByWhatADocumentSaysOfItself) {
    Company company;
    const auto bill = company.Bill("Landlord", "2024-01-10", {{"Rent", 100}}, {.number = "7"});
    // Without a stored due date the bill must still be found as due in January, the month of its
    // own date.
    company.Sql("UPDATE trans SET due_date = NULL");
    company.PayBill("Landlord", "2024-03-20", {{bill, 100}});
    // Makes a list from a filter as a user would edit it and counts its lines. The converted
    // criteria live until the list is closed.
    const auto count = [](const TCritEditTag& filter, const TxBasisFilter* basis) {
        const std::unique_ptr<TCritType> criteria = EditToCrit(filter);
        TxListRequest request;
        request.criteria = criteria.get();
        request.clientProc = basis;
        TxListTag* list = CreateTxList(std::move(request));
        const std::uint32_t lines = list->Count();
        CloseTxList(list);
        return lines;
    };
    TCritEditTag dueInJanuary, numberedTo20;
    dueInJanuary.critReady = 1;
    dueInJanuary.dueDateCrit = {13, 1, Day("2024-01-01"), Day("2024-01-31")};
    // Numbers are compared as numbers: 7 is below 20, though as text "7" would come after "20".
    numberedTo20.critDocTo = "20";
    // The cast gives both entries the same pointer type, without which the braces have no common
    // type.
    for (const TxBasisFilter* basis : {static_cast<const TxBasisFilter*>(nullptr), &CashBasisFilterProc}) {
        // Both lines of the bill, and none of the payment in March.
        EXPECT_EQ(count(dueInJanuary, basis), 2u);
        EXPECT_EQ(count(numberedTo20, basis), 2u);  // not what has no number
    }
}

// What was open on a day may be settled by now. The sales lines come with their invoices.
TEST(TransactionLists, FindWhatWasOpenOnADayGoneBy) {
    Company company;
    const auto paid = company.Invoice("Alpha", "2024-01-10", {{"Sales", 100}});
    const auto paidLater = company.Invoice("Alpha", "2024-01-11", {{"Sales", 200}});
    const auto partlyPaid = company.Invoice("Alpha", "2024-01-12", {{"Sales", 300}});
    const auto newer = company.Invoice("Alpha", "2024-02-03", {{"Sales", 80}});
    company.Payment("Alpha", "2024-01-20", 200, {{paid, 100}, {partlyPaid, 100}});
    // Paid before the invoice was written. On 31 January the payment is there and the invoice is
    // not, so its 80.00 is open as a credit.
    company.Payment("Alpha", "2024-01-28", 80, {{newer, 80}});
    // Comes after the day in question and must not lower what was open then.
    company.Payment("Alpha", "2024-02-10", 250, {{paidLater, 200}, {partlyPaid, 50}});

    constexpr std::uint8_t kOpen = 2;
    TCritType criteria;
    criteria.crit.critAgingSwitch = kOpen;
    criteria.crit.calcOpenBalances = true;
    criteria.crit.agingDate = Day("2024-01-31");
    std::vector<std::int64_t> balances;
    TxListRequest request;
    request.criteria = &criteria;
    request.refCon = &balances;
    // Lines are judged as they are told, and no rows are needed afterwards.
    request.keepRows = false;
    request.listProc = [](TxListTag& list, TxListProcMsgTag message, TxListChange& change) -> std::int64_t {
        if (message != TxListProcMsgTag::Read) return 0;
        const BalType open = DatedOpenBalance(*change.newLine, Day("2024-01-31"), ForeignOrHomeType::Home);
        static_cast<std::vector<std::int64_t>*>(list.GetRefCon())->push_back(open.GetPennies());
        return 0;
    };
    CloseTxList(CreateTxList(std::move(request)));
    // The order of the lines is not what is checked here.
    std::sort(balances.begin(), balances.end());
    // The credit of 80.00, the sales lines of the two open invoices with 0 each, then 200.00 not
    // yet paid and 300.00 less 100.00. The invoice settled on 20 January is gone, and so is its
    // payment.
    EXPECT_EQ(balances, (std::vector<std::int64_t>{-8000, 0, 0, 20000, 20000}));
}

TEST(TransactionLists, KeepThePaymentsThatAStatementClearedTogether) {
    Company company;
    company.Deposit("2024-01-02", {{"Capital", 500}});
    company.Check("Landlord", "2024-01-03", {{"Rent", 40}});
    company.Deposit("2024-01-04", {{"Capital", 60}});
    company.Check("Landlord", "2024-01-05", {{"Rent", 30}});
    company.Check("Landlord", "2024-01-06", {{"Rent", 20}});
    DBMgr::Statement cleared("SELECT id FROM line WHERE line_no = 0 AND date <> 20240105");
    while (cleared.Step()) EXPECT_TRUE(SetLineCleared(std::uint32_t(cleared.Int(0)), 2, Day("2024-01-31")));

    TCritType criteria;
    criteria.SortKey1 = {TxSortKind::ReconcileDate};
    criteria.crit.critReconTo = Day("2024-01-31");
    TxListRequest request;
    request.criteria = &criteria;
    TxListTag* list = CreateTxList(std::move(request));
    std::vector<std::int64_t> amounts;
    const auto note = [](std::uint32_t, ItemInTxListTag&, void* refCon, const CName&, TargType& line) {
        // The other side of each transaction is in the list as well and would repeat its amounts.
        if (line.IsSource())
            static_cast<std::vector<std::int64_t>*>(refCon)->push_back(line.GetAmount().GetPennies());
        return true;
    };
    EXPECT_TRUE(TxListRead(list, note, &amounts, CName()));
    // What was cleared on one day stands together, checks before deposits and each kind by date.
    // The uncleared check follows last, although its own date lies between the others.
    EXPECT_EQ(amounts, (std::vector<std::int64_t>{-4000, -2000, 50000, 6000, -3000}));
    CloseTxList(list);
}

// In a file that was filled from outside the numbers need not follow the ids.
TEST(TransactionLists, OrderTheJournalByTheNumbersOfItsTransactions) {
    for (const TxSortKind key : {TxSortKind::Journal, TxSortKind::DateEntered}) {
        Company company;
        const auto enter = [&](const char* day) { return company.Check("Mill", day, {{"Rent", 20}}); };
        // The three are entered from left to right, so a, b and c get rising ids.
        const std::uint32_t a = enter("2024-01-10"), b = enter("2024-01-10"), c = enter("2024-01-11");
        // Turns the numbers 1, 2, 3 into 3, 2, 1, so that they run against the ids.
        company.Sql("UPDATE trans SET number = 4 - number");
        TCritType criteria;
        criteria.SortKey1 = {key};
        TxListTag* list = CreateTxList({.criteria = &criteria, .sortBag = {}});
        // Entered while the list is open, so it must be put in its right place without a new sort
        // of the whole.
        const std::uint32_t d = enter("2024-01-10");
        std::vector<std::uint32_t> order;
        // Every check has two lines, and each second row therefore starts a new transaction.
        for (std::uint32_t row = 0; row < list->Count(); row += 2)
            order.push_back(list->GetItem(row).TransactionId);
        // The journal goes by number alone: c, b, a, and then the new d. By date entered, the day
        // comes first and the number decides within it, so c is last with its later date.
        EXPECT_EQ(order, (key == TxSortKind::Journal ? std::vector{c, b, a, d} : std::vector{b, a, d, c}));
        CloseTxList(list);
    }
}

// Rows are read in windows; the order and every figure must hold across their borders.
TEST(TransactionLists, ReadAllRowsInTheOrderOfTheirKey) {
    Company company;
    // One transaction around the 700 entries saves a commit for each of them.
    ASSERT_EQ(TransactionManager::BeginTransaction(), 0);
    for (int i = 1; i <= 700; ++i) {
        const std::string day = "2024-01-" + std::to_string(10 + i % 20);
        company.Journal(day.c_str(), {{"Checking", double(i)}, {"Capital", -double(i)}});
    }
    // Gives every transaction its own id as custom text, which shows later whether a row got the
    // header of another.
    company.Sql("INSERT INTO custom_text SELECT id, 0, 3, id FROM trans");
    ASSERT_TRUE(TransactionManager::EndTransaction());
    TCritType criteria;
    criteria.SortKey1 = {TxSortKind::AccountDate};
    criteria.TargetNeeds.set(kTransactionNumberField);  // read for the next rows while these are looked at
    criteria.key1Descending = true;
    TxListRequest request;
    request.criteria = &criteria;
    TxListTag* list = CreateTxList(std::move(request));
    TargType first;
    // The two places lie far apart, so rows from different parts of the list have been read before
    // the order changes.
    for (const std::uint32_t position : {0u, 600u}) EXPECT_TRUE(TxListTargRead(list, position, first));
    // The flag must be cleared too, or the list would still pass for sorted under its old order.
    list->Criteria().key1Descending = list->sorted = false;
    SortTxList(list);  // what was read for the rows after these belongs to others now
    // What is carried from row to row: the last date, the sum of the Checking lines and the number
    // of rows.
    struct Seen {
        DateType32 last;
        std::int64_t sum = 0;
        std::uint32_t count = 0;
    } seen;
    const auto check = [](std::uint32_t position, ItemInTxListTag& row, void* refCon, const CName&,
                          TargType& line) {
        auto& so = *static_cast<Seen*>(refCon);
        // The row and the line read for it must name the same record and the same transaction.
        EXPECT_EQ(line.GetThisTarg(), row.TargetRecNum);
        EXPECT_EQ(line.GetMasterTransNum(), row.TransactionId);
        EXPECT_EQ(line.GetMasterCustFieldData(3), std::to_string(row.TransactionId).c_str());
        // Sorted upwards, the 700 Checking lines come first and the 700 Capital lines after them.
        EXPECT_EQ(line.GetAccount().GetName(), position < 700 ? "Checking" : "Capital");
        // Dates may not fall within an account. At row 700 the second account begins and its dates
        // start over.
        EXPECT_TRUE(position % 700 == 0 || line.GetDate() >= so.last);
        so.last = line.GetDate();
        // Capital holds the same amounts with the other sign; adding them would always give zero
        // and prove nothing.
        so.sum += position < 700 ? line.GetAmount().GetPennies() : 0;
        ++so.count;
        return true;
    };
    EXPECT_TRUE(TxListRead(list, check, &seen, CName()));
    EXPECT_EQ(seen.count, 1400u);
    // The amounts run from 1.00 to 700.00, which makes 245,350.00, here in cents.
    EXPECT_EQ(seen.sum, 700 * 701 / 2 * 100);
    CloseTxList(list);
}

// As the income of former years counts on retained earnings.
TEST(TransactionLists, ShowLinesOnTheAccountThatAFilterGivesThem) {
    Company company;
    company.Journal("2024-01-10", {{"Checking", 100}, {"Sales", -100}});
    CAccnt capital = company.Account("Capital");
    TCritType criteria;
    TxListRequest request;
    request.criteria = &criteria;
    request.refCon = &capital;
    // Puts each line on the account behind refCon as it is read. Returning 1 keeps the line in the
    // list.
    request.filterProc = [](TxListTag& list, TxListProcMsgTag message, TxListChange& change) -> std::int64_t {
        if (message == TxListProcMsgTag::Read)
            change.newLine->SetAccount(*static_cast<const CAccnt*>(list.GetRefCon()));
        return 1;
    };
    TxListTag* list = CreateTxList(std::move(request));
    // The lines change after the list was made, so what is read below has to pass through the
    // filter again to show the new account.
    company.Sql("UPDATE line SET memo = 'changed'");
    for (std::uint32_t row = 0; row < 2; ++row) {
        TargType line;
        ASSERT_TRUE(TxListTargRead(list, row, line));
        EXPECT_EQ(line.GetAccount().GetRecNum(), capital.GetRecNum());
    }
    CloseTxList(list);
}

// Puts fields of a line, its header and its other account into one text, so that two ways of
// reading the same line can be compared at once.
std::string Shown(const TargType& line) {
    return Util::FormatText("%d %d %s %s %s %s %s %d %s %s", line.GetThisTarg(), line.GetMasterTransNum(),
                            line.GetDocument(), line.GetStrMemo(), line.GetMasterStrMemo(),
                            Money2Str(line.GetAmount()), Money2Str(line.GetQuantity()),
                            line.GetOtherAccount().GetRecNum(), DateToString(line.GetDueDate(), 2),
                            line.GetMasterRefDoc())
        .c_str();
}

// Whoever reads on gets lines that were read together. They are as if each had been read alone.
TEST(TransactionLists, ReadLongListsOnToTheEnd) {
    Company company;
    ASSERT_EQ(TransactionManager::BeginTransaction(), 0);
    // Two lines each make the 5200 rows expected below, enough for several blocks.
    for (int i = 1; i <= 2600; ++i) company.Journal("2024-01-10", {{"Checking", i}, {"Capital", -i}});
    // Texts of changing length and a letter outside ASCII show whether fields are cut or mixed up
    // between rows. The cube of an id soon outgrows 32 bits.
    company.Sql(
        "UPDATE trans SET doc_number = printf('%.*c', id % 25, 'é'), modified = -id, ref_doc = id * id * id");
    // Every third id is passed over, so lines with and without these values alternate. Adding 0 to
    // 27 to the first of January gives real dates throughout.
    company.Sql(
        "UPDATE line SET memo = printf('%.*c', id % 300, 'm'), due_date = 20240101 + id % 28 WHERE id % 3");
    ASSERT_TRUE(TransactionManager::EndTransaction());
    for (const bool isScattered : {false, true}) {
        // Leaves gaps of at least nine between the ids, so the second pass cannot rely on lines
        // that follow each other by id.
        if (isScattered) company.Sql("UPDATE line SET id = id * 9 + 100000");
        TCritType criteria;
        criteria.SortKey1 = {TxSortKind::AccountDate};
        criteria.TargetNeeds.set(kDocumentField).set(kHeaderMemoField).set(kDueDateField);
        TxListTag* list = CreateTxList({.criteria = &criteria, .sortBag = {}});
        ASSERT_EQ(list->Count(), 5200u);
        TargType line;
        for (std::uint32_t row = 0; row < list->Count(); ++row) {
            // From this row on the header must read as changed, even if a block was fetched ahead
            // of time.
            if (row == 3072) company.Sql("UPDATE trans SET ref_doc = 'changed'");  // as a new block begins
            ASSERT_TRUE(TxListTargRead(list, row, line));
            // The right side reads the same record on its own by its id. The assertion ends the
            // test at the first difference, where an expectation might report thousands.
            ASSERT_EQ(Shown(line), Shown(TargType(list->GetItem(row).TargetRecNum, TViewType::Any))) << row;
        }
        CloseTxList(list);
    }
}

}  // namespace
