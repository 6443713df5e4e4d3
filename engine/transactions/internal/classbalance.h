// The balance sheet by class: classes need not balance, and shared amounts end in fractions of a cent.
#pragma once
#include "engine/report/rptdef.h"

// Cents, and no value for what is less.
void RoundSharedAmounts(ReportDefTag* report);

// Rounds every cell, and shows in the last row by how much each column does not balance.
void CheckBalanceSheetByClassBalance(ReportDefTag* report);

// Ends a statement of cash flows with the cash of what its filters let through, and shows by how much that
// does not balance.
void ShowMovedCash(ReportDefTag* report);

bool IsDifferenceRow(const ReportDefTag* report, NodeCount row);
bool IsRetainedEarningsRow(const ReportDefTag* report, NodeCount row);
