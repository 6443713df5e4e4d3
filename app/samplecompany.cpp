#include "app/samplecompany.h"

#include "app/companywriter.h"
#include "host/shell/companyfile.h"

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
        void (Months::*write)(const TString& date, const TString& due);
    };

    explicit Months(CompanyWriter& itsBooks) : books(itsBooks) {}

    static std::vector<Event> EventsOf(std::int32_t month) {
        const auto day = [&](int number) { return DateAdd(MonthToDate(month, false), number - 1); };
        return {{day(1), &Months::PayRent},
                {day(3), &Months::BuyPlanters},
                {day(5), &Months::SellGarden},
                {day(12), &Months::SellAtCafe},
                {day(20), &Months::ReceivePayment},
                {day(25), &Months::PaySupplier},
                {LastDateOfMonth(month), &Months::EndMonth}};
    }

    void Write(const Event& event) {
        const TString due = DMDateType(DateAdd(event.date, kTermDays)).GetString();
        (this->*event.write)(DMDateType(event.date).GetString(), due);
    }

private:
    void PayRent(const TString& date, const TString&) {
        books.Check("Harbor Property", date, {{"Rent", 1200}});
    }
    void BuyPlanters(const TString& date, const TString& due) {
        bill = books.Bill(kWholesaler, date, {{"Planter", QntyCreate(0, 20)}}, {.due = due});
    }
    void SellGarden(const TString& date, const TString& due) {
        invoice = books.Invoice(kCustomer, date,
                                {{"Planter", QntyCreate(0, 10)}, {"Installation", QntyCreate(0, 40)}},
                                {.due = due});
    }
    void SellAtCafe(const TString& date, const TString&) {
        books.SalesReceipt("Baker Cafe", date, {{"Planter", QntyCreate(0, 5)}});
    }
    void ReceivePayment(const TString& date, const TString&) {
        if (lastInvoice != 0) books.Payment(kCustomer, date, 2250, {{lastInvoice, 2250}});
    }
    void PaySupplier(const TString& date, const TString&) {
        if (lastBill != 0) books.PayBill(kWholesaler, date, {{lastBill, 300}});
    }
    void EndMonth(const TString& date, const TString&) {
        books.Deposit(date, {{"Interest Earned", 5}});
        lastInvoice = std::exchange(invoice, 0);
        lastBill = std::exchange(bill, 0);
    }

    CompanyWriter& books;
    std::uint32_t invoice = 0, bill = 0, lastInvoice = 0, lastBill = 0;
};

// In the order of the days: an earlier entry has the cost of all later sales worked out anew.
void WriteBooks(CompanyWriter& books, int scale) {
    const DateType32 first = CreateDate(1, 1, GetSystemDate().GetYear() - 1);
    for (int i = 0; i < scale; ++i)
        books.Journal(DMDateType(first).GetString(),
                      {{"Checking", 10000}, {"Opening Balance Equity", -10000}});
    std::vector<Months> copies(static_cast<std::size_t>(scale), Months(books));
    for (std::int32_t month = DateToMonth(first); month <= DateToMonth(GetSystemDate()); ++month) {
        for (const Months::Event& event : Months::EventsOf(month)) {
            if (event.date > GetSystemDate()) break;
            for (Months& copy : copies) copy.Write(event);
        }
    }
}

void Fill(int scale) {
    CompanyWriter books;
    AddLists(books);
    WriteBooks(books, scale);
}

}  // namespace

// Written beside the target first: who stops the program half way finds no half company.
Util::Status CreateSampleCompany(const TString& path, int scale) {
    std::error_code error;
    if (std::filesystem::exists(Util::ToPath(path), error))
        return Util::Status(Util::Status::GetFailed().Code(), ParamString("%1 exists already.", {path}));
    const TString unfinished = path + ".new";
    std::filesystem::remove(Util::ToPath(unfinished), error);
    CompanySetup setup;
    setup.name = "Sample Company";
    setup.sample = true;
    Util::Status status = CompanyFile::Create(unfinished, setup);
    if (status) status = CompanyFile::Open(unfinished, {}, false, OpenMode::Silent);
    if (status) status = FillCompany([&] { Fill(scale); });
    CompanyFile::Close(OpenMode::Silent);
    if (status) std::filesystem::rename(Util::ToPath(unfinished), Util::ToPath(path), error);
    if (status && error) status = Util::Status(Util::Status::GetFailed().Code(), error.message());
    if (!status) std::filesystem::remove(Util::ToPath(unfinished), error);
    return status;
}
