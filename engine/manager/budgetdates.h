// The dates of budget reports.
#pragma once
#include "engine/report/rptdef.h"

// The year or month of a budget: as the range of today when it holds today, else by its days. With actual
// figures beside it, this year's goes to today.
void SetTheBudgetReportDateCrit(StandardReportType type, int fiscalYear, DateCritTag& dates);
