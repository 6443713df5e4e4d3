#pragma once
#include "host/journal/transtypes.h"
#include "host/lists/elements.h"
struct LinkListTag;
struct LTransListTag;
class TargType {  // one line; a value, about 400 bytes, one is reused for whole lists
public:
    TargType();                                      // empty: ids 0, no elements, blank amounts
    TargType(std::uint32_t lineId, TViewType view);  // reads; stays empty when there is no such line
    bool Read(std::uint32_t lineId, TViewType view = TViewType::Any);
    bool ReadFromMaster(std::uint32_t transactionId);                               // its source line
    static bool TargExists(std::uint32_t lineId, TViewType view = TViewType::Any);  // false after deletion
    // Identity
    std::uint32_t GetThisTarg() const;  // line id (target id); never used twice
    std::uint32_t GetMaster() const;    // transaction id
    std::uint32_t GetNextTarg() const;  // next detail line; of a source line the first; 0 at the end
    // 0; 1, 2 as above
    std::int32_t GetLineNumber() const;
    int GetLineKind() const;
    TViewType GetView() const;
    bool HasData() const;
    bool IsCashBasisCostLine() const;  // kind 1 or 2 in a cash-basis list
    // Elements of host/lists, made on the fly; not valid when the line has none. GetRec is the fast way for
    // axes
    enum Ref {
        Account,
        OtherAccount,
        Name,
        SourceName,
        Class,
        Item,
        SalesTaxCode,
        PayMeth,
        PayItem,
        Unit,
        Site,
        Bin,
        Currency,
        SalesRep,
        WorkersCompCode,
        Terms,
        ShipVia,
        MasterRep,
        Style
    };
    std::int32_t GetRec(Ref) const;  // record number, 0 = none
    CAccnt GetAccount() const;
    CAccnt GetOtherAccount() const;  // split account: on a detail line the source line's account; on the
                                     // source line that of the only detail line, not valid when split
    // own name; the name on the source line
    CName GetName() const;
    CName GetSiblingName() const;
    CClass GetClass() const;
    CItem GetItem() const;
    CSalesTaxCode GetSalesTaxCode() const;
    CAbstractEdListElement GetPayMeth() const, GetCategory() const, GetMasterShipVia() const;
    CCPayItem GetPayItem() const;
    CUnit GetUnit() const;
    CSite GetSite() const, GetRSBSite() const;
    CCurrency GetCurrency() const;
    CSalesRep GetSalesRep() const, GetMasterRep() const;
    CWorkersCompCode GetWorkersCompCode() const;
    CTerm GetMasterTerms() const;
    // Dates; the null date when there is none
    DateType32 GetDate() const;     // the date on which the line counts (cash basis: of the payment)
    DateType32 GetDueDate() const;  // null for transactions without terms or due date
    // billed, else own
    DateType32 GetBilledDate() const;
    bool GetUsesBilledDate() const;
    DateType32 TryToUseBilledDate() const;
    DateType32 GetThruDate() const;  // paid-through date, end of a pay period
    DateType32 GetReconcileDate() const, GetExpirationDate() const;
    // Texts
    Util::TString GetDocument() const;                                  // Num, at most 20 characters
    Util::TString GetStrMemo() const, GetCustFieldDataAt(int i) const;  // i 0 to 14
    Util::TString GetOther2() const, GetOther3() const;  // "Other 1", "Other 2" of reports and filters
    Util::TString GetSerialNumber() const;               // serial or lot numbers, joined by ", "
    // Amounts and quantities; blank when the line has none. Quantities and prices are in the item's base unit
    // the amount itself in the home currency
    const BalType& GetAmount() const;
    BalType GetForeignAmount() const;
    // = foreign amount; 1 in the home currency
    BalType GetNomTotal() const;
    float GetExchangeRate() const;
    BalType GetOpenBalance() const;  // as OpenTargetBalance, home currency
    // cost of a sale line, positive; UseInvTargetForCogs() is always true
    BalType GetCogsAmount() const;
    BalType GetTaxableDiscountAmount() const;  // always blank: line kinds 4 and 5 are not written
    // a price may be marked as percentage
    BalType GetQuantity() const, GetOpenQty() const, GetUnitPrice() const;
    BalType GetOrigQty() const;  // what was still open when the order line was closed by hand, else 0
    BalType GetQtyOnHand() const, GetValueOnHand() const, GetAverageCost() const, GetQtyOnOrder() const,
        GetQtyOnSalesOrder() const;  // running values of the item after this line
    // Payroll; blank without payroll data
    BalType GetWageBase() const, GetTipsWageBase() const, GetIncomeSubjectToTax() const,
        GetPayItemCalcAmount() const, GetWorkersCompCodeRate() const, GetExperienceModFactor() const;
    TimeType GetDuration() const;
    // Marks
    bool IsSource() const;       // is-source-line, main-line and header-line flag: one thing
    bool GetIsNoPost() const;    // order, estimate or pending document
    char GetCleared() const;     // 0 open, 1 cleared, 2 reconciled
    bool GetIsDeleted() const;   // the list row is there, the transaction is gone
    bool GetIsDiscount() const;  // item of type 8
    bool GetIsSplit() const;     // the transaction has several detail lines
    bool GetIsPurchOrd() const, GetIsSalesOrder() const, GetIsEstimate() const, GetIsBuild() const;
    bool GetIsPurchase() const;       // item line and TEditViewIsPurchase
    bool GetIsSale() const;           // item line (any kind) of types 4, 5, 6, 25
    bool GetIsInventoryTarg() const;  // changes a quantity on hand, on order or on sales order
    bool GetIsTransTax() const;       // sales tax of the whole transaction
    bool GetIsGroupEnd() const;       // closing line of an item group
    bool GetPaid() const;             // nothing open; also true for lines that never are
    bool GetReceived() const, GetInvoiced() const, GetManuallyClosed() const;  // order lines
    bool GetToBePrinted() const, GetOverridden() const, GetIsInactive() const, GetIsFinChrg() const,
        GetIsAdjustJE() const;
    bool IsGainLossTarget() const;  // account is special account 24
    int GetIsReimb() const;         // 0 unbilled, 1 billed, 2 was billable, 3 not billable
    // Header values, read together with the line; the header's memo is the source line's
    std::uint32_t GetMasterTransNum() const, GetMasterTaxTableVer() const;
    std::int32_t GetMasterShipToId() const;
    Util::TString GetMasterSourceDoc() const, GetMasterRefDoc() const, GetMasterSODoc() const,
        GetMasterStrMemo() const, GetMasterFOB() const, GetMasterCustFieldData(int i) const;  // i 0 to 29
    DateType32 GetMasterShipDate() const, GetMasterPayPeriodBeginDate() const,
        GetMasterPayPeriodEndDate() const;
    std::uint32_t GetMasterTimestamp() const, GetMasterModTime() const;
    std::uint16_t GetMasterLastEditBy() const;
    TActionType GetMasterLastAuditableAction() const;
    // Register drill-down: the source line stands on side 1 (first account), every other line on side 0
    // false
    int GetSide() const;
    CAccnt GetFirstAccount() const, GetSecondAccount() const;
    bool GetIsCondensed() const;
    // Links; set by list message 269 or by the reader, shared
    std::shared_ptr<const LinkListTag> GetTargLinks() const;
    void SetTargLinks(std::shared_ptr<const LinkListTag>);
    std::shared_ptr<const LTransListTag> GetTransLinks() const;
    void SetTransLinks(std::shared_ptr<const LTransListTag>);
    // Setters for lines made to ask an axis for a node, and for the engine's corrections of a line just read
    void SetThisTarg(std::uint32_t);
    void SetMaster(std::uint32_t);
    void SetView(TViewType);
    void SetDate(DateType32);
    void SetName(const CName&);
    void SetItem(const CItem&);
    void SetSalesTaxCode(const CSalesTaxCode&);
    void SetSite(const CSite&);
    void SetRSBSite(const CSite&);
    void SetSerialNumber(const Util::TString&);
    void SetIsSource(bool);
    void SetNoPost(bool);
    void NegateAmounts();       // amount and foreign amount
    void ClearDupSourceName();  // GetName answers the line's own name again (txlist.h)
};
// the line's amount before basis filters changed it
struct TargExtra {
    BalType originalAmount;
};

class MasterType {  // header; the getters of TargType without "Master", and:
public:
    bool Read(std::uint32_t transactionId, TViewType view = TViewType::Any);
    bool IsValid() const;
    std::uint32_t GetTransId() const, GetTransNum() const, GetSourceTarg() const;
    Util::TString GetSourceDoc() const,
        // line 0 to 4
        GetRefDoc() const, GetSODoc() const, GetFOB() const, GetShipTo(int line) const,
        GetCustFieldData(int i) const;
    CTerm GetTerms() const;
    CSalesRep GetRepName() const;
    CAbstractEdListElement GetShipVia() const;
    DateType32 GetShipDate() const, GetPayPeriodBegin() const, GetPayPeriodEnd() const;
    std::uint32_t GetTimeStamp() const, GetModTime() const, GetTaxTableVer() const;
    std::uint16_t GetLastEditBy() const;
    TActionType GetLastAuditableAction() const;
};

class TransTag {  // a whole transaction, kinds 1 and 2 left out
public:
    bool ReadTrans(std::uint32_t transactionId, TViewType view = TViewType::Any);
    bool IsNew() const;
    std::uint32_t GetTransId() const;
    std::int32_t GetNumTargets() const;          // detail lines
    TargType& GetTarget(std::int32_t k);         // k = 1 to GetNumTargets()
    TargType& GetTargetByIndex(std::int32_t i);  // 0 = the source line
};
std::unique_ptr<TransTag> NewTrans();  // reset the pointer

struct LinkRec {  // seen from one side: "owner" is the transaction that was asked about
    std::int32_t sequence;
    LinkTypeType type;
    BalType amount;
    DateType32 date;
    bool reverse, always, skip;
    std::uint32_t ownerTrans, ownerLine, linkedTrans, linkedLine;
    TViewType linkedView;
};
struct LinkListTag {
    std::vector<LinkRec> items;
};
struct LTransRec {
    std::uint32_t linkedTrans;
    BalType amount;
    LinkTypeType type;
    TViewType linkedView;
    DateType32 date;
};
// one entry per linked transaction and type, by sequence
struct LTransListTag {
    std::vector<LTransRec> items;
};
// null: no link
std::shared_ptr<const LinkListTag> ReadLinksTarg2Targ(std::uint32_t transactionId, std::uint32_t lineId);
std::shared_ptr<const LinkListTag> ReadLinksTarg2Trans(std::uint32_t transactionId);
std::shared_ptr<const LTransListTag> ReadLinksTrans2Trans(std::uint32_t transactionId,
                                                          const LinkTypeCrit& types);

// last run of digits, width kept: "A099" -> "A100"
Util::TString IncrementDoc(const Util::TString& number, int by);
struct AuditHeaderExtension {  // "name (printAs)"
    static Util::TString FormatNameText(const Util::TString& name, const Util::TString& printAs);
};
