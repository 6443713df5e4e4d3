// A report as its reader sees it, for tests:
//
//     OpenReport report(rpt::kProfitAndLoss, "2024-01-01", "2024-01-31");
//     EXPECT_EQ(report.Text(), "Income\n  Sales | 1,000.00\n...");
#pragma once
#include "engine/view/repview.h"

void StartEngineOnce();  // OpenReport does it by itself

class OpenReport {
public:
    // Without dates: those that the type has. `change` may alter the definition before anything is computed
    // anew.
    enum Look { kHidden, kWithBars };
    explicit OpenReport(StandardReportType type, const char* from = "", const char* to = "",
                        Look look = kHidden);
    explicit OpenReport(ReportDefTag* shown) : report(shown) {}  // one that has its window already
    ~OpenReport();
    OpenReport(const OpenReport&) = delete;
    OpenReport& operator=(const OpenReport&) = delete;

    // One line for each row: indent, title, and the cells behind " | ".
    std::string Text() const;
    std::string Titles() const;  // of the columns
    std::string Cell(const char* rowTitle, int column = 0) const;

    // Computes it anew after `change`.
    void Change(const std::function<void(ReportDefTag&)>& change);

    ReportDefTag* report = nullptr;
    ReportTag* view() const { return report->tree.hRV; }
};
