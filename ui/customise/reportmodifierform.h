#pragma once
#include "engine/definitions/rptdef.h"
#include "host/forms/form.h"
#include "host/windows/panels.h"
class CReportProperties;
class CRMDisplay;
class CRMFilters;
// pages by number
namespace DDM {
enum class ReportDisplayTag : int {};
enum class ReportFilterTag : int {};
}  // namespace DDM
class CReportModifierForm {  // Modify Report
public:
    class CSubForm {  // one of its pages
    public:
        CSubForm(CReportModifierForm*, short subFormId);
        virtual ~CSubForm() = default;
        virtual void StartUI(), StartTab(), InitializeFields(), SetCurrencyLabels(), FinishTab(),
            DetachFormMgr(), OnDialogOK(), FinishUI(), ReInitSubForm(), OnHeaderClick(int headerId);
        virtual bool Validate();
        virtual void ResetProperties() = 0;
        virtual SubFormProc GetSubFormProc() = 0;
        virtual bool SetOffsets(SubFormTag*) = 0;
        virtual int GetHapID(TString*helpId), OnGetObjAttribute(short objectId);
        virtual std::int64_t OnSubFormCreate(FormMgrTag*, FormEventType, FormObjTag*, short objectId,
                                             std::int64_t p1, std::int64_t subForm);
        virtual FormClickReturnType OnObjClick(short objectId, std::int64_t p1, std::int64_t p2,
                                               short* extra);
    };
    // true: a change was applied
    static bool ModifyReport(ReportDefTag*, const TString& title, int startTab, const char* selectedFilter);
    CReportModifierForm(CReportProperties*, const TString& title, short formId, int startTab,
                        const char* selectedFilter);
    virtual ~CReportModifierForm();
    // working copy while it is open
    bool DisplayUI();
    CReportProperties* GetChangedReportProperties() const;
    CSubForm *getDisplayForm() const, *getFilterForm() const;
};
