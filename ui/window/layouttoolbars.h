// The layout toolbars: one builder for each family of report types. The catalogue of standard reports names
// them; each answers null when its toolbar cannot be made. Those that it does not name are for the host
// application.
#pragma once
#include "engine/report/rptdef.h"

// The dates that the toolbar shows first: what a report is asked for with dates. Those of an audit trail say
// when transactions were entered or changed.
DateCritTag& ShownDates(ReportDefTag& report);

ToolbarTag* Do1099DetailToolbar(ReportDefTag* report);
ToolbarTag* Do1099SummaryToolbar(ReportDefTag* report);
ToolbarTag* DoAgingToolbar(ReportDefTag* report);
ToolbarTag* DoAuditTrailToolbar(ReportDefTag* report);
ToolbarTag* DoBudgetToolbar(ReportDefTag* report);
ToolbarTag* DoCFFToolbar(ReportDefTag* report);
ToolbarTag* DoCollectToolbar(ReportDefTag* report);
ToolbarTag* DoExpDateFilterToolbar(ReportDefTag* report);
ToolbarTag* DoInvToolbarNoCust(ReportDefTag* report);
ToolbarTag* DoTransHistoryToolbar(ReportDefTag* report);  // the same under its second name
ToolbarTag* DoJournalToolbar(ReportDefTag* report);
ToolbarTag* DoLotNumberFilterToolbar(ReportDefTag* report);
ToolbarTag* DoMissCheckToolbar(ReportDefTag* report);
ToolbarTag* DoOnlyOneDate(ReportDefTag* report);
ToolbarTag* DoPaidThruSummaryToolbar(ReportDefTag* report);
ToolbarTag* DoPayChangeRptToolbar(ReportDefTag* report);
ToolbarTag* DoPayrollStateTxRptToolbar(ReportDefTag* report);
ToolbarTag* DoPayrollTxRptToolbar(ReportDefTag* report);
ToolbarTag* DoSmryRptToolbar(ReportDefTag* report);
ToolbarTag* DoSortByToolbar(ReportDefTag* report);
ToolbarTag* DoSummaryToolbar(ReportDefTag* report);
ToolbarTag* DoSummaryToolbarNoCol(ReportDefTag* report);
ToolbarTag* DoSummaryToolbarNoColNoSort(ReportDefTag* report);
ToolbarTag* DoSummaryToolbarNoSort(ReportDefTag* report);
ToolbarTag* DoSummaryToolbarOneDate(ReportDefTag* report);
ToolbarTag* DoSummaryToolbarWithSiteFilter(ReportDefTag* report);
ToolbarTag* DoSummaryToolbarWithSiteFilterAndNoColumnDropDown(ReportDefTag* report);
ToolbarTag* DoTotalByToolbar(ReportDefTag* report);
ToolbarTag* DoTurnoverRatioFilterToolbar(ReportDefTag* report);
ToolbarTag* DoTxPaidThruToolbar(ReportDefTag* report);
ToolbarTag* DoTxRptToolbar(ReportDefTag* report);
ToolbarTag* DoTxToolbarNoCol2Dates(ReportDefTag* report);
ToolbarTag* DoTxToolbarNoCol2DatesQtyAvailZQOH(ReportDefTag* report);
ToolbarTag* DoTxToolbarNoCol2DatesSiteFilter(ReportDefTag* report);
ToolbarTag* DoTxToolbarNoCol2DatesSiteFilterQtyAvailZQOH(ReportDefTag* report);
ToolbarTag* DoTxToolbarNoColNoSort2Dates(ReportDefTag* report);
ToolbarTag* DoTxToolbarNoColNoSort2DatesLink(ReportDefTag* report);
ToolbarTag* DoTxToolbarNoColOneDate(ReportDefTag* report);
ToolbarTag* DoTxToolbarNoColOneDateSiteFilter(ReportDefTag* report);
ToolbarTag* DoTxToolbarNoColOneDateSiteFilterZQOH(ReportDefTag* report);
ToolbarTag* DoTxToolbarNoColOneDateZQOH(ReportDefTag* report);
ToolbarTag* DoTxToolbarPO(ReportDefTag* report);
ToolbarTag* DoTxToolbarPOWithSiteFilter(ReportDefTag* report);
ToolbarTag* DoTxToolbarFilterBy(ReportDefTag* report);
ToolbarTag* DoYtdEmpPIPayTxRptToolbar(ReportDefTag* report);
ToolbarTag* DoClosingDateATToolbar(ReportDefTag* report);
