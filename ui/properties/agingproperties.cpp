#include "ui/properties/agingproperties.h"

#include "ui/properties/bindings.h"
#include "ui/properties/internal/settingtable.h"

using properties::CopyOwn;
using properties::HaveEqualOwn;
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
    if (!report) return;
    daysPerPeriod_ = report->agingInterval;
    throughDays_ = report->agingThrough;
}

bool CRPAging::operator==(const CReportProperties& other) const {
    return CReportProperties::operator==(other) && HaveEqualOwn(*this, other, kAging);
}

void CRPAging::Copy(const CReportProperties* other) {
    CReportProperties::Copy(other);
    CopyOwn(*this, other, kAging);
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

CRPAgingSummary::CRPAgingSummary(ReportDefTag* report)
    : CReportProperties(report),
      CRPAging(report),
      CRPSortableSummary(report),
      CRPBalanceSheetSummary(report),
      CRPSummary(report) {}

bool CRPAgingSummary::operator==(const CReportProperties& other) const {
    return CRPAging::operator==(other) && CRPSummary::operator==(other);
}

void CRPAgingSummary::Copy(const CReportProperties* other) {
    CRPSummary::Copy(other);
    CRPAging::Copy(other);
}

CRPAgingDetail::CRPAgingDetail(ReportDefTag* report)
    : CReportProperties(report), CRPAging(report), CRPTransaction(report) {}

bool CRPAgingDetail::operator==(const CReportProperties& other) const {
    return CRPAging::operator==(other) && CRPTransaction::operator==(other);
}

void CRPAgingDetail::Copy(const CReportProperties* other) {
    CRPTransaction::Copy(other);
    CRPAging::Copy(other);
}

CRPCollections::CRPCollections(ReportDefTag* report) : CReportProperties(report), CRPTransaction(report) {
    if (report) pastDueDays_ = report->collectionsDaysPastDue;
}

bool CRPCollections::operator==(const CReportProperties& other) const {
    return CRPTransaction::operator==(other) && HaveEqualOwn(*this, other, kCollections);
}

void CRPCollections::Copy(const CReportProperties* other) {
    CRPTransaction::Copy(other);
    CopyOwn(*this, other, kCollections);
}

std::int32_t CRPCollections::ValidatePastDueDays(const int& days) const {
    return days >= 0 && days <= 0xFFFF ? 0 : E_INVALIDARG;
}

std::int32_t CRPCollections::SetPastDueDays(const int& days, CBFunctor0) {
    const std::int32_t status = ValidatePastDueDays(days);
    if (status < 0) return status;
    CTCritEditWrapper filter = GetTCritEdit();
    filter->critDaysPastDue = std::uint16_t(days);
    SetTCritEdit(filter);
    return status;
}

std::int32_t CRPCollections::SetTCritEdit(const CTCritEditWrapper& filter, CBFunctor0 caller) {
    const std::int32_t status = CReportProperties::SetTCritEdit(filter, caller);
    if (status < 0) return status;
    return Store(status, pastDueDays_, int(GetTCritEdit()->critDaysPastDue),
                 &ReportDefTag::collectionsDaysPastDue);
}
