// The layout toolbars are not offered yet: reports open without one.
#include "ui/window/layouttoolbars.h"
#include "ui/window/rptwind.h"

ToolbarTag* DoLayoutToolbar(ReportDefTag*) { return nullptr; }
void RefreshReportToolbar(ReportDefTag*) {}
void RptUpdateRibbon(RibbonHost*, std::vector<std::pair<int, int>>) {}
HWND DockBarToParentTop(RibbonHost*, HWND) { return {}; }

ToolbarTag* Do1099DetailToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* Do1099SummaryToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoAgingToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoAuditTrailToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoBudgetToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoCFFToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoCollectToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoExpDateFilterToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoInvToolbarNoCust(ReportDefTag*) { return nullptr; }
ToolbarTag* DoJournalToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoLotNumberFilterToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoMissCheckToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoOnlyOneDate(ReportDefTag*) { return nullptr; }
ToolbarTag* DoPaidThruSummaryToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoPayChangeRptToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoPayrollStateTxRptToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoPayrollTxRptToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoSmryRptToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoSortByToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoSummaryToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoSummaryToolbarNoCol(ReportDefTag*) { return nullptr; }
ToolbarTag* DoSummaryToolbarNoColNoSort(ReportDefTag*) { return nullptr; }
ToolbarTag* DoSummaryToolbarNoSort(ReportDefTag*) { return nullptr; }
ToolbarTag* DoSummaryToolbarOneDate(ReportDefTag*) { return nullptr; }
ToolbarTag* DoSummaryToolbarWithSiteFilter(ReportDefTag*) { return nullptr; }
ToolbarTag* DoSummaryToolbarWithSiteFilterAndNoColumnDropDown(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTotalByToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTurnoverRatioFilterToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxPaidThruToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxRptToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxToolbarNoCol2Dates(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxToolbarNoCol2DatesQtyAvailZQOH(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxToolbarNoCol2DatesSiteFilter(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxToolbarNoCol2DatesSiteFilterQtyAvailZQOH(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxToolbarNoColNoSort2Dates(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxToolbarNoColNoSort2DatesLink(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxToolbarNoColOneDate(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxToolbarNoColOneDateSiteFilter(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxToolbarNoColOneDateSiteFilterZQOH(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxToolbarNoColOneDateZQOH(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxToolbarPO(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxToolbarPOWithSiteFilter(ReportDefTag*) { return nullptr; }
ToolbarTag* DoTxToolbarFilterBy(ReportDefTag*) { return nullptr; }
ToolbarTag* DoYtdEmpPIPayTxRptToolbar(ReportDefTag*) { return nullptr; }
ToolbarTag* DoClosingDateATToolbar(ReportDefTag*) { return nullptr; }
