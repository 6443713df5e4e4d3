/*
 * Keeps a trip report's criteria in step with the transaction filter and date range of the common
 * report settings. Criteria set here are translated into that filter; date changes come back
 * through a listener. The accepted dates always win over those in the criteria, and the result
 * goes to the trip report, if there is one.
 */
#include "ui/properties/tripproperties.h"

#include "host/criteria/selections.h"
#include "ui/properties/internal/settingtable.h"

namespace {

using properties::Setting;

constexpr std::tuple kMilesByStatus = {
    Setting{&CRPTripSummary::GetBilled, &CRPTripSummary::SetBilled},
    Setting{&CRPTripSummary::GetUnbilled, &CRPTripSummary::SetUnbilled},
    Setting{&CRPTripSummary::GetNotBillable, &CRPTripSummary::SetNotBillable},
};

// Trips choose among customers, transactions among all names, which have more fixed groups: the codes of
// single names begin elsewhere. To trips, a group of names means all customers.
void CopyNames(EdListCritTag& to, const EdListCritTag& from) {
    // Both counts are taken before the assignment overwrites to.
    const std::uint32_t firstOfFrom = EdListCritHowMany(from.listType, from.listOption);
    const std::uint32_t firstOfTo = EdListCritHowMany(to.listType, to.listOption);
    to = from;
    // Single names keep their place: if they begin at 5 in from and at 9 in to, 7 becomes 11.
    // Codes up to kSet stay unchanged.
    if (from.sel >= firstOfFrom)
        to.sel = from.sel - firstOfFrom + firstOfTo;
    else if (from.sel > criteria::kSet)
        to.sel = 0;
}

}  // namespace

// Replaces four criteria; the filter's others stay.
void PutIntoTransactionFilter(const CTripCriteria& trips, TCritEditTag& filter) {
    filter.dateCrit = trips.dateCrit;
    CopyNames(filter.critName, trips.customerCrit);
    filter.critItem = trips.billingItemCrit;
    filter.critClass = trips.classCrit;
}

void TakeFromTransactionFilter(CTripCriteria& trips, const TCritEditTag& filter) {
    trips.dateCrit = filter.dateCrit;
    CopyNames(trips.customerCrit, filter.critName);
    trips.billingItemCrit = filter.critItem;
    trips.classCrit = filter.critClass;
}

CRPTrip::CRPTrip(ReportDefTag* report)
    : CReportProperties(report),
      trips_(dynamic_cast<CTripReportDef*>(report)),
      dateListener_(this, &CRPTrip::OnDateRangeChanged) {
    own_.push_back(properties::Own<CRPTrip>(&CRPTrip::HasEqualOwn, &CRPTrip::CopyOwn));
    if (trips_) criteria_ = trips_->m_tripCrit;
    // The report's dates replace those of the trip criteria. The listener is joined last, when
    // criteria_ is complete.
    criteria_.dateCrit = GetDateCrit();
    AdviseDateRange(dateListener_);
}

// The listener points to this object and must not outlive it.
CRPTrip::~CRPTrip() { UnadviseDateRange(dateListener_); }

bool CRPTrip::HasEqualOwn(const CRPTrip& other) const {
    CTripCriteria criteria = other.criteria_;
    criteria.dateCrit = criteria_.dateCrit;  // the report's own dates, which have been compared
    return criteria_ == criteria;
}

void CRPTrip::CopyOwn(const CRPTrip& other) { SetTripCriteria(other.criteria_); }

std::int32_t CRPTrip::SetTripCriteria(const CTripCriteria& criteria, CBFunctor0 caller) {
    if (const std::int32_t status = ValidateTripCriteria(criteria); status < 0) return status;
    criteria_ = criteria;
    CTCritEditWrapper filter = GetTCritEdit();
    PutIntoTransactionFilter(criteria_, *filter);
    SetTCritEdit(filter, caller);
    // Also hands the criteria to the trip report.
    OnDateRangeChanged();  // the dates that were accepted count
    return 0;
}

void CRPTrip::OnDateRangeChanged() {
    criteria_.dateCrit = GetDateCrit();
    if (trips_) trips_->m_tripCrit = criteria_;
}

// Names the virtual bases because the most derived class constructs them.
CRPTripSummary::CRPTripSummary(ReportDefTag* report)
    : CReportProperties(report),
      CRPTrip(report),
      CRPSortableSummary(report),
      CRPBalanceSheetSummary(report),
      CRPSummary(report) {
    own_.push_back(properties::Own<CRPTripSummary>(kMilesByStatus));
}

CRPTripDetail::CRPTripDetail(ReportDefTag* report)
    : CReportProperties(report), CRPTrip(report), CRPTransaction(report) {}
