// Builds the rows, columns and titles of a view from the report's axes.
#pragma once
#include "engine/view/repview.h"

// False: the report kind gave no columns.
bool BuildRowsAndCols(ReportTag* view);
// The columns of a transaction report, from its dictionary.
bool BuildTransCols(ReportTag* view);

// The steps of BuildRowsAndCols that have a file of their own.
void BuildRows(ReportTag* view);
void BuildSummaryColumns(ReportTag* view);
void SetRowThemeStyles(ReportTag* view);
