// Modify Report as a user works it: the Display, Header/Footer and Fonts & Numbers pages.
#include <gmock/gmock.h>

#include <QApplication>
#include <QScreen>
#include "engine/manager/creation.h"
#include "engine/manager/generation.h"
#include "engine/report/questions.h"
#include "engine/report/regeneration.h"
#include "engine/report/reportkeys.h"
#include "engine/transactions/exchangerateform.h"
#include "engine/view/reportfonts.h"
#include "engine/view/subtitle.h"
#include "host/business/budgets.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"
#include "tests/support/richcompany.h"
#include "tests/support/shownreport.h"
#include "ui/customise/filterbar.h"
#include "ui/customise/fontspage.h"
#include "ui/customise/formatpreferences.h"
#include "ui/customise/otherpages.h"
#include "ui/customise/transactionpage.h"

namespace {

using namespace displayobjects;
using Dialog = CReportModifierForm;
using testing::HasSubstr;
using testing::Not;

// Numbers of form objects shared by the tests below. They must match the objects in the forms;
// where only one test uses an object, its number is written there.
constexpr short kOk = 51, kCancel = 52, kRevert = 59, kTabs = 10005;

// Acts on one open form. Each action is an EXPECT, so a step that the form refuses is reported
// with its object number while the test goes on and the form can still be closed.
struct User {
    void Clicks(short object) const { EXPECT_TRUE(FormUserClicks(form, object)) << object; }
    void Enters(short object, const char* text) const {
        EXPECT_TRUE(FormUserEnters(form, object, text)) << text;
    }
    // Choosing the row by its title comes first, because the click that follows acts on the chosen
    // row. The click toggles: the same call shows a hidden column and hides a shown one.
    void Ticks(const char* column) const {
        Enters(CRMTransactionDisplay::kColumnList, column);
        Clicks(CRMTransactionDisplay::kColumnList);
    }
    std::string Sees(short object) const { return FormObjGetText(FormMgrGetObjHandle(form, object)).c_str(); }
    bool SeesOn(short object) const { return ButtonGetCheck(FormMgrGetObjHandle(form, object)); }
    // Grey means visible and nothing more. The flags are compared as a whole, so a hidden object
    // is not taken for a grey one, nor is one that carries a further flag.
    bool SeesGrey(short object) const {
        return FormObjGetFlags(FormMgrGetObjHandle(form, object)) == kObjVisible;
    }
    // Borrowed from the window that the driver is given; a User lives only as long as that call.
    FormMgrTag* form;
};
using Work = std::function<void(const User&)>;

// The user does the work in the form that `open` brings up, then presses the button.
void InForm(const std::function<void()>& open, const Work& work, short button = kOk) {
    // SetFormDriver hands back the driver it replaces. Keeping it lets calls nest: the work in one
    // form may call InForm for a second form that it opens.
    const FormDriver former = SetFormDriver([&](FormWinTag* window) {
        const User user{FormWinGetFormMgr(window)};
        work(user);
        user.Clicks(button);
    });
    // The lambda holds `work` and `button` by reference, so the form has to be opened and finished
    // within this call.
    open();
    SetFormDriver(former);
}

// Returns what ModifyReport reports. That is false after Cancel, but also when OK is refused or
// when nothing was changed, so a test that expects false should check the reason too.
bool Modify(const ShownReport& open, const Work& work, short button = kOk) {
    bool applied = false;
    InForm([&] { applied = Dialog::ModifyReport(open.report, "", 0, nullptr); }, work, button);
    // Work that the dialog leaves in the message queue is done here, so that the cells and titles
    // read after this call belong to the changed report.
    ProcessPendingMessages();
    return applied;
}

class ModifyReport : public testing::Test {
protected:
    // The books behind the expected figures. In the first quarter of 2024, income on accrual is
    // 1,000 + 500 and rent is 300, which leaves 1,200. On a cash basis Baker's unpaid 500 is
    // missing, which leaves 700. The 400 of 2023 serves the comparison with the previous year.
    ModifyReport() {
        company.Service("Consulting", 100, "Sales");
        company.Invoice("Acme", "2023-01-10", {{"Consulting", 400}});
        company.Payment("Acme", "2023-01-12", 400);
        company.Invoice("Acme", "2024-01-10", {{"Consulting", 1000}});
        company.Payment("Acme", "2024-02-05", 1000);
        // The invoice is due on the day it is written, so it is 40 days overdue on 2024-03-31. The
        // aging test relies on this and on no payment being entered for Baker.
        company.Invoice("Baker", "2024-02-20", {{"Consulting", 500}}, {.due = "2024-02-20"});
        company.Check("Delta", "2024-01-20", {{"Rent", 300}});
    }
    static ShownReport FirstQuarter(StandardReportType type) {
        return ShownReport(type, "2024-01-01", "2024-03-31");
    }
    Company company;
    MessageCollector messages;
};

TEST_F(ModifyReport, ChangesTheReportOnlyWithOk) {
    const ShownReport report = FirstQuarter(rpt::kProfitAndLoss);
    // The same work runs twice, and only the button differs. After Cancel the figure must still be
    // 1,200; after OK it is 700, because Baker has not paid.
    const Work toCash = [](const User& user) { user.Clicks(kCash); };
    EXPECT_FALSE(Modify(report, toCash, kCancel));
    EXPECT_EQ(report.Cell("Net Income"), "1,200.00");
    EXPECT_TRUE(Modify(report, toCash));
    EXPECT_EQ(report.Cell("Net Income"), "700.00");
    EXPECT_TRUE(Modify(report, [](const User& user) { user.Clicks(kRevert); }));
    EXPECT_EQ(report.Cell("Net Income"), "1,200.00");
}

TEST_F(ModifyReport, TakesThePagesThatOtherModulesBring) {
    // Puts another page in the place of the one that the base constructor has made. This has to
    // happen before DisplayUI is called, hence in the constructor body.
    struct WithPage : Dialog {
        WithPage(CReportProperties* settings, bool ofBins) : Dialog(settings, "", kAllPages, 0, nullptr) {
            constexpr DDM::ReportDisplayTag kCostToComplete{28};
            pages_[kDisplayPage] = ofBins ? std::make_unique<CRMRSBDisplay>(this, 10197)
                                          : CRMDisplay::Create(this, kCostToComplete, 10101);
        }
    };
    constexpr short kHideBins = 10315;
    company.Prefer({{"MultiSite", "1"}, {"RSB", "1"}});
    for (const bool ofBins : {true, false}) {
        const ShownReport report = FirstQuarter(rpt::kProfitAndLoss);
        const std::unique_ptr<CReportProperties> settings = CReportProperties::Create(report.report);
        // The box is a toggle, so the state before the dialog is kept and the check below asks
        // whether it changed, not which value it has.
        const bool binsWereHidden = settings->GetIsRSBHiddenOnDisplay();
        WithPage dialog(settings.get(), ofBins);
        InForm([&] { EXPECT_TRUE(dialog.DisplayUI()); },
               [&](const User& user) {
                   user.Enters(kTo, "01/31/2024");
                   if (ofBins) user.Clicks(kHideBins);
               });
        // The date shows that the settings taken from the page reach the report's own definition,
        // with either page.
        EXPECT_EQ(report.report->dateCrit.to, Day("2024-01-31"));
        // Reads as "changed exactly when the bins page was used": with the other page nothing is
        // clicked, and the setting has to stay as it was.
        EXPECT_EQ(settings->GetIsRSBHiddenOnDisplay() != binsWereHidden, ofBins);
    }
}

// A date that is passed gives way; two new ones change their places.
TEST_F(ModifyReport, ShowsTheDatesThatWereTyped) {
    // Enters the dates in the order given, each time into a fresh report that runs from 2024-01-01
    // to 2024-03-31. The order matters, since each entry is judged against what stands in the
    // other field.
    const auto typed = [](std::initializer_list<std::pair<short, const char*>> dates) {
        const ShownReport report = FirstQuarter(rpt::kProfitAndLoss);
        Modify(report, [&](const User& user) {
            for (const auto& [object, text] : dates) user.Enters(object, text);
        });
        const DateCritTag& shown = report.report->dateCrit;
        return std::pair(shown.from.GetYmd(), shown.to.GetYmd());
    };
    // Only the end is typed, and it lies before the old start of 2024-01-01. The start gives way,
    // and one day is left.
    EXPECT_EQ(typed({{kTo, "01/10/2023"}}), std::pair(20230110, 20230110));
    // The end again passes the old start, but then a start is typed that lies before it, so both
    // dates are kept as typed.
    EXPECT_EQ(typed({{kTo, "01/31/2023"}, {kFrom, "01/01/2023"}}), std::pair(20230101, 20230131));
    EXPECT_EQ(typed({{kFrom, "04/01/2024"}, {kTo, "06/30/2024"}}), std::pair(20240401, 20240630));
    // Both dates are the user's own here, so neither may be dropped: June 30 to April 1 becomes
    // April 1 to June 30.
    EXPECT_EQ(typed({{kFrom, "06/30/2024"}, {kTo, "04/01/2024"}}), std::pair(20240401, 20240630));
}

TEST_F(ModifyReport, TakesTheDayOfExchangeRatesThatWasAcceptedLast) {
    constexpr short kModifyRates = 10280, kDay = 1019;
    company.Prefer({{"UseMultiCurrency", "1"}});
    const ShownReport gains = FirstQuarter(rpt::kUnrealizedGainsAndLosses);
    // The definition gets its form of rates before the dialog opens, with the last day of the
    // quarter as its day.
    gains.report->pExchangeRateForm = std::make_unique<CExchangeRateForm>(Day("2024-03-31"));
    Modify(gains, [](const User& user) {
        // Opened from inside the work of the outer form. InForm puts its own driver in place for
        // the inner form and gives the outer one back afterwards, so Modify can still press OK.
        const auto rates = [&] { user.Clicks(kModifyRates); };
        InForm(rates, [](const User& inner) { inner.Enters(kDay, "02/15/2024"); });
        // The later day is entered but cancelled, so the report has to end on February 15 and not
        // on March 15.
        InForm(
            rates, [](const User& inner) { inner.Enters(kDay, "03/15/2024"); }, kCancel);
    });
    EXPECT_EQ(gains.report->dateCrit.to, Day("2024-02-15"));
}

TEST_F(ModifyReport, ComparesOnlyWithPeriodsThatHaveAStart) {
    const ShownReport report = FirstQuarter(rpt::kProfitAndLoss);
    // The order counts: 10212 is grey until the first box, 10211, is on.
    constexpr short kPreviousYear[] = {10211, 10212, 10213};
    Modify(report, [&](const User& user) {
        EXPECT_EQ(user.Sees(10212), "$ Change");
        // Two boxes look like this. Who hears their names alone can tell them apart.
        EXPECT_TRUE(std::ranges::count(QApplication::allWidgets(), "Change from previous year",
                                       &QWidget::accessibleName));
        EXPECT_TRUE(user.SeesGrey(10212));
        for (short box : kPreviousYear) user.Clicks(box);
    });
    // The second figure is the same quarter of 2023, with 400. The difference is 1,200 - 400 =
    // 800, and 800 / 400 gives 200.0%.
    EXPECT_THAT(report.Text(), HasSubstr("Net Income | 1,200.00 | 400.00 | 800.00 | 200.0%"));
    Modify(report, [&](const User& user) {
        // "All" has no start from which a previous year could be counted back. The boxes that the
        // first dialog ticked must be cleared as well as greyed.
        user.Enters(kDates, "All");
        EXPECT_EQ(user.Sees(kDatesHelp), "All dates in your company file");
        for (short box : kPreviousYear) EXPECT_TRUE(user.SeesGrey(box) && !user.SeesOn(box)) << box;
    });
    // 400 + 1,000 + 500 over all dates. The line break right after the figure proves that no
    // column of comparison is left.
    EXPECT_THAT(report.Text(), HasSubstr("Sales | 1,900.00\n"));
}

TEST_F(ModifyReport, WordsItsDatesByTheCalendarOfAdvancedOptions) {
    Modify(FirstQuarter(rpt::kProfitAndLoss), [](const User& user) {
        user.Enters(kDates, "This Fiscal Year-to-date");
        // The advanced options are a form on top of this one, so they too go through a nested
        // InForm.
        const auto advanced = [&] { user.Clicks(kAdvanced); };
        const Work taxYear = [](const User& inner) { inner.Clicks(10308); };
        // After Cancel the help must still speak of the fiscal year. Accepting the same choice
        // below rewords both the chosen range and its help, while the outer form is still open.
        InForm(advanced, taxYear, kCancel);
        EXPECT_THAT(user.Sees(kDatesHelp), HasSubstr("fiscal year"));
        InForm(advanced, taxYear);
        EXPECT_EQ(user.Sees(kDates), "This Tax Year-to-date");
        EXPECT_THAT(user.Sees(kDatesHelp), HasSubstr("tax year"));
    });
}

TEST_F(ModifyReport, WarnsOfRowsThatTheFilterLeavesEmpty) {
    for (const StandardReportType type : {rpt::kCustomSummary, rpt::kCustomSummaryOfMenu}) {
        // The message is only a warning: OK is still accepted and Modify returns true.
        EXPECT_TRUE(
            Modify(FirstQuarter(type), [](const User& user) { user.Enters(kRowAxis, "Balance sheet"); }));
        EXPECT_THAT(messages.Messages().back().text.c_str(), HasSubstr("no balance sheet accounts selected"));
    }
    // Two reports and two messages, so each dialog warned once and not again when its report was
    // computed.
    EXPECT_EQ(messages.Messages().size(), 2u);
}

TEST_F(ModifyReport, StaysOpenOverWhatMakesNoReport) {
    EXPECT_FALSE(Modify(FirstQuarter(rpt::kCustomSummary), [](const User& user) {
        // Customer and Vendor differ as words, yet they may not stand against each other: OK is
        // refused with the message on headings checked below.
        user.Enters(kRowAxis, "Customer");
        user.Enters(kColumnAxis, "Vendor");
    }));
    const ShownReport lines = FirstQuarter(rpt::kCustomDetail);
    EXPECT_FALSE(Modify(lines, [&](const User& user) {
        const TransDictTAG* columns = lines.report->hTransDict.get();
        // Unticks the shown columns one by one, found by the titles that the list displays. Number
        // 0 is passed over.
        for (int shown : ShownColumns(columns)) {
            if (shown != 0) user.Ticks(columns->columns[std::size_t(shown)].title->c_str());
        }
    }));
    // An ASSERT, because the next lines index both messages and must not run when one is missing.
    ASSERT_EQ(messages.Messages().size(), 2u);
    EXPECT_EQ(messages.Messages()[0].text, "Row and column headings must be different.");
    EXPECT_EQ(messages.Messages()[1].text, "Reports must contain at least one column.");
}

TEST_F(ModifyReport, PutsANewColumnBeforeTheNextShownOne) {
    const ShownReport report = FirstQuarter(rpt::kCustomDetail);
    Modify(report, [](const User& user) {
        // The search narrows the list to columns that match "due".
        user.Enters(CRMTransactionDisplay::kColumnSearch, "due");
        // Calls FormUserEnters directly, since User::Enters would count the refusal as a failure.
        // Memo is shown in the report but is not in the narrowed list.
        EXPECT_FALSE(FormUserEnters(user.form, CRMTransactionDisplay::kColumnList, "Memo"));
        user.Ticks("Due Date");
        // Sorting by a column is tried right after it was ticked, before OK, so the choices for
        // sorting must already include it.
        user.Enters(kSortBy, "Due Date");
    });
    EXPECT_THAT(report.Titles(), HasSubstr("Memo | Due Date | Account"));
    EXPECT_NE(report.report->sortBy, report.report->defaultSortBy);
    // The second tick hides the column by which the report is sorted. The sort order cannot keep
    // pointing at it and falls back to the default.
    Modify(report, [](const User& user) { user.Ticks("Due Date"); });
    EXPECT_THAT(report.Titles(), HasSubstr("Memo | Account"));
    EXPECT_EQ(report.report->sortBy, report.report->defaultSortBy);
}

TEST_F(ModifyReport, NamesTheAmountsByTheBasis) {
    // The list of contacts has no amounts to rename. It is the counterpart for which the basis
    // must leave the titles alone.
    const ShownReport report = FirstQuarter(rpt::kSalesByItemDetail), list(rpt::kCustomerContactList);
    const std::string onAccrual = report.Titles(), ofList = list.Titles();
    Modify(report, [](const User& user) { user.Clicks(kCash); });
    EXPECT_THAT(report.Titles(), HasSubstr("Original Amount | Paid Amount"));
    // Going back must restore the first titles exactly. It also makes sure that the cash titles
    // expected further down come from ApplyReportBasis and not from the first dialog.
    Modify(report, [](const User& user) { user.Clicks(kAccrual); });
    EXPECT_EQ(report.Titles(), onAccrual);
    FilterListRibbonBarMgr::ApplyReportBasis(report.report, kCashBasis);  // the same page without a form
    // Without a dialog nothing here recomputes the report, so the test does it itself before it
    // reads the titles.
    RptReGen(report.report);
    EXPECT_THAT(report.Titles(), HasSubstr("Original Amount | Paid Amount"));
    Modify(list, [](const User& user) { user.Clicks(kCash); });
    EXPECT_EQ(list.Titles(), ofList);
}

TEST_F(ModifyReport, AgesByTheChosenDays) {
    const ShownReport report(rpt::kReceivablesAgingSummary, "2024-03-31", "2024-03-31");
    Modify(report, [](const User& user) { user.Enters(10258, "15"); });
    EXPECT_THAT(report.Titles(), HasSubstr("Current | 1 - 15 | 16 - 30 | 31 - 45"));
    // Periods of 15 days. Baker's 500 was due on 2024-02-20, 40 days before the date of the
    // report, and so falls into 31 - 45, the column at 3 when Current is 0.
    EXPECT_EQ(report.Cell("Baker", 3), "500.00");
}

TEST_F(ModifyReport, HasNoDifferencesFromABudgetWithoutActuals) {
    // The budget is named by one number made from its kind, its report and its year; the report
    // finds its budget by the same number below.
    const unsigned budget = EncodeBudgetHeaderRecNum(kBudgetAccounts, kBudgetProfitAndLoss, 2024);
    BudgetRow rent{company.Account("Rent").GetRecNum(), 0, 0, {}};
    // 100 in each month makes 300 for the quarter, which equals the rent paid. The difference is
    // therefore 0.00 and the share 100.0%.
    rent.months.fill(100_usd);
    ASSERT_TRUE(SaveBudget(budget, {rent}));
    ShownReport report = FirstQuarter(rpt::kProfitAndLossBudgetVsActual);
    // The new definition has no budget chosen yet, so it is given the one just saved before the
    // dialog opens.
    report.Change([&](ReportDefTag& definition) { definition.budgetCriteria = budget; });
    constexpr short kActuals = 10232;
    // One set of columns for the whole quarter keeps the expected rows short.
    Modify(report, [](const User& user) { user.Enters(kColumnAxis, "Total only"); });
    EXPECT_THAT(report.Text(), HasSubstr("Rent | 300.00 | 300.00 | 0.00 | 100.0%\n"));
    Modify(report, [](const User& user) {
        user.Clicks(kActuals);
        // Both boxes for the difference depend on the actual amounts and turn grey as soon as
        // those are taken out.
        EXPECT_TRUE(user.SeesGrey(10233) && user.SeesGrey(10234));
    });
    EXPECT_THAT(report.Text(), HasSubstr("Rent | 300.00\n"));
    Modify(report, [](const User& user) { user.Clicks(kActuals); });
    // The actual amounts return next to the budget, but the two columns of differences do not:
    // switching them off was lasting, and the user has to tick them again.
    EXPECT_THAT(report.Text(), HasSubstr("Rent | 300.00 | 300.00\n"));
}

TEST_F(ModifyReport, LetsTheAuditTrailAndItsSubtitleFollowTheDaysOfEntry) {
    const ShownReport report(rpt::kAuditTrail);
    const auto entered = [&](const char* range) {
        Modify(report, [&](const User& user) {
            // All dates of transactions are let in first, so that only the day of entry decides
            // what is shown.
            user.Enters(kDates, "All");
            user.Enters(kEnteredDates, range);
        });
        // An empty subtitle in the format means that the user has not written one. It must stay
        // empty, or the wording would no longer follow the dates.
        EXPECT_EQ(report.report->format.subtitle, "");
        return report.Text();
    };
    // The invoices are dated in the past but are entered while the test runs. "Yesterday"
    // therefore finds none of them, and "Today" finds Baker's.
    EXPECT_THAT(entered("Yesterday"), Not(HasSubstr("Baker")));
    EXPECT_THAT(entered("Today"), HasSubstr("Baker"));
}

TEST_F(ModifyReport, KeepsOnlyTitlesOfTheUsersOwn) {
    const ShownReport report = FirstQuarter(rpt::kProfitAndLoss);
    // Enters a title on its page and returns what the format stores, which is not always what the
    // page shows.
    const auto title = [&](const char* text) {
        Modify(report, [&](const User& user) {
            user.Enters(kTabs, "Header/Footer");
            user.Enters(10603, text);
        });
        return report.report->format.title;
    };
    EXPECT_EQ(title("Shop result"), "Shop result");
    // Differs from the standard title in its capitals alone and still counts as the user's own, so
    // the comparison must respect case.
    EXPECT_EQ(title("PROFIT & LOSS"), "PROFIT & LOSS");
    // Typing exactly the standard title stores nothing. The next dialog fills the field with the
    // standard title again.
    EXPECT_EQ(title("Profit & Loss"), "");
    Modify(report, [](const User& user) {
        user.Enters(kTabs, "Header/Footer");
        EXPECT_EQ(user.Sees(10603), "Profit & Loss");
        // Takes the date out of the header, as the flag checked after the dialog shows; the object
        // that belongs to it turns grey at once.
        user.Clicks(10606);
        EXPECT_TRUE(user.SeesGrey(10607));
    });
    EXPECT_FALSE(report.report->format.flags & kShowDate);
}

TEST_F(ModifyReport, WordsTheSubtitleLikeTheDatesChosenBefore) {
    // The same last day is worded as a span in one report and as a single day in the other, which
    // leaves its start out.
    const std::pair<StandardReportType, const char*> kReports[] = {
        {rpt::kProfitAndLoss, "January 2024"}, {rpt::kBalanceSheet, "As of January 31, 2024"}};
    for (const auto& [type, subtitle] : kReports) {
        const ShownReport report = FirstQuarter(type);
        Modify(report, [&](const User& user) {
            user.Enters(kTo, "01/31/2024");
            user.Enters(kTabs, "Header/Footer");
            // Read before OK is pressed: the second page must already word the date just typed on
            // the first.
            EXPECT_EQ(user.Sees(10605), subtitle);
        });
        // The wording goes to the default subtitle only. In the user's own subtitle it would be
        // frozen when the dates change later.
        EXPECT_EQ(report.report->format.subtitle, "");
        EXPECT_EQ(report.report->format.defaultSubtitle, subtitle);
    }
}

TEST_F(ModifyReport, KeepsItsSizeAndStaysOnTheScreenWhenAPageIsHigher) {
    const ShownReport report = FirstQuarter(rpt::kStatementOfCashFlows);
    const QFont usual = QApplication::font();
    for (const double scale : {1.0, 1.8}) {  // the second page is higher than the screen
        QFont font = usual;
        font.setPointSizeF(usual.pointSizeF() * scale);
        QApplication::setFont(font);
        Modify(report, [](const User& user) {
            const QWidget* dialog = WidgetOf(FormMgrGetWindow(user.form));
            // Lets the layout settle, so that the height measured is the one the user sees and not
            // that of a dialog still being laid out.
            QCoreApplication::processEvents();
            const int before = dialog->height();
            user.Enters(kTabs, "Header/Footer");
            // Handling one event may post the next, and a dialog that grows step by step would
            // show it only after a few rounds.
            for (int rounds = 0; rounds < 5; ++rounds) QCoreApplication::processEvents();
            EXPECT_EQ(dialog->height(), before);
            // The frame with its title bar is compared with the area left free by the desktop's
            // own bars, which is stricter than the bare screen.
            EXPECT_TRUE(dialog->screen()->availableGeometry().contains(dialog->frameGeometry()));
        });
    }
    // The font belongs to the whole application and would change the measures of later tests.
    QApplication::setFont(usual);
}

TEST_F(ModifyReport, WritesNegativeNumbersAsChosen) {
    // These days hold just the check of January 20, and not the invoice of January 10, so the net
    // income is -300.
    const ShownReport report(rpt::kProfitAndLoss, "2024-01-15", "2024-01-31");
    // The steps build on each other in one report. Without cents, chosen second, stays in force
    // for the third: hence "300-" and not "300.00-". Revert takes back both choices.
    constexpr std::pair<short, const char*> kSteps[] = {
        {10801, "(300.00)"}, {10805, "(300)"}, {10802, "300-"}, {kRevert, "-300.00"}};
    for (const auto& step : kSteps) {
        Modify(report, [&](const User& user) {
            user.Enters(kTabs, "Fonts & Numbers");
            user.Clicks(step.first);
        });
        EXPECT_EQ(report.Cell("Net Income"), step.second);
    }
}

TEST_F(ModifyReport, ColumnsOfLinesFollowTheFontAndNothingElse) {
    const ShownReport report = FirstQuarter(rpt::kGeneralLedger);
    // Reads the width afresh at each call, since the columns may be laid out anew after a change.
    const auto lastWidth = [&] { return report.view()->cols.back().width; };
    const int before = lastWidth();
    // The change must really be applied, or an unchanged width would prove nothing.
    ASSERT_TRUE(Modify(report, [](const User& user) {
        user.Enters(kTabs, "Header/Footer");
        user.Enters(10603, "Another title");
    }));
    EXPECT_EQ(lastWidth(), before);

    WZFontTAG doubled = report.report->format.fonts[kTransactionFont];
    // Doubling works for either sign of the height; on Windows a negative one measures the
    // characters and a positive one the whole cell.
    doubled.logFont.lfHeight *= 2;
    // The last argument keeps the change to this one section. The settings are a temporary object
    // that lives until the end of the statement and writes through to the report.
    ChangeSectionFont(*CReportProperties::Create(report.report), kTransactionFont, doubled, false);
    PostRegenReport(report.report, true);
    ProcessPendingMessages();
    // Widths are whole numbers, so the ratio is allowed to miss 2 by a quarter.
    EXPECT_NEAR(double(lastWidth()) / before, 2.0, 0.25);
}

TEST(SectionFonts, PassAChangeOnToThoseThatSharedTheOldValue) {
    FormatTAG format;
    SetDefaultFormat(format, true);
    // The settings work directly on `format`, so the results are read from there.
    CReportProperties settings(&format);
    WZFontTAG larger = format.fonts[kDataFont];
    larger.logFont.lfHeight = -10;
    ChangeSectionFont(settings, kDataFont, larger, true);
    // The row labels follow the height of the data font and keep their own bold weight of 700. The
    // company font, which is larger, is left at -12.
    EXPECT_EQ(format.fonts[kRowLabelFont].logFont.lfHeight, -10);
    EXPECT_EQ(format.fonts[kRowLabelFont].logFont.lfWeight, 700);
    EXPECT_EQ(format.fonts[kCompanyFont].logFont.lfHeight, -12);
    larger.logFont.lfHeight = -11;
    ChangeSectionFont(settings, kDataFont, larger, false);
    // With false as the last argument the data font changes alone, so the labels stay at the -10
    // of the first change.
    EXPECT_EQ(format.fonts[kRowLabelFont].logFont.lfHeight, -10);
}

TEST_F(ModifyReport, StoresTheFormatThatNewReportsBeginWith) {
    InForm(DoReportFormatPreferences, [](const User& user) {
        user.Enters(10601, "The Shop");
        // A title belongs to one report, so the form for the general format shows both title
        // fields but lets nobody fill them.
        for (const short title : {10603, 10605}) EXPECT_TRUE(user.SeesGrey(title)) << title;
        user.Enters(kTabs, "Fonts & Numbers");
        user.Clicks(10805);
    });
    PrefsTag older = PrefsTag::Current();  // when the titles could be entered, too
    older.ReportFormat().title = older.ReportFormat().subtitle = "Draft";
    PrefGetPrefHandle()->Apply(older);
    // Opening the company again makes sure that the values below come from what was stored, not
    // from what was left in memory.
    company.Reopen();
    EXPECT_EQ(PrefsTag::Current().GetReportCompanyName(), "The Shop");
    const ShownReport report = FirstQuarter(rpt::kProfitAndLoss);
    EXPECT_EQ(report.Cell("Net Income"), "1,200");
    // The "Draft" put into the stored format must not show: a new report words its own title and
    // subtitle.
    EXPECT_EQ(RptHeaderTitle(report.report), "Profit & Loss");
    EXPECT_EQ(RptSubtitle(report.report), "January through March 2024");
}

// Also those of reports that nothing opens here, on settings without a report.
TEST(DisplayPages, AllHaveTheirFormAndSurviveRevert) {
    const Company company;
    const ShownReport startsTheEngine(rpt::kProfitAndLoss);
    const MessageCollector messages;
    // The described types are kept in order, so the last key bounds the loop. Counting up from 0
    // also tries the numbers in between that have no description.
    const unsigned last = DDM::DescribedTypes().rbegin()->first;
    for (unsigned type = 0; type <= last; ++type) {
        ReportDefTag definition;
        definition.stdReportType = StandardReportType(type);
        // Made from the type alone, and then filled from a definition that belongs to no window.
        const auto settings = CReportProperties::Create(definition.stdReportType);
        if (!settings) continue;  // it only launches another report
        settings->Copy(CReportProperties::Create(&definition).get());
        Dialog dialog(settings.get(), "", Dialog::kAllPages, 0, nullptr);
        const short formId = dialog.getDisplayForm() ? dialog.getDisplayForm()->GetSubFormID() : short(0);
        // Without a form of its own, or with one of these two, a display page has no Revert button
        // and the click is not expected to work.
        const bool hasRevert = formId != 0 && formId != 10100 && formId != 10183;
        InForm([&] { dialog.DisplayUI(); },
               [&](const User& user) {
                   EXPECT_TRUE(!hasRevert || FormUserClicks(user.form, kRevert)) << type;
                   // A "%1" left in a label would mean that its placeholder was never filled, as
                   // might happen when there is no report to take the words from.
                   for (short box : {10209, 10212, 10233, 10247, 10249})
                       EXPECT_THAT(user.Sees(box), Not(HasSubstr("%1")));
               },
               kCancel);
    }
}

TEST(EveryReport, StaysAsItIsWhenAllPagesAreSeenAndNothingIsChanged) {
    const RichCompany company;
    StartEngineOnce();
    int opened = 0;
    for (const auto& [type, facts] : DDM::DescribedTypes()) {
        std::optional<ShownReport> report;
        // Opening a report that does not exist here throws. The optional then stays empty, and the
        // loop goes on with the next type.
        try {
            if (!IsGraphReport(type)) report.emplace(type);
        } catch (const std::runtime_error&) {  // no such report, or not in this company
        }
        if (!report) continue;
        ++opened;
        ProcessPendingMessages();  // some open empty and are computed after their first dialog
        // A new collector for each report, so that the messages checked below belong to this type
        // alone.
        const MessageCollector messages;
        const std::string before = report->Titles() + report->Text();
        const bool applied = Modify(*report, [](const User& user) {
            // The results are ignored on purpose, since a report need not have all four pages.
            // Display comes last, so that the dialog returns to it from the others.
            for (const char* tab : {"Filters", "Header/Footer", "Fonts & Numbers", "Display"})
                FormUserEnters(user.form, kTabs, tab);
        });
        EXPECT_TRUE(report->Titles() + report->Text() == before) << type;
        // OK without a change has to count as no change, even though each page was filled from the
        // report and read back.
        EXPECT_FALSE(applied) << type;
        // The Filters page says so when a filter selects nothing; no page may refuse OK.
        for (const ShownMessage& message : messages.Messages())
            EXPECT_THAT(message.text.c_str(), HasSubstr("will be blank")) << type;
    }
    // Guards the loop itself: if reports stopped opening, they would all be skipped and the test
    // would pass without checking anything.
    EXPECT_GT(opened, 150);
}

}  // namespace
