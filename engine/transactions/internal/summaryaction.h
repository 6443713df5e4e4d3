// One transaction line in the cells of a summary report.
#pragma once
#include "engine/transactions/cellarray.h"
#include "host/journal/transaction.h"

inline constexpr AxisType kWorkersCompColumns{98};

enum class LineStep { Read, Added, Removed };

// Adds the line to, or takes it out of, every cell and node that it counts for. header may be null. A line
// that belongs to no row or column changes nothing.
void SummaryTxActionProc(const TargType& line, const MasterType* header, std::uint32_t recNum,
                         ReportDefTag* report, CellArray& cells, LineStep step);

// Rows are items; quantities, prices and costs stand beside the amounts.
bool IsSalesByItemReport(const ReportDefTag* report);

// Deliveries count with their bill.
bool IsPurchasesByVendorReport(const ReportDefTag* report);
