// A report over the open test company, computed as for its window, and read as the user would:
//
//     ReportOf ledger(rpt::kGeneralLedger, "2024-02-01", "2024-02-29");
//     EXPECT_EQ(ledger.Row("Total Checking", {kColBalance}), "-500.00");
//
// Several columns are parted by blanks; "-" stands for an empty one.
#pragma once
#include "engine/manager/creation.h"
#include "engine/report/txcolumns.h"
#include "engine/view/repview.h"
#include "tests/support/company.h"

class ReportOf {
public:
    using Columns = std::vector<int>;  // of the transaction dictionary; none: all
    using Change = std::function<void(ReportDefTag&)>;

    // Throws when the report cannot be made. `change` may alter its settings first.
    ReportOf(StandardReportType type, const char* from, const char* to, const Change& change = {});

    std::string Row(const char* title, const Columns& columns = {});
    std::vector<std::string> Lines(const Columns& columns);  // the transaction lines
    // What the window does after the books have changed. True: all had to be read anew.
    bool Redraw();
    ReportDefTag* operator->() const { return report_.get(); }

private:
    std::string Texts(int displayRow, const Columns& columns);
    OwnedReport report_;
    std::unique_ptr<ReportTag> view_;
};

// A report with one more column than it comes with.
ReportOf::Change Showing(int position, std::optional<ReportBasisTag> basis = {});
int LastReportType();  // the highest number; those in between need not exist
