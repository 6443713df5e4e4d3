// What a company must use, so that a report has something to tell: several sites, lot numbers, prepayments.
#pragma once
#include "engine/report/rptdef.h"

// The number of the host's message that says what is missing; 0: nothing.
int MissingFeature(StandardReportType type, AxisType rows, AxisType columns);
int MissingFeature(StandardReportType type);  // with the rows and columns of a new report

// Whether the menus offer a report. Numbers in stock are either serial or lot numbers; the other kind's
// reports would show the same under a wrong name.
bool IsOfferedReport(StandardReportType type);
