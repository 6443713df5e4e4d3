// Settings of aging and collections reports: how many days a column holds, and what counts as past due.
#pragma once
#include "ui/properties/summaryproperties.h"
#include "ui/properties/transactionproperties.h"

class CRPAging : public virtual CReportProperties {
public:
    explicit CRPAging(ReportDefTag* report);

    const int& GetDaysPerAgingPeriod() const { return daysPerPeriod_; }
    std::int32_t SetDaysPerAgingPeriod(const int& days, CBFunctor0 caller = {});
    const int& GetAgeThroughDays() const { return throughDays_; }  // the last column begins there
    std::int32_t SetAgeThroughDays(const int& days, CBFunctor0 caller = {});
    BinderPtr DaysPerAgingPeriodBinder();
    BinderPtr AgeThroughDaysBinder();

private:
    int daysPerPeriod_ = 0;
    int throughDays_ = 0;
};

class CRPAgingSummary : public virtual CRPAging, public virtual CRPSummary {
public:
    explicit CRPAgingSummary(ReportDefTag* report);
};

class CRPAgingDetail : public virtual CRPAging, public virtual CRPTransaction {
public:
    explicit CRPAgingDetail(ReportDefTag* report);
};

// The days past due stand in the report and in its filter; a change of one changes the other.
class CRPCollections : public virtual CRPTransaction {
public:
    explicit CRPCollections(ReportDefTag* report);
    std::int32_t SetTCritEdit(const CTCritEditWrapper& filter, CBFunctor0 caller = {}) override;

    const int& GetPastDueDays() const { return pastDueDays_; }
    std::int32_t SetPastDueDays(const int& days, CBFunctor0 caller = {});
    std::int32_t ValidatePastDueDays(const int& days) const;  // what a filter can hold

private:
    int pastDueDays_ = 0;
};
