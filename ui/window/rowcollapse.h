// The Collapse buttons: fold all detail of a report away and back.
#pragma once
#include "engine/report/rptdef.h"

void ToggleExpandMode(ReportDefTag* report);           // rows
void ToggleExpandModeForColumn(ReportDefTag* report);  // groups of columns
bool ExpandRowColumnAndSearch(ReportDefTag* report, TString searchText);
