// The report types that are described by a class.
#pragma once
#include "engine/definitions/ddm.h"

namespace DDM {
// Registers every one of them; the manager's first step.
void AddClassReports(ReportDefinitionManager& manager);
// Those over the company's lists.
void AddListReports(ReportDefinitionManager& manager);

// The pages Modify Report shows for such a type, by number; null: none.
std::unique_ptr<CReportModifierForm::CSubForm> CreateDisplayPage(CReportModifierForm* form,
                                                                 ReportDisplayTag page, short subForm);
std::unique_ptr<CReportModifierForm::CSubForm> CreateFiltersPage(CReportModifierForm* form,
                                                                 ReportFilterTag page);
}  // namespace DDM
