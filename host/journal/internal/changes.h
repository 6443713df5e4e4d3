// Tells others what a write transaction has changed, once it is stored.
#pragma once
#include "host/journal/internal/derived.h"

namespace journal {

// Before the lines of these transactions change, or their open balances: open lists compare them with what is
// there after the commit. Naming a transaction again changes nothing.
void RememberLines(const Ids& transactions);

// After a transaction was written; told after the outermost commit, forgotten when it is undone.
void NoteChange(std::uint32_t transaction, TViewType type, TActionType action);

// Tells a change that was stored elsewhere: nobody knows the former lines.
void TellChange(std::uint32_t transaction, TViewType type, TActionType action);

}  // namespace journal
