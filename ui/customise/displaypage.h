// The Display page of Modify Report in its simplest form (dates and basis), and the base of all others.
//
// A richer page offers more rows of options (pageoptions.h) in its constructor; binding them, their
// dependencies, the help lines under date ranges and Revert are done here for all. Create chooses class and
// form for a report.
#pragma once
#include "ui/customise/pageoptions.h"
#include "ui/customise/reportmodifierform.h"

// Objects that mean the same on every Display page (resources/forms/displaypages.txt).
namespace displayobjects {
enum : short {
    kDates = 10201,
    kFrom = 10202,
    kTo = 10203,
    kDatesHelp = 10204,
    kAccrual = 10205,
    kCash = 10206,
    kColumnAxis = 10207,
    kRowAxis = 10235,
    kAdvanced = 10252,
    kSortBy = 10254,
    kAscending = 10255,
    kDescending = 10256,
    kEnteredDates = 10261,
    kEnteredFrom = 10262,
    kEnteredTo = 10263,
    kEnteredHelp = 10264,
    kPaidDates = 10267,
    kPaidFrom = 10268,
    kPaidTo = 10269,
    kPaidHelp = 10270
};
}  // namespace displayobjects

class CRMDisplay : public CReportModifierForm::CSubForm {
public:
    static constexpr short kNoSettings = 10100;  // the form that says that there are none

    // Advanced Options: which rows and columns are shown, the calendar, the day of open balances. Each form
    // has some of them.
    class CAdvancedForm : public CFormIF {
    public:
        enum Form : short {
            kGeneral = 10170,
            kTransaction = 10171,
            kBudget = 10172,
            kAging = 10173,
            kIncludeOnly = 10174
        };
        static constexpr short kOnlyBudgeted = 10311;  // the check box

        CAdvancedForm(CReportProperties* settings, short formId) : settings_(settings), formId_(formId) {}
        bool DisplayUI();  // true: OK, and the settings hold what the form showed

    protected:
        CReportProperties* settings_;

    private:
        short formId_;
    };

    // The page of a report, and a page by the number of its class. Null: none.
    static std::unique_ptr<CSubForm> Create(CReportModifierForm* dialog, const CReportProperties* settings);
    static std::unique_ptr<CSubForm> Create(CReportModifierForm* dialog, DDM::ReportDisplayTag tag,
                                            short subFormId);

    CRMDisplay(CReportModifierForm* dialog, short subFormId);
    void StartUI() override;
    void InitializeFields() override;
    bool Validate() override;  // rows and columns must differ
    void FinishUI() override;
    void ResetProperties() override;
    int GetHapID(TString* helpId) override;
    bool SetOffsets(SubFormTag* subForm) override;
    FormClickReturnType OnObjClick(short objectId, std::int64_t p1, std::int64_t p2, short* extra) override;

    // Words the help lines under all date ranges of the page.
    void DateRangeHasChanged();
    // For reports that no class describes.
    virtual int GetAdvancedFormID() const { return CAdvancedForm::kGeneral; }

protected:
    void Offer(std::span<const pageoptions::Option> options);
    virtual void AddOwnFields(std::vector<Field>&) {}  // those on values that the page keeps itself

    // Check boxes by their object. One that is not allowed is turned off and grey.
    bool IsOn(short object) const;
    void Allow(short object, bool isAllowed);
    void UpdateDependentOptions();

    // Null: the working copy is of another class.
    template <class Settings>
    Settings* WorkingCopyAs() const {
        return dynamic_cast<Settings*>(GetWorkingCopy());
    }

private:
    pageoptions::BinderPtr BinderOf(short object) const;
    bool LookupDateHelpStringID(std::int64_t range, int* block, int* index) const;
    std::unique_ptr<CAdvancedForm> CreateAdvancedForm();
    void ShowAdvancedOptions();
    void CalendarHasChanged();

    std::vector<pageoptions::Option> options_;
};
