// What changes about an axis after it was built: collapsed, hidden and split rows.
#include "engine/axes/rowchanges.h"

#include "engine/axes/nodebuilders.h"
#include "engine/report/questions.h"
#include "engine/transactions/rpttx.h"
#include "host/shell/users.h"
#include "host/windows/dialogs.h"

namespace {

void SetCollapsed(const NodeTreeTag* tree, NodeTAG& node, bool collapse) {
    node.bits.Set(NodeBit::Collapsed, collapse);
    if (tree->hReport->snapshotKind == kLiveReport) node.bits2.Set(NodeBit2::LevelCollapsed, collapse);
}

bool HasSubs(const NodeTAG& node) { return node.subCount != 0 || node.firstChild != NODELINKPTR_NULL; }

bool IsStatement(const NodeTreeTag* tree) {
    constexpr AxisType kStatements[] = {axis::kBalanceSheet, axis::kSummaryBalanceSheet, axis::kIncomeExpense,
                                        axis::kCashFlow};
    return std::ranges::count(kStatements, tree->axisID) != 0;
}

// Entries of lists collapse into their parents. The titled groups do, too, except in a statement, which would
// be left with its last line.
bool CanCollapse(const NodeTreeTag* tree, const NodeTAG& node) {
    if (node.dataType == kEntryNode && node.subCount != 0) return true;
    if (IsStatement(tree) || !IsInventoryRowCollapseEnabled()) return false;
    const bool isGroup = node.dataType == kTotalNode && node.title.kind != kNoLabel;
    return (node.dataType == kEntryNode || isGroup) && node.totalTitle.kind != kNoLabel && HasSubs(node);
}

// The first column of a branch that shows, children before their parents
NodeCount FirstShown(const NodeTreeTag* tree, NodeCount node) {
    const NodeTAG& n = tree->nodes[node];
    for (NodeCount child = n.firstChild; child != NODELINKPTR_NULL; child = tree->nodes[child].next)
        if (const NodeCount shown = FirstShown(tree, child); shown != NODELINKPTR_NULL) return shown;
    const bool shows = !n.bits.Has(NodeBit::HiddenZero) && !n.bits2.Has(NodeBit2::OtherNode);
    return shows ? node : NODELINKPTR_NULL;
}

// Transaction kinds keep opening and closing balances in these cells of a row; of stock each is a quantity
// and a value. Its totals count rows without a line as well: a filter may hide what came in since.
bool HasBalances(const NodeTreeTag* tree, const NodeTAG& node) {
    constexpr NodeCount kBalanceCells[] = {1, 6}, kInventoryBalanceCells[] = {11, 12, 1, 5};
    if (!tree->hReport->hData) return false;
    const auto cells =
        IsOfStock(tree->hReport) ? std::span<const NodeCount>(kInventoryBalanceCells) : kBalanceCells;
    for (const NodeCount cell : cells) {
        const BalType amount = GetBalFromArray(tree->hReport, *tree->hReport->hData, node.index, cell, 0);
        if (!(amount.GetMbits() & kBalNoValue) && !amount.IsZero()) return true;
    }
    return false;
}

bool IsEmpty(const NodeTreeTag* tree, const NodeTAG& node) {
    if (node.txCount != 0) return false;
    if (tree->specialNode != NODELINKPTR_NULL && node.parent == tree->specialNode) return false;
    if (node.summaryCount == 0) return true;
    return tree->reportKind != RT_SUMMARY && !HasBalances(tree, node);
}

bool MayBeHidden(const NodeTAG& node) {
    if (node.shape == NodeShape::InfoLine) return false;
    return node.dataType == kEntryNode || (node.dataType == kTotalNode && node.level != 0);
}

bool IsUnseenName(const NodeTAG& node) {
    const bool isName = node.nodeType == kNameNode || node.nodeType == kNameOtherNode;
    return isName && !MayBeOffered(CName(node.value.recNum));
}

// Of the nodes in question those without transactions are hidden, and the others shown.
bool HideEmpty(NodeTreeTag* tree, const auto& isInQuestion) {
    bool changed = false;
    for (NodeTAG& node : tree->nodes) {
        if (!MayBeHidden(node) || !isInQuestion(node)) continue;
        const bool hide = IsEmpty(tree, node);
        changed |= hide != node.bits.Has(NodeBit::HiddenZero);
        node.bits.Set(NodeBit::HiddenZero, hide);
    }
    return changed;
}

}  // namespace

bool HasRowsToCollapse(const NodeTreeTag* tree) {
    return std::ranges::any_of(tree->nodes, [&](const NodeTAG& node) { return CanCollapse(tree, node); });
}

void AxisExpandCollapse(NodeTreeTag* tree, bool collapse, bool warnIfNone) {
    constexpr int kNoneToCollapse = 2;
    // What the user has folded himself stays so.
    if (collapse && warnIfNone && !HasRowsToCollapse(tree))
        return WZInfoMsgO(MsgText(HINSTANCE::Engine, texts::kWarnings, kNoneToCollapse));
    for (NodeTAG& node : tree->nodes) {
        if (node.bits2.Has(NodeBit2::LevelCollapsed)) SetCollapsed(tree, node, false);
        if (CanCollapse(tree, node)) SetCollapsed(tree, node, collapse);
    }
}

void AxisExpandCollapseForColumn(NodeTreeTag* tree, bool collapse, bool) {
    if (!tree || !IsHorizontalCollapseAllowed(tree->hReport)) return;
    for (NodeTAG& node : tree->nodes) {
        if (node.dataType != kEntryNode || node.subCount == 0 || node.parent != 0) continue;
        const NodeCount shown = FirstShown(tree, node.index);
        if (shown != NODELINKPTR_NULL && shown != node.index) SetCollapsed(tree, node, collapse);
    }
}

bool HideZeroNodes(NodeTreeTag* tree) {
    return HideEmpty(tree, [](const NodeTAG&) { return true; });
}

// Whoever owes or is owed has a name, unless the report's user asks for other accounts.
bool HideUnseenNames(NodeTreeTag* tree) {
    const bool holdsBalances = tree->hReport->bits.Has(RptBit::BalanceReport);
    return HideEmpty(tree, [=](const NodeTAG& node) {
        return IsUnseenName(node) || (holdsBalances && node.nodeType == kNoNameNode);
    });
}
