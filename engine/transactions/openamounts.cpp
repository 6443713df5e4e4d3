#include "engine/transactions/internal/openamounts.h"

#include "engine/axes/dateutils.h"

BalType OpenAmountOf(const ReportDefTag& report, const TargType& line, ForeignOrHomeType currency) {
    const bool dated = RptDatesOpenBalances(&report);
    const bool withOrders = report.bits3.Has(RptBit3::OpenBalancesWithPOs);
    if (report.bits3.Has(RptBit3::OpenBalancesOfLines))
        return OpenShareOfLine(line, dated ? report.agingDate : DateType32(), currency);
    if (dated) {
        return withOrders ? DatedOpenBalanceWithPOs(line, report.agingDate, currency)
                          : DatedOpenBalance(line, report.agingDate, currency);
    }
    return withOrders ? OpenTargetBalanceWithPOs(line, currency) : OpenTargetBalance(line, currency);
}
