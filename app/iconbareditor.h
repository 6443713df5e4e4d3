// The box in which a user chooses what his icon bar holds.
#pragma once

// Entries that he has can be taken off, and those that the program offers added. False: cancelled, or there
// is no company file or no screen.
bool EditIconBar();
