// The four mileage reports: by vehicle and by job, each as a summary and with its trips.
//
// They read trips (host/business/mileage.h), not transactions, so they fill their cells and lines themselves.
// An open one works each added, changed or deleted trip in, without being computed anew.
#pragma once
#include "engine/axes/drilldown.h"
#include "engine/definitions/ddm.h"
#include "host/business/mileagerates.h"

namespace DDM {

// Registers the four types.
void AddTripReports(ReportDefinitionManager& manager);

class CTripReport : public ReportDefinitionTemplate {
public:
    // `refresh`: the view shows it at once.
    virtual void TripAdded(CTripReportDef* report, const CTripRecord* trip, bool refresh) = 0;
    virtual void TripDeleted(CTripReportDef* report, const CTripRecord* trip, bool refresh) = 0;
    virtual void TripChanged(CTripReportDef* report, const CTripRecord* before, const CTripRecord* after);
    virtual void Regenerate(CTripReportDef* report);  // not while its view is being refreshed

    MsgValue OnFixUpRowParents(TreeTAG* tree, MsgValue, MsgValue) override;
    int OnMemorize(ReportDefTag* report, std::unique_ptr<UTagBufWriter>& buffer) override;
    int OnRecallMemorized(ReportDefTag* report, UTagBufReader& buffer) override;
    ReportDefSize GetReportDefSize() const override { return ReportDefSize::CTripReportDef; }
    ProgramFeatureBucket GetFeatureBucket() const override { return ProgramFeatureBucket::Company; }
    std::unique_ptr<CReportModifierForm::CSubForm> CreateFiltersSubForm(CReportModifierForm* form) override;

protected:
    CTripReport();

    // What all four begin with: the rows, the range of dates in its calendar, and the help topic.
    static void InitTripReport(ReportDefTag* def, AxisType rows, const char* helpID);
    static void InstallClientCallback(ReportDefTag* report);

    // Fills m_pQuery with the trips that the report shows. False, and no query: they could not be read.
    [[nodiscard]] static bool ReadTrips(CTripReportDef* report);
    static bool ShowsTrip(const CTripReportDef* report, const CTripRecord& trip);
    // The trip's vehicle or customer on that axis; NODELINKPTR_NULL: it has no node there.
    static NodeCount FindTrip(NodeTreeTag& axis, const CTripRecord& trip);

    void RecalcAndRefresh(CTripReportDef* report);
    // Opens the trips behind a cell or a group.
    static void DoTripKiroZoom(CTripReportDef* report, const KiroZoomInfo& cell);
};

// A row for each vehicle or job, periods as columns, and in each of them miles and what they count.
class CTripSummaryReport : public CTripReport {
public:
    void TripAdded(CTripReportDef* report, const CTripRecord* trip, bool refresh) override;
    void TripDeleted(CTripReportDef* report, const CTripRecord* trip, bool refresh) override;

    std::uint8_t GetTreeType() const override { return 0; }
    MsgValue OnCreateReport(ReportDefTag* report, MsgValue, MsgValue) override;
    MsgValue OnPopulate(TreeTAG* tree, MsgValue cells, MsgValue) override;
    MsgValue OnKiroZoom(TreeTAG* tree, MsgValue cell, MsgValue) override;
    MsgValue OnRecalcStart(TreeTAG* tree, MsgValue, MsgValue) override;
    MsgValue OnRecalcDone(TreeTAG* tree, MsgValue, MsgValue) override;
    ToolbarTag* CreateToolbar(ReportDefTag* report) override;
    std::unique_ptr<CReportProperties> CreateProperties(ReportDefTag* report) override;
    std::unique_ptr<CReportModifierForm::CSubForm> CreateDisplaySubForm(CReportModifierForm* form) override;

protected:
    CTripSummaryReport();
    static void InitTripSummary(ReportDefTag* def, AxisType rows, const char* helpID);

private:
    // Puts the trip into its cells or takes it out of them. One without a row is left out.
    static void UpdateReportForTrip(CTripReportDef* report, const CTripRecord& trip, bool add);
    void FollowTrip(CTripReportDef* report, const CTripRecord& trip, bool add, bool refresh);
};

// A line for each trip, grouped by vehicle or job. The lines are the result of m_pQuery, in its order.
class CTripDetailReport : public CTripReport {
public:
    enum Column {  // positions in the dictionary
        kMargin,
        kVehicle,
        kStartDate,
        kEndDate,
        kOdometerStart,
        kOdometerEnd,
        kTotalMiles,
        kCustomer,
        kItem,
        kBillingStatus,
        kClass,
        kNotes,
        kMileageRate,
        kMileageExpense,
        kSalesPrice,
        kAmount
    };

    void TripAdded(CTripReportDef* report, const CTripRecord* trip, bool refresh) override;
    void TripDeleted(CTripReportDef* report, const CTripRecord* trip, bool refresh) override;

    std::uint8_t GetTreeType() const override { return 1; }
    MsgValue OnCreateReport(ReportDefTag* report, MsgValue, MsgValue) override;
    MsgValue OnGetTransDict(TreeTAG* tree, MsgValue, MsgValue) override;
    MsgValue OnPopulate(TreeTAG* tree, MsgValue cells, MsgValue) override;
    MsgValue OnGetTransLine(TreeTAG* tree, MsgValue request, MsgValue) override;
    MsgValue OnGetTransHeader(TreeTAG* tree, MsgValue request, MsgValue cells) override;
    MsgValue OnGetTransFooter(TreeTAG* tree, MsgValue request, MsgValue cells) override;
    MsgValue OnGetTransLineFormula(TreeTAG* tree, MsgValue request, MsgValue renderer) override;
    MsgValue OnGetTransFooterFormula(TreeTAG* tree, MsgValue request, MsgValue renderer) override;
    MsgValue OnKiroZoom(TreeTAG* tree, MsgValue cell, MsgValue) override;
    MsgValue OnRecalcDone(TreeTAG* tree, MsgValue, MsgValue) override;
    ToolbarTag* CreateToolbar(ReportDefTag* report) override;
    std::unique_ptr<CReportProperties> CreateProperties(ReportDefTag* report) override;
    std::unique_ptr<CReportModifierForm::CSubForm> CreateDisplaySubForm(CReportModifierForm* form) override;

protected:
    virtual void SortTrips(CTripQueryResult& trips) const = 0;  // as the rows stand
    // `prev` hands on the filter of its drill-down.
    static void InitTripDetail(ReportDefTag* def, const ReportDefTag* prev, AxisType rows, const char* helpID,
                               std::initializer_list<Column> shown);

private:
    // Counts the line of a trip in its group and the groups above, or takes it out of them.
    static void AddTripToDetailAxis(CTripReportDef* report, const CTripRecord& trip, NodeCount line,
                                    bool add);
    static void DetailReportKiroZoom(CTripReportDef* report, const KiroZoomInfo& cell);
};

// The record of a report of one of the four types.
inline CTripReportDef* TripReportOf(ReportDefTag* report) { return &dynamic_cast<CTripReportDef&>(*report); }

}  // namespace DDM

// Keeps a mileage report current.
class CRptTripHandler : public CNotify<CNotifyDataTrip>, public CNotify<CNotifyMileageOutOfDate> {
public:
    explicit CRptTripHandler(ReportDefTag* report);
    void Notify(const CNotifyDataTrip* change) override;
    void Notify(const CNotifyMileageOutOfDate*) override;

private:
    ReportDefTag* report_;
};
