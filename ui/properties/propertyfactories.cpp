// Which settings class a report has.
#include "engine/definitions/ddm.h"
#include "host/business/workfacts.h"
#include "ui/properties/agingproperties.h"
#include "ui/properties/datedproperties.h"
#include "ui/properties/jobproperties.h"
#include "ui/properties/otherproperties.h"
#include "ui/properties/tripproperties.h"

namespace {

using SettingsPtr = std::unique_ptr<CReportProperties>;
using Maker = SettingsPtr(ReportDefTag* report);

template <class Family>
SettingsPtr Make(ReportDefTag* report) {
    return std::make_unique<Family>(report);
}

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
    Make<CRPUnrealizedGLProperty>,       // 35
};

SettingsPtr MakeFor(StandardReportType type, ReportDefTag* report) {
    if (auto* definition = DDM::DefinitionOf(type)) return definition->CreateProperties(report);
    if (const DDM::TypeFacts* facts = DDM::FactsOf(type)) return kClasses[facts->pages.settings - 1](report);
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
