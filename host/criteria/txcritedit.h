// The editable filter of a report: which transaction lines it shows, as the user chose it.
//
// TCritEditTag is one plain record with value semantics. A new one selects every posted line; a member with
// its first value restricts nothing. EditToCrit (txcrit.h) turns it into what a transaction list is read
// with.
#pragma once
#include "host/criteria/listcrit.h"
#include "host/journal/transtypes.h"

// Wishes of whoever opens a report; applied once at creation.
struct AuxReportData {
    int calendar = 0;       // 0 none, 1 calendar, 2 fiscal, 3 income-tax year
    int comparison = 0;     // 0 none, 1 previous period, previous year and percentages, 2 no item costs
    int columns = 0;        // 0 none, 1 all, 2 active, 3 non-zero
    int rows = 0;           // the same
    int openBalances = 0;   // 0 none, 1 of today, 2 as of the report date
    bool only1099 = false;  // set the 1099 criteria when no account is selected
    // Column id and title ("" = its own).
    std::shared_ptr<std::vector<std::pair<std::uint32_t, Util::TString>>> pColumnOrder;
    std::int32_t entity = 0;  // of price lists: the record of the customer
};

// Ranges; mode is a FilterMode (memfilters.h), 3 = any value.
struct ShortRange {
    std::uint16_t from = 0;
    std::uint16_t to = 0;
    std::uint8_t mode = 3;
    bool operator==(const ShortRange&) const = default;
};
struct AmountRange {
    BalType from;  // a new amount has no value
    BalType to;
    std::uint8_t mode = 3;
    bool operator==(const AmountRange&) const = default;
};

struct TCritEditTag {
    using enum EdListTypeType;

    // Lists. A line has a name and items of its own; its transaction's source line has a name too.
    EdListCritTag critAccount{Accnts};    // own account
    EdListCritTag critAccount2{Accnts};   // an account that the transaction touches
    EdListCritTag critName{Names};        // own or source name
    EdListCritTag critOtherName{Names};   // as critName, of the report type or a drill-down
    EdListCritTag critJob{Names};         // own name only (the job of a cost)
    EdListCritTag critJobCost{Names};     // source name only (its vendor)
    EdListCritTag critPrefVendor{Names};  // preferred vendor of the item
    EdListCritTag critLinkVendor{Names};  // vendor of the linked purchase order
    EdListCritTag critTaxVendor{Names};   // agency of an applied sales tax
    EdListCritTag critTaxItem{Items};     // item of an applied sales tax
    EdListCritTag critItem{Items};
    EdListCritTag critPayItem{PayItems};
    EdListCritTag critClass{Classes};
    EdListCritTag critShip{ShipMethods};
    EdListCritTag critTerms{Terms};
    EdListCritTag critPayMeth{PayMethods};
    EdListCritTag critCustType{CustomerTypes};
    EdListCritTag critVendType{VendorTypes};
    EdListCritTag critJobType{JobTypes};
    EdListCritTag critRep{SalesReps};
    EdListCritTag critStyle{CustomStyles};
    EdListCritTag critTaxable{SalesTaxCodes};
    EdListCritTag critWorkersComp{WorkersCompCodes};
    EdListCritTag critCurrency{Currencies};
    EdListCritTag critSite{Sites};
    EdListCritTag critCategory{Categories};

    // Dates. Each also has its calendar byte, which SetCalendarType writes.
    DateCritTag dateCrit;         // transaction date: the report's date range
    DateCritTag dueDateCrit;      // due date
    DateCritTag enteredDateCrit;  // entered or last modified
    DateCritTag paidThruDateCrit;
    DateCritTag agingDateCrit;  // billed date, else own date
    DateCritTag shipDateCrit;
    DateCritTag lastSellDateCrit;  // inventory turnover
    DateCritTag linkDateCrit;      // linked order
    DateType32 critReconFrom;      // statement dates of the reconciliations covered
    DateType32 critReconTo;        // its ending date
    DateType32 agingDate;          // the report's as-of date for open balances
    bool calcOpenBalances = false;

    // Amounts. One without value but with a mode compares the sign: 1 not positive, 2 not negative, 4
    // negative.
    BalType critAmount;
    BalType critAmountTo;
    std::uint8_t critExtraA = 3;    // mode of critAmount
    std::uint8_t critExtraB = 0;    // 1: lines with a zero amount are left out
    AmountRange critForeignAmount;  // in the transaction's currency
    std::uint16_t critDaysPastDue = 0;
    std::uint8_t critDaysPastDueMode = 3;

    // Texts and numbers; a text selects what begins with it.
    Util::TString critDocFrom;  // document numbers; From alone = that number
    Util::TString critDocTo;
    Util::TString critMemo;
    Util::TString critFOB;
    Util::TString critPONum;
    Util::TString critSONum;
    Util::TString critCheckNum;
    Util::TString critOther1;
    Util::TString critOther2;
    // Of the name: address, city, state, zip, phone, fax, e-mail, account number.
    std::array<Util::TString, 8> critNameText;
    std::array<Util::TString, 45> custFieldData;  // 0 to 29 of the transaction, 30 to 44 of the line
    std::int32_t critSerialItem = -1;
    std::int16_t critSerialKind =
        0;  // 0 any line, 1 without a number, 2 with one, 3 and 4 with critSerialOrLot
    Util::TString critSerialOrLot;
    std::uint32_t critTransFrom = 0;  // transaction ids; both ends equal = one transaction
    std::uint32_t critTransTo = 0;
    std::int16_t critTaxLine = 0;      // line of the tax form, 0 = any
    std::uint16_t categoryKZ = 32002;  // 1099 category; 32000 in none, 32001 in any, 32002 not restricted

    // Choices.
    TViewBitset view;  // transaction types; none, or bit 0 alone = every type
    const TViewBitset& GetView() const;
    void SetView(const TViewBitset& types);
    std::uint8_t critItemSide = 0;     // 0 both, 1 purchase side, 2 sales side
    std::uint8_t critAgingSwitch = 0;  // paid status: 0 either, 1 closed, 2 open
    std::uint8_t critPrinted = 0;      // 0 either, 1 to be printed, 2 not
    std::uint8_t critCleared = 0;      // 0 either, 1 cleared, 2 not; 4 on the statement of critReconTo
    std::uint8_t critBillingSel = 0;   // 0 any, 1 not billable, 2 unbilled, 3 billed; + 4: job costs only
    std::uint8_t critSwitch1 = 0;      // 1: automatic cost lines are left out
    std::uint8_t critSwitch2 = 2;      // posting status: 0 either, 1 non-posting, 2 posting
    std::uint8_t critSwitch3 = 0;      // detail level: 0 all, 1 summary only, 2 all except summary
    std::uint8_t critSwitch4 = 0;      // with critSwitch5: one line per item movement, at cost
    std::uint8_t critSwitch5 = 0;
    std::uint8_t critSwitch6 = 0;            // marks inventory reports for drill-downs; selects nothing
    std::uint8_t critSwitch7 = 0;            // the same
    std::uint8_t critOpenOnly = 0;           // 1: only open purchase orders
    std::uint8_t critOpenSales = 0;          // 1: only open sales orders
    std::uint8_t critAdjSwitch = 0;          // 1: adjusting entries only
    std::uint8_t critMissingChecks = 0;      // 1: numbered documents only
    std::uint8_t critEstimateActive = 0;     // 0 either, 1 active, 2 inactive estimates
    std::uint8_t critForeignOnly = 0;        // 1: only transactions in a foreign currency
    std::uint8_t nameTypeKZ = 0;             // which names count: 0 all, 1 customers, 2 vendors, 3 employees
    std::uint8_t payeeKZ = 0;                // 1: the payee counts: the source name, else the own name
    std::uint8_t multipleTaxesOnly = 0;      // 1: lines with several applied sales taxes
    std::uint8_t critSalesTax = 0;           // 1: taxed lines
    std::uint8_t critSalesTaxLiability = 0;  // 1: postings on the sales-tax account too
    std::uint8_t critIncluded1099 = 0;       // payments on Forms 1099
    std::uint8_t critExcluded1099 = 0;       // payments not on Forms 1099
    std::uint8_t critAuditTrail = 0;         // 1: documents of every posting status
    std::uint32_t critAuditActions = 0;      // bit n = TActionType n; 0 any
    std::uint8_t critGains = 0;              // 1 realized gains or losses, 2 accounts in foreign currencies
    std::uint8_t critVendorSideOrders = 0;   // 1: critName tests the source name only
    std::uint8_t critPayrollState = 0xFF;    // index into pick list 1659, 0xFF none
    std::uint8_t keepAxisSwitch = 0;         // read by the engine; nobody sets them
    std::uint8_t allPayItems = 0;
    std::uint8_t critReady = 0;  // 1 in every report: lines without a due date use their own date
    std::uint8_t rootOnly = 0;   // 1: axes are their root alone and no line is read

    // Inventory turnover, item profitability, linked orders.
    ShortRange turnoverDays;
    AmountRange turnoverRatio;
    AmountRange qtySold;
    AmountRange itemCost;
    AmountRange itemPrice;
    std::array<Util::TString, 4> linkNumbers;  // sales order from, to; purchase order from, to
    std::uint8_t critLinkedSO = 0;             // 0 any, 1 closed, 2 open
    std::uint8_t critLinkedPO = 0;
    std::shared_ptr<AuxReportData> pAuxReportData;  // may be null; not compared

    bool operator==(const TCritEditTag& other) const;  // selects the same; lists however they were built
    void SetCalendarType(CalendarTypeTag calendar);    // into all date criteria
    void ForEachList(const std::function<void(EdListCritTag&)>& call);
};

// Logical "and" of two filters; never null. Lists: EdListCritAnd. Types: the common ones; when there are
// none, an empty set of accounts sees that nothing is found. Date ranges: the overlap, as range 13.
// Everything else: a neutral value gives way; when neither is neutral the first argument's counts.
std::unique_ptr<TCritEditTag> TCritEditAnd(const TCritEditTag& first, const TCritEditTag& second);
// Names particular entries of this company, so the report cannot be shared.
bool TCritEditHasSelectedItems(const TCritEditTag& crit);
// Lets at least one account of the group (Any counts as BalanceSheet), or one name of that type, through.
bool AccntCritInCrit(const TCritEditTag& crit, AccntTypeType group);
bool NameCritInCrit(const TCritEditTag& crit, NameTypeType type);
// A change in that list can change what the filter selects. kindA and kindB are the element's kind + 1 before
// and after, 0 = any.
bool CritEditUsesEdList(const TCritEditTag& crit, EdListTypeType list, std::uint8_t kindA,
                        std::uint8_t kindB);

struct CTCritEditHelper {
    // Before EditToCrit: expands every date criterion for today and puts a document range in order. May be
    // called any number of times.
    static void ManualSetCritEdit(TCritEditTag& crit);
};

// Filter of time and job reports. Those reports do not exist here; their settings copy and compare it.
struct TActCritEditTag {
    using enum EdListTypeType;
    DateCritTag dateCrit;
    std::uint8_t billing = 0;
    EdListCritTag critName{Names, 3};
    EdListCritTag critJob{Names, 1};
    EdListCritTag critItem{Items};
    EdListCritTag critPayItem{PayItems};
    EdListCritTag critClass{Classes};
    EdListCritTag critJobType{JobTypes};
    bool operator==(const TActCritEditTag& other) const;
};
