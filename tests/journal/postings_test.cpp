#include <gtest/gtest.h>

#include "host/journal/openbalance.h"
#include "tests/support/company.h"

namespace {

std::int64_t Open(std::uint32_t transaction, const char* asOf = nullptr) {
    TargType source;
    EXPECT_TRUE(source.ReadFromMaster(transaction));
    return (asOf ? DatedOpenBalance(source, Day(asOf), ForeignOrHomeType::Home)
                 : OpenTargetBalance(source, ForeignOrHomeType::Home))
        .GetPennies();
}

std::int64_t SumOfEverything() {
    DBMgr::Statement read("SELECT sum(amount) FROM line WHERE posting = 1");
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
    EXPECT_EQ(Open(invoice, "2024-01-20"), 30000);
    EXPECT_EQ(Open(invoice, "2024-01-09"), 0);
    TransTag lines;
    ASSERT_TRUE(lines.ReadTrans(payment));
    EXPECT_EQ(lines.GetTarget(1).GetOpenBalance().GetPennies(), 0);

    EXPECT_TRUE(DeleteTransaction(payment));
    EXPECT_EQ(Open(invoice), 50000);
    EXPECT_EQ(SumOfEverything(), 0);
}

TEST(Postings, CostSoldGoodsAtTheAverageOfTheStock) {
    Company company;
    company.Part("Widget", 4, 9);
    company.Bill("Vale", "2024-01-02", {{.what = "Widget", .amount = 40, .quantity = 10_pcs}});
    company.Invoice("Alpha", "2024-01-03", {{"Widget", 3_pcs}});
    EXPECT_EQ(company.Balance("Cost"), 1200);
    EXPECT_EQ(company.Balance("Stock"), 2800);
    EXPECT_EQ(company.Balance("Sales"), -2700);
    company.Bill("Vale", "2024-01-04", {{.what = "Widget", .amount = 30, .quantity = 5_pcs}});
    company.Invoice("Alpha", "2024-01-05", {{"Widget", 8_pcs}});
    EXPECT_EQ(company.Balance("Cost"), 1200 + 3867);
    EXPECT_EQ(company.Balance("Stock"), 5800 - 3867);
    EXPECT_EQ(SumOfEverything(), 0);
}

}  // namespace
