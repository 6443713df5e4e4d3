#include "engine/transactions/periodsofline.h"

#include "engine/axes/dateutils.h"
#include "engine/axes/findnode.h"
#include "engine/report/axiskinds.h"
#include "host/journal/transaction.h"

namespace {

bool FillsYearToDate(const ReportDefTag* report) {
    return report->hSubColAxis && report->subColumnBase < report->hSubColAxis->nodes.size() &&
           report->hSubColAxis->nodes[report->subColumnBase].nodeType == kYearToDateNode;
}

}  // namespace

std::vector<NodeCount> PeriodsOfLine(const ReportDefTag* report, NodeTreeTag& dates, const TargType& line) {
    const NodeCount own = FindTxIn(dates, &line, line.GetThisTarg(), nullptr, nullptr);
    if (own == NODELINKPTR_NULL) return {};
    std::vector<NodeCount> periods{own};
    const bool toDate = FillsYearToDate(report);
    const bool runs = &dates == report->hRowAxis.get() ? report->rowsCumulative : report->columnsCumulative;
    if (own == 0 || !AxisIsDateFunc(dates.axisID) || !(toDate || runs)) return periods;

    const DateType32 yearEnd = EndOfYear(line.GetDate(), report->calendarType);
    for (NodeCount later = own + 1; later < dates.nodes.size(); ++later) {
        const NodeTAG& node = dates.nodes[later];
        if (node.shape != NodeShape::Group && (!toDate || node.value.period.to <= yearEnd))
            periods.push_back(later);
    }
    if (toDate) periods.push_back(0);
    return periods;
}
