// A report as its reader sees it, for tests:
//
//     ShownReport report(rpt::kProfitAndLoss, "2024-01-01", "2024-01-31");
//     EXPECT_EQ(report.Text(), "Income\n  Sales | 1,000.00\n...");
#pragma once
#include "engine/manager/creation.h"
#include "engine/view/repview.h"

void StartEngineOnce();  // ShownReport does it by itself

class ShownReport {
public:
    // Without dates: those that the type has. `change` may alter the definition before anything is computed
    // anew.
    enum Look { kHidden, kWithBars };
    explicit ShownReport(StandardReportType type, const char* from = "", const char* to = "",
                         Look look = kHidden);
    explicit ShownReport(ReportDefTag* shown) : report(shown) {}  // one that has its window already
    ~ShownReport();
    ShownReport(const ShownReport&) = delete;
    ShownReport& operator=(const ShownReport&) = delete;

    // One line for each row: indent, title, and the cells behind " | ".
    std::string Text() const;
    std::string Titles() const;  // of the columns
    std::string Cell(const char* rowTitle, int column = 0) const;

    // Computes it anew after `change`.
    void Change(const std::function<void(ReportDefTag&)>& change);

    ReportDefTag* report = nullptr;
    ReportTag* view() const { return report->tree.hRV; }
};
