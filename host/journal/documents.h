#pragma once
#include "host/journal/txlist.h"
#include "host/lists/listedit.h"
// answers true; transwindow.h asks the user
class TXNConfirm {
public:
    virtual ~TXNConfirm();
    virtual bool Ask(const Util::TString& question);
};
class CDocLine {  // item, expense, journal or liability line
public:
    std::int32_t SetItem(const CItem&), SetSite(const CSite&), SetQuantity(const BalType&),
        SetAmount(const BalType&), SetAccount(const CAccnt&), SetClass(const CClass&),
        SetLineMemo(const Util::TString&), SetPayItem(const CCPayItem&),
        // the last: accepted, no effect
        SetName(const CName&), SetSalesTaxCode(const CSalesTaxCode&), SetOwnSetting(std::uint8_t);
    const std::uint32_t& GetNumber() const;  // its line id, 0 before saving
};
class CExchangeRatePart {
public:
    std::int32_t SetRate(const float&);
    const float& GetRate() const;
    void SetFixed(std::uint8_t);
    std::uint8_t GetFixed() const;
};
class CTransDocument {
public:
    virtual ~CTransDocument();  // gives up the lock; unsaved changes are lost
    // the "one-byte switch": no effect
    std::int32_t Lock(LockReturnInfoType*);
    void SetSwitch(std::uint8_t);
    std::int32_t SetTransDate(DateType32);
    const DateType32& GetTransDate() const;
    // 0x80041148: a name this document does not take (invoice: customers only)
    std::int32_t SetName(const CName&);
    const CName& GetName() const;
    std::int32_t SetAmount(const BalType&), SetAccount(const CAccnt&),
        // number: at most 20 characters
        SetRefNumber(const Util::TString&), SetMemo(const Util::TString&), SetClass(const CClass&);
    // transaction id, 0 before saving
    const CAccnt& GetAccount() const;
    std::uint32_t GetNumber() const;
    std::int32_t AddItemLine(CDocLine*&), AddExpenseLine(CDocLine*&);
    CDocLine* GetLine(std::int32_t index);
    // never null
    CDocLine* OwnLine();
    CExchangeRatePart* CurrencyPart();
    // Close ends the lock
    std::int32_t Save(int unused = 0);
    std::int32_t Close();
};
// D: the class itself. The document owns the confirmation object; a negative answer leaves out null
template <class D, TViewType V>
class TDocument : public CTransDocument {
public:
    static std::int32_t Create(TXNConfirm*, D*& out);
};

class CInvoice : public TDocument<CInvoice, TViewType::Invoice> {
public:
    // a pending document does not post
    std::int32_t SetPending(bool), SetDueDate(DateType32);
    bool GetPending() const;
    // the estimate it was made from, 0 = none
    std::uint32_t EstimateToLink() const;
};
class CCashSale : public TDocument<CCashSale, TViewType::SalesReceipt> {};
class CCreditMemo : public TDocument<CCreditMemo, TViewType::CreditMemo> {};
class CCombinedStmtCharges : public TDocument<CCombinedStmtCharges, TViewType::StatementCharge> {};
struct CToInvoiceHelper {
    CInvoice* invoice = nullptr;  // the new invoice, after a transfer
    std::int32_t TransferEntireEstimate(TXNConfirm*), TransferEntireSalesOrder(TXNConfirm*, bool);
};
class CEstimate : public TDocument<CEstimate, TViewType::Estimate> {
public:
    CToInvoiceHelper* GetInvoiceHelper();
};
class CSalesOrder : public TDocument<CSalesOrder, TViewType::SalesOrder> {
public:
    CToInvoiceHelper* GetInvoiceHelper();
};
class CPurchaseOrder : public TDocument<CPurchaseOrder, TViewType::PurchaseOrder> {};
class CBill : public TDocument<CBill, TViewType::Bill> {
public:
    std::int32_t SetDueDate(DateType32), SetTerms(const CTerm&);
};
class CItemReceipt : public TDocument<CItemReceipt, TViewType::ItemReceipt> {};
class CBillRefund : public TDocument<CBillRefund, TViewType::BillCredit> {};

class TransLock {
public:  // status of info when refused: 2 changed, 3 held, 5 deleted
    static std::unique_ptr<TransLock> AcquireLock(LockReturnInfoType& info, std::uint32_t lineId,
                                                  std::uint32_t writeCount, std::uint32_t transactionId,
                                                  TViewType);
    std::int32_t Close();
};
class CReceivedPayment;
struct CInvoiceTxItem {  // row of a received payment
    std::uint32_t transactionId, lineId;
    TViewType view;
    bool selected;
    BalType amountDue, payment, firstAdjustment, secondAdjustment;
    std::unique_ptr<TransLock> lock;
    CReceivedPayment* owner;
};
class CReceivedPayment : public TDocument<CReceivedPayment, TViewType::Payment> {
public:
    // 2: settled by a deposit, refuse; kind 7
    int GetEditState() const;
    bool IsEditable() const;
    int GetKind() const;
    BalType GetAmount() const, GetAvailable() const;  // available: amount less the rows' payments
    bool GetIsAutoCalculateAmount() const;            // true until an amount was set
    void RefreshTotals(bool), ReportError(std::int32_t code);
    std::int32_t InvoicePaymentChanged(std::int32_t status, CInvoiceTxItem&);
    // open invoices and statement charges of the name, oldest first
    std::vector<std::unique_ptr<CInvoiceTxItem>>& InvoiceRows();
    // applied credits do not exist
    TxListTag* InvoiceList();
    LockReturnInfoType lockResult;
};

struct CBillTxlItem {
    std::uint32_t transactionId;
    BalType amountDue, payment;
    std::int32_t SetPayBillPayment(const BalType&, int allowOver);
};
template <class D, TViewType V>
class TBillPayment : public TDocument<D, V> {
public:
    std::int32_t SetAccountFromBill(const CAccnt&, std::uint8_t), SetToBePrinted(std::uint8_t),
        SetOnline(std::uint8_t), LockBills(LockReturnInfoType*);
    CBillTxlItem* RowForBill(std::uint32_t billTransaction);  // null: not open
    std::int32_t Check(), AssignNumber(), SaveAll(std::uint8_t, void*), CloseAll();
};
class CBillPmtCheck : public TBillPayment<CBillPmtCheck, TViewType::BillPayment> {};
class CBillPmtCreditCard : public TBillPayment<CBillPmtCreditCard, TViewType::BillCardPayment> {};
class CCheck : public TDocument<CCheck, TViewType::Check> {
public:
    std::int32_t SetOnline(std::uint8_t), SetToBePrinted(std::uint8_t), Check();
};
class CCreditCard : public TDocument<CCreditCard, TViewType::CardCharge> {};
class CLiabilityCheck : public TDocument<CLiabilityCheck, TViewType::LiabilityCheck> {
public:
    std::int32_t SetOnline(std::uint8_t), SetToBePrinted(std::uint8_t), AddLiabilityLine(CDocLine*&),
        SetTime(const std::uint32_t*);
};
// a line taken over from a payment
struct CDepositTarget {
    bool Initialize(std::uint32_t lineId, TransLock*);
};
class CDeposit : public TDocument<CDeposit, TViewType::Deposit> {
public:
    std::int32_t AddTarget(CDepositTarget*&), InitAccount(), SetCalculatedFees(const BalType&),
        SetCashBack(const BalType&), SetCashBackAccount(const CAccnt&), SetCashBackMemo(const Util::TString&),
        SetFees(const BalType&), SetFeesAccount(const CAccnt&), SetFeesMemo(const Util::TString&);
    TransLock* GetLock();
};
class CTransfer : public TDocument<CTransfer, TViewType::Transfer> {
public:
    std::int32_t SetToAccount(const CAccnt&), SetFromAccount(const CAccnt&);
};
class CGeneralJournal : public TDocument<CGeneralJournal, TViewType::Journal> {
public:
    std::int32_t AddJournalLine(CDocLine*&);
};
class CInventoryTransfer : public TDocument<CInventoryTransfer, TViewType::InventoryTransfer> {
public:
    std::int32_t SetFirstSite(const CSite&), SetSecondSite(const CSite&);
};
struct TEditTag {
    std::int32_t view = 0;
};
class CBeginBal : public TDocument<CBeginBal, TViewType::YtdAdjustment> {
public:
    static std::int32_t Create(TEditTag*, TXNConfirm*, CBeginBal*& out);
    std::int32_t SetFirstDate(DateType32), SetSecondDate(DateType32), SetA(std::uint8_t), SetB(std::uint8_t),
        SetC(std::uint8_t), D(), E();
};

// Open lists are told as if the change had been made here
void PostMUTargChanged(std::uint32_t transactionId, TViewType);
void PostMUTargDeleted(std::uint32_t transactionId, TViewType);
Util::Status VoidTransaction(std::uint32_t id);
Util::Status DeleteTransaction(std::uint32_t id);
// For host/business. State 2 also writes reconciled_line, other states leave it
Util::Status SetLineCleared(std::uint32_t lineId, char state, DateType32 reconciled);
