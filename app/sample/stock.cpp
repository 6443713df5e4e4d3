// The stock of the sample company: where it lies, which lots it has, what is built of it and what it costs
// whom.
#include "app/sample/shop.h"
#include "host/lists/units.h"

namespace sample {
namespace {

using enum EdListTypeType;

constexpr const char* kShelf = "Shop:Shelf A";
constexpr const char* kRack = "Greenhouse:Rack 1";
constexpr const char* kSeedsman = "Meadow Seeds";

Util::TString DaysAgo(int days) { return Iso(DateSub(GetSystemDate(), days)); }
BalType Pieces(int number) { return Double2Bal(number, 1); }
std::int64_t Stored(double number) { return Double2Bal(number, 1).GetUnits(); }
std::int64_t Record(CompanyWriter& books, EdListTypeType list, const char* name) {
    return books.Element(list, name).GetRecNum();
}

void AddSites(CompanyWriter& books) {
    books.Element(Sites, kShelf);
    books.Element(Sites, kRack);
    books.Describe(books.Element(Sites, "Shop"), {{"Description", "Salesroom"},
                                                  {"Contact", "Mia Torres"},
                                                  {"Phone", "555-0100"},
                                                  {"Address", "12 Market Street"}});
    books.Describe(
        books.Element(Sites, "Greenhouse"),
        {{"Description", "Store behind the shop"}, {"Contact", "Jon Reed"}, {"Phone", "555-0109"}});
}

void AddUnits() {
    for (const auto& [name, baseUnits] : {std::pair{"ea", 1}, {"dozen", 12}}) {
        if (AddUnit("Count", name, baseUnits).IsNotValid()) throw std::runtime_error("a unit was refused");
    }
}

struct Ware {
    const char *name, *description, *category, *vendor, *barcode;
    int least, most;
};
constexpr Ware kWares[] = {
    {"Planter", "Clay planter, 30 cm", "Pots", kNursery, "400100", 30, 120},
    {"Garden Hose", "Hose, 15 m", "Tools", kNursery, "400200", 20, 60},
    {"Herb Seeds", "Mixed herbs, packet", "Seeds", kSeedsman, "400300", 80, 200},
    {"Potting Soil", "Soil, 10 l", "Seeds", kSeedsman, "400400", 25, 80},
    {"Trowel", "Steel trowel", "Tools", kNursery, "400500", 5, 20},
    {"Herb Kit", "Planter with soil and seeds", "Pots", "", "400600", 4, 15},
};

void AddItems(CompanyWriter& books) {
    books.Part("Herb Seeds", 1.2, 3);
    books.Part("Potting Soil", 3, 6.5);
    books.Part("Trowel", 4, 9);
    books.Assembly("Herb Kit", 39, {{"Planter", 1}, {"Herb Seeds", 2}, {"Potting Soil", 1}});
    for (const Ware& ware : kWares) {
        books.Element(Categories, ware.category);
        books.Name(ware.vendor, NameTypeType::Vendor);
        const CAbstractEdListElement item = books.Element(Items, ware.name);
        books.Describe(item, {{"Description", ware.description},
                              {"Purchase Description", ware.description},
                              {"Category", ware.category},
                              {"Preferred Vendor", ware.vendor},
                              {"Barcode", ware.barcode},
                              {"U/M Set", "Count"}});
        books.Sql(
            "UPDATE item SET reorder_min = ?1, reorder_max = ?2, build_min = ?1, build_max = ?2 WHERE id = "
            "?3",
            {Stored(ware.least), Stored(ware.most), item.GetRecNum()});
    }
    books.Sql("INSERT INTO item_site (item_id, site_id, reorder_min, reorder_max) VALUES (?, ?, ?, ?)",
              {Record(books, Items, "Potting Soil"), Record(books, Sites, "Shop"), Stored(10), Stored(30)});
    books.Sql("INSERT INTO item_vendor (item_id, vendor_id) VALUES (?, ?)",
              {Record(books, Items, "Potting Soil"), Record(books, Names, kNursery)});

    CItem van(kNewElement);
    van.SetName("Delivery Van");
    van.SetType(ItemTypeType::FixedAsset);
    van.SetUnitCost(Double2Bal(12000, 0));
    van.SetPostAccnt(books.Account("Delivery Van"));
    Require(van.WriteToDisk(), "The van");
    books.Describe(van, {{"Purchase Date", Iso(CreateDate(1, 1, FirstYear()))},
                         {"Purchased From", "City Motors"},
                         {"Purchase Description", "White panel van"}});
    books.Check("City Motors", Iso(CreateDate(1, 1, FirstYear())),
                {{"Delivery Van", 400, "", "", "Shelves"}});
}

void AddPrices(CompanyWriter& books) {
    books.Sql("INSERT INTO price_level (name, percent) VALUES ('Trade', ?)", {Stored(-10)});
    books.Sql(R"(INSERT INTO price_rule (name, description, kind, value) VALUES
                   ('Regulars', '5% off everything', 0, ?), ('Hotel Pots', 'Three dollars off pots', 1, ?))",
              {Stored(5), Stored(3)});
    const std::int64_t rule = Record(books, PriceRules, "Hotel Pots");
    books.Sql(
        "INSERT INTO price_rule_for (rule_id, list_type, element_id) VALUES (?1, ?2, ?3), (?1, ?4, ?5)",
        {rule, int(Names), Record(books, Names, kHotel), int(Categories), Record(books, Categories, "Pots")});
}

DocumentLine Seeds(int packets, const char* lot, std::optional<int> daysToKeep = {}) {
    return {.what = "Herb Seeds",
            .amount = Pieces(packets),
            .lot = lot,
            .expires = daysToKeep ? DaysAgo(-*daysToKeep) : ""};
}

void AddMovements(CompanyWriter& books) {
    books.Check(kSeedsman, DaysAgo(140), {Seeds(40, "H-101", -12)}, {.site = kRack});
    books.Check(kSeedsman, DaysAgo(50), {Seeds(60, "H-102", 300), {"Potting Soil", Pieces(30)}},
                {.site = kRack});
    books.Check(kNursery, DaysAgo(45), {{"Planter", Pieces(10)}}, {.site = kShelf});
    books.MoveStock(kRack, kShelf, DaysAgo(40), {Seeds(30, "H-101"), {"Potting Soil", Pieces(12)}});
    books.SalesReceipt(kCafe, DaysAgo(20), {Seeds(18, "H-101"), {"Potting Soil", Pieces(4)}},
                       {.site = kShelf});
    books.Adjust(DaysAgo(10), {{"Potting Soil", Pieces(-2)}}, {.memo = "Torn bags", .site = kShelf});
    books.SalesReceipt(kCafe, DaysAgo(0), {Seeds(2, "H-101"), {"Trowel", Pieces(2)}}, {.site = kShelf});

    // Builds name no lots, so they take seeds that came without one.
    books.Check(kSeedsman, DaysAgo(30), {{"Herb Seeds", Pieces(10)}}, {.site = kShelf});
    books.Build("Herb Kit", DaysAgo(15), 5, CompanyWriter::Built::Now, {.number = "B1", .site = kShelf});
    books.Build("Herb Kit", DaysAgo(0), 45, CompanyWriter::Built::Pending, {.number = "B2", .site = kShelf});
}

// Trowels are ordered for a customer who waits for them.
void AddLinkedOrders(CompanyWriter& books) {
    const std::uint32_t sale =
        books.SalesOrder(kHotel, DaysAgo(0), {{"Trowel", Pieces(6)}}, {.number = "S-T1"});
    const std::uint32_t purchase =
        books.PurchaseOrder(kNursery, DaysAgo(0), {{"Trowel", Pieces(6)}},
                            {.number = "P-T1", .site = "Shop", .expected = DaysAgo(-7)});
    books.Sql(R"(
        INSERT INTO link (type, date, role, line_trans, line_id, line_view, other_trans, other_line, other_view, quantity)
        SELECT 20, p.date, 1, s.trans_id, s.id, s.view, p.trans_id, p.id, p.view, s.quantity FROM line s, line p
        WHERE s.trans_id = ? AND p.trans_id = ? AND s.line_no = 1 AND p.line_no = 1)",
              {sale, purchase});
}

}  // namespace

void AddStock(CompanyWriter& books) {
    books.Prefer({{"MultiSite", "1"},
                  {"RSB", "1"},
                  {"LotNumberTracking", "1"},
                  {"ExpirationDateTracking", "1"},
                  {"FIFO", "1"},
                  {"ActivateCategoriesPrefVal", "1"},
                  {"UoMFeature", "2"},
                  {"BarcodesAreOnPreference", "1"},
                  {"CanShowAlternateVendorsUI", "1"},
                  {"SalesOrderEnableFlag", "1"}});
    AddSites(books);
    AddUnits();
    AddItems(books);
    AddPrices(books);
    AddMovements(books);
    AddLinkedOrders(books);
}

}  // namespace sample
