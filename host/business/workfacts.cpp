#include "host/business/workfacts.h"

#include "host/business/missingreports.h"
#include "host/foundation/cutamounts.h"
#include "host/journal/companydb.h"
#include "host/shell/reporttitles.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"

namespace {

struct TypeRange {
    StandardReportType first, last;
};

constexpr TypeRange kStateReports[] = {{rpt::kFirstEarlyStateReport, rpt::kLastEarlyStateReport},
                                       {rpt::kFirstStateReport, rpt::kLastStateReport}};

// Reports that consist of what is not calculated here.
constexpr TypeRange kMissingReports[] = {
    {rpt::kPayrollSummary, rpt::kPayrollLiabilityBalances},
    {rpt::kPayrollItemKiroReport, rpt::kPayrollTransactionDetail},
    {rpt::kTransactionsByPayrollLiabilityItem, rpt::kTransactionsByPayrollLiabilityItem},
    {rpt::kEmployeeEarningsSummary, rpt::kEmployeeEarningsSummary},
    {rpt::kPayrollOfHost1, rpt::kPayrollOfHost4},
    {rpt::kPayrollItemDetail, rpt::kPayrollTransactionsByName},
    {rpt::kEmployeeStateTaxesDetail, rpt::kEmployeeStateTaxesDetail},
    {rpt::kPayrollDetailReview, rpt::kPayrollDetailReview},
    {rpt::kEmployeePayAdjustmentsHistory, rpt::kEmployeePayAdjustmentsHistory},  // payroll
    {rpt::kFirstEarlyStateReport, rpt::kLastEarlyStateReport},
    {rpt::kFirstStateReport, rpt::kLastStateReport},                 // payroll of single states
    {rpt::kTimeSummary1, rpt::kLastJobTimeReport},                   // job and time
    {rpt::kLotNumbersByBinLocation, rpt::kLotNumbersByBinLocation},  // lot numbers by site and bin
};

template <std::size_t N>
bool Holds(const TypeRange (&ranges)[N], std::uint32_t type) {
    return std::ranges::any_of(
        ranges, [type](const TypeRange& range) { return type >= range.first && type <= range.last; });
}

bool ReadPayrollDate(const char* sql, DateType32& out) {
    DBMgr::Statement row(sql);
    if (!row.Step() || row.IsNull(0)) return false;
    out = row.Date(0);
    return true;
}

}  // namespace

bool IsMissingReport(StandardReportType type) { return Holds(kMissingReports, type); }

std::int32_t CheckForPayrollReportTxn(StandardReportType type, std::int32_t) {
    if (!IsMissingReport(type)) return 0;
    Util::TString title = StandardTitleOf(type);
    if (title.IsEmpty()) title = "This report";
    WZInfoMsgO(ParamString("%1 is not part of this program.", {title}));
    return 1;
}

bool GetEarliestPayrollDate(DateType32& out) {
    return ReadPayrollDate("SELECT min(thru_date) FROM line", out);
}
bool GetLatestPayrollDate(DateType32& out) { return ReadPayrollDate("SELECT max(thru_date) FROM line", out); }

BalType GetEstimateInvoicedAmount(std::uint32_t transactionId, TViewType type) {
    if (type != TViewType::Estimate) return refBalEmptyDollar;
    DBMgr::Statement row(
        "SELECT ifnull(sum(abs(amount)), 0) FROM link WHERE type = ? AND role = 1 AND (line_trans = ?2 OR "
        "other_trans = ?2)",
        LinkTypeType::Estimated, transactionId);
    return row.Step() ? row.Money(0) : refBalEmptyDollar;
}

BalType GetEstimateInvoicedPercent(std::uint32_t transactionId, TViewType type) {
    const BalType invoiced = GetEstimateInvoicedAmount(transactionId, type);
    if (!HasValue(invoiced)) return invoiced;
    DBMgr::Statement row("SELECT abs(amount) FROM line WHERE trans_id = ? AND line_no = 0 AND kind = 0",
                         transactionId);
    if (!row.Step() || row.Int(0) == 0) return refBalEmptyDollar;
    BalType percent = BalScaleCut(invoiced, 100, row.Money(0));
    percent.SetMbits(kBalPercent);
    return percent;
}

bool CDispCalcPayrollTax::DisplayCalcPayrollTax() { return false; }

bool StateReportFactory::isValidReport(StandardReportType type) { return Holds(kStateReports, type); }
void StateReportFactory::Begin(ReportDefTag*, StandardReportType) {}
void StateReportFactory::End(StandardReportType) {}
void StateReportFactory::GenerateStateRetirementReport(DateType32, DateType32, StandardReportType) {}
void StateReportFactory::TrackStateTypeDetails(const char*, StandardReportType) {}
Util::TString StateReportFactory::GetLastName(std::uint32_t, StandardReportType) { return {}; }
Util::TString StateReportFactory::GetFirstName(std::uint32_t, StandardReportType) { return {}; }
Util::TString StateReportFactory::GetAccountNum(std::uint32_t, StandardReportType) { return {}; }
BalType StateReportFactory::GetPayrollItemAmount(std::uint32_t, StandardReportType) {
    return refBalEmptyDollar;
}

void CPayRaiseCalcHelper::Begin(ReportDefTag*) {}
void CPayRaiseCalcHelper::End(ReportDefTag*) {}
void CPayRaiseCalcHelper::GeneratePayChangeReportData(DateType32, DateType32) {}
bool CPayRaiseCalcHelper::isFirstTransactionRow(std::uint32_t, std::uint32_t) { return false; }
Util::TString CPayRaiseCalcHelper::GetPreviousRate(std::uint32_t) { return {}; }
Util::TString CPayRaiseCalcHelper::GetPayChange(std::uint32_t) { return {}; }
Util::TString CPayRaiseCalcHelper::GetRateComments(std::uint32_t) { return {}; }
BalType CPayRaiseCalcHelper::GetCurrentRate(std::uint32_t) { return refBalEmptyDollar; }
BalType CPayRaiseCalcHelper::GetTotalAmountPaid(std::uint32_t) { return refBalEmptyDollar; }

void WorkersCompCalcHelper::Begin(ReportDefTag*) {}
void WorkersCompCalcHelper::End(ReportDefTag*) {}
bool WorkersCompCalcHelper::IsWorkersCompReport(const ReportDefTag*) { return false; }
void WorkersCompCalcHelper::ListChanged(EdListTypeType) {}
void WorkersCompCalcHelper::MaybeSignalModFactorRefresh() {}
BalType WorkersCompCalcHelper::GetOvertimePremium(const TargType&) { return refBalEmptyDollar; }
BalType WorkersCompCalcHelper::GetWCWages(const TargType&) { return refBalEmptyDollar; }
BalType WorkersCompCalcHelper::GetWCPremium(const TargType&) { return refBalEmptyDollar; }
BalType WorkersCompCalcHelper::GetWCAdjustedPremium(const TargType&) { return refBalEmptyDollar; }
BalType WorkersCompCalcHelper::GetWCRate(const TargType&) { return refBalEmptyQty; }
BalType WorkersCompCalcHelper::GetModFactorRate(const TargType&) { return refBalEmptyQty; }
