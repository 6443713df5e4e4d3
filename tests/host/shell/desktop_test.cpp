// The saved desktop and the icon bar.
#include <gtest/gtest.h>

#include "host/shell/application.h"
#include "host/shell/command.h"
#include "host/shell/companyfile.h"
#include "host/shell/savedactions.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"
#include "tests/support/company.h"
#include "tests/support/files.h"

namespace {

constexpr const char* kOpen = "wzw:test_open_window?say=hello";
int opened = 0;

std::int64_t HandleMessage(HWND window, WindowsMessageTag message, std::uint64_t wParam, std::int64_t lParam,
                           DefaultWindowProc others) {
    WZCommandBatchCommand command(kOpen, 0, 0);
    if (message == kMsgSaveRestoreInfo) {
        SaveWindowRestoreInfo(window, command.Type(), &command);
        return 0;
    }
    if (message == kMsgSavedReportCommand) return RecordParam<BatchCommand>(command.NewAndCopy().release());
    return others(window, message, wParam, lParam);
}

std::int32_t OpenWindow(const CArguments& arguments, const WZCommandMap*) {
    static const std::uint16_t windowClass = WZRegisterClass({}, HandleMessage);
    NewWindow wanted;
    wanted.windowClass = windowClass;
    const HWND window = GlueLowGetWindow(wanted);
    ShowWindowInitialState(window);
    opened += arguments.GetString("say") == "hello";
    return 0;
}

TEST(Desktop, HasATemporaryFolderAlsoAfterTheSystemHasClearedIt) {
    std::filesystem::remove_all(Util::ToPath(WZDir_GetTempPath()));  // as many do after some days
    EXPECT_TRUE(std::filesystem::is_directory(Util::ToPath(WZDir_GetTempPath())));
}

TEST(Desktop, ComesBackWithItsWindowsInPlace) {
    CreateMainFrame("Test");
    WZCommands.Add(new WZGenericCommand(HINSTANCE::MainWindow, "test_open_window", OpenWindow));
    SetStoredCommandRule(
        [](const CCommandAndArgs& command) { return command.Command() == "test_open_window"; });
    Company();
    const Util::TString file = GetWZCurDataFSSpec();
    ASSERT_TRUE(CompanyFile::Open(file, {}, false, OpenMode::User).Succeeded());
    ExecuteCommand(CCommandAndArgs(kOpen));
    const RECT place{40, 50, 340, 250};
    GlueSetWindowSizePos(WMFrontWindow(), place);
    ASSERT_TRUE(CompanyFile::Close(OpenMode::User));
    EXPECT_FALSE(WMFrontChildWindow());

    ASSERT_TRUE(CompanyFile::Open(file, {}, false, OpenMode::User).Succeeded());
    EXPECT_EQ(opened, 2);
    EXPECT_EQ(GetWindowRectInFrame(WMFrontWindow()), place);
    EXPECT_FALSE(InRestoreDesktop());

    {
        const FullDisk full;
        const MessageCollector messages;
        SaveDesktop();
        ASSERT_EQ(messages.Messages().size(), 1u);
        EXPECT_NE(messages.Messages()[0].text.Find("cannot be written"), Util::npos);
    }

    const RECT area = GetMainScreenRect();  // of a smaller main window than the last time
    GlueSetWindowSizePos(WMFrontWindow(), {300, 200, 300 + area.right, 200 + area.bottom});
    ASSERT_TRUE(CompanyFile::Close(OpenMode::User));
    ASSERT_TRUE(CompanyFile::Open(file, {}, false, OpenMode::User).Succeeded());
    const RECT fitted = GetWindowRectInFrame(WMFrontWindow());
    EXPECT_TRUE(fitted.left > 0 && fitted.top > 0 && fitted.right < area.right &&
                fitted.bottom < area.bottom);
    opened = 2;

    EXPECT_TRUE(AddFrontWindowToIconBar());
    ASSERT_EQ(ReadIconBar().size(), 1u);
    EXPECT_EQ(ReadIconBar()[0].name, "test_open_window");
    RunIconBarEntry(ReadIconBar()[0].id);
    EXPECT_EQ(opened, 3);
    RemoveIconBarEntry(ReadIconBar()[0].id);
    EXPECT_TRUE(ReadIconBar().empty());
}

}  // namespace
