#include "engine/view/internal/rowsofnodes.h"

#include "engine/view/internal/viewaxes.h"

RowsOfNodes::RowsOfNodes(const ReportTag* view) : totals_(RowNodes(view).size(), kNone), lines_(totals_) {
    for (std::size_t row = 0; row < view->displayRows.size(); ++row) {
        const RowEntry& entry = EntryOf(view, int(row));
        if (entry.node >= totals_.size()) continue;
        if (entry.kind == RowKind::Total) totals_[entry.node] = unsigned(row);
        if (entry.kind == RowKind::Lines) lines_[entry.node] = unsigned(row);
    }
}

std::optional<unsigned> RowsOfNodes::TotalOrLineAbove(unsigned before, NodeCount node) const {
    for (const std::vector<unsigned>* rows : {&totals_, &lines_})
        if (const std::optional<unsigned> row = Find(*rows, node); row && *row < before) return row;
    return std::nullopt;
}
