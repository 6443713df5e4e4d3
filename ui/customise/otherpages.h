// Display pages that add a few options to the date range: the cash flow forecast, job and item
// profitability, estimates, unrealized gains, pay changes and bin locations.
#pragma once
#include "ui/customise/displaypage.h"

class CRMCashFlowForecastDisplay : public CRMDisplay {
public:
    CRMCashFlowForecastDisplay(CReportModifierForm* dialog, short subFormId);
};

class CRMProfitabilityDisplay : public CRMDisplay {
public:
    CRMProfitabilityDisplay(CReportModifierForm* dialog, short subFormId);
};

class CRMItemProfitabilityDisplay : public CRMProfitabilityDisplay {
public:
    CRMItemProfitabilityDisplay(CReportModifierForm* dialog, short subFormId);
};

class CRMEstimatesVsActualsDisplay : public CRMDisplay {
public:
    CRMEstimatesVsActualsDisplay(CReportModifierForm* dialog, short subFormId);
    void InitializeFields() override;
};

// Work in progress: how complete each job is.
class CRMWIPDisplay : public CRMDisplay {
public:
    CRMWIPDisplay(CReportModifierForm* dialog, short subFormId);
};

class CRMCostToCompleteDisplay : public CRMDisplay {
public:
    using CRMDisplay::CRMDisplay;
};

// Only a button, which opens the form of date and exchange rates.
class CRMUnRealizedGLDisplay : public CRMDisplay {
public:
    using CRMDisplay::CRMDisplay;
    void ResetProperties() override {}
    FormClickReturnType OnObjClick(short objectId, std::int64_t p1, std::int64_t p2, short* extra) override;
};

class CRMPayChangeDisplay : public CRMDisplay {
public:
    CRMPayChangeDisplay(CReportModifierForm* dialog, short subFormId);
    bool Validate() override { return true; }
};

// For reports by site in a company with bin locations; made by whoever defines such a report, on form 10197.
class CRMRSBDisplay : public CRMDisplay {
public:
    CRMRSBDisplay(CReportModifierForm* dialog, short subFormId);
    bool SetOffsets(SubFormTag* subForm) override;
};
