#include "engine/transactions/internal/prepayments.h"

#include "engine/axes/dateutils.h"
#include "engine/axes/nodebuilders.h"
#include "engine/report/failurereason.h"
#include "engine/transactions/cellarray.h"
#include "engine/transactions/detailaxes.h"
#include "engine/transactions/internal/detailnodes.h"
#include "engine/transactions/internal/fetchneeds.h"
#include "engine/transactions/internal/listchanges.h"
#include "engine/transactions/internal/totalcells.h"
#include "engine/transactions/listcriteria.h"
#include "engine/transactions/nodecounts.h"
#include "host/foundation/progress.h"

namespace {

struct Prepayment {
    std::uint32_t row, transaction, line;
    CName customer, payer;
    TString number, account;  // the account that holds the money until it is used
    BalType amount;
    bool isFirst;  // of its transaction
    std::vector<LinkedLine> links = {};
};

bool CreatePrepaymentRptTxList(ReportDefTag* report) {
    const std::unique_ptr<TCritType> criteria = EditToCrit(report->critEdit);
    SetTCritForAllAxis(report, criteria.get());
    criteria->detailLevel = 0;
    criteria->enteredOnly = true;
    criteria->crit.critAgingSwitch = 0;  // the line is settled before the money is used
    criteria->SetView(TViewBitset(TViewType::Payment));
    SetCritDates(report, CritDateType::ReportPeriod, criteria.get());
    SetNeeds(criteria.get(), {kDocumentField, kNameField, kSourceNameField, kAccountField, kAmountField,
                              kIsSourceField, kPrepaymentsField});
    SetTargetFetchNeedsForRptItemInTxListType(criteria.get());
    SetNeedsForShownColumns(report, criteria.get());
    TxListTag* list = RptCreateTxList(report, criteria.get(), TransRptTxListProc, nullptr, nullptr, report,
                                      true, 0, nullptr);
    if (!list) return false;
    report->txLists[ReportDefTag::kMainList].reset(list);
    return true;
}

// A payment in advance waits on a liability account, whatever else was paid with it. The tax on a discount is
// not the customer's.
bool IsPrepayment(const TargType& line) {
    const CAccnt account = line.GetAccount();
    if (line.IsSource() || account.IsSpecial(SpecialAccountTypeType::SalesTaxPayable)) return false;
    return account.GetType() == AccntTypeType::OtherCurrentLiability ||
           account.GetType() == AccntTypeType::LongTermLiability;
}

std::vector<Prepayment> FindPrepayments(TxListTag& list) {
    const Working working(HINSTANCE::Engine, list.Count(), texts::kProgress, int(kLooking));
    std::vector<Prepayment> found;
    std::set<std::uint32_t> transactions;
    TargType line;
    for (std::uint32_t row = 0; row < list.Count(); ++row) {
        Percent(1, false);
        if (!TxListTargRead(&list, row, line) || !IsPrepayment(line)) continue;
        found.push_back({row, line.GetMaster(), line.GetThisTarg(), line.GetName(), line.GetSiblingName(),
                         line.GetDocument(), line.GetAccount().GetName(), BalNegate(line.GetAmount()),
                         transactions.insert(line.GetMaster()).second});
    }
    return found;
}

bool IsOrderView(TViewType view) { return view == TViewType::SalesOrder || view == TViewType::Estimate; }

class PrepaymentRows {
public:
    PrepaymentRows(NodeTreeTag* axis, const std::map<int, NodeCount>& customers)
        : axis_(axis),
          customers_(customers),
          wanted_(WantedOrders(axis->hReport->critEdit.GetView())),
          lastDay_(RptDateRangeIsAll(axis->hReport) ? std::nullopt
                                                    : std::optional(axis->hReport->agingDate)) {}

    bool AddAll(std::vector<Prepayment> prepayments) {
        for (std::size_t i = 0; i < prepayments.size(); ++i) {
            if (i % RDLinkInfo::kBatch == 0 && !FetchFrom(prepayments, i)) return false;
            if (IsWanted(prepayments[i]) && !Add(prepayments[i])) return false;
        }
        return true;
    }

private:
    // Sales orders before estimates; none chosen: all count, also those for no order.
    static TViewType WantedOrders(const TViewBitset& types) {
        for (const TViewType view : {TViewType::SalesOrder, TViewType::Estimate}) {
            if (types.test(std::size_t(view))) return view;
        }
        return TViewType::Any;
    }
    bool FetchFrom(std::vector<Prepayment>& prepayments, std::size_t first);
    std::vector<LinkedLine> LinksOf(const Prepayment& prepayment) const;
    bool IsWanted(const Prepayment& prepayment) const;
    bool IsUse(const LinkedLine& link) const;
    BalType AmountOf(const LinkedLine& link) const;
    BalType OpenAmountOf(const Prepayment& prepayment) const;
    NodeCount CustomerOf(const Prepayment& prepayment) const;
    bool Add(const Prepayment& prepayment);
    RDNodeCache& AddHeading(const Prepayment& prepayment, NodeCount customer);
    NodeCount AddLinkedNodes(const Prepayment& prepayment, NodeCount group);
    bool Fail(const Prepayment& prepayment, const char* reason);

    NodeTreeTag* axis_;
    const std::map<int, NodeCount>& customers_;
    const TViewType wanted_;
    const std::optional<DateType32> lastDay_;  // what was used later was open then
    RDLinkInfo info_;
};

bool PrepaymentRows::FetchFrom(std::vector<Prepayment>& prepayments, std::size_t first) {
    const std::span batch =
        std::span(prepayments).subspan(first, std::min(RDLinkInfo::kBatch, prepayments.size() - first));
    std::vector<std::uint32_t> transactions;
    for (const Prepayment& prepayment : batch) transactions.push_back(prepayment.transaction);
    if (!info_.FetchPrepaymentBatch(transactions)) return false;
    for (Prepayment& prepayment : batch) prepayment.links = LinksOf(prepayment);
    return true;
}

// Some programs link the source line: that stands for the first prepayment.
std::vector<LinkedLine> PrepaymentRows::LinksOf(const Prepayment& prepayment) const {
    std::vector<LinkedLine> links = info_.GetLinks(prepayment.transaction);
    std::erase_if(links, [&](const LinkedLine& link) {
        const LineFacts* own = info_.GetLineInfo(link.ownLine);
        return link.ownLine != prepayment.line && !(prepayment.isFirst && own && own->isSource);
    });
    return links;
}

// What a payment takes from an earlier prepayment counts there, where the two are linked.
bool PrepaymentRows::IsWanted(const Prepayment& prepayment) const {
    const std::vector<LinkedLine>& links = prepayment.links;
    if (prepayment.amount.IsNegative() &&
        std::ranges::count(links, LinkTypeType::PrepaymentUse, &LinkedLine::type) != 0)
        return false;
    if (OpenAmountOf(prepayment).IsZero()) return false;
    return wanted_ == TViewType::Any || std::ranges::count(links, wanted_, &LinkedLine::viewType) != 0;
}

bool PrepaymentRows::IsUse(const LinkedLine& link) const {
    return link.reverse && link.type == LinkTypeType::PrepaymentUse && (!lastDay_ || link.date <= *lastDay_);
}

// Whichever sign it was stored with, what is used lowers what is open.
BalType PrepaymentRows::AmountOf(const LinkedLine& link) const {
    return IsUse(link) && link.amount.IsPositive() ? BalNegate(link.amount) : link.amount;
}

BalType PrepaymentRows::OpenAmountOf(const Prepayment& prepayment) const {
    BalType open = prepayment.amount;
    for (const LinkedLine& link : prepayment.links)
        if (IsUse(link)) BalAddPtr(open, AmountOf(link));
    return open;
}

// A line without a customer of the report is his who paid. 0: he is none either.
NodeCount PrepaymentRows::CustomerOf(const Prepayment& prepayment) const {
    for (const CName& name : {prepayment.customer, prepayment.payer}) {
        const auto found = customers_.find(name.GetRecNum());
        if (found != customers_.end() && found->second != 0) return found->second;
    }
    return 0;
}

// Without one of its customer's orders the report would be wrong by this amount, so it is not made.
bool PrepaymentRows::Fail(const Prepayment& prepayment, const char* reason) {
    const TString text = Util::FormatText("The prepayment %s of %s %s. The report cannot be made without it.",
                                          prepayment.number, prepayment.payer.GetQualifiedName(), reason);
    Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "PRPAY_ERROR::%s", text);
    TellWhyReportFails(axis_->hReport, text);
    return false;
}

RDNodeCache& PrepaymentRows::AddHeading(const Prepayment& prepayment, NodeCount customer) {
    const NodeCount node =
        AllocTotalNode(axis_, {.parent = customer, .kind = kTransactionNode, .flip = NodeFlipType::Never});
    axis_->nodes[node].firstRow = prepayment.row;
    axis_->nodes[node].value.targetID = prepayment.transaction;
    axis_->nodes[node].bits.Set(NodeBit::NoLine);
    IncTxRefCount(axis_, node, NODELINKPTR_NULL, nullptr);
    RDNodeCache& cache = MakeCache(axis_->nodes[node]);
    cache.viewType = TViewType::Payment;
    cache.amount = prepayment.amount;
    cache.paidAmount = OpenAmountOf(prepayment);
    return cache;
}

// The answer: the order or estimate that was prepaid.
NodeCount PrepaymentRows::AddLinkedNodes(const Prepayment& prepayment, NodeCount group) {
    NodeCount order = NODELINKPTR_NULL;
    std::uint32_t before = 0;
    bool hasOrder = false;
    for (const LinkedLine& link : prepayment.links) {
        const bool ordered = link.reverse && link.type == LinkTypeType::Prepaid && !hasOrder;
        if (!IsUse(link) && !ordered) continue;
        if (link.isHidden) {
            axis_->hReport->bits3.Set(RptBit3::LeavesOutTransactions);
            continue;
        }
        const NodeCount node = AddLineNode(axis_, group, link.line, prepayment.row);
        RDNodeCache& cache = MakeCache(axis_->nodes[node]);
        cache.amount = AmountOf(link);
        cache.viewType = link.viewType;
        cache.isFirst = link.transaction != std::exchange(before, link.transaction);
        cache.negated = prepayment.amount.IsPositive();
        if (ordered) {
            hasOrder = true;
            cache.name = prepayment.account;
        }
        if (order == NODELINKPTR_NULL && IsOrderView(link.viewType)) order = node;
    }
    return order;
}

bool PrepaymentRows::Add(const Prepayment& prepayment) {
    const NodeCount customer = CustomerOf(prepayment);
    if (customer == 0) return Fail(prepayment, "belongs to no customer of this report");
    RDNodeCache& heading = AddHeading(prepayment, customer);
    const NodeCount group =
        AllocTotalNode(axis_, {.parent = customer, .kind = kTransactionNode, .flip = NodeFlipType::Never});
    axis_->nodes[group].bits.Set(NodeBit::NoCursor);
    const NodeCount order = AddLinkedNodes(prepayment, group);
    // A deposit may be for no order, or for one that was deleted since; the customer's money is there.
    if (order == NODELINKPTR_NULL)
        heading.name = prepayment.account;
    else if (!heading.paidAmount.IsZero())
        CacheOf(axis_->nodes[order])->amount = BalNegate(heading.paidAmount);
    return true;
}

}  // namespace

bool AddPrepaymentsNodeToCustTree(NodeTreeTag* axis, const std::map<int, NodeCount>& customers) {
    ReportDefTag* report = axis->hReport;
    if (OpensEmpty(report)) return true;
    if (!CreatePrepaymentRptTxList(report)) return false;
    return PrepaymentRows(axis, customers).AddAll(FindPrepayments(*report->txLists[ReportDefTag::kMainList]));
}

void AddPrepaymentTotals(ReportDefTag* report) {
    const auto& nodes = report->hRowAxis->nodes;
    for (const NodeTAG& node : nodes) {
        const RDNodeCache* cache = CacheOf(node);
        if (!cache || cache->viewType != TViewType::Payment || node.bits2.Has(NodeBit2::LineNode)) continue;
        for (NodeCount above = node.parent; above != NODELINKPTR_NULL; above = nodes[above].parent) {
            AddBalToArray(report, *report->hData, cache->amount, above, kPrepaidAmountTotal, 0);
            AddBalToArray(report, *report->hData, cache->paidAmount, above, kPrepaymentTotal, 0);
        }
    }
}
