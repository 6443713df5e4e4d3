// Locks on lists and entries among the programs that share a company file.
#include "host/foundation/platform.h"
#include "host/lists/internal/liststore.h"

namespace {

// Locks of this process nest: element 0 is the whole list.
using LockKey = std::pair<EdListTypeType, std::int32_t>;
struct HeldLock {
    CFeatureLock lock;
    int times = 0;
};
std::map<LockKey, HeldLock>& HeldLocks() {
    static std::map<LockKey, HeldLock> held;
    return held;
}

bool Take(const LockKey& key, LockReturnInfoType& info) {
    info = {};
    info.recNum = key.second == 0 ? -1 : key.second;
    if (!lists::Features().multiUser) return true;
    HeldLock& held = HeldLocks()[key];
    if (held.times > 0 || held.lock.AcquireLock(lists::LockedFeature(key.first), key.second, info.userName))
        return ++held.times > 0;
    HeldLocks().erase(key);
    info.status = info.userName.IsEmpty() ? 1 : 3;
    return false;
}

void Release(const LockKey& key) {
    const auto held = HeldLocks().find(key);
    if (held != HeldLocks().end() && --held->second.times == 0) HeldLocks().erase(held);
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

bool EdListLockList(LockReturnInfoType& info, EdListTag* list) {
    if (!Take({list->GetType(), 0}, info)) return false;
    EdListRefreshList(list);
    return true;
}

void EdListReleaseLockList(EdListTag* list) { Release({list->GetType(), 0}); }
