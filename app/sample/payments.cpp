// The less usual ways in which the sample company's customers pay: on the invoice, in advance, by card.
#include "app/sample/shop.h"
#include "host/journal/documents.h"

namespace sample {
namespace {

using journal::Line;
using journal::Trans;

// A payment that differs from those which the document classes write.
std::uint32_t PaymentOfToday(CompanyWriter& books, const char* customer, int dollars, const CAccnt& credited,
                             const std::function<void(journal::TransRow&)>& describe) {
    journal::Entry entry;
    entry.header[Trans::View] = std::int64_t(TViewType::Payment);
    entry.header[Trans::Date] = GetSystemDate().GetYmd();
    entry.header[Trans::Posting] = 1;
    describe(entry.header);
    for (const auto& [account, sign] : {std::pair(books.Account("Checking"), 1), std::pair(credited, -1)}) {
        journal::LineRow& line = entry.lines.emplace_back();
        line[Line::Account] = account.GetRecNum();
        line[Line::Name] = books.Name(customer, NameTypeType::Customer).GetRecNum();
        line[Line::Amount] = sign * dollars * 100;
    }
    Require(journal::Save(entry, TActionType::Added), "A payment");
    return std::uint32_t(entry.header[Trans::Id]);
}

// What is paid at once stands on the invoice as a line that lowers its total.
void TakeCashOnAnInvoice(CompanyWriter& books) {
    CItem cash(kNewElement);
    cash.SetName("Cash Received");
    cash.SetType(ItemTypeType::Payment);
    cash.SetPostAccnt(books.Account("Checking"));
    Require(cash.WriteToDisk(), "The payment item");
    books.Invoice(kGardener, Iso(GetSystemDate()),
                  {{"Installation", QntyCreate(0, 2)}, {"Cash Received", -40}},
                  {.number = "G1", .due = Iso(DateAdd(GetSystemDate(), 30))});
}

// Until the order is carried out the money is owed to the customer.
void TakeAPrepayment(CompanyWriter& books) {
    books.Prefer({{"PrePaymentPresent", "1"}});
    const std::uint32_t order = books.SalesOrder(kGardener, Iso(GetSystemDate()),
                                                 {{"Installation", QntyCreate(0, 8)}}, {.number = "S-G1"});
    const std::uint32_t payment = PaymentOfToday(
        books, kGardener, 150, books.Account("Prepayments", AccntTypeType::OtherCurrentLiability),
        [](journal::TransRow& header) { header[journal::TransText::DocNumber] = "PP1"; });
    books.Sql(R"(
        INSERT INTO link (type, date, role, line_trans, line_id, line_view, other_trans, other_line, other_view, amount, other_reverse)
        SELECT ?, p.date, 1, s.trans_id, s.id, s.view, p.trans_id, p.id, p.view, -p.amount, 1 FROM line s, line p
        WHERE s.trans_id = ? AND p.trans_id = ? AND s.line_no = 0 AND p.line_no = 1)",
              {int(LinkTypeType::Prepaid), order, payment});
}

// One card is charged. Of another the amount is only reserved for a week, which is in no account yet.
void TakeCards(CompanyWriter& books) {
    books.Payment(kHotel, Iso(GetSystemDate()), 70, {}, {.memo = "Card payment 4471"});
    const CAccnt receivables(FindFirstAccnt(AccntTypeType::Receivable));
    PaymentOfToday(books, kCafe, 85, receivables, [](journal::TransRow& header) {
        header[Trans::Posting] = 0;
        header[Trans::DueDate] = DateAdd(GetSystemDate(), 7).GetYmd();
        header[journal::TransText::DocNumber] = "AUTH1";
    });
}

}  // namespace

void AddPayments(CompanyWriter& books) {
    TakeCashOnAnInvoice(books);
    TakeAPrepayment(books);
    TakeCards(books);
}

}  // namespace sample
