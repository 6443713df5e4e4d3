#include "engine/transactions/cellarray.h"

#include "engine/axes/rptaxis.h"
#include "engine/transactions/internal/cellsteps.h"
#include "engine/transactions/internal/totalcells.h"
#include "engine/transactions/sharedcells.h"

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

// What each row of a journal has of its own at first. One blank set of all cells behind them serves for the
// others, until one of these is written to.
constexpr NodeCount kJournalTotals[] = {kAmountTotal, kDebitTotal, kCreditTotal, kForeignAmountTotal};

bool SharesCells(const ReportDefTag* report, const CellArray& cells) {
    return report->rowAxisType == axis::kJournal &&
           cells.size() != report->hRowAxis->nodes.size() * kTransCellsPerRow;
}

std::size_t SharedIndex(const ReportDefTag* report, std::size_t row, std::size_t column) {
    const std::size_t own = std::size_t(std::ranges::find(kJournalTotals, column) - kJournalTotals);
    return own < std::size(kJournalTotals)
               ? row * std::size(kJournalTotals) + own
               : report->hRowAxis->nodes.size() * std::size(kJournalTotals) + column;
}

std::size_t CellIndex(const ReportDefTag* report, const CellArray& cells, std::size_t row, std::size_t column,
                      std::size_t subColumn) {
    if (SharesCells(report, cells)) return SharedIndex(report, row, column);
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

std::size_t CellsAtFirst(const ReportDefTag* report, std::size_t rowNodes, std::size_t cellsPerRow) {
    if (report->rowAxisType == axis::kJournal)
        return rowNodes * std::size(kJournalTotals) + kTransCellsPerRow;
    return RowsWithCells(report, rowNodes) * cellsPerRow;
}

void UnshareCells(const ReportDefTag* report, CellArray& cells) {
    if (!SharesCells(report, cells)) return;
    const std::size_t rows = report->hRowAxis->nodes.size();
    const CellArray& shared = cells;
    CellArray whole(rows * kTransCellsPerRow, EmptyCell());
    for (std::size_t row = 0; row < rows; ++row) {
        for (NodeCount column = 0; column < kTransCellsPerRow; ++column) {
            const std::size_t place = SharedIndex(report, row, column);
            if (!shared.IsBlank(place)) whole[row * kTransCellsPerRow + column] = shared[place];
        }
    }
    cells = std::move(whole);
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
    return cells[CellIndex(report, cells, row, column, subColumn)];
}

CellTypeTag* GetCellInArray(ReportDefTag* report, CellArray& cells, NodeCount row, NodeCount column,
                            NodeCount subColumn) {
    if (SharesCells(report, cells) && std::ranges::count(kJournalTotals, column) == 0)
        UnshareCells(report, cells);
    return &cells[CellIndex(report, cells, row, column, subColumn)];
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
