// The choices of "Sort By" on layout toolbars: "Default" and the columns that a report can be sorted by, or
// "Default" and "Total" on summary reports. A column's value is its id + 6.
#pragma once
#include "engine/report/rptdef.h"
#include "host/forms/picklist.h"

struct TransColTAG;

bool CanSortBy(const TransColTAG& column);  // as it is now: most only while they are shown
TString SortTitleOf(const TransColTAG& column);

PickListPtr BuildSmryReportSortingPickList(const ReportDefTag* report);
void PopulateSmryReportSortingPickList(const ReportDefTag* report, PickListTag& list);
int GetDefaultSmryRptSortByForReport(const ReportDefTag* report);

PickListPtr BuildTxReportSortingPickList(const ReportDefTag* report);  // from the stored columns
void PopulateTxReportSortingPickList(const ReportDefTag* report, PickListTag& list);  // from the present ones
// Of the year-to-date pay of employees, which sorts by columns that are not shown, too.
PickListPtr BuildYtdPayTxReportSortingPickList(const ReportDefTag* report);

// Fills the list on the report's toolbar anew.
void RefreshSortingPickListOnToolbar(ReportDefTag* report);
