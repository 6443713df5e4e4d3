// Every window that the menus lead to, as a screen reader reads it: no name and no amount of the books
// reaches who may not see them, not even in a window that was open before he lost the right.
#include <QAccessible>
#include <regex>

#include "host/journal/otherprograms.h"
#include "host/journal/transwindow.h"
#include "host/shell/internal/menurows.h"
#include "host/windows/qtbridge.h"
#include "tests/support/otherprogram.h"
#include "tests/support/richcompany.h"
#include "tests/support/sampleuser.h"
#include "tests/ui/reportcenter/program.h"

namespace {

void Read(const QAccessibleInterface* object, std::string& text) {
    if (!object || !object->isValid()) return;
    for (const auto part : {QAccessible::Name, QAccessible::Value})
        text += object->text(part).toStdString() + "\n";
    for (int i = 0; i < object->childCount(); ++i) Read(object->child(i), text);
}

class EveryWindow : StartedProgram, public testing::Test {
protected:
    EveryWindow() {
        company.Sql("INSERT INTO role VALUES (70, 'Everything'), (71, 'Nothing')");
        company.Sql("INSERT INTO app_user (name, role_id) VALUES ('Seer', 70), ('Nobody', 71)");
        GiveRights();
        DBMgr::Statement read("SELECT name FROM name WHERE length(name) > 5");  // others stand in other words
        while (read.Step()) names.emplace_back(read.Text(0));
    }
    ~EveryWindow() override { CloseAll(); }

    static void GiveRights() {
        OtherProgram(GetWZCurDataFSSpec())
            .Run("INSERT INTO role_right SELECT 70, value, 3 FROM json_each('[0, 1, 2, 3, 6, 7, 9, 10]')");
        FollowOtherPrograms();
    }
    static void LogInAs(const char* user) {
        ASSERT_TRUE(CompanyFile::Open(GetWZCurDataFSSpec(), user, false, OpenMode::Silent));
    }
    static void CloseAll() {
        while (const HWND window = WMFrontChildWindow()) GlueDisposeWindow(window);
        ProcessPendingMessages();
    }

    // What an open window shows of the books; empty: nothing.
    std::string Shown() const {
        std::string text;
        for (HWND window = WMFrontChildWindow(); window; window = WMNextWindow(window)) {
            if (!IsWindowVisible(window)) continue;
            if (ShowsRows(window)) return "rows of a report, or a graph";
            Read(QAccessible::queryAccessibleInterface(WidgetOf(window)), text);
        }
        for (const std::string& name : names)
            if (text.find(name) != std::string::npos) return name;
        static const std::regex money("\\b[\\d,]*[1-9][\\d,]*\\.\\d\\d\\b");
        std::smatch amount;
        return std::regex_search(text, amount, money) ? amount.str() : "";
    }

    // What the menu items open, and what other windows lead to.
    void ForEachWindow(const std::function<void()>& look) {
        std::map<std::string, std::function<void()>> ways = {
            {"register",
             [&] { Run("register?account=" + std::to_string(company.Account("Checking").GetRecNum())); }},
            {"transaction", [] { EditTrans(1, 0); }}};
        for (const menurows::Row& row : menurows::All()) {
            const std::string command = row.command.c_str();
            const bool opens = row.path.Find("Reports") == 0 || row.path.Find("Lists") == 0;
            if (!opens || command.empty() || command[0] == '-' || command[0] == '@') continue;
            if (command[0] == '#')
                ways[command] = [&] { DispatchMenuCommand({}, row.number, 0); };
            else
                ways[command] = [=] { Run(command); };
        }
        for (const auto& [way, open] : ways) {
            SCOPED_TRACE(way);
            open();
            ProcessPendingMessages();
            look();
            CloseAll();
        }
    }
    static void Run(const std::string& command) { ExecuteCommand(CCommandAndArgs(command.c_str())); }

    RichCompany company;
    std::vector<std::string> names;
    const MessageCollector messages;
    const SampleUser user;
};

TEST_F(EveryWindow, ShowsNothingToWhoMaySeeNothing) {
    LogInAs("Nobody");
    ForEachWindow([&] { EXPECT_EQ(Shown(), ""); });
}

TEST_F(EveryWindow, ShowsNothingAnyMoreOnceTheRightsAreGone) {
    LogInAs("Seer");
    int shown = 0;
    ForEachWindow([&] {
        shown += !Shown().empty();
        OtherProgram(GetWZCurDataFSSpec()).Run("DELETE FROM role_right");
        FollowOtherPrograms();
        ProcessPendingMessages();
        EXPECT_EQ(Shown(), "");
        GiveRights();
    });
    EXPECT_GT(shown, 200);
}

}  // namespace
