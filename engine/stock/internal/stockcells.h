// What the inventory reports share: the ids of their columns, the cells of a row, and the items they select.
#pragma once
#include "engine/transactions/internal/linecolumns.h"
#include "host/criteria/memfilters.h"
#include "host/foundation/cutamounts.h"
#include "host/journal/inventory.h"

namespace stock {

enum ColumnID {
    kMargin = 1,
    kType = 3,
    kDate = 4,
    kNum = 5,
    kName = 7,
    kMemo = 8,
    kItem = 14,
    kDescription = 15,
    kClass = 17,
    kQty = 26,
    kSalesPrice = 27,
    kAmount = 30,
    kOnHand = 36,
    kOnPO = 37,
    kReorderPoint = 38,
    kAvgCost = 39,
    kAssetValue = 40,
    kShareOfAssets = 41,
    kRetailValue = 42,
    kShareOfRetail = 43,
    kSalesPerWeek = 44,
    kNextDelivery = 45,
    kPrefVendor = 46,
    kPhysicalCount = 47,
    kCost = 48,
    kDeliveryDate = 49,
    kOrder = 50,
    kOnSalesOrder = 121,
    kAvailable = 122,
    kForAssemblies = 139,
    kUnit = 140,
    kSite = 176,
    kSerialOrLot = 184,
    kBin = 187,
    kReorderQty = 188,
    kMaximum = 189,
    kForThisBuild = 194,
    kOtherVendors = 206,
    kCategory = 210
};

// Record numbers and the date (yyyymmdd) are kept as the units of an amount.
enum class Cell : NodeCount {
    Item,
    OnHand,
    OnPO,
    ReorderPoint,
    AvgCost,
    AssetValue,
    ShareOfAssets,
    RetailValue,
    ShareOfRetail,
    Sales,  // the quantity of the period, then for one week
    NextDelivery,
    OpeningQty,
    OpeningValue,
    Amount,
    OnSalesOrder,
    Available,
    ForAssemblies,
    Unit,
    Site,
    ReorderQty,
    Maximum,
    ForThisBuild
};

// The cells of one row of a report that is being filled, or has been.
class RowCells {
public:
    RowCells(ReportDefTag* report, NodeCount node) : report_(report), node_(node) {}
    BalType& operator[](Cell cell) const { return At(node_, cell).amount; }
    std::int32_t Number(Cell cell) const { return std::int32_t((*this)[cell].GetUnits()); }
    void SetNumber(Cell cell, std::int32_t number) const { (*this)[cell].SetFromUnits(number); }
    // As it stands beside the unit of the row.
    BalType Quantity(Cell cell) const {
        return At(node_, Cell::Unit).unitTotal.ConvertQty(Bal2Qnty((*this)[cell]));
    }
    TString Unit() const { return CellUnitTotalAsString(At(node_, Cell::Unit)); }

    // To this row and all rows above it.
    void Add(Cell cell, const BalType& amount) const;
    void AddUnit(const CUnit& unit) const;

private:
    CellTypeTag& At(NodeCount node, Cell cell) const;
    ReportDefTag* report_;
    NodeCount node_;
};

// Kept with each row of a detail report: what there is of the item after its line.
struct StockAfterLine : TxRowData {
    BalType quantity, value;
    BalType AverageCost() const { return Qnty2Bal(BalDivideCut(value, quantity)); }
};

// The node of an item, at a site or bin, on an axis; NODELINKPTR_NULL: it has none.
NodeCount NodeOfItem(NodeTreeTag& axis, const CItem& item, const CSite& place = {});
bool IsShortageReport(const ReportDefTag* report);
bool ShowsCategories();
std::vector<int> ShownColumnIDs(const ReportDefTag* report);

// The day as of which quantities count; a report without one gets the last of the books for its title.
DateType32 LastDayOf(const ReportDefTag* report);
void SetTitleDate(ReportDefTag* report);

TString DescriptionOf(const CItem& item);
BalType RetailValueOf(const CItem& item, const BalType& onHand);
bool WasEntered(const BalType& amount);  // if only as 0

// The same filter with the items that its texts on their custom fields choose: documents have fields of their
// own.
TCritEditTag WithItemsOfFields(TCritEditTag filter);

// The same items, but whatever moved them.
TCritEditTag EveryMovement(const TCritEditTag& filter);

// The report's filter texts on the custom fields of items.
class ItemCustomFieldFilterHelper {
public:
    explicit ItemCustomFieldFilterHelper(const TCritEditTag& filter);
    bool ItemPassesCustomFieldFilters(const CItem& item) const { return filters_.Passes(item); }

private:
    CFilterBag filters_;
};

}  // namespace stock
