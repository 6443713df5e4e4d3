/*
 * Keeps the lists of the company file in memory and answers for their elements by number, by place
 * in outline order or by name. Three stages build on one another: the records read from the table,
 * then the sorted index and the table of name hashes made from them. Each is made when a question
 * first needs it, so callers need no order of calls. Replace takes over a stored record and drops
 * the index only when the record's place may have changed. Elements share the list's records until
 * Access::Edit gives them a draft of their own.
 */
#include "host/lists/internal/liststore.h"

#include "host/journal/readscope.h"
#include "host/lists/internal/childtables.h"

namespace lists {
namespace {

using DBMgr::DBManager;
using DBMgr::Statement;

// Order among siblings: kind, account number while numbers are in use, name, record. To-do notes go by date.
bool ComesBefore(EdListTypeType list, const ElementRecord& a, const ElementRecord& b) {
    if (a.kind != b.kind) return a.kind < b.kind;
    if (list == EdListTypeType::Accnts && Features().accountNumbers) {
        const auto& first = static_cast<const AccntRecord&>(a).number;
        const auto& second = static_cast<const AccntRecord&>(b).number;
        if (first.IsEmpty() != second.IsEmpty()) return second.IsEmpty();
        if (const int order = GlueCompare(first, second); order != 0) return order < 0;
    }
    if (list == EdListTypeType::ToDoNotes) {
        const DateType32 first = static_cast<const ToDoRecord&>(a).date;
        const DateType32 second = static_cast<const ToDoRecord&>(b).date;
        if (first != second) return first < second;
    }
    if (const int order = GlueCompare(a.name, b.name); order != 0) return order < 0;
    // Two different records never tie, so the order comes out the same each time although the sort
    // is not stable. Replace compares two states of one record, and there the equal numbers do
    // tie.
    return a.recNum < b.recNum;
}

// The same for all names that are equal without regard to case.
std::size_t NameHash(std::string_view name) {
    std::size_t hash = 5381;
    for (unsigned char byte : name) {
        if (byte >= 0x80) continue;  // the case of other letters is left to the comparison
        // Capitals are folded by adding 32: "A" and "a" both give 5381 * 33 + 97 = 177670.
        hash = hash * 33 + (byte >= 'A' && byte <= 'Z' ? byte + 32u : byte);
    }
    return hash;
}

// The first seven columns stand in the order in which ReadRecord takes them. A list without
// parents or kinds selects 0 in that place, so the columns after it keep their numbers.
// ReadRecords relies on the ascending ids.
std::string SelectSql(const ListDef& def) {
    std::string sql = "SELECT id, name, is_active, is_deleted, modified_at, ";
    sql += def.hasParents ? "parent_id, " : "0, ";
    sql += def.kindColumn ? def.kindColumn : "0";
    for (const Column& column : def.columns) sql += std::string(", ") + column.name;
    return sql + " FROM " + def.table + " ORDER BY id";
}

constexpr int kFirstOwnColumn = 7;

std::shared_ptr<ElementRecord> ReadRecord(const ListDef& def, const Statement& row) {
    // Must be the list's own record type: the columns point to its members through pointers that
    // were cast to the base.
    std::shared_ptr<ElementRecord> record = def.make();
    record->recNum = std::int32_t(row.Int(0));
    record->name = row.Text(1);
    record->isActive = row.Int(2) != 0;
    record->isDeleted = row.Int(3) != 0;
    record->modTime = std::uint32_t(row.Int(4));
    record->parent = std::int32_t(row.Int(5));
    record->kind = std::int32_t(row.Int(6));
    int index = kFirstOwnColumn;
    for (const Column& column : def.columns) ReadColumn(row, index++, column, *record);
    return record;
}

}  // namespace

// A list that could not be read is not an empty one: whoever looks into it fails, until it is read again.
void ListStore::Load() {
    if (!failure_.IsEmpty()) NoteReadFailure(failure_);
    if (isLoaded_ || !DBManager::GetActiveFileMgr()) return;
    // Set before the read, so a failed one is not repeated at every question; failure_ is reported
    // instead until Unload clears both.
    isLoaded_ = true;
    ReadScope reading;
    const bool wasSound = reading.IsSound();  // else a failure is somebody else's
    try {
        ReadRecords();
    } catch (const std::bad_alloc&) {
        failure_ = Util::FormatText("there is not enough memory for the table %s", def.table);
    }
    if (failure_.IsEmpty() && wasSound && !reading.IsSound()) {
        failure_ = Util::FormatText("the table %s is damaged", def.table);
    }
    if (!failure_.IsEmpty()) NoteReadFailure(failure_);
}

void ListStore::ReadRecords() {
    constexpr std::int64_t kHighestRecord =
        2'000'000;  // lists and selections take room for every lower number
    // Taken before the rows: a write in between leaves the older version here, and the next
    // RereadIfChanged reads again instead of missing it.
    version_ = StoredVersion();
    lists::Records records(1);
    const std::string sql = SelectSql(def);
    Statement rows(sql);
    while (rows.Step()) {
        const std::int64_t recNum = rows.Int(0);
        if (recNum == kReservedItem) continue;
        if (recNum <= 0 || recNum > kHighestRecord) {
            failure_ = Util::FormatText("the id of %s %s is outside 1 to 2000000", def.table, rows.Text(0));
            return;
        }
        // The ids ascend, so this only grows the vector and the new record is the last: ids 1, 2
        // and 5 give six slots, with 0, 3 and 4 null.
        records.resize(std::size_t(recNum) + 1);
        records.back() = ReadRecord(def, rows);
    }
    if (rows.Failed()) failure_ = Util::FormatText("the table %s is damaged", def.table);
    ReadExtraFields(def.type, records);
    if (def.readMore) def.readMore(records);
    // Has to come before an index is made: elements in a ring are not reached from the top and
    // would be missing from the outline, and MakeIndex looks up parents unchecked.
    BreakCycles(records);
    records_.assign(records.begin(), records.end());
}

// Other programs may write elements that lie below themselves; they come to the top level.
void ListStore::BreakCycles(std::vector<std::shared_ptr<ElementRecord>>& records) const {
    constexpr int kDeepest = 64;
    for (auto& record : records) {
        if (!record || record->parent == 0) continue;
        std::int32_t above = record->parent;
        int depth = 0;
        // A usable chain ends at 0. A ring, a parent without a record or more than 63 elements
        // above end the walk elsewhere. With 1 below 2 and 2 below 1, record 1 is moved to the top
        // first, and 2 then stays below it.
        while (above > 0 && above < std::int32_t(records.size()) && records[std::size_t(above)] &&
               ++depth < kDeepest)
            above = records[std::size_t(above)]->parent;
        if (above != 0) {
            Util::Ops::Log(Util::Ops::kWarning, Util::Ops::kOrdinary, "%s %d has no usable parent", def.table,
                           record->recNum);
            record->parent = 0;
        }
    }
}

std::int64_t ListStore::StoredVersion() const {
    Statement row("SELECT version FROM list_state WHERE list_type = ?", def.type);
    return row.Step() ? row.Int(0) : 0;
}

// Right only when memory holds all that the table holds: a change by another process that was not
// read yet would go unnoticed from here on.
void ListStore::RememberVersion() { version_ = StoredVersion(); }

bool ListStore::RereadIfChanged() {
    if (!isLoaded_ || !DBManager::GetActiveFileMgr() || StoredVersion() == version_) return false;
    Unload();
    Load();
    return true;
}

void ListStore::Unload() {
    isLoaded_ = false;
    failure_.Empty();
    records_.assign(1, nullptr);
    DropIndex();
    hasNameTable_ = false;
    names_.clear();
}

void ListStore::DropIndex() {
    isIndexed_ = false;
    ++changes_;
}

RecordPtr ListStore::Find(std::int32_t recNum) {
    Load();
    if (recNum <= 0 || recNum >= std::int32_t(records_.size())) return nullptr;
    return records_[std::size_t(recNum)];
}

std::int32_t ListStore::LastRecord() {
    Load();
    return std::int32_t(records_.size()) - 1;
}

const std::vector<RecordPtr>& ListStore::Records() {
    Load();
    return records_;
}

void ListStore::Replace(const RecordPtr& record) {
    Load();
    ++changes_;
    const auto at = std::size_t(record->recNum);
    if (at >= records_.size()) records_.resize(at + 1);
    const RecordPtr before = std::exchange(records_[at], record);
    // Neither state comes before the other when all they are sorted by is equal; the index then
    // still holds and no new sort is needed. A record that is new to the list has no earlier state
    // and drops it.
    const bool keepsPlace = before && before->isActive == record->isActive &&
                            before->isDeleted == record->isDeleted && before->parent == record->parent &&
                            !ComesBefore(def.type, *before, *record) &&
                            !ComesBefore(def.type, *record, *before);
    if (!keepsPlace) DropIndex();
    if (!hasNameTable_) return;
    if (before && !before->isDeleted) {
        const auto [first, last] = names_.equal_range(NameHash(before->name));
        const auto old = std::find_if(first, last, [&](const auto& e) { return e.second == record->recNum; });
        if (old != last) names_.erase(old);
    }
    if (!record->isDeleted) names_.emplace(NameHash(record->name), record->recNum);
}

// The vector is refilled by the first question after a change of order, so whoever walks it while
// calling Replace needs a copy.
const std::vector<std::int32_t>& ListStore::Index() {
    MakeIndex();
    return index_;
}

// Outline order: every element is followed at once by its sub-elements.
void ListStore::MakeIndex() {
    Load();
    if (isIndexed_) return;
    isIndexed_ = true;
    std::vector<std::int32_t> sorted;
    for (const RecordPtr& record : records_) {
        if (record && !record->isDeleted) sorted.push_back(record->recNum);
    }
    std::ranges::sort(sorted, [&](std::int32_t a, std::int32_t b) {
        return ComesBefore(def.type, *records_[std::size_t(a)], *records_[std::size_t(b)]);
    });
    std::vector<std::vector<std::int32_t>> children(records_.size());
    for (std::int32_t recNum : sorted) {
        const std::int32_t parent = records_[std::size_t(recNum)]->parent;
        // Below a deleted parent an element comes up to the top level, which slot 0 stands for.
        // Filling in sorted order leaves each group of siblings sorted.
        const bool hasParent = parent > 0 && !records_[std::size_t(parent)]->isDeleted;
        children[hasParent ? std::size_t(parent) : 0].push_back(recNum);
    }
    // Starts with a 0, so places count from 1 and position 0 can mean that an element is not in
    // the outline.
    index_.assign(1, 0);
    index_.reserve(sorted.size() + 1);
    positions_.assign(records_.size(), 0);
    levels_.assign(records_.size(), 0);
    hidden_.assign(records_.size(), false);
    PlaceBelow(0, 0, false, children);
}

// Goes depth first. With 3 and 7 at the top and 5 below 3, index_ becomes 0, 3, 5, 7, and 5 has
// position 2 and level 1. An inactive element hides all below it, active or not.
void ListStore::PlaceBelow(std::int32_t parent, std::int8_t level, bool isHidden,
                           const std::vector<std::vector<std::int32_t>>& children) {
    for (std::int32_t recNum : children[std::size_t(parent)]) {
        const auto at = std::size_t(recNum);
        positions_[at] = std::int32_t(index_.size());
        index_.push_back(recNum);
        levels_[at] = level;
        hidden_[at] = isHidden || !records_[at]->isActive;
        PlaceBelow(recNum, std::int8_t(level + 1), hidden_[at], children);
    }
}

std::int32_t ListStore::Position(std::int32_t recNum) {
    MakeIndex();
    return recNum > 0 && std::size_t(recNum) < positions_.size() ? positions_[std::size_t(recNum)] : 0;
}

std::int32_t ListStore::SubLevel(std::int32_t recNum) {
    // Position comes first: it makes levels_ and turns away numbers outside it. A deleted or
    // unknown element gets 0, just as one at the top does.
    return Position(recNum) ? levels_[std::size_t(recNum)] : 0;
}

bool ListStore::IsHidden(std::int32_t recNum) { return Position(recNum) && hidden_[std::size_t(recNum)]; }

std::vector<std::int32_t> ListStore::Children(std::int32_t recNum) {
    std::vector<std::int32_t> found;
    const std::int32_t position = Position(recNum);
    if (position == 0) return found;
    const std::int8_t level = levels_[std::size_t(recNum)];
    // The whole branch follows its head, so the first element that is not deeper ends it. Behind a
    // head of level 0, the levels 1, 2, 1, 0 give the first and the third.
    for (auto at = std::size_t(position) + 1; at < index_.size(); ++at) {
        const std::int8_t below = levels_[std::size_t(index_[at])];
        if (below <= level) break;
        if (below == level + 1) found.push_back(index_[at]);
    }
    return found;
}

void ListStore::MakeNameTable() {
    Load();
    if (hasNameTable_) return;
    hasNameTable_ = true;
    for (const RecordPtr& record : records_) {
        if (record && !record->isDeleted) names_.emplace(NameHash(record->name), record->recNum);
    }
}

std::vector<std::int32_t> ListStore::FindName(const Util::TString& name) {
    MakeNameTable();
    std::vector<std::int32_t> found;
    const auto [first, last] = names_.equal_range(NameHash(name));
    for (auto it = first; it != last; ++it) {
        // Different names can have the same hash, not least because letters beyond ASCII are left
        // out of it.
        if (GlueCompare(records_[std::size_t(it->second)]->name, name) == 0) found.push_back(it->second);
    }
    return found;
}

const std::vector<std::unique_ptr<ListStore>>& AllStores() {
    static const std::vector<std::unique_ptr<ListStore>> stores = [] {
        std::vector<std::unique_ptr<ListStore>> made;
        for (const ListDef& def : ListDefs()) made.push_back(std::make_unique<ListStore>(def));
        return made;
    }();
    return stores;
}

ListStore* StoreOf(EdListTypeType type) {
    static const auto byNumber = [] {
        std::array<ListStore*, 128> table{};
        for (const auto& store : AllStores()) table[std::size_t(store->def.type)] = store.get();
        return table;
    }();
    const auto number = std::uint32_t(type);
    return number < byNumber.size() ? byNumber[number] : nullptr;
}

// Every EdListTag is a store: nobody else can make one.
ListStore& StoreOf(const EdListTag* list) {
    return const_cast<ListStore&>(static_cast<const ListStore&>(*list));
}

void Access::SetRecord(CAbstractEdListElement& element, const RecordPtr& record) {
    element.record_ = record;
    element.recNum_ = record ? record->recNum : 0;
    element.isDraft_ = false;
}

ElementRecord* Access::Edit(CAbstractEdListElement& element) {
    if (!element.record_) return nullptr;
    if (!element.isDraft_) {
        // Starts from what the list holds now: the element may have been made before the last change.
        const RecordPtr current = StoreOf(element.list_)->Find(element.recNum_);
        if (!current) return nullptr;
        const std::shared_ptr<ElementRecord> draft = current->Clone();
        draft->changedFrom = current;
        element.record_ = draft;
        element.isDraft_ = true;
    } else if (element.record_.use_count() > 1) {
        element.record_ = element.record_->Clone();  // a copy of the element has changes of its own
    }
    // What gets here is a draft and not a record in the list. Those are shared and must not
    // change: Replace finds the old entry in names_ by the hash of the old name.
    return const_cast<ElementRecord*>(element.record_.get());
}

}  // namespace lists
