#include "bench/largecompany.h"

#include "app/companywriter.h"
#include "bench/bydate.h"
#include "host/journal/companydb.h"
#include "host/journal/documents.h"
#include "host/shell/companyfile.h"

namespace {

using bydate::Execute;
using bydate::ExecuteForEach;
using Util::TString;

constexpr int kFirstYear = 2023, kMonths = 24;
constexpr int kCustomers = 200, kVendors = 40, kItems = 40, kExpenses = 30;
constexpr int kLines = 1'000'000;

TString Numbered(const char* what, int number) { return Util::FormatText("%s %d", what, number); }

// Every month is like the others, with other customers and items.
class Trade {
public:
    void WriteMonth(int month) {
        const auto day = [month](int number) {
            return Util::FormatText("%d-%02d-%02d", kFirstYear + month / 12, month % 12 + 1, number);
        };
        for (int i = 0; i < 40; ++i) Sell(day(1 + i % 28), day(1 + (i + 15) % 28));
        for (int i = 0; i < 10; ++i) Buy(day(1 + 2 * i));
        for (int i = 0; i < 15; ++i) Spend(day(3 + i));
    }

private:
    // Every third customer pays later.
    void Sell(const TString& date, const TString& paid) {
        const TString customer = Numbered("Customer", ++sales % kCustomers);
        DocumentLines lines;
        for (int i = 0; i < 3; ++i)
            lines.push_back({Numbered("Item", (7 * sales + i) % kItems), QntyCreate(0, 1 + i)});
        const std::uint32_t invoice = books.Invoice(customer, date, lines);
        constexpr int kPrice = 20, kPieces = 6;
        if (sales % 3 != 0 && date <= paid)
            books.Payment(customer, paid, kPrice * kPieces, {{invoice, kPrice * kPieces}});
    }
    void Buy(const TString& date) {
        const TString vendor = Numbered("Vendor", ++purchases % kVendors);
        books.Bill(vendor, date, {{Numbered("Item", purchases % kItems), QntyCreate(0, 25)}});
    }
    void Spend(const TString& date) {
        const TString vendor = Numbered("Vendor", ++expenses % kVendors);
        books.Check(vendor, date, {{Numbered("Expense", expenses % kExpenses), 10 + expenses % 90}});
    }

    CompanyWriter books;
    int sales = 0, purchases = 0, expenses = 0;
};

void AddItems() {
    CompanyWriter books;
    for (int i = 0; i < kItems; ++i) books.Part(Numbered("Item", i), 12, 20);
}

std::int64_t NumberOf(const char* query) {
    DBMgr::Statement read(query);
    return read.Step() ? read.Int(0) : 0;
}

// Books what was written again and again, each time under new numbers.
void Multiply() {
    Execute(
        "CREATE TEMP TABLE step AS SELECT (SELECT max(id) FROM trans) AS trans,"
        " (SELECT max(id) FROM line) AS line, (SELECT max(id) FROM link) AS link");
    bydate::TakeOut();
    ExecuteForEach("CREATE TEMP TABLE more_%s AS SELECT * FROM all_%s");
    const std::int64_t written = NumberOf("SELECT count(*) FROM more_line");
    for (std::int64_t lines = written; lines < kLines; lines += written) {
        Execute("UPDATE more_trans SET id = id + step.trans FROM step");
        Execute(
            "UPDATE more_line SET id = id + step.line, trans_id = trans_id + step.trans,"
            " of_line = of_line + step.line FROM step");
        Execute(
            "UPDATE more_link SET id = id + step.link, line_trans = line_trans + step.trans,"
            " line_id = line_id + step.line, other_trans = other_trans + step.trans,"
            " other_line = other_line + step.line FROM step");
        ExecuteForEach("INSERT INTO all_%s SELECT * FROM more_%s");
    }
    bydate::PutBack();
}

void Fill() {
    AddItems();
    Trade trade;
    CostsTogether costs;
    for (int month = 0; month < kMonths; ++month) trade.WriteMonth(month);
    costs.WorkOut();
    Multiply();
}

}  // namespace

Util::Status CreateLargeCompany(const TString& path) {
    CompanySetup setup;
    setup.name = "Large Company";
    Util::Status status = CompanyFile::Create(path, setup);
    if (status) status = CompanyFile::Open(path, {}, false, OpenMode::Silent);
    if (status) status = FillCompany(Fill);
    CompanyFile::Close(OpenMode::Silent);
    return status;
}
