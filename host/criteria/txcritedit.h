#pragma once
#include "host/criteria/listcrit.h"
#include "host/journal/transtypes.h"
// wishes of whoever opens a report; applied once at creation
struct AuxReportData {
    int calendar = 0;  // 0 none, 1 calendar, 2 fiscal, 3 income-tax year
    // 0 none, 1 previous period, previous year and percentages, 2 no item costs
    int comparison = 0;
    int columns = 0, rows = 0;  // 0 none, 1 all, 2 active, 3 non-zero
    int openBalances = 0;       // 0 none, 1 of today, 2 as of the report date
    bool only1099 = false;      // set the 1099 criteria when no account is selected
    // column id, title ("" = its own)
    std::shared_ptr<std::vector<std::pair<std::uint32_t, Util::TString>>> pColumnOrder;
    // price rules (417): list type 2 (names), record of the customer
    std::int32_t entityList = 0, entity = 0;
};
// FilterMode, see memfilters.h
struct ShortRange {
    std::uint16_t from = 0, to = 0;
    std::uint8_t mode = 3;
};
// a new BalType has no value
struct AmountRange {
    BalType from, to;
    std::uint8_t mode = 3;
};

struct TCritEditTag {
    using enum EdListTypeType;
    // Lists. "own" = of the line itself, "source" = of the transaction's source line
    // own account                                                         t8
    EdListCritTag critAccount{Accnts};
    // "second list criterion": an account that the transaction touches    t23
    EdListCritTag critAccount2{Accnts};
    // own or source name                                                  t9
    EdListCritTag critName{Names};
    // own name only (the job of a cost)                                   t84
    EdListCritTag critJob{Names};
    // source name only (its vendor); filter "Source Name"                 t85
    EdListCritTag critJobCost{Names};
    // preferred vendor of the item                                        t86
    EdListCritTag critPrefVendor{Names};
    // vendor of the linked purchase order (type 485)                      t87
    EdListCritTag critLinkVendor{Names};
    // agency and item of an applied sales tax              t75, t74
    EdListCritTag critTaxVendor{Names}, critTaxItem{Items};
    // t11, t61
    EdListCritTag critItem{Items}, critPayItem{PayItems};
    // t10, t12, t13, t14
    EdListCritTag critClass{Classes}, critShip{ShipMethods}, critTerms{Terms}, critPayMeth{PayMethods};
    // t42, t43, t44
    EdListCritTag critCustType{CustomerTypes}, critVendType{VendorTypes}, critJobType{JobTypes};
    // t65, t41, t72
    EdListCritTag critRep{SalesReps}, critStyle{CustomStyles}, critTaxable{SalesTaxCodes};
    // t88, t100
    EdListCritTag critWorkersComp{WorkersCompCodes}, critCurrency{Currencies};
    // t104, t121
    EdListCritTag critSite{Sites}, critCategory{Categories};
    // Dates. Every criterion also has its calendar byte, written by SetCalendarType
    // transaction date ("report date range", main)        18+138; range id: tag 1
    DateCritTag dateCrit;
    DateCritTag dueDateCrit;  // due date     t40
    // entered or last modified ("second"; = secondDateCrit, dateCrit2) 18+146, t26
    DateCritTag enteredDateCrit;
    DateCritTag paidThruDateCrit;  // paid-through date  t52
    DateCritTag agingDateCrit;     // billed date, else own date                      106+0
    // ship date; turnover; linked order             106+10, t120, t119
    DateCritTag shipDateCrit, lastSellDateCrit, linkDateCrit;
    // statement dates of the reconciliations covered; To is the ending date t76
    DateType32 critReconFrom, critReconTo;
    // the report's as-of date for open balances     -
    DateType32 agingDate;
    bool calcOpenBalances = false;
    // Amounts, numbers, texts. An amount without value but with a mode compares the sign: 1 not positive, 2
    // not negative, 4 negative 18+129, t114
    BalType critAmount, critAmountTo;
    // mode of critAmount ("account-kind switch": 1 money out, 2 money in)  18+310
    std::uint8_t critExtraA = 3;
    // 1: lines with a zero amount are left out                             18+316
    std::uint8_t critExtraB = 0;
    // in the transaction's currency                                        t99
    AmountRange critForeignAmount;
    // 18+318, 18+320
    std::uint16_t critDaysPastDue = 0;
    std::uint8_t critDaysPastDueMode = 3;
    // document numbers, 20 characters; only From = that number     18+154, 18+175
    Util::TString critDocFrom, critDocTo;
    // memoKZ; 99                                                           18+196
    Util::TString critMemo;
    // 13, 20                                                          18+296, t55
    Util::TString critFOB, critPONum;
    // 20 each                                                              t82
    Util::TString critSONum, critCheckNum;
    // 29 each                                                              t112
    Util::TString critOther1, critOther2;
    // of the name: address 72, city 31, state 21, zip 13, phone 12, fax 12,
    std::array<Util::TString, 8> critNameText;
    // e-mail 100, account number 72 characters                             t71
    // custom fields, 30 each: 0-29 transaction, 30-44 line 35+3
    std::array<Util::TString, 45> custFieldData;
    //  t107
    std::int32_t critSerialItem = -1;
    std::int16_t critSerialKind = 0;
    Util::TString critSerialOrLot;
    // transaction ids; both ends equal = one transaction   t20
    std::uint32_t critTransFrom = 0, critTransTo = 0;
    // line of the tax form, 0 = any                                        39+0
    std::int16_t critTaxLine = 0;
    // 1099 category; 32000 in none, 32001 in any, 32002 not restricted     39+2
    std::uint16_t categoryKZ = 32002;
    // Choices
    // transaction types; none, or bit 0 alone = every type                18+0
    TViewBitset view;
    const TViewBitset& GetView() const;
    void SetView(const TViewBitset&);
    // 0 both, 1 purchase side, 2 sales side                                18+311
    std::uint8_t critItemSide = 0;
    // paid status: 0 either, 1 closed, 2 open                              18+312
    std::uint8_t critAgingSwitch = 0;
    // 0 either, 1 to be printed, 2 not                                     18+313
    std::uint8_t critPrinted = 0;
    // 0 either, 1 cleared, 2 not; 4 on the statement of critReconTo        18+314
    std::uint8_t critCleared = 0;
    // 0 any, 1 not billable, 2 unbilled, 3 billed; + 4: job costs only     18+315
    std::uint8_t critBillingSel = 0;
    // 1: automatic cost lines are left out ("item-report", "list-entry")   t36
    std::uint8_t critSwitch1 = 0;
    // posting status: 0 either, 1 non-posting, 2 posting ("line-kind",
    std::uint8_t critSwitch2 = 2;
    // "current entries"
    // detail level: 0 all, 1 summary only, 2 all except summary ("name-only") t49
    std::uint8_t critSwitch3 = 0;
    // both 1: one line per item movement, at cost          t73
    std::uint8_t critSwitch4 = 0, critSwitch5 = 0;
    // mark inventory reports for drill-downs; select nothing t73, t103
    std::uint8_t critSwitch6 = 0, critSwitch7 = 0;
    // 1: only open purchase orders / open sales orders     t38, t98
    std::uint8_t critOpenOnly = 0, critOpenSales = 0;
    // 1: adjusting entries / numbered documents only       t50, t56
    std::uint8_t critAdjSwitch = 0, critMissingChecks = 0;
    // 0 either, 1 active, 2 inactive estimates                             t113
    std::uint8_t critEstimateActive = 0;
    // 1: only transactions in a foreign currency                           t102
    std::uint8_t critForeignOnly = 0;
    // how names count, "Names" in txcrit.h; stored as nameTypeKZ + 4 * payeeKZ t54
    std::uint8_t nameTypeKZ = 0, payeeKZ = 0;
    // 1: lines with several applied sales taxes                            t110
    std::uint8_t multipleTaxesOnly = 0;
    // the two sales-tax switches; the first also asks for
    std::uint8_t critSalesTax = 0, critSalesTaxLiability = 0;
    // PostProcessSalesTaxRpts                                      t58, t59
    // payments on / not on Forms 1099       t60
    std::uint8_t critIncluded1099 = 0, critExcluded1099 = 0;
    // 1: documents of every posting status (audit reports)                 t96
    std::uint8_t critAuditTrail = 0;
    // bit n = TActionType n; 0 any; 56 = voided, deleted, unvoided         t97
    std::uint32_t critAuditActions = 0;
    // 1 realized gains or losses, 2 accounts in foreign currencies         -
    std::uint8_t critGains = 0;
    // 1: critName tests the source name only                               -
    std::uint8_t critVendorSideOrders = 0;
    // index into pick list 1659, 0xFF none                                 -
    std::uint8_t critPayrollState = 0xFF;
    std::uint8_t keepAxisSwitch = 0, allPayItems = 0;  // nobody sets them -
    // 1 in every report: lines without a due date use their own date       33+0
    std::uint8_t critReady = 0;
    // 1: axes are their root alone and no line is read                     33+2
    std::uint8_t rootOnly = 0;
    // Inventory turnover (484), item profitability, linked orders (485)
    // with lastSellDateCrit                                t120
    ShortRange turnoverDays;
    AmountRange turnoverRatio;
    // t122
    AmountRange qtySold, itemCost, itemPrice;
    // sales order from, to; purchase order from, to (20 each)              t119
    std::array<Util::TString, 4> linkNumbers;
    // 0 any, 1 closed, 2 open ("linked-order switch")      t119
    std::uint8_t critLinkedSO = 0, critLinkedPO = 0;
    // may be null; not compared                            -
    std::shared_ptr<AuxReportData> pAuxReportData;

    // every member; amounts by BalPickyCompare, lists by
    bool operator==(const TCritEditTag&) const;
    // EdListCritCompare. CTCritEditWrapper calls it
    void SetCalendarType(CalendarTypeTag);  // into all eight date criteria
    void ForEachList(const std::function<void(EdListCritTag&)>&);
};
std::unique_ptr<TCritEditTag> TCritEditNew();  // never null
// Logical "and" of two filters; null never. Lists: EdListCritAnd. Types: both given = common ones (none in
// common: critAccount becomes an empty set, so nothing is found). Date ranges: the overlap, as range 13.
// Everything else: a neutral value gives way; when neither is neutral the first argument's counts.
std::unique_ptr<TCritEditTag> TCritEditAnd(const TCritEditTag& first, const TCritEditTag& second);
// Names particular entries of this company (a set, or one element), so the report cannot be shared.
bool TCritEditHasSelectedItems(const TCritEditTag&);
// Lets at least one account of the group (16 counts as 17) / one name of that type through.
bool AccntCritInCrit(const TCritEditTag&, AccntTypeType group);
bool NameCritInCrit(const TCritEditTag&, NameTypeType type);
// A change in that list can change what the filter selects: true when a criterion over the list restricts
// and, when it is a fixed group, kindA or kindB (kind + 1, 0 = any) is in the group. Names also touch
// critCustType, critVendType, critJobType and critNameText; items also critPrefVendor and critCategory;
// accounts also critTaxLine and categoryKZ.
bool CritEditUsesEdList(const TCritEditTag&, EdListTypeType list, std::uint8_t kindA, std::uint8_t kindB);

// before EditToCrit: expands every date criterion for today, puts a document range
struct CTCritEditHelper {
    // in order. May be called any number of times
    static void ManualSetCritEdit(TCritEditTag&);
};

// Filter of time and job reports. Those reports do not exist here; their settings classes copy and compare
// it.
struct TActCritEditTag {
    using enum EdListTypeType;
    DateCritTag dateCrit;
    std::uint8_t billing = 0;
    EdListCritTag critName{Names, 3}, critJob{Names, 1}, critItem{Items}, critPayItem{PayItems},
        critClass{Classes}, critJobType{JobTypes};
    bool operator==(const TActCritEditTag&) const;
};
