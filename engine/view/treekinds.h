// What the kind of a report's tree says about its rows and columns.
#pragma once
#include "engine/report/rptdef.h"

// Transaction lines and inventory layouts; their columns come from a dictionary, not from an axis.
inline bool HasTransColumns(const TreeTAG* tree) { return tree->treeKind >= 1 && tree->treeKind <= 4; }
// Inventory layouts that keep row titles in columns of their own.
inline bool HasTitledRows(const TreeTAG* tree) { return tree->treeKind == 2 || tree->treeKind == 3; }
