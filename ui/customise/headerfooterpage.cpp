#include "ui/customise/headerfooterpage.h"

#include "engine/report/questions.h"
#include "engine/view/reporttext.h"
#include "host/windows/pictures.h"
#include "ui/customise/pageoptions.h"

using namespace pageoptions;

namespace {

using P = CReportProperties;

constexpr short kWithBasis = 10150, kWithoutBasis = 10151;  // forms
constexpr short kShowCompany = 10600, kShowTitleLine = 10602, kShowSubtitleLine = 10604,
                kShowDateLine = 10606, kShowPage = 10611, kShowExtraLine = 10613, kAlignmentPicture = 10617;

// clang-format off
constexpr Option kOptions[] = {
    Setting<&P::ShowCompanyNameBinder,  &P::GetShowCompanyName,  &P::SetShowCompanyName>({kShowCompany}),
    Setting<&P::CompanyNameBinder,      &P::GetCompanyName,      &P::SetCompanyName>({10601}),
    Setting<&P::ShowTitleBinder,        &P::GetShowTitle,        &P::SetShowTitle>({kShowTitleLine}),
    Setting<&P::TitleBinder,            &P::GetTitle,            &P::SetTitle>({10603}),
    Reverted<                           &P::GetDefaultTitle,     &P::SetDefaultTitle>(),
    Setting<&P::ShowSubtitleBinder,     &P::GetShowSubtitle,     &P::SetShowSubtitle>({kShowSubtitleLine}),
    Setting<&P::SubtitleBinder,         &P::GetSubtitle,         &P::SetSubtitle>({10605}),
    Reverted<                           &P::GetDefaultSubtitle,  &P::SetDefaultSubtitle>(),
    Setting<&P::ShowDateBinder,         &P::GetShowDate,         &P::SetShowDate>({kShowDateLine}),
    Setting<&P::DateFormatBinder,       &P::GetDateFormatA,      &P::SetDateFormat>({10607}),
    Setting<&P::ShowTimeBinder,         &P::GetShowTime,         &P::SetShowTime>({10608}),
    Setting<&P::ShowBasisBinder,        &P::GetShowBasis,        &P::SetShowBasis>({10609}),
    Setting<&P::ShowHeaderOnSubsequentPagesBinder, &P::GetShowHeaderOnSubsequentPages,
            &P::SetShowHeaderOnSubsequentPages>({10610}),
    Setting<&P::ShowPageNumberBinder,   &P::GetShowPageNumber,   &P::SetShowPageNumber>({kShowPage}),
    Setting<&P::PageNumberFormatBinder, &P::GetPageNumberFormat, &P::SetPageNumberFormat>({10612}),
    Setting<&P::ShowExtraFooterLineBinder, &P::GetShowExtraFooterLine, &P::SetShowExtraFooterLine>({kShowExtraLine}),
    Setting<&P::ExtraFooterLineBinder,  &P::GetExtraFooterLine,  &P::SetExtraFooterLine>({10614}),
    Setting<&P::ShowFooterOnFirstPageBinder, &P::GetShowFooterOnFirstPage, &P::SetShowFooterOnFirstPage>({10615}),
    Setting<&P::AlignmentBinder,        &P::GetAlignment,        &P::SetAlignment>({10616}),
};
// clang-format on

// The field behind each of these is the next object, and grey while its box is off.
constexpr short kBoxesWithField[] = {kShowCompany,  kShowTitleLine, kShowSubtitleLine,
                                     kShowDateLine, kShowPage,      kShowExtraLine};
constexpr int kAlignmentPictures[] = {1006, 1008, 1010, 1012};

// As long as the settings keep it.
TString DefaultCompanyName(const P& settings) {
    constexpr int kLongest = 79;
    const PrefsTag& prefs = PrefsTag::Current();
    const TString forReports =
        settings.GetDefaultReportProperties() ? prefs.GetReportCompanyName() : TString();
    return (forReports.IsEmpty() ? prefs.GetCompanyName() : forReports).Left(kLongest);
}

// Those of a company that never chose a format. Whether the basis is shown stays.
void SetBuiltInDefaults(P& settings) {
    FormatTAG format;
    const P builtIn(&format);
    const bool showsBasis = settings.GetShowBasis();
    for (const Option& option : kOptions) option.revert(settings, builtIn);
    settings.SetShowBasis(showsBasis);
}

}  // namespace

std::unique_ptr<CReportModifierForm::CSubForm> CRMHeaderFooter::Create(CReportModifierForm* dialog,
                                                                       const P* settings) {
    const bool hasBasis = ContainsBasisSetting(settings->GetStandardReport());
    auto page = std::make_unique<CRMHeaderFooter>(dialog, hasBasis ? kWithBasis : kWithoutBasis);
    const ReportDefTag* report = settings->GetReportHandle();
    page->hasAsOfTitles_ = report && report->tree.flags.Has(TreeBit::AsOfTitles);
    return page;
}

void CRMHeaderFooter::StartUI() {
    P& settings = *GetWorkingCopy();
    shownDefaultSubtitle_ = settings.GetDefaultSubtitle();
    subtitleDates_ = settings.GetDateCrit();
    if (settings.GetTitle().IsEmpty()) settings.SetTitle(settings.GetDefaultTitle());
    if (settings.GetSubtitle().IsEmpty()) settings.SetSubtitle(shownDefaultSubtitle_);
    if (PrefGetPrefHandle() && settings.GetCompanyName().IsEmpty())
        settings.SetCompanyName(DefaultCompanyName(settings));
}

// Other pages change the default subtitle where it names their dates. The old one must not stay behind as
// the user's own text.
void CRMHeaderFooter::FollowDefaultSubtitle() {
    P& settings = *GetWorkingCopy();
    const DateCritTag dates = settings.GetDateCrit(), datesBefore = std::exchange(subtitleDates_, dates);
    // Most reports word their dates only when they are built.
    if (settings.GetDefaultSubtitle() == RptFormatDatesSubtitle(datesBefore, hasAsOfTitles_))
        settings.SetDefaultSubtitle(RptFormatDatesSubtitle(dates, hasAsOfTitles_));
    const TString before = std::exchange(shownDefaultSubtitle_, settings.GetDefaultSubtitle());
    if (settings.GetSubtitle() == before) settings.SetSubtitle(shownDefaultSubtitle_);
}

void CRMHeaderFooter::StartTab() {
    FollowDefaultSubtitle();
    if (GetFormMgr()) UpdateFieldStates();
}

void CRMHeaderFooter::OnDialogOK() {
    FollowDefaultSubtitle();
    P& settings = *GetWorkingCopy();
    if (settings.GetTitle() == settings.GetDefaultTitle()) settings.SetTitle({});
    if (settings.GetSubtitle() == settings.GetDefaultSubtitle()) settings.SetSubtitle({});
    if (PrefGetPrefHandle() && settings.GetCompanyName() == DefaultCompanyName(settings))
        settings.SetCompanyName({});
}

void CRMHeaderFooter::ResetProperties() {
    P& settings = *GetWorkingCopy();
    const TString subtitle = settings.GetDefaultSubtitle();
    if (!pageoptions::Revert(kOptions, settings)) SetBuiltInDefaults(settings);
    // The dates are another page's, and stay.
    if (subtitle == RptFormatDatesSubtitle(settings.GetDateCrit(), hasAsOfTitles_))
        settings.SetDefaultSubtitle(subtitle);
}

int CRMHeaderFooter::GetHapID(TString* helpId) {
    *helpId = "HAP_MODIFY_REPORT_HEADERFOOTER";
    return 1;
}

bool CRMHeaderFooter::SetOffsets(SubFormTag* subForm) {
    return SubFormSetOffsets(subForm, GetSubFormID(), FieldsOf(kOptions, *GetWorkingCopy()));
}

void CRMHeaderFooter::UpdateFieldStates() {
    P& settings = *GetWorkingCopy();
    const auto alignment = std::size_t(settings.GetAlignment());
    const int bitmap = alignment < std::size(kAlignmentPictures) ? kAlignmentPictures[alignment] : 0;
    FormObjSetPicture(FormMgrGetObjHandle(GetFormMgr(), kAlignmentPicture),
                      LoadPicture(HINSTANCE::Engine, PictureKind::Bitmap, bitmap));
    const bool isForAllReports = !settings.GetDefaultReportProperties();  // they have no common title
    for (short box : kBoxesWithField) {
        const bool isOn = BinderOf(kOptions, box, settings)->GetField() != FieldValue(std::int64_t(0));
        const bool isTitle = box == kShowTitleLine || box == kShowSubtitleLine;
        const bool isOpen = isOn && !(isTitle && isForAllReports);
        (isOpen ? FormMgrEnableObj : FormMgrDisableObj)(GetFormMgr(), short(box + 1));
    }
}
