// The export harness, run by its commands.
#include <gmock/gmock.h>

#include <fstream>
#include <sstream>

#include "engine/manager/creation.h"
#include "engine/manager/windowcommands.h"
#include "host/business/budgets.h"
#include "host/shell/command.h"
#include "host/shell/companyfile.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"
#include "storage/snapshots/rptsnapshot.h"
#include "tests/support/company.h"
#include "tests/support/files.h"
#include "tests/support/shownreport.h"
#include "testsupport/exportreporttest.h"

namespace {

using testing::HasSubstr;
using testing::UnorderedElementsAre;

class Harness : public testing::Test {
protected:
    static void SetUpTestSuite() { StartEngineOnce(); }  // before the company is made: it brings tables
    Harness() {
        company.Invoice("Abel", "2023-05-10", {{"Sales", 70}});
        company.Invoice("Abel", "2024-01-10", {{"Sales", 1200}});
        std::filesystem::create_directories(folder);
    }

    std::int32_t Run(const std::string& command) {
        const std::int32_t answer = ExecuteCommand(CCommandAndArgs(command));
        ProcessPendingMessages();
        return answer;
    }
    std::int32_t Run(const char* command, const std::string& lines) {
        std::ofstream(folder + "list.txt") << lines;
        return Run(command + ("?File=" + folder) + "list.txt");
    }
    std::string Read(const char* file) const { return Contents(folder + file); }
    std::vector<std::string> Written() const {
        std::vector<std::string> names;
        for (const auto& file : std::filesystem::directory_iterator(folder))
            if (file.path().extension() != ".txt") names.push_back(file.path().filename());
        return names;
    }
    std::string Said() const {
        std::string all;
        for (const ShownMessage& message : heard.Messages()) all += message.text.c_str() + std::string("\n");
        return all;
    }

    Company company;
    const std::string folder = CExternalFiles::GetDirectory(false).c_str();
    const MessageCollector heard;
};

TEST_F(Harness, TheRunThroughTheNumbersLogsEachReportWithATitle) {
    EXPECT_EQ(Run("wzw:ExportAllReports?Reports=0,12,24,28-29,287,484"), S_OK);
    EXPECT_THAT(Read("ReportLog.txt"),
                testing::MatchesRegex(
                    "Halcyra Report Export Starting on .*\n0:.Profit & Loss. Time: [0-9.]+ seconds\n"
                    "12:.A/R Aging Summary. Time: [^\n]*\n28:[^\n]*\n"
                    "29:.Income & Expense Graph. Unsupported: This report is a graph\n"
                    "287:[^\n]* no budgets in the file.\n484:[^\n]*out-of-range.\n"));
    EXPECT_THAT(Written(), UnorderedElementsAre("Profit & Loss.xml", "A_R Aging Summary.xml", "Journal.xml"));
    EXPECT_THAT(Read("Profit & Loss.xml"), testing::ContainsRegex("1,?270"));
    EXPECT_FALSE(WindowData<ReportDefTag>(WMFrontWindow()));
}

TEST_F(Harness, CountsTheReportsThatFailedButNotThoseThatTheProgramLacks) {
    ASSERT_GE(DBMgr::Statement("ALTER TABLE line RENAME COLUMN amount TO gone").Run(), 0);
    EXPECT_EQ(Run("wzw:ExportAllReports?Reports=0,104"), S_OK);
    EXPECT_THAT(Read("ReportLog.txt"), testing::AllOf(HasSubstr("0:[Profit & Loss] Problem: See WZWin.log"),
                                                      HasSubstr("104:[Payroll Summary] Unsupported")));
    EXPECT_EQ(ExportAllReports::TakeProblems(), 1);
    EXPECT_EQ(ExportAllReports::TakeProblems(), 0);
}

// It has neither sites nor a closing date.
TEST_F(Harness, WhatTheCompanyDoesNotUseIsNoFailure) {
    EXPECT_EQ(Run("wzw:ExportAllReports?Reports=254,399"), S_OK);
    EXPECT_EQ(ExportAllReports::TakeProblems(), 0);
    EXPECT_THAT(Read("ReportLog.txt"), testing::AllOf(HasSubstr("254:[Closing Date Exception Report] Unsup"),
                                                      HasSubstr("399:[Quantity on Hand by Site] Unsup")));
}

TEST_F(Harness, AReportIsClosedBeforeTheNextOneOpens) {
    struct Watcher : CNotify<CNotifyReportWindowCreated>, CNotify<CNotifyReportWindowClosing> {
        void Notify(const CNotifyReportWindowCreated*) override { events += "("; }
        void Notify(const CNotifyReportWindowClosing*) override { events += ")"; }
        std::string events;
    } watcher;
    EXPECT_EQ(Run("wzw:ExportAllReports?Reports=0-3,5-7"), S_OK);
    EXPECT_EQ(watcher.events, "()()()()()()()");
}

TEST_F(Harness, ABalanceSheetBudgetGivesItsOwnReport) {
    BudgetRow row{};
    row.accnt = company.Account("Checking").GetRecNum();
    row.months.fill(321_usd);
    ASSERT_TRUE(SaveBudget(EncodeBudgetHeaderRecNum(0, kBudgetBalanceSheet, 2024), {row}));
    EXPECT_EQ(Run("wzw:ExportAllReports?Reports=287"), S_OK);
    EXPECT_THAT(Read("Balance Sheet Budget Overview.xml"), HasSubstr("321"));
}

TEST_F(Harness, WrongListsAndOtherUsersAreRefused) {
    for (const char* list : {"5-1", "x", "1-", "0-99999999"})
        EXPECT_LT(Run(std::string("wzw:ExportAllReports?Reports=") + list), 0) << list;
    ASSERT_EQ(DBMgr::Statement("INSERT INTO app_user (name, is_admin) VALUES ('Bea', 0)").Run(), 1);
    ASSERT_TRUE(CompanyFile::Open(GetWZCurDataFSSpec(), "Bea", false, OpenMode::Silent));
    EXPECT_EQ(Run("wzw:ExportAllReports"), kCommandNotAllowed);
    EXPECT_EQ(Read("ReportLog.txt"), "");
}

TEST_F(Harness, AConfigurationRunKeepsTheFilesOfTheRunBefore) {
    const std::string lines =
        "5,pdf\r\n//" + std::string(120, 'x') + "\n0,excel,DATEFILTER,13,1/1/2024,12/31/2024";
    for (int run = 0; run < 2; ++run) EXPECT_EQ(Run("wzw:ExportReportsForTest", lines), S_OK);
    EXPECT_THAT(Said(), HasSubstr("2 out of 2 reports generated successfully."));
    EXPECT_THAT(Written(), UnorderedElementsAre("Balance Sheet.pdf", "Balance Sheet_1.pdf",
                                                "Profit & Loss.xlsx", "Profit & Loss_1.xlsx"));
    EXPECT_THAT(Read("ReportLog.txt"), HasSubstr("Report loading time for Balance Sheet : "));
}

TEST_F(Harness, BadLinesAreNamedAndTheRunGoesOn) {
    EXPECT_LT(Run("wzw:ExportReportsForTest",
                  "profit,pdf\n777,xml\n225,xml\n0,csv,datefilter,13,2/30/2020,1/1/2024\n"
                  "0,csv,datefilter,13,1/2/2024,1/31/2024\n0,display\n"),
              0);
    EXPECT_THAT(Said(), testing::AllOf(HasSubstr("Error in getting dates"), HasSubstr("3 out of 6")));
    for (const char* line : {"Line 1 does not begin with a report number: profit,pdf", "Line 2 ", "Line 3 "})
        EXPECT_THAT(Read("ReportLog.txt"), HasSubstr(line));
    EXPECT_THAT(Read("Profit & Loss.csv"), HasSubstr("1270.00"));
    EXPECT_THAT(Read("Profit & Loss_1.csv"), HasSubstr("1200.00"));
    EXPECT_TRUE(OwnedReport(WindowData<ReportDefTag>(WMFrontWindow())));

    EXPECT_LT(Run("wzw:ExportReportsForTest?File=" + folder + "none.txt"), 0);
    EXPECT_THAT(Said(), HasSubstr("Error in opening test config file"));
}

TEST_F(Harness, ACommentedCopyIsExportedBesideItsReportAndDeletedAgain) {
    EXPECT_EQ(Run("wzw:ExportReportSnapshotsForTest", "0,csv,DATEFILTER\n28,csv,DATEFILTER\n"), S_OK);
    EXPECT_THAT(Read("Profit & Loss_snapshot.csv"), HasSubstr("1270.00"));
    EXPECT_THAT(Read("Journal_snapshot.csv"), HasSubstr("1200.00"));
    EXPECT_EQ(Read("Journal_snapshot.csv"), Read("Journal.csv"));
    EXPECT_TRUE(ReportSnapshotMgr::GetInstance()->GetVisibleSnapshots().empty());
}

TEST_F(Harness, AUsersCommentedReportOfTheSameNameOutlivesTheRun) {
    const ShownReport live(rpt::kJournal);
    SaveAsNewSnapshot(OwnedReport(CreateSnapshot(live.report)).get(), "Journal_Snapshot");
    ASSERT_EQ(ReportSnapshotMgr::GetInstance()->GetVisibleSnapshots().size(), 1u);
    EXPECT_LT(Run("wzw:ExportReportSnapshotsForTest", "28,xml\n"), 0);
    EXPECT_EQ(ReportSnapshotMgr::GetInstance()->GetVisibleSnapshots().size(), 1u);
}

TEST_F(Harness, AFileThatCannotBeWrittenIsAFailure) {
    for (const char* ending : {"xml", "csv", "pdf"})
        std::filesystem::create_symlink("missing/file", folder + "Profit & Loss." + ending);
    for (const char* command : {"wzw:ExportReportsForTest", "wzw:ExportReportSnapshotsForTest"})
        EXPECT_LT(Run(command, "0,xml\n0,csv\n0,pdf\n"), 0);
    EXPECT_THAT(Said(), testing::ContainsRegex("0 out of 3.*0 out of 3"));
}

}  // namespace
