// Settings of mileage reports: their filter of trips, and the miles by billing status.
//
// The trip filter decides what is shown. Its dates are always the report's; its customers, items and classes
// are repeated in the filter of transactions, from which drill-downs start.
#pragma once
#include "ui/properties/summaryproperties.h"
#include "ui/properties/transactionproperties.h"

// Dates, customers, items and classes, from the one kind of filter into the other.
void PutIntoTransactionFilter(const CTripCriteria& trips, TCritEditTag& filter);
void TakeFromTransactionFilter(CTripCriteria& trips, const TCritEditTag& filter);

class CRPTrip : public virtual CReportProperties {
public:
    explicit CRPTrip(ReportDefTag* report);  // a CTripReportDef, or null
    ~CRPTrip() override;

    const CTripCriteria& GetTripCriteria() const { return criteria_; }
    std::int32_t SetTripCriteria(const CTripCriteria& criteria, CBFunctor0 caller = {});
    std::int32_t ValidateTripCriteria(const CTripCriteria&) const { return 0; }  // every filter

private:
    bool HasEqualOwn(const CRPTrip& other) const;
    void CopyOwn(const CRPTrip& other);
    void OnDateRangeChanged();

    CTripReportDef* trips_;
    CTripCriteria criteria_;
    CBFunctor0 dateListener_;
};

class CRPTripSummary : public virtual CRPTrip, public virtual CRPSummary {
public:
    explicit CRPTripSummary(ReportDefTag* report);

    const bool& GetBilled() const { return columns_.billedMiles; }
    std::int32_t SetBilled(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::billedMiles, on);
    }
    const bool& GetUnbilled() const { return columns_.unbilledMiles; }
    std::int32_t SetUnbilled(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::unbilledMiles, on);
    }
    const bool& GetNotBillable() const { return columns_.notBillableMiles; }
    std::int32_t SetNotBillable(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::notBillableMiles, on);
    }
};

class CRPTripDetail : public virtual CRPTrip, public virtual CRPTransaction {
public:
    explicit CRPTripDetail(ReportDefTag* report);
};
