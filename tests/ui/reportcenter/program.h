// The whole program with its menus, and a small company, for the tests of the report center.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/enginebinding.h"
#include "app/mainwindow.h"
#include "engine/manager/creation.h"
#include "engine/view/reporttext.h"
#include "engine/view/repview.h"
#include "host/shell/command.h"
#include "host/shell/menutable.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "storage/memorized/rptmem.h"
#include "tests/support/company.h"

using Texts = std::vector<std::string>;

struct StartedProgram {
    StartedProgram() {
        static bool started = false;
        if (std::exchange(started, true)) return;
        AddMainWindowCommands();
        BindEngine();
        StartEngine();
        OpenMainWindow();
        FillMenus();
    }
};

// Today is 15 April 2024.
class InProgram : StartedProgram, public testing::Test {
protected:
    InProgram() {
        company.Invoice("Abel", "2024-02-10", {{"Sales", 100_usd}});
        company.Invoice("Abel", "2024-03-05", {{"Sales", 7_usd}});
        company.Invoice("Baker", "2024-04-02", {{"Sales", 50_usd}});
    }
    ~InProgram() override {
        while (const HWND window = WMFrontChildWindow()) GlueDisposeWindow(window);
        ProcessPendingMessages();
    }

    static std::int32_t Run(const TString& command) {
        const std::int32_t result = ExecuteCommand(CCommandAndArgs(command));
        ProcessPendingMessages();
        return result;
    }
    static void CloseFront() {
        SendMessage(WMFrontWindow(), WM_SYSCOMMAND, SC_CLOSE);
        ProcessPendingMessages();
    }
    static int WindowCount() {
        int count = 0;
        for (HWND window = WMFrontChildWindow(); window; window = WMNextWindow(window)) ++count;
        return count;
    }
    static ReportDefTag* FrontReport() { return WindowData<ReportDefTag>(WMFrontWindow()); }

    // Of the report in front: the first amount of its last row.
    static std::string BottomLine() {
        if (!FrontReport()) return "no report";
        ReportTag* view = FrontReport()->tree.hRV;
        return RptCellText(view, int(view->displayRows.size()) - 1, int(view->tree->rowTitleColumns)).c_str();
    }

    // Profit & Loss of February.
    static CMemRpt Memorize(const char* name) {
        Run("wzw:pandl_standard?From=2024/2/1&To=2024/2/29");
        ReportDefTag* report = FrontReport();
        report->format.title = name;
        EXPECT_TRUE(AddHReportToGroup(report, nullptr, true));
        const CMemRpt memorized(report->memRptRecNum);
        RptDestroy(report);
        return memorized;
    }

    // Cora may see customers and nothing else.
    static void AddCora() {
        for (const char* sql :
             {"INSERT INTO role VALUES (7, 'Sales')", "INSERT INTO role_right VALUES (7, 1, 3)",
              "INSERT INTO app_user (id, name, role_id) VALUES (7, 'Cora', 7)"})
            ASSERT_EQ(DBMgr::Statement(sql).Run(), 1);
    }
    static void OpenAs(const char* user, OpenMode mode = OpenMode::Silent) {
        const TString path = GetWZCurDataFSSpec();
        ASSERT_TRUE(CompanyFile::Close(mode));
        ASSERT_TRUE(CompanyFile::Open(path, user, false, mode));
        ProcessPendingMessages();
    }

    Texts Said() const {
        Texts texts;
        for (const ShownMessage& message : messages.Messages()) texts.emplace_back(message.text);
        return texts;
    }

    Today today{"2024-04-15"};
    Company company;
    MessageCollector messages;
};
