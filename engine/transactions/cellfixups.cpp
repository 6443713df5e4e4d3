// Steps that put the cells of whole rows right before and after the totals are calculated.
#include "engine/axes/rptaxis.h"
#include "engine/transactions/internal/cellsteps.h"
#include "host/lists/units.h"
#include "host/shell/reporttypes.h"

namespace {

constexpr NodeCount kDebit = 0, kCredit = 1;  // sub-columns of trial balances

struct DebitCredit {
    BalType debit, credit;
};

DebitCredit OnOneSide(const BalType& net) {
    if (net.IsNegative()) return {refBalEmptyDollar, net};
    return {net, refBalEmptyDollar};
}

BalType NetOfRow(ReportDefTag* report, NodeCount row, NodeCount column) {
    return BalAdd(GetBalFromArray(report, *report->hData, row, column, kDebit),
                  GetBalFromArray(report, *report->hData, row, column, kCredit));
}

void SetSides(ReportDefTag* report, NodeCount row, NodeCount column, const DebitCredit& sides) {
    SetBalInArray(report, *report->hData, sides.debit, row, column, kDebit);
    SetBalInArray(report, *report->hData, sides.credit, row, column, kCredit);
}

bool StandsForParent(const NodeTAG& node, const NodeTAG& parent) {
    return node.value.recNum == parent.value.recNum && node.secondRecNum == parent.secondRecNum;
}

// Other children with transactions mean that the parent's own total says more than the one child's.
bool OnlyLastChildHasLines(const NodeTreeTag& axis, const NodeTAG& parent) {
    for (NodeCount child = parent.firstChild; child != NODELINKPTR_NULL; child = axis.nodes[child].next) {
        const bool last = axis.nodes[child].next == NODELINKPTR_NULL;
        if (!last && axis.nodes[child].txCount != 0) return false;
    }
    return true;
}

void CopyCellRow(ReportDefTag* report, NodeCount from, NodeCount to) {
    CellArray& cells = *report->hData;
    const std::size_t cellsPerRow = cells.size() / report->hRowAxis->nodes.size();
    for (std::size_t i = 0; i < cellsPerRow; ++i)
        cells[to * cellsPerRow + i] = std::as_const(cells)[from * cellsPerRow + i];
}

// A discount has neither a quantity nor a price worth showing.
bool HasNoUnitFigures(const NodeTAG& row) {
    if (row.nodeType == kDiscountsNode) return true;
    return row.nodeType == kItemNode && CItem(row.value.recNum).GetType() == ItemTypeType::Discount;
}

// Nor has a category, or another group, that sold such items beside goods.
bool HasNoCosts(const NodeTreeTag& rows, const NodeTAG& row) {
    if (row.nodeType == kItemNode || row.nodeType == kItemOtherNode)
        return !CItem(row.value.recNum).IsInventoryOrAssembly();
    if (row.nodeType == kServiceNode || row.nodeType == kPartsNode || row.nodeType == kOtherChargesNode ||
        row.nodeType == kDiscountsNode)
        return true;
    for (NodeCount child = row.firstChild; child != NODELINKPTR_NULL; child = rows.nodes[child].next)
        if (rows.nodes[child].txCount != 0 && HasNoCosts(rows, rows.nodes[child])) return true;
    return false;
}

void ClearCosts(ReportDefTag* report, NodeCount row, NodeCount column) {
    const auto& subColumns = report->hSubColAxis->nodes;
    const auto clear = [&](NodeCount s) {
        if (s < subColumns.size()) SetBalInArray(report, *report->hData, refBalEmptyDollar, row, column, s);
    };
    for (NodeCount s = 0; s < subColumns.size(); ++s) {
        const AxisNodeTag kind = subColumns[s].nodeType;
        if (kind == kCostOfSalesNode || kind == kAverageCostNode || kind == kGrossMarginNode) clear(s);
        if (kind == kGrossMarginNode) clear(s + 1);  // as a percentage
    }
}

void FixUpGrandTotal(ReportDefTag* report, NodeCount column) {
    const auto& subColumns = report->hSubColAxis->nodes;
    ClearCosts(report, 0, column);
    for (NodeCount s = 0; s < subColumns.size(); ++s) {
        if (subColumns[s].bits2.Has(NodeBit2::QuantityTotals))
            GetCellInArray(report, *report->hData, 0, column, s)->amount.SetKind(1);
    }
}

void ClearUnitFigures(ReportDefTag* report, NodeCount row, NodeCount column) {
    const auto& subColumns = report->hSubColAxis->nodes;
    for (NodeCount s = 0; s < subColumns.size(); ++s) {
        if (subColumns[s].nodeType == kAveragePriceNode || subColumns[s].bits2.Has(NodeBit2::QuantityTotals))
            SetBalInArray(report, *report->hData, refBalEmptyDollar, row, column, s);
    }
}

}  // namespace

void NetLeafRows(ReportDefTag* report) {
    const auto& rows = report->hRowAxis->nodes;
    for (NodeCount row = 0; row < rows.size(); ++row) {
        if (rows[row].firstChild != NODELINKPTR_NULL) continue;
        for (NodeCount column = 0; column < report->hColAxis->nodes.size(); ++column) {
            SetSides(report, row, column, OnOneSide(NetOfRow(report, row, column)));
        }
    }
}

void NetDebitCreditCells(ReportDefTag* report) {
    const auto& rows = report->hRowAxis->nodes;
    for (NodeCount column = 0; column < report->hColAxis->nodes.size(); ++column) {
        DebitCredit total;
        for (NodeCount row = 1; row < rows.size(); ++row) {
            const BalType net = NetOfRow(report, row, column);
            if (rows[row].firstChild != NODELINKPTR_NULL) SetSides(report, row, column, OnOneSide(net));
            if (rows[row].parent != 0) continue;
            BalAddPtr(net.IsNegative() ? total.credit : total.debit, net);
        }
        SetSides(report, 0, column, total);
    }
}

void FixUpRowParents(ReportDefTag* report) {
    if (!report->hRowAxis) return;
    const auto& rows = report->hRowAxis->nodes;
    for (NodeCount row = 0; row < rows.size(); ++row) {
        const NodeCount parent = rows[row].parent;
        if (parent == NODELINKPTR_NULL || !rows[parent].bits.Has(NodeBit::Collapsed)) continue;
        if (!StandsForParent(rows[row], rows[parent])) continue;
        if (OnlyLastChildHasLines(*report->hRowAxis, rows[parent])) CopyCellRow(report, row, parent);
    }
}

void CountWholePieces(ReportDefTag* report) {
    if (!report->hRowAxis || !report->hSubColAxis || !CompanyHasUnits()) return;
    const auto& subColumns = report->hSubColAxis->nodes;
    const NodeCount columns = report->hColAxis ? NodeCount(report->hColAxis->nodes.size()) : 1;
    for (NodeCount s = 0; s < subColumns.size(); ++s) {
        if (!subColumns[s].bits2.Has(NodeBit2::QuantityTotals)) continue;
        for (NodeCount row = 0; row < report->hRowAxis->nodes.size(); ++row) {
            for (NodeCount column = 0; column < columns; ++column) {
                BalType& quantity = GetCellInArray(report, *report->hData, row, column, s)->amount;
                quantity = LeftOf(quantity);
            }
        }
    }
}

void FixUpSalesByItemCells(ReportDefTag* report) {
    if (!report->hRowAxis || !report->hSubColAxis) return;
    const NodeCount columns = report->hColAxis ? NodeCount(report->hColAxis->nodes.size()) : 1;
    for (NodeCount column = 0; column < columns; ++column) {
        // Costs and margins of all items say nothing where services are among them.
        if (report->stdReportType != rpt::kGrossMarginByInventoryItem) FixUpGrandTotal(report, column);
        for (NodeCount row = 1; row < report->hRowAxis->nodes.size(); ++row) {
            if (HasNoCosts(*report->hRowAxis, report->hRowAxis->nodes[row])) ClearCosts(report, row, column);
            if (HasNoUnitFigures(report->hRowAxis->nodes[row])) ClearUnitFigures(report, row, column);
        }
    }
}
