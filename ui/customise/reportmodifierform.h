// Modify Report: the dialog in which a user changes a report's settings, and the pages it shows.
//
// The pages bind their fields to a working copy of the settings. Only OK copies it back, and only when it
// differs; so nothing that a page does reaches the report before that.
#pragma once
#include "engine/report/rptdef.h"
#include "host/forms/form.h"
class CReportProperties;
class CRMDisplay;
class CRMFilters;

namespace DDM {
// Pages by number.
enum class ReportDisplayTag : int {};
enum class ReportFilterTag : int {};
}  // namespace DDM

class CReportModifierForm {
public:
    enum Form : short {
        kAllPages = 10000,           // becomes one of the last two for reports that lack a page
        kFormatPreferences = 10001,  // Header/Footer and Fonts & Numbers
        kWithoutFilters = 10002,
        kWithoutDisplay = 10003
    };
    enum Tab : short { kDisplayTab = 10010, kFiltersTab, kHeaderFooterTab, kFontsTab };
    enum PageIndex { kDisplayPage, kFiltersPage, kHeaderFooterPage, kFontsPage, kPageCount };

    // One of its pages. Its life: StartUI; for each visit StartTab, the first time SetOffsets and
    // InitializeFields, events, FinishTab; after OK OnDialogOK; FinishUI. A page may also be run without a
    // form, and StartTab comes before the form on the first visit.
    class CSubForm {
    public:
        static constexpr short kRevert = 59;  // the button

        CSubForm(CReportModifierForm* dialog, short subFormId) : subFormId_(subFormId), dialog_(dialog) {}
        virtual ~CSubForm() = default;
        short GetSubFormID() const { return subFormId_; }
        FormMgrTag* GetFormMgr() const { return formMgr_; }  // null while the page has no form
        CReportProperties* GetWorkingCopy() const { return dialog_->GetChangedReportProperties(); }

        virtual void StartUI() {}
        virtual void StartTab() {}
        virtual void InitializeFields() {}
        virtual void SetCurrencyLabels();  // the home currency in place of "%1"
        virtual void FinishTab() {}
        virtual bool Validate() { return true; }  // false: the page told why, and the dialog stays
        virtual void DetachFormMgr() { formMgr_ = nullptr; }
        virtual void OnDialogOK() {}
        virtual void FinishUI() {}
        virtual void ResetProperties() = 0;    // Revert: this page's settings as the report was opened
        virtual SubFormProc GetSubFormProc();  // as it stands, one that calls OnEvent
        virtual int GetHapID(TString* helpId);
        virtual void OnHeaderClick(int /*headerId*/) {}
        virtual int OnGetObjAttribute(short objectId);     // least width of an opening pick list
        virtual bool SetOffsets(SubFormTag* subForm) = 0;  // builds the form and binds its fields
        virtual std::int64_t OnSubFormCreate(FormMgrTag* manager, FormEventType event, FormObjTag* object,
                                             short objectId, std::int64_t p1, std::int64_t subForm);
        virtual FormClickReturnType OnObjClick(short objectId, std::int64_t p1, std::int64_t p2,
                                               short* extra);
        virtual void ReInitSubForm() {}
        virtual void OnDataChanged(short /*objectId*/) {}  // by the user; the value is stored

        // Every event of the page's form. Calls the operations above for building, clicks, changes and pick
        // lists; a page that knows more events passes the rest on to it.
        virtual std::int64_t OnEvent(FormMgrTag* manager, FormEventType event, FormObjTag* object,
                                     short objectId, std::int64_t p1, std::int64_t p2);

    private:
        void Revert();

        short subFormId_;
        CReportModifierForm* dialog_;
        FormMgrTag* formMgr_ = nullptr;
    };

    // Opens the dialog for a report and asks for the report to be computed anew. True: a change was applied.
    // startTab 0: the first; selectedFilter may be null.
    static bool ModifyReport(ReportDefTag* report, const TString& title, int startTab,
                             const char* selectedFilter);

    // The settings and the filter's name must outlive the dialog.
    CReportModifierForm(CReportProperties* settings, const TString& title, short formId, int startTab,
                        const char* selectedFilter);
    virtual ~CReportModifierForm();

    // Runs the dialog. True: the user ended it with OK and the settings hold a change.
    bool DisplayUI();
    bool WasAccepted() const { return wasAccepted_; }  // with OK, changed or not

    CReportProperties* GetChangedReportProperties() const { return workingCopy_.get(); }  // null when closed
    CSubForm* getDisplayForm() const { return pages_[kDisplayPage].get(); }               // null: none
    CSubForm* getFilterForm() const { return pages_[kFiltersPage].get(); }

    // The shown page of the dialog that a page's form belongs to; null: none.
    static CSubForm* GetSubFormObject(FormMgrTag* manager);
    static std::int64_t FormProc(FormWinTag* form, FormEventType event, FormObjTag* object, short objectId,
                                 std::int64_t p1, std::int64_t p2);
    static std::int64_t SubTabProc(SubTabTag* tabs, SubTabMsgType message, short tabId, std::int64_t p1,
                                   std::int64_t p2);

protected:
    virtual bool OnCreate(FormWinTag* form, std::int64_t data);
    virtual int OnGetHapID(TString* helpId);
    virtual bool OnIsFormDirty() { return true; }
    virtual FormQueryCloseActionType OnQueryClose(short objectId, bool isAccepting);
    virtual bool OnPostLockValidate();  // asks every page
    virtual bool OnGetSubFormProc(SubTabTag* tabs, short tabId, SubFormProc* procedure);
    virtual int OnGetStartTab(SubTabTag*) { return 0; }
    int OnHeaderClick(FormObjTag* list, int headerId, int);

    CReportProperties* settings_;
    std::unique_ptr<CReportProperties> workingCopy_;
    std::array<std::unique_ptr<CSubForm>, kPageCount> pages_;  // each may be null

private:
    void CreatePages();
    void ForEachPage(void (CSubForm::*step)());
    CSubForm* PageOfTab(short tabId) const;
    short RunForm();
    bool ApplyWorkingCopy();

    short formId_;
    TString title_;
    CSubForm* currentPage_ = nullptr;
    int startTab_;
    bool wasAccepted_ = false;
    const char* selectedFilter_;
};
