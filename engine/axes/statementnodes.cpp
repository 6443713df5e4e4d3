// The skeletons of the balance sheet and of the profit and loss.
#include "engine/axes/axisfuncs.h"
#include "engine/axes/dateutils.h"
#include "engine/axes/nodebuilders.h"
#include "host/journal/readscope.h"
#include "host/shell/reporttypes.h"

namespace {

struct BalanceSheetGroup {
    unsigned level;  // it lies below the last group of the level above
    AxisNodeTag kind;
    int title;  // its total has the next number
    NodeFlipType flip;
    bool hasAccounts;
};
constexpr auto kDebit = NodeFlipType::Never, kCredit = NodeFlipType::Always;
constexpr BalanceSheetGroup kBalanceSheet[] = {
    {0, kAssetsNode, 5, kDebit, false},
    {1, kCurrentAssetsNode, 7, kDebit, false},
    {2, kBankNode, 9, kDebit, true},
    {2, kReceivablesNode, 11, kDebit, true},
    {2, kOtherCurrentAssetsNode, 13, kDebit, true},
    {1, kFixedAssetsNode, 15, kDebit, true},
    {1, kOtherAssetsNode, 17, kDebit, true},
    {0, kLiabilitiesAndEquityNode, 19, kCredit, false},
    {1, kLiabilitiesNode, 21, kCredit, false},
    {2, kCurrentLiabilitiesNode, 23, kCredit, false},
    {3, kPayablesNode, 25, kCredit, true},
    {3, kCreditCardsNode, 27, kCredit, true},
    {3, kOtherCurrentLiabilitiesNode, 29, kCredit, true},
    {2, kLongTermLiabilitiesNode, 31, kCredit, true},
    {1, kEquityNode, 33, kCredit, true},
};
constexpr int kNetIncomeTitle = 35, kTotalNetIncomeTitle = 36, kUnbalancedClassesTitle = 195;

// Equity shows the year's result behind retained earnings.
bool FinishEquity(NodeTreeTag* tree, NodeCount equity, bool totalIsLast) {
    if (RetainedEarnings().IsNotValid()) NoteReadFailure("it has no account for retained earnings");
    if (!MarkRetainedEarnings(tree, totalIsLast)) return false;
    const bool summary = tree->reportKind == RT_SUMMARY;
    const NodeCount netIncome = AllocTotalNode(tree, {.parent = equity,
                                                      .level = 2,
                                                      .kind = kNetIncomeNode,
                                                      .title = kNetIncomeTitle,
                                                      .totalTitle = summary ? 0 : kTotalNetIncomeTitle});
    auto& bits = tree->nodes[netIncome].bits;
    bits.Set(NodeBit::ListedAccount);
    bits.Set(NodeBit::NoTransactionLines);
    bits.Set(NodeBit::TotalIsLast, totalIsLast);
    return true;
}

void AddUnbalancedClasses(NodeTreeTag* tree) {
    const NodeCount node = AllocTotalNode(tree, {.kind = kUnbalancedClassesNode,
                                                 .title = kUnbalancedClassesTitle,
                                                 .totalTitle = kUnbalancedClassesTitle,
                                                 .flip = kDebit});
    tree->nodes[node].bits.Set(NodeBit::HiddenZero);
}

}  // namespace

bool BuildBSAxisNodes(NodeTreeTag* tree, const AxisDefTag* request, bool groupsOnly) {
    tree->otherCumulative = kBalances;
    tree->dateNeeds = kFromFirstDay;
    tree->budgetType = kBudgetByAccount;
    tree->listType = EdListTypeType::Accnts;
    const bool totalIsLast = AxisIsDateFunc(request->otherAxisID);

    NodeCount above[4] = {NODELINKPTR_NULL};  // by level: what lies below it
    for (const BalanceSheetGroup& group : kBalanceSheet) {
        const bool isRow = groupsOnly && group.hasAccounts;
        const NodeCount node = AllocTotalNode(tree, {.parent = above[group.level],
                                                     .level = group.level,
                                                     .kind = group.kind,
                                                     .title = group.title,
                                                     .totalTitle = isRow ? 0 : group.title + 1,
                                                     .flip = group.flip});
        if (group.level < 3) above[group.level + 1] = node;
        if (groupsOnly || !group.hasAccounts) continue;
        const AxisNodeTag accounts = group.kind == kEquityNode ? kEquityAccountsNode : group.kind;
        AddAccntNodes(tree, node, group.level + 1, accounts, true, totalIsLast);
    }
    const NodeCount equity = FindNodeInAxis(tree, kEquityNode);
    // Its row holds what retained earnings do; lists of transactions have the accounts' own lines there.
    if (groupsOnly && tree->reportKind == RT_SUMMARY) tree->specialNode = equity;
    if (!groupsOnly) {
        if (!FinishEquity(tree, equity, totalIsLast)) return false;
        if (tree->hReport->stdReportType == rpt::kBalanceSheetByClass) AddUnbalancedClasses(tree);
    }
    BuildAccntIndex(tree);
    return true;
}

bool BuildPLAxisNodes(NodeTreeTag* tree, PLSections sections) {
    const auto add = [&](NodeCount parent, unsigned level, AxisNodeTag kind, int title, int total,
                         NodeFlipType flip, NodeDataType type = kTotalNode) {
        return AllocTotalNode(tree, {.parent = parent,
                                     .level = level,
                                     .kind = kind,
                                     .dataType = type,
                                     .title = title,
                                     .totalTitle = total,
                                     .flip = flip});
    };
    const auto addWithAccounts = [&](NodeCount parent, unsigned level, AxisNodeTag kind, int title,
                                     NodeFlipType flip, NodeDataType type = kTotalNode) {
        const NodeCount node = add(parent, level, kind, title, title + 1, flip, type);
        if (sections.withAccounts) AddAccntNodes(tree, node, level + 1, kind, false, false);
    };

    // Without other income and expenses the ordinary ones need no heading; their two groups always show.
    const NodeDataType groupType = sections.hasOther ? kTotalNode : kFixedNode;
    const unsigned inner = 1 + sections.hasOther, groups = inner + sections.hasCOGS;
    const NodeCount root = add(NODELINKPTR_NULL, 0, kProfitAndLossNode, 0, 35, kCredit);
    const NodeCount ordinary =
        sections.hasOther ? add(root, 1, kOrdinaryIncomeExpenseNode, 37, 38, kCredit) : root;
    const NodeCount gross =
        sections.hasCOGS ? add(ordinary, inner, kGrossProfitNode, 0, 39, kCredit) : ordinary;
    addWithAccounts(gross, groups, kIncomeNode, 40, kCredit, groupType);
    if (sections.hasCOGS) addWithAccounts(gross, groups, kCostOfGoodsNode, 44, kDebit);
    addWithAccounts(ordinary, groups, kExpenseNode, 46, kDebit, groupType);
    if (sections.hasOther) {
        const NodeCount other = add(root, 1, kOtherIncomeExpenseNode, 50, 51, kCredit);
        addWithAccounts(other, 2, kOtherIncomeNode, 52, kCredit);
        addWithAccounts(other, 2, kOtherExpenseNode, 54, kDebit);
    }
    if (sections.withAccounts) BuildAccntIndex(tree);
    return true;
}
