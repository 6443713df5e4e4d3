// The elements of a report window that first-use hints point at, by the numbers that the host has for them.
#include "engine/manager/filterbarswitches.h"
#include "engine/manager/internal/manager.h"
#include "engine/report/questions.h"
#include "engine/view/automation.h"
#include "engine/view/repview.h"
#include "host/forms/toolbar.h"
#include "storage/snapshots/rptsnapshot.h"
#include "ui/customise/filterbar.h"

namespace {

enum Element : std::uint64_t {
    kCommentCell = 1077,
    kShowFilters = 1094,
    kBasisToggle = 1097,
    kColumnMark = 1146
};

bool IsCommented(const ReportDefTag* report) { return report->snapshotKind != kLiveReport; }

struct BarTarget {
    std::uint64_t element;
    ToolbarTag* ReportDefTag::*bar;
    std::array<short, 3> objects;  // the first that is shown
    ReportTest* applies = nullptr;
};
constexpr auto kLayout = &ReportDefTag::hLayoutToolbar, kButtons = &ReportDefTag::hButtonBar;
constexpr BarTarget kBarTargets[] = {
    {1027, kLayout, {29}},
    {1028, kLayout, {28}},
    {1109, kLayout, {33}},
    {1082, kLayout, {1, 13, 16}},
    {1029, kButtons, {17}},
    {1081, kButtons, {18}},
    {1098, kButtons, {1}},
    {1076, kButtons, {19}, IsCommented},
    {1145, kButtons, {21}, IsHorizontalCollapseAllowed},
};

bool IsEmpty(const RECT& area) { return area.right <= area.left; }

RECT Widened(const RECT& area, int by) {
    return IsEmpty(area) ? RECT{} : RECT{area.left - by, area.top - by, area.right + by, area.bottom + by};
}

// Places are in the report's window.
RECT ObjectPlace(const ReportDefTag* report, const BarTarget& target) {
    ToolbarTag* bar = report->*target.bar;
    if (target.applies && !target.applies(report)) return {};
    for (const short object : target.objects) {
        if (!ToolbarValidObjID(bar, object)) continue;
        const RECT area = FormMgrGetObjRect(ToolbarGetFormMgr(bar), object);
        if (!IsEmpty(area))
            return {area.left, area.top + ToolbarY(bar), area.right, area.bottom + ToolbarY(bar)};
    }
    return {};
}

// The first column in sight whose entry fits, from the first row down.
template <class Fits>
RECT ColumnPlace(HWND window, Fits fits) {
    RECT area{};
    const int count = WZQAPEX_ReportGetColCount(window), right = GetClientRect(window).right;
    for (int column = 0; column < count; ++column) {
        const int entry = WZQAPEX_ReportGetWZColIndexForVisibleColIndex(window, column);
        const bool inSight = WZQAPEX_ReportGetColumnRect(window, column, area) && area.left < right;
        if (inSight && fits(column, entry)) return area;
    }
    return {};
}

RECT ColumnMarkPlace(const ReportDefTag* report) {
    const ReportTag* view = report->tree.hRV;
    if (!IsHorizontalCollapseAllowed(report)) return {};
    const RECT column = ColumnPlace(report->hWnd, [&](int, int entry) {
        return view->collapseLinks.contains(view->cols[std::size_t(entry)].node);
    });
    return {column.left, view->bodyRect.top, column.right, column.top};
}

// The marker stands at the right end of its cell.
RECT CommentPlace(const ReportDefTag* report) {
    constexpr int kMarkerWidth = 20;
    if (!report->pFootnotes) return {};
    std::set<std::pair<int, int>> cells;  // row and column entry
    FootnoteRecord comment;
    for (int i = 0; report->pFootnotes->store.GetFootnote(i, comment); ++i)
        cells.emplace(comment.row, comment.col);

    const HWND window = report->hWnd;
    for (int row = WZQAPEX_ReportTopVisibleRow(window); row <= WZQAPEX_ReportLastVisibleRow(window); ++row) {
        const RECT column = ColumnPlace(window, [&](int number, int entry) {
            TString text;
            return cells.contains({row, entry}) && WZQAPEX_ReportGetCellValue(window, row, number, text) &&
                   !text.IsEmpty();
        });
        RECT line{};
        if (!IsEmpty(column) && WZQAPEX_ReportGetRowRect(window, row, line))
            return {column.right - kMarkerWidth, line.top, column.right, line.bottom};
    }
    return {};
}

RECT PlaceOf(const ReportDefTag* report, std::uint64_t element) {
    if (!report->tree.hRV) return {};
    if (element == kCommentCell) return CommentPlace(report);
    if (element == kColumnMark) return ColumnMarkPlace(report);
    const auto* target = std::ranges::find(kBarTargets, element, &BarTarget::element);
    return target == std::end(kBarTargets) ? RECT{} : ObjectPlace(report, *target);
}

}  // namespace

RECT RptGetHintTarget(ReportDefTag* report, std::uint64_t element) {
    const CFilterListRibbonBarWnd* filters =
        report->pFilterBar ? report->pFilterBar->barWindow.get() : nullptr;
    if (element == kShowFilters && filters && CanShowShowFilters(report))
        return Widened(filters->GetFTURectForShowFilters(), 4);
    if (element == kBasisToggle && filters && RptSupportsBasisToggle(report))
        return Widened(filters->GetFTURectForReportBasisToggle(), 10);

    const RECT area = Widened(PlaceOf(report, element), 3);
    if (IsEmpty(area)) return {};
    const Point origin = ClientToScreen(report->hWnd, {0, 0});
    return {area.left + origin.x, area.top + origin.y, area.right + origin.x, area.bottom + origin.y};
}

bool RptShowsHintedObjects(const ReportDefTag* report) {
    constexpr std::uint64_t kElements[] = {1027, 1028, 1029, 1081, 1098};
    const auto isShown = [&](std::uint64_t element) { return !IsEmpty(PlaceOf(report, element)); };
    return IsCommented(report) || std::ranges::any_of(kElements, isShown);
}
