// Rows and columns of a report as they are displayed.
//
// A view flattens the report's axes into one list of rows and one list of columns. Every amount belongs to a
// row entry and a column entry. On the screen, an entry of transaction lines takes one line for each of them:
// DisplayRow leads from a line on the screen back to its entry.
#pragma once
#include "engine/transactions/rpttx.h"

enum class RowBit {
    Selectable = 0,
    FlipAlways = 1,
    FlipByFormat = 13,
    GrandTotalLine = 27,  // a line under the row's amounts
    GrandTotal = 28,
    NoTotalTitle = 29,
    NoLine = 30,  // no line in columns that have ColBit::NoLine
    LevelCollapsed = 31
};

enum class RowKind {
    Title = 0,  // no amounts
    Marked = 2,
    Total = 3,  // any row with amounts that sums up others
    Lines = 5   // transaction lines
};

struct RowEntry {
    NodeCount node = NODELINKPTR_NULL;
    NodeCount cellRow = NODELINKPTR_NULL;  // row of its cells; none for titles
    int lines{};                           // transaction lines it spans
    int height{};                          // in pixels, with the space between rows
    int lineHeight{};
    int depth{};     // indent
    int subLevel{};  // depth among subaccounts and their like
    RowKind kind{};
    TString* title{};
    FlagSet<RowBit> bits;
    int themeStyle{};  // 1 detail, 2 total of the first branch, 3 inner, 4 heading
};

enum class ColBit {
    FixedWidth = 0,  // sized by the user
    Shown = 5,
    Selectable = 6,
    FlipAlways = 7,
    OpeningLines = 8,  // shows the amounts of group headers
    TotalLines = 9,    // shows the amounts of group footers
    NoLine = 10,
    FlipAsStored = 11,
    FlipByFormat = 12,
    NoTitleLine = 13,
    LineUnderText = 14,
    MultiLine = 15
};

// ColEntry::kind in summary reports. Transaction kinds keep their TransCellKind there.
enum SummaryColumn : int {
    kRowTitleColumn = 0,
    kValueColumn = 2,
    kTotalColumn = 3,
    kPercentOfColumn = 4,
    kDifferenceColumn = 6,
    kRowSumColumn = 7,
    kPercentChangeColumn = 8,
    kPercentOfFixedColumn = 9,
    kTextColumn = 10
};

struct ColEntry {
    NodeCount node = NODELINKPTR_NULL;
    NodeCount subNode = NODELINKPTR_NULL;
    NodeCount cellCol = NODELINKPTR_NULL;  // column of its cells; none for row titles
    unsigned colID{};                      // transaction kinds: column of the dictionary
    int width{};                           // in pixels, without the gap to the next column
    int numberWidth{};                     // what its widest amount needs
    int titleWidth{};                      // what its widest title line needs
    int titleEdge{};                       // right edge of its title on the screen
    int levels{};                          // indent steps of its amounts
    TString* titles[3]{};
    FlagSet<ColBit> bits;
    int kind{};
};

// One line on the screen.
struct DisplayRow {
    NodeCount entry = NODELINKPTR_NULL;
    int line{};  // which of the entry's lines, from 0
};

// The amount of one cell as computed, without any change of sign. Blank for titles.
BalType FindBalVal(ReportTag* view, const CellArray& cells, const std::vector<RowEntry>& rows,
                   const std::vector<ColEntry>& cols, NodeCount row, NodeCount column);

// The amount of a cell with the sign that the reader sees.
BalType ShownAmount(ReportTag* view, int row, int column);

// The amount that speaks for a whole row: that of its last column of plain amounts.
BalType GetRowTotalValue(ReportTag* view, int row);

// Whether the amount of a cell is shown with its sign reversed: income and liabilities are held negative.
bool GetFlipSign(ReportTag* view, const std::vector<RowEntry>& rows, const std::vector<ColEntry>& cols,
                 int column, int row);
// The same decision from the nodes alone.
bool GetFlipFromTrees(ReportTag* view, NodeCount rowNode, NodeCount columnNode, NodeCount subColumnNode);
