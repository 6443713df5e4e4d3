// Modify Report: the dialog in which a user changes a report's settings, and the pages it shows.
#pragma once
#include "engine/definitions/rptdef.h"
#include "host/forms/form.h"
#include "host/windows/panels.h"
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
    // One of its pages.
    class CSubForm {
    public:
        CSubForm(CReportModifierForm* form, short subFormId);
        virtual ~CSubForm() = default;
        virtual void StartUI();
        virtual void StartTab();
        virtual void InitializeFields();
        virtual void SetCurrencyLabels();
        virtual void FinishTab();
        virtual void DetachFormMgr();
        virtual void OnDialogOK();
        virtual void FinishUI();
        virtual void ReInitSubForm();
        virtual void OnHeaderClick(int headerId);
        virtual bool Validate();
        virtual void ResetProperties() = 0;
        virtual SubFormProc GetSubFormProc() = 0;
        virtual bool SetOffsets(SubFormTag* subForm) = 0;
        virtual int GetHapID(TString* helpId);
        virtual int OnGetObjAttribute(short objectId);
        virtual std::int64_t OnSubFormCreate(FormMgrTag* manager, FormEventType event, FormObjTag* object,
                                             short objectId, std::int64_t p1, std::int64_t subForm);
        virtual FormClickReturnType OnObjClick(short objectId, std::int64_t p1, std::int64_t p2,
                                               short* extra);
    };

    // Opens the dialog for a report; true: a change was applied.
    static bool ModifyReport(ReportDefTag* report, const TString& title, int startTab,
                             const char* selectedFilter);

    CReportModifierForm(CReportProperties* properties, const TString& title, short formId, int startTab,
                        const char* selectedFilter);
    virtual ~CReportModifierForm();
    bool DisplayUI();
    CReportProperties* GetChangedReportProperties() const;  // the working copy, while the dialog is open
    CSubForm* getDisplayForm() const;
    CSubForm* getFilterForm() const;
};
