/*
 * A tick, a direct amount and the binder's callbacks all end in `ApplyPaymentToRow`, the one place
 * that stores a row's payment. `SetPaymentRowSelected` checks that the payment can be edited, lets
 * `Select` work out the amount from what is due and what is available, and refreshes the owner's
 * totals. Before a positive amount is stored, the row's document must be locked. The row's `lock`,
 * `payment` and `selected` change together, so they should not be set one by one from elsewhere.
 */
#include "testsupport/paymentrow.h"

#include "testsupport/txneditunittestutil.h"

using namespace paymentrow;

namespace {

// Such a row takes a prepayment: all of the payment, whatever the order is worth.
bool IsOrder(const CInvoiceTxItem& row) {
    return row.view == TViewType::SalesOrder || row.view == TViewType::Estimate;
}

// With 100 due and a second adjustment of 10, 90 remain to be paid.
BalType Remaining(const CInvoiceTxItem& row) { return row.amountDue - row.secondAdjustment; }

HRESULT CheckEditable(const CReceivedPayment& payment) {
    constexpr int kSettledByDeposit = 2;
    if (payment.GetEditState() == kSettledByDeposit) return kDeposited;
    return payment.IsEditable() ? S_OK : kNotEditable;
}

// Goes through the public function so that each row also gives up its payment and, where it can,
// its lock. The first refusal stops the loop, and rows already unselected stay so. The recursion
// ends here because unselecting does not lead back to `Select`.
HRESULT UnselectOthers(const CInvoiceTxItem& row) {
    for (const auto& other : row.owner->InvoiceRows()) {
        if (other.get() == &row) continue;
        if (const HRESULT status = SetPaymentRowSelected(*other, false); status < 0) return status;
    }
    return S_OK;
}

HRESULT Select(CInvoiceTxItem& row) {
    const CReceivedPayment& payment = *row.owner;
    if (IsOrder(row) && payment.GetKind() == int(TViewType::Payment)) {
        if (const HRESULT status = UnselectOthers(row); status < 0) return status;
    }
    if (const HRESULT status = ValidatePaymentRowSelected(row, true); status < 0) return status;
    // Read after the other rows were unselected, as the amount must reflect what they gave back.
    // With 90 remaining and 60 available an invoice gets 60, or the full 90 if the payment
    // calculates its own amount.
    const BalType available = payment.GetAvailable();
    if (!IsOrder(row)) {
        const bool paysAll = Remaining(row) < available || payment.GetIsAutoCalculateAmount();
        return ApplyPaymentToRow(row, paysAll ? Remaining(row) : available);
    }
    const HRESULT status = ApplyPaymentToRow(row, available);
    // `ApplyPaymentToRow` leaves a row unselected when the amount is zero, but an order counts as
    // selected even if nothing was available.
    if (status >= 0) row.selected = true;
    return status;
}

// Open lists hear of a document that has changed or gone.
HRESULT TellWhyNotLocked(const CInvoiceTxItem& row, std::int32_t lockStatus) {
    enum { kChangedSinceRead = 2, kHeld = 3, kGone = 5 };
    switch (lockStatus) {
        // In this case and in `kGone` the lists are told, since what they show is out of date. A
        // lock held elsewhere changes nothing for them.
        case kChangedSinceRead:
            PostMUTargChanged(row.transactionId, row.view);
            return kChanged;
        case kHeld:
            if (row.view == TViewType::SalesOrder) return kSalesOrderLocked;
            return row.view == TViewType::Estimate ? kEstimateLocked : kLocked;
        case kGone:
            PostMUTargDeleted(row.transactionId, row.view);
            return kDeleted;
        default:
            return kNotLockable;
    }
}

// The binder's three callbacks.
HRESULT SetBound(CInvoiceTxItem* row, const unsigned char& value, CBFunctor0 /*caller*/) {
    return SetPaymentRowSelected(*row, value != 0);
}
unsigned char GetBound(CInvoiceTxItem* row) { return row->selected; }
HRESULT ValidateBound(CInvoiceTxItem* row, const unsigned char& value) {
    return ValidatePaymentRowSelected(*row, value != 0);
}

}  // namespace

HRESULT LockPaymentRowTransaction(CInvoiceTxItem& row) {
    constexpr std::uint32_t kAnyVersion = 0;  // a payment does not keep the write counts of its rows
    // A row that already holds its lock keeps it, so a paid row can be given another amount
    // without a second attempt.
    if (row.lock) return S_OK;
    LockReturnInfoType& result = row.owner->lockResult;
    row.lock = TransLock::AcquireLock(result, row.lineId, kAnyVersion, row.transactionId, row.view);
    if (row.lock) return S_OK;
    const HRESULT refusal = TellWhyNotLocked(row, result.status);
    row.owner->ReportError(refusal);
    return refusal;
}

// A payment that calculates its amount sums up its rows by itself; setting the amount would end that.
HRESULT ApplyPaymentToRow(CInvoiceTxItem& row, const BalType& amount) {
    if (const HRESULT status = CheckEditable(*row.owner); status < 0) return status;
    if (amount.IsNegative()) return kNegativeAmount;
    if (amount.IsPositive() && amount > row.amountDue) return kMoreThanDue;
    // Zero needs no lock, so unselecting cannot fail because somebody else holds the document.
    const HRESULT status = amount.IsPositive() ? LockPaymentRowTransaction(row) : S_OK;
    if (status >= 0) {
        row.payment = amount;
        row.selected = amount.IsPositive();
        // A row without payment but with a first adjustment keeps its lock.
        if (!row.selected && row.firstAdjustment.IsZero()) row.lock.reset();
    }
    // The owner also hears of a failed lock, and its answer is the final one. The refusals above
    // return without telling it.
    return row.owner->InvoicePaymentChanged(status, row);
}

HRESULT ValidatePaymentRowSelected(const CInvoiceTxItem& row, bool selected) {
    if (!selected || row.selected || IsOrder(row)) return S_OK;
    const BalType available = row.owner->GetAvailable();
    if (available.IsNegative()) return kNegativeAmount;
    // A payment that calculates its amount may have nothing available yet, because its amount
    // follows from the rows.
    if (!row.owner->GetIsAutoCalculateAmount() && !available.IsPositive()) return kNothingAvailable;
    return Remaining(row).IsZero() ? kNothingDue : S_OK;
}

HRESULT SetPaymentRowSelected(CInvoiceTxItem& row, bool selected) {
    if (const HRESULT status = CheckEditable(*row.owner); status < 0) return status;
    if (selected == row.selected) return S_OK;
    const HRESULT status = selected ? Select(row) : ApplyPaymentToRow(row, BalCreate(0, 0, 0));
    // The totals are refreshed after a refusal too, as `Select` may already have unselected other
    // rows.
    row.owner->RefreshTotals(true);
    return status;
}

std::unique_ptr<TxnEditUnitTestUtil::PaymentRowBinder> TxnEditUnitTestUtil::MakePaymentRowBinder(
    CInvoiceTxItem& row) {
    using Value = const unsigned char&;
    // The callbacks keep the row's address, so the row must outlive the binder.
    return std::make_unique<PaymentRowBinder>(CBFunctor2wRet<Value, CBFunctor0, HRESULT>(&row, &SetBound),
                                              CBFunctor0wRet<unsigned char>(&row, &GetBound),
                                              CBFunctor1wRet<Value, HRESULT>(&row, &ValidateBound));
}
