// The neutral form of filters: one object for each active filter, keyed by component and field number.
//
// The Filters page of a report works on a bag of them; list reports keep such a bag as their filter. A bag is
// made from the editable filter of a transaction report and written back to it; of the fields, only those
// that the page showed (Offer) are written, so that what it does not show survives.
#pragma once
#include "host/criteria/txcritedit.h"
#include "host/foundation/records.h"
#include "host/lists/eldictionary.h"

enum class FilterMode : std::uint8_t { Equal = 0, AtMost = 1, AtLeast = 2, Any = 3, Below = 4, Between = 5 };

class CMemorizableFilter {
public:
    CMemorizableFilter(ComponentType filterComponent, std::int32_t filterField);
    virtual ~CMemorizableFilter();
    const ComponentType component;
    const std::int32_t field;
    virtual std::unique_ptr<CMemorizableFilter> Clone() const = 0;
    virtual bool operator==(const CMemorizableFilter& other) const = 0;
    // The same condition on list elements: it compares the field's value as the dictionary gives it.
    virtual std::unique_ptr<CElementFilter> CreateFilter() const = 0;
};

// A number, amount, duration, date range or text.
template <class T>
class TValueMemorizableFilter : public CMemorizableFilter {
public:
    TValueMemorizableFilter(ComponentType filterComponent, std::int32_t filterField, const T& value,
                            FilterMode filterMode = FilterMode::Equal);
    TValueMemorizableFilter(ComponentType filterComponent, std::int32_t filterField, const T& from,
                            const T& to, FilterMode filterMode);
    std::unique_ptr<CMemorizableFilter> Clone() const override;
    bool operator==(const CMemorizableFilter& other) const override;
    std::unique_ptr<CElementFilter> CreateFilter() const override;
    const T first;
    const T second;
    const FilterMode mode;
};
using CCharMemorizableFilter = TValueMemorizableFilter<std::int8_t>;
using CShortMemorizableFilter = TValueMemorizableFilter<std::int16_t>;
using CLongMemorizableFilter = TValueMemorizableFilter<std::int32_t>;
using CBalTypeMemorizableFilter = TValueMemorizableFilter<BalType>;
using CTimeTypeMemorizableFilter = TValueMemorizableFilter<TimeType>;
using CDateMemorizableFilter = TValueMemorizableFilter<DateCritTag>;

class CStringMemorizableFilter : public TValueMemorizableFilter<Util::TString> {
public:
    CStringMemorizableFilter(ComponentType filterComponent, std::int32_t filterField,
                             const Util::TString& text, const Util::TString& otherText = {});
};

// A selection on a list; its list and option are those of the criterion.
class CEdListMemorizableFilter : public CMemorizableFilter {
public:
    CEdListMemorizableFilter(ComponentType filterComponent, std::int32_t filterField, EdListTypeType list,
                             std::uint16_t option, const EdListCritTag& selection);
    CEdListMemorizableFilter(ComponentType filterComponent, std::int32_t filterField, EdListTypeType list,
                             std::uint16_t option, std::uint32_t code);
    std::unique_ptr<CMemorizableFilter> Clone() const override;
    bool operator==(const CMemorizableFilter& other) const override;
    std::unique_ptr<CElementFilter> CreateFilter() const override;
    const EdListCritTag crit;
};

// Copy, assignment and == go by content.
class CMemorizableFilterBag {
public:
    CMemorizableFilterBag() = default;
    CMemorizableFilterBag(const CMemorizableFilterBag& other);
    CMemorizableFilterBag(CMemorizableFilterBag&&) = default;
    CMemorizableFilterBag& operator=(const CMemorizableFilterBag& other);
    CMemorizableFilterBag& operator=(CMemorizableFilterBag&&) = default;
    bool operator==(const CMemorizableFilterBag& other) const;
    // A filter for every field that restricts.
    explicit CMemorizableFilterBag(const TCritEditTag& crit);
    explicit CMemorizableFilterBag(const TActCritEditTag& crit);

    std::int32_t dictionaryId = 0;  // of the list whose elements are filtered, GetDictID

    void Add(
        std::unique_ptr<CMemorizableFilter> filter);  // replaces the one with the same key; null is ignored
    void Remove(ComponentType component, std::int32_t field);
    CMemorizableFilter* GetMemFilter(ComponentType component, std::int32_t field) const;  // null: none
    const std::vector<std::unique_ptr<CMemorizableFilter>>& Filters() const;  // in the order of Add
    int GetCustomFieldFilterCount() const;

    // Names a filter that the page shows, set or not. The page calls it for every element it holds, except
    // labels.
    void Offer(ComponentType component, std::int32_t field);
    void KeepUnoffered(const CMemorizableFilterBag& old);  // takes over old's filters that were not offered

    // Offered fields only: from the filter, or neutral without one.
    void WriteToTCritEdit(TCritEditTag& crit) const;
    void WriteToTActCritEdit(TActCritEditTag& crit) const;
    std::unique_ptr<CElementFilter> CreateFilterBag() const;  // all filters together, for an ElfListType

    bool Write(UTagBufWriter& out) const;
    // Filters on fields that the dictionary lacks are dropped; false: damaged.
    bool Read(UTagBufReader& in, const CElDictionary& dictionary);

private:
    using Key = std::pair<ComponentType, std::int32_t>;
    bool IsOffered(ComponentType component, std::int32_t field) const;
    std::vector<std::unique_ptr<CMemorizableFilter>> filters_;
    std::set<Key> offered_;
};

// The field's text begins with the given one, case ignored.
class CStringFilter : public CElementFilter {
public:
    CStringFilter(ComponentType component, std::int32_t field, const Util::TString& text);
    bool Passes(const CAbstractEdListElement& element) const override;

private:
    ComponentType component_;
    std::int32_t field_;
    Util::TString text_;
};
