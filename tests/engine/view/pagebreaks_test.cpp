#include "engine/report/siblingproxies.h"
#include "engine/view/pagebreak.h"
#include "engine/view/repview.h"
#include "host/output/plugins.h"
#include "tests/engine/axes/axes.h"

namespace {

// A transaction report over the accounts: heading, lines and total for each
class PageBreaks : public Axes {
protected:
    PageBreaks() {
        StartOutputServices({});
        report.reportType = RT_TRANS;
        report.rowAxisType = axis::kAccounts;
        report.hRowAxis = Build(axis::kAccounts);
        report.tree.hReport = &report;
        report.tree.treeKind = 1;
        view.tree = &report.tree;
    }
    ~PageBreaks() override { StopOutputServices(); }

    void AddAccounts(int linesEach, bool headings = true) {
        for (const NodeTAG& node : report.hRowAxis->nodes) {
            if (node.nodeType != kAccountNode || node.level != 1) continue;
            for (const RowKind kind : {RowKind::Title, RowKind::Lines, RowKind::Total}) {
                if (kind == RowKind::Title && !headings) continue;
                const int lines = kind == RowKind::Lines ? linesEach : 1;
                for (int line = 0; line < lines; ++line)
                    view.displayRows.push_back({NodeCount(view.rows.size()), line});
                RowEntry row;
                row.node = node.index;
                row.kind = kind;
                view.rows.push_back(row);
            }
        }
    }

    // The rows that begin a page, after the first
    std::vector<NodeCount> Print(std::uint32_t options) {
        PrintJobSettings settings;
        settings.noDialog = true;
        settings.options = options | kOwnPrintSettings | kHasGroups;
        auto* service = GetWprFunctions();
        const PrintJobId job = service->WprBeginPrintJob(kPrintReports, settings);
        service->WprSetCountingMode(job, true);
        PrintLineLayout layout;
        layout.cells.push_back({.width = 36000, .height = 6000});  // a sixth of an inch
        PageBreakState state;
        PageBreakStateInit(&state, job, &view);
        for (NodeCount row = 0; row < view.displayRows.size(); ++row)
            EXPECT_TRUE(PageBreakAddLine(&state, {}, row, layout));
        EXPECT_TRUE(PageBreakFlushLines(&state));
        service->WprSetCountingMode(job, false);
        service->WprEndPrintJob(job, false);
        std::vector<NodeCount> marked;
        for (NodeCount row = 0; row < state.rowMarks.size(); ++row)
            if (state.rowMarks[row]) marked.push_back(row);
        return marked;
    }
    RowKind KindOf(NodeCount row) const { return view.rows[view.displayRows[row].entry].kind; }

    ReportTag view;
};

TEST_F(PageBreaks, BeginAPageWithEachGroupOnRequest) {
    AddAccounts(2);  // each takes four rows
    EXPECT_EQ(Print(0), std::vector<NodeCount>());
    const std::vector<NodeCount> pages = Print(kNewPagePerGroup);
    ASSERT_GE(pages.size(), 4u);
    for (std::size_t i = 0; i < pages.size(); ++i) EXPECT_EQ(pages[i], 4 * (i + 1));
}

TEST_F(PageBreaks, LeaveNoHeadingOrSingleLineBehind) {
    AddAccounts(37);
    const std::vector<NodeCount> pages = Print(kKeepGroupsTogether);
    ASSERT_GE(pages.size(), 2u);
    for (const NodeCount row : pages) {
        EXPECT_NE(KindOf(row - 1), RowKind::Title) << row;
        EXPECT_NE(KindOf(row), RowKind::Total) << row;
    }
}

TEST_F(PageBreaks, BeginAPageOfAJournalWithATransaction) {
    report.rowAxisType = axis::kJournal;
    for (int i = 0; i < 8; ++i) AddAccounts(6, false);
    const std::vector<NodeCount> pages = Print(kKeepGroupsTogether);
    ASSERT_GE(pages.size(), 3u);
    for (const NodeCount row : pages) EXPECT_EQ(KindOf(row - 1), RowKind::Total) << row;
}

}  // namespace
