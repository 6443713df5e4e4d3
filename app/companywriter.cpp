/*
 * Fills a company file with accounts, names, items, documents and trips that are given by plain
 * names and texts. List elements are looked up first and in many cases made when missing; a
 * document is created, given its details and lines, and saved, and its number is returned.
 * Refusals travel as exceptions up to FillCompany, which turns them into a failed Status.
 * CreateFilledCompany puts this around a temporary file that takes its final place only after the
 * filling succeeded. A company file has to be open before a document is written.
 */
#include "app/companywriter.h"

#include "host/business/mileage.h"
#include "host/journal/change.h"
#include "host/journal/documents.h"
#include "host/journal/newfile.h"
#include "host/lists/eldictionary.h"
#include "host/shell/companychecks.h"
#include "host/shell/preferences.h"

using Util::TString;

void Require(const Util::Status& status, const TString& what) {
    if (status) return;
    throw std::runtime_error(std::string(what.c_str()) + " was refused: " + status.Text().c_str());
}

namespace {

DateType32 DateOf(const TString& text) {
    DateType32 date;
    if (!StringToDateFormat(text, kDateIso, date))
        throw std::runtime_error("not a date: " + std::string(text.c_str()));
    return date;
}

struct UsualAccount {
    const char* name;
    AccntTypeType type;
};
// Types for accounts that are made from their name alone. Names are compared in full, and one
// missing here gets the fallback of TypeOf: Sales gives Income, while Rent gives Expense unless
// the caller passes another type.
constexpr UsualAccount kUsualAccounts[] = {
    {"Checking", AccntTypeType::Bank},
    {"Savings", AccntTypeType::Bank},
    {"Accounts Receivable", AccntTypeType::Receivable},
    {"Receivables", AccntTypeType::Receivable},
    {"Accounts Payable", AccntTypeType::Payable},
    {"Payables", AccntTypeType::Payable},
    {"Card", AccntTypeType::CreditCard},
    {"Equipment", AccntTypeType::FixedAsset},
    {"Loan", AccntTypeType::LongTermLiability},
    {"Capital", AccntTypeType::Equity},
    {"Opening Balance Equity", AccntTypeType::Equity},
    {"Sales", AccntTypeType::Income},
    {"Services", AccntTypeType::Income},
    {"Interest", AccntTypeType::OtherIncome},
    {"Interest Earned", AccntTypeType::OtherIncome},
};

AccntTypeType TypeOf(const TString& name, AccntTypeType otherwise = AccntTypeType::Expense) {
    for (const UsualAccount& usual : kUsualAccounts)
        if (name == usual.name) return usual.type;
    return otherwise;
}

// Works on its own copy, so the caller has to go on with the returned element; Assembly reads the
// record number from it.
template <class Element>
Element Saved(Element element, const TString& name) {
    Require(element.WriteToDisk(), name);
    return element;
}

// An element that needs nothing but its name. No name: none.
template <class Element>
Element FoundOrMade(const TString& name) {
    if (name.IsEmpty()) return {};
    // The default-made element serves only to tell which list belongs to the type. Asking for the
    // same name again finds the saved element instead of making a second one.
    const Element known(EdListStringToItem(EdListTypeToList(Element().GetListType()), name));
    if (known.IsValid()) return known;
    Element made(kNewElement);
    made.SetName(name);
    return Saved(made, name);
}

CItem ItemNamed(const TString& name) { return CItem(EdListStringToItem(GetItemListPtr(), name)); }

CItem NewItem(const TString& name, ItemTypeType type, const BalType& price, const CAccnt& income) {
    CItem item(kNewElement);
    item.SetName(name);
    item.SetType(type);
    item.SetSalesPrice(price);
    item.SetPostAccnt(income);
    return item;
}

CItem Stocked(CItem item) {
    item.SetAssetAccnt(
        CAccnt::FindSpecial(SpecialAccountTypeType::InventoryAsset, SpecialAction::FindOrMake));
    item.SetCogsAccnt(
        CAccnt::FindSpecial(SpecialAccountTypeType::CostOfGoodsSold, SpecialAction::FindOrMake));
    return item;
}

// ---- Documents

template <class Document, TViewType type>
constexpr TViewType ViewOf(const TDocument<Document, type>*) {
    // The type is read off the base class by deduction, so the pointer is never followed and a
    // null pointer would do.
    return type;
}

bool Sells(TViewType type) {
    constexpr TViewType kSales[] = {TViewType::Invoice, TViewType::SalesReceipt, TViewType::CreditMemo,
                                    TViewType::Estimate, TViewType::SalesOrder};
    return std::ranges::find(kSales, type) != std::end(kSales);
}

// Lines that lower what the document's own account takes are negative in the books.
bool IsEnteredNegative(TViewType type) {
    // An amount of 100 is stored as -100 on an invoice or a bill credit, and as 100 on a credit
    // memo or a bill. Amounts that are quantities do not pass through this.
    constexpr TViewType kNegative[] = {TViewType::Invoice,    TViewType::SalesReceipt, TViewType::Estimate,
                                       TViewType::SalesOrder, TViewType::BillCredit,   TViewType::Deposit};
    return std::ranges::find(kNegative, type) != std::end(kNegative);
}

// What the line is about: an item if there is one, else an account; sales always have an item.
void SetSubject(CompanyWriter& writer, CDocLine& line, TViewType type, const TString& what) {
    // Journals and deposits skip the items, so a name that is both an item and an account means
    // the account there.
    CItem item = type == TViewType::Journal || type == TViewType::Deposit ? CItem() : ItemNamed(what);
    // The new service costs 0 and posts to an account of the same name, which is made as income if
    // it is unknown and not in the table: Consulting on an invoice yields an item and an income
    // account Consulting.
    if (!item.IsValid() && Sells(type)) item = writer.Service(what, 0, what);
    if (item.IsValid())
        line.SetItem(item);
    else
        line.SetAccount(writer.Account(what));
}

void FillLine(CompanyWriter& writer, CDocLine& line, TViewType type, const DocumentLine& entered) {
    const BalType& amount = entered.amount.value;
    // One field serves for money and for pieces: Decompose() of 1 marks a quantity. It then goes
    // to SetQuantity with its sign as entered, and the amount is left alone, save for the
    // adjustment below.
    const bool isQuantity = amount.Decompose() == 1;
    const bool hasQuantity = HasValue(entered.quantity);
    SetSubject(writer, line, type, entered.what);
    if (isQuantity)
        line.SetQuantity(amount);
    else
        line.SetAmount(IsEnteredNegative(type) ? -amount : amount);
    // An explicit quantity comes on top of an amount: 100 with a quantity of 4 on an invoice sets
    // -100 and 4. Beside an amount that is itself a quantity, it is set last.
    if (hasQuantity) line.SetQuantity(entered.quantity);
    line.SetClass(writer.Class(entered.className));
    // A name that is not known yet is made as a customer, whatever the document; an empty one
    // makes nothing.
    line.SetName(writer.Name(entered.name, NameTypeType::Customer));
    line.SetLineMemo(entered.memo);
    if (!entered.lot.IsEmpty()) {
        // The count of a lot has no sign: an adjustment by -3 pieces names 3 pieces of it. Without
        // an expiry an empty date is passed.
        line.AddSerialOrLot(entered.lot, BalAbs(isQuantity ? amount : entered.quantity),
                            entered.expires.IsEmpty() ? DateType32() : DateOf(entered.expires));
    }
    // The sign of an adjustment is that of its amount, which the costing replaces.
    if (type == TViewType::InventoryAdjustment && isQuantity && amount.IsNegative())
        line.SetAmount(-BalType_ONE_DOLLAR);
}

// Only documents that bring money in have an account that is not the first of its type.
bool BringsMoneyIn(TViewType type) { return type == TViewType::Payment || type == TViewType::SalesReceipt; }

void SetDetails(CompanyWriter& writer, CTransDocument& document, TViewType type,
                const DocumentDetails& details) {
    // Payments and sales receipts fall back to Checking; for the others an empty account leaves
    // the document with the one it has. An unknown account is made with the type that TypeOf
    // gives, an expense unless listed.
    const TString account = details.account.IsEmpty() && BringsMoneyIn(type) ? "Checking" : details.account;
    if (!account.IsEmpty()) document.SetAccount(writer.Account(account));
    document.SetRefNumber(details.number);
    document.SetMemo(details.memo);
    document.SetClass(writer.Class(details.className));
    document.SetSalesRep(writer.SalesRep(details.rep));
}

template <class Document>
void SetDue(Document& document, const TString& due) {
    // Whether the document has a due date is settled when compiling; for a type without SetDueDate
    // a given date is passed over in silence.
    if constexpr (requires { document.SetDueDate(DateType32()); })
        if (!due.IsEmpty()) document.SetDueDate(DateOf(due));
}

// Documents take the first account of a type: there must be one.
void NeedAccounts(CompanyWriter& writer) {
    // The test goes by type, not by name: a company whose only bank account is Savings gets no
    // Checking from here.
    for (const char* name : {"Accounts Receivable", "Accounts Payable", "Checking"})
        if (FindFirstAccnt(TypeOf(name)) == 0) writer.Account(name);
}

template <class Document>
std::unique_ptr<Document> NewDocument(CompanyWriter& writer, const CName& name, const TString& date) {
    NeedAccounts(writer);
    Document* made = nullptr;
    // Create hands the document back through the pointer, and unique_ptr owns it from the next
    // line on, so the later throws release it. A pointer that is still null is taken to mean that
    // no company file is open.
    Document::Create(new TXNConfirm, made);
    std::unique_ptr<Document> document(made);
    if (!document) throw std::runtime_error("no company file is open");
    document->SetTransDate(DateOf(date));
    if (document->SetName(name) < 0) throw std::runtime_error("the document does not take this name");
    return document;
}

std::uint32_t Save(CTransDocument& document) {
    if (document.Save() < 0)
        throw std::runtime_error("the document was refused: " + std::string(document.GetRefusal().c_str()));
    return document.GetNumber();
}

// What the payment settles: these documents, or the oldest ones.
void Settle(CReceivedPayment& payment, const BalType& amount, const std::vector<SettledDocument>& paid) {
    // Without named documents the amount runs down the rows in their order: 150 against 100 and 80
    // due pays 100 and 50, and later rows get 0 and stay unselected. The rows therefore have to
    // come oldest first.
    BalType rest = amount;
    std::vector<std::uint32_t> only;
    for (const SettledDocument& document : paid) only.push_back(document.transaction);
    for (const auto& row : payment.InvoiceRows(only)) {
        const auto named = std::ranges::find(paid, row->transactionId, &SettledDocument::transaction);
        // A named amount is taken as it stands, without a limit at what is due or what is left of
        // the payment.
        if (named != paid.end())
            row->payment = named->amount.value;
        else if (paid.empty())
            row->payment = rest < row->amountDue ? rest : row->amountDue;
        row->selected = !row->payment.IsZero();
        rest = rest - row->payment;
    }
}

}  // namespace

void CompanyWriter::Prefer(std::initializer_list<std::pair<const char*, const char*>> preferences) {
    // All changes are gathered in a copy and applied together, so one unknown name leaves the
    // preferences as they were.
    PrefsTag changed = PrefsTag::Current();
    for (const auto& [name, value] : preferences)
        if (!changed.Set(name, value)) throw std::runtime_error(std::string("no such preference: ") + name);
    PrefGetPrefHandle()->Apply(changed);
}

CAccnt CompanyWriter::Account(const Text& name) { return Account(name, TypeOf(name)); }

// The type counts only for an account that is made; a known one is returned with the type it has.
CAccnt CompanyWriter::Account(const Text& name, AccntTypeType type) {
    if (const CAccnt known(EdListStringToItem(GetAccntListPtr(), name)); known.IsValid()) return known;
    CAccnt made(kNewElement);
    made.SetName(name);
    made.SetType(type);
    return Saved(made, name);
}

CName CompanyWriter::Name(const Text& name, NameTypeType type) {
    if (name.IsEmpty()) return {};
    if (const CName known(EdListStringToItem(GetNameListPtr(), name)); known.IsValid()) return known;
    CName made(kNewElement);
    // The last colon parts the name from its parent: for Customer A:House:Kitchen the parent
    // Customer A:House is found or made first, which in turn asks for Customer A. Each level made
    // on the way gets the same type, and the element itself is named only by the part after the
    // colon.
    const std::size_t colon = std::string_view(name).rfind(':');
    if (colon != Util::npos) made.SetParent(Name(name.Mid(0, colon), type));
    made.SetName(EdListGetUnqualifiedName(name));
    made.SetType(type);
    return Saved(made, name);
}

CClass CompanyWriter::Class(const Text& name) { return FoundOrMade<CClass>(name); }
CSalesRep CompanyWriter::SalesRep(const Text& initials) { return FoundOrMade<CSalesRep>(initials); }

// Makes a new item without looking for one of that name; SetSubject calls it only after its own
// search failed. The table comes before the fallback, so an unknown account Interest is made as
// OtherIncome.
CItem CompanyWriter::Service(const Text& name, const EnteredAmount& price, const Text& incomeAccount) {
    const CAccnt income = Account(incomeAccount, TypeOf(incomeAccount, AccntTypeType::Income));
    return Saved(NewItem(name, ItemTypeType::Service, price.value, income), name);
}

CItem CompanyWriter::Part(const Text& name, const EnteredAmount& cost, const EnteredAmount& price,
                          const Text& incomeAccount) {
    // Unlike in Service, the table is not asked: an account made here is income whatever its name.
    CItem item = NewItem(name, ItemTypeType::InventoryPart, price.value,
                         Account(incomeAccount, AccntTypeType::Income));
    item.SetUnitCost(cost.value);
    return Saved(Stocked(item), name);
}

CItem CompanyWriter::Assembly(const Text& name, const EnteredAmount& price,
                              std::initializer_list<std::pair<const char*, double>> parts) {
    CItem item = NewItem(name, ItemTypeType::Assembly, price.value, Account("Sales"));
    // Saved before its parts are written, because each row needs the record number of the
    // assembly.
    item = Saved(Stocked(item), name);
    // The parts must exist already, as ItemNamed makes none. The count is stored in the units of a
    // BalType and not as the double that was given.
    for (const auto& [part, pieces] : parts) {
        Sql("INSERT INTO assembly_part (assembly_id, item_id, quantity) VALUES (?, ?, ?)",
            {item.GetRecNum(), ItemNamed(part).GetRecNum(), Double2Bal(pieces, 1).GetUnits()});
    }
    return item;
}

CAbstractEdListElement CompanyWriter::Element(EdListTypeType list, const Text& name) {
    // An empty name stands for no entry: record number 0 in that list. Write passes such an
    // element for documents without a site.
    if (name.IsEmpty()) return {list, 0};
    if (const auto known = EdListStringToItem(EdListTypeToList(list), name); known.IsValid()) return known;
    CAbstractEdListElement made(list, kNewElement);
    const std::size_t colon = std::string_view(name).rfind(':');
    if (colon != Util::npos) made.SetParent(Element(list, name.Mid(0, colon)));
    made.SetName(EdListGetUnqualifiedName(name));
    return Saved(made, name);
}

void CompanyWriter::Describe(CAbstractEdListElement element,
                             std::initializer_list<std::pair<const char*, Text>> fields) {
    const EdListTypeType list = element.GetListType();
    element = {list, element.GetRecNum()};  // as it is now
    // Names have a dictionary for each kind, chosen by the kind plus 1; other lists use 0. The
    // kind is read from the element as reloaded above.
    const CElDictionary* dictionary =
        GetElDictionary(GetDictID(list, list == EdListTypeType::Names ? element.GetKind() + 1 : 0));
    for (const auto& [title, text] : fields) {
        const auto entry = std::ranges::find(dictionary->Entries(), Text(title), &DictEntryTag::GetFieldName);
        if (entry == dictionary->Entries().end())
            throw std::runtime_error("no such field: " + std::string(title));
        // The value is offered as text, amount, date and whole number, with the type of the entry
        // beside it. Only a date field may go through DateOf, which would throw on other texts;
        // atoi gives 0 for a text without a leading number.
        const bool isDate = entry->dataType == DictDataTypeType::Date;
        const DictValue value{entry->dataType, text, String2Bal(text), isDate ? DateOf(text) : DateType32(),
                              std::atoi(text.c_str())};
        Require(dictionary->SetField(element, entry->component, entry->field, value), title);
    }
    Require(element.WriteToDisk(), element.GetName());
}

void CompanyWriter::Sql(const char* statement, std::initializer_list<SqlValue> values) {
    DBMgr::Statement change(statement);
    int index = 0;
    for (const SqlValue& value : values) change.Bind(++index, value);
    if (change.Run() < 0) throw std::runtime_error("refused: " + std::string(statement));
    // The statement bypasses the list elements, so the lists are refreshed; otherwise later
    // lookups could miss what it changed.
    EdListRefreshAllLists();
}

// The common path of the ordinary documents: the head first, then the lines, then the save. The
// name is found or made before the document is created, and an exception on the way leaves the
// document unsaved.
template <class Document>
std::uint32_t CompanyWriter::Write(NameTypeType nameType, const Text& name, const Text& date,
                                   const DocumentLines& lines, const DocumentDetails& details) {
    const auto document = NewDocument<Document>(*this, Name(name, nameType), date);
    const TViewType type = ViewOf(document.get());
    SetDetails(*this, *document, type, details);
    SetDue(*document, details.due);
    for (const DocumentLine& entered : lines) {
        CDocLine* line = nullptr;
        document->AddItemLine(line);
        FillLine(*this, *line, type, entered);
        line->SetSite(CSite(Element(EdListTypeType::Sites, details.site)));
    }
    if constexpr (requires { document->SetExpectedDate(DateType32()); })
        if (!details.expected.IsEmpty()) document->SetExpectedDate(DateOf(details.expected));
    return Save(*document);
}

std::uint32_t CompanyWriter::Invoice(const Text& customer, const Text& date, const DocumentLines& lines,
                                     const DocumentDetails& details) {
    return Write<CInvoice>(NameTypeType::Customer, customer, date, lines, details);
}
std::uint32_t CompanyWriter::SalesReceipt(const Text& customer, const Text& date, const DocumentLines& lines,
                                          const DocumentDetails& details) {
    return Write<CCashSale>(NameTypeType::Customer, customer, date, lines, details);
}
std::uint32_t CompanyWriter::CreditMemo(const Text& customer, const Text& date, const DocumentLines& lines,
                                        const DocumentDetails& details) {
    return Write<CCreditMemo>(NameTypeType::Customer, customer, date, lines, details);
}
std::uint32_t CompanyWriter::Estimate(const Text& customer, const Text& date, const DocumentLines& lines,
                                      const DocumentDetails& details) {
    return Write<CEstimate>(NameTypeType::Customer, customer, date, lines, details);
}
std::uint32_t CompanyWriter::SalesOrder(const Text& customer, const Text& date, const DocumentLines& lines,
                                        const DocumentDetails& details) {
    return Write<CSalesOrder>(NameTypeType::Customer, customer, date, lines, details);
}
std::uint32_t CompanyWriter::PurchaseOrder(const Text& vendor, const Text& date, const DocumentLines& lines,
                                           const DocumentDetails& details) {
    return Write<CPurchaseOrder>(NameTypeType::Vendor, vendor, date, lines, details);
}
std::uint32_t CompanyWriter::Bill(const Text& vendor, const Text& date, const DocumentLines& lines,
                                  const DocumentDetails& details) {
    return Write<CBill>(NameTypeType::Vendor, vendor, date, lines, details);
}
std::uint32_t CompanyWriter::BillCredit(const Text& vendor, const Text& date, const DocumentLines& lines,
                                        const DocumentDetails& details) {
    return Write<CBillRefund>(NameTypeType::Vendor, vendor, date, lines, details);
}
std::uint32_t CompanyWriter::Check(const Text& vendor, const Text& date, const DocumentLines& lines,
                                   const DocumentDetails& details) {
    return Write<CCheck>(NameTypeType::Vendor, vendor, date, lines, details);
}
std::uint32_t CompanyWriter::CardCharge(const Text& vendor, const Text& date, const DocumentLines& lines,
                                        const DocumentDetails& details) {
    // NeedAccounts does not look after credit cards, so the first card account is made here; the
    // table gives Card its type.
    if (FindFirstAccnt(AccntTypeType::CreditCard) == 0) Account("Card");
    return Write<CCreditCard>(NameTypeType::Vendor, vendor, date, lines, details);
}
std::uint32_t CompanyWriter::Deposit(const Text& date, const DocumentLines& lines,
                                     const DocumentDetails& details) {
    return Write<CDeposit>(NameTypeType::Customer, {}, date, lines, details);
}
std::uint32_t CompanyWriter::Journal(const Text& date, const DocumentLines& lines,
                                     const DocumentDetails& details) {
    return Write<CGeneralJournal>(NameTypeType::Customer, {}, date, lines, details);
}

std::uint32_t CompanyWriter::Adjust(const Text& date, const DocumentLines& lines,
                                    const DocumentDetails& details) {
    // Changed in a copy, as the caller's details are const. Inventory Adjustments is not in the
    // table, so it is made as an expense account if it is unknown.
    DocumentDetails withAccount = details;
    if (details.account.IsEmpty()) withAccount.account = "Inventory Adjustments";
    return Write<CInventoryAdjustment>(NameTypeType::Customer, {}, date, lines, withAccount);
}

std::uint32_t CompanyWriter::MoveStock(const Text& from, const Text& to, const Text& date,
                                       const DocumentLines& lines) {
    const auto transfer = NewDocument<CInventoryTransfer>(*this, {}, date);
    transfer->SetFirstSite(CSite(Element(EdListTypeType::Sites, from)));
    transfer->SetSecondSite(CSite(Element(EdListTypeType::Sites, to)));
    for (const DocumentLine& entered : lines) {
        CDocLine* line = nullptr;
        transfer->AddItemLine(line);
        FillLine(*this, *line, TViewType::InventoryTransfer, entered);
    }
    return Save(*transfer);
}

std::uint32_t CompanyWriter::Build(const Text& assembly, const Text& date, int pieces, Built when,
                                   const DocumentDetails& details) {
    const auto build = NewDocument<CBuildAssembly>(*this, {}, date);
    SetDetails(*this, *build, TViewType::BuildAssembly, details);
    build->SetPending(when == Built::Pending);
    // The built item stands on a line of its own and must be known already, since ItemNamed makes
    // none.
    build->OwnLine()->SetItem(ItemNamed(assembly));
    build->OwnLine()->SetQuantity(QntyCreate(0, pieces));
    build->OwnLine()->SetSite(CSite(Element(EdListTypeType::Sites, details.site)));
    return Save(*build);
}

std::uint32_t CompanyWriter::Transfer(const Text& from, const Text& to, const Text& date,
                                      const EnteredAmount& amount) {
    const auto transfer = NewDocument<CTransfer>(*this, {}, date);
    // An account that is not known yet is made as a bank account, even if its name stands in the
    // table with another type.
    transfer->SetFromAccount(Account(from, AccntTypeType::Bank));
    transfer->SetToAccount(Account(to, AccntTypeType::Bank));
    transfer->SetAmount(amount.value);
    return Save(*transfer);
}

std::uint32_t CompanyWriter::Payment(const Text& customer, const Text& date, const EnteredAmount& amount,
                                     const std::vector<SettledDocument>& paid,
                                     const DocumentDetails& details) {
    const auto payment = NewDocument<CReceivedPayment>(*this, Name(customer, NameTypeType::Customer), date);
    SetDetails(*this, *payment, TViewType::Payment, details);
    payment->SetAmount(amount.value);
    Settle(*payment, amount.value, paid);
    return Save(*payment);
}

std::uint32_t CompanyWriter::PayBill(const Text& vendor, const Text& date,
                                     const std::vector<SettledDocument>& paid,
                                     const DocumentDetails& details) {
    const auto payment = NewDocument<CBillPmtCheck>(*this, Name(vendor, NameTypeType::Vendor), date);
    SetDetails(*this, *payment, TViewType::BillPayment, details);
    // A bill of 100 is paid with -100 in its row. A bill without a row here, or a refused amount,
    // throws before Save, so the payment is saved for all bills or for none.
    for (const SettledDocument& bill : paid) {
        CBillTxlItem* row = payment->RowForBill(bill.transaction);
        const bool fits =
            row && row->SetPayBillPayment(-bill.amount.value, 0) >= 0;  // bills are kept negative
        if (!fits) throw std::runtime_error("the payment does not fit the bill");
    }
    return Save(*payment);
}

std::int32_t CompanyWriter::Trip(const Text& vehicle, const Text& date, int miles,
                                 const TripDetails& details) {
    CAbstractEdListElement driven = EdListStringToItem(EdListTypeToList(EdListTypeType::Vehicles), vehicle);
    if (driven.IsNotValid()) {
        driven = CAbstractEdListElement(EdListTypeType::Vehicles, kNewElement);
        driven.SetName(vehicle);
        driven = Saved(driven, vehicle);
    }
    CTripRecord trip;
    trip.f.vehicle = driven.GetRecNum();
    trip.f.end = DateOf(date);
    trip.f.miles = QntyCreate(0, miles);
    if (!details.customer.IsEmpty())
        trip.f.customer = Name(details.customer, NameTypeType::Customer).GetRecNum();
    trip.f.item = ItemNamed(details.item).GetRecNum();
    trip.f.billing = details.billing;
    trip.f.notes = details.notes;
    Require(trip.Save(), "The trip");
    return trip.GetRecNum();
}

Util::Status FillCompany(const std::function<void()>& write) {
    // Set before StoreChange begins, so the preference is not part of the change that holds what
    // write does.
    CompanyWriter().Prefer({{"Inventory", "1"}});
    return StoreChange([&]() -> Util::Status {
        // write may throw from deep inside; a std::exception ends here, and StoreChange receives a
        // failed status with its text.
        try {
            write();
        } catch (const std::exception& error) {
            return {Util::Status::GetFailed().Code(), error.what()};
        }
        return {};
    });
}

// Written beside the target first: who stops the program half way finds no half company.
Util::Status CreateFilledCompany(const TString& path, const CompanySetup& setup,
                                 const std::function<void()>& write) {
    const auto failure = [](const TString& text) {
        return Util::Status(Util::Status::GetFailed().Code(), text);
    };
    if (const Util::Status objection = CompanyFile::CheckCreation(path); !objection) return objection;
    const TString place = newfile::PlaceOf(path);
    const TString unfinished = newfile::TemporaryFor(place);
    Util::Status status = CompanyFile::Create(unfinished, setup);
    if (status) status = CompanyFile::Open(unfinished, {}, false, OpenMode::Silent);
    if (status) status = FillCompany(write);
    // Closed whether or not the steps succeeded, since the file is moved or removed next and
    // should not be open then.
    CompanyFile::Close(OpenMode::Silent);
    if (TString reason; status && !newfile::PutInFreePlace(unfinished, place, reason))
        status = failure(reason);
    if (!status) newfile::Remove(unfinished);
    if (status) return status;
    TString reason = status.Text();
    // The steps worked on the temporary file and may name it, so the path that the caller knows is
    // put in its place.
    reason.ReplaceFirst(unfinished, path);
    return reason.IsEmpty() ? failure("The company file could not be written.")
                            : Util::Status(status.Code(), reason);
}
