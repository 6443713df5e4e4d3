// A balance sheet whose sides differ shows that the company file is damaged, and says so.
#include <gtest/gtest.h>

#include "app/enginebinding.h"
#include "app/mainwindow.h"
#include "engine/manager/rptmgr.h"
#include "host/windows/dialogs.h"
#include "tests/support/company.h"

namespace {

TEST(BalanceCheck, FindsAOneSidedLine) {
    constexpr StandardReportType kBalanceSheet{5};
    OpenMainWindow();
    StartEngine();
    const Today today("2024-03-15");
    Company company;
    company.Invoice("Abel", "2024-01-10", {{"Sales", 1000}});
    const MessageCollector boxes;
    const HWND window =
        CreateStdReport(kBalanceSheet, nullptr, nullptr, {StdRptFlag::Hidden, StdRptFlag::NoToolbars},
                        nullptr, 0, false, false);
    ReportDefTag* report = WindowData<ReportDefTag>(window);
    ASSERT_TRUE(report);
    EXPECT_FALSE(IsBalanceSheetOutOfBalance(report));

    DBMgr::Statement damage("UPDATE line SET amount = amount + 1 WHERE amount = 100000");
    damage.Step();
    ASSERT_TRUE(RptReGen(report));
    EXPECT_TRUE(IsBalanceSheetOutOfBalance(report));
    GlueDisposeWindow(window);
    StopEngine();
}

}  // namespace
