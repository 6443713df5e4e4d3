// Documents: the classes through which transactions are written.
//
// Make a document, set its header, add lines, save it. Amounts have the signs of the books, debits positive:
// the line of an invoice is negative, that of a bill positive. An item line without an amount takes quantity
// and price of the item, with the sign that its document has; a percentage is taken of the line above, or of
// what a subtotal there sums up. Setters and actions answer a status; negative means refused, and nothing was
// changed.
#pragma once
#include "host/foundation/platform.h"
#include "host/journal/internal/store.h"
#include "host/journal/txlist.h"
#include "host/lists/listedit.h"

// Answers the questions that saving may raise; this one answers yes. transwindow.h has one that asks the
// user.
class TXNConfirm {
public:
    virtual ~TXNConfirm();
    virtual bool Ask(const Util::TString& question);
};

// Item, expense, journal or liability line.
class CDocLine {
public:
    std::int32_t SetItem(const CItem& item);
    std::int32_t SetSite(const CSite& site);
    std::int32_t SetQuantity(const BalType& quantity);
    std::int32_t SetAmount(const BalType& amount);
    std::int32_t SetAccount(const CAccnt& account);
    std::int32_t SetClass(const CClass& element);
    std::int32_t SetLineMemo(const Util::TString& memo);
    std::int32_t SetPayItem(const CCPayItem& item);
    std::int32_t SetName(const CName& name);
    std::int32_t SetSalesTaxCode(const CSalesTaxCode& code);
    void AddSerialOrLot(const Util::TString& serialOrLot, const BalType& pieces, DateType32 expires = {});
    std::int32_t SetOwnSetting(std::uint8_t setting);  // accepted, without effect

    // Its line id, 0 before saving.
    const std::uint32_t& GetNumber() const { return number; }

    // For documents that are made from others: the open part of an order line; a line of the next
    // transaction.
    void TakeOpenPart(const journal::LineRow& orderLine);
    void Forget() { number = 0; }

private:
    friend class CTransDocument;
    journal::LineRow row;  // what was entered; a blank amount follows from the item
    std::vector<journal::NumberedPieces> numbered;
    std::uint32_t number = 0;
};

class CExchangeRatePart {
public:
    std::int32_t SetRate(const float& rate);
    const float& GetRate() const { return rate; }
    void SetFixed(std::uint8_t value) { fixed = value; }

private:
    float rate = 1;
    std::uint8_t fixed = 0;
};

class TransLock;

class CTransDocument {
public:
    virtual ~CTransDocument();  // gives up the lock; unsaved changes are lost
    CTransDocument(const CTransDocument&) = delete;
    CTransDocument& operator=(const CTransDocument&) = delete;

    // Against other users; a new document is nobody else's. info may be null.
    std::int32_t Lock(LockReturnInfoType* info);
    std::int32_t Close();                // ends the lock
    void SetSwitch(std::uint8_t value);  // accepted, without effect

    std::int32_t SetTransDate(DateType32 date);
    const DateType32& GetTransDate() const { return transDate; }
    // 0x80041148: a name that this document does not take.
    std::int32_t SetName(const CName& name);
    const CName& GetName() const { return ownName; }
    std::int32_t SetAmount(const BalType& amount);
    std::int32_t SetAccount(const CAccnt& account);
    const CAccnt& GetAccount() const { return ownAccount; }
    std::int32_t SetRefNumber(const Util::TString& number);  // at most 20 characters
    std::int32_t SetMemo(const Util::TString& memo);
    std::int32_t SetClass(const CClass& element);
    std::int32_t SetSalesRep(const CSalesRep& rep);

    std::uint32_t GetNumber() const;  // transaction id, 0 before saving

    // Lines belong to the document.
    std::int32_t AddItemLine(CDocLine*& out);
    std::int32_t AddExpenseLine(CDocLine*& out);
    CDocLine* GetLine(std::int32_t index);  // null: no such line
    CDocLine* OwnLine() { return &ownLine; }
    CExchangeRatePart* CurrencyPart() { return &exchangeRate; }

    // Stores the document; again: its next version.
    std::int32_t Save(int unused = 0);

    // Why the last Save was refused, for the user.
    const Util::TString& GetRefusal() const { return refusal; }

protected:
    explicit CTransDocument(TViewType type);
    void SetConfirm(TXNConfirm* answers) { confirm.reset(answers); }

    // What saving does besides writing: a document adds its own lines, or what it settles. A negative status
    // refuses the document.
    virtual Util::Status Compose(journal::Entry& entry);

    // Writes the document; most are one transaction.
    virtual Util::Status Store();
    Util::Status SaveLines(std::size_t first, std::size_t last);  // these lines as one transaction

    std::int64_t EnteredAmount() const { return ownLine.row[journal::Line::Amount]; }  // cents or kBlank
    std::size_t LineCount() const { return lines.size(); }
    TViewType GetType() const { return TViewType(header[journal::Trans::View]); }

    journal::TransRow header;

private:
    Util::Status CheckHeader() const;
    journal::Entry StartEntry() const;
    bool AgreesToClosedDate();
    void AddLines(std::size_t first, std::size_t last, journal::Entry& entry,
                  std::vector<CDocLine*>& entered);

    std::unique_ptr<TXNConfirm> confirm;
    std::unique_ptr<TransLock> ownLock;
    DateType32 transDate;
    CName ownName;
    CAccnt ownAccount;
    CDocLine ownLine;
    CExchangeRatePart exchangeRate;
    std::vector<std::unique_ptr<CDocLine>> lines;
    Util::TString refusal;
};

// D is the class itself. The document owns the confirmation object; a negative answer leaves out null.
template <class D, TViewType V, class Base = CTransDocument>
class TDocument : public Base {
public:
    static std::int32_t Create(TXNConfirm* confirm, D*& out) {
        auto document = std::make_unique<D>();
        document->SetConfirm(confirm);
        out = DBMgr::DBManager::GetActiveFileMgr() ? document.release() : nullptr;
        return out ? 0 : -1;
    }

protected:
    TDocument() : Base(V) {}
};

class CInvoice : public TDocument<CInvoice, TViewType::Invoice> {
public:
    std::int32_t SetPending(bool pending);  // a pending document does not post
    bool GetPending() const;
    std::int32_t SetDueDate(DateType32 due);
    std::uint32_t EstimateToLink() const { return estimate; }  // the estimate it was made from, 0 = none

private:
    friend struct CToInvoiceHelper;
    Util::Status Compose(journal::Entry& entry) override;
    std::uint32_t estimate = 0, order = 0;  // order: the estimate or sales order that it carries out
};

class CCashSale : public TDocument<CCashSale, TViewType::SalesReceipt> {};
class CCreditMemo : public TDocument<CCreditMemo, TViewType::CreditMemo> {};

// Statement charges: each line becomes a transaction of its own, and its amount is entered positive.
class CCombinedStmtCharges : public TDocument<CCombinedStmtCharges, TViewType::StatementCharge> {
    Util::Status Store() override;
    Util::Status Compose(journal::Entry& entry) override;
    std::vector<std::uint32_t> transactions;  // of each line
};

// Makes an invoice of everything that is open on an estimate or a sales order.
struct CToInvoiceHelper {
    explicit CToInvoiceHelper(CTransDocument& document) : from(document) {}
    ~CToInvoiceHelper();
    CInvoice* invoice = nullptr;  // the new, unsaved invoice after a transfer; owned
    std::int32_t TransferEntireEstimate(TXNConfirm* confirm);
    std::int32_t TransferEntireSalesOrder(TXNConfirm* confirm, bool unused);

private:
    std::int32_t Transfer(TXNConfirm* confirm, bool isEstimate);
    CTransDocument& from;
};

class CEstimate : public TDocument<CEstimate, TViewType::Estimate> {
public:
    CToInvoiceHelper* GetInvoiceHelper() { return &helper; }

private:
    CToInvoiceHelper helper{*this};
};

class CSalesOrder : public TDocument<CSalesOrder, TViewType::SalesOrder> {
public:
    CToInvoiceHelper* GetInvoiceHelper() { return &helper; }

private:
    CToInvoiceHelper helper{*this};
};

class CPurchaseOrder : public TDocument<CPurchaseOrder, TViewType::PurchaseOrder> {
public:
    void SetExpectedDate(DateType32 date) { header[journal::Trans::ShipDate] = date.GetYmd(); }
};

class CBill : public TDocument<CBill, TViewType::Bill> {
public:
    std::int32_t SetDueDate(DateType32 due);
    std::int32_t SetTerms(const CTerm& terms);
};
class CItemReceipt : public TDocument<CItemReceipt, TViewType::ItemReceipt> {};
class CBillRefund : public TDocument<CBillRefund, TViewType::BillCredit> {};

// Keeps other users from changing a transaction.
class TransLock {
public:
    // Null when refused; info then says why: 2 changed since it was read, 3 held by another user, 5 deleted.
    static std::unique_ptr<TransLock> AcquireLock(LockReturnInfoType& info, std::uint32_t lineId,
                                                  std::uint32_t writeCount, std::uint32_t transactionId,
                                                  TViewType type);
    std::int32_t Close();

private:
    std::shared_ptr<CFeatureLock> held;
};

class CReceivedPayment;

// One open document in a received payment.
struct CInvoiceTxItem {
    std::uint32_t transactionId = 0, lineId = 0;
    TViewType view{};
    bool selected = false;
    BalType amountDue, payment, firstAdjustment, secondAdjustment;
    std::unique_ptr<TransLock> lock;
    CReceivedPayment* owner = nullptr;
};

class CReceivedPayment : public TDocument<CReceivedPayment, TViewType::Payment> {
public:
    int GetEditState() const;  // 2: settled by a deposit, refuse
    bool IsEditable() const;
    int GetKind() const;  // always 7
    BalType GetAmount() const;
    BalType GetAvailable() const;           // the amount less the rows' payments
    bool GetIsAutoCalculateAmount() const;  // true until an amount was set
    void RefreshTotals(bool all);
    void ReportError(std::int32_t code);
    std::int32_t InvoicePaymentChanged(std::int32_t status, CInvoiceTxItem& row);

    // Open invoices and statement charges of the name, oldest first. Who knows which transactions are paid
    // has `only` these read; that holds until the name changes.
    std::vector<std::unique_ptr<CInvoiceTxItem>>& InvoiceRows(const std::vector<std::uint32_t>& only = {});

    LockReturnInfoType lockResult;

private:
    Util::Status Compose(journal::Entry& entry) override;
    std::vector<std::unique_ptr<CInvoiceTxItem>> rows;
    std::int32_t rowsOf = 0;  // the name whose documents the rows are
};

// One open bill in a bill payment.
struct CBillTxlItem {
    std::uint32_t transactionId = 0, lineId = 0;
    BalType amountDue, payment;  // both negative, as the bill's total

    // Refused when it is more than what is due.
    std::int32_t SetPayBillPayment(const BalType& amount, int allowOver);
};

// Payment of bills by check or card.
class CBillPaymentBase : public CTransDocument {
public:
    std::int32_t SetAccountFromBill(const CAccnt& payables, std::uint8_t unused);
    std::int32_t SetToBePrinted(std::uint8_t print);
    std::int32_t SetOnline(std::uint8_t unused);
    std::int32_t LockBills(LockReturnInfoType* info);
    CBillTxlItem* RowForBill(std::uint32_t billTransaction);  // null: not open

    // The steps of finishing: checks what was entered; gives the next check number; saves; ends the locks.
    std::int32_t Check();
    std::int32_t AssignNumber();
    std::int32_t SaveAll(std::uint8_t unused, void* unusedToo);
    std::int32_t CloseAll();

protected:
    using CTransDocument::CTransDocument;

private:
    Util::Status Compose(journal::Entry& entry) override;
    std::vector<std::unique_ptr<CBillTxlItem>> rows;
    std::vector<std::unique_ptr<TransLock>> locks;
    CAccnt payables;
};

class CBillPmtCheck : public TDocument<CBillPmtCheck, TViewType::BillPayment, CBillPaymentBase> {};
class CBillPmtCreditCard
    : public TDocument<CBillPmtCreditCard, TViewType::BillCardPayment, CBillPaymentBase> {};

class CCheck : public TDocument<CCheck, TViewType::Check> {
public:
    std::int32_t SetOnline(std::uint8_t unused);
    std::int32_t SetToBePrinted(std::uint8_t print);
    std::int32_t Check();
};
class CCreditCard : public TDocument<CCreditCard, TViewType::CardCharge> {};

class CLiabilityCheck : public TDocument<CLiabilityCheck, TViewType::LiabilityCheck> {
public:
    std::int32_t SetOnline(std::uint8_t unused);
    std::int32_t SetToBePrinted(std::uint8_t print);
    std::int32_t AddLiabilityLine(CDocLine*& out);
    std::int32_t SetTime(const std::uint32_t* time);
};

// A line taken over from a payment into a deposit.
struct CDepositTarget {
    bool Initialize(std::uint32_t lineId, TransLock* lock);  // false: there is no such line
    std::uint32_t line = 0;
};

class CDeposit : public TDocument<CDeposit, TViewType::Deposit> {
public:
    std::int32_t AddTarget(CDepositTarget*& out);
    std::int32_t InitAccount();  // the first bank account, unless one was set
    std::int32_t SetCalculatedFees(const BalType& fees);
    std::int32_t SetCashBack(const BalType& amount);
    std::int32_t SetCashBackAccount(const CAccnt& account);
    std::int32_t SetCashBackMemo(const Util::TString& memo);
    std::int32_t SetFees(const BalType& amount);
    std::int32_t SetFeesAccount(const CAccnt& account);
    std::int32_t SetFeesMemo(const Util::TString& memo);
    TransLock* GetLock() { return &depositLock; }

private:
    Util::Status Compose(journal::Entry& entry) override;
    std::vector<std::unique_ptr<CDepositTarget>> targets;
    journal::LineRow cashBack, fees;
    TransLock depositLock;
};

class CTransfer : public TDocument<CTransfer, TViewType::Transfer> {
public:
    std::int32_t SetToAccount(const CAccnt& account);
    std::int32_t SetFromAccount(const CAccnt& account);

private:
    Util::Status Compose(journal::Entry& entry) override;
    CAccnt toAccount;
};

// The first journal line is the source line, unless the entry has an account of its own.
class CGeneralJournal : public TDocument<CGeneralJournal, TViewType::Journal> {
public:
    std::int32_t AddJournalLine(CDocLine*& out);

private:
    Util::Status Compose(journal::Entry& entry) override;
};

class CInventoryTransfer : public TDocument<CInventoryTransfer, TViewType::InventoryTransfer> {
public:
    std::int32_t SetFirstSite(const CSite& site);
    std::int32_t SetSecondSite(const CSite& site);

private:
    Util::Status Compose(journal::Entry& entry) override;
    CSite firstSite, secondSite;
};

// Changes quantities or values against the document's account. What leaves (a negative amount) goes at its
// cost.
class CInventoryAdjustment : public TDocument<CInventoryAdjustment, TViewType::InventoryAdjustment> {};

// Its own line names the assembly, how many are built and where; the parts follow from the assembly.
class CBuildAssembly : public TDocument<CBuildAssembly, TViewType::BuildAssembly> {
public:
    void SetPending(bool pending) { header[journal::Trans::Posting] = !pending; }

private:
    Util::Status Compose(journal::Entry& entry) override;
};

struct TEditTag {
    std::int32_t view = 0;
};

// An employee's balances at the beginning; its settings have no effect here.
class CBeginBal : public TDocument<CBeginBal, TViewType::YtdAdjustment> {
public:
    static std::int32_t Create(TEditTag* edit, TXNConfirm* confirm, CBeginBal*& out);
    std::int32_t SetFirstDate(DateType32 date);
    std::int32_t SetSecondDate(DateType32 date);
    std::int32_t SetA(std::uint8_t value);
    std::int32_t SetB(std::uint8_t value);
    std::int32_t SetC(std::uint8_t value);
    std::int32_t D();
    std::int32_t E();
};

// Open lists are told as if the change had been made here.
void PostMUTargChanged(std::uint32_t transactionId, TViewType type);
void PostMUTargDeleted(std::uint32_t transactionId, TViewType type);

Util::Status VoidTransaction(std::uint32_t id);
Util::Status DeleteTransaction(std::uint32_t id);

// For reconciliations: 0 open, 1 cleared, 2 reconciled, which also keeps the line as it was then.
Util::Status SetLineCleared(std::uint32_t lineId, char state, DateType32 reconciled);

// For who writes thousands of documents in one transaction. While one lives, saves leave out what follows
// from the costs of goods, which would have them go through all that came later; WorkOut does it once for all
// of them, before the transaction ends.
class CostsTogether {
public:
    CostsTogether();
    ~CostsTogether();
    CostsTogether(const CostsTogether&) = delete;
    CostsTogether& operator=(const CostsTogether&) = delete;

    void WorkOut();
};
