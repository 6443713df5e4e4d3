// Filters that select from the company's lists: names, items, sites, accounts.
#include "engine/transactions/typetests.h"
#include "host/criteria/selections.h"
#include "host/lists/elements.h"
#include "host/windows/dialogs.h"
#include "ui/customise/filterkinds.h"
#include "ui/customise/internal/filterids.h"

namespace {

// Each OnGetOffsets below hands one of these panel ids to SubFormSetOffsets with the fields to
// bind, and reaches for single objects of the panel only after that call has succeeded. The bound
// variables are members of the filter, so OnFldDataChanged finds an edit already in them, and
// AddMemFiltersToMemBag writes them out as memorizable filters.
enum ListPanel : short { kListPanel = 3536, kActivePanel = 32355, kBinsPanel = 3674, kAccountPanel = 3600 };
enum ListObject : short { kSelection = 3537, kNames = 3539, kSites = 3553, kDetailAccounts = 3604 };
// All three buttons are bound to the same variable, selection_.active, so they behave as one radio
// group.
constexpr short kActiveButtons[] = {32356, 32357, 32358};
constexpr short kDetailButtons[] = {3601, 3602, 3603};

constexpr std::uint16_t kTopLevel = 0;

// Both bounds are exclusive: if EdListCritHowMany gives 40, a sel of 39 is still a group and 40 is
// not. A hand-picked set is not a group either.
bool IsGroup(const EdListCritTag& selection) {
    return selection.sel > criteria::kSet &&
           selection.sel < EdListCritHowMany(selection.listType, selection.listOption);
}

// A null filter is allowed, because dynamic_cast turns null into null; a filter of another type
// gives null too. The result points into the filter, so callers copy the selection while the
// filter still exists.
const EdListCritTag* SelectionIn(const CMemorizableFilter* filter) {
    const auto* selection = dynamic_cast<const CEdListMemorizableFilter*>(filter);
    return selection ? &selection->crit : nullptr;
}

// The component and field are parameters, not taken from the filter object, because the account
// filter stores the same selection under either of two keys.
std::unique_ptr<CMemorizableFilter> FilterOf(ComponentType component, std::int32_t field,
                                             const EdListCritTag& selection) {
    return std::make_unique<CEdListMemorizableFilter>(component, field, selection.listType,
                                                      selection.listOption, selection);
}

class Vendors : public CElementFilter {
    bool Passes(const CAbstractEdListElement& name) const override {
        return CName(name).GetType() == NameTypeType::Vendor;
    }
};

void OfferTopLevelOnly(FormMgrTag* manager, short field) {
    FOEditAddFilter(FormMgrGetObjHandle(manager, field), std::make_unique<SubLevelFilter>(kTopLevel));
}

}  // namespace

// The option is narrowed to 8 bits for the selection, so only values up to 255 arrive unchanged.
CEdListFilterUI::CEdListFilterUI(FilterIdentity identity, EdListTypeType listType, std::uint16_t listOption)
    : CFilterUI(std::move(identity)), selection_(listType, std::uint8_t(listOption)) {}

bool CEdListFilterUI::OnGetOffsets(SubFormTag* panel) {
    return SubFormSetOffsets(panel, kListPanel, {Field::Selection(kSelection, selection_)});
}

// A filter of another type clears this one rather than leaving the earlier selection in place.
void CEdListFilterUI::ReadFromMemorizableFilter(const CMemorizableFilter& filter) {
    const EdListCritTag* stored = SelectionIn(&filter);
    if (!stored) return MakeInactive();
    selection_ = *stored;
}

void CEdListFilterUI::AddMemFiltersToMemBag(CMemorizableFilterBag& filters) {
    filters.Add(FilterOf(Component(), FieldID(), selection_));
}

// The base must succeed first, since the field that gets the vendor restriction belongs to the
// panel it sets up.
bool CVendorFilterUI::OnGetOffsets(SubFormTag* panel) {
    if (!CEdListFilterUI::OnGetOffsets(panel)) return false;
    FOEditAddFilter(FormMgrGetObjHandle(SubFormGetFormMgr(panel), kSelection), std::make_unique<Vendors>());
    return true;
}

// ---- Names, active or inactive

bool CEdListActiveFilterUI::Enable() const { return IsGroup(selection_); }

void CEdListActiveFilterUI::EnableChoices(FormMgrTag* manager) const {
    for (const short button : kActiveButtons) EnableFilterObject(manager, button, Enable());
}

bool CEdListActiveFilterUI::OnGetOffsets(SubFormTag* panel) {
    constexpr std::uint8_t kLastChoice = 2;  // a report may have one that is not offered here
    // An active value above 2 has no button. It is remembered as 0, but selection_ itself keeps
    // it, so opening the panel does not alter such a report; only a later change of the names
    // does.
    remembered_ = selection_.active <= kLastChoice ? selection_.active : std::uint8_t(0);
    std::vector<Field> fields = {Field::Selection(kNames, selection_)};
    for (const short button : kActiveButtons) fields.push_back(Field::Var(button, selection_.active));
    if (!SubFormSetOffsets(panel, kActivePanel, std::move(fields))) return false;
    EnableChoices(SubFormGetFormMgr(panel));
    return true;
}

void CEdListActiveFilterUI::OnFldDataChanged(SubFormTag* panel, short objectId) {
    EnableChoices(SubFormGetFormMgr(panel));
    // The choice applies to groups only. With 2 remembered, picking a single name sets active to 0
    // but leaves remembered_ alone, so picking a group again brings the 2 back. A click on one of
    // the buttons takes the other branch and updates remembered_.
    if (objectId == kNames)
        selection_.active = Enable() ? remembered_ : std::uint8_t(0);
    else if (objectId != 0 && Util::Ops::Verify(Enable(), "Enable() == TRUE"))
        remembered_ = selection_.active;
    // The base comes last so that it works with the corrected active value.
    CFilterUI::OnFldDataChanged(panel, objectId);
}

// ---- Selections that are checked

void CCheckedEdListFilterUI::ReadFromMemorizableFilterBag(const CMemorizableFilterBag* filters) {
    CEdListFilterUI::ReadFromMemorizableFilterBag(filters);
    // What was read becomes the first selection that Refuse can fall back to, so this copy must
    // follow the base's reading.
    accepted_ = selection_;
}

// Every accepted change moves the fallback forward, so a later refusal undoes just the last edit.
void CCheckedEdListFilterUI::Accept(SubFormTag* panel, short objectId) {
    accepted_ = selection_;
    CFilterUI::OnFldDataChanged(panel, objectId);
}

// The old selection is put back before the warning and the refresh, so the panel is redrawn with
// it. The base's OnFldDataChanged is not called, and a refused change is therefore not passed on.
void CCheckedEdListFilterUI::Refuse(SubFormTag* panel, const TString& warning) {
    selection_ = accepted_;
    WZWarnMsgO(warning);
    FormMgrRefresh(SubFormGetFormMgr(panel));
}

// Zero stands for "not exactly one". The parameter is overwritten even when the result is false.
bool CEdListOnlyOneEntityAllowedOnFilterUI::IsOnlyOneEntitySelected(int& recordNumber) const {
    recordNumber = EdListCritGetOne(selection_);
    return recordNumber != 0;
}

void CEdListOnlyOneCustomerAllowedOnFilterUI::OnFldDataChanged(SubFormTag* panel, short objectId) {
    // The type is looked up only after exactly one name was found, so CName is not built from
    // record 0 here. A single name that is not a customer is refused as well.
    if (int name = 0; IsOnlyOneEntitySelected(name) && CName(name).GetType() == NameTypeType::Customer)
        Accept(panel, objectId);
    else
        Refuse(panel, "This report can show only 1 customer at a time.");
}

// ---- Sites

CNonRSBSiteFilterUI::CNonRSBSiteFilterUI(FilterIdentity identity, EdListTypeType listType,
                                         std::uint16_t listOption)
    : CEdListFilterUI(std::move(identity), listType, listOption) {
    Util::Ops::Verify(!PrefsTag::Current().GetRSB(), "PrefGetPrefHandle()->GetRSB() == false");
}

bool CNonRSBSiteFilterUI::OnGetOffsets(SubFormTag* panel) {
    if (!CEdListFilterUI::OnGetOffsets(panel)) return false;
    OfferTopLevelOnly(SubFormGetFormMgr(panel), kSelection);
    return true;
}

// The caller says whether bins are shown while the check box says they are hidden, hence the
// negation: rsbShown true leaves the box unticked.
CInvSiteRSBSelectableFilterUI::CInvSiteRSBSelectableFilterUI(FilterIdentity identity, EdListTypeType listType,
                                                             std::uint16_t listOption, BinChoices bins)
    : CCheckedEdListFilterUI(std::move(identity), listType, listOption),
      binsHidden_(!bins.rsbShown),
      onlyBins_(bins.onlyChildrenSelected),
      hidesCheckBox_(bins.hideRsbCheckBox) {
    Util::Ops::Verify(PrefsTag::Current().GetRSB(), "PrefGetPrefHandle()->GetRSB() != false");
}

void CInvSiteRSBSelectableFilterUI::OfferLevels(FormMgrTag* manager) const {
    // The old filter is removed in both cases. Without this, unticking the box would leave the
    // field limited to the top level, and each new tick would add another filter.
    FOEditRemoveFilter(FormMgrGetObjHandle(manager, kSites));
    if (binsHidden_) OfferTopLevelOnly(manager, kSites);
}

bool CInvSiteRSBSelectableFilterUI::OnGetOffsets(SubFormTag* panel) {
    if (!SubFormSetOffsets(
            panel, kBinsPanel,
            {Field::Selection(kSites, selection_), Field::Var(filterobject::kHideBins, binsHidden_),
             Field::Var(filterobject::kOnlyBins, onlyBins_)}))
        return false;
    FormMgrTag* manager = SubFormGetFormMgr(panel);
    if (hidesCheckBox_) FormMgrHideObj(manager, filterobject::kHideBins);
    // The field has to match the check box from the start, before OnFldDataChanged has ever run.
    OfferLevels(manager);
    return true;
}

// The new state takes the same path as a click on the check box, so the offered levels and the
// other box follow.
void CInvSiteRSBSelectableFilterUI::HandleChildrenHiddenOnFilter(SubFormTag* panel, bool hidden) {
    binsHidden_ = hidden;
    OnFldDataChanged(panel, filterobject::kHideBins);
}

void CInvSiteRSBSelectableFilterUI::OnFldDataChanged(SubFormTag* panel, short objectId) {
    constexpr int kWarnings = 2003, kSitesOrBins = 2797;
    FormMgrTag* manager = SubFormGetFormMgr(panel);
    if (objectId == filterobject::kHideBins) {
        OfferLevels(manager);
        // Showing only bins contradicts hiding them, so the second box is cleared.
        if (binsHidden_) onlyBins_ = false;
    } else if (objectId == kSites) {
        std::uint16_t level = kTopLevel;
        // The level is filled in by the call. Sites all at level 0 clear the "only bins" box, and
        // sites all at a deeper level tick it. A mixture is refused before either check box
        // variable has changed, so restoring the selection is enough.
        if (!EdListCritHaveSameLevelListElements(selection_, level))
            return Refuse(panel, GetWZWinString(kWarnings, kSitesOrBins));
        onlyBins_ = level != kTopLevel;
    }
    FormMgrRefresh(manager);  // the page reads the check boxes
    Accept(panel, objectId);
}

// ---- Accounts

CAccountFilterUI::CAccountFilterUI(FilterIdentity identity, ComponentType component2, std::int32_t fieldId2)
    : CFilterUI(std::move(identity)), component2_(component2), fieldId2_(fieldId2) {}

// Transactions are split below accounts of the balance sheet, not below income and expenses.
bool CAccountFilterUI::EnableDetail() const {
    // Among groups, codes 20 to 31 and code 39 have no detail: 19 and 32 allow it, 20 and 31 do
    // not.
    constexpr std::uint32_t kFirstIncomeGroup = 20, kLastExpenseGroup = 31, kAllowedFor1099 = 39;
    const std::uint32_t code = accounts_.sel;
    // A hand-picked set allows detail whatever accounts it holds; everything allows none. This
    // must precede IsGroup, whose false result is taken below to mean one single account.
    if (code == criteria::kEverything || code == criteria::kSet) return code == criteria::kSet;
    if (!IsGroup(accounts_))
        return DoAccntTypesMatch(CAccnt(EdListCritGetOne(accounts_)).GetType(), AccntTypeType::BalanceSheet);
    return (code < kFirstIncomeGroup || code > kLastExpenseGroup) && code != kAllowedFor1099;
}

void CAccountFilterUI::EnableDisableHide(FormMgrTag* manager) const {
    const bool hasDetail = EnableDetail();
    for (const short button : kDetailButtons) EnableFilterObject(manager, button, hasDetail);
    // The list of detail accounts opens only when its own button is chosen. The lock comes last
    // and covers the accounts alone, so the detail buttons stay usable in a locked filter.
    EnableFilterObject(manager, kDetailAccounts, hasDetail && detail_ == kMatchingDetail);
    if (IsLocked()) FormMgrDisableObj(manager, filterobject::kAccounts);
}

bool CAccountFilterUI::OnGetOffsets(SubFormTag* panel) {
    std::vector<Field> fields = {Field::Selection(filterobject::kAccounts, accounts_),
                                 Field::Selection(kDetailAccounts, detailAccounts_)};
    for (const short button : kDetailButtons) fields.push_back(Field::Var(button, detail_));
    if (!SubFormSetOffsets(panel, kAccountPanel, std::move(fields))) return false;
    EnableDisableHide(SubFormGetFormMgr(panel));
    return true;
}

// Only a change drops a detail choice that the accounts do not allow; looking at the panel changes no report.
void CAccountFilterUI::OnFldDataChanged(SubFormTag* panel, short objectId) {
    if (!EnableDetail()) {
        // The choice is dropped before the objects are enabled, so the panel and the base both see
        // the final state.
        EdListCritClear(detailAccounts_);
        detail_ = kNoDetail;
    }
    EnableDisableHide(SubFormGetFormMgr(panel));
    CFilterUI::OnFldDataChanged(panel, objectId);
}

// Asking for all detail does not make the filter active by itself; some accounts must be selected.
bool CAccountFilterUI::IsActive() const {
    return EdListCritIsActive(accounts_) ||
           (detail_ == kMatchingDetail && EdListCritIsActive(detailAccounts_));
}

void CAccountFilterUI::MakeInactive() {
    EdListCritClear(accounts_);
    EdListCritClear(detailAccounts_);
    detail_ = kNoDetail;
}

// This mirrors AddMemFiltersToMemBag. Without detail, the accounts are stored under the filter's
// own key. With detail they move to the second key, and the own key holds the detail accounts, if
// any. So the presence of the second filter decides how the first one is read.
void CAccountFilterUI::ReadFromMemorizableFilterBag(const CMemorizableFilterBag* filters) {
    const EdListCritTag* own = filters ? SelectionIn(filters->GetMemFilter(Component(), FieldID())) : nullptr;
    const EdListCritTag* touched =
        filters ? SelectionIn(filters->GetMemFilter(component2_, fieldId2_)) : nullptr;
    // Clearing is safe for the two pointers, which point into the bag, not into this object. It
    // also leaves detailAccounts_ inactive when there is no own filter, which is what yields
    // kAllDetail below.
    MakeInactive();
    if (touched) {
        accounts_ = *touched;
        if (own) detailAccounts_ = *own;
        detail_ = EdListCritIsActive(detailAccounts_) ? kMatchingDetail : kAllDetail;
    } else if (own) {
        accounts_ = *own;
    }
    // The base version is not called here, so the text is brought up to date directly.
    RefreshSettingAsString();
}

void CAccountFilterUI::ReadFromMemorizableFilter(const CMemorizableFilter&) {
    constexpr int kMustNotBeCalled = 1423, kDetail = 10000;
    // One filter alone cannot tell which of the two roles it plays, so reading goes through the
    // whole bag.
    ErrorHandler(kMustNotBeCalled, kDetail);
}

void CAccountFilterUI::AddMemFiltersToMemBag(CMemorizableFilterBag& filters) {
    if (detail_ == kNoDetail) return filters.Add(FilterOf(Component(), FieldID(), accounts_));
    // The second key marks that detail is wanted. With all detail it stands alone, and reading it
    // back without an own filter gives kAllDetail again.
    filters.Add(FilterOf(component2_, fieldId2_, accounts_));
    if (detail_ == kMatchingDetail) filters.Add(FilterOf(Component(), FieldID(), detailAccounts_));
}

void CAccountFilterUI::OfferKeys(CMemorizableFilterBag& filters) const {
    CFilterUI::OfferKeys(filters);
    // The second key has to be offered too, since the accounts may be stored there.
    filters.Offer(component2_, fieldId2_);
}
