// The instance, and what it keeps: the shared list entries and one saved transaction of each kind.
#include "testsupport/txneditunittestutil.h"

#include "testsupport/internal/testentries.h"

using namespace testentries;

namespace {

// A name that the blank document does not take is replaced once by a new one.
template <class Document>
int CheckedBy(Document* (*blank)(bool), int& name, int (*create)()) {
    // Only this one refusal leads to a new entry. Every other answer of SetName, a failure
    // included, leaves the number as it is.
    constexpr auto kNameNotTaken = std::int32_t(0x80041148);
    // `name` is the instance's own field, so an entry made here also serves later calls. If
    // `create` fails, the field stays kNone and the next call tries again.
    if (name == kNone) name = create();
    // The check runs on the instance's shared blank document, not on a copy, so whatever SetName
    // changes there remains. Without such a document the number is returned unchecked.
    Document* document = name == kNone ? nullptr : blank(false);
    if (!document || document->SetName(CName(name)) != kNameNotTaken) return name;
    name = create();
    // There is no third try: any failure resets the field to kNone, and the next call begins with
    // `create`.
    if (document->SetName(Entry<CName>(name)) < 0) name = kNone;
    return name;
}

// These wrappers take no arguments because Saved calls its entries that way. Both answer the one
// shared item: if an invoice has already made it for Income, ExpenseItem returns that same item.
int IncomeItem() { return TestUtil::GetItemID(AccntTypeType::Income); }
int ExpenseItem() { return TestUtil::GetItemID(AccntTypeType::Expense); }
// Unlike the shared entries, this makes another account at each call, so naming it twice gives a
// transfer two different accounts.
int NewBankAccount() { return TestUtil::CreateTestAccount(AccntTypeType::Bank); }
int NewIncomeAccount() { return TestUtil::CreateTestAccount(AccntTypeType::Income); }

}  // namespace

// The members are destroyed after this body, so the documents go while `Instance` is already null.
TxnEditUnitTestUtil::~TxnEditUnitTestUtil() { Instance = nullptr; }

// Nothing here deletes the instance. It lasts until a caller deletes `Instance`, and the next call
// then starts with empty slots and no entries.
TxnEditUnitTestUtil* TxnEditUnitTestUtil::GetInstance() {
    if (!Instance) Instance = new TxnEditUnitTestUtil;
    return Instance;
}

// ---- The shared entries

int TxnEditUnitTestUtil::GetCustomerID() {
    return CheckedBy(GetCInvoice, GetInstance()->customer_, CreateTestCustomer);
}

// No invoice takes an employee: a beginning balance is asked.
int TxnEditUnitTestUtil::GetEmployeeID() {
    return CheckedBy(GetCBeginBal, GetInstance()->employee_, CreateTestEmployee);
}

// The new number is not stored here: later calls find it because CreateTestVendor makes its entry
// the shared one.
int TxnEditUnitTestUtil::GetVendorID() {
    const int vendor = GetInstance()->vendor_ == kNone ? CreateTestVendor() : GetInstance()->vendor_;
    CBill* bill = vendor == kNone ? nullptr : GetCBill(false);
    if (bill) std::ignore = bill->SetName(CName(vendor));  // the vendor stands, whatever the bill says
    return vendor;
}

// Like the vendor, a new item is remembered by its Create... member, not here.
int TxnEditUnitTestUtil::GetItemID(AccntTypeType accountType) {
    return GetInstance()->item_ == kNone ? CreateTestServiceItem(accountType) : GetInstance()->item_;
}

// ---- Saved transactions

template <class Create, class... Entries>
auto* TxnEditUnitTestUtil::Saved(bool fresh, Replaced replaced, Create create, Entries... entries) {
    using Document = typename decltype(create(entries()...))::element_type;
    // The reference must outlast the calls below, which may save documents of other classes in the
    // same map. std::map allows this, since inserting does not move its elements.
    std::unique_ptr<CTransDocument>& slot = GetInstance()->saved_[typeid(Document)];
    if (slot && !fresh) return static_cast<Document*>(slot.get());
    // This happens before the entries are asked, so a failure further down leaves the slot empty.
    // With LivesOn, a missing entry leaves the old document in its slot: this call answers null,
    // but the next one without `fresh` answers the old document again.
    if (replaced == Replaced::Deleted) slot.reset();
    // Braces evaluate from left to right, so the entries are made in the order they are listed,
    // once each.
    const std::array<int, sizeof...(entries)> numbers{entries()...};
    if (std::ranges::find(numbers, kNone) != numbers.end()) return static_cast<Document*>(nullptr);
    // Callers may still hold the old pointer, so the document changes owner instead of being
    // deleted. The slot is empty from here on; if `create` then answers null, the next call tries
    // again.
    if (slot) GetInstance()->replaced_.push_back(std::move(slot));
    slot = std::apply(create, numbers);
    return static_cast<Document*>(slot.get());
}

CInvoice* TxnEditUnitTestUtil::GetSavedCInvoice(bool fresh) {
    return Saved(fresh, Replaced::LivesOn, CreateTestInvoice, GetCustomerID, IncomeItem);
}

CBill* TxnEditUnitTestUtil::GetSavedCBill(bool fresh) {
    const auto create = [](int vendor, int item) { return CreateTestBill(vendor, item, "20% 5 Net 31"); };
    return Saved(fresh, Replaced::LivesOn, create, GetVendorID, ExpenseItem);
}

// `bill` counts only when a check is made. Without `fresh`, a check kept from an earlier call is
// returned even if it was made for another bill.
CBillPmtCheck* TxnEditUnitTestUtil::GetSavedCBillCheck(CBill* bill, bool fresh) {
    const auto create = [bill](int vendor) { return CreateTestCheck(vendor, bill); };
    return Saved(fresh, Replaced::LivesOn, create, GetVendorID);
}

CSalesOrder* TxnEditUnitTestUtil::GetSavedCSalesOrder(bool fresh) {
    const auto create = [](int customer, int item) { return CreateTestSalesOrder(customer, item, 1, {}); };
    return Saved(fresh, Replaced::LivesOn, create, GetCustomerID, IncomeItem);
}

CPurchaseOrder* TxnEditUnitTestUtil::GetSavedCPurchaseOrder(bool fresh) {
    return Saved(fresh, Replaced::LivesOn, CreateTestPurchaseOrder, GetVendorID, ExpenseItem);
}

CBillRefund* TxnEditUnitTestUtil::GetSavedCBillRef(bool fresh) {
    return Saved(fresh, Replaced::LivesOn, CreateTestBillRef, GetVendorID, ExpenseItem);
}

CEstimate* TxnEditUnitTestUtil::GetSavedCEstimate(bool fresh) {
    return Saved(fresh, Replaced::LivesOn, CreateTestEstimate, GetCustomerID, IncomeItem);
}

CItemReceipt* TxnEditUnitTestUtil::GetSavedCItemReceipt(bool fresh) {
    return Saved(fresh, Replaced::LivesOn, CreateTestItemReceipt, GetVendorID, IncomeItem);
}

CCombinedStmtCharges* TxnEditUnitTestUtil::GetSavedCCombinedStmtCharges(bool fresh) {
    return Saved(fresh, Replaced::LivesOn, CreateTestCCombinedStmtCharges, GetCustomerID, ExpenseItem);
}

CCashSale* TxnEditUnitTestUtil::GetSavedCCashSale(bool fresh) {
    return Saved(fresh, Replaced::LivesOn, CreateTestCCashSale, GetCustomerID, IncomeItem);
}

// The creator does not use the item number, but Saved still asks for it, so no journal is made
// when there is no item.
CGeneralJournal* TxnEditUnitTestUtil::GetSavedCGeneralJournal(bool fresh) {
    return Saved(fresh, Replaced::LivesOn, CreateTestCGeneralJournal, GetVendorID, ExpenseItem);
}

CCreditCard* TxnEditUnitTestUtil::GetSavedCCreditCard(bool fresh) {
    return Saved(fresh, Replaced::LivesOn, CreateTestCCreditCard, GetVendorID, IncomeItem);
}

CBeginBal* TxnEditUnitTestUtil::GetSavedCBeginBal(bool fresh) {
    return Saved(fresh, Replaced::LivesOn, CreateTestCBeginBal, GetEmployeeID, IncomeItem);
}

CCreditMemo* TxnEditUnitTestUtil::GetSavedCCreditMemo(bool fresh) {
    return Saved(fresh, Replaced::Deleted, CreateTestCreditMemo, GetCustomerID, IncomeItem);
}

CTransfer* TxnEditUnitTestUtil::GetSavedCTransfer(bool fresh) {
    return Saved(fresh, Replaced::Deleted, CreateTestTransferFund, NewBankAccount, NewBankAccount);
}

// With no entries the array of numbers is empty, the test for kNone finds nothing, and
// CreateTestDeposit is called directly.
CDeposit* TxnEditUnitTestUtil::GetSavedCDeposit(bool fresh) {
    return Saved(fresh, Replaced::Deleted, CreateTestDeposit);
}

CReceivedPayment* TxnEditUnitTestUtil::GetSavedCReceivedPayment(bool fresh) {
    const auto create = [] { return CreateTestReceivedPayment(true); };
    return Saved(fresh, Replaced::Deleted, create);
}

CCheck* TxnEditUnitTestUtil::GetSavedCCheck(bool fresh) {
    return Saved(fresh, Replaced::Deleted, CreateTestCCheck, GetVendorID, IncomeItem);
}

CLiabilityCheck* TxnEditUnitTestUtil::GetSavedCLiabilityCheck(bool fresh) {
    return Saved(fresh, Replaced::Deleted, CreateTestCLiabilityCheck, GetVendorID, IncomeItem);
}

CInventoryTransfer* TxnEditUnitTestUtil::GetSavedCInventoryTransfer(bool fresh) {
    return Saved(fresh, Replaced::Deleted, CreateTestCInvTransfer, NewIncomeAccount);
}

// ---- Invoices that carry out an order. Only a saved order can be carried out.

CInvoice* TxnEditUnitTestUtil::GetEstimateLinkedInvoice(std::unique_ptr<CEstimate>& estimate) {
    // A statement of its own, because C++ does not fix the order in which arguments are evaluated:
    // the customer is settled before the item.
    const int customer = GetCustomerID();
    std::unique_ptr<CEstimate> made = CreateTestEstimate(customer, IncomeItem());
    if (!made || made->GetInvoiceHelper()->TransferEntireEstimate(nullptr) < 0) return nullptr;
    CInvoice* invoice = made->GetInvoiceHelper()->invoice;
    // An invoice without a link to its estimate counts as a failure. `made` is then deleted, and
    // the caller's `estimate` keeps what it had.
    if (!invoice || invoice->EstimateToLink() == 0) return nullptr;
    // Only the ownership moves, not the estimate itself, so `invoice` remains valid for as long as
    // the caller keeps the estimate.
    estimate = std::move(made);
    return invoice;
}

CInvoice* TxnEditUnitTestUtil::GetSalesOrderLinkedInvoice(std::unique_ptr<CSalesOrder>& order) {
    const int customer = GetCustomerID();
    // The number of lines is taken from this list, so the two always agree: two lines of one
    // dollar each.
    const std::vector<BalType> amounts = {BalType::ONE_DOLLAR, BalType::ONE_DOLLAR};
    std::unique_ptr<CSalesOrder> made =
        CreateTestSalesOrder(customer, IncomeItem(), int(amounts.size()), amounts);
    if (!made || made->GetInvoiceHelper()->TransferEntireSalesOrder(new TXNConfirm, false) < 0)
        return nullptr;
    order = std::move(made);
    return order->GetInvoiceHelper()->invoice;
}
