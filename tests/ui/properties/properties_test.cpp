// The settings of reports: what Modify Report and the toolbars work with.
#include <gtest/gtest.h>

#include "engine/definitions/catalogue.h"
#include "engine/report/txcolumns.h"
#include "host/shell/reporttypes.h"
#include "tests/support/company.h"
#include "ui/properties/agingproperties.h"
#include "ui/properties/datedproperties.h"
#include "ui/properties/jobproperties.h"

namespace {

class Properties : public testing::Test {
protected:
    static void SetUpTestSuite() { RptListInit(); }
    static void TearDownTestSuite() { RptListFree(); }

    static std::unique_ptr<ReportDefTag> NewReport(StandardReportType type) {
        auto report = std::make_unique<ReportDefTag>();
        EXPECT_TRUE(RptInitDefinition(report.get(), type, nullptr));
        return report;
    }
    template <class Family>
    static std::unique_ptr<CReportProperties> Settings(ReportDefTag* report, Family*& family) {
        auto settings = CReportProperties::Create(report);
        family = dynamic_cast<Family*>(settings.get());
        EXPECT_TRUE(family);
        return settings;
    }

    Company company;
    Today today{"2024-03-15"};
};

TEST_F(Properties, AFreeCopyOfEveryReportsSettingsIsEqual) {
    for (unsigned type = 0; type < 433; ++type) {
        const StandardReportType number{type};
        const CreateReportFuncsTag* row = RptListFind(number);
        if (!row || row->defSize != ReportDefSize::ReportDefTag) continue;
        auto report = std::make_unique<ReportDefTag>();
        if (!RptInitDefinition(report.get(), number, nullptr)) continue;
        const auto attached = CReportProperties::Create(report.get());
        const auto free = CReportProperties::Create(number);
        if (!attached || !free) continue;
        free->Copy(attached.get());
        EXPECT_TRUE(*attached == *free) << type;
    }
}

TEST_F(Properties, ATwinSharesTheReportButNotTheFilter) {
    const auto report = NewReport(rpt::kProfitAndLoss);
    const CReportProperties settings(report.get());
    CReportProperties twin(settings);
    EXPECT_TRUE(twin == settings);
    twin.SetFromDate(Day("2020-02-03"));
    EXPECT_EQ(report->dateCrit.from, Day("2020-02-03"));
    EXPECT_FALSE(twin.GetTCritEdit() == settings.GetTCritEdit());
    twin = settings;
    EXPECT_TRUE(twin == settings);
}

struct Listener {
    void Hear() { ++heard; }
    int heard = 0;
};

TEST_F(Properties, ADateSettingReachesReportFilterAndListeners) {
    const auto report = NewReport(rpt::kProfitAndLoss);
    const auto settings = CReportProperties::Create(report.get());
    Listener dates, from;
    const CBFunctor0 whole(&dates, &Listener::Hear), own(&from, &Listener::Hear);
    settings->AdviseDateRange(whole);
    settings->AdviseFromDate(own);
    EXPECT_EQ(settings->SetDateRange(9, {}), 0);  // last month
    EXPECT_EQ(report->dateCrit.from, Day("2024-02-01"));
    EXPECT_EQ(report->critEdit.dateCrit.to, Day("2024-02-29"));
    EXPECT_EQ(settings->SetFromDate(Day("2024-02-10"), own), 0);
    EXPECT_EQ(report->dateCrit,
              (DateCritTag{13, report->dateCrit.calendar, Day("2024-02-10"), Day("2024-02-29")}));
    EXPECT_EQ(dates.heard, 2);
    EXPECT_EQ(from.heard, 1);  // not of its own change
    EXPECT_LT(settings->SetDateRange(37, {}), 0);
    EXPECT_LT(settings->SetCalendarType(CalendarTypeTag(2), {}), 0);
    EXPECT_EQ(dates.heard, 2);
}

TEST_F(Properties, RefuseWhatAReportCannotHave) {
    const auto report = NewReport(rpt::kProfitAndLoss);
    const auto settings = CReportProperties::Create(report.get());
    EXPECT_LT(settings->SetBasis(kNoBasis), 0);
    EXPECT_LT(settings->SetColumnAxis(AxisType{88}), 0);
    EXPECT_LT(settings->SetAlignment(4), 0);
    EXPECT_LT(settings->SetSectionFont(12, {}), 0);
    EXPECT_TRUE(*settings == *CReportProperties::Create(report.get()));
    EXPECT_EQ(CReportProperties::Create(report.get(), DDM::ReportPropertyTag(33)), nullptr);
    CRPBudget budget(nullptr);
    EXPECT_LT(budget.SetDateRange(0), 0);
    EXPECT_LT(budget.SetToDate({}), 0);
}

TEST_F(Properties, CutTextsAtACharacter) {
    const auto report = NewReport(rpt::kProfitAndLoss);
    const auto settings = CReportProperties::Create(report.get());
    std::string umlauts;
    for (int i = 0; i < 101; ++i) umlauts += "\u00fc";
    settings->SetTitle(umlauts);
    EXPECT_EQ(report->format.title.Length(), 78u);
    settings->SetExtraFooterLine(umlauts);
    EXPECT_EQ(report->format.extraFooterLine.CharCount(), 60u);
    EXPECT_EQ(report->format.extraFooterLine2.CharCount(), 40u);
    EXPECT_EQ(settings->GetExtraFooterLine().CharCount(), 100u);
}

TEST_F(Properties, ChangeOnlyTheirOwnBitsOfTheFormat) {
    FormatTAG format;
    const std::uint32_t before = format.flags;
    const auto settings = CReportProperties::Create(&format);
    settings->SetAlignment(3);
    EXPECT_EQ(format.flags, before | 3u << 2);
    settings->SetNegativeNumbersFormat(kNegativeInParentheses);
    settings->SetNegativeNumbersFormat(kNegativeTrailingMinus);
    EXPECT_EQ(format.numberFlags & (kParentheses | kTrailingMinus), kTrailingMinus);
    WZFontTAG large = settings->GetTitleFont();
    large.logFont.lfHeight = -200;
    settings->SetTitleFont(large);
    EXPECT_GT(format.fonts[5].metrics.lineHeight, 255);
}

TEST_F(Properties, CarryEverySortOfAReport) {
    const auto detail = NewReport(rpt::kMissingChecks);
    constexpr TxRptSortByTag kState{144}, kTurnoverDays{237}, kUnknown{106};
    CRPTransaction* lines = nullptr;
    const auto attached = Settings(detail.get(), lines);
    EXPECT_EQ(lines->SetSortBy(kState), 0);
    EXPECT_EQ(lines->SetSortBy(kTurnoverDays), 0);
    EXPECT_LT(lines->SetSortBy(kUnknown), 0);
    EXPECT_EQ(detail->sortBy, kTurnoverDays);

    const auto summary = NewReport(rpt::kBalanceSheet);
    summary->summarySortBy = 7;  // a rank of its own
    const auto source = CReportProperties::Create(summary.get()),
               copy = CReportProperties::Create(rpt::kBalanceSheet);
    copy->Copy(source.get());
    EXPECT_EQ(dynamic_cast<CRPSortableSummary&>(*copy).GetSortBy(), 7);
}

TEST_F(Properties, KeepColumnTitlesWhenTheReportIsGone) {
    auto report = NewReport(rpt::kMissingChecks);
    AddTxDictStringsToTree(report.get(), HINSTANCE::Engine, 7200);
    auto source = CReportProperties::Create(report.get());
    const auto copy = CReportProperties::Create(rpt::kMissingChecks);
    copy->Copy(source.get());
    const auto& columns = dynamic_cast<CRPTransaction&>(*copy);
    const TString title = *columns.GetColumn(4).title;
    source.reset();
    report.reset();
    EXPECT_EQ(*columns.GetColumn(4).title, title);
    EXPECT_FALSE(title.IsEmpty());
}

TEST_F(Properties, CopyNoMoreColumnsThanBothReportsHave) {
    const auto wide = NewReport(rpt::kMissingChecks), narrow = NewReport(rpt::kMissingChecks);
    narrow->hTransDict->columns.resize(40);
    const auto source = CReportProperties::Create(wide.get()),
               target = CReportProperties::Create(narrow.get());
    target->Copy(source.get());
    EXPECT_EQ(narrow->hTransDict->columns.size(), 40u);
    EXPECT_EQ(dynamic_cast<CRPTransaction&>(*target).GetColumnCount(), int(kTxColumnCount));
}

TEST_F(Properties, KeepASecondRangeInThreePlaces) {
    const auto report = NewReport(rpt::kAuditTrail);
    CRPAuditTrail* audit = nullptr;
    const auto settings = Settings(report.get(), audit);
    EXPECT_EQ(audit->SetEnteredModifiedDateRange(9), 0);
    EXPECT_EQ(audit->GetEnteredModifiedFromDate(), Day("2024-02-01"));
    EXPECT_EQ(report->enteredDateCrit, audit->GetEnteredModifiedDateCrit());
    EXPECT_EQ(report->critEdit.enteredDateCrit, audit->GetEnteredModifiedDateCrit());
    audit->SetEnteredModifiedToDate(Day("2024-02-10"));
    EXPECT_EQ(report->critEdit.enteredDateCrit.range, 13);
}

TEST_F(Properties, KeepDaysPastDueInReportAndFilter) {
    const auto report = NewReport(rpt::kCollections);
    CRPCollections* collections = nullptr;
    const auto settings = Settings(report.get(), collections);
    collections->SetPastDueDays(45);
    EXPECT_EQ(report->collectionsDaysPastDue, 45);
    EXPECT_EQ(report->critEdit.critDaysPastDue, 45);
    CTCritEditWrapper filter = settings->GetTCritEdit();
    filter->critDaysPastDue = 10;
    settings->SetTCritEdit(filter);
    EXPECT_EQ(collections->GetPastDueDays(), 10);
}

TEST_F(Properties, BindFormFieldsToSettings) {
    const auto report = NewReport(rpt::kProfitAndLoss);
    const auto settings = CReportProperties::Create(report.get());
    const auto from = settings->FromDateBinder(), basis = settings->BasisBinder();
    EXPECT_EQ(from->SetField(Day("2024-01-05"), {}), 0);
    EXPECT_EQ(std::get<DateType32>(from->GetField()), Day("2024-01-05"));
    EXPECT_LT(basis->ValidateField(std::int64_t{2}), 0);
    EXPECT_LT(basis->SetField(TString("cash"), {}), 0);
    EXPECT_EQ(settings->DateCritBinder()->GetDataSize(), 10);
    EXPECT_EQ(settings->TitleFontBinder()->GetDataSize(), 96);
}

TEST(CriteriaWrapper, SurvivesAssignmentToItself) {
    CTCritEditWrapper filter;
    filter->critMemo = "rent";
    CTCritEditWrapper& same = filter;
    filter = same;
    EXPECT_EQ(filter->critMemo, "rent");
    CTCritEditWrapper other = filter;
    other->critAmount = BalCreate(0, 1, 0);
    EXPECT_FALSE(other == filter);
}

TEST_F(Properties, TheSelectionOfActivitiesReachesTheFilterAtOnceAndIsCopied) {
    const CItem mowing = company.Service("Mowing", 40, "Sales");
    CRPTimeSummary time(nullptr), copy(nullptr);
    CTActCritEditWrapper activities = time.GetActCritEdit();
    EdListCritSetOne(activities->critItem, mowing.GetRecNum());
    time.SetActCritEdit(activities);
    EXPECT_EQ(EdListCritGetOne(time.GetTCritEdit()->critItem), mowing.GetRecNum());
    copy.Copy(&time);
    EXPECT_TRUE(copy == time);
}

}  // namespace
