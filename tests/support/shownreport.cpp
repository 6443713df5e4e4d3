/*
 * Opens a report in a real window of the program, hidden unless asked otherwise, and writes its
 * rows as text. The engine and main window are started once, before the first report. Text, Titles
 * and Cell read the current view afresh at each call, so they follow a Change without further
 * steps.
 */
#include "tests/support/shownreport.h"

#include <gtest/gtest.h>

#include "app/enginebinding.h"
#include "app/mainwindow.h"
#include "engine/manager/creation.h"
#include "engine/manager/generation.h"
#include "tests/support/company.h"

void StartEngineOnce() {
    static const bool started = [] {
        BindEngine();
        StartEngine();
        OpenMainWindow();
        return true;
    }();
    ASSERT_TRUE(started);
}

namespace {

int FirstColumn(const ReportTag* view) { return int(view->tree->rowTitleColumns); }

std::string TitleOf(const ColEntry& column) { return column.titles[0] ? column.titles[0]->c_str() : ""; }

std::string Cells(ReportTag* view, int row) {
    std::string text;
    for (int column = FirstColumn(view); column < int(view->cols.size()); ++column) {
        const std::string cell = RptCellText(view, row, column).c_str();
        // A column is left out only if both its cell and its title are empty. An empty cell under
        // a title still gets its bar, which keeps the columns countable.
        if (!cell.empty() || !TitleOf(view->cols[column]).empty()) text += " | " + cell;
    }
    return text;
}

}  // namespace

ShownReport::ShownReport(StandardReportType type, const char* from, const char* to, Look look) {
    StartEngineOnce();
    DateCritTag dates;
    dates.range = kCustomRange;
    dates.from = Day(from);
    dates.to = Day(to);
    // One date is enough to make the range custom; the other is then no date. With neither, a null
    // pointer leaves the type its own dates.
    const bool hasDates = *from || *to;
    const HWND window = OpenReport(
        type,
        {.dates = hasDates ? &dates : nullptr, .hidden = look == kHidden, .noToolbars = look == kHidden});
    report = WindowData<ReportDefTag>(window);
    if (!report) throw std::runtime_error("the report was refused");
}

// Also destroys a report that was handed in with its window already open, so the caller must not
// do it again.
ShownReport::~ShownReport() { RptDestroy(report); }

std::string ShownReport::Text() const {
    std::string text;
    for (int row = 0; row < int(view()->displayRows.size()); ++row) {
        const RowEntry& entry = view()->rows[view()->displayRows[row].entry];
        text += std::string(std::size_t(2 * entry.depth), ' ') + (entry.title ? entry.title->c_str() : "");
        if (entry.kind != RowKind::Title) text += Cells(view(), row);
        text += "\n";
    }
    return text;
}

std::string ShownReport::Titles() const {
    std::string text;
    for (int column = FirstColumn(view()); column < int(view()->cols.size()); ++column) {
        const std::string title = TitleOf(view()->cols[column]);
        // Columns without a title are skipped here but counted by Cell, so a place in this text
        // need not be the number Cell wants.
        if (!title.empty()) text += (text.empty() ? "" : " | ") + title;
    }
    return text;
}

std::string ShownReport::Cell(const char* rowTitle, int column) const {
    for (int row = 0; row < int(view()->displayRows.size()); ++row) {
        const RowEntry& entry = view()->rows[view()->displayRows[row].entry];
        if (entry.kind != RowKind::Title && entry.title && *entry.title == rowTitle)
            return RptCellText(view(), row, FirstColumn(view()) + column).c_str();
    }
    return "no such row";
}

void ShownReport::Change(const std::function<void(ReportDefTag&)>& change) {
    change(*report);
    if (!RptReGen(report)) throw std::runtime_error("the report could not be computed anew");
}
