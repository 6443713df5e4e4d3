#include "bench/stockcompany.h"

#include "app/companywriter.h"
#include "bench/bydate.h"
#include "host/lists/listedit.h"

namespace {

using Util::TString;

constexpr int kItems = 20'000;

// Fifty lines: two for each bill and order, and four for an invoice with the cost of its goods.
void WriteYearOfOneItem(CompanyWriter& books) {
    const auto day = [](int month, int number) { return Util::FormatText("2024-%02d-%02d", month, number); };
    books.Part("Item", 12, 20);
    for (int month = 1; month <= 11; ++month) {
        // Each quarter's lot comes to one of two sites, and is sold from there.
        const int quarter = (month - 1) / 3;
        const DocumentDetails where{.site = quarter % 2 == 0 ? "Main" : "East"};
        DocumentLine line{.what = "Item",
                          .amount = QntyCreate(0, 10),
                          .lot = Util::FormatText("L%d", quarter),
                          .expires = "2024-12-31"};
        if (month % 3 == 1) books.Bill("Vendor", day(month, 5), {line}, where);
        line.amount = QntyCreate(0, 3);
        if (month > 1) books.Invoice("Customer", day(month, 15), {line}, where);
    }
    books.PurchaseOrder("Vendor", day(12, 20), {{"Item", QntyCreate(0, 10)}},
                        {.site = "Main", .expected = day(12, 30)});
    books.Sql("INSERT INTO price_rule (name, kind, value) VALUES ('Trade', 2, ?)",
              {QntyCreate(0, 18).GetUnits()});
    books.Sql("UPDATE name SET phone = '555-0100', contact = 'Pat Quinn'");
    books.Sql("UPDATE item SET reorder_min = ?, purchase_description = 'One of many' WHERE name = 'Item'",
              {QntyCreate(0, 25).GetUnits()});
}

// Adds the table's rows once for every other item. `changes` may use `nth` and the steps of the numbers.
void Repeat(const std::string& table, const std::string& rows, const std::string& changes) {
    const auto run = [](const std::string& statement) { bydate::Execute(statement.c_str()); };
    run("CREATE TEMP TABLE more AS SELECT original.*, nth FROM repeats CROSS JOIN " + table +
        " original WHERE " + rows);
    run("UPDATE more SET " + changes + " FROM step");
    run("ALTER TABLE more DROP COLUMN nth");
    run("INSERT INTO " + table + " SELECT * FROM more");
    run("DROP TABLE more");
}

// Every item has the same year, with a customer and a vendor of its own.
void Fill() {
    CompanyWriter books;
    books.Prefer(
        {{"MultiSite", "1"}, {"LotNumberTracking", "1"}, {"ExpirationDateTracking", "1"}, {"FIFO", "1"}});
    WriteYearOfOneItem(books);
    books.Sql(
        "CREATE TEMP TABLE repeats AS WITH RECURSIVE counted(nth) AS"
        " (SELECT 1 UNION ALL SELECT nth + 1 FROM counted WHERE nth + 1 < ?) SELECT nth FROM counted",
        {kItems});
    books.Sql(
        "CREATE TEMP TABLE step AS SELECT (SELECT max(id) FROM item) AS items,"
        " (SELECT max(id) FROM name) AS names, (SELECT max(id) FROM trans) AS documents,"
        " (SELECT max(id) FROM line) AS lines");
    Repeat("item", "name = 'Item'", "id = id + nth * items, name = name || ' ' || nth");
    Repeat("name", "name IN ('Customer', 'Vendor')", "id = id + nth * names, name = name || ' ' || nth");
    bydate::TakeOut();
    Repeat("all_trans", "true", "id = id + nth * documents");
    Repeat("all_line", "true",
           "id = id + nth * lines, of_line = of_line + nth * lines, trans_id = trans_id + nth * documents,"
           " item_id = item_id + nth * items, name_id = name_id + nth * names,"
           " source_name_id = source_name_id + nth * names");
    Repeat("all_line_lot", "true", "line_id = line_id + nth * lines");
    bydate::PutBack();
    EdListRefreshAllLists();
}

}  // namespace

Util::Status CreateStockCompany(const TString& path) {
    CompanySetup setup;
    setup.name = "Stock Company";
    return CreateFilledCompany(path, setup, Fill);
}
