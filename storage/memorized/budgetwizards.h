// The questions before a budget or forecast report: which budget, and in which layout.
//
// A wizard lives for one command: it reads the company's budgets, is run once, and is then asked what was
// chosen. Without a screen nobody is asked: the plainest budget of this year is taken, by account and month.
#pragma once
#include "engine/report/rptdef.h"
#include "host/forms/wizard.h"

inline constexpr HRESULT kNoBudgets = HRESULT(0x80042632), kBudgetWizardCancelled = HRESULT(0x80042633);
inline constexpr HRESULT kNoForecasts = HRESULT(0x80042640), kForecastWizardCancelled = HRESULT(0x80042641);

struct BudgetPickListDataTag {
    std::int32_t header = 0;  // as EncodeBudgetHeaderRecNum packs it
    TString name;
};

// What the two wizards have in common.
class CPlanReportWizard : public CWizardIF {
public:
    // S_OK: finished. Else there is nothing to choose from, or the user cancelled.
    [[nodiscard]] HRESULT Run();
    int GetSelectedBudget() const;  // its header number; 0: none
    unsigned rows{}, columns{};     // as in BudgetSelection

    void OnPaneCreated(FormMgrTag* pane, short paneId) override;
    bool OnNextPane(short paneId, short* next) override;
    void OnFieldChanged(FormMgrTag* pane, short objectId) override;

protected:
    struct Look {
        short form, budgetPage, layoutPage;
        HRESULT nothingToChoose, cancelled;
    };
    CPlanReportWizard(StandardReportType type, const Look& look, bool forecasts);
    void TakeLayoutChoice();
    void TakeLayoutOfBudget();

    std::vector<BudgetPickListDataTag> budgets_;  // the latest year first
    int selected_ = 0;
    int layout_ = 0;  // entry of the list of layouts

private:
    int PlainestBudget() const;
    void ShowLayouts();
    void ShowPicture();

    const StandardReportType type_;
    const Look look_;
    FormMgrTag* layoutPane_ = nullptr;  // while the wizard runs, from the page's first visit
};

class CBudgetReportWizard : public CPlanReportWizard {
public:
    explicit CBudgetReportWizard(int reportType);
    // Chooses that row with the layout of its kind of budget, without a question. kNoBudgets: no such row.
    [[nodiscard]] HRESULT SelectBudget(int row);
    bool OnNextPane(short paneId, short* next) override;
};

class CForecastReportWizard : public CPlanReportWizard {
public:
    explicit CForecastReportWizard(int reportType);
    bool OnFinish() override;
};
