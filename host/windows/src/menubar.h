// The menu bar of the main frame, built from the tree of menus.h.
#pragma once

// Builds it anew from the tree; called when the main frame has been made.
void RebuildMenuBar();
