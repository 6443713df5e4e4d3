// Which fields of a line a report asks the company file for: it reads no others at once. A field not asked
// for costs a second look when it is wanted after all.
#pragma once
#include "engine/report/rptdef.h"
#include "host/criteria/linefields.h"

// For selecting and sorting, and in the lines handed to the report.
void SetNeeds(TCritType* criteria, std::initializer_list<LineField> needs);
void SetTargetNeeds(TCritType* criteria, std::initializer_list<LineField> needs);

// What every row of a transaction report remembers of its line.
void SetTargetFetchNeedsForRptItemInTxListType(TCritType* criteria);

void SetNeedsForTransReportTxListRead(ReportDefTag* report, TCritType* criteria);

// The fields behind the columns that the report shows.
void SetNeedsForShownColumns(const ReportDefTag* report, TCritType* criteria);

// Those behind one column, by its position: its row in linecolumns.cpp says them.
std::initializer_list<LineField> FieldsOfColumn(int position);

// The open balance as the report wants it: dated or of today, with purchase orders or without.
void SetOpenBalanceNeeds(const ReportDefTag* report, FetchNeeds& needs);
