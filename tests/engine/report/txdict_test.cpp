#include <gtest/gtest.h>

#include "engine/report/txcolumns.h"

namespace {

// Positions of the shown columns in display order; the places must be 1, 2, 3 ...
std::vector<int> Shown(const TransDictTAG& dict) {
    std::map<int, int> places;
    for (std::size_t i = 0; i < dict.columns.size(); ++i) {
        if (dict.columns[i].flags.Has(TxColBit::Shown)) places[dict.columns[i].displayPosition] = int(i);
    }
    std::vector<int> shown;
    for (const auto& [place, position] : places) {
        EXPECT_EQ(place, int(shown.size()) + 1);
        shown.push_back(position);
    }
    return shown;
}

struct Columns : testing::Test {
    Columns() { DefineStdTxDict(&report); }
    void Show(std::initializer_list<int> positions) {
        for (int position : positions) MarkColumnAsVisible(TxDictColTag(position), report.hTransDict.get());
    }
    ReportDefTag report;
    TransDictTAG& Dict() { return *report.hTransDict; }
};

TEST_F(Columns, AppearWhereTheyBelong) {
    Show({kColAmount, kColDate, kColMemo, kColMargin});
    EXPECT_EQ(Shown(Dict()), (std::vector<int>{kColMargin, kColDate, kColMemo, kColAmount}));
    Dict().ordered = true;  // the user has an order of his own
    Show({kColNum});
    EXPECT_EQ(Shown(Dict()), (std::vector<int>{kColMargin, kColDate, kColMemo, kColAmount, kColNum}));
}

TEST_F(Columns, MoveWithoutGaps) {
    Show({kColMargin, kColDate, kColNum, kColMemo, kColAmount});
    MoveColumnToPosition(2, kColAmount, &Dict());
    EXPECT_EQ(Shown(Dict()), (std::vector<int>{kColMargin, kColAmount, kColDate, kColNum, kColMemo}));
    MoveColumnToPosition(200, kColAmount, &Dict());
    EXPECT_EQ(Shown(Dict()), (std::vector<int>{kColMargin, kColDate, kColNum, kColMemo, kColAmount}));
    MoveColumnToPosition(3, kColClass, &Dict());  // not shown
    MoveColumnBeforePosition(1, kColMemo, &Dict());
    EXPECT_EQ(Shown(Dict()), (std::vector<int>{kColMargin, kColMemo, kColDate, kColNum, kColAmount}));
    MoveColumnBeforePosition(5, kColMemo, &Dict());
    EXPECT_EQ(Shown(Dict()), (std::vector<int>{kColMargin, kColDate, kColNum, kColMemo, kColAmount}));
}

TEST_F(Columns, HidingTheSortColumnReturnsToTheUsualOrder) {
    Show({kColDate, kColNum, kColAmount});
    report.defaultSortBy = TxRptSortByTag(4);
    report.sortBy = TxRptSortByTag(ColumnId(kColNum) + 6);
    MarkColumnAsInvisible(kColNum, &Dict(), &report);
    EXPECT_EQ(report.sortBy, 4u);
    EXPECT_EQ(Shown(Dict()), (std::vector<int>{kColDate, kColAmount}));
}

TEST_F(Columns, AreStoredByIdsThatNeverChange) {
    SetMemTxDict(&report, {kColMargin, -1, kColsDebitCreditBalance, kColClass});
    const auto& entries = report.hMemTxDict->entries;
    ASSERT_EQ(entries.size(), std::size_t(kTxColumnCount));
    EXPECT_EQ(entries[kColBalance].displayPosition, 4);
    EXPECT_EQ(entries[kColClass].displayPosition, 5);
    struct {
        int position;
        unsigned id;
    } const known[] = {
        {kColMargin, 1},  {kColModified, 35},  {kColCustomField1, 65},     {kColCustomField21, 150},
        {kColSONum, 116}, {kColFifoDays, 208}, {kColActualSalesPrice, 250}};
    for (const auto& [position, id] : known) EXPECT_EQ(entries[std::size_t(position)].id, id) << position;
}

}  // namespace
