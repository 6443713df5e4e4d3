#include "engine/definitions/ddm.h"
#include "host/business/workfacts.h"
#include "ui/properties/agingproperties.h"
#include "ui/properties/datedproperties.h"
#include "ui/properties/jobproperties.h"
#include "ui/properties/otherproperties.h"
#include "ui/properties/tripproperties.h"

// Which settings class a report has.
namespace {

using SettingsPtr = std::unique_ptr<CReportProperties>;
using Maker = SettingsPtr(ReportDefTag* report);

template <class Family>
SettingsPtr Make(ReportDefTag* report) {
    return std::make_unique<Family>(report);
}

struct ReportTypes {
    Maker* make;
    std::initializer_list<StandardReportType> types;
};

// clang-format off
const ReportTypes kReportTypes[] = {
    {Make<CRPProfitAndLossSummary>, {rpt::kProfitAndLoss, rpt::kProfitAndLossPrevYearComparison,
        rpt::kProfitAndLossByJob, rpt::kProfitAndLossByClass, rpt::kProfitAndLossYtdComparison,
        rpt::kProfitAndLossUnclassified, rpt::kProfitabilityByClass}},
    {Make<CRPTransaction>, {rpt::kProfitAndLossDetail, rpt::kBalanceSheetDetail, rpt::kSalesByItemDetail,
        rpt::kTransactionDetailByAccount, rpt::kTransactionListByCustomer, rpt::kTransactionListByVendor,
        rpt::kCustomDetail, rpt::kMissingChecks, rpt::kJournal, rpt::k1099Detail, rpt::kGeneralLedger,
        rpt::kSalesByCustomerDetail, rpt::kOpenInvoices, rpt::kUnpaidBillsDetail, rpt::kSalesByRepDetail,
        rpt::kCustomerBalanceDetail, rpt::kVendorBalanceDetail, rpt::kIncomeByCustomerDetail,
        rpt::kExpensesByVendorDetail, rpt::kIncomeAccountKiroReport, rpt::kCustomerKiroReport,
        rpt::kVendorKiroReport, rpt::kEmployeeKiroReport, rpt::kItemKiroReport, rpt::kClassKiroReport,
        rpt::kTermsKiroReport, rpt::kShippingMethodsKiroReport, rpt::kCustomerTypeKiroReport,
        rpt::kVendorTypeKiroReport, rpt::kPaymentMethodsKiroReport, rpt::kRegisterKiroReport,
        rpt::kOpenItemRegisterKiroReport, rpt::kReceivablesAgingKiroZoom, rpt::kPayablesAgingKiroZoom,
        rpt::kOtherNameKiroReport, rpt::kForecastBankKiroZoom, rpt::kTransactionJournal,
        rpt::kForecastOpenItemsKiroZoom, rpt::kSalesTaxVendorKiroReport, rpt::kNetIncomeDetail,
        rpt::kBalanceAccountKiroReport, rpt::kPurchasesByItemDetail, rpt::kPurchasesByVendorDetail,
        rpt::kStockStatusByItem, rpt::kStockStatusByVendor, rpt::kValuationSummary, rpt::kValuationDetail,
        rpt::kFormerInventoryWorksheet, rpt::kOrderAccountKiroReport, rpt::kInventoryItemKiroReport,
        rpt::kItemTransactionJournal, rpt::kIncomeTransactionsByAccount, rpt::kBalanceTransactionsByAccount,
        rpt::kPayrollItemKiroReport, rpt::kPayrollTransactionDetail, rpt::kCheckDetail, rpt::kDepositDetail,
        rpt::kFind, rpt::kJobTypeKiroReport, rpt::kJobProfitKiroZoom, rpt::kItemProfitKiroZoom,
        rpt::kJobTimeTransactions, rpt::kIncomeTaxDetail, rpt::kPendingSales, rpt::kIncomeTaxLineByAccount,
        rpt::kBalanceTaxLineByAccount, rpt::kTransactionListByDate, rpt::kProfitAndLossKiroZoom,
        rpt::kCustomerOpenBalance, rpt::kVendorOpenBalance, rpt::kPayrollItemDetail,
        rpt::kPayrollTransactionsByDate, rpt::kPayrollTransactionsByName, rpt::kUnbilledCostsByJob,
        rpt::kSalesRepKiroReport, rpt::kOpenPurchaseOrdersByJob, rpt::kEmployeeStateTaxesDetail,
        rpt::kOnlineReceivedPayments, rpt::kSalesTaxCodeKiroReport, rpt::kEstimatesByJob,
        rpt::kSalesTaxRevenueKiroZoom, rpt::kPayrollDetailReview, rpt::kOpenSalesOrdersByCustomer,
        rpt::kOpenSalesOrdersByItem, rpt::kJournalEntriesOfToday, rpt::kPendingBuilds,
        rpt::kExpensesNotAssignedToJobs, rpt::kJobCostsByVendorAndJobDetail, rpt::kJobCostsDetail,
        rpt::kUnpaidBillsByJob, rpt::kUnpaidJobBillsByVendor, rpt::kOpenPurchaseOrdersByVendor,
        rpt::kOpenPurchaseOrdersByVendorDetail, rpt::kFixedAssetItemKiroReport,
        rpt::kOpenOrdersCustomDetail, rpt::kOpenAuthorizations, rpt::kRealizedGainsAndLosses,
        rpt::kStockStatusBySite, rpt::kInventorySiteKiroReport, rpt::kPendingBuildsBySite,
        rpt::kValuationSummaryBySite, rpt::kSalesByShipToAddress, rpt::kOpenPurchaseOrders,
        rpt::kTransactionListBySerialNumber, rpt::kTransactionListByLotNumber, rpt::kSerialNumbersInStock,
        rpt::kSerialNumbersInStockBySite, rpt::kLotNumbersInStock, rpt::kLotNumbersInStockBySite,
        rpt::kItemsByBinLocation, rpt::kLotNumbersByBinLocation, rpt::kFifoCostLotHistoryByItem,
        rpt::kPriceRulesByCustomer, rpt::kPriceListForCustomer, rpt::kShortageByItem,
        rpt::kShortageByVendor, rpt::kShortageBySite, rpt::kEmployeePayAdjustmentsHistory,
        rpt::kInventoryAgingDetail, rpt::kInventoryExpirationStatus, rpt::kOpenPrepaymentsByCustomer,
        rpt::kStockStatusByLotNumber, rpt::kInventoryTurnoverByItem,
        rpt::kSalesOrdersLinkedToPurchaseOrders}},
    {Make<CRPBalanceSheetSummary>, {rpt::kBalanceSheet, rpt::kBalanceSheetPrevYearComparison,
        rpt::kSummaryBalanceSheet, rpt::kBalanceSheetByClass}},
    {Make<CRPCashFlowForecast>, {rpt::kCashFlowForecast}},
    {Make<CRPSalesByItemSummary>, {rpt::kSalesByItemSummary, rpt::kSummaryOfChargesByItem,
        rpt::kSummaryOfReceiptsByItem, rpt::kInventorySalesBySite}},
    {Make<CRPAgingSummary>, {rpt::kReceivablesAgingSummary, rpt::kPayablesAgingSummary,
        rpt::kInventoryAgingSummary}},
    {Make<CRPAgingDetail>, {rpt::kReceivablesAgingDetail, rpt::kPayablesAgingDetail,
        rpt::kPastDueInvoices}},
    {Make<CRPCollections>, {rpt::kCollections}},
    {Make<CRP1099Summary>, {rpt::k1099Summary, rpt::k1099SummaryAllCategories}},
    {Make<CRPSummary>, {rpt::kSalesByCustomerSummary, rpt::kSalesByRepSummary,
        rpt::kCustomerBalanceSummary, rpt::kVendorBalanceSummary, rpt::kIncomeByCustomerSummary,
        rpt::kExpensesByVendorSummary, rpt::kPurchasesByItemSummary, rpt::kPurchasesByVendorSummary,
        rpt::kEmployeeEarningsSummary, rpt::kSalesTaxRevenueSummary, rpt::kQuantityOnHandBySite,
        rpt::kAverageDaysToPaySummary, rpt::kItemPricesByPriceRule}},
    {Make<CRPSortableSummary>, {rpt::kPayroll, rpt::kTrialBalance, rpt::kIncomeTaxSummary,
        rpt::kStatementOfCashFlows, rpt::kSalesTaxLiability}},
    {Make<CRPBudget>, {rpt::kFormerBudget1, rpt::kFormerBudget2, rpt::kFormerBudget3, rpt::kFormerBudget4,
        rpt::kProfitAndLossBudgetPerformance, rpt::kProfitAndLossBudgetOverview,
        rpt::kProfitAndLossBudgetVsActual, rpt::kBalanceSheetBudgetOverview,
        rpt::kBalanceSheetBudgetVsActual, rpt::kProfitAndLossForecastOverview,
        rpt::kProfitAndLossForecastVsActual, rpt::kProfitAndLossBudgetVsForecastVsActual}},
    {Make<CRPAuditTrail>, {rpt::kAuditTrail, rpt::kVoidedDeletedDetail, rpt::kVoidedDeletedSummary}},
    {Make<CRPPayrollSummary>, {rpt::kPayrollSummary}},
    {Make<CRPPayrollLiabilitiesSummary>, {rpt::kPayrollLiabilityBalances}},
    {Make<CRPPayrollLiabilitiesDetail>, {rpt::kTransactionsByPayrollLiabilityItem}},
    {Make<CRPTransactionHistory>, {rpt::kTransactionHistory}},
    {Make<CRPTimeSummary>, {rpt::kTimeSummary1, rpt::kTimeSummary2, rpt::kTimeSummary3, rpt::kTimeSummary4,
        rpt::kTimeSummary5, rpt::kTimeSummary6, rpt::kTimeSummary7}},
    {Make<CRPProfitability>, {rpt::kJobProfitabilitySummary, rpt::kJobProfitabilityDetail}},
    {Make<CRPEstimatesVsActuals>, {rpt::kJobEstimatesVsActualsSummary, rpt::kJobEstimatesVsActualsDetail,
        rpt::kItemEstimatesVsActuals, rpt::kEstimatesVsActuals1, rpt::kEstimatesVsActuals2}},
    {Make<CRPItemProfitability>, {rpt::kItemProfitability}},
    {Make<CRPTimeByJobDetail>, {rpt::kTimeByJobDetail, rpt::kTimeKiroZoom}},
    {Make<CRPList>, {rpt::kJobTimeList1, rpt::kJobTimeList2, rpt::kJobTimeList3, rpt::kJobTimeList4,
        rpt::kJobTimeList5, rpt::kJobTimeList6, rpt::kCustomerPhoneList, rpt::kCustomerContactList,
        rpt::kVendorPhoneList, rpt::kVendorContactList, rpt::kEmployeePhoneList, rpt::kEmployeeContactList,
        rpt::kOtherNamesPhoneList, rpt::kOtherNamesContactList, rpt::kItemPriceList, rpt::kItemListing,
        rpt::kPayrollItemListing, rpt::kAccountTaxLineListing, rpt::kAccountListing, rpt::kToDoNotes,
        rpt::kTermsListing, rpt::kMemorizedTransactionListing, rpt::kEmployeeWithholding, rpt::kNewHireList,
        rpt::kTerminatedEmployeesList, rpt::kEmergencyContactList, rpt::kPaidTimeOffList, rpt::kJobStatus,
        rpt::kCertifiedPayroll, rpt::kVendorAccountInformation, rpt::kCustomerAccountInformation,
        rpt::kFixedAssetListing, rpt::kVendor1099Review, rpt::kCustomerExportData, rpt::kItemExportData,
        rpt::kVendorExportData, rpt::kEmployeeExportData, rpt::kInventorySiteListing,
        rpt::kPhysicalInventoryWorksheet, rpt::kItemBarcodes, rpt::kNegativeInventoryListing}},
    {Make<CReportProperties>, {rpt::kTransactionDetailByCustomer, rpt::kTransactionDetailByVendor,
        rpt::kGeneralJournalTransaction, rpt::kCombinedBalanceSheet, rpt::kCombinedProfitAndLoss,
        rpt::kCombinedStatementOfCashFlow, rpt::kCombinedTrialBalance, rpt::kCombinedSummaryBalanceSheet,
        rpt::kCombinedBalanceSheetPrevYearComparison, rpt::kCombinedProfitAndLossPrevYearComparison,
        rpt::kCombinedProfitAndLossYtdComparison, rpt::kCombinedProfitAndLossByClass,
        rpt::kCombinedSalesByCustomer}},
    {Make<CRPCustomSummary>, {rpt::kCustomSummary, rpt::kCustomSummaryOfMenu}},
    {Make<CRPClosingDateAuditTrail>, {rpt::kClosingDateExceptions}},
    {Make<CRPReconcileDiscrepancy>, {rpt::kReconciliationDiscrepancy}},
    {Make<CRPReconcile>, {rpt::kReconciliationDetail}},
    {Make<CRPReconcileSmry>, {rpt::kReconciliationSummary}},
    {Make<CRPIncomeTaxPrep>, {rpt::kIncomeTaxPreparation}},
    {Make<CRPUnrealizedGLProperty>, {rpt::kUnrealizedGainsAndLosses}},
};
// clang-format on

// By the number of the class, from 1.
constexpr Maker* kClasses[] = {
    Make<CReportProperties>,             // 1
    Make<CRPSortableSummary>,            // 2
    Make<CRPList>,                       // 3
    Make<CRPTransaction>,                // 4
    Make<CRPIncomeTaxPrep>,              // 5
    Make<CRPAuditTrail>,                 // 6
    Make<CRPCollections>,                // 7
    Make<CRPAgingDetail>,                // 8
    Make<CRPPayrollLiabilitiesDetail>,   // 9
    Make<CRPBudget>,                     // 10
    Make<CRPCashFlowForecast>,           // 11
    Make<CRPSalesByItemSummary>,         // 12
    Make<CRPProfitability>,              // 13
    Make<CRPItemProfitability>,          // 14
    Make<CRPEstimatesVsActuals>,         // 15
    Make<CRPTimeByJobDetail>,            // 16
    Make<CRPTransactionHistory>,         // 17
    Make<CRPBalanceSheetSummary>,        // 18
    Make<CRPSummary>,                    // 19
    Make<CRPProfitAndLossSummary>,       // 20
    Make<CRPTimeSummary>,                // 21
    Make<CRPPayrollSummary>,             // 22
    Make<CRPPayrollLiabilitiesSummary>,  // 23
    Make<CRP1099Summary>,                // 24
    Make<CRPCustomSummary>,              // 25
    Make<CRPAgingSummary>,               // 26
    Make<CRPClosingDateAuditTrail>,      // 27
    Make<CRPReconcile>,                  // 28
    Make<CRPReconcileSmry>,              // 29
    Make<CRPReconcileDiscrepancy>,       // 30
    Make<CRPTripSummary>,                // 31
    Make<CRPTripDetail>,                 // 32
    nullptr,                             // 33
    Make<CRPCostToComplete>,             // 34
};

SettingsPtr MakeFor(StandardReportType type, ReportDefTag* report) {
    if (auto* definition = DDM::ReportDefinitionManager::Instance().GetReportDefinition(type))
        return definition->CreateProperties(report);
    for (const ReportTypes& types : kReportTypes) {
        if (rpt::IsOneOf(type, types.types)) return types.make(report);
    }
    return StateReportFactory::isValidReport(type) ? Make<CRPTransaction>(report)
                                                   : Make<CReportProperties>(report);
}

}  // namespace

SettingsPtr CReportProperties::Create(ReportDefTag* report) { return MakeFor(report->stdReportType, report); }
SettingsPtr CReportProperties::Create(StandardReportType type) { return MakeFor(type, nullptr); }
SettingsPtr CReportProperties::Create(FormatTAG* format) {
    return std::make_unique<CReportProperties>(format);
}

SettingsPtr CReportProperties::Create(ReportDefTag* report, DDM::ReportPropertyTag tag) {
    const int number = int(tag);
    if (number < 1 || number > int(std::size(kClasses)) || !kClasses[number - 1]) return nullptr;
    return kClasses[number - 1](report);
}
