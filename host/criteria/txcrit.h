#pragma once
#include "host/criteria/txcritedit.h"
class TargType;                       // host/journal
using FetchNeeds = std::bitset<252>;  // which fields of a line are wanted; indexes below

struct TCritType {      // what one transaction list is read with; a value
    TCritEditTag crit;  // the filter. Account, crit.critAccount (single account
                        // EdListCritGetOne); SelectionBlock: crit.critClass
    // transaction date. In every pair null, LowDate and HighDate mean no limit
    DateType32 From, To;
    DateType32 AltFrom, AltTo;        // due date
    DateType32 ThirdFrom, ThirdTo;    // paid-through date
    DateType32 FourthFrom, FourthTo;  // statement dates of a reconciliation
    // 2: only lines reconciled on a statement of the fourth pair
    std::uint8_t DateFieldSelector = 0;
    std::uint8_t SortKey1 = 0, SortKey2 = 0;  // sort keys, below
    std::uint8_t SortMode = 0;                // 2: by due date (forecast)
    // for selecting and sorting / in the lines handed to the engine
    FetchNeeds ListNeeds, TargetNeeds;
    bool GroupedReadSwitch = false;   // the lines of one transaction must arrive together
    bool TrailingSwitch = false;      // list of prepayments: settled ones come too
    std::uint8_t nameTypeFilter = 0;  // which names lines get, "Names" below
    TViewBitset exclusionView;        // counts only with exclusionInForce
    // "host id set"; none = an empty list
    bool restrictToIds = false;
    std::vector<std::uint32_t> transactionIds;
    // the account criterion copied there is crit.critAccount
    bool priorYear = false;
    DateType32 priorYearEnd;
    // the report's own end while balances are computed backwards
    DateType32 savedEndDate;
    // Flags
    bool dupSourceName = false;     // 1   lines without a fitting name borrow the source name
    bool datedOpenBalance = false;  // 4   the open-balance column is the dated one
    bool forecast = false;          // 5   only open lines
    bool returnEmpty = false;       // 6   make an empty list
    std::uint8_t detailLevel = 0;   // 7-8 as critSwitch3
    bool enteredOnly = false;       // 9   as critSwitch1; cleared for opening inventory lists
    bool anyPosting = false;        // 14  critSwitch2 is not tested
    bool payeeNames = false;        // 23
    bool key1Descending = false, key2Descending = false;  // 26, 27
    bool multipleTaxes = false;                           // 28  as multipleTaxesOnly
    bool included1099 = false;                            // 31
    bool excluded1099 = false;                            // Flags2 0
    bool openOrdersAsOf = false;                          // Flags2 2: critOpenOnly as of agingDate
    bool exclusionInForce = false;                        // Flags2 3
    bool payrollReport = false;                           // ReportBits 3

    // of crit
    const TViewBitset& GetView() const;
    void SetView(const TViewBitset&);
    const TViewBitset& GetExclusionView() const;
    void SetExclusionView(const TViewBitset&);
};
// Copies the filter, expands relative date ranges and derives the rest: From/To, AltFrom/To and ThirdFrom/To
// from dateCrit, dueDateCrit and paidThruDateCrit (range 0: null dates); the fourth pair from
// critReconFrom/To (From null: To alone; both null: none); detailLevel, enteredOnly, multipleTaxes;
// dupSourceName as TCritDupSourceNameRequired answers. All other flags are the engine's to set. Never null.
// It copies some 70 texts and lists: an axis that needs the criteria for every line keeps one result for the
// whole reading.
std::unique_ptr<TCritType> EditToCrit(const TCritEditTag&);
std::unique_ptr<TCritType> GetTCrit();  // restricts nothing (critSwitch2 is 0)
// critName, critCustType, critVendType or critJobType restricts
bool TCritDupSourceNameRequired(const TCritType&);
// The engine registers AppliedSalesTaxInCrit here at start; without it every line passes.
extern bool (*SalesTaxTest)(const TCritType&, const TargType&);
// what a condition asks of a line; in brackets the getter of TargType
enum class TxFact : std::uint8_t {
    None,
    TransId,
    Type,
    Posting /*1, 0 = GetIsNoPost*/,
    Source /*IsSource*/,
    LineKind /*GetLineKind: 0, 1, 2*/,
    // 1: stands for the item's movement: kind 1 of a sale of inventory, else the entered item line
    Movement,
    Date,
    DueDate,
    DueOrOwnDate,
    ThruOrOwnDate,
    ModDate,
    BilledOrOwnDate,
    ShipDate,
    ReconcileDate,
    Cleared /*GetCleared*/,
    Account,
    TransAccount /*accounts of all lines of the transaction: one must pass*/,
    Name,
    SourceName /*none on lines of journal entries, which speak for themselves*/,
    Payee /*source name, else own*/,
    Item,
    PayItem,
    Class,
    ShipVia,
    Terms,
    PayMeth,
    SalesRep /*of the line for types 1, 3, 9, 11, 19, else of the header*/,
    TaxCode,
    Style,
    WorkersComp,
    Currency,
    Site /*a bin counts as itself and as its site*/,
    Amount,
    AbsAmount,
    AbsForeignAmount,
    Document /*compared with DocCompare*/,
    RefDoc,
    SODoc,
    CheckNumber,
    Memo /*own, else of the header*/,
    FOB,
    Other1,
    Other2,
    SerialNumber,
    CustField /*index 0 to 44*/,
    Open /*2 open, 1 closed, as of condition.asOf: the line's open balance when it has one, else its source
           line's; a transaction that never has one is closed*/
    ,
    OrderOpen /*1: order line with an open quantity, as of asOf; source line: any of them; other types: 1*/,
    Billing /*1 not billable, 2 unbilled, 3 billed, 0 no cost for a customer*/,
    Side /*1 GetIsPurchase or purchase order,
2 GetIsSale, estimate or sales order, else 0*/
    ,
    ToBePrinted,
    AdjustJE,
    Inactive,
    GainLoss,
    SalesTax /*SalesTaxTest*/,
    LastAction
};
enum class TxTest : std::uint8_t {
    InSet,
    NotInSet,
    Equal,
    NotEqual,
    AtMost,
    AtLeast,
    Below,
    Between,
    BeginsWith /*case ignored*/,
    Any /*not empty*/
};
struct TxCondition {
    TxFact fact, orFact = TxFact::None;  // passes when either fact passes
    TxTest test;
    int index = 0;
    DateType32 asOf;
    std::variant<std::monostate, std::int64_t, DateType32, BalType, Util::TString> a, b;
    EdListCritSet set;  // InSet, NotInSet
};
// All must pass; the cheap ones come first. Only what restricts is there: a profit and loss has Posting,
// Date, Account.
std::vector<TxCondition> TCritConditions(const TCritType&);
