// Drill-down from lines: to the transaction behind one, or from a total to its lines.
#pragma once
#include "ui/window/kirozoom.h"

// Transactions by account that are not narrowed to the report they are opened from, but on its basis.
void OpenOnBasisOf(const ReportDefTag* report, const DateCritTag& dates, const TCritEditTag& filter);
// Lists of open documents may show their whole amounts beside what is open of them.
bool IsOnWholeAmounts(const ReportDefTag* report);
void SmryReportKZ(ReportDefTag* report, const KiroZoomInfo& cell);
void AuditTrailReportKZ(ReportDefTag* report, NodeCount row, NodeCount line);
void ReconDiscReportKZ(ReportDefTag* report, NodeCount row, NodeCount line);
