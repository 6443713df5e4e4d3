// Windows whose content belongs to plug-ins that this program does not have: the tests bring their own.
#include <fstream>

#include "host/foundation/settings.h"
#include "host/shell/reporttypes.h"
#include "host/shell/savedactions.h"
#include "host/windows/qtbridge.h"
#include "tests/ui/reportcenter/program.h"
#include "ui/reportcenter/batchcommands.h"
#include "ui/reportcenter/browserwindow.h"
#include "ui/reportcenter/launchers.h"
#include "ui/reportcenter/pluginbridge.h"
#include "ui/reportcenter/reportcenterform.h"
#include "ui/reportcenter/services.h"

namespace {

using plugin::kBridge;
using testing::ElementsAre;
using testing::HasSubstr;

struct Launch {
    const char* command;
    const char* entry;
    const char* title;
    const char* library = kBridge;
};
constexpr Launch kLaunches[] = {
    {"moneybar", "LaunchMoneyBarForm", "Income Tracker"},
    {"expense_tracker", "LaunchExpenseTrackerForm", "Bill Tracker"},
    {"lead_center", "LaunchLeadCenter", "Lead Center"},
    {"wz_calendar", "LaunchWZCalendar", "Calendar"},
    {"todo_center", "LaunchToDoCenter", "To Do List"},
    {"merge_vendors", "LaunchMergeVendorsForm", "Merge Vendors"},
    {"launch_pad", "LaunchAppLaunchPadLandingPageUI", "Manage Apps and Services", plugin::kLaunchPad},
    {"receive_payment", "LaunchReceivePaymentWindow", "Halcyra Payments"},
    {"native_shell", "NativeShellPlaygroundLaunch", "Halcyra"},
};

class FeatureWindows : public InProgram {
protected:
    FeatureWindows() { EXPECT_TRUE(DBPreferences::SetCompanyDBPreference("PAAF.MERCHANTORDERID", "1")); }
    ~FeatureWindows() override { plugins = before; }

    // The content notes the messages that it gets about editing, and can only copy.
    void AddWindow(const char* entry, const char* library = kBridge) {
        plugins.Add<PluginWindowProc>(library, entry, [this, entry](HWND room, int, int, int, int) {
            calls.push_back(entry + WPFContainerFormShared::DataFor(room).substr(0, 1));
            HandleMessages(room,
                           [this](HWND, WindowsMessageTag message, std::uint64_t wParam, std::int64_t kind) {
                               if (message == 133 || (message >= WM_CUT && message <= WM_PASTE))
                                   calls.emplace_back(Util::FormatText("%d %d %d", message, wParam, kind));
                               return std::int64_t(message == WM_COPY);
                           });
            return 1;
        });
    }
    void AddAllWindows() {
        for (const Launch& launch : kLaunches) AddWindow(launch.entry, launch.library);
    }
    template <class... Arguments>
    void AddCall(const char* entry) {
        plugins.Add<void(Arguments...)>(kBridge, entry, [this, entry](Arguments... arguments) {
            TString call = entry;
            ((call += Util::FormatText(std::is_integral_v<Arguments> ? " %d" : " %s", arguments)), ...);
            calls.emplace_back(call);
        });
    }
    Texts CallsOf(const char* command) {
        calls.clear();
        Run(command);
        return calls;
    }

    PluginRegistry& plugins = PluginRegistry::Instance();
    PluginRegistry before = plugins;
    Texts calls;
};

TEST_F(FeatureWindows, SayThatTheyAreMissingAndLeaveNothing) {
    for (const Launch& launch : kLaunches) EXPECT_LT(Run(launch.command), 0) << launch.command;
    for (const char* command : {"lending_offer", "vat_selection", "native_shell?isWPFModal=1"})
        EXPECT_LT(Run(command), 0) << command;
    EXPECT_THAT(Said(), testing::Each(HasSubstr("is not part of this program")));
    EXPECT_EQ(Said().size(), std::size(kLaunches) + 3);
    EXPECT_EQ(WindowCount(), 0);
}

TEST_F(FeatureWindows, OpenOnceAndSomeComeBackWithTheDesktop) {
    AddAllWindows();
    OpenAs("", OpenMode::User);
    for (int round = 0; round < 2; ++round) {
        for (const Launch& launch : kLaunches) {
            EXPECT_EQ(Run(launch.command), 0);
            EXPECT_EQ(WMGetTitle(WMFrontWindow()), launch.title);
        }
    }
    EXPECT_EQ(WindowCount(), int(std::size(kLaunches)));
    calls.clear();
    OpenAs("", OpenMode::User);
    EXPECT_THAT(calls, ElementsAre("LaunchMoneyBarForm", "LaunchExpenseTrackerForm", "LaunchLeadCenter"));
}

TEST_F(FeatureWindows, TrackersTakeFiltersBeforeTheyOpenAndApplyThemAfterwards) {
    AddAllWindows();
    for (const char* entry : {"SetDefaultFilterValue", "SetDurationFilter"}) AddCall<int>(entry);
    for (const char* entry : {"ApplyFilterOnMoneyBar", "ApplyDateFilterOnMoneyBar"}) AddCall<>(entry);
    plugins.Add<void(int)>(kBridge, "SetBatchEmailFlag", [](int) { throw std::runtime_error("no mail"); });
    EXPECT_THAT(CallsOf("moneybar?filterValue=abc&durationValue=3&batchemail=1"),
                ElementsAre("SetDefaultFilterValue 0", "SetDurationFilter 3", "LaunchMoneyBarForm"));
    EXPECT_THAT(CallsOf("moneybar?durationValue=3"), ElementsAre());
    EXPECT_THAT(CallsOf("moneybar?filterValue=2&durationValue=4"),
                ElementsAre("SetDefaultFilterValue 2", "SetDurationFilter 4", "ApplyDateFilterOnMoneyBar",
                            "ApplyFilterOnMoneyBar"));
}

TEST_F(FeatureWindows, HandTheirArgumentsToThePlugin) {
    using Text = const TString&;
    AddAllWindows();
    AddCall<Text, Text, Text>("SetWzwCmdParam");
    AddCall<int, int, int, int, Text, int, Text, Text, int, int, int, int, int, Text>(
        "SetNativeShellOptions");
    EXPECT_THAT(CallsOf("todo_center"), ElementsAre("SetWzwCmdParam 4 -1 -1", "LaunchToDoCenter"));
    EXPECT_THAT(CallsOf("todo_center?todo_id=9"), ElementsAre("SetWzwCmdParam 4 -1 9", "LaunchToDoCenter"));

    plugins.Add<PluginWindowProc>(kBridge, "NativeShellPlaygroundLaunchModal", [](auto...) { return 1; });
    EXPECT_THAT(CallsOf("native_shell?isWPFModal=1&url=u&title=T&configKey=k&positionTop=5&experimentName=e"),
                ElementsAre("SetNativeShellOptions 1 0 0 0 u 0 T k 940 450 -1 5 1 e"));
    EXPECT_EQ(WindowCount(), 1);
    Run("receive_payment?ipdprioritycode=mail");
    EXPECT_EQ(Payment_AccessPoint, "mail");
    EXPECT_EQ(Said(), Texts());
}

TEST_F(FeatureWindows, KeepToRightsAndPreferences) {
    AddAllWindows();
    const auto shown = [] {
        return std::array{
            ReportCenterBatchCommand().ShouldIBeDisplayed(), WZCalendarBatchCommand().ShouldIBeDisplayed(),
            WPFLeadCenterBatchCommand().ShouldIBeDisplayed(), WZMoneyBarBatchCommand().ShouldIBeDisplayed(),
            WZBillTrackerBatchCommand().ShouldIBeDisplayed()};
    };
    EXPECT_THAT(shown(), testing::Each(true));
    company.Prefer({{"UseMultiCurrency", "1"}});
    EXPECT_THAT(shown(), ElementsAre(true, true, true, false, false));
    Run("merge_vendors");

    SetSetting("Information", "IsBillTrackerEnabled", "false");
    Run("expense_tracker");
    SetSetting("Information", "IsBillTrackerEnabled", "true");
    ASSERT_TRUE(DBPreferences::SetCompanyDBPreference("PAAF.MERCHANTORDERID", ""));
    Run("receive_payment");

    AddCora();
    OpenAs("Cora");
    Run("merge_vendors");
    Run("expense_tracker");
    EXPECT_THAT(Said(), ElementsAre(HasSubstr("multiple currencies"), HasSubstr("no payment account"),
                                    HasSubstr("Only the administrator"), HasSubstr("You may not")));
    Run("moneybar");
    EXPECT_THAT(calls, ElementsAre("LaunchMoneyBarForm"));
}

TEST_F(FeatureWindows, PassEditingAndTheTourOnByTheirKind) {
    AddAllWindows();
    const auto edit = [this](const char* command) {
        Run(command);
        calls.clear();
        MenuStateRequest request{WMFrontWindow(), nullptr, MenuGetEditOffset()};
        SendMessage(WMFrontWindow(), kMsgMenuState, 0, RecordParam(&request));
        for (const int item : {127, 129}) DispatchMenuCommand({}, item, 0);
        return calls;
    };
    EXPECT_THAT(edit("lead_center"), ElementsAre("769 1 0", "768 1 0", "770 1 0", "770 0 3", "133 6 3"));
    EXPECT_THAT(edit("launch_pad"), ElementsAre());

    AddCall<int, int>("GetRectForExpenseTrackerWorkFlowView");
    ReportCenterForm* tracker =
        NewFeatureForm({kBridge, "", 1, ReportCenterFormKind::IncomeTracker, 9, 9, 0}, "T");
    EXPECT_TRUE(tracker->OnFtuAvailable());
    tracker->OnGetFtuRect(3, 4);
    EXPECT_THAT(calls, ElementsAre("GetRectForExpenseTrackerWorkFlowView 3 4"));
}

TEST_F(FeatureWindows, HelpMeChooseLeadsToTheChosenReport) {
    for (const auto& [link, type] : {std::pair{2706, rpt::kCustomSummary}, {2711, rpt::kCustomDetail}}) {
        SetFormDriver([id = short(link)](FormWinTag* form) { FormUserClicks(FormWinGetFormMgr(form), id); });
        Run("help_me_choose");
        SetFormDriver({});
        ASSERT_TRUE(FrontReport());
        EXPECT_EQ(FrontReport()->stdReportType, type);
    }
}

TEST_F(FeatureWindows, GetFactsThatFitTheirBuffers) {
    company.Prefer({{"Company.Industry", "Retail"}});
    char small[] = "xxxxxxx";
    EXPECT_TRUE(GetUserIndustryPreference(small, 6));
    EXPECT_EQ(std::string(small, 7), std::string("Retai\0x", 7));
    EXPECT_TRUE(GetCurrentWZVersion(small, 3));
    EXPECT_EQ(std::string(small).size(), 2u);

    SetSetting("Vorsile_Config", "WebserviceUrl", "a?b&c");
    std::string text(GetVorsileConfig(nullptr, 0), 'x');
    GetVorsileConfig(text.data(), unsigned(text.size() - 1));
    EXPECT_EQ(text.front(), 'x');
    GetVorsileConfig(text.data(), unsigned(text.size()));
    EXPECT_THAT(text.c_str(),
                testing::AllOf(HasSubstr("<PageSize>500</PageSize><ReadOn>"), HasSubstr(">a?b&amp;c<"),
                               testing::EndsWith("</VorsileConfig>")));

    // A service file beside the program wins where it has a value. Tests run side by side, and all see that
    // file: no other test may read or write it.
    const std::filesystem::path components = Util::ToPath(GetStartupDir()) / "Components";
    std::filesystem::create_directories(components / "ReportCenter");
    std::ofstream(components / "ReportCenter/VorsileConfig.dat")
        << "[Vorsile_Config]\r\nPageSize=100\r\nReadOn=\r\n";
    text.assign(1000, '\0');
    GetVorsileConfig(text.data(), unsigned(text.size()));
    std::filesystem::remove_all(components);
    EXPECT_THAT(text, HasSubstr("<PageSize>100</PageSize><ReadOn>1</ReadOn>"));
}

class BrowserWindows : public FeatureWindows {
protected:
    BrowserWindows() {
        AddWindow("LaunchBrowserMDI");
        AddCall<std::string>("DisposeUserControl");
        plugins.Add<bool(std::string)>(kBridge, "OnPreClose", [](std::string) { return true; });
        plugins.Add<std::string(std::string, std::string)>(kBridge, "EvaluateJavaScript",
                                                           [this](auto...) { return pageSays; });
    }
    static HRESULT Launch(const std::string& more, const std::string& url = "u") {
        return LaunchBrowserAsMDI(R"({"BrowserInstanceId":"b1","WindowTitle":"T","PluginId":"SASPlugin",)"
                                  R"("MinWidth":150,"MinHeight":"100","Url":")" +
                                  url + "\"" + more + "}");
    }
    std::string pageSays;
};

TEST_F(BrowserWindows, NameTheFirstValueThatIsMissing) {
    const std::string id = R"({"BrowserInstanceId":"b")", title = id + R"(,"WindowTitle":"T")",
                      named = title + R"(,"PluginId":"p")";
    const std::pair<std::string, HRESULT> cases[] = {
        {"{no json", E_FAIL},
        {"{}", kBrowserInstanceIdMissing},
        {id + "}", kBrowserTitleMissing},
        {title + "}", kBrowserPluginIdMissing},
        {named + R"(,"MinWidth":"1.5"})", kBrowserMinWidthMissing},
        {named + R"(,"MinWidth":1})", kBrowserMinHeightMissing},
        {named + R"(,"MinWidth":1,"MinHeight":1,"Url":""})", kBrowserUrlMissing},
    };
    for (const auto& [parameters, result] : cases)
        EXPECT_EQ(LaunchBrowserAsMDI(parameters), result) << parameters;
    plugins = before;
    EXPECT_EQ(Launch(""), E_FAIL);
    ProcessPendingMessages();
    EXPECT_EQ(WindowCount(), 0);
}

TEST_F(BrowserWindows, GoWhereTheyAsk) {
    const RECT client = GetMainScreenRect();
    const std::pair<const char*, std::array<int, 4>> cases[] = {
        {R"(,"XOffset":30,"YOffset":"40","Width":300,"Height":200)", {30, 40, 300, 200}},
        {R"(,"XOffset":30,"YOffset":40,"Width":50000,"Height":200)", {30, 40, client.right, client.bottom}},
        {R"(,"Center":"y","Width":200,"Height":100)",
         {(client.right - 400) / 2, (client.bottom - 200) / 2, 400, 200}},
        {R"(,"Center":"y","Width":200,"Height":100,"BrowserSize":"fullClient")",
         {0, 0, client.right, client.bottom}},
    };
    for (const auto& [parameters, place] : cases) {
        ASSERT_EQ(Launch(parameters), S_OK);
        const RECT at = GetWindowRectInFrame(WMFrontWindow());
        EXPECT_EQ((std::array<int, 4>{at.left, at.top, at.right - at.left, at.bottom - at.top}), place)
            << parameters;
    }
    EXPECT_EQ(calls.front(), "LaunchBrowserMDI{");
}

TEST_F(BrowserWindows, AreFoundAgainOnlyWhenThatIsWanted) {
    const std::pair<const char*, int> steps[] = {
        {R"(,"UniqueUrlSupported":"1")", 1},
        {R"(,"UniqueUrlSupported":"1")", 1},
        {R"(,"BringMDIWindowToTop":true)", 1},
        {R"(,"UniqueUrlSupported":true)", 2},
    };
    for (const auto& [parameters, windows] : steps) {
        EXPECT_EQ(Launch(parameters), S_OK);
        EXPECT_EQ(WindowCount(), windows) << parameters;
    }
    CloseFront();
    CloseFront();
    EXPECT_EQ(Launch(R"(,"UniqueUrlSupported":"1","BringMDIWindowToTop":true)"), S_OK);
    EXPECT_EQ(WindowCount(), 1);

    ASSERT_TRUE(AddFrontWindowToIconBar());
    RunIconBarEntry(ReadIconBar().at(0).id);
    EXPECT_THAT(Said(), ElementsAre("This feature is not part of this program."));
}

TEST_F(BrowserWindows, StayWhileThePageHasUnsavedChanges) {
    ASSERT_EQ(Launch(""), S_OK);
    calls.clear();
    pageSays = R"({"CanClose":false,"Message":""})";
    CloseFront();
    EXPECT_THAT(Said(), ElementsAre(HasSubstr("You've unsaved changes")));
    EXPECT_EQ(WindowCount(), 1);
    pageSays = "no json";
    CloseFront();
    EXPECT_THAT(calls, ElementsAre("DisposeUserControl b1"));
    EXPECT_EQ(WindowCount(), 0);
}

}  // namespace
