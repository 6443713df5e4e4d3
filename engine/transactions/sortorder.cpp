// The order in which a report reads its lines.
#include "engine/report/axiskinds.h"
#include "engine/report/txcolumns.h"
#include "engine/transactions/listcriteria.h"
#include "host/shell/reporttypes.h"

namespace {

// What a report is sorted by (ReportDefTag::sortBy) beside its columns.
constexpr TxSortKind kGeneralOrders[] = {
    TxSortKind::None,        TxSortKind::DateAccount, TxSortKind::AccountDate, TxSortKind::Document,
    TxSortKind::DateEntered, TxSortKind::DueDate,     TxSortKind::BilledDate,  TxSortKind::DateDocument};

constexpr TxSortKey ByColumn(int position) { return {TxSortKind::Column, unsigned(ColumnId(position))}; }

TxSortKey KeyOfSortBy(unsigned sortBy, TxSortKey unsorted) {
    constexpr unsigned kFirstColumnSort = 6;  // a column's id follows; the margin, the first, has none
    if (sortBy == 0) return unsorted;
    if (sortBy < std::size(kGeneralOrders)) return {kGeneralOrders[sortBy]};
    const TxSortKey key{TxSortKind::Column, sortBy - kFirstColumnSort};
    if (key == ByColumn(kColAccountType)) return {TxSortKind::AccountType};
    if (key == ByColumn(kColOnlinePaymentType)) return {TxSortKind::Memo};  // with which it begins
    return key;
}

// How the row axes want their lines; inside that order the user's column counts.
struct AxisOrder {
    TxSortKey key;
    std::initializer_list<unsigned> axes;
};
const AxisOrder kAxisOrders[] = {
    {{TxSortKind::Date},
     {axis::kDays, axis::kWeeks, axis::kTwoWeeks, axis::kFourWeeks, axis::kHalfMonths, axis::kMonths,
      axis::kQuarters, axis::kYears}},
    {{TxSortKind::Account},
     {axis::kBalanceSheet, axis::kSummaryBalanceSheet, axis::kIncomeExpense, axis::kAccounts,
      axis::kPurchaseOrderAccounts, axis::kTransactionHistory, axis::kTaxLineAccounts,
      axis::kAdjustedTrialBalance, axis::kRealizedGains, axis::kUnrealizedGains,
      axis::kUnrealizedGainColumns}},
    {{TxSortKind::Name},
     {axis::kCustomers, axis::kVendors, axis::kEmployees, axis::kPayees, axis::kSelectedEmployees}},
    {{TxSortKind::NameType}, {axis::kCustomerTypes, axis::kVendorTypes}},
    {{TxSortKind::Class}, {axis::kClasses}},
    {{TxSortKind::ItemType}, {axis::kItemTypes}},
    {{TxSortKind::Item},
     {axis::kItems, axis::kInventoryItems, axis::kValuationDetail, axis::kInventoryAgingItems,
      axis::kItemsByCategory}},
    {{TxSortKind::ShipVia}, {axis::kShippingMethods}},
    {{TxSortKind::DueDate}, {axis::kReceivablesAging, axis::kPayablesAging, axis::kInventoryAging}},
    {{TxSortKind::ItemOrdersLast}, {axis::kItemQuantities}},
    {{TxSortKind::SalesRep}, {axis::kSalesReps}},
    {{TxSortKind::NameDueDate}, {axis::kReceivablesCustomers, axis::kPayablesVendors}},
    {{TxSortKind::Document}, {axis::kMissingChecks}},
    {{TxSortKind::Journal}, {axis::kJournal, axis::kAuditTrail, axis::kReconciliationDiscrepancies}},
    {{TxSortKind::Terms}, {axis::kTerms}},
    {{TxSortKind::PaymentMethod}, {axis::kPaymentMethods}},
    {{TxSortKind::PayItem}, {61, 62, 66, 68, 75}},  // payroll
    {{TxSortKind::SalesTaxCode}, {axis::kSalesTaxCodes}},
    {{TxSortKind::TaxLine}, {axis::kTaxLines}},
    {{TxSortKind::NamePayItem}, {78}},
    {{TxSortKind::ReconcileDate}, {axis::kLastReconciliation}},
    {{TxSortKind::NameKind}, {87}},
    {{}, {axis::kVehicles}},
    {{TxSortKind::WorkersComp}, {101}},
    {ByColumn(kColSourceName), {axis::kVendorThenJob}},
    {ByColumn(kColName), {axis::kJobThenVendor}},
    {{TxSortKind::Memo}, {axis::kOnlinePayments}},
    {{TxSortKind::Site}, {axis::kSites}},
    {{TxSortKind::ShipToCity}, {axis::kCustomersByCity}},
};
// These have no order of their own: the user's column comes first, or else this key.
const AxisOrder kByUsersColumn[] = {
    {{TxSortKind::Date}, {axis::kSummary}},
    {{TxSortKind::Document}, {axis::kTransactionDetail, axis::kSerialOrLot}},
};

template <std::size_t N>
const AxisOrder* FindOrder(const AxisOrder (&orders)[N], AxisType axis) {
    const auto* found = std::ranges::find_if(
        orders, [&](const AxisOrder& order) { return std::ranges::count(order.axes, unsigned(axis)) != 0; });
    return found == std::end(orders) ? nullptr : found;
}

struct Order {
    TxSortKey key1, key2{};
    bool key1Descending = false, key2Descending = false;
};

Order JournalOrder(const ReportDefTag* report, TxSortKey column, bool descending) {
    if (column != TxSortKey()) return {column, {TxSortKind::Journal}, descending, false};
    const bool byDate = report->stdReportType == rpt::kPayrollTransactionsByDate;
    return {{byDate ? TxSortKind::DateEntered : TxSortKind::Journal}, column, false, descending};
}

Order OrderOf(const ReportDefTag* report) {
    const TxSortKey column = KeyOfSortBy(report->sortBy, {});
    const bool descending = report->transColumnTotals.Has(TxTotalBit::SortDescending);
    if (const AxisOrder* order = FindOrder(kByUsersColumn, report->rowAxisType)) {
        return {KeyOfSortBy(report->sortBy, order->key), {}, descending, false};
    }
    const AxisOrder* order = FindOrder(kAxisOrders, report->rowAxisType);
    if (!order) {
        ErrorHandler(2054, 242);
        return {{}, column, false, descending};
    }
    switch (report->rowAxisType) {
        case axis::kMissingChecks:
            return {order->key};
        case axis::kJournal:
            return JournalOrder(report, column, descending);
        case axis::kOnlinePayments:
            return {order->key, ByColumn(kColDate), false, descending};
        case axis::kReceivablesAging:
        case axis::kPayablesAging:
        case axis::kInventoryAging:
            if (report->bits.Has(RptBit::AgeFromTxDate))
                return {{TxSortKind::BilledDate}, column, false, descending};
            break;
        default:
            break;
    }
    return {order->key, column, false, descending};
}

bool IsSorted(ReportTypeTag kind) {
    return kind == RT_TRANS || kind == RT_AUDIT || kind == RT_INV_DETAIL || kind == RT_HISTORY ||
           kind == RT_DETAIL || kind == RT_DISCREPANCY;
}

}  // namespace

void SetSortBy(ReportDefTag* report, TCritType* criteria) {
    const Order order = IsSorted(report->reportType) ? OrderOf(report) : Order{};
    criteria->SortKey1 = order.key1;
    criteria->SortKey2 = order.key2.kind == TxSortKind::DateEntered ? TxSortKey() : order.key2;
    criteria->key1Descending = order.key1Descending;
    criteria->key2Descending = order.key2Descending;
}
