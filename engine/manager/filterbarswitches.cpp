// Whether a report has a filter bar, and which of its parts.
#include "engine/manager/filterbarswitches.h"
#include "engine/manager/internal/manager.h"
#include "engine/report/questions.h"
#include "engine/report/reportkeys.h"
#include "host/forms/toolbar.h"
#include "host/foundation/settings.h"
#include "host/windows/dialogs.h"
#include "ui/customise/filterbar.h"
#include "ui/customise/reportmodifierform.h"
#include "ui/properties/reportproperties.h"

namespace {

bool IsBasisToggleBlocked() {
    if (UtilGetPrivateProfileInt("SHOWFILTERSPANEL", "BLOCKCASHACCRUALTOGGLE", 0) == 1) return true;
    if (FileSystem::VXC::GetValue("cash_accrual_toggle_disabled") == "true") return true;
    bool isOn = true;
    return FileSystem::VXC::IsFeatureEnabled("CashAccrual", isOn) && !isOn;
}

// The form of the report's Display page; 0: it has none.
short DisplayFormOf(const ReportDefTag* report) {
    // The settings are only read.
    const auto settings = CReportProperties::Create(const_cast<ReportDefTag*>(report));
    if (!settings) return 0;
    const CReportModifierForm dialog(settings.get(), {}, CReportModifierForm::kAllPages, 0, nullptr);
    return dialog.getDisplayForm() ? dialog.getDisplayForm()->GetSubFormID() : short(0);
}

}  // namespace

bool ShowFiltersPanelKillSwitch::blockBasisToggle = false;
bool ShowFiltersPanelKillSwitch::blockShowFilters = false;

void ShowFiltersPanelKillSwitch::Init() {
    blockBasisToggle = IsBasisToggleBlocked();
    blockShowFilters = FileSystem::VXC::GetValue("show_filters_disabled") == "true";
}

bool RptCanBeCustomized(const ReportDefTag* report) {
    constexpr short kCustomize = 1;
    return report && (FormObjGetFlags(ToolbarGetObjHandle(report->hButtonBar, kCustomize)) & kObjEnabled);
}

bool RptSupportsBasisToggle(const ReportDefTag* report) {
    constexpr short kFormsWithBasis[] = {10103, 10105, 10108, 10109, 10111, 10115, 10116,
                                         10119, 10120, 10121, 10132, 10134, 10184, 10196};
    if (!RptCanBeCustomized(report) || IsGraphReport(report->stdReportType)) return false;
    return !ShowFiltersPanelKillSwitch::blockBasisToggle &&
           std::ranges::count(kFormsWithBasis, DisplayFormOf(report)) != 0;
}

bool CanShowShowFilters(const ReportDefTag* report) {
    constexpr short kCommentedReportWindow = 32766;
    if (!RptCanBeCustomized(report) || ShowFiltersPanelKillSwitch::blockShowFilters) return false;
    return !HasProperty(report, DDM::ReportKeyTag::NoFilterBar) &&
           GetWindowNum(report->hWnd) != kCommentedReportWindow;
}

// Asked whenever a window is laid out; the toggle's question is the dear one.
bool RptNeedsFilterBar(const ReportDefTag* report) {
    return CanShowShowFilters(report) || IsReportSearchEnabled(report) || RptSupportsBasisToggle(report);
}

bool RptProvideFilterBar(ReportDefTag* report) {
    if (!RptNeedsFilterBar(report)) return false;
    if (report->pFilterBar) return true;
    report->pFilterBar = std::make_unique<FilterListRibbonBarMgr>(report);
    report->pFilterBar->CreateBar(report);
    return true;
}

bool IsFiltersShown(const ReportDefTag* report) {
    return report && report->pFilterBar && report->pFilterBar->IsFiltersShown();
}

bool CheckMIRestriction() {
    constexpr int kTexts = 14200, kOtherWindow = 40, kAdvice = 47;
    if (!MultiInstanceSupport::IsMIMode() || !MultiInstanceSupport::IsMyInstanceRestricted()) return false;
    WZWarnMsgO(GetWZWinString(kTexts, kOtherWindow) + GetWZWinString(kTexts, kAdvice));
    return true;
}
