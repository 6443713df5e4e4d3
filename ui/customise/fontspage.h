// The Fonts & Numbers page of Modify Report: the font of each of a report's twelve sections, and how
// numbers are written. Two samples show the present choices.
#pragma once
#include "ui/customise/reportmodifierform.h"

class CRMFonts : public CReportModifierForm::CSubForm {
public:
    // Null for kinds of report that have no such settings.
    static std::unique_ptr<CSubForm> Create(CReportModifierForm* dialog, const CReportProperties* settings);

    using CSubForm::CSubForm;
    void StartTab() override;
    void InitializeFields() override { StartTab(); }
    void ResetProperties() override;
    int GetHapID(TString* helpId) override;
    bool SetOffsets(SubFormTag* subForm) override;
    FormClickReturnType OnObjClick(short objectId, std::int64_t p1, std::int64_t p2, short* extra) override;
    void OnDataChanged(short objectId) override;
    std::int64_t OnEvent(FormMgrTag* manager, FormEventType event, FormObjTag* object, short objectId,
                         std::int64_t p1, std::int64_t p2) override;

private:
    bool ChooseSectionFont();  // false: the font dialog was cancelled
    void ShowFontSample();
    void ShowNumberSample();

    short section_ = 0;
};

// Gives a section another font. withRelated: each other section takes the new face, size, weight, style or
// colour wherever it shared the old one.
void ChangeSectionFont(CReportProperties& settings, short section, const LOGFONTA& font,
                       const GlueColorTag& color, bool withRelated);
