// What the usage log learns about Modify Report. Nothing happens while the log is off.
#pragma once
#include "engine/report/rptdef.h"

namespace dialogusage {

void LogOpened(ReportDefTag* report, const TString& title, int startTab, const char* selectedFilter);
// Another basis, and the column "Alternate Vendors" shown or hidden.
void LogChanges(const CReportProperties& before, const CReportProperties& after);
// Other columns were chosen; only stock reports tell.
void LogColumnsChosen(StandardReportType type);

}  // namespace dialogusage
