#include "host/journal/src/changes.h"

#include "host/foundation/callbacks.h"
#include "host/journal/src/txlistdata.h"

namespace journal {
namespace {

struct Change {
    std::uint32_t transaction;
    TViewType type;
    TActionType action;
};

struct Pending {
    std::vector<Change> changes;
    int paused = 0;
    bool stored = false;  // committed, but told only when nobody reads a list
};

Pending& State() {
    static Pending pending;
    return pending;
}

void TellSubscribers(const Change& change) {
    using Notice = CNotify<CNotifyDataTransChanged>;
    if (change.action == TActionType::Added)
        Notice::NotifyAll(CNotifyDataTransChanged{0, change.transaction, change.type});
    if (change.action == TActionType::Deleted)
        Notice::NotifyAll(CNotifyDataTransChanged{1, change.transaction, change.type});
    for (const int action : {2, 3})
        Notice::NotifyAll(CNotifyDataTransChanged{action, change.transaction, change.type});
}

void TellLists() {
    for (TxListTag* list : std::vector<TxListTag*>(OpenLists())) {
        const bool open = std::find(OpenLists().begin(), OpenLists().end(), list) != OpenLists().end();
        if (!open || !list->Data().listProc) continue;
        TxListChange nothing;
        list->Data().windows.clear();
        if (list->Data().listProc(*list, TxListProcMsgTag::Busy, nothing) != 1)
            list->Data().listProc(*list, TxListProcMsgTag::Regenerate, nothing);
    }
}

void TellAll() {
    if (State().paused > 0 || !State().stored) return;
    State().stored = false;
    const std::vector<Change> changes = std::exchange(State().changes, {});
    if (!changes.empty()) TellLists();
    for (const Change& change : changes) TellSubscribers(change);
}

void AfterCommit() {
    State().stored = true;
    TellAll();
}

void AfterRollback() { State().changes.clear(); }

}  // namespace

void RememberLines(const Ids& /*transactions*/) {}

void NoteChange(std::uint32_t transaction, TViewType type, TActionType action) {
    TransactionManager::AddCommitHook(AfterCommit);
    TransactionManager::AddRollbackHook(AfterRollback);
    State().changes.push_back({transaction, type, action});
}

void TellChange(std::uint32_t transaction, TViewType type, TActionType action) {
    State().changes.push_back({transaction, type, action});
    AfterCommit();
}

NoticePause::NoticePause() { ++State().paused; }

NoticePause::~NoticePause() {
    --State().paused;
    TellAll();
}

}  // namespace journal
