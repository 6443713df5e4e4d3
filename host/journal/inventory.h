// Quantities, values and lots of items: what stock reports ask, and the rows of the reports that the
// company's own inventory queries fill.
#pragma once
#include "host/journal/txfilters.h"

struct ItemHistEntryType {
    BalType onPurchaseOrder;
    BalType onSalesOrder;
    BalType onHand;
    BalType toBeBuilt;         // by pending builds
    BalType requiredByBuilds;  // for pending builds
    BalType assetValue;
    BalType averageCost;
};

namespace journal {

// The same as it is stored: hundred-thousandths and cents.
struct StockSums {
    std::int64_t onHand = 0, value = 0, onPurchaseOrder = 0, onSalesOrder = 0, toBeBuilt = 0, required = 0;
    ItemHistEntryType Entry() const;
};

}  // namespace journal

// First and last movement; null dates: none.
struct ItemHistDateEntryTag {
    std::int32_t item;
    DateType32 first;
    DateType32 last;
};

// Figures of items as of a date, read with one query for all of them. With `fullAssemblies` the requirements
// of pending builds go down through sub-assemblies, of which only what is not on hand must be built.
class InvSummaryReportHelper {
public:
    InvSummaryReportHelper(DateType32 asOf, bool fullAssemblies);

    void AddItem(const CItem& item);  // twice is harmless

    // "What is short if so many of this assembly are built"; before Load. False: the item is no assembly. The
    // other arguments are the caller's own.
    bool AddItemExtraQuantity(const CItem& item, const BalType& qty, const BalType& previousQty,
                              Util::TString& reply, const Util::TString& previousText, bool saved);

    bool Load();      // false: the company file could not be read
    bool LoadDate();  // the dates alone

    ItemHistEntryType GetItemHist(std::int32_t item) const;  // blank amounts for unknown items
    ItemHistDateEntryTag GetDate(std::int32_t item) const;
    BalType GetQuantityFromAssemblies(std::int32_t item) const;    // needed for all builds, pending and extra
    BalType GetQuantityForJustThisBuild(std::int32_t item) const;  // for the extra quantity alone
    bool ItemIsUsedInTrackingAssemblyPrts(std::int32_t item) const;  // a build of an added item needs it

private:
    using Quantities = std::map<std::int32_t, std::int64_t>;
    Quantities Requirements(Quantities builds, bool andPending) const;
    bool IsAdded(std::int32_t item) const;
    std::optional<journal::StockSums> SumsOf(std::int32_t item) const;

    DateType32 date;
    bool full;
    std::vector<bool> added;                              // by record number
    std::vector<std::optional<journal::StockSums>> sums;  // the same; none: the item has no lines
    std::map<std::int32_t, ItemHistDateEntryTag> dates;
    Quantities extraBuilds, forAll, forExtra, forAdded;
};

// Sums of line quantities for each item and site (with bins: bin) up to a date. Of the criteria those on
// items and sites count, and the excluded types: stock is made by all transactions. None, here and below: the
// company file could not be read.
using ItemSiteSums = std::map<std::pair<std::int32_t, std::int32_t>, ItemHistEntryType>;
std::optional<ItemSiteSums> SumItemSites(const TCritType& criteria, DateType32 asOf, bool bins);

// Basis filters for lists that keep no rows and tell lines apart by item, site, bin and type alone. Unless
// the criteria ask for more than that and dates, one line stands for all that agree in these.
extern const TxBasisFilter& StockSumsFilterProc;       // with the sums of their quantities and amounts
extern const TxBasisFilter& ItemSumsFilterProc;        // the same for lists that look at the item alone
extern const TxBasisFilter& NextDeliveriesFilterProc;  // purchase orders: the first that is still expected

using PlacesAndItems = std::set<std::pair<std::int32_t, std::int32_t>>;  // site or bin, item
std::optional<PlacesAndItems> ItemsAtPlaces();  // of all lines; one in a bin counts at its site, too
// Those with serial or lot numbers in stock in the evening of a day; null: all sites.
std::optional<PlacesAndItems> ItemsWithLots(const EdListCritTag* sites, bool bins, DateType32 asOf);

// The numbers that were in stock then, joined by ", "; without a site: everywhere.
Util::TString SerialOrLotNumbersOn(const CItem& item, const CSite& site, DateType32 asOf);

// ---- Rows of store-filled lists. A drill-down opens TargetRecNum with ViewType.

struct RecallRow : TxRowData {  // where a serial or lot number went
    std::int32_t item, site, bin;
    TViewType view;
    Util::TString lot;
    DateType32 date;
    BalType quantity;
    std::int32_t name;
    Util::TString number;
};
struct FifoRow : TxRowData {  // part of a receipt, and what it was used for
    std::int32_t item;
    TViewType acqView, disbView;  // Any: not used yet
    DateType32 acqDate, disbDate;
    BalType quantity, acqAmount, disbAmount, unitCost;
    std::int32_t acqFrom, disbTo, ageDays;
    std::uint32_t acqLine, disbLine;
};
struct PriceRuleRow : TxRowData {
    std::int32_t name, priceRule;
    DateType32 start, end;
};
struct ItemPriceRow : TxRowData {
    std::int32_t item, priceRule;
    BalType basePrice, price;
    bool noAmount;  // no rule covers the item
};
struct ItemRulePrice {
    std::int32_t item, priceRule;
    BalType price;
};
struct ExpirationRow : TxRowData {
    std::int32_t item;
    Util::TString lot;
    BalType quantity, value;
    DateType32 expires;
    std::int32_t daysLeft;
};
struct LotStockRow : TxRowData {
    std::int32_t item;
    Util::TString lot, bin, site, unit, category, vendor;
    BalType onHand, onSalesOrder, available, forAssemblies;
    DateType32 expires;
};
struct TurnoverRow : TxRowData {
    std::int32_t item;
    BalType onHand, cogs, opening, closing, purchases, average, ratio, days, itemCost, salesPrice, reorderMin,
        reorderMax, amount, sold;
    DateType32 lastSale;
};
struct OrderLinkRow : TxRowData {  // a sales-order line with the purchase-order line that supplies it
    std::int32_t name, item;
    DateType32 date, poDate;
    Util::TString number, status, itemText, memo, poNumber, vendor;
    BalType quantity, amount, poQuantity, cost, received;
    std::uint32_t poLine;
};

// Each fills a list that was made with `storeFilled` from its criteria; false on failure.
bool FillTxListForRecallReport(TxListTag* list);
bool FillTxListForFifoReport(TxListTag* list);
bool FillTxListForInvByExpDateReport(TxListTag* list);
bool FillTxListForSOPOLinkReport(TxListTag* list);
bool FillTxListForItemPriceListingForACustomerReport(TxListTag* list);
bool FillTxListForTurnoverByItemReport(TxListTag* list, bool hideZero);
// What is left of the receipts; with a callback it gets the rows and the list stays empty.
bool FillTxListForFifoAgingReport(TxListTag* list,
                                  std::function<bool(std::span<const FifoRow>)> callback = {});
// Customer 0: all that the criteria select.
bool FillTxListForPriceRuleByEntityReport(TxListTag* list, std::int32_t customer);
bool FillTxListForItemVsPricePriceRuleReport(TxListTag* list,
                                             std::function<bool(std::span<const ItemRulePrice>)> callback);
bool FillTxListForInvByLotNumberReport(TxListTag* list, bool hideZero);
