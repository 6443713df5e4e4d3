// The rows that the host's inventory queries make, as a report shows them.
#pragma once
#include "engine/report/txcolumns.h"
#include "host/journal/inventory.h"

// The cells of a row in which a report keeps the totals of these columns.
struct StoreTotal {
    int column;  // position in the standard dictionary
    NodeCount cell;
};

// One type of report with such lines.
struct StoreReport {
    StandardReportType type;
    bool (*fill)(ReportDefTag* report, TxListTag* list);
    // What the row axis looks at to find the node of a row.
    void (*describe)(const TxRowData& row, TargType& line);
    // Sets every column that the type has.
    void (*line)(ReportDefTag* report, const TxRowData& row, TransLine& cells);
    std::vector<StoreTotal> totals{};
};
const StoreReport* FindStoreReport(StandardReportType type);  // null: the type has no such lines
