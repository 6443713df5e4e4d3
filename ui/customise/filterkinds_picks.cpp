// Filters whose value is picked from a list of choices.
#include "host/foundation/stringresources.h"
#include "host/shell/users.h"
#include "ui/customise/filterkinds.h"
#include "ui/customise/internal/filterids.h"
#include "ui/customise/internal/severaltypes.h"

using Util::TString;

namespace {

// The panel is chosen from the shape of the pick list, so the same filter class can appear as
// radio buttons or as a list. In both forms the controls are bound to choice_, which holds an id
// of the pick list, not necessarily the stored value.
enum PickPanel : short { kPickListPanel = 3556, kThreeButtonsPanel = 3559, kFourButtonsPanel = 3560 };
enum PickObject : short { kPickList = 3557, kPickLabel = 3558, kFirstButton = 3561 };
enum PermissionText { kPermittedTypesLabel = 43, kAllPermittedTypes = 44 };

// Buttons are addressed as kFirstButton plus the item's id, so the ids must run 0, 1, 2 and
// perhaps 3, in that order. A list with ids 1, 2, 3 fails at its first item and is shown as a pick
// list.
bool SuitsRadioButtons(const PickListTag& list) {
    if (list.items.size() != 3 && list.items.size() != 4) return false;
    std::int32_t id = 0;
    return std::ranges::all_of(list.items, [&](const PickItem& item) { return item.id == id++; });
}

// Payroll types that cannot be chosen themselves but come and go with another.
constexpr struct {
    TViewType leader;
    // This is a bit position in TViewBitset, like the leader's value.
    std::size_t companion;
} kCompanions[] = {{TViewType::LiabilityCheck, 30},
                   {TViewType::LiabilityAdjustment, 28},
                   {TViewType::LiabilityAdjustment, 31},
                   {TViewType::LiabilityAdjustment, 32}};

}  // namespace

// When ids start at one, they lie one above the stored values: a stored 0 is choice 1, and choice
// 1 is written back as 0.
template <class T>
TPickFilterUI<T>::TPickFilterUI(FilterIdentity identity, PickListPtr pickList, bool idsFromOne)
    : CFilterUI(std::move(identity)), pickList_(std::move(pickList)), offset_(idsFromOne ? 1 : 0) {}

template <class T>
bool TPickFilterUI<T>::OnGetOffsets(SubFormTag* panel) {
    return SuitsRadioButtons(*pickList_) ? BindRadioButtons(panel) : BindPickList(panel);
}

template <class T>
bool TPickFilterUI<T>::BindRadioButtons(SubFormTag* panel) {
    std::vector<Field> buttons;
    // All buttons share choice_; the item with id 2 gets object 3563.
    for (const PickItem& item : pickList_->items)
        buttons.push_back(Field::Var(short(kFirstButton + item.id), choice_));
    const short form = buttons.size() == 3 ? kThreeButtonsPanel : kFourButtonsPanel;
    if (!SubFormSetOffsets(panel, form, std::move(buttons))) return false;

    FormMgrTag* manager = SubFormGetFormMgr(panel);
    for (const PickItem& item : pickList_->items) {
        const auto button = short(kFirstButton + item.id);
        FormMgrSetObjTitle(manager, button, item.text);
        // A lock disables the buttons for 8-bit choices only; the wider types stay enabled here.
        if (std::is_same_v<T, std::int8_t> && IsLocked()) FormMgrDisableObj(manager, button);
    }
    return true;
}

template <class T>
bool TPickFilterUI<T>::BindPickList(SubFormTag* panel) {
    if (!SubFormSetOffsets(panel, kPickListPanel, {Field::Var(kPickList, choice_, pickList_)})) return false;
    FormMgrTag* manager = SubFormGetFormMgr(panel);
    // The label is shown only for a locked filter on transaction types, where the list holds just
    // the permitted ones.
    if (IsLocked() && FieldID() == filterfield::kTransactionType)
        FormMgrSetObjTitle(manager, kPickLabel, GetWZWinString(kFilterPermissionTexts, kPermittedTypesLabel));
    else
        FormMgrHideObj(manager, kPickLabel);
    return true;
}

template <class T>
void TPickFilterUI<T>::ReadFromMemorizableFilter(const CMemorizableFilter& filter) {
    // The cast asks for exactly this T, so a value stored with another width is not converted but
    // treated as no filter.
    const auto* stored = dynamic_cast<const TValueMemorizableFilter<T>*>(&filter);
    choice_ = stored ? T(stored->first + offset_) : inactive_;
}

// The choice is passed as a parameter, and as an int, so that the billing filter can add its flag
// without changing choice_.
template <class T>
void TPickFilterUI<T>::AddChoice(CMemorizableFilterBag& filters, int choice) const {
    filters.Add(MakeFilter<TValueMemorizableFilter<T>>(T(choice - offset_)));
}

template <class T>
void TPickFilterUI<T>::AddMemFiltersToMemBag(CMemorizableFilterBag& filters) {
    AddChoice(filters, choice_);
}

template <class T>
TString TPickFilterUI<T>::BuildSettingString() {
    return PickListGetText(*pickList_, choice_);
}

// The member templates are defined in this source file, so a further type needs a line here or its
// users will not link.
template class TPickFilterUI<std::int8_t>;
template class TPickFilterUI<std::int16_t>;
template class TPickFilterUI<std::int32_t>;

// ---- Billing status

namespace {
constexpr int kJobCostsOnly = 4;  // added to the choice
}  // namespace

void CBillingCharPickFilterUI::MakeInactive() {
    CCharPickFilterUI::MakeInactive();
    jobCostsOnly_ = false;
}

void CBillingCharPickFilterUI::ReadFromMemorizableFilter(const CMemorizableFilter& filter) {
    CCharPickFilterUI::ReadFromMemorizableFilter(filter);
    // Both answers share one number. With no id offset, a stored 6 means choice 2 with the flag
    // set, and a stored 2 means the same choice without it. This works only as long as the real
    // choices stay below 4.
    jobCostsOnly_ = choice_ >= kJobCostsOnly;
    if (jobCostsOnly_) choice_ = std::int8_t(choice_ - kJobCostsOnly);
}

void CBillingCharPickFilterUI::AddMemFiltersToMemBag(CMemorizableFilterBag& filters) {
    // The flag is added back only for the stored value, so choice_ keeps matching an entry of the
    // pick list.
    AddChoice(filters, choice_ + (jobCostsOnly_ ? kJobCostsOnly : 0));
}

// ---- Choices of custom fields

CStringPickFilterUI::CStringPickFilterUI(FilterIdentity identity, PickListPtr pickList, short maxLength)
    : CLongPickFilterUI(std::move(identity), std::move(pickList), false),
      maxLength_(std::size_t(maxLength)) {}

// A choice may have been stored whole, or cut to the length of its field.
void CStringPickFilterUI::ReadFromMemorizableFilter(const CMemorizableFilter& filter) {
    MakeInactive();
    const auto* stored = dynamic_cast<const CStringMemorizableFilter*>(&filter);
    if (!stored) return;
    // The first pass compares whole texts, the second the texts cut to maxLength_. Whole matches
    // must come first: with a length of 5, a stored "North" should find the entry "North" even if
    // "Northwest" stands before it. Entry 0 is skipped, and without a match the filter stays
    // inactive.
    for (const std::size_t length : {Util::npos, maxLength_}) {
        for (const PickItem& item : pickList_->items) {
            if (item.id == 0 || GlueCompare(item.text.LeftChars(length), stored->first) != 0) continue;
            choice_ = item.id;
            return;
        }
    }
}

void CStringPickFilterUI::AddMemFiltersToMemBag(CMemorizableFilterBag& filters) {
    // The whole text is written, which the first pass of the reading finds again.
    filters.Add(MakeFilter<CStringMemorizableFilter>(PickListGetText(*pickList_, choice_)));
}

// ---- Transaction types

void CShortPickSelectedFilterUI::AdjustPickListForSecurity() {
    // The exchange runs only for a locked filter, so the list is trimmed once, and not marked as
    // done while there is no lock.
    if (!IsLocked() || std::exchange(isAdjusted_, true)) return;
    const TViewBitset* permitted = PermittedTransactionTypes();
    std::erase_if(pickList_->items, [&](const PickItem& item) {
        const bool isType = item.id != 0 && item.id != kPickHeading && item.id != kSeveral;
        // Without a set of permissions no type at all is kept. Headings, the entry for several
        // types and entry 0 remain in every case.
        return isType && !(permitted && permitted->test(std::size_t(item.id)));
    });
    for (PickItem& item : pickList_->items)
        if (item.id == 0) item.text = GetWZWinString(kFilterPermissionTexts, kAllPermittedTypes);
}

bool CShortPickSelectedFilterUI::OnGetOffsets(SubFormTag* panel) {
    AdjustPickListForSecurity();
    return CShortPickFilterUI::OnGetOffsets(panel);
}

TString CShortPickSelectedFilterUI::BuildSettingString() {
    // The text may be asked for before the panel is opened, so both ways in make the adjustment.
    AdjustPickListForSecurity();
    return CShortPickFilterUI::BuildSettingString();
}

void CShortPickSelectedFilterUI::OnFldDataChanged(SubFormTag* panel, short objectId) {
    // The dialog settles choice_ before the base is told about the change.
    if (choice_ == kSeveral) PickSelected(panel);
    CShortPickFilterUI::OnFldDataChanged(panel, objectId);
}

// The setting's text still tells what was chosen before.
void CShortPickSelectedFilterUI::PickSelected(SubFormTag* panel) {
    const HWND parent = FormWinGetWindow(SubFormGetParentFormWinHandle(panel));
    // No value means that the dialog gave no new choice. The earlier entry is then looked up by
    // its text, with 0 as the fallback, because choice_ has already been overwritten by kSeveral.
    if (const std::optional<TViewBitset> ticked = AskForSeveralTypes(parent, *pickList_, chosen_))
        return Choose(*ticked);
    const PickItem* before = PickListSearch(*pickList_, GetSettingAsString());
    choice_ = std::int16_t(before ? before->id : 0);
}

// No type is no filter, and one that the list offers is that single choice.
void CShortPickSelectedFilterUI::Choose(const TViewBitset& types) {
    chosen_ = types;
    chosen_.set(std::size_t(TViewType::Any), false);
    // Companions are removed so that they do not count as types of their own: a liability check
    // stored with bit 30 has two bits set, but after this only one, and becomes a single choice.
    for (const auto& [leader, companion] : kCompanions)
        if (chosen_.test(std::size_t(leader))) chosen_.set(companion, false);
    choice_ = chosen_.none() ? 0 : kSeveral;
    // A single type that the list does not offer stays under kSeveral, so it is kept rather than
    // lost.
    if (chosen_.count() != 1) return;
    for (const PickItem& item : pickList_->items)
        if (chosen_.test(std::size_t(item.id))) choice_ = std::int16_t(item.id);
}

void CShortPickSelectedFilterUI::ReadFromMemorizableFilter(const CMemorizableFilter& filter) {
    const auto* stored = dynamic_cast<const CStringMemorizableFilter*>(&filter);
    // A filter that is not a text gives an empty set, which Choose turns into choice 0.
    Choose(stored ? TViewBitset(stored->first) : TViewBitset());
}

void CShortPickSelectedFilterUI::AddMemFiltersToMemBag(CMemorizableFilterBag& filters) {
    TViewBitset types;
    if (choice_ == kSeveral)
        types = chosen_;
    else if (choice_ != 0)
        types.set(std::size_t(choice_));
    // Each companion is copied from its leader, so it is cleared as well as set. A liability
    // adjustment alone is stored with bits 28, 31 and 32 beside its own.
    for (const auto& [leader, companion] : kCompanions) types.set(companion, types.test(std::size_t(leader)));
    filters.Add(MakeFilter<CStringMemorizableFilter>(types.to_string()));
}
