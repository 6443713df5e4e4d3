// The numbers of the lists: list types, kinds of accounts, names and items, special accounts, field types.
//
// Memorized reports, filters and snapshots store these numbers, so a number never changes its meaning.
#pragma once
#include "host/foundation/texts.h"
namespace WzEnumerations {

enum class EdListTypeType : std::int32_t {
    None = 0,
    Accnts = 1,
    Names = 2,
    Items = 3,
    Classes = 4,
    Terms = 6,
    ShipMethods = 7,
    CustomerTypes = 8,
    VendorTypes = 9,
    PayMethods = 11,
    MemTrans = 13,
    MemRpts = 14,
    PayItems = 18,
    ToDoNotes = 19,
    JobTypes = 20,
    SalesReps = 21,
    PriceLevels = 23,
    SalesTaxCodes = 24,
    Vehicles = 26,
    WorkersCompCodes = 27,
    Units = 30,
    Currencies = 32,
    Sites = 35,
    PriceRules = 37,
    Categories = 38,
    CustomStyles = 101,
    ItemSites = 102
};

enum class AccntTypeType : std::int32_t {
    Bank = 0,
    Receivable = 1,
    OtherCurrentAsset = 2,
    FixedAsset = 3,
    OtherAsset = 4,
    Payable = 5,
    CreditCard = 6,
    OtherCurrentLiability = 7,
    LongTermLiability = 8,
    Equity = 9,
    Income = 10,
    CostOfGoodsSold = 11,
    Expense = 12,
    OtherIncome = 13,
    OtherExpense = 14,
    NonPosting = 15,
    // groups: only arguments of DoAccntTypesMatch, FindFirstAccnt and views, never an account's own type
    Any = 16,
    BalanceSheet = 17,
    Assets = 18,
    CurrentAssets = 19,
    LiabilitiesAndEquity = 20,
    Liabilities = 21,
    CurrentLiabilities = 22,
    EquityGroup = 23,
    IncomeAndExpense = 24,
    OrdinaryIncomeExpense = 25,
    GrossProfit = 26,
    OtherIncomeExpense = 27,
    AllIncome = 29,
    NotJobCost = 36
};

// True when group equals type or is a group that contains it. The groups LiabilitiesAndEquity and EquityGroup
// hold income and expense accounts too: the year's result belongs to the equity. An unknown group matches
// nothing.
bool DoAccntTypesMatch(AccntTypeType type, AccntTypeType group);

enum class SpecialAccountTypeType : std::int32_t {
    None = 0,
    SalesTaxPayable = 4,
    UndepositedFunds = 5,
    RetainedEarnings = 8,
    PurchaseOrders = 10,
    Estimates = 14,
    InventoryAsset = 15,
    CostOfGoodsSold = 16,
    SalesOrders = 20,
    ExchangeGainLoss = 24,
    ReceivedNotBilled = 25
};

enum class NameTypeType : std::int32_t { Customer = 0, Vendor = 1, Employee = 2, OtherName = 3 };

enum class ItemTypeType : std::int32_t {
    Service = 0,
    InventoryPart = 1,
    Assembly = 2,
    NonInventoryPart = 3,
    FixedAsset = 4,
    OtherCharge = 5,
    Subtotal = 6,
    Group = 7,
    Discount = 8,
    Payment = 9,
    SalesTax = 10,
    SalesTaxGroup = 11,
    // only on transaction lines (closing line of a group), never an element of the list
    GroupEnd = 12
};

enum class PayItemTypeType : std::int32_t {
    Salary = 0,
    HourlyWage = 1,
    Commission = 2,
    Addition = 3,
    Liability = 4,
    EmployerCost = 5,
    Tax = 6
};

// First half of a field's key (component, field).
enum class ComponentType : std::int32_t {
    None = 0,
    Own = 1,
    Payroll = 2,
    Job = 3,
    Custom = 4,
    Employment = 5,
    PriceLevel = 7
};

// How a field's value is shown and compared.
enum class DictDataTypeType : std::int32_t {
    Text = 1,
    Code = 3,
    Amount = 5,
    Date = 6,
    MultiLine = 10,
    Picture = 11
};
}  // namespace WzEnumerations
using namespace WzEnumerations;

enum class EdListHideType : std::int32_t { All = 0, WithoutHidden = 1 };
// How names are shown; stored.
enum class EdlistShowNameTag : std::int32_t { Name = 0, Description = 1, NameAndDescription = 2 };

inline constexpr std::int32_t kNewElement = 0x7FFFFFFE;    // record number that makes a new element
inline constexpr std::int32_t kReservedItem = 2147482648;  // an item of this number belongs to no row
