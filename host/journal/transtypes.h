#pragma once
#include "host/foundation/texts.h"
// transaction types; stored in filters and snapshots: numbers are frozen
enum class TViewType : std::int32_t {
    Any = 0,
    CardCharge = 1,
    Deposit = 2,
    Check = 3,
    Invoice = 4,
    SalesReceipt = 5,
    CreditMemo = 6,
    Payment = 7,
    Journal = 8,
    Bill = 9,
    ByTransaction = 10,  // 10: only an argument, "whatever type it has"
    CardCredit = 11,
    BillCredit = 12,
    CardRefund = 13,
    BillPayment = 14,
    BillCardPayment = 15,
    SalesTaxPayment = 16,
    PurchaseOrder = 17,
    InventoryAdjustment = 18,
    ItemReceipt = 19,
    Paycheck = 20,
    LiabilityCheck = 21,
    YtdAdjustment = 22,
    LiabilityAdjustment = 23,
    Estimate = 24,
    StatementCharge = 25,
    Transfer = 26,
    SalesOrder = 27,
    BuildAssembly = 29,
    InventoryTransfer = 36
};
// 28, 30, 31, 32 are payroll companions of 23 and 21: kept in stored sets, never written here. 33 to 35, 37:
// unused.

// set of transaction types; bit n = TViewType n, n from 0 to 126
class TViewBitset {
public:
    TViewBitset() = default;
    explicit TViewBitset(TViewType type);
    // as written by to_string; other characters count as 0
    explicit TViewBitset(const Util::TString& text);
    // 127 characters '0' or '1', bit 126 first. Stored
    Util::TString to_string() const;
    TViewBitset& set(std::size_t n, bool on = true);
    bool test(std::size_t n) const;
    bool any() const;
    bool none() const;
    std::size_t count() const;
    TViewBitset operator~() const;
    TViewBitset& operator&=(const TViewBitset&);
    TViewBitset& operator|=(const TViewBitset&);
    bool operator==(const TViewBitset&) const = default;
};

enum class TActionType : std::int16_t {
    None = 0,
    Added = 1,
    Changed = 2,
    Voided = 3,
    Deleted = 4,
    Unvoided = 5
};

enum class LinkTypeType : std::int32_t {  // meanings defined here
    // a payment settles an invoice, a statement charge, or a journal line on receivables
    Payment = 2,
    BillPayment = 3,    // a bill payment settles a bill
    PrepaymentUse = 4,  // part of a prepayment is used up, through a journal entry
    // a credit memo or vendor credit settles an invoice or bill; a refund settles a credit
    Credit = 5,
    Deposited = 15,   // money from undeposited funds goes into a deposit
    Received = 18,    // purchase order -> item receipt or bill
    Estimated = 19,   // estimate -> invoice
    OrderedFor = 20,  // sales order -> purchase order
    Invoiced = 21,    // sales order -> invoice
    Prepaid = 28,     // sales order or estimate <- prepayment
    Billable = 29
};  // cost of a bill or check -> invoice
inline bool IsInternalLink(LinkTypeType t) { return t == LinkTypeType(16); }  // none is written here
using LinkTypeCrit = std::bitset<64>;
LinkTypeCrit SetLinkTypeCritBits(int first, int last, int unused);  // (0, 30, 0) = all types

bool IsCheckView(TViewType);                  // 3, 14, 16, 20, 21
bool TEditViewIsPurchase(TViewType);          // 1, 3, 9, 11, 12, 17, 19
bool TEditViewHasSalesTaxCharges(TViewType);  // 4, 5, 6, 25
bool ViewIsPosting(TViewType);                // all but 17, 24, 27
// permission number of the type: 200 + type; host/shell knows them
std::int32_t TViewToFeature(TViewType);
