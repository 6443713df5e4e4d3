// Keys in a report: they move the selected cell, open what is behind it, scroll, zoom, search and close.
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewgeometry.h"
#include "engine/view/internal/viewscroll.h"
#include "host/windows/messages.h"
#include "ui/customise/filterbar.h"
#include "ui/window/viewinput.h"

namespace {

enum Key {
    kEnter = 26,
    kOpen = 258,
    kEscape = 27,
    kUp = 261,
    kLeft = 262,
    kRight = 263,
    kDown = 264,
    kPageUp = 265,
    kPageDown = 266,
    kTopOfPage = 271,
    kBottomOfPage = 272,
    kFirstColumn = 310,
    kTopLeft = 311,
    kLastColumn = 312,
    kBottomRight = 314,
    kSearch = 333,
    kZoomIn = 364,
    kZoomOut = 365
};

constexpr int kBack = 3, kOn = 4;  // events of a scroll bar

// Moves the selected cell, and what is shown with it.
class Navigation {
public:
    explicit Navigation(ReportTag* view) : view_(view), titles_(int(view->tree->rowTitleColumns)) {
        if (view->curRow < view->firstRow || view->curRow > view->endRow)
            view->curRow = RepViewNearestDrillRow(view, view->firstRow);
        const bool columnShown = ColumnLeft(view, view->curCol).has_value();
        if (view->tree->treeKind == 0 && !columnShown)
            view->curCol = RepViewNearestDrillColumn(view, titles_ + view->firstCol);
        row_ = view->curRow;
        column_ = view->curCol;
        firstRow_ = view->firstRow;
        firstCol_ = view->firstCol;
    }

    // False: not a key that moves anything.
    bool Take(int key) {
        const int page = std::max(1, view_->endRow - view_->firstRow);
        switch (key) {
            case kUp:
                Up();
                break;
            case kDown:
                Down();
                break;
            case kLeft:
                return Sideways(false);
            case kRight:
                return Sideways(true);
            case kPageUp:
                row_ = RepViewNearestDrillRow(view_, row_ - page, false);
                firstRow_ -= page;
                break;
            case kPageDown:
                row_ = RepViewNearestDrillRow(view_, row_ + page);
                firstRow_ += page;
                break;
            case kTopOfPage:
                row_ = RepViewNearestDrillRow(view_, firstRow_);
                break;
            case kBottomOfPage:
                row_ = RepViewNearestDrillRow(view_, view_->endRow - 1, false);
                break;
            case kTopLeft:
                row_ = RepViewNearestDrillRow(view_, 0);
                firstRow_ = 0;
                [[fallthrough]];
            case kFirstColumn:
                column_ = RepViewNearestDrillColumn(view_, 0);
                firstCol_ = 0;
                break;
            case kBottomRight:
                row_ = RepViewNearestDrillRow(view_, int(view_->displayRows.size()), false);
                firstRow_ = view_->maxFirstRow;
                [[fallthrough]];
            case kLastColumn:
                column_ = RepViewNearestDrillColumn(view_, int(view_->cols.size()), false);
                firstCol_ = view_->maxFirstCol;
                break;
            default:
                return false;
        }
        RepViewScrollTo(view_, firstRow_, firstCol_);
        RepViewSelect(view_, row_, column_);
        return true;
    }

private:
    void Up() {
        const int next = RepViewNearestDrillRow(view_, row_ - 1, false);
        const bool moved = next >= 0 && next < row_;
        if (moved) row_ = next;
        // Above the first row that can be selected may stand headings.
        firstRow_ = moved ? std::min(firstRow_, row_) : firstRow_ - 1;
    }

    void Down() {
        const int next = RepViewNearestDrillRow(view_, row_ + 1);
        const bool moved = next > row_;
        if (moved) row_ = next;
        if (!moved)
            ++firstRow_;
        else if (row_ >= view_->endRow)
            firstRow_ = RepViewFirstRowShowing(view_, row_);
    }

    // Transaction lines are selected whole: there the report only scrolls.
    bool Sideways(bool right) {
        const int next = RepViewNearestDrillColumn(view_, column_ + (right ? 1 : -1), right);
        const bool moved =
            view_->tree->treeKind == 0 && next >= 0 && (right ? next > column_ : next < column_);
        if (!moved) {
            RepViewHorzScrollProc(view_->hScroll, right ? kOn : kBack, 0);
            return true;
        }
        if (next < titles_ + firstCol_) firstCol_ = next - titles_;
        if (next >= view_->endCol - 1)
            firstCol_ = std::max(firstCol_, RepViewFirstColumnShowing(view_, next));
        RepViewScrollTo(view_, view_->firstRow, firstCol_);
        RepViewSelect(view_, row_, next);
        return true;
    }

    ReportTag* view_;
    int titles_, row_, column_, firstRow_, firstCol_;
};

void GoToSearch(ReportDefTag* report) {
    if (!report->pFilterBar || !IsReportSearchEnabled(report)) return;
    report->pFilterBar->SetFocusForSearchTxtBox();
    doFeatureLogging(report, "WZDTReportSearch", "GoToTxtBox", "Keyboard-Search", nullptr, true);
}

}  // namespace

void HandleReportKey(ReportTag* view, HWND window, int key, int) {
    switch (key) {
        case kEnter:
        case kOpen:
            if (view->curRow < 0 || view->curCol < 0) return;
            RepViewScrollToCell(view, view->curRow, view->curCol);
            return RepViewKiroZoomCurrentCell(view);
        case kEscape:
            return GluePostMessage(window, WM_CLOSE);
        case kSearch:
            return GoToSearch(ReportOf(view));
        case kZoomIn:
            RptZoomStep(ReportOf(view), true, "Keyboard-ZoomIn");
            return;
        case kZoomOut:
            RptZoomStep(ReportOf(view), false, "Keyboard-ZoomOut");
            return;
        default:
            if (!view->displayRows.empty()) Navigation(view).Take(key);
    }
}
