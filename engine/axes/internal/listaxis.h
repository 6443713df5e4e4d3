// Axes over one list: a root, the elements in list order, a row for lines without an element, and the index
// from record to node. Which list and which titles is told by a table row; the operations are the same for
// all.
#pragma once
#include "engine/axes/internal/axishelp.h"
#include "host/journal/transaction.h"

struct ListAxis {
    AxisType axisID;
    EdListTypeType list;
    AxisNodeTag root, entry, other, none;
    int noneTitle;  // its total has the next number
    AxisBudgetType budgetType = kNoBudget;
    EdlistShowNameTag show = EdlistShowNameTag::Name;
    NodeFlipType flip = NodeFlipType::ByFormat;
};
void BuildListAxis(NodeTreeTag* tree, const AxisDefTag* request, const ListAxis& what);
// The row for lines without an element, unless the report wants none.
void AddNoneNode(NodeTreeTag* tree, const AxisDefTag* request, const TotalNode& row);

// The node of the element that the line names
template <TargType::Ref Element>
NodeCount FindTxInListAxis(NodeTreeTag* tree, NodeCount, const TargType* line, NodeCount, const MasterType*,
                           bool*) {
    return NodeOfRecord(tree, line->GetRec(Element));
}

// The node of two elements together
template <TargType::Ref Major, TargType::Ref Minor>
NodeCount FindTxInPairAxis(NodeTreeTag* tree, NodeCount, const TargType* line, NodeCount, const MasterType*,
                           bool*) {
    return NodeOfPair(tree, line->GetRec(Major), line->GetRec(Minor));
}

// Elements select themselves, "Other" rows the element alone, the last row the lines without one.
void SelectListNode(EdListCritTag& criterion, const NodeTAG& node);
template <EdListCritTag TCritEditTag::*Criterion>
bool SetKZListAxis(TCritEditTag* criteria, NodeTreeTag* tree, NodeCount node) {
    SelectListNode(criteria->*Criterion, tree->nodes[node]);
    return true;
}

template <LineField Field>
void NeedField(NodeTreeTag*, TCritType* criteria) {
    NeedFields(criteria, {Field}, {Field});
}
