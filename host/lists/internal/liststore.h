// One list in memory: its records by number and the sorted index over them.
//
// The store reads its table whole when it is first asked, makes the index on first use after a change, and
// keeps the version of the table that it has seen, to notice what other processes write.
#pragma once
#include "host/lists/edlist.h"
#include "host/lists/internal/listdefs.h"
#include "host/lists/listedit.h"
#include "host/lists/listproviders.h"

namespace lists {

using RecordPtr = std::shared_ptr<const ElementRecord>;

class ListStore final : public EdListTag {
public:
    explicit ListStore(const ListDef& listDef) : def(listDef) {}
    const ListDef& def;

    RecordPtr Find(std::int32_t recNum);  // null: never given. Deleted records are there
    std::int32_t LastRecord();
    const std::vector<RecordPtr>& Records();
    const std::vector<std::int32_t>& Index();
    std::int32_t Position(std::int32_t recNum);
    std::int32_t SubLevel(std::int32_t recNum);
    bool IsHidden(std::int32_t recNum);
    std::vector<std::int32_t> Children(std::int32_t recNum);
    // Records in use with that own name, case ignored.
    std::vector<std::int32_t> FindName(const Util::TString& name);

    // Takes over a record that was stored.
    void Replace(const RecordPtr& record);
    // Rereads the list when its table is not at the version in memory; true when it did.
    bool RereadIfChanged();
    void RememberVersion();  // the table is as in memory
    std::uint64_t ChangeNumber() const { return changes_; }
    void DropIndex();  // the order depends on a preference that changed
    void Unload();

private:
    void Load();
    void ReadRecords();
    void BreakCycles(std::vector<std::shared_ptr<ElementRecord>>& records) const;
    void MakeIndex();
    void PlaceBelow(std::int32_t parent, std::int8_t level, bool isHidden,
                    const std::vector<std::vector<std::int32_t>>& children);
    void MakeNameTable();
    std::int64_t StoredVersion() const;

    bool isLoaded_ = false;
    Util::TString failure_;  // why it could not be read
    std::uint64_t changes_ = 0;
    std::int64_t version_ = 0;
    std::vector<RecordPtr> records_{nullptr};  // by record number; null = never given
    bool isIndexed_ = false;
    std::vector<std::int32_t> index_{0};
    std::vector<std::int32_t> positions_;  // by record number
    std::vector<std::int8_t> levels_;      // by record number
    std::vector<bool> hidden_;             // by record number
    bool hasNameTable_ = false;
    std::unordered_multimap<std::size_t, std::int32_t> names_;  // hash of the name -> record
};

ListStore* StoreOf(EdListTypeType type);    // null: no such list
ListStore& StoreOf(const EdListTag* list);  // the list itself
const std::vector<std::unique_ptr<ListStore>>& AllStores();

// The way to an element's record, for the sources of this folder.
struct Access {
    static const RecordPtr& Record(const CAbstractEdListElement& element) { return element.record_; }
    static bool IsDraft(const CAbstractEdListElement& element) { return element.isDraft_; }
    static void SetRecord(CAbstractEdListElement& element, const RecordPtr& record);
    // The element's private copy, made when missing; null: there is nothing to change.
    static ElementRecord* Edit(CAbstractEdListElement& element);
};

// The record of a typed element; an empty one when the element has none.
template <class R>
const R& Get(const CAbstractEdListElement& element) {
    static const R none;
    const RecordPtr& record = Access::Record(element);
    return record ? static_cast<const R&>(*record) : none;
}

template <class R, class T>
Util::DraftStatus Set(CAbstractEdListElement& element, T R::*member, const T& value) {
    ElementRecord* record = Access::Edit(element);
    if (!record) return Util::Status::GetInvalidArg();
    static_cast<R*>(record)->*member = value;
    return Util::Status::GetSucceeded();
}

const ListFeatures& Features();
ElementFigures* Figures();  // null: none

// The name, or with "(2)", "(3)" ... behind it while another entry than `but` has it below that parent.
Util::TString FreeName(ListStore& list, const Util::TString& name, std::int32_t parent, std::int32_t but = 0);

// Of CFeatureLock, for who is changing the list or one of its entries.
inline int LockedFeature(EdListTypeType list) { return 1000 + std::int32_t(list); }

// Sends a notice about a whole list.
void TellAboutList(EdListTypeType list, EdListAction action);

}  // namespace lists
