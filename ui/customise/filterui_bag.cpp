// The bag of a report's filter elements.
#include "host/windows/messages.h"
#include "ui/customise/filteringui.h"
#include "ui/customise/filterui.h"

using Util::TString;

CFilterUIBag::CFilterUIBag() = default;
CFilterUIBag::~CFilterUIBag() = default;

void CFilterUIBag::Add(std::unique_ptr<CFilterUI> element) {
    if (!Util::Ops::Verify(element != nullptr, "pFilterUI != 0")) return;
    element->SetIndexInBag(elements_.size());
    element->SetIndexInSearchBag(CFilterUI::kNowhere);
    element->SetBag(this);
    elements_.push_back(std::move(element));
}

void CFilterUIBag::SortUI() {
    std::ranges::stable_sort(elements_,
                             [](const auto& a, const auto& b) { return a->GetName() < b->GetName(); });
    for (std::size_t i = 0; i < elements_.size(); ++i) elements_[i]->SetIndexInBag(i);
}

void CFilterUIBag::UpdateSearchFilter(const TString& text) {
    searchText_ = text;
    for (CFilterUI* element : found_) element->SetIndexInSearchBag(CFilterUI::kNowhere);
    found_.clear();
    if (text.IsEmpty()) return;
    for (const auto& element : elements_) {
        if (Util::FindString(element->GetName(), text, 0, Util::CaseSensitivity::Ignore) == Util::npos)
            continue;
        element->SetIndexInSearchBag(found_.size());
        found_.push_back(element.get());
    }
}

std::vector<CFilterUI*> CFilterUIBag::Elements(FilterSelection selection) const {
    const bool onlyFound = IsSearchEnabled() && selection != kCurrentFilters && selection != kEveryFilter;
    std::vector<CFilterUI*> selected;
    for (const auto& element : elements_) {
        const bool isFound = element->GetIndexInSearchBag() != CFilterUI::kNowhere;
        if (element->In(selection) && (isFound || !onlyFound)) selected.push_back(element.get());
    }
    return selected;
}

int CFilterUIBag::GetCount(FilterSelection selection) const { return int(Elements(selection).size()); }

CFilterUI* CFilterUIBag::GetNth(int n, FilterSelection selection) const {
    const std::vector<CFilterUI*> selected = Elements(selection);
    return n >= 0 && n < std::ssize(selected) ? selected[std::size_t(n)] : nullptr;
}

TString CFilterUIBag::GetNthName(int n, FilterSelection selection) const {
    const CFilterUI* element = GetNth(n, selection);
    return element ? element->GetName() : TString();
}

TString CFilterUIBag::GetNthHelp(int n, FilterSelection selection) const {
    const CFilterUI* element = GetNth(n, selection);
    return element ? element->GetHelp() : TString();
}

TString CFilterUIBag::GetNthSettingAsString(int n, FilterSelection selection) const {
    const CFilterUI* element = GetNth(n, selection);
    return element ? element->GetSettingAsString() : TString();
}

TString CFilterUIBag::GetNthHapID(int n, FilterSelection selection) const {
    const CFilterUI* element = GetNth(n, selection);
    return element && !element->GetHapID().IsEmpty() ? element->GetHapID() : TString("HAP_NO_HAP_ID");
}

int CFilterUIBag::PositionOf(const CFilterUI* element, FilterSelection selection) const {
    const std::vector<CFilterUI*> selected = Elements(selection);
    const auto found = std::ranges::find(selected, element);
    return found == selected.end() ? -1 : int(found - selected.begin());
}

int CFilterUIBag::ConvertIndex(int index, FilterSelection from, FilterSelection to) const {
    return PositionOf(GetNth(index, from), to);
}

int CFilterUIBag::GetIndexOf(const char* name) const {
    if (!name) return -1;
    int position = 0;
    for (const auto& element : elements_) {
        if (!element->IsVisible()) continue;
        if (element->GetName() == name) return position;
        ++position;
    }
    return -1;
}

int CFilterUIBag::GetKeyMatch(int key, int current, FilterSelection selection) const {
    const std::vector<CFilterUI*> selected = Elements(selection);
    const int count = int(selected.size());
    const int start = current >= 0 && current < count ? current : 0;
    const std::int64_t capital = KeyToAccelerator(std::uint64_t(key));
    for (int step = 1; step <= count; ++step) {
        const int position = (start + step) % count;
        if (selected[std::size_t(position)]->GetName()[0] == capital) return position;
    }
    return current;
}

void CFilterUIBag::LockFilterUI(std::int32_t fieldId, bool locked) {
    const auto found = std::ranges::find(elements_, fieldId, &CFilterUI::FieldID);
    if (found != elements_.end()) (*found)->SetLocked(locked);
}

void CFilterUIBag::InactivateFilterUI(int n, FilterSelection selection, SubFormTag* panel) {
    CFilterUI* element = GetNth(n, selection);
    if (!element) return;
    if (element->IsLocked()) return WarnFilterCannotBeRemoved();
    element->Remove();
    element->OnFldDataChanged(panel, 0);
}

void CFilterUIBag::SwitchSubForm(SubFormTag* panel, int n, FilterSelection selection, CFilterUI* element) {
    if (!element) element = GetNth(n, selection);
    if (!element) return;
    SubFormSetRefCon(panel, element);
    SubFormUpdate(panel, element, FilterUISubFormProc);
}

void CFilterUIBag::OnActiveSettingChanged(CFilterUI& element) {
    if (controller_) controller_->OnActiveSettingChanged(element);
}

void CFilterUIBag::CritHasChanged() {
    if (controller_) controller_->CritHasChanged();
}

bool CFilterUIBag::ShouldActionBeTaken(FormObjActionTobeTakenTag action, short objectId) {
    return controller_ && controller_->ShouldActionBeTaken(action, objectId);
}

CMemorizableFilterBag CFilterUIBag::CreateMemorizableFilterBag() const {
    CMemorizableFilterBag filters;
    for (const auto& element : elements_) {
        element->OfferKeys(filters);
        if (element->IsActive()) element->AddMemFiltersToMemBag(filters);
    }
    return filters;
}

void CFilterUIBag::ReadFromMemorizableFilterBag(const CMemorizableFilterBag* filters) {
    for (const auto& element : elements_) element->ReadFromMemorizableFilterBag(filters);
}
