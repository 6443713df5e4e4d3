// Drill-down: from an amount to the report of what it is made of.
#pragma once
#include "engine/axes/rptaxis.h"

// The nodes of a cell, and the line within a row of several.
struct KiroZoomInfo {
    NodeCount row = NODELINKPTR_NULL;
    NodeCount column = NODELINKPTR_NULL;
    NodeCount subColumn = NODELINKPTR_NULL;
    NodeCount line = NODELINKPTR_NULL;
};

void RptKiroZoom(ReportDefTag* report, KiroZoomInfo* cell);
void TxReportKZ(ReportDefTag* report, NodeCount row, NodeCount line);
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
