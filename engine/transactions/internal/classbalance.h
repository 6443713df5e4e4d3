// The balance sheet by class: classes need not balance, and shared amounts end in fractions of a cent.
#pragma once
#include "engine/report/rptdef.h"

// Cents, and no value for what is less.
void RoundSharedAmounts(ReportDefTag* report);

// Rounds every cell, and shows in the last row by how much each column does not balance.
void CheckBalanceSheetByClassBalance(ReportDefTag* report);

bool IsDifferenceRow(const ReportDefTag* report, NodeCount row);
bool IsRetainedEarningsRow(const ReportDefTag* report, NodeCount row);
