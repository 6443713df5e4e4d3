// Usage events about what the user did with a report, and how long it took.
#pragma once
#include "engine/report/rptdef.h"

void TrackReportUserAction(ReportDefTag* report, unsigned milliseconds, TString event, TString userAction,
                           TString accessPoint);
