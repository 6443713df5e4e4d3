// Ticking the "pay" box of one open document in a received payment, as the user of its form would.
//
// A row that is paid holds its document's lock until it is unselected. A negative answer is one of the codes
// below, and the row is unchanged then.
#pragma once
#include "host/journal/documents.h"

namespace paymentrow {

inline constexpr HRESULT kDeposited = HRESULT(0x800410AA), kNotEditable = HRESULT(0x80041021);
inline constexpr HRESULT kNegativeAmount = HRESULT(0x80041600), kNothingAvailable = HRESULT(0x80041601);
inline constexpr HRESULT kMoreThanDue = HRESULT(0x80041602), kNothingDue = HRESULT(0x8004161C);

// What another user did to the row's document.
inline constexpr HRESULT kDeleted = HRESULT(0x80041612), kChanged = HRESULT(0x80041613);
inline constexpr HRESULT kLocked = HRESULT(0x80041614), kNotLockable = HRESULT(0x80041615);
inline constexpr HRESULT kSalesOrderLocked = HRESULT(0x80041621), kEstimateLocked = HRESULT(0x80041622);

}  // namespace paymentrow

// Selecting pays what is due, as far as the payment reaches; unselecting pays nothing.
[[nodiscard]] HRESULT SetPaymentRowSelected(CInvoiceTxItem& row, bool selected);
[[nodiscard]] HRESULT ValidatePaymentRowSelected(const CInvoiceTxItem& row, bool selected);
// Pays this amount in place of what the row paid before; zero unselects it.
[[nodiscard]] HRESULT ApplyPaymentToRow(CInvoiceTxItem& row, const BalType& amount);
// A refusal is also reported to the row's payment.
[[nodiscard]] HRESULT LockPaymentRowTransaction(CInvoiceTxItem& row);
