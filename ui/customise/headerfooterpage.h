// The Header/Footer page of Modify Report.
//
// An empty title, subtitle or company name stands for the default one. The page shows the default in its
// place and stores it as empty again, so that the report goes on following its default.
#pragma once
#include "ui/customise/reportmodifierform.h"

class CRMHeaderFooter : public CReportModifierForm::CSubForm {
public:
    static std::unique_ptr<CSubForm> Create(CReportModifierForm* dialog, const CReportProperties* settings);

    using CSubForm::CSubForm;
    void StartUI() override;
    void StartTab() override;
    void InitializeFields() override { UpdateFieldStates(); }
    void OnDialogOK() override;
    void ResetProperties() override;
    int GetHapID(TString* helpId) override;
    bool SetOffsets(SubFormTag* subForm) override;
    void OnDataChanged(short) override { UpdateFieldStates(); }

private:
    void FollowDefaultSubtitle();
    void UpdateFieldStates();

    TString shownDefaultSubtitle_;
    DateCritTag subtitleDates_;
    bool hasAsOfTitles_ = false;
};
