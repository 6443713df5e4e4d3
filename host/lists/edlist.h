// The company's lists: accounts, names, items, classes and the rest.
//
// All lists live in memory while a company file is open and load themselves on first use. A list numbers its
// records; the sorted index gives their order. An element is a small value that points at one record of one
// list: it may be made for every transaction line.
#pragma once
#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"
#include "host/foundation/status.h"
#include "host/lists/listtypes.h"

struct LockReturnInfoType;  // listedit.h

namespace lists {
struct ElementRecord;
struct Access;
}  // namespace lists

// One list. Owned by this folder, never null, never deleted.
class EdListTag {
public:
    EdListTag(const EdListTag&) = delete;
    EdListTag& operator=(const EdListTag&) = delete;

    EdListTypeType GetType() const;
    // Elements in use, inactive ones included: the last position of the index.
    std::int32_t GetTotUsed() const;
    // The highest record number ever given. Tables and bit maps over records have GetFileCount() + 1 entries,
    // entry 0 stands for "none".
    std::int32_t GetFileCount() const;
    // The sorted index, position -> record, for positions 1 to GetTotUsed(); [0] is 0. Valid until the list
    // changes.
    const std::vector<std::int32_t>& GetIndex() const;
    // Position of a record in the index, 0 when it is not there.
    std::int32_t GetPosition(std::int32_t recNum) const;
    // Another number after every change, for who keeps something worked out of the list.
    std::uint64_t GetChangeNumber() const;

protected:
    EdListTag() = default;
    ~EdListTag() = default;
};

// Null only for None or an unknown number.
EdListTag* EdListTypeToList(EdListTypeType type);

// The same by name; never null.
EdListTag* GetAccntListPtr();
EdListTag* GetNameListPtr();
EdListTag* GetItemListPtr();
EdListTag* GetMemRptListPtr();
EdListTag* GetPayItemListPtr();
EdListTag* GetCustomStyleListPtr();
EdListTag* GetSiteListPtr();

// Number of elements of a view. View 0 is every element. For accounts, names and items view 1 to 16 is the
// kind view - 1; for accounts 17 and above is the account group of that number, and 39 every account that is
// neither a bank account nor non-posting.
std::int32_t EdListGetTot(const EdListTag* list, std::int32_t view);

// Position of the first account whose type matches, inactive ones included; 0 = no such account.
std::int32_t FindFirstAccnt(WzEnumerations::AccntTypeType typeOrGroup);

// One element of a list: a value, cheap to copy. Getters of an element that is not valid answer empty texts,
// zeros and elements that are not valid.
class CAbstractEdListElement {
public:
    CAbstractEdListElement() = default;  // empty: record 0, not valid
    // kNewElement makes a new element, which gets its record number when it is saved.
    CAbstractEdListElement(EdListTypeType list, std::int32_t recNum);

    EdListTypeType GetListType() const;
    std::int32_t GetRecNum() const;       // 0 = none
    void SetRecNum(std::int32_t recNum);  // points it at another record of the same list
    bool IsValid() const;                 // the record exists and is not deleted
    bool IsNotValid() const;

    Util::TString GetName() const;           // own name
    Util::TString GetQualifiedName() const;  // "Parent:Child", at most 209 characters
    // The name as the user wants to see it. Descriptions exist for accounts and items only; of items it is
    // the sales description, or the purchase description of what is bought, when that is asked for.
    Util::TString GetDisplayName(EdlistShowNameTag mode, bool purchaseDescription = false) const;
    std::int32_t GetKind() const;                   // type inside the list, 0 for lists without kinds
    std::int16_t GetSubLevel() const;               // 0 = top level
    CAbstractEdListElement GetParent() const;       // not valid at top level
    std::vector<std::int32_t> GetChildren() const;  // direct sub-elements, in list order
    bool IsDescendant(const CAbstractEdListElement& ancestor) const;  // at any depth; false for itself
    bool GetIsHidden() const;              // inactive itself or below an inactive element
    std::uint32_t GetModTime() const;      // Unix seconds of the last save
    std::int32_t GetExportableID() const;  // the record number
    // Same list and record; two elements that are not valid are equal.
    bool operator==(const CAbstractEdListElement& other) const;

    // Changing: each setter works on a private copy of the record until WriteToDisk saves it. The rules for
    // saving and locking stand in listedit.h.
    Util::DraftStatus SetName(const Util::TString& name);
    Util::DraftStatus SetParent(const CAbstractEdListElement& parent);  // not valid = top level
    Util::DraftStatus SetHidden(bool inactive);
    Util::DraftStatus SetDeleted(bool deleted);
    bool AcquireWriteLock(LockReturnInfoType* info = nullptr);  // false: another user is editing it
    void ReleaseWriteLock();
    Util::Status WriteToDisk();

private:
    friend struct lists::Access;
    EdListTypeType list_ = EdListTypeType::None;
    std::int32_t recNum_ = 0;
    bool isDraft_ = false;  // record_ is a private copy with changes
    std::shared_ptr<const lists::ElementRecord> record_;
};

// First element of that name in list order, case ignored; a name with ':' is compared with qualified names.
// kind: 0 any; names: type + 1; items: 5 service, 17 sales-tax item. Not valid when there is none.
CAbstractEdListElement EdListStringToItem(const EdListTag* list, const Util::TString& name,
                                          std::int32_t kind = 0);
Util::TString EdListGetUnqualifiedName(const Util::TString& name);  // the part after the last ':'

// Walks the elements of a view in index order. The set is taken when the iterator is made, so the list may
// change meanwhile.
class EdListViewIter {
public:
    explicit EdListViewIter(const EdListTag* list, std::int32_t view = 0,
                            EdListHideType hide = EdListHideType::All);
    // Not valid when the view is empty or the walk is over.
    CAbstractEdListElement First();
    CAbstractEdListElement Next();
    CAbstractEdListElement Nth(std::int32_t n) const;  // from 0
    std::int32_t GetTotal() const;

private:
    const EdListTag* list_;
    std::vector<std::int32_t> records_;
    std::size_t current_ = 0;
};

// A condition on elements; criteria and forms derive from it.
class CElementFilter {
public:
    virtual ~CElementFilter() = default;
    virtual bool Passes(const CAbstractEdListElement& element) const = 0;
};

// Passes what passes all its filters; an empty bag passes everything.
class CFilterBag : public CElementFilter {
public:
    void Add(std::unique_ptr<CElementFilter> filter);  // null is ignored
    bool Passes(const CAbstractEdListElement& element) const override;

private:
    std::vector<std::unique_ptr<CElementFilter>> filters_;
};

// Passes the elements of one depth.
class SubLevelFilter : public CElementFilter {
public:
    explicit SubLevelFilter(std::uint16_t level);
    bool Passes(const CAbstractEdListElement& element) const override;

private:
    std::uint16_t level_;
};
