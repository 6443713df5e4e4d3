/*
 * Decides whether a list element belongs to one of the fixed groups of its list, and supplies the
 * words shown for groups and lists. A group is known by list and code together, as the same code
 * means something else in another list: 3 is all balance sheet accounts, all customers and jobs,
 * or all service items. Accounts are looked up by account type first and by kind second, and
 * special accounts then add rules of their own. IsInGroup judges a whole element, whereas
 * CanHoldKind sees only a kind, so where a group depends on more than that its yes means
 * "possibly".
 */
#include "host/criteria/internal/critgroups.h"

#include "host/lists/elements.h"
#include "host/shell/preferences.h"

namespace criteria {
namespace {

// Packs kind numbers into a mask, bit n for kind n: Bits({0, 1, 5}) gives 1 + 2 + 32 = 35. A kind
// must lie between 0 and 31, since the mask has no other bits.
constexpr std::uint32_t Bits(std::initializer_list<int> kinds) {
    std::uint32_t bits = 0;
    for (int kind : kinds) bits |= 1u << kind;
    return bits;
}

struct AccountGroup {
    std::uint32_t code;
    AccntTypeType group;
    const char* text;
};

// Searched before kKindGroups for membership, kinds and texts alike, so a code entered here hides
// an equal account code there. Account codes must therefore be unique across both tables.
constexpr AccountGroup kAccountGroups[] = {
    {3, AccntTypeType::BalanceSheet, "All balance sheet accounts"},
    {4, AccntTypeType::Assets, "All assets"},
    {5, AccntTypeType::CurrentAssets, "All current assets"},
    {6, AccntTypeType::Bank, "All bank accounts"},
    {7, AccntTypeType::Receivable, "All accounts receivable"},
    {8, AccntTypeType::OtherCurrentAsset, "All other current assets"},
    {9, AccntTypeType::FixedAsset, "All fixed assets"},
    {10, AccntTypeType::OtherAsset, "All other assets"},
    {11, AccntTypeType::LiabilitiesAndEquity, "All liabilities and equity with net income"},
    {12, AccntTypeType::Liabilities, "All liabilities"},
    {13, AccntTypeType::CurrentLiabilities, "All current liabilities"},
    {14, AccntTypeType::Payable, "All accounts payable"},
    {15, AccntTypeType::CreditCard, "All credit cards"},
    {16, AccntTypeType::OtherCurrentLiability, "All other current liabilities"},
    {17, AccntTypeType::LongTermLiability, "All long-term liabilities"},
    {18, AccntTypeType::EquityGroup, "All equity with net income"},
    {19, AccntTypeType::Equity, "All equity accounts"},
    {20, AccntTypeType::IncomeAndExpense, "All income and expense accounts"},
    {21, AccntTypeType::OrdinaryIncomeExpense, "All ordinary income and expense accounts"},
    {22, AccntTypeType::GrossProfit, "All income and cost of goods sold"},
    {23, AccntTypeType::Income, "All income"},
    {24, AccntTypeType::CostOfGoodsSold, "All cost of goods sold"},
    {25, AccntTypeType::Expense, "All expenses"},
    {26, AccntTypeType::OtherIncomeExpense, "All other income and expense"},
    {27, AccntTypeType::OtherIncome, "All other income"},
    {28, AccntTypeType::OtherExpense, "All other expense"},
    {30, AccntTypeType::AllIncome, "All income accounts"},
};

// Groups by kinds, which no account group names.
struct KindGroup {
    EdListTypeType list;
    std::uint32_t code;
    // A mask of 0 says that the kind does not decide. CanHoldKind then admits every kind, and
    // membership needs a rule of its own for that code, because no bit can ever match.
    std::uint32_t kinds;  // bit n = kind n
    const char* text;
};

// The first entry that fits both list and code wins, so each pair may appear only once. The
// ~Bits({4}) of the items sets every bit but 4, so a new kind of item would join that group
// without a change here.
constexpr KindGroup kKindGroups[] = {
    {EdListTypeType::Accnts, kForecastAccounts, Bits({0, 1, 5}), "All accounts of the cash flow forecast"},
    {EdListTypeType::Accnts, 31, Bits({11, 12, 14}), "All cost and expense accounts"},
    {EdListTypeType::Accnts, kOrdinaryAccounts, 0, "All accounts but those of orders, estimates and stock"},
    {EdListTypeType::Accnts, kPayrollAccounts, 0, "All payroll accounts"},
    {EdListTypeType::Accnts, kCashAccounts, Bits({0}), "All cash accounts"},
    {EdListTypeType::Accnts, kMoneyAccounts, Bits({0, 1, 5, 6}),
     "All accounts that documents are paid from or into"},
    {EdListTypeType::Accnts, kPurchaseOrderAccount, 0, "All purchase orders"},
    {EdListTypeType::Accnts, k1099Accounts, Bits({2, 3, 4, 11, 12, 14}), "All accounts allowed for 1099"},
    {EdListTypeType::Names, 3, Bits({0}), "All customers and jobs"},
    {EdListTypeType::Names, 4, Bits({1}), "All vendors"},
    {EdListTypeType::Names, 5, Bits({2}), "All employees"},
    {EdListTypeType::Names, 6, Bits({3}), "All other names"},
    {EdListTypeType::Items, 3, Bits({0}), "All service items"},
    {EdListTypeType::Items, 4, Bits({1}), "All inventory parts"},
    {EdListTypeType::Items, 5, Bits({3}), "All non-inventory parts"},
    {EdListTypeType::Items, 6, Bits({5}), "All other charges"},
    {EdListTypeType::Items, 7, Bits({8}), "All discounts"},
    {EdListTypeType::Items, 8, Bits({0, 1, 2, 3, 5, 8}), "All items sold or purchased"},
    {EdListTypeType::Items, 9, Bits({10, 11}), "All sales tax items"},
    {EdListTypeType::Items, 10, Bits({9}), "All payments"},
    {EdListTypeType::Items, 11, Bits({2}), "All assemblies"},
    {EdListTypeType::Items, 12, Bits({1, 2}), "All inventory items"},
    {EdListTypeType::Items, 13, Bits({4}), "All fixed assets"},
    {EdListTypeType::Items, 14, ~Bits({4}), "All items but fixed assets"},
    {EdListTypeType::SalesTaxCodes, 3, 0, "All non-taxable codes"},
    {EdListTypeType::SalesTaxCodes, 4, 0, "All taxable codes"},
    {EdListTypeType::PayItems, 13, 0, "All salary items"},
    {EdListTypeType::PayItems, 14, 0, "All hourly wage items"},
};

// Null means that the list has no entry for the code; callers turn that into "not a member" or an
// empty text. The pointer leads into the constant table and stays valid.
const KindGroup* FindKindGroup(EdListTypeType list, std::uint32_t code) {
    for (const KindGroup& group : kKindGroups) {
        if (group.list == list && group.code == code) return &group;
    }
    return nullptr;
}

// Goes by the accounts that the payroll preferences name, not by the type of the account: being
// listed under one of the three getters is enough. The answer can thus change with the preferences
// while the account stays the same.
bool IsPayrollAccount(const CAccnt& account) {
    return std::ranges::any_of(
        std::array{&PrefsTag::GetPRWage, &PrefsTag::GetPRWH, &PrefsTag::GetPRTax},
        [&](auto getter) { return std::ranges::count(PayrollAccounts(getter), account) != 0; });
}

bool IsInAccountGroup(const CAccnt& account, std::uint32_t code) {
    using enum SpecialAccountTypeType;
    for (const AccountGroup& group : kAccountGroups) {
        if (group.code == code) return DoAccntTypesMatch(account.GetType(), group.group);
    }
    const KindGroup* group = FindKindGroup(EdListTypeType::Accnts, code);
    // The shift binds tighter than the &, so this reads one bit of the mask: for code 31 with
    // kinds 11, 12 and 14, kind 12 gives 1 and kind 13 gives 0. It is false without an entry and
    // for a mask of 0, which is why the codes with such masks have their own cases below.
    const bool isOfKind = group && (group->kinds >> account.GetKind() & 1u) != 0;
    switch (code) {
        case kOrdinaryAccounts:
            return !account.IsSpecial(PurchaseOrders) && !account.IsSpecial(Estimates) &&
                   !account.IsSpecial(SalesOrders) && !account.IsSpecial(InventoryAsset);
        case kPayrollAccounts:
            return IsPayrollAccount(account);
        case kPurchaseOrderAccount:
            return account.IsSpecial(PurchaseOrders);
        case kForecastAccounts:
        case kCashAccounts:
        case kMoneyAccounts:
            // Undeposited funds belongs to these three groups whatever its kind. CanHoldKind makes
            // the matching allowance, and the two lists of codes have to stay the same.
            return isOfKind || account.IsSpecial(UndepositedFunds);
        case k1099Accounts:
            // The mask alone would be too wide here: both special accounts stay out even when
            // their kind is in it.
            return isOfKind && !account.IsSpecial(UndepositedFunds) && !account.IsSpecial(InventoryAsset);
        default:
            return isOfKind;
    }
}

}  // namespace

bool IsInGroup(const CAbstractEdListElement& element, std::uint32_t code) {
    switch (element.GetListType()) {
        case EdListTypeType::Accnts:
            return IsInAccountGroup(CAccnt(element), code);
        case EdListTypeType::SalesTaxCodes:
            // Code 3 wants the taxable flag false and code 4 wants it true. Other codes fail
            // before the element is examined.
            return (code == 3 || code == 4) && CSalesTaxCode(element).GetIsTaxable() == (code == 4);
        case EdListTypeType::PayItems:
            // For payroll items the table supplies texts and the answer of CanHoldKind; membership
            // itself is decided by the payroll function.
            return WZPPayItemInCrit(CCPayItem(element), int(code));
        default:
            break;
    }
    const KindGroup* group = FindKindGroup(element.GetListType(), code);
    return group && (group->kinds >> element.GetKind() & 1u) != 0;
}

bool CanHoldKind(EdListTypeType list, std::uint32_t code, std::int32_t kind) {
    if (list == EdListTypeType::Accnts) {
        for (const AccountGroup& group : kAccountGroups) {
            // An account kind is read as an account type here, and a code found in this table is
            // settled without looking at the masks.
            if (group.code == code) return DoAccntTypesMatch(AccntTypeType(kind), group.group);
        }
        const bool holdsUndeposited =
            code == kForecastAccounts || code == kCashAccounts || code == kMoneyAccounts;
        // Undeposited funds is let in by its special mark, not by the mask. Without this line a
        // caller that rules out kinds first would lose an account that IsInAccountGroup accepts.
        if (holdsUndeposited && AccntTypeType(kind) == AccntTypeType::OtherCurrentAsset) return true;
    }
    const KindGroup* group = FindKindGroup(list, code);
    // No entry gives false, a mask of 0 gives true for any kind: payroll items with code 13 may be
    // of every kind as far as this function can tell.
    return group && (group->kinds == 0 || (group->kinds >> kind & 1u) != 0);
}

Util::TString GroupText(EdListTypeType list, std::uint32_t code) {
    if (list == EdListTypeType::Accnts) {
        for (const AccountGroup& group : kAccountGroups) {
            if (group.code == code) return group.text;
        }
    }
    const KindGroup* group = FindKindGroup(list, code);
    return group ? group->text : "";
}

// The option matters for names only, where it narrows the words to one kind of name.
ListWords WordsOf(EdListTypeType list, std::uint8_t option) {
    using enum EdListTypeType;
    static constexpr ListWords kKindsOfNames[] = {{"name", "names"},
                                                  {"customer or job", "customers and jobs"},
                                                  {"vendor", "vendors"},
                                                  {"employee", "employees"},
                                                  {"other name", "other names"}};
    static constexpr std::pair<EdListTypeType, ListWords> kLists[] = {
        {Accnts, {"account", "accounts"}},
        {Items, {"item", "items"}},
        {Classes, {"class", "classes"}},
        {Terms, {"terms", "terms"}},
        {ShipMethods, {"shipping method", "shipping methods"}},
        {CustomerTypes, {"customer type", "customer types"}},
        {VendorTypes, {"vendor type", "vendor types"}},
        {PayMethods, {"payment method", "payment methods"}},
        {PayItems, {"payroll item", "payroll items"}},
        {JobTypes, {"job type", "job types"}},
        {SalesReps, {"sales rep", "sales reps"}},
        {PriceLevels, {"price level", "price levels"}},
        {SalesTaxCodes, {"sales tax code", "sales tax codes"}},
        {Vehicles, {"vehicle", "vehicles"}},
        {WorkersCompCodes, {"workers comp code", "workers comp codes"}},
        {Units, {"unit", "units"}},
        {Currencies, {"currency", "currencies"}},
        {Sites, {"site", "sites"}},
        {Categories, {"category", "categories"}},
        {CustomStyles, {"form style", "form styles"}},
    };
    // An option beyond the table falls back to the general words: 2 gives "vendor", while 5 gives
    // "name" like 0.
    if (list == Names) return kKindsOfNames[option < std::size(kKindsOfNames) ? option : 0];
    for (const auto& [type, words] : kLists) {
        if (type == list) return words;
    }
    // Lists without words of their own still get something readable, so callers need not test for
    // an empty result.
    return {"entry", "entries"};
}

}  // namespace criteria
