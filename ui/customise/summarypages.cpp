/*
 * Gives each kind of summary report its Display page, built from tables that tie controls to
 * getters and setters of the settings. Constructors offer a table on top of what their base
 * offered, so a derived page has the options of its whole line of bases. A change by the user is
 * already in the working copy when OnDataChanged runs; that leads to UpdateColumnOptions or
 * straight to UpdateDependentOptions, which settle which columns still make sense. The same update
 * runs when the fields are first filled and at later visits to the page.
 */
#include "ui/customise/summarypages.h"

#include "engine/axes/dateutils.h"
#include "engine/view/reporttext.h"
#include "host/foundation/oneof.h"
#include "host/shell/reporttypes.h"
#include "ui/customise/internal/seconddates.h"
#include "ui/properties/agingproperties.h"
#include "ui/properties/jobproperties.h"

using namespace displayobjects;
using namespace pageoptions;

namespace {

// Controls that the code refers to by name. Those needed in a single table row stand there as
// plain numbers, so look through the tables too before giving out a new id.
enum : short {
    kPrevPeriod = 10208,
    kPrevYear = 10211,
    kYearToDate = 10214,
    kActuals = 10232,
    kPctOfBudget = 10234,
    kCostOfGoods = 10237,
    kGrossMargin = 10239,
    kTimeGrouping = 10251,
    kHomeCurrency = 10277,
    kTransactionCurrency = 10278,
    kCurrencyLabel = 10279
};

// The settings go unused in this list and the next; the parameter is there because a table row
// takes a list function of this one signature.
PickListPtr CustomColumns(const CReportProperties&) { return AxesOf(1530); }
PickListPtr CustomRows(const CReportProperties&) { return AxesOf(1531); }
PickListPtr BudgetDateRanges(const CReportProperties& settings) { return DateRangesOf(1542, settings); }
PickListPtr TimeGroupings(const CReportProperties& settings) {
    // The cast to a reference throws std::bad_cast for settings that are not a CRPTime, so this
    // list belongs only in tables of pages about time. An id of 0 or less yields null instead of a
    // list.
    const short listId = dynamic_cast<const CRPTime&>(settings).GetFmtChoicePickID();
    return listId > 0 ? PickListIDLoadResource(listId) : nullptr;
}

using P = CReportProperties;
using Sortable = CRPSortableSummary;
using Compared = CRPBalanceSheetSummary;
using Result = CRPProfitAndLossSummary;
using Sales = CRPSalesByItemSummary;
using Custom = CRPCustomSummary;

// clang-format off
constexpr Option kSortOptions[] = {
    Reverted<&Sortable::GetSortBy, &Sortable::SetSortBy>(),
    Reverted<&Sortable::GetDefaultSortID, &Sortable::SetDefaultSortID>(),
    Setting<&Sortable::SortOrderBinder, &Sortable::GetSortOrder, &Sortable::SetSortOrder>({kAscending, kDescending}),
};
// A second id names the control that an option depends on: 10209 and 10210 need kPrevPeriod, 10215
// needs kYearToDate. Rows with one id, such as 10216, stand on their own.
constexpr Option kSummaryOptions[] = {
    Switch<&Compared::GetShowPrevPeriod,          &Compared::SetShowPrevPeriod>(kPrevPeriod),
    Switch<&Compared::GetShowPrevPeriodChange,    &Compared::SetShowPrevPeriodChange>(10209, kPrevPeriod),
    Switch<&Compared::GetShowPrevPeriodPctChange, &Compared::SetShowPrevPeriodPctChange>(10210, kPrevPeriod),
    Switch<&Compared::GetShowPrevYear,            &Compared::SetShowPrevYear>(kPrevYear),
    Switch<&Compared::GetShowPrevYearChange,      &Compared::SetShowPrevYearChange>(10212, kPrevYear),
    Switch<&Compared::GetShowPrevYearPctChange,   &Compared::SetShowPrevYearPctChange>(10213, kPrevYear),
    Switch<&CRPSummary::GetShowYTD,               &CRPSummary::SetShowYTD>(kYearToDate),
    Switch<&CRPSummary::GetShowPctOfYTD,          &CRPSummary::SetShowPctOfYTD>(10215, kYearToDate),
    Switch<&Compared::GetShowPctOfRow,            &Compared::SetShowPctOfRow>(10216),
    Switch<&Compared::GetShowPctOfColumn,         &Compared::SetShowPctOfColumn>(10217),
    Setting<&P::ShowInTransCurrencyBinder, &P::GetShowInTransCurrency, &P::SetShowInTransCurrency>(
        {kHomeCurrency, kTransactionCurrency}),
};
constexpr Option kProfitAndLossOptions[] = {
    Switch<&Result::GetShowPctOfIncome,  &Result::SetShowPctOfIncome>(10218),
    Switch<&Result::GetShowPctOfExpense, &Result::SetShowPctOfExpense>(10219),
};
// These two ids also occur in kProfitAndLossOptions, for other settings. That works because the
// two pages are siblings; a page that offered both tables would tie one control to two settings.
constexpr Option kPayrollOptions[] = {
    Switch<&CRPPayrollSummary::GetShowHours, &CRPPayrollSummary::SetShowHours>(10218),
    Switch<&CRPPayrollSummary::GetShowRate,  &CRPPayrollSummary::SetShowRate>(10219),
};
constexpr Option kCustomOptions[] = {
    Shown<&P::ColumnAxisBinder>({kColumnAxis}, CustomColumns),
    Shown<&P::RowAxisBinder>({kRowAxis}, CustomRows),
    Setting<&Custom::DisplayColumnsForBinder, &Custom::GetDisplayColumnsFor, &Custom::SetDisplayColumnsFor>(
        {10229, 10230, 10231}),
};
constexpr Option kTimeOptions[] = {
    Shown<&CRPTime::FmtChoiceBinder>({kTimeGrouping}, TimeGroupings),
    Switch<&CRPTimeSummary::GetShowBilled,      &CRPTimeSummary::SetShowBilled>(10220),
    Switch<&CRPTimeSummary::GetShowUnbilled,    &CRPTimeSummary::SetShowUnbilled>(10221),
    Switch<&CRPTimeSummary::GetShowNotBillable, &CRPTimeSummary::SetShowNotBillable>(10222),
    Switch<&CRPTimeSummary::GetShowEstimated,   &CRPTimeSummary::SetShowEstimated>(10223),
};
// The dependence runs two deep here: 10240 needs kGrossMargin, which in turn needs kCostOfGoods.
// Turning off the cost of goods therefore concerns the margin's percentage as well.
constexpr Option kSalesOptions[] = {
    Switch<&Sales::GetShowPctOfSales,     &Sales::SetShowPctOfSales>(10281),
    Switch<&Sales::GetShowAvgPrice,       &Sales::SetShowAvgPrice>(10282),
    Switch<&Sales::GetShowCOGS,           &Sales::SetShowCOGS>(kCostOfGoods),
    Switch<&Sales::GetShowAvgCOGS,        &Sales::SetShowAvgCOGS>(10238, kCostOfGoods),
    Switch<&Sales::GetShowGrossMargin,    &Sales::SetShowGrossMargin>(kGrossMargin, kCostOfGoods),
    Switch<&Sales::GetShowGrossMarginPct, &Sales::SetShowGrossMarginPct>(10240, kGrossMargin),
};
constexpr Option kAgingOptions[] = {
    Setting<&CRPAging::DaysPerAgingPeriodBinder, &CRPAging::GetDaysPerAgingPeriod, &CRPAging::SetDaysPerAgingPeriod>({10258}),
    Setting<&CRPAging::AgeThroughDaysBinder,     &CRPAging::GetAgeThroughDays,     &CRPAging::SetAgeThroughDays>({10257}),
};
// The difference and the percentage both compare with actual figures, hence their dependence on
// kActuals. The dates get a list of their own in place of the usual one.
constexpr Option kBudgetOptions[] = {
    Shown<&P::DateRangeBinder>({kDates}, BudgetDateRanges),
    Switch<&CRPBudget::GetShowActuals,            &CRPBudget::SetShowActuals>(kActuals),
    Switch<&CRPBudget::GetShowBudgetDifference,   &CRPBudget::SetShowBudgetDifference>(10233, kActuals),
    Switch<&CRPBudget::GetShowPctOfBudget,        &CRPBudget::SetShowPctOfBudget>(kPctOfBudget, kActuals),
    Reverted<&CRPBudget::GetShowOnlyBudgetedRows, &CRPBudget::SetShowOnlyBudgetedRows>(),
};
// clang-format on

// A label of a forecast's page, or the one for a forecast that stands beside a budget.
TString ForecastLabel(const P& settings, int alone, int withBudget) {
    constexpr int kTitles = 7200;
    // For example, with 137 and 139 passed in, the report that sets a budget beside the forecast
    // gets string 139, and every other report gets 137.
    const bool hasBudget = settings.GetStandardReport() == rpt::kProfitAndLossBudgetVsForecastVsActual;
    return GetIndStringC(HINSTANCE::Engine, kTitles, hasBudget ? withBudget : alone);
}

}  // namespace

// ---- The order of rows

CRMSortableSummaryDisplay::CRMSortableSummaryDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMDisplay(dialog, subFormId) {
    Offer(kSortOptions);
}

// The list is filled at the start of the page's life, ahead of the form, so that the field bound
// in AddOwnFields has its items.
void CRMSortableSummaryDisplay::StartUI() {
    CRMDisplay::StartUI();
    FillSortByList();
}

void CRMSortableSummaryDisplay::AddOwnFields(std::vector<Field>& fields) {
    // Settings that cannot be sorted get no field at all, since there would be nothing to bind it
    // to.
    if (auto* settings = WorkingCopyAs<Sortable>())
        fields.push_back(Field::Bind(kSortBy, settings->SortByBinder(), sortList_));
}

void CRMSortableSummaryDisplay::FillSortByList() {
    constexpr int kByTotal = 1;
    // Clearing first keeps a repeated call from doubling the items. For settings that cannot be
    // sorted the list then stays empty.
    PickListClear(*sortList_);
    if (const auto* settings = WorkingCopyAs<Sortable>()) {
        // The id of "Default" comes from the settings and may differ between reports, whereas
        // "Total" has the fixed id 1.
        PickListAddItem(*sortList_, settings->GetDefaultSortID(), "Default");
        PickListAddItem(*sortList_, kByTotal, "Total");
    }
    FormMgrRefreshObj(GetFormMgr(), kSortBy);
}

void CRMSortableSummaryDisplay::OnDataChanged(short objectId) {
    // The new value is stored by now, so there is nothing to copy. A change of this field with
    // settings that cannot be sorted means that page and settings do not match, which is reported
    // as an internal error.
    if (objectId == kSortBy && !WorkingCopyAs<Sortable>()) ErrorHandler(1996, 501);
}

// ---- Columns and subcolumns

CRMSummaryDisplay::CRMSummaryDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMSortableSummaryDisplay(dialog, subFormId) {
    Offer(kSummaryOptions);
}

void CRMSummaryDisplay::StartTab() {
    // On the first visit there is no form yet, and InitializeFields does this work later. On
    // further visits it takes in what other pages have changed in the shared working copy.
    if (GetFormMgr()) UpdateColumnOptions();
}

void CRMSummaryDisplay::InitializeFields() {
    CRMSortableSummaryDisplay::InitializeFields();
    SetCurrencyLabels();
    // The choice of currency needs both the company's preference and a report that offers it; if
    // either is missing, all three controls go. Aging pages override OffersTransactionCurrency
    // with true, so there the preference alone decides.
    if (!PrefsTag::Current().GetUseMultiCurrency() || !OffersTransactionCurrency()) {
        for (short object : {kCurrencyLabel, kHomeCurrency, kTransactionCurrency})
            FormMgrHideObj(GetFormMgr(), object);
    }
    UpdateColumnOptions();
}

bool CRMSummaryDisplay::OffersTransactionCurrency() const {
    return IsNameSummaryReportType(GetWorkingCopy()->GetStandardReport());
}

void CRMSummaryDisplay::OnDataChanged(short objectId) {
    // The dates decide whether the period columns are possible, and the period columns decide
    // about their subcolumns, so a change to either kind needs the same update.
    if (Util::IsOneOf(objectId, {kDates, kFrom, kTo, kPrevPeriod, kPrevYear, kYearToDate})) {
        UpdateColumnOptions();
    } else if (objectId == kColumnAxis || objectId == kRowAxis) {
        // An axis of accounts leaves out the lines without one; the next axis decides that anew.
        CTCritEditWrapper filter = GetWorkingCopy()->GetTCritEdit();
        // This happens for any new axis, of accounts or not. CRMCustomSummaryDisplay relies on the
        // order: it calls this method before its own check, which then starts from a cleared flag.
        filter->critAccount.flags.nonBlank = false;
        GetWorkingCopy()->SetTCritEdit(filter);
    } else if (objectId == kSortBy && !WorkingCopyAs<Sortable>()) {
        ErrorHandler(1997, 501);
    }
}

void CRMSummaryDisplay::UpdateColumnOptions() {
    constexpr std::int8_t kAllDates = 0;
    const P& settings = *GetWorkingCopy();
    // Earlier periods are counted from a start date. All dates gives false even if the From date
    // has month 3; another range gives true with month 3 and false with month 0.
    const bool hasStart = settings.GetDateRange() != kAllDates && settings.GetFromDate().GetMonth() != 0;
    for (short period : {kPrevPeriod, kPrevYear, kYearToDate}) Allow(period, hasStart);
    // This has to follow the loop, because it goes by the state of the periods. With all dates the
    // loop turns off kPrevPeriod, and only then can 10209 and 10210 follow it.
    UpdateDependentOptions();
}

CRMProfitAndLossSummaryDisplay::CRMProfitAndLossSummaryDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMSummaryDisplay(dialog, subFormId) {
    Offer(kProfitAndLossOptions);
}

CRMPayrollSummaryDisplay::CRMPayrollSummaryDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMSummaryDisplay(dialog, subFormId) {
    Offer(kPayrollOptions);
}

CRMPayrollLiabilitiesSummaryDisplay::CRMPayrollLiabilitiesSummaryDisplay(CReportModifierForm* dialog,
                                                                         short subFormId)
    : CRMSummaryDisplay(dialog, subFormId) {
    Offer(kPaidThrough);
}

CRMCustomSummaryDisplay::CRMCustomSummaryDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMSummaryDisplay(dialog, subFormId) {
    Offer(kCustomOptions);
}

// The report begins with a filter on income and expenses, which who stays on this page never sees.
void CRMCustomSummaryDisplay::OnDataChanged(short objectId) {
    // The base comes first, as it changes the filter when an axis changes; the check below then
    // fetches the filter anew.
    CRMSummaryDisplay::OnDataChanged(objectId);
    if (objectId != kColumnAxis && objectId != kRowAxis) return;
    const P& settings = *GetWorkingCopy();
    // The working copy already holds the new axis, so reading the side that belongs to the changed
    // control gives the user's choice.
    const AxisType chosen = objectId == kRowAxis ? settings.GetRowAxis() : settings.GetColumnAxis();
    RptCheckAxisAndFilter(chosen, axis::kSummary, settings.GetTCritEdit(), true,
                          settings.GetStandardReport());
}

CRMAgingSummaryDisplay::CRMAgingSummaryDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMSummaryDisplay(dialog, subFormId) {
    Offer(kAgingOptions);
}

CRMTimeSummaryDisplay::CRMTimeSummaryDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMSummaryDisplay(dialog, subFormId) {
    Offer(kTimeOptions);
}

void CRMTimeSummaryDisplay::OnDataChanged(short objectId) {
    // The base does not know this control. Other changes go to the base, whose call of
    // UpdateColumnOptions is virtual and ends up in the version below.
    if (objectId == kTimeGrouping) return UpdateColumnOptions();
    CRMSummaryDisplay::OnDataChanged(objectId);
}

void CRMTimeSummaryDisplay::UpdateColumnOptions() {
    auto* settings = WorkingCopyAs<CRPTimeSummary>();
    // Groupings 3 and 4 allow a single order of rows. Settings of another class count as having a
    // free order, which also guards the uses of the pointer below.
    const bool hasOneOrder = settings && (settings->GetFmtChoice() == 3 || settings->GetFmtChoice() == 4);
    if (hasOneOrder) {
        // The default order is taken from the report's default settings. If there are none, or
        // they cannot be sorted, the working copy's own default serves.
        const auto* defaults = dynamic_cast<const Sortable*>(settings->GetDefaultReportProperties());
        settings->SetSortBy((defaults ? defaults : settings)->GetDefaultSortID());
        settings->SetSortOrder(false);
    }
    // The refresh shows the order just written. After a change from grouping 3 to 2 the controls
    // can be used again, but the user's earlier order is not brought back.
    for (short object : {kSortBy, kAscending, kDescending}) {
        (hasOneOrder ? FormMgrDisableObj : FormMgrEnableObj)(GetFormMgr(), object);
        FormMgrRefreshObj(GetFormMgr(), object);
    }
    CRMSummaryDisplay::UpdateColumnOptions();
}

CRMSalesByItemSummaryDisplay::CRMSalesByItemSummaryDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMSummaryDisplay(dialog, subFormId) {
    Offer(kSalesOptions);
}

void CRMSalesByItemSummaryDisplay::OnDataChanged(short objectId) {
    // Only these two controls have others depending on them in kSalesOptions. The base's handling
    // of dates and axes is left out on this page.
    if (objectId == kCostOfGoods || objectId == kGrossMargin) UpdateColumnOptions();
}

// Drops the base's rule about a start date, so period columns are not governed here. The inherited
// StartTab and InitializeFields reach this version too.
void CRMSalesByItemSummaryDisplay::UpdateColumnOptions() { UpdateDependentOptions(); }

// ---- Budgets and forecasts

CRMBudgetDisplay::CRMBudgetDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMSortableSummaryDisplay(dialog, subFormId) {
    Offer(kBudgetOptions);
}

void CRMBudgetDisplay::StartTab() {
    if (GetFormMgr()) UpdateDependentOptions();
}

// Takes the place of the base's InitializeFields without calling it, so a step added there does
// not reach the pages of budgets and forecasts.
void CRMBudgetDisplay::InitializeFields() {
    SetCurrencyLabels();
    DateRangeHasChanged();
    UpdateDependentOptions();
}

void CRMBudgetDisplay::OnDataChanged(short objectId) {
    // In the budget table options depend on kActuals alone, so no other change can affect them.
    if (objectId == kActuals) UpdateDependentOptions();
}

void CRMForecastDisplay::InitializeFields() {
    constexpr int kOfForecast = 137, kOfBoth = 139;
    CRMBudgetDisplay::InitializeFields();
    // The budget's page is set up first and then this one title is replaced. The control keeps its
    // id and its setting from the budget table; only the words differ.
    FormMgrSetObjTitle(GetFormMgr(), kPctOfBudget, ForecastLabel(*GetWorkingCopy(), kOfForecast, kOfBoth));
}

bool CRMForecastDisplay::CAdvancedForm::OnCreate(FormWinTag* form) {
    constexpr int kWithForecasts = 138, kWithEither = 140;
    // Chooses by the same test as the page's own label, so that the page and its advanced form
    // speak alike: string 140 beside a budget, 138 otherwise.
    FormWinSetObjTitle(form, kOnlyBudgeted, ForecastLabel(*settings_, kWithForecasts, kWithEither));
    return true;
}
