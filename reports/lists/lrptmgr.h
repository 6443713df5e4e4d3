// List reports: one row an element of one of the company's lists, one column a field of its dictionary.
//
// An initialiser chooses list, filters and columns; the lines are asked from the list when they are drawn.
// Stock reports stand in rptinv.h.
#pragma once
#include "engine/report/txdict.h"
#include "engine/stock/rptinv.h"
#include "engine/stock/serialnumbers.h"
#include "engine/transactions/rpttx.h"
#include "host/forms/picklist.h"
class CReportDraw;

// A `field` without a component is a run-time id.

// What every list report begins with: its list, no filters, the list's own order.
void CreateListReport(ListReportDefTag* report, EdListTypeType list, short subtype);
void SetListSortBy(ListReportDefTag* report, int field, bool descending);

// A column for the margin and for every field, none of them shown. Null: the list has no dictionary.
TransDictTAG* DefineListReportTransDict(ListReportDefTag* report);
// Shows these fields in this order; 0 is the margin, -1 is skipped. False: there are no columns yet.
bool SetMemEdListDict(ListReportDefTag* report, const std::vector<int>& fields);
bool SetMemEdListDictWithCustomFields(ListReportDefTag* report, const std::vector<int>& fields);
// False: no columns yet, or the factor is not above 0. A field without a column is no failure.
bool ModColWidthListRptTransDict(ListReportDefTag* report, int field, float factor);
bool DictFieldIsVisibleInReport(ListReportDefTag* report, ComponentType component, int field);
TransCellKind DictDataTypeToColType(DictDataTypeType type);
bool UOMSetColumnIsEnabled();  // items have several units

// The steps from the stored columns to those of the view.
void SetupListColInfoFromMemTxDict(ListReportDefTag* report);
void AddListTxDictStringsToTree(ListReportDefTag* report);
void PrefetchListRptVisibleFields(TreeTAG* tree);  // how many lines of text a row needs

// Selects and sorts the elements and counts them as rows; they follow the list from then on.
[[nodiscard]] bool BuildListReportElfList(ListReportDefTag* report);
// The element of a row; not valid: there is no such row.
CAbstractEdListElement ListReportElementOfRow(const ListReportDefTag* report, NodeCount row);
std::unique_ptr<TransLine> FillInListReportLine(TreeTAG* tree, TransFillTAG* fill, CReportDraw* draw);

// "Default" (-1) and the shown fields in their order: of the present columns, or of the stored ones.
PickListPtr BuildEdListReportSortingPickList(ListReportDefTag* report);
PickListPtr BuildEdListReportSortingPickListFromMemTxDict(ListReportDefTag* report);
void PopulateEdListReportSortingPickList(ListReportDefTag* report, PickListTag& list);
void RefreshSortingPickListOnEdListReportToolbar(ListReportDefTag* report);
void RefreshSiteDropdownOnEdListReportToolbar(ListReportDefTag* report);

AxisCreateProc CreateListReportAxis;
AxisFindTxInProc FindInListReportAxis;
ReportCallBackProc PaidTimeOffBeforeGenerate;
ReportCallBackProc ItemPriceListBeforeGenerate;
RTCallBackProc RTListCallBackProc;
RptProc ListRptProc;
RptMsgProc ListRptMsgProc;
