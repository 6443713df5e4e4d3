// Keeps an open transaction list in step with changed lines, and tells its procedure line by line.
#pragma once
#include "host/journal/internal/txlistdata.h"

namespace journal {

// One line before and after a change; null: it did not exist, or exists no more.
struct LineChange {
    const TargType* before = nullptr;
    const TargType* after = nullptr;
    MasterType* oldHeader = nullptr;
};

// Tells one list of all changes of a commit.
void UpdateList(TxListTag& list, std::span<const LineChange> changes);

// Tells it to read everything again.
void RegenerateList(TxListTag& list);

// Changes of the company file by other programs since this one started.
std::uint64_t CountOthersChanges();

// As long as the company file is open, looks every few seconds for such changes and tells the lists.
void WatchOtherPrograms();

}  // namespace journal
