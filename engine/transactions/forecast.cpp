#include "engine/transactions/internal/forecast.h"

#include "engine/axes/findnode.h"
#include "engine/transactions/cellarray.h"
#include "engine/transactions/gathering.h"
#include "engine/transactions/internal/comparison.h"
#include "engine/transactions/internal/fetchneeds.h"
#include "engine/transactions/internal/listchanges.h"
#include "engine/transactions/listcriteria.h"
#include "host/journal/linefacts.h"
#include "host/journal/openbalance.h"
#include "host/journal/readscope.h"

namespace {

enum Columns : NodeCount { kReceivables, kPayables, kBanks, kNetInflows, kProjected };
enum Rows : NodeCount { kEnding, kBeginning, kPeriodSums, kFirstPeriod };

// The lists, in the order of the columns that they fill.
constexpr ReportDefTag::ListSlot kLists[] = {ReportDefTag::kMainList, ReportDefTag::kPreviousYear,
                                             ReportDefTag::kPreviousPeriod};

// Moves the line to the day on which its money is expected. The answer: how much.
BalType ExpectedMoney(const ReportDefTag* report, NodeCount column, TargType& line) {
    if (column != kReceivables && column != kPayables) return line.GetAmount();
    const BalType open = OpenTargetBalance(line, ForeignOrHomeType::Home);
    DateType32 day = DueOrOwnDate(line);
    // Customers pay late; credits are taken when they are due.
    if (column == kReceivables && open.IsPositive()) day = DateAdd(day, report->delayReceiptsDays);
    line.SetDate(day);
    return open;
}

void PlaceLine(ReportDefTag* report, TargType line, std::uint32_t recNum, const MasterType* header,
               bool removed) {
    const NodeCount column = FindTxIn(*report->hColAxis, &line, recNum, header, nullptr);
    if (column == NODELINKPTR_NULL) return;
    const BalType amount = ExpectedMoney(report, column, line);
    const NodeCount row = FindTxIn(*report->hRowAxis, &line, recNum, header, nullptr);
    if (row == NODELINKPTR_NULL) return;
    (removed ? SubBalFromArray : AddBalToArray)(report, *report->hData, amount, row, column, 0);
}

bool ApplyToForecast(ReportDefTag* report, TxListTag& list, TxListProcMsgTag, const TxListChange& change) {
    for (NodeCount i = 0; i < std::size(kLists); ++i) {
        if (report->txLists[kLists[i]].get() == &list) report->subColumnBase = i;
    }
    if (change.oldLine) PlaceLine(report, *change.oldLine, change.recNum, change.oldHeader, true);
    if (change.newLine) PlaceLine(report, *change.newLine, change.recNum, nullptr, false);
    return true;
}

std::int64_t CFFTxListProc(TxListTag& list, TxListProcMsgTag message, TxListChange& change) {
    static constexpr LineGathering kForecast = {
        [](ReportDefTag* report, const TxListChange& line) {
            PlaceLine(report, *line.newLine, line.recNum, nullptr, false);
        },
        ApplyToForecast,
        [](ReportDefTag*, TCritType& criteria) {
            SetTargetNeeds(&criteria, {kDateField, kAmountField, kDueDateField, kOpenBalanceField});
        },
    };
    return GatherLines(kForecast, list, message, change);
}

// Receivables and payables are those due in the report's time, whenever they arose.
void SelectByDueDate(TCritType* criteria) {
    constexpr std::uint8_t kSortByDueDate = 2;
    criteria->AltFrom = criteria->From;
    criteria->AltTo = criteria->To;
    criteria->From = criteria->To = NullDate();
    criteria->forecast = true;
    criteria->SortMode = kSortByDueDate;
}

bool ReadForecastList(ReportDefTag* report, NodeCount column) {
    const std::unique_ptr<TCritType> criteria = EditToCrit(report->critEdit);
    SetCritDates(report, CritDateType::RangeWithAltEnd, criteria.get());
    SetSortBy(report, criteria.get());
    report->subColumnBase = column;  // the axes ask which list is read
    SetTCritForAllAxis(report, criteria.get());
    if (column == kBanks)
        criteria->AltFrom = criteria->AltTo = NullDate();  // the money is there, whenever the rest is due
    else
        SelectByDueDate(criteria.get());
    TxListTag* list = RptCreateTxList(report, criteria.get(), CFFTxListProc, nullptr, nullptr, report, false,
                                      kListOnce, nullptr);
    report->txLists[kLists[column]].reset(list);
    return list != nullptr;
}

// A row of the finished report.
class ForecastRow {
public:
    ForecastRow(ReportDefTag* report, NodeCount row) : report_(report), row_(row) {}
    BalType& operator[](Columns column) {
        return GetCellInArray(report_, *report_->hData, row_, column, 0)->amount;
    }
    BalType Inflows() { return BalAdd(BalAdd((*this)[kReceivables], (*this)[kBanks]), (*this)[kPayables]); }

private:
    ReportDefTag* report_;
    NodeCount row_;
};

}  // namespace

bool CFFCreateTxLists(ReportDefTag* report) {
    for (auto& list : report->txLists) list.reset();
    SelectComparison(report, COMPARE_NONE, 0);
    ReadScope oneState;
    for (const NodeCount column : {kReceivables, kPayables, kBanks}) {
        if (!ReadForecastList(report, column)) return false;
    }
    return oneState.End();
}

// The projected balance runs on from period to period.
void CFFRecalcDone(ReportDefTag* report) {
    if (!report->hData || !report->hRowAxis) return;
    const auto rows = NodeCount(report->hRowAxis->nodes.size());
    ForecastRow beginning(report, kBeginning), sums(report, kPeriodSums), ending(report, kEnding);
    BalType running = beginning.Inflows();
    beginning[kNetInflows] = refBalEmptyDollar;
    beginning[kProjected] = running;

    std::array<BalType, 3> periods;
    for (NodeCount row = kFirstPeriod; row < rows; ++row) {
        ForecastRow period(report, row);
        period[kNetInflows] = period.Inflows();
        BalAddPtr(running, period[kNetInflows]);
        period[kProjected] = running;
        for (const Columns column : {kReceivables, kPayables, kBanks}) {
            BalAddPtr(periods[column], period[column]);
        }
    }
    for (const Columns column : {kReceivables, kPayables, kBanks}) {
        sums[column] = periods[column];
        ending[column] = BalAdd(beginning[column], periods[column]);
    }
    sums[kNetInflows] = sums.Inflows();
    sums[kProjected] = refBalEmptyDollar;
    ending[kNetInflows] = refBalEmptyDollar;
    ending[kProjected] = running;
}
