// Fills the open company file, a transaction in each line: for the sample company and for tests.
//
// Accounts, items, classes, customers and vendors are named and made when they are used first. Amounts are
// entered as on the paper document, positive; journal entries have debits positive. Money that comes in goes
// to Checking unless another account is named. Whatever the books refuse throws std::runtime_error with the
// reason.
#pragma once

#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"
#include "host/foundation/status.h"
#include "host/lists/elements.h"
#include "host/shell/companyfile.h"

class EnteredAmount {  // money, also as a plain number; or a quantity, which takes the item's price
public:
    EnteredAmount(const BalType& itsValue) : value(itsValue) {}
    EnteredAmount(double dollars) : value(Double2Bal(dollars, 0)) {}
    EnteredAmount(int dollars) : EnteredAmount(static_cast<double>(dollars)) {}
    BalType value;
};

// A line of a document. On what is sold and bought `what` is an item, if there is one of that name; else
// bills, checks and deposits take an account, and sales a new service that is named like its income account.
struct DocumentLine {
    Util::TString what;
    EnteredAmount amount;
    Util::TString name{};  // whom the line is for
    Util::TString className{};
    Util::TString memo{};
    BalType quantity{};       // besides an amount of money
    Util::TString lot{};      // serial or lot number of all its pieces
    Util::TString expires{};  // a date
};
using DocumentLines = std::vector<DocumentLine>;

struct DocumentDetails {  // what a document may say besides
    Util::TString number{}, memo{};
    Util::TString account{};  // in place of the usual one
    Util::TString className{};
    Util::TString due{};       // a date
    Util::TString site{};      // of all its lines; "Site:Bin" is a bin
    Util::TString expected{};  // the date of a purchase order's delivery
    Util::TString rep{};       // initials of a sales rep
};

struct SettledDocument {  // an invoice or bill, and how much of it is paid
    std::uint32_t transaction;
    EnteredAmount amount;
};

struct TripDetails {
    Util::TString customer{}, item{};  // for whom, and the service that is billed for a mile
    int billing = 1;                   // a TripBilling
    Util::TString notes{};
};

class CompanyWriter {
public:
    using Text = Util::TString;  // dates are written "2024-03-15"

    // Sets preferences by their stored names: {{"UseClasses", "1"}}.
    void Prefer(std::initializer_list<std::pair<const char*, const char*>> preferences);

    // Elements are found by name or made. Without a type that of an account follows from its name, else it is
    // an expense account.
    CAccnt Account(const Text& name);
    CAccnt Account(const Text& name, AccntTypeType type);
    CName Name(const Text& name, NameTypeType type);  // "Customer:Job" is a job of the customer
    CClass Class(const Text& name);
    CSalesRep SalesRep(const Text& initials);
    CItem Service(const Text& name, const EnteredAmount& price, const Text& incomeAccount);
    CItem Part(const Text& name, const EnteredAmount& cost, const EnteredAmount& price,
               const Text& incomeAccount = "Sales");
    CItem Assembly(const Text& name, const EnteredAmount& price,
                   std::initializer_list<std::pair<const char*, double>> parts);  // for one piece
    // Of any list; "Parent:Child" lies below its parent.
    CAbstractEdListElement Element(EdListTypeType list, const Text& name);
    // Sets fields by their titles in the element's dictionary: {{"Phone", "555-0101"}}. Codes are numbers.
    void Describe(CAbstractEdListElement element, std::initializer_list<std::pair<const char*, Text>> fields);
    // What only SQL can write. Each ? takes the next value; the lists are read anew afterwards.
    using SqlValue = std::variant<std::int64_t, const char*>;
    void Sql(const char* statement, std::initializer_list<SqlValue> values = {});

    // Each answers the id of the new transaction.
    std::uint32_t Invoice(const Text& customer, const Text& date, const DocumentLines&,
                          const DocumentDetails& = {});
    std::uint32_t SalesReceipt(const Text& customer, const Text& date, const DocumentLines&,
                               const DocumentDetails& = {});
    std::uint32_t CreditMemo(const Text& customer, const Text& date, const DocumentLines&,
                             const DocumentDetails& = {});
    std::uint32_t Estimate(const Text& customer, const Text& date, const DocumentLines&,
                           const DocumentDetails& = {});
    std::uint32_t SalesOrder(const Text& customer, const Text& date, const DocumentLines&,
                             const DocumentDetails& = {});
    std::uint32_t PurchaseOrder(const Text& vendor, const Text& date, const DocumentLines&,
                                const DocumentDetails& = {});
    std::uint32_t Bill(const Text& vendor, const Text& date, const DocumentLines&,
                       const DocumentDetails& = {});
    std::uint32_t BillCredit(const Text& vendor, const Text& date, const DocumentLines&,
                             const DocumentDetails& = {});
    std::uint32_t Check(const Text& vendor, const Text& date, const DocumentLines&,
                        const DocumentDetails& = {});
    std::uint32_t CardCharge(const Text& vendor, const Text& date, const DocumentLines&,
                             const DocumentDetails& = {});
    std::uint32_t Deposit(const Text& date, const DocumentLines&, const DocumentDetails& = {});
    std::uint32_t Journal(const Text& date, const DocumentLines&, const DocumentDetails& = {});
    std::uint32_t Transfer(const Text& from, const Text& to, const Text& date, const EnteredAmount& amount);

    // Stock. A quantity above 0 comes at the item's cost; an amount of money changes the value alone.
    std::uint32_t Adjust(const Text& date, const DocumentLines&, const DocumentDetails& = {});
    std::uint32_t MoveStock(const Text& from, const Text& to, const Text& date, const DocumentLines&);
    enum class Built { Now, Pending };
    std::uint32_t Build(const Text& assembly, const Text& date, int pieces, Built = Built::Now,
                        const DocumentDetails& = {});

    // Pays these invoices; without any what is open, the oldest first. What is left stays the customer's
    // credit.
    std::uint32_t Payment(const Text& customer, const Text& date, const EnteredAmount& amount,
                          const std::vector<SettledDocument>& paid = {}, const DocumentDetails& = {});
    std::uint32_t PayBill(const Text& vendor, const Text& date, const std::vector<SettledDocument>& paid,
                          const DocumentDetails& = {});

    // Answers the record number of the trip.
    std::int32_t Trip(const Text& vehicle, const Text& date, int miles, const TripDetails& = {});

private:
    template <class Document>
    std::uint32_t Write(NameTypeType nameType, const Text& name, const Text& date, const DocumentLines& lines,
                        const DocumentDetails& details);
};

// Fills the open company file, which gets an inventory: with all that `write` enters or, when it throws,
// nothing.
Util::Status FillCompany(const std::function<void()>& write);

// Makes a company file, fills it in that way and leaves it closed. Where there is a file already, or anything
// fails, nothing is made.
Util::Status CreateFilledCompany(const Util::TString& path, const CompanySetup& setup,
                                 const std::function<void()>& write);

// For those who fill a company: throws when the books refused `what`.
void Require(const Util::Status& status, const Util::TString& what);
