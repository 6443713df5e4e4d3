// What the folders above the lists hand in: preferences, balances and quantities.
//
// The lists never include their headers. Without figures, balances and quantities are blank.
#pragma once
#include "host/lists/edlist.h"

// Preferences that lists depend on.
struct ListFeatures {
    bool accountNumbers = false;
    bool multiCurrency = false;
    bool inventory = false;
    bool salesOrders = false;
    bool multiSite = false;
    bool binLocations = false;
    bool categories = false;
    bool barcodes = false;
    bool multiUser = false;
    std::uint8_t unitsOfMeasure = 0;  // 0 off, 1 one unit per item, 2 several
    std::int32_t taxForm = 1;         // the company's income-tax form
};
// Set after the preferences are read and at each change. Tells everybody when names are now shown differently
// or the tax form is another one.
void SetListFeatures(const ListFeatures& features);

struct ItemFigures {
    BalType onHand;
    BalType onPurchaseOrder;
    BalType onSalesOrder;
    BalType requiredByBuilds;
    BalType toBeBuilt;
    BalType averageCost;
};

// What transactions say about elements. Asked for every element of a list in a row, so answers must come from
// memory.
class ElementFigures {
public:
    virtual ~ElementFigures() = default;
    DateType32 day;  // balances and quantities are those of its evening; null: as of now
    // Whether the user may; otherwise its amounts are blank.
    virtual bool MaySeeAccount(std::int32_t accnt) = 0;
    virtual bool MaySeeName(std::int32_t name) = 0;
    // Debits positive, this account alone. Blank: the user may not see all of it.
    virtual BalType AccntBalance(std::int32_t accnt, bool foreign) = 0;
    // Income and expenses of closed years, which are posted nowhere else. Blank: the user may not see them
    // all.
    virtual BalType ClosedIncome() = 0;
    // What a customer owes us, what we owe a vendor; this name alone.
    virtual BalType NameBalance(std::int32_t name, bool foreign) = 0;
    // site 0: everywhere; a site counts without its bins.
    virtual ItemFigures Item(std::int32_t item, std::int32_t site) = 0;
    virtual bool IsUsed(EdListTypeType list, std::int32_t recNum) = 0;
    // Whether a line of the item names the unit in which it was entered.
    virtual bool IsCountedInUnits(std::int32_t item) = 0;
};
void SetElementFigures(ElementFigures* figures);  // not owned; null: no figures

// While it lives, the figures are those of that day.
class FiguresOnDay {
public:
    explicit FiguresOnDay(DateType32 day);
    ~FiguresOnDay();
    FiguresOnDay(const FiguresOnDay&) = delete;
    FiguresOnDay& operator=(const FiguresOnDay&) = delete;

private:
    DateType32 outer;
};

// The tables of all lists. Called once, before the first company file opens.
void RegisterListTables();

// Gives a company file of an earlier version the columns of fields that came later. False: it cannot be
// written.
[[nodiscard]] bool AddListColumns();
