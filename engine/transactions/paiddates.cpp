// When invoices were paid, and how long customers take on average.
#include "engine/axes/findnode.h"
#include "engine/transactions/cellarray.h"
#include "engine/transactions/internal/comparison.h"
#include "engine/transactions/internal/linkinfo.h"
#include "engine/transactions/internal/rowdata.h"
#include "engine/transactions/internal/totalcells.h"
#include "engine/transactions/periodsofline.h"
#include "engine/transactions/rpttx.h"
#include "host/shell/reporttypes.h"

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

// Whether it tells how long a customer takes. Refunds and entries are settled on lists of receivables too.
bool WaitedForCustomer(const TargType& line, DateType32 paid) {
    const bool billed = line.GetView() == TViewType::Invoice || line.GetView() == TViewType::StatementCharge;
    return billed && !paid.IsZero() && !line.GetIsFinChrg();
}

struct DaysToPay {
    double days = 0;
    unsigned lines = 0;
};
using DaysByCustomer = std::map<NodeCount, DaysToPay>;

// Groups of customers show the average over all their invoices, not over the customers.
void SetAverages(ReportDefTag* report, const DaysByCustomer& byCustomer, NodeCount cell,
                 NodeCount subColumn = 0) {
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
        const BalType average = sum.lines == 0 ? refBalEmptyDollar : Double2Bal(sum.days / sum.lines, 0);
        SetBalInArray(report, *report->hData, average, node, cell, subColumn);
    }
}

void ReadDaysToPay(ReportDefTag* report, TxListTag& list) {
    DaysByCustomer byCustomer;
    std::set<std::uint32_t> counted;  // what is retained of an invoice is a line of its own
    ForEachDocument(list, [&](ItemInTxListTag& row, const TargType& line, DateType32 paid) {
        RptRowData& data = MakeRowData(row);
        data.paidDate = paid;
        if (!WaitedForCustomer(line, paid)) return;
        data.daysToPay = DateMinusDate(paid, line.GetDate());
        const NodeCount node = FindTxIn(*report->hRowAxis, &line, row.TargetRecNum, nullptr, nullptr);
        if (node == NODELINKPTR_NULL || !counted.insert(line.GetMaster()).second) return;
        byCustomer[node].days += data.daysToPay;
        ++byCustomer[node].lines;
    });
    SortTxList(&list);
    SetAverages(report, byCustomer, kDaysToPayTotal);
}

// Of the list that was just read: its lines stand in one sub-column, those of the year before in another.
void ShowAverages(ReportDefTag* report, TxListTag& list) {
    const auto& columns = report->hColAxis->nodes;
    std::vector<DaysByCustomer> byColumn(columns.size());
    std::set<std::uint32_t> counted;
    ForEachDocument(list, [&](ItemInTxListTag& row, const TargType& line, DateType32 paid) {
        if (!WaitedForCustomer(line, paid)) return;
        const NodeCount customer = FindTxIn(*report->hRowAxis, &line, row.TargetRecNum, nullptr, nullptr);
        if (customer == NODELINKPTR_NULL || !counted.insert(line.GetMaster()).second) return;
        std::set<NodeCount> countsIn;  // its period, the groups of it, and the later ones of a year to date
        for (NodeCount column : PeriodsOfLine(report, *report->hColAxis, line)) {
            for (; column != NODELINKPTR_NULL; column = columns[column].parent) countsIn.insert(column);
        }
        for (const NodeCount column : countsIn) {
            DaysToPay& sum = byColumn[column][customer];
            sum.days += DateMinusDate(paid, line.GetDate());
            ++sum.lines;
        }
    });
    const NodeCount subColumn = report->subColumnBase == NODELINKPTR_NULL ? 0 : report->subColumnBase;
    for (NodeCount column = 0; column < columns.size(); ++column) {
        SetAverages(report, byColumn[column], column, subColumn);
    }
}

bool IsGiven(const ReportDefTag* report, const char* callback) {
    if (!report) Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "Precondition error: %s", callback);
    return report != nullptr;
}

// The list that was read last, which may be one that the report is compared with.
TxListTag* ListReadBy(ReportDefTag* report) {
    const bool ready = report->hRowAxis && report->hData;
    return ready ? report->txLists[ListOf(report->whichCompareCol)].get() : nullptr;
}

}  // namespace

void PopulatePaidDateData(ReportDefTag* report, RptMsgTag message, MsgValue, MsgValue) {
    if (!IsGiven(report, __func__)) return;
    if (message == RptMsgTag::BeforeRegen) report->bits2.Set(RptBit2::AverageDaysToPay);
    TxListTag* list = message == RptMsgTag::TxListCreated ? ListReadBy(report) : nullptr;
    if (!list) return;
    ForEachDocument(*list, [](ItemInTxListTag& row, const TargType&, DateType32 paid) {
        MakeRowData(row).paidDate = paid;
    });
}

void PopulateAveragePayDayData(ReportDefTag* report, RptMsgTag message, MsgValue, MsgValue) {
    if (!IsGiven(report, __func__)) return;
    const bool summary = report->stdReportType == rpt::kAverageDaysToPaySummary;
    if (message == RptMsgTag::BeforeRegen && summary) report->bits2.Set(RptBit2::AverageDaysToPay);
    TxListTag* list = message == RptMsgTag::TxListCreated ? ListReadBy(report) : nullptr;
    if (!list) return;
    if (!summary) return ReadDaysToPay(report, *list);
    report->format.flags &= ~unsigned(kShowBasis);
    // Days are no amounts, which some columns show with the other sign.
    for (NodeTAG& column : report->hColAxis->nodes) column.flip = NodeFlipType::Never;
    ShowAverages(report, *list);
}
