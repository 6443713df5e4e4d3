// The pages of Modify Report aren't offered yet: no report type has any.
#include "engine/definitions/internal/classreports.h"
#include "ui/customise/filterspage.h"

namespace DDM {
std::unique_ptr<CReportModifierForm::CSubForm> CreateDisplayPage(CReportModifierForm*, ReportDisplayTag,
                                                                 short) {
    return nullptr;
}
std::unique_ptr<CReportModifierForm::CSubForm> CreateFiltersPage(CReportModifierForm* form,
                                                                 ReportFilterTag page) {
    return CRMFilters::Create(form, page);
}
ReportAdvancedFormTag ReportDefinitionTemplate::GetAdvancedFormType(CRMDisplay*) const {
    return ReportAdvancedFormTag::General;
}
}  // namespace DDM
