// Filling a report: its transaction lists are read, and every line finds its cells or its place in the list.
//
// The viewer callbacks start it. The lists stay open as long as the report and tell it each later change.
#pragma once
#include "engine/axes/rptaxis.h"
#include "host/journal/txlist.h"

// Summary reports. False: the criteria cannot be built, a list cannot be made, or the user cancelled.
bool RepInitSummaryNodes(ReportDefTag* report);
bool RepGetSummaryTxs(ReportDefTag* report);

// Transaction reports. False: what was read is not complete and must not be shown.
bool CollectTransRptTxs(ReportDefTag* report);
// The list alone, without reading its lines: reports with line fills of their own.
bool CreateTransRptTxList(ReportDefTag* report);
// For `TxListRead`: places one line of the main list on the row axis.
bool TransTxListReadProc(std::uint32_t position, ItemInTxListTag& row, void* refValue, const CName& emptyName,
                         TargType& line);

// Steps around the view's calculation of totals.
bool SummaryRecalcStart(ReportDefTag* report);
// True: a row or column was hidden or shown, so the view builds its rows and columns anew.
bool SummaryRecalcDone(ReportDefTag* report);
bool TxRecalcDone(ReportDefTag* report);
void CFFRecalcDone(ReportDefTag* report);

// A change came that the report cannot follow line by line.
bool ReportShouldRegen(ReportDefTag* report);
void RefreshReportAndDeferRegen(ReportDefTag* report, bool refresh);
// After a change of data: as the report's kind follows it. dataChanged: more than texts and looks.
void MaybeDeferRegenReport(ReportDefTag* report, bool dataChanged);

// Client callbacks of the average days to pay: they fill in when each document was paid.
RptMsgProc PopulatePaidDateData;
RptMsgProc PopulateAveragePayDayData;
