#include <gtest/gtest.h>

#include "host/foundation/settings.h"
#include "tests/engine/transactions/company.h"

namespace {

using Lines = std::vector<std::string>;

TEST(TransactionDetail, ExplainsChecksByTheirLines) {
    SmallBooks books;
    ReportOf report(rpt::kCheckDetail, "2024-01-01", "2024-01-31");
    EXPECT_EQ(report.Lines({kColAccount, kColPaidAmount, kColAmount}),
              (Lines{"Checking - -1,000.00", "Rent -600.00 600.00", "Supplies -400.00 400.00"}));
    EXPECT_EQ(report.Row("TOTAL", {kColPaidAmount, kColAmount}), "-1,000.00 1,000.00");
}

TEST(TransactionDetail, ExplainsDepositsByWhatWasPaid) {
    SmallBooks books;
    ReportOf report(rpt::kDepositDetail, "2024-01-01", "2024-01-31");
    EXPECT_EQ(report.Lines({kColType, kColName, kColAmount}),
              (Lines{"Payment Alpha 200.00", "Invoice Alpha 300.00", "- Alpha 200.00"}));
}

// What was allowed off is neither money nor a sale.
TEST(TransactionDetail, AddsUpToTheMoneyInSpiteOfDiscounts) {
    Company company;
    CItem discount = company.Service("Discount", 0, "Discounts Given");
    discount.SetType(ItemTypeType::Discount);
    ASSERT_TRUE(discount.WriteToDisk());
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
    const auto check = [](const char* day, const Lines& lines, const char* total) {
        ReportOf deposits(rpt::kDepositDetail, day, day);
        EXPECT_EQ(deposits.Lines({kColAccount, kColAmount}), lines);
        EXPECT_EQ(deposits.Row("TOTAL", {kColAmount}), total);
    };
    check("2024-01-10", {"Checking 270.00", "Sales -300.00", "Discounts Given 30.00"}, "-270.00");
    check("2024-01-20",
          {"Checking 262.00", "Discounts Given -8.00", "Sales 300.00", "Discounts Given -30.00"}, "262.00");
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
    EXPECT_EQ(report.Lines({kColNum, kColAvgDaysToPay}), (Lines{"1 10.00", "2 20.00"}));
    EXPECT_EQ(report.Row("Total Alpha", {kColAvgDaysToPay}), "15.00");
}

// Prepayments come from other programs, which write them like this.
std::uint32_t Prepay(Company& company, std::uint32_t order) {
    const std::uint32_t payment = company.Payment("Alpha", "2024-02-01", 100);
    const std::int32_t held =
        company.Account("Held for customers", AccntTypeType::OtherCurrentLiability).GetRecNum();
    Write("UPDATE line SET account_id = ? WHERE trans_id = ? AND line_no = 1", {held, payment});
    Write("UPDATE line SET other_id = ? WHERE trans_id = ? AND line_no = 0", {held, payment});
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
    EXPECT_EQ(report.Row("Total Alpha", amounts), "100.00 60.00");
    EXPECT_EQ(report.Row("TOTAL", amounts), "100.00 60.00");

    SetSetting("Format", "DecimalPoint", ",");
    EXPECT_EQ(ReportOf(rpt::kOpenSalesOrdersByCustomer, "2024-01-01", "2024-12-31")
                  .Row("TOTAL", {kColPrepaymentOpenBalance}),
              "60,00");
    SetSetting("Format", "DecimalPoint", ".");
}

}  // namespace
