// The rows of the transaction history.
#include "engine/axes/nodebuilders.h"
#include "engine/transactions/cellarray.h"
#include "engine/transactions/detailaxes.h"
#include "engine/transactions/gathering.h"
#include "engine/transactions/internal/cellsteps.h"
#include "engine/transactions/internal/detailnodes.h"
#include "engine/transactions/internal/history.h"
#include "engine/transactions/nodecounts.h"
#include "host/foundation/progress.h"
#include "host/shell/users.h"

namespace {

bool ShowsDetail(const ReportDefTag* report) { return report->bits2.Has(RptBit2::ShowDetail); }

bool HasOpenBalance(std::uint32_t id) {
    TransTag transaction;
    if (!transaction.ReadTrans(id)) return false;
    for (std::int32_t i = 0; i <= transaction.GetNumTargets(); ++i) {
        const AccntTypeType account = transaction.GetTargetByIndex(i).GetAccount().GetType();
        if (account == AccntTypeType::Receivable || account == AccntTypeType::Payable) return true;
    }
    return false;
}

class HistoryRows {
public:
    HistoryRows(NodeTreeTag* axis, TxListTag& list)
        : axis_(axis), list_(list), detail_(ShowsDetail(axis->hReport)) {}

    bool AddAll() {
        const Working working(HINSTANCE::Engine, list_.Count(), texts::kProgress, int(kLooking));
        for (std::uint32_t row = 0; row < list_.Count(); ++row) {
            if (!Add(row)) return false;
            Percent(1, false);
        }
        return true;
    }

private:
    bool Add(std::uint32_t row);
    NodeCount AddHeading();
    bool AddLinked(NodeCount heading, std::uint32_t row, const LTransRec& link, bool first);
    void AddFooter(NodeCount heading, std::uint32_t row, const TargType& line);
    void Place(NodeCount node, std::uint32_t transaction, std::uint32_t row, std::size_t lines);

    NodeTreeTag* axis_;
    TxListTag& list_;
    const bool detail_;
};

void HistoryRows::Place(NodeCount node, std::uint32_t transaction, std::uint32_t row, std::size_t lines) {
    axis_->nodes[node].value.targetID = transaction;
    axis_->nodes[node].firstRow = row;
    for (std::size_t i = 0; i < lines; ++i) IncTxRefCount(axis_, node, NODELINKPTR_NULL, nullptr);
}

NodeCount HistoryRows::AddHeading() {
    const NodeCount heading = AllocTotalNode(
        axis_,
        {.parent = 0, .level = 2, .kind = kTransactionNode, .totalTitle = detail_ ? int(kTotalTitle) : 0});
    NodeTAG& node = axis_->nodes[heading];
    for (const NodeBit bit : {NodeBit::NoCursor, NodeBit::NoTotalTitle, NodeBit::NoLine}) node.bits.Set(bit);
    node.bits.Set(NodeBit::NoTotals, !detail_);
    return heading;
}

bool HistoryRows::AddLinked(NodeCount heading, std::uint32_t row, const LTransRec& link, bool first) {
    std::size_t lines = 0;
    bool withLines = false;
    if (detail_) {
        const auto transaction = NewTrans();
        if (!transaction->ReadTrans(link.linkedTrans, link.linkedView)) return false;
        withLines = HasItemLines(transaction->GetTargetByIndex(0).GetView());
        lines = withLines ? ShownLinesOf(*transaction).size() : 0;
    }
    const NodeCount linked = AllocTotalNode(axis_, {.parent = heading,
                                                    .level = 4,
                                                    .subLevel = 1,
                                                    .kind = kTransactionNode,
                                                    .title = first || withLines ? int(kBlankTitle) : 0,
                                                    .totalTitle = withLines ? int(kTotalTitle) : 0});
    axis_->nodes[linked].bits2.Set(NodeBit2::LineNode);
    if (!withLines) {
        MakeCache(axis_->nodes[linked]).viewType = link.linkedView;
        Place(linked, link.linkedTrans, row, 1);
        return true;
    }
    axis_->nodes[linked].bits.Set(NodeBit::NoCursor);
    const NodeCount detail =
        AllocTotalNode(axis_, {.parent = linked, .subLevel = 1, .kind = kTransactionNode});
    axis_->nodes[detail].bits2.Set(NodeBit2::LineNode);
    Place(detail, link.linkedTrans, row, lines);
    return true;
}

// The line after all links: what is still open.
void HistoryRows::AddFooter(NodeCount heading, std::uint32_t row, const TargType& line) {
    const NodeCount footer = AllocTotalNode(axis_, {.parent = 0, .after = heading, .kind = kTransactionNode});
    axis_->nodes[footer].bits.Set(NodeBit::NoCursor);
    axis_->nodes[footer].bits.Set(NodeBit::NoTotalTitle);
    axis_->nodes[footer].bits2.Set(NodeBit2::HistoryFooter);
    const bool open = HasOpenBalance(line.GetMaster());
    Place(footer, open ? line.GetMaster() : 0, row, open ? 2 : 1);
}

bool HistoryRows::Add(std::uint32_t row) {
    TargType line;
    if (!TxListTargRead(&list_, row, line)) return false;
    const NodeCount heading = AddHeading();
    const NodeCount own = AllocTotalNode(axis_, {.parent = heading, .kind = kTransactionNode});
    Place(own, line.GetMaster(), row, 1);
    const std::vector<LTransRec> links = LinkedTransactionsOf(line.GetMaster());
    for (std::size_t i = 0; i < links.size(); ++i) {
        if (!AddLinked(heading, row, links[i], i == 0)) return false;
    }
    if (links.empty()) axis_->nodes[heading].totalTitle = {};
    AddFooter(heading, row, line);
    return true;
}

}  // namespace

bool HasItemLines(TViewType view) {
    using enum TViewType;
    switch (view) {
        case Invoice:
        case SalesReceipt:
        case CreditMemo:
        case Journal:
        case Bill:
        case BillCredit:
        case PurchaseOrder:
        case Estimate:
        case SalesOrder:
            return true;
        default:
            return false;
    }
}

std::vector<LTransRec> LinkedTransactionsOf(std::uint32_t transaction) {
    std::vector<LTransRec> linked;
    const auto links = ReadLinksTrans2Trans(transaction, SetLinkTypeCritBits(0, 30, 0));
    if (!links) return linked;
    for (const LTransRec& link : links->items) {
        if (!MaySeeTransactions(link.linkedView)) continue;
        const auto known = std::ranges::find(linked, link.linkedTrans, &LTransRec::linkedTrans);
        if (known == linked.end()) {
            linked.push_back(link);
        } else {
            BalAddPtr(known->amount, link.amount);  // linked in several ways
        }
    }
    return linked;
}

std::vector<const TargType*> ShownLinesOf(TransTag& transaction) {
    std::vector<const TargType*> shown;
    for (std::int32_t k = 1; k <= transaction.GetNumTargets(); ++k) {
        const TargType& line = transaction.GetTarget(k);
        if (HasNonZeroValue(line.GetAmount()) && IsReportableItem(line.GetItem())) shown.push_back(&line);
    }
    return shown;
}

bool CreateTransHistoryAxis(NodeTreeTag* axis, const AxisDefTag*) {
    ReportDefTag* report = axis->hReport;
    AddDetailRoot(axis, OpensEmpty(report));
    if (OpensEmpty(report)) return true;
    if (!CreateTransRptTxList(report)) return false;
    return HistoryRows(axis, *report->txLists[ReportDefTag::kMainList]).AddAll();
}
