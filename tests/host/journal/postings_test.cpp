/*
 * Checks the balances that saving, deleting, voiding and linking transactions leave behind, in the
 * accounts as well as on single lines. Open balances are read in two ways, as they stand now and
 * as they stood on a day. After deletions and voids the accounts must be back where they were, and
 * the posted lines must still add up to zero.
 */
#include <gtest/gtest.h>

#include "host/journal/openbalance.h"
#include "tests/support/company.h"

namespace {

// With a day it works out what was open on its evening; without one it gives the present balance.
// Both look at the transaction's source line.
std::int64_t Open(std::uint32_t transaction, const char* asOf = nullptr) {
    TargType source;
    EXPECT_TRUE(source.ReadFromMaster(transaction));
    return (asOf ? DatedOpenBalance(source, Day(asOf), ForeignOrHomeType::Home)
                 : OpenTargetBalance(source, ForeignOrHomeType::Home))
        .GetPennies();
}

std::int64_t SumOfEverything() {
    DBMgr::Statement read("SELECT sum(amount) FROM line WHERE posting = 1");
    // A query that gives no row returns -1, which cannot pass for a balanced journal.
    return read.Step() ? read.Int(0) : -1;
}

TEST(Postings, OfAnInvoiceAreOpenUntilPaid) {
    Company company;
    const auto invoice = company.Invoice("Alpha", "2024-01-10", {{"Sales", 300}, {"Services", 200}});
    const auto payment = company.Payment("Alpha", "2024-01-20", 200, {{invoice, 200}});
    EXPECT_EQ(company.Balance("Receivables"), 30000);
    EXPECT_EQ(company.Balance("Checking"), 20000);
    EXPECT_EQ(Open(invoice), 30000);
    EXPECT_EQ(Open(invoice, "2024-01-15"), 50000);
    // A payment counts on its own day already; the day before the invoice, below, nothing is open.
    EXPECT_EQ(Open(invoice, "2024-01-20"), 30000);
    EXPECT_EQ(Open(invoice, "2024-01-09"), 0);
    TransTag lines;
    ASSERT_TRUE(lines.ReadTrans(payment));
    EXPECT_EQ(lines.GetTarget(1).GetOpenBalance().GetPennies(), 0);

    EXPECT_TRUE(DeleteTransaction(payment));
    EXPECT_EQ(Open(invoice), 50000);
    EXPECT_EQ(SumOfEverything(), 0);
}

std::int64_t CreditOf(std::uint32_t payment) {
    TransTag lines;
    EXPECT_TRUE(lines.ReadTrans(payment));
    return lines.GetTarget(1).GetOpenBalance().GetPennies();
}

TEST(Postings, GiveBackWhatTwoUsersPaidOfOneInvoice) {
    Company company;
    const auto invoice = company.Invoice("Alpha", "2024-01-10", {{"Sales", 100}});
    CReceivedPayment* made = nullptr;
    CReceivedPayment::Create(new TXNConfirm, made);
    const std::unique_ptr<CReceivedPayment> early(made);
    early->SetTransDate(Day("2024-01-20"));
    early->SetName(company.Name("Alpha", NameTypeType::Customer));
    early->SetAccount(company.Account("Checking"));
    early->SetAmount(60_usd);
    // The form is filled in while the invoice is still unpaid, but saved after the other user's
    // payment has taken all of it.
    early->InvoiceRows().front()->payment = 60_usd;
    const auto late = company.Payment("Alpha", "2024-01-25", 100, {{invoice, 100}});  // the other user's
    ASSERT_GE(early->Save(), 0);
    EXPECT_EQ(Open(invoice), 0);
    EXPECT_EQ(CreditOf(early->GetNumber()), 0);
    // The invoice takes 60.00 from this payment and keeps 40.00 of the later one, whose other
    // 60.00 becomes a credit.
    EXPECT_EQ(CreditOf(late), -6000);
}

TEST(Postings, TellWhatIsStillToBeInvoicedOfASalesOrder) {
    Company company;
    company.Part("Widget", 10, 25);
    const auto order = company.SalesOrder("Alpha", "2024-01-10", {{"Widget", 5_pcs}, {"Advice", 40}});
    const auto invoice = company.Invoice("Alpha", "2024-01-20", {{"Widget", 2_pcs}});
    // Five widgets at 25.00 and 40.00 of advice. An invoice that is not linked to the order takes
    // nothing from it.
    EXPECT_EQ(Open(order), 16500);
    DBMgr::Statement link(
        "INSERT INTO link (type, date, role, line_trans, line_id, line_view, other_trans, other_line, "
        "other_view, "
        "quantity) SELECT 21, 0, 1, o.trans_id, o.id, 27, i.trans_id, i.id, 4, -200000 FROM line o, line i "
        "WHERE o.trans_id = ? AND o.line_no = 1 AND i.trans_id = ? AND i.line_no = 1 AND i.kind = 0");
    link.Bind(1, std::int64_t{order});
    link.Bind(2, std::int64_t{invoice});
    EXPECT_TRUE(link.Run());
    // The link was written past the journal, so the derived figures must be made anew on
    // reopening.
    EXPECT_TRUE(DBMgr::Statement("INSERT OR REPLACE INTO schema_part VALUES ('journal-derived', 0)").Run());
    company.Reopen();
    // Two pieces are invoiced, which leaves 3 x 25.00 + 40.00.
    EXPECT_EQ(Open(order), 11500);
    // Though the link was written with date 0, it takes nothing away before the invoice's day.
    EXPECT_EQ(Open(order, "2024-01-15"), 16500);
}

TEST(Postings, CostSoldGoodsAtTheAverageOfTheStock) {
    Company company;
    company.Part("Widget", 4, 9);
    company.Bill("Vale", "2024-01-02", {{.what = "Widget", .amount = 40, .quantity = 10_pcs}});
    company.Invoice("Alpha", "2024-01-03", {{"Widget", 3_pcs}});
    // Ten pieces for 40.00 cost 4.00 each, so three cost 12.00 and 28.00 stays in stock.
    EXPECT_EQ(company.Balance("Cost"), 1200);
    EXPECT_EQ(company.Balance("Stock"), 2800);
    EXPECT_EQ(company.Balance("Sales"), -2700);
    company.Bill("Vale", "2024-01-04", {{.what = "Widget", .amount = 30, .quantity = 5_pcs}});
    company.Invoice("Alpha", "2024-01-05", {{"Widget", 8_pcs}});
    // Seven pieces for 28.00 and five for 30.00 make twelve for 58.00. Eight of them cost 38.67,
    // rounded from 38.666.
    EXPECT_EQ(company.Balance("Cost"), 1200 + 3867);
    EXPECT_EQ(company.Balance("Stock"), 5800 - 3867);
    EXPECT_EQ(SumOfEverything(), 0);
    EXPECT_TRUE(VoidTransaction(company.Invoice("Alpha", "2024-01-06", {{"Widget", 2_pcs}})));
    // The voided invoice must take its cost back with it.
    EXPECT_EQ(company.Balance("Cost"), 1200 + 3867);
}

}  // namespace
