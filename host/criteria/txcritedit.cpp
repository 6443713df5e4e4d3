/*
 * Merges, compares and queries report filters that stay in the form the user edits. Most functions
 * walk the member tables of the criteria namespace, such as kListMembers and kDateMembers, and
 * handle by name the members that need their own rule. TCritEditAnd copies the first filter and
 * lets the second fill what is still neutral, with helpers for dates, for types and for members
 * that belong together. ManualSetCritEdit turns date choices into actual dates, and AsChosen takes
 * those dates out again. The remaining queries tell whether a filter names particular entries,
 * lets a kind of account or name through, or depends on a list that has changed.
 */
#include "host/criteria/txcritedit.h"

#include "host/criteria/internal/critgroups.h"
#include "host/criteria/internal/critmembers.h"
#include "host/lists/elements.h"

namespace {

using criteria::Crit;

// Members that only mean something together: one side's group is taken whole.
bool HasAmount(const Crit& crit) { return crit.critExtraA != 3; }
// The mode alone decides; the number of days is not looked at, so 0 days with another mode counts
// as set.
bool HasDaysPastDue(const Crit& crit) { return crit.critDaysPastDueMode != 3; }
// One filled end is enough to make the range count as set.
bool HasDocuments(const Crit& crit) { return !crit.critDocFrom.IsEmpty() || !crit.critDocTo.IsEmpty(); }
bool HasReconciliation(const Crit& crit) {
    return !crit.critReconFrom.IsZero() || !crit.critReconTo.IsZero();
}
bool HasTransactions(const Crit& crit) { return crit.critTransFrom != 0 || crit.critTransTo != 0; }
// The neutral item is -1, so 0 already counts as set here, while TCritEditHasSelectedItems asks
// for a record above 0.
bool HasSerial(const Crit& crit) {
    return crit.critSerialItem != -1 || crit.critSerialKind != 0 || !crit.critSerialOrLot.IsEmpty();
}

bool AreEqual(const BalType& a, const BalType& b) { return BalPickyCompare(a, b, 0) == 0; }
bool AreEqual(const AmountRange& a, const AmountRange& b) {
    return a.mode == b.mode && AreEqual(a.from, b.from) && AreEqual(a.to, b.to);
}

// Takes a table of pointers to members of one type, so a member added to the table is compared
// without a change here.
template <class T, std::size_t N>
bool HaveEqual(T Crit::*const (&members)[N], const Crit& a, const Crit& b) {
    return std::ranges::all_of(members, [&](auto member) { return a.*member == b.*member; });
}

// Expects value to hold the first filter's choice already; a choice that is not neutral stays,
// whatever the other one says.
template <class T>
void TakeWhenNeutral(T& value, const T& neutral, const T& other) {
    if (value == neutral) value = other;
}

DateType32 LaterStart(DateType32 a, DateType32 b) { return std::max(a, b); }
// A zero date means no end. It has to be tested first, because a plain minimum could pick it and
// lose the real limit: no end and 31 March give 31 March, and two open ends stay open.
DateType32 EarlierEnd(DateType32 a, DateType32 b) {
    if (a.IsZero()) return b;
    return b.IsZero() ? a : std::min(a, b);
}

// Works on copies, so the callers' criteria are not expanded. When one side is unrestricted the
// other comes back as it was, still a named range and not fixed dates. Otherwise both are expanded
// first, since from and to of a named range need not be filled in. 1 January to 31 March with 15
// February to 30 June gives 15 February to 31 March; ranges that do not meet end up with from
// later than to.
DateCritTag Overlap(DateCritTag a, DateCritTag b) {
    constexpr std::int8_t kAll = 0;
    if (a.range == kAll) return b;
    if (b.range == kAll) return a;
    ExpandDateCrit(&a);
    ExpandDateCrit(&b);
    a.range = kCustomRange;
    a.from = LaterStart(a.from, b.from);
    a.to = EarlierEnd(a.to, b.to);
    return a;
}

// Every type on one side leaves the other side's set in force. Only two restricted sets are
// intersected: types 3 and 5 with types 5 and 7 leave 5.
void AndTypes(Crit& both, const Crit& second) {
    if (criteria::HasAllTypes(second.view)) return;
    if (criteria::HasAllTypes(both.view)) {
        both.view = second.view;
        return;
    }
    both.view &= second.view;
    // An empty view would read as every type, the opposite of no common type. The account
    // criterion is therefore replaced by a set without accounts, whatever it held before.
    if (!both.view.none()) return;
    both.critAccount.sel = criteria::kSet;
    both.critAccount.flags = {};
    both.critAccount.list = EdListSelHandle(std::vector<std::int32_t>());
}

// Mixing ends of two filters would make a range that neither asked for. If the first has only
// critDocFrom 100 and the second only critDocTo 200, the result keeps 100 alone and does not
// become 100 to 200.
void AndGroups(Crit& both, const Crit& second) {
    if (!HasAmount(both)) {
        both.critAmount = second.critAmount;
        both.critAmountTo = second.critAmountTo;
        both.critExtraA = second.critExtraA;
    }
    if (!HasDaysPastDue(both)) {
        both.critDaysPastDue = second.critDaysPastDue;
        both.critDaysPastDueMode = second.critDaysPastDueMode;
    }
    if (!HasDocuments(both)) {
        both.critDocFrom = second.critDocFrom;
        both.critDocTo = second.critDocTo;
    }
    if (!HasReconciliation(both)) {
        both.critReconFrom = second.critReconFrom;
        both.critReconTo = second.critReconTo;
    }
    if (!HasTransactions(both)) {
        both.critTransFrom = second.critTransFrom;
        both.critTransTo = second.critTransTo;
    }
    if (!HasSerial(both)) {
        both.critSerialItem = second.critSerialItem;
        both.critSerialKind = second.critSerialKind;
        both.critSerialOrLot = second.critSerialOrLot;
    }
    if (both.turnoverDays.mode == 3) both.turnoverDays = second.turnoverDays;
}

}  // namespace

const TViewBitset& TCritEditTag::GetView() const { return view; }
void TCritEditTag::SetView(const TViewBitset& types) { view = types; }

// Members outside the tables are listed by hand, so a new one must join a table or this chain, or
// filters that differ in it compare equal. Lists and amounts go through their own comparison
// functions instead of operator==.
bool TCritEditTag::operator==(const TCritEditTag& other) const {
    const auto sameList = [&](auto member) { return EdListCritCompare(this->*member, other.*member); };
    const auto sameAmount = [&](auto member) { return AreEqual(this->*member, other.*member); };
    return std::ranges::all_of(criteria::kListMembers, sameList) &&
           std::ranges::all_of(criteria::kAmountMembers, sameAmount) &&
           HaveEqual(criteria::kDateMembers, *this, other) &&
           HaveEqual(criteria::kTextMembers, *this, other) &&
           HaveEqual(criteria::kByteMembers, *this, other) && AreEqual(critAmount, other.critAmount) &&
           AreEqual(critAmountTo, other.critAmountTo) && critExtraA == other.critExtraA &&
           critReconFrom == other.critReconFrom && critReconTo == other.critReconTo &&
           agingDate == other.agingDate && calcOpenBalances == other.calcOpenBalances &&
           critDaysPastDue == other.critDaysPastDue && critDaysPastDueMode == other.critDaysPastDueMode &&
           critDocFrom == other.critDocFrom && critDocTo == other.critDocTo &&
           critNameText == other.critNameText && custFieldData == other.custFieldData &&
           critSerialItem == other.critSerialItem && critSerialKind == other.critSerialKind &&
           critSerialOrLot == other.critSerialOrLot && critTransFrom == other.critTransFrom &&
           critTransTo == other.critTransTo && critTaxLine == other.critTaxLine &&
           categoryKZ == other.categoryKZ && view == other.view &&
           critAuditActions == other.critAuditActions && turnoverDays == other.turnoverDays &&
           linkNumbers == other.linkNumbers;
}

// Only the calendar byte changes; dates already expanded stay until the criteria are expanded
// again.
void TCritEditTag::SetCalendarType(CalendarTypeTag calendar) {
    for (auto member : criteria::kDateMembers) (this->*member).calendar = std::uint8_t(calendar);
}

void TCritEditTag::ForEachList(const std::function<void(EdListCritTag&)>& call) {
    for (auto member : criteria::kListMembers) call(this->*member);
}

// Outside the custom range, from and to only follow from the named range, so clearing them makes a
// criterion equal before and after expansion. In a custom range they are the choice itself and
// stay.
DateCritTag AsChosen(DateCritTag range) {
    if (range.range != kCustomRange) range.from = range.to = {};
    return range;
}

// Returns a changed copy; the filter passed in keeps its dates. The as-of date is cleared as well,
// so two filters that differ only in it and in expanded dates come out equal.
TCritEditTag AsChosen(const TCritEditTag& filter) {
    TCritEditTag chosen = filter;
    for (auto member : criteria::kDateMembers) chosen.*member = AsChosen(chosen.*member);
    chosen.agingDate = {};
    return chosen;
}

std::unique_ptr<TCritEditTag> TCritEditAnd(const TCritEditTag& first, const TCritEditTag& second) {
    // A freshly built filter supplies the neutral values, because they are not all zero.
    static const Crit neutral;
    auto both = std::make_unique<Crit>(first);
    for (auto member : criteria::kListMembers) (*both).*member = EdListCritAnd(first.*member, second.*member);
    for (auto member : criteria::kDateMembers) (*both).*member = Overlap(first.*member, second.*member);
    for (auto member : criteria::kAmountMembers) {
        if (((*both).*member).mode == 3) (*both).*member = second.*member;
    }
    for (auto member : criteria::kTextMembers)
        TakeWhenNeutral((*both).*member, neutral.*member, second.*member);
    for (auto member : criteria::kByteMembers)
        TakeWhenNeutral((*both).*member, neutral.*member, second.*member);
    // Each text gives way by itself, so one filter can supply the city and the other the state.
    for (std::size_t i = 0; i < both->critNameText.size(); ++i)
        TakeWhenNeutral(both->critNameText[i], {}, second.critNameText[i]);
    for (std::size_t i = 0; i < both->custFieldData.size(); ++i)
        TakeWhenNeutral(both->custFieldData[i], {}, second.custFieldData[i]);
    for (std::size_t i = 0; i < both->linkNumbers.size(); ++i)
        TakeWhenNeutral(both->linkNumbers[i], {}, second.linkNumbers[i]);
    TakeWhenNeutral(both->critTaxLine, neutral.critTaxLine, second.critTaxLine);
    // Neutral is 32002 here: 32002 with 32001 gives 32001, while 32000 with 32001 keeps 32000.
    TakeWhenNeutral(both->categoryKZ, neutral.categoryKZ, second.categoryKZ);
    TakeWhenNeutral(both->critAuditActions, neutral.critAuditActions, second.critAuditActions);
    TakeWhenNeutral(both->agingDate, neutral.agingDate, second.agingDate);
    both->calcOpenBalances = first.calcOpenBalances || second.calcOpenBalances;
    // The pointer is shared, not the record copied, so the result and its source refer to the same
    // data.
    if (!both->pAuxReportData) both->pAuxReportData = second.pAuxReportData;
    AndGroups(*both, second);
    // Must come after the loop over the lists, which assigns critAccount and would overwrite the
    // empty set that stands for no common type.
    AndTypes(*both, second);
    return both;
}

bool TCritEditHasSelectedItems(const TCritEditTag& crit) {
    return crit.critSerialItem > 0 || std::ranges::any_of(criteria::kListMembers, [&](auto member) {
               const EdListCritTag& list = crit.*member;
               return (list.sel == criteria::kSet && !list.list.IsNull()) || EdListCritGetOne(list) != 0;
           });
}

namespace {

// A criterion that is inactive, or active only through its non-blank condition, passes without a
// scan. Otherwise the selection is resolved to a set of records, and the search stops at the first
// selected record of a wanted kind. The scan starts at the second entry of the index.
bool LetsOneThrough(const EdListCritTag& crit, const std::function<bool(std::int32_t kind)>& isWanted) {
    if (!EdListCritIsActive(crit) || EdListCritIsActiveDueNonBlank(crit)) return true;
    const EdListCritSet selected = EdListCritEditToCrit(crit);
    const std::vector<std::int32_t>& index = EdListTypeToList(crit.listType)->GetIndex();
    return std::any_of(index.begin() + 1, index.end(), [&](std::int32_t record) {
        return selected.Has(record) && isWanted(CAbstractEdListElement(crit.listType, record).GetKind());
    });
}

}  // namespace

bool AccntCritInCrit(const TCritEditTag& crit, AccntTypeType group) {
    const AccntTypeType wanted = group == AccntTypeType::Any ? AccntTypeType::BalanceSheet : group;
    // Accounts are matched by group through DoAccntTypesMatch, whereas NameCritInCrit wants
    // exactly the given type.
    return LetsOneThrough(crit.critAccount, [wanted](std::int32_t kind) {
        return DoAccntTypesMatch(AccntTypeType(kind), wanted);
    });
}

bool NameCritInCrit(const TCritEditTag& crit, NameTypeType type) {
    return LetsOneThrough(crit.critName, [type](std::int32_t kind) { return NameTypeType(kind) == type; });
}

namespace {

// Whether a change of an element of these kinds can touch the selection.
bool IsTouched(const EdListCritTag& crit, std::uint8_t kindA, std::uint8_t kindB) {
    // A selection that is not a group is touched whatever the kinds are. For a group the kinds
    // arrive plus one: 0 fits every group, and 3 asks whether the group can hold kind 2. Both are
    // tested, since an element may leave the group or enter it.
    if (!EdListCritIsActive(crit)) return false;
    const bool isGroup =
        crit.sel > criteria::kNone && crit.sel < EdListCritHowMany(crit.listType, crit.listOption);
    const auto canHold = [&](std::uint8_t kindPlusOne) {
        return kindPlusOne == 0 || criteria::CanHoldKind(crit.listType, crit.sel, kindPlusOne - 1);
    };
    return !isGroup || canHold(kindA) || canHold(kindB);
}

// These criteria test properties kept with a name, so editing a name can change the result
// although no name is selected.
bool DependsOnNames(const TCritEditTag& crit) {
    return EdListCritIsActive(crit.critCustType) || EdListCritIsActive(crit.critVendType) ||
           EdListCritIsActive(crit.critJobType) ||
           std::ranges::any_of(crit.critNameText, [](const Util::TString& text) { return !text.IsEmpty(); });
}

}  // namespace

bool CritEditUsesEdList(const TCritEditTag& crit, EdListTypeType list, std::uint8_t kindA,
                        std::uint8_t kindB) {
    for (auto member : criteria::kListMembers) {
        if ((crit.*member).listType == list && IsTouched(crit.*member, kindA, kindB)) return true;
    }
    // Reached when no criterion on the list itself is touched. What remains are criteria that look
    // through the list's elements at something else, such as an item's preferred vendor; the kinds
    // play no part here.
    switch (list) {
        case EdListTypeType::Names:
            return DependsOnNames(crit);
        case EdListTypeType::Items:
            return EdListCritIsActive(crit.critPrefVendor) || EdListCritIsActive(crit.critCategory);
        case EdListTypeType::Accnts:
            return crit.critTaxLine != 0 || crit.categoryKZ != criteria::kAnyCategory || crit.critGains == 2;
        default:
            return false;
    }
}

void CTCritEditHelper::ManualSetCritEdit(TCritEditTag& crit) {
    for (auto member : criteria::kDateMembers) ExpandDateCrit(&(crit.*member));
    // An empty end is never swapped, because critDocFrom alone stands for a single number and must
    // stay where it is.
    if (!crit.critDocFrom.IsEmpty() && !crit.critDocTo.IsEmpty() &&
        DocCompare(crit.critDocFrom, crit.critDocTo) > 0)
        std::swap(crit.critDocFrom, crit.critDocTo);
}

// Lists are compared by EdListCritCompare as in TCritEditTag, the date criterion and billing
// directly.
bool TActCritEditTag::operator==(const TActCritEditTag& other) const {
    using Time = TActCritEditTag;
    constexpr EdListCritTag Time::*kLists[] = {&Time::critName,    &Time::critJob,   &Time::critItem,
                                               &Time::critPayItem, &Time::critClass, &Time::critJobType};
    return dateCrit == other.dateCrit && billing == other.billing &&
           std::ranges::all_of(kLists,
                               [&](auto member) { return EdListCritCompare(this->*member, other.*member); });
}
