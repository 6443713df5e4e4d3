// What a company file has the program run by itself: the windows that come back with it, and its icon bar.
// The file may be from somebody else.
#include <fstream>

#include "app/commandcheck.h"
#include "engine/manager/reportcommands.h"
#include "host/shell/internal/batchhandlers.h"
#include "host/shell/savedactions.h"
#include "tests/support/files.h"
#include "tests/ui/reportcenter/program.h"

namespace {

namespace fs = std::filesystem;

// A row as anybody can write it who has the file.
void Store(const char* place, std::int32_t type, const TString& text) {
    WZCommandBatchCommand command(type);
    command.Init(text, 0, 0);
    DBMgr::Statement row(
        "INSERT INTO batch_command (user_id, place, position, type, data_version, data) "
        "SELECT min(id), ?, 1, ?, 1, ? FROM app_user");
    row.Bind(1, TString(place));
    row.Bind(2, std::int64_t(type));
    row.Bind(3, std::span<const std::byte>(batchhandlers::StoredForm(command)));
    ASSERT_EQ(row.Run(), 1);
}

class StoredCommands : public InProgram {
protected:
    const ScratchFolder scratch;
    const fs::path letter = scratch.path / "letter.txt";
};

}  // namespace

TEST_F(StoredCommands, OpenReportsAndCentersAndTouchNoFile) {
    std::ofstream(letter) << "Dear Abel";
    const std::int32_t memorized = Memorize("February").GetRecNum();
    CArguments traps;
    traps.PutLong("RecordNumber", memorized);
    traps.PutLong("ShareReport", 1);
    for (const char* name : {"File", "FileName", "url"}) traps.PutString(name, letter.string());
    traps.PutString("SheetName", "February");
    for (const WZCommand* command : WZCommands.All()) {
        if (dynamic_cast<const ReportOpeningCommand*>(command)) continue;
        for (const std::int32_t type : {43, 58, 93, 121, 123, 128, 130, 131})
            Store("desktop", type, CCommandAndArgs(command->Name(), traps).ToText());
    }
    RestoreDesktop();
    ProcessPendingMessages();
    EXPECT_TRUE(SystemIsOpen());
    EXPECT_EQ(Contents(letter.string()), "Dear Abel");
    EXPECT_EQ(std::distance(fs::directory_iterator(scratch.path), {}), 1);
    EXPECT_EQ(FrontReport(), nullptr);

    Store("iconbar", 43,
          "wzw:export_template?RecordNumber=" + std::to_string(memorized) + "&File=" + letter.string());
    RunIconBarEntry(ReadIconBar().back().id);
    EXPECT_EQ(Contents(letter.string()), "Dear Abel");
    EXPECT_THAT(Said().back(), testing::HasSubstr("so it is not run"));

    Store("iconbar", 43, "wzw:pandl_standard?From=2024/2/1&To=2024/2/29");
    RunIconBarEntry(ReadIconBar().back().id);
    EXPECT_EQ(BottomLine(), "100.00");
}

TEST_F(StoredCommands, OfTheProgramItselfAllRun) {
    for (const char* text :
         {"wzw:payme", "wzw:todo_center", "wzw:moneybar", "wzw:expense_tracker", "wzw:lead_center",
          "wzw:wz_calendar", "wzw:ReportNavigator?src=iconbar", "wzw:memorized_rpt?RecordNumber=0"})
        EXPECT_TRUE(OnlyOpensAWindow(TString(text))) << text;
    // A template of that name would be imported.
    EXPECT_FALSE(OnlyOpensAWindow(TString("wzw:stdreport_byid?ID=CR1")));
    EXPECT_EQ(ObjectionTo(TString("wzw:stdreport_byid?ID=CR1")), "");  // who asks for it gets it
    EXPECT_NE(ObjectionTo(TString("wzw:stdreport_byid?ID=R1")), "");
}
