#include "engine/view/internal/viewscroll.h"

#include "engine/view/footnotemodel.h"
#include "engine/view/idlereading.h"
#include "engine/view/internal/drilldowntip.h"
#include "engine/view/internal/marks.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewgeometry.h"
#include "engine/view/internal/viewlayout.h"
#include "host/windows/accessibletable.h"
#include "host/windows/controls.h"

namespace {

HWND WindowOf(const ReportTag* view) { return ReportOf(view)->hWnd; }

void Invalidate(ReportTag* view, const RECT& area, bool updateNow) {
    InvalidateRect(WindowOf(view), &area);
    if (updateNow) UpdateWindow(WindowOf(view));
}

// A hidden column on the way left gives the next one further left.
int ShownColumnBefore(const ReportTag* view, int column) {
    while (column > 0 && !view->cols[view->tree->rowTitleColumns + NodeCount(column)].bits.Has(ColBit::Shown))
        --column;
    return column;
}

int HeaderHeight(const ReportTag* view) { return view->headerRect.bottom - view->headerRect.top; }

}  // namespace

void RepViewInvalidateBody(ReportTag* view, const RECT* clip, bool updateNow) {
    Invalidate(view, clip ? IntersectRect(view->bodyRect, *clip) : view->bodyRect, updateNow);
}

void RepViewInvalidateHeader(ReportTag* view, bool updateNow) {
    Invalidate(view, view->headerRect, updateNow);
}

void RepViewRedraw(ReportTag* view, bool updateNow) {
    if (view->bits.Has(ViewBit::HeaderShown)) RepViewInvalidateHeader(view, false);
    RepViewInvalidateBody(view, nullptr, updateNow);
}

void RepViewScrollTo(ReportTag* view, int firstRow, int firstCol, bool moveBars) {
    firstRow = std::clamp(firstRow, 0, std::max(0, view->maxFirstRow));
    firstCol = std::clamp(firstCol, 0, std::max(0, view->maxFirstCol));
    if (firstCol < view->firstCol) firstCol = ShownColumnBefore(view, firstCol);
    firstCol = FirstShownColumn(view, firstCol);
    if (firstRow == view->firstRow && firstCol == view->firstCol) return;
    if (view->kzTooltip) view->kzTooltip->Hide();
    if (ShownComments* comments = ReportOf(view)->shownComments) comments->HideMarker();
    if (firstRow != view->firstRow) {
        view->firstReadAheadRow = view->lastReadAheadRow = kNothingReadAhead;
        view->readAheadCount = -1;
        RptReadAheadManager::Instance().DoesReportWantToReadAhead(view);
    }
    view->firstRow = firstRow;
    view->firstCol = firstCol;
    HowManyShown(view);
    if (moveBars) {
        ScrollBarSetPos(view->vScroll, firstRow);
        ScrollBarSetPos(view->hScroll, firstCol);
    }
    RepViewInvalidateBody(view, nullptr, true);
}

void RepViewSelect(ReportTag* view, int row, int column) {
    RECT place;
    if (RepViewGetHighlightRect(view, view->curRow, view->curCol, place)) {
        const RECT marked = InflateRect(place, kColumnGap, 3);  // in small letters the marks fill the row
        view->curRow = view->curCol = -1;
        RepViewInvalidateBody(view, &marked, true);
    }
    view->curRow = row;
    view->curCol = column;
    NoteSelectedCell(WindowOf(view));
    if (!RepViewGetHighlightRect(view, row, column, place)) return;
    GDrawDevice device(WindowOf(view));
    device.ClipTo(view->bodyRect);
    DrawCurrentCellMarks(device, place);
}

int RepViewFirstRowShowing(const ReportTag* view, int row) {
    const int last = std::clamp(row, 0, std::max(0, int(view->displayRows.size()) - 1));
    int space = view->bodyRect.bottom - RowsTop(view);
    int first = last;
    // Half the page, so that the rows after the asked one show too.
    while (first > 0 && (space -= 2 * EntryOf(view, first - 1).height) > 0) --first;
    return first;
}

int RepViewFirstColumnShowing(const ReportTag* view, int column) {
    const int titles = int(view->tree->rowTitleColumns);
    int first = std::min(column, int(view->cols.size()) - 1);
    int space = view->bodyRect.right - view->leftMargin - view->rowTitleWidth - FullWidth(view->cols[first]);
    for (; first > titles; --first) {
        const ColEntry& before = view->cols[first - 1];
        if (before.bits.Has(ColBit::Shown) && (space -= FullWidth(before)) < 0) break;
    }
    return std::max(0, first - titles);
}

void RepViewScrollToCell(ReportTag* view, int row, int column) {
    int firstRow = view->firstRow, firstCol = view->firstCol;
    if (row < view->firstRow) firstRow = row;
    if (row >= view->endRow) firstRow = RepViewFirstRowShowing(view, row);
    RECT cell;
    const bool columnShown = ColumnLeft(view, column) &&
                             *ColumnLeft(view, column) + view->cols[column].width <= view->bodyRect.right;
    if (!columnShown && column >= int(view->tree->rowTitleColumns))
        firstCol = RepViewFirstColumnShowing(view, column);
    RepViewScrollTo(view, firstRow, firstCol);
    if (RepViewGetCellRect(view, row, column, cell)) RepViewInvalidateBody(view, &cell, true);
}

void RepViewScrollRowsIntoView(ReportTag* view, int row, int otherRow, bool redrawBody) {
    const auto invalidate = [view](int r) {
        if (RECT place; RepViewGetHighlightRect(view, r, 0, place))
            Invalidate(view, {view->bodyRect.left, place.top - 3, view->bodyRect.right, place.bottom + 3},
                       false);
    };
    const bool isShown = row >= view->firstRow && row < view->endRow;
    RepViewScrollTo(view,
                    isShown                ? view->firstRow
                    : row < view->firstRow ? row
                                           : RepViewFirstRowShowing(view, row),
                    0);
    if (redrawBody) return RepViewInvalidateBody(view, nullptr, true);
    invalidate(row);
    invalidate(otherRow);
}

namespace {

enum ScrollEvent { kLineBack = 3, kLineOn, kPageBack, kPageOn, kThumbMoves, kToStart, kToEnd, kPlaceSet };

struct Range {
    int first, page, max;
};

// The new first row or column.
int Scrolled(Range now, int event, int position) {
    switch (event) {
        case kLineBack:
            return now.first - 1;
        case kLineOn:
            return now.first + 1;
        case kPageBack:
            return now.first - now.page;
        case kPageOn:
            return now.first + now.page;
        case kThumbMoves:
        case kPlaceSet:
            return position;
        case kToStart:
            return 0;
        case kToEnd:
            return now.max;
        default:
            return now.first;
    }
}

ReportTag* ScrolledView(ScrollBarTag* bar) { return static_cast<ReportTag*>(ScrollBarGetRefCon(bar)); }

}  // namespace

std::int64_t RepViewVertScrollProc(ScrollBarTag* bar, int event, std::int32_t position) {
    ReportTag* view = ScrolledView(bar);
    if (!view) return 0;
    const int page = std::max(1, view->endRow - view->firstRow);
    RepViewScrollTo(view, Scrolled({view->firstRow, page, view->maxFirstRow}, event, position),
                    view->firstCol, event != kThumbMoves);
    return 0;
}

std::int64_t RepViewHorzScrollProc(ScrollBarTag* bar, int event, std::int32_t position) {
    ReportTag* view = ScrolledView(bar);
    if (!view) return 0;
    const int shown = view->endCol - int(view->tree->rowTitleColumns) - view->firstCol;
    RepViewScrollTo(view, view->firstRow,
                    Scrolled({view->firstCol, std::max(1, shown - 1), view->maxFirstCol}, event, position),
                    event != kThumbMoves);
    return 0;
}

ViewSizes RepViewGetSizeLimits(const ReportTag* view) {
    if (!view) return {};
    const SystemMetricsTag& metrics = *WZGetSystemMetrics();
    const int bars[2] = {view->bits.Has(ViewBit::VScrollShown) ? metrics.scrollBarWidth : 0,
                         view->bits.Has(ViewBit::HScrollShown) ? metrics.scrollBarHeight : 0};
    constexpr int kRoomForOneColumn = 94, kRoomForSomeRows = 80;
    const int width = view->reportWidth + kColumnGap, height = view->reportHeight + HeaderHeight(view);
    const int minWidth = std::min(width, view->rowTitleWidth + kRoomForOneColumn + view->leftMargin);
    const int minHeight = std::min(height, HeaderHeight(view) + view->colTitleHeight + kRoomForSomeRows);
    return {unsigned(width + bars[0]), unsigned(height + bars[1]), unsigned(minWidth + bars[0]),
            unsigned(minHeight + bars[1])};
}

bool RepViewAcceptsInput(ReportTag* view) {
    TreeTAG* tree = view->tree;
    const ReportDefTag* report = tree->hReport;
    const bool isHalfMade =
        report && (report->bits2.Has(RptBit2::Regenerating) || report->bits.Has(RptBit::Freeing));
    if (isHalfMade || view->bits.Has(ViewBit::Refreshing)) return false;
    return !tree->callBackProc || tree->callBackProc(tree, ReportMsgTag::IsStable, 0, 0) == 0;
}
