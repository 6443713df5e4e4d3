#include "engine/transactions/nodecounts.h"

namespace {

template <class Step>
void UpToRoot(NodeTreeTag* axis, NodeCount node, Step step) {
    for (; node != NODELINKPTR_NULL; node = axis->nodes[node].parent) step(axis->nodes[node]);
}

void Count(NodeTreeTag* axis, NodeCount node, unsigned NodeTAG::*counter, int change) {
    UpToRoot(axis, node, [&](NodeTAG& n) { n.*counter += unsigned(change); });
}

}  // namespace

void IncTxRefCount(NodeTreeTag* axis, NodeCount node, NodeCount row, bool* wasFirst) {
    if (wasFirst) *wasFirst = row != NODELINKPTR_NULL && axis->nodes[node].firstRow == NODELINKPTR_NULL;
    UpToRoot(axis, node, [&](NodeTAG& n) {
        ++n.txCount;
        if (row == NODELINKPTR_NULL) return;
        n.firstRow = std::min(n.firstRow, row);  // "no row" is the highest number
    });
}

void DecTxRefCount(NodeTreeTag* axis, NodeCount node, NodeCount row, bool* wasLast) {
    if (wasLast) {
        const NodeTAG& n = axis->nodes[node];
        *wasLast = row != NODELINKPTR_NULL && n.firstRow == row && n.txCount == 1;
    }
    UpToRoot(axis, node, [&](NodeTAG& n) {
        --n.txCount;
        if (row != NODELINKPTR_NULL && n.firstRow == row && n.txCount == 0) n.firstRow = NODELINKPTR_NULL;
    });
}

NodeCount GetTxRefCount(const NodeTreeTag* axis, NodeCount node) { return axis->nodes[node].txCount; }

void IncSummaryTxCount(NodeTreeTag* axis, NodeCount node) { Count(axis, node, &NodeTAG::summaryCount, 1); }
void DecSummaryTxCount(NodeTreeTag* axis, NodeCount node) { Count(axis, node, &NodeTAG::summaryCount, -1); }

void IncNodeRowIndexes(NodeTreeTag* axis, NodeCount row) {
    for (NodeTAG& node : axis->nodes) {
        if (node.firstRow != NODELINKPTR_NULL && node.firstRow >= row) ++node.firstRow;
    }
}

void DecNodeRowIndexes(NodeTreeTag* axis, NodeCount row) {
    for (NodeTAG& node : axis->nodes) {
        if (node.firstRow != NODELINKPTR_NULL && node.firstRow > row) --node.firstRow;
    }
}
