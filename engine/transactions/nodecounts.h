// How many lines the nodes of an axis hold, and where in the list their first line stands.
//
// The lines of one node lie together in the list of a transaction report, so a count and a first row say all.
// Every change counts for the node and all nodes above it. Row NODELINKPTR_NULL changes counts only.
#pragma once
#include "engine/axes/rptaxis.h"

// wasFirst: the node itself received its first row. wasLast: it lost its last one. Both may be null.
void IncTxRefCount(NodeTreeTag* axis, NodeCount node, NodeCount row, bool* wasFirst);
void DecTxRefCount(NodeTreeTag* axis, NodeCount node, NodeCount row, bool* wasLast);
NodeCount GetTxRefCount(const NodeTreeTag* axis, NodeCount node);

// Transactions summarised on the nodes; a node without any may be hidden.
void IncSummaryTxCount(NodeTreeTag* axis, NodeCount node);
void DecSummaryTxCount(NodeTreeTag* axis, NodeCount node);

// A row was inserted at, or removed from, a place of the list: the first rows behind it move.
void IncNodeRowIndexes(NodeTreeTag* axis, NodeCount row);
void DecNodeRowIndexes(NodeTreeTag* axis, NodeCount row);
