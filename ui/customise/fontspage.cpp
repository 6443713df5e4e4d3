#include "ui/customise/fontspage.h"

#include "engine/report/siblingproxies.h"
#include "engine/view/reportfonts.h"
#include "host/windows/dialogs.h"
#include "ui/customise/pageoptions.h"

using namespace pageoptions;

namespace {

using P = CReportProperties;

constexpr short kWithZeroAmounts = 10160, kWithoutZeroAmounts = 10161;  // forms
constexpr short kSections = 10807, kFontSample = 10808, kChangeFont = 10809, kNumberSample = 10810;
constexpr short kSectionCount = kBasisFont + 1;

// clang-format off
constexpr Option kFontOptions[] = {
    Setting<&P::NegativeNumbersFormatBinder, &P::GetNegativeNumbersFormat, &P::SetNegativeNumbersFormat>(
        {10800, 10801, 10802}),
    Setting<&P::RedNegativeNumbersBinder,  &P::GetRedNegativeNumbers,  &P::SetRedNegativeNumbers>({10803}),
    Setting<&P::DivideNumbersBy1000Binder, &P::GetDivideNumbersBy1000, &P::SetDivideNumbersBy1000>({10804}),
    Setting<&P::NumbersWithoutCentsBinder, &P::GetNumbersWithoutCents, &P::SetNumbersWithoutCents>({10805}),
    Setting<&P::HideZeroAmountsBinder,     &P::GetHideZeroAmounts,     &P::SetHideZeroAmounts>({10806}),
    Reverted<&P::GetSizeAllColumns, &P::SetSizeAllColumns>(),
};
// clang-format on

// 0: no page.
short FormOf(ReportTypeTag kind) {
    constexpr int kOfSummaries[] = {RT_SUMMARY, RT_FORECAST, RT_CONSOLIDATED, 20, RT_NONE};
    if (std::ranges::count(kOfSummaries, int(kind)) > 0) return kWithZeroAmounts;
    const bool hasLines = kind <= RT_DISCREPANCY || kind == 21 || kind == 23;
    return hasLines ? kWithoutZeroAmounts : 0;
}

void TakeFormat(P& settings, const P& from) {
    for (short section = 0; section < kSectionCount; ++section)
        settings.SetSectionFont(section, from.GetSectionFont(section));
    for (const Option& option : kFontOptions) option.revert(settings, from);
}

void SetColor(WZFontTAG& record, const GlueColorTag& color) {
    record.color = color;
    record.colorId = SetZarnColor(record.colorId, color, MonoColorType::Dark);
}

}  // namespace

void FollowFont(WZFontTAG& related, const WZFontTAG& before, const WZFontTAG& now) {
    LOGFONTA& font = related.logFont;
    if (GlueCompare(font.lfFaceName, before.logFont.lfFaceName) == 0) {
        font.lfFaceName = now.logFont.lfFaceName;
        font.lfCharSet = now.logFont.lfCharSet;
        font.lfPitchAndFamily = now.logFont.lfPitchAndFamily;
    }
    const auto follow = [&](auto attribute) {
        if (font.*attribute == before.logFont.*attribute) font.*attribute = now.logFont.*attribute;
    };
    for (auto measure : {&LOGFONTA::lfHeight, &LOGFONTA::lfWidth, &LOGFONTA::lfWeight}) follow(measure);
    for (auto style : {&LOGFONTA::lfItalic, &LOGFONTA::lfUnderline, &LOGFONTA::lfStrikeOut}) follow(style);
    if (related.color == before.color) SetColor(related, now.color);
}

FontChange AskForSectionFont(HWND window, int section, WZFontTAG& font) {
    constexpr int kSectionNames = 9500, kChangingFont = 16, kChangeRelated = 17;
    LOGFONTA chosen = font.logFont;
    COLORREF color = GlueColorToPRColorRef(font.color);
    const TString title = GetIndStringC(HINSTANCE::Engine, kSectionNames, section + 1);
    if (!GetWprFunctions()->WprChooseFont(chosen, color, window, title)) return FontChange::None;
    const YNC_Tag related =
        MessageContextContainer().YesNoCancelMsgO({HINSTANCE::Engine, texts::kWarnings, kChangingFont},
                                                  {HINSTANCE::Engine, texts::kWarnings, kChangeRelated});
    if (related == YNC_Tag::Cancel) return FontChange::None;
    font.logFont = chosen;
    SetColor(font, PRColorRefToGlueColor(color));
    return related == YNC_Tag::Yes ? FontChange::Related : FontChange::One;
}

void ChangeSectionFont(P& settings, short section, const WZFontTAG& now, bool withRelated) {
    const WZFontTAG before = settings.GetSectionFont(section);
    settings.SetSectionFont(section, now);
    for (short other = 0; withRelated && other < kSectionCount; ++other) {
        if (other == section) continue;
        WZFontTAG font = settings.GetSectionFont(other);
        FollowFont(font, before, now);
        settings.SetSectionFont(other, font);
    }
}

std::unique_ptr<CReportModifierForm::CSubForm> CRMFonts::Create(CReportModifierForm* dialog,
                                                                const P* settings) {
    const short formId = FormOf(settings->GetReportType());
    return formId != 0 ? std::make_unique<CRMFonts>(dialog, formId) : nullptr;
}

void CRMFonts::StartTab() {
    if (!GetFormMgr()) return;
    ShowFontSample();
    ShowNumberSample();
}

void CRMFonts::ResetProperties() {
    P& settings = *GetWorkingCopy();
    if (const P* defaults = settings.GetDefaultReportProperties()) return TakeFormat(settings, *defaults);
    FormatTAG builtIn;
    SetDefaultFormat(builtIn, true);
    TakeFormat(settings, P(&builtIn));
}

int CRMFonts::GetHapID(TString* helpId) {
    *helpId = "HAP_MODIFY_REPORT_FONTS";
    return 1;
}

bool CRMFonts::SetOffsets(SubFormTag* subForm) {
    std::vector<Field> fields = FieldsOf(kFontOptions, *GetWorkingCopy());
    fields.push_back(Field::Var(kSections, section_));
    return SubFormSetOffsets(subForm, GetSubFormID(), std::move(fields));
}

FormClickReturnType CRMFonts::OnObjClick(short objectId, std::int64_t p1, std::int64_t p2, short* extra) {
    if (objectId != kChangeFont) return CSubForm::OnObjClick(objectId, p1, p2, extra);
    ChooseSectionFont();
    return kClickHandled;
}

void CRMFonts::OnDataChanged(short objectId) {
    if (objectId != kSections) return ShowNumberSample();
    if (section_ < 0 || section_ >= kSectionCount) {
        section_ = kSectionCount - 1;
        FormMgrRefreshObj(GetFormMgr(), kSections);
    }
    ShowFontSample();
}

std::int64_t CRMFonts::OnEvent(FormMgrTag* manager, FormEventType event, FormObjTag* object, short objectId,
                               std::int64_t p1, std::int64_t p2) {
    if (event == kListDoubleClick) return objectId == kSections ? kChangeFont : short(kClickHandled);
    return CSubForm::OnEvent(manager, event, object, objectId, p1, p2);
}

void CRMFonts::ChooseSectionFont() {
    WZFontTAG font = GetWorkingCopy()->GetSectionFont(section_);
    const FontChange change = AskForSectionFont(FormMgrGetWindow(GetFormMgr()), section_, font);
    if (change == FontChange::None) return;
    ChangeSectionFont(*GetWorkingCopy(), section_, font, change == FontChange::Related);
    ShowFontSample();
}

void CRMFonts::ShowFontSample() {
    const WZFontTAG& record = GetWorkingCopy()->GetSectionFont(section_);
    FormObjTag* sample = FormMgrGetObjHandle(GetFormMgr(), kFontSample);
    SetFormTextColor(sample, record.color);
    FormObjSetFont(sample, record.font);
}

void CRMFonts::ShowNumberSample() {
    constexpr int kSamples = 3003;
    const P& settings = *GetWorkingCopy();
    const auto color =
        settings.GetRedNegativeNumbers() ? PredefinedColorType::RedText : PredefinedColorType::Text;
    FormObjTag* sample = FormMgrGetObjHandle(GetFormMgr(), kNumberSample);
    SetFormTextColor(sample, GetRGBForColor(color));
    FormObjSetText(sample,
                   GetIndStringC(HINSTANCE::Engine, kSamples, settings.GetNegativeNumbersFormat() + 1));
}
