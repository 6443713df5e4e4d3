// Summary reports over accounts: profit and loss, balance sheets, cash flow, budgets and forecasts, and the
// reports behind the graphs.
#include "engine/definitions/src/initialisers.h"
#include "engine/definitions/standardreports.h"
#include "engine/transactions/rpttx.h"
#include "host/shell/notifications.h"
#include "ui/window/layouttoolbars.h"

namespace stdreports {
namespace {
using namespace axis;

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
    {  0, RT_SUMMARY,     {kIncomeExpense},                    {kSummary},              kDefaultDates, 230,
     kCompany, DoSummaryToolbar, "HAP_REPORTS_STDREP_PANDL_STD",
     ProfitAndLoss({.finish = TellFirstProfitAndLoss})},
    // Profit & Loss YTD Comparison
    { 76, RT_SUMMARY,     {kIncomeExpense},                    {kSummary},              kDefaultDates, 230,
     kCompany, DoSummaryToolbar, "HAP_REPORT_PL_YTD", ProfitAndLoss({.compare = {.ytd = true}})},
    // Profit & Loss Prev Year Comparison
    {  1, RT_SUMMARY,     {kIncomeExpense},                    {kSummary},              kYearToDate,   230,
     kCompany, DoSummaryToolbar, "HAP_REPORT_PL_COMP", ProfitAndLoss({.compare = kAgainstLastYear})},
    // Profit & Loss by Job
    {  2, RT_SUMMARY,     {kIncomeExpense},                    {kCustomers},            kYearToDate,   230,
     kCompany, DoSummaryToolbar, "HAP_REPORT_PL_JOB", ProfitAndLoss({.filter = {.names = kCustomerNames}})},
    // Profit & Loss by Class
    {  3, RT_SUMMARY,     {kIncomeExpense},                    {kClasses},              kYearToDate,   230,
     kCompany, DoSummaryToolbar, "HAP_REPORTS_STDREP_PANDL_CLASS", ProfitAndLoss()},
    // Profit & Loss Unclassified
    {259, RT_SUMMARY,     {kIncomeExpense},                    {kSummary},              kDefaultDates, 230,
     kCompany, DoSummaryToolbar, "HAP_REPORT_PL_UNCLASSIFIED_SUMMARY",
     ProfitAndLoss({.filter = {.withoutClass = true}})},
    // Profitability by Class
    {298, RT_SUMMARY,     {kIncomeExpense},                    {kClasses},              kMonthToDate,  230,
     kCompany, DoSummaryToolbar, "HAP_REPORT_PROFITABILITY_CLASS", ProfitAndLoss()},

    // Profit & Loss Budget Overview
    {287, RT_SUMMARY,     {kIncomeExpense},                    {axis::kMonths},         kThisYear,     23,
     kCompany, DoBudgetToolbar, "HAP_REPORT_PL_BUDGET_OVERVIEW",
     ProfitAndLossBudget({.compare = {.noActual = true, .budget = true}, .landscape = true})},
    // Profit & Loss Budget vs. Actual
    {288, RT_SUMMARY,     {kIncomeExpense},                    {axis::kMonths},         kMonthToDate,  230,
     kCompany, DoBudgetToolbar, "HAP_REPORT_PL_BUDGET_VS_ACTUAL",
     ProfitAndLossBudget({.compare = {.budget = true, .overBudget = true, .pctOfBudget = true},
         .landscape = true})},
    // Profit & Loss Budget Performance
    {273, RT_SUMMARY,     {kIncomeExpense},                    {kSummary},              kThisMonth,    230,
     kCompany, DoBudgetToolbar, "HAP_REPORT_PL_BUDGET_COMPARISON",
     ProfitAndLossBudget({.compare = {.ytd = true, .budget = true, .ytdBudget = true, .annualBudget = true},
         .budget = 64, .landscape = true})},
    // Profit & Loss Forecast Overview
    {291, RT_SUMMARY,     {kIncomeExpense},                    {axis::kMonths},         kThisYear,     23,
     kCompany, DoBudgetToolbar, "HAP_REPORT_FORECAST",
     ProfitAndLossBudget({.compare = {.noActual = true, .forecast = true}})},
    // Profit & Loss Forecast vs. Actual
    {292, RT_SUMMARY,     {kIncomeExpense},                    {axis::kMonths},         kYearToDate,   230,
     kCompany, DoBudgetToolbar, "HAP_REPORT_PL_FORCAST",
     ProfitAndLossBudget({.compare = {.overBudget = true, .pctOfBudget = true, .forecast = true}})},
    // Profit & Loss Budget vs. Forecast vs. Actual
    {294, RT_SUMMARY,     {kIncomeExpense},                    {axis::kMonths},         kYearToDate,   230,
     kCompany, DoBudgetToolbar, "HAP_REPORTS_STDREP_PANDL_BUDGET_FORECAST",
     ProfitAndLossBudget({.compare = {.budget = true, .forecast = true}})},

    // Balance Sheet
    {  5, RT_SUMMARY,     {kBalanceSheet, kIncludeNonZero},    {kSummary},              kYearToDate,   19,
     kCompany, DoSummaryToolbarOneDate, "HAP_REPORT_BS_STD", BalanceSheet()},
    // Balance Sheet Prev Year Comparison
    {  6, RT_SUMMARY,     {kBalanceSheet, kIncludeNonZero},    {kSummary},              kYearToDate,   19,
     kCompany, DoSummaryToolbarOneDate, "HAP_REPORT_BS_COMP",
     BalanceSheet({.compare = kAgainstLastYear, .landscape = true})},
    // Summary Balance Sheet
    {  7, RT_SUMMARY,     {kSummaryBalanceSheet, kIncludeNonZero}, {kSummary},              kYearToDate,   19,
     kCompany, DoSummaryToolbarOneDate, "HAP_REPORT_BS_SUMMARY", BalanceSheet()},
    // Balance Sheet Budget Overview
    {289, RT_SUMMARY,     {kBalanceSheet},                     {axis::kMonths},         kThisYear,     23,
     kCompany, DoBudgetToolbar, "HAP_REPORT_BS_BUDGET_OVERVIEW",
     BalanceBudget({.compare = {.noActual = true, .budget = true}})},
    // Balance Sheet Budget vs. Actual
    {290, RT_SUMMARY,     {kBalanceSheet},                     {axis::kMonths},         kYearToDate,   19,
     kCompany, DoBudgetToolbar, "HAP_REPORT_BS_BUDGET_VS_ACTUAL",
     BalanceBudget({.compare = {.budget = true, .overBudget = true, .pctOfBudget = true}})},

    // Statement of Cash Flows
    {238, RT_SUMMARY,     {kCashFlow, kIncludeNonZero},        {kSummary},              kYearToDate,   19,
     kCompany, DoSummaryToolbarNoCol, "HAP_REPORT_CASHFLOW_STD",
     {.bits = {RptBit::NoCollapseRows, RptBit::FlatAccounts}, .bits2 = {RptBit2::SearchBelowAccounts},
         .prepare = MarkCashFlowStatement}},
    // Cash Flow Forecast
    {  9, RT_FORECAST,    {kForecastWeeks, kIncludeAll},       {kForecast, kIncludeAll}, kNext4Weeks,   23,
     kCompany, DoCFFToolbar, "HAP_REPORT_CASHFLOW_FORECAST",
     {.dateList = kComingDates, .specifics = kForecastSpecifics, .bits = kRegenOnEveryChange,
         .filter = {.accounts = kForecastAccounts}}},
    // Trial Balance
    { 27, RT_SUMMARY,     {kAccounts},                         {kSummary},              kLastMonth,    60,
     kCompany, DoSummaryToolbarNoCol, "HAP_REPORT_TRIAL_BALANCE",
     AsOfDate({.subColumns = kDebitCredit, .bits = {RptBit::DebitCreditNetting, RptBit::FlatAccounts}})},
    // Custom Summary Report, from the menu and from the report center
    { 22, RT_SUMMARY,     {kIncomeExpense},                    {kSummary},              kDefaultDates, 23,
     kCompany, DoSmryRptToolbar, "HAP_REPORT_SUMMARY",
     IncomeAndExpense({.bits = {RptBit::CustomizeOnOpen}, .byClass = true})},
    {231, RT_SUMMARY,     {kIncomeExpense},                    {kSummary},              kDefaultDates, 23,
     kCompany, DoSmryRptToolbar, "HAP_REPORT_CUSTOM_REPORT",
     IncomeAndExpense({.bits = {RptBit::CustomizeOnOpen}, .byClass = true})},
    // Income Tax Summary
    {119, RT_SUMMARY,     {kTaxLines},                         {kSummary},              kLastYear,     205,
     kCompany, DoSummaryToolbarNoCol, "HAP_REPORT_INCOMETAX_SUMMARY",
     AsOfDate({.columnList = kPeriods, .calendar = kTaxYear, .bits = {RptBit::NoCollapseRows}})},

    // Income & Expense Graph
    { 29, RT_SUMMARY,     {kIncomeExpenseGraph},               {axis::kMonths},         kYearToDate,   23,
     kCompany, DoSummaryToolbar, "HAP_REPORTS_STDREP_GRAPHINCEXP",
     Graph({.filter = {.accounts = kIncomeExpenseAccounts}})},
    // Net Worth Graph
    { 30, RT_SUMMARY,     {kNetWorthGraph},                    {axis::kMonths},         kYearToDate,   23,
     kCompany, DoSummaryToolbarOneDate, "HAP_REPORTS_STDREP_GRAPHBALSHEET",
     Graph({.bits = {RptBit::BalanceReport}})},
    // Budget vs. Actual Graph
    { 31, RT_SUMMARY,     {kBudgetGraph},                      {axis::kMonths},         kYearToDate,   23,
     kCompany, DoBudgetToolbar, "HAP_GRAPH_BUDGET", BudgetGraph({.budget = 64})},
    // Sales Graph
    { 32, RT_SUMMARY,     {kItemGraph},                        {axis::kMonths},         kYearToDate,   23,
     kCompany, DoSummaryToolbar, "HAP_REPORT_GRAPH_SALES_BY_ITEM",
     Graph({.compare = {.qty = true}, .filter = {.items = kTradedItems, .itemLines = true,
         .side = kSalesSide, .noCostLines = true}})},
    // Net Income by Job
    { 33, RT_SUMMARY,     {kCustomers},                        {axis::kMonths},         kThisYear,     23,
     kCompany, DoSummaryToolbar, "HAP_GRAPH_INC_EXP_BY_JOB",
     Graph({.subColumns = kIncomeExpenseSummary, .filter = {.accounts = kIncomeExpenseAccounts,
         .names = kCustomerNames}})},
    // Net Income by Class
    { 34, RT_SUMMARY,     {kClasses},                          {axis::kMonths},         kThisYear,     23,
     kCompany, DoSummaryToolbar, "HAP_GRAPH_INC_EXP_BY_CLASS",
     Graph({.subColumns = kIncomeExpenseSummary, .filter = {.accounts = kIncomeExpenseAccounts}})},
    // Items Sold by Customer
    { 35, RT_SUMMARY,     {kCustomers},                        {axis::kMonths},         kThisYear,     23,
     kCompany, DoSummaryToolbar, "HAP_GRAPH_SALES_BY_CUSTOMER", Graph({.filter = kItemsSold})},
    // Items Sold by Employee
    { 36, RT_SUMMARY,     {kSalesReps},                        {axis::kMonths},         kThisYear,     23,
     kCompany, DoSummaryToolbar, "HAP_GRAPH_SALES_BY_REP", Graph({.filter = kItemsSold})},
    // Budget by Job
    { 37, RT_SUMMARY,     {kCustomers},                        {axis::kMonths},         kThisYear,     23,
     kCompany, DoBudgetToolbar, "HAP_GRAPH_BUDGET_BY_JOB",
     BudgetGraph({.budget = 66, .filter = {.names = kCustomerNames}})},
    // Budget by Class
    { 38, RT_SUMMARY,     {kClasses},                          {axis::kMonths},         kThisYear,     23,
     kCompany, DoBudgetToolbar, "HAP_GRAPH_BUDGET_BY_CLASS", BudgetGraph({.budget = 65})},
};
// clang-format on
}  // namespace

const std::span<const StandardReport> kStatements = kRows;

}  // namespace stdreports
