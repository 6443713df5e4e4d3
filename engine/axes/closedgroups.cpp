#include "engine/axes/closedgroups.h"

namespace {

void CloseBranch(std::span<NodeTAG> nodes, NodeCount first, bool closed) {
    for (NodeCount n = first; n != NODELINKPTR_NULL; n = nodes[n].next) {
        if (nodes[n].firstChild == NODELINKPTR_NULL) continue;
        nodes[n].bits.Set(NodeBit::Collapsed, closed);
        CloseBranch(nodes, nodes[n].firstChild, closed);
    }
}

}  // namespace

void SetGroupClosed(std::span<NodeTAG> nodes, NodeCount group, bool closed) {
    NodeTAG& node = nodes[group];
    node.bits2.Set(NodeBit2::LevelCollapsed, closed);
    if (node.totalTitle.kind != kNoLabel)
        node.bits.Set(NodeBit::Collapsed, closed);
    else
        CloseBranch(nodes, node.firstChild, closed);
}
