// Where the rows, columns and marks of a view stand in its window, and what lies under a point.
//
// Rows are lines on the screen, columns are column entries. Everything that draws or takes clicks asks here.
#pragma once
#include "engine/view/repview.h"

// Top of the first row shown, below the column titles.
int RowsTop(const ReportTag* view);
// Of the lines that some reports write below their last row, 0 for all others.
int NoteHeight(const ReportTag* view);
// Indent of a row's title inside its column, with room for its triangle.
int RowTitleIndent(const RowEntry& row);
// Left edge of a column. None: hidden or scrolled away.
std::optional<int> ColumnLeft(const ReportTag* view, int column);
// Right edge of the columns shown, without the gap behind the last one.
int ColumnsRight(const ReportTag* view);

// What the marks of the selected cell surround: the cell, or the whole line of a transaction.
bool RepViewGetHighlightRect(const ReportTag* view, int row, int column, RECT& place);
// The triangle that collapses a row.
bool RepViewGetCollapseMarkerRect(const ReportTag* view, int row, RECT& place);
// Whether a row has one.
bool HasCollapseMarker(const ReportTag* view, const RowEntry& row);
bool RepViewRowCollapseEnabled(const ReportTag* view);

struct CellPlace {
    int row = -1, column = -1;
    explicit operator bool() const { return row >= 0 && column >= 0; }
    bool operator==(const CellPlace&) const = default;
};
// The cell under a point; none: outside the cells.
CellPlace RepViewCellAt(const ReportTag* view, Point at);
// The column whose title lies under a point, -1 none. `titlesOnly` false: the whole height counts.
int RepViewColumnTitleAt(const ReportTag* view, Point at, bool titlesOnly);
// Before which column a dragged title would land; the number of columns: behind the last. -1 none.
int RepViewDropColumnAt(const ReportTag* view, Point at, bool titlesOnly);

// The selectable row or column nearest to `to`, searched first towards the end when `forward`. None: the
// present one when it can be selected, else -1.
int RepViewNearestDrillRow(const ReportTag* view, int to, bool forward = true);
int RepViewNearestDrillColumn(const ReportTag* view, int to, bool forward = true);
// `column` counts after the row titles; a hidden one gives the next that is shown, the last when none is.
int FirstShownColumn(const ReportTag* view, int column);
