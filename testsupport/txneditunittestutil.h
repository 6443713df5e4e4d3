// Test material for the open company file: list entries, and a transaction of every kind.
//
// The Create... members make something new at each call. The Get... members make it once and keep it in the
// one instance, which knows nothing of company files: delete `Instance` before another file is opened.
// Record numbers are kNone, and documents null, when something was refused; nothing is shown or logged.
#pragma once
#include <typeindex>

#include "host/forms/binder.h"
#include "host/journal/documents.h"

// A blank document, which owns `confirm`. Null: no company file is open.
template <class Document>
std::unique_ptr<Document> NewTestDocument(TXNConfirm* confirm = new TXNConfirm) {
    Document* made = nullptr;
    std::int32_t status = 0;
    if constexpr (std::is_same_v<Document, CBeginBal>) {
        TEditTag edit{std::int32_t(TViewType::YtdAdjustment)};
        status = Document::Create(&edit, confirm, made);
    } else {
        status = Document::Create(confirm, made);
    }
    return std::unique_ptr<Document>(status < 0 ? nullptr : made);
}

class TxnEditUnitTestUtil {
public:
    static constexpr int kNone = -1;

    // Made on first use; null again once it is deleted, which deletes its documents.
    static inline TxnEditUnitTestUtil* Instance = nullptr;
    ~TxnEditUnitTestUtil();
    TxnEditUnitTestUtil(const TxnEditUnitTestUtil&) = delete;
    TxnEditUnitTestUtil& operator=(const TxnEditUnitTestUtil&) = delete;

    // ---- List entries. Each gets a name that its list does not have yet.

    static Util::TString GetRandomName(const Util::TString& base);  // "base_417": the clock's milliseconds
    static int CreateTestAccount(AccntTypeType type);
    // These four become the entry that the getters below answer. The item costs and sells for one dollar.
    static int CreateTestCustomer();
    static int CreateTestVendor();
    static int CreateTestEmployee();
    static int CreateTestServiceItem(AccntTypeType accountType);
    // A parent that is not valid: at the top level.
    static int CreateInventoryPart(int incomeAccount, const Util::TString& name, const CItem& parent,
                                   bool hidden);

    static int GetCustomerID();
    static int GetVendorID();
    static int GetEmployeeID();
    static int GetItemID(AccntTypeType accountType);  // the type counts only while there is no item yet

    // A company without a default tax item gets "BoostSalesItem", which stays when the tax is switched off.
    static void EnableSalexTaxItem();
    static void DisableSalexTaxItem();
    // Defines the names' custom field 0 to 29, as a required one for all kinds of name.
    [[nodiscard]] static bool CreateCustomFiled(int index);
    // Finds or makes the pay item of that name. `payItem` is not valid afterwards when neither worked.
    static void MakeDefaultPayrollLiability(const char* name, CCPayItem* payItem, PayItemTypeType type);

    // ---- New saved transactions, of one dollar and dated today or a year ago. A company without
    // receivables, payables or a bank account gets them.

    static std::unique_ptr<CInvoice> CreateTestInvoice(int customer, int item);  // pending
    static std::unique_ptr<CEstimate> CreateTestEstimate(int customer, int item);
    // The amounts count only when there is one for every line.
    static std::unique_ptr<CSalesOrder> CreateTestSalesOrder(int customer, int item, int lines,
                                                             const std::vector<BalType>& amounts);
    static std::unique_ptr<CCreditMemo> CreateTestCreditMemo(int customer, int item);
    static std::unique_ptr<CCashSale> CreateTestCCashSale(int customer, int item);
    static std::unique_ptr<CCombinedStmtCharges> CreateTestCCombinedStmtCharges(int customer, int item);
    // Two dollars. `apply`: makes the saved invoice final and pays its customer's oldest open document.
    static std::unique_ptr<CReceivedPayment> CreateTestReceivedPayment(bool apply);
    // Of the saved bill's line. Without such a bill the deposit is empty and not saved.
    static std::unique_ptr<CDeposit> CreateTestDeposit();

    // The terms are made, too; the bill has none when their name is taken or others work in the file.
    static std::unique_ptr<CBill> CreateTestBill(int vendor, int item, const char* termsName);
    static std::unique_ptr<CBillRefund> CreateTestBillRef(int vendor, int item);
    static std::unique_ptr<CPurchaseOrder> CreateTestPurchaseOrder(int vendor, int item);
    static std::unique_ptr<CItemReceipt> CreateTestItemReceipt(int vendor, int item);
    static std::unique_ptr<CBillPmtCheck> CreateTestCheck(int vendor, CBill* bill);
    // 444.44 and the item. Leaves the preference for several currencies off.
    static std::unique_ptr<CCreditCard> CreateTestCCreditCard(int vendor, int item);

    static std::unique_ptr<CCheck> CreateTestCCheck(int payee, int item);  // 444.44 and the item
    // 300.30; its pay item is always "Liability1".
    static std::unique_ptr<CLiabilityCheck> CreateTestCLiabilityCheck(int payee, int payItem);
    static std::unique_ptr<CTransfer> CreateTestTransferFund(int toAccount, int fromAccount);
    static std::unique_ptr<CGeneralJournal> CreateTestCGeneralJournal(int vendor, int unused);
    // Two pieces of a new part, between two new sites.
    static std::unique_ptr<CInventoryTransfer> CreateTestCInvTransfer(int incomeAccount);
    // Without an amount, at the end of this year.
    static std::unique_ptr<CBeginBal> CreateTestCBeginBal(int employee, int unused);

    // ---- Blank documents, which belong to the instance. `fresh` deletes the one that it has.

    static CInvoice* GetCInvoice(bool fresh) { return Blank<CInvoice>(fresh); }
    static CBill* GetCBill(bool fresh) { return Blank<CBill>(fresh); }
    static CBillPmtCheck* GetCBillCheck(bool fresh) { return Blank<CBillPmtCheck>(fresh); }
    static CSalesOrder* GetCSalesOrder(bool fresh) { return Blank<CSalesOrder>(fresh); }
    static CPurchaseOrder* GetCPurchaseOrder(bool fresh) { return Blank<CPurchaseOrder>(fresh); }
    static CBillRefund* GetCBillRef(bool fresh) { return Blank<CBillRefund>(fresh); }
    static CEstimate* GetCEstimate(bool fresh) { return Blank<CEstimate>(fresh); }
    static CItemReceipt* GetCItemReceipt(bool fresh) { return Blank<CItemReceipt>(fresh); }
    static CCombinedStmtCharges* GetCCombinedStmtCharges(bool fresh) {
        return Blank<CCombinedStmtCharges>(fresh);
    }
    static CCashSale* GetCCashSale(bool fresh) { return Blank<CCashSale>(fresh); }
    static CCreditMemo* GetCCreditMemo(bool fresh) { return Blank<CCreditMemo>(fresh); }
    static CTransfer* GetCTransfer(bool fresh) { return Blank<CTransfer>(fresh); }
    static CDeposit* GetCDeposit(bool fresh) { return Blank<CDeposit>(fresh); }
    static CReceivedPayment* GetCReceivedPayment(bool fresh) { return Blank<CReceivedPayment>(fresh); }
    static CCheck* GetCCheck(bool fresh) { return Blank<CCheck>(fresh); }
    static CBillPmtCreditCard* GetCBillCreditCard(bool fresh) { return Blank<CBillPmtCreditCard>(fresh); }
    static CGeneralJournal* GetCGeneralJournal(bool fresh) { return Blank<CGeneralJournal>(fresh); }
    static CCreditCard* GetCCreditCard(bool fresh) { return Blank<CCreditCard>(fresh); }
    static CBeginBal* GetCBeginBal(bool fresh) { return Blank<CBeginBal>(fresh); }
    static CLiabilityCheck* GetCLiabilityCheck(bool fresh) { return Blank<CLiabilityCheck>(fresh); }
    static CInventoryTransfer* GetCInventoryTransfer(bool fresh) { return Blank<CInventoryTransfer>(fresh); }

    // ---- Saved transactions of the test entries, which belong to the instance. `fresh` saves another one.

    // The document answered before lives on as long as the instance.
    static CInvoice* GetSavedCInvoice(bool fresh);
    static CBill* GetSavedCBill(bool fresh);
    static CBillPmtCheck* GetSavedCBillCheck(CBill* bill, bool fresh);
    static CSalesOrder* GetSavedCSalesOrder(bool fresh);
    static CPurchaseOrder* GetSavedCPurchaseOrder(bool fresh);
    static CBillRefund* GetSavedCBillRef(bool fresh);
    static CEstimate* GetSavedCEstimate(bool fresh);
    static CItemReceipt* GetSavedCItemReceipt(bool fresh);
    static CCombinedStmtCharges* GetSavedCCombinedStmtCharges(bool fresh);
    static CCashSale* GetSavedCCashSale(bool fresh);
    static CGeneralJournal* GetSavedCGeneralJournal(bool fresh);
    static CCreditCard* GetSavedCCreditCard(bool fresh);
    static CBeginBal* GetSavedCBeginBal(bool fresh);

    // The document answered before is deleted.
    static CCreditMemo* GetSavedCCreditMemo(bool fresh);
    static CTransfer* GetSavedCTransfer(bool fresh);
    static CDeposit* GetSavedCDeposit(bool fresh);
    static CReceivedPayment* GetSavedCReceivedPayment(bool fresh);
    static CCheck* GetSavedCCheck(bool fresh);
    static CLiabilityCheck* GetSavedCLiabilityCheck(bool fresh);
    static CInventoryTransfer* GetSavedCInventoryTransfer(bool fresh);

    // ---- Unsaved invoices for all of a new saved order, which is handed out and owns the invoice.

    static CInvoice* GetEstimateLinkedInvoice(std::unique_ptr<CEstimate>& estimate);
    static CInvoice* GetSalesOrderLinkedInvoice(std::unique_ptr<CSalesOrder>& order);

    // The "pay" box of one row of a received payment; the row must outlive it. Refusals: paymentrow.h.
    using PaymentRowBinder = FOBinder<unsigned char, unsigned char, const unsigned char&>;
    static std::unique_ptr<PaymentRowBinder> MakePaymentRowBinder(CInvoiceTxItem& row);

private:
    using Slots = std::map<std::type_index, std::unique_ptr<CTransDocument>>;  // one for each class
    enum class Replaced { LivesOn, Deleted };

    TxnEditUnitTestUtil() = default;
    static TxnEditUnitTestUtil* GetInstance();
    static int CreateTestSalesTaxItem();
    static void SetDefaultSalesTaxItem();

    template <class Document>
    static Document* Blank(bool fresh) {
        std::unique_ptr<CTransDocument>& slot = GetInstance()->blank_[typeid(Document)];
        if (fresh) slot.reset();
        if (!slot) slot = NewTestDocument<Document>();
        return static_cast<Document*>(slot.get());
    }

    // Calls `create` with the record numbers that `entries` answer, unless one of them is kNone.
    template <class Create, class... Entries>
    static auto* Saved(bool fresh, Replaced replaced, Create create, Entries... entries);

    Slots blank_, saved_;
    std::vector<std::unique_ptr<CTransDocument>> replaced_;
    int customer_ = kNone, item_ = kNone, vendor_ = kNone, employee_ = kNone;
};
