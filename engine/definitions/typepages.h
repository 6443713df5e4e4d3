// The settings and the Display page that report types share, each under its one name; the rows of the tables
// choose one.
#pragma once
#include "engine/report/reportkeys.h"

namespace DDM {

// clang-format off
inline constexpr Pages
    kNoPage              = { 1,  1, 10100},  // "There are no display settings for this report."
    // lists of transaction lines
    kLinesByGroup        = { 4, 10, 10120},
    kLines               = { 4, 10, 10121},
    kPlainLines          = { 4, 10, 10122},
    kOrderLines          = { 4, 10, 10123},
    kListedLines         = { 4, 10, 10124},
    kStockLines          = { 4, 10, 10127},
    kLinesByGroupOnly    = { 4, 10, 10139},  // on one basis
    kLinesWithoutPage    = { 4,  1, 10100},
    kPayChanges          = { 4, 30, 10163},
    kAgingLines          = { 8, 10, 10122},
    kCollectionLines     = { 7, 10, 10122},
    kHistory             = {17, 13, 10125},
    kAuditLines          = { 6, 11, 10128},
    kClosingLines        = {27, 11, 10133},
    kReconciledLines     = {28, 10, 10135},
    kDiscrepancyLines    = {30, 10, 10138},
    kTaxPreparation      = { 5, 10, 10134},
    kTimeLines           = {16, 10, 10126, FiltersPage::Time},
    kLiabilityLines      = { 9, 12, 10130},
    // the company's lists
    kListPage            = { 3, 10, 10124},
    // stock
    kStockSummary        = { 4,  1, 10101},
    kStockByLot          = { 4,  1, 10198},
    kStockBySite         = {19,  1, 10101},
    // summaries
    kResultPage          = {20, 16, 10111},
    kBalancePage         = {18, 14, 10108},
    kTrialBalancePage    = { 2,  2, 10103},
    kCashFlowPage        = { 2,  1, 10131},
    kIncomeTaxPage       = { 2,  1, 10132},
    kCashForecastPage    = {11,  5, 10104},
    kBudgetPage          = {10,  3, 10116},
    kForecastPage        = {10,  4, 10116},
    kCustomSummary       = {25, 22, 10115},
    kNameSummary         = {19, 15, 10109},
    kOpenBalancePage     = {19, 15, 10110},
    kDaysToPayPage       = {19, 15, 10143},
    kItemPurchases       = {19, 15, 10196},
    kEarningsPage        = {19, 18, 10117},
    kSummaryWithoutPage  = {19,  1, 10100},
    kItemSales           = {12, 23, 10105},
    kPlainItemSales      = {12, 23, 10119},
    kSalesBySite         = {12, 23, 10184},
    kAgingPage           = {26, 24, 10118},
    k1099Page            = {24, 21, 10114},
    kReconciliationPage  = {29,  1, 10100},
    kUnrealizedGainsPage = {35, 29, 10183},
    kTimePage            = {21, 17, 10112, FiltersPage::Time},
    kPayrollPage         = {22, 19, 10113},
    kLiabilityPage       = {23, 20, 10129},
    kProfitabilityPage   = {13,  6, 10106},
    kItemProfitPage      = {14,  7, 10199},
    kEstimatesPage       = {15,  8, 10107},
    kWorkInProgressPage  = {15,  9, 10162};
// clang-format on

// A new type with dates and a basis takes kDatedBasis.
inline constexpr Keys kDated = {ReportKeyTag::HasDateSettings}, kBasis = {ReportKeyTag::HasBasisSetting},
                      kDatedBasis = {ReportKeyTag::HasDateSettings, ReportKeyTag::HasBasisSetting,
                                     ReportKeyTag::BasisInRibbon},
                      kDatedBasisNoRibbon = {ReportKeyTag::HasDateSettings, ReportKeyTag::HasBasisSetting},
                      // its wizard asks for the dates
    kBudgetDated = kDatedBasis + ReportKeyTag::NoDateRangeList + ReportKeyTag::NoFromToDates;
inline constexpr const char* kNoCommand = nullptr;

}  // namespace DDM
