// The rows behind graphs: the statements with fewer groups.
#include "engine/axes/axisfuncs.h"
#include "engine/axes/internal/axishelp.h"
#include "host/journal/readscope.h"

namespace {

NodeCount AddGroup(NodeTreeTag* tree, NodeCount parent, unsigned level, AxisNodeTag kind, int title,
                   NodeFlipType flip) {
    return AllocTotalNode(tree, {.parent = parent,
                                 .level = level,
                                 .kind = kind,
                                 .title = title,
                                 .totalTitle = title + 1,
                                 .flip = flip});
}

// The node directly below a group that holds another node
NodeCount BranchWith(const NodeTreeTag* tree, NodeCount group, NodeCount node) {
    while (tree->nodes[node].parent != group) node = tree->nodes[node].parent;
    return node;
}

}  // namespace

bool CreateBalSheetGraphAxis(NodeTreeTag* tree, const AxisDefTag*) {
    constexpr auto kTop = NODELINKPTR_NULL;
    SetAccountHeader(tree);
    tree->otherCumulative = kBalances;
    tree->dateNeeds = kFromFirstDay;
    const NodeCount assets = AddGroup(tree, kTop, 0, kAssetsNode, 530, NodeFlipType::Never);
    AddAccntNodes(tree, assets, 1, kAssetsNode, true, true);
    const NodeCount liabilities = AddGroup(tree, kTop, 0, kLiabilitiesNode, 21, NodeFlipType::Always);
    AddAccntNodes(tree, liabilities, 1, kLiabilitiesNode, true, true);
    const NodeCount netWorth = AddGroup(tree, kTop, 0, kEquityNode, 532, NodeFlipType::Always);
    AddAccntNodes(tree, netWorth, 1, kEquityAccountsNode, true, true);
    if (RetainedEarnings().IsNotValid()) NoteReadFailure("it has no account for retained earnings");
    if (!MarkRetainedEarnings(tree, true)) return false;

    const NodeCount netIncome = AllocTotalNode(tree, {.parent = netWorth,
                                                      .after = BranchWith(tree, netWorth, tree->specialNode),
                                                      .level = 1,
                                                      .kind = kNetIncomeNode,
                                                      .title = 35});
    tree->nodes[netIncome].bits.Set(NodeBit::ListedAccount);
    tree->nodes[netIncome].bits.Set(NodeBit::TotalIsLast);
    BuildAccntIndex(tree);
    return true;
}

bool CreateBudgetGraphAxis(NodeTreeTag* tree, const AxisDefTag*) {
    SetAccountHeader(tree);
    const NodeCount root = AllocTotalNode(tree, {.kind = kAccountRootNode, .totalTitle = 1});
    AddAccntNodes(tree, root, 1, kProfitAndLossNode, false, false);
    BuildAccntIndex(tree);
    return true;
}

bool CreateIncExpGraphAxis(NodeTreeTag* tree, const AxisDefTag*) {
    SetAccountHeader(tree);
    const NodeCount root =
        AllocTotalNode(tree, {.kind = kProfitAndLossNode, .totalTitle = 35, .flip = NodeFlipType::Always});
    const NodeCount income = AddGroup(tree, root, 1, kIncomeNode, 40, NodeFlipType::Always);
    for (const AxisNodeTag group : {kIncomeNode, kOtherIncomeNode})
        AddAccntNodes(tree, income, 2, group, false, false);
    const NodeCount expense = AddGroup(tree, root, 1, kExpenseNode, 46, NodeFlipType::Never);
    for (const AxisNodeTag group : {kExpenseNode, kCostOfGoodsNode, kOtherExpenseNode})
        AddAccntNodes(tree, expense, 2, group, false, false);
    BuildAccntIndex(tree);
    return true;
}
