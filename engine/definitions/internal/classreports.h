// The report types that are described by a class.
#pragma once
#include "engine/definitions/ddm.h"

namespace DDM {
// Registers every one of them; the manager's first step.
void AddClassReports(ReportDefinitionManager& manager);
// Those over the company's lists.
void AddListReports(ReportDefinitionManager& manager);
}  // namespace DDM
