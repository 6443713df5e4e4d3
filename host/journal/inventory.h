#pragma once
#include "host/journal/txlist.h"
struct ItemHistEntryType {
    BalType onPurchaseOrder, onSalesOrder, onHand, toBeBuilt, requiredByBuilds, assetValue, averageCost;
};
// null dates: no movement
struct ItemHistDateEntryTag {
    std::int32_t item;
    DateType32 first, last;
};
class InvSummaryReportHelper {  // figures of items as of a date
public:
    InvSummaryReportHelper(DateType32 asOf, bool fullAssemblies);
    void AddItem(const CItem&);  // twice is harmless
    // "What is short if qty of this assembly is built": false when the item is no assembly. Texts and flag
    // are the caller's
    bool AddItemExtraQuantity(const CItem&, const BalType& qty, const BalType& previousQty,
                              Util::TString& reply, const Util::TString& previousText, bool saved);
    // one grouped query each, whatever the number of items
    bool Load();
    bool LoadDate();
    const ItemHistEntryType& GetItemHist(std::int32_t item) const;  // blank entry for unknown items
    ItemHistDateEntryTag GetDate(std::int32_t item) const;
    BalType GetQuantityFromAssemblies(std::int32_t item) const;
    BalType GetQuantityForJustThisBuild(std::int32_t item) const;
    // part of an assembly that pending builds or the extra qty need
    bool ItemIsUsedInTrackingAssemblyPrts(std::int32_t item) const;
};
// Per (item, site; with bins: bin) the sums of line quantities up to asOf, or after it; item, site and type
// criteria count. onHand, onPurchaseOrder, onSalesOrder, requiredByBuilds are filled
std::map<std::pair<std::int32_t, std::int32_t>, ItemHistEntryType> SumItemSites(const TCritType&,
                                                                                DateType32 asOf, bool after,
                                                                                bool bins);
ItemHistDateEntryTag GetItemDates(std::int32_t item);  // any kind of item
// (site or bin, item) with serial or lot numbers in stock
std::set<std::pair<std::int32_t, std::int32_t>> ItemsWithLots(const EdListCritTag* sites, bool bins);
// after a change of its movements; inside the write transaction
void RecostItem(std::int32_t item, DateType32 from);

// Rows of the store-filled reports (data of each ItemInTxListTag). A drill-down opens TargetRecNum with
// ViewType.
struct RecallRow : TxRowData {
    std::int32_t item, site, bin;
    Util::TString lot;
    DateType32 date;
    BalType quantity;
    // 407, 408
    std::int32_t name;
    Util::TString number;
};
struct FifoRow : TxRowData {
    std::int32_t item;
    TViewType acqView, disbView;
    DateType32 acqDate, disbDate;
    BalType quantity,
        // 415, 428, 429
        acqAmount, disbAmount, unitCost;
    std::int32_t acqFrom, disbTo, ageDays;
    std::uint32_t acqLine, disbLine;
};
// 417
struct PriceRuleRow : TxRowData {
    std::int32_t name, priceRule;
    DateType32 start, end;
};
// 418
struct ItemPriceRow : TxRowData {
    std::int32_t item, priceRule;
    BalType basePrice, price;
    bool noAmount;
};
// 419, to the call-back
struct ItemRulePrice {
    std::int32_t item, priceRule;
    BalType price;
};
struct ExpirationRow : TxRowData {
    std::int32_t item;
    Util::TString lot;
    BalType quantity, value;
    DateType32 expires;
    // 430
    std::int32_t daysLeft;
};
struct LotStockRow : TxRowData {
    std::int32_t item;
    Util::TString lot, bin, site, unit, category, vendor;
    BalType onHand,
        // 432
        onSalesOrder, available, forAssemblies;
    DateType32 expires;
};
struct TurnoverRow : TxRowData {
    std::int32_t item;
    BalType onHand, cogs, opening, closing, purchases, average, ratio, days,
        // 484
        itemCost, salesPrice, reorderMin, reorderMax, amount, sold;
    DateType32 lastSale;
};
struct OrderLinkRow : TxRowData {
    std::int32_t name, item;
    DateType32 date, poDate;
    Util::TString number, status, itemText,
        // 485
        memo, poNumber, vendor;
    BalType quantity, amount, poQuantity, cost, received;
    std::uint32_t poLine;
};

// Each fills a storeFilled list from the criteria, sorted by its keys; false on failure
bool FillTxListForRecallReport(TxListTag*), FillTxListForFifoReport(TxListTag*),
    FillTxListForInvByExpDateReport(TxListTag*), FillTxListForSOPOLinkReport(TxListTag*),
    FillTxListForItemPriceListingForACustomerReport(TxListTag*),
    FillTxListForTurnoverByItemReport(TxListTag*);
// 428 with it
bool FillTxListForFifoAgingReport(TxListTag*, std::function<bool(std::span<const FifoRow>)> callback = {});
bool FillTxListForPriceRuleByEntityReport(TxListTag*, std::int32_t customer);
bool FillTxListForItemVsPricePriceRuleReport(TxListTag*,
                                             std::function<bool(std::span<const ItemRulePrice>)> callback);
bool FillTxListForInvByLotNumberReport(TxListTag*, bool hideZero);
