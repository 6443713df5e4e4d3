// Drilling down from an amount to the report of what it is made of, and reports about one list element.
#pragma once
#include "engine/axes/drilldown.h"
#include "engine/manager/useractions.h"

// Open what stands behind a cell, and the transaction of a line.
void RptKiroZoom(ReportDefTag* report, KiroZoomInfo* cell);
void TxReportKZ(ReportDefTag* report, NodeCount row, NodeCount line);

// The filter of the report to open, and in `target` its type. Null: refused.
std::unique_ptr<TCritEditTag> SetKZCrit(const TCritEditTag& filter, ReportDefTag* report, NodeCount row,
                                        NodeCount column, NodeCount subColumn, StandardReportType* target);
// Chooses `target` for a cell of a summary report and marks `filter` for it. Answers the whole filter where
// the axes cannot build it; null: SetKZCrit is to do that.
std::unique_ptr<TCritEditTag> CustomKZCrit(TCritEditTag& filter, ReportDefTag* report, NodeCount row,
                                           NodeCount column, NodeCount subColumn, StandardReportType* target);
// What both filters let through. Null: nothing can be.
std::unique_ptr<TCritEditTag> AndTheCrit(const TCritEditTag& drillDown, TCritEditTag working);

// ---- Reports about one list element

void RptKiro(StandardReportType type, const CAccnt* registerAccount, EdListTag* list, char option,
             const CAbstractEdListElement& element);
void RptKiroBal(StandardReportType type, const CAccnt* registerAccount, EdListTag* list, char option,
                const CAbstractEdListElement& element);
// Opens a report with this filter, over the filter's dates. Answers its window; none: refused or failed.
HWND RptKiro2(StandardReportType type, const TCritEditTag& filter);
