// What other programs write into the open company file while this one shows it.
#pragma once

// Tells lists, reports and windows when the books or the preferences have changed since the last question:
// as after a change of one's own, but without the transaction. Asked every few seconds, and before figures
// leave the program.
void FollowOtherPrograms();

// Some facts of the company stand in small stores with a version each (fact_version): FollowOtherPrograms
// calls `tell` when another program has changed that store.
void FollowStore(const char* store, void (*tell)());
// One that was not told yet. Who works a change of his own into figures must not do so then.
bool HasUntoldChange(const char* store);
