#include "engine/transactions/periodsofline.h"

#include "engine/axes/dateutils.h"
#include "engine/axes/findnode.h"
#include "engine/report/axiskinds.h"
#include "host/journal/transaction.h"

namespace {

bool FillsYearToDate(const ReportDefTag* report) {
    if (!report->hSubColAxis) return false;
    const NodeCount subColumn = report->subColumnBase == NODELINKPTR_NULL ? 0 : report->subColumnBase;
    return report->hSubColAxis->nodes[subColumn].nodeType == kYearToDateNode;
}

}  // namespace

bool HoldsBalances(const ReportDefTag* report, const NodeTreeTag& dates) {
    return AxisIsDateFunc(dates.axisID) &&
           (&dates == report->hRowAxis.get() ? report->rowsCumulative : report->columnsCumulative);
}

std::vector<NodeCount> LaterPeriods(const ReportDefTag* report, const NodeTreeTag& dates, NodeCount own,
                                    const TargType& line) {
    // Balances do not begin anew with a year, and may have no total in front of their periods.
    const bool balances = HoldsBalances(report, dates);
    const bool toDate = !balances && own != 0 && AxisIsDateFunc(dates.axisID) && FillsYearToDate(report);
    std::vector<NodeCount> periods;
    if (!toDate && !balances) return periods;

    const DateType32 yearEnd = toDate ? EndOfYear(line.GetDate(), report->calendarType) : HighDate();
    for (NodeCount later = own + 1; later < dates.nodes.size(); ++later) {
        const NodeTAG& node = dates.nodes[later];
        if (node.shape != NodeShape::Group && node.value.period.from <= yearEnd) periods.push_back(later);
    }
    if (toDate) periods.push_back(0);
    return periods;
}

std::vector<NodeCount> PeriodsOfLine(const ReportDefTag* report, NodeTreeTag& dates, const TargType& line) {
    const NodeCount own = FindTxIn(dates, &line, line.GetThisTarg(), nullptr, nullptr);
    if (own == NODELINKPTR_NULL) return {};
    std::vector<NodeCount> periods = LaterPeriods(report, dates, own, line);
    periods.insert(periods.begin(), own);
    return periods;
}
