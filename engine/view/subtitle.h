// The line below a report's title, as every output shows it.
#pragma once
#include "engine/report/rptdef.h"

// The subtitle, when it is shown, and what else one must know to read the figures, whatever he has typed or
// hidden: that they lack what the user may not see or documents that the report is not about, or that a
// ledger has the income and expenses of closed years in one line.
TString RptSubtitle(const ReportDefTag* report);
