#include <gtest/gtest.h>

#include "tests/support/reportof.h"

namespace {

constexpr int kLiability = 250, kRevenue = 251;

class SalesTax : public testing::Test {
protected:
    // Every sale owes 8 percent to the city for what is taxable.
    SalesTax() {
        CItem tax(kNewElement);
        tax.SetName("City tax");
        tax.SetType(ItemTypeType::SalesTax);
        BalType rate = 8_usd;
        rate.SetMbits(kBalPercent);
        tax.SetSalesPrice(rate);
        tax.SetTaxAgency(company.Name("City", NameTypeType::Vendor));
        EXPECT_TRUE(tax.WriteToDisk());
        const std::string record = std::to_string(tax.GetRecNum());
        company.Prefer({{"IsSalesTaxEnabled", "1"}, {"DefaultTaxItem", record.c_str()}});
    }
    void Sell(const char* date, const BalType& taxable, const BalType& free) {
        CInvoice* made = nullptr;
        CInvoice::Create(nullptr, made);
        const std::unique_ptr<CInvoice> invoice(made);
        invoice->SetTransDate(Day(date));
        invoice->SetName(company.Name("Alpha", NameTypeType::Customer));
        for (const auto& [code, amount] : {std::pair{"Tax", taxable}, std::pair{"Non", free}}) {
            CDocLine* line = nullptr;
            invoice->AddItemLine(line);
            line->SetItem(work);
            line->SetAmount(-amount);
            line->SetSalesTaxCode(
                CSalesTaxCode(EdListStringToItem(EdListTypeToList(EdListTypeType::SalesTaxCodes), code)));
        }
        EXPECT_EQ(invoice->Save(), 0);
    }
    Company company;
    CItem work = company.Service("Work", 10, "Sales");
};

TEST_F(SalesTax, IsOwedForTaxableSales) {
    Sell("2024-01-10", 100_usd, 30_usd);
    Sell("2024-01-20", 50_usd, 20_usd);
    Sell("2024-02-10", 900_usd, 900_usd);
    ReportOf liability(kLiability, "2024-01-01", "2024-01-31");
    EXPECT_EQ(liability.Row("City tax"), "200.00 50.00 150.00 8.0% 12.00 12.00");
    EXPECT_EQ(ReportOf(kRevenue, "2024-01-01", "2024-01-31").Row("TOTAL"), "50.00 150.00 200.00");
}

}  // namespace
