// What is known of a report type before there is a report. Types that are described by a class answer for
// themselves.
#include "engine/definitions/ddm.h"
#include "engine/definitions/rptdef.h"
#include "host/foundation/settings.h"

namespace {

// clang-format off
constexpr StandardReportType kWithBasis[] = {
    rpt::kProfitAndLoss, rpt::kProfitAndLossPrevYearComparison, rpt::kProfitAndLossByJob,
    rpt::kProfitAndLossByClass, rpt::kProfitAndLossDetail, rpt::kBalanceSheet,
    rpt::kBalanceSheetPrevYearComparison, rpt::kSummaryBalanceSheet, rpt::kBalanceSheetDetail,
    rpt::kSalesByItemSummary, rpt::kSalesByItemDetail, rpt::kTransactionDetailByAccount,
    rpt::kCustomSummaryOfMenu, rpt::kCustomDetail, rpt::kPayroll, rpt::kTrialBalance, rpt::kFormerBudget1,
    rpt::kGeneralLedger, rpt::kSalesByCustomerSummary, rpt::kSalesByCustomerDetail, rpt::kFormerBudget2,
    rpt::kSalesByRepSummary, rpt::kSalesByRepDetail, rpt::kIncomeByCustomerSummary,
    rpt::kIncomeByCustomerDetail, rpt::kExpensesByVendorSummary, rpt::kExpensesByVendorDetail,
    rpt::kFormerBudget3, rpt::kFormerBudget4, rpt::kIncomeAccountKiroReport, rpt::kEmployeeKiroReport,
    rpt::kItemKiroReport, rpt::kClassKiroReport, rpt::kTermsKiroReport, rpt::kShippingMethodsKiroReport,
    rpt::kCustomerTypeKiroReport, rpt::kVendorTypeKiroReport, rpt::kPaymentMethodsKiroReport,
    rpt::kRegisterKiroReport, rpt::kOpenItemRegisterKiroReport, rpt::kProfitAndLossYtdComparison,
    rpt::kOtherNameKiroReport, rpt::kForecastBankKiroZoom, rpt::kForecastOpenItemsKiroZoom,
    rpt::kSalesTaxVendorKiroReport, rpt::kNetIncomeDetail, rpt::kBalanceAccountKiroReport,
    rpt::kPurchasesByItemSummary, rpt::kPurchasesByItemDetail, rpt::kPurchasesByVendorSummary,
    rpt::kPurchasesByVendorDetail, rpt::kOrderAccountKiroReport, rpt::kIncomeTransactionsByAccount,
    rpt::kBalanceTransactionsByAccount, rpt::kPayrollItemKiroReport, rpt::kPayrollTransactionDetail,
    rpt::kTransactionsByPayrollLiabilityItem, rpt::kFind, rpt::kIncomeTaxSummary, rpt::kJobTypeKiroReport,
    rpt::kIncomeTaxDetail, rpt::kEmployeeEarningsSummary, rpt::kPendingSales, rpt::kIncomeTaxLineByAccount,
    rpt::kBalanceTaxLineByAccount, rpt::kTransactionDetailByCustomer, rpt::kTransactionDetailByVendor,
    rpt::kProfitAndLossKiroZoom, rpt::kCustomSummary, rpt::kCustomerOpenBalance, rpt::kVendorOpenBalance,
    rpt::kPayrollItemDetail, rpt::kUnbilledCostsByJob, rpt::kSalesRepKiroReport,
    rpt::kGeneralJournalTransaction, rpt::kEmployeeStateTaxesDetail, rpt::kOnlineReceivedPayments,
    rpt::kSalesTaxCodeKiroReport, rpt::kSalesTaxLiability, rpt::kSalesTaxRevenueSummary,
    rpt::kSalesTaxRevenueKiroZoom, rpt::kPayrollDetailReview, rpt::kProfitAndLossUnclassified,
    rpt::kCombinedBalanceSheet, rpt::kCombinedProfitAndLoss, rpt::kCombinedTrialBalance,
    rpt::kCombinedSummaryBalanceSheet, rpt::kCombinedBalanceSheetPrevYearComparison,
    rpt::kCombinedProfitAndLossPrevYearComparison, rpt::kCombinedProfitAndLossYtdComparison,
    rpt::kProfitAndLossBudgetPerformance, rpt::kExpensesNotAssignedToJobs,
    rpt::kJobCostsByVendorAndJobDetail, rpt::kJobCostsDetail, rpt::kUnpaidBillsByJob,
    rpt::kUnpaidJobBillsByVendor, rpt::kProfitAndLossBudgetOverview, rpt::kProfitAndLossBudgetVsActual,
    rpt::kBalanceSheetBudgetOverview, rpt::kBalanceSheetBudgetVsActual, rpt::kProfitAndLossForecastOverview,
    rpt::kProfitAndLossForecastVsActual, rpt::kProfitAndLossBudgetVsForecastVsActual,
    rpt::kIncomeTaxPreparation, rpt::kProfitabilityByClass, rpt::kPastDueInvoices,
    rpt::kSummaryOfChargesByItem, rpt::kSummaryOfReceiptsByItem, rpt::kRealizedGainsAndLosses,
    rpt::kUnrealizedGainsAndLosses, rpt::kBalanceSheetByClass, rpt::kInventorySiteKiroReport,
    rpt::kCombinedProfitAndLossByClass, rpt::kCombinedSalesByCustomer, rpt::kInventorySalesBySite,
    rpt::kAverageDaysToPaySummary, rpt::kEmployeePayAdjustmentsHistory, rpt::kNoReportType};
constexpr StandardReportType kWithDates[] = {
    rpt::kProfitAndLoss, rpt::kProfitAndLossPrevYearComparison, rpt::kProfitAndLossByJob,
    rpt::kProfitAndLossByClass, rpt::kProfitAndLossDetail, rpt::kBalanceSheet,
    rpt::kBalanceSheetPrevYearComparison, rpt::kSummaryBalanceSheet, rpt::kBalanceSheetDetail,
    rpt::kCashFlowForecast, rpt::kSalesByItemSummary, rpt::kSalesByItemDetail,
    rpt::kReceivablesAgingSummary, rpt::kReceivablesAgingDetail, rpt::kCollections,
    rpt::kPayablesAgingSummary, rpt::kPayablesAgingDetail, rpt::k1099Summary,
    rpt::kTransactionDetailByAccount, rpt::kTransactionListByCustomer, rpt::kTransactionListByVendor,
    rpt::kCustomDetail, rpt::kMissingChecks, rpt::kPayroll, rpt::kTrialBalance, rpt::kJournal,
    rpt::k1099Detail, rpt::kFormerBudget1, rpt::kGeneralLedger, rpt::kSalesByCustomerSummary,
    rpt::kSalesByCustomerDetail, rpt::kOpenInvoices, rpt::kUnpaidBillsDetail, rpt::kFormerBudget2,
    rpt::kSalesByRepSummary, rpt::kSalesByRepDetail, rpt::kCustomerBalanceSummary,
    rpt::kVendorBalanceSummary, rpt::kCustomerBalanceDetail, rpt::kVendorBalanceDetail,
    rpt::kIncomeByCustomerSummary, rpt::kIncomeByCustomerDetail, rpt::kExpensesByVendorSummary,
    rpt::kExpensesByVendorDetail, rpt::kFormerBudget3, rpt::kFormerBudget4, rpt::kIncomeAccountKiroReport,
    rpt::kCustomerKiroReport, rpt::kVendorKiroReport, rpt::kEmployeeKiroReport, rpt::kItemKiroReport,
    rpt::kClassKiroReport, rpt::kTermsKiroReport, rpt::kShippingMethodsKiroReport,
    rpt::kCustomerTypeKiroReport, rpt::kVendorTypeKiroReport, rpt::kPaymentMethodsKiroReport,
    rpt::kRegisterKiroReport, rpt::kOpenItemRegisterKiroReport, rpt::kReceivablesAgingKiroZoom,
    rpt::kPayablesAgingKiroZoom, rpt::kProfitAndLossYtdComparison, rpt::kOtherNameKiroReport,
    rpt::kForecastBankKiroZoom, rpt::kTransactionJournal, rpt::kForecastOpenItemsKiroZoom,
    rpt::kSalesTaxVendorKiroReport, rpt::kNetIncomeDetail, rpt::kBalanceAccountKiroReport, rpt::kAuditTrail,
    rpt::kPurchasesByItemSummary, rpt::kPurchasesByItemDetail, rpt::kPurchasesByVendorSummary,
    rpt::kPurchasesByVendorDetail, rpt::kStockStatusByItem, rpt::kStockStatusByVendor,
    rpt::kValuationSummary, rpt::kValuationDetail, rpt::kOrderAccountKiroReport,
    rpt::kInventoryItemKiroReport, rpt::kPayrollSummary, rpt::kPayrollLiabilityBalances,
    rpt::kItemTransactionJournal, rpt::kIncomeTransactionsByAccount, rpt::kBalanceTransactionsByAccount,
    rpt::kPayrollItemKiroReport, rpt::kPayrollTransactionDetail, rpt::kTransactionsByPayrollLiabilityItem,
    rpt::kCheckDetail, rpt::kDepositDetail, rpt::kFind, rpt::kIncomeTaxSummary, rpt::kTimeSummary1,
    rpt::kTimeSummary2, rpt::kTimeSummary3, rpt::kJobProfitabilitySummary, rpt::kJobProfitabilityDetail,
    rpt::kJobEstimatesVsActualsSummary, rpt::kJobEstimatesVsActualsDetail, rpt::kItemProfitability,
    rpt::kItemEstimatesVsActuals, rpt::kTimeByJobDetail, rpt::kJobTypeKiroReport, rpt::kJobProfitKiroZoom,
    rpt::kItemProfitKiroZoom, rpt::kTimeKiroZoom, rpt::kTimeSummary4, rpt::kTimeSummary5,
    rpt::kTimeSummary6, rpt::kTimeSummary7, rpt::kEstimatesVsActuals1, rpt::kIncomeTaxDetail,
    rpt::kEmployeeEarningsSummary, rpt::kPendingSales, rpt::kIncomeTaxLineByAccount,
    rpt::kBalanceTaxLineByAccount, rpt::kTransactionListByDate, rpt::kProfitAndLossKiroZoom,
    rpt::kCustomSummary, rpt::kCustomerOpenBalance, rpt::kVendorOpenBalance, rpt::kPayrollItemDetail,
    rpt::kPayrollTransactionsByDate, rpt::kPayrollTransactionsByName, rpt::kUnbilledCostsByJob,
    rpt::kStatementOfCashFlows, rpt::kSalesRepKiroReport, rpt::kOpenPurchaseOrdersByJob,
    rpt::kGeneralJournalTransaction, rpt::kEmployeeStateTaxesDetail, rpt::kOnlineReceivedPayments,
    rpt::kSalesTaxCodeKiroReport, rpt::kEstimatesByJob, rpt::kSalesTaxLiability,
    rpt::kSalesTaxRevenueSummary, rpt::kSalesTaxRevenueKiroZoom, rpt::kPayrollDetailReview,
    rpt::kClosingDateExceptions, rpt::kReconciliationDiscrepancy, rpt::kOpenSalesOrdersByCustomer, rpt::kProfitAndLossUnclassified,
    rpt::kOpenSalesOrdersByItem, rpt::kProfitAndLossBudgetPerformance, rpt::kJournalEntriesOfToday,
    rpt::kPendingBuilds, rpt::kExpensesNotAssignedToJobs, rpt::kJobCostsByVendorAndJobDetail,
    rpt::kJobCostsDetail, rpt::kUnpaidBillsByJob, rpt::kUnpaidJobBillsByVendor,
    rpt::kOpenPurchaseOrdersByVendor, rpt::kOpenPurchaseOrdersByVendorDetail,
    rpt::kProfitAndLossBudgetOverview, rpt::kProfitAndLossBudgetVsActual, rpt::kBalanceSheetBudgetOverview,
    rpt::kBalanceSheetBudgetVsActual, rpt::kProfitAndLossForecastOverview,
    rpt::kProfitAndLossForecastVsActual, rpt::kProfitAndLossBudgetVsForecastVsActual,
    rpt::kIncomeTaxPreparation, rpt::kProfitabilityByClass, rpt::kPastDueInvoices,
    rpt::kSummaryOfChargesByItem, rpt::kSummaryOfReceiptsByItem, rpt::kVoidedDeletedDetail,
    rpt::kVoidedDeletedSummary, rpt::k1099SummaryAllCategories, rpt::kOpenOrdersCustomDetail,
    rpt::kOpenAuthorizations, rpt::kRealizedGainsAndLosses, rpt::kUnrealizedGainsAndLosses,
    rpt::kBalanceSheetByClass, rpt::kStockStatusBySite, rpt::kInventorySiteKiroReport,
    rpt::kPendingBuildsBySite, rpt::kValuationSummaryBySite, rpt::kQuantityOnHandBySite,
    rpt::kAverageDaysToPay, rpt::kInventorySalesBySite, rpt::kOpenPurchaseOrders,
    rpt::kAverageDaysToPaySummary, rpt::kTransactionListBySerialNumber, rpt::kTransactionListByLotNumber,
    rpt::kSerialNumbersInStock, rpt::kSerialNumbersInStockBySite, rpt::kLotNumbersInStock,
    rpt::kLotNumbersInStockBySite, rpt::kItemsByBinLocation, rpt::kFifoCostLotHistoryByItem,
    rpt::kPriceListForCustomer, rpt::kShortageByItem, rpt::kShortageByVendor, rpt::kShortageBySite,
    rpt::kEmployeePayAdjustmentsHistory, rpt::kInventoryAgingSummary, rpt::kInventoryAgingDetail,
    rpt::kInventoryExpirationStatus, rpt::kStockStatusByLotNumber, rpt::kInventoryTurnoverByItem};
constexpr StandardReportType kGraphs[] = {
    rpt::kIncomeAndExpenseGraph, rpt::kNetWorthGraph, rpt::kBudgetVsActualGraph, rpt::kSalesGraph,
    rpt::kNetIncomeByJobGraph, rpt::kNetIncomeByClassGraph, rpt::kSalesByCustomerGraph,
    rpt::kSalesByRepGraph, rpt::kBudgetByJobGraph, rpt::kBudgetByClassGraph, rpt::kReceivablesGraph,
    rpt::kPayablesGraph};
constexpr StandardReportType kKiroReports[] = {
    rpt::kIncomeAccountKiroReport, rpt::kCustomerKiroReport, rpt::kVendorKiroReport,
    rpt::kEmployeeKiroReport, rpt::kItemKiroReport, rpt::kClassKiroReport, rpt::kTermsKiroReport,
    rpt::kShippingMethodsKiroReport, rpt::kCustomerTypeKiroReport, rpt::kVendorTypeKiroReport,
    rpt::kPaymentMethodsKiroReport, rpt::kRegisterKiroReport, rpt::kOpenItemRegisterKiroReport,
    rpt::kOtherNameKiroReport, rpt::kSalesTaxVendorKiroReport, rpt::kBalanceAccountKiroReport,
    rpt::kOrderAccountKiroReport, rpt::kInventoryItemKiroReport, rpt::kPayrollItemKiroReport,
    rpt::kJobTypeKiroReport, rpt::kCustomerOpenBalance, rpt::kVendorOpenBalance, rpt::kSalesRepKiroReport,
    rpt::kSalesTaxCodeKiroReport, rpt::kEstimatesByJob, rpt::kOpenSalesOrdersByCustomer,
    rpt::kOpenSalesOrdersByItem, rpt::kInventorySiteKiroReport};
// clang-format on

bool Answer(StandardReportType type, DDM::ReportKeyTag key, std::span<const StandardReportType> types) {
    if (const auto* definition = DDM::ReportDefinitionManager::Instance().GetReportDefinition(type)) {
        return definition->GetBooleanProperty(key);
    }
    return std::ranges::find(types, type) != types.end();
}

}  // namespace

bool ContainsBasisSetting(StandardReportType type) {
    return Answer(type, DDM::ReportKeyTag::HasBasisSetting, kWithBasis);
}
bool ContainsDateSetting(StandardReportType type) {
    return Answer(type, DDM::ReportKeyTag::HasDateSettings, kWithDates) ||
           StateReportFactory::isValidReport(type);
}
bool IsGraphReport(StandardReportType type) { return Answer(type, DDM::ReportKeyTag::IsGraph, kGraphs); }
bool IsKiroReport(StandardReportType type) {
    return Answer(type, DDM::ReportKeyTag::IsKiroReport, kKiroReports);
}

// ---- What the company uses

bool UOMUnitColumnIsEnabled() {
    const int units = PrefsTag::Current().GetUoMFeature();
    return units == 1 || units == 2;
}

bool HasPayrollItemsForAccount() {
    const PrefsTag& prefs = PrefsTag::Current();
    constexpr int kSlots = 10;
    for (int slot = 0; slot < kSlots; ++slot) {
        if (prefs.GetPRWage(slot).IsValid() || prefs.GetPRWH(slot).IsValid() ||
            prefs.GetPRTax(slot).IsValid()) {
            return true;
        }
    }
    return false;
}

bool IsInventoryRowCollapseEnabled() {
    static const bool enabled =
        KillSwitchHelper::IsFeatureEnabled("InventoryReportEnhancements", "RowCollapseEnabledInventory");
    return enabled;
}
