// Drill-down from lines: to the transaction behind one, or from a total to its lines.
#pragma once
#include "ui/window/kirozoom.h"

void SmryReportKZ(ReportDefTag* report, const KiroZoomInfo& cell);
void AuditTrailReportKZ(ReportDefTag* report, NodeCount row, NodeCount line);
void ReconDiscReportKZ(ReportDefTag* report, NodeCount row, NodeCount line);
