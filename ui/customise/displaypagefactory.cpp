// Which Display page a report has, on which form.
#include "engine/definitions/ddm.h"
#include "host/business/workfacts.h"
#include "host/shell/reporttypes.h"
#include "ui/customise/otherpages.h"
#include "ui/customise/summarypages.h"
#include "ui/customise/transactionpage.h"
#include "ui/customise/trippages.h"

namespace {

using PagePtr = std::unique_ptr<CReportModifierForm::CSubForm>;
using Maker = PagePtr(CReportModifierForm* dialog, short form);

template <class Page>
PagePtr MakePage(CReportModifierForm* dialog, short form) {
    return std::make_unique<Page>(dialog, form);
}

// The numbers by which report classes ask for a page. Any other number but 0 is the plain page.
struct PageOfNumber {
    int number;
    Maker* make;
};
constexpr PageOfNumber kPagesOfNumbers[] = {
    {2, MakePage<CRMSortableSummaryDisplay>},
    {3, MakePage<CRMBudgetDisplay>},
    {4, MakePage<CRMForecastDisplay>},
    {5, MakePage<CRMCashFlowForecastDisplay>},
    {6, MakePage<CRMProfitabilityDisplay>},
    {7, MakePage<CRMItemProfitabilityDisplay>},
    {8, MakePage<CRMEstimatesVsActualsDisplay>},
    {9, MakePage<CRMWIPDisplay>},
    {10, MakePage<CRMTransactionDisplay>},
    {11, MakePage<CRMAuditTrailDisplay>},
    {12, MakePage<CRMPayrollLiabilitiesDetailDisplay>},
    {13, MakePage<CRMTransactionHistoryDisplay>},
    {14, MakePage<CRMBalanceSheetSummaryDisplay>},
    {15, MakePage<CRMSummaryDisplay>},
    {16, MakePage<CRMProfitAndLossSummaryDisplay>},
    {17, MakePage<CRMTimeSummaryDisplay>},
    {18, MakePage<CRMEmployeeEarningsSummaryDisplay>},
    {19, MakePage<CRMPayrollSummaryDisplay>},
    {20, MakePage<CRMPayrollLiabilitiesSummaryDisplay>},
    {21, MakePage<CRM1099SummaryDisplay>},
    {22, MakePage<CRMCustomSummaryDisplay>},
    {23, MakePage<CRMSalesByItemSummaryDisplay>},
    {24, MakePage<CRMAgingSummaryDisplay>},
    {25, MakePage<CRMTripSummaryDisplay>},
    {26, MakePage<CRMTripByJobSummaryDisplay>},
    {28, MakePage<CRMCostToCompleteDisplay>},
    {29, MakePage<CRMUnRealizedGLDisplay>},
    {30, MakePage<CRMPayChangeDisplay>},
};

constexpr short kSalesWithoutCosts = 10119, kStateReport = 10139;

}  // namespace

PagePtr CRMDisplay::Create(CReportModifierForm* dialog, const CReportProperties* settings) {
    const StandardReportType type = settings->GetStandardReport();
    if (auto* definition = DDM::DefinitionOf(type)) return definition->CreateDisplaySubForm(dialog);
    if (type == rpt::kNoReportType) return nullptr;
    if (type == rpt::kSalesByItemSummary && PrefGetPrefHandle() && !PrefsTag::Current().GetInventory())
        return MakePage<CRMSalesByItemSummaryDisplay>(dialog, kSalesWithoutCosts);
    if (const DDM::TypeFacts* facts = DDM::FactsOf(type))
        return Create(dialog, DDM::ReportDisplayTag(facts->pages.display), facts->pages.displayForm);
    return StateReportFactory::isValidReport(type) ? MakePage<CRMTransactionDisplay>(dialog, kStateReport)
                                                   : MakePage<CRMDisplay>(dialog, CRMDisplay::kNoSettings);
}

PagePtr CRMDisplay::Create(CReportModifierForm* dialog, DDM::ReportDisplayTag tag, short subFormId) {
    if (tag == DDM::ReportDisplayTag{}) return nullptr;
    const auto* page = std::ranges::find(kPagesOfNumbers, int(tag), &PageOfNumber::number);
    return (page != std::end(kPagesOfNumbers) ? page->make : MakePage<CRMDisplay>)(dialog, subFormId);
}
