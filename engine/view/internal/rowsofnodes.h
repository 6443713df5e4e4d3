// Where each node of the row axis ends on the screen.
//
// Formulas name the rows of many nodes. Whoever draws them looks all rows up once.
#pragma once
#include "engine/view/viewentries.h"

class RowsOfNodes {
public:
    explicit RowsOfNodes(const ReportTag* view);

    // The display row of the node's total, else its last line. Nothing: it has none above `before`.
    std::optional<unsigned> TotalOrLineAbove(unsigned before, NodeCount node) const;
    // Nothing: the node shows no total.
    std::optional<unsigned> TotalOf(NodeCount node) const { return Find(totals_, node); }

private:
    static constexpr unsigned kNone = ~0u;
    static std::optional<unsigned> Find(const std::vector<unsigned>& rows, NodeCount node) {
        return node < rows.size() && rows[node] != kNone ? std::optional(rows[node]) : std::nullopt;
    }
    std::vector<unsigned> totals_, lines_;  // by node
};

// The line that GetTransLineFormula and GetTransFooterFormula ask for.
struct FormulaRequest : TransFillTAG {
    const RowsOfNodes& rowsOfNodes;
};
