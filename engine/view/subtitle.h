// The line below a report's title, as every output shows it.
#pragma once
#include "engine/report/rptdef.h"

// The subtitle, when it is shown, and whether figures lack what the user may not see: that is told whatever
// he has typed or hidden.
TString RptSubtitle(const ReportDefTag* report);
