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
    {29, Make<CRMUnRealizedGLDisplay>},
    {30, Make<CRMPayChangeDisplay>},
};

constexpr short kNoSettings = 10100, kSalesWithoutCosts = 10119, kStateReport = 10139;

}  // namespace

PagePtr CRMDisplay::Create(CReportModifierForm* dialog, const CReportProperties* settings) {
    const StandardReportType type = settings->GetStandardReport();
    if (auto* definition = DDM::ReportDefinitionManager::Instance().GetReportDefinition(type))
        return definition->CreateDisplaySubForm(dialog);
    if (type == rpt::kNoReportType) return nullptr;
    if (type == rpt::kSalesByItemSummary && PrefGetPrefHandle() && !PrefsTag::Current().GetInventory())
        return Make<CRMSalesByItemSummaryDisplay>(dialog, kSalesWithoutCosts);
    if (const DDM::TypeFacts* facts = DDM::FactsOf(type))
        return Create(dialog, DDM::ReportDisplayTag(facts->pages.display), facts->pages.displayForm);
    return StateReportFactory::isValidReport(type) ? Make<CRMTransactionDisplay>(dialog, kStateReport)
                                                   : Make<CRMDisplay>(dialog, kNoSettings);
}

PagePtr CRMDisplay::Create(CReportModifierForm* dialog, DDM::ReportDisplayTag tag, short subFormId) {
    if (tag == DDM::ReportDisplayTag{}) return nullptr;
    const auto* page = std::ranges::find(kPagesOfNumbers, int(tag), &PageOfNumber::number);
    return (page != std::end(kPagesOfNumbers) ? page->make : Make<CRMDisplay>)(dialog, subFormId);
}
