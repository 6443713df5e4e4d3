// The axis and the columns of stock reports.
#include "engine/stock/rptinv.h"

#include "engine/stock/internal/stockcells.h"
#include "host/foundation/settings.h"
#include "host/shell/reporttypes.h"

using namespace stock;

namespace {

using enum TransCellKind;
using Flags = FlagSet<TxColBit>;

constexpr Flags operator+(Flags a, Flags b) {
    a.Add(b);
    return a;
}

constexpr Flags kSorts = {TxColBit::SortWhileShown}, kNoSort = {TxColBit::SortNever};
constexpr Flags kRuled = {TxColBit::LineAboveTotal};
constexpr Flags kTotalled = kRuled + Flags{TxColBit::TotalLine};
constexpr Flags kBalance = kTotalled + Flags{TxColBit::OpeningLine};

const PrefsTag& Prefs() { return PrefsTag::Current(); }
bool HasSites() { return Prefs().GetMultiSite(); }
bool HasBins() { return Prefs().GetRSB(); }
bool HasNumbers() { return Prefs().GetSerialNumberTracking() || Prefs().GetLotNumberTracking(); }

struct Column {
    ColumnID id;
    int title;
    TransCellKind kind;
    int width;
    Flags flags = kSorts;
    Flags ofItems{};             // besides, in reports whose groups are items
    bool (*exists)() = nullptr;  // null: in every company
};

// clang-format off
constexpr Column kStockColumns[] = {
    {kMargin,         11, Text,          3, kNoSort + Flags{TxColBit::NoTitleLine}},
    {kType,           13, Text,         20},
    {kDate,           14, Date,         10, kSorts,  kRuled},
    {kName,           17, Text,         12},
    {kNum,            15, Text,          8},
    {kMemo,           18, Text,         16},
    {kItem,           24, Text,         20},
    {kDescription,    25, Text,         20},
    {kPrefVendor,    400, Text,         12},
    {kClass,          27, Text,         10},
    {kQty,            36, Quantity,     10},
    {kUnit,          190, UnitText,      5, kSorts,  kTotalled},
    {kCost,          343, Amount,       12},
    {kReorderPoint,  402, Quantity,     10},
    {kOnHand,        403, Quantity,     10, kNoSort, kBalance},
    {kOnPO,          404, Quantity,     10, kSorts,  kBalance},
    {kAvgCost,       405, QtyWithCents, 10},
    {kAssetValue,    406, QtyWithCents, 12, kSorts,  kBalance},
    {kShareOfAssets, 407, Amount,       10, kSorts,  kBalance},
    {kSalesPrice,     37, QtyWithCents, 10, kSorts + Flags{TxColBit::OpeningLine}},
    {kRetailValue,   408, QtyWithCents, 12, kSorts,  kBalance},
    {kShareOfRetail, 409, Amount,       10, kSorts,  kBalance},
    {kNextDelivery,  410, Date,         10},
    {kOrder,         411, Checked,       2},
    {kSalesPerWeek,  412, Quantity,     10, kSorts,  kBalance},
    {kPhysicalCount, 413, Text,         12, kSorts + Flags{TxColBit::OpeningLine, TxColBit::LineUnderText}},
    {kDeliveryDate,   60, Date,         10},
    {kAmount,         40, Amount,       15, kSorts + Flags{TxColBit::TotalLine}},
    {kOnSalesOrder,  414, Quantity,     10, kSorts,  kBalance},
    {kAvailable,     415, Quantity,     10, kSorts,  kBalance},
    {kForAssemblies, 186, Quantity,     10, kNoSort, kBalance},
    {kSite,          210, Text,         10, kNoSort, {}, HasSites},
    {kSerialOrLot,   254, Text,         40, kNoSort, {}, HasNumbers},
    {kBin,           259, Text,         10, kNoSort, {}, HasBins},
    {kReorderQty,    260, Quantity,     10},
    {kMaximum,       416, Quantity,     10},
    {kForThisBuild,  417, Quantity,     10, kNoSort, kBalance},
    {kOtherVendors,  418, Text,         65, kNoSort + Flags{TxColBit::Unavailable}, {}, HasOtherVendors},
    {kCategory,      303, Text,         50, kNoSort, {}, ShowsCategories},
};
// clang-format on

int TitleOf(const Column& column, const ReportDefTag* report, bool forOtherAssemblies) {
    constexpr int kCalculatedAvg = 75, kOriginalAmount = 70, kForOtherAssemblies = 180, kLotNumber = 255,
                  kNeeded = 285;
    if (column.id == kAvgCost && Prefs().GetFIFO()) return kCalculatedAvg;
    if (column.id == kAmount && report->stdReportType == rpt::kFormerOpenPurchaseOrders)
        return kOriginalAmount;
    if (column.id == kForAssemblies && forOtherAssemblies) return kForOtherAssemblies;
    if (column.id == kSerialOrLot && !Prefs().GetSerialNumberTracking()) return kLotNumber;
    if (column.id == kReorderQty && IsShortageReport(report)) return kNeeded;
    return column.title;
}

void Withdraw(ReportDefTag* report, std::initializer_list<ColumnID> ids) {
    for (TransColTAG& column : report->hTransDict->columns) {
        if (std::ranges::count(ids, ColumnID(column.id)) != 0) column.flags.Set(TxColBit::Unavailable);
    }
}

}  // namespace

bool HasOtherVendors() {
    return Prefs().CanShowAlternateVendorsUI() &&
           KillSwitchHelper::IsFeatureEnabled("AlternateVendors", "EnableAlternateVendorsReport");
}

TransDictTAG* DefineInvTxDict(ReportDefTag* report, bool forOtherAssemblies) {
    const bool ofItems =
        report->reportType == RT_INV_SUMMARY ||
        (report->reportType == RT_INV_DETAIL && report->stdReportType != rpt::kFormerOpenPurchaseOrders);
    report->hTransDict = std::make_unique<TransDictTAG>();
    for (const Column& row : kStockColumns) {
        TransColTAG& column = report->hTransDict->columns.emplace_back();
        if (row.exists && !row.exists()) {
            column.flags = kSorts + Flags{TxColBit::Unavailable};
            continue;
        }
        column.id = TxDictIDTag(row.id);
        column.titleID = TitleOf(row, report, forOtherAssemblies);
        column.kind = row.kind;
        column.width = row.width;
        column.flags = ofItems ? row.flags + row.ofItems : row.flags;
    }
    return report->hTransDict.get();
}

void MarkInvSmryColumnsUnavailable(ReportDefTag* report, bool shortage) {
    if (report->reportType != RT_INV_SUMMARY || !report->hTransDict) return;
    Withdraw(report, {kType, kDate, kName, kNum, kMemo, kClass, kQty, kCost, kReorderPoint, kPhysicalCount,
                      kDeliveryDate, kAmount, kSite, kBin});
    if (shortage) Withdraw(report, {kOrder, kSalesPerWeek, kMaximum, kCategory});
}
