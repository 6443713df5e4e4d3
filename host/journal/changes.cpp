#include "host/journal/internal/changes.h"

#include <list>

#include "host/foundation/callbacks.h"
#include "host/journal/internal/listupdates.h"

namespace journal {
namespace {

struct Change {
    std::uint32_t transaction;
    TViewType type;
    TActionType action;
};

using Lines = std::map<std::uint32_t, TargType>;  // by line id

struct Former {
    MasterType header;
    Lines lines;
};

struct State {
    std::vector<Change> changes;
    std::map<std::uint32_t, Former> former;  // transactions before the change
    int paused = 0;
    bool stored = false;  // committed, but told only when nobody reads a list
    bool linesUnknown = false;
};

State& Now() {
    static State state;
    return state;
}

bool HasListeners() { return !OpenLists().empty(); }

// All lines of a transaction, complete.
Lines LinesOf(std::uint32_t transaction) {
    const LineReader reader(LineReader::All);
    static const std::string sql =
        "SELECT " + reader.Columns() + " FROM line l" + reader.Joins() + " WHERE l.trans_id = ?";
    DBMgr::Statement read(sql, transaction);
    Lines lines;
    while (read.Step()) {
        TargType line;
        reader.Take(read, line);
        lines[line.GetThisTarg()] = std::move(line);
    }
    return lines;
}

bool AreSame(const TargType& a, const TargType& b) {
    return LineReader::Values(a) == LineReader::Values(b) &&
           LineReader::HeaderOf(a) == LineReader::HeaderOf(b) &&
           LineReader::SourceOf(a).openAmount == LineReader::SourceOf(b).openAmount;
}

const TargType* Find(const Lines& lines, std::uint32_t id) {
    const auto found = lines.find(id);
    return found == lines.end() ? nullptr : &found->second;
}

// Compares a transaction before and after. The answers point into both.
void CollectChanges(Former& former, const Lines& after, std::vector<LineChange>& changes) {
    MasterType* header = former.header.IsValid() ? &former.header : nullptr;
    for (const auto& [id, line] : former.lines) {
        const TargType* now = Find(after, id);
        if (!now || !AreSame(line, *now)) changes.push_back({&line, now, header});
    }
    for (const auto& [id, line] : after) {
        if (!Find(former.lines, id)) changes.push_back({nullptr, &line, header});
    }
}

void TellLists(std::span<const LineChange> changes, bool linesUnknown) {
    for (TxListTag* list : std::vector<TxListTag*>(OpenLists())) {
        if (std::ranges::find(OpenLists(), list) == OpenLists().end())
            continue;  // closed by another one's procedure
        if (linesUnknown)
            RegenerateList(*list);
        else if (!changes.empty())
            UpdateList(*list, changes);
    }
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

void TellAll() {
    if (Now().paused > 0 || !Now().stored) return;
    Now().stored = false;
    const std::vector<Change> changes = std::exchange(Now().changes, {});
    std::map<std::uint32_t, Former> former = std::exchange(Now().former, {});
    const bool linesUnknown = std::exchange(Now().linesUnknown, false);

    std::list<Lines> after;
    std::vector<LineChange> lineChanges;
    for (auto& [transaction, before] : former)
        CollectChanges(before, after.emplace_back(LinesOf(transaction)), lineChanges);
    TellLists(lineChanges, linesUnknown);
    for (const Change& change : changes) TellSubscribers(change);
}

void AfterCommit() {
    Now().stored = true;
    TellAll();
}

void AfterRollback() {
    Now().changes.clear();
    Now().former.clear();
    for (TxListTag* list : OpenLists()) ForgetLines(list->Data());
}

void WatchTransactions() {
    TransactionManager::AddCommitHook(AfterCommit);
    TransactionManager::AddRollbackHook(AfterRollback);
}

}  // namespace

void RememberLines(const Ids& transactions) {
    WatchTransactions();
    if (!HasListeners()) return;
    for (const std::uint32_t transaction : transactions) {
        const auto [entry, isNew] = Now().former.try_emplace(transaction);
        if (!isNew) continue;
        entry->second.header.Read(transaction);
        entry->second.lines = LinesOf(transaction);
    }
}

void NoteChange(std::uint32_t transaction, TViewType type, TActionType action) {
    WatchTransactions();
    if (HasListeners()) {
        Former& former = Now().former[transaction];
        if (action == TActionType::Added)
            former = {};  // its lines may have been read since they were written
    }
    Now().changes.push_back({transaction, type, action});
}

void TellChange(std::uint32_t transaction, TViewType type, TActionType action) {
    Now().changes.push_back({transaction, type, action});
    Now().linesUnknown = true;
    AfterCommit();
}

NoticePause::NoticePause() { ++Now().paused; }

NoticePause::~NoticePause() {
    --Now().paused;
    TellAll();
}

}  // namespace journal
