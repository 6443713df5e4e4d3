// The filters of drill-downs, and the reports about one list element.
#pragma once
#include "engine/axes/drilldown.h"

// The filter of the report to open, and in `target` its type. Null: refused.
std::unique_ptr<TCritEditTag> SetKZCrit(const TCritEditTag& filter, ReportDefTag* report, NodeCount row,
                                        NodeCount column, NodeCount subColumn, StandardReportType* target);
// Chooses `target` for a cell of a summary report and marks `filter` for it. Answers the whole filter where
// the axes cannot build it; null: SetKZCrit is to do that.
std::unique_ptr<TCritEditTag> CustomKZCrit(TCritEditTag& filter, ReportDefTag* report, NodeCount row,
                                           NodeCount column, NodeCount subColumn, StandardReportType* target);
// What both filters let through. Null: nothing can be.
std::unique_ptr<TCritEditTag> AndTheCrit(const TCritEditTag& drillDown, const TCritEditTag& working);

// Reports about one list element.
void RptKiro(StandardReportType type, const CAccnt* registerAccount, EdListTag* list, char option,
             const CAbstractEdListElement& element);
void RptKiroBal(StandardReportType type, const CAccnt* registerAccount, EdListTag* list, char option,
                const CAbstractEdListElement& element);
// Opens a report with this filter, over the filter's dates. Answers its window; none: refused or failed.
HWND RptKiro2(StandardReportType type, const TCritEditTag& filter);

void TrackReportUserAction(ReportDefTag* report, unsigned milliseconds, TString event, TString userAction,
                           TString accessPoint);
