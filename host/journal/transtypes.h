// What kinds of transactions there are, which of them belong together, and what links them.
//
// Types are stored in filters, snapshots and the company file: their numbers are frozen.
#pragma once
#include "host/foundation/texts.h"

// 28, 30, 31 and 32 are payroll companions of 23 and 21: kept in stored sets, never written here. 33 to 35
// and 37 are unused.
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
    ByTransaction = 10,  // only an argument: "whatever type it has"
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

// A set of transaction types; bit n stands for the type n, from 0 to 126.
class TViewBitset {
public:
    TViewBitset() = default;
    explicit TViewBitset(TViewType type);
    // A text as written by to_string; other characters count as 0.
    explicit TViewBitset(const Util::TString& text);

    // 127 characters '0' or '1', bit 126 first. This form is stored.
    Util::TString to_string() const;

    TViewBitset& set(std::size_t n, bool on = true);
    bool test(std::size_t n) const { return n < bits.size() && bits[n]; }
    bool any() const { return bits.any(); }
    bool none() const { return bits.none(); }
    std::size_t count() const { return bits.count(); }
    TViewBitset operator~() const;
    TViewBitset& operator&=(const TViewBitset& other);
    TViewBitset& operator|=(const TViewBitset& other);
    bool operator==(const TViewBitset&) const = default;

private:
    std::bitset<127> bits;
};

enum class TActionType : std::int16_t {
    None = 0,
    Added = 1,
    Changed = 2,
    Voided = 3,
    Deleted = 4,
    Unvoided = 5
};

enum class LinkTypeType : std::int32_t {
    Payment = 2,        // a payment settles an invoice, a statement charge, or a journal line on receivables
    BillPayment = 3,    // a bill payment settles a bill
    PrepaymentUse = 4,  // part of a prepayment is used up, through a journal entry
    Credit = 5,       // a credit memo or vendor credit settles an invoice or bill; a refund settles a credit
    Deposited = 15,   // money from undeposited funds goes into a deposit
    Received = 18,    // purchase order -> item receipt or bill
    Estimated = 19,   // estimate -> invoice
    OrderedFor = 20,  // sales order -> purchase order
    Invoiced = 21,    // sales order -> invoice
    Prepaid = 28,     // sales order or estimate <- prepayment
    Billable = 29     // cost of a bill or check -> invoice
};

// Links that no report shows; none is written here.
inline bool IsInternalLink(LinkTypeType type) { return type == LinkTypeType(16); }

// The link types from first to last; (0, 30, 0) are all of them. The third argument has no meaning.
using LinkTypeCrit = std::bitset<64>;
LinkTypeCrit SetLinkTypeCritBits(int first, int last, int unused);

bool IsCheckView(TViewType type);                  // writes a check
bool TEditViewIsPurchase(TViewType type);          // buys something
bool TEditViewHasSalesTaxCharges(TViewType type);  // charges sales tax
bool ViewIsPosting(TViewType type);                // all but orders and estimates

// Names of types and of groups of them stand for their numbers in every DBMgr::Statement: "view IN {sales}"
// is "view IN (4, 5, 6, 25)", and {invoice, bills} one set of both. An unknown name stays, and the statement
// fails.
std::string WithTypeNumbers(std::string_view sql);

// The permission number of a type, which host/shell knows.
std::int32_t TViewToFeature(TViewType type);
