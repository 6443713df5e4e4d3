/*
 * Fills a company with the sample books and then adds events that those books lack. The date of
 * today is a member, so it is set before the constructor body writes the sample. The steps of
 * EventfulCompany run in a fixed order, because the later ones change by SQL the rows that stand
 * by then, and reopening the file comes last.
 */
#include "tests/support/richcompany.h"

#include "app/samplecompany.h"

RichCompany::RichCompany() {
    Require(FillCompany([] { WriteSampleCompany(); }), "The sample company");
}

EventfulCompany::EventfulCompany() {
    TakeMoneyWithAnInvoice();
    RetainAPart();
    WriteOffAndRefund();
    BuyForTwo();
    GiveUpAnItem();
    SayHowOthersPay();
    // Some steps changed lines and transactions directly by SQL. The mark of the derived part is
    // therefore set to 0 after all of them and before the file is opened again.
    Sql("UPDATE schema_part SET version = 0 WHERE name = 'journal-derived'");
    Reopen();
}

void EventfulCompany::TakeMoneyWithAnInvoice() {
    // The negative line is money received at once: 500 less 200 leaves 300 owed.
    Invoice("Ines", "2024-01-10", {{"Installation", 500, "", "East"}, {"Cash Received", -200}},
            {.number = "X1"});
}

void EventfulCompany::RetainAPart() {
    // Made first and as a receivable, because the service item posts to it. Of the 1000 invoiced,
    // 100 go there and 900 to Receivables, of which the payment leaves 450 open.
    Account("Retentions", AccntTypeType::Receivable);
    Service("Retention", 0, "Retentions");
    const std::uint32_t invoice =
        Invoice("Bruno", "2024-01-15", {{"Installation", 1000, "", "West"}, {"Retention", -100, "Bruno"}},
                {.number = "X2"});
    Payment("Bruno", "2024-02-15", 450, {{invoice, 450}});
}

void EventfulCompany::WriteOffAndRefund() {
    Invoice("Cora", "2024-01-20", {{"Installation", 80, "", "East"}}, {.number = "X3"});
    Journal("2024-02-20", {{"Bad Debts", 80, "", "East"}, {"Receivables", -80, "Cora"}});
    CreditMemo("Ines", "2024-02-05", {{"Installation", 60, "", "East"}}, {.number = "X4"});
    Check("Ines", "2024-02-08", {{"Receivables", 60, "Ines"}}, {.number = "X5"});
    Deposit("2024-02-12", {{"Rent", 90, "Harbor Property", "East"}});
}

void EventfulCompany::BuyForTwo() {
    const std::uint32_t bill =
        Bill("Harbor Property", "2024-01-25", {{"Rent", 350, "Ines", "East"}, {"Rent", 250, "Bruno", "West"}},
             {.number = "X9"});
    // Pays 300 of 600, so half of a bill that belongs to two customers stays open.
    PayBill("Harbor Property", "2024-02-14", {{bill, 300}});
}

void EventfulCompany::GiveUpAnItem() {
    CItem fountain = Part("Fountain", 40, 90);
    Bill("Northside Nursery", "2024-01-05", {{"Fountain", 6_pcs, "", "West"}}, {.number = "X6"});
    Invoice("Ines", "2024-02-09", {{"Fountain", 2_pcs, "", "West"}}, {.number = "X7"});
    const std::uint32_t order = SalesOrder("Ines", "2024-02-10", {{"Fountain", 3_pcs}}, {.number = "X8"});
    // Closes the order for all 3 pieces without a delivery. With 6 bought and 2 sold, 4 remain in
    // stock when the item becomes inactive.
    Sql("UPDATE line SET closed_qty = abs(quantity) WHERE trans_id = ? AND line_no = 1", {order});
    CName cora = Name("Cora", NameTypeType::Customer);
    for (CAbstractEdListElement* unused :
         {static_cast<CAbstractEdListElement*>(&fountain), static_cast<CAbstractEdListElement*>(&cora)}) {
        Require(unused->SetHidden(true), "Making it inactive");
        Require(unused->WriteToDisk(), unused->GetName());
    }
}

void EventfulCompany::SayHowOthersPay() {
    const auto set = [&](const char* statement, EdListTypeType list, const char* element) {
        Sql(statement, {Element(list, element).GetRecNum()});
    };
    set("UPDATE trans SET terms_id = ? WHERE id % 3 = 0", EdListTypeType::Terms, "Net 30");
    set("UPDATE line SET pay_meth_id = ? WHERE trans_id % 3 = 0", EdListTypeType::PayMethods, "Card");
    Element(EdListTypeType::CustomerTypes, "Trade");
    Describe(Name("Dumont Parc", NameTypeType::Customer), {{"Customer Type", "Trade"}});
    // Of the transactions divisible by three, the odd ones such as 3 and 9 get 1, the even ones
    // such as 6 get 0.
    Sql("UPDATE line SET billing = trans_id % 2 WHERE billing = 3 AND trans_id % 3 = 0");
}
