// What counts when money moves: on cash basis, and of what vendors were paid.
#include <gtest/gtest.h>

#include "host/criteria/linefields.h"
#include "host/journal/internal/store.h"
#include "host/journal/txfilters.h"
#include "tests/support/company.h"

namespace {

using journal::Line;
using journal::Trans;
using Sums = std::map<std::string, std::int64_t>;

// One line of an entry. Debits are positive and credits negative, and the lines of an entry add up
// to zero.
struct Posted {
    const char* account;
    std::int64_t cents;
};
// Says which open line of an earlier transaction is settled by which line of the new one. Both
// lines are counted from 0, and the cents carry the sign of the line that is settled: positive for
// an invoice's receivable, negative for a bill's payable.
struct Settled {
    std::uint32_t transaction;
    int line;    // of it
    int byLine;  // of the transaction that settles it
    std::int64_t cents;
};

// Entries as other tools write them, with one customer and one vendor.
class Entries : public Company {
public:
    Entries() {
        // The two retention accounts are a second receivable and a second payable, so that a
        // document can be owed on a line other than its first.
        for (const auto& [name, type] : {std::pair{"Retentions", AccntTypeType::Receivable},
                                         {"Retentions Owed", AccntTypeType::Payable},
                                         {"Visa", AccntTypeType::CreditCard},
                                         {"Checking", AccntTypeType::Bank},
                                         {"Sales", AccntTypeType::Income},
                                         {"Discounts", AccntTypeType::OtherIncome}})
            Account(name, type);
    }

    // Saves a transaction directly through the journal, without a form that would fill in or
    // correct lines, and returns its id. Documents that it settles must have been entered before,
    // as their lines are looked up here.
    std::uint32_t Enter(TViewType type, const char* date, const std::vector<Posted>& lines,
                        const std::vector<Settled>& settles = {}) {
        journal::Entry entry;
        entry.header[Trans::View] = std::int64_t(type);
        entry.header[Trans::Date] = Day(date).GetYmd();
        entry.header[Trans::Posting] = 1;
        // Sales documents go to the customer and settle with links of type Payment. The others,
        // journal entries included, go to the vendor and settle with BillPayment.
        const bool isSale =
            type == TViewType::Invoice || type == TViewType::Payment || type == TViewType::CreditMemo;
        const CName name = isSale ? Name("Abel", NameTypeType::Customer) : Name("Vera", NameTypeType::Vendor);
        for (const Posted& posted : lines) {
            journal::LineRow& line = entry.lines.emplace_back();
            line[Line::Account] = Account(posted.account).GetRecNum();
            line[Line::Amount] = posted.cents;
            line[Line::Name] = name.GetRecNum();
        }
        for (const Settled& settled : settles) {
            TransTag document;
            EXPECT_TRUE(document.ReadTrans(settled.transaction));
            // The settled line is named by its record number, the settling one by its place in
            // this entry, since it has no record before the entry is saved.
            entry.settlements.push_back({.type = isSale ? LinkTypeType::Payment : LinkTypeType::BillPayment,
                                         .openLine = document.GetTargetByIndex(settled.line).GetThisTarg(),
                                         .byLine = std::size_t(settled.byLine),
                                         .amount = settled.cents});
        }
        EXPECT_TRUE(journal::Save(entry, TActionType::Added));
        // The header had no id until Save put it there.
        return std::uint32_t(entry.header[Trans::Id]);
    }
};

// Asked for its needs, it names the two fields it reads later; then it adds every line it is told
// to the sum of its account. The list's refCon must point to Sums.
std::int64_t AddLine(TxListTag& list, TxListProcMsgTag message, TxListChange& change) {
    if (message == TxListProcMsgTag::Needs) list.Criteria().TargetNeeds.set(kAccountField).set(kAmountField);
    if (message == TxListProcMsgTag::Read)
        (*static_cast<Sums*>(list.GetRefCon()))[change.newLine->GetAccount().GetName().c_str()] +=
            change.newLine->GetAmount().GetPennies();
    return 0;
}

// Sums by account everything up to a day, as the given basis counts it. The lines are told while
// the list is being made, so it can be closed at once. Accounts that come to zero are dropped, and
// expected sums need not name them.
Sums Until(const char* date, const TxBasisFilter& basis) {
    TCritType criteria;
    criteria.To = Day(date);
    Sums sums;
    TxListRequest request;
    request.criteria = &criteria;
    request.listProc = AddLine;
    request.refCon = &sums;
    request.clientProc = &basis;
    CloseTxList(CreateTxList(std::move(request)));
    std::erase_if(sums, [](const auto& sum) { return sum.second == 0; });
    return sums;
}

TEST(CashBasis, CountsMoneyThatCameWithADocumentOnItsDate) {
    Entries books;
    const auto invoice =
        books.Enter(TViewType::Invoice, "2024-01-10",
                    {{"Receivables", 60000}, {"Sales", -70000}, {"Checking", 40000}, {"Rent", -30000}});
    // The document is worth 700.00 + 300.00, and 400.00 of it came at once. So 40 percent of
    // either line counts: 280.00 and 120.00.
    EXPECT_EQ(Until("2024-01-31", CashBasisFilterProc),
              (Sums{{"Checking", 40000}, {"Sales", -28000}, {"Rent", -12000}}));
    books.Enter(TViewType::Payment, "2024-02-10", {{"Checking", 60000}, {"Receivables", -60000}},
                {{invoice, 0, 1, 60000}});
    EXPECT_EQ(Until("2024-02-28", CashBasisFilterProc),
              (Sums{{"Checking", 100000}, {"Sales", -70000}, {"Rent", -30000}}));
    // Whoever lends money with a bill still has it in the bank's balance.
    books.Enter(TViewType::Bill, "2024-03-10", {{"Payables", -50000}, {"Checking", 50000}});
    // The 1,000.00 from before and the 500.00 that was lent, though the bill itself is unpaid.
    EXPECT_EQ(Until("2024-03-31", CashBasisFilterProc).at("Checking"), 150000);
}

// An entry takes over what a credit memo owes, and that is paid out later.
TEST(CashBasis, CountsJournalEntriesOnTheirOwnDate) {
    Entries books;
    const auto credit =
        books.Enter(TViewType::CreditMemo, "2024-01-10", {{"Receivables", -10000}, {"Sales", 10000}});
    // The credit memo is neither paid out nor set against anything, so no line of it counts yet.
    EXPECT_EQ(Until("2024-01-31", CashBasisFilterProc), Sums());
    const auto entry =
        books.Enter(TViewType::Journal, "2024-02-10", {{"Receivables", 10000}, {"Receivables", -10000}},
                    {{credit, 0, 0, -10000}});
    // The entry's first line settles the credit memo, which makes its sales count. The second line
    // now owes the 100.00 and shows as a receivable until money moves.
    EXPECT_EQ(Until("2024-02-28", CashBasisFilterProc), (Sums{{"Sales", 10000}, {"Receivables", -10000}}));
    books.Enter(TViewType::Payment, "2024-03-10", {{"Checking", -10000}, {"Receivables", 10000}},
                {{entry, 1, 1, -10000}});
    EXPECT_EQ(Until("2024-03-31", CashBasisFilterProc), (Sums{{"Sales", 10000}, {"Checking", -10000}}));
}

TEST(CashBasis, CountsDocumentsThatAskForNothingThemselves) {
    Entries books;
    const auto bill = books.Enter(TViewType::Bill, "2024-11-01",
                                  {{"Payables", 0}, {"Rent", 40000}, {"Retentions Owed", -40000}});
    // The first line of the bill is 0.00, but that does not make it paid: 400.00 are owed on its
    // third line and hold the rent back.
    EXPECT_EQ(Until("2024-12-31", CashBasisFilterProc), Sums());
    books.Enter(TViewType::BillPayment, "2025-01-20", {{"Checking", -40000}, {"Retentions Owed", 40000}},
                {{bill, 2, 1, -40000}});
    EXPECT_EQ(Until("2025-01-31", CashBasisFilterProc), (Sums{{"Checking", -40000}, {"Rent", 40000}}));

    // A damage of 400.00 is set against what was kept back.
    const auto invoice = books.Enter(TViewType::Invoice, "2025-02-01",
                                     {{"Receivables", 0}, {"Sales", -40000}, {"Retentions", 40000}});
    books.Enter(TViewType::Invoice, "2025-03-01",
                {{"Receivables", 0}, {"Retentions", -40000}, {"Discounts", 40000}}, {{invoice, 2, 1, 40000}});
    // No money moved. The damage settles the retention, which makes the sale of 400.00 and the
    // discount of 400.00 count together.
    EXPECT_EQ(Until("2025-03-31", CashBasisFilterProc),
              (Sums{{"Checking", -40000}, {"Rent", 40000}, {"Sales", -40000}, {"Discounts", 40000}}));
}

TEST(CashBasis, OwesWhatCameOrWentBeyondASale) {
    Entries books;
    const auto overpaid =
        books.Enter(TViewType::Invoice, "2024-01-10",
                    {{"Receivables", -10000}, {"Sales", -60000}, {"Rent", -40000}, {"Checking", 110000}});
    const Sums sold = {{"Checking", 110000}, {"Sales", -60000}, {"Rent", -40000}, {"Receivables", -10000}};
    // 1,100.00 came for a sale of 1,000.00. The sale counts in full, and the 100.00 too much is
    // owed to the customer at once.
    EXPECT_EQ(Until("2024-01-31", CashBasisFilterProc), sold);
    books.Enter(TViewType::Payment, "2024-02-10", {{"Checking", -10000}, {"Receivables", 10000}},
                {{overpaid, 0, 1, -10000}});
    // Paying the 100.00 back clears the receivable and leaves the sale untouched.
    EXPECT_EQ(Until("2024-02-28", CashBasisFilterProc),
              (Sums{{"Checking", 100000}, {"Sales", -60000}, {"Rent", -40000}}));

    const auto lent = books.Enter(TViewType::Bill, "2024-03-10",
                                  {{"Payables", -50000}, {"Discounts", 30000}, {"Checking", 20000}});
    // Looks at two accounts alone, as the sale above is still in the sums. An account missing
    // there had come to zero.
    const auto owed = [](const char* date) {
        const Sums sums = Until(date, CashBasisFilterProc);
        return std::pair(sums.contains("Payables") ? sums.at("Payables") : 0,
                         sums.contains("Discounts") ? sums.at("Discounts") : 0);
    };
    // Of the 500.00 on the bill, 200.00 came as money and is owed from its first day. The other
    // 300.00 waits for payment.
    EXPECT_EQ(owed("2024-03-31"), std::pair(-20000L, 0L));
    for (const auto& [date, discounts] : {std::pair{"2024-04-10", 5000L}, {"2024-05-10", 30000L}}) {
        books.Enter(TViewType::BillPayment, date, {{"Checking", -25000}, {"Payables", 25000}},
                    {{lent, 0, 1, -25000}});
        // The first 250.00 pays back the 200.00 that was lent, and 50.00 is left for the cost. The
        // second 250.00 brings the cost to its full 300.00.
        EXPECT_EQ(owed(date), std::pair(0L, discounts));
    }
}

TEST(CashBasis, CountsEachLineThatIsOwedWithWhatWasPaidOfIt) {
    Entries books;
    const auto invoice = books.Enter(TViewType::Invoice, "2024-01-10",
                                     {{"Receivables", 90000}, {"Sales", -100000}, {"Retentions", 10000}});
    books.Enter(TViewType::Payment, "2024-02-10", {{"Checking", 90000}, {"Receivables", -90000}},
                {{invoice, 0, 1, 90000}});
    // 900.00 of the 1,000.00 owed on two lines is paid, so nine tenths of the sale count.
    EXPECT_EQ(Until("2024-03-31", CashBasisFilterProc), (Sums{{"Checking", 90000}, {"Sales", -90000}}));
    TransTag document;
    ASSERT_TRUE(document.ReadTrans(invoice));
    EXPECT_FALSE(document.GetTargetByIndex(1).GetPaid());  // the retention is still to come
    books.Enter(TViewType::Payment, "2024-06-10", {{"Checking", 10000}, {"Retentions", -10000}},
                {{invoice, 2, 1, 10000}});
    EXPECT_EQ(Until("2024-06-30", CashBasisFilterProc), (Sums{{"Checking", 100000}, {"Sales", -100000}}));
    // Read again, because what was read before the second payment does not know of it.
    ASSERT_TRUE(document.ReadTrans(invoice));
    EXPECT_TRUE(document.GetTargetByIndex(1).GetPaid());
}

// Each case settles a bill for 1,000.00.
TEST(PaidToVendors, IsWhatChecksAndBillPaymentsSettle) {
    using enum TViewType;
    // The payment is listed line by line, and paid is what the bill's rent must count for
    // afterwards.
    struct Case {
        const char* what;
        TViewType by;
        std::vector<Posted> payment;
        std::int64_t paid;
    };
    const Case cases[] = {
        {"a bill payment", BillPayment, {{"Checking", -100000}, {"Payables", 100000}}, 100000},
        {"a card", BillCardPayment, {{"Visa", -100000}, {"Payables", 100000}}, 0},
        {"a credit", BillCredit, {{"Payables", 100000}, {"Supplies", -100000}}, 0},
    };
    for (const Case& c : cases) {
        // A company of its own, so that no case adds to the rent of another.
        Entries books;
        const auto bill = books.Enter(Bill, "2024-12-20", {{"Payables", -100000}, {"Rent", 100000}});
        EXPECT_FALSE(Until("2024-12-31", F1099FilterProc).contains("Rent")) << c.what;
        // Finds the payment's line on Payables, which must be the one that settles the bill. It
        // comes first for the credit and second for the other two.
        const int by = c.payment[0].account == std::string("Payables") ? 0 : 1;
        books.Enter(c.by, "2025-01-10", c.payment, {{bill, 0, by, -100000}});
        // Where nothing counts, Rent is missing from the sums and the brackets make it 0.
        EXPECT_EQ(Until("2025-12-31", F1099FilterProc)["Rent"], c.paid) << c.what;
    }
    Entries books;
    books.Enter(Check, "2024-01-10", {{"Checking", -50000}, {"Rent", 50000}});
    books.Enter(Journal, "2024-01-20", {{"Rent", 20000}, {"Checking", -20000}});
    // A check and a journal entry count without settling a bill: 500.00 + 200.00.
    EXPECT_EQ(Until("2024-12-31", F1099FilterProc)["Rent"], 70000);
}

}  // namespace
