#pragma once
#include "host/lists/edlist.h"
// host/shell: set after the preferences are read and at each change
struct ListFeatures {
    bool accountNumbers = false, multiCurrency = false, inventory = false, salesOrders = false;
    bool multiSite = false, binLocations = false, categories = false, barcodes = false, multiUser = false;
    std::uint8_t unitsOfMeasure = 0;  // 0 off, 1 one unit per item, 2 several
    std::int32_t taxForm = 1;         // the company's income-tax form
    Util::TString userName;           // for locks
};
// sends Redisplayed or CNotifyTaxFormChanged where needed
void SetListFeatures(const ListFeatures& features);

struct ItemFigures {
    BalType onHand, onPurchaseOrder, onSalesOrder, requiredByBuilds, toBeBuilt, averageCost;
};
// host/journal: what transactions say about elements, as of now
class ElementFigures {
public:
    virtual ~ElementFigures() = default;
    // debits positive, this account alone
    virtual BalType AccntBalance(std::int32_t accnt, bool foreign) = 0;
    // open balance: what a customer owes us,
    virtual BalType NameBalance(std::int32_t name, bool foreign) = 0;
    // what we owe a vendor; this name alone
    // site 0: all; a site: without its bins
    virtual ItemFigures Item(std::int32_t item, std::int32_t site) = 0;
    virtual Util::TString SerialOrLotNumbers(std::int32_t item, std::int32_t site) = 0;
    virtual void AverageDaysToPay(std::map<std::int32_t, std::pair<std::int32_t, BalType>>& byCustomer,
                                  double& overall) = 0;
    virtual bool IsUsed(EdListTypeType list, std::int32_t recNum) = 0;
};
// schema part "lists"; host/shell, before the first company file opens
void RegisterListTables();
// not owned; null: balances and quantities are blank
void SetElementFigures(ElementFigures* figures);
