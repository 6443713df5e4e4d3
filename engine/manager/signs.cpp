// Which way round a report shows its amounts. The books keep liabilities, equity and income negative; a
// report that is about nothing else shows them positive.
#include "engine/manager/internal/manager.h"
#include "engine/report/reportsigns.h"
#include "engine/transactions/rpttx.h"
#include "engine/transactions/typetests.h"
#include "host/shell/reporttypes.h"

namespace {

enum class Keeping { Positive, Negative, Costs };  // Costs: positive, but no obstacle to turning the others

Keeping KeepingOf(AccntTypeType type) {
    using enum AccntTypeType;
    switch (type) {
        case Payable:
        case CreditCard:
        case OtherCurrentLiability:
        case LongTermLiability:
        case Equity:
        case Income:
        case OtherIncome:
            return Keeping::Negative;
        case CostOfGoodsSold:
        case Expense:
        case OtherExpense:
            return Keeping::Costs;
        default:
            return Keeping::Positive;
    }
}

bool AreTurned(const EdListSelHandle& accounts) {
    bool anyNegative = false;
    for (std::int32_t record : accounts.GetRecords()) {
        const Keeping keeping = KeepingOf(CAccnt(record).GetType());
        if (keeping == Keeping::Positive) return false;
        anyNegative |= keeping == Keeping::Negative;
    }
    return anyNegative;
}

bool TurnsAccounts(const EdListCritTag& accounts) {
    constexpr unsigned kExplicit = 1;
    if (accounts.sel == kExplicit) return AreTurned(accounts.list);
    if (const std::int32_t record = EdListCritGetOne(accounts)) return GetAccntFlipClass(CAccnt(record)) == 1;
    // The fixed groups from liabilities and equity to income, and those of other and of all income.
    const unsigned group = accounts.sel;
    return (group >= 11 && group <= 23) || group == 26 || group == 27 || group == 30;
}

bool IsSoldOrTax(ItemTypeType type) {
    using enum ItemTypeType;
    constexpr ItemTypeType kTypes[] = {Service,     InventoryPart, Assembly, NonInventoryPart,
                                       OtherCharge, Discount,      SalesTax, SalesTaxGroup};
    return std::ranges::count(kTypes, type) != 0;
}

bool TurnsItems(const EdListCritTag& items) {
    constexpr unsigned kExplicit = 1;
    if (items.sel == kExplicit) {
        return std::ranges::all_of(items.list.GetRecords(),
                                   [](std::int32_t record) { return IsSoldOrTax(CItem(record).GetType()); });
    }
    if (const std::int32_t record = EdListCritGetOne(items)) return GetItemFlipClass(CItem(record)) == 1;
    return (items.sel >= 3 && items.sel <= 9) || items.sel == 11 || items.sel == 12;
}

// These know sales by their documents, and so does the list behind their amounts.
bool ListsSalesDocuments(StandardReportType type) {
    return rpt::IsOneOf(
        type, {rpt::kSalesByCustomerType, rpt::kSalesByClassAndItemType, rpt::kSalesByShipToAddress});
}

// Sales are positive on whatever account they stand, such as freight that is charged on against its expense,
// and whatever else is among the chosen items.
bool IsAboutSales(const ReportDefTag* report) {
    constexpr std::uint8_t kSalesSide = 2;
    if (ListsSalesDocuments(report->stdReportType)) return true;
    const TCritEditTag& filter = report->critEdit;
    return filter.critSwitch1 != 0 && (filter.critItemSide == kSalesSide || filter.critOpenSales != 0);
}

// An item is on the accounts of its stock and its costs as well as on that of its sales.
bool ListsAccounts(const ReportDefTag* report) {
    return report->reportType == RT_TRANS && report->rowAxisType == axis::kAccounts;
}

// Else chosen accounts decide alone: the cost of an item is a cost.
bool IsTurned(const ReportDefTag* report) {
    if (ShowsAsPosted(report->stdReportType)) return false;
    if (IsAboutSales(report)) return true;
    const EdListCritTag& accounts = report->critEdit.critAccount;
    if (EdListCritIsActive(accounts)) return TurnsAccounts(accounts);
    return !ListsAccounts(report) && TurnsItems(report->critEdit.critItem);
}

}  // namespace

void RptSetFlipSignFromFilter(ReportDefTag* report) {
    if (report->bits2.Has(RptBit2::KeepSignRule)) return;
    const unsigned bit = 1u << unsigned(FormatBit::Reversed);
    report->format.flags = IsTurned(report) ? report->format.flags | bit : report->format.flags & ~bit;
}

void TakeSignsFrom(ReportDefTag* report, const ReportDefTag* parent) {
    const bool isReversed = parent->bits.Has(RptBit::ReverseSigns);
    const StandardReportType type = parent->stdReportType;
    if (!isReversed && !ShowsAsPosted(type) && !ListsSalesDocuments(type)) return;
    report->bits.Set(RptBit::ReverseSigns, IsTurned(report) != (IsTurned(parent) != isReversed));
}
