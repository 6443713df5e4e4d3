// Test transactions with customers and vendors: documents of item lines, and what pays them.
#include "host/shell/companyfile.h"
#include "testsupport/internal/testdocuments.h"

using namespace testentries;

namespace {

// ---- Documents of one item line

enum Sign { kMinusOne = -1, kNotSet = 0, kPlusOne = 1 };

// Describes how a document of one line differs from its neighbours, so that `WriteOneLine` can
// serve them all. The date is a function rather than a value, so the clock is read when the
// document is written and the table can stay constant.
struct OneLine {
    DateType32 (*date)();
    Sign quantity, amount;  // of the line: one piece, one dollar
    Sign total;             // of the header
};

// clang-format off
constexpr OneLine kInvoice       {AYearAgo,   kPlusOne,  kMinusOne, kPlusOne};
constexpr OneLine kEstimate      {ClockToday, kPlusOne,  kMinusOne, kPlusOne};
// A credit memo is the invoice with all three signs reversed.
constexpr OneLine kCreditMemo    {ClockToday, kMinusOne, kPlusOne,  kMinusOne};
constexpr OneLine kCashSale      {ClockToday, kPlusOne,  kMinusOne, kPlusOne};
// Here the line and the header carry the same sign, unlike in the invoice.
constexpr OneLine kCharges       {AYearAgo,   kPlusOne,  kPlusOne,  kPlusOne};
constexpr OneLine kBill          {AYearAgo,   kPlusOne,  kPlusOne,  kMinusOne};
// Reverses the line amount and the total of a bill, but the quantity stays positive.
constexpr OneLine kBillRefund    {AYearAgo,   kPlusOne,  kMinusOne, kPlusOne};
constexpr OneLine kPurchaseOrder {ClockToday, kPlusOne,  kPlusOne,  kMinusOne};
// `kNotSet` makes `WriteOneLine` skip the header amount, so none is set for an item receipt.
constexpr OneLine kItemReceipt   {ClockToday, kPlusOne,  kPlusOne,  kNotSet};
// clang-format on

BalType Dollar(Sign sign) { return BalSetSign(BalType_ONE_DOLLAR, sign); }

// The quantity is always one piece and only its sign varies. The amount is passed in full, as
// sales orders can bring their own.
bool AddPiece(CTransDocument& document, int item, Sign quantity, const BalType& amount) {
    CDocLine* line = AddItem(document, item);
    return line &&
           Accepted({line->SetQuantity(BalSetSign(BalType_ONE_QUANTITY, quantity)), line->SetAmount(amount)});
}

// `more` sets what only this kind of document has.
template <class Document>
std::unique_ptr<Document> WriteOneLine(const OneLine& kind, int name, int item,
                                       const std::function<bool(Document&)>& more = {}) {
    // Catches a customer, vendor or item that could not be created, before any document is made.
    if (name == kNone || item == kNone) return nullptr;
    return Write<Document>(kind.date(), name, [&](Document& document) {
        // The line comes first, then the header total, and `more` last, so that it can build on
        // both. An empty `more` is skipped, as calling an empty `std::function` would throw.
        return AddPiece(document, item, kind.quantity, Dollar(kind.amount)) &&
               (kind.total == kNotSet || document.SetAmount(Dollar(kind.total)) >= 0) &&
               (!more || more(document));
    });
}

// Not valid: they were refused.
CTerm NewTerms(const char* name) {
    // A discount of 20 percent within 5 days, with the full amount due after 31 days.
    constexpr int kStandardTerms = 0, kPercent = 20, kDiscountDays = 5, kDueDays = 31;
    CTerm terms(kNewElement);
    const bool filled =
        Accepted({terms.SetDiscPerc(QntyCreate(0, kPercent, 0, 1)), terms.SetStdDueDays(kDueDays),
                  terms.SetStdDiscDays(kDiscountDays), terms.SetTermsType(kStandardTerms)});
    return Entry<CTerm>(filled ? SaveNew(terms, EdListGetUnqualifiedName(name)) : kNone);
}

// ---- Payments

bool MakeFinal(CInvoice& invoice) {
    // An invoice that is already final is not locked or saved again.
    if (!invoice.GetPending()) return true;
    LockReturnInfoType lock;
    if (invoice.Lock(&lock) < 0) return false;
    const bool saved = Accepted({invoice.SetPending(false), invoice.SetMemo("Final")}) && invoice.Save() >= 0;
    // `Close` stands before `saved` so that it runs after a failed save too; the other way round,
    // the invoice would stay open.
    return invoice.Close() >= 0 && saved;
}

// The rows' locks end with the payment's own, so that a kept payment blocks nobody.
std::unique_ptr<CReceivedPayment> WritePayment(DateType32 date, int customer, bool paysFirstRow) {
    auto payment = Write<CReceivedPayment>(date, customer, [&](CReceivedPayment& made) {
        // The amount must be set before the row is ticked, because selecting pays out of what is
        // available. With 2 available and 1 due, the row gets 1.
        if (made.SetAmount(BalCreate(0, 2, 0)) < 0) return false;
        if (!paysFirstRow) return true;
        const auto& rows = made.InvoiceRows();
        // Ticks the row through the binder, so the test takes the same path as the form:
        // `SetBound`, `SetPaymentRowSelected`, `Select`. A customer without open rows makes the
        // payment fail.
        return !rows.empty() && TestUtil::MakePaymentRowBinder(*rows.front())->Set(true, CBFunctor0()) >= 0;
    });
    if (payment && paysFirstRow) payment->InvoiceRows().front()->lock.reset();
    return payment;
}

// Empties the amounts for cash back and fees along with their accounts and memos, so that the
// deposit consists of its target alone.
bool ClearCashBackAndFees(CDeposit& deposit) {
    return Accepted({deposit.SetCashBack({}), deposit.SetCalculatedFees({}), deposit.SetCashBackAccount({}),
                     deposit.SetCashBackMemo({}), deposit.SetFees({}), deposit.SetFeesAccount({}),
                     deposit.SetFeesMemo({})});
}

bool PayOneDollar(CBillPmtCheck& check, const CBill& bill) {
    constexpr int kNoOverpayment = 0;
    LockReturnInfoType lock;
    // The bills are locked before their row is looked up and paid.
    if (check.LockBills(&lock) < 0) return false;
    CBillTxlItem* row = check.RowForBill(bill.GetNumber());
    // The row is null if the bill is not among those the check can pay. The payment is negative,
    // like the header total in `kBill`.
    return row && row->SetPayBillPayment(Dollar(kMinusOne), kNoOverpayment) >= 0;
}

}  // namespace

// ---- Customers

std::unique_ptr<CInvoice> TxnEditUnitTestUtil::CreateTestInvoice(int customer, int item) {
    // The invoice starts out pending, and `MakeFinal` ends that when a payment needs it. Its due
    // date is its own date, a year back, so it is overdue from the start.
    return WriteOneLine<CInvoice>(kInvoice, customer, item, [](CInvoice& invoice) {
        return Accepted({invoice.SetPending(true), invoice.SetDueDate(invoice.GetTransDate())});
    });
}

std::unique_ptr<CEstimate> TxnEditUnitTestUtil::CreateTestEstimate(int customer, int item) {
    return WriteOneLine<CEstimate>(kEstimate, customer, item);
}

std::unique_ptr<CCreditMemo> TxnEditUnitTestUtil::CreateTestCreditMemo(int customer, int item) {
    return WriteOneLine<CCreditMemo>(kCreditMemo, customer, item);
}

std::unique_ptr<CCashSale> TxnEditUnitTestUtil::CreateTestCCashSale(int customer, int item) {
    return WriteOneLine<CCashSale>(kCashSale, customer, item);
}

std::unique_ptr<CCombinedStmtCharges> TxnEditUnitTestUtil::CreateTestCCombinedStmtCharges(int customer,
                                                                                          int item) {
    return WriteOneLine<CCombinedStmtCharges>(kCharges, customer, item, [](CCombinedStmtCharges& charges) {
        // The memo is taken from the customer, whose name `Open` has already set.
        return charges.SetMemo(charges.GetName().GetNoteOrAccNum()) >= 0;
    });
}

std::unique_ptr<CSalesOrder> TxnEditUnitTestUtil::CreateTestSalesOrder(int customer, int item, int lines,
                                                                       const std::vector<BalType>& amounts) {
    return Write<CSalesOrder>(ClockToday(), customer, [&](CSalesOrder& order) {
        for (int line = 0; line < lines; ++line) {
            // The amounts count only if there is exactly one for each line. With three lines and
            // two amounts, the two are ignored and each line gets minus one dollar.
            const BalType amount =
                std::ssize(amounts) == lines ? amounts[std::size_t(line)] : Dollar(kMinusOne);
            if (!AddPiece(order, item, kMinusOne, amount)) return false;
        }
        return true;
    });
}

std::unique_ptr<CReceivedPayment> TxnEditUnitTestUtil::CreateTestReceivedPayment(bool apply) {
    // Without `apply` the payment has a customer and an amount but no row is ticked, so it needs
    // no invoice.
    if (!apply) {
        const int customer = GetCustomerID();
        return customer == kNone ? nullptr : WritePayment(GetSystemDate(), customer, false);
    }
    CInvoice* invoice = GetSavedCInvoice(false);
    // The invoice has to be final before it is paid. The payment then takes over its date and
    // customer, so that the invoice can turn up among the payment's rows.
    if (!invoice || !MakeFinal(*invoice)) return nullptr;
    return WritePayment(invoice->GetTransDate(), invoice->GetName().GetRecNum(), true);
}

std::unique_ptr<CDeposit> TxnEditUnitTestUtil::CreateTestDeposit() {
    CBill* bill = GetSavedCBill(false);
    // Without a bill the answer is a new deposit that is neither filled nor saved, so a result
    // that is not null does not prove that a deposit was written.
    if (!bill) return NewTestDocument<CDeposit>();
    auto deposit = Write<CDeposit>(GetSystemDate(), kNone, [&](CDeposit& made) {
        const CDocLine* line = bill->GetLine(0);
        CDepositTarget* target = nullptr;
        // The target is the bill's first line, named by its number. It is initialized with the
        // deposit's own lock, which `Open` has taken by then. `InitAccount` follows once the
        // target is in place.
        return line && ClearCashBackAndFees(made) && made.AddTarget(target) >= 0 &&
               target->Initialize(line->GetNumber(), made.GetLock()) && made.InitAccount() >= 0;
    });
    // The deposit's lock is closed separately after `Write` has closed the document, and a failure
    // there also gives null.
    return deposit && deposit->GetLock()->Close() >= 0 ? std::move(deposit) : nullptr;
}

// ---- Vendors

std::unique_ptr<CBill> TxnEditUnitTestUtil::CreateTestBill(int vendor, int item, const char* termsName) {
    return WriteOneLine<CBill>(kBill, vendor, item, [&](CBill& bill) {
        if (bill.SetDueDate(bill.GetTransDate()) < 0) return false;
        // In multi-user mode the bill keeps the terms it has and no new terms are saved. Otherwise
        // they are made first, from `termsName`.
        return MultiUserMode() || bill.SetTerms(NewTerms(termsName)) >= 0;
    });
}

std::unique_ptr<CBillRefund> TxnEditUnitTestUtil::CreateTestBillRef(int vendor, int item) {
    return WriteOneLine<CBillRefund>(kBillRefund, vendor, item);
}

std::unique_ptr<CPurchaseOrder> TxnEditUnitTestUtil::CreateTestPurchaseOrder(int vendor, int item) {
    return WriteOneLine<CPurchaseOrder>(kPurchaseOrder, vendor, item);
}

std::unique_ptr<CItemReceipt> TxnEditUnitTestUtil::CreateTestItemReceipt(int vendor, int item) {
    return WriteOneLine<CItemReceipt>(kItemReceipt, vendor, item);
}

// A bill payment has finishing steps of its own in place of saving and closing.
std::unique_ptr<CBillPmtCheck> TxnEditUnitTestUtil::CreateTestCheck(int vendor, CBill* bill) {
    std::unique_ptr<CBillPmtCheck> check = NewTestDocument<CBillPmtCheck>();
    // The accounts are checked here because this function does without `Write`, which would do it.
    if (!check || !bill || !NeedAccounts()) return nullptr;
    const CName payee = Entry<CName>(vendor);
    check->CurrencyPart()->SetFixed(1);
    // The account comes from the bill, so the check pays from the side on which the bill was
    // booked.
    const bool filled = Accepted({check->SetAccountFromBill(bill->GetAccount(), 1), check->SetName(payee),
                                  check->SetTransDate(AYearAgo()), check->SetOnline(0),
                                  check->SetToBePrinted(0), check->SetMemo(payee.GetNoteOrAccNum())});
    // The steps depend on their order: the bill's row is paid, the check is verified, it gets its
    // number, and then everything is saved. The first failure skips the rest.
    const bool saved = filled && PayOneDollar(*check, *bill) && check->Check() >= 0 &&
                       check->AssignNumber() >= 0 && check->SaveAll(1, nullptr) >= 0;
    // `CloseAll` runs even if filling or saving failed, and the check is handed out only if both
    // went well.
    return check->CloseAll() >= 0 && saved ? std::move(check) : nullptr;
}
