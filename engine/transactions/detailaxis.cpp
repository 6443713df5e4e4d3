// The rows of check and deposit detail.
#include "engine/axes/drilldown.h"
#include "engine/axes/nodebuilders.h"
#include "engine/report/regeneration.h"
#include "engine/transactions/cellarray.h"
#include "engine/transactions/detailaxes.h"
#include "engine/transactions/gathering.h"
#include "engine/transactions/internal/cellsteps.h"
#include "engine/transactions/internal/detailnodes.h"
#include "engine/transactions/nodecounts.h"
#include "host/foundation/progress.h"
#include "host/journal/transwindow.h"
#include "host/windows/dialogs.h"

namespace {

// Only the amount of a document says how much of it a link stands for; the others hand it on whole.
bool PassesWholeLine(LinkTypeType type) {
    return type == LinkTypeType::Deposited || type == LinkTypeType::Received ||
           type == LinkTypeType::OrderedFor || type == LinkTypeType(26) || type == LinkTypeType(27);
}

// Money out shows what it paid, money in where it came from.
bool IsShown(const LinkedLine& link, const BalType& transactionAmount) {
    if (link.always) return true;
    if (transactionAmount.IsZero()) return false;
    return transactionAmount.IsNegative() == link.reverse;
}

class DetailRows {
public:
    DetailRows(NodeTreeTag* axis, TxListTag& list) : axis_(axis), list_(list) {}
    bool AddAll();

private:
    NodeCount AddTransaction(std::uint32_t row);
    void AddOwnLines(NodeCount group, std::uint32_t row);
    void AddLinkedLines(NodeCount group, std::uint32_t row);
    bool FetchFrom(std::uint32_t row);

    NodeTreeTag* axis_;
    TxListTag& list_;
    RDLinkInfo info_;
};

bool DetailRows::FetchFrom(std::uint32_t row) {
    std::vector<std::uint32_t> transactions;
    const auto end = std::min<std::size_t>(row + RDLinkInfo::kBatch, list_.Count());
    for (; row < end; ++row) transactions.push_back(list_.GetItem(row).TransactionId);
    return info_.FetchBatch(transactions);
}

// The answer: the group beside the transaction.
NodeCount DetailRows::AddTransaction(std::uint32_t row) {
    const NodeCount transaction =
        AllocTotalNode(axis_, {.parent = 0, .kind = kTransactionNode, .title = int(kBlankTitle)});
    axis_->nodes[transaction].firstRow = row;
    axis_->nodes[transaction].value.targetID = list_.GetItem(row).TransactionId;
    axis_->nodes[transaction].bits.Set(NodeBit::NoLine);
    IncTxRefCount(axis_, transaction, NODELINKPTR_NULL, nullptr);
    const NodeCount group = AllocTotalNode(axis_, {.parent = 0,
                                                   .after = transaction,
                                                   .kind = kTransactionNode,
                                                   .title = int(kBlankTitle),
                                                   .totalTitle = int(kTotalTitle)});
    axis_->nodes[group].bits.Set(NodeBit::NoCursor);
    return group;
}

// Lines that no other transaction explains.
void DetailRows::AddOwnLines(NodeCount group, std::uint32_t row) {
    std::uint32_t line = info_.GetFirstDetailLine(list_.GetItem(row).TransactionId);
    for (const LineFacts* facts = info_.GetLineInfo(line); line != 0 && facts;
         line = facts->next, facts = info_.GetLineInfo(line)) {
        const bool nothing = !HasNonZeroValue(facts->amount);
        if (nothing || info_.IsLinked(line) || !IsReportableItem(CItem(facts->item))) continue;
        RDNodeCache& cache = MakeCache(axis_->nodes[AddLineNode(axis_, group, line, row)]);
        cache.amount = facts->amount;
        cache.viewType = facts->viewType;
        // A payment shows its invoices turned round, and so what it allowed as their discount.
        cache.negated = facts->viewType == TViewType::Payment && facts->amount.IsPositive();
    }
}

void DetailRows::AddLinkedLines(NodeCount group, std::uint32_t row) {
    const BalType amount = list_.GetItem(row).Amount;
    std::uint32_t before = 0;
    for (const LinkedLine& link : info_.GetLinks(list_.GetItem(row).TransactionId)) {
        if (!IsShown(link, amount)) continue;
        RDNodeCache& cache = MakeCache(axis_->nodes[AddLineNode(axis_, group, link.line, row)]);
        const LineFacts* line = info_.GetLineInfo(link.line);
        cache.amount = line ? line->amount : BalType();
        if (!PassesWholeLine(link.type)) cache.paidAmount = link.amount;
        cache.viewType = link.viewType;
        cache.isFirst = link.transaction != std::exchange(before, link.transaction);
        cache.negated = amount.IsPositive();
    }
}

bool DetailRows::AddAll() {
    const Working working(HINSTANCE::Engine, list_.Count(), kProgressBlock, kLooking);
    for (std::uint32_t row = 0; row < list_.Count(); ++row) {
        if (row % RDLinkInfo::kBatch == 0 && !FetchFrom(row)) return false;
        const NodeCount group = AddTransaction(row);
        AddOwnLines(group, row);
        AddLinkedLines(group, row);
        Percent(1, false);
    }
    return true;
}

}  // namespace

bool OpensEmpty(const ReportDefTag* report) {
    return report->bits.Has(RptBit::CustomizeOnOpen) || report->critEdit.rootOnly != 0;
}

bool IsReportableItem(const CItem& item) {
    if (!item.IsValid()) return true;
    const ItemTypeType type = item.GetType();
    return type != ItemTypeType::Subtotal && type != ItemTypeType::SalesTaxGroup &&
           type != ItemTypeType::GroupEnd;
}

NodeCount AddDetailRoot(NodeTreeTag* axis, bool withTotalTitle) {
    const NodeCount root = AllocTotalNode(
        axis, {.kind = kTransactionsRootNode, .totalTitle = withTotalTitle ? int(kBlankTitle) : 0});
    for (const NodeBit bit : {NodeBit::NoCursor, NodeBit::NoOpeningBalance, NodeBit::NoTotals}) {
        axis->nodes[root].bits.Set(bit);
    }
    return root;
}

NodeCount AddLineNode(NodeTreeTag* axis, NodeCount group, std::uint32_t line, std::uint32_t row) {
    const NodeCount node = AllocTotalNode(axis, {.parent = group, .subLevel = 1, .kind = kTransactionNode});
    axis->nodes[node].value.targetID = line;
    axis->nodes[node].firstRow = row;
    axis->nodes[node].bits2.Set(NodeBit2::LineNode);
    IncTxRefCount(axis, node, NODELINKPTR_NULL, nullptr);
    return node;
}

bool CreateDetailAxis(NodeTreeTag* axis, const AxisDefTag*) {
    ReportDefTag* report = axis->hReport;
    AddDetailRoot(axis);
    if (OpensEmpty(report)) return true;
    if (!CreateTransRptTxList(report)) return false;
    return DetailRows(axis, *report->txLists[ReportDefTag::kMainList]).AddAll();
}
