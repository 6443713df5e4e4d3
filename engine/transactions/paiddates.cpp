// When invoices were paid, and how long customers take on average.
#include "engine/axes/dateutils.h"
#include "engine/axes/findnode.h"
#include "engine/transactions/cellarray.h"
#include "engine/transactions/internal/linkinfo.h"
#include "engine/transactions/internal/rowdata.h"
#include "engine/transactions/internal/totalcells.h"
#include "engine/transactions/rpttx.h"

namespace {

bool Settles(LinkTypeType type) {
    return type == LinkTypeType::Payment || type == LinkTypeType::BillPayment ||
           type == LinkTypeType::PrepaymentUse || type == LinkTypeType::Credit;
}

// The last payment or credit counts; no date: unpaid.
DateType32 PaidDateOf(const RDLinkInfo& links, std::uint32_t transaction) {
    DateType32 paid;
    for (const LinkedLine& link : links.GetLinks(transaction)) {
        if (Settles(link.type)) paid = std::max(paid, link.date);
    }
    return paid;
}

// Visits every line but the payments themselves, with the day on which it was paid.
template <class Visit>
bool ForEachDocument(TxListTag& list, Visit visit) {
    RDLinkInfo links;
    TargType line;
    for (std::uint32_t i = 0; i < list.Count(); ++i) {
        if (i % RDLinkInfo::kBatch == 0) {
            std::vector<std::uint32_t> transactions;
            const auto end = std::min<std::size_t>(i + RDLinkInfo::kBatch, list.Count());
            for (std::uint32_t k = i; k < end; ++k) transactions.push_back(list.GetItem(k).TransactionId);
            links = {};
            if (!links.FetchLinks(transactions)) return false;
        }
        if (!TxListTargRead(&list, i, line) || line.GetView() == TViewType::Payment) continue;
        visit(list.GetItem(i), line, PaidDateOf(links, line.GetMaster()));
    }
    return true;
}

struct DaysToPay {
    double days = 0;
    unsigned lines = 0;
};
using DaysByCustomer = std::map<NodeCount, DaysToPay>;

// Groups of customers show the average over all their invoices, not over the customers.
void SetAverages(ReportDefTag* report, const DaysByCustomer& byCustomer, NodeCount cell,
                 const BalType& none) {
    const auto& nodes = report->hRowAxis->nodes;
    std::vector<DaysToPay> sums(nodes.size());
    for (const auto& [customer, days] : byCustomer) {
        for (NodeCount node = customer; node != NODELINKPTR_NULL; node = nodes[node].parent) {
            sums[node].days += days.days;
            sums[node].lines += days.lines;
        }
    }
    for (NodeCount node = 0; node < nodes.size(); ++node) {
        const DaysToPay& sum = sums[node];
        const BalType average = sum.lines == 0 ? none : Double2Bal(sum.days / sum.lines, 0);
        SetBalInArray(report, *report->hData, average, node, cell, 0);
    }
}

void ReadDaysToPay(ReportDefTag* report, TxListTag& list) {
    DaysByCustomer byCustomer;
    ForEachDocument(list, [&](ItemInTxListTag& row, const TargType& line, DateType32 paid) {
        RptRowData& data = MakeRowData(row);
        data.paidDate = paid;
        if (paid.IsZero() || line.GetIsFinChrg()) return;  // nothing to learn from these
        data.daysToPay = DateMinusDate(paid, line.GetDate());
        const NodeCount node = FindTxIn(*report->hRowAxis, &line, row.TargetRecNum, nullptr, nullptr);
        if (node == NODELINKPTR_NULL) return;
        byCustomer[node].days += data.daysToPay;
        ++byCustomer[node].lines;
    });
    SortTxList(&list);
    SetAverages(report, byCustomer, kDaysToPayTotal, refBalEmptyDollar);
}

void ShowCustomerAverages(ReportDefTag* report) {
    std::map<std::int32_t, std::pair<std::int32_t, BalType>> documents;  // how many, and their average
    double overall = 0;
    CName::GetAverageDaysToPay(documents, overall);
    DaysByCustomer byCustomer;
    for (const NodeTAG& node : report->hRowAxis->nodes) {
        const bool isName = node.nodeType == kNameNode || node.nodeType == kNameOtherNode;
        const auto found = documents.find(node.value.recNum);
        if (!isName || node.firstChild != NODELINKPTR_NULL || found == documents.end()) continue;
        const auto& [count, average] = found->second;
        byCustomer[node.index] = {Bal2Double(average) * count, unsigned(count)};
    }
    SetAverages(report, byCustomer, 0, BalType());
    SetBalInArray(report, *report->hData, Double2Bal(overall, 0), 0, 0, 0);
}

// The averages of whole customers say nothing about single columns or about the report's dates: these, and so
// their totals, come from the documents of the report.
void ShowColumnAverages(ReportDefTag* report, TxListTag& list) {
    const auto& columns = report->hColAxis->nodes;
    std::vector<DaysByCustomer> byColumn(columns.size());
    ForEachDocument(list, [&](ItemInTxListTag& row, const TargType& line, DateType32 paid) {
        const bool billed =
            line.GetView() == TViewType::Invoice || line.GetView() == TViewType::StatementCharge;
        if (!billed || paid.IsZero() || line.GetIsFinChrg()) return;
        const NodeCount customer = FindTxIn(*report->hRowAxis, &line, row.TargetRecNum, nullptr, nullptr);
        if (customer == NODELINKPTR_NULL) return;
        NodeCount column = FindTxIn(*report->hColAxis, &line, row.TargetRecNum, nullptr, nullptr);
        for (; column != NODELINKPTR_NULL; column = columns[column].parent) {
            DaysToPay& sum = byColumn[column][customer];
            sum.days += DateMinusDate(paid, line.GetDate());
            ++sum.lines;
        }
    });
    for (NodeCount column = 0; column < columns.size(); ++column) {
        SetAverages(report, byColumn[column], column, refBalEmptyDollar);
    }
}

void ShowAverages(ReportDefTag* report, TxListTag& list) {
    report->format.flags &= ~unsigned(kShowBasis);
    // Days are no amounts, which some columns show with the other sign.
    for (NodeTAG& column : report->hColAxis->nodes) column.flip = NodeFlipType::Never;
    const bool ofWholeCustomers = report->hColAxis->nodes.size() == 1 && RptDateRangeIsAll(report);
    ofWholeCustomers ? ShowCustomerAverages(report) : ShowColumnAverages(report, list);
}

bool IsGiven(const ReportDefTag* report, const char* callback) {
    if (!report) Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "Precondition error: %s", callback);
    return report != nullptr;
}

TxListTag* MainListOf(ReportDefTag* report) {
    const bool ready = report->hRowAxis && report->hData;
    return ready ? report->txLists[ReportDefTag::kMainList].get() : nullptr;
}

}  // namespace

void PopulatePaidDateData(ReportDefTag* report, RptMsgTag message, MsgValue, MsgValue) {
    if (!IsGiven(report, __func__)) return;
    if (message == RptMsgTag::BeforeRegen) report->bits2.Set(RptBit2::AverageDaysToPay);
    TxListTag* list = message == RptMsgTag::TxListCreated ? MainListOf(report) : nullptr;
    if (!list) return;
    ForEachDocument(*list, [](ItemInTxListTag& row, const TargType&, DateType32 paid) {
        MakeRowData(row).paidDate = paid;
    });
}

void PopulateAveragePayDayData(ReportDefTag* report, RptMsgTag message, MsgValue, MsgValue) {
    if (!IsGiven(report, __func__)) return;
    const bool summary = report->stdReportType == rpt::kAverageDaysToPaySummary;
    if (message == RptMsgTag::BeforeRegen && summary) report->bits2.Set(RptBit2::AverageDaysToPay);
    TxListTag* list = message == RptMsgTag::TxListCreated ? MainListOf(report) : nullptr;
    if (!list) return;
    summary ? ShowAverages(report, *list) : ReadDaysToPay(report, *list);
}
