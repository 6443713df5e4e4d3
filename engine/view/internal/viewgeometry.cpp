/*
 * Turns rows and columns of a view into rectangles, and points back into rows and columns, and
 * finds the nearest one that can be selected. Rectangles and hit tests share the same two sources,
 * RowSpan for heights and ColumnLeft for left edges, so they agree with each other. Both depend on
 * the view's scroll position, margins and title sizes, so rows, columns and these fields have to
 * be set first. Rows are counted here as display rows, not as entries of view->rows.
 */
#include "engine/view/internal/viewgeometry.h"

#include "engine/report/axiskinds.h"
#include "engine/report/questions.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/reporttext.h"

namespace {

constexpr int kHighlightInset = 3;

struct Span {
    int from, to;
    bool Has(int at) const { return at >= from && at < to; }
};

// endRow counts as a shown row itself, while endCol in EndColumn is one past the last. Without
// display rows the result is -1.
int LastShownRow(const ReportTag* view) { return std::min(view->endRow, int(view->displayRows.size()) - 1); }
// firstCol counts from the first data column, while endCol and the result here count the row title
// columns too.
int FirstDataColumn(const ReportTag* view) { return int(view->tree->rowTitleColumns) + view->firstCol; }
int EndColumn(const ReportTag* view) { return std::min(view->endCol, int(view->cols.size())); }

std::optional<Span> RowSpan(const ReportTag* view, int row) {
    if (row < view->firstRow || row > LastShownRow(view)) return std::nullopt;
    int top = RowsTop(view);
    // Heights are added from the first row in view: with RowsTop at 50 and rows 20 high, the third
    // one spans 90 to 110.
    for (int r = view->firstRow; r < row; ++r) top += EntryOf(view, r).height;
    return Span{top, top + EntryOf(view, row).height};
}

Span TitleBand(const ReportTag* view) {
    return {view->headerRect.bottom, view->bodyRect.top + view->colTitleHeight};
}
Span WholeHeight(const ReportTag* view) { return {view->clientRect.top, view->clientRect.bottom}; }

// Walks from `to` in one direction, then from there in the other.
template <class Test>
int Nearest(int count, int to, bool forward, Test isSelectable) {
    // A target beyond the ends starts at the nearest end. Of ten places with only 3 and 8
    // selectable, forward from 5 gives 8, and forward from 9 finds nothing and turns back to 8.
    const int start = std::clamp(to, 0, count - 1);
    for (const int step : {forward ? 1 : -1, forward ? -1 : 1})
        for (int i = start; i >= 0 && i < count; i += step)
            if (isSelectable(i)) return i;
    return -1;
}

}  // namespace

int RowsTop(const ReportTag* view) { return view->bodyRect.top + view->colTitleHeight + 2; }

int NoteHeight(const ReportTag* view) {
    ReportDefTag* report = ReportOf(view);
    if (!report->footerTextProc || view->rows.empty()) return 0;
    return int(RptBreakNote(report->footerTextProc(report)).size()) * view->rows.back().height;
}

// Depth 0 still gives one kColumnGap, the space in which RepViewGetCollapseMarkerRect puts the
// triangle.
int RowTitleIndent(const RowEntry& row) { return (row.depth + 1) * kColumnGap; }

std::optional<int> ColumnLeft(const ReportTag* view, int column) {
    const int titles = int(view->tree->rowTitleColumns);
    if (column < 0 || column >= int(view->cols.size())) return std::nullopt;
    int left = view->leftMargin;
    if (column < titles) {
        for (int c = 0; c < column; ++c) left += FullWidth(view->cols[c]);
        return left;
    }
    if (column < FirstDataColumn(view) || column >= view->endCol) return std::nullopt;
    if (!view->cols[column].bits.Has(ColBit::Shown)) return std::nullopt;
    // Data columns start after rowTitleWidth, whatever the title columns add up to: a margin of
    // 10, a rowTitleWidth of 100 and one shown column of full width 60 before this one give 170.
    left += view->rowTitleWidth;
    for (int c = FirstDataColumn(view); c < column; ++c)
        if (view->cols[c].bits.Has(ColBit::Shown)) left += FullWidth(view->cols[c]);
    return left;
}

int ColumnsRight(const ReportTag* view) {
    // Goes back to the last column that has a place and leaves out the gap after it. With no data
    // column in view, the right edge of the row titles counts.
    for (int c = EndColumn(view) - 1; c >= FirstDataColumn(view); --c)
        if (const std::optional<int> left = ColumnLeft(view, c)) return *left + view->cols[c].width;
    return view->leftMargin + view->rowTitleWidth - kColumnGap;
}

bool RepViewGetCellRect(ReportTag* view, int row, int column, RECT& cell) {
    if (view->rows.empty()) return false;
    // Emptied only once there are rows: with none the caller's cell stays as it was, with a row or
    // column out of view it comes back empty.
    cell = {};
    const std::optional<Span> rows = RowSpan(view, row);
    const std::optional<int> left = ColumnLeft(view, column);
    if (!rows || !left) return false;
    cell = {*left, rows->from, *left + FullWidth(view->cols[column]), rows->to};
    return true;
}

bool RepViewGetHighlightRect(const ReportTag* view, int row, int column, RECT& place) {
    place = {};
    const std::optional<Span> rows = RowSpan(view, row);
    if (!rows) return false;
    place.top = rows->from + kHighlightInset;
    place.bottom = rows->to - kHighlightInset;
    const bool isLine = HasTransColumns(view->tree);
    const std::optional<int> left = ColumnLeft(view, column);
    // With transaction columns the whole line is marked, so the given column may be out of view.
    // Elsewhere it must have a place.
    if (!isLine && !left) return false;
    place.left = isLine ? view->leftMargin + view->rowTitleWidth : *left;
    place.right = isLine ? ColumnsRight(view) : *left + view->cols[column].width;
    if (IsCommentedReport(ReportOf(view))) place.right += kColumnGap;  // the sign for comments stands there
    return true;
}

bool RepViewRowCollapseEnabled(const ReportTag* view) {
    if (view->tree->treeKind == 0) return true;
    return view->tree->treeKind == 2 && IsInventoryRowCollapseEnabled() &&
           !ReportOf(view)->bits.Has(RptBit::CollapseIsForColumns);
}

bool HasCollapseMarker(const ReportTag* view, const RowEntry& row) {
    const ReportDefTag* report = ReportOf(view);
    const std::span<NodeTAG> nodes = RowNodes(view);
    if (IsCommentedReport(report) || !RepViewRowCollapseEnabled(view) || row.node >= nodes.size())
        return false;
    const NodeTAG& node = nodes[row.node];
    if (node.firstChild == NODELINKPTR_NULL || node.title.kind == kNoLabel) return false;
    // An open group has its triangle beside its heading, a collapsed one beside the one row that is left.
    const bool continuesHeading =
        node.nodeType == kOperatingAdjustmentsNode;  // its first line has the triangle
    return (row.kind == RowKind::Title && !continuesHeading) || node.bits.Has(NodeBit::Collapsed);
}

bool RepViewGetCollapseMarkerRect(const ReportTag* view, int row, RECT& place) {
    place = {};
    const std::optional<Span> rows = RowSpan(view, row);
    if (!rows) return false;
    const int left = view->leftMargin + RowTitleIndent(EntryOf(view, row)) - kColumnGap;
    place = {left, rows->from + kHighlightInset, left + kColumnGap, rows->to - kHighlightInset};
    return true;
}

CellPlace RepViewCellAt(const ReportTag* view, Point at) {
    if (view->rows.empty() || at.x >= view->bodyRect.right) return {};
    CellPlace place;
    int top = RowsTop(view);
    for (int r = view->firstRow; r <= LastShownRow(view) && place.row < 0; ++r) {
        const int bottom = top + EntryOf(view, r).height;
        if (Span{top, bottom}.Has(at.y)) place.row = r;
        top = bottom;
    }
    // Starts at 0 to include the row title columns and uses the full width, so the gap after a
    // column belongs to it. RepViewColumnTitleAt does neither.
    for (int c = 0; c < EndColumn(view) && place.column < 0; ++c)
        if (const std::optional<int> left = ColumnLeft(view, c))
            if (Span{*left, *left + FullWidth(view->cols[c])}.Has(at.x)) place.column = c;
    return place ? place : CellPlace();
}

int RepViewColumnTitleAt(const ReportTag* view, Point at, bool titlesOnly) {
    if (!(titlesOnly ? TitleBand(view) : WholeHeight(view)).Has(at.y)) return -1;
    for (int c = FirstDataColumn(view); c < EndColumn(view); ++c)
        if (const std::optional<int> left = ColumnLeft(view, c))
            if (Span{*left, *left + view->cols[c].width}.Has(at.x)) return c;
    return -1;
}

int RepViewDropColumnAt(const ReportTag* view, Point at, bool titlesOnly) {
    if (!(titlesOnly ? TitleBand(view) : WholeHeight(view)).Has(at.y)) return -1;
    constexpr unsigned kLeadingColumn = 1;  // always stays first
    int from = view->clientRect.left;
    for (int c = FirstDataColumn(view); c < EndColumn(view); ++c) {
        const std::optional<int> left = ColumnLeft(view, c);
        // Skipped without moving the start of the stretch, so a point over the leading column
        // gives the next one and nothing lands in front of it.
        if (!left || view->cols[c].colID == kLeadingColumn) continue;
        const int middle = *left + view->cols[c].width / 2;
        // A column owns the stretch from the middle of the one before it to its own middle: with
        // middles at 140 and 240, a point at 120 gives the first, 150 the second and 260
        // EndColumn.
        if (Span{from, middle}.Has(at.x)) return c;
        from = middle;
    }
    return Span{from, view->clientRect.right}.Has(at.x) ? EndColumn(view) : -1;
}

int RepViewNearestDrillRow(const ReportTag* view, int to, bool forward) {
    return Nearest(int(view->displayRows.size()), to, forward,
                   [&](int row) { return EntryOf(view, row).bits.Has(RowBit::Selectable); });
}

int RepViewNearestDrillColumn(const ReportTag* view, int to, bool forward) {
    if (view->tree->treeKind != 0) return view->curCol;
    return Nearest(int(view->cols.size()), to, forward, [&](int column) {
        return view->cols[column].bits.Has(ColBit::Shown) && view->cols[column].bits.Has(ColBit::Selectable);
    });
}

int FirstShownColumn(const ReportTag* view, int column) {
    const int titles = int(view->tree->rowTitleColumns), count = int(view->cols.size()) - titles;
    // Both the argument and the result count from the first data column, like firstCol. With all
    // hidden from there on, the last data column is returned, or 0 when there is none.
    for (int c = column; c < count; ++c)
        if (view->cols[titles + c].bits.Has(ColBit::Shown)) return c;
    return std::max(0, count - 1);
}
