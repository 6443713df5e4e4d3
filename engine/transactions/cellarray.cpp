#include "engine/transactions/cellarray.h"

#include "engine/axes/rptaxis.h"
#include "engine/transactions/internal/cellsteps.h"

namespace {

bool HasTransactionCells(const ReportDefTag* report) {
    switch (report->reportType) {
        case RT_TRANS:
        case RT_AUDIT:
        case RT_HISTORY:
        case RT_DETAIL:
        case RT_DISCREPANCY:
            return true;
        default:
            return report->bits2.Has(RptBit2::TxLayout);
    }
}

std::size_t CellIndex(const ReportDefTag* report, std::size_t row, std::size_t column,
                      std::size_t subColumn) {
    if (HasTransactionCells(report)) return (RowsWithCells(report, row + 1) - 1) * kTransCellsPerRow + column;
    if (IsOfStock(report)) return row * kInventoryCellsPerRow + column;
    const std::size_t columns = report->hColAxis->nodes.size();
    if (!report->hSubColAxis) return row * columns + column;
    const std::size_t subColumns = report->hSubColAxis->nodes.size();
    return (row * columns + column) * subColumns + subColumn;
}

// A cell that holds an amount keeps its kind; mixing is left to the arithmetic of amounts.
void TakeKind(BalType& cell, const BalType& amount) {
    if (cell.Decompose() != amount.Decompose() && !HasNonZeroValue(cell)) cell.SetKind(amount.Decompose());
}

}  // namespace

bool IsOfStock(const ReportDefTag* report) {
    return report->reportType >= RT_INV_SUMMARY && report->reportType <= RT_INV_DETAIL;
}

std::size_t RowsWithCells(const ReportDefTag* report, std::size_t rowNodes) {
    constexpr std::size_t kRootAndRest = 2;
    return report->rowAxisType == axis::kAuditTrail ? std::min(rowNodes, kRootAndRest) : rowNodes;
}

void AddToCell(BalType& cell, const BalType& amount) {
    TakeKind(cell, amount);
    BalAddPtr(cell, amount);
}

void SubtractFromCell(BalType& cell, const BalType& amount) {
    TakeKind(cell, amount);
    BalSubtractPtr(cell, amount);
}

const CellTypeTag& CellToRead(const ReportDefTag* report, const CellArray& cells, NodeCount row,
                              NodeCount column, NodeCount subColumn) {
    return cells[CellIndex(report, row, column, subColumn)];
}

CellTypeTag* GetCellInArray(ReportDefTag* report, CellArray& cells, NodeCount row, NodeCount column,
                            NodeCount subColumn) {
    return &cells[CellIndex(report, row, column, subColumn)];
}

BalType GetBalFromArray(ReportDefTag* report, const CellArray& cells, NodeCount row, NodeCount column,
                        NodeCount subColumn) {
    return CellToRead(report, cells, row, column, subColumn).amount;
}

void SetBalInArray(ReportDefTag* report, CellArray& cells, const BalType& amount, NodeCount row,
                   NodeCount column, NodeCount subColumn) {
    const BalType& before = CellToRead(report, cells, row, column, subColumn).amount;
    if (!IsSame(before, amount)) GetCellInArray(report, cells, row, column, subColumn)->amount = amount;
}

void AddBalToArray(ReportDefTag* report, CellArray& cells, const BalType& amount, NodeCount row,
                   NodeCount column, NodeCount subColumn) {
    AddToCell(GetCellInArray(report, cells, row, column, subColumn)->amount, amount);
}

void SubBalFromArray(ReportDefTag* report, CellArray& cells, const BalType& amount, NodeCount row,
                     NodeCount column, NodeCount subColumn) {
    SubtractFromCell(GetCellInArray(report, cells, row, column, subColumn)->amount, amount);
}

void AddUnitToArray(ReportDefTag* report, CellArray& cells, const CUnit& unit, const CItem&, NodeCount row,
                    NodeCount column, NodeCount subColumn) {
    GetCellInArray(report, cells, row, column, subColumn)->unitTotal.AddUnit(unit);
}

TString CellUnitTotalAsString(const CellTypeTag& cell) { return cell.unitTotal.AsString(); }
