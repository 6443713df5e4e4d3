#include "ui/customise/trippages.h"

#include "ui/properties/tripproperties.h"

namespace {

using Page = CRMTripByJobSummaryDisplay;
using pageoptions::Switch;

constexpr pageoptions::Option kMilesByStatus[] = {
    Switch<&CRPTripSummary::GetBilled, &CRPTripSummary::SetBilled>(Page::kBilled),
    Switch<&CRPTripSummary::GetUnbilled, &CRPTripSummary::SetUnbilled>(Page::kUnbilled),
    Switch<&CRPTripSummary::GetNotBillable, &CRPTripSummary::SetNotBillable>(Page::kNotBillable),
};

// Null, after an internal error, when the working copy is of another family.
CRPTrip* TripSettingsOf(const CRMFilters& page) {
    constexpr int kNoTripSettings = 2205, kDetail = 501;
    auto* settings = dynamic_cast<CRPTrip*>(page.GetWorkingCopy());
    if (!settings) ErrorHandler(kNoTripSettings, kDetail);
    return settings;
}

}  // namespace

CRMTripByJobSummaryDisplay::CRMTripByJobSummaryDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMTripSummaryDisplay(dialog, subFormId) {
    Offer(kMilesByStatus);
}

void CRMTripFilters::AddElements(IFilterElementSink& sink) {
    CTripCriteriaDictionary dictionary(GetWorkingCopy()->GetStandardReport());
    dictionary.SetDictEntries(ReadFilters());
    AddTargetFilterUIs(sink, dictionary);
}

CMemorizableFilterBag CRMTripFilters::ReadFilters() const {
    CMemorizableFilterBag filters;
    if (const CRPTrip* settings = TripSettingsOf(*this))
        settings->GetTripCriteria().WriteToFilterBag(filters);
    return filters;
}

void CRMTripFilters::WriteFilters(const CMemorizableFilterBag& filters) {
    CRPTrip* settings = TripSettingsOf(*this);
    if (!settings) return;
    CTripCriteria criteria = settings->GetTripCriteria();
    criteria.ReadFromFilterBag(filters);
    settings->SetTripCriteria(criteria);
}

void CRMTripFilters::ResetProperties() {
    CRPTrip* settings = TripSettingsOf(*this);
    if (!settings) return;
    if (const auto* defaults = dynamic_cast<const CRPTrip*>(settings->GetDefaultReportProperties()))
        settings->SetTripCriteria(defaults->GetTripCriteria());
}
