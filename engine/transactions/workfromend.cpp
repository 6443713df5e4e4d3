#include "engine/transactions/workfromend.h"

#include "engine/axes/axisfuncs.h"
#include "engine/axes/dateutils.h"
#include "engine/axes/nodebuilders.h"
#include "engine/report/axiskinds.h"
#include "engine/report/rptdef.h"
#include "engine/transactions/cellarray.h"
#include "engine/transactions/gathering.h"
#include "engine/transactions/nodecounts.h"
#include "host/shell/users.h"

namespace {

// The first day from which transactions are read. In the first weeks of a year many still look at the last.
DateType32 WorkFromEndYearStart(const ReportDefTag* report) {
    constexpr int kDaysAfterYearEnd = 90;
    const DateType32 today = GetSystemDate(), reportDate = report->dateCrit.to;
    const DateType32 thisYear = BeginningOfYear(today, report->calendarType);
    const DateType32 reportYear = BeginningOfYear(reportDate, report->calendarType);
    if (reportYear > thisYear) return reportYear;
    const bool justBegun = DateMinusDate(today, thisYear) < kDaysAfterYearEnd;
    return thisYear > reportDate && justBegun ? SameDayLastYear(thisYear) : thisYear;
}

// Nothing but accounts and the date range is filtered.
bool RptCritSelectsAll(const TCritEditTag& filter) {
    TCritEditTag everything;
    everything.SetCalendarType(CalendarTypeTag(filter.dateCrit.calendar));
    everything.critAccount = filter.critAccount;
    everything.dateCrit = filter.dateCrit;
    everything.agingDate = filter.agingDate;
    everything.critReady = filter.critReady;
    return filter == everything;
}

bool UserSeesEveryTransaction() {
    const TViewBitset* permitted = PermittedTransactionTypes();
    return permitted && permitted->none();
}

// Of the rows, only those that are left out for want of transactions need to know every transaction.
bool ShowsPlainBalances(const ReportDefTag* report) {
    const AxisType rows = report->rowAxisType;
    return report->reportType == RT_SUMMARY && report->subColAxisType != axis::kComparison &&
           !report->rowsCumulative && !report->bits.Has(RptBit::DebitCreditNetting) &&
           report->colAxisType == axis::kSummary && report->includedRows != kIncludeActive &&
           (rows == axis::kBalanceSheet || rows == axis::kSummaryBalanceSheet ||
            rows == axis::kIncomeExpense) &&
           !report->hRowAxis->hIndex.empty() && !report->showInTransCurrency;
}

bool MayWorkFromEnd(const ReportDefTag* report) {
    if (!IsReportOptimizationEnabled() || report->basis != kAccrualBasis) return false;
    if (!RptDateRangeIsAll(report)) {
        const bool balances = report->fromBeginning || report->bits.Has(RptBit::BalanceReport);
        if (!balances || report->dateCrit.to < WorkFromEndYearStart(report)) return false;
    }
    return ShowsPlainBalances(report) && RptCritSelectsAll(report->critEdit) && UserSeesEveryTransaction();
}

NodeCount RowOfAccount(const NodeTreeTag* axis, std::int32_t account) {
    const NodeCount node = NodeOfRecord(axis, account);
    const NodeCount retained = axis->specialNode;
    const bool isRetained =
        retained != NODELINKPTR_NULL && axis->nodes[retained].value.recNum == account && account != 0;
    return node == NODELINKPTR_NULL && isRetained ? retained : node;
}

}  // namespace

void RptStartWorkFromEnd(ReportDefTag* report) {
    const bool possible = MayWorkFromEnd(report);
    report->bits3.Set(RptBit3::WorkFromEnd, possible);
    report->m_pWorkFromEnd = possible ? std::make_unique<CWorkFromEndHelper>(report) : nullptr;
}

void CWorkFromEndHelper::AdjustCrit(ReportDefTag* report, TCritType* filter, TxListProc,
                                    const TxBasisFilter* clientProc, TxListProc filterProc) {
    const bool fromTheStart =
        RptDateRangeIsAll(report) ||
        Util::Ops::Verify(filter->From == LowDate() || filter->From == NullDate(),
                          "hTCrit->lowDate == LowDate() || hTCrit->lowDate == NullDate()");
    // With a procedure lines may count with other amounts, or not at all.
    if (clientProc || filterProc || !fromTheStart) {
        report->bits3.Set(RptBit3::WorkFromEnd, false);
        report->m_pWorkFromEnd.reset();  // ends this object
        return;
    }
    if (RptDateRangeIsAll(report)) {
        filter->returnEmpty = true;
        return;
    }
    filter->savedEndDate = filter->To;
    filter->From = WorkFromEndYearStart(report);
    filter->To = HighDate();
}

NodeCount CWorkFromEndHelper::FindTxInAcctAxis(NodeTreeTag* axis, NodeCount, const TargType* line,
                                               const MasterType*, bool* reFind) {
    const std::int32_t account = line->GetRec(TargType::Account);
    const bool isLater = line->GetDate() > axis->asOfDate;
    if (!axis->IsNominal(account) || !CarriesClosedYears(axis))
        return isLater ? RowOfAccount(axis, account) : NODELINKPTR_NULL;
    if (reFind && !*reFind) {
        *reFind = true;
        return axis->specialNode;
    }
    return isLater ? NODELINKPTR_NULL : RowOfAccount(axis, account);
}

void CWorkFromEndHelper::AddAccntBalances(ReportDefTag* report) {
    using Util::Ops::Verify;
    NodeTreeTag* rows = report->hRowAxis.get();
    if (!Verify(rows != nullptr, "hReport->hRowAxis != NULL") ||
        !Verify(!rows->hIndex.empty(), "hReport->hRowAxis->hIndex != NULL") ||
        !Verify(report->hData != nullptr, "hReport->hData != NULL"))
        return;
    const bool hasYears = CarriesClosedYears(rows);
    const EdListCritSet selected = EdListCritEditToCrit(report->critEdit.critAccount);
    const std::int32_t accounts = GetAccntListPtr()->GetFileCount();
    for (std::int32_t record = 1; record <= accounts; ++record) {
        if (!selected.Has(record)) continue;
        const BalType balance = CAccnt(record).GetEndingBalHome();
        const NodeCount node =
            hasYears && rows->IsNominal(record) ? rows->specialNode : RowOfAccount(rows, record);
        if (node == NODELINKPTR_NULL || balance.IsZero()) continue;
        AddBalToArray(report, *report->hData, balance, node, 0, 0);
        IncTxRefCount(rows, node, NODELINKPTR_NULL, nullptr);
    }
}

// A change before the year that was read reaches no list, but changes the balances.
void CWorkFromEndHelper::Notify(const CNotifyDataTransChanged*) {
    if (!report_->bits2.Has(RptBit2::Regenerating)) MaybeDeferRegenReport(report_, true);
}
