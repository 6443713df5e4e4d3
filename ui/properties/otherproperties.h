// Settings of reconciliation reports, whose default subtitle names account and statement, and of unrealized
// gains, which carry the exchange rates that the user entered.
#pragma once
#include "engine/transactions/exchangerateform.h"
#include "ui/properties/summaryproperties.h"
#include "ui/properties/transactionproperties.h"

class CExchangeRateForm;

class CRPReconcile : public virtual CRPTransaction {
public:
    explicit CRPReconcile(ReportDefTag* report);
    void UpdateDefaultSubtitle();  // "Checking, Period Ending 01/31/2024"
};

class CRPReconcileDiscrepancy : public virtual CRPTransaction {
public:
    explicit CRPReconcileDiscrepancy(ReportDefTag* report);
    void UpdateDefaultSubtitle();  // "Checking"
};

class CRPReconcileSmry : public virtual CRPSummary {
public:
    explicit CRPReconcileSmry(ReportDefTag* report);
    void UpdateDefaultSubtitle();
};

class CRPUnrealizedGLProperty : public virtual CReportProperties {
public:
    explicit CRPUnrealizedGLProperty(ReportDefTag* report);
    ~CRPUnrealizedGLProperty() override;
    bool operator==(const CReportProperties& other) const override;
    // Rates that the user accepted go to the report, with their day; a report's rates go to a free object's
    // form.
    void Copy(const CReportProperties* other) override;
    void ShowExchangeRateForm();

private:
    std::unique_ptr<CExchangeRateForm> form_;  // null until first used
    bool isAccepted_ = false;
};
