#include "engine/view/internal/summaryformulas.h"

#include "engine/view/internal/viewaxes.h"
#include "host/shell/reporttypes.h"

SummaryPlaces::SummaryPlaces(ReportTag* view)
    : view_(view), sheetColumns_(view->cols.size()), rows_(RowNodes(view).size(), -1) {
    unsigned number = 0;
    for (std::size_t c = view->tree->rowTitleColumns; c < view->cols.size(); ++c) {
        const ColEntry& column = view->cols[c];
        sheetColumns_[c] = number += column.bits.Has(ColBit::Shown);
        columns_.try_emplace({column.node, column.subNode}, int(c));
    }
    for (std::size_t r = 0; r < view->rows.size(); ++r) {
        const RowEntry& row = view->rows[r];
        if (row.kind != RowKind::Title && row.node < rows_.size() && rows_[row.node] < 0)
            rows_[row.node] = int(r);
    }
}

int SummaryPlaces::FindColumn(NodeCount node, NodeCount subNode) const {
    const auto found = columns_.find({node, subNode});
    return found != columns_.end() ? found->second : -1;
}

int SummaryPlaces::FindRow(NodeCount node) const { return node < rows_.size() ? rows_[node] : -1; }

namespace {

constexpr unsigned kLeftOutColumn = 622;
constexpr unsigned kAverageCost = 122, kAveragePrice = 124;

class Builder {
public:
    explicit Builder(const SummaryPlaces& places)
        : places_(places), view_(places.View()), titles_(int(view_->tree->rowTitleColumns)) {}

    bool Flips(int row, int column) const {
        return GetFlipSign(view_, view_->rows, view_->cols, column, row);
    }

    // False: that column is not written, and there is no formula.
    bool AddTerm(ReportCellFormulaType& formula, int row, int column, FormulaOperator op, bool negate) const {
        if (column < titles_ || !view_->cols[column].bits.Has(ColBit::Shown)) return false;
        formula.terms.push_back({places_.SheetColumn(column), unsigned(row), op, negate});
        return true;
    }

    int FindColumn(NodeCount node, NodeCount subNode) const { return places_.FindColumn(node, subNode); }
    int FindRow(NodeCount node) const { return places_.FindRow(node); }
    ReportTag* view() const { return view_; }

private:
    const SummaryPlaces& places_;
    ReportTag* view_;
    int titles_;
};

CellFormula Finished(ReportCellFormulaType formula) {
    return formula.terms.empty() ? nullptr : std::make_unique<ReportCellFormulaType>(std::move(formula));
}

CellFormula SumOfChildColumns(const Builder& build, int column, int row) {
    const ReportTag* view = build.view();
    const std::span<NodeTAG> nodes = ColumnNodes(view);
    const ColEntry& target = view->cols[column];
    ReportCellFormulaType formula;
    formula.sameRow = true;
    formula.negateResult = build.Flips(row, column);
    for (NodeCount n = nodes[target.node].firstChild; n != NODELINKPTR_NULL; n = nodes[n].next) {
        const bool leftOut = ReportOf(view)->stdReportType == rpt::kInventoryAgingSummary &&
                             unsigned(nodes[n].nodeType) == kLeftOutColumn;
        const int child = build.FindColumn(n, target.subNode);
        if (!leftOut && child >= 0) build.AddTerm(formula, row, child, kPlus, build.Flips(row, child));
    }
    return Finished(std::move(formula));
}

// Where all amounts are shown reversed, so is their difference: the formula needs no signs.
void DropCommonSign(ReportCellFormulaType& formula) {
    const bool isDifference = formula.terms[0].op == kMinus || formula.terms[0].op == kPercentChange;
    const bool allReversed = formula.negateResult && std::ranges::all_of(formula.terms, &FormulaTerm::negate);
    if (!isDifference || !allReversed) return;
    formula.negateResult = false;
    for (FormulaTerm& term : formula.terms) term.negate = false;
}

// Two columns of the same group, combined by `op`.
CellFormula CombinedColumns(const Builder& build, int column, int row, FormulaOperator op) {
    const ColEntry& target = build.view()->cols[column];
    const NodeTAG& sub = SubColumnNodes(build.view())[target.subNode];
    const int a = build.FindColumn(target.node, sub.operandA),
              b = build.FindColumn(target.node, sub.operandB);
    if (a < 0 || b < 0) return nullptr;
    ReportCellFormulaType formula;
    formula.sameRow = formula.operatorForm = true;
    formula.negateResult =
        op != kPercentInRow && build.Flips(row, column);  // a share is never shown reversed
    if (!build.AddTerm(formula, row, a, op, build.Flips(row, a))) return nullptr;
    if (!build.AddTerm(formula, row, b, kNoOperator, build.Flips(row, b))) return nullptr;
    DropCommonSign(formula);
    return Finished(std::move(formula));
}

CellFormula ShareOfFixed(const Builder& build, int column, int row) {
    const ColEntry& target = build.view()->cols[column];
    const NodeTAG& sub = SubColumnNodes(build.view())[target.subNode];
    const NodeCount base = sub.operandB == NODELINKPTR_NULL ? 0 : sub.operandB;
    const bool baseIsRow = sub.bits.Has(NodeBit::BaseIsRow);
    const int part = build.FindColumn(target.node, sub.operandA);
    const int baseRow = baseIsRow ? build.FindRow(base) : row;
    const int baseColumn = baseIsRow ? part : build.FindColumn(base, sub.operandA);
    if (part < 0 || baseRow < 0 || baseColumn < 0) return nullptr;
    ReportCellFormulaType formula;
    formula.operatorForm = true;
    formula.sameColumn = baseIsRow;
    formula.sameRow = !baseIsRow;
    formula.negateResult = build.Flips(row, column);
    if (!build.AddTerm(formula, row, part, kPercentOfBase, build.Flips(row, part))) return nullptr;
    if (!build.AddTerm(formula, baseRow, baseColumn, kNoOperator, build.Flips(baseRow, baseColumn)))
        return nullptr;
    return Finished(std::move(formula));
}

// How a total row adds up the rows below it.
enum class RowSum { Plain, Subtracting, Descending };

class RowFormula {
public:
    RowFormula(const Builder& build, int column, int row)
        : build_(build), view_(build.view()), nodes_(RowNodes(view_)), column_(column), row_(row) {}

    CellFormula Make() {
        const NodeTAG& node = nodes_[view_->rows[row_].node];
        if (node.firstChild == NODELINKPTR_NULL) return nullptr;
        if (node.bits2.Has(NodeBit2::FormulaSubtracts))
            mode_ = RowSum::Subtracting;
        else if (node.bits2.Has(NodeBit2::FormulaDescends))
            mode_ = RowSum::Descending;
        formula_.sameColumn = true;
        formula_.negateResult = build_.Flips(row_, column_);
        AddChildren(node);
        return Finished(std::move(formula_));
    }

private:
    void AddChildren(const NodeTAG& parent) {
        for (NodeCount n = parent.firstChild; n != NODELINKPTR_NULL; n = nodes_[n].next) {
            if (const int row = build_.FindRow(n); row >= 0 && row <= row_)
                build_.AddTerm(formula_, row, column_, kPlus, Negates(nodes_[n], row));
            else if (mode_ != RowSum::Plain)
                AddChildren(nodes_[n]);
        }
    }

    // A term is what its row shows, turned back to the sign with which the total has taken it.
    bool Negates(const NodeTAG& node, int row) const {
        const bool isSigned =
            node.bits2.Has(NodeBit2::SignedSum) || nodes_[node.parent].bits2.Has(NodeBit2::SignedSum);
        const bool isSubtracted = mode_ == RowSum::Subtracting && node.shape != NodeShape::Group &&
                                  isSigned && node.flip == NodeFlipType::Always;
        return isSubtracted != build_.Flips(row, column_);
    }

    const Builder& build_;
    ReportTag* view_;
    std::span<NodeTAG> nodes_;
    int column_, row_;
    RowSum mode_ = RowSum::Plain;
    ReportCellFormulaType formula_;
};

bool HasNoRowTotals(const NodeTAG& node) {
    return node.bits2.Has(NodeBit2::NoRowTotals) || unsigned(node.nodeType) == kAverageCost ||
           unsigned(node.nodeType) == kAveragePrice;
}

}  // namespace

CellFormula GetSummaryColFormula(const SummaryPlaces& places, int column, int row) {
    const Builder build(places);
    const ReportTag* view = places.View();
    switch (view->cols[column].kind) {
        case kTotalColumn:
            if (ColumnNodes(view)[0].bits2.Has(NodeBit2::NoRowTotals)) return nullptr;
            return SumOfChildColumns(build, column, row);
        case kDifferenceColumn:
            return CombinedColumns(build, column, row, kMinus);
        case kPercentChangeColumn:
            return CombinedColumns(build, column, row, kPercentChange);
        case kPercentOfColumn:
            return CombinedColumns(build, column, row, kPercentInRow);
        case kPercentOfFixedColumn:
            return ShareOfFixed(build, column, row);
        default:
            return nullptr;
    }
}

CellFormula GetSummaryRowFormula(const SummaryPlaces& places, int column, int row) {
    const ReportTag* view = places.View();
    const ColEntry& target = view->cols[column];
    const std::span<NodeTAG> columns = ColumnNodes(view), subs = SubColumnNodes(view);
    if (columns[0].bits2.Has(NodeBit2::NoRowTotals) || HasNoRowTotals(columns[target.node])) return nullptr;
    if (target.subNode < subs.size() && HasNoRowTotals(subs[target.subNode])) return nullptr;
    return RowFormula(Builder(places), column, row).Make();
}

namespace {

// Columns of the cash-flow forecast: receivables, payables, banks, net change, running balance.
enum ForecastColumn : unsigned { kReceivables = 1, kPayables, kBanks, kNetInflows, kProjectedBalance };

CellFormula NetInflows(int row) {
    ReportCellFormulaType formula;
    formula.sameRow = true;
    formula.terms = {{kReceivables, unsigned(row), kPlus, false},
                     {kBanks, unsigned(row), kPlus, false},
                     {kPayables, unsigned(row), kPlus, true}};
    return Finished(std::move(formula));
}

// The last row that has a balance of its own, which totals have not: the ending balance repeats it.
int LastBalanceRow(const ReportTag* view, int row) {
    do {
        --row;
    } while (row > 0 && view->rows[row].kind != RowKind::Marked);
    return row;
}

}  // namespace

CellFormula SmryTransFormula(const SummaryPlaces& places, int column, int row) {
    const ReportTag* view = places.View();
    const unsigned role = places.SheetColumn(column);
    const bool isTotal = view->rows[row].kind == RowKind::Total;
    if (role == kNetInflows) return isTotal ? GetSummaryRowFormula(places, column, row) : NetInflows(row);
    if (role != kProjectedBalance) return nullptr;
    if (row == 0) return NetInflows(row);
    ReportCellFormulaType formula;
    if (view->rows[row].bits.Has(RowBit::GrandTotal))
        formula.terms = {{kProjectedBalance, unsigned(LastBalanceRow(view, row)), kPlus, false}};
    else
        formula.terms = {{kProjectedBalance, unsigned(row - 1), kPlus, false},
                         {kNetInflows, unsigned(row), kPlus, false}};
    return Finished(std::move(formula));
}
