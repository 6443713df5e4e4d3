// Price rules: whom and what one covers, and the price that it makes.
#include "host/lists/elements.h"
#include "host/lists/internal/fielddefs.h"
#include "host/lists/internal/liststore.h"

using lists::Get;
using lists::PriceRuleRecord;

namespace {

// What a rule names in one of two lists; naming nothing there means everybody or everything.
bool CoversAll(const PriceRuleRecord& rule, EdListTypeType list, EdListTypeType otherList) {
    return std::ranges::none_of(
        rule.scope, [&](const auto& entry) { return entry.first == list || entry.first == otherList; });
}

bool Names(const PriceRuleRecord& rule, const CAbstractEdListElement& element) {
    for (const auto& [list, record] : rule.scope) {
        if (list != element.GetListType() || element.GetRecNum() == 0) continue;
        if (record == element.GetRecNum() || element.IsDescendant({list, record})) return true;
    }
    return false;
}

BalType ChangedPrice(const PriceRuleRecord& rule, const BalType& price) {
    constexpr std::int32_t kPercentageOff = 0, kAmountOff = 1;
    if (rule.change == kPercentageOff) return lists::PriceChangedBy(price, BalNegate(rule.value));
    return rule.change == kAmountOff ? price - rule.value : rule.value;
}

}  // namespace

// A price in cents stays one, unless it is so small that a hundred pieces would cost something else: 10 % off
// five cents are no cent.
BalType lists::PriceChangedBy(const BalType& price, const BalType& percent) {
    constexpr std::int64_t kHundred = 100 * 100'000, kCent = 1000;  // in the units of an amount
    const BalType changed = QtyScale(price, kHundred + percent.GetUnits(), kHundred);
    const BalType inCents = BalRound(changed, 0, 2);
    const bool isClose = 100 * BalAbs(changed - inCents).GetUnits() <= BalAbs(changed).GetUnits();
    return price.GetUnits() % kCent == 0 && isClose ? inCents : changed;
}

Util::TString CPriceRule::GetDesc() const { return Get<PriceRuleRecord>(*this).description; }
DateType32 CPriceRule::GetStartDate() const { return Get<PriceRuleRecord>(*this).start; }

DateType32 CPriceRule::GetEndDate() const {
    const DateType32 end = Get<PriceRuleRecord>(*this).end;
    return end.IsZero() ? HighDate() : end;
}

bool CPriceRule::AppliesTo(const CName& customer) const {
    const auto& rule = Get<PriceRuleRecord>(*this);
    if (IsNotValid() || customer.IsNotValid()) return false;
    return CoversAll(rule, EdListTypeType::Names, EdListTypeType::CustomerTypes) || Names(rule, customer) ||
           Names(rule, customer.GetCustomerType());
}

std::optional<BalType> CPriceRule::GetPrice(const CItem& item) const {
    const auto& rule = Get<PriceRuleRecord>(*this);
    const bool covers = CoversAll(rule, EdListTypeType::Items, EdListTypeType::Categories) ||
                        Names(rule, item) || Names(rule, item.GetCategory());
    if (IsNotValid() || item.IsNotValid() || !covers) return std::nullopt;
    const BalType price = ChangedPrice(rule, item.GetSalesPrice());
    return price.IsNegative() ? BalCreate(0, 0, 0) : price;
}
