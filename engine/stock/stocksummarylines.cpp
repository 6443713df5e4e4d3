// The lines and footers of stock reports with one row an item, from the cells of their row.
#include "engine/axes/nodebuilders.h"
#include "engine/stock/internal/stockcells.h"
#include "engine/stock/rptinv.h"

using namespace stock;

namespace {

enum class Shown { Quantity, Money, Share };

// Columns that show one cell as it is.
struct CellColumn {
    ColumnID id;
    Cell cell;
    Shown as = Shown::Quantity;
};
constexpr CellColumn kCellColumns[] = {
    {kOnHand, Cell::OnHand},
    {kOnPO, Cell::OnPO},
    {kOnSalesOrder, Cell::OnSalesOrder},
    {kForAssemblies, Cell::ForAssemblies},
    {kForThisBuild, Cell::ForThisBuild},
    {kAvailable, Cell::Available},
    {kReorderPoint, Cell::ReorderPoint},
    {kMaximum, Cell::Maximum},
    {kReorderQty, Cell::ReorderQty},
    {kSalesPerWeek, Cell::Sales},
    {kAvgCost, Cell::AvgCost, Shown::Money},
    {kAssetValue, Cell::AssetValue, Shown::Money},
    {kRetailValue, Cell::RetailValue, Shown::Money},
    {kShareOfAssets, Cell::ShareOfAssets, Shown::Share},
    {kShareOfRetail, Cell::ShareOfRetail, Shown::Share},
};

// False: the column is of another kind.
bool SetFromCell(TransLine& line, int id, const RowCells& cells) {
    const auto* column = std::ranges::find(kCellColumns, id, &CellColumn::id);
    if (column == std::end(kCellColumns)) return false;
    BalType amount =
        column->as == Shown::Money ? Qnty2Bal(cells[column->cell]) : cells.Quantity(column->cell);
    if (column->as == Shown::Share) amount.SetMbits(amount.GetMbits() | kBalPercent);
    if (column->as == Shown::Quantity)
        line.SetQty(id, amount);
    else
        line.SetAmt(id, amount);
    return true;
}

bool IsToBeOrdered(const ReportDefTag* report, const RowCells& cells) {
    const BalType total = cells[report->useAvailQty ? Cell::Available : Cell::OnHand] + cells[Cell::OnPO];
    return WasEntered(cells[Cell::ReorderPoint]) && !(total > cells[Cell::ReorderPoint]);
}

void SetFromItem(TransLine& line, int id, ReportDefTag* report, NodeCount node) {
    constexpr int kOwnRowOfParent = 2;
    constexpr std::uint8_t kTick = 2;
    const RowCells cells(report, node);
    const CItem item(cells.Number(Cell::Item));
    switch (id) {
        case kItem:
            if (report->hRowAxis->nodes[node].nodeType != kItemOtherNode)
                return line.SetText(id, item.GetName());
            return line.SetText(id, ParamString(NodeTitle(kOwnRowOfParent), {item.GetName()}));
        case kDescription:
            return line.SetText(id, DescriptionOf(item));
        case kPrefVendor:
            return line.SetText(id, item.GetPrefVendor().GetQualifiedName());
        case kSalesPrice:
            return line.SetQtyWithCents(id, item.GetSalesPrice());
        case kNextDelivery:
            return line.SetDate(id, DateType32::FromYmd(cells.Number(Cell::NextDelivery)));
        case kOrder:
            return line.SetChecked(id, IsToBeOrdered(report, cells) ? kTick : 0);
        case kUnit:
            return line.SetUnitText(id, item.GetUnit().GetAbbv());
        case kSerialOrLot:
            return line.SetText(
                id, SerialOrLotNumbersOn(item, CSite(cells.Number(Cell::Site)), LastDayOf(report)));
        case kOtherVendors:
            return line.SetText(id, CItem::GetAltVendorsString(item.GetRecNum()));
        case kCategory:
            return line.SetText(id, ShowsCategories() ? item.GetCategory().GetQualifiedName() : TString());
        default:
            return;
    }
}

}  // namespace

std::unique_ptr<TransLine> FillInInvSmryLine(TreeTAG* tree, TransFillTAG* fill) {
    ReportDefTag* report = tree->hReport;
    const RowCells cells(report, fill->rowNode);
    auto line = std::make_unique<TransLine>();
    fill->quantityBlank = true;  // there is no quantity of a transaction to count on from
    if (cells.Number(Cell::Item) == 0) return line;
    for (const int id : ShownColumnIDs(report)) {
        if (!SetFromCell(*line, id, cells)) SetFromItem(*line, id, report, fill->rowNode);
    }
    return line;
}

std::unique_ptr<TransLine> FillInInvSmryFooter(TreeTAG* tree, TransFillTAG* fill, CellArray*) {
    ReportDefTag* report = tree->hReport;
    const RowCells cells(report, fill->rowNode);
    auto line = std::make_unique<TransLine>();
    if (report->hRowAxis->nodes[fill->rowNode].bits.Has(NodeBit::NoTotals)) return line;
    for (const int id : ShownColumnIDs(report)) {
        if (!SetFromCell(*line, id, cells) && id == kUnit) line->SetUnitText(id, cells.Unit());
    }
    return line;
}
