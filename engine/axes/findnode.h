// Asking an axis for the node of a line.
#pragma once
#include "engine/axes/rptaxis.h"

// again: 0 at first; left at 1, the axis may know a second node of the line. May be null.
inline NodeCount FindTxIn(NodeTreeTag& axis, const TargType* line, NodeCount recNum, const MasterType* header,
                          bool* again) {
    if (!axis.type || !axis.type->FindTxIn) return NODELINKPTR_NULL;
    return axis.type->FindTxIn(&axis, 0, line, recNum, header, again);
}
