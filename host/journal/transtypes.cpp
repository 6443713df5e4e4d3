#include "host/journal/transtypes.h"

namespace {

constexpr std::uint64_t SetOf(std::initializer_list<TViewType> types) {
    std::uint64_t set = 0;
    for (const TViewType type : types) set |= std::uint64_t{1} << int(type);
    return set;
}

constexpr bool IsIn(std::uint64_t set, TViewType type) {
    return int(type) >= 0 && int(type) < 64 && (set >> int(type) & 1);
}

using enum TViewType;
constexpr std::uint64_t kChecks = SetOf({Check, BillPayment, SalesTaxPayment, Paycheck, LiabilityCheck});
constexpr std::uint64_t kPurchases =
    SetOf({CardCharge, Check, Bill, CardCredit, BillCredit, PurchaseOrder, ItemReceipt});
constexpr std::uint64_t kTaxed = SetOf({Invoice, SalesReceipt, CreditMemo, StatementCharge});
constexpr std::uint64_t kOrders = SetOf({PurchaseOrder, Estimate, SalesOrder});

}  // namespace

TViewBitset::TViewBitset(TViewType type) { set(std::size_t(type)); }

TViewBitset::TViewBitset(const Util::TString& text) {
    const std::string_view digits = text;
    for (std::size_t i = 0; i < digits.size(); ++i) set(digits.size() - 1 - i, digits[i] == '1');
}

Util::TString TViewBitset::to_string() const { return Util::TString(bits.to_string()); }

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

LinkTypeCrit SetLinkTypeCritBits(int first, int last, int /*unused*/) {
    LinkTypeCrit types;
    for (int type = std::max(first, 0); type <= last && type < int(types.size()); ++type)
        types.set(std::size_t(type));
    return types;
}

bool IsCheckView(TViewType type) { return IsIn(kChecks, type); }

bool TEditViewIsPurchase(TViewType type) { return IsIn(kPurchases, type); }

bool TEditViewHasSalesTaxCharges(TViewType type) { return IsIn(kTaxed, type); }

bool ViewIsPosting(TViewType type) { return !IsIn(kOrders, type); }

std::int32_t TViewToFeature(TViewType type) { return 200 + std::int32_t(type); }
