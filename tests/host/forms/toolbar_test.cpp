#include "host/forms/toolbar.h"

#include <gtest/gtest.h>

#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"
#include "tests/support/company.h"

namespace {

using Util::TString;

std::string events;

std::int64_t Note(ToolbarTag* bar, FormEventType event, FormObjTag*, short id, std::int64_t, std::int64_t) {
    events += std::to_string(event) + ":" + std::to_string(id) + " ";
    if (event == kObjClicked && id == 6) ToolbarDestroy(bar);  // as a report does that is made anew
    return 0;
}

class Toolbars : public testing::Test {
protected:
    void SetUp() override {
        CreateMainFrame("Test");
        static const std::uint16_t windowClass =
            WZRegisterClass({}, [](HWND w, WindowsMessageTag m, std::uint64_t a, std::int64_t b,
                                   DefaultWindowProc others) { return others(w, m, a, b); });
        NewWindow wanted;
        wanted.windowClass = windowClass;
        window = GlueLowGetWindow(wanted);
        ShowWindow(window, ShowMode::Normal);
        events.clear();
    }
    void TearDown() override { GlueDisposeWindow(window); }
    HWND window;
};

TEST(FormResources, HaveNoMistakes) {
    for (const TString& mistake : CheckFormResources()) ADD_FAILURE() << mistake.c_str();
    EXPECT_EQ(PickListGetText(*PickListIDLoadResource(1507), 7), "Quarter");
    EXPECT_EQ(PickListLoadResource(1514)->items[3].id, 3);
    EXPECT_TRUE(PickListIDLoadResource(1)->items.empty());
}

TEST_F(Toolbars, StoreWhatTheUserEntersBeforeTheyTell) {
    std::int32_t range = 3, columns = 6;
    DateType32 from = Day("2024-03-01"), to = Day("2024-03-15");
    ToolbarTag* bar =
        Toolbar(window, 30, 30, 16000, Note, &range,
                {Field::Var(1, range, PickListIDLoadResource(1514)), Field::Var(2, from), Field::Var(3, to),
                 Field::Var(4, columns, PickListIDLoadResource(1507)), Field::Var(999, range)});
    ASSERT_NE(bar, nullptr);
    FormMgrTag* objects = ToolbarGetFormMgr(bar);
    EXPECT_EQ(events, "");
    EXPECT_TRUE(ToolbarRefresh(bar));
    EXPECT_TRUE(ToolbarRefresh(bar));
    EXPECT_EQ(std::exchange(events, ""), "0:0 51:0 ");
    EXPECT_EQ(FormObjGetText(ToolbarGetObjHandle(bar, 1)), "This Month");
    EXPECT_EQ(FormObjGetText(ToolbarGetObjHandle(bar, 2)), "03/01/2024");

    EXPECT_TRUE(FormUserEnters(objects, 1, "last quarter"));
    EXPECT_EQ(range, 10);
    EXPECT_TRUE(FormUserEnters(objects, 2, "2/29/24"));
    EXPECT_EQ(from, Day("2024-02-29"));
    EXPECT_FALSE(FormUserEnters(objects, 2, "2/30/24"));
    EXPECT_EQ(from, Day("2024-02-29"));
    EXPECT_FALSE(FormUserEnters(objects, 1, "no such range"));
    EXPECT_EQ(std::exchange(events, ""), "109:1 11:1 15:1 109:2 11:2 15:2 ");

    range = 4;
    ToolbarRefreshObj(bar, 1);
    EXPECT_EQ(FormObjGetChoice(ToolbarGetObjHandle(bar, 1)), 4);
    EXPECT_TRUE(ToolbarDoAccelerator(bar, 'D'));  // "&Dates"
    EXPECT_FALSE(ToolbarDoAccelerator(bar, 'X'));
    EXPECT_FALSE(ToolbarValidObjID(bar, 999));
}

// Mostly it lies where the former one lay, whose widgets go later.
TEST_F(Toolbars, StayWhenTheWidgetsOfAFormerOneGo) {
    for (int round = 0; round < 10; ++round) {
        ToolbarDestroy(Toolbar(window, 0, 30, 16201, Note, nullptr, {}));
        ToolbarTag* bar = Toolbar(window, 0, 30, 16201, Note, nullptr, {});
        ProcessPendingMessages();
        ASSERT_TRUE(GlueValidHandle(bar)) << round;
        ToolbarDestroy(bar);
    }
}

TEST_F(Toolbars, MayEndInTheirOwnEventsAndWithTheirWindow) {
    ToolbarTag* bar = Toolbar(window, 0, 30, 16201, Note, nullptr, {});
    FormMgrTag* objects = ToolbarGetFormMgr(bar);
    ToolbarSetObjTitle(bar, 2, "Show He&ader");
    EXPECT_EQ(FormMgrGetObjTitle(objects, 2), "Show He&ader");
    ToolbarDisableObj(bar, 1);
    EXPECT_FALSE(FormUserClicks(objects, 1));
    EXPECT_TRUE(FormUserClicks(objects, 6));  // destroys the bar
    EXPECT_FALSE(GlueValidHandle(bar));
    EXPECT_FALSE(ToolbarRefresh(bar));
    ToolbarSetObjTitle(bar, 2, "gone");
    ProcessPendingMessages();

    bar = Toolbar(window, -1, 30, 16201, Note, nullptr, {});
    EXPECT_GT(ToolbarGetWidth(bar), 100);
    GlueDisposeWindow(window);
    EXPECT_FALSE(ToolbarRefresh(bar));
    ProcessPendingMessages();
    EXPECT_FALSE(GlueValidHandle(bar));
    EXPECT_EQ(Toolbar(window, 0, 30, 16201, Note, nullptr, {}), nullptr);
}

}  // namespace
