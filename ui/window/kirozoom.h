// The filters of drill-downs, and the reports about one list element.
#pragma once
#include "engine/axes/drilldown.h"

// The filter of the report to open, and in `target` its type. Null: refused.
std::unique_ptr<TCritEditTag> SetKZCrit(const TCritEditTag& filter, ReportDefTag* report, NodeCount row,
                                        NodeCount column, NodeCount subColumn, StandardReportType* target);
// What both filters let through. Null: nothing can be.
std::unique_ptr<TCritEditTag> AndTheCrit(const TCritEditTag& drillDown, const TCritEditTag& working);

// Reports about one list element.
void RptKiro(StandardReportType type, const CAccnt* registerAccount, EdListTag* list, char option,
             const CAbstractEdListElement& element);
void RptKiroBal(StandardReportType type, const CAccnt* registerAccount, EdListTag* list, char option,
                const CAbstractEdListElement& element);
void TrackReportUserAction(ReportDefTag* report, unsigned milliseconds, TString event, TString userAction,
                           TString accessPoint);
