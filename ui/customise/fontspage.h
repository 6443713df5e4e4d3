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
    void ChooseSectionFont();
    void ShowFontSample();
    void ShowNumberSample();

    short section_ = 0;
};

// Asks for another font of a section, and whether it is the only one that changes. None: it was cancelled.
enum class FontChange { None, One, Related };
FontChange AskForSectionFont(HWND window, int section, WZFontTAG& font);

// Takes the new face, size, weight, style or colour wherever it shared the old one.
void FollowFont(WZFontTAG& font, const WZFontTAG& before, const WZFontTAG& now);

// Gives a section another font; withRelated: the others follow.
void ChangeSectionFont(CReportProperties& settings, short section, const WZFontTAG& now, bool withRelated);
