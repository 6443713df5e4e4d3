// What the sample company buys, sells and pays.
#include "app/sample/shop.h"
#include "host/foundation/progress.h"
#include "host/journal/documents.h"

namespace sample {
namespace {

constexpr int kTermDays = 30, kHosePrice = 14;

void AddSalesTax(CompanyWriter& books) {
    CItem tax(kNewElement);
    tax.SetName("County Tax");
    tax.SetType(ItemTypeType::SalesTax);
    BalType rate = Double2Bal(5, 0);
    rate.SetMbits(kBalPercent);
    tax.SetSalesPrice(rate);
    tax.SetTaxAgency(books.Name("County", NameTypeType::Vendor));
    Require(tax.WriteToDisk(), "The sales tax");
    books.Prefer({{"IsSalesTaxEnabled", "1"}, {"DefaultTaxItem", std::to_string(tax.GetRecNum()).c_str()}});
}

void SellTaxed(CompanyWriter& books, const char* customer, DateType32 date, double amount) {
    CCashSale* made = nullptr;
    CCashSale::Create(nullptr, made);
    const std::unique_ptr<CCashSale> sale(made);
    sale->SetTransDate(std::min(date, GetSystemDate()));
    sale->SetName(books.Name(customer, NameTypeType::Customer));
    sale->SetAccount(books.Account("Checking"));
    CDocLine* line = nullptr;
    sale->AddItemLine(line);
    line->SetItem(CItem(EdListStringToItem(GetItemListPtr(), "Installation")));
    line->SetAmount(Double2Bal(-amount, 0));
    line->SetSalesTaxCode(
        CSalesTaxCode(EdListStringToItem(EdListTypeToList(EdListTypeType::SalesTaxCodes), "Tax")));
    if (sale->Save() < 0) throw std::runtime_error(sale->GetRefusal().c_str());
}

// The payment settles the oldest of these invoices, as far as it goes.
std::vector<SettledDocument> TakeOldest(std::vector<SettledDocument>& owed, BalType payment) {
    std::vector<SettledDocument> settled;
    while (!owed.empty() && payment.IsPositive()) {
        BalType& rest = owed.front().amount.value;
        const BalType part = std::min(payment, rest);
        settled.push_back({owed.front().transaction, part});
        payment = payment - part;
        rest = rest - part;
        if (rest.IsZero()) owed.erase(owed.begin());
    }
    return settled;
}

// A month sells and spends a little more than the same month of the year before. Its first half has always
// happened, so that the reports of this month show something on its first day, too.
class Month {
public:
    Month(CompanyWriter& itsBooks, std::int32_t itsNumber) : books(itsBooks), month(itsNumber) {}

    // In the order of the days: an earlier entry has the cost of all later sales worked out anew.
    void Write(int scale, const Month* before) {
        hotelOwes.resize(scale);
        if (before) hotelOwes = before->hotelOwes;
        for (int i = 0; i < scale; ++i) Buy();
        for (int i = 0; i < scale; ++i) SellGarden();
        for (auto& owed : hotelOwes) SellToHotel(owed);
        for (int i = 0; i < scale; ++i) SellAtCafe();
        if (Day(28) > GetSystemDate()) return;
        for (std::size_t i = 0; i < bills.size(); ++i) Settle(before, i);
    }

private:
    DateType32 Day(int day) const { return DateAdd(MonthToDate(month, false), day - 1); }
    Util::TString On(int day) const { return Past(Day(day)); }
    Util::TString Due(int day) const { return Iso(DateAdd(Day(day), kTermDays)); }
    int Growth() const { return Day(1).GetYear() - FirstYear(); }
    std::string Number() const { return std::to_string(1000 + month % 1000); }

    void Buy() {
        books.Check(kLandlord, On(1), {{"Rent", 900 + 50 * Growth(), "", "East"}}, {.number = Number()});
        bills.push_back(books.Bill(kNursery, On(3),
                                   {{"Planter", QntyCreate(0, 20), "", "East"},
                                    {"Garden Hose", QntyCreate(0, 10), "", "West"},
                                    {"Job Costs", 120, kKitchen, "East"}},
                                   {.number = "N" + Number(), .due = Due(3)}));
    }
    void SellGarden() {
        invoices.push_back(
            books.Invoice(kKitchen, On(5),
                          {{"Planter", QntyCreate(0, 8 + Growth()), "", "East"},
                           {"Installation", QntyCreate(0, 20 + 2 * Growth()), "", "East"}},
                          {.number = Number(), .className = "East", .due = Due(5), .rep = "MT"}));
    }
    void SellToHotel(std::vector<SettledDocument>& owed) {
        constexpr int kPieces = 5;
        const auto invoice =
            books.Invoice(kHotel, On(8), {{"Garden Hose", QntyCreate(0, kPieces), "", "West"}},
                          {.number = Number() + "H", .className = "West", .due = Due(8), .rep = "JR"});
        owed.push_back({invoice, kPieces * kHosePrice});
    }
    void SellAtCafe() {
        books.SalesReceipt(kCafe, On(12), {{"Planter", QntyCreate(0, 4), "", "West"}});
        SellTaxed(books, kCafe, Day(13), 40 + 5 * Growth());
        books.CardCharge("Fuel Stop", On(15), {{"Supplies", 60}}, {.account = "Company Card"});
    }
    void Settle(const Month* before, std::size_t copy) {
        if (before) books.Payment(kKitchen, On(20), 900, {{before->invoices[copy], 900}});
        if (month % 3 == 0)
            books.Payment(kHotel, On(21), 100, TakeOldest(hotelOwes[copy], EnteredAmount(100).value));
        if (before) books.PayBill(kNursery, On(25), {{before->bills[copy], 300}});
        if (month % 6 == 0)
            books.CreditMemo(kHotel, On(26), {{"Garden Hose", QntyCreate(0, 1), "", "West"}},
                             {.className = "West"});
        books.Journal(On(28), {{"Van Loan", 200}, {"Checking", -200}});
    }

    CompanyWriter& books;
    std::int32_t month;
    std::vector<std::uint32_t> invoices, bills;  // next month pays a part of them
    std::vector<std::vector<SettledDocument>> hotelOwes;
};

void AddOrders(CompanyWriter& books, int year) {
    const auto on = [year](int day) { return Past(CreateDate(day, 2, year)); };
    const std::string y = std::to_string(year);
    books.Estimate(kHotel, on(1), {{"Installation", QntyCreate(0, 30)}}, {.number = "E" + y});
    books.SalesOrder(kCafe, on(10), {{"Planter", QntyCreate(0, 12)}}, {.number = "S" + y});
    books.PurchaseOrder(kNursery, on(15), {{"Planter", QntyCreate(0, 40)}}, {.number = "P" + y});
    books.Transfer("Checking", "Savings", on(20), 500);
    books.Deposit(on(28), {{"Interest Earned", 12}});
}

}  // namespace

void AddLists(CompanyWriter& books) {
    for (const char* account :
         {"Checking", "Opening Balance Equity", "Sales", "Services", "Rent", "Supplies", "Job Costs"})
        books.Account(account);
    books.Account("Savings");
    books.Account("Company Card", AccntTypeType::CreditCard);
    books.Account("Delivery Van", AccntTypeType::FixedAsset);
    books.Account("Van Loan", AccntTypeType::LongTermLiability);
    books.Part("Planter", 15, 25);
    books.Part("Garden Hose", 8, kHosePrice);
    books.Service("Installation", 50, "Services");
    AddSalesTax(books);
    books.Prefer({{"UseClasses", "1"}});
}

void AddTrade(CompanyWriter& books, int scale) {
    const DateType32 opening = CreateDate(1, 1, FirstYear());
    for (int i = 0; i < scale; ++i) {
        books.Journal(Iso(opening), {{"Checking", 30000},
                                     {"Delivery Van", 12000},
                                     {"Van Loan", -12000},
                                     {"Opening Balance Equity", -30000}});
    }
    const std::int32_t first = DateToMonth(opening), last = DateToMonth(GetSystemDate());
    const Working progress("Sample Company", "Writing the sample company", std::uint32_t(last - first + 1),
                           kProgressBar);
    CostsTogether costs;
    std::unique_ptr<Month> before;
    for (std::int32_t number = first; number <= last; ++number) {
        Percent(1, false);
        auto month = std::make_unique<Month>(books, number);
        month->Write(scale, before.get());
        before = std::move(month);
    }
    costs.WorkOut();
    for (int year = FirstYear(); year <= ThisYear(); ++year) AddOrders(books, year);
}

}  // namespace sample
