// Trade with stock, orders and sales tax: what reports show of it, worked out by hand.
#include <gtest/gtest.h>

#include "host/lists/units.h"
#include "host/shell/reporttypes.h"
#include "tests/support/reportof.h"

namespace {

// Books are set up anew for each test, with inventory switched on and one part, Widget, bought at
// 4.00 and sold at 10.00. None of it is in stock until a test enters a bill.
class Trade : public testing::Test {
protected:
    Trade() {
        company.Prefer({{"Inventory", "1"}});
        company.Part("Widget", 4, 10);
    }
    // The range is the year 2024, so sales dated in 2023 show only where a report compares with
    // the year before.
    static ReportOf Report(StandardReportType type, const ReportOf::Change& change = {}) {
        return {type, "2024-01-01", "2024-12-31", change};
    }
    Company company;
};

// Five come in for 20.00, one of them is sold.
TEST_F(Trade, SellsOnePieceWhereNoQuantityIsEntered) {
    // An empty quantity is not zero: the line comes out as one piece at 10.00 and takes one piece
    // at 4.00 out of stock.
    const BalType none = refBalEmptyQty;
    company.Bill("Mill", "2024-01-02", {{"Widget", 5_pcs}});
    const std::uint32_t invoice = company.Invoice("Abel", "2024-01-03", {{"Widget", none}});
    // Balances are in cents: 20.00 less 4.00 for the piece that was sold.
    EXPECT_EQ(company.Balance("Stock"), 1600);
    // Two part payments make up the 10.00. On the cash basis each brings in a share of the sale,
    // and the shares have to add up to one piece and its cost of 4.00 again, not to two.
    company.Payment("Abel", "2024-01-05", 4, {{invoice, 4}});
    company.Payment("Abel", "2024-01-06", 6, {{invoice, 6}});
    ReportOf paid = Report(rpt::kSalesByItemSummary, [](ReportDefTag& report) { report.basis = kCashBasis; });
    // Quantity, amount, share of all sales, average price, cost, average cost, margin and its
    // percentage: 10.00 - 4.00 leaves 6.00, or 60% of the price.
    EXPECT_EQ(paid.Row("Widget"), "1 10.00 100.0% 10.00 4.00 4.00 6.00 60.0%");
}

// The receipt costs 5.00 a piece, whatever the vendor paid for those that went back before it came.
TEST_F(Trade, CostsWhatWasSoldEarlyByTheReceiptAlone) {
    // Stock runs below zero, to -2, -4 and then -7, before the bill lifts it to 3. What went out
    // earlier therefore gets its cost afterwards.
    company.Invoice("Abel", "2024-01-02", {{"Widget", 2_pcs}});
    company.BillCredit("Mill", "2024-01-03", {{.what = "Widget", .amount = 6, .quantity = 2_pcs}});
    company.Invoice("Abel", "2024-01-04", {{"Widget", 3_pcs}});
    company.Bill("Mill", "2024-01-05", {{.what = "Widget", .amount = 50, .quantity = 10_pcs}});
    // Five sold at 5.00; the two sent back cost 10.00 and brought 6.00.
    EXPECT_EQ(company.Balance("Cost"), 2500 + 400);
    // Three of the ten are left at 5.00. Cost and stock together, 29.00 + 15.00, make the 50.00
    // billed less the 6.00 credited.
    EXPECT_EQ(company.Balance("Stock"), 1500);
}

// Ten percent off what the subtotal sums up, then a fixed amount: 50.00 - 5.00 - 2.00.
TEST_F(Trade, TakesDiscountsOff) {
    const auto make = [](const char* name, ItemTypeType type, const BalType& price) {
        CItem item(kNewElement);
        item.SetName(name);
        item.SetType(type);
        item.SetSalesPrice(price);
        item.SetPostAccnt(CAccnt(EdListStringToItem(GetAccntListPtr(), "Sales")));
        EXPECT_TRUE(item.WriteToDisk());
    };
    BalType tenPercent = 10_usd;
    // The mark turns the 10.00 into ten percent. Without it the discount would be an amount of
    // money, like the voucher's 2.00.
    tenPercent.SetMbits(kBalPercent);
    make("Subtotal", ItemTypeType::Subtotal, 0_usd);
    make("Friends", ItemTypeType::Discount, tenPercent);
    make("Voucher", ItemTypeType::Discount, 2_usd);
    const BalType none = refBalEmptyQty;
    // The order of the lines matters: the subtotal sums up 30.00 + 20.00, and the ten percent are
    // taken of these 50.00, not of the 20.00 in the last Widget line, which would leave 46.00.
    company.Invoice(
        "Abel", "2024-01-02",
        {{"Widget", 3_pcs}, {"Widget", 2_pcs}, {"Subtotal", none}, {"Friends", none}, {"Voucher", none}});
    EXPECT_EQ(company.Balance("Receivables"), 4300);
}

// A subtotal is no sale, but it is chosen with the others by whoever marks the whole list.
TEST_F(Trade, StaysPositiveWithASubtotalAmongTheChosenItems) {
    CItem subtotal(kNewElement);
    subtotal.SetName("Subtotal");
    subtotal.SetType(ItemTypeType::Subtotal);
    ASSERT_TRUE(subtotal.WriteToDisk());
    company.Invoice("Abel", "2024-02-10", {{"Widget", 3_pcs}});
    ReportOf sales = Report(rpt::kSalesByCustomerSummary, [&](ReportDefTag& report) {
        const CItem widget(EdListStringToItem(EdListTypeToList(EdListTypeType::Items), "Widget"));
        report.critEdit.critItem.sel = 1;
        // Both record numbers go into the filter, though the invoice has no subtotal line at all.
        // The mere choice of the item must not turn the sign of the 30.00.
        report.critEdit.critItem.list = EdListSelHandle({widget.GetRecNum(), subtotal.GetRecNum()});
    });
    EXPECT_EQ(sales.Row("TOTAL"), "30.00");
}

TEST_F(Trade, ComparesSalesWithThoseOfTheYearBefore) {
    // This one bill covers the sales of both years, so each piece costs 4.00 in either.
    company.Bill("Mill", "2023-01-02", {{"Widget", 20_pcs}});
    company.Invoice("Abel", "2023-02-10", {{"Widget", 3_pcs}});
    company.Invoice("Abel", "2024-02-10", {{"Widget", 5_pcs}});
    ReportOf sales = Report(rpt::kSalesByItemSummary, [](ReportDefTag& report) {
        report.compareOptions.prevYear = report.compareOptions.prevYearChange = true;
    });
    // The last four figures are those of the comparison: 3 pieces for 30.00 the year before, and
    // the change to 5 for 50.00, which is 2 and 20.00.
    EXPECT_EQ(sales.Row("Widget"), "5 50.00 100.0% 10.00 20.00 4.00 30.00 60.0% 3 30.00 2 20.00");
}

// Nothing of what was bought and sold is waited for.
TEST_F(Trade, AddsUpWhatIsBackorderedOfOrdersAlone) {
    company.Bill("Mill", "2024-02-02", {{"Widget", 20_pcs}});
    company.Invoice("Abel", "2024-02-10", {{"Widget", 3_pcs}});
    // Each report is read in its total row, where the second figure is the backordered one. The
    // inventory report shows what is on hand, 20 - 3 = 17, the others what was sold or bought.
    const struct {
        StandardReportType type;
        const char *total, *quantities;
    } cases[] = {{rpt::kSalesByItemDetail, "TOTAL", "3 0"},
                 {rpt::kSalesByCustomerDetail, "TOTAL", "3 0"},
                 {rpt::kPurchasesByItemDetail, "TOTAL", "20 0"},
                 {rpt::kPurchasesByVendorDetail, "TOTAL", "20 0"},
                 {rpt::kInventoryItemKiroReport, "TOTAL As Of 12/31/2024", "17 0"}};
    for (const auto& [type, total, quantities] : cases)
        EXPECT_EQ(Report(type, Showing(kColBackordered)).Row(total, {kColQty, kColBackordered}), quantities)
            << type;
}

// Three dozen, another dozen, and five pieces that name no unit.
TEST_F(Trade, AddsUpDozensAndPieces) {
    company.Prefer({{"UoMFeature", "2"}});
    // The piece is the base with factor 1, and a dozen is 12 of it.
    AddUnit("Count", "ea", 1);
    const std::int32_t dozen = AddUnit("Count", "dozen", 12).GetRecNum();
    company.Sql("UPDATE unit SET abbreviation = 'dz' WHERE id = ?", {dozen});
    // The invoice is entered in pieces and its line is then given the unit by SQL. The invoice is
    // made while the values are gathered, so it exists before the statement runs; the dozen is ?1
    // and the invoice ?2.
    const auto sell = [&](const BalType& pieces, const char* sql) {
        company.Sql(sql, {dozen, company.Invoice("Abel", "2024-02-10", {{"Widget", pieces}})});
    };
    // A new report is made at each call, so that it sees the sales entered since the last one.
    const auto sold = [&] {
        ReportOf sales = Report(rpt::kSalesByItemDetail);
        return sales.Row("Total Widget", {kColQty, kColUnit}) + ", " + sales.Row("TOTAL", {kColQty});
    };
    constexpr const char* kInDozens = "UPDATE line SET unit_id = ?1 WHERE trans_id = ?2 AND line_no = 1";
    sell(36_pcs, kInDozens);
    sell(12_pcs, kInDozens);
    // 36 / 12 + 12 / 12 = 4, since both lines name the same unit.
    EXPECT_EQ(sold(), "4 dz, 4");
    company.Invoice("Abel", "2024-02-11", {{"Widget", 5_pcs}});
    // One line without a unit is enough to bring the sum back to pieces, 36 + 12 + 5, with the
    // unit left blank. Adding the figures as shown would give a meaningless 3 + 1 + 5.
    EXPECT_EQ(sold(), "53 -, 53");
}

// Adds a saved sales order over five Widgets, 50.00 in all, to the books of Trade. Tests turn it
// into an invoice with Deliver and then look at what the reports say of either.
class OrderOfAbel : public Trade {
protected:
    OrderOfAbel() {
        CSalesOrder* made = nullptr;
        CSalesOrder::Create(nullptr, made);
        // Create hands out a plain pointer, which the fixture takes over at once.
        order.reset(made);
        order->SetTransDate(Day("2024-02-01"));
        order->SetName(company.Name("Abel", NameTypeType::Customer));
        CDocLine* line = nullptr;
        order->AddItemLine(line);
        line->SetItem(CItem(EdListStringToItem(GetItemListPtr(), "Widget")));
        line->SetQuantity(5_pcs);
        EXPECT_EQ(order->Save(), 0);
    }
    // Bills the whole order through its own helper and saves the invoice. The reference leads to
    // the invoice reached through that helper, so it is used while the order is still there.
    CInvoice& Deliver() {
        order->GetInvoiceHelper()->TransferEntireSalesOrder(nullptr, false);
        EXPECT_EQ(order->GetInvoiceHelper()->invoice->Save(), 0);
        return *order->GetInvoiceHelper()->invoice;
    }
    // As a member of the derived class it is destroyed before the company of the base class, on
    // whose books it stands.
    std::unique_ptr<CSalesOrder> order;
};

// The first report stays open across the delivery and has to drop the order when redrawn. Voiding
// the order afterwards must not bring it back as open.
TEST_F(OrderOfAbel, IsNoLongerOpenOnceItIsDelivered) {
    ReportOf open = Report(rpt::kOpenSalesOrdersByCustomer);
    EXPECT_EQ(open.Row("Total Abel", {kColOpenBalance}), "50.00");
    Deliver();
    open.Redraw();
    EXPECT_EQ(open.Row("Total Abel"), "no such row");
    EXPECT_TRUE(VoidTransaction(order->GetNumber()));
    EXPECT_EQ(Report(rpt::kOpenSalesOrdersByCustomer).Row("Total Abel"), "no such row");
}

// What follows an order stands above its own sum, and nothing of it is a payment.
TEST_F(OrderOfAbel, IsNotPaidByItsInvoice) {
    Deliver();
    const std::uint32_t ordered = company.PurchaseOrder("Mill", "2024-02-03", {{"Widget", 5_pcs}});
    // Ties the first item line of the order to that of the purchase order, with the amount and
    // quantity of the latter.
    company.Sql(
        "INSERT INTO link (type, role, date, line_trans, line_id, line_view, other_trans, other_line,"
        " other_view, amount, quantity) SELECT 20, 1, b.date, a.trans_id, a.id, 27, b.trans_id, b.id, 17,"
        " b.amount, b.quantity FROM line a, line b"
        " WHERE a.trans_id = ? AND b.trans_id = ? AND a.line_no = 1 AND b.line_no = 1",
        {std::int64_t{order->GetNumber()}, std::int64_t{ordered}});
    for (const std::uint32_t number : {std::uint32_t(order->GetNumber()), ordered}) {
        ReportOf history(rpt::kTransactionHistory, "2024-01-01", "2024-12-31", [&](ReportDefTag& def) {
            def.critEdit.critTransFrom = def.critEdit.critTransTo = number;
            def.critEdit.critSwitch2 = 0;
            def.critEdit.critSwitch3 = 1;
            def.bits2.Set(RptBit2::ShowDetail);
        });
        const std::vector<std::string> lines = history.Lines({kColPaidAmount, kColAmount});
        // The checks below read the first two lines, so a shorter report has to end the test here.
        ASSERT_GE(lines.size(), 2u);
        EXPECT_TRUE(lines[0].starts_with("- ")) << lines[0];
        // The first line is the document that follows, with no paid amount; the second is the
        // order's own sum. The total has to equal the second alone.
        EXPECT_EQ(history.Row("TOTAL", {kColPaidAmount, kColAmount}), lines[1]) << number;
    }
}

TEST_F(OrderOfAbel, StaysDeliveredWhenItsInvoiceIsSavedAgain) {
    CInvoice& invoice = Deliver();
    // The invoice was saved with all five, so the second save has to replace its share of the
    // order rather than add to it: 5 - 3 leaves two at 10.00 open.
    invoice.GetLine(0)->SetQuantity(3_pcs);
    EXPECT_EQ(invoice.Save(), 0);
    EXPECT_EQ(Report(rpt::kOpenSalesOrdersByCustomer).Row("Total Abel", {kColOpenBalance}), "20.00");
}

// Six come in. Neither the order nor an estimate nor an invoice that does not count yet takes any of them.
TEST_F(OrderOfAbel, StandsApartFromWhatIsInStock) {
    company.Bill("Mill", "2024-02-10", {{"Widget", 6_pcs}});
    company.Estimate("Abel", "2024-02-11", {{"Widget", 1_pcs}});
    CInvoice& invoice = Deliver();
    // The invoice counted when Deliver saved it, so this second save has to take its five pieces
    // out of the stock report again.
    invoice.SetPending(true);
    EXPECT_EQ(invoice.Save(), 0);
    // The order is listed but moves nothing, while the estimate and the pending invoice have no
    // line.
    EXPECT_EQ(Report(rpt::kInventoryItemKiroReport).Lines({kColType, kColQty}),
              (std::vector<std::string>{"Bill 6", "Sales Order 0"}));
}

}  // namespace
