// Lets screen readers read a report window: its table is what automation answers.
#include "engine/view/automation.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/subtitle.h"
#include "host/windows/accessibletable.h"

namespace {

class ReportTable : public AccessibleTable {
public:
    explicit ReportTable(HWND itsWindow) : window(itsWindow) {}

    int RowCount() const override { return IsReady() ? WZQAPEX_ReportGetRowCount(window) : 0; }
    int ColumnCount() const override { return IsReady() ? 1 + WZQAPEX_ReportGetColCount(window) : 0; }

    TString Title() const override {
        if (!IsReady()) return {};
        const TString title = RptHeaderTitle(Report()), subtitle = RptSubtitle(Report());
        return subtitle.IsEmpty() ? title : title + ", " + subtitle;
    }

    TString Text(Cell cell) const override {
        TString text;
        if (!IsReady()) return text;
        if (cell.row == kTitleRow) {
            WZQAPEX_ReportGetColTitle(window, cell.column - 1, text);
        } else if (cell.column == 0) {
            RowName name;
            if (WZQAPEX_ReportGetRowName(window, cell.row, name) && name.row == cell.row) text = name.title;
        } else {
            WZQAPEX_ReportGetCellValue(window, cell.row, cell.column - 1, text);
        }
        text.Trim();
        return text;
    }

    RECT Place(Cell cell) const override {
        RECT row{}, column{}, body{};
        if (!IsReady() || !WZQAPEX_ReportGetBodyRect(window, body)) return {};
        const ReportTag* view = Report()->tree.hRV;
        if (cell.row == kTitleRow)
            row = {view->leftMargin, view->bodyRect.top, body.right, body.top};
        else if (cell.row < WZQAPEX_ReportTopVisibleRow(window) ||
                 !WZQAPEX_ReportGetRowRect(window, cell.row, row))
            return {};
        if (cell.column == 0) {  // lists without titles select whole rows
            const int end = view->rowTitleWidth ? row.left + view->rowTitleWidth : row.right;
            return {row.left, row.top, end, row.bottom};
        }
        if (!WZQAPEX_ReportGetColumnRect(window, cell.column - 1, column)) return {};
        return IntersectRect(row, {column.left, row.top, column.right, row.bottom});
    }

    Cell CellAt(Point at) const override {
        for (int row = WZQAPEX_ReportTopVisibleRow(window); row <= WZQAPEX_ReportLastVisibleRow(window);
             ++row)
            for (int column = ColumnCount() - 1; column >= 0; --column)
                if (PtInRect(Place({row, column}), at)) return {row, column};
        return {};
    }

    Cell Selected() const override {
        if (!IsReady() || WZQAPEX_ReportGetSelRow(window) < 0) return {};
        Cell cell{WZQAPEX_ReportGetSelRow(window), 0};
        const int entry = WZQAPEX_ReportGetSelCol(window) + 1;
        for (int column = 0; column + 1 < ColumnCount(); ++column)
            if (WZQAPEX_ReportGetWZColIndexForVisibleColIndex(window, column) == entry)
                cell.column = column + 1;
        return cell;
    }

    // Lists select a whole line.
    TString SelectionText() const override {
        TString line;
        if (WZQAPEX_ReportIsSummaryReport(window)) return line;
        for (Cell cell = {Selected().row, 0}; cell.column < ColumnCount(); ++cell.column) {
            const TString text = Text(cell);
            if (text.IsEmpty()) continue;
            if (!line.IsEmpty()) line += ", ";
            line += text;
        }
        return line;
    }

private:
    const ReportDefTag* Report() const { return WindowData<ReportDefTag>(window); }
    bool IsReady() const { return Report() && Report()->tree.hRV && RepViewAcceptsInput(Report()->tree.hRV); }

    HWND window;
};

}  // namespace

void RptOpenToScreenReaders(HWND window) {
    SetAccessibleTable(window, std::make_unique<ReportTable>(window));
}
