// The search of the filter bar: where it is offered, and how it is set up.
#pragma once
#include "engine/view/rptsearch.h"

// By the switches, the report's kind and its button bar. False for null.
bool IsReportSearchEnabled(const ReportDefTag* report);

// Forgets the hits, and the text when asked, and redraws; nothing while there is no text.
void RptResetReportSearch(ReportTag* view, ReportDefTag* report, bool clearText);

// Switches and texts of the settings; an empty text means the program's own.
bool IsReportSearchDrawOptimized();
bool IsReportSearchExpandRows();
TString GetReportSearchNoResultsMsg();
TString GetReportSearchExpansionFailureMsg();
