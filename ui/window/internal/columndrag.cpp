#include "ui/window/internal/columndrag.h"

#include "engine/report/questions.h"
#include "engine/report/txdict.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewgeometry.h"
#include "host/windows/dialogs.h"
#include "host/windows/pictures.h"
#include "ui/window/rptwind.h"

namespace {

constexpr unsigned kLeadingColumn = 1;  // the untitled first column stays where it is
constexpr int kNowhere = -1;
constexpr int kFitNumbers = -3000;  // FormatTAG::sizeAllColumns
constexpr int kResizeMessages = 7700, kResizeTitle = 2, kResizeQuestion = 3;

struct Sizing {
    int column, minimum;  // its least width
    int startX, lineX;    // edge at the beginning; where the line stands
    int leastX;           // where the column has its least width
    int offset;           // of the pointer from the edge
    int top;
} sizing;

struct Moving {
    int column;
    int dropAt = kNowhere;
    RECT title{}, marker{};
} moving;

int Left(const ReportTag* view, int column) {
    return ColumnLeft(view, column).value_or(view->clientRect.right);
}
bool IsTitle(const ReportTag* view, int column) { return column < int(view->tree->rowTitleColumns); }

// Drawn twice, the line is gone.
void DrawResizeLine(HWND window, int top, int x) {
    GDrawDevice device(window);
    device.SetDrawMode(DrawMode::Invert);
    device.Line({x, top}, {x, GetClientRect(window).bottom});
}

}  // namespace

int ColumnEdgeAt(const ReportTag* view, Point at) {
    const int strip = IsHorizontalCollapseAllowed(ReportOf(view)) ? kColumnGap / 2 : kColumnGap;
    const int end = std::min(view->endCol, int(view->cols.size()));
    for (int column = end - 1; column >= 0; --column) {
        const std::optional<int> left = ColumnLeft(view, column);
        if (!left) continue;
        const int edge = *left + view->cols[column].width;
        if (at.x >= edge && at.x < edge + strip) return column;
    }
    return -1;
}

int MovableColumnAt(const ReportTag* view, Point at) {
    if (!HasTransColumns(view->tree) || IsCommentedReport(ReportOf(view))) return -1;
    const int column = RepViewColumnTitleAt(view, at, true);
    return column >= 0 && view->cols[column].colID != kLeadingColumn ? column : -1;
}

void BeginSizing(ReportTag* view, HWND window, int column, Point at) {
    const int edge = Left(view, column) + view->cols[column].width;
    const bool keepsNumbers = !IsTitle(view, column) && !HasTransColumns(view->tree);
    const int minimum = keepsNumbers ? std::max(kColumnGap, view->cols[column].numberWidth) : kColumnGap;
    sizing = {column, minimum, edge, edge, Left(view, column) + minimum, at.x - edge, view->headerRect.top};
    CaptureMouse(window);
    DrawResizeLine(window, sizing.top, sizing.lineX);
}

void ContinueSizing(HWND window, Point at) {
    DrawResizeLine(window, sizing.top, sizing.lineX);
    sizing.lineX = std::max(at.x - sizing.offset, sizing.leastX);
    DrawResizeLine(window, sizing.top, sizing.lineX);
}

namespace {

bool WantsAllAlike(const ReportTag* view, int column) {
    const int dataColumns = int(view->cols.size()) - int(view->tree->rowTitleColumns);
    if (IsTitle(view, column) || HasTransColumns(view->tree) || dataColumns < 2) return false;
    return MessageContextContainer().YesNoMsgO({HINSTANCE::Engine, kResizeMessages, kResizeTitle},
                                               {HINSTANCE::Engine, kResizeMessages, kResizeQuestion});
}

void SetAllWidths(ReportTag* view, int width, bool belowMinimum) {
    // A pixel more, so that the amounts still fit when another zoom rounds it.
    ReportOf(view)->format.sizeAllColumns = belowMinimum ? kFitNumbers : Unzoomed(ReportOf(view), width + 1);
    for (std::size_t c = view->tree->rowTitleColumns; c < view->cols.size(); ++c) {
        ColEntry& column = view->cols[c];
        column.width = belowMinimum ? column.numberWidth : std::max(width, column.numberWidth);
        column.bits.Set(ColBit::FixedWidth, !belowMinimum);
    }
}

void SetOneWidth(ReportTag* view, int column, int width) {
    ColEntry& entry = view->cols[column];
    entry.width = width;
    entry.bits.Set(ColBit::FixedWidth);
    TransDictTAG* dictionary = ReportOf(view)->hTransDict.get();
    if (!HasTransColumns(view->tree) || !dictionary) return;
    for (TransColTAG& stored : dictionary->columns) {
        if (unsigned(stored.id) != entry.colID) continue;
        stored.auxValue = width;
        stored.flags.Set(TxColBit::OwnWidth);
    }
}

}  // namespace

bool EndSizing(ReportTag* view, HWND window) {
    DrawResizeLine(window, sizing.top, sizing.lineX);
    ReleaseCapture();
    const int change = sizing.lineX - sizing.startX;
    if (change == 0) return true;
    const int wanted = view->cols[sizing.column].width + change;
    const int width = std::max(wanted, sizing.minimum);
    if (WantsAllAlike(view, sizing.column))
        SetAllWidths(view, width, wanted < sizing.minimum);
    else
        SetOneWidth(view, sizing.column, width);
    return RefreshReport(view, {.notify = true, .fullLayout = true, .relayout = true, .updateNow = true});
}

namespace {

int TitlesBottom(const ReportTag* view) { return view->bodyRect.top + view->colTitleHeight; }

void DrawDraggedTitle(const ReportTag* view, HWND window) {
    const TString* text = view->cols[moving.column].titles[0];
    if (!text) return;
    GDrawDevice device(window);
    device.SelectFont(ReportOf(view)->format.fonts[kColumnLabelFont].font);
    device.FrameRect(moving.title);
    DrawTextGray(device, *text, moving.title, DT_SINGLELINE | DT_BOTTOM | DT_NOPREFIX, kZarnBackground);
}

void PlaceDraggedTitle(const ReportTag* view, Point at) {
    const RECT& client = view->clientRect;
    const int height = view->colTitleHeight;
    const int left = std::clamp(at.x + 10, int(client.left), std::max(int(client.left), client.right - 38));
    const int top =
        std::clamp(at.y - height / 2, int(client.top), std::max(int(client.top), client.bottom - height));
    moving.title = {left, top, left + view->cols[moving.column].width, top + height};
}

void Erase(HWND window, const RECT& place) {
    InvalidateRect(window, &place);
    UpdateWindow(window);
}

bool IsNewPlace(int position) {
    return position != kNowhere && position != moving.column && position != moving.column + 1;
}

}  // namespace

void BeginMoving(ReportTag* view, HWND window, int column, Point at) {
    moving = {column, kNowhere, {}, {}};
    CaptureMouse(window);
    PlaceDraggedTitle(view, at);
    DrawDraggedTitle(view, window);
    GCursorSetCursor(HINSTANCE::Engine, 1003);
}

void ContinueMoving(ReportTag* view, HWND window, Point at) {
    Erase(window, moving.title);
    const int position = RepViewDropColumnAt(view, at, false);
    if (position != moving.dropAt) Erase(window, moving.marker);
    moving.dropAt = position;
    if (IsNewPlace(position)) {
        const bool isEnd = position >= view->endCol;
        const int x =
            isEnd ? Left(view, position - 1) + FullWidth(view->cols[position - 1]) : Left(view, position);
        moving.marker = {x - kColumnGap / 2 - 16, TitlesBottom(view) - 2, x - kColumnGap / 2 + 16,
                         TitlesBottom(view) + 30};
        GDrawDevice(window).DrawPicture(LoadPicture(HINSTANCE::Engine, "DWNARROW"),
                                        {moving.marker.left, moving.marker.top});
    }
    PlaceDraggedTitle(view, at);
    DrawDraggedTitle(view, window);
}

void EndMoving(ReportTag* view, HWND window, Point at) {
    ReleaseCapture();
    Erase(window, moving.title);
    Erase(window, moving.marker);
    const int position = RepViewDropColumnAt(view, at, false);
    ReportDefTag* report = ReportOf(view);
    if (!IsNewPlace(position) || !report->hTransDict) return;
    const int place = position - int(view->tree->rowTitleColumns) + 1;
    MoveColumnBeforePosition(short(place), TxDictIDTag(view->cols[moving.column].colID),
                             report->hTransDict.get());
    TransDictChanged(view);
    RefreshReportToolbar(report);
}
