// The rows of check and deposit detail.
#include "engine/axes/nodebuilders.h"
#include "engine/transactions/cellarray.h"
#include "engine/transactions/detailaxes.h"
#include "engine/transactions/gathering.h"
#include "engine/transactions/internal/cellsteps.h"
#include "engine/transactions/internal/detailnodes.h"
#include "engine/transactions/nodecounts.h"
#include "host/foundation/progress.h"
#include "host/journal/transwindow.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"

namespace {

// Payments are explained by what they settled, deposits by the money they took over. An order says nothing
// about the money: what came of it stands in the transaction's own lines.
bool Explains(const LinkedLine& link) {
    using enum LinkTypeType;
    if (link.type == Deposited) return link.viewType != TViewType::Deposit;
    return link.type == Payment || link.type == BillPayment || link.type == Credit;
}

// Money out shows what it paid, money in where it came from.
bool IsShown(const LinkedLine& link, const BalType& transactionAmount) {
    if (link.isHidden || !Explains(link)) return false;
    if (link.always) return true;
    if (transactionAmount.IsZero()) return false;
    return transactionAmount.IsNegative() == link.reverse;
}

// A document's lines stand opposite to what was settled of it. Journal entries and money that waited for its
// deposit are settled themselves.
bool IsSettledItself(const LinkedLine& link, const LineFacts& line) {
    if (link.type == LinkTypeType::Deposited) return true;
    const AccntTypeType account = CAccnt(line.account).GetType();
    return account == AccntTypeType::Receivable || account == AccntTypeType::Payable;
}

class DetailRows {
public:
    DetailRows(NodeTreeTag* axis, TxListTag& list) : axis_(axis), list_(list) {}
    bool AddAll();

private:
    NodeCount AddTransaction(std::uint32_t row);
    void AddOwnLines(NodeCount group, std::uint32_t row);
    void AddLinkedLines(NodeCount group, std::uint32_t row);
    BalType PartOf(const LinkedLine& link) const;
    BalType Unexplained(std::uint32_t line, const LineFacts& facts, const BalType& transactionAmount) const;
    RDNodeCache& AddLine(NodeCount group, std::uint32_t row, std::uint32_t line, const BalType& whole,
                         const BalType& part);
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

// What of the linked line explains the transaction, with the transaction's sign.
BalType DetailRows::PartOf(const LinkedLine& link) const {
    const LineFacts* line = info_.GetLineInfo(link.line);
    if (!line) return BalType();
    if (!IsSettledItself(link, *line)) return link.amount;
    return BalSetSign(link.amount, line->amount.IsNegative() ? -1 : 1);
}

// A line stands opposite to the transaction's amount; what it settled is shown in its place.
BalType DetailRows::Unexplained(std::uint32_t line, const LineFacts& facts,
                                const BalType& transactionAmount) const {
    BalType rest = BalNegate(facts.amount);
    if (!info_.IsLinked(line)) return rest;
    for (const LinkedLine& link : info_.GetLinks(facts.transaction)) {
        if (link.ownLine == line && IsShown(link, transactionAmount)) BalSubtractPtr(rest, PartOf(link));
    }
    return rest;
}

// Deposits show what came in, checks the whole line beside what was paid of it.
RDNodeCache& DetailRows::AddLine(NodeCount group, std::uint32_t row, std::uint32_t line, const BalType& whole,
                                 const BalType& part) {
    const bool onlyParts = axis_->hReport->stdReportType == rpt::kDepositDetail;
    RDNodeCache& cache = MakeCache(axis_->nodes[AddLineNode(axis_, group, line, row)]);
    cache.amount = onlyParts ? part : BalNegate(whole);
    cache.paidAmount = part;
    return cache;
}

void DetailRows::AddOwnLines(NodeCount group, std::uint32_t row) {
    const ItemInTxListTag& transaction = list_.GetItem(row);
    std::uint32_t line = info_.GetFirstDetailLine(transaction.TransactionId);
    for (const LineFacts* facts = info_.GetLineInfo(line); line != 0 && facts;
         line = facts->next, facts = info_.GetLineInfo(line)) {
        if (!HasNonZeroValue(facts->amount) || !IsReportableItem(CItem(facts->item))) continue;
        const BalType rest = Unexplained(line, *facts, transaction.Amount);
        if (HasNonZeroValue(rest)) AddLine(group, row, line, rest, rest).viewType = facts->viewType;
    }
}

void DetailRows::AddLinkedLines(NodeCount group, std::uint32_t row) {
    const ItemInTxListTag& transaction = list_.GetItem(row);
    std::uint32_t before = 0;
    for (const LinkedLine& link : info_.GetLinks(transaction.TransactionId)) {
        if (!IsShown(link, transaction.Amount)) continue;
        const LineFacts* line = info_.GetLineInfo(link.line);
        if (!line) continue;
        const BalType whole = IsSettledItself(link, *line) ? line->amount : BalNegate(line->amount);
        RDNodeCache& cache = AddLine(group, row, link.line, whole, PartOf(link));
        cache.viewType = link.viewType;
        cache.isFirst = link.transaction != std::exchange(before, link.transaction);
    }
}

bool DetailRows::AddAll() {
    const Working working(HINSTANCE::Engine, list_.Count(), texts::kProgress, kLooking);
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
    const NodeCount root = AllocTotalNode(axis, {.kind = kTransactionsRootNode,
                                                 .totalTitle = withTotalTitle ? int(kBlankTitle) : 0,
                                                 .flip = NodeFlipType::Never});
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
