/*
 * Carries the conditions of a criterion as single filters, each known by component and field, so
 * that they can be changed one by one, written back, or turned into tests of list elements. The
 * tables of filter fields translate both ways: a bag built from a criterion holds what restricts,
 * and the two Write methods set the members whose fields were offered. Offer therefore has to come
 * before KeepUnoffered and the Write methods. The tests read the value of an element through the
 * dictionary of its list and compare it with copies of the filter's values.
 */
#include "host/criteria/memfilters.h"

#include "host/criteria/ranges.h"

#include "host/criteria/internal/filterfields.h"

namespace {

constexpr std::int32_t kItself = 2, kSite = 54;

// The dictionary that knows the field for this element.
const CElDictionary* DictionaryOf(const CAbstractEdListElement& element, ComponentType component,
                                  std::int32_t field) {
    const EdListTypeType list = element.GetListType();
    // Names are looked up under their kind + 1 alone. Units are tried under 0 and then 1, and the
    // first dictionary that has the field wins; other lists are asked under 0.
    const std::int32_t first = list == EdListTypeType::Names ? element.GetKind() + 1 : 0;
    const std::int32_t last = list == EdListTypeType::Units ? 1 : first;
    for (std::int32_t subtype = first; subtype <= last; ++subtype) {
        const CElDictionary* dictionary = GetElDictionary(GetDictID(list, subtype));
        if (dictionary && dictionary->GetDictEntry(component, field)) return dictionary;
    }
    return nullptr;
}

// A field that no dictionary has for this element gives an empty value and no error, and the
// calling filter tests that. Just one field is asked for, so the first string is the answer.
DictValue FieldValue(const CAbstractEdListElement& element, ComponentType component, std::int32_t field) {
    const CElDictionary* dictionary = DictionaryOf(element, component, field);
    if (!dictionary) return {};
    return dictionary->GetStrings(element.GetRecNum(), {dictionary->GetRunTimeFieldId(component, field)})
        .front();
}

template <class T>
class FieldFilter : public CElementFilter {
public:
    // Takes copies, so the test does not depend on the memorized filter staying alive or
    // unchanged.
    explicit FieldFilter(const TValueMemorizableFilter<T>& filter)
        : component_(filter.component),
          field_(filter.field),
          first_(filter.first),
          second_(filter.second),
          mode_(filter.mode) {}

    bool Passes(const CAbstractEdListElement& element) const override {
        const DictValue value = FieldValue(element, component_, field_);
        // Integers of all widths are compared with the code of the value as 32 bits. An amount
        // must be present first, so an element without one fails in every mode. A date range lies
        // whole in first_, and second_ and mode_ play no part in it.
        if constexpr (std::is_integral_v<T>)
            return Fits<std::int32_t>(value.code, first_, second_, mode_);
        else if constexpr (std::is_same_v<T, BalType>)
            return HasValue(value.amount) && Fits(value.amount, first_, second_, mode_);
        else if constexpr (std::is_same_v<T, DateCritTag>)
            return LiesIn(first_, value.date);
        else
            return true;  // elements have no durations
    }

private:
    ComponentType component_;
    std::int32_t field_;
    T first_, second_;
    FilterMode mode_;
};

// A selection on the list itself tests the element, on another field the element that the field names.
class SelectionFilter : public CElementFilter {
public:
    explicit SelectionFilter(const CEdListMemorizableFilter& filter)
        : component_(filter.component), field_(filter.field), crit_(filter.crit) {}

    bool Passes(const CAbstractEdListElement& element) const override {
        // Sites of items are no condition: quantities are counted there.
        if (element.GetListType() == EdListTypeType::Items && field_ == kSite) return true;
        // Here the record number is at hand. Otherwise the field yields a name, which has to be
        // found in the list of the criterion first.
        if (element.GetListType() == crit_.listType && field_ == kItself)
            return DoesELCritMatch(crit_, element.GetRecNum());
        const Util::TString name = FieldValue(element, component_, field_).text;
        const EdListTag* list = EdListTypeToList(crit_.listType);
        // An empty name asks for record 0, so the selection's rule for lines without an element
        // decides.
        return DoesELCritMatch(crit_, name.IsEmpty() ? 0 : EdListStringToItem(list, name).GetRecNum());
    }

private:
    ComponentType component_;
    std::int32_t field_;
    EdListCritTag crit_;
};

template <class T>
bool AreSame(const T& a, const T& b) {
    return a == b;
}
// For amounts overload resolution prefers this plain function to the template, so operator== of
// the value filters gets it without a case of its own.
bool AreSame(const BalType& a, const BalType& b) { return BalPickyCompare(a, b, 0) == 0; }

}  // namespace

// The range is a copy because ExpandDateCrit works on it in place. All dates is tested first, so a
// missing date passes there and fails with every other range. An end that is zero after expanding
// leaves the range open.
bool LiesIn(DateCritTag range, DateType32 date) {
    constexpr std::int8_t kAll = 0;
    if (range.range == kAll) return true;
    ExpandDateCrit(&range);
    return !date.IsZero() && date >= range.from && (range.to.IsZero() || date <= range.to);
}

CMemorizableFilter::CMemorizableFilter(ComponentType filterComponent, std::int32_t filterField)
    : component(filterComponent), field(filterField) {}

CMemorizableFilter::~CMemorizableFilter() = default;

// With a single value the second one is value-initialized and not left undefined, because
// operator== compares it too.
template <class T>
TValueMemorizableFilter<T>::TValueMemorizableFilter(ComponentType filterComponent, std::int32_t filterField,
                                                    const T& value, FilterMode filterMode)
    : CMemorizableFilter(filterComponent, filterField), first(value), second(), mode(filterMode) {}

template <class T>
TValueMemorizableFilter<T>::TValueMemorizableFilter(ComponentType filterComponent, std::int32_t filterField,
                                                    const T& from, const T& to, FilterMode filterMode)
    : CMemorizableFilter(filterComponent, filterField), first(from), second(to), mode(filterMode) {}

// A text filter becomes a CStringMemorizableFilter even if it was none before. The mode is not
// handed over, as that class sets its own.
template <class T>
std::unique_ptr<CMemorizableFilter> TValueMemorizableFilter<T>::Clone() const {
    if constexpr (std::is_same_v<T, Util::TString>)  // readers of texts ask for this class
        return std::make_unique<CStringMemorizableFilter>(component, field, first, second);
    else
        return std::make_unique<TValueMemorizableFilter<T>>(*this);
}

// The cast makes the value type part of the comparison: 5 as 16 bits and 5 as 32 bits are
// different filters, so a field must keep to one width. A CStringMemorizableFilter still matches a
// plain text filter, from which it is derived.
template <class T>
bool TValueMemorizableFilter<T>::operator==(const CMemorizableFilter& other) const {
    const auto* same = dynamic_cast<const TValueMemorizableFilter<T>*>(&other);
    return same && component == same->component && field == same->field && mode == same->mode &&
           AreSame(first, same->first) && AreSame(second, same->second);
}

// For a text only the first value is tested; the second is kept and compared but has no effect on
// elements.
template <class T>
std::unique_ptr<CElementFilter> TValueMemorizableFilter<T>::CreateFilter() const {
    if constexpr (std::is_same_v<T, Util::TString>)
        return std::make_unique<CStringFilter>(component, field, first);
    else
        return std::make_unique<FieldFilter<T>>(*this);
}

// The bodies of the templates are in this source file, so other files can link only against the
// types listed here. A new value type needs its own line.
template class TValueMemorizableFilter<std::int8_t>;
template class TValueMemorizableFilter<std::int16_t>;
template class TValueMemorizableFilter<std::int32_t>;
template class TValueMemorizableFilter<BalType>;
template class TValueMemorizableFilter<TimeType>;
template class TValueMemorizableFilter<DateCritTag>;
template class TValueMemorizableFilter<Util::TString>;

// The mode is fixed; how much of a value the text has to match is settled in CStringFilter.
CStringMemorizableFilter::CStringMemorizableFilter(ComponentType filterComponent, std::int32_t filterField,
                                                   const Util::TString& text, const Util::TString& otherText)
    : TValueMemorizableFilter(filterComponent, filterField, text, otherText, FilterMode::Equal) {}

namespace {

// Made with its own list and option and then assigned, because assignment leaves these two alone.
// Copying from directly would bring along the list and option it was made with.
EdListCritTag Selection(EdListTypeType list, std::uint16_t option, const EdListCritTag& from) {
    EdListCritTag crit(list, std::uint8_t(option));
    crit = from;
    return crit;
}

// A bare code comes without flags and without a set, so code 1 here lets every element pass.
EdListCritTag Selection(EdListTypeType list, std::uint16_t option, std::uint32_t code) {
    EdListCritTag crit(list, std::uint8_t(option));
    crit.sel = code;
    return crit;
}

}  // namespace

// List and option are const in the criterion, so the whole selection has to be built in the
// initializer.
CEdListMemorizableFilter::CEdListMemorizableFilter(ComponentType filterComponent, std::int32_t filterField,
                                                   EdListTypeType list, std::uint16_t option,
                                                   const EdListCritTag& selection)
    : CMemorizableFilter(filterComponent, filterField), crit(Selection(list, option, selection)) {}

CEdListMemorizableFilter::CEdListMemorizableFilter(ComponentType filterComponent, std::int32_t filterField,
                                                   EdListTypeType list, std::uint16_t option,
                                                   std::uint32_t code)
    : CMemorizableFilter(filterComponent, filterField), crit(Selection(list, option, code)) {}

std::unique_ptr<CMemorizableFilter> CEdListMemorizableFilter::Clone() const {
    return std::make_unique<CEdListMemorizableFilter>(*this);
}

// List and option come first because EdListCritCompare does not look at them, and equal codes can
// mean different things: 15 is record 1 of the items but a fixed group of the accounts.
bool CEdListMemorizableFilter::operator==(const CMemorizableFilter& other) const {
    const auto* same = dynamic_cast<const CEdListMemorizableFilter*>(&other);
    return same && component == same->component && field == same->field &&
           crit.listType == same->crit.listType && crit.listOption == same->crit.listOption &&
           EdListCritCompare(crit, same->crit);
}

std::unique_ptr<CElementFilter> CEdListMemorizableFilter::CreateFilter() const {
    return std::make_unique<SelectionFilter>(*this);
}

// The filters are owned through unique_ptr, so each is cloned with its real type. What was offered
// is copied too.
CMemorizableFilterBag::CMemorizableFilterBag(const CMemorizableFilterBag& other)
    : dictionaryId(other.dictionaryId), offered_(other.offered_) {
    for (const auto& filter : other.filters_) filters_.push_back(filter->Clone());
}

// Copies first and then moves the copy in, so assigning a bag to itself works and a failed copy
// leaves this one unchanged. It relies on the move assignment; without one this line would call
// itself.
CMemorizableFilterBag& CMemorizableFilterBag::operator=(const CMemorizableFilterBag& other) {
    return *this = CMemorizableFilterBag(other);
}

// The order of the filters does not matter. Add keeps one filter for each component and field, so
// with equal sizes it is enough to look from one side. What was offered is not compared.
bool CMemorizableFilterBag::operator==(const CMemorizableFilterBag& other) const {
    return dictionaryId == other.dictionaryId && filters_.size() == other.filters_.size() &&
           std::ranges::all_of(filters_, [&](const auto& filter) {
               const CMemorizableFilter* same = other.GetMemFilter(filter->component, filter->field);
               return same && *filter == *same;
           });
}

// A member that restricts nothing reads as null, which Add ignores, so the bag holds only the
// fields that say something.
CMemorizableFilterBag::CMemorizableFilterBag(const TCritEditTag& crit) {
    for (const criteria::FilterField& field : criteria::FilterFields()) Add(field.Read(crit));
}

CMemorizableFilterBag::CMemorizableFilterBag(const TActCritEditTag& crit) {
    for (const criteria::TimeFilterField& field : criteria::TimeFilterFields()) Add(field.Read(crit));
}

// A filter for a component and field already present takes the place of the old one, so the bag
// keeps its order and has no doubles.
void CMemorizableFilterBag::Add(std::unique_ptr<CMemorizableFilter> filter) {
    if (!filter) return;
    for (auto& present : filters_) {
        if (present->component != filter->component || present->field != filter->field) continue;
        // The old filter is destroyed here, and pointers to it from GetMemFilter end with it. The
        // parameter is empty after the move, so the method must return before push_back.
        present = std::move(filter);
        return;
    }
    filters_.push_back(std::move(filter));
}

void CMemorizableFilterBag::Remove(ComponentType component, std::int32_t field) {
    std::erase_if(filters_, [&](const auto& f) { return f->component == component && f->field == field; });
}

// The bag stays the owner: the pointer holds until this filter is replaced or removed or the bag
// is gone. Changes made through it change the bag, although the method is const.
CMemorizableFilter* CMemorizableFilterBag::GetMemFilter(ComponentType component, std::int32_t field) const {
    for (const auto& filter : filters_) {
        if (filter->component == component && filter->field == field) return filter.get();
    }
    return nullptr;
}

const std::vector<std::unique_ptr<CMemorizableFilter>>& CMemorizableFilterBag::Filters() const {
    return filters_;
}

// A custom field can come in two ways, as a field of the custom component or as a filter number
// that stands for one; either counts.
int CMemorizableFilterBag::GetCustomFieldFilterCount() const {
    return int(std::ranges::count_if(filters_, [](const auto& filter) {
        return filter->component == ComponentType::Custom || criteria::IsCustomField(filter->field);
    }));
}

void CMemorizableFilterBag::Offer(ComponentType component, std::int32_t field) {
    offered_.insert({component, field});
}

bool CMemorizableFilterBag::IsOffered(ComponentType component, std::int32_t field) const {
    return offered_.count({component, field}) != 0;
}

// Needs the offers of this bag to be complete. If old has filters for A and B and only A was
// offered, B is carried over, while a missing A stays missing because it was taken away on
// purpose. An unoffered filter already here is replaced by the old one.
void CMemorizableFilterBag::KeepUnoffered(const CMemorizableFilterBag& old) {
    for (const auto& filter : old.filters_) {
        if (!IsOffered(filter->component, filter->field)) Add(filter->Clone());
    }
}

// An offered field without a filter is written as null, which resets its member. A field that was
// not offered is skipped, so crit keeps what it had there; passing null for it would wipe a
// condition.
void CMemorizableFilterBag::WriteToTCritEdit(TCritEditTag& crit) const {
    for (const criteria::FilterField& field : criteria::FilterFields()) {
        if (IsOffered(ComponentType::Own, field.number))
            field.Write(crit, GetMemFilter(ComponentType::Own, field.number));
    }
}

// The same rule for time criteria, with their own table of fields.
void CMemorizableFilterBag::WriteToTActCritEdit(TActCritEditTag& crit) const {
    for (const criteria::TimeFilterField& field : criteria::TimeFilterFields()) {
        if (IsOffered(ComponentType::Own, field.number))
            field.Write(crit, GetMemFilter(ComponentType::Own, field.number));
    }
}

// The result owns its tests and is itself an element filter. Filters added to this bag afterwards
// do not reach it.
std::unique_ptr<CElementFilter> CMemorizableFilterBag::CreateFilterBag() const {
    auto bag = std::make_unique<CFilterBag>();
    for (const auto& filter : filters_) bag->Add(filter->CreateFilter());
    return bag;
}

CStringFilter::CStringFilter(ComponentType component, std::int32_t field, const Util::TString& text)
    : component_(component), field_(field), text_(text) {}

bool CStringFilter::Passes(const CAbstractEdListElement& element) const {
    const Util::TString value = FieldValue(element, component_, field_).text;
    // A custom field that offers choices is compared whole when the text is one of them. Other
    // components never are, even if their field number is the same.
    const bool isWhole = component_ == ComponentType::Custom && criteria::IsChoiceOf(field_, text_);
    // Otherwise the beginning is enough: for the text "Smi" the value "Smith" is cut to three
    // characters and passes. A value shorter than the text stays whole and does not match.
    return GlueCompare(isWhole ? value : value.Left(std::int32_t(text_.Length())), text_) == 0;
}
