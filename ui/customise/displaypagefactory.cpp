// Which Display page a report has, on which form.
#include "engine/definitions/ddm.h"
#include "host/business/workfacts.h"
#include "ui/customise/otherpages.h"
#include "ui/customise/summarypages.h"
#include "ui/customise/transactionpage.h"
#include "ui/customise/trippages.h"

namespace {

using PagePtr = std::unique_ptr<CReportModifierForm::CSubForm>;
using Maker = PagePtr(CReportModifierForm* dialog, short form);

template <class Page>
PagePtr Make(CReportModifierForm* dialog, short form) {
    return std::make_unique<Page>(dialog, form);
}

struct PageOfTypes {
    Maker* make;
    short form;
    std::initializer_list<StandardReportType> types;
};

// clang-format off
const PageOfTypes kPagesOfTypes[] = {
    {Make<CRMDisplay>, 10101, {rpt::kStockStatusByVendor, rpt::kStockStatusBySite,
        rpt::kValuationSummaryBySite, rpt::kQuantityOnHandBySite, rpt::kFifoCostLotHistoryByItem,
        rpt::kShortageByVendor, rpt::kShortageBySite, rpt::kInventoryAgingDetail,
        rpt::kOpenPrepaymentsByCustomer}},
    {Make<CRMSortableSummaryDisplay>, 10103, {rpt::kPayroll, rpt::kTrialBalance, rpt::kSalesTaxLiability}},
    {Make<CRMCashFlowForecastDisplay>, 10104, {rpt::kCashFlowForecast}},
    {Make<CRMSalesByItemSummaryDisplay>, 10105, {rpt::kSalesByItemSummary}},
    {Make<CRMProfitabilityDisplay>, 10106, {rpt::kJobProfitabilitySummary, rpt::kJobProfitabilityDetail}},
    {Make<CRMEstimatesVsActualsDisplay>, 10107, {rpt::kJobEstimatesVsActualsSummary,
        rpt::kJobEstimatesVsActualsDetail, rpt::kItemEstimatesVsActuals, rpt::kEstimatesVsActuals1}},
    {Make<CRMBalanceSheetSummaryDisplay>, 10108, {rpt::kBalanceSheet, rpt::kBalanceSheetPrevYearComparison,
        rpt::kSummaryBalanceSheet}},
    {Make<CRMSummaryDisplay>, 10109, {rpt::kSalesByCustomerSummary, rpt::kSalesByRepSummary,
        rpt::kIncomeByCustomerSummary, rpt::kExpensesByVendorSummary, rpt::kPurchasesByVendorSummary,
        rpt::kSalesTaxRevenueSummary}},
    {Make<CRMSummaryDisplay>, 10110, {rpt::kCustomerBalanceSummary, rpt::kVendorBalanceSummary}},
    {Make<CRMProfitAndLossSummaryDisplay>, 10111, {rpt::kProfitAndLoss, rpt::kProfitAndLossPrevYearComparison,
        rpt::kProfitAndLossByJob, rpt::kProfitAndLossByClass, rpt::kProfitAndLossYtdComparison,
        rpt::kProfitAndLossUnclassified, rpt::kProfitabilityByClass}},
    {Make<CRMTimeSummaryDisplay>, 10112, {rpt::kTimeSummary1, rpt::kTimeSummary2, rpt::kTimeSummary3,
        rpt::kTimeSummary4, rpt::kTimeSummary5, rpt::kTimeSummary6, rpt::kTimeSummary7}},
    {Make<CRMPayrollSummaryDisplay>, 10113, {rpt::kPayrollSummary}},
    {Make<CRM1099SummaryDisplay>, 10114, {rpt::k1099Summary, rpt::k1099SummaryAllCategories}},
    {Make<CRMCustomSummaryDisplay>, 10115, {rpt::kCustomSummary, rpt::kCustomSummaryOfMenu}},
    {Make<CRMBudgetDisplay>, 10116, {rpt::kFormerBudget1, rpt::kFormerBudget2, rpt::kFormerBudget3,
        rpt::kFormerBudget4, rpt::kProfitAndLossBudgetPerformance, rpt::kProfitAndLossBudgetOverview,
        rpt::kProfitAndLossBudgetVsActual, rpt::kBalanceSheetBudgetOverview,
        rpt::kBalanceSheetBudgetVsActual}},
    {Make<CRMForecastDisplay>, 10116, {rpt::kProfitAndLossForecastOverview,
        rpt::kProfitAndLossForecastVsActual, rpt::kProfitAndLossBudgetVsForecastVsActual}},
    {Make<CRMEmployeeEarningsSummaryDisplay>, 10117, {rpt::kEmployeeEarningsSummary}},
    {Make<CRMAgingSummaryDisplay>, 10118, {rpt::kReceivablesAgingSummary, rpt::kPayablesAgingSummary,
        rpt::kInventoryAgingSummary}},
    {Make<CRMSalesByItemSummaryDisplay>, 10119, {rpt::kSummaryOfChargesByItem,
        rpt::kSummaryOfReceiptsByItem}},
    {Make<CRMTransactionDisplay>, 10120, {rpt::kTransactionDetailByAccount, rpt::kCustomDetail,
        rpt::kSalesByCustomerDetail, rpt::kSalesByRepDetail, rpt::kNetIncomeDetail,
        rpt::kPurchasesByVendorDetail, rpt::kIncomeTransactionsByAccount, rpt::kBalanceTransactionsByAccount,
        rpt::kPayrollTransactionDetail, rpt::kFind, rpt::kPendingSales, rpt::kProfitAndLossKiroZoom,
        rpt::kUnbilledCostsByJob, rpt::kOnlineReceivedPayments, rpt::kPendingBuilds, rpt::kJobCostsDetail,
        rpt::kUnpaidBillsByJob, rpt::kUnpaidJobBillsByVendor, rpt::kOpenAuthorizations,
        rpt::kPendingBuildsBySite}},
    {Make<CRMTransactionDisplay>, 10121, {rpt::kProfitAndLossDetail, rpt::kBalanceSheetDetail,
        rpt::kSalesByItemDetail, rpt::kGeneralLedger, rpt::kIncomeByCustomerDetail,
        rpt::kExpensesByVendorDetail, rpt::kIncomeAccountKiroReport, rpt::kEmployeeKiroReport,
        rpt::kItemKiroReport, rpt::kClassKiroReport, rpt::kTermsKiroReport, rpt::kShippingMethodsKiroReport,
        rpt::kCustomerTypeKiroReport, rpt::kVendorTypeKiroReport, rpt::kPaymentMethodsKiroReport,
        rpt::kRegisterKiroReport, rpt::kOpenItemRegisterKiroReport, rpt::kOtherNameKiroReport,
        rpt::kForecastBankKiroZoom, rpt::kForecastOpenItemsKiroZoom, rpt::kSalesTaxVendorKiroReport,
        rpt::kBalanceAccountKiroReport, rpt::kPurchasesByItemDetail, rpt::kOrderAccountKiroReport,
        rpt::kPayrollItemKiroReport, rpt::kJobTypeKiroReport, rpt::kIncomeTaxDetail,
        rpt::kIncomeTaxLineByAccount, rpt::kBalanceTaxLineByAccount, rpt::kCustomerOpenBalance,
        rpt::kVendorOpenBalance, rpt::kSalesRepKiroReport, rpt::kSalesTaxCodeKiroReport, rpt::kEstimatesByJob,
        rpt::kSalesTaxRevenueKiroZoom, rpt::kExpensesNotAssignedToJobs, rpt::kJobCostsByVendorAndJobDetail,
        rpt::kPastDueInvoices, rpt::kRealizedGainsAndLosses, rpt::kInventorySiteKiroReport}},
    {Make<CRMTransactionDisplay>, 10122, {rpt::kReceivablesAgingDetail, rpt::kCollections,
        rpt::kPayablesAgingDetail, rpt::kTransactionListByCustomer, rpt::kTransactionListByVendor,
        rpt::kJournal, rpt::k1099Detail, rpt::kOpenInvoices, rpt::kUnpaidBillsDetail,
        rpt::kCustomerBalanceDetail, rpt::kVendorBalanceDetail, rpt::kReceivablesAgingKiroZoom,
        rpt::kPayablesAgingKiroZoom, rpt::kValuationDetail, rpt::kInventoryItemKiroReport, rpt::kCheckDetail,
        rpt::kDepositDetail, rpt::kJobProfitKiroZoom, rpt::kItemProfitKiroZoom, rpt::kTransactionListByDate,
        rpt::kPayrollTransactionsByDate, rpt::kPayrollTransactionsByName, rpt::kPayrollDetailReview,
        rpt::kOpenSalesOrdersByCustomer, rpt::kOpenSalesOrdersByItem, rpt::kJournalEntriesOfToday,
        rpt::kOpenPurchaseOrdersByVendor, rpt::kOpenPurchaseOrdersByVendorDetail,
        rpt::kOpenOrdersCustomDetail, rpt::kTransactionListBySerialNumber, rpt::kTransactionListByLotNumber,
        rpt::kItemsByBinLocation, rpt::kLotNumbersByBinLocation}},
    {Make<CRMTransactionDisplay>, 10123, {rpt::kCustomerKiroReport, rpt::kVendorKiroReport,
        rpt::kTransactionJournal, rpt::kItemTransactionJournal, rpt::kOpenPurchaseOrdersByJob,
        rpt::kOpenPurchaseOrders}},
    {Make<CRMTransactionDisplay>, 10124, {rpt::kJobTimeList1, rpt::kJobTimeList2, rpt::kJobTimeList3,
        rpt::kJobTimeList4, rpt::kJobTimeList5, rpt::kJobTimeList6, rpt::kJobTimeTransactions,
        rpt::kCustomerPhoneList, rpt::kCustomerContactList, rpt::kVendorPhoneList, rpt::kVendorContactList,
        rpt::kEmployeePhoneList, rpt::kEmployeeContactList, rpt::kOtherNamesPhoneList,
        rpt::kOtherNamesContactList, rpt::kItemPriceList, rpt::kItemListing, rpt::kPayrollItemListing,
        rpt::kAccountTaxLineListing, rpt::kAccountListing, rpt::kToDoNotes, rpt::kTermsListing,
        rpt::kMemorizedTransactionListing, rpt::kEmployeeWithholding, rpt::kNewHireList,
        rpt::kTerminatedEmployeesList, rpt::kEmergencyContactList, rpt::kPaidTimeOffList, rpt::kJobStatus,
        rpt::kCertifiedPayroll, rpt::kVendorAccountInformation, rpt::kCustomerAccountInformation,
        rpt::kFixedAssetListing, rpt::kVendor1099Review, rpt::kCustomerExportData, rpt::kItemExportData,
        rpt::kVendorExportData, rpt::kEmployeeExportData, rpt::kInventorySiteListing,
        rpt::kPhysicalInventoryWorksheet, rpt::kItemBarcodes, rpt::kNegativeInventoryListing}},
    {Make<CRMTransactionHistoryDisplay>, 10125, {rpt::kTransactionHistory}},
    {Make<CRMTransactionDisplay>, 10126, {rpt::kTimeByJobDetail, rpt::kTimeKiroZoom}},
    {Make<CRMTransactionDisplay>, 10135, {rpt::kReconciliationDetail}},
    {Make<CRMTransactionDisplay>, 10127, {rpt::kMissingChecks, rpt::kStockStatusByItem,
        rpt::kValuationSummary, rpt::kShortageByItem, rpt::kInventoryTurnoverByItem,
        rpt::kSalesOrdersLinkedToPurchaseOrders}},
    {Make<CRMAuditTrailDisplay>, 10128, {rpt::kAuditTrail, rpt::kVoidedDeletedDetail,
        rpt::kVoidedDeletedSummary}},
    {Make<CRMPayrollLiabilitiesSummaryDisplay>, 10129, {rpt::kPayrollLiabilityBalances}},
    {Make<CRMPayrollLiabilitiesDetailDisplay>, 10130, {rpt::kTransactionsByPayrollLiabilityItem}},
    {Make<CRMDisplay>, 10131, {rpt::kStatementOfCashFlows}},
    {Make<CRMDisplay>, 10132, {rpt::kIncomeTaxSummary}},
    {Make<CRMAuditTrailDisplay>, 10133, {rpt::kClosingDateExceptions}},
    {Make<CRMTransactionDisplay>, 10134, {rpt::kIncomeTaxPreparation}},
    {Make<CRMTransactionDisplay>, 10138, {rpt::kReconciliationDiscrepancy}},
    {Make<CRMTransactionDisplay>, 10139, {rpt::kPayrollItemDetail, rpt::kEmployeeStateTaxesDetail}},
    {Make<CRMSummaryDisplay>, 10143, {rpt::kAverageDaysToPaySummary}},
    {Make<CRMWIPDisplay>, 10162, {rpt::kEstimatesVsActuals2}},
    {Make<CRMPayChangeDisplay>, 10163, {rpt::kEmployeePayAdjustmentsHistory}},
    {Make<CRMUnRealizedGLDisplay>, 10183, {rpt::kUnrealizedGainsAndLosses}},
    {Make<CRMSalesByItemSummaryDisplay>, 10184, {rpt::kInventorySalesBySite}},
    {Make<CRMSummaryDisplay>, 10196, {rpt::kPurchasesByItemSummary}},
    {Make<CRMDisplay>, 10198, {rpt::kInventoryExpirationStatus, rpt::kStockStatusByLotNumber}},
    {Make<CRMItemProfitabilityDisplay>, 10199, {rpt::kItemProfitability}},
};

// The numbers by which report classes ask for a page. Any other number but 0 is the plain page.
struct PageOfNumber {
    int number;
    Maker* make;
};
constexpr PageOfNumber kPagesOfNumbers[] = {
    {2, Make<CRMSortableSummaryDisplay>},
    {3, Make<CRMBudgetDisplay>},
    {4, Make<CRMForecastDisplay>},
    {5, Make<CRMCashFlowForecastDisplay>},
    {6, Make<CRMProfitabilityDisplay>},
    {7, Make<CRMItemProfitabilityDisplay>},
    {8, Make<CRMEstimatesVsActualsDisplay>},
    {9, Make<CRMWIPDisplay>},
    {10, Make<CRMTransactionDisplay>},
    {11, Make<CRMAuditTrailDisplay>},
    {12, Make<CRMPayrollLiabilitiesDetailDisplay>},
    {13, Make<CRMTransactionHistoryDisplay>},
    {14, Make<CRMBalanceSheetSummaryDisplay>},
    {15, Make<CRMSummaryDisplay>},
    {16, Make<CRMProfitAndLossSummaryDisplay>},
    {17, Make<CRMTimeSummaryDisplay>},
    {18, Make<CRMEmployeeEarningsSummaryDisplay>},
    {19, Make<CRMPayrollSummaryDisplay>},
    {20, Make<CRMPayrollLiabilitiesSummaryDisplay>},
    {21, Make<CRM1099SummaryDisplay>},
    {22, Make<CRMCustomSummaryDisplay>},
    {23, Make<CRMSalesByItemSummaryDisplay>},
    {24, Make<CRMAgingSummaryDisplay>},
    {25, Make<CRMTripSummaryDisplay>},
    {26, Make<CRMTripByJobSummaryDisplay>},
    {28, Make<CRMCostToCompleteDisplay>},
};
// clang-format on

constexpr short kNoSettings = 10100, kSalesWithoutCosts = 10119, kStateReport = 10139;

}  // namespace

PagePtr CRMDisplay::Create(CReportModifierForm* dialog, const CReportProperties* settings) {
    const StandardReportType type = settings->GetStandardReport();
    if (auto* definition = DDM::ReportDefinitionManager::Instance().GetReportDefinition(type))
        return definition->CreateDisplaySubForm(dialog);
    if (type == rpt::kNoReportType) return nullptr;
    if (type == rpt::kSalesByItemSummary && PrefGetPrefHandle() && !PrefsTag::Current().GetInventory())
        return Make<CRMSalesByItemSummaryDisplay>(dialog, kSalesWithoutCosts);
    for (const PageOfTypes& page : kPagesOfTypes) {
        if (rpt::IsOneOf(type, page.types)) return page.make(dialog, page.form);
    }
    return StateReportFactory::isValidReport(type) ? Make<CRMTransactionDisplay>(dialog, kStateReport)
                                                   : Make<CRMDisplay>(dialog, kNoSettings);
}

PagePtr CRMDisplay::Create(CReportModifierForm* dialog, DDM::ReportDisplayTag tag, short subFormId) {
    if (tag == DDM::ReportDisplayTag{}) return nullptr;
    const auto* page = std::ranges::find(kPagesOfNumbers, int(tag), &PageOfNumber::number);
    return (page != std::end(kPagesOfNumbers) ? page->make : Make<CRMDisplay>)(dialog, subFormId);
}
