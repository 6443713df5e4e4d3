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

// Which fields of a line are wanted, for reading and sorting it or in the lines handed out. A missing need
// makes a getter slower, never wrong; numbers without a field fetch nothing.
//   0 date                     1 account                  2 transaction and header    3 class
//   4 document number          5 name                     6 amount                    7 quantity
//   8 item                     9 memo                    10 due date                 11 quantity in its unit
//  12 open balance, selecting 13 split account           14 source name              15 reference document
//  17 ship-to address         18 FOB                     19 terms                    20 sales rep
//  21 shipping method         22 ship date               24 payment method           25 transaction type
//  26 transaction number      29 marks of the line       31 unit price               32 payroll item
//  33 wage base               34 billed date             35 paid-through date        36 second number
//  37 income subject to tax   38 billing state           40 tips wage base           41 sales-tax code
//  42 overridden, selecting   43 payroll amount          44 reconcile date           45 sales-order number
//  46 cleared state           47 workers-comp code       48 its rate                 49 experience factor
//  50 memo, sorting           51 is a sale               52 is a discount            54 estimate inactive
//  55 is a purchase order     56 is a sales order        57 is the source line       58 is a purchase
//  59 is split                60 is a build              61 is an estimate           63 uses the billed date
//  64 amount overridden       65 paid                    66 posting                  67 to be printed
//  69 cost of goods           70 linked documents        71 markup                   72 nominal total
//  74 entered and modified    77 line kind              109 to 123 line custom fields 0 to 14
// 127 preferred vendor       128 customer of the cost   129 open quantity           130 real quantity
// 131 dated open balance     132 open balance           143 line id                 145 next line
// 155 closed by hand         163 invoiced               165 tax of the transaction  166 original quantity
// 167 duration               169, 170 Other 1, Other 2  192 original amount         193 last editor
// 200 prepayments            202 payroll permission     206 source document number  207 tax table version
// 209 memo of the header     217 adjusting entry        219 type, for permissions   221 workers-comp wages
// 224 last action            225 unit                   229 home amount             231 foreign amount
// 232 currency               233 exchange rate          234 gain or loss line       239 site
// 242 open balance with purchase orders                 243, 244 pay period         245 serial or lot number
// 247 bin                    248 check number
using FetchNeeds = std::bitset<252>;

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

    // How the list is sorted: SortKey2 inside SortKey1. The list itself orders by these keys; keys of 96 and
    // more, and any second key, come with a CTxSortBag. Ties go by date, transaction, line.
    //   0, 1, 40 date                       2 account                          3 name
    //   4 document number                   5 due date                         6 item
    //   7 class                             8 customer or vendor type, name    9 name, due date
    //  11 journal order                    12 date, account                   13 account, date
    //  14 sales rep                        15 terms                           16 payment method
    //  18 item, orders last                19 shipping method                 20 payroll item
    //  21 item type                        22 tax line                        23 date, as entered
    //  25 billed or own date               34 date, document                  35 name kind, name
    //  36 sales-tax code                   37 name, payroll item              39 reconcile date, state
    //  41 account type, account            43 vehicle                         44 workers-comp code
    //  45 memo                             49 site                            50 ship-to city
    //  51 bin
    std::uint8_t SortKey1 = 0;
    std::uint8_t SortKey2 = 0;
    std::uint8_t SortMode = 0;  // 2: by due date (forecast)
    bool key1Descending = false;
    bool key2Descending = false;

    FetchNeeds ListNeeds;            // for selecting and sorting
    FetchNeeds TargetNeeds;          // in the lines handed out
    bool GroupedReadSwitch = false;  // the lines of one transaction must arrive together
    bool TrailingSwitch = false;     // list of prepayments: settled ones come too

    std::uint8_t nameTypeFilter = 0;  // which names lines get
    bool dupSourceName = false;       // lines without a fitting name borrow the source name
    bool payeeNames = false;

    bool exclusionInForce = false;
    TViewBitset exclusionView;  // types left out, when that is in force
    bool restrictToIds = false;
    std::vector<std::uint32_t> transactionIds;  // with restrictToIds; none = an empty list

    // Lines dated up to priorYearEnd may come as sums: one for each combination of the other target needs.
    bool priorYear = false;
    DateType32 priorYearEnd;
    DateType32 savedEndDate;  // the report's own end while balances are computed backwards

    bool forecast = false;         // only open lines
    bool returnEmpty = false;      // make an empty list
    std::uint8_t detailLevel = 0;  // as critSwitch3
    bool enteredOnly = false;      // as critSwitch1; off for opening inventory lists
    bool anyPosting = false;       // the posting status is not tested
    bool multipleTaxes = false;    // as multipleTaxesOnly
    bool included1099 = false;
    bool excluded1099 = false;
    bool openOrdersAsOf = false;  // critOpenOnly as of agingDate
    bool payrollReport = false;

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
    Posting,   // 1, 0
    Source,    // 1 the source line
    LineKind,  // 0, 1, 2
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
    TaxState  // 1 line with a sales-tax code, 2 line on the sales-tax account, else 0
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
