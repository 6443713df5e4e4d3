// Comparison columns: the blocks of sub-columns beside a summary's own amounts, and which one is being
// filled.
#pragma once
#include "engine/axes/rptaxis.h"

// Sub-columns that each block takes, in the order in which they stand.
struct ComparisonBlocks {
    explicit ComparisonBlocks(const CompareColTag& options);
    NodeCount actual, budget, forecast, previousPeriod, previousYear, yearToDate, yearToDateBudget;
    // First sub-column of a block that a transaction list fills.
    NodeCount FirstOf(CompareColTypeTag comparison) const;
};

inline bool HasComparisonColumns(const ReportDefTag* report) {
    return report->subColAxisType == axis::kComparison;
}

ReportDefTag::ListSlot ListOf(CompareColTypeTag comparison);

// From now on lines count for this block: date axes match its periods, and cells begin at the sub-column.
void SelectComparison(ReportDefTag* report, CompareColTypeTag comparison, NodeCount firstSubColumn);

enum BudgetProgress { kReadingBudgets = 4, kReadingForecasts = 14 };
// Fills the first sub-column of a budget or forecast block. False: the user cancelled.
bool ReadBudgetColumns(ReportDefTag* report, NodeCount subColumn, BudgetProgress progress);
