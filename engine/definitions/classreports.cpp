#include "engine/definitions/src/classreports.h"

namespace DDM {
void AddClassReports(ReportDefinitionManager&) {}
}  // namespace DDM
