// The pages of Modify Report aren't offered yet: no report type has any.
#include "engine/definitions/internal/classreports.h"

namespace DDM {
std::unique_ptr<CReportModifierForm::CSubForm> CreateDisplayPage(CReportModifierForm*, ReportDisplayTag,
                                                                 short) {
    return nullptr;
}
std::unique_ptr<CReportModifierForm::CSubForm> CreateFiltersPage(CReportModifierForm*, ReportFilterTag) {
    return nullptr;
}
ReportAdvancedFormTag ReportDefinitionTemplate::GetAdvancedFormType(CRMDisplay*) const {
    return ReportAdvancedFormTag::General;
}
}  // namespace DDM
