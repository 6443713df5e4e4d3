// The menu bar of the main frame, built from the tree of menus.h.
#pragma once

// Builds it anew from the tree; called when the main frame has been made.
void RebuildMenuBar();

// Builds it when it is still empty: places of windows are reckoned before the program first comes to rest.
void EnsureMenuBar();

// Brings all menus up to date, so that a shortcut finds its item as the opened menu would show it.
void PrepareMenusForShortcut();

// Gives the keyboard back. Else Qt takes the bar for what had it before, when Alt opens another menu.
void LeaveMenuBar();
