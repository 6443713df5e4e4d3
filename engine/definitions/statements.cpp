// Summary reports over accounts: profit and loss, balance sheets, cash flow, budgets and forecasts, and the
// reports behind the graphs.
#include "engine/definitions/initialisers.h"
#include "engine/definitions/standardreports.h"
#include "engine/transactions/rpttx.h"
#include "host/shell/notifications.h"
#include "host/shell/reporttypes.h"
#include "ui/window/layouttoolbars.h"

namespace stdreports {
namespace {
using namespace axis;
using namespace DDM;
using enum ReportKeyTag;

// ---- Exceptions

bool TellFirstProfitAndLoss(ReportDefTag* def, ReportDefTag*) {
    if (!def->defOnly) {
        CNotify<CNotifyNudgeHighlighter>::NotifyAll(CNotifyNudgeHighlighter{"PandLStdReportOpen", 0, {}});
    }
    return true;
}

bool MarkCashFlowStatement(ReportDefTag* def, ReportDefTag*) {
    def->cashFlowStatement = true;
    return true;
}

// ---- What whole groups have in common

constexpr ProgramFeatureBucket kCompany = ProgramFeatureBucket::Company;
constexpr int kBudgetDates = 1542;  // the date choices without "All"
constexpr int kComingDates = 1543;  // next week to next year

constexpr Settings IncomeAndExpense(Settings set) {
    set.basis = kCompanyBasis;
    set.filter.accounts = kIncomeExpenseAccounts;
    return set;
}
constexpr Settings ProfitAndLoss(Settings set = {}) {
    if (set.columnList == kNoColumnChoice) set.columnList = kPeriodsNamesItems;
    return IncomeAndExpense(set);
}
constexpr Settings AsOfDate(Settings set) {
    set.basis = kCompanyBasis;
    set.bits.Set(RptBit::BalanceReport);
    return set;
}
constexpr Settings BalanceSheet(Settings set = {}) {
    set.columnList = kPeriods;
    set.prepare = WatchBalanceOfBooks;
    return AsOfDate(set);
}
constexpr Settings Budget(Settings set) {
    set.dateList = kBudgetDates;
    set.bits.Set(RptBit::EmptyDatesToday);
    set.callback = BudgetRptCallBack;
    return set;
}
constexpr Settings ProfitAndLossBudget(Settings set) {
    set.columnList = kBudgetPeriods;
    return Budget(IncomeAndExpense(set));
}
constexpr Settings BalanceBudget(Settings set) {
    set.columnList = kBalanceBudgetPeriods;
    return Budget(AsOfDate(set));
}
constexpr Settings Graph(Settings set) {
    if (set.columnList == kNoColumnChoice) set.columnList = kPeriods;
    set.basis = kCompanyBasis;
    set.bits.Set(RptBit::KeepSinglePeriod);
    return set;
}
constexpr Settings BudgetGraph(Settings set) {
    set.columnList = kPeriodsAccountsNames;
    set.compare = {.budget = true, .overBudget = true};
    set.bits.Set(RptBit::DateTotalColumn);
    set.bits2.Set(RptBit2::BlankNewAmounts);
    set.filter.accounts = kIncomeExpenseAccounts;
    return Budget(Graph(set));
}

constexpr CompareColTag kAgainstLastYear = {
    .prevYear = true, .prevYearPctChange = true, .prevYearChange = true};
constexpr Filter kItemsSold = {.items = kTradedItems, .itemLines = true, .side = kSalesSide};

// ---- The reports

// clang-format off
constexpr StandardReport kRows[] = {
    // Profit & Loss
    {rpt::kProfitAndLoss, {"pandl_standard", kResultPage, kDatedBasis + AnalysisLink},
     RT_SUMMARY, {kIncomeExpense}, {kSummary}, kDefaultDates, rpt::kProfitAndLossKiroZoom,
     kCompany, DoSummaryToolbar, "HAP_REPORTS_STDREP_PANDL_STD",
     ProfitAndLoss({.finish = TellFirstProfitAndLoss})},
    // Profit & Loss YTD Comparison
    {rpt::kProfitAndLossYtdComparison, {"pandl_ytd_comparison", kResultPage, kDatedBasis + AnalysisLink},
     RT_SUMMARY, {kIncomeExpense}, {kSummary}, kDefaultDates, rpt::kProfitAndLossKiroZoom,
     kCompany, DoSummaryToolbar, "HAP_REPORT_PL_YTD", ProfitAndLoss({.compare = {.ytd = true}})},
    // Profit & Loss Prev Year Comparison
    {rpt::kProfitAndLossPrevYearComparison, {"pandl_prev_year_comparison", kResultPage, kDatedBasis + AnalysisLink},
     RT_SUMMARY, {kIncomeExpense}, {kSummary}, kYearToDate, rpt::kProfitAndLossKiroZoom,
     kCompany, DoSummaryToolbar, "HAP_REPORT_PL_COMP", ProfitAndLoss({.compare = kAgainstLastYear})},
    // Profit & Loss by Job
    {rpt::kProfitAndLossByJob, {"pandl_job", kResultPage, kDatedBasis + TellsOfJobs + AnalysisLink + ActiveNameFilter},
     RT_SUMMARY, {kIncomeExpense}, {kCustomers}, kYearToDate, rpt::kProfitAndLossKiroZoom,
     kCompany, DoSummaryToolbar, "HAP_REPORT_PL_JOB", ProfitAndLoss({.filter = {.names = kCustomerNames}})},
    // Profit & Loss by Class
    {rpt::kProfitAndLossByClass, {"pandl_class", kResultPage, kDatedBasis + AnalysisLink},
     RT_SUMMARY, {kIncomeExpense}, {kClasses}, kYearToDate, rpt::kProfitAndLossKiroZoom,
     kCompany, DoSummaryToolbar, "HAP_REPORTS_STDREP_PANDL_CLASS", ProfitAndLoss()},
    // Profit & Loss Unclassified
    {rpt::kProfitAndLossUnclassified, {"pandl_unclassified_smry", kResultPage, kDatedBasis + AnalysisLink},
     RT_SUMMARY, {kIncomeExpense}, {kSummary}, kDefaultDates, rpt::kProfitAndLossKiroZoom,
     kCompany, DoSummaryToolbar, "HAP_REPORT_PL_UNCLASSIFIED_SUMMARY",
     ProfitAndLoss({.filter = {.withoutClass = true}})},
    // Profitability by Class
    {rpt::kProfitabilityByClass, {"profitability_class", kResultPage, kDatedBasis},
     RT_SUMMARY, {kIncomeExpense}, {kClasses}, kMonthToDate, rpt::kProfitAndLossKiroZoom,
     kCompany, DoSummaryToolbar, "HAP_REPORT_PROFITABILITY_CLASS", ProfitAndLoss()},

    // Profit & Loss Budget Overview
    {rpt::kProfitAndLossBudgetOverview, {kNoCommand, kBudgetPage, kBudgetDated},
     RT_SUMMARY, {kIncomeExpense}, {axis::kMonths}, kThisYear, rpt::kCustomDetail,
     kCompany, DoBudgetToolbar, "HAP_REPORT_PL_BUDGET_OVERVIEW",
     ProfitAndLossBudget({.compare = {.noActual = true, .budget = true}, .landscape = true})},
    // Profit & Loss Budget vs. Actual
    {rpt::kProfitAndLossBudgetVsActual, {kNoCommand, kBudgetPage, kBudgetDated},
     RT_SUMMARY, {kIncomeExpense}, {axis::kMonths}, kMonthToDate, rpt::kProfitAndLossKiroZoom,
     kCompany, DoBudgetToolbar, "HAP_REPORT_PL_BUDGET_VS_ACTUAL",
     ProfitAndLossBudget({.compare = {.budget = true, .overBudget = true, .pctOfBudget = true},
         .landscape = true})},
    // Profit & Loss Budget Performance
    {rpt::kProfitAndLossBudgetPerformance, {kNoCommand, kBudgetPage, kBudgetDated},
     RT_SUMMARY, {kIncomeExpense}, {kSummary}, kThisMonth, rpt::kProfitAndLossKiroZoom,
     kCompany, DoBudgetToolbar, "HAP_REPORT_PL_BUDGET_COMPARISON",
     ProfitAndLossBudget({.compare = {.ytd = true, .budget = true, .ytdBudget = true, .annualBudget = true},
         .budget = 64, .landscape = true})},
    // Profit & Loss Forecast Overview
    {rpt::kProfitAndLossForecastOverview, {kNoCommand, kForecastPage, kBudgetDated},
     RT_SUMMARY, {kIncomeExpense}, {axis::kMonths}, kThisYear, rpt::kCustomDetail,
     kCompany, DoBudgetToolbar, "HAP_REPORT_FORECAST",
     ProfitAndLossBudget({.compare = {.noActual = true, .forecast = true}})},
    // Profit & Loss Forecast vs. Actual
    {rpt::kProfitAndLossForecastVsActual, {kNoCommand, kForecastPage, kBudgetDated},
     RT_SUMMARY, {kIncomeExpense}, {axis::kMonths}, kYearToDate, rpt::kProfitAndLossKiroZoom,
     kCompany, DoBudgetToolbar, "HAP_REPORT_PL_FORCAST",
     ProfitAndLossBudget({.compare = {.overBudget = true, .pctOfBudget = true, .forecast = true}})},
    // Profit & Loss Budget vs. Forecast vs. Actual
    {rpt::kProfitAndLossBudgetVsForecastVsActual, {kNoCommand, kForecastPage, kDatedBasis},
     RT_SUMMARY, {kIncomeExpense}, {axis::kMonths}, kYearToDate, rpt::kProfitAndLossKiroZoom,
     kCompany, DoBudgetToolbar, "HAP_REPORTS_STDREP_PANDL_BUDGET_FORECAST",
     ProfitAndLossBudget({.compare = {.budget = true, .forecast = true}})},

    // Balance Sheet
    {rpt::kBalanceSheet, {"bs_standard", kBalancePage, kDatedBasis},
     RT_SUMMARY, {kBalanceSheet, kIncludeNonZero}, {kSummary}, kYearToDate, rpt::kTransactionDetailByAccount,
     kCompany, DoSummaryToolbarOneDate, "HAP_REPORT_BS_STD", BalanceSheet()},
    // Balance Sheet Prev Year Comparison
    {rpt::kBalanceSheetPrevYearComparison, {"bs_comparison", kBalancePage, kDatedBasis},
     RT_SUMMARY, {kBalanceSheet, kIncludeNonZero}, {kSummary}, kYearToDate, rpt::kTransactionDetailByAccount,
     kCompany, DoSummaryToolbarOneDate, "HAP_REPORT_BS_COMP",
     BalanceSheet({.compare = kAgainstLastYear, .landscape = true})},
    // Summary Balance Sheet
    {rpt::kSummaryBalanceSheet, {"bs_summary", kBalancePage, kDatedBasis},
     RT_SUMMARY, {kSummaryBalanceSheet, kIncludeNonZero}, {kSummary}, kYearToDate, rpt::kTransactionDetailByAccount,
     kCompany, DoSummaryToolbarOneDate, "HAP_REPORT_BS_SUMMARY", BalanceSheet()},
    // Balance Sheet Budget Overview
    {rpt::kBalanceSheetBudgetOverview, {kNoCommand, kBudgetPage, kDatedBasis},
     RT_SUMMARY, {kBalanceSheet}, {axis::kMonths}, kThisYear, rpt::kCustomDetail,
     kCompany, DoBudgetToolbar, "HAP_REPORT_BS_BUDGET_OVERVIEW",
     BalanceBudget({.compare = {.noActual = true, .budget = true}})},
    // Balance Sheet Budget vs. Actual
    {rpt::kBalanceSheetBudgetVsActual, {kNoCommand, kBudgetPage, kDatedBasis},
     RT_SUMMARY, {kBalanceSheet}, {axis::kMonths}, kYearToDate, rpt::kTransactionDetailByAccount,
     kCompany, DoBudgetToolbar, "HAP_REPORT_BS_BUDGET_VS_ACTUAL",
     BalanceBudget({.compare = {.budget = true, .overBudget = true, .pctOfBudget = true}})},

    // Statement of Cash Flows
    {rpt::kStatementOfCashFlows, {"cashflow_statement", kCashFlowPage, kDated},
     RT_SUMMARY, {kCashFlow, kIncludeNonZero}, {kSummary}, kYearToDate, rpt::kTransactionDetailByAccount,
     kCompany, DoSummaryToolbarNoCol, "HAP_REPORT_CASHFLOW_STD",
     {.bits = {RptBit::NoCollapseRows, RptBit::FlatAccounts}, .bits2 = {RptBit2::SearchBelowAccounts},
         .prepare = MarkCashFlowStatement}},
    // Cash Flow Forecast
    {rpt::kCashFlowForecast, {"cashflow_forecast", kCashForecastPage, kDated},
     RT_FORECAST, {kForecastWeeks, kIncludeAll}, {kForecast, kIncludeAll}, kNext4Weeks, rpt::kCustomDetail,
     kCompany, DoCFFToolbar, "HAP_REPORT_CASHFLOW_FORECAST",
     {.dateList = kComingDates, .specifics = kForecastSpecifics, .bits = kRegenOnEveryChange,
         .filter = {.accounts = kForecastAccounts}}},
    // Trial Balance
    {rpt::kTrialBalance, {"trial_balance", kTrialBalancePage, kDatedBasis},
     RT_SUMMARY, {kAccounts}, {kSummary}, kLastMonth, rpt::kTransactionDetail,
     kCompany, DoSummaryToolbarNoCol, "HAP_REPORT_TRIAL_BALANCE",
     AsOfDate({.subColumns = kDebitCredit, .bits = {RptBit::DebitCreditNetting, RptBit::FlatAccounts}})},
    // Custom Summary Report, from the menu and from the report center
    {rpt::kCustomSummaryOfMenu, {kNoCommand, kCustomSummary, kDatedBasisNoRibbon},
     RT_SUMMARY, {kIncomeExpense}, {kSummary}, kDefaultDates, rpt::kCustomDetail,
     kCompany, DoSmryRptToolbar, "HAP_REPORT_SUMMARY",
     IncomeAndExpense({.bits = {RptBit::CustomizeOnOpen}, .byClass = true})},
    {rpt::kCustomSummary, {"rpt_custom_summary", kCustomSummary, kDatedBasis},
     RT_SUMMARY, {kIncomeExpense}, {kSummary}, kDefaultDates, rpt::kCustomDetail,
     kCompany, DoSmryRptToolbar, "HAP_REPORT_CUSTOM_REPORT",
     IncomeAndExpense({.bits = {RptBit::CustomizeOnOpen}, .byClass = true})},
    // Income Tax Summary
    {rpt::kIncomeTaxSummary, {"income_tax_summary", kIncomeTaxPage, kDatedBasis + TellsOfTaxes + TaxReturn},
     RT_SUMMARY, {kTaxLines}, {kSummary}, kLastYear, rpt::kBalanceTaxLineByAccount,
     kCompany, DoSummaryToolbarNoCol, "HAP_REPORT_INCOMETAX_SUMMARY",
     AsOfDate({.columnList = kPeriods, .calendar = kTaxYear, .bits = {RptBit::NoCollapseRows},
         .bits2 = {RptBit2::NoAsOfTitles}})},

    // Income & Expense Graph
    {rpt::kIncomeAndExpenseGraph, {kNoCommand, kNoPage, {IsGraph}},
     RT_SUMMARY, {kIncomeExpenseGraph}, {axis::kMonths}, kYearToDate, rpt::kCustomDetail,
     kCompany, DoSummaryToolbar, "HAP_REPORTS_STDREP_GRAPHINCEXP",
     Graph({.filter = {.accounts = kIncomeExpenseAccounts}})},
    // Net Worth Graph
    {rpt::kNetWorthGraph, {kNoCommand, kNoPage, {IsGraph}},
     RT_SUMMARY, {kNetWorthGraph}, {axis::kMonths}, kYearToDate, rpt::kCustomDetail,
     kCompany, DoSummaryToolbarOneDate, "HAP_REPORTS_STDREP_GRAPHBALSHEET",
     Graph({.bits = {RptBit::BalanceReport}})},
    // Budget vs. Actual Graph
    {rpt::kBudgetVsActualGraph, {kNoCommand, kNoPage, {IsGraph}},
     RT_SUMMARY, {kBudgetGraph}, {axis::kMonths}, kYearToDate, rpt::kCustomDetail,
     kCompany, DoBudgetToolbar, "HAP_GRAPH_BUDGET", BudgetGraph({.budget = 64})},
    // Sales Graph
    {rpt::kSalesGraph, {kNoCommand, kNoPage, {IsGraph}},
     RT_SUMMARY, {kItemGraph}, {axis::kMonths}, kYearToDate, rpt::kCustomDetail,
     kCompany, DoSummaryToolbar, "HAP_REPORT_GRAPH_SALES_BY_ITEM",
     Graph({.compare = {.qty = true}, .filter = {.items = kTradedItems, .itemLines = true,
         .side = kSalesSide, .noCostLines = true}})},
    // Net Income by Job
    {rpt::kNetIncomeByJobGraph, {kNoCommand, kNoPage, {IsGraph}},
     RT_SUMMARY, {kCustomers}, {axis::kMonths}, kThisYear, rpt::kCustomDetail,
     kCompany, DoSummaryToolbar, "HAP_GRAPH_INC_EXP_BY_JOB",
     Graph({.subColumns = kIncomeExpenseSummary, .filter = {.accounts = kIncomeExpenseAccounts,
         .names = kCustomerNames}})},
    // Net Income by Class
    {rpt::kNetIncomeByClassGraph, {kNoCommand, kNoPage, {IsGraph}},
     RT_SUMMARY, {kClasses}, {axis::kMonths}, kThisYear, rpt::kCustomDetail,
     kCompany, DoSummaryToolbar, "HAP_GRAPH_INC_EXP_BY_CLASS",
     Graph({.subColumns = kIncomeExpenseSummary, .filter = {.accounts = kIncomeExpenseAccounts}})},
    // Items Sold by Customer
    {rpt::kSalesByCustomerGraph, {kNoCommand, kNoPage, {IsGraph}},
     RT_SUMMARY, {kCustomers}, {axis::kMonths}, kThisYear, rpt::kCustomDetail,
     kCompany, DoSummaryToolbar, "HAP_GRAPH_SALES_BY_CUSTOMER", Graph({.filter = kItemsSold})},
    // Items Sold by Employee
    {rpt::kSalesByRepGraph, {kNoCommand, kNoPage, {IsGraph}},
     RT_SUMMARY, {kSalesReps}, {axis::kMonths}, kThisYear, rpt::kCustomDetail,
     kCompany, DoSummaryToolbar, "HAP_GRAPH_SALES_BY_REP", Graph({.filter = kItemsSold})},
    // Budget by Job
    {rpt::kBudgetByJobGraph, {kNoCommand, kNoPage, {IsGraph}},
     RT_SUMMARY, {kCustomers}, {axis::kMonths}, kThisYear, rpt::kCustomDetail,
     kCompany, DoBudgetToolbar, "HAP_GRAPH_BUDGET_BY_JOB",
     BudgetGraph({.budget = 66, .filter = {.names = kCustomerNames}})},
    // Budget by Class
    {rpt::kBudgetByClassGraph, {kNoCommand, kNoPage, {IsGraph}},
     RT_SUMMARY, {kClasses}, {axis::kMonths}, kThisYear, rpt::kCustomDetail,
     kCompany, DoBudgetToolbar, "HAP_GRAPH_BUDGET_BY_CLASS", BudgetGraph({.budget = 65})},
};
// clang-format on
}  // namespace

const std::span<const StandardReport> kStatements = kRows;

}  // namespace stdreports
