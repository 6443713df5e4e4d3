// The criteria a transaction list is read with, and the conditions they make of a line.
//
// EditToCrit derives them from a report's filter; the engine adds sort keys, needs and flags. A list asks for
// the conditions once (TCritConditions) and tests every line against them: what lists know is resolved to
// sets of records there, so a condition never asks a list.
//
// Names. N is a line's own name, S its source line's (none on journal entries), the payee S or else N. With a
// name type t (nameTypeKZ when selecting, nameTypeFilter when handing out) a name of another type counts as
// none. Selecting lets a line through when critName lets N or S through. Handing out answers N; with
// dupSourceName N when it counts, else S when it counts, else none; with payeeNames the payee.
#pragma once
#include "host/criteria/txcritedit.h"

class TargType;  // host/journal

using FetchNeeds = std::bitset<128>;  // of LineField: host/criteria/linefields.h

// The orders that a transaction list knows by itself, and the columns of its reader.
enum class TxSortKind : std::uint8_t {
    None,  // as Date
    Date,
    DateEntered,  // date, transaction number
    DateAccount,
    DateDocument,
    BilledDate,  // billed or own date
    DueDate,
    ReconcileDate,  // reconcile date, state
    Account,
    AccountDate,
    AccountType,  // account type, account
    Name,
    NameDueDate,
    NamePayItem,
    NameKind,  // kind of name, name
    NameType,  // customer or vendor type, name
    Document,
    Memo,
    Journal,  // by transaction number
    Item,
    ItemOrdersLast,
    ItemType,
    Site,
    Bin,
    Class,
    SalesRep,
    SalesTaxCode,
    TaxLine,
    Terms,
    PaymentMethod,
    ShipVia,
    ShipToCity,
    PayItem,
    WorkersComp,
    Column
};

struct TxSortKey {
    TxSortKind kind = TxSortKind::None;
    unsigned column = 0;  // its id, of Column
    bool operator==(const TxSortKey&) const = default;
};

// What one transaction list is read with; a value.
struct TCritType {
    TCritEditTag crit;  // the filter

    // Transaction date, due date, paid-through date, statement dates of a reconciliation. No date, LowDate
    // and HighDate mean no limit.
    DateType32 From, To;
    DateType32 AltFrom, AltTo;
    DateType32 ThirdFrom, ThirdTo;
    DateType32 FourthFrom, FourthTo;
    std::uint8_t DateFieldSelector = 0;  // 2: only lines reconciled on a statement of the fourth pair

    // How the list is sorted: SortKey2 inside SortKey1. Columns, and any second key, come with a CTxSortBag.
    // Ties go by date, transaction, line.
    TxSortKey SortKey1;
    TxSortKey SortKey2;
    std::uint8_t SortMode = 0;  // 2: by due date (forecast)
    bool key1Descending = false;
    bool key2Descending = false;

    FetchNeeds ListNeeds;            // for selecting and sorting
    FetchNeeds TargetNeeds;          // in the lines handed out
    bool GroupedReadSwitch = false;  // the lines of one transaction must arrive together

    std::uint8_t nameTypeFilter = 0;  // which names lines get
    bool dupSourceName = false;       // lines without a fitting name borrow the source name
    bool payeeNames = false;

    bool exclusionInForce = false;
    TViewBitset exclusionView;  // types left out, when that is in force
    bool restrictToIds = false;
    std::vector<std::uint32_t> transactionIds;  // with restrictToIds; none = an empty list

    DateType32 savedEndDate;  // the report's own end while balances are computed backwards

    bool forecast = false;         // only open lines
    bool returnEmpty = false;      // make an empty list
    std::uint8_t detailLevel = 0;  // as critSwitch3
    bool enteredOnly = false;      // as critSwitch1; off for opening inventory lists
    bool anyPosting = false;       // the posting status is not tested
    bool multipleTaxes = false;    // as multipleTaxesOnly
    bool openOrdersAsOf = false;   // critOpenOnly as of agingDate
    bool noStockLines = false;     // sales come with their costs, but without what they took from the stock

    const TViewBitset& GetView() const;  // of the filter
    void SetView(const TViewBitset& types);
    const TViewBitset& GetExclusionView() const;
    void SetExclusionView(const TViewBitset& types);
};

// Copies the filter, expands relative date ranges and derives the four date pairs, detailLevel, enteredOnly,
// multipleTaxes and dupSourceName; all other members are the engine's to set. Never null. It copies some 70
// texts and lists: who needs the criteria for every line keeps one result for the whole reading.
std::unique_ptr<TCritType> EditToCrit(const TCritEditTag& edit);
std::unique_ptr<TCritType> GetTCrit();  // restricts nothing, not even to posted lines
// A criterion over names or their types restricts.
bool TCritDupSourceNameRequired(const TCritType& crit);

// Whether an applied sales tax of the line fits. The engine registers it at start; without it every line
// passes.
extern bool (*SalesTaxTest)(const TCritType& crit, const TargType& line);

// What a condition asks of a line.
enum class TxFact : std::uint8_t {
    None,
    TransId,
    Type,
    Posting,     // 1, 0
    Source,      // 1 the source line
    NamesAlone,  // 1: what somebody owes or is owed by whom the source line doesn't name
    LineKind,    // 0, 1, 2
    Movement,  // 1: stands for the item's movement: kind 1 of a sale of inventory, else the entered item line
    Date,
    DueDate,
    DueOrOwnDate,
    ThruOrOwnDate,
    ModDate,
    BilledOrOwnDate,
    ShipDate,
    ReconcileDate,
    Cleared,
    Account,
    TransAccount,  // accounts of all lines of the transaction: one must pass
    Name,
    SourceName,  // none on lines of journal entries, which speak for themselves
    Payee,       // source name, else own
    Item,
    PayItem,
    Class,
    ShipVia,
    Terms,
    PayMeth,
    SalesRep,  // of the line for card charges, checks, bills, card credits and item receipts, else of the
               // header
    TaxCode,
    Style,
    WorkersComp,
    Currency,
    Site,  // a bin counts as itself and as its site
    Amount,
    AbsAmount,
    AbsForeignAmount,
    Document,  // compared with DocCompare
    RefDoc,
    SODoc,
    CheckNumber,
    Memo,  // own, else of the header
    FOB,
    Other1,
    Other2,
    SerialNumber,
    CustField,  // index 0 to 44
    // 2 open, 1 closed, as of the condition's date: the line's open balance when it has one, else its source
    // line's; a transaction that never has one is closed.
    Open,
    // 1: order line with an open quantity, as of the condition's date; source line: any of them; other
    // types: 1.
    OrderOpen,
    Billing,  // 1 not billable, 2 unbilled, 3 billed, 0 no cost for a customer
    Side,     // 1 purchase or purchase order, 2 sale, estimate or sales order, else 0
    ToBePrinted,
    AdjustJE,
    Inactive,
    GainLoss,
    SalesTax,  // SalesTaxTest
    LastAction,
    TaxState  // 1 sale with a sales-tax code, 2 line on the sales-tax account, else 0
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
    BeginsWith,  // case ignored
    Any,         // not empty
    NotBelow     // at least, or no date
};

struct TxCondition {
    TxFact fact = TxFact::None;
    TxFact orFact = TxFact::None;  // passes when either fact passes
    TxTest test = TxTest::Equal;
    int index = 0;
    DateType32 asOf;
    std::variant<std::monostate, std::int64_t, DateType32, BalType, Util::TString> a, b;
    EdListCritSet set;  // with InSet and NotInSet; types, actions and transaction ids come as sets too
};

// All must pass; the cheap ones come first. Only what restricts is there: a profit and loss has Posting, Date
// and Account.
std::vector<TxCondition> TCritConditions(const TCritType& crit);
