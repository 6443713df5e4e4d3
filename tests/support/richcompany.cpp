#include "tests/support/richcompany.h"

#include "host/business/budgets.h"
#include "host/business/closingdate.h"
#include "host/business/exchangerates.h"
#include "host/shell/users.h"

namespace {

constexpr const char* kGardener = "Abel Gardens";
constexpr const char* kKitchen = "Abel Gardens:Kitchen Garden";
constexpr const char* kCafe = "Baker Cafe";
constexpr const char* kHotel = "Cole Hotel";
constexpr const char* kNursery = "Northside Nursery";
constexpr const char* kLandlord = "Harbor Property";

void Require(const Util::Status& status) {
    if (!status) throw std::runtime_error(status.Text().c_str());
}

Util::TString Iso(DateType32 date) { return DMDateType(date).GetString(); }

}  // namespace

RichCompany::RichCompany() {
    AddLists();
    const std::int32_t last = DateToMonth(GetSystemDate());  // the 27th
    for (std::int32_t month = last - 26; month <= last; ++month) AddMonth(month);
    for (const int year : {2022, 2023, 2024}) AddOrders(year);
    AddBudget();
    Require(VoidTransaction(Check(kLandlord, "2024-03-02", {{"Supplies", 30}}, {.number = "V1"})));
    Require(DeleteTransaction(Check(kLandlord, "2024-03-04", {{"Supplies", 35}}, {.number = "D1"})));
    Reconcile();
    Require(SetClosingDate(Day("2022-12-31"), GetOwnerUserName()));
}

void RichCompany::AddLists() {
    for (const char* account :
         {"Opening Balance Equity", "Sales", "Services", "Rent", "Supplies", "Job Costs"})
        Account(account);
    Account("Euro Account", AccntTypeType::Bank);
    Account("Company Card", AccntTypeType::CreditCard);
    Account("Delivery Van", AccntTypeType::FixedAsset);
    Account("Van Loan", AccntTypeType::LongTermLiability);
    Part("Planter", 15, 25);
    Part("Garden Hose", 8, 14);
    Service("Installation", 50, "Services");
    AddSalesTax();
    CCurrency euro(kNewElement);
    euro.SetName("Euro");
    Require(euro.WriteToDisk());
    Require(SetExchangeRate(euro.GetRecNum(), Day("2022-01-01"), 1.1f));
    Prefer({{"UseClasses", "1"}});
    Journal("2022-01-01", {{"Checking", 30000},
                           {"Delivery Van", 12000},
                           {"Van Loan", -12000},
                           {"Opening Balance Equity", -30000}});
}

void RichCompany::AddSalesTax() {
    CItem tax(kNewElement);
    tax.SetName("County Tax");
    tax.SetType(ItemTypeType::SalesTax);
    BalType rate = Double2Bal(5, 0);
    rate.SetMbits(kBalPercent);
    tax.SetSalesPrice(rate);
    tax.SetTaxAgency(Name("County", NameTypeType::Vendor));
    Require(tax.WriteToDisk());
    Prefer({{"IsSalesTaxEnabled", "1"}, {"DefaultTaxItem", std::to_string(tax.GetRecNum()).c_str()}});
}

// A month of 2023 and later sells and spends a little more than the same month of the year before.
void RichCompany::AddMonth(std::int32_t month) {
    const auto day = [month](int number) { return DateAdd(MonthToDate(month, false), number - 1); };
    const auto due = [&](int number) { return Iso(DateAdd(day(number), 30)); };
    const int growth = day(1).GetYear() - 2022;
    const std::string number = std::to_string(1000 + month % 1000);
    const std::uint32_t oldInvoice = invoice_, oldBill = bill_;

    Check(kLandlord, Iso(day(1)), {{"Rent", 900 + 50 * growth, "", "East"}}, {.number = number});
    bill_ = Bill(kNursery, Iso(day(3)),
                 {{"Planter", QntyCreate(0, 20), "", "East"},
                  {"Garden Hose", QntyCreate(0, 10), "", "West"},
                  {"Job Costs", 120, kKitchen, "East"}},
                 {.number = "N" + number, .due = due(3)});
    invoice_ = Invoice(kKitchen, Iso(day(5)),
                       {{"Planter", QntyCreate(0, 8 + growth), "", "East"},
                        {"Installation", QntyCreate(0, 20 + 2 * growth), "", "East"}},
                       {.number = number, .due = due(5)});
    Invoice(kHotel, Iso(day(8)), {{"Garden Hose", QntyCreate(0, 5), "", "West"}},
            {.number = number + "H", .due = due(8)});
    SalesReceipt(kCafe, Iso(day(12)), {{"Planter", QntyCreate(0, 4), "", "West"}});
    SellTaxed(kCafe, day(13), 40 + 5 * growth);
    if (day(15) > GetSystemDate()) return;
    CardCharge("Fuel Stop", Iso(day(15)), {{"Supplies", 60}}, {.account = "Company Card"});
    if (day(28) > GetSystemDate()) return;
    if (oldInvoice != 0) Payment(kKitchen, Iso(day(20)), 900, {{oldInvoice, 900}});
    if (month % 3 == 0) Payment(kHotel, Iso(day(21)), 100);
    if (oldBill != 0) PayBill(kNursery, Iso(day(25)), {{oldBill, 300}});
    if (month % 6 == 0) CreditMemo(kHotel, Iso(day(26)), {{"Garden Hose", QntyCreate(0, 1), "", "West"}});
    Journal(Iso(day(28)), {{"Van Loan", 200}, {"Checking", -200}});
}

void RichCompany::SellTaxed(const char* customer, DateType32 date, double amount) {
    CCashSale* made = nullptr;
    CCashSale::Create(nullptr, made);
    const std::unique_ptr<CCashSale> sale(made);
    sale->SetTransDate(date);
    sale->SetName(Name(customer, NameTypeType::Customer));
    sale->SetAccount(Account("Checking"));
    CDocLine* line = nullptr;
    sale->AddItemLine(line);
    line->SetItem(CItem(EdListStringToItem(GetItemListPtr(), "Installation")));
    line->SetAmount(Double2Bal(-amount, 0));
    line->SetSalesTaxCode(
        CSalesTaxCode(EdListStringToItem(EdListTypeToList(EdListTypeType::SalesTaxCodes), "Tax")));
    if (sale->Save() < 0) throw std::runtime_error(sale->GetRefusal().c_str());
}

void RichCompany::AddOrders(int year) {
    const std::string y = std::to_string(year);
    Estimate(kHotel, y + "-02-01", {{"Installation", QntyCreate(0, 30)}}, {.number = "E" + y});
    SalesOrder(kCafe, y + "-02-10", {{"Planter", QntyCreate(0, 12)}}, {.number = "S" + y});
    PurchaseOrder(kNursery, y + "-02-15", {{"Planter", QntyCreate(0, 40)}}, {.number = "P" + y});
    Transfer("Checking", "Euro Account", y + "-02-20", 500);
    Deposit(y + "-02-28", {{"Interest Earned", 12}});
}

void RichCompany::AddBudget() {
    const auto row = [&](const char* account, int month) {
        BudgetRow budget{Account(account).GetRecNum(), 0, 0, {}};
        budget.months.fill(Double2Bal(month, 0));
        return budget;
    };
    const std::int32_t header = EncodeBudgetHeaderRecNum(kBudgetAccounts, kBudgetProfitAndLoss, 2024);
    Require(SaveBudget(header, {row("Rent", 1000), row("Supplies", 80), row("Services", -1200)}));
}

// The statement of December 2023: everything on Checking until then.
void RichCompany::Reconcile() {
    DBMgr::Statement read("SELECT id FROM line WHERE account_id = ? AND date <= 20231231");
    read.Bind(1, std::int64_t(Account("Checking").GetRecNum()));
    std::vector<std::uint32_t> lines;
    while (read.Step()) lines.push_back(std::uint32_t(read.Int(0)));
    constexpr char kReconciled = 2;
    for (const std::uint32_t line : lines) Require(SetLineCleared(line, kReconciled, Day("2023-12-31")));
}
