// What the user and his rights change about the rows and columns of an axis.
#pragma once
#include "engine/axes/rptaxis.h"

// Hides the customers, vendors and employees that the user may not see and that have no transactions, and an
// empty "No name" among balances, also where all are asked for. True: something changed.
bool HideUnseenNames(NodeTreeTag* tree);

// Whether AxisExpandCollapse has anything to collapse.
bool HasRowsToCollapse(const NodeTreeTag* tree);
