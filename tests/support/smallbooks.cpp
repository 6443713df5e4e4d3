/*
 * Writes the books of a small shop from January of last year up to today, so their length depends
 * on the system date. The lists come first, then an opening entry, then the same seven events
 * month by month. Months carries the numbers of open documents from one month to the next, so one
 * object must write all months in order.
 */
#include "tests/support/smallbooks.h"

#include "app/companywriter.h"

namespace {

using Util::TString;

constexpr const char* kWholesaler = "Northside Wholesale";
constexpr const char* kCustomer = "Abel Gardens";
constexpr int kTermDays = 30;

void AddLists(CompanyWriter& books) {
    for (const char* account : {"Checking", "Accounts Receivable", "Accounts Payable",
                                "Opening Balance Equity", "Sales", "Services", "Rent", "Interest Earned"})
        books.Account(account);
    books.Part("Planter", 15, 25, "Sales");
    books.Service("Installation", 50, "Services");
}

// What happens in every month, and on which day. Payments settle last month's documents.
class Months {
public:
    struct Event {
        DateType32 date;
        // A pointer to the method that writes the event, so that a month can be listed as dates
        // before anything is written.
        void (Months::*write)(const TString& date, const TString& due);
    };

    explicit Months(CompanyWriter& itsBooks) : books(itsBooks) {}

    static std::vector<Event> EventsOf(std::int32_t month) {
        const auto day = [&](int number) { return DateAdd(MonthToDate(month, false), number - 1); };
        // Must stay sorted by date: WriteBooks stops at the first event that lies in the future.
        return {{day(1), &Months::PayRent},
                {day(3), &Months::BuyPlanters},
                {day(5), &Months::SellGarden},
                {day(12), &Months::SellAtCafe},
                {day(20), &Months::ReceivePayment},
                {day(25), &Months::PaySupplier},
                {LastDateOfMonth(month), &Months::EndMonth}};
    }

    void Write(const Event& event) {
        // Worked out for every event, though only bills and invoices use it. A bill of 3 January
        // is due on 2 February.
        const TString due = DMDateType(DateAdd(event.date, kTermDays)).GetString();
        (this->*event.write)(DMDateType(event.date).GetString(), due);
    }

private:
    void PayRent(const TString& date, const TString&) {
        books.Check("Harbor Property", date, {{"Rent", 1200}});
    }
    void BuyPlanters(const TString& date, const TString& due) {
        // 20 planters at a cost of 15 make 300, the sum PaySupplier pays. 15 are sold each month,
        // so stock never runs out.
        bill = books.Bill(kWholesaler, date, {{"Planter", QntyCreate(0, 20)}}, {.due = due});
    }
    void SellGarden(const TString& date, const TString& due) {
        // 10 planters at 25 and 40 installations at 50 make 2250, the sum ReceivePayment settles;
        // change them together.
        invoice = books.Invoice(kCustomer, date,
                                {{"Planter", QntyCreate(0, 10)}, {"Installation", QntyCreate(0, 40)}},
                                {.due = due});
    }
    void SellAtCafe(const TString& date, const TString&) {
        books.SalesReceipt("Baker Cafe", date, {{"Planter", QntyCreate(0, 5)}});
    }
    void ReceivePayment(const TString& date, const TString&) {
        // Zero in the first month, when there is no earlier invoice to pay.
        if (lastInvoice != 0) books.Payment(kCustomer, date, 2250, {{lastInvoice, 2250}});
    }
    void PaySupplier(const TString& date, const TString&) {
        if (lastBill != 0) books.PayBill(kWholesaler, date, {{lastBill, 300}});
    }
    void EndMonth(const TString& date, const TString&) {
        books.Deposit(date, {{"Interest Earned", 5}});
        // The new documents become last month's only here, after both payments. Moved earlier, the
        // payments would settle documents of the same month.
        lastInvoice = std::exchange(invoice, 0);
        lastBill = std::exchange(bill, 0);
    }

    CompanyWriter& books;
    std::uint32_t invoice = 0, bill = 0, lastInvoice = 0, lastBill = 0;
};

// In the order of the days: an earlier entry has the cost of all later sales worked out anew.
void WriteBooks(CompanyWriter& books) {
    const DateType32 first = CreateDate(1, 1, GetSystemDate().GetYear() - 1);
    // The two amounts cancel out, and Checking has money before the first rent is paid.
    books.Journal(DMDateType(first).GetString(), {{"Checking", 10000}, {"Opening Balance Equity", -10000}});
    Months months(books);
    for (std::int32_t month = DateToMonth(first); month <= DateToMonth(GetSystemDate()); ++month) {
        for (const Months::Event& event : Months::EventsOf(month)) {
            // On the 15th of the current month, the sale of the 12th is still written and nothing
            // after it.
            if (event.date > GetSystemDate()) break;
            months.Write(event);
        }
    }
}

}  // namespace

Util::Status CreateSmallBooks(const TString& path) {
    return CreateFilledCompany(path, {.name = "Small Shop"}, [] {
        CompanyWriter books;
        AddLists(books);
        WriteBooks(books);
    });
}
