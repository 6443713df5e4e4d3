// The Display pages of summary reports: the order of their rows, their columns and subcolumns.
//
// A subcolumn that makes no sense (a change without the period it compares with, a previous year of all
// dates) is turned off in the working copy and grey. It stays off when it is allowed again.
#pragma once
#include "ui/customise/displaypage.h"
#include "ui/properties/summaryproperties.h"

class CRMSortableSummaryDisplay : public CRMDisplay {
public:
    CRMSortableSummaryDisplay(CReportModifierForm* dialog, short subFormId);
    void StartUI() override;
    void OnDataChanged(short objectId) override;

protected:
    void AddOwnFields(std::vector<Field>& fields) override;
    virtual void FillSortByList();  // "Default" and "Total"

private:
    PickListPtr sortList_ = PickListNew();
};

class CRMSummaryDisplay : public CRMSortableSummaryDisplay {
public:
    CRMSummaryDisplay(CReportModifierForm* dialog, short subFormId);
    void StartTab() override;
    void InitializeFields() override;
    void OnDataChanged(short objectId) override;

protected:
    virtual void UpdateColumnOptions();
    virtual bool OffersTransactionCurrency() const;  // where the company has several
};

// These three show less than their base; their forms and settings classes say what.
class CRMBalanceSheetSummaryDisplay : public CRMSummaryDisplay {
public:
    using CRMSummaryDisplay::CRMSummaryDisplay;
};
class CRMEmployeeEarningsSummaryDisplay : public CRMSummaryDisplay {
public:
    using CRMSummaryDisplay::CRMSummaryDisplay;
};
class CRM1099SummaryDisplay : public CRMSummaryDisplay {
public:
    using CRMSummaryDisplay::CRMSummaryDisplay;
};

class CRMProfitAndLossSummaryDisplay : public CRMSummaryDisplay {
public:
    CRMProfitAndLossSummaryDisplay(CReportModifierForm* dialog, short subFormId);
};

class CRMPayrollSummaryDisplay : public CRMSummaryDisplay {
public:
    CRMPayrollSummaryDisplay(CReportModifierForm* dialog, short subFormId);
};

// "Paid Through" in place of the report's dates.
class CRMPayrollLiabilitiesSummaryDisplay : public CRMSummaryDisplay {
public:
    CRMPayrollLiabilitiesSummaryDisplay(CReportModifierForm* dialog, short subFormId);
};

class CRMCustomSummaryDisplay : public CRMSummaryDisplay {
public:
    CRMCustomSummaryDisplay(CReportModifierForm* dialog, short subFormId);
    void OnDataChanged(short objectId) override;
};

class CRMTimeSummaryDisplay : public CRMSummaryDisplay {
public:
    CRMTimeSummaryDisplay(CReportModifierForm* dialog, short subFormId);
    void OnDataChanged(short objectId) override;

protected:
    void UpdateColumnOptions() override;  // some groupings of time have one order only
};

class CRMSalesByItemSummaryDisplay : public CRMSummaryDisplay {
public:
    CRMSalesByItemSummaryDisplay(CReportModifierForm* dialog, short subFormId);
    void OnDataChanged(short objectId) override;

protected:
    void UpdateColumnOptions() override;
};

class CRMAgingSummaryDisplay : public CRMSummaryDisplay {
public:
    CRMAgingSummaryDisplay(CReportModifierForm* dialog, short subFormId);
    int GetAdvancedFormID() const override { return CAdvancedForm::kAging; }

protected:
    bool OffersTransactionCurrency() const override { return true; }
};

// Budgets need both dates: their fields cannot be left empty.
class CRMBudgetDisplay : public CRMSortableSummaryDisplay {
public:
    CRMBudgetDisplay(CReportModifierForm* dialog, short subFormId);
    void StartTab() override;
    void InitializeFields() override;
    void OnDataChanged(short objectId) override;
    int GetAdvancedFormID() const override { return CAdvancedForm::kBudget; }
};

// The same in the words of forecasts.
class CRMForecastDisplay : public CRMBudgetDisplay {
public:
    class CAdvancedForm : public CRMBudgetDisplay::CAdvancedForm {
    public:
        using CRMBudgetDisplay::CAdvancedForm::CAdvancedForm;

    protected:
        bool OnCreate(FormWinTag* form) override;
    };

    using CRMBudgetDisplay::CRMBudgetDisplay;
    void InitializeFields() override;
};
