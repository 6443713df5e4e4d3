/*
 * Follows what is still open of one purchase order while bills get linked to its lines. The
 * fixture enters the order, and the tests write deliveries, closings and extra lines straight into
 * the tables by SQL. Nothing derived from such rows is up to date until the store is reopened with
 * its derived part marked as version 0, so both ways of asking go through that step first.
 */
#include <gtest/gtest.h>

#include "host/journal/openbalance.h"
#include "host/lists/units.h"
#include "tests/support/company.h"

namespace {

constexpr const char *kOrdered = "2024-02-01", *kFirst = "2024-02-10", *kSecond = "2024-02-20";

// An order of ten widgets at 10.00, and a repair for 90.00 without a quantity.
class Order : public testing::Test {
protected:
    Order() {
        company.Part("Widget", 10, 20);
        company.Service("Repair", 90, "Repairs");
        CItem discount(kNewElement);
        discount.SetName("Discount");
        discount.SetType(ItemTypeType::Discount);
        EXPECT_TRUE(discount.WriteToDisk());
        order = company.PurchaseOrder(
            "Vale", kOrdered, {{"Widget", 10_pcs}, {.what = "Repair", .amount = 90, .quantity = none}});
    }

    // Part of a line of the order comes.
    void Deliver(const char* date, int line, std::int64_t amount, std::int64_t pieces) {
        const std::int64_t bill = company.Bill("Vale", date, {{"Rent", double(amount)}});
        // The order's line is on the first side of the link and the bill's line on the other. Four
        // pieces are stored as 400000 and 40.00 as 4000; zero pieces become NULL, so that such a
        // delivery counts by its amount.
        company.Sql(
            "INSERT INTO link (type, role, date, line_trans, line_id, line_view, other_trans, other_line,"
            " other_view, amount, quantity) SELECT 18, 1, b.date, a.trans_id, a.id, 17, b.trans_id, b.id, 9,"
            " ?3, nullif(?4, 0) FROM line a, line b"
            " WHERE a.trans_id = ?1 AND b.trans_id = ?2 AND a.line_no = ?5 AND b.line_no = 1",
            {std::int64_t{order}, bill, amount * 100, pieces * 100000, std::int64_t{line}});
    }

    // On the evenings of these days, and now.
    std::string Open() {
        company.Sql("UPDATE schema_part SET version = 0 WHERE name = 'journal-derived'");
        company.Reopen();
        TransTag transaction;
        transaction.ReadTrans(order);
        std::string open;
        for (const char* day : {kOrdered, kFirst, kSecond, ""}) {
            // What is open of a purchase order comes out negative, hence the minus before it is
            // printed.
            const BalType amount =
                DatedOpenBalanceWithPOs(transaction.GetTargetByIndex(0), Day(day), ForeignOrHomeType::Home);
            open += Money2Str(-amount, kMoneyTwoDecimals).c_str() + std::string(" ");
        }
        return open;
    }

    bool IsOpen() {
        // Called for the reopening alone; its text is dropped.
        Open();
        TransTag transaction;
        transaction.ReadTrans(order);
        return ::IsOpen(transaction.GetTargetByIndex(0), {});
    }

    const BalType none = refBalEmptyQty;
    Company company;
    std::uint32_t order = 0;
};

TEST_F(Order, IsOpenByThePieceOrByItsAmount) {
    Deliver(kFirst, 1, 40, 4);
    Deliver(kFirst, 2, 40, 0);
    // Four of ten widgets leave 60.00 and 40.00 of the repair leaves 50.00.
    EXPECT_EQ(Open(), "190.00 110.00 110.00 110.00 ");
    Deliver(kSecond, 1, 80, 8);
    Deliver(kSecond, 2, 50, 0);
    // Twelve widgets came for ten. The surplus must not turn the balance negative.
    EXPECT_EQ(Open(), "190.00 110.00 0.00 0.00 ");
}

// Four of ten came, and what is missing never will: it was open on no day.
TEST_F(Order, ThatIsClosedWaitsForNothing) {
    Deliver(kSecond, 1, 40, 4);
    // Six pieces are closed on the widgets. The repair has no quantity, and a closed quantity of 0
    // is enough to close it, so 40.00 is left on the first day.
    company.Sql("UPDATE line SET closed_qty = iif(line_no = 1, 600000, 0) WHERE trans_id = ? AND line_no > 0",
                {std::int64_t{order}});
    EXPECT_EQ(Open(), "40.00 40.00 0.00 0.00 ");
}

// Ten percent off; nobody says how much of the discount came with which delivery.
TEST_F(Order, TakesItsDiscountAlong) {
    company.Sql(
        "INSERT INTO line (trans_id, line_no, view, date, posting, account_id, item_id, amount) SELECT "
        "trans_id,"
        " 3, view, date, posting, account_id, (SELECT id FROM item WHERE name = 'Discount'), -1900 FROM line"
        " WHERE trans_id = ? AND line_no = 1",
        {std::int64_t{order}});
    Deliver(kFirst, 2, 90, 0);
    // The discount is 10 percent of 190.00. Once the repair is there, the widgets wait with 100.00
    // less their own tenth.
    EXPECT_EQ(Open(), "171.00 90.00 90.00 90.00 ");
    Deliver(kSecond, 1, 100, 10);
    EXPECT_EQ(Open(), "171.00 90.00 0.00 0.00 ");
}

TEST_F(Order, WaitsForThePartsOfASetAndNotForItsHeading) {
    company.Sql("INSERT INTO item (name, type) VALUES ('Starter Set', 7)");
    company.Sql(
        "INSERT INTO line (trans_id, line_no, view, date, posting, account_id, item_id, quantity, amount)"
        " SELECT trans_id, 3, view, date, posting, account_id, (SELECT id FROM item WHERE type = 7), 200000,"
        " 0 FROM line WHERE trans_id = ? AND line_no = 1",
        {std::int64_t{order}});
    Deliver(kFirst, 2, 90, 0);
    EXPECT_TRUE(IsOpen());
    Deliver(kSecond, 1, 100, 10);
    EXPECT_FALSE(IsOpen());
}

// Ten cases come as 120 bottles, each of them kept as 0.08333 of its case.
TEST_F(Order, OfCasesIsDoneWithTheLastBottle) {
    AddUnit("Wine", "case", 1);
    const CUnit bottle = AddUnit("Wine", "bottle", 1.0 / 12);
    company.Sql("UPDATE item SET unit_set_id = ? WHERE name = 'Widget'", {bottle.GetParent().GetRecNum()});
    Deliver(kFirst, 2, 90, 0);
    Deliver(kSecond, 1, 100, 10);
    // Ten cases are 1000000, but 120 bottles of 8333 make 999960. The 40 that rounding loses must
    // not keep the order open. The repair's link has no quantity and stays as it is.
    company.Sql("UPDATE link SET quantity = quantity - 40 WHERE quantity > 0");
    EXPECT_FALSE(IsOpen());
}

}  // namespace
