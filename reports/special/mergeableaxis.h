// One company's rows or columns, kept after its report is gone, and merged into the axis of a combined
// report.
//
// Companies share no record numbers, so nodes are the same when kind and title are. Merging walks every path
// from the top to a leaf, finds or makes each of its nodes in the combined axis, and remembers the node that
// gets the leaf's amounts.
#pragma once
#include "engine/axes/rptaxis.h"

class MergeableAxis {
public:
    using LeafMap = std::map<NodeCount, NodeCount>;  // from a leaf of the copy to a node of the combined axis

    // Copies the axis; its company must be the open one. A node of the copy keeps in `orderIndex` where its
    // cells are in the company's report. Accounts and names are ordered by their type.
    explicit MergeableAxis(const NodeTreeTag& source);

    void MergeNode(NodeTreeTag* combined);
    // After all companies are merged: the amounts of a row that another company has subdivided go to its
    // "Other" row, and calculated nodes learn where their operands are.
    void FixUpCalcNodes(NodeTreeTag* combined);
    // Appends the whole copy below `root`, merged with nothing, each title followed by the company's name.
    void AppendTo(NodeTreeTag* combined, NodeCount root, const TString& company);

    const LeafMap& Leaves() const { return leaves_; }
    const NodeTAG& Node(NodeCount index) const { return copy_.nodes[index]; }
    bool IsCalcNode(NodeCount index) const { return Node(index).op != NodeOperator::None; }
    bool HasNodeKind(AxisNodeTag kind) const { return FindNodeInAxis(&copy_, kind) != NODELINKPTR_NULL; }

private:
    using Hierarchy = std::vector<const NodeTAG*>;  // from a top-level node down

    void CopySubtree(NodeCount parent, const NodeTreeTag& source, NodeCount first);
    void WalkAxis(NodeTreeTag* combined, Hierarchy& hierarchy, NodeCount first);
    static NodeCount MergeBranch(NodeTreeTag* combined, const Hierarchy& hierarchy);

    NodeTreeTag copy_;  // parents stand before their children
    LeafMap leaves_;
};

// Gives every node with children the sum of their lines.
void RecountLines(NodeTreeTag* combined);
// "Other" rows go behind those that a later company has added beside them.
void PutOthersLast(NodeTreeTag* combined);
