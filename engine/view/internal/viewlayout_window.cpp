// The parts of the window, and what of the report fits into them.
#include "engine/view/footnotemodel.h"
#include "engine/view/idlereading.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewgeometry.h"
#include "engine/view/internal/viewlayout.h"
#include "engine/view/subtitle.h"
#include "host/windows/controls.h"

namespace {

int Margin(const ReportTag* view) {
    return std::max(kColumnGap, (view->bodyRect.right - view->reportWidth) / 2);
}

int Height(const RECT& r) { return r.bottom - r.top; }
int HeaderLine(const ReportTag* view, std::initializer_list<std::pair<unsigned, int>> texts,
               bool always = false) {
    const FormatTAG& format = ReportOf(view)->format;
    int height = 0;
    for (const auto& [flag, section] : texts)
        if ((format.flags & flag) || always) height = std::max(height, ClientFntHeight(view, section));
    return height;
}

int CommentPaneHeight(const ReportDefTag* report) {
    return report->shownComments ? report->shownComments->HeightInReport() : 0;
}

// Only the size the cache may take; what it holds too much goes at once.
bool SetCacheSize(TransLineCache* cache, int lines) {
    const unsigned size = unsigned(std::max(1, lines));
    if (!cache || cache->maxSizeFromSettings || cache->maxSize == size) return false;
    const bool fewer = size < cache->maxSize || cache->maxSize == 0;
    cache->maxSize = size;
    if (fewer) cache->Purge();
    return true;
}

void SizeLineCaches(ReportTag* view) {
    const int line = ClientFntHeight(view, kTransactionFont);
    const int visible =
        Util::Ops::Verify(line > 0, "transaction lines have a height") ? Height(view->bodyRect) / line : 0;
    if (!IsCommentedReport(ReportOf(view))) SetCacheSize(view->readBehind.get(), 3 * visible);
    if (SetCacheSize(view->readAhead.get(), 2 * visible))
        RptReadAheadManager::Instance().DoesReportWantToReadAhead(view);
}

}  // namespace

int RepViewHeaderLayout(ReportTag* view, int top, int x) {
    if (!view->bits.Has(ViewBit::HeaderShown)) return 0;
    const FormatTAG& format = ReportOf(view)->format;
    const auto shows = [&](FormatFlag text) { return (format.flags & text) != 0; };
    const bool basisLine = shows(kShowBasis) || (format.numberFlags & kDivideBy1000);
    const bool subtitleLine = shows(kShowSubtitle) || !RptSubtitle(ReportOf(view)).IsEmpty();
    const int heights[3] = {
        HeaderLine(view, {{shows(kShowCompanyName), kCompanyFont}, {shows(kShowTime), kTimeFont}}),
        HeaderLine(view, {{shows(kShowTitle), kTitleFont}, {shows(kShowDate), kDateFont}}),
        HeaderLine(view, {{subtitleLine, kSubtitleFont}, {basisLine, kBasisFont}}),
    };
    int offset = 6;
    for (int line = 0; line < 3; ++line) {
        view->header.lines[line] = {x, top + offset, x, top + offset + heights[line]};
        if (heights[line]) offset += heights[line] + 3;
    }
    return offset;
}

void RepViewLayoutScrollBars(ReportTag* view) {
    if (IsIconic(ReportOf(view)->hWnd)) return;
    const SystemMetricsTag& metrics = *WZGetSystemMetrics();
    RECT header = view->clientRect, body = view->clientRect;
    header.bottom = header.top + RepViewHeaderLayout(view, view->clientRect.top, view->clientRect.left);
    body.top = header.bottom;
    body.bottom = std::max(body.top + 1, body.bottom - CommentPaneHeight(ReportOf(view)));

    const bool vertical = Height(body) < view->reportHeight;
    const int barWidth = vertical ? metrics.scrollBarWidth : 0;
    const bool horizontal =
        Height(view->clientRect) > metrics.scrollBarHeight && WidthOf(body) - barWidth < view->reportWidth;
    const int barHeight = horizontal ? metrics.scrollBarHeight : 0;
    view->bits.Set(ViewBit::VScrollShown, vertical);
    view->bits.Set(ViewBit::HScrollShown, horizontal);

    ScrollBarShow(view->vScroll, vertical);
    if (vertical)
        ScrollBarMove(view->vScroll, {body.right - barWidth, body.top + view->colTitleHeight, body.right,
                                      body.bottom - barHeight});
    ScrollBarShow(view->hScroll, horizontal);
    if (horizontal)
        ScrollBarMove(view->hScroll,
                      {body.left, body.bottom - barHeight, body.right - barWidth, body.bottom});
    header.right -= barWidth;
    body.right -= barWidth;
    body.bottom -= barHeight;
    view->headerRect = header;
    view->bodyRect = body;
}

void HowManyShown(ReportTag* view) {
    view->leftMargin = Margin(view);
    const int rows = int(view->displayRows.size()), columns = int(view->cols.size());
    int y = view->bodyRect.top + view->colTitleHeight + kRowSpace;
    int row = view->firstRow;
    for (; row < rows; ++row) {
        y += EntryOf(view, row).height;
        if (y >= view->bodyRect.bottom) break;
    }
    view->endRow = row;

    int x = view->bodyRect.left + view->rowTitleWidth + view->leftMargin;
    int column = int(view->tree->rowTitleColumns) + view->firstCol;
    for (; column < columns; ++column) {
        if (!view->cols[column].bits.Has(ColBit::Shown)) continue;
        if (x >= view->bodyRect.right) break;
        x += FullWidth(view->cols[column]);
    }
    view->endCol = std::min(column, columns);
    if (HasTransColumns(view->tree)) SizeLineCaches(view);
}

void SetScrollLimits(ReportTag* view) {
    const int rows = int(view->displayRows.size()), columns = int(view->cols.size());
    const int titles = int(view->tree->rowTitleColumns);
    int space = Height(view->bodyRect) - view->colTitleHeight - kRowSpace - NoteHeight(view);
    int firstRow = rows;
    while (firstRow > 0 && (space -= EntryOf(view, firstRow - 1).height) >= 0) --firstRow;
    const int further = firstRow > 0 && IsCommentedReport(ReportOf(view)) ? 2 : 0;  // room for the comments
    view->maxFirstRow = std::min(firstRow + further, std::max(0, rows - 1));

    int width = WidthOf(view->bodyRect) - view->rowTitleWidth - Margin(view);
    int firstColumn = columns;
    for (; firstColumn > titles; --firstColumn) {
        const ColEntry& column = view->cols[firstColumn - 1];
        if (column.bits.Has(ColBit::Shown) && (width -= FullWidth(column)) < 0) break;
    }
    view->maxFirstCol =
        firstColumn <= titles ? 0 : FirstShownColumn(view, std::min(firstColumn, columns - 1) - titles);
}
