// Whatever is entered, changed or removed, and in whatever order: what goods have cost follows from the
// journal as it stands, and not from the way that led there.
#include <gtest/gtest.h>

#include <random>

#include "host/business/closingdate.h"
#include "host/journal/internal/derived.h"
#include "host/shell/preferences.h"
#include "tests/support/company.h"
#include "tests/support/otherprogram.h"

using journal::Entry;
using journal::Line;
using journal::LineRow;
using journal::Trans;

namespace {

// What costs are made of and where they go, without the ids of lines that a rebuild may make anew.
std::string Costs() {
    DBMgr::Statement read(R"(
        SELECT group_concat(format('%d.%d.%d item %d: %d pieces %d cents, abroad %d', trans_id, line_no, kind,
          item_id, on_hand / 100000, amount, foreign_amount), char(10)) FROM
          (SELECT * FROM line WHERE posting = 1 ORDER BY trans_id, line_no, kind))");
    return read.Step() ? read.Text(0).c_str() : "cannot be read";
}

// The same, worked out for the whole file as if nothing of it had ever been; the file stays as it is.
std::string CostsFromNothing() {
    if (TransactionManager::BeginTransaction() != 0) return "cannot be written";
    for (const char* sql : {"DELETE FROM line WHERE kind > 0", "DELETE FROM link WHERE role <> 1",
                            "UPDATE line SET on_hand = NULL, amount = iif(view = 29, 0, amount)"})
        DBMgr::Statement(sql).RunInTransaction();
    const bool rebuilt = journal::RebuildDerived();
    const std::string costs = rebuilt ? Costs() : "cannot be rebuilt";
    std::ignore = TransactionManager::EndTransaction(false);
    return costs;
}

std::int64_t WorthOfStock() {
    DBMgr::Statement read("SELECT coalesce(sum(amount), 0) FROM movement");
    return read.Step() ? read.Int(0) : -1;
}

class Trade {
public:
    // Some buy more than they sell, others are always short of goods.
    explicit Trade(unsigned seed) : random(seed), purchases(10 + int(seed % 4) * 5), weighs(seed % 3 == 0) {
        company.Prefer({{"MultiSite", "1"}, {"UseMultiCurrency", "1"}, {"FIFO", seed % 2 == 0 ? "1" : "0"}});
        std::ignore = DBMgr::Statement("PRAGMA synchronous = OFF").Run();
        company.Part("Bolt", 0.37, 1);
        company.Part("Plate", 7, 15);
        company.Assembly("Hinge", 9, {{"Bolt", 3}, {"Plate", 1}});
        company.Assembly("Gate", 99, {{"Hinge", 2}, {"Bolt", 5}});
        euro = company.Element(EdListTypeType::Currencies, "Euro").GetRecNum();
    }

    // One thing that people do; answers in words what it was.
    std::string Step() {
        const int choice = Any(100);
        if (choice < purchases) return Buy();
        if (choice < 50) return Sell();
        if (choice < 56) return Enter("customer returns", company.CreditMemo("Abel", date, {Goods(3)}));
        if (choice < 61) return Enter("sent back", company.BillCredit("Vale", date, {GoodsFor(4)}));
        if (choice < 63)
            return Enter("credit", company.BillCredit("Vale", date, {{Item(), (1 + Any(900)) / 100.}}));
        if (choice < 67) return Enter("value", company.Adjust(date, {{Item(), Any(900) / 100. - 3}}));
        if (choice < 72)
            return Enter("quantity", company.Adjust(date, {{Item(), QntyCreate(0, Any(9) - 5)}}));
        if (choice < 78) return Enter("build", company.Build(Any(3) ? "Hinge" : "Gate", date, 1 + Any(3)));
        if (choice < 80) return Enter("move", company.MoveStock("East", "West", date, {Goods(5)}));
        if (choice < 81) {
            company.Prefer({{"FIFO", PrefsTag::Current().GetFIFO() ? "0" : "1"}});
            return "the other way of costing";
        }
        if (choice < 83) {
            CItem item(EdListStringToItem(GetItemListPtr(), Item()));
            EXPECT_TRUE(item.SetUnitCost(Double2Bal((1 + Any(900)) / 100., 0)));
            EXPECT_TRUE(item.WriteToDisk());
            return "another usual cost of " + std::string(item.GetName().c_str());
        }
        return documents.empty() ? "nothing" : Change();
    }

    std::int64_t StockInBooks() { return company.Balance("Stock"); }

    // From now on only what comes after today is entered or changed.
    void CloseBooks() {
        closed = Day(today);
        ASSERT_TRUE(SetClosingDate(::Day(closed.c_str()), "Ann"));
        firstOpen = ++today;
        date = Day(today);
        documents.clear();
    }
    std::int64_t CostInClosedBooks() { return company.Balance("Cost", closed.c_str()); }

private:
    int Any(int count) { return int(random() % unsigned(count)); }
    int AnyDay() { return firstOpen + Any(today + 1 - firstOpen); }
    const char* Item() { return std::array{"Bolt", "Plate", "Hinge", "Gate"}[std::size_t(Any(4))]; }
    // Some trade in pieces, others in grams and tons.
    BalType Pieces(int most) {
        if (!weighs) return QntyCreate(0, 1 + Any(most));
        return Any(4) ? QntyCreate(0, 0, 1 + Any(most * 1000), 1000) : QntyCreate(0, 1 + Any(most * 1000));
    }
    DocumentLine Goods(int most) { return {Item(), Pieces(most)}; }
    DocumentLine GoodsFor(int most) {
        return {.what = Item(), .amount = (1 + Any(4000)) / 100., .quantity = Pieces(most)};
    }
    std::string Buy() { return Enter("buy", company.Bill("Vale", date, {GoodsFor(12), GoodsFor(12)})); }
    std::string Sell() { return Enter("sell", company.Invoice("Abel", date, {Goods(5), Goods(5)})); }

    // Most things are entered on the day they happen, some later.
    std::string Enter(const char* what, std::uint32_t transaction) {
        documents.push_back(transaction);
        const std::string told = std::string(what) + " on " + date.c_str();
        if (Any(3) == 0) ++today;
        date = Day(Any(4) ? today : AnyDay());
        return told;
    }
    static Util::TString Day(int day) {
        return Util::FormatText("2024-%02d-%02d", 1 + day / 28, 1 + day % 28);
    }

    std::string Change() {
        const auto place = documents.begin() + Any(int(documents.size()));
        const std::string which = std::to_string(*place);
        const int choice = Any(5);
        if (choice < 2) {
            EXPECT_TRUE(choice == 0 ? DeleteTransaction(*place) : VoidTransaction(*place));
            documents.erase(place);
            return (choice == 0 ? "delete " : "void ") + which;
        }
        Entry entry;
        EXPECT_TRUE(journal::ReadEntry(*place, entry));
        const char* what = Edit(entry);
        EXPECT_TRUE(journal::Save(entry, TActionType::Changed));
        return what + which;
    }

    const char* Edit(Entry& entry) {
        LineRow& line = entry.lines.back();
        const auto type = TViewType(entry.header[Trans::View]);
        const bool isFree = type != TViewType::BuildAssembly && type != TViewType::InventoryTransfer;
        switch (Any(isFree ? 6 : 3)) {
            case 0:
                entry.header[Trans::Date] = ::Day(Day(AnyDay()).c_str()).GetYmd();
                return "another day for ";
            case 1:
                entry.header[Trans::Posting] = !entry.header[Trans::Posting];
                return "pending or not ";
            case 2:
                entry.header[Trans::Number] = 1;
                return "the number of another one for ";
            case 3:
                entry.header[Trans::Currency] = euro;
                entry.header.exchangeRate = 1.085;
                return "abroad ";
            case 4:
                line[Line::Item] = EdListStringToItem(GetItemListPtr(), Item()).GetRecNum();
                return "another item for ";
            default:
                if (line[Line::Quantity] != journal::kBlank) line[Line::Quantity] *= 2;
                return "double ";
        }
    }

    Company company;
    std::mt19937 random;
    int purchases;
    bool weighs;
    std::int64_t euro = 0;
    int today = 0, firstOpen = 0;
    Util::TString date = Day(0), closed;
    std::vector<std::uint32_t> documents;
};

TEST(Costs, AreThoseOfTheWholeJournalAfterEveryChange) {
    constexpr unsigned kTrades = 30;
    constexpr int kSteps = 60;
    for (unsigned seed = 0; seed < kTrades; ++seed) {
        Trade trade(seed);
        std::string story;
        for (int step = 0; step < kSteps; ++step) {
            story += trade.Step() + "\n";
            ASSERT_EQ(Costs(), CostsFromNothing()) << "in trade " << seed << " after:\n" << story;
            ASSERT_EQ(trade.StockInBooks(), WorthOfStock()) << "in trade " << seed << " after:\n" << story;
        }
    }
}

TEST(Costs, StayAsTheyAreInClosedBooks) {
    constexpr unsigned kTrades = 12;
    constexpr int kSteps = 40;
    for (unsigned seed = 0; seed < kTrades; ++seed) {
        Trade trade(seed);
        for (int step = 0; step < kSteps; ++step) trade.Step();
        trade.CloseBooks();
        const std::int64_t cost = trade.CostInClosedBooks();
        std::string story;
        for (int step = 0; step < kSteps; ++step) {
            story += trade.Step() + "\n";
            ASSERT_EQ(trade.CostInClosedBooks(), cost) << "in trade " << seed << " after:\n" << story;
            ASSERT_EQ(trade.StockInBooks(), WorthOfStock()) << "in trade " << seed << " after:\n" << story;
        }
        const std::string costs = Costs();
        ASSERT_TRUE(journal::RebuildDerived());
        ASSERT_EQ(Costs(), costs) << "in trade " << seed << " after:\n" << story;
    }
}

// Ten of the twenty lamps that were sold come only after the books are closed, at another price.
TEST(Costs, OfLampsThatCameTooLateBelongToTheDayTheyCame) {
    for (const char* fifo : {"0", "1"}) {
        Company company;
        company.Prefer({{"FIFO", fifo}});
        company.Part("Lamp", 5, 20);
        company.Bill("Mill", "2024-03-05", {{.what = "Lamp", .amount = 50, .quantity = 10_pcs}});
        company.Invoice("Abel", "2024-03-20", {{"Lamp", 20_pcs}});
        ASSERT_TRUE(SetClosingDate(Day("2024-03-31"), "Ann"));
        const auto buy = [&](double amount) {
            return company.Bill("Mill", "2024-05-05",
                                {{.what = "Lamp", .amount = amount, .quantity = 30_pcs}});
        };
        const std::uint32_t late = buy(270);
        EXPECT_EQ(company.Balance("Cost", "2024-03-31"), 10000);
        EXPECT_EQ(company.Balance("Cost"), 10000 + 4000);
        EXPECT_EQ(company.Balance("Stock"), 18000);  // 20 at 9.00
        EXPECT_TRUE(DeleteTransaction(late));
        EXPECT_EQ(company.Balance("Cost"), 10000);
        buy(120);
        EXPECT_EQ(company.Balance("Cost"), 10000 - 1000);
        company.Invoice("Abel", "2024-05-06", {{"Lamp", 20_pcs}});
        EXPECT_EQ(company.Balance("Stock"), 0);
        ASSERT_TRUE(SetClosingDate(Day("2025-03-31"), "Ann"));
        ASSERT_TRUE(journal::RebuildDerived());
        EXPECT_EQ(company.Balance("Cost", "2024-03-31"), 10000);
    }
}

// Six sets are sold at the cost of the first one, 9.00. Three of the others are built only after the books
// are closed, for 4.00 each, and two come back.
TEST(Costs, OfSetsThatAreBuiltOrSentBackTooLateGoWithThem) {
    Company company;
    company.Part("Mug", 1, 5);
    company.Assembly("Set", 9, {{"Mug", 2}});
    company.Bill(
        "Mill", "2024-03-05",
        {{.what = "Mug", .amount = 40, .quantity = 20_pcs}, {.what = "Set", .amount = 9, .quantity = 1_pcs}});
    company.Invoice("Abel", "2024-03-20", {{"Set", 6_pcs}});
    ASSERT_TRUE(SetClosingDate(Day("2024-03-31"), "Ann"));
    company.Build("Set", "2024-04-05", 3);
    company.CreditMemo("Abel", "2024-04-06", {{"Set", 2_pcs}});
    for (int times = 0; times < 2; ++times) {
        EXPECT_EQ(company.Balance("Cost", "2024-03-31"), 5400);
        EXPECT_EQ(company.Balance("Cost"), 5400 - 1500 - 1800);
        EXPECT_EQ(company.Balance("Stock"), 2800);  // 14 mugs
        ASSERT_TRUE(journal::RebuildDerived());
    }
}

// What was bought before the books were closed was known then, also when another program writes all anew.
TEST(Costs, OfClosedBooksAreTheSameWhenAllIsWrittenAnew) {
    Company company;
    company.Part("Lamp", 5, 20);
    company.Bill("Mill", "2024-03-05", {{.what = "Lamp", .amount = 50, .quantity = 10_pcs}});
    company.Invoice("Abel", "2024-03-20", {{"Lamp", 20_pcs}});
    company.Bill("Mill", "2024-04-05", {{.what = "Lamp", .amount = 90, .quantity = 10_pcs}});
    company.Part("Vase", 5, 20);
    company.Bill("Mill", "2024-03-05", {{.what = "Vase", .amount = 50, .quantity = 10_pcs}});
    company.Invoice("Abel", "2024-03-20", {{"Vase", 10_pcs}});
    company.BillCredit("Mill", "2024-03-21", {{.what = "Vase", .amount = 3, .quantity = 1_pcs}});
    company.Part("Fan", 5, 20);
    company.Adjust("2024-03-22", {{"Fan", -4_pcs}}, {.account = "Gifts"});
    company.Bill("Mill", "2024-04-05", {{.what = "Fan", .amount = 28, .quantity = 4_pcs}});
    const Today today("2024-04-20");
    ASSERT_TRUE(SetClosingDate(Day("2024-03-31"), "Ann"));
    company.Bill("Mill", "2024-04-25", {{.what = "Lamp", .amount = 10, .quantity = 10_pcs}});
    company.Sql("DELETE FROM line WHERE kind <> 0", {});
    company.Sql("UPDATE line SET on_hand = NULL, amount = iif(view = 18, sign(amount), amount)");
    company.Sql("UPDATE trans SET created = 0", {});
    ASSERT_TRUE(journal::RebuildDerived());
    EXPECT_EQ(company.Balance("Cost", "2024-03-31"), 5000 + 9000 + 5000 + 200);
    EXPECT_EQ(company.Balance("Gifts", "2024-03-31"), 2800);
    EXPECT_EQ(company.Balance("Stock"), 1000 - 500);
}

// Ten lamps were sold before any were bought, when one was said to cost 2.00. Another program corrects that
// to twelve, and knows nothing of what belongs to the line that it deletes.
TEST(Costs, OfALineDoNotPassToTheNextOneWithItsId) {
    Company company;
    CItem lamp = company.Part("Lamp", 2, 20);
    const std::string invoice = std::to_string(company.Invoice("Abel", "2024-05-01", {{"Lamp", 10_pcs}}));
    ASSERT_TRUE(SetClosingDate(Day("2024-06-30"), "Ann"));
    company.Bill("Mill", "2024-07-05", {{.what = "Lamp", .amount = 90, .quantity = 30_pcs}});
    EXPECT_EQ(company.Balance("Cost", "2024-06-30"), 2000);
    EXPECT_TRUE(lamp.SetUnitCost(4_usd) && lamp.WriteToDisk());
    OtherProgram(DBMgr::DBManager::GetActiveFileMgr()->GetPath())
        .Run("CREATE TEMP TABLE corrected AS SELECT * FROM line WHERE kind = 0 AND trans_id = " + invoice +
             "; UPDATE corrected SET quantity = -1200000 WHERE line_no = 1; DELETE FROM line WHERE trans_id "
             "= " +
             invoice + "; INSERT INTO line SELECT * FROM corrected");
    company.Reopen();
    EXPECT_EQ(company.Balance("Cost", "2024-06-30"), 3600);  // as those that came in July
}

// Ten lamps were 50.00, and nine of them are sold when their maker takes 8.00 off. Freight that is billed
// before its goods waits for them.
TEST(Costs, OfGoodsThatAreGoneFollowWhatTheirVendorCredits) {
    for (const char* fifo : {"0", "1"}) {
        Company company;
        company.Prefer({{"FIFO", fifo}});
        company.Part("Lamp", 5, 20);
        company.Bill("Mill", "2024-03-05", {{.what = "Lamp", .amount = 50, .quantity = 10_pcs}});
        company.Invoice("Abel", "2024-03-20", {{"Lamp", 9_pcs}});
        company.BillCredit("Mill", "2024-03-25", {{.what = "Lamp", .amount = 8}});
        for (int times = 0; times < 2; ++times) {
            EXPECT_EQ(company.Balance("Cost"), 4500 - 300);
            EXPECT_EQ(company.Balance("Stock"), 0);
            ASSERT_TRUE(journal::RebuildDerived());
        }
        company.Invoice("Abel", "2024-03-26", {{"Lamp", 1_pcs}});
        company.Bill("Mill", "2024-04-04", {{.what = "Lamp", .amount = 6}});
        company.Bill("Mill", "2024-04-05", {{.what = "Lamp", .amount = 50, .quantity = 10_pcs}});
        EXPECT_EQ(company.Balance("Cost"), 4200);
        EXPECT_EQ(company.Balance("Stock"), 5600);
        // What was entered above the goods of the same day, or before them, is for them: a discount or a
        // credit.
        for (const char* part : {"Shade", "Globe", "Bulb"}) company.Part(part, 1, 5);
        company.Bill(
            "Mill", "2024-04-06",
            {{.what = "Shade", .amount = -20}, {.what = "Shade", .amount = 100, .quantity = 10_pcs}});
        company.BillCredit("Mill", "2024-04-06", {{.what = "Globe", .amount = 20}});
        company.Bill("Mill", "2024-04-06", {{.what = "Globe", .amount = 100, .quantity = 10_pcs}});
        EXPECT_EQ(company.Balance("Cost"), 4200);
        EXPECT_EQ(company.Balance("Stock"), 5600 + 8000 + 8000);
        // Ten of these twelve were sold before, and bear their part of the freight and the discount.
        company.Invoice("Abel", "2024-04-05", {{"Bulb", 10_pcs}});
        company.Bill("Mill", "2024-04-06",
                     {{.what = "Bulb", .amount = 120, .quantity = 12_pcs},
                      {.what = "Bulb", .amount = 12},
                      {.what = "Bulb", .amount = -24}});
        EXPECT_EQ(company.Balance("Cost"), 4200 + 9000);
        ASSERT_TRUE(journal::RebuildDerived());
        EXPECT_EQ(company.Balance("Stock"), 5600 + 8000 + 8000 + 1800);
    }
}

struct EnteredLine {
    const char *account, *item;
    int pieces, cents;
};

void Enter(Company& company, std::int64_t id, std::int64_t view, const std::vector<EnteredLine>& lines) {
    company.Sql("INSERT INTO trans (id, view, number, date) VALUES (?1, ?2, ?1, 20240503)", {id, view});
    std::int64_t number = 0;
    for (const EnteredLine& line : lines) {
        company.Sql(
            "INSERT INTO line (trans_id, line_no, account_id, item_id, quantity, amount) "
            "VALUES (?, ?, ?, nullif(?, 0), nullif(?, 0), ?)",
            {id, number++, company.Account(line.account).GetRecNum(),
             EdListStringToItem(GetItemListPtr(), line.item).GetRecNum(), line.pieces * journal::kOnePiece,
             line.cents});
    }
}

// Of 20 mugs for 40.00 some leave by an adjustment or a build, in whatever order its lines stand and whatever
// their amounts were; all others are sold, and then the purchase is corrected to 60.00.
TEST(Costs, AreRightOnEveryLineOfAdjustmentsAndBuilds) {
    struct Case {
        const char* what;
        std::int64_t view;
        std::vector<EnteredLine> lines;
        int mugsSold, setsSold;
        std::int64_t given;  // when a mug costs 3.00
    };
    const Case cases[] = {
        {"given away", 18, {{"Stock", "Mug", -5, -900}, {"Gifts", "", 0, 900}}, 15, 0, 1500},
        {"given away, for two accounts",
         18,
         {{"Stock", "Mug", -6, -900}, {"Gifts", "", 0, 600}, {"Lost", "", 0, 300}},
         14,
         0,
         1200},
        {"given away, below a line of the stock",
         18,
         {{"Stock", "", 0, 0}, {"Stock", "Mug", -5, -900}, {"Gifts", "", 0, 900}},
         15,
         0,
         1500},
        {"put elsewhere",
         18,
         {{"Stock", "", 0, 0}, {"Stock", "Mug", -5, -900}, {"Stock", "Mug", 5, 900}},
         20,
         0,
         0},
        {"built from the part", 29, {{"Stock", "Mug", -10, -1}, {"Stock", "Set", 5, 1}}, 10, 5, 0},
        {"taken apart", 29, {{"Stock", "Set", -2, -700}, {"Stock", "Mug", 4, 700}}, 14, 3, 0},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.what);
        Company company;
        company.Part("Mug", 1, 5);
        company.Assembly("Set", 9, {{"Mug", 2}});
        const std::uint32_t bill =
            company.Bill("Mill", "2024-05-01", {{.what = "Mug", .amount = 40, .quantity = 20_pcs}});
        if (test.lines[0].item == std::string("Set")) company.Build("Set", "2024-05-02", 5);
        Enter(company, 90, test.view, test.lines);
        ASSERT_TRUE(journal::RebuildDerived());
        company.Invoice("Abel", "2024-05-04", {{"Mug", QntyCreate(0, test.mugsSold)}});
        if (test.setsSold > 0) company.Invoice("Abel", "2024-05-04", {{"Set", QntyCreate(0, test.setsSold)}});
        EXPECT_EQ(company.Balance("Stock"), 0);
        EXPECT_EQ(company.Balance("Gifts"), test.given * 2 / 3);
        company.Sql("UPDATE line SET amount = amount * 3 / 2 WHERE trans_id = ?", {std::int64_t{bill}});
        ASSERT_TRUE(journal::RebuildDerived());
        EXPECT_EQ(company.Balance("Stock"), 0);
        EXPECT_EQ(WorthOfStock(), 0);
        EXPECT_EQ(company.Balance("Gifts"), test.given);
    }
}

// Five sets of ten mugs for 2.00 each, which came in without an amount; their box is worth 0.30.
TEST(Costs, OfABuildAreBornByItsProductAndNotByWhatIsLeftOver) {
    Company company;
    for (const char* part : {"Mug", "Box"}) company.Part(part, 1, 5);
    company.Assembly("Set", 9, {{"Mug", 2}});
    company.Bill("Mill", "2024-05-01", {{.what = "Mug", .amount = 40, .quantity = 20_pcs}});
    Enter(company, 90, 29, {{"Stock", "Set", 5, 0}, {"Stock", "Mug", -10, 0}, {"Stock", "Box", 1, 30}});
    ASSERT_TRUE(journal::RebuildDerived());
    company.Invoice("Abel", "2024-05-04", {{"Set", 5_pcs}});
    EXPECT_EQ(company.Balance("Cost"), 1970);
    EXPECT_EQ(company.Balance("Stock"), 2030);
}

// Sets are built of mugs that are not yet there, and taken apart on the same day. Their work would make the
// mugs dearer, and these the sets, without end.
TEST(Costs, DoNotGoRoundWhereGoodsComeFromThemselves) {
    Company company;
    company.Part("Mug", 1, 5);
    company.Assembly("Set", 9, {{"Mug", 2}});
    Enter(company, 90, 29, {{"Stock", "Set", 5, 1300}, {"Stock", "Mug", -10, -1000}, {"Work", "", 0, -300}});
    Enter(company, 91, 29, {{"Stock", "Set", -5, -1300}, {"Stock", "Mug", 10, 1300}});
    ASSERT_TRUE(journal::RebuildDerived());
    EXPECT_EQ(company.Balance("Stock"), 0);
    EXPECT_EQ(company.Balance("Cost"), 300);
}

// Ten of twenty lamps for 1.00 and 2.00 were sold in closed books, for the average.
TEST(Costs, StayInClosedBooksWhenTheMethodChanges) {
    Company company;
    company.Part("Lamp", 5, 20);
    const auto buy = [&](const char* date, double amount) {
        company.Bill("Mill", date, {{.what = "Lamp", .amount = amount, .quantity = 10_pcs}});
    };
    buy("2024-01-02", 10);
    buy("2024-01-03", 20);
    company.Invoice("Abel", "2024-02-01", {{"Lamp", 10_pcs}});
    ASSERT_TRUE(SetClosingDate(Day("2024-03-31"), "Ann"));
    buy("2024-04-02", 30);
    company.Invoice("Abel", "2024-05-01", {{"Lamp", 15_pcs}});
    company.Prefer({{"FIFO", "1"}});
    EXPECT_EQ(company.Balance("Cost", "2024-03-31"), 1500);
    EXPECT_EQ(company.Balance("Cost"), 1500 + 1500 + 1500);  // ten at 1.50, five at 3.00
    company.Prefer({{"FIFO", "0"}});
    EXPECT_EQ(company.Balance("Cost"), 1500 + 3375);

    // The program ended before it had worked out the costs.
    company.Sql("UPDATE preference SET value = 1 WHERE name = 'FIFO'", {});
    company.Reopen();
    EXPECT_EQ(company.Balance("Cost", "2024-03-31"), 1500);
    EXPECT_EQ(company.Balance("Cost"), 1500 + 1500 + 1500);
}

// 9.999 of 10 kg were sold: what is left is worth nothing in cents, and yet 4.00 the kilogram.
TEST(Costs, OfGoodsAreNotToldByARestOfSomeGrams) {
    for (const char* fifo : {"0", "1"}) {
        Company company;
        company.Prefer({{"FIFO", fifo}});
        company.Part("Flour", 1, 9);
        company.Bill("Mill", "2024-01-02", {{.what = "Flour", .amount = 40, .quantity = 10_pcs}});
        company.Invoice("Abel", "2024-01-03", {{"Flour", 9.999_pcs}});
        EXPECT_EQ(company.Balance("Stock"), 0);
        const std::uint32_t early = company.Invoice("Abel", "2024-01-04", {{"Flour", 5_pcs}});
        EXPECT_EQ(company.Balance("Cost"), 4000 + 2000);
        EXPECT_TRUE(DeleteTransaction(early));
        company.CreditMemo("Abel", "2024-01-05", {{"Flour", 5_pcs}});
        EXPECT_EQ(company.Balance("Stock"), 2000);
    }
}

}  // namespace
