/*
 * Keeps the day counts of aging and collections reports in step between the settings object and
 * its report. Each constructor adds its table of getters and setters to own_ and then loads the
 * starting values from the report, if there is one. The aging setters go straight to Store. The
 * days past due go through the filter instead: SetPastDueDays writes them there, and SetTCritEdit
 * reads them back and stores them, so a filter set from elsewhere takes the same path.
 */
#include "ui/properties/agingproperties.h"

#include "ui/properties/bindings.h"
#include "ui/properties/internal/settingtable.h"

using properties::Setting;

namespace {

constexpr std::tuple kAging = {
    Setting{&CRPAging::GetDaysPerAgingPeriod, &CRPAging::SetDaysPerAgingPeriod},
    Setting{&CRPAging::GetAgeThroughDays, &CRPAging::SetAgeThroughDays},
};
constexpr std::tuple kCollections = {
    Setting{&CRPCollections::GetPastDueDays, &CRPCollections::SetPastDueDays},
};

}  // namespace

CRPAging::CRPAging(ReportDefTag* report) : CReportProperties(report) {
    own_.push_back(properties::Own<CRPAging>(kAging));
    // The table is added before this return, so settings without a report still have it; their day
    // counts stay 0.
    if (!report) return;
    daysPerPeriod_ = report->agingInterval;
    throughDays_ = report->agingThrough;
}

std::int32_t CRPAging::SetDaysPerAgingPeriod(const int& days, CBFunctor0) {
    return Store(0, daysPerPeriod_, days, &ReportDefTag::agingInterval);
}

std::int32_t CRPAging::SetAgeThroughDays(const int& days, CBFunctor0) {
    return Store(0, throughDays_, days, &ReportDefTag::agingThrough);
}

CReportProperties::BinderPtr CRPAging::DaysPerAgingPeriodBinder() {
    return properties::Bind(this, &CRPAging::GetDaysPerAgingPeriod, &CRPAging::SetDaysPerAgingPeriod);
}

CReportProperties::BinderPtr CRPAging::AgeThroughDaysBinder() {
    return properties::Bind(this, &CRPAging::GetAgeThroughDays, &CRPAging::SetAgeThroughDays);
}

// The most derived class constructs all virtual bases itself, and the initializers in the classes
// between are then skipped. Each base must therefore be named here with the report.
CRPAgingSummary::CRPAgingSummary(ReportDefTag* report)
    : CReportProperties(report),
      CRPAging(report),
      CRPSortableSummary(report),
      CRPBalanceSheetSummary(report),
      CRPSummary(report) {}

CRPAgingDetail::CRPAgingDetail(ReportDefTag* report)
    : CReportProperties(report), CRPAging(report), CRPTransaction(report) {}

CRPCollections::CRPCollections(ReportDefTag* report) : CReportProperties(report), CRPTransaction(report) {
    own_.push_back(properties::Own<CRPCollections>(kCollections));
    if (report) pastDueDays_ = report->collectionsDaysPastDue;
}

std::int32_t CRPCollections::ValidatePastDueDays(const int& days) const {
    // The filter holds the days in 16 bits: 0 and 65535 pass, while -1 and 65536 are refused.
    return days >= 0 && days <= 0xFFFF ? 0 : E_INVALIDARG;
}

std::int32_t CRPCollections::SetPastDueDays(const int& days, CBFunctor0) {
    const std::int32_t status = ValidatePastDueDays(days);
    if (status < 0) return status;
    CTCritEditWrapper filter = GetTCritEdit();
    // Checked above, because the cast would otherwise turn 70000 into 4464.
    filter->critDaysPastDue = std::uint16_t(days);
    SetTCritEdit(filter);
    return status;
}

std::int32_t CRPCollections::SetTCritEdit(const CTCritEditWrapper& filter, CBFunctor0 caller) {
    const std::int32_t status = CReportProperties::SetTCritEdit(filter, caller);
    if (status < 0) return status;
    // Read from the filter the base now holds, after the base has agreed; a refusal leaves the old
    // days in place.
    return Store(status, pastDueDays_, int(GetTCritEdit()->critDaysPastDue),
                 &ReportDefTag::collectionsDaysPastDue);
}
