// What the tests of commented reports share: a user who answers, and a report as its reader gets it.
#pragma once
#include <gmock/gmock.h>

#include <fstream>
#include <regex>

#include "engine/manager/creation.h"
#include "host/forms/form.h"
#include "host/foundation/settings.h"
#include "host/output/outputfile.h"
#include "host/shell/companyfile.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"
#include "host/windows/messagedriver.h"
#include "host/windows/messages.h"
#include "output/reportexport.h"
#include "storage/snapshots/rptsnapshot.h"
#include "tests/support/company.h"
#include "tests/support/files.h"
#include "tests/support/shownreport.h"

inline ReportSnapshotMgr& Manager() { return *ReportSnapshotMgr::GetInstance(); }

inline void Sql(const char* text) { ASSERT_GE(DBMgr::Statement(text).Run(), 0) << text; }

// Types these names, one each time he is asked, and says `yes` to every question.
class User {
public:
    explicit User(std::vector<TString> names = {}, bool yes = true) : names_(std::move(names)) {
        SetMessageDriver([yes](const TString&, int) { return int(yes ? YNC_Tag::Yes : YNC_Tag::No); });
        SetFormDriver([this](FormWinTag* form) {
            if (next_ == names_.size()) return;
            FormUserEnters(FormWinGetFormMgr(form), 54, names_[next_++]);
            FormUserClicks(FormWinGetFormMgr(form), 51);
        });
    }
    ~User() {
        SetMessageDriver({});
        SetFormDriver({});
    }
    std::string Heard() const {
        std::string all;
        for (const ShownMessage& message : heard_.Messages()) all += message.text.c_str() + std::string("\n");
        return all;
    }

private:
    std::vector<TString> names_;
    std::size_t next_ = 0;
    MessageCollector heard_;
};

// Freezes and stores it, and closes its window.
inline int Store(ReportDefTag* live, const TString& name) {
    const OwnedReport frozen(CreateSnapshot(live));
    if (frozen) SaveAsNewSnapshot(frozen.get(), name);
    return frozen ? frozen->snapshotID : 0;
}

inline std::string Csv(ReportDefTag* report) {
    const TString file = GetUserFolder(UserFolder::Data) + "frozen.csv";
    OutputFile::SetNext(file);
    if (!report || ExportReportToCSV(report->tree.hRV) != S_OK) return "not written";
    return Contents(file);
}

inline TString Comment(ReportDefTag* report, int row, const TString& text) {
    TString byline;
    report->pFootnotes->OnCommentSave(-1, text, row, 1, false, byline);
    return byline;
}

struct January : testing::Test {
    static void SetUpTestSuite() { StartEngineOnce(); }
    January() {
        company.Journal("2023-12-31", {{"Checking", 500}, {"Opening Balance Equity", -500}});
        company.Invoice("Abel", "2024-01-10", {{"Services", 1000}});
        company.Invoice("Berg", "2024-01-20", {{"Services", 250.50}});
        company.Bill("Cole", "2024-01-15", {{"Rent", 400}});
        deposit = company.Payment("Abel", "2024-01-31", 1250.50);
    }
    static ShownReport Live(StandardReportType type = rpt::kProfitAndLoss) {
        return ShownReport(type, "2024-01-01", "2024-01-31");
    }
    Company company;
    std::uint32_t deposit = 0;
};
