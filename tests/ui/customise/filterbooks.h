// A few transactions to filter, and a user at the Filters page.
#pragma once
#include <gtest/gtest.h>

#include "engine/manager/creation.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "tests/support/company.h"
#include "tests/support/shownreport.h"
#include "ui/customise/filterbar.h"
#include "ui/customise/reportmodifierform.h"

// Five documents with five different numbers, all dated within the first quarter of 2024, so that
// FirstQuarter can show each. Acme's invoice 101 is paid in full by P1 and Delta's bill B1 by C1,
// while Baker's 102 stays open. The item has to exist before the invoices that name it.
struct FilterBooks : Company {
    FilterBooks() {
        Service("Consulting", 100, "Sales");
        Invoice("Acme Supplies", "2024-01-10", {{"Consulting", 1000}},
                {.number = "101", .memo = "Winter job"});
        Payment("Acme Supplies", "2024-02-05", 1000, {}, {.number = "P1"});
        // The due date is given so that a Due Date filter on 02/20/2024 finds this invoice and no
        // other.
        Invoice("Baker Ltd", "2024-02-20", {{"Consulting", 500}}, {.number = "102", .due = "2024-02-20"});
        // The id is kept because the payment below names the bill it settles.
        const auto bill = Bill("Delta", "2024-01-15", {{"Rent", 300}}, {.number = "B1"});
        PayBill("Delta", "2024-01-20", {{bill, 300}}, {.number = "C1"});
    }
};

struct FirstQuarter : ShownReport {
    explicit FirstQuarter(StandardReportType type)
        : ShownReport(type, "2024-01-01", "2024-03-31", kWithBars) {
        // Messages queued while the report opened are handled here, before a test reads its text
        // or its bar.
        ProcessPendingMessages();
    }
    CFilterListRibbonBarWnd& Bar() const { return *report->pFilterBar->barWindow; }
    FilterPairs Filters() const { return FilterListRibbonBarMgr::GetReportFilterSettings(report); }

    // The document numbers that the report shows, each once.
    std::string Numbers() const {
        std::string shown;
        const std::string text = Text();
        // The bars around a number keep "101" from matching inside a longer one. The result
        // follows the order of this list and not that of the report, and a number missing here is
        // never reported.
        for (const std::string number : {"101", "102", "B1", "C1", "P1"})
            if (text.find("| " + number + " |") != std::string::npos)
                shown += (shown.empty() ? "" : " ") + number;
        return shown;
    }
};

struct FiltersUser {
    enum Object : short {
        kOk = 51,
        kCancel = 52,
        kRevert = 59,
        kTabs = 10005,
        kChoose = 10400,
        kName = 10401,
        kCurrent = 10403,
        kRemove = 10404,
        kSearch = 10408
    };

    bool Enters(short object, const char* text) const { return FormUserEnters(form, object, text); }
    bool Clicks(short object) const { return FormUserClicks(form, object); }
    void Chooses(const char* filter) const { EXPECT_TRUE(Enters(kChoose, filter)) << filter; }
    std::string Sees(short object) const { return FormObjGetText(FormMgrGetObjHandle(form, object)).c_str(); }
    void LeavesAndComesBack() const {
        SubTabTag* tabs = FOSubTabGetSubTabHandle(FormMgrGetObjHandle(form, kTabs));
        FOSubTabSetActiveTab(tabs, CReportModifierForm::kHeaderFooterTab);
        FOSubTabSetActiveTab(tabs, CReportModifierForm::kFiltersTab);
    }

    // Ticks these rows in the form that `open` brings up, and closes it with that button.
    void Ticks(const std::function<void()>& open, short list, std::vector<const char*> rows,
               short button = kOk) const {
        // The driver of the outer page is still installed at this point, so it is put back once
        // the inner form has closed. Each click flips a row's mark: naming a marked row takes the
        // mark off.
        const FormDriver former = SetFormDriver([&](FormWinTag* window) {
            const FiltersUser inner{FormWinGetFormMgr(window)};
            for (const char* row : rows) EXPECT_TRUE(inner.Enters(list, row) && inner.Clicks(list)) << row;
            inner.Clicks(button);
        });
        open();
        SetFormDriver(former);
    }

    FormMgrTag* form;
};

// Opens the Filters page, lets the user work and press OK. True: a change was applied.
inline bool OnFiltersPage(ReportDefTag* report, const std::function<void(const FiltersUser&)>& work) {
    // The driver does its work while ModifyReport has the form open, which is why it may capture
    // `work` by reference.
    const FormDriver former = SetFormDriver([&](FormWinTag* window) {
        const FiltersUser user{FormWinGetFormMgr(window)};
        work(user);
        user.Clicks(FiltersUser::kOk);
    });
    const bool applied =
        CReportModifierForm::ModifyReport(report, "", CReportModifierForm::kFiltersTab, nullptr);
    SetFormDriver(former);
    // Lets the report catch up with the change before the caller counts its lines.
    ProcessPendingMessages();
    return applied;
}
