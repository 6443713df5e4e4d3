/*
 * Folds groups of columns and finds where their marks belong, working on the tree of column nodes,
 * in which the children of node 0 are the groups. SetupCollapseMarks records the marks in the
 * view's collapseLinks, and HasCollapseMark looks them up there. SetHorizontalCollapseFlags goes
 * from a point to a column, on to its group, and flips the group's flags. It leaves collapseLinks
 * as they are, and SetupCollapseMarks skips a filled map, so the map must be emptied before the
 * marks can follow a flip.
 */
#include "engine/view/internal/columncollapse.h"

#include "engine/report/questions.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewgeometry.h"

namespace {

constexpr NodeCount kRoot = 0;
constexpr unsigned kSingleGroupUsed = 3;  // of the usage log

bool IsCollapsed(const NodeTAG& node) {
    return node.bits.Has(NodeBit::Collapsed) && node.bits2.Has(NodeBit2::LevelCollapsed);
}

// The first shown node from `start` to the sibling before `stop`, children before their parent.
NodeCount FirstShownInBranch(std::span<const NodeTAG> nodes, NodeCount start, NodeCount stop) {
    // A node without children passes NODELINKPTR_NULL down as the start, which ends the recursion
    // at once.
    for (NodeCount n = start; n != NODELINKPTR_NULL && n != stop; n = nodes[n].next) {
        const NodeCount below = FirstShownInBranch(nodes, nodes[n].firstChild, stop);
        if (below != NODELINKPTR_NULL) return below;
        if (!nodes[n].bits.Has(NodeBit::HiddenZero) && !nodes[n].bits2.Has(NodeBit2::OtherNode)) return n;
    }
    return NODELINKPTR_NULL;
}

// The group that a column belongs to, as far as it can be folded.
NodeCount FoldableGroup(std::span<const NodeTAG> nodes, NodeCount column) {
    NodeCount group = column;
    // A collapsed column stands for its group and is taken as it is; another one climbs to its
    // ancestor just below the root.
    if (!IsCollapsed(nodes[column])) {
        if (nodes[column].parent == kRoot || column == kRoot) return NODELINKPTR_NULL;
        while (nodes[group].parent != kRoot && nodes[group].parent != NODELINKPTR_NULL)
            group = nodes[group].parent;
    }
    if (nodes[group].parent != kRoot || nodes[group].subCount == 0) return NODELINKPTR_NULL;
    const NodeCount shown = FirstShownInBranch(nodes, group, nodes[group].next);
    // Children are tried first, so getting the group itself back means that none of them is shown
    // and there is nothing to fold.
    return shown == NODELINKPTR_NULL || shown == group ? NODELINKPTR_NULL : group;
}

}  // namespace

void SetupCollapseMarks(ReportTag* view) {
    if (!view->collapseLinks.empty()) return;
    const std::span<NodeTAG> nodes = ColumnNodes(view);
    for (NodeCount n = 1; n < nodes.size(); ++n) {
        if (nodes[n].parent != kRoot) continue;
        if (IsCollapsed(nodes[n])) {
            // The mark sits on the column that is visible in each state. For group 4 with children
            // 5, hidden, and 6, it is on 4 while collapsed and on 6 while open.
            const NodeCount shown = FirstShownInBranch(nodes, n, nodes[n].next);
            if (shown != NODELINKPTR_NULL && shown != n) view->collapseLinks.emplace(n, true);
        } else if (nodes[n].firstChild != NODELINKPTR_NULL) {
            const NodeCount shown = FirstShownInBranch(nodes, nodes[n].firstChild, nodes[n].next);
            if (shown != NODELINKPTR_NULL) view->collapseLinks.emplace(shown, false);
        }
    }
}

bool HasCollapseMark(const ReportTag* view, const ColEntry& column) {
    const ReportDefTag* report = ReportOf(view);
    return !IsCommentedReport(report) && IsHorizontalCollapseAllowed(report) &&
           view->collapseLinks.contains(column.node);
}

bool SetHorizontalCollapseFlags(ReportTag* view, Point at) {
    const std::span<NodeTAG> nodes = ColumnNodes(view);
    const int column = RepViewColumnTitleAt(view, at, true);
    if (column < 0 || view->cols[column].node >= nodes.size()) return false;
    const NodeCount group = FoldableGroup(nodes, view->cols[column].node);
    if (group == NODELINKPTR_NULL) return false;
    const bool collapse = !IsCollapsed(nodes[group]);
    // Both bits change together, because IsCollapsed takes a group with only one of them for open.
    nodes[group].bits.Set(NodeBit::Collapsed, collapse);
    nodes[group].bits2.Set(NodeBit2::LevelCollapsed, collapse);
    LogHorizontalCollapseUsage(ReportOf(view), kSingleGroupUsed, collapse);
    return true;
}
