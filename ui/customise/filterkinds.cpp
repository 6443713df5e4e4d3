// Which element an entry of the catalogue gets; the flags and the label.
#include "ui/customise/filterkinds.h"

#include "host/foundation/stringresources.h"
#include "host/shell/preferences.h"
#include "ui/customise/internal/filterids.h"

namespace {

// The entry's own choices, then the items of the list that it names.
PickListPtr ChoicesOf(const CritFilterEntry& entry) {
    // The order of adding is the order of the choices: "All", the entry's own, then those of the
    // named list.
    PickListPtr choices = PickListNew();
    // Id 0 is the value that choice_ and inactive_ start with, so "All" stands for no filter.
    if (entry.kind == FilterKind::StringPick) PickListAddItem(*choices, 0, "All");
    for (const auto& [id, text] : entry.choices) PickListAddItem(*choices, id, text);
    if (entry.pickListId == 0) return choices;
    const PickListPtr more = PickListIDLoadResource(entry.pickListId);
    // With idsFromOne set, the list's item 0 is added as 1. The element stores the id less one, so
    // the memorizable filter holds 0 again.
    for (const PickItem& item : more->items) PickListAddItem(*choices, item.id + entry.idsFromOne, item.text);
    return choices;
}

// The values fill FilterIdentity by position, so their order must follow its members.
FilterIdentity IdentityOf(const CritFilterEntry& entry) {
    return {entry.component, entry.field, entry.name, entry.help, entry.helpId};
}

template <class Element, class... Arguments>
std::unique_ptr<Element> MakeElement(const CritFilterEntry& entry, Arguments... arguments) {
    // Every element made here takes the identity as its first parameter. The others arrive by
    // value, so a pick list built for this one element can be moved into it.
    return std::make_unique<Element>(IdentityOf(entry), std::move(arguments)...);
}

template <class Element>
std::unique_ptr<CFilterUI> MakePick(const CritFilterEntry& entry) {
    auto element = MakeElement<Element>(entry, ChoicesOf(entry), entry.idsFromOne);
    // Sets the current choice along with the inactive one, so the element starts out inactive. The
    // value passes through std::int8_t even for the wider picks and must therefore lie between
    // -128 and 127.
    element->SetInactiveSetting(std::int8_t(entry.inactive));
    return element;
}

template <class Element, class... Arguments>
std::unique_ptr<CFilterUI> MakeSelection(const CritFilterEntry& entry, Arguments... arguments) {
    return MakeElement<Element>(entry, entry.list, entry.listOption, arguments...);
}

std::unique_ptr<CFilterUI> MakeDates(const CritFilterEntry& entry) {
    auto element = MakeElement<CDateFilterUI>(entry);
    // An id of 0 or less keeps the element's default, kUsualRanges.
    if (entry.datePickId > 0) element->SetDatePickID(entry.datePickId);
    return element;
}

}  // namespace

// Stays free of null because Label, and a kind that matches no case, fall through to the label
// element at the end. A new kind without a case here would thus show up as a mere label.
std::unique_ptr<CFilterUI> CreateFilterUI(const CritFilterEntry& entry) {
    switch (entry.kind) {
        case FilterKind::Account:
            // Both keys of an account filter share the component and differ in the field:
            // entry.field is for the lines' own accounts, entry.field2 for the touched ones.
            return MakeElement<CAccountFilterUI>(entry, entry.component, entry.field2);
        case FilterKind::Amount:
            return MakeElement<CBalTypeFilterUI>(entry);
        case FilterKind::ShortRange:
            return MakeElement<CShortRangeFilterUI>(entry);
        case FilterKind::Date:
            return MakeDates(entry);
        case FilterKind::BillingPick:
            return MakePick<CBillingCharPickFilterUI>(entry);
        case FilterKind::CharPick:
            return MakePick<CCharPickFilterUI>(entry);
        case FilterKind::LongPick:
            return MakePick<CLongPickFilterUI>(entry);
        case FilterKind::TypePick:
            return MakePick<CShortPickSelectedFilterUI>(entry);
        case FilterKind::StringPick:
            return MakeElement<CStringPickFilterUI>(entry, ChoicesOf(entry), entry.maxLength);
        case FilterKind::List:
            return MakeSelection<CEdListFilterUI>(entry);
        case FilterKind::ListActive:
            return MakeSelection<CEdListActiveFilterUI>(entry);
        case FilterKind::OneCustomer:
            return MakeSelection<CEdListOnlyOneCustomerAllowedOnFilterUI>(entry);
        case FilterKind::Vendor:
            return MakeSelection<CVendorFilterUI>(entry);
        case FilterKind::PlainSite:
        case FilterKind::BinSite:
            // List reports ask for plain sites in every company.
            if (!PrefsTag::Current().GetRSB()) return MakeSelection<CNonRSBSiteFilterUI>(entry);
            // A plain site gets the same element as a bin site, but its check box is hidden
            // whatever binsHidden says, so the user stays with binsShown. The preference is read
            // when the element is made; a later change does not replace the element.
            return MakeSelection<CInvSiteRSBSelectableFilterUI>(
                entry, BinChoices{.rsbShown = entry.binsShown,
                                  .hideRsbCheckBox = entry.binsHidden || entry.kind == FilterKind::PlainSite,
                                  .onlyChildrenSelected = entry.onlyChildren});
        case FilterKind::Text:
            return MakeElement<CStringFilterUI>(entry, entry.maxLength);
        case FilterKind::TextRange:
            return MakeElement<CStringRangeFilterUI>(entry, entry.maxLength);
        case FilterKind::SerialNumber:
            return MakeElement<CSerialNumberFilterUI>(entry);
        case FilterKind::ZeroQuantity:
            // The cast follows the enum's order: zeroKind 0 is kQuantityOnHand, 1 is kReorderNeed.
            return MakeElement<CZeroQOHFilterUI>(entry, entry.initial,
                                                 CZeroQOHFilterUI::ZeroQuantityType(entry.zeroKind));
        case FilterKind::InactiveItems:
            return MakeElement<CInactiveInvItemFilterUI>(entry, entry.initial);
        case FilterKind::Label:
            break;
    }
    return MakeElement<CLabelFilterUI>(entry);
}

// ---- Flags

CFlagFilterUI::CFlagFilterUI(FilterIdentity identity, bool initial, Look look)
    : CFilterUI(std::move(identity)), look_(look), isSet_(initial) {}

bool CFlagFilterUI::OnGetOffsets(SubFormTag* panel) {
    return SubFormSetOffsets(panel, look_.panel, {Field::Var(look_.checkBox, isSet_)});
}

// The exchange answers true just once. A flag made with true is still set, and so still active,
// after the first call; the second call clears it.
void CFlagFilterUI::MakeInactive() {
    if (!std::exchange(isFirstReset_, false)) isSet_ = false;
}

// A filter of another type gives a null pointer and clears the flag. Any number but 0 sets it, so
// a stored 5 is written back as 1.
void CFlagFilterUI::ReadFromMemorizableFilter(const CMemorizableFilter& filter) {
    const auto* flag = dynamic_cast<const CShortMemorizableFilter*>(&filter);
    isSet_ = flag && flag->first != 0;
}

void CFlagFilterUI::AddMemFiltersToMemBag(CMemorizableFilterBag& filters) {
    filters.Add(MakeFilter<CShortMemorizableFilter>(std::int16_t(isSet_)));
}

// Gives the text for a set flag without looking at isSet_, so it has a meaning only while the flag
// is active.
Util::TString CFlagFilterUI::BuildSettingString() {
    return GetWZWinString(look_.textBlock, look_.textWhenSet);
}

// The choice of panel and check box reads the parameter, not type_, because the base class is
// constructed before that member. The two must be chosen together, as the check box is looked up
// in that panel.
CZeroQOHFilterUI::CZeroQOHFilterUI(FilterIdentity identity, bool initial, ZeroQuantityType type)
    : CFlagFilterUI(std::move(identity), initial,
                    {.panel = short(type == kQuantityOnHand ? 3677 : 3781),
                     .checkBox = type == kQuantityOnHand ? filterobject::kHideZeroQuantity
                                                         : filterobject::kHideZeroReorder,
                     .textBlock = 14594,
                     .textWhenSet = 2}),
      type_(type) {}

// Adds only its look; reading, writing and the kept first reset come from CFlagFilterUI.
CInactiveInvItemFilterUI::CInactiveInvItemFilterUI(FilterIdentity identity, bool initial)
    : CFlagFilterUI(std::move(identity), initial,
                    {.panel = 3785,
                     .checkBox = filterobject::kShowInactiveItems,
                     .textBlock = 14712,
                     .textWhenSet = 1}) {}

// ---- Label

bool CLabelFilterUI::OnGetOffsets(SubFormTag* panel) {
    // The field decides which text is shown. For a number, serial tracking is asked first and wins
    // when lot tracking is on as well. A number with neither kind of tracking, or another field,
    // leaves the form at 0. No fields are bound, since a label has no setting to edit.
    constexpr short kItemText = 3670, kSiteText = 3639, kSerialText = 3671, kLotText = 3672;
    const PrefsTag& prefs = PrefsTag::Current();
    const bool isNumber = FieldID() == filterfield::kSerialNumber;
    short form = 0;
    if (FieldID() == filterfield::kItem)
        form = kItemText;
    else if (FieldID() == filterfield::kSite)
        form = kSiteText;
    else if (isNumber && prefs.GetSerialNumberTracking())
        form = kSerialText;
    else if (isNumber && prefs.GetLotNumberTracking())
        form = kLotText;
    return SubFormSetOffsets(panel, form, {});
}
