// Turns a filter into the conditions that lines are tested with.
#include "host/business/accountgroups.h"
#include "host/criteria/internal/critgroups.h"
#include "host/criteria/internal/filterfields.h"
#include "host/criteria/namekinds.h"
#include "host/criteria/selections.h"
#include "host/criteria/txcrit.h"
#include "host/lists/contacts.h"

// What each member of a filter asks of a line. Questions that lists answer (types of names, vendors of items,
// tax lines) become sets of records here.
namespace {

using criteria::MakeSet;

// One above the kind that a CName answers, which leaves 0 free for no restriction;
// AddNameCriterion compares with kind - 1.
constexpr std::uint8_t kAnyKind = 0, kCustomers = 1, kVendors = 2;  // of names that count

// The elements of a list that pass, as a set.
template <class Element, class Test>
EdListCritSet SetOf(const EdListTag* list, bool blank, Test passes) {
    std::vector<std::int32_t> records;
    for (std::int32_t record : list->GetIndex()) {
        // Record 0 stands for no element and stays out of the set. Whether lines without one pass
        // is told by blank alone.
        if (record != 0 && passes(Element(record))) records.push_back(record);
    }
    return MakeSet(std::move(records), blank);
}

// Takes the bits 1 to 126 as type numbers; bit 0 and bit 127 are not looked at.
EdListCritSet SetOf(const TViewBitset& types) {
    std::vector<std::int32_t> numbers;
    for (std::int32_t type = 1; type < 127; ++type) {
        if (types.test(std::size_t(type))) numbers.push_back(type);
    }
    return MakeSet(std::move(numbers), false);
}

// Collects the conditions of one list. It keeps references to the criteria, so these must outlive
// it, and Make hands its collection away, so an object serves for one call.
class Conditions {
public:
    explicit Conditions(const TCritType& criteria) : of(criteria), crit(criteria.crit) {}

    // Each step appends to the same vector and adds nothing for members that don't restrict. As
    // all conditions must pass, the order of the steps changes the cost of a test but not its
    // result.
    std::vector<TxCondition> Make() {
        AddKinds();
        AddAllDates();
        AddAccounts();
        AddNames();
        AddItems();
        AddLists();
        AddAmounts();
        AddTexts();
        AddStates();
        return std::move(made);
    }

private:
    using Value = std::variant<std::monostate, std::int64_t, DateType32, BalType, Util::TString>;

    // The reference points into the vector and holds only until the next Add. Callers set orFact,
    // index, asOf or the set through it at once.
    TxCondition& Add(TxFact fact, TxTest test, Value a = {}, Value b = {}) {
        TxCondition& condition = made.emplace_back();
        condition.fact = fact;
        condition.test = test;
        condition.a = std::move(a);
        condition.b = std::move(b);
        return condition;
    }
    // Callers also pass comparisons, which arrive as 1 or 0: critSwitch2 == 2 asks for Posting 1,
    // another nonzero switch for Posting 0.
    void AddNumber(TxFact fact, std::int64_t value) { Add(fact, TxTest::Equal, value); }
    TxCondition& AddSet(TxFact fact, EdListCritSet set, TxTest test = TxTest::InSet) {
        TxCondition& condition = Add(fact, test);
        condition.set = std::move(set);
        return condition;
    }
    // The test comes first, so that a criterion that doesn't restrict costs neither a set nor a
    // condition.
    void AddList(TxFact fact, const EdListCritTag& list) {
        if (EdListCritIsActive(list)) AddSet(fact, EdListCritEditToCrit(list));
    }

    void AddKinds();
    void AddDates(TxFact fact, DateType32 from, DateType32 to);
    void AddDates(TxFact fact, const DateCritTag& dates);
    void AddAllDates();
    void AddAccounts();
    void AddNames();
    const EdListCritTag* TypeOfCounted(const EdListCritTag& names, std::uint8_t kind) const;
    void AddNameCriterion(const EdListCritTag& names, TxFact first, std::uint8_t kind);
    void AddNamesThat(bool blankPasses, const std::function<bool(const CName&)>& passes);
    void AddTypeOfName(const EdListCritTag& type, CAbstractEdListElement (CName::*getter)() const);
    void AddNameTexts();
    void AddItems();
    void AddLists();
    void AddAmount(TxFact absoluteFact, const BalType& from, const BalType& to, std::uint8_t mode);
    void AddAmounts();
    void AddText(TxFact fact, const Util::TString& text);
    void AddTexts();
    void AddOpenOrders(TViewBitset orders);
    void AddDaysPastDue();
    void AddStates();

    const TCritType& of;
    const TCritEditTag& crit;
    // Initialized from crit, so it must stay declared after it.
    const NameKinds kinds = NameKindsOf(crit);
    std::vector<TxCondition> made;
};

void Conditions::AddKinds() {
    // The switch decides, not the vector: with the switch on and no ids the set is empty and no
    // line passes.
    if (of.restrictToIds) {
        std::vector<std::int32_t> ids(of.transactionIds.begin(), of.transactionIds.end());
        AddSet(TxFact::TransId, MakeSet(std::move(ids), false));
    }
    if (crit.critTransFrom != 0 || crit.critTransTo != 0)
        Add(TxFact::TransId, TxTest::Between, std::int64_t{crit.critTransFrom},
            std::int64_t{crit.critTransTo});
    if (!criteria::HasAllTypes(crit.view)) AddSet(TxFact::Type, SetOf(crit.view));
    if (of.exclusionInForce && !of.exclusionView.none())
        AddSet(TxFact::Type, SetOf(of.exclusionView), TxTest::NotInSet);
    // An audit trail shows lines whatever their posting status, just as criteria with anyPosting
    // do.
    const bool testsPosting = !of.anyPosting && crit.critAuditTrail == 0;
    if (testsPosting && crit.critSwitch2 != 0) AddNumber(TxFact::Posting, crit.critSwitch2 == 2);
    // Level 1 asks for source lines, other nonzero levels for the lines that are not.
    if (of.detailLevel != 0) {
        TxCondition& whole = Add(TxFact::Source, TxTest::Equal, std::int64_t{of.detailLevel == 1});
        // Of a bounced check the first line is the bank's: the customer's list has the one that names him.
        if (of.detailLevel == 1 && EdListCritIsActive(crit.critName)) whole.orFact = TxFact::NamesAlone;
    }
    // At most one of these conditions is made, and the first that applies wins. Movement 1 can be
    // a line of kind 1, the cost in a sale of inventory, which a test for LineKind 0 would drop.
    // The last case leaves out kind 1 alone and keeps kind 2.
    if (crit.critSwitch4 != 0)
        AddNumber(TxFact::Movement, 1);
    else if (of.enteredOnly || crit.critSalesTax != 0)  // the cost of a sale has its tax code, too
        AddNumber(TxFact::LineKind, 0);
    else if (of.noStockLines)
        Add(TxFact::LineKind, TxTest::NotEqual, std::int64_t{1});
}

// Both limits are inclusive. No date, LowDate and HighDate count as no limit: without a start and
// with March 31 as the end, the one condition is AtMost March 31, and with neither there is none.
void Conditions::AddDates(TxFact fact, DateType32 from, DateType32 to) {
    const bool hasFrom = !from.IsZero() && from > LowDate();
    const bool hasTo = !to.IsZero() && to < HighDate();
    if (hasFrom && hasTo)
        Add(fact, TxTest::Between, from, to);
    else if (hasFrom)
        Add(fact, TxTest::AtLeast, from);
    else if (hasTo)
        Add(fact, TxTest::AtMost, to);
}

void Conditions::AddDates(TxFact fact, const DateCritTag& dates) {
    // A copy, because the filter is const here while the expansion writes the limits.
    DateCritTag expanded = dates;
    ExpandDateCrit(&expanded);
    if (dates.range != 0) AddDates(fact, expanded.from, expanded.to);
}

void Conditions::AddAllDates() {
    AddDates(TxFact::Date, of.From, of.To);
    // With critReady a line without a due date is judged by its own date.
    AddDates(crit.critReady != 0 ? TxFact::DueOrOwnDate : TxFact::DueDate, of.AltFrom, of.AltTo);
    AddDates(TxFact::ThruOrOwnDate, of.ThirdFrom, of.ThirdTo);
    // Selector 2 wants lines reconciled within the statement dates. Otherwise the start alone
    // counts, and NotBelow also lets lines without a reconcile date pass.
    if (of.DateFieldSelector == 2)
        AddDates(TxFact::ReconcileDate, of.FourthFrom, of.FourthTo);
    else if (!of.FourthFrom.IsZero())
        Add(TxFact::ReconcileDate, TxTest::NotBelow, of.FourthFrom);
    // These three have no pair in the criteria and come straight from the filter.
    AddDates(TxFact::ModDate, crit.enteredDateCrit);
    AddDates(TxFact::BilledOrOwnDate, crit.agingDateCrit);
    AddDates(TxFact::ShipDate, crit.shipDateCrit);
}

// Several conditions may ask for the account. All of them must pass, so they narrow each other.
void Conditions::AddAccounts() {
    AddList(TxFact::Account, crit.critAccount);
    // In a list of source lines the second account is that of the line itself. Otherwise it is
    // enough that one line of the same transaction has it: with critAccount for the bank and this
    // one for rent, the bank's line of a rent check passes.
    AddList(of.detailLevel == 1 ? TxFact::Account : TxFact::TransAccount, crit.critAccount2);
    const EdListTag* accounts = GetAccntListPtr();
    if (crit.critTaxLine != 0) {
        AddSet(TxFact::Account, SetOf<CAccnt>(accounts, false, [&](const CAccnt& account) {
                   return account.GetTaxLineID() == crit.critTaxLine;
               }));
    }
    // A category without accounts gives an empty set, and then no line passes.
    if (crit.categoryKZ != criteria::kAnyCategory)
        AddSet(TxFact::Account,
               MakeSet(T1099ManagerType::GetManager().m_GetAccounts(crit.categoryKZ), false));
    // The value 1 of this switch is dealt with in AddStates.
    if (crit.critGains == 2) {
        AddSet(TxFact::Account, SetOf<CAccnt>(accounts, false, [](const CAccnt& account) {
                   return account.IsForeignCurrency();
               }));
    }
}

// Rows and columns of types stand for all customers, or vendors, of one: then it is the type of the name that
// counts.
const EdListCritTag* Conditions::TypeOfCounted(const EdListCritTag& names, std::uint8_t kind) const {
    // Returns the address of the filter's own member, because AddTypeOfName recognizes a type that
    // is already dealt with by comparing addresses.
    if (kind == kCustomers && names.sel == criteria::kCustomerNames) return &crit.critCustType;
    return kind == kVendors && names.sel == criteria::kVendorNames ? &crit.critVendType : nullptr;
}

// A name of another kind counts as none.
void Conditions::AddNameCriterion(const EdListCritTag& names, TxFact first, std::uint8_t kind) {
    if (!EdListCritIsActive(names)) return;
    EdListCritSet selected = EdListCritEditToCrit(names);
    // Tells whether a name is of the kind asked for; with kAnyKind each one is.
    const auto counts = [&](const CName& name) { return kind == kAnyKind || name.GetKind() == kind - 1; };
    // Only the blank entry is selected: a list of records that is there but empty, with blank on.
    const bool wantsNone = selected.records && selected.records->empty() && selected.blank;
    const bool testsBoth = first == TxFact::Name;
    if (wantsNone) {  // neither name may count
        // The set has the names that count, and the line's must not be among them. With kind
        // customers a line that names a vendor passes, since the vendor counts as none.
        const EdListCritSet others = SetOf<CName>(GetNameListPtr(), false, counts);
        AddSet(first, others, TxTest::NotInSet);
        if (testsBoth) AddSet(TxFact::SourceName, others, TxTest::NotInSet);
        return;
    }
    // With a kind, the selection is rebuilt from the names of that kind, and the type from
    // TypeOfCounted is applied to the same name. A separate condition could be met by the other
    // name of the line.
    if (kind != kAnyKind) {
        const EdListCritTag* type = TypeOfCounted(names, kind);
        const EdListCritSet types = type ? EdListCritEditToCrit(*type) : EdListCritSet();
        const auto isSelected = [&](const CName& name) {
            // Customers and vendors keep their types in different fields, so the kind picks the
            // field.
            const CAbstractEdListElement own =
                kind == kVendors ? name.GetVendorType() : name.GetCustomerType();
            return selected.Has(name.GetRecNum()) && types.Has(own.GetRecNum());
        };
        // Names that count but aren't selected. Say customer A is selected and the source line
        // names A. A line of customer B is refused by this set, though its source name would let
        // it through below. A line of vendor V stays, because V isn't of the kind, and passes by
        // A.
        const auto isOther = [&](const CName& name) { return counts(name) && !isSelected(name); };
        // The customer of the line comes before that of its transaction.
        if (testsBoth) AddSet(first, SetOf<CName>(GetNameListPtr(), false, isOther), TxTest::NotInSet);
        // Keeps blank as selected, so lines without a name pass or fail as before.
        selected = SetOf<CName>(GetNameListPtr(), selected.blank,
                                [&](const CName& name) { return counts(name) && isSelected(name); });
    }
    // Only a search by the line's own name may fall back on the source name. Payee and SourceName
    // already say which name is meant.
    AddSet(first, std::move(selected)).orFact = testsBoth ? TxFact::SourceName : TxFact::None;
}

// The line's own name or its source name passes. When lines without a name pass too, no name may be another
// one.
void Conditions::AddNamesThat(bool blankPasses, const std::function<bool(const CName&)>& passes) {
    // Without blank one fitting name is enough, so a single condition with two facts will do.
    if (!blankPasses) {
        AddSet(TxFact::Name, SetOf<CName>(GetNameListPtr(), false, passes)).orFact = TxFact::SourceName;
        return;
    }
    // Here the test is turned round, because a fitting name can't be demanded of lines that have
    // none. A line with no name at all passes both conditions; one with a fitting own name and
    // another source name fails the second.
    const EdListCritSet others =
        SetOf<CName>(GetNameListPtr(), false, [&](const CName& name) { return !passes(name); });
    AddSet(TxFact::Name, others, TxTest::NotInSet);
    AddSet(TxFact::SourceName, others, TxTest::NotInSet);
}

void Conditions::AddTypeOfName(const EdListCritTag& type, CAbstractEdListElement (CName::*getter)() const) {
    // Compares addresses, not contents: it asks whether this very member was already applied by
    // AddNameCriterion. Applying it again here would test it apart from the name it belongs to.
    const bool isCounted = &type == TypeOfCounted(crit.critName, kinds.ofName) ||
                           &type == TypeOfCounted(crit.critOtherName, kinds.ofOtherName);
    if (!EdListCritIsActive(type) || isCounted) return;
    const EdListCritSet selected = EdListCritEditToCrit(type);
    AddNamesThat(selected.blank,
                 [&](const CName& name) { return selected.Has((name.*getter)().GetRecNum()); });
}

// Compares the head of the text, cut to the length of start. An empty start would fit each text,
// so callers leave it out beforehand.
bool BeginsWith(const Util::TString& text, const Util::TString& start) {
    return GlueCompare(text.Left(std::int32_t(start.Length())), start) == 0;
}

// Lines are numbered from 1, and the first empty one ends the search. What stands after a gap is
// not looked at.
bool HasAddressLine(const CName& name, const Util::TString& start) {
    for (int line = 1;; ++line) {
        const Util::TString text = name.GetAddressLine(line);
        if (text.IsEmpty()) return false;
        if (BeginsWith(text, start)) return true;
    }
}

// What columns show for a job without an address or a number of its own is its customer's, and passes for it.
// They show the line's name alone, while that of its transaction passes, too.
void Conditions::AddNameTexts() {
    // Borders in the table below. Entry 0 stands for the address lines and has no getter, 1 to 3
    // are read from the name that has the address, 4 to 6 through ContactOf, and 7 from the name
    // itself. The table needs an entry for each text of critNameText, in the same order.
    constexpr std::size_t kPhone = 4, kAccountNumber = 7;
    constexpr Util::TString (CName::*kGetters[])()
        const = {nullptr,          &CName::GetCity, &CName::GetState, &CName::GetZip,
                 &CName::GetPhone, &CName::GetFax,  &CName::GetEmail, &CName::GetAccountNumber};
    for (std::size_t i = 0; i < crit.critNameText.size(); ++i) {
        const Util::TString& start = crit.critNameText[i];
        if (start.IsEmpty()) continue;
        const auto getter = kGetters[i];
        // Makes one condition per text, so all given texts must be met. The lambda refers to
        // locals of this loop, which works because AddNamesThat has built its sets when it
        // returns.
        AddNamesThat(false, [&](const CName& name) {
            if (!getter) return HasAddressLine(NameWithAddress(name), start);
            if (i < kPhone) return BeginsWith((NameWithAddress(name).*getter)(), start);
            return BeginsWith(i < kAccountNumber ? ContactOf(name, getter) : (name.*getter)(), start);
        });
    }
}

void Conditions::AddNames() {
    // The payee comes before the vendor side when both are set. Only the last case lets
    // AddNameCriterion look at both names of a line.
    const TxFact first = crit.payeeKZ != 0                ? TxFact::Payee
                         : crit.critVendorSideOrders != 0 ? TxFact::SourceName
                                                          : TxFact::Name;
    AddNameCriterion(crit.critName, first, kinds.ofName);
    // The second name criterion starts from the line's own name, whatever the report chose for the
    // first.
    AddNameCriterion(crit.critOtherName, TxFact::Name, kinds.ofOtherName);
    // These two ask for one name each, without falling back on the other.
    AddList(TxFact::Name, crit.critJob);
    AddList(TxFact::SourceName, crit.critJobCost);
    AddTypeOfName(crit.critCustType, &CName::GetCustomerType);
    AddTypeOfName(crit.critVendType, &CName::GetVendorType);
    AddTypeOfName(crit.critJobType, &CName::GetJobType);
    AddNameTexts();
}

void Conditions::AddItems() {
    AddList(TxFact::Item, crit.critItem);
    // The vendors are resolved to the items that prefer them. The blank entry is handed on, so
    // with it lines without an item pass as well.
    if (EdListCritIsActive(crit.critPrefVendor)) {
        const EdListCritSet vendors = EdListCritEditToCrit(crit.critPrefVendor);
        AddSet(TxFact::Item, SetOf<CItem>(GetItemListPtr(), vendors.blank, [&](const CItem& item) {
                   return vendors.Has(item.GetPrefVendor().GetRecNum());
               }));
    }
    // A condition of its own: with a preferred vendor also chosen, the item must be in both sets.
    if (EdListCritIsActive(crit.critCategory)) {
        const EdListCritSet categories = EdListCritEditToCrit(crit.critCategory);
        AddSet(TxFact::Item, SetOf<CItem>(GetItemListPtr(), categories.blank, [&](const CItem& item) {
                   return categories.Has(item.GetCategory().GetRecNum());
               }));
    }
}

void Conditions::AddLists() {
    AddList(TxFact::Class, crit.critClass);
    AddList(TxFact::PayItem, crit.critPayItem);
    AddList(TxFact::ShipVia, crit.critShip);
    AddList(TxFact::Terms, crit.critTerms);
    AddList(TxFact::PayMeth, crit.critPayMeth);
    AddList(TxFact::SalesRep, crit.critRep);
    AddList(TxFact::Style, crit.critStyle);
    AddList(TxFact::TaxCode, crit.critTaxable);
    AddList(TxFact::WorkersComp, crit.critWorkersComp);
    AddList(TxFact::Currency, crit.critCurrency);
    AddList(TxFact::Site, crit.critSite);
    // Compares with the record of the home currency, and comes on top of a chosen currency.
    if (crit.critForeignOnly != 0)
        Add(TxFact::Currency, TxTest::NotEqual, std::int64_t{CCurrency::GetHome().GetRecNum()});
}

// With a value the absolute amounts are compared, so that 500 finds a check and its expense; without one the
// mode asks for the sign.
void Conditions::AddAmount(TxFact absoluteFact, const BalType& from, const BalType& to, std::uint8_t mode) {
    // The mode is the index into this table, so the order of the entries is fixed by the values
    // that filters hold.
    constexpr TxTest kTests[] = {TxTest::Equal, TxTest::AtMost, TxTest::AtLeast,
                                 TxTest::Any,   TxTest::Below,  TxTest::Between};
    constexpr std::uint8_t kEqual = 0, kAnyValue = 3, kBetween = 5;
    // Mode 3 asks for nothing, so its entry in the table only holds the place. Modes above 5 have
    // no entry and must not get as far as the lookup.
    if (mode == kAnyValue || mode > kBetween) return;
    if (HasValue(from)) {
        // Dropping the sign can turn a range round: -500 to -100 becomes 500 to 100 and is swapped
        // to 100 to 500, as Between needs the smaller value first.
        BalType least = BalAbs(from), most = BalAbs(to);
        if (mode == kBetween && most < least) std::swap(least, most);
        Add(absoluteFact, kTests[mode], least, most);
    } else if (mode != kEqual && mode != kBetween) {
        // The signed amount against zero: mode 1 at most, mode 2 at least, mode 4 below. Equal and
        // Between mean nothing without a value and add no condition.
        Add(TxFact::Amount, kTests[mode], BalCreate(0, 0, 0));
    }
}

void Conditions::AddAmounts() {
    AddAmount(TxFact::AbsAmount, crit.critAmount, crit.critAmountTo, crit.critExtraA);
    const AmountRange& foreign = crit.critForeignAmount;
    // With a foreign value the foreign amount is compared. Without one the mode asks for the sign
    // of the line's Amount, as above.
    AddAmount(TxFact::AbsForeignAmount, foreign.from, foreign.to, foreign.mode);
    // Leaves out lines with a zero amount, beside whatever range was added before.
    if (crit.critExtraB != 0) Add(TxFact::Amount, TxTest::NotEqual, BalCreate(0, 0, 0));
}

void Conditions::AddText(TxFact fact, const Util::TString& text) {
    if (!text.IsEmpty()) Add(fact, TxTest::BeginsWith, text);
}

void Conditions::AddTexts() {
    // A start alone means exactly that number, while an end alone means everything up to it.
    if (!crit.critDocFrom.IsEmpty() && !crit.critDocTo.IsEmpty())
        Add(TxFact::Document, TxTest::Between, crit.critDocFrom, crit.critDocTo);
    else if (!crit.critDocFrom.IsEmpty())
        Add(TxFact::Document, TxTest::Equal, crit.critDocFrom);
    else if (!crit.critDocTo.IsEmpty())
        Add(TxFact::Document, TxTest::AtMost, crit.critDocTo);
    // Lines without a number can't take part in a search for gaps.
    if (crit.critMissingChecks != 0) Add(TxFact::Document, TxTest::Any);
    AddText(TxFact::Memo, crit.critMemo);
    AddText(TxFact::FOB, crit.critFOB);
    AddText(TxFact::RefDoc, crit.critPONum);
    AddText(TxFact::SODoc, crit.critSONum);
    AddText(TxFact::CheckNumber, crit.critCheckNum);
    AddText(TxFact::Other1, crit.critOther1);
    AddText(TxFact::Other2, crit.critOther2);
    for (int i = 0; i < int(crit.custFieldData.size()); ++i) {
        const Util::TString& text = crit.custFieldData[std::size_t(i)];
        // A text that is one of the field's choices must match as a whole, so that a choice isn't
        // also met by a longer one that begins with it. Other text is matched by its start.
        const TxTest test = criteria::IsChoiceOf(i, text) ? TxTest::Equal : TxTest::BeginsWith;
        if (!text.IsEmpty()) Add(TxFact::CustField, test, text).index = i;
    }
    // Kind 1 wants lines without a serial number and the higher kinds lines with one. From kind 3
    // the text is tested in addition; if it is empty, having a number is enough.
    if (crit.critSerialKind == 1) Add(TxFact::SerialNumber, TxTest::Equal, Util::TString());
    if (crit.critSerialKind >= 2) Add(TxFact::SerialNumber, TxTest::Any);
    if (crit.critSerialKind >= 3) AddText(TxFact::SerialNumber, crit.critSerialOrLot);
}

// Lines of other types pass: their numbers are in the set, beside the 1 of an open order.
void Conditions::AddOpenOrders(TViewBitset orders) {
    // Type and OrderOpen are tested against the same set. For purchase orders their type number is
    // missing from it, so the type fails and OrderOpen decides: 1 is in the set, 0 is not. Types
    // are added from 2 on because 1 is already there.
    constexpr std::int32_t kOpen = 1;
    std::vector<std::int32_t> passing = {kOpen};
    for (std::int32_t type = 2; type < 127; ++type) {
        if (!orders.test(std::size_t(type))) passing.push_back(type);
    }
    TxCondition& condition = AddSet(TxFact::Type, MakeSet(std::move(passing), false));
    condition.orFact = TxFact::OrderOpen;
    // Without this the condition keeps no date.
    if (of.openOrdersAsOf) condition.asOf = crit.agingDate;
}

void Conditions::AddDaysPastDue() {
    const DateType32 today = crit.agingDate.IsZero() ? GetSystemDate() : crit.agingDate;
    // The test of days becomes one of due dates. With June 30 and 30 days, due is May 31: mode 0
    // wants that day, mode 1 that day or later, at most 30 days past due, mode 2 that day or
    // earlier, and mode 4 June 1 or later, fewer than 30 days. Other modes don't restrict.
    const DateType32 due = DateSub(today, crit.critDaysPastDue);
    switch (crit.critDaysPastDueMode) {
        case 0:
            Add(TxFact::DueOrOwnDate, TxTest::Equal, due);
            break;
        case 1:
            Add(TxFact::DueOrOwnDate, TxTest::AtLeast, due);
            break;
        case 2:
            Add(TxFact::DueOrOwnDate, TxTest::AtMost, due);
            break;
        case 4:
            Add(TxFact::DueOrOwnDate, TxTest::AtLeast, DateAdd(due, 1));
            break;
        default:
            break;
    }
}

void Conditions::AddStates() {
    // Balances have what documents paid in their own currency have left at home; those count as closed else.
    constexpr std::uint8_t kClosed = 1, kOpen = 2, kAllBalances = 3;
    // A forecast wants open lines whatever the filter's switch says. Wanted 2 gives Equal 2, 1
    // gives NotEqual 2, and 3 gives NotEqual 1, everything that isn't closed.
    if (const std::uint8_t wanted = of.forecast ? kOpen : crit.critAgingSwitch; wanted != 0) {
        TxCondition& condition = Add(TxFact::Open, wanted == kOpen ? TxTest::Equal : TxTest::NotEqual,
                                     std::int64_t{wanted == kAllBalances ? kClosed : kOpen});
        if (crit.calcOpenBalances) condition.asOf = crit.agingDate;
    }
    AddDaysPastDue();
    // Both order switches may be on together, since each condition lets the types of the other
    // through.
    if (crit.critOpenOnly != 0) AddOpenOrders(TViewBitset(TViewType::PurchaseOrder));
    if (crit.critOpenSales != 0)
        AddOpenOrders(TViewBitset(TViewType::SalesOrder).set(std::size_t(TViewType::Estimate)));
    // The low two bits name one billing state, and bit 4 asks for costs of a customer in whatever
    // state. For 6 both conditions are made: Billing equal to 2 and not 0.
    if ((crit.critBillingSel & 3) != 0) AddNumber(TxFact::Billing, crit.critBillingSel & 3);
    if ((crit.critBillingSel & 4) != 0) Add(TxFact::Billing, TxTest::NotEqual, std::int64_t{0});
    // Value 1 takes each state but 0, value 2 only state 0. Value 4 goes by the statement date
    // instead, and 3 adds no condition.
    if (crit.critCleared == 1) Add(TxFact::Cleared, TxTest::NotEqual, std::int64_t{0});
    if (crit.critCleared == 2) AddNumber(TxFact::Cleared, 0);
    if (crit.critCleared == 4) Add(TxFact::ReconcileDate, TxTest::Equal, crit.critReconTo);
    if (crit.critItemSide != 0) AddNumber(TxFact::Side, crit.critItemSide);
    // For this switch and the next two, 0 means no test. Mind the direction: 1 asks for the fact
    // here and for adjustments, but for estimates it is 2 that asks for the inactive ones.
    if (crit.critPrinted != 0) AddNumber(TxFact::ToBePrinted, crit.critPrinted == 1);
    if (crit.critAdjSwitch != 0) AddNumber(TxFact::AdjustJE, crit.critAdjSwitch == 1);
    if (crit.critEstimateActive != 0) AddNumber(TxFact::Inactive, crit.critEstimateActive == 2);
    if (crit.critGains == 1) AddNumber(TxFact::GainLoss, 1);
    // A liability report also takes lines posted to the sales-tax account, state 2; other
    // sales-tax reports take only the sales, state 1.
    if (crit.critSalesTaxLiability != 0 && crit.critSalesTax != 0)
        Add(TxFact::TaxState, TxTest::NotEqual, std::int64_t{0});
    else if (crit.critSalesTax != 0)
        AddNumber(TxFact::TaxState, 1);
    const bool asksPostedTaxes = crit.critSalesTax != 0 && crit.critTaxable.flags.withBlank;
    // AskForTaxes may have moved names, items and vendor types into the last two criteria. This
    // condition is then what is left to apply them.
    if (of.multipleTaxes || asksPostedTaxes || EdListCritIsActive(crit.critTaxItem) ||
        EdListCritIsActive(crit.critTaxVendor))
        AddNumber(TxFact::SalesTax, 1);
    if (crit.critAuditActions != 0) {
        std::vector<std::int32_t> actions;
        // Bit n stands for action n and bit 0 for lines without one. A mask of 13 has the bits 0,
        // 2 and 3: actions 2 and 3 pass, and so does blank.
        for (std::int32_t action = 1; action < 32; ++action) {
            if ((crit.critAuditActions >> action & 1u) != 0) actions.push_back(action);
        }
        AddSet(TxFact::LastAction, MakeSet(std::move(actions), (crit.critAuditActions & 1u) != 0));
    }
}

}  // namespace

std::vector<TxCondition> TCritConditions(const TCritType& crit) { return Conditions(crit).Make(); }
