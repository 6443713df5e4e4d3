/*
 * Checks the figures of reports that follow money from one transaction to another: check and
 * deposit details, transaction history, days to pay and prepayments. Each test enters its
 * transactions through a company of its own and then adds by SQL the links and changes that those
 * calls do not make. Settle does this for settlements and reopens the books, so it comes after the
 * transactions it ties together and before the reports that show them. The company's calls take
 * whole amounts, while the SQL and its links work in cents.
 */
#include <gtest/gtest.h>

#include "host/foundation/settings.h"
#include "host/shell/reporttypes.h"
#include "tests/engine/transactions/company.h"
#include "tests/support/shownreport.h"

namespace {

using Lines = std::vector<std::string>;

TEST(TransactionDetail, ExplainsChecksByTheirLines) {
    SmallBooks books;
    ReportOf report(rpt::kCheckDetail, "2024-01-01", "2024-01-31");
    // The first line is the money that left the bank. Below it each expense shows its amount and,
    // with the sign of the money, the part paid of it.
    EXPECT_EQ(report.Lines({kColAccount, kColPaidAmount, kColAmount}),
              (Lines{"Checking - -1,000.00", "Rent -600.00 600.00", "Supplies -400.00 400.00"}));
    // The bank line stays out of the amount's total; with it, -1,000.00 and 1,000.00 would cancel
    // out.
    EXPECT_EQ(report.Row("TOTAL", {kColPaidAmount, kColAmount}), "-1,000.00 1,000.00");
}

TEST(TransactionDetail, ExplainsDepositsByWhatWasPaid) {
    SmallBooks books;
    ReportOf report(rpt::kDepositDetail, "2024-01-01", "2024-01-31");
    // The 200.00 paid are spread over the invoice's lines of 300.00 and 200.00 by their share: 200
    // x 300 / 500 = 120.00 and 200 x 200 / 500 = 80.00. The deposit of February lies outside the
    // range.
    EXPECT_EQ(report.Lines({kColType, kColName, kColAmount}),
              (Lines{"Payment Alpha 200.00", "Invoice Alpha 120.00", "- Alpha 80.00"}));
}

// As other programs link them, by the numbers of their lines. The books work out the rest when they open.
struct Link {
    int type;
    std::uint32_t settled;
    int settledLine;
    std::uint32_t by;
    // The amount keeps its sign: -20000 stands for -200.00.
    int byLine, cents;
};
// Writes one link for each entry, dated like the transaction that settles, and then reopens the
// books. The transactions have to exist already, and reports are made after this call.
void Settle(Company& company, std::initializer_list<Link> links) {
    for (const Link& link : links) {
        // The values follow the question marks, so type and cents come first. A line number that
        // does not exist matches no row of the join, and no link is written for it.
        Write(
            "INSERT INTO link (type, role, date, line_trans, line_id, line_view, other_trans, other_line, "
            "other_view, amount) SELECT ?, 1, b.date, a.trans_id, a.id, a.view, b.trans_id, b.id, b.view, ? "
            "FROM line a, line b WHERE a.trans_id = ? AND a.line_no = ? AND b.trans_id = ? AND b.line_no = ?",
            {link.type, link.cents, link.settled, link.settledLine, link.by, link.byLine});
    }
    // Setting the version back makes the books work out their derived figures again on opening,
    // this time with the new links.
    Write("UPDATE schema_part SET version = 0 WHERE name = 'journal-derived'", {});
    company.Reopen();
}

// Journal entries are settled themselves, documents stand opposite to what was paid of them.
TEST(TransactionDetail, AddsUpToTheMoneyWhateverItSettled) {
    Company company;
    company.Name("Vera", NameTypeType::Vendor);
    const auto owed = company.Journal("2024-01-01", {{"Capital", 200}, {"Payables", -200, "Vera"}});
    const auto bill = company.Bill("Vera", "2024-01-05", {{"Rent", 100}});
    // 200.00 of it settle the journal entry and 40.00 a part of the bill.
    const auto check = company.Check("Vera", "2024-01-15", {{"Payables", 240, "Vera"}});
    const auto owing = company.Journal("2024-01-01", {{"Capital", -500}, {"Receivables", 500, "Cora"}});
    const auto invoice = company.Invoice("Cora", "2024-01-05", {{"Sales", 60}, {"Fees", 40}});
    // 50.00 go to the invoice here and 500.00 to the journal entry through Settle, which leaves
    // 150.00 of the 700.00 unused.
    const auto payment = company.Payment("Cora", "2024-02-10", 700, {{invoice, 50}});
    Settle(company,
           {{3, owed, 1, check, 1, -20000}, {3, bill, 0, check, 1, -4000}, {2, owing, 1, payment, 1, 50000}});
    ReportOf checks(rpt::kCheckDetail, "2024-01-01", "2024-01-31");
    // The settled entry shows up as its own Payables line, whereas the bill is replaced by what it
    // was for: Rent with its full 100.00, of which 40.00 were paid.
    EXPECT_EQ(checks.Lines({kColAccount, kColPaidAmount, kColAmount}),
              (Lines{"Checking - -240.00", "Payables -200.00 200.00", "Rent -40.00 100.00"}));
    EXPECT_EQ(checks.Row("TOTAL", {kColPaidAmount, kColAmount}), "-240.00 300.00");
    ReportOf deposits(rpt::kDepositDetail, "2024-02-01", "2024-02-29");
    // Half of the invoice was paid, so its 60.00 and 40.00 count with 30.00 and 20.00. With 150.00
    // and 500.00 they make up the 700.00 again.
    EXPECT_EQ(
        deposits.Lines({kColAccount, kColAmount}),  // the rest stays the customer's credit
        (Lines{"Checking 700.00", "Receivables 150.00", "Receivables 500.00", "Sales 30.00", "Fees 20.00"}));
    EXPECT_EQ(deposits.Row("TOTAL", {kColAmount}), "700.00");
}

// A check of December comes back in January: what December earned stays, and the invoice is open again.
TEST(TransactionDetail, TakesBackWhatBouncedOnItsDay) {
    Company company;
    const auto invoice = company.Invoice("Alpha", "2023-12-01", {{"Sales", 100}});
    company.Payment("Alpha", "2023-12-20", 100, {{invoice, 100}});
    // The entry takes the money out of the bank and charges the customer again.
    const auto bounced = company.Journal("2024-01-05", {{"Checking", -100}, {"Receivables", 100, "Alpha"}});
    // The negative link takes back the settlement of the invoice without touching the payment of
    // December.
    Settle(company, {{5, invoice, 0, bounced, 1, -10000}});
    const auto sales = [](const char* from, const char* to) {
        return ReportOf(rpt::kProfitAndLoss, from, to,
                        [](ReportDefTag& report) { report.basis = kCashBasis; })
            .Row("Sales");
    };
    EXPECT_EQ(sales("2023-12-01", "2023-12-31"), "100.00");
    // The loss of income falls on the day of the entry, so January shows -100.00 and December
    // keeps its figure.
    EXPECT_EQ(sales("2024-01-01", "2024-01-31"), "-100.00");
    EXPECT_EQ(ReportOf(rpt::kOpenInvoices, "", "2024-01-31").Lines({kColType, kColOpenBalance}),
              Lines{"Invoice 100.00"});
}

// Of 300.00 an invoice over 100.00 took its part, and half of the rest was sent back: that is no class's
// money.
TEST(TransactionDetail, SendsBackMoneyThatNoClassEarned) {
    Company company;
    company.Prefer({{"UseClasses", "1"}});
    const auto invoice = company.Invoice("Alpha", "2024-01-10", {{"Sales", 100, "", "East"}});
    const auto payment = company.Payment("Alpha", "2024-01-20", 300, {{invoice, 100}});
    const auto refund = company.Check("Alpha", "2024-01-25", {{"Receivables", 100, "Alpha"}});
    // The refund is tied to the payment and not to the invoice, so it lowers only the 200.00 that
    // were left over.
    Settle(company, {{5, payment, 1, refund, 1, -10000}});
    ReportOf report(rpt::kBalanceSheetByClass, "2024-01-01", "2024-01-31");
    // The columns are East, no class and the total. East keeps the 100.00 its invoice earned, and
    // of the 200.00 above that 100.00 are left without a class.
    EXPECT_EQ(report.Row("Checking"), "100.00 100.00 200.00");
    // The invoice is settled, so East owes nothing; the customer's remaining credit of 100.00
    // stands under no class.
    EXPECT_EQ(report.Row("Receivables"), "0.00 -100.00 -100.00");
}

// A payment and a write-off settle the invoice, and each is settled by it.
TEST(TransactionHistory, AddsUpToWhatWasPaid) {
    Company company;
    // Lists the paid amounts in the history of one transaction: its own sum first, then what it is
    // settled with, then what is left.
    const auto history = [](std::uint32_t transaction) {
        ReportOf report(rpt::kTransactionHistory, "2024-01-01", "2024-12-31", [=](ReportDefTag& def) {
            def.critEdit.critTransFrom = def.critEdit.critTransTo = transaction;
            def.critEdit.critSwitch2 = 0;  // pending ones, too
            def.critEdit.critSwitch3 = 1;
            def.bits2.Set(RptBit2::ShowDetail);
        });
        return report.Lines({kColPaidAmount});
    };
    const auto invoice = company.Invoice("Cora", "2024-01-05", {{"Sales", 180}});
    const auto payment = company.Payment("Cora", "2024-01-10", 100, {{invoice, 100}});
    const auto writeOff = company.Journal("2024-02-01", {{"Bad Debts", 80}, {"Receivables", -80, "Cora"}});
    Settle(company, {{2, invoice, 0, writeOff, 1, 8000}});
    EXPECT_EQ(history(invoice), (Lines{"180.00", "100.00", "80.00", "0.00", "-"}));  // and what is open
    // Seen from the other side, the payment was used up by the invoice, 100.00 - 100.00.
    EXPECT_EQ(history(payment), (Lines{"100.00", "100.00", "0.00", "-"}));
    EXPECT_EQ(history(writeOff), (Lines{"80.00", "80.00", "0.00", "-"}));
    const auto small = company.Invoice("Abel", "2024-01-05", {{"Sales", 30}});
    // Only 30.00 of the 50.00 found an invoice, so 20.00 are left.
    EXPECT_EQ(history(company.Payment("Abel", "2024-01-10", 50, {{small, 30}})),
              (Lines{"50.00", "30.00", "20.00", "-"}));
    const auto unpaid = company.Invoice("Beth", "2024-01-05", {{"Sales", 70}});
    company.Payment("Beth", "2024-01-10", 70, {{unpaid, 70}});
    const auto bounced = company.Journal("2024-01-15", {{"Checking", -70}, {"Receivables", 70, "Beth"}});
    // The negative link stands beside the first settlement and does not replace it: 70.00 - 70.00
    // is nothing paid, and the whole 70.00 is open again.
    Settle(company, {{5, unpaid, 0, bounced, 1, -7000}});
    EXPECT_EQ(history(unpaid), (Lines{"0.00", "70.00", "-70.00", "70.00", "-"}));
    EXPECT_EQ(history(bounced), (Lines{"-70.00", "-70.00", "0.00", "-"}));
    const auto pending = company.SalesReceipt("Cora", "2024-02-05", {{"Sales", 200}});
    // Transaction and lines each carry the mark, so both tables are changed to agree.
    for (const char* table :
         {"UPDATE trans SET posting = 0 WHERE id = ?", "UPDATE line SET posting = 0 WHERE trans_id = ?"})
        Write(table, {pending});
    // What does not count yet shows a blank, not a zero.
    EXPECT_EQ(history(pending).front(), "-");

    // A tenth is retained on an account of its own, and a credit settles a part of the rest.
    company.Account("Retentions", AccntTypeType::Receivable);
    // This payment names no invoice, so all of it can be linked by hand below.
    const auto early = company.Payment("Dunn", "2024-01-20", 30);
    const auto built = company.Invoice("Dunn", "2024-01-05", {{"Sales", 500}, {"Retentions", -50, "Dunn"}});
    const auto credit = company.CreditMemo("Dunn", "2024-01-25", {{"Sales", 70}, {"Sales", 50}});
    // The early payment settles 30.00 of the retention, the credit 100.00 of the main sum.
    Settle(company, {{2, built, 2, early, 1, 3000}, {5, built, 0, credit, 0, 10000}});
    // The credit's 100.00 are spread over its lines of 70.00 and 50.00: 100 x 70 / 120 = 58.33 and
    // 41.67. With the 30.00 that makes 130.00, and 500.00 - 130.00 = 370.00 is open on both
    // accounts together.
    EXPECT_EQ(history(built), (Lines{"130.00", "30.00", "58.33", "41.67", "370.00", "-"}));
    // The credit is worth 120.00 and 100.00 of it are used, so 20.00 remain, with the sign of a
    // credit.
    EXPECT_EQ(history(credit), (Lines{"-100.00", "-100.00", "-", "-20.00", "-"}));
}

// A payment is no part of what was invoiced.
TEST(TransactionHistory, LeavesTheTotalBlankForWhichNothingCounts) {
    Company company;
    const auto invoice = company.Invoice("Cora", "2024-01-05", {{"Sales", 180}});
    company.Payment("Cora", "2024-01-10", 100, {{invoice, 100}});
    ReportOf history(rpt::kTransactionHistory, "2024-01-01", "2024-12-31", [=](ReportDefTag& def) {
        def.critEdit.critTransFrom = def.critEdit.critTransTo = invoice;
        def.critEdit.critSwitch3 = 1;
        def.bits2.Set(RptBit2::ShowDetail);
    });
    // The amount's total is blank and not zero, while the paid column still adds up the 100.00.
    EXPECT_EQ(history.Row("TOTAL", {kColAmount, kColPaidAmount}), "- 100.00");
}

// The items of a sale stand on the other side than its money.
TEST(TransactionHistory, AddsUpTheMoneyOfADeposit) {
    Company company;
    const auto payment = company.Payment("Cora", "2024-01-10", 100);
    const auto sale = company.SalesReceipt("Dunn", "2024-01-10", {{"Sales", 60}, {"Fees", 50}});
    // The deposit moves on the money of both: 100.00 from the payment and 60.00 + 50.00 from the
    // sale.
    const auto deposit = company.Deposit("2024-01-12", {{"Checking", 100}, {"Checking", 110}});
    Settle(company, {{15, payment, 0, deposit, 1, 10000}, {15, sale, 0, deposit, 2, 11000}});
    ShownReport history(rpt::kTransactionHistory, "2024-01-01", "2024-12-31");
    history.Change([=](ReportDefTag& def) {
        def.critEdit.critTransFrom = def.critEdit.critTransTo = deposit;
        def.critEdit.critSwitch3 = 1;
        def.bits2.Set(RptBit2::ShowDetail);
    });
    // 100.00 + 110.00, with the blank cells of the columns in between.
    EXPECT_NE(history.Text().find("TOTAL |  |  |  |  |  |  | 210.00"), std::string::npos) << history.Text();
}

// What was allowed off is neither money nor a sale.
TEST(TransactionDetail, AddsUpToTheMoneyInSpiteOfDiscounts) {
    Company company;
    CItem discount = company.Service("Discount", 0, "Discounts Given");
    discount.SetType(ItemTypeType::Discount);
    ASSERT_TRUE(discount.WriteToDisk());
    // The same lines serve for a sale paid at once and for an invoice, each worth 300.00 - 30.00 =
    // 270.00.
    const DocumentLines sale = {{"Sales", 300}, {"Discount", -30}};
    company.SalesReceipt("Abel", "2024-01-10", sale);
    const std::uint32_t payment =
        company.Payment("Abel", "2024-01-20", 270, {{company.Invoice("Abel", "2024-01-11", sale), 270}});
    // 8.00 for paying early
    Write("UPDATE line SET amount = amount - 800 WHERE trans_id = ? AND line_no = 0", {payment});
    Write(
        "INSERT INTO line (trans_id, line_no, view, date, posting, account_id, amount) "
        "SELECT trans_id, 2, view, date, posting, ?, 800 FROM line WHERE trans_id = ? AND line_no = 0",
        {company.Account("Discounts Given").GetRecNum(), payment});
    // The range is a single day, so each call sees one deposit alone.
    const auto check = [](const char* day, const Lines& lines, const char* total) {
        ReportOf deposits(rpt::kDepositDetail, day, day);
        EXPECT_EQ(deposits.Lines({kColAccount, kColAmount}), lines);
        EXPECT_EQ(deposits.Row("TOTAL", {kColAmount}), total);
    };
    check("2024-01-10", {"Checking 270.00", "Sales 300.00", "Discounts Given -30.00"}, "270.00");
    // The 8.00 belong to the payment and the 30.00 to the invoice, so they stay two lines: 300.00
    // - 30.00 - 8.00 = 262.00.
    check("2024-01-20",
          {"Checking 262.00", "Discounts Given -8.00", "Sales 300.00", "Discounts Given -30.00"}, "262.00");
}

// Somebody who sees sales, and no journal entries.
void LogInAsSeller(Company& company) {
    company.Sql("INSERT INTO role VALUES (9, 'Sales')");
    company.Sql("INSERT INTO role_right VALUES (9, 0, 3), (9, 1, 3)");
    company.Sql("INSERT INTO app_user (name, role_id) VALUES ('Seller', 9)");
    // Opens the same books again under the new user, and reports made from here on run with that
    // role. A failed assertion leaves only this function, not the test that called it.
    ASSERT_TRUE(CompanyFile::Open(GetWZCurDataFSSpec(), "Seller", false, OpenMode::Silent));
}

TEST(DaysToPay, CountToTheLastPayment) {
    Company company;
    const auto first = company.Invoice("Alpha", "2024-01-01", {{"Sales", 100}}, {.number = "1"});
    const auto second = company.Invoice("Alpha", "2024-01-01", {{"Sales", 100}}, {.number = "2"});
    company.Invoice("Alpha", "2024-01-01", {{"Sales", 100}}, {.number = "3"});
    company.Payment("Alpha", "2024-01-11", 100, {{first, 100}});
    company.Payment("Alpha", "2024-01-06", 30, {{second, 30}});
    company.Payment("Alpha", "2024-01-21", 70, {{second, 70}});
    ReportOf report(rpt::kAverageDaysToPay, "2024-01-01", "2024-12-31");
    // The second invoice counts 20 days to the payment that completed it, not the 5 to the first.
    // The third is unpaid and has no line.
    EXPECT_EQ(report.Lines({kColNum, kColAvgDaysToPay}), (Lines{"1 10.00", "2 20.00"}));
    // (10 + 20) / 2.
    EXPECT_EQ(report.Row("Total Alpha", {kColAvgDaysToPay}), "15.00");
}

// 40 days for an invoice of which a tenth is retained, 10 for the other.
TEST(DaysToPay, CountAnInvoiceWithARetentionOnce) {
    Company company;
    company.Account("Retentions", AccntTypeType::Receivable);
    company.Service("Retention", 0, "Retentions");
    const auto first = company.Invoice("Alpha", "2024-01-01", {{"Sales", 100}, {"Retention", -10, "Alpha"}});
    const auto second = company.Invoice("Alpha", "2024-01-01", {{"Sales", 100}});
    company.Payment("Alpha", "2024-01-21", 90, {{first, 90}});
    company.Payment("Alpha", "2024-01-11", 100, {{second, 100}});
    // The retention comes in 40 days after the invoice, the 90.00 after 20. The invoice is paid
    // only with the later of them.
    const auto rest = company.Journal("2024-02-10", {{"Checking", 10}, {"Retentions", -10, "Alpha"}});
    Settle(company, {{2, first, 2, rest, 1, 1000}});
    ReportOf list(rpt::kAverageDaysToPay, "2024-01-01", "2024-12-31");
    // (40 + 10) / 2 = 25.00. Counting the two parts of the first invoice separately would give (20
    // + 40 + 10) / 3 = 23.33.
    EXPECT_EQ(list.Row("Total Alpha", {kColAvgDaysToPay}), "25.00");
    EXPECT_EQ(ShownReport(rpt::kAverageDaysToPaySummary).Cell("Alpha"), "25.00");
    LogInAsSeller(company);
    // The 40 days rest on a journal entry, which this user may not see, and the average has to
    // stay the same.
    EXPECT_EQ(ReportOf(rpt::kAverageDaysToPay, "2024-01-01", "2024-12-31").Row("TOTAL", {kColAvgDaysToPay}),
              "25.00");
}

// Alpha took 10 days this year and 40 the year before, Beta 20. What another customer owes for a refund was
// paid at once.
TEST(DaysToPay, AreDaysBesideAnotherYearAndWithAFilter) {
    Company company;
    // Bills 50.00 and has it paid in full, so the days are those between the two dates.
    const auto pay = [&](const char* customer, const char* billed, const char* paid) {
        company.Payment(customer, paid, 50, {{company.Invoice(customer, billed, {{"Sales", 50}}), 50}});
    };
    pay("Alpha", "2023-01-01", "2023-02-10");
    pay("Alpha", "2024-01-01", "2024-01-11");
    pay("Beta", "2024-01-01", "2024-01-21");
    company.Name("Gamma", NameTypeType::Customer);
    const auto refund = company.Check("Gamma", "2024-01-05", {{"Receivables", 30, "Gamma"}});
    company.Payment("Gamma", "2024-01-05", 30, {{refund, 30}});
    // (40 + 10 + 20) / 3. The refund was settled after 0 days; counting it would bring the average
    // down to 70 / 4 = 17.50.
    EXPECT_EQ(ReportOf(rpt::kAverageDaysToPay, "", "").Row("TOTAL", {kColAvgDaysToPay}), "23.33");
    EXPECT_EQ(ReportOf(rpt::kAverageDaysToPay, "2024-01-01", "").Row("TOTAL", {kColAvgDaysToPay}), "15.00");
    ShownReport days(rpt::kAverageDaysToPaySummary);
    // The total is the average over the three invoices, not over the two customers, which would be
    // 22.50.
    EXPECT_EQ(days.Text(), "  Alpha | 25.00\n  Beta | 20.00\nTOTAL | 23.33\n");
    days.Change([&](ReportDefTag& report) {
        EdListCritSetOne(report.critEdit.critName, company.Name("Alpha", NameTypeType::Customer).GetRecNum());
    });
    EXPECT_EQ(days.Text(), "  Alpha | 25.00\nTOTAL | 25.00\n");
    ShownReport compared(rpt::kAverageDaysToPaySummary, "2024-01-01", "2024-12-31");
    compared.Change([](ReportDefTag& report) { report.compareOptions.prevYear = true; });
    // Beta has no invoice in the year before, which leaves a blank and not 0 days, and the total
    // of that year is Alpha's 40 alone.
    EXPECT_EQ(compared.Text(), "  Alpha | 10.00 | 40.00\n  Beta | 20.00 | \nTOTAL | 15.00 | 40.00\n");
}

// Prepayments come from other programs, which write them like this.
std::uint32_t Prepay(Company& company, std::uint32_t order) {
    const std::uint32_t payment = company.Payment("Alpha", "2024-02-01", 100);
    const std::int32_t held =
        company.Account("Held for customers", AccntTypeType::OtherCurrentLiability).GetRecNum();
    // The credit line of the payment moves from the receivables to the liability, because the
    // money is held and settles nothing yet.
    Write("UPDATE line SET account_id = ? WHERE trans_id = ? AND line_no = 1", {held, payment});
    // The bank line names the account on the other side, which has to follow that change.
    Write("UPDATE line SET other_id = ? WHERE trans_id = ? AND line_no = 0", {held, payment});
    // Ties the order's sum to the held line of the payment with its full 100.00.
    Write(
        "INSERT INTO link (type, date, role, line_trans, line_id, line_view, other_trans, other_line, "
        "other_view, amount, other_reverse) SELECT 28, 20240201, 1, o.trans_id, o.id, 27, p.trans_id, p.id, "
        "7, "
        "10000, 1 FROM line o, line p WHERE o.trans_id = ? AND o.line_no = 0 AND p.trans_id = ? AND "
        "p.line_no = 1",
        {order, payment});
    return payment;
}

TEST(Prepayments, ShowWhatIsNotUsedYet) {
    Company company;
    company.Prefer({{"PrePaymentPresent", "1"}});
    const auto order = company.SalesOrder("Alpha", "2024-01-15", {{"Sales", 100}});
    const auto payment = Prepay(company, order);
    // 40.00 of the held money are used on what the customer owes.
    const auto use =
        company.Journal("2024-02-10", {{"Held for customers", 40}, {"Receivables", -40, "Alpha"}});
    Write(
        "INSERT INTO link (type, date, role, line_trans, line_id, line_view, other_trans, other_line, "
        "other_view, amount, line_reverse) SELECT 4, 20240210, 1, p.trans_id, p.id, 7, u.trans_id, u.id, 8, "
        "4000, 1 FROM line p, line u WHERE p.trans_id = ? AND p.line_no = 0 AND u.trans_id = ? AND u.line_no "
        "= 0",
        {payment, use});
    ReportOf report(rpt::kOpenPrepaymentsByCustomer, "2024-01-01", "2024-12-31");
    const ReportOf::Columns amounts = {kColPrepaymentAmount, kColPrepaymentOpenBalance};
    // The amount stays what was paid in, and 100.00 - 40.00 is still open.
    EXPECT_EQ(report.Row("Total Alpha", amounts), "100.00 60.00");
    EXPECT_EQ(report.Row("TOTAL", amounts), "100.00 60.00");
    // The end of the range decides what counts as used: links dated after that day are left out.
    const auto total = [&](const char* day) {
        return ReportOf(rpt::kOpenPrepaymentsByCustomer, "2024-01-01", day).Row("TOTAL", amounts);
    };
    EXPECT_EQ(total("2024-02-05"), "100.00 100.00");  // before any of it was used

    SetSetting("Format", "DecimalPoint", ",");
    // The same 60.00, written with the other decimal sign. The point is set again right after, as
    // the later figures expect it.
    EXPECT_EQ(ReportOf(rpt::kOpenSalesOrdersByCustomer, "2024-01-01", "2024-12-31")
                  .Row("TOTAL", {kColPrepaymentOpenBalance}),
              "60,00");
    SetSetting("Format", "DecimalPoint", ".");
    Write("DELETE FROM link WHERE type = 28", {});  // with the order
    EXPECT_EQ(total("2024-12-31"), "100.00 60.00");
    // The journal entry that used the 40.00 is out of this user's sight, yet the open balance must
    // still allow for it.
    LogInAsSeller(company);
    EXPECT_EQ(total("2024-12-31"), "100.00 60.00");
    // The larger link changes only the days from its date on, so the figure for 5 February stays.
    Write("UPDATE link SET amount = 10000 WHERE type = 4", {});  // all is used
    EXPECT_EQ(total("2024-02-05"), "100.00 100.00");
    EXPECT_EQ(total("2024-12-31"), "0.00 0.00");
    Write("DELETE FROM link WHERE type = 4", {});  // for no order, and nothing of it is used
    // Without the link the whole payment is open again, although the journal entry is still in the
    // books.
    EXPECT_EQ(total("2024-12-31"), "100.00 100.00");
}

// Alpha pays an invoice of 300.00 and two deposits at once. The second is for two orders.
TEST(Prepayments, AreThoseOfEachLineWhateverElseWasPaid) {
    Company company;
    company.Prefer({{"PrePaymentPresent", "1"}});
    company.Account("Held for customers", AccntTypeType::OtherCurrentLiability);
    const std::int32_t alpha = company.Name("Alpha", NameTypeType::Customer).GetRecNum();
    // Enters a payment as a journal entry, which can hold lines on several accounts, and then
    // marks it and its lines as the payments above are marked. The customer is written as the
    // source of each line.
    const auto pay = [&](const char* day, const DocumentLines& lines) {
        const std::uint32_t payment = company.Journal(day, lines);
        Write("UPDATE trans SET view = 7 WHERE id = ?", {payment});
        Write("UPDATE line SET view = 7, source_name_id = ? WHERE trans_id = ?", {alpha, payment});
        return payment;
    };
    const auto payment = pay("2024-02-01", {{"Checking", 900, "Alpha"},
                                            {"Receivables", -300, "Alpha"},
                                            {"Held for customers", -100, "Alpha"},
                                            {"Held for customers", -500}});
    // Writes one link dated with the later of its two lines. The comparisons in the SELECT give 1
    // or 0, so type 4 sets the first reverse mark and type 28 the second.
    const auto link = [](int type, std::uint32_t from, int line, std::uint32_t to, int other, int amount) {
        Write(
            "INSERT INTO link (type, date, role, line_trans, line_id, line_view, other_trans, other_line, "
            "other_view, amount, line_reverse, other_reverse) SELECT ?1, max(l.date, o.date), 1, l.trans_id, "
            "l.id, l.view, o.trans_id, o.id, o.view, ?6, ?1 = 4, ?1 = 28 FROM line l, line o "
            "WHERE l.trans_id = ?2 AND l.line_no = ?3 AND o.trans_id = ?4 AND o.line_no = ?5",
            {type, from, line, to, other, amount});
    };
    for (const int amount : {300, 200}) {
        const auto order = company.SalesOrder("Alpha", "2024-01-15", {{"Sales", amount}});
        link(28, order, 0, payment, 3, amount * 100);
    }
    const auto use = [&](const char* day, int line, int amount) {  // with 10.00 more, for what was sold
        const auto later = pay(day, {{"Checking", 10, "Alpha"},
                                     {"Held for customers", amount},
                                     {"Receivables", -amount - 10, "Alpha"}});
        // Only the held line is linked, so the 10.00 paid on top must not count as used.
        link(4, payment, line, later, 1, -amount * 100);
    };
    use("2024-02-10", 2, 40);
    use("2024-03-10", 3, 350);
    // The three days lie before, between and after the two uses, where 600.00, 560.00 and 210.00
    // are still held.
    for (const char* day : {"2024-02-05", "2024-02-15", "2024-12-31"}) {
        ReportOf report(rpt::kOpenPrepaymentsByCustomer, "2024-01-01", day);
        // A liability has a credit balance, hence the sign. The report has to agree with the
        // account itself, and the 300.00 paid on the invoice are in neither.
        const std::int64_t held = -company.Balance("Held for customers", day);
        EXPECT_EQ(report.Row("TOTAL", {kColPrepaymentAmount, kColPrepaymentOpenBalance}),
                  "600.00 " + std::to_string(held / 100) + ".00");
    }
    // Of the 500.00 held for both orders 350.00 are used. They take up the 300.00 of the first
    // order and then 50.00 of the second, which keeps 150.00.
    EXPECT_EQ(ReportOf(rpt::kOpenSalesOrdersByCustomer, "2024-01-01", "2024-12-31")
                  .Lines({kColPrepaymentOpenBalance}),
              (std::vector<std::string>{"0.00", "150.00"}));
}

}  // namespace
