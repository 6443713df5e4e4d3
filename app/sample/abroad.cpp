// The sample company's customer abroad, who is billed in euros.
#include "app/sample/shop.h"
#include "host/business/exchangerates.h"
#include "host/journal/documents.h"

namespace sample {
namespace {

using journal::Line;
using journal::Trans;

constexpr const char* kPark = "Dumont Parc";
constexpr const char* kEuroReceivables = "Receivables in Euros";
constexpr double kRateOfInvoice = 1.085, kRateOfPayment = 1.125;

std::int64_t Dollars(std::int64_t euroCents, double rate) { return std::llround(double(euroCents) * rate); }

std::int64_t AddEuro(CompanyWriter& books, DateType32 dayOfPayment) {
    const std::int32_t euro = books.Element(EdListTypeType::Currencies, "Euro").GetRecNum();
    books.Sql("UPDATE currency SET code = 'EUR' WHERE id = ?", {euro});
    Require(SetExchangeRate(euro, CreateDate(1, 1, FirstYear()), float(kRateOfInvoice)), "The first rate");
    Require(SetExchangeRate(euro, dayOfPayment, float(kRateOfPayment)), "The second rate");
    books.Sql("UPDATE account SET currency_id = ? WHERE id = ?",
              {euro, books.Account(kEuroReceivables, AccntTypeType::Receivable).GetRecNum()});
    books.Sql("UPDATE name SET currency_id = ? WHERE id = ?",
              {euro, books.Name(kPark, NameTypeType::Customer).GetRecNum()});
    return euro;
}

// The document classes write dollars only.
class EuroDocument {
public:
    EuroDocument(TViewType type, DateType32 date, std::int64_t euro, double rate) {
        entry.header[Trans::View] = std::int64_t(type);
        entry.header[Trans::Date] = date.GetYmd();
        entry.header[Trans::Posting] = 1;
        entry.header[Trans::Currency] = euro;
        entry.header.exchangeRate = rate;
    }
    journal::LineRow& Post(const CAccnt& account, std::int64_t euroCents, std::int64_t dollarCents) {
        journal::LineRow& line = entry.lines.emplace_back();
        line[Line::Account] = account.GetRecNum();
        line[Line::Name] = EdListStringToItem(GetNameListPtr(), kPark).GetRecNum();
        line[Line::ForeignAmount] = euroCents;
        line[Line::Amount] = dollarCents;
        return line;
    }
    void Save() { Require(journal::Save(entry, TActionType::Added), "A document in euros"); }

    journal::Entry entry;
};

}  // namespace

// The euro has risen since the invoice: that gain is realized on the part that is paid, and not on the rest.
void AddTradeAbroad(CompanyWriter& books) {
    constexpr std::int64_t kBilled = 50'000, kPaid = 20'000;  // euro cents
    const DateType32 billedOn = DateSub(GetSystemDate(), 25), paidOn = DateSub(GetSystemDate(), 5);
    books.Prefer({{"UseMultiCurrency", "1"}});
    const std::int64_t euro = AddEuro(books, paidOn);
    const CAccnt receivables = books.Account(kEuroReceivables);

    EuroDocument invoice(TViewType::Invoice, billedOn, euro, kRateOfInvoice);
    invoice.entry.header[journal::TransText::DocNumber] = "EU1";
    invoice.entry.header[Trans::DueDate] = DateAdd(billedOn, 30).GetYmd();
    invoice.Post(receivables, kBilled, Dollars(kBilled, kRateOfInvoice));
    journal::LineRow& work =
        invoice.Post(books.Account("Services"), -kBilled, -Dollars(kBilled, kRateOfInvoice));
    work[Line::Item] = books.Element(EdListTypeType::Items, "Installation").GetRecNum();
    work[Line::Quantity] = -QntyCreate(0, 11).GetUnits();
    invoice.Save();

    const std::int64_t received = Dollars(kPaid, kRateOfPayment), settled = Dollars(kPaid, kRateOfInvoice);
    EuroDocument payment(TViewType::Payment, paidOn, euro, kRateOfPayment);
    payment.Post(books.Account("Checking"), kPaid, received);
    payment.Post(receivables, -kPaid, -settled);
    payment.Post(CAccnt::FindSpecial(SpecialAccountTypeType::ExchangeGainLoss, SpecialAction::FindOrMake), 0,
                 settled - received);
    payment.entry.settlements = {{.type = LinkTypeType::Payment,
                                  .openLine = std::uint32_t(invoice.entry.lines[0][Line::Id]),
                                  .byLine = 1,
                                  .amount = settled,
                                  .foreign = kPaid}};
    payment.Save();
}

}  // namespace sample
