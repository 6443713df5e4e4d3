#include "tests/support/company.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cmath>

#include "host/journal/openbalance.h"
#include "host/lists/listproviders.h"

namespace {

struct NamedType {
    const char* name;
    AccntTypeType type;
};
constexpr NamedType kAccounts[] = {
    {"Checking", AccntTypeType::Bank},
    {"Card", AccntTypeType::CreditCard},
    {"Receivables", AccntTypeType::Receivable},
    {"Payables", AccntTypeType::Payable},
    {"Stock", AccntTypeType::OtherCurrentAsset},
    {"Cost", AccntTypeType::CostOfGoodsSold},
    {"Sales", AccntTypeType::Income},
    {"Services", AccntTypeType::Income},
    {"Interest", AccntTypeType::OtherIncome},
    {"Capital", AccntTypeType::Equity},
};

AccntTypeType TypeOf(std::string_view name) {
    for (const NamedType& known : kAccounts) {
        if (name == known.name) return known.type;
    }
    return AccntTypeType::Expense;
}

template <class D>
std::unique_ptr<D> New() {
    D* document = nullptr;
    D::Create(new TXNConfirm, document);
    return std::unique_ptr<D>(document);
}

}  // namespace

DateType32 Day(const char* isoDate) {
    int year = 0, month = 0, day = 0;
    sscanf(isoDate, "%d-%d-%d", &year, &month, &day);
    return CreateDate(day, month, year);
}

BalType Money(double amount) { return journal::Money(std::llround(amount * 100)); }

Company::Company() {
    static int number = 0;
    folder = std::filesystem::temp_directory_path() /
             ("company" + std::to_string(::getpid()) + "-" + std::to_string(++number));
    std::filesystem::create_directories(folder);
    RegisterListTables();
    RegisterJournalTables();
    EXPECT_TRUE(DBMgr::DBManager::Open(Path(), true));
    EXPECT_TRUE(EdListCreateDefaults("USD", "US Dollar"));
    for (const char* account : {"Receivables", "Payables", "Checking"}) Account(account);
}

Company::~Company() {
    EdListUnloadAll();
    DBMgr::DBManager::Close();
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
}

void Company::Reopen() {
    EdListUnloadAll();
    DBMgr::DBManager::Close();
    EXPECT_TRUE(DBMgr::DBManager::Open(Path(), false));
}

Util::TString Company::Path() const { return Util::TString((folder / "company.wzw").string()); }

CAccnt Company::Account(const char* name) {
    const CAccnt known(EdListStringToItem(GetAccntListPtr(), name));
    if (known.IsValid()) return known;
    CAccnt account(kNewElement);
    account.SetName(name);
    account.SetType(TypeOf(name));
    EXPECT_TRUE(account.WriteToDisk()) << name;
    return account;
}

CName Company::Name(const char* name, NameTypeType type) {
    const CName known(EdListStringToItem(GetNameListPtr(), name));
    if (known.IsValid()) return known;
    CName element(kNewElement);
    element.SetName(name);
    element.SetType(type);
    EXPECT_TRUE(element.WriteToDisk()) << name;
    return element;
}

CClass Company::Class(const char* name) {
    const CClass known(EdListStringToItem(GetProjListPtr(), name));
    if (known.IsValid()) return known;
    CClass element(kNewElement);
    element.SetName(name);
    EXPECT_TRUE(element.WriteToDisk()) << name;
    return element;
}

CItem Company::Part(const char* name, double cost, double price) {
    CItem item(kNewElement);
    item.SetName(name);
    item.SetType(ItemTypeType::InventoryPart);
    item.SetUnitCost(::Money(cost));
    item.SetSalesPrice(::Money(price));
    item.SetPostAccnt(Account("Sales"));
    item.SetCogsAccnt(Account("Cost"));
    item.SetAssetAccnt(Account("Stock"));
    EXPECT_TRUE(item.WriteToDisk()) << name;
    return item;
}

std::uint32_t Company::Save(CTransDocument& document, const char* date, const Lines& lines, int sign) {
    document.SetTransDate(Day(date));
    for (const Line& line : lines) {
        CDocLine* entered = nullptr;
        document.AddExpenseLine(entered);
        entered->SetAccount(Account(line.account));
        entered->SetAmount(::Money(sign * line.amount));
        if (*line.name) entered->SetName(Name(line.name, NameTypeType::Customer));
        if (*line.className) entered->SetClass(Class(line.className));
    }
    EXPECT_GE(document.Save(), 0) << document.GetRefusal().c_str();
    return document.GetNumber();
}

std::uint32_t Company::SaveItems(CTransDocument& document, const char* date,
                                 const std::vector<ItemLine>& lines, int sign) {
    document.SetTransDate(Day(date));
    for (const ItemLine& line : lines) {
        CDocLine* entered = nullptr;
        document.AddItemLine(entered);
        entered->SetItem(CItem(EdListStringToItem(GetItemListPtr(), line.item)));
        entered->SetQuantity(journal::Quantity(std::llround(line.quantity * 100000)));
        if (line.amount != 0) entered->SetAmount(::Money(sign * line.amount));
    }
    EXPECT_GE(document.Save(), 0) << document.GetRefusal().c_str();
    return document.GetNumber();
}

std::uint32_t Company::Invoice(const char* customer, const char* date, const Lines& lines) {
    const auto document = New<CInvoice>();
    document->SetName(Name(customer, NameTypeType::Customer));
    return Save(*document, date, lines, -1);
}

std::uint32_t Company::CreditMemo(const char* customer, const char* date, const Lines& lines) {
    const auto document = New<CCreditMemo>();
    document->SetName(Name(customer, NameTypeType::Customer));
    return Save(*document, date, lines, 1);
}

std::uint32_t Company::Bill(const char* vendor, const char* date, const Lines& lines) {
    const auto document = New<CBill>();
    document->SetName(Name(vendor, NameTypeType::Vendor));
    return Save(*document, date, lines, 1);
}

std::uint32_t Company::Check(const char* payee, const char* date, const Lines& lines) {
    const auto document = New<CCheck>();
    document->SetName(Name(payee, NameTypeType::Vendor));
    return Save(*document, date, lines, 1);
}

std::uint32_t Company::Journal(const char* date, const Lines& lines) {
    const auto document = New<CGeneralJournal>();
    return Save(*document, date, lines, 1);
}

std::uint32_t Company::Payment(const char* customer, const char* date, double amount,
                               const std::vector<Paid>& paid) {
    const auto document = New<CReceivedPayment>();
    document->SetName(Name(customer, NameTypeType::Customer));
    document->SetAccount(Account("Checking"));
    document->SetAmount(::Money(amount));
    for (const Paid& part : paid) {
        for (auto& row : document->InvoiceRows()) {
            if (row->transactionId == part.document) row->payment = ::Money(part.amount);
        }
    }
    return Save(*document, date, {}, 1);
}

std::uint32_t Company::PayBill(const char* vendor, const char* date, const std::vector<Paid>& paid) {
    const auto document = New<CBillPmtCheck>();
    document->SetName(Name(vendor, NameTypeType::Vendor));
    document->SetAccount(Account("Checking"));
    for (const Paid& part : paid) {
        CBillTxlItem* row = document->RowForBill(part.document);
        EXPECT_TRUE(row && row->SetPayBillPayment(::Money(-part.amount), 0) >= 0);
    }
    return Save(*document, date, {}, 1);
}

std::uint32_t Company::Buy(const char* vendor, const char* date, const std::vector<ItemLine>& lines) {
    const auto document = New<CBill>();
    document->SetName(Name(vendor, NameTypeType::Vendor));
    return SaveItems(*document, date, lines, 1);
}

std::uint32_t Company::Sell(const char* customer, const char* date, const std::vector<ItemLine>& lines) {
    const auto document = New<CInvoice>();
    document->SetName(Name(customer, NameTypeType::Customer));
    return SaveItems(*document, date, lines, -1);
}

std::int64_t Company::Balance(const char* account, const char* until) {
    DBMgr::Statement read("SELECT sum(amount) FROM line WHERE posting = 1 AND account_id = ? AND date <= ?");
    read.Bind(1, std::int64_t(Account(account).GetRecNum()));
    read.Bind(2, Day(until));
    return read.Step() ? read.Int(0) : 0;
}
