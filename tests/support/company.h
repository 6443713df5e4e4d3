// Companies for tests, in a line or two:
//
//     Company company;
//     company.Invoice("Abel", "2024-01-10", {{"Sales", 1000_usd}});
//     company.Payment("Abel", "2024-02-01", 400);
//
// Every Company is a new company file and the one that is open, until the next one is made. What can be
// written, and how names become accounts, items and customers, stands in app/companywriter.h. Here the
// accounts for receivables, payables, stock and the cost of goods sold are called Receivables, Payables,
// Stock and Cost.
#pragma once

#include "app/companywriter.h"
#include "host/journal/companydb.h"
#include "host/journal/documents.h"

class Company : public CompanyWriter {
public:
    Company();

    // Sum of all posted lines of an account up to a date, in cents, debits positive.
    std::int64_t Balance(const char* account, const char* until = "9999-12-31");

    void Reopen();  // closes the file and opens it again
};

// Today for the length of a test.
class Today {
public:
    explicit Today(const char* date);
    ~Today();
    Today(const Today&) = delete;
    Today& operator=(const Today&) = delete;
};

// Marks lines of an account as reconciled on a statement.
void Reconcile(std::span<const std::uint32_t> lines, const char* statement);

DateType32 Day(const char* date);  // "2024-03-15"; "" = no date

BalType operator""_usd(unsigned long long dollars);
BalType operator""_usd(long double dollars);
BalType operator""_pcs(unsigned long long pieces);  // a quantity
BalType operator""_pcs(long double pieces);

// So that failing tests show amounts and dates and not their bytes.
void PrintTo(const BalType& amount, std::ostream* out);
void PrintTo(const DateType32& date, std::ostream* out);
namespace Util {
void PrintTo(const TString& text, std::ostream* out);
}
