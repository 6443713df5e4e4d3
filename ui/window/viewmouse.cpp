// The mouse in a report: drill-downs, tips, collapse marks and column widths.
#include "engine/axes/closedgroups.h"
#include "engine/axes/drilldown.h"
#include "engine/definitions/viewercallbacks.h"
#include "engine/manager/filterbarswitches.h"
#include "engine/manager/loggedfailure.h"
#include "engine/report/questions.h"
#include "engine/transactions/typetests.h"
#include "engine/view/internal/columncollapse.h"
#include "engine/view/internal/drilldowntip.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewgeometry.h"
#include "engine/view/internal/viewscroll.h"
#include "host/shell/command.h"
#include "host/windows/pictures.h"
#include "storage/snapshots/rptsnapshot.h"
#include "ui/customise/filterbar.h"
#include "ui/window/internal/columndrag.h"
#include "ui/window/viewinput.h"

namespace {

// The values inside urlFuncParam stay percent-encoded, so that their own "=" and "&" do not split
// the outer query.
constexpr char kLinkCommand[] =
    "wzw:InvokeBIApp?source=BA_REPORTHDR_PANDL&sourceName=AR&showMsg=y&reportTitle=Profit%20%26%20Loss%"
    "20What-If%20"
    "Analyzer&urlFuncParam=view%3DS%26assetId%3D102";

// Zero means the standard arrow. The two drill-down cursors each have a variant for dark
// backgrounds at the next number, 1002 and 1007, so those numbers must stay free here.
enum Cursor {
    kArrow = 0,
    kSizeColumn = 1000,
    kDrillDown = 1001,
    kTitleMoves = 1004,
    kLink = 1005,
    kOutOfBalance = 1006
};

// The cell under the pointer, and the one that the last click opened. Only one window has the mouse.
CellPlace pressed, opened;

CellPlace Current(const ReportTag* view) { return {view->curRow, view->curCol}; }

// The brightest channel decides: all three must be below 8224 (32 * 257), and one stronger channel
// makes the background count as light.
bool IsDarkBackground() {
    const GlueColorTag c = GetZarnColor(kZarnBackground);
    return std::max({c.red, c.green, c.blue}) < 32 * 257;
}

// The cell must be a real one, since its row and column are used as indexes unchecked. The
// column's own Selectable bit matters only where rows can be collapsed.
bool CanDrillDown(const ReportTag* view, CellPlace cell) {
    if (view->tree->flags.Has(TreeBit::NoDrillDown)) return false;
    const bool listsTrips = IsTripReport(ReportOf(view)) && view->tree->treeKind != 0;
    if (listsTrips && PrefsTag::Current().GetTrackMileagePref()) return false;
    if (!EntryOf(view, cell.row).bits.Has(RowBit::Selectable)) return false;
    return !RepViewRowCollapseEnabled(view) || view->cols[cell.column].bits.Has(ColBit::Selectable);
}

// A click there opens or closes the row.
bool IsOnCollapseMarker(const ReportTag* view, CellPlace cell) {
    return cell.column == 0 && IsLevelCollapseAllowed(ReportOf(view)) &&
           HasCollapseMarker(view, EntryOf(view, cell.row));
}

// The default is an idle state with the arrow, which the hit tests return when nothing reacts
// under the pointer.
struct Hover {
    MouseState state = kMouseIdle;
    int cursor = kArrow;
};

Hover OverHeader(ReportTag* view, HWND window, Point at) {
    if (!PtInRect(view->header.link, at)) return {};
    // The tip is created on the first hover and then kept by the view; leaving the link only hides
    // it.
    if (!view->linkTooltip) view->linkTooltip = std::make_unique<CReportKiroZoomToolTip>(window);
    view->linkTooltip->ShowText(at, RptHeaderLinkText(ReportOf(view)));
    return {kOnHeaderLink, kLink};
}

Hover OverTitles(const ReportTag* view, Point at) {
    // Edges are tested before titles, so where both match a point, sizing wins over moving. Column
    // 0 is a valid answer, hence the comparison with >= 0.
    if (ColumnEdgeAt(view, at) >= 0) return {kOnColumnEdge, kSizeColumn};
    if (MovableColumnAt(view, at) >= 0) return {kOnColumnTitle, kTitleMoves};
    return {};
}

bool IsCoveredByComments(const FootnotePane& comments, const RECT& place) {
    const HWND pane = comments.GetSafeHwnd();
    RECT header;
    comments.GetHeaderRect(header);
    // The list is mapped to the coordinates of the pane's parent to be comparable with the place.
    // A hidden pane gives an empty rectangle, which overlaps nothing.
    const RECT list =
        IsWindowVisible(pane) ? MapWindowRect(pane, GetParent(pane), GetClientRect(pane)) : RECT{};
    return !IsRectEmpty(IntersectRect(place, header)) || !IsRectEmpty(IntersectRect(place, list));
}

// Where the marker offers a comment: on a cell with a value that has none yet.
std::optional<RECT> CellToComment(ReportTag* view, const FootnotePane& comments, CellPlace cell) {
    RECT place, cue;
    if (!cell || comments.HasComment(cell.row, cell.column)) return std::nullopt;
    if (!RepViewGetCellRect(view, cell.row, cell.column, place)) return std::nullopt;
    FootnoteVisualCue::CueRectForCell(place, cue);
    // Right and bottom lie just outside a rectangle, so a cue ending at 120, 40 is tested at pixel
    // 119, 39. A cue whose lower right corner is outside the body is not offered.
    if (IsCoveredByComments(comments, cue) || !PtInRect(view->bodyRect, {cue.right - 1, cue.bottom - 1}))
        return std::nullopt;
    const int entry = int(view->displayRows[cell.row].entry);
    return RepViewCellHasValue(view, entry, cell.row, cell.column) ? std::optional(place) : std::nullopt;
}

void ShowCommentMarker(ReportTag* view, Point at) {
    const FootnotePane* comments = ReportOf(view)->pFootnotes.get();
    FootnoteVisualCue* marker = comments ? comments->GetVisualCue() : nullptr;
    if (!marker) return;
    const CellPlace cell = RepViewCellAt(view, at);
    const std::optional<RECT> place = CellToComment(view, *comments, cell);
    if (!place) return ShowWindow(marker->GetSafeHwnd(), ShowMode::Hide);
    marker->ShowAtCell(*place, cell.row, cell.column);
    // This also records cells that cannot be drilled into, which lets a click in a commented
    // report select them.
    pressed = cell;
}

Hover OverCells(ReportTag* view, Point at) {
    const CellPlace cell = RepViewCellAt(view, at);
    if (!cell) return {};
    Hover hover;
    if (CanDrillDown(view, cell) && !IsOnCollapseMarker(view, cell)) {
        // The difference is the last entry of the report: with 40 rows it is entry 39. It gets its
        // own cursor only while the balance sheet by class is out of balance.
        const bool isDifference = IsBalanceSheetByClassReport(ReportOf(view)) &&
                                  classBalanceSheetOutOfBalance &&
                                  view->displayRows[cell.row].entry + 1 == view->rows.size();
        hover = {kOnCell, (isDifference ? kOutOfBalance : kDrillDown) + IsDarkBackground()};
        pressed = cell;
    } else if (IsOnCollapseMarker(view, cell)) {
        // The state stays idle over a collapse mark, but the cell is remembered so that
        // HandleLButtonDown can fold the row.
        pressed = cell;
    }
    return hover;
}

void ShowHover(ReportTag* view, HWND window, Point at, Hover hover) {
    if (hover.state == kOnCell && view->bits.Has(ViewBit::DrillDownTips)) {
        if (!view->kzTooltip) view->kzTooltip = std::make_unique<CReportKiroZoomToolTip>(window);
        view->kzTooltip->Show(at);
    } else if (view->kzTooltip) {
        // Reached also when the pointer is on a cell but tips are switched off, so a tip still
        // showing disappears.
        view->kzTooltip->Hide();
    }
    if (hover.state != kOnHeaderLink && view->linkTooltip) view->linkTooltip->Hide();
    if (hover.cursor)
        GCursorSetCursor(HINSTANCE::Engine, hover.cursor);
    else
        GCursorSetStdCursor(1);
}

void HideTips(ReportTag* view) {
    if (view->kzTooltip) view->kzTooltip->Hide();
    if (view->linkTooltip) view->linkTooltip->Hide();
}

void Select(ReportTag* view, CellPlace cell) {
    if (cell != Current(view)) RepViewSelect(view, cell.row, cell.column);
}

void ToggleRow(ReportTag* view, int row) {
    const std::span<NodeTAG> nodes = RowNodes(view);
    const NodeCount group = EntryOf(view, row).node;
    // A group with a total title keeps its closed state in Collapsed, one without in
    // LevelCollapsed. Reading the wrong bit would make the click ask for the state the group
    // already has.
    const bool hasTotal = nodes[group].totalTitle.kind != kNoLabel;
    const bool isClosed = hasTotal ? nodes[group].bits.Has(NodeBit::Collapsed)
                                   : nodes[group].bits2.Has(NodeBit2::LevelCollapsed);
    SetGroupClosed(nodes, group, !isClosed);
    RepViewResetTree(view, view->tree, false);
}

// False: no group of columns that folds stands there.
bool ToggleColumnGroup(ReportTag* view, Point at) {
    if (!TryOrLog("HorizontalCollapse: Failed to set the flags for Individual Collapse/Expand",
                  [&] { return SetHorizontalCollapseFlags(view, at); }))
        return false;
    // The outcome of this step is not looked at: once the flags are set, the click counts as used.
    TryOrLog("HorizontalCollapse: Relayout report failed during Individual Collapse and Expand",
             [view] { return RepViewResetTree(view, view->tree, false); });
    return true;
}

}  // namespace

// Finds what is under the pointer and returns it as the state that the button handlers act on.
// During a drag the state is kept and no hit test runs, so the drag continues even when the
// pointer leaves the titles.
MouseState HandleMouseMove(HWND window, Point at, ReportTag* view, MouseState state) {
    if (state == kSizingColumn) {
        ContinueSizing(window, at);
        return state;
    }
    if (state == kDraggingTitle) {
        ContinueMoving(view, window, at);
        return state;
    }
    // Must come before the hit tests, which fill it again. Otherwise a click could act on a cell
    // the pointer has left.
    pressed = {};
    Hover hover;
    // Three bands from top to bottom: with the body at 80 and titles 20 high, y = 79 is header, 80
    // to 99 titles, and 100 onwards cells.
    if (at.y < view->bodyRect.top)
        hover = OverHeader(view, window, at);
    else if (at.y < view->bodyRect.top + view->colTitleHeight)
        hover = OverTitles(view, at);
    else
        hover = OverCells(view, at);
    ShowCommentMarker(view, at);
    ShowHover(view, window, at, hover);
    return hover.state;
}

MouseState HandleLButtonDown(HWND window, Point at, ReportTag* view, MouseState state) {
    // What lies under a resting pointer may have changed since it last moved.
    state = HandleMouseMove(window, at, view, state);
    const bool onTitles = at.y >= view->bodyRect.top && at.y < view->bodyRect.top + view->colTitleHeight;
    if (onTitles && state == kOnColumnEdge) {
        BeginSizing(view, window, ColumnEdgeAt(view, at), at);
        return kSizingColumn;
    }
    if (const int column = onTitles ? MovableColumnAt(view, at) : -1; column >= 0) {
        BeginMoving(view, window, column, at);
        return kDraggingTitle;
    }
    if (state == kOnHeaderLink) return state;
    const ReportDefTag* report = ReportOf(view);
    // In a commented report a click on a remembered cell only selects it, and neither rows nor
    // columns fold.
    if (pressed && (state == kOnCell || IsCommentedReport(report))) {
        Select(view, pressed);
        return state;
    }
    if (onTitles && !IsCommentedReport(report) && IsHorizontalCollapseAllowed(report) &&
        ToggleColumnGroup(view, at)) {
        // Folding changes the columns, so the old position may no longer fit. With -1,
        // RepViewKiroZoomCurrentCell does nothing until a cell is selected again.
        view->curRow = view->curCol = -1;
        return kMouseIdle;
    }
    if (pressed && IsOnCollapseMarker(view, pressed)) ToggleRow(view, pressed.row);
    return state;
}

MouseState HandleLButtonUp(HWND window, Point at, ReportTag* view, MouseState state) {
    if (state == kSizingColumn) {
        GCursorSetStdCursor(1);
        // On failure the handler leaves at once with kDestroyView, before the report is used
        // again.
        if (!EndSizing(view, window)) return kDestroyView;
        ReportDefTag* report = ReportOf(view);
        RptPlaceCommentPane(report);
        if (RptNeedsFilterBar(report) && report->pFilterBar && report->pFilterBar->barWindow)
            report->pFilterBar->barWindow->PositionBelowToolbars(window);
        return kMouseIdle;
    }
    if (state == kDraggingTitle) {
        EndMoving(view, window, at);
        GCursorSetStdCursor(1);
        return kMouseIdle;
    }
    if (state == kOnCell && pressed) {
        Select(view, pressed);
        // Remembered so that HandleCellSelect skips the cell this click opens: after a click on
        // row 3, column 2, the double click finds the same cell in both variables and returns.
        opened = pressed;
        RepViewKiroZoomCurrentCell(view);
    }
    // The button must also be released on the link; dragging off it before letting go cancels the
    // command.
    if (state == kOnHeaderLink && PtInRect(view->header.link, at))
        ExecuteCommand(CCommandAndArgs(kLinkCommand));
    return state;
}

MouseState HandleCellSelect(HWND, Point, ReportTag* view, MouseState state) {
    // The first of the two clicks has opened the cell already.
    if (state != kOnCell || !pressed || pressed == opened) return state;
    Select(view, pressed);
    RepViewKiroZoomCurrentCell(view);
    return state;
}

// Clears both remembered cells, whose indexes mean nothing once the rows or columns differ, and
// hides the tips without destroying them.
void ResetMouseState(ReportTag* view, bool) {
    pressed = opened = {};
    HideTips(view);
}

// Hands the current cell to the tree's callback. The position is checked here against both ends of
// the rows and columns, so callers may leave it at -1 or out of range and nothing happens.
void RepViewKiroZoomCurrentCell(ReportTag* view) {
    TreeTAG* tree = view->tree;
    if (tree->flags.Has(TreeBit::NoDrillDown) || view->curRow < 0 || view->curCol < 0 || !tree->callBackProc)
        return;
    if (view->curRow >= int(view->displayRows.size()) || view->curCol >= int(view->cols.size())) return;
    if (!EntryOf(view, view->curRow).bits.Has(RowBit::Selectable)) return;
    // Where lines are listed the cursor is on a whole row, whose title may be for folding it.
    if (!HasTransColumns(tree) && !view->cols[view->curCol].bits.Has(ColBit::Selectable)) return;
    HideTips(view);
    KiroZoomInfo cell = RepViewGetCurrentCell(view);
    if (!HasTransColumns(tree)) cell.line = 0;
    // The callback receives the address of a local variable, valid only until this call returns.
    tree->callBackProc(tree, ReportMsgTag::KiroZoom, &cell, 0);
}

// Sets the position directly instead of going through Select, and relies on the range checks of
// the function it calls.
void WZ1099SummaryReportKZ(ReportTag* view, int row, int column) {
    view->curRow = row;
    view->curCol = column;
    RepViewKiroZoomCurrentCell(view);
}
