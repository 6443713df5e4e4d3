#include "engine/axes/closedgroups.h"

namespace {

void CloseBranch(std::span<NodeTAG> nodes, NodeCount first, bool closed) {
    for (NodeCount n = first; n != NODELINKPTR_NULL; n = nodes[n].next) {
        if (nodes[n].firstChild == NODELINKPTR_NULL) continue;
        nodes[n].bits.Set(NodeBit::Collapsed, closed);
        CloseBranch(nodes, nodes[n].firstChild, closed);
    }
}

std::string TextOf(const NodeTAG& node) { return node.title.text ? node.title.text->c_str() : ""; }

}  // namespace

void SetGroupClosed(std::span<NodeTAG> nodes, NodeCount group, bool closed) {
    NodeTAG& node = nodes[group];
    node.bits2.Set(NodeBit2::LevelCollapsed, closed);
    if (node.totalTitle.kind != kNoLabel)
        node.bits.Set(NodeBit::Collapsed, closed);
    else
        CloseBranch(nodes, node.firstChild, closed);
}

ClosedGroups::ClosedGroups(const NodeTreeTag* tree) {
    if (!tree) return;
    axis = tree->axisID;
    for (const NodeTAG& node : tree->nodes)
        if (node.bits2.Has(NodeBit2::LevelCollapsed)) closed.insert(NameOf(*tree, node));
}

ClosedGroups::Name ClosedGroups::NameOf(const NodeTreeTag& tree, const NodeTAG& node) {
    const bool isTop = node.parent == NODELINKPTR_NULL;
    return {node.nodeType, node.value.recNum, node.secondRecNum, TextOf(node),
            isTop ? "" : TextOf(tree.nodes[node.parent])};
}

bool ClosedGroups::CloseIn(NodeTreeTag* tree) const {
    if (!tree || closed.empty() || tree->axisID != axis) return false;
    bool found = false;
    for (NodeCount n = 0; n < tree->nodes.size(); ++n) {
        const NodeTAG& node = tree->nodes[n];
        const bool isClosed = node.bits.Has(NodeBit::Collapsed) && node.bits2.Has(NodeBit2::LevelCollapsed);
        if (isClosed || node.firstChild == NODELINKPTR_NULL || !closed.contains(NameOf(*tree, node)))
            continue;
        SetGroupClosed(tree->nodes, n, true);
        found = true;
    }
    return found;
}
