// Sort keys: how rows of transaction lists and of list reports are compared.
//
// Rows are compared far more often than built, so each value is written once into a packed area that the list
// keeps for its row. This is the one place where values lie as bytes in memory: they are copied in and out,
// never used in place.
#pragma once
#include <cstring>

#include "host/criteria/txcrit.h"
#include "host/lists/eldictionary.h"

template <class T>
requires std::is_trivially_copyable_v<T>
void SortKeyPut(std::span<std::byte> area, const T& value) {
    if (area.size() >= sizeof(T)) std::memcpy(area.data(), &value, sizeof(T));
}
// Cut to fit at a character border, then a 0.
void SortKeyPut(std::span<std::byte> area, const Util::TString& text);

template <class T>
T SortKeyGet(const void* key) {
    T value;
    std::memcpy(&value, key, sizeof(T));
    return value;
}

// One sort key.
class CSort {
public:
    CSort(std::int32_t keyComponent, std::int32_t keyField, bool isDescending);
    virtual ~CSort();
    virtual int Compare(const void* a, const void* b) const = 0;  // negative, 0, positive; descending negates
    virtual bool operator==(const CSort& other) const;            // same class and the three values
    const std::int32_t component;                                 // transaction bags: the kind of key
    const std::int32_t field;
    const bool descending;

protected:
    int Directed(int order) const { return descending ? -order : order; }
};

// Numbers of one type.
template <class T>
class TNumberSort : public CSort {
public:
    using CSort::CSort;
    int Compare(const void* a, const void* b) const override {
        const T first = SortKeyGet<T>(a), second = SortKeyGet<T>(b);
        return Directed(first < second ? -1 : first > second);
    }
};
using CCharSort = TNumberSort<std::uint8_t>;
using CUserSort = TNumberSort<std::uint16_t>;
using CULongSort = TNumberSort<std::uint32_t>;
using CLongSort = TNumberSort<std::int32_t>;
using CItemTypeSort = CLongSort;

// Values with an order of their own.
enum class SortValue {
    Date,         // DateType32; no date first
    Amount,       // BalType; blank first
    Text,         // text, case ignored
    Document,     // text; runs of digits by value, so 99 before 101
    RefDocument,  // the same
    TransType,    // i32 transaction type, by its name
    Posting,      // u8; posting first
    NameType,     // two i32: kind of name, record of its type
    PayItem,      // two i32: name, payroll item
    InvoicePO,    // i32 item, u8 flag: purchase orders last
    Journal       // u32 transaction, u32 line, u8 kind
};
int CompareSortValues(SortValue value, const void* a, const void* b);

template <SortValue V>
class TValueSort : public CSort {
public:
    using CSort::CSort;
    int Compare(const void* a, const void* b) const override { return Directed(CompareSortValues(V, a, b)); }
};
using CDateTypeSort = TValueSort<SortValue::Date>;
using CBalTypeSort = TValueSort<SortValue::Amount>;
using CStringSort = TValueSort<SortValue::Text>;
using CDocSort = TValueSort<SortValue::Document>;
using CTransTypeSort = TValueSort<SortValue::TransType>;
using CPostingSort = TValueSort<SortValue::Posting>;
using CNameTypeSort = TValueSort<SortValue::NameType>;
using CEmpPItemTypeSort = TValueSort<SortValue::PayItem>;
using CInvoicePOSort = TValueSort<SortValue::InvoicePO>;
using CJournalSort = TValueSort<SortValue::Journal>;

// i32 records by their position in the list; none last.
class CEdListSort : public CSort {
public:
    CEdListSort(EdListTypeType listType, std::int32_t keyComponent, std::int32_t keyField, bool isDescending);
    int Compare(const void* a, const void* b) const override;
    bool operator==(const CSort& other) const override;

private:
    const EdListTypeType list_;
};

// i32 records by the name that the user sees; none last.
class CEdListDescNameSort : public CSort {
public:
    CEdListDescNameSort(EdListTypeType listType, EdlistShowNameTag shownAs, std::int32_t keyComponent,
                        std::int32_t keyField, bool isDescending);
    int Compare(const void* a, const void* b) const override;
    bool operator==(const CSort& other) const override;

private:
    const EdListTypeType list_;
    const EdlistShowNameTag mode_;
};

class TxListTag;  // host/journal
struct ItemInTxListTag;

// Order of a transaction list; the engine derives, the list owns it. A list calls, in this order: SetTxList,
// SetFetchNeedsForColumn for both keys, PrepareCaches, GetKeySize; BuildKey for every row;
// FillKeysFromCaches; then it sorts by CompareTx and keeps the order of equal rows.
class CTxSortBag {
public:
    virtual ~CTxSortBag();
    void Add(std::unique_ptr<CSort> sort);  // null is ignored
    std::size_t Count() const;
    const CSort& Get(std::size_t i) const;
    TxListTag* GetTxList() const;
    void SetTxList(TxListTag* list);
    virtual int CompareTx(const ItemInTxListTag& a, const ItemInTxListTag& b) = 0;
    virtual std::uint16_t GetKeySize()
        const = 0;  // bytes the list reserves per row; fixed once reading starts
    virtual void BuildKey(ItemInTxListTag& row, const TargType& line) = 0;
    virtual void SetFetchNeedsForColumn(const TxSortKey& key, TCritType& criteria) = 0;
    virtual bool PrepareCaches() { return false; }  // true: FillKeysFromCaches is wanted after the pass
    virtual void FillKeysFromCaches() {}
    virtual bool DynamicUpdatesPermitted() const { return true; }  // false: every change means a new list

private:
    std::vector<std::unique_ptr<CSort>> sorts_;
    TxListTag* list_ = nullptr;
};

// Order of a list report.
class CSortBag : public CElementSorter {
public:
    // False: the dictionary has no such entry, or CreateSort made none.
    bool AddDictEntrySort(const CElDictionary& dictionary, const DictEntryTag& entry, ComponentType component,
                          bool descending);
    void Sort(std::vector<std::int32_t>& recNums) const override;  // ties keep list order

protected:
    // By data type: amounts CBalTypeSort, dates CDateTypeSort, others CStringSort; the element itself
    // CEdListSort. An override's Compare gets the amount, or the code as i32.
    virtual std::unique_ptr<CSort> CreateSort(const DictEntryTag& entry, ComponentType component,
                                              bool descending);

private:
    struct Key {
        const CElDictionary* dictionary;
        std::int32_t field;  // run-time id
        std::unique_ptr<CSort> sort;
    };
    std::vector<Key> keys_;
};
void InitializeSortBag(CSortBag& bag, std::int32_t field, ComponentType component, EdListTypeType list,
                       std::int32_t subtype, bool descending);
