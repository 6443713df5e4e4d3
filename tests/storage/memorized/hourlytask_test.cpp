// The system's hourly task. A script stands in the place of systemctl: it notes its calls, and refuses one
// word.
#include <gmock/gmock.h>

#include <fstream>
#include <sstream>

#include "host/foundation/settings.h"
#include "storage/memorized/scheduledreports.h"
#include "tests/support/files.h"

namespace {

namespace fs = std::filesystem;
using Helper = ScheduledReportsHelper;
using testing::HasSubstr;

class HourlyTask : public testing::Test {
protected:
    HourlyTask() {
        fs::create_directories(folder);
        std::ofstream(program) << "";
        SetSetting("Schedule", "Program", program.c_str());
        setenv("PATH", folder.c_str(), 1);
    }
    ~HourlyTask() override {
        setenv("PATH", formerPath.c_str(), 1);
        SetSetting("Schedule", "Program", "");
        fs::remove_all(folder);
    }
    void SystemRefuses(const char* word) const {
        std::ofstream(folder / "systemctl") << "#!/bin/sh\nshift 2\necho \"$*\" >>\"$0.calls\"\n"
                                            << "test \"$1\" != " << word << "\n";
        fs::permissions(folder / "systemctl", fs::perms::owner_all);
    }
    std::string Read(const char* file) const {
        std::ostringstream text;
        text << std::ifstream(folder / file).rdbuf();
        return text.str();
    }

    const std::string formerPath = std::getenv("PATH");
    const fs::path folder = fs::path(std::getenv("XDG_CONFIG_HOME")) / "systemd";
    const fs::path program = folder / "100% reports";
};

TEST_F(HourlyTask, IsMadeOnceAndRemovedWhole) {
    SystemRefuses("nothing");
    EXPECT_TRUE(Helper::SetupScheduleReportTask() && Helper::SetupScheduleReportTask());
    EXPECT_EQ(Read("systemctl.calls"),
              "show-environment\ndaemon-reload\nenable --now WZScheduledReport.timer\n");
    EXPECT_THAT(Read("user/WZScheduledReport.timer"), HasSubstr("\nOnCalendar=hourly\n"));
    EXPECT_THAT(Read("user/WZScheduledReport.service"), HasSubstr("/100%% reports\" --run-schedules\n"));

    EXPECT_TRUE(Helper::DeleteScheduleReportTask());
    EXPECT_THAT(Read("systemctl.calls"), HasSubstr("disable --now WZScheduledReport.timer\n"));
    EXPECT_TRUE(fs::is_empty(folder / "user"));
}

TEST_F(HourlyTask, FollowsAProgramThatWasMoved) {
    SystemRefuses("nothing");
    ASSERT_TRUE(Helper::SetupScheduleReportTask());
    const fs::path moved = folder / "reports";
    fs::rename(program, moved);
    SetSetting("Schedule", "Program", moved.c_str());
    EXPECT_TRUE(Helper::SetupScheduleReportTask());
    EXPECT_THAT(Read("user/WZScheduledReport.service"), HasSubstr("/reports\" --run-schedules\n"));
}

TEST_F(HourlyTask, IsAnotherOneForNamedSettings) {
    SystemRefuses("nothing");
    ASSERT_TRUE(Helper::SetupScheduleReportTask());
    const fs::path settings = folder / "my.ini";
    UseSettingsFile(settings.c_str());
    SetSetting("Schedule", "Program", program.c_str());
    EXPECT_TRUE(Helper::SetupScheduleReportTask());
    std::string action;
    for (const auto& file : fs::directory_iterator(folder / "user")) action += Contents(file.path().string());
    EXPECT_THAT(action, HasSubstr("--run-schedules\n"));
    EXPECT_THAT(action, HasSubstr("--run-schedules --settings \"" + settings.string() + "\"\n"));
    UseSettingsFile({});
}

TEST_F(HourlyTask, LeavesNothingBehindWhenTheSystemRefusesAStep) {
    fs::create_directories(folder / "user");
    for (const char* step : {"show-environment", "daemon-reload", "enable"}) {
        SystemRefuses(step);
        EXPECT_FALSE(Helper::SetupScheduleReportTask()) << step;
        EXPECT_TRUE(fs::is_empty(folder / "user")) << step;
    }
}

}  // namespace
