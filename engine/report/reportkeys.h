// What is known of a report type before there is a report of it.
//
// The tables of report types say it, one row a type, and register it when the module starts. Whoever needs to
// know asks here.
#pragma once
#include "host/shell/reporttype.h"

struct ReportDefTag;

namespace DDM {

// What a type offers, and what it has in common with others. A key says what is true of the report, whoever
// asks: no list of types stands beside it. The host knows the numbers up to 37.
enum class ReportKeyTag {
    HasDateSettings = 1,
    HasBasisSetting = 2,
    IsKiroReport = 3,
    IsGraph = 4,
    // in the report center
    StandardDateList = 5,
    OpensThroughCommand = 6,
    NoDateRangeList = 7,
    NoFromToDates = 8,
    NoModifyReportButton = 9,
    // while reading and sorting
    KeepsUnitTotals = 12,  // as the report of one inventory item
    SalesDetail = 13,
    SortsTaxLines = 14,
    PlainTotalNodes = 15,  // amounts as they were posted, never turned: purchases and other costs
    // of axes
    PendingBuilds = 16,
    TitledTotalNode = 17,
    ReconciliationNodes = 18,  // as the reconciliation detail
    GroupTitlesAtEveryLevel = 20,
    PurchaseColumns = 21,
    ItemSalesSummaryColumns = 22,
    // of bars
    CustomerBalanceBar = 23,
    OnlineBankingBar = 24,
    OpenOrdersByJobTitles = 25,
    // when a layout is copied to a drill-down
    CopyKeepsNames = 26,
    CopyKeepsAccounts = 27,
    KeepsOpenBalanceChoice = 28,

    OfReconciliation = 30,

    // The ribbon of an embedded report offers a basis. Some lists without one keep the choice there, and some
    // reports with one never had it.
    BasisInRibbon = 40,
    // what the host shows after the report has opened from its command
    TellsOfJobs = 41,
    TellsOfTaxes = 42,

    AmountsTurned = 43,  // always: sales, what is owed to vendors; the opposite of PlainTotalNodes

    // what it is about
    BalancesByAge,  // they add up to the accounts, with the cents that payments in another currency leave at
                    // home
    DaysToPay,      // on average
    ExchangeGains,  // and losses
    ItemsOfJobs,
    Mileage,        // trips, not transactions
    NameSummary,    // balances or totals of customers or vendors, in their currency if one wants
    OpenDocuments,  // behind an amount of an aging
    PayrollFigures,
    PrepaymentBalances,
    OpenOrders,  // of purchases
    SalesTaxFigures,
    Search,           // for whatever the user may see
    TaxReturn,        // income tax by the lines of its form
    UnassignedCosts,  // without a job or project
    VendorPurchases,  // summed up by vendor
    // of stock
    Shortage,
    BySite,
    ByBin,
    ByExpiry,
    ByNumber,          // where serial or lot numbers went
    StockNumbers,      // serial or lot numbers
    NoReceiptAmounts,  // with enhanced receiving: a receipt has no costs before its bill
    ReceiptsNotBills,  // with enhanced receiving, which posts both for one delivery
    PurchaseNames,     // items as their vendors call them
    // what its windows offer
    ActiveNameFilter,
    AnalysisLink,
    BinChoice,
    HideCategoryBox,
    InactiveItemsBox,
    MayHaveNoBasis,
    NoFilterBar,
    RowShading,
    StockBar,
    OwnRight  // asked for even when it opens from another report
};

class Keys {  // a set of them
public:
    constexpr Keys() = default;
    constexpr Keys(std::initializer_list<ReportKeyTag> keys) {
        for (ReportKeyTag key : keys) Set(key);
    }
    constexpr Keys operator+(ReportKeyTag key) const {
        Keys more = *this;
        more.Set(key);
        return more;
    }
    constexpr bool Has(ReportKeyTag key) const { return has_[std::size_t(key)]; }
    constexpr void Set(ReportKeyTag key, bool on = true) { has_[std::size_t(key)] = on; }

private:
    std::array<bool, std::size_t(ReportKeyTag::OwnRight) + 1> has_{};
};

// Which filters a type offers. `No...`: all but these.
enum class FiltersPage : std::uint8_t {
    Transactions,
    None,
    CustomDetail,
    NoSite,
    NoSerial,
    NoSiteNoSerial,
    CategoriesNoSerial,  // with a filter for categories where the company has them
    CategoriesNoSiteNoSerial,
    StockLots,
    SerialOrLot,
    Expiration,
    Turnover,
    LinkedOrders,
    Prepayments,
    Time
};

// The class of a report's settings, the Display page of Modify Report, and the form of that page: numbers
// that CReportProperties::Create and CRMDisplay::Create understand. And its Filters page.
struct Pages {
    int settings;
    int display;
    short displayForm;
    FiltersPage filters = FiltersPage::Transactions;

    constexpr Pages operator+(FiltersPage page) const { return {settings, display, displayForm, page}; }
};

struct TypeFacts {
    const char* command;  // null: none
    Pages pages;
    Keys keys = {};
};

void DescribeType(rpt::Type type, const TypeFacts& facts);
const TypeFacts* FactsOf(rpt::Type type);  // null: the type is in no table
// All types that were described, by number.
const std::map<rpt::Type, TypeFacts>& DescribedTypes();
// False also for unknown types.
bool HasProperty(rpt::Type type, ReportKeyTag key);
bool HasProperty(const ReportDefTag* report, ReportKeyTag key);

}  // namespace DDM
