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
