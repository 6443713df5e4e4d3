// The cells of mileage summaries: sums over trips.
#include "engine/manager/generation.h"
#include "engine/report/regeneration.h"
#include "engine/transactions/periodsofline.h"
#include "engine/transactions/rpttx.h"
#include "host/business/mileagerates.h"
#include "host/journal/transaction.h"
#include "reports/special/tripreports.h"
#include "ui/customise/displaypage.h"
#include "ui/window/layouttoolbars.h"

namespace DDM {
namespace {

// Sums trips into cells by row, period and sub-column, without keeping the trips. OnPopulate
// passes each trip to UpdateReportForTrip, which finds its row and periods and leaves the
// sub-columns to UpdateCells. Later additions and deletions reach the same code through
// FollowTrip, with `add` telling the direction, so a deletion undoes an addition as long as the
// axes and the shown values are the same. When the report is due to be regenerated, FollowTrip
// defers to that instead.
BalType MilesOf(const CTripRecord& trip) { return trip.GetTotalMiles(); }
BalType ExpenseOf(const CTripRecord& trip) { return trip.GetTaxAmount(); }
BalType BillableAmountOf(const CTripRecord& trip) { return trip.GetBillingAmount(); }

// The sub-columns, in their order.
struct TripValue {
    // Points to the option in compareOptions that switches this sub-column on.
    bool CompareColTag::*isShown;
    BalType (*of)(const CTripRecord& trip);
    int billing;  // only of trips with this status; 0: of all
};
// clang-format off
constexpr TripValue kValues[] = {
    {&CompareColTag::miles,            MilesOf,          0},
    {&CompareColTag::mileageExpense,   ExpenseOf,        0},
    {&CompareColTag::billableAmount,   BillableAmountOf, 0},
    {&CompareColTag::billedMiles,      MilesOf,          kTripBilled},
    {&CompareColTag::unbilledMiles,    MilesOf,          kTripBillable},
    {&CompareColTag::notBillableMiles, MilesOf,          kTripNotBillable},
};
// clang-format on

void Count(NodeTreeTag& axis, NodeCount node, bool add) {
    (add ? IncTxRefCount : DecTxRefCount)(&axis, node, NODELINKPTR_NULL, nullptr);
}

// Sub-columns are numbered by walking kValues, so its order must match that of the sub-column
// axis. A hidden value takes no number. With miles, billed and unbilled miles shown and no base,
// these are 0, 1 and 2, and a billable trip of 30 miles adds 30 to 0 and 2.
void UpdateCells(ReportDefTag* report, const CTripRecord& trip, NodeCount row, NodeCount column, bool add) {
    NodeCount subColumn = report->subColumnBase == NODELINKPTR_NULL ? 0 : report->subColumnBase;
    for (const TripValue& value : kValues) {
        if (!(report->compareOptions.*value.isShown)) continue;
        if (value.billing == 0 || value.billing == trip.GetBillingStatus()) {
            (add ? AddBalToArray : SubBalFromArray)(report, *report->hData, value.of(trip), row, column,
                                                    subColumn);
            Count(*report->hSubColAxis, subColumn, add);
        }
        // This stands outside the test of the status: a shown value that does not apply to the
        // trip still takes up its place, or the values after it would land one sub-column too
        // early.
        ++subColumn;
    }
    // Row and column are counted once for each call, however many values are shown, and even if
    // none applied.
    Count(*report->hRowAxis, row, add);
    Count(*report->hColAxis, column, add);
}

}  // namespace

CTripSummaryReport::CTripSummaryReport() { SetBooleanProperty(ReportKeyTag::GroupTitlesAtEveryLevel, true); }

void CTripSummaryReport::InitTripSummary(ReportDefTag* def, AxisType rows, const char* helpID) {
    constexpr int kPeriodsAsColumns = 1507;
    InitTripReport(def, rows, helpID);
    def->reportType = RT_SUMMARY;
    def->colAxisPickID = kPeriodsAsColumns;
    def->compareOptions.qtyOnly = true;  // no column of plain amounts
    def->compareOptions.miles = true;
    def->bits.Add({RptBit::RegenOnAdded, RptBit::RegenOnDeleted, RptBit::RegenOnChanged});
}

ToolbarTag* CTripSummaryReport::CreateToolbar(ReportDefTag* report) { return DoSummaryToolbar(report); }

std::unique_ptr<CReportProperties> CTripSummaryReport::CreateProperties(ReportDefTag* report) {
    constexpr ReportPropertyTag kTripSummarySettings{31};
    return CReportProperties::Create(report, kTripSummarySettings);
}

std::unique_ptr<CReportModifierForm::CSubForm> CTripSummaryReport::CreateDisplaySubForm(
    CReportModifierForm* form) {
    constexpr ReportDisplayTag kTripsPage{25};
    constexpr short kForm = 10136;
    return CRMDisplay::Create(form, kTripsPage, kForm);
}

MsgValue CTripSummaryReport::OnCreateReport(ReportDefTag* report, MsgValue, MsgValue) {
    report->compareOptions.miles = true;  // whatever a stored report says: the other values stand beside it
    InstallClientCallback(report);
    return CreateSummaryReport(&report->tree, report);
}

MsgValue CTripSummaryReport::OnPopulate(TreeTAG* tree, MsgValue cells, MsgValue) {
    CTripReportDef* report = TripReportOf(tree->hReport);
    // FollowTrip takes a null hData to mean that there are no cells to update yet.
    report->hData = cells.To<CellArray>();
    if (!ReadTrips(report)) return 1;
    const std::unique_ptr<CTripQuery> query = std::move(report->m_pQuery);  // the sums are all that is kept
    const CTripQueryResult& trips = query->GetResult();
    for (std::size_t i = 0; i < trips.size(); ++i) UpdateReportForTrip(report, trips[i], true);
    return 0;
}

void CTripSummaryReport::UpdateReportForTrip(CTripReportDef* report, const CTripRecord& trip, bool add) {
    const NodeCount row = FindTrip(*report->hRowAxis, trip);
    if (row == NODELINKPTR_NULL) return;
    TargType day;
    // The end date alone decides the period: with months as columns, a trip from 30 January to 2
    // February counts wholly in February. PeriodsOfLine can name more than one column, and the
    // trip is then counted in full in each.
    day.SetDate(trip.GetEndDate());
    for (const NodeCount column : PeriodsOfLine(report, *report->hColAxis, day))
        UpdateCells(report, trip, row, column, add);
}

void CTripSummaryReport::FollowTrip(CTripReportDef* report, const CTripRecord& trip, bool add, bool refresh) {
    // Trips outside the filter are dropped first, so they do not cause a regeneration either.
    if (!report->hData || !ShowsTrip(report, trip)) return;
    // A report about to be computed anew reads its trips again, so its cells are left alone here.
    if (ReportShouldRegen(report)) return DeferRegenReport(report, true);
    UpdateReportForTrip(report, trip, add);
    // Without `refresh` the cells are already changed, but the recalculation is left to a later
    // call.
    if (refresh) RecalcAndRefresh(report);
}

void CTripSummaryReport::TripAdded(CTripReportDef* report, const CTripRecord* trip, bool refresh) {
    FollowTrip(report, *trip, true, refresh);
}

void CTripSummaryReport::TripDeleted(CTripReportDef* report, const CTripRecord* trip, bool refresh) {
    FollowTrip(report, *trip, false, refresh);
}

MsgValue CTripSummaryReport::OnRecalcStart(TreeTAG* tree, MsgValue, MsgValue) {
    SummaryRecalcStart(tree->hReport);
    return 0;
}

MsgValue CTripSummaryReport::OnRecalcDone(TreeTAG* tree, MsgValue, MsgValue) {
    return SummaryRecalcDone(tree->hReport);
}

MsgValue CTripSummaryReport::OnKiroZoom(TreeTAG* tree, MsgValue cell, MsgValue) {
    // The whole cell is passed on, unlike in the detail report, which passes only the row of a
    // group.
    DoTripKiroZoom(TripReportOf(tree->hReport), *cell.To<KiroZoomInfo>());
    return 0;
}

}  // namespace DDM
