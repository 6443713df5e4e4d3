// Which way round reports show their amounts, as far as their type decides it.
//
// The books keep sales, liabilities and equity negative. Most reports turn their amounts by what their filter
// selects; items and tax lines turn those of income by themselves.
#pragma once
#include "engine/report/axiskinds.h"
struct ReportDefTag;

// Purchases, costs and what is listed as it was posted: never turned, whatever the filter selects.
bool ShowsAsPosted(StandardReportType type);

// The axis may turn amounts by itself. Otherwise they have the same sign whatever the report is totalled by.
bool AxisDecidesSigns(const ReportDefTag* report, AxisType axisID, bool isRows);
