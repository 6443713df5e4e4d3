#pragma once
#include "host/criteria/txcrit.h"
#include "host/lists/eldictionary.h"
template <class T>
void SortKeyPut(std::span<std::byte> area, const T& value);  // T trivially copyable
// cut to size - 1 bytes at a character border, then 0
void SortKeyPut(std::span<std::byte> area, const Util::TString& text);
template <class T>
T SortKeyGet(const void* key);

class CSort {  // one sort key
public:
    // transaction bags: key kind 1 or 2, and its field
    CSort(std::int32_t component, std::int32_t field, bool descending);
    virtual ~CSort();
    // negative, 0, positive; descending negates
    virtual int Compare(const void* a, const void* b) const = 0;
    // same class and the three values
    virtual bool operator==(const CSort&) const;
    const std::int32_t component, field;
    const bool descending;
};
// Kinds of the host, all with the three values, the list kinds with a list type before them
template <class T>
class TNumberSort : public CSort {
public:
    using CSort::CSort;
    int Compare(const void*, const void*) const override;
};
using CCharSort = TNumberSort<std::uint8_t>;
using CShortSort = TNumberSort<std::int16_t>;
using CUserSort = TNumberSort<std::uint16_t>;
using CULongSort = TNumberSort<std::uint32_t>;
using CLongSort = TNumberSort<std::int32_t>;
using CItemTypeSort = CLongSort;
using CSimpleEdListRecNumSort = CLongSort;
enum class SortValue {
    Date,
    Amount,
    Text,
    Document,
    RefDocument,
    TransType,
    Posting,
    NameType,
    PayItem,
    InvoicePO,
    Journal
};
template <SortValue V>
class TValueSort : public CSort {
public:
    using CSort::CSort;
    int Compare(const void*, const void*) const override;
};
using CDateTypeSort = TValueSort<SortValue::Date>;
using CBalTypeSort = TValueSort<SortValue::Amount>;
using CStringSort = TValueSort<SortValue::Text>;
using CDocSort = TValueSort<SortValue::Document>;
using CRefDocSort = TValueSort<SortValue::RefDocument>;
using CTransTypeSort = TValueSort<SortValue::TransType>;
using CPostingSort = TValueSort<SortValue::Posting>;
using CNameTypeSort = TValueSort<SortValue::NameType>;
using CEmpPItemTypeSort = TValueSort<SortValue::PayItem>;
using CInvoicePOSort = TValueSort<SortValue::InvoicePO>;
using CJournalSort = TValueSort<SortValue::Journal>;
class CEdListSort : public CSort {
public:
    CEdListSort(EdListTypeType, std::int32_t component, std::int32_t field, bool descending);
    int Compare(const void*, const void*) const override;
};
class CEdListDescNameSort : public CSort {
public:
    CEdListDescNameSort(EdListTypeType, EdlistShowNameTag, std::int32_t component, std::int32_t field,
                        bool descending);
    int Compare(const void*, const void*) const override;
};
// host/journal
class TxListTag;
struct ItemInTxListTag;
// order of a transaction list; the engine derives, the list owns it
class CTxSortBag {
public:
    virtual ~CTxSortBag();             // frees the sorts
    void Add(std::unique_ptr<CSort>);  // null is ignored
    std::size_t Count() const;
    const CSort& Get(std::size_t i) const;
    TxListTag* GetTxList() const;
    void SetTxList(TxListTag*);
    virtual int CompareTx(const ItemInTxListTag& a, const ItemInTxListTag& b) = 0;
    // bytes the list reserves per row; fixed once reading starts
    virtual std::uint16_t GetKeySize() const = 0;
    virtual void BuildKey(ItemInTxListTag& row, const TargType& line) = 0;
    virtual void SetFetchNeedsForColumn(std::uint8_t sortKey, TCritType&) = 0;
    // true: FillKeysFromCaches is wanted after the pass
    virtual bool PrepareCaches() { return false; }
    virtual void FillKeysFromCaches() {}
    virtual bool DynamicUpdatesPermitted() const { return true; }  // false: every change means a new list
};
class CSortBag : public CElementSorter {  // order of a list report
public:
    // false: the dictionary has no such entry, or CreateSort made none
    bool AddDictEntrySort(const CElDictionary&, const DictEntryTag&, ComponentType, bool descending);
    // each value is read once; ties keep list order
    void Sort(std::vector<std::int32_t>& recNums) const override;

protected:
    // By data type: Amount CBalTypeSort, Date CDateTypeSort, Code CStringSort over its text, others
    // CStringSort; field 1.2 CEdListSort. The engine's overrides get the value their Compare reads: amount,
    // or DictValue::code as i32.
    virtual std::unique_ptr<CSort> CreateSort(const DictEntryTag&, ComponentType, bool descending);
};
void InitializeSortBag(CSortBag&, std::int32_t field, ComponentType, EdListTypeType, std::int32_t subtype,
                       bool descending);
