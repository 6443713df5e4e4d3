// The window of a report with its button bar and layout toolbar.
//
// Regeneration, drill-down, dates and themes have headers of their own, which come with this one.
#pragma once
#include "engine/axes/dateutils.h"
#include "engine/manager/regeneration.h"
#include "engine/report/regeneration.h"
#include "engine/transactions/workfromend.h"
#include "engine/view/reporttheme.h"
#include "host/forms/toolbar.h"
#include "ui/window/kirozoom.h"

// Makes the window, not yet shown. False: refused, the report is as before. An empty `titleOverride`:
// `title`.
bool RptCreateWindow(ReportDefTag* report, StandardReportType type, short windowId, const TString& title,
                     bool hidden, const TString& titleOverride);
bool RptCreateButtonBar(ReportDefTag* report);
bool RptCreateSnapshotButtonBar(ReportDefTag* report);  // of a commented report
// The client area below the toolbars.
RECT RptGetReportAreaRect(ReportDefTag* report);
// Labels of the buttons that switch something on and off.
void RptUpdateButtonBarTitles(ReportDefTag* report);
void RefreshReportToolbar(ReportDefTag* report);
void OnModifyReport(ToolbarTag* bar, ReportDefTag* report, bool openFilters);
// Shows or hides the zoom control.
void modButtonbarItemForZoom(ToolbarTag* bar, ReportDefTag* report);
void modToolbarItemForZoom(ToolbarTag* toolbar, ReportDefTag* report);

// Commands of a ribbon, by the numbers of the button bar. Always 0.
int RibbonButtonBarProc(ReportDefTag* report, short id);
int RibbonRptDoCommand(ReportDefTag* report, short id);
// `updates`: group and control.
void RptUpdateRibbon(RibbonHost* ribbon, std::vector<std::pair<int, int>> updates);
HWND DockBarToParentTop(RibbonHost* ribbon, HWND parent);

// The toolbar with dates and columns that the report's type has. Null: none.
ToolbarTag* DoLayoutToolbar(ReportDefTag* report);
void CopyLayoutInfo(ReportDefTag* target, ReportDefTag* source);
// Lets a selector of sites offer them without their bins, or with them.
void HideInventoryRSB(struct FormObjTag* selector, bool hide);
bool ValidateRowCol(AxisType row, AxisType column);
void WarnOfSameHeadings();  // when it answers false
