// What other programs write into the open company file while this one shows it.
#pragma once

// Tells lists, reports and windows when the books or the preferences have changed since the last question:
// as after a change of one's own, but without the transaction. Asked every few seconds, and before figures
// leave the program.
void FollowOtherPrograms();
