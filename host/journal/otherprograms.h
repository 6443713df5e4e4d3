// What other programs write into the open company file while this one shows it.
#pragma once
#include <memory>

#include "host/journal/readscope.h"

// Tells lists, reports and windows when the books or the preferences have changed since the last question:
// as after a change of one's own, but without the transaction. Asked every few seconds, then without waiting
// for a busy file. In a ReadScope nothing is new.
void FollowOtherPrograms(bool waits = true);

// Follows, and reads the very state that everybody was told of and that was worked out. A report is made in
// one such scope, rows and figures, and written in one. Inside another scope it shows what that one shows.
std::unique_ptr<ReadScope> ReadCurrentBooks();

// Some facts of the company stand in small stores with a version each (fact_version): FollowOtherPrograms
// calls `tell` when another program has changed that store.
void FollowStore(const char* store, void (*tell)());
// One that was not told yet. Who works a change of his own into figures must not do so then.
bool HasUntoldChange(const char* store);
