/*
 * Keeps two lists and one panel in step over a single bag of filter elements. A selection in
 * either list reaches OnFilterUISelectChanged, which puts the element in the panel and moves the
 * other list to the same element. A changed setting comes back through OnActiveSettingChanged,
 * which updates the list of current choices and then tells the client. The lists take their counts
 * and texts from the controller's bag, so a change of its contents has to be followed by Recount.
 */
#include "ui/customise/filteringui.h"

using Util::TString;

namespace {

// Labels take "&" for the mark of a letter.
TString AsLabel(const TString& text) {
    // Doubles each ampersand so that it is drawn and marks no letter: "R&D" becomes "R&&D".
    std::string label;
    for (const char c : std::string_view(text)) label.append(c == '&' ? 2 : 1, c);
    return label;
}

}  // namespace

// ---- The lists

void CFilterTabList::Initialize(FormObjTag* object, short columnsId, CFilteringUI* controller) {
    // The controller comes first, since Recount finds the bag through it.
    controller_ = controller;
    SetFormObj(object);
    LoadResource(columnsId);
    Recount();
}

CFilterUIBag* CFilterTabList::Bag() const { return controller_ ? controller_->GetFilterUIBag() : nullptr; }

void CFilterTabList::Recount() { SetRowCount(Bag() ? Bag()->GetCount(selection_) : 0); }

std::int64_t CFilterTabList::FormMsgHandler(FormEventType event, std::int64_t p1, std::int64_t p2) {
    constexpr std::int64_t kBackspace = 8, kDelete = 316;
    if (!Bag()) return 0;
    if (event == kListLetter) return Bag()->GetKeyMatch(int(p1), GetSelRow(), selection_);
    if (event != kObjKey) return CTabList::FormMsgHandler(event, p1, p2);
    if (p1 != kBackspace && p1 != kDelete) return 0;
    // Goes through the controller because the bag also needs the panel, which the list does not
    // know. Keys other than these two answer 0 above and do not reach CTabList.
    controller_->InactivateFilterUI(GetSelRow(), selection_);
    return 1;
}

TString CFilterTabList::GetColText(std::int32_t row, std::int32_t column) const {
    if (!Bag()) return {};
    return column == 0 ? Bag()->GetNthName(row, selection_) : Bag()->GetNthSettingAsString(row, selection_);
}

std::int64_t CActiveFilterTabList::FormMsgHandler(FormEventType event, std::int64_t p1, std::int64_t p2) {
    if (event == kListShown) Recount();
    return CFilterTabList::FormMsgHandler(event, p1, p2);
}

// The count comes first: when a third filter becomes active and lands at index 2, that row exists
// only once the count is 3.
void CActiveFilterTabList::OnActiveSettingChanged(const CFilterUI& element) {
    Recount();
    SelectRow(element.GetIndexInBag(kCurrentFilters));
}

// ---- The controller

CFilteringUI::CFilteringUI() = default;
CFilteringUI::~CFilteringUI() = default;

// The panel lets go of its element while the old bag is still alive, since assigning bag_ destroys
// the elements. A null bag is allowed and leaves both lists with no rows.
void CFilteringUI::SetFilterUIBag(std::unique_ptr<CFilterUIBag> bag) {
    SubFormSetRefCon(objects_.panel, nullptr);
    SubFormUpdate(objects_.panel, nullptr, FilterUISubFormProc);
    shown_ = nullptr;
    bag_ = std::move(bag);
    if (bag_) bag_->SetFilteringUI(this);
    chooseList_.Recount();
    currentList_.Recount();
}

void CFilteringUI::Initialize(const FilterPageObjects& objects) {
    constexpr short kChooseColumns = 3529, kCurrentColumns = 3528;
    objects_ = objects;
    shown_ = nullptr;
    // Has to be read before Show writes a filter's name over the label's "%1".
    captionPattern_ = FormObjGetText(objects.captionLabel);
    chooseList_.Initialize(objects.chooseList, kChooseColumns, this);
    currentList_.Initialize(objects.currentList, kCurrentColumns, this);
}

std::int64_t CFilteringUI::FormMsgHandler(FormEventType event, std::int64_t p1, std::int64_t p2,
                                          bool currentList) {
    return currentList ? currentList_.FormMsgHandler(event, p1, p2)
                       : chooseList_.FormMsgHandler(event, p1, p2);
}

// Callers check bag_ first, and the element must belong to it. The panel is built even when the
// element is already shown, which ReInitSubForm relies on.
void CFilteringUI::Show(CFilterUI& element) {
    shown_ = &element;
    const TString name = AsLabel(element.GetName());
    FormObjSetText(objects_.nameLabel, name);
    FormObjSetText(objects_.captionLabel, ParamString(captionPattern_, {name}));
    FormObjSetText(objects_.helpLabel, AsLabel(element.GetHelp()));
    bag_->SwitchSubForm(objects_.panel, 0, kVisibleFilters, &element);
}

void CFilteringUI::OnFilterUISelectChanged(int chooseIndex, int currentIndex, bool fromCurrentList) {
    if (!bag_) return;
    CFilterUI* element = fromCurrentList ? bag_->GetActiveFilterUIObject(currentIndex)
                                         : bag_->GetNth(chooseIndex, kVisibleFilters);
    if (!element) return;
    // Selecting the same element again leaves its panel as it is.
    if (element != shown_) Show(*element);
    if (fromCurrentList)
        chooseList_.SelectRow(bag_->ConvertIndex(currentIndex, kCurrentFilters, kVisibleFilters));
    else
        currentList_.SelectRow(bag_->ConvertIndex(chooseIndex, kVisibleFilters, kCurrentFilters));
    chooseList_.Invalidate();
    currentList_.Invalidate();
    if (client_) client_->OnCurrentChoiceChanged();
}

int CFilteringUI::ApplyFilter(const TString& text) {
    if (!bag_) return 0;
    bag_->UpdateSearchFilter(text);
    chooseList_.Recount();
    const int count = bag_->GetCount(kVisibleFilters);
    // Without a match, the panel and shown_ stay as they were.
    if (count == 0) return 0;
    chooseList_.SelectRow(0);
    OnFilterUISelectChanged(0, -1, false);
    return count;
}

void CFilteringUI::ReInitSubForm(int n) {
    if (CFilterUI* element = bag_ ? bag_->GetNth(n, kVisibleFilters) : nullptr) Show(*element);
}

void CFilteringUI::InactivateFilterUI(int n, FilterSelection selection) {
    if (bag_) bag_->InactivateFilterUI(n, selection, objects_.panel);
}

void CFilteringUI::ReadFromMemorizableFilterBag(const CMemorizableFilterBag* filters) {
    if (!bag_) return;
    bag_->ReadFromMemorizableFilterBag(filters);
    currentList_.Recount();
    if (!shown_) return;
    // The panel was built from the former state, so it is built anew for the same element.
    Show(*shown_);
    OnActiveSettingChanged(*shown_);
}

CMemorizableFilterBag CFilteringUI::CreateMemorizableFilterBag() const {
    return bag_ ? bag_->CreateMemorizableFilterBag() : CMemorizableFilterBag();
}

void CFilteringUI::OnActiveSettingChanged(const CFilterUI& element) {
    currentList_.OnActiveSettingChanged(element);
    if (client_) client_->OnCurrentChoiceChanged();
}

void CFilteringUI::CritHasChanged() {
    if (client_ && objects_.panel) client_->CritHasChanged(SubFormGetParentFormWinHandle(objects_.panel));
}

// Without a client the answer is false, whereas a client that does not override this answers true.
bool CFilteringUI::ShouldActionBeTaken(FormObjActionTobeTakenTag action, short objectId) {
    return client_ &&
           client_->ShouldActionBeTaken(SubFormGetParentFormWinHandle(objects_.panel), action, objectId);
}
