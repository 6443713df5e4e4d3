// The axis types, one row each, and their registry.
#include "engine/audittrail/audittrail.h"
#include "engine/axes/internal/listaxis.h"
#include "engine/definitions/catalogue.h"
#include "engine/transactions/detailaxes.h"
#include "engine/view/pagebreak.h"
#include "reports/lists/lrptmgr.h"
#include "reports/special/consolidatedreport.h"

namespace {

using enum TargType::Ref;
using namespace pagebreaks;
constexpr auto SetKZClassAxis = SetKZListAxis<&TCritEditTag::critClass>;
constexpr auto SetKZShipMethAxis = SetKZListAxis<&TCritEditTag::critShip>;
constexpr auto SetKZRepAxis = SetKZListAxis<&TCritEditTag::critRep>;
constexpr auto SetKZTermsAxis = SetKZListAxis<&TCritEditTag::critTerms>;
constexpr auto SetKZPayMethAxis = SetKZListAxis<&TCritEditTag::critPayMeth>;
constexpr auto SetKZSalesTaxCodeAxis = SetKZListAxis<&TCritEditTag::critTaxable>;
constexpr auto SetKZSiteAxis = SetKZListAxis<&TCritEditTag::critSite>;

// Debit and credit show the same lines.
bool SetKZDRCRAxis(TCritEditTag*, NodeTreeTag*, NodeCount) { return true; }

// clang-format off
const AxisFuncTag kAxisTypes[] = {
    {axis::kSummary,                     CreateSummaryAxis,                  FindTxInSummaryAxis,                SetKZDateAxis,              nullptr,                        &kLinesOnly},
    {axis::kDays,                        CreateDateFuncAxis,                 FindTxInDateAxis,                   SetKZDateAxis,              SetTCritDateAxis,               nullptr},
    {axis::kWeeks,                       CreateDateFuncAxis,                 FindTxInDateAxis,                   SetKZDateAxis,              SetTCritDateAxis,               nullptr},
    {axis::kTwoWeeks,                    CreateDateFuncAxis,                 FindTxInDateAxis,                   SetKZDateAxis,              SetTCritDateAxis,               nullptr},
    {axis::kFourWeeks,                   CreateDateFuncAxis,                 FindTxInDateAxis,                   SetKZDateAxis,              SetTCritDateAxis,               nullptr},
    {axis::kHalfMonths,                  CreateDateFuncAxis,                 FindTxInDateAxis,                   SetKZDateAxis,              SetTCritDateAxis,               nullptr},
    {axis::kMonths,                      CreateDateFuncAxis,                 FindTxInDateAxis,                   SetKZDateAxis,              SetTCritDateAxis,               nullptr},
    {axis::kQuarters,                    CreateDateFuncAxis,                 FindTxInDateAxis,                   SetKZDateAxis,              SetTCritDateAxis,               nullptr},
    {axis::kYears,                       CreateDateFuncAxis,                 FindTxInDateAxis,                   SetKZDateAxis,              SetTCritDateAxis,               nullptr},
    {axis::kBalanceSheet,                CreateBalSheetAxis,                 FindTxInAccntAxis,                  SetKZAccntAxis,             SetTCritBalSheetAxis,           &kBalanceSheet},
    {axis::kSummaryBalanceSheet,         CreateSmryBalAxis,                  FindTxInAccntAxis,                  SetKZAccntAxis,             SetTCritBalSheetAxis,           &kBalanceSheet},
    {axis::kIncomeExpense,               CreateIncExpAxis,                   FindTxInAccntAxis,                  SetKZAccntAxis,             SetTCritIncExpAxis,             &kIncomeExpense},
    {axis::kAccounts,                    CreateAccntAxis,                    FindTxInAccntAxis,                  SetKZAccntAxis,             SetTCritAccntAxis,              &kAccounts},
    {axis::kCustomers,                   CreateNameAxis,                     FindTxInNameAxis,                   SetKZNameAxis,              SetTCritNameAxis,               &kNames},
    {axis::kCustomerTypes,               CreateNameTypeAxis,                 FindTxInNameAxis,                   SetKZNameTypeAxis,          SetTCritNameAxis,               &kNames},
    {axis::kVendors,                     CreateNameAxis,                     FindTxInNameAxis,                   SetKZNameAxis,              SetTCritNameAxis,               &kNames},
    {axis::kVendorTypes,                 CreateNameTypeAxis,                 FindTxInNameAxis,                   SetKZNameTypeAxis,          SetTCritNameAxis,               &kNames},
    {axis::kEmployees,                   CreateNameAxis,                     FindTxInNameAxis,                   SetKZNameAxis,              SetTCritNameAxis,               &kNames},
    {axis::kPayees,                      CreateNameAxis,                     FindTxInNameAxis,                   SetKZNameAxis,              SetTCritNameAxis,               &kNames},
    {axis::kClasses,                     CreateListAxis,                     FindTxInListAxis<Class>,            SetKZClassAxis,             NeedField<kClassField>,         &kByFourthLevel},
    {axis::kItemTypes,                   CreateItemTypeAxis,                 FindTxInListAxis<Item>,             SetKZItemAxis,              SetTCritItemAxis,               &kItems},
    {axis::kItems,                       CreateItemAxis,                     FindTxInListAxis<Item>,             SetKZItemAxis,              SetTCritItemAxis,               &kItems},
    {axis::kShippingMethods,             CreateListAxis,                     FindTxInListAxis<ShipVia>,          SetKZShipMethAxis,          NeedField<kShipViaField>,       &kBySecondLevel},
    {axis::kDebitCredit,                 CreateDRCRAxis,                     FindTxInDRCRAxis,                   SetKZDRCRAxis,              SetTCritDRCRAxis,               nullptr},
    {axis::kComparison,                  CreateCompareAxis,                  FindTxInCompareAxis,                SetKZCompareAxis,           SetTCritCompareAxis,            nullptr},
    {axis::kForecast,                    CreateCFFAxis,                      FindTxInCFFAxis,                    SetKZCFFAxis,               SetTCritCFFAxis,                nullptr},
    {axis::kForecastDays,                CreateCFFDateFuncAxis,              FindTxInCFFDateAxis,                SetKZCFFDateAxis,           SetTCritCFFDateAxis,            &kByFirstLevel},
    {axis::kForecastWeeks,               CreateCFFDateFuncAxis,              FindTxInCFFDateAxis,                SetKZCFFDateAxis,           SetTCritCFFDateAxis,            &kByFirstLevel},
    {axis::kForecastTwoWeeks,            CreateCFFDateFuncAxis,              FindTxInCFFDateAxis,                SetKZCFFDateAxis,           SetTCritCFFDateAxis,            &kByFirstLevel},
    {axis::kForecastFourWeeks,           CreateCFFDateFuncAxis,              FindTxInCFFDateAxis,                SetKZCFFDateAxis,           SetTCritCFFDateAxis,            &kByFirstLevel},
    {axis::kForecastHalfMonths,          CreateCFFDateFuncAxis,              FindTxInCFFDateAxis,                SetKZCFFDateAxis,           SetTCritCFFDateAxis,            &kByFirstLevel},
    {axis::kForecastMonths,              CreateCFFDateFuncAxis,              FindTxInCFFDateAxis,                SetKZCFFDateAxis,           SetTCritCFFDateAxis,            &kByFirstLevel},
    {axis::kForecastQuarters,            CreateCFFDateFuncAxis,              FindTxInCFFDateAxis,                SetKZCFFDateAxis,           SetTCritCFFDateAxis,            &kByFirstLevel},
    {axis::kForecastYears,               CreateCFFDateFuncAxis,              FindTxInCFFDateAxis,                SetKZCFFDateAxis,           SetTCritCFFDateAxis,            &kByFirstLevel},
    {axis::kIncomeExpenseGraph,          CreateIncExpGraphAxis,              FindTxInAccntAxis,                  SetKZAccntAxis,             SetTCritIncExpAxis,             nullptr},
    {axis::kReceivablesAging,            CreateAgeingAxis,                   FindTxInAgeingAxis,                 SetKZAgeingAxis,            SetTCritAgeingAxis,             &kByFirstLevel},
    {axis::kNetWorthGraph,               CreateBalSheetGraphAxis,            FindTxInAccntAxis,                  SetKZAccntAxis,             SetTCritBalSheetAxis,           nullptr},
    {axis::kPayablesAging,               CreateAgeingAxis,                   FindTxInAgeingAxis,                 SetKZAgeingAxis,            SetTCritAgeingAxis,             &kByFirstLevel},
    {axis::kBudgetGraph,                 CreateBudgetGraphAxis,              FindTxInAccntAxis,                  SetKZAccntAxis,             SetTCritIncExpAxis,             nullptr},
    {axis::kItemQuantities,              CreateInvItemKRAxis,                FindTxInInvItemKRAxis,              SetKZInvItemKRAxis,         SetTCritInvItemKRAxis,          &kOneItem},
    {axis::kItemGraph,                   CreateItemGraphAxis,                FindTxInListAxis<Item>,             SetKZItemAxis,              SetTCritItemAxis,               nullptr},
    {axis::kIncomeExpenseSummary,        CreateIncExpSmryAxis,               FindTxInListAxis<Account>,          SetKZIncExpSmryAxis,        SetTCritIncExpSmryAxis,         nullptr},
    {axis::kSalesReps,                   CreateListAxis,                     FindTxInListAxis<SalesRep>,         SetKZRepAxis,               NeedField<kSalesRepField>,      &kNames},
    {axis::kReceivablesCustomers,        CreateNameAxis,                     FindTxInListAxis<Name>,             SetKZNameAxis,              SetTCritNameAxis,               &kAgingCustomers},
    {axis::kPayablesVendors,             CreateNameAxis,                     FindTxInListAxis<Name>,             SetKZNameAxis,              SetTCritNameAxis,               &kNames},
    {axis::kSalesTaxRevenue,             CreateSalesTaxRevenueAxis,          FindTxInSalesTaxRevenueAxis,        SetKZSalesTaxRevenueAxis,   SetTCritSalesTaxRevenueAxis,    &kBySecondLevel},
    {axis::kSalesTaxLiability,           CreateSalesTaxLiabilityAxis,        FindTxInSalesTaxLiabilityAxis,      SetKZSalesTaxLiabilityAxis, SetTCritSalesTaxLiabilityAxis,  nullptr},
    {axis::kMissingChecks,               CreateMissCheckAxis,                FindTxInSummaryAxis,                SetKZDateAxis,              SetTCritDateAxis,               &kLinesOnly},
    {axis::kJournal,                     CreateJournalAxis,                  FindTxInJournalAxis,                nullptr,                    SetTCritJournalAxis,            &kJournal},
    {axis::kPayroll,                     CreatePayrollAxis,                  FindTxInListAxis<Account>,          SetKZPayrollAxis,           SetTCritPayrollAxis,            &kByFirstLevel},
    {axis::kTerms,                       CreateListAxis,                     FindTxInListAxis<Terms>,            SetKZTermsAxis,             NeedField<kTermsField>,         &kBySecondLevel},
    {axis::kPaymentMethods,              CreateListAxis,                     FindTxInListAxis<PayMeth>,          SetKZPayMethAxis,           NeedField<kPaymentMethodField>, &kBySecondLevel},
    {axis::kAuditTrail,                  CreateAuditAxis,                    FindTxInJournalAxis,                nullptr,                    SetTCritTransactionAxis,        &kByFirstLevel},
    {axis::kInventoryItems,              CreateInvItemAxis,                  FindTxInListAxis<Item>,             SetKZInvItemAxis,           SetTCritItemAxis,               &kBySecondLevel},
    {axis::kItemsByVendor,               CreateInvVendAxis,                  FindTxInListAxis<Item>,             SetKZInvVendAxis,           SetTCritInvVendAxis,            &kByFirstLevel},
    {axis::kValuationSummary,            CreateInvValSmryAxis,               FindTxInListAxis<Item>,             SetKZInvValSmryAxis,        SetTCritItemAxis,               &kBySecondLevel},
    {axis::kValuationDetail,             CreateInvValSmryAxis,               FindTxInListAxis<Item>,             SetKZItemAxis,              SetTCritInvValDetailAxis,       &kNames},
    {axis::kPurchaseOrderAccounts,       CreatePOAccntAxis,                  FindTxInAccntAxis,                  SetKZAccntAxis,             SetTCritBalSheetAxis,           &kAccounts},
    {axis::kSalesTaxCodes,               CreateListAxis,                     FindTxInListAxis<SalesTaxCode>,     SetKZSalesTaxCodeAxis,      NeedField<kSalesTaxCodeField>,  &kByFourthLevel},
    {axis::kInventorySalesItems,         CreateInvSalesItemsAxis,            FindTxInListAxis<Item>,             SetKZInvItemAxis,           NeedField<kItemField>,          nullptr},
    {axis::kInventoryWorksheet,          CreateInvItemAxis,                  FindTxInListAxis<Item>,             SetKZInvItemAxis,           NeedField<kItemField>,          &kBySecondLevel},
    {axis::kTransactionHistory,          CreateTransHistoryAxis,             FindTxInJournalAxis,                nullptr,                    SetTCritTransactionAxis,        &kLinesOnly},
    {axis::kTransactionDetail,           CreateDetailAxis,                   FindTxInJournalAxis,                nullptr,                    SetTCritTransactionAxis,        &kTransactionDetail},
    {axis::kTaxLines,                    CreateTaxIDAxis,                    FindTxInTaxIDAxis,                  SetKZTaxIDAxis,             SetTCritAccntAxis,              &kBySecondLevel},
    {axis::k1099Categories,              Create1099CategoryAxis,             FindTxInListAxis<Account>,          SetKZ1099CategoryAxis,      NeedField<kAccountField>,       nullptr},
    {axis::kTaxLineAccounts,             CreateAccntAxis,                    FindTxInTaxAccntKZAxis,             SetKZAccntAxis,             SetTCritAccntAxis,              &kBySecondLevel},
    {axis::kSelectedEmployees,           CreateNameAxis,                     FindTxInListAxis<Name>,             SetKZNameAxis,              SetTCritNameAxis,               &kNames},
    {axis::kListElements,                CreateListReportAxis,               FindInListReportAxis,               nullptr,                    nullptr,                        &kListElements},
    {axis::kCashFlow,                    CreateCashFlowAxis,                 FindTxInCashFlowAxis,               SetKZAccntAxis,             SetTCritCashFlowAxis,           &kCashFlow},
    {axis::kLastReconciliation,          CreateReconLastRptAxis,             FindTxInReconLastRptAxis,           SetKZReconLastRptAxis,      SetTCritReconLastRptAxis,       &kTransactionDetail},
    {axis::kConsolidatedRows,            ConsolidatedReport::RowAxisProc,    nullptr,                            nullptr,                    nullptr,                        nullptr},
    {axis::kConsolidatedColumns,         ConsolidatedReport::ColAxisProc,    nullptr,                            nullptr,                    nullptr,                        nullptr},
    {axis::kConsolidatedSubColumns,      ConsolidatedReport::SubcolAxisProc, nullptr,                            nullptr,                    nullptr,                        nullptr},
    {axis::kAdjustedTrialBalance,        CreateATBAxis,                      FindTxInATBAxis,                    SetKZATBAxis,               SetTCritATBAxis,                nullptr},
    {axis::kReconciliationDiscrepancies, CreateReconDiscAxis,                FindTxInReconDiscAxis,              nullptr,                    SetTCritTransactionAxis,        &kByFirstLevel},
    {axis::kVehicles,                    CreateListAxis,                     nullptr,                            SetKZVehicleAxis,           nullptr,                        &kBySecondLevel},
    {axis::kVendorThenJob,               CreateVendorByJobAxis,              FindTxInPairAxis<SourceName, Name>, SetKZVendorByJobAxis,       SetTCritJobByVendorAxis,        &kNames},
    {axis::kJobThenVendor,               CreateJobByVendorAxis,              FindTxInPairAxis<Name, SourceName>, SetKZJobByVendorAxis,       SetTCritJobByVendorAxis,        &kNames},
    {axis::kOnlinePayments,              CreateOnlineReceivedPmtAxis,        FindTxInOnlineReceivedPmtAxis,      SetKZOnlineReceivedPmtAxis, SetTCritOnlineReceivedPmtAxis,  &kByFourthLevel},
    {axis::kItemsByCustomer,             CreateCustomerByItemAxis,           FindTxInPairAxis<Name, Item>,       SetKZCustomerByItemAxis,    SetTCritCustomerByItemAxis,     &kNames},
    {axis::kRealizedGains,               CreateRealGALAccntAxis,             FindTxInAccntAxis,                  SetKZGainsAxis,             SetTCritGainsAxis,              &kAccounts},
    {axis::kUnrealizedGains,             CreateUnrealGALAccntAxis,           FindTxInAccntAxis,                  SetKZGainsAxis,             SetTCritGainsAxis,              &kAccounts},
    {axis::kUnrealizedGainColumns,       CreateUnrealGALColAxis,             FindTxInSummaryAxis,                SetKZDateAxis,              SetTCritAccntAxis,              &kLinesOnly},
    {axis::kSites,                       CreateSiteAxis,                     FindTxInSiteAxis,                   SetKZSiteAxis,              SetTCritSiteAxis,               &kBySecondLevel},
    {axis::kItemsBySite,                 CreateInvSiteAxis,                  FindTxInInvSiteAxis,                SetKZInvSiteAxis,           SetTCritInvSiteAxis,            &kByFirstLevel},
    {axis::kCustomersByCity,             CreateCustomerByCityAxis,           FindTxInCustomerByCityAxis,         nullptr,                    NeedField<kShipToField>,        &kNames},
    {axis::kSerialOrLot,                 CreateSerialOrLotAxis,              FindTxInSerialOrLotAxis,            nullptr,                    NeedField<kSerialOrLotField>,   &kTransactionTypes},
    {axis::kTransactionTypes,            CreateTransTypeAxis,                FindTxInTransTypeAxis,              SetKZTransTypeAxis,         NeedField<kTypeField>,          &kTransactionTypes},
    {axis::kPriceRules,                  CreateListAxis,                     FindTxInPriceRuleAxis,              nullptr,                    nullptr,                        &kTransactionTypes},
    {axis::kInventoryAging,              CreateInvAgingAxis,                 FindTxInInvAgingAxis,               SetKZInvAgingAxis,          nullptr,                        &kByFirstLevel},
    {axis::kInventoryAgingItems,         CreateInvValSmryAxis,               FindTxInListAxis<Item>,             SetKZInvItemAxis,           SetTCritItemAxis,               &kBySecondLevel},
    {axis::kItemsByCategory,             CreateInvCategoryAxis,              FindTxInListAxis<Item>,             SetKZInvCategoryAxis,       SetTCritItemAxis,               &kByFirstLevel},
    {axis::kPrepayments,                 CreatePrepaymentAxis,               FindTxInListAxis<Name>,             SetKZNameAxis,              SetTCritPrepaymentAxis,         &kNames},
};
// clang-format on

}  // namespace

void RegisterAxisFuncs() {
    for (const AxisFuncTag& type : kAxisTypes) RptAxisListAdd(type);
}
