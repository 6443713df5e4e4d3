// The pages of Modify Report that mileage reports have of their own.
#pragma once
#include "ui/customise/filterspage.h"
#include "ui/customise/summarypages.h"

// Dates, periods and order; its form offers no subcolumns.
class CRMTripSummaryDisplay : public CRMSummaryDisplay {
public:
    using CRMSummaryDisplay::CRMSummaryDisplay;
};

// The same, and the miles by billing status.
class CRMTripByJobSummaryDisplay : public CRMTripSummaryDisplay {
public:
    enum Object : short { kBilled = 10220, kUnbilled, kNotBillable };
    CRMTripByJobSummaryDisplay(CReportModifierForm* dialog, short subFormId);
};

// The filter of trips.
class CRMTripFilters : public CRMFilters {
public:
    using CRMFilters::CRMFilters;
    void ResetProperties() override;

protected:
    void AddElements(IFilterElementSink& sink) override;
    CMemorizableFilterBag ReadFilters() const override;
    void WriteFilters(const CMemorizableFilterBag& filters) override;
};
