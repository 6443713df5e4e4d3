// Transactions as the engine reads them: a line (TargType), a header (MasterType), a whole transaction
// (TransTag), and the links between them.
//
// A transaction has one source line (number 0: its own account, name and total) and detail lines from 1. A
// sale of inventory has two further posting lines for each detail line, of kind 1 (inventory asset, credit)
// and 2 (cost of goods sold, debit); they appear in transaction lists, never among the lines of a TransTag.
// Amounts are positive as debits and negative as credits. A quantity has the sign of its line's amount.
#pragma once
#include "host/journal/internal/rows.h"
#include "host/journal/transtypes.h"
#include "host/lists/elements.h"

struct LinkListTag;
struct LTransListTag;

namespace journal {
class LineReader;
struct LineExtras;
struct ItemState;
}  // namespace journal

inline constexpr char kReconciled = 2;  // TargType::GetCleared

// One line; a value, and one is reused for whole lists. What a list did not read is read when its getter is
// called. Getters answer empty texts, blank amounts, null dates and not valid elements where a line has none.
class TargType {
public:
    TargType();                                      // empty: ids 0, no elements, blank amounts
    TargType(std::uint32_t lineId, TViewType view);  // reads; stays empty when there is no such line

    // False: no such line, or of another type; then it is empty.
    bool Read(std::uint32_t lineId, TViewType view = TViewType::Any);
    bool ReadFromMaster(std::uint32_t transactionId);  // the transaction's source line
    static bool TargExists(std::uint32_t lineId, TViewType view = TViewType::Any);  // false after deletion

    // Identity
    std::uint32_t GetThisTarg() const { return std::uint32_t(line[journal::Line::Id]); }  // never used twice
    std::uint32_t GetMaster() const { return std::uint32_t(line[journal::Line::Trans]); }
    std::int32_t GetLineNumber() const { return std::int32_t(line[journal::Line::No]); }
    int GetLineKind() const { return int(line[journal::Line::Kind]); }
    TViewType GetView() const { return TViewType(line[journal::Line::View]); }
    bool HasData() const { return hasData; }

    // Elements. GetRec is the fast way: the record number alone, 0 = none.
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
        Style
    };
    std::int32_t GetRec(Ref ref) const;
    CAccnt GetAccount() const;
    CAccnt GetOtherAccount() const;  // of a detail line the source line's account; of the source line that of
                                     // the only detail line, not valid when there are several
    CName GetName() const;           // in a list by its criteria, else the line's own name
    CName GetOwnName() const;        // whatever the list asks for
    CName GetSiblingName() const;    // the name on the source line
    CClass GetClass() const;
    CItem GetItem() const;
    CSalesTaxCode GetSalesTaxCode() const;
    CAbstractEdListElement GetPayMeth() const;
    CAbstractEdListElement GetMasterShipVia() const;
    CCPayItem GetPayItem() const;
    CUnit GetUnit() const;
    CSite GetSite() const;
    CSite GetRSBSite() const;  // the bin
    CCurrency GetCurrency() const;
    CSalesRep GetSalesRep() const;
    CWorkersCompCode GetWorkersCompCode() const;
    CTerm GetMasterTerms() const;

    // Dates
    DateType32 GetDate() const;     // the date on which the line counts (cash basis: of the payment)
    DateType32 GetDueDate() const;  // null for transactions without terms or due date
    DateType32 GetBilledDate() const;
    bool GetUsesBilledDate() const;
    DateType32 TryToUseBilledDate() const;  // the billed date, else the own one
    DateType32 GetThruDate() const;         // paid-through date, end of a pay period
    DateType32 GetReconcileDate() const;

    // Texts
    Util::TString GetDocument() const;  // at most 20 characters
    Util::TString GetStrMemo() const;
    Util::TString GetCustFieldDataAt(int i) const;  // i from 0 to 14
    Util::TString GetOther2() const;
    Util::TString GetOther3() const;
    Util::TString GetSerialNumber() const;  // serial or lot numbers, joined by ", "

    // Amounts and quantities; quantities and prices are in the item's base unit
    const BalType& GetAmount() const { return amount; }
    BalType GetForeignAmount() const;  // in the home currency the amount itself
    BalType GetNomTotal() const;       // the same
    float GetExchangeRate() const;     // 1 in the home currency
    BalType GetOpenBalance() const;    // OpenTargetBalance, home currency
    BalType GetQuantity() const;
    BalType GetOpenQty() const;
    BalType GetUnitPrice() const;  // may be marked as a percentage
    BalType GetOrigQty() const;    // what was still open when the order line was closed by hand, else 0

    // What is on order of the item after this line; only in lists that are sorted by item.
    BalType GetQtyOnOrder() const;
    BalType GetQtyOnSalesOrder() const;

    // Payroll
    BalType GetWageBase() const;
    BalType GetTipsWageBase() const;
    BalType GetIncomeSubjectToTax() const;
    BalType GetPayItemCalcAmount() const;
    BalType GetWorkersCompCodeRate() const;
    BalType GetExperienceModFactor() const;
    TimeType GetDuration() const;

    // Marks
    bool IsSource() const;
    bool GetIsNoPost() const;    // order, estimate or pending document
    char GetCleared() const;     // 0 open, 1 cleared, or kReconciled
    bool GetIsDeleted() const;   // the list row is there, the transaction is gone
    bool GetIsDiscount() const;  // has a discount item
    bool GetIsSplit() const;     // the transaction has several detail lines
    bool GetIsPurchOrd() const;
    bool GetIsSalesOrder() const;
    bool GetIsEstimate() const;
    bool GetIsBuild() const;
    bool GetIsPurchase() const;  // item line of a purchase
    bool GetIsSale() const;      // item line of a sale
    bool GetPaid() const;        // nothing open of it or, if it never is, of its document
    bool GetInvoiced() const;
    bool GetManuallyClosed() const;
    bool GetToBePrinted() const;
    bool GetOverridden() const;
    bool GetIsInactive() const;
    bool GetIsFinChrg() const;
    bool GetIsAdjustJE() const;
    bool IsGainLossTarget() const;
    int GetIsReimb() const;  // 0 unbilled, 1 billed, 2 was billable, 3 not billable

    // Header values, read together with the line; the header's memo is the source line's
    std::uint32_t GetMasterTransNum() const;
    std::uint32_t GetMasterTaxTableVer() const;
    std::int32_t GetMasterShipToId() const;
    Util::TString GetMasterSourceDoc() const;
    Util::TString GetMasterRefDoc() const;
    Util::TString GetMasterSODoc() const;
    Util::TString GetMasterStrMemo() const;
    Util::TString GetMasterFOB() const;
    Util::TString GetMasterCustFieldData(int i) const;  // i from 0 to 29
    DateType32 GetMasterShipDate() const;
    DateType32 GetMasterPayPeriodBeginDate() const;
    DateType32 GetMasterPayPeriodEndDate() const;
    std::uint32_t GetMasterModTime() const;
    std::uint16_t GetMasterLastEditBy() const;
    TActionType GetMasterLastAuditableAction() const;

    // Links; set by the reader of a list
    std::shared_ptr<const LinkListTag> GetTargLinks() const;
    void SetTargLinks(std::shared_ptr<const LinkListTag> links);
    std::shared_ptr<const LTransListTag> GetTransLinks() const;
    void SetTransLinks(std::shared_ptr<const LTransListTag> links);

    // For lines made to ask an axis for a node, and for the engine's corrections of a line just read
    void SetThisTarg(std::uint32_t lineId);
    void SetMaster(std::uint32_t transactionId);
    void SetView(TViewType view);
    void SetDate(DateType32 date);
    void SetAccount(const CAccnt& account);
    void SetName(const CName& name);
    void SetItem(const CItem& item);
    void SetSite(const CSite& site);
    void SetRSBSite(const CSite& bin);
    void NegateAmounts();  // amount and foreign amount

private:
    friend class journal::LineReader;
    enum Part : std::uint8_t { Numbers = 1, Details = 2, Texts = 4, Header = 8, Source = 16, All = 31 };
    const journal::LineRow& With(Part part) const;  // reads the part when it is missing
    const journal::TransRow& WithHeader() const;
    const journal::LineExtras& WithExtras() const;

    mutable journal::LineRow line;
    mutable journal::TransRow header;
    mutable journal::SourceRow source;
    mutable std::shared_ptr<const journal::LineExtras> extras;  // numbers, payroll values, custom fields
    std::shared_ptr<const journal::ItemState> itemState;
    std::shared_ptr<const LinkListTag> targLinks;
    std::shared_ptr<const LTransListTag> transLinks;
    BalType amount;
    std::int32_t shownName = 0;  // what GetName answers
    mutable std::uint8_t present = All;
    bool hasData = false, deleted = false;
};

// The line's amount before a basis filter changed it.
struct TargExtra {
    BalType originalAmount;
    std::uint32_t settledBy = 0;  // of a share of a settled document: the line on the other side
};

// The header of a transaction, without its lines.
class MasterType {
public:
    bool Read(std::uint32_t transactionId, TViewType view = TViewType::Any);
    bool IsValid() const { return row[journal::Trans::Id] != 0; }
    Util::TString GetSourceDoc() const;
    Util::TString GetShipTo(int addressLine) const;  // 0 to 4

private:
    journal::TransRow row;
};

// A whole transaction: the source line and the detail lines.
class TransTag {
public:
    bool ReadTrans(std::uint32_t transactionId, TViewType view = TViewType::Any);
    bool IsNew() const { return lines.empty(); }
    std::uint32_t GetTransId() const;
    std::int32_t GetNumTargets() const;          // detail lines
    TargType& GetTarget(std::int32_t k);         // k from 1 to GetNumTargets()
    TargType& GetTargetByIndex(std::int32_t i);  // 0 = the source line

private:
    std::vector<TargType> lines;
};
std::unique_ptr<TransTag> NewTrans();

// A link seen from one side: "owner" is the transaction that was asked about.
struct LinkRec {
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
// One entry for each linked transaction and type, by sequence.
struct LTransListTag {
    std::vector<LTransRec> items;
};

// Null when there is no link. The links of all lines of a transaction; by transaction.
std::shared_ptr<const LinkListTag> ReadLinksTarg2Trans(std::uint32_t transactionId);
std::shared_ptr<const LTransListTag> ReadLinksTrans2Trans(std::uint32_t transactionId,
                                                          const LinkTypeCrit& types);

// The document number that follows by so many: the last run of digits, its width kept. "A099" -> "A100".
Util::TString IncrementDoc(const Util::TString& number, int by);

struct AuditHeaderExtension {
    static Util::TString FormatNameText(const Util::TString& name, const Util::TString& printAs);  // "a (b)"
};
