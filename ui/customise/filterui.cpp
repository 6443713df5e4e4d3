#include "ui/customise/filterui.h"

#include "host/shell/preferences.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "ui/customise/filteringui.h"
#include "ui/customise/filterkinds.h"
#include "ui/customise/internal/filterids.h"

using Util::TString;

namespace {

// Transaction and line custom fields have two runs of field numbers. -1: another filter.
int CustomFieldOf(const CFilterUI& element) {
    constexpr int kFirst = 30, kLast = 49, kFirstMore = 79, kLastMore = 103;
    if (element.GetHapID() != "HAP_REPORT_FILTER_CUSTOM") return -1;
    const int field = element.FieldID();
    if (field >= kFirst && field <= kLast) return field - kFirst;
    if (field >= kFirstMore && field <= kLastMore) return field - kFirstMore + (kLast - kFirst + 1);
    return -1;
}

// Choices count from 1.
TString CustomFieldText(const CustomFieldsDataType& type, const FieldValue& value) {
    if (const auto* typed = std::get_if<TString>(&value)) return *typed;
    const auto* choice = std::get_if<std::int64_t>(&value);
    const bool isChoice = choice && *choice >= 1 && *choice <= std::ssize(type.GetChoices());
    return isChoice ? type.GetChoices()[std::size_t(*choice - 1)] : TString();
}

// Of a locked account filter, the detail choices stay free.
bool RefusesChange(const CFilterUI& element, short objectId) {
    if (!element.IsLocked()) return false;
    if (element.FieldID() == filterfield::kAccount && objectId != filterobject::kAccounts) return false;
    WarnFilterCannotBeChanged();
    return true;
}

std::int64_t AnswerSiteSelector(CFilterUI& element, SubFormTag* panel, FormEventType event,
                                std::int64_t question, std::int64_t value) {
    constexpr std::int64_t kBinsHidden = 0, kOnlyBinsChosen = 1;
    auto* sites = dynamic_cast<CInvSiteRSBSelectableFilterUI*>(&element);
    if (!sites) return 0;
    if (event == kSiteBinState && question == kBinsHidden) return sites->AreChildrenHidden();
    if (event == kSiteBinState) return question == kOnlyBinsChosen && sites->GetIsOnlyChildrenSelected();
    if (question != kBinsHidden) return 0;
    sites->HandleChildrenHiddenOnFilter(panel, value != 0);
    return 1;
}

}  // namespace

// At once, not through the queue of messages: that one rests while a dialog is open.
void WarnFilterCannotBeChanged() {
    constexpr int kMayNotChange = 68;
    WZWarnMsgO({GetWZWinInstance(), kFilterPermissionTexts, kMayNotChange});
}

void WarnFilterCannotBeRemoved() {
    constexpr int kMayNotRemove = 69;
    WZWarnMsgO({GetWZWinInstance(), kFilterPermissionTexts, kMayNotRemove});
}

CFilterUI::CFilterUI(FilterIdentity identity) : identity_(std::move(identity)) {}
CFilterUI::~CFilterUI() = default;

bool CFilterUI::In(FilterSelection selection) const {
    if ((selection & kVisibleFilters) && !visible_) return false;
    return !(selection & kActiveFilters) || IsActive();
}

int CFilterUI::GetIndexInBag(FilterSelection selection) const {
    return bag_ ? bag_->PositionOf(this, selection) : -1;
}

void CFilterUI::OnButtonClick(SubFormTag*, short) {}

void CFilterUI::OnFldDataChanged(SubFormTag* panel, short) {
    if (bag_) bag_->CritHasChanged();
    RefreshSettingAsString();
    if (bag_) bag_->OnActiveSettingChanged(*this);
    FormMgrRefresh(SubFormGetFormMgr(panel));
}

bool CFilterUI::OnFldValidate(SubFormTag*, short, const FieldValue& value) {
    const int customField = CustomFieldOf(*this);
    if (customField < 0 || !PrefsTag::Current().IsCustomFieldEnhancementEnabled()) return true;
    const CustomFieldsDataType& type = CCustomFieldDefs::GetCustomDictData(customField).dataType;
    const TString text = CustomFieldText(type, value);
    if (text.IsEmpty()) return true;
    const Util::Status checked = type.Validate(text);
    if (!checked) WZWarnMsgO(checked.Text());
    return checked.Succeeded();
}

void CFilterUI::OnBeforeKey(SubFormTag*) {
    if (bag_) bag_->CritHasChanged();
}

bool CFilterUI::ShouldActionBeTaken(FormObjActionTobeTakenTag action, short objectId) {
    return bag_ && bag_->ShouldActionBeTaken(action, objectId);
}

void CFilterUI::Remove() {
    MakeInactive();
    MakeInactive();
}

void CFilterUI::ReadFromMemorizableFilterBag(const CMemorizableFilterBag* filters) {
    if (const CMemorizableFilter* own = filters ? filters->GetMemFilter(Component(), FieldID()) : nullptr)
        ReadFromMemorizableFilter(*own);
    else
        MakeInactive();
    RefreshSettingAsString();
}

void CFilterUI::OfferKeys(CMemorizableFilterBag& filters) const { filters.Offer(Component(), FieldID()); }

void CFilterUI::RefreshSettingAsString() {
    constexpr std::size_t kLongestSetting = 99;
    setting_ = IsActive() ? BuildSettingString().LeftChars(kLongestSetting) : TString();
}

std::int64_t FilterUISubFormProc(FormMgrTag* manager, FormEventType event, FormObjTag*, short objectId,
                                 std::int64_t p1, std::int64_t p2) {
    constexpr std::int64_t kDateListWidth = 200;
    SubFormTag* panel = event == kPanelBuild ? ParamRecord<SubFormTag>(p1) : FormMgrGetRefCon(manager);
    auto* element = static_cast<CFilterUI*>(SubFormGetRefCon(panel));
    if (!element) return 0;
    switch (event) {
        case kPanelBuild:
            return !element->OnGetOffsets(panel);
        case kObjMayChange:
            return RefusesChange(*element, objectId);
        case kObjNewValue:
            return !element->OnFldValidate(panel, objectId, *ParamRecord<const FieldValue>(p2));
        case kObjChanged:
            element->OnFldDataChanged(panel, objectId);
            return 0;
        case kObjClicked:  // choosing "several" again opens its form: a change like any other
            if (!RefusesChange(*element, objectId)) element->OnButtonClick(panel, objectId);
            return 0;
        case kObjKey:
            element->OnBeforeKey(panel);
            return 0;
        case kPickWidth:
            return objectId == filterobject::kDateRange ? kDateListWidth : 0;
        case kSiteMayShowBins:
            return element->ShouldActionBeTaken(FormObjActionTobeTakenTag(p1), objectId);
        case kSiteBinState:
        case kSiteSwitchBins:
            return AnswerSiteSelector(*element, panel, event, p1, p2);
        default:
            return 0;
    }
}
