#pragma once
#include "host/criteria/txcritedit.h"
#include "host/foundation/records.h"
#include "host/lists/eldictionary.h"
enum class FilterMode : std::uint8_t { Equal = 0, AtMost = 1, AtLeast = 2, Any = 3, Below = 4, Between = 5 };

class CMemorizableFilter {
public:
    CMemorizableFilter(ComponentType, std::int32_t field);
    virtual ~CMemorizableFilter();
    const ComponentType component;
    const std::int32_t field;
    virtual std::unique_ptr<CMemorizableFilter> Clone() const = 0;
    virtual bool operator==(const CMemorizableFilter&) const = 0;
    // the same condition on list elements; see below
    virtual std::unique_ptr<CElementFilter> CreateFilter() const;
};
template <class T>
class TValueMemorizableFilter : public CMemorizableFilter {
public:
    TValueMemorizableFilter(ComponentType, std::int32_t field, const T& first,
                            FilterMode mode = FilterMode::Equal);
    TValueMemorizableFilter(ComponentType, std::int32_t field, const T& first, const T& second,
                            FilterMode mode);
    std::unique_ptr<CMemorizableFilter> Clone() const override;
    bool operator==(const CMemorizableFilter&) const override;
    std::unique_ptr<CElementFilter> CreateFilter() const override;
    const T first, second;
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
    CStringMemorizableFilter(ComponentType, std::int32_t field, const Util::TString& first,
                             const Util::TString& second = {});
};
class CEdListMemorizableFilter : public CMemorizableFilter {
public:
    CEdListMemorizableFilter(ComponentType, std::int32_t field, EdListTypeType, std::uint16_t option,
                             const EdListCritTag&);
    CEdListMemorizableFilter(ComponentType, std::int32_t field, EdListTypeType, std::uint16_t option,
                             std::uint32_t code);
    std::unique_ptr<CMemorizableFilter> Clone() const override;
    bool operator==(const CMemorizableFilter&) const override;
    std::unique_ptr<CElementFilter> CreateFilter() const override;
    // list type and option: crit.listType, crit.listOption
    const EdListCritTag crit;
};

class CMemorizableFilterBag {  // copy, assignment and == go by content
public:
    CMemorizableFilterBag() = default;
    CMemorizableFilterBag(const CMemorizableFilterBag&);
    CMemorizableFilterBag& operator=(const CMemorizableFilterBag&);
    bool operator==(const CMemorizableFilterBag&) const;
    // a filter for every catalogue entry whose field is not neutral
    explicit CMemorizableFilterBag(const TCritEditTag&);
    explicit CMemorizableFilterBag(const TActCritEditTag&);
    std::int32_t dictionaryId = 0;  // of the list, GetDictID
    // replaces the one with the same key; null is ignored
    void Add(std::unique_ptr<CMemorizableFilter>);
    void Remove(ComponentType, std::int32_t field);
    CMemorizableFilter* GetMemFilter(ComponentType, std::int32_t field) const;  // null: none
    const std::vector<std::unique_ptr<CMemorizableFilter>>& Filters() const;    // in the order of Add
    int GetCustomFieldFilterCount() const;
    // Names a filter that the page shows, set or not. The page calls it for every element it holds, except
    // labels.
    void Offer(ComponentType, std::int32_t field);
    // takes over old's filters that were not offered (list reports)
    void KeepUnoffered(const CMemorizableFilterBag& old);
    // offered fields only: from the filter, or neutral without one
    void WriteToTCritEdit(TCritEditTag&) const;
    void WriteToTActCritEdit(TActCritEditTag&) const;
    // all filters together, for an ElfListType
    std::unique_ptr<CElementFilter> CreateFilterBag() const;
    bool Write(UTagBufWriter&) const;
    // filters on fields the dictionary lacks are dropped; false: damaged
    bool Read(UTagBufReader&, const CElDictionary&);
};

// the field's text begins with the given one, case ignored
class CStringFilter : public CElementFilter {
public:
    CStringFilter(ComponentType, std::int32_t field, const Util::TString& text);
    bool Passes(const CAbstractEdListElement&) const override;
};
class CORFilter : public CElementFilter {
public:  // passes what passes any of them
    void Add(std::unique_ptr<CElementFilter>);
    bool Passes(const CAbstractEdListElement&) const override;
};
