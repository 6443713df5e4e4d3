#include "engine/view/automation.h"

#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewgeometry.h"

namespace {

ReportTag* ViewOf(HWND window) {
    const ReportDefTag* report = WindowData<ReportDefTag>(window);
    return report ? report->tree.hRV : nullptr;
}

template <class Answer>
auto Ask(HWND window, Answer answer) -> decltype(answer(*ViewOf(window))) {
    ReportTag* view = ViewOf(window);
    if (!view) return {};
    return answer(*view);
}

bool IsCounted(const ReportTag& view, const ColEntry& column) {
    if (!column.bits.Has(ColBit::Shown)) return false;
    return !HasTransColumns(view.tree) || !column.bits.Has(ColBit::NoTitleLine);
}

// Also of a data column that is scrolled away, which then lies beside what is shown.
int LeftOfAnyColumn(const ReportTag& view, int column) {
    const int firstShown = int(view.tree->rowTitleColumns) + view.firstCol;
    int between = 0;
    for (int c = std::min(firstShown, column); c < std::max(firstShown, column); ++c)
        if (view.cols[c].bits.Has(ColBit::Shown)) between += FullWidth(view.cols[c]);
    return view.leftMargin + view.rowTitleWidth + (column < firstShown ? -between : between);
}

void AppendLines(TString& title, std::span<TString* const> lines) {
    for (const TString* line : lines) {
        TString text = line ? *line : TString();
        text.Trim();
        if (text.IsEmpty()) continue;
        if (!title.IsEmpty()) title += " ";
        title += text;
    }
}

}  // namespace

int WZQAPEX_ReportGetRowCount(HWND window) {
    return Ask(window, [](ReportTag& view) { return int(view.displayRows.size()); });
}
int WZQAPEX_ReportGetColCount(HWND window) {
    return Ask(window, [](ReportTag& view) {
        const auto first = view.cols.begin() + std::ptrdiff_t(view.tree->rowTitleColumns);
        return int(
            std::count_if(first, view.cols.end(), [&](const ColEntry& c) { return IsCounted(view, c); }));
    });
}
int WZQAPEX_ReportTopVisibleRow(HWND window) {
    return Ask(window, [](ReportTag& view) { return view.firstRow; });
}
int WZQAPEX_ReportLastVisibleRow(HWND window) {
    return Ask(window, [](ReportTag& view) { return view.endRow - view.bits.Has(ViewBit::HScrollShown); });
}
int WZQAPEX_ReportFirstVisibleColumn(HWND window) {
    return Ask(window, [](ReportTag& view) { return view.firstCol + 1; });
}
int WZQAPEX_ReportLastVisibleColumn(HWND window) {
    return Ask(window, [](ReportTag& view) { return view.endCol - 1; });
}
int WZQAPEX_ReportGetSelRow(HWND window) {
    return Ask(window, [](ReportTag& view) { return view.curRow; });
}
int WZQAPEX_ReportGetSelCol(HWND window) {
    return Ask(window, [](ReportTag& view) { return view.curCol - 1; });
}
bool WZQAPEX_ReportIsSummaryReport(HWND window) {
    return Ask(window, [](ReportTag& view) { return view.tree->treeKind == 0; });
}
bool WZQAPEX_ReportIsHorScrollBarVisible(HWND window) {
    return Ask(window, [](ReportTag& view) { return view.bits.Has(ViewBit::HScrollShown); });
}
bool WZQAPEX_ReportIsVertScrollBarVisible(HWND window) {
    return Ask(window, [](ReportTag& view) { return view.bits.Has(ViewBit::VScrollShown); });
}
HWND WZQAPEX_ReportGetHorizontalScrollBarHWND(HWND window) {
    return Ask(window, [](ReportTag& view) { return ScrollBarGetWindow(view.hScroll); });
}
HWND WZQAPEX_ReportGetVerticalScrollBarHWND(HWND window) {
    return Ask(window, [](ReportTag& view) { return ScrollBarGetWindow(view.vScroll); });
}
ToolbarTag* WZQAPEX_ReportGetButtonToolbar(HWND window) {
    return Ask(window, [](ReportTag& view) { return ReportOf(&view)->hButtonBar; });
}
ToolbarTag* WZQAPEX_ReportGetFilterToolbar(HWND window) {
    return Ask(window, [](ReportTag& view) { return ReportOf(&view)->hLayoutToolbar; });
}

bool WZQAPEX_ReportGetBodyRect(HWND window, RECT& area) {
    return Ask(window, [&](ReportTag& view) {
        area = view.bodyRect;
        area.top = RowsTop(&view);
        return true;
    });
}

bool WZQAPEX_ReportGetRowRect(HWND window, int row, RECT& area) {
    return Ask(window, [&](ReportTag& view) {
        if (row < 0 || row >= int(view.displayRows.size())) return false;
        int top = RowsTop(&view);
        for (int r = view.firstRow; r < row; ++r) top += EntryOf(&view, r).height;
        area = {view.leftMargin, top, view.bodyRect.right, top + EntryOf(&view, row).height};
        return true;
    });
}

bool WZQAPEX_ReportGetColumnRect(HWND window, int column, RECT& area) {
    const int entry = WZQAPEX_ReportGetWZColIndexForVisibleColIndex(window, column);
    return entry >= 0 && Ask(window, [&](ReportTag& view) {
               const int left = LeftOfAnyColumn(view, entry);
               area = {left, RowsTop(&view), left + view.cols[entry].width, view.bodyRect.bottom};
               return true;
           });
}

int WZQAPEX_ReportGetWZColIndexForVisibleColIndex(HWND window, int column) {
    const ReportTag* view = ViewOf(window);
    if (!view || column < 0) return -1;
    for (int entry = int(view->tree->rowTitleColumns); entry < int(view->cols.size()); ++entry)
        if (IsCounted(*view, view->cols[entry]) && column-- == 0) return entry;
    return -1;
}

bool WZQAPEX_ReportGetCellValue(HWND window, int row, int column, TString& text) {
    const int entry = WZQAPEX_ReportGetWZColIndexForVisibleColIndex(window, column);
    if (entry < 0) return false;
    text = RptCellText(ViewOf(window), row, entry);
    return true;
}

bool WZQAPEX_ReportGetColTitle(HWND window, int column, TString& text) {
    const int entry = WZQAPEX_ReportGetWZColIndexForVisibleColIndex(window, column);
    if (entry < 0) return false;
    const ReportTag* view = ViewOf(window);
    text.Empty();
    const std::size_t groupSize = SubColumnNodes(view).size();
    if (view->bits.Has(ViewBit::GroupTitles) && !view->tree->flags.Has(TreeBit::NoColumnTitles)) {
        const std::size_t group = (std::size_t(entry) - view->tree->rowTitleColumns) / groupSize;
        if (group < view->twoTitles.size()) AppendLines(text, view->twoTitles[group]);
    }
    AppendLines(text, view->cols[entry].titles);
    return true;
}

bool WZQAPEX_ReportGetRowName(HWND window, int row, RowName& name) {
    return Ask(window, [&](ReportTag& view) {
        if (row < 0 || row >= int(view.displayRows.size())) return false;
        const auto hasName = [](const RowEntry& entry) {
            return entry.kind != RowKind::Lines || (entry.title && !entry.title->IsEmpty());
        };
        while (row > 0 && !hasName(EntryOf(&view, row))) --row;
        const RowEntry& entry = EntryOf(&view, row);
        name = {entry.title ? *entry.title : TString(), row, entry.depth};
        return true;
    });
}
