/*
 * Groups transaction types in 64-bit masks, in which bit n stands for type n, and answers
 * questions about a type from them. The same masks feed the table of names for SQL, so a type
 * added to a group changes both the answers and the statements. WithTypeNumbers looks for a list
 * in braces, has NumbersOf merge its names into one mask and writes the mask out as numbers.
 * Stored sets of types and sets of link types are separate bit sets with their own limits.
 */
#include "host/journal/transtypes.h"

#include <ranges>

namespace {

// Invoice, type 4, becomes bit 4, the value 16. A type of 64 or more cannot go into these
// constants: the shift would not be a constant expression.
constexpr std::uint64_t SetOf(std::initializer_list<TViewType> types) {
    std::uint64_t set = 0;
    for (const TViewType type : types) set |= std::uint64_t{1} << int(type);
    return set;
}

// The range is tested before the shift, which is undefined for negative counts and from 64 on. A
// type outside it is in no set.
constexpr bool IsIn(std::uint64_t set, TViewType type) {
    return int(type) >= 0 && int(type) < 64 && (set >> int(type) & 1);
}

using enum TViewType;
constexpr std::uint64_t kChecks = SetOf({Check, BillPayment, SalesTaxPayment, Paycheck, LiabilityCheck});
constexpr std::uint64_t kBills = SetOf({Bill, BillCredit, ItemReceipt});
constexpr std::uint64_t kPurchases = kBills | SetOf({CardCharge, Check, CardCredit});
constexpr std::uint64_t kSales = SetOf({Invoice, SalesReceipt, CreditMemo, StatementCharge});
constexpr std::uint64_t kOrders = SetOf({PurchaseOrder, Estimate, SalesOrder});

struct NamedTypes {
    std::string_view name;
    std::uint64_t types;
};
constexpr NamedTypes kNames[] = {
    {"bills", kBills},
    {"checks", kChecks},
    {"orders", kOrders},
    {"purchases", kPurchases},
    {"sales", kSales},
    // They wait for money: on cash basis what settles them counts.
    {"owed", kBills | SetOf({Invoice, CreditMemo, StatementCharge})},
    {"bill", SetOf({Bill})},
    {"bill payment", SetOf({BillPayment})},
    {"check", SetOf({Check})},
    {"credit memo", SetOf({CreditMemo})},
    {"deposit", SetOf({Deposit})},
    {"estimate", SetOf({Estimate})},
    {"invoice", SetOf({Invoice})},
    {"item receipt", SetOf({ItemReceipt})},
    {"journal entry", SetOf({Journal})},
    {"purchase order", SetOf({PurchaseOrder})},
    {"sales order", SetOf({SalesOrder})},
    {"sales receipt", SetOf({SalesReceipt})},
    {"statement charge", SetOf({StatementCharge})},
};

// "(4, 5)" for "invoice, sales receipt"; empty: one of them is unknown.
std::string NumbersOf(std::string_view names) {
    // A mask drops duplicates and sorts: "invoice, sales" gives "(4, 5, 6, 25)". Names are split
    // at exactly a comma and one space.
    std::uint64_t types = 0;
    for (const auto part : std::views::split(names, std::string_view(", "))) {
        const auto* found =
            std::ranges::find(kNames, std::string_view(part.begin(), part.end()), &NamedTypes::name);
        if (found == std::end(kNames)) return {};
        types |= found->types;
    }
    std::string numbers;
    for (int type = 0; type < 64; ++type)
        if (types >> type & 1) numbers += (numbers.empty() ? "(" : ", ") + std::to_string(type);
    return numbers + ")";
}

}  // namespace

TViewBitset::TViewBitset(TViewType type) { set(std::size_t(type)); }

// The last character is bit 0, so "1000" sets bit 3 alone.
TViewBitset::TViewBitset(const Util::TString& text) {
    const std::string_view digits = text;
    for (std::size_t i = 0; i < digits.size(); ++i) set(digits.size() - 1 - i, digits[i] == '1');
}

Util::TString TViewBitset::to_string() const { return Util::TString(bits.to_string()); }

// A number above 126 is ignored, where std::bitset would throw. A negative type, converted to
// std::size_t, is dropped the same way.
TViewBitset& TViewBitset::set(std::size_t n, bool on) {
    if (n < bits.size()) bits.set(n, on);
    return *this;
}

TViewBitset TViewBitset::operator~() const {
    TViewBitset others;
    others.bits = ~bits;
    return others;
}

TViewBitset& TViewBitset::operator&=(const TViewBitset& other) {
    bits &= other.bits;
    return *this;
}

TViewBitset& TViewBitset::operator|=(const TViewBitset& other) {
    bits |= other.bits;
    return *this;
}

// Both ends belong to the range, which is cut to 0 to 63. A last below first gives an empty set.
LinkTypeCrit SetLinkTypeCritBits(int first, int last, int /*unused*/) {
    LinkTypeCrit types;
    for (int type = std::max(first, 0); type <= last && type < int(types.size()); ++type)
        types.set(std::size_t(type));
    return types;
}

bool IsCheckView(TViewType type) { return IsIn(kChecks, type); }

bool TEditViewIsPurchase(TViewType type) { return IsIn(kPurchases | SetOf({PurchaseOrder}), type); }

bool TEditViewHasSalesTaxCharges(TViewType type) { return IsIn(kSales, type); }

bool ViewIsPosting(TViewType type) { return !IsIn(kOrders, type); }

std::string WithTypeNumbers(std::string_view sql) {
    std::string plain;
    // Each round copies the text before the brace and the numbers, then drops what it has read. At
    // an unknown name the whole rest is appended unchanged, later groups included.
    while (true) {
        const std::size_t open = sql.find('{'), close = sql.find('}', open);
        const std::string numbers =
            close == std::string_view::npos ? "" : NumbersOf(sql.substr(open + 1, close - open - 1));
        if (numbers.empty()) return plain.append(sql);
        plain.append(sql.substr(0, open)).append(numbers);
        sql.remove_prefix(close + 1);
    }
}

std::int32_t TViewToFeature(TViewType type) { return 200 + std::int32_t(type); }
