// The order in which a report reads its lines.
#include "engine/report/axiskinds.h"
#include "engine/transactions/listcriteria.h"

namespace {

using SortKey = std::uint8_t;

struct KeyRange {
    unsigned first, last;  // columns to sort by: TxRptSortByTag
    int keyOfFirst;        // the others follow one by one
};

// Columns whose key is not their number + 120 (which the key's byte would cut for the last ones).
constexpr KeyRange kColumnKeys[] = {
    {1, 2, 12},      {3, 3, 4},       {4, 4, 23},      {5, 5, 5},       {6, 6, 25},      {7, 7, 34},
    {125, 125, 41},  {126, 126, 246}, {130, 131, 250}, {143, 143, 45},  {146, 146, 96},  {148, 149, 97},
    {153, 154, 100}, {156, 180, 103}, {196, 196, 247}, {213, 215, 188}, {217, 219, 183}, {220, 221, 181},
    {222, 222, 225}, {224, 224, 187}, {144, 144, 99},  {147, 147, 102}, {236, 237, 223}, {231, 232, 223},
};

SortKey SortByColumnToSortKey(unsigned column, SortKey unsorted) {
    for (const KeyRange& range : kColumnKeys) {
        if (column >= range.first && column <= range.last)
            return SortKey(range.keyOfFirst + column - range.first);
    }
    return column < 8 ? unsorted : SortKey(column + 120);
}

// How the row axes want their lines; inside that order the user's column counts.
struct AxisOrder {
    SortKey key;
    std::initializer_list<unsigned> axes;
};
const AxisOrder kAxisOrders[] = {
    {1,
     {axis::kDays, axis::kWeeks, axis::kTwoWeeks, axis::kFourWeeks, axis::kHalfMonths, axis::kMonths,
      axis::kQuarters, axis::kYears}},
    {2,
     {axis::kBalanceSheet, axis::kSummaryBalanceSheet, axis::kIncomeExpense, axis::kAccounts,
      axis::kPurchaseOrderAccounts, axis::kTransactionHistory, axis::kTaxLineAccounts,
      axis::kAdjustedTrialBalance, axis::kRealizedGains, axis::kUnrealizedGains,
      axis::kUnrealizedGainColumns}},
    {3, {axis::kCustomers, axis::kVendors, axis::kEmployees, axis::kPayees, axis::kSelectedEmployees}},
    {8, {axis::kCustomerTypes, axis::kVendorTypes}},
    {7, {axis::kClasses}},
    {21, {axis::kItemTypes}},
    {6,
     {axis::kItems, axis::kInventoryItems, axis::kValuationDetail, axis::kInventoryAgingItems,
      axis::kItemsByCategory}},
    {19, {axis::kShippingMethods}},
    {5, {axis::kReceivablesAging, axis::kPayablesAging, axis::kInventoryAging}},
    {18, {axis::kItemQuantities}},
    {14, {axis::kSalesReps}},
    {9, {axis::kReceivablesCustomers, axis::kPayablesVendors}},
    {4, {axis::kMissingChecks}},
    {11, {axis::kJournal, axis::kAuditTrail, axis::kReconciliationDiscrepancies}},
    {15, {axis::kTerms}},
    {16, {axis::kPaymentMethods}},
    {20, {61, 62, 66, 68, 75}},  // payroll
    {36, {axis::kSalesTaxCodes}},
    {22, {axis::kTaxLines}},
    {37, {78}},
    {39, {axis::kLastReconciliation}},
    {35, {87}},
    {43, {axis::kVehicles}},
    {44, {101}},
    {158, {axis::kVendorThenJob}},
    {133, {axis::kJobThenVendor}},
    {45, {axis::kOnlinePayments}},
    {49, {axis::kSites}},
    {50, {axis::kCustomersByCity}},
};
// These have no order of their own: the user's column comes first, or else this key.
const AxisOrder kByColumn[] = {
    {1, {axis::kSummary}},
    {4, {axis::kTransactionDetail, axis::kSerialOrLot}},
};

template <std::size_t N>
const AxisOrder* FindOrder(const AxisOrder (&orders)[N], AxisType axis) {
    const auto* found = std::ranges::find_if(
        orders, [&](const AxisOrder& order) { return std::ranges::count(order.axes, unsigned(axis)) != 0; });
    return found == std::end(orders) ? nullptr : found;
}

constexpr SortKey kByDate = 23, kJournalOrder = 11, kByBilledDate = 25, kOnlineDate = 130;

struct Order {
    SortKey key1 = 0, key2 = 0;
    bool key1Descending = false, key2Descending = false;
};

Order JournalOrder(const ReportDefTag* report, SortKey column, bool descending) {
    if (column != 0) return {column, kJournalOrder, descending, false};
    return {report->stdReportType == rpt::kPayrollTransactionsByDate ? kByDate : kJournalOrder, column, false,
            descending};
}

Order OrderOf(const ReportDefTag* report) {
    const SortKey column = SortByColumnToSortKey(report->sortBy, 0);
    const bool descending = report->transColumnTotals.Has(TxTotalBit::SortDescending);
    if (const AxisOrder* order = FindOrder(kByColumn, report->rowAxisType)) {
        return {SortByColumnToSortKey(report->sortBy, order->key), 0, descending, false};
    }
    const AxisOrder* order = FindOrder(kAxisOrders, report->rowAxisType);
    if (!order) {
        ErrorHandler(2054, 242);
        return {0, column, false, descending};
    }
    switch (report->rowAxisType) {
        case axis::kMissingChecks:
            return {order->key};
        case axis::kJournal:
            return JournalOrder(report, column, descending);
        case axis::kOnlinePayments:
            return {order->key, kOnlineDate, false, descending};
        case axis::kReceivablesAging:
        case axis::kPayablesAging:
        case axis::kInventoryAging:
            if (report->bits.Has(RptBit::AgeFromTxDate)) return {kByBilledDate, column, false, descending};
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
    criteria->SortKey2 = order.key2 == kByDate ? SortKey(0) : order.key2;
    criteria->key1Descending = order.key1Descending;
    criteria->key2Descending = order.key2Descending;
}
