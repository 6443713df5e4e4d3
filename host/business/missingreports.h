// Reports that consist of what is not calculated here: payroll, and the time spent on jobs.
#pragma once
#include "host/shell/application.h"

// Tells nobody; CheckForPayrollReportTxn (workfacts.h) is for those who were asked to open one.
bool IsMissingReport(StandardReportType type);
