#include <gtest/gtest.h>

#include "engine/report/transline.h"

namespace {

BalType Dollars(int amount) { return BalCreate(0, amount, 0); }

TEST(TransLine, ACellAnswersOnlyForItsKind) {
    TransLine line;
    line.SetAmt(30, Dollars(5));
    line.SetHighlight(7);

    BalType amount;
    TString text = "as before";
    EXPECT_FALSE(line.GetText(30, text));
    EXPECT_FALSE(line.GetQty(30, amount));
    EXPECT_FALSE(line.GetAmt(31, amount));
    EXPECT_EQ(text, "as before");
    ASSERT_TRUE(line.GetAmt(30, amount));
    EXPECT_EQ(amount, Dollars(5));

    // Neither a highlight alone nor a missing column ever reads as "no text at all".
    ASSERT_TRUE(line.GetText(7, text));
    EXPECT_EQ(text, "");
    EXPECT_TRUE(line.GetCell(7).highlighted);
    EXPECT_EQ(std::get<TString>(line.GetCell(99).value), "");
}

TEST(TransLine, ASignTurnsTwiceIntoItself) {
    TransLine line;
    line.SetQty(1, Dollars(3));
    line.SetLong(2, 7);
    line.SetText(3, "x");
    EXPECT_TRUE(line.FlipSign(1));
    EXPECT_TRUE(line.FlipSign(2));
    EXPECT_FALSE(line.FlipSign(3));
    EXPECT_FALSE(line.FlipSign(4));

    BalType quantity;
    int number = 0;
    line.GetQty(1, quantity);
    line.GetLong(2, number);
    EXPECT_EQ(quantity, -Dollars(3));
    EXPECT_EQ(number, -7);
}

std::unique_ptr<TransLine> LineWith(int number) {
    auto line = std::make_unique<TransLine>();
    line->SetLong(1, number);
    return line;
}

// The lines of rows 1 to 4 that a cache still has.
std::string Kept(TransLineCache& cache) {
    std::string rows;
    for (int row = 1; row <= 4; ++row) {
        TransLine* line = nullptr;
        if (cache.Retrieve(row, 0, line)) rows += std::to_string(row);
    }
    return rows;
}

void StoreRow(TransLineCache& cache, int row) {
    auto line = LineWith(row);
    ASSERT_TRUE(cache.Store(row, 0, line));
    EXPECT_EQ(line, nullptr);
}

TEST(TransLineCache, DropsTheOldestOrTheLeastUsedLine) {
    for (bool touch : {false, true}) {
        TransLineCache cache(0, "Test", 2);
        cache.touchOnRetrieve = touch;
        StoreRow(cache, 1);
        StoreRow(cache, 2);
        TransLine* first = nullptr;
        ASSERT_TRUE(cache.Retrieve(1, 0, first));
        StoreRow(cache, 3);
        EXPECT_EQ(Kept(cache), touch ? "13" : "23");
    }
}

TEST(TransLineCache, KeepsOneLineForARowAndHandsItBack) {
    TransLineCache cache(0, "Test", 0);
    StoreRow(cache, 1);
    auto newer = LineWith(8);
    cache.Store(1, 0, newer);

    std::unique_ptr<TransLine> removed;
    ASSERT_TRUE(cache.ClearHelper(1, 0, &removed));
    int number = 0;
    removed->GetLong(1, number);
    EXPECT_EQ(number, 8);
    EXPECT_EQ(Kept(cache), "");
}

}  // namespace
