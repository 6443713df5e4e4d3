#include "engine/stock/internal/storerows.h"

#include "engine/axes/dateutils.h"
#include "engine/stock/internal/stockcells.h"
#include "host/shell/reporttypes.h"

namespace {

// A line whose columns are named by their positions.
class Columns {
public:
    explicit Columns(TransLine& line) : line_(line) {}
    void Text(int column, const TString& text) { line_.SetText(ColumnId(column), text); }
    void TextRight(int column, const TString& text) { line_.SetTextRight(ColumnId(column), text); }
    void Date(int column, DateType32 date) { line_.SetDate(ColumnId(column), date); }
    void Number(int column, int number) { line_.SetLong(ColumnId(column), number); }
    void Money(int column, const BalType& amount) {
        const bool isHidden = amount.IsOfSeveralCurrencies();  // blank, and so is its total
        if (stock::WasEntered(amount) || isHidden) line_.SetAmt(ColumnId(column), Qnty2Bal(amount));
    }
    void Price(int column, const BalType& price) {
        if (stock::WasEntered(price)) line_.SetQtyWithCents(ColumnId(column), price);
    }
    void Quantity(int column, const BalType& quantity) {
        if (stock::WasEntered(quantity)) line_.SetQty(ColumnId(column), Bal2Qnty(quantity));
    }

private:
    TransLine& line_;
};

TString TypeName(TViewType type) { return type == TViewType::Any ? TString() : GetTransactionTypeName(type); }

void FillInRecallTransLine(ReportDefTag*, const RecallRow& row, Columns set) {
    set.Text(kColItem, CItem(row.item).GetName());
    set.Date(kColDate, row.date);
    set.Text(kColType, TypeName(row.view));
    set.Text(kColNum, row.number);
    set.Text(kColName, CName(row.name).GetName());
    set.Quantity(kColQty, row.quantity);
    set.Text(kColUnit, CItem(row.item).GetUnit().GetAbbv());
    set.Text(kColSite, CSite(row.site).GetName());
    set.Text(kColBin, CSite(row.bin).GetName());
    set.Text(kColSerialOrLot, row.lot);
}

// These reports borrow columns, and give them titles of their own.
void FillInFIFOTransLine(ReportDefTag*, const FifoRow& row, Columns set) {
    set.Text(kColItemDescription, ShortenCellText(CItem(row.item).GetPurchaseDesc()));
    set.Date(kColDate, row.acqDate);
    set.Text(kColType, TypeName(row.acqView));
    set.Text(kColName, CName(row.acqFrom).GetQualifiedName());
    set.Money(kColOriginalAmount, row.acqAmount);
    set.Quantity(kColQty, row.quantity);
    set.Money(kColSalesPrice, row.unitCost);
    set.Date(kColShipDate, row.disbDate);
    set.Text(kColNameCity, TypeName(row.disbView));
    set.Text(kColSourceName, CName(row.disbTo).GetQualifiedName());
    set.Money(kColAmount, row.disbAmount);
}

void FillInFIFOAgingTransLine(ReportDefTag* report, const FifoRow& row, Columns set) {
    FillInFIFOTransLine(report, row, set);
    set.Money(kColAcqAmount, row.acqAmount);
    set.Text(kColFifoAging, BuildFIFOAgingLineText(report, row.ageDays));
    if (row.ageDays >= 0) set.Number(kColFifoDays, row.ageDays);
}

void FillInPriceRuleLine(ReportDefTag*, const PriceRuleRow& row, Columns set) {
    const CPriceRule rule(row.priceRule);
    set.Text(kColName, rule.GetQualifiedName());
    set.Text(kColItemDescription, ShortenCellText(rule.GetDesc()));
    set.Date(kColDate, row.start);
    if (!row.end.IsHigh()) set.Date(kColDueDate, row.end);
}

void FillInItemPriceByCustomerLine(ReportDefTag*, const ItemPriceRow& row, Columns set) {
    set.Text(kColItemDescription, ShortenCellText(CItem(row.item).GetLongDesc()));
    set.Price(kColOriginalAmount, row.basePrice);
    if (row.noAmount)
        set.TextRight(kColAmount, "--");
    else
        set.Price(kColAmount, row.price);
}

void FillInInvByExpDateTransLine(ReportDefTag*, const ExpirationRow& row, Columns set) {
    set.Text(kColSerialOrLot, row.lot);
    set.Date(kColExpirationDate, row.expires);
    if (!row.expires.IsZero()) set.Number(kColDaysToExpiration, row.daysLeft);
    set.Money(kColValue, row.value);
    set.Quantity(kColQty, row.quantity);
}

void FillInInvByLotNumberTransLine(ReportDefTag*, const LotStockRow& row, Columns set) {
    set.Text(kColSerialOrLot, row.lot);
    set.Date(kColExpirationDate, row.expires);
    set.Quantity(kColQtyOnHand, row.onHand);
    set.Quantity(kColQtyOnSalesOrder, row.onSalesOrder);
    set.Quantity(kColQtyAvailable, row.available);
    set.Quantity(kColForAssemblies, row.forAssemblies);
    set.Text(kColStockBin, row.bin);
    set.Text(kColStockSite, row.site);
    set.Text(kColStockUnit, row.unit);
    set.Text(kColStockCategory, row.category);
    set.Text(kColPreferredVendor, row.vendor);
}

void FillInTurnoverByItemTransLine(ReportDefTag*, const TurnoverRow& row, Columns set) {
    const CItem item(row.item);
    set.Text(kColTurnItem, item.GetQualifiedName());
    set.Text(kColTurnDescription, ShortenCellText(item.GetPurchaseDesc()));
    if (stock::ShowsCategories()) set.Text(kColTurnCategory, item.GetCategory().GetQualifiedName());
    set.Quantity(kColTurnQtyOnHand, row.onHand);
    set.Money(kColOpeningValue, row.opening);
    set.Money(kColClosingValue, row.closing);
    set.Money(kColPurchases, row.purchases);
    set.Money(kColAverageInventory, row.average);
    set.Money(kColCOGS, row.cogs);
    set.Money(kColTurnoverRatio, row.ratio);
    set.Money(kColTurnoverDays, row.days);
    set.Date(kColLastSellDate, row.lastSale);
    set.Price(kColItemCost, row.itemCost);
    set.Price(kColTurnSalesPrice, row.salesPrice);
    set.Quantity(kColReorderMin, row.reorderMin);
    set.Quantity(kColReorderMax, row.reorderMax);
    set.Money(kColTurnAmount, row.amount);
    set.Quantity(kColQtySold, row.sold);
}

void FillInSOToPOLinkReportTransLine(ReportDefTag*, const OrderLinkRow& row, Columns set) {
    set.Date(kColDate, row.date);
    set.Text(kColNum, row.number);
    set.Text(kColPaid, row.status);
    set.Text(kColItem, row.itemText);
    set.Text(kColMemo, ShortenCellText(row.memo));
    set.Quantity(kColQty, row.quantity);
    set.Money(kColAmount, row.amount);
    set.Date(kColPODate, row.poDate);
    set.Text(kColPONum, row.poNumber);
    set.Text(kColPOVendor, row.vendor);
    set.Quantity(kColPOQty, row.poQuantity);
    set.Money(kColPOCost, row.cost);
    set.Quantity(kColReceived, row.received);
}

template <class Row>
void Describe(const TxRowData& data, TargType& line) {
    const Row& row = static_cast<const Row&>(data);
    if constexpr (requires { row.item; }) line.SetItem(CItem(row.item));
    if constexpr (requires { row.name; }) line.SetName(CName(row.name));
}

template <class Row, void (*Line)(ReportDefTag*, const Row&, Columns)>
StoreReport Report(StandardReportType type, bool (*fill)(ReportDefTag*, TxListTag*),
                   std::vector<StoreTotal> totals = {}) {
    const auto line = [](ReportDefTag* report, const TxRowData& row, TransLine& cells) {
        Line(report, static_cast<const Row&>(row), Columns(cells));
    };
    return {type, fill, Describe<Row>, line, std::move(totals)};
}

template <bool (*Fill)(TxListTag*)>
bool Plain(ReportDefTag*, TxListTag* list) {
    return Fill(list);
}
template <bool (*Fill)(TxListTag*, bool)>
bool HidingZero(ReportDefTag* report, TxListTag* list) {
    return Fill(list, report->hideZeroQOH);
}
bool FillAging(ReportDefTag*, TxListTag* list) { return FillTxListForFifoAgingReport(list); }
bool FillPriceRules(ReportDefTag* report, TxListTag* list) {
    const auto& wishes = report->critEdit.pAuxReportData;
    return FillTxListForPriceRuleByEntityReport(list, wishes ? wishes->entity : 0);
}

const StoreReport kStoreReports[] = {
    Report<RecallRow, FillInRecallTransLine>(rpt::kTransactionListBySerialNumber,
                                             Plain<FillTxListForRecallReport>),
    Report<RecallRow, FillInRecallTransLine>(rpt::kTransactionListByLotNumber,
                                             Plain<FillTxListForRecallReport>),
    Report<FifoRow, FillInFIFOTransLine>(rpt::kFifoCostLotHistoryByItem, Plain<FillTxListForFifoReport>,
                                         {{kColQty, 5}, {kColOriginalAmount, 26}, {kColAmount, 4}}),
    Report<FifoRow, FillInFIFOAgingTransLine>(rpt::kInventoryAgingDetail, FillAging,
                                              {{kColQty, 5}, {kColAcqAmount, 26}, {kColAmount, 4}}),
    Report<PriceRuleRow, FillInPriceRuleLine>(rpt::kPriceRulesByCustomer, FillPriceRules),
    Report<ItemPriceRow, FillInItemPriceByCustomerLine>(
        rpt::kPriceListForCustomer, Plain<FillTxListForItemPriceListingForACustomerReport>),
    Report<ExpirationRow, FillInInvByExpDateTransLine>(rpt::kInventoryExpirationStatus,
                                                       Plain<FillTxListForInvByExpDateReport>,
                                                       {{kColQty, 29}, {kColValue, 30}}),
    Report<LotStockRow, FillInInvByLotNumberTransLine>(
        rpt::kStockStatusByLotNumber, HidingZero<FillTxListForInvByLotNumberReport>,
        {{kColQtyOnHand, 31}, {kColQtyOnSalesOrder, 32}, {kColQtyAvailable, 33}, {kColForAssemblies, 34}}),
    Report<TurnoverRow, FillInTurnoverByItemTransLine>(rpt::kInventoryTurnoverByItem,
                                                       HidingZero<FillTxListForTurnoverByItemReport>),
    Report<OrderLinkRow, FillInSOToPOLinkReportTransLine>(rpt::kSalesOrdersLinkedToPurchaseOrders,
                                                          Plain<FillTxListForSOPOLinkReport>,
                                                          {{kColAmount, 35}, {kColPOCost, 36}}),
};

}  // namespace

const StoreReport* FindStoreReport(StandardReportType type) {
    const auto* found = std::ranges::find(kStoreReports, type, &StoreReport::type);
    return found == std::end(kStoreReports) ? nullptr : found;
}
