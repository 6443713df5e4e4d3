#include "engine/transactions/internal/sortvalues.h"

#include "engine/axes/dateutils.h"
#include "engine/axes/signs.h"
#include "engine/report/axiskinds.h"
#include "engine/stock/internal/stockcells.h"
#include "host/business/services.h"

namespace {

// As the rows of a statement have it, which may be made from the sorted lines.
NodeFlipType FlipInStatement(AxisType rows, const CAccnt& account) {
    using enum AccntTypeType;
    if (rows != axis::kBalanceSheet && rows != axis::kIncomeExpense) return NodeFlipType::ByFormat;
    const AccntTypeType type = account.GetType();
    const bool isDebit = rows == axis::kBalanceSheet
                             ? DoAccntTypesMatch(type, Assets)
                             : type == CostOfGoodsSold || type == Expense || type == OtherExpense;
    return isDebit ? NodeFlipType::Never : NodeFlipType::Always;
}

// Amounts sort as the report shows them. Stock is listed as it moved.
bool FlipsSign(const SortedLine& from) {
    const ReportDefTag* report = from.report;
    return report->reportType != RT_INV_DETAIL &&
           IsTurned(report, FlipInStatement(report->rowAxisType, from.line.GetAccount()));
}

}  // namespace

namespace sortby {

BalType Signed(const SortedLine& from, const BalType& amount) {
    return FlipsSign(from) ? BalNegate(amount) : amount;
}

ColumnValue Backordered(const SortedLine& from) {
    if (from.item.IsSourceTarget()) return {};
    return Signed(from, Bal2Qnty(from.item.GetOpenQuantity(OpenTargQtyManualType::ZeroWhenClosed,
                                                           OpenTargQtyNegType::KeepSign)));
}
ColumnValue Type(const SortedLine& from) { return std::int32_t(from.line.GetView()); }
ColumnValue Number(const SortedLine& from) {
    const TString number = from.item.GetDocument();
    return number.IsEmpty() && !from.item.IsToBePrinted() ? from.item.GetMasterSourceDoc() : number;
}
ColumnValue Name(const SortedLine& from) {
    if (NamesJobsOfLines(from.report)) return from.line.GetOwnName().GetRecNum();
    const std::int32_t name = from.line.GetRec(TargType::Name);
    return name != 0 || from.item.IsSourceTarget() ? name : from.line.GetRec(TargType::SourceName);
}
ColumnValue Memo(const SortedLine& from) {
    constexpr std::size_t kLongest = 100;
    return StrGetEllipsizedPrefix(from.item.GetMemo(true), kLongest);
}
ColumnValue DueDate(const SortedLine& from) { return DueOrOwnDate(from.line); }
ColumnValue DeliveryDate(const SortedLine& from) {
    return from.item.IsPurchaseOrder() ? from.item.GetShipDate() : DateType32();
}
ColumnValue ItemDescription(const SortedLine& from) { return from.item.GetItemDescription(false); }
ColumnValue SplitAccount(const SortedLine& from) {
    return from.item.IsSourceTarget() && from.line.GetIsSplit() ? 0
                                                                : from.line.GetRec(TargType::OtherAccount);
}
ColumnValue Print(const SortedLine& from) { return TString(from.item.IsToBePrinted() ? "X" : " "); }
ColumnValue UserEdit(const SortedLine& from) { return TString(from.item.IsOverridden() ? "Y" : "N"); }
ColumnValue OnlinePaymentType(const SortedLine& from) {
    return PaymentServicePrefix(PaymentServiceOfMemo(from.line.GetStrMemo()));
}
ColumnValue Aging(const SortedLine& from) { return std::int32_t(ShownAge(from.report, from.item)); }
ColumnValue Price(const SortedLine& from) {
    return from.line.GetLineKind() != 0 ? ColumnValue() : ColumnValue(from.item.GetRate(false));
}
ColumnValue Unit(const SortedLine& from) { return from.line.GetUnit().GetRecNum(); }
ColumnValue Credit(const SortedLine& from) { return BalNegate(from.item.GetAmount()); }
ColumnValue Amount(const SortedLine& from) {
    const bool converts = from.report->bits2.Has(RptBit2::HomeNominalAmounts);
    return Signed(from, converts ? from.item.GetHomeNominalTotal() : from.item.GetAmount());
}
ColumnValue EstimateActive(const SortedLine& from) {
    return std::uint8_t(from.item.GetEstimateActiveMark() != 0);
}
ColumnValue TaxLine(const SortedLine& from) { return from.line.GetAccount().GetTaxLineID(); }
ColumnValue PrepaymentBalance(const SortedLine& from) {
    const auto found = from.report->prepayments.find(from.line.GetMaster());
    return found == from.report->prepayments.end() ? ColumnValue()
                                                   : ColumnValue(BalNegate(String2Bal(found->second)));
}
ColumnValue ShipToCity(const SortedLine& from) {
    constexpr std::int32_t kCityAndState = 55;
    const TString place = from.item.GetShipToCity() + " , " + from.item.GetShipToState();
    return place.Left(kCityAndState) + TString(std::to_string(from.line.GetRec(TargType::Name)));
}

ColumnValue Expiry(const SortedLine& from) {
    const auto* lot = dynamic_cast<const LotStockRow*>(from.row.data.get());
    return lot ? ColumnValue(lot->expires) : OfRow<ExpirationRow, &ExpirationRow::expires>(from);
}
ColumnValue StockValue(const SortedLine& from) {
    const auto* after = dynamic_cast<const stock::StockAfterLine*>(from.row.data.get());
    return after ? ColumnValue(after->value) : OfRow<ExpirationRow, &ExpirationRow::value>(from);
}
ColumnValue AverageCost(const SortedLine& from) {
    const auto* after = dynamic_cast<const stock::StockAfterLine*>(from.row.data.get());
    return after ? ColumnValue(after->AverageCost()) : ColumnValue();
}
// What was sold has none.
ColumnValue PurchaseCost(const SortedLine& from) {
    const bool isBought = from.line.GetIsPurchase() || from.line.GetIsPurchOrd();
    return isBought ? ColumnValue(from.line.GetAmount()) : ColumnValue(refBalEmptyDollar);
}
// A row of the inventory queries may be about a part of its line.
ColumnValue Quantity(const SortedLine& from) {
    const TxRowData* data = from.row.data.get();
    if (const auto* row = dynamic_cast<const RecallRow*>(data)) return row->quantity;
    if (const auto* row = dynamic_cast<const FifoRow*>(data)) return row->quantity;
    if (const auto* row = dynamic_cast<const ExpirationRow*>(data)) return row->quantity;
    if (from.item.IsSourceTarget() && !from.item.IsBuild()) return {};
    return Signed(from, Bal2Qnty(ShownQuantity(from.report, from.item)));
}

}  // namespace sortby
