// Marks and messages that ask for a report to be computed anew.
//
// `full`: from the company data, not only the display.
#pragma once
#include "engine/report/rptdef.h"

void SetRegenReport(ReportDefTag* report, bool full);    // marks it
void PostRegenReport(ReportDefTag* report, bool full);   // by message
void DeferRegenReport(ReportDefTag* report, bool full);  // when its window comes to the front
// Whether it waits to be made anew without a question, as after a change of its settings or of its user's
// rights.
bool RptMustBeMadeAnew(const ReportDefTag* report);
bool RptIsOutOfDate(ReportDefTag* report);
void RptUpdateWindowTitle(ReportDefTag* report);  // with a mark while the report is out of date
