/*
 * Computes a report without a window and returns its cells as plain text. The constructor creates
 * the definition, lets the caller change it, generates the report and then lays out a view that it
 * owns itself. Row and Lines pick display rows of that view, and both leave the text to Texts.
 * After the books have changed, Redraw must run before the rows are read again.
 */
#include "tests/support/reportof.h"

#include <gtest/gtest.h>

#include "engine/manager/creation.h"
#include "engine/manager/generation.h"
#include "engine/manager/module.h"
#include "engine/report/reportkeys.h"
#include "engine/report/txdict.h"
#include "engine/view/reporttext.h"

namespace {

void StartReports() {
    // A static initializer runs once per process, however many reports a test program makes.
    static const bool once = [] {
        ReportInitMod();
        return true;
    }();
    (void)once;
}

DateCritTag Between(const char* from, const char* to) {
    DateCritTag dates;
    dates.range = kCustomRange;
    dates.from = Day(from);
    dates.to = Day(to);
    return dates;
}

}  // namespace

ReportOf::ReportOf(StandardReportType type, const char* from, const char* to, const Change& change) {
    StartReports();
    const DateCritTag dates = Between(from, to);
    report_ = RptCreateHReport(
        type, &dates, nullptr, nullptr,
        {.noCustomize = true, .windowless = true, .suppressCustomize = true, .skipPermission = true});
    if (!report_) throw std::runtime_error("there is no such report");
    // Comes before the report is generated, so that changed settings and added columns take part
    // in it.
    if (change) change(*report_);
    if (!RptDoReport(report_.get(), 0, {}, false, false)) throw std::runtime_error("the report has no axes");
    constexpr double kOwnSize = -1.0;
    BuildFonts(report_->format, nullptr, kOwnSize);
    view_ = std::make_unique<ReportTag>();
    view_->tree = &report_->tree;
    // View and tree point at each other, and both links must stand before the refresh, which is
    // given only the view.
    report_->tree.hRV = view_.get();
    if (!RefreshReport(
            view_.get(),
            {.rebuildRows = true, .refill = true, .recalc = true, .notify = true, .fullLayout = true}))
        throw std::runtime_error("the report could not be computed");
}

bool ReportOf::Redraw() {
    // Read before the work starts, since it chooses the way and is also the answer. Without a
    // pending regeneration the view is refreshed as in the constructor, but without refill.
    const bool anew = report_->bits.Has(RptBit::RegenPending);
    const bool done =
        anew ? RptReGenVis(report_.get(), false)
             : RefreshReport(view_.get(),
                             {.rebuildRows = true, .recalc = true, .notify = true, .fullLayout = true});
    if (!done) throw std::runtime_error("the report could not be redrawn");
    return anew;
}

std::string ReportOf::Texts(int displayRow, const Columns& columns) {
    std::string texts;
    const auto add = [&](int column) {
        const std::string text(RptCellText(view_.get(), displayRow, column));
        // An empty cell becomes "-", so positions stay readable: the cells 5, nothing and 7 give
        // "5 - 7".
        texts += (texts.empty() ? "" : " ") + (text.empty() ? "-" : text);
    };
    // Runs only when no columns were asked for, and passes over those that have no cell column
    // behind them.
    for (int column = 0; columns.empty() && column < int(view_->cols.size()); ++column) {
        if (view_->cols[column].cellCol != NODELINKPTR_NULL) add(column);
    }
    for (const int position : columns) {
        // The caller names a column by its id; the cell text wants its index among the columns
        // shown, which depends on the report.
        const auto found = std::ranges::find(view_->cols, ColumnId(position), &ColEntry::colID);
        if (found == view_->cols.end()) throw std::runtime_error("the report does not show the column");
        add(int(found - view_->cols.begin()));
    }
    return texts;
}

std::string ReportOf::Row(const char* title, const Columns& columns) {
    for (int row = 0; row < int(view_->displayRows.size()); ++row) {
        const TString* shown = view_->rows[view_->displayRows[row].entry].title;
        if (shown && *shown == title) return Texts(row, columns);
    }
    // Returned as text, so that a failed comparison shows it. When several rows share a title, the
    // first one counts.
    return "no such row";
}

std::vector<std::string> ReportOf::Lines(const Columns& columns) {
    std::vector<std::string> lines;
    for (int row = 0; row < int(view_->displayRows.size()); ++row) {
        if (view_->rows[view_->displayRows[row].entry].kind == RowKind::Lines)
            lines.push_back(Texts(row, columns));
    }
    return lines;
}

ReportOf::Change Showing(int position, std::optional<ReportBasisTag> basis) {
    return [=](ReportDefTag& report) {
        auto& entries = report.hMemTxDict->entries;
        const auto entry = std::ranges::find(entries, ColumnId(position), &MemTxDictEntryTag::id);
        // Leaves only this function, not the test: the failure is recorded and the report is
        // computed without the column.
        ASSERT_NE(entry, entries.end());
        entry->shown = true;
        entry->displayPosition = int(entries.size());
        if (basis) report.basis = *basis;
    };
}

int LastReportType() {
    StartReports();
    return int(DDM::DescribedTypes().rbegin()->first);
}
