// Reports by their number, templates by their name, and the question for dates that may come first.
#include "host/forms/form.h"
#include "host/shell/reporttypes.h"
#include "storage/memorized/rptimport.h"
#include "tests/ui/reportcenter/program.h"
#include "ui/reportcenter/services.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using OpenById = InProgram;

TEST_F(OpenById, ShowsTheDatesThatAreAskedFor) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "50.00"},
        {"&defaultdaterangeid=9", "7.00"},
        {"&defaultdaterangeid=13&defaultdaterangelow=01/01/2024&defaultdaterangehigh=02/29/2024", "100.00"},
        {"&defaultdaterangeid=13&defaultdaterangelow=03/01/2024",
         "157.00"},  // one limit alone does not count
    };
    for (const auto& [arguments, income] : cases) {
        EXPECT_EQ(Run(TString("wzw:stdreport_byid?ID=0") + arguments), 0);
        EXPECT_EQ(BottomLine(), income) << arguments;
    }
    EXPECT_EQ(Said(), Texts());
}

TEST_F(OpenById, SaysWhyNothingOpens) {
    const std::pair<const char*, const char*> cases[] = {
        {"17", "no report with the number \"17\""},
        {"65536", "no report with the number"},
        {"-1", "no report with the number"},
        {"pandl", "no report with the number"},
        {"104", "is not part of this program"},
        {"CR0012", "template CR0012 was not found"},
        {"0&defaultdaterangeid=13&defaultdaterangelow=02/30/2024&defaultdaterangehigh=03/01/2024",
         "is not a date"},
    };
    for (const auto& [id, reason] : cases) {
        const std::size_t before = Said().size();
        EXPECT_LT(Run(TString("wzw:stdreport_byid?ID=") + id), 0) << id;
        ASSERT_EQ(Said().size(), before + 1) << id;
        EXPECT_THAT(Said().back(), HasSubstr(reason));
    }
    EXPECT_EQ(Run("wzw:stdreport_byid"), E_FAIL);
    EXPECT_EQ(WindowCount(), 0);
}

TEST_F(OpenById, NeedsTheRightToTheReportAlsoForItsGraph) {
    AddCora();
    OpenAs("Cora");
    EXPECT_EQ(Run("wzw:stdreport_byid?ID=0"), kCommandNotAllowed);
    EXPECT_EQ(Run("wzw:stdreport_byid?ID=244"), kCommandNotAllowed);  // payables
    EXPECT_EQ(WindowCount(), 0);
    EXPECT_NE(Run("wzw:stdreport_byid?ID=243"), kCommandNotAllowed);  // receivables
}

TEST_F(OpenById, TakesTemplatesOnlyFromTheirFolder) {
    TString folder;
    ASSERT_TRUE(GetWZRDirectory(folder, false));
    const CMemRpt february = Memorize("February");
    ASSERT_TRUE(ExportReportTemplate(folder + "/CR1.WZR", february, 0, true));
    ASSERT_TRUE(ExportReportTemplate(folder + "/../CR2.WZR", february, 0, true));

    EXPECT_LT(Run("wzw:stdreport_byid?ID=../CR2"), 0);
    EXPECT_THAT(Said(), ElementsAre(HasSubstr("../CR2")));
    EXPECT_EQ(WindowCount(), 0);
    EXPECT_EQ(Run("wzw:stdreport_byid?ID=CR1"), 0);
    EXPECT_EQ(BottomLine(), "100.00");
}

class SetDateRange : public InProgram {
protected:
    enum { kRange = 102, kFrom = 105, kTo = 106, kModify = 107, kOk = 108 };
    SetDateRange() { company.Prefer({{"CustomizeOnStart", "1"}}); }
    ~SetDateRange() override { SetFormDriver({}); }

    // Answers the titles of all forms that came.
    static Texts Answer(const char* id, const std::function<void(FormMgrTag*)>& user) {
        Texts titles;
        SetFormDriver([&](FormWinTag* form) {
            titles.emplace_back(FormWinGetTitle(form));
            user(FormWinGetFormMgr(form));
        });
        EXPECT_EQ(Run(TString("wzw:stdreport_byid?Origin=reportnav&ID=") + id), 0);
        SetFormDriver({});
        return titles;
    }
    static std::string Shown(FormMgrTag* form, short id) {
        return FormObjGetText(FormMgrGetObjHandle(form, id)).c_str();
    }
};

TEST_F(SetDateRange, IsTheOnlyQuestionAndOpensTheChosenRange) {
    const Texts forms = Answer("0", [](FormMgrTag* form) {
        EXPECT_TRUE(FormUserEnters(form, kRange, "Last Month"));
        EXPECT_EQ(Shown(form, kTo), "03/31/2024");
        FormUserClicks(form, kOk);
    });
    EXPECT_EQ(forms, Texts{"Set Date Range for Profit & Loss"});
    EXPECT_EQ(BottomLine(), "7.00");
}

TEST_F(SetDateRange, PutsTypedDatesInOrder) {
    Answer("0", [](FormMgrTag* form) {
        FormUserEnters(form, kFrom, "03/31/2024");
        FormUserEnters(form, kTo, "02/01/2024");
        EXPECT_EQ(Shown(form, kFrom) + " " + Shown(form, kRange), "02/01/2024 Custom");
        FormUserClicks(form, kOk);
    });
    EXPECT_EQ(BottomLine(), "107.00");

    Answer("0", [](FormMgrTag* form) {
        FormUserEnters(form, kFrom, "01/01/2024");
        FormUserEnters(form, kTo, "03/01/2024");
        FormUserEnters(form, kFrom, "04/30/2024");
        FormUserClicks(form, kOk);
    });
    EXPECT_EQ(BottomLine(), "57.00");

    Answer(std::to_string(int(rpt::kBalanceSheet)).c_str(), [](FormMgrTag* form) {
        FormUserEnters(form, kFrom, "03/31/2024");
        FormUserEnters(form, kTo, "02/01/2024");
        FormUserClicks(form, kOk);
    });
    EXPECT_EQ(WindowData<ReportDefTag>(WMFrontWindow())->format.defaultSubtitle, "As of February 1, 2024");
}

TEST_F(SetDateRange, AnEarlierLastDayTakesTheFirstOneAlong) {
    Answer("0", [](FormMgrTag* form) {
        for (const char* day : {"02/01/2024", "01/15/2024"}) {
            FormUserEnters(form, kTo, day);
            EXPECT_EQ(Shown(form, kFrom) + " " + Shown(form, kTo), std::string(day) + " " + day);
        }
    });
}

TEST_F(SetDateRange, HandsOnWhatWasChosenInModifyReport) {
    enum { kDialogOk = 51, kDialogRange = 10201, kCashBasis = 10206 };
    company.Payment("Abel", "2024-03-20", 40);
    const Texts forms = Answer("0", [](FormMgrTag* form) {
        if (FormUserClicks(form, kModify)) {
            EXPECT_EQ(Shown(form, kRange), "Last Month");
            FormUserClicks(form, kOk);
            return;
        }
        EXPECT_TRUE(FormUserEnters(form, kDialogRange, "Last Month"));
        EXPECT_TRUE(FormUserClicks(form, kCashBasis));
        FormUserClicks(form, kDialogOk);
    });
    EXPECT_EQ(forms.size(), 2u);
    EXPECT_EQ(BottomLine(), "40.00");
}

TEST_F(SetDateRange, OpensNothingWhenClosedAndIsNotAskedWithoutDatesOrWithoutAUser) {
    EXPECT_EQ(Answer("0", [](FormMgrTag*) {}).size(), 1u);
    EXPECT_EQ(WindowCount(), 0);

    EXPECT_THAT(Answer("225", [](FormMgrTag*) {}),
                testing::Not(testing::Contains(HasSubstr("Set Date Range"))));
    EXPECT_EQ(WindowCount(), 1);

    EXPECT_EQ(Run("wzw:stdreport_byid?ID=0"), 0);
    EXPECT_EQ(BottomLine(), "50.00");
}

}  // namespace
