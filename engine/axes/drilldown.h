// A request to drill down: from an amount to the report of what it is made of.
#pragma once
#include "engine/axes/rptaxis.h"

// The nodes of a cell, and the line within a row of several.
struct KiroZoomInfo {
    NodeCount row = NODELINKPTR_NULL;
    NodeCount column = NODELINKPTR_NULL;
    NodeCount subColumn = NODELINKPTR_NULL;
    NodeCount line = NODELINKPTR_NULL;
};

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
std::unique_ptr<TCritEditTag> AndTheCrit(const TCritEditTag& drillDown, const TCritEditTag& working);
