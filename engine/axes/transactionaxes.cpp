// Axes with a group of rows for each transaction: the journal, and what changed in reconciled transactions.
#include "engine/axes/internal/axishelp.h"
#include "engine/report/makingreport.h"
#include "engine/transactions/discrepancynodes.h"
#include "engine/transactions/rpttx.h"
#include "engine/transactions/txsortbag.h"
#include "host/business/reconciliation.h"
#include "host/criteria/txcrit.h"
#include "host/foundation/platform.h"
#include "host/foundation/progress.h"
#include "host/journal/txlist.h"
#include "host/shell/users.h"

namespace {

constexpr int kBlankTitle = 95, kRowsTotalTitle = 1;

NodeCount AddTransactionsRoot(NodeTreeTag* tree, int total) {
    const NodeCount root = AllocTotalNode(
        tree, {.kind = kTransactionsRootNode, .totalTitle = total, .flip = NodeFlipType::Never});
    tree->nodes[root].bits.Set(NodeBit::NoCursor);
    return root;
}

std::unique_ptr<CTxSortBag> SortBagOf(ReportDefTag* report, const TCritType& criteria) {
    if (criteria.SortKey1.kind != TxSortKind::Column) return nullptr;
    auto bag = MakeTxSortBag(TxSortBagKind::Journal);
    if (!bag) return nullptr;
    bag->SetReport(report);
    bag->AddSort(criteria.SortKey1, criteria.key1Descending);
    bag->AddSort(criteria.SortKey2, criteria.key2Descending);
    return bag;
}

using OwnedList = std::unique_ptr<TxListTag, ReportDefTag::CloseList>;

// In the order of their numbers one line of each transaction says where it stands.
std::int64_t KeepOneLineOfEach(TxListTag& list, TxListProcMsgTag message, TxListChange& change) {
    if (message != TxListProcMsgTag::Read || list.Count() == 0) return 1;
    return list.GetItem(list.Count() - 1).TransactionId != change.newLine->GetMaster();
}

OwnedList ReadJournal(ReportDefTag* report) {
    CTCritEditHelper::ManualSetCritEdit(report->critEdit);
    const auto criteria = EditToCrit(report->critEdit);
    criteria->From = report->dateCrit.from;
    criteria->To = report->dateCrit.to;
    SetSortBy(report, criteria.get());
    SetTCritForAllAxis(report, criteria.get());
    RestrictToPermittedTypes(*criteria);
    const bool byNumber = criteria->SortKey1.kind == TxSortKind::Journal;
    const MakingReport reading;
    return OwnedList(CreateTxList({.criteria = criteria.get(),
                                   .filterProc = byNumber ? KeepOneLineOfEach : nullptr,
                                   .sortBag = SortBagOf(report, *criteria)}));
}

bool IsWithin(const DateCritTag& dates, DateType32 date) {
    return date >= dates.from && (dates.to.IsZero() || date <= dates.to);
}

}  // namespace

bool CreateJournalAxis(NodeTreeTag* tree, const AxisDefTag*) {
    const NodeCount root = AddTransactionsRoot(tree, kRowsTotalTitle);
    const OwnedList list = ReadJournal(tree->hReport);
    if (!list) return false;
    Working progress(HINSTANCE::Engine, list->Count(), texts::kProgress, 1, kProgressBar | kProgressCancel);
    std::vector<unsigned> transactions;
    for (unsigned row = 0; row < list->Count(); ++row) {
        const unsigned transaction = list->GetItem(row).TransactionId;
        if (transactions.empty() || transactions.back() != transaction) transactions.push_back(transaction);
        if (!Percent(1, false)) return false;  // cancelled
    }
    Util::ReserveToFill(tree->nodes, tree->nodes.size() + transactions.size());
    for (const unsigned transaction : transactions) {
        const NodeCount node =
            AllocTotalNode(tree, {.parent = root, .kind = kTransactionNode, .totalTitle = kBlankTitle});
        tree->nodes[node].bits.Set(NodeBit::NoCursor);
        tree->nodes[node].value.targetID = transaction;
    }
    return true;
}

// Also for check and deposit detail and for transaction histories, which build their nodes themselves.
NodeCount FindTxInJournalAxis(NodeTreeTag* tree, NodeCount, const TargType* line, NodeCount,
                              const MasterType*, bool*) {
    auto& index = tree->transactionIndex;
    if (index.empty())
        for (NodeCount node = tree->nodes[0].firstChild; node != NODELINKPTR_NULL;
             node = tree->nodes[node].next)
            index.emplace(tree->nodes[node].value.targetID, node);
    const auto found = index.find(line->GetMaster());
    return found == index.end() ? NODELINKPTR_NULL : found->second;
}

void SetTCritJournalAxis(NodeTreeTag*, TCritType* criteria) {
    NeedFields(criteria, {kTransactionField, kAmountField}, {kTransactionField});
}

void SetTCritTransactionAxis(NodeTreeTag*, TCritType* criteria) {
    NeedFields(criteria, {kAmountField}, {kTransactionField});
}

// Reconciled transactions that were changed since, below the statement on which they were reconciled
bool CreateReconDiscAxis(NodeTreeTag* tree, const AxisDefTag*) {
    constexpr int kStatementTitle = 483, kTotalOf = 4, kYearFormat = 2;
    ReportDefTag* report = tree->hReport;
    const CAccnt account(EdListCritGetOne(report->critEdit.critAccount));
    std::vector<ReconciledStatement> statements;
    if (!ReconciliationDiscrepancyTrackerAPI::getAccountStatementIterator(account, statements)) return false;
    const NodeCount root = AddTransactionsRoot(tree, kBlankTitle);
    if (report->bits.Has(RptBit::CustomizeOnOpen) || report->critEdit.rootOnly) return true;
    if (!CreateTransRptTxList(report)) return false;

    for (const ReconciledStatement& statement : statements) {
        const TString date = DateToString(statement.date, kYearFormat);
        const NodeCount parent =
            AllocTotalNode(tree, {.parent = root,
                                  .kind = kTransactionNode,
                                  .title = NodeTitle(kStatementTitle) + date,
                                  .totalTitle = ParamString(NodeTitle(kTotalOf), {date})});
        tree->nodes[parent].bits.Set(NodeBit::NoCursor);
        for (const auto& discrepancy : statement.discrepancies) {
            if (!MaySeeTransactions(discrepancy->GetViewType())) continue;
            const NodeCount index = AllocTotalNode(tree, {.parent = parent, .kind = kTransactionNode});
            NodeTAG& node = tree->nodes[index];
            const auto data = std::make_shared<DiscrepancyNodeData>();
            data->discrepancy = discrepancy;
            node.value.pCustom = data;
            node.value.targetID = discrepancy->GetTransactionId();
            if (const std::uint32_t line = discrepancy->GetLineId(); line != 0) {
                tree->transactionIndex.emplace(line, index);
                continue;
            }
            node.bits2.Set(NodeBit2::OwnRecord);  // the account has only its old values left
            node.txCount = IsWithin(report->dateCrit, discrepancy->GetDate());
        }
    }
    return true;
}

// One transaction may have several lines that changed; so the index holds lines.
NodeCount FindTxInReconDiscAxis(NodeTreeTag* tree, NodeCount, const TargType*, NodeCount lineId,
                                const MasterType*, bool*) {
    const auto found = tree->transactionIndex.find(lineId);
    return found == tree->transactionIndex.end() ? NODELINKPTR_NULL : found->second;
}
