#include "engine/definitions/ddm.h"
#include "host/business/workfacts.h"
#include "ui/properties/agingproperties.h"
#include "ui/properties/datedproperties.h"
#include "ui/properties/jobproperties.h"
#include "ui/properties/otherproperties.h"

// Which settings class a report has.
namespace {

using SettingsPtr = std::unique_ptr<CReportProperties>;
using Maker = SettingsPtr(ReportDefTag* report);

template <class Family>
SettingsPtr Make(ReportDefTag* report) {
    return std::make_unique<Family>(report);
}

struct ReportTypes {
    unsigned first, last;
    Maker* make;
};

constexpr ReportTypes kReportTypes[] = {
    {0, 3, Make<CRPProfitAndLossSummary>},
    {4, 4, Make<CRPTransaction>},
    {5, 7, Make<CRPBalanceSheetSummary>},
    {8, 8, Make<CRPTransaction>},
    {9, 9, Make<CRPCashFlowForecast>},
    {10, 10, Make<CRPSalesByItemSummary>},
    {11, 11, Make<CRPTransaction>},
    {12, 12, Make<CRPAgingSummary>},
    {13, 13, Make<CRPAgingDetail>},
    {14, 14, Make<CRPCollections>},
    {15, 15, Make<CRPAgingSummary>},
    {16, 16, Make<CRPAgingDetail>},
    {18, 18, Make<CRP1099Summary>},
    {19, 21, Make<CRPTransaction>},
    {22, 22, Make<CRPSummary>},
    {23, 23, Make<CRPTransaction>},
    {25, 25, Make<CRPTransaction>},
    {26, 27, Make<CRPSortableSummary>},
    {28, 28, Make<CRPTransaction>},
    {39, 39, Make<CRPTransaction>},
    {41, 41, Make<CRPBudget>},
    {42, 42, Make<CRPTransaction>},
    {43, 43, Make<CRPSummary>},
    {44, 46, Make<CRPTransaction>},
    {47, 47, Make<CRPBudget>},
    {48, 48, Make<CRPSummary>},
    {49, 49, Make<CRPTransaction>},
    {50, 51, Make<CRPSummary>},
    {52, 53, Make<CRPTransaction>},
    {54, 54, Make<CRPSummary>},
    {55, 55, Make<CRPTransaction>},
    {56, 56, Make<CRPSummary>},
    {57, 57, Make<CRPTransaction>},
    {58, 59, Make<CRPBudget>},
    {61, 75, Make<CRPTransaction>},
    {76, 76, Make<CRPProfitAndLossSummary>},
    {77, 83, Make<CRPTransaction>},
    {84, 84, Make<CRPAuditTrail>},
    {85, 85, Make<CRPSummary>},
    {86, 86, Make<CRPTransaction>},
    {87, 87, Make<CRPSummary>},
    {88, 90, Make<CRPTransaction>},
    {92, 94, Make<CRPTransaction>},
    {96, 97, Make<CRPTransaction>},
    {104, 104, Make<CRPPayrollSummary>},
    {105, 105, Make<CRPPayrollLiabilitiesSummary>},
    {107, 111, Make<CRPTransaction>},
    {113, 113, Make<CRPPayrollLiabilitiesDetail>},
    {114, 114, Make<CRPTransactionHistory>},
    {115, 116, Make<CRPTransaction>},
    {118, 118, Make<CRPTransaction>},
    {119, 119, Make<CRPSortableSummary>},
    {120, 122, Make<CRPTimeSummary>},
    {124, 125, Make<CRPProfitability>},
    {126, 127, Make<CRPEstimatesVsActuals>},
    {128, 128, Make<CRPItemProfitability>},
    {129, 129, Make<CRPEstimatesVsActuals>},
    {130, 130, Make<CRPTimeByJobDetail>},
    {131, 133, Make<CRPTransaction>},
    {134, 134, Make<CRPTimeByJobDetail>},
    {136, 141, Make<CRPList>},
    {142, 142, Make<CRPTransaction>},
    {143, 146, Make<CRPTimeSummary>},
    {155, 156, Make<CRPEstimatesVsActuals>},
    {201, 201, Make<CRPTransaction>},
    {202, 202, Make<CRPSummary>},
    {203, 205, Make<CRPTransaction>},
    {206, 207, Make<CReportProperties>},
    {208, 208, Make<CRPTransaction>},
    {213, 229, Make<CRPList>},
    {230, 230, Make<CRPTransaction>},
    {231, 231, Make<CRPCustomSummary>},
    {232, 237, Make<CRPTransaction>},
    {238, 238, Make<CRPSortableSummary>},
    {240, 241, Make<CRPTransaction>},
    {242, 242, Make<CReportProperties>},
    {246, 249, Make<CRPTransaction>},
    {250, 250, Make<CRPSortableSummary>},
    {251, 251, Make<CRPSummary>},
    {252, 253, Make<CRPTransaction>},
    {254, 254, Make<CRPClosingDateAuditTrail>},
    {255, 255, Make<CRPReconcileDiscrepancy>},
    {256, 256, Make<CRPReconcile>},
    {257, 257, Make<CRPReconcileSmry>},
    {258, 258, Make<CRPTransaction>},
    {259, 259, Make<CRPProfitAndLossSummary>},
    {260, 261, Make<CRPList>},
    {262, 262, Make<CReportProperties>},
    {263, 264, Make<CRPList>},
    {265, 271, Make<CReportProperties>},
    {272, 272, Make<CRPTransaction>},
    {273, 273, Make<CRPBudget>},
    {274, 276, Make<CRPTransaction>},
    {277, 277, Make<CRPList>},
    {278, 283, Make<CRPTransaction>},
    {284, 286, Make<CRPList>},
    {287, 292, Make<CRPBudget>},
    {294, 294, Make<CRPBudget>},
    {296, 296, Make<CRPIncomeTaxPrep>},
    {298, 298, Make<CRPProfitAndLossSummary>},
    {301, 301, Make<CRPAgingDetail>},
    {302, 303, Make<CRPSalesByItemSummary>},
    {331, 331, Make<CRPList>},
    {332, 332, Make<CRPTransaction>},
    {357, 358, Make<CRPAuditTrail>},
    {359, 359, Make<CRPList>},
    {360, 360, Make<CRP1099Summary>},
    {363, 363, Make<CRPTransaction>},
    {364, 367, Make<CRPList>},
    {381, 381, Make<CRPTransaction>},
    {386, 386, Make<CRPTransaction>},
    {387, 387, Make<CRPUnrealizedGLProperty>},
    {392, 392, Make<CRPBalanceSheetSummary>},
    {393, 393, Make<CRPTransaction>},
    {394, 394, Make<CRPList>},
    {395, 397, Make<CRPTransaction>},
    {398, 398, Make<CReportProperties>},
    {399, 399, Make<CRPSummary>},
    {400, 400, Make<CReportProperties>},
    {401, 401, Make<CRPTransaction>},
    {403, 403, Make<CRPSalesByItemSummary>},
    {404, 404, Make<CRPList>},
    {405, 405, Make<CRPTransaction>},
    {406, 406, Make<CRPSummary>},
    {407, 415, Make<CRPTransaction>},
    {416, 416, Make<CRPList>},
    {417, 418, Make<CRPTransaction>},
    {419, 419, Make<CRPSummary>},
    {420, 420, Make<CRPList>},
    {421, 424, Make<CRPTransaction>},
    {428, 428, Make<CRPAgingSummary>},
    {429, 432, Make<CRPTransaction>},
    {484, 485, Make<CRPTransaction>},
};

// By the number of the class, from 1. The classes of mileage reports, 31 and 32, come with those reports.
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
    nullptr,                             // 31
    nullptr,                             // 32
    nullptr,                             // 33
    Make<CRPCostToComplete>,             // 34
};

SettingsPtr MakeFor(StandardReportType type, ReportDefTag* report) {
    if (auto* definition = DDM::ReportDefinitionManager::Instance().GetReportDefinition(type))
        return definition->CreateProperties(report);
    for (const ReportTypes& types : kReportTypes) {
        if (type >= types.first && type <= types.last) return types.make(report);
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
