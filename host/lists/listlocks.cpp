// Locks on lists and entries among the programs that share a company file.
#include <signal.h>
#include <unistd.h>

#include <fstream>

#include "host/journal/change.h"
#include "host/lists/internal/liststore.h"

using DBMgr::Statement;

namespace {

// Locks of this process nest: element 0 is the whole list. One that is held 0 times has to leave the file.
using LockKey = std::pair<EdListTypeType, std::int32_t>;

std::map<LockKey, int>& HeldLocks() {
    static std::map<LockKey, int> held;
    return held;
}

bool IsHeld(const LockKey& key) {
    const auto held = HeldLocks().find(key);
    return held != HeldLocks().end() && held->second > 0;
}

std::string ProgramOf(std::int64_t process) {
    std::string name;
    std::getline(std::ifstream("/proc/" + std::to_string(process) + "/comm"), name);
    return name;
}

// A lock whose process ended is free, so that a crash blocks nobody. Another program may have its number by
// now.
bool IsRunning(std::int64_t process) {
    return process > 0 && (kill(pid_t(process), 0) == 0 || errno == EPERM) &&
           ProgramOf(process) == ProgramOf(getpid());
}

// Who else holds the lock; none when it is free.
std::optional<Util::TString> OtherHolder(const LockKey& key) {
    Statement row("SELECT user_name, process_id FROM list_lock WHERE list_type = ? AND element_id = ?",
                  key.first, key.second);
    if (!row.Step() || row.Int(1) == getpid() || !IsRunning(row.Int(1))) return std::nullopt;
    return row.Text(0);
}

bool WriteLock(const LockKey& key) {
    return Statement(
               "INSERT OR REPLACE INTO list_lock (list_type, element_id, user_name, process_id, taken_at) "
               "VALUES (?, ?, ?, ?, ?)",
               key.first, key.second, lists::Features().userName, getpid(), GetWZSystemTime())
               .Run() == 1;
}

bool DeleteLock(const LockKey& key) {
    return Statement("DELETE FROM list_lock WHERE list_type = ? AND element_id = ? AND process_id = ?",
                     key.first, key.second, getpid())
               .Run() >= 0;
}

bool Take(const LockKey& key, LockReturnInfoType& info) {
    info = {};
    info.recNum = key.second == 0 ? -1 : key.second;
    if (!lists::Features().multiUser) return true;
    if (IsHeld(key)) return ++HeldLocks()[key] > 0;
    info.status = 1;
    std::optional<Util::TString> holder;
    const Util::Status stored = StoreChange([&] {
        holder = OtherHolder(key);
        return holder || WriteLock(key);
    });
    if (holder) {
        info.status = 3;
        info.userName = *holder;
        return false;
    }
    if (!stored) return false;
    info.status = 0;
    HeldLocks()[key] = 1;
    return true;
}

void Release(const LockKey& key) {
    if (IsHeld(key) && --HeldLocks()[key] == 0) lists::FreeLocks();
}

// What the list says about the element once it is locked: 0, 2 changed since it was read, 5 deleted.
std::int32_t StateOf(const CAbstractEdListElement& element) {
    lists::ListStore& store = *lists::StoreOf(element.GetListType());
    const lists::RecordPtr seen = lists::Access::IsDraft(element)
                                      ? lists::Access::Record(element)->changedFrom
                                      : lists::Access::Record(element);
    EdListRefreshList(&store);
    const lists::RecordPtr now = store.Find(element.GetRecNum());
    if (!now || now->isDeleted) return 5;
    return seen && seen != now && !HaveSameColumns(store.def, *seen, *now) ? 2 : 0;
}

}  // namespace

void lists::FreeLocks() {
    const auto isFree = [](const auto& lock) { return lock.second == 0; };
    if (std::ranges::none_of(HeldLocks(), isFree)) return;
    const Util::TString reason = WriteFailure();  // why what was locked is not stored
    const Util::Status freed = StoreChange([&] {
        return std::ranges::all_of(HeldLocks(),
                                   [&](const auto& lock) { return !isFree(lock) || DeleteLock(lock.first); });
    });
    if (freed) std::erase_if(HeldLocks(), isFree);
    if (!reason.IsEmpty()) NoteWriteFailure(reason);
}

bool CAbstractEdListElement::AcquireWriteLock(LockReturnInfoType* info) {
    LockReturnInfoType own;
    LockReturnInfoType& result = info ? *info : own;
    if (recNum_ == 0) return record_ != nullptr;  // a new element is nobody else's
    if (!Take({list_, recNum_}, result)) return false;
    result.status = StateOf(*this);
    if (result.status == 0) return true;
    ReleaseWriteLock();
    return false;
}

void CAbstractEdListElement::ReleaseWriteLock() { Release({list_, recNum_}); }

Util::TString CAbstractEdListElement::WhoHasTheLock() const {
    if (!lists::Features().multiUser || recNum_ == 0) return {};
    if (IsHeld({list_, recNum_})) return lists::Features().userName;
    return OtherHolder({list_, recNum_}).value_or(Util::TString());
}

bool EdListLockList(LockReturnInfoType& info, EdListTag* list) {
    if (!Take({list->GetType(), 0}, info)) return false;
    EdListRefreshList(list);
    return true;
}

void EdListReleaseLockList(EdListTag* list) { Release({list->GetType(), 0}); }
