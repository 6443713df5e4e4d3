// Single summary reports whose cells are more than sums.
#pragma once
#include "engine/report/rptdef.h"

// Currency or exchange rate of an account's row. Other cells leave the text as it is.
void WriteCurrencyText(ReportDefTag* report, NodeCount row, NodeCount column, TString& text);

// Inventory aging: the first column keeps what the second does not hold.
void SubtractFirstAgingColumn(ReportDefTag* report);
