#pragma once
#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"
#include "host/foundation/status.h"
#include "host/lists/listtypes.h"
// one list; owned by the folder, never null, never deleted
class EdListTag {
public:
    EdListTypeType GetType() const;
    std::int32_t GetTotUsed() const;  // elements in use = last position of the index
    // highest record number ever given; tables and bit maps over
    std::int32_t GetFileCount() const;
    // records have GetFileCount() + 1 entries, entry 0 = "none"
    // the sorted index: [position] -> record, positions 1 to
    const std::vector<std::int32_t>& GetIndex() const;
    // GetTotUsed(); [0] is 0. Valid until the list changes
    std::int32_t GetPosition(std::int32_t recNum) const;  // position in the index, 0 when not in it
};
EdListTag* EdListTypeToList(EdListTypeType type);  // null only for None or an unknown number
EdListTag *GetAccntListPtr(), *GetNameListPtr(), *GetItemListPtr(), *GetProjListPtr(), *GetTermListPtr(),
    *GetShipListPtr(), *GetPayMethListPtr(), *GetCTypeListPtr(), *GetVTypeListPtr(), *GetMemRptListPtr(),
    *GetPayItemListPtr(), *GetCustomStyleListPtr(),
    // never null
    *GetSalesRepListPtr(), *GetCurrencyListPtr(), *GetSiteListPtr(), *GetCategoryListPtr(),
    *GetItemSiteListPtr();
std::int32_t EdListGetTot(const EdListTag* list, std::int32_t view);  // number of elements of a view

// Position of the first account whose type matches, inactive ones included; 0 = no such account.
std::int32_t FindFirstAccnt(WzEnumerations::AccntTypeType typeOrGroup);

struct LockReturnInfoType;      // listedit.h
class CAbstractEdListElement {  // value type; a copy is cheap
public:
    CAbstractEdListElement() = default;  // empty: record 0, not valid, empty texts
    // kNewElement: a new, unsaved element
    CAbstractEdListElement(EdListTypeType list, std::int32_t recNum);
    EdListTypeType GetListType() const;
    std::int32_t GetRecNum() const;       // 0 = none
    void SetRecNum(std::int32_t recNum);  // points it at another record of the same list
    bool IsValid() const;                 // the record exists and is not deleted
    bool IsNotValid() const;
    Util::TString GetName() const;           // own name
    Util::TString GetQualifiedName() const;  // "Parent:Child", at most 209 characters
    Util::TString GetDisplayName(EdlistShowNameTag mode, bool purchaseDescription = false) const;
    // type inside the list (table above), 0 for lists without kinds
    std::int32_t GetKind() const;
    std::int16_t GetSubLevel() const;                                 // 0 = top level
    CAbstractEdListElement GetParent() const;                         // not valid at top level
    std::vector<std::int32_t> GetChildren() const;                    // direct sub-elements, in list order
    bool IsDescendant(const CAbstractEdListElement& ancestor) const;  // at any depth; false for itself
    bool GetIsHidden() const;              // inactive itself or below an inactive element
    std::uint32_t GetModTime() const;      // Unix seconds of the last save
    std::int32_t GetExportableID() const;  // the record number
    // same list and record; two invalid elements are equal
    bool operator==(const CAbstractEdListElement&) const;
    // Changing: see listedit.h. Each setter works on a private copy of the record until WriteToDisk.
    Util::Status SetName(const Util::TString& name);
    // gives the sub-level too; invalid = top level
    Util::Status SetParent(const CAbstractEdListElement& parent);
    Util::Status SetHidden(bool inactive);
    Util::Status SetDeleted(bool deleted);
    bool AcquireWriteLock(LockReturnInfoType* info = nullptr);  // false: another user is editing it
    void ReleaseWriteLock();
    Util::TString WhoHasTheLock() const;  // user name, "" when free
    Util::Status WriteToDisk();           // saves
};

// First element of that name in list order, case ignored; a name with ':' is compared with qualified names.
// kind: 0 any; names: type + 1; items: 5 service, 17 sales-tax item. Not valid when there is none.
CAbstractEdListElement EdListStringToItem(const EdListTag* list, const Util::TString& name,
                                          std::int32_t kind = 0);
Util::TString EdListGetUnqualifiedName(const Util::TString& name);  // the part after the last ':'

// the elements of a view, in index order; the set is taken when
class EdListViewIter {
    // the iterator is made, so the list may change meanwhile
public:
    explicit EdListViewIter(const EdListTag* list, std::int32_t view = 0,
                            EdListHideType hide = EdListHideType::All);
    // not valid when the view is empty or the walk is over
    CAbstractEdListElement First();
    CAbstractEdListElement Next();
    CAbstractEdListElement Nth(std::int32_t n) const;  // from 0
    std::int32_t GetTotal() const;
    // index position of the current element; GetTotUsed() + 1 when
    std::int32_t GetPosition() const;
};  // there is none

// a condition on elements; criteria and forms derive from it
class CElementFilter {
public:
    virtual ~CElementFilter() = default;
    virtual bool Passes(const CAbstractEdListElement& element) const = 0;
};
// passes what passes all its filters; empty = everything
class CFilterBag : public CElementFilter {
public:
    void Add(std::unique_ptr<CElementFilter> filter);  // null is ignored
    bool Passes(const CAbstractEdListElement& element) const override;
};
class SubLevelFilter : public CElementFilter {  // elements of one depth
public:
    explicit SubLevelFilter(std::uint16_t level);
    bool Passes(const CAbstractEdListElement& element) const override;
};
