// What a screen reader reads of a window that paints a table by itself.
//
// Column 0 holds the titles of the rows. Row kTitleRow, above all others, holds those of the columns.
#pragma once
#include "host/windows/types.h"

class AccessibleTable {
public:
    static constexpr int kTitleRow = -1;
    struct Cell {
        int row = kTitleRow, column = 0;
        bool operator==(const Cell&) const = default;
    };

    AccessibleTable() = default;
    AccessibleTable(const AccessibleTable&) = delete;
    AccessibleTable& operator=(const AccessibleTable&) = delete;
    virtual ~AccessibleTable() = default;

    // Both 0 while the window works on its figures; cells then have no text.
    virtual int RowCount() const = 0;
    virtual int ColumnCount() const = 0;
    virtual Util::TString Title() const = 0;
    virtual Util::TString Text(Cell) const = 0;
    // In client coordinates. Empty: scrolled away; the title row: no cell lies there.
    virtual RECT Place(Cell) const = 0;
    virtual Cell CellAt(Point) const = 0;
    // The title row: none is selected.
    virtual Cell Selected() const = 0;
    // What is read on the way to the selected cell where that has no text of its own.
    virtual Util::TString SelectionText() const = 0;
};

// The window keeps the table until its end.
void SetAccessibleTable(HWND, std::unique_ptr<AccessibleTable>);

// Another cell is selected: the screen reader hears of it when the window has the keyboard.
void NoteSelectedCell(HWND);
