// Amounts as texts, and texts as amounts.
#include <cstdio>

#include "host/foundation/amounts.h"
#include "host/foundation/settings.h"

namespace {

using Util::TString;

constexpr int kDecimals = 5;  // of every amount

enum class Form { Money, Quantity, Percentage };

Form FormOf(const BalType& amount, std::uint32_t flags) {
    if ((flags & kMoneyPercent) != 0 || (amount.GetMbits() & kBalPercent) != 0) return Form::Percentage;
    if ((flags & kMoneyQuantity) != 0 || (amount.GetMbits() & kBalQuantity) != 0) return Form::Quantity;
    return Form::Money;
}

// The digits of a number before any sign or separator is set.
struct Digits {
    std::string all;
    std::size_t decimals;  // how many of them stand behind the point

    std::string_view Whole() const { return std::string_view(all).substr(0, all.size() - decimals); }
    std::string_view Fraction() const { return std::string_view(all).substr(all.size() - decimals); }
    bool IsZero() const { return all.find_first_not_of('0') == std::string::npos; }
    void DropTrailingZeros() {
        for (; decimals > 0 && all.back() == '0'; --decimals) all.pop_back();
    }
};

// The number of hundred-thousandths with so many decimals, divided by 10^shift before it is rounded.
Digits RoundedDigits(std::int64_t units, int decimals, int shift) {
    std::uint64_t size =
        units < 0 ? 0 - static_cast<std::uint64_t>(units) : static_cast<std::uint64_t>(units);
    std::uint64_t step = 1;
    for (int i = decimals; i < kDecimals + shift; ++i) step *= 10;
    size = size / step + (size % step >= step - size % step ? 1 : 0);
    std::string digits = std::to_string(size);
    const auto places = static_cast<std::size_t>(decimals);
    if (digits.size() <= places) digits.insert(0, places + 1 - digits.size(), '0');
    return {std::move(digits), places};
}

Digits DigitsOf(const BalType& amount, Form form, std::uint32_t flags) {
    const std::int64_t units = (amount.GetMbits() & kBalNoValue) != 0 ? 0 : amount.GetUnits();
    if (form == Form::Percentage) return RoundedDigits(units, 1, 0);
    if (form == Form::Money)
        return RoundedDigits(units, (flags & kMoneyNoCents) != 0 ? 0 : 2,
                             (flags & kMoneyThousands) != 0 ? 3 : 0);
    if ((flags & kMoneyTwoDecimals) != 0) return RoundedDigits(units, 2, 0);
    Digits digits = RoundedDigits(units, kDecimals, 0);
    digits.DropTrailingZeros();
    return digits;
}

std::string Grouped(std::string_view whole, std::string_view separator) {
    std::size_t end = (whole.size() + 2) % 3 + 1;
    std::string out(whole.substr(0, end));
    for (; end < whole.size(); end += 3) {
        out += separator;
        out += whole.substr(end, 3);
    }
    return out;
}

std::string Signed(const std::string& number, std::uint32_t flags) {
    if ((flags & kMoneyPlain) != 0) return "-" + number;
    if ((flags & kMoneyParentheses) != 0) return "(" + number + ")";
    if ((flags & kMoneyTrailingMinus) != 0) return number + "-";
    return "-" + number;
}

BalType ReadAmount(const TString& text, int kind) {
    const std::string_view point = GetRegionalFormat().decimalPoint;
    const std::string_view in = text;
    __int128 units = 0;
    constexpr __int128 kTooLarge = __int128(1) << 100;
    int decimals = -1;  // -1: before the decimal point
    bool negative = false, anyDigit = false, roundUp = false;
    for (std::size_t i = 0; i < in.size(); ++i) {
        const char c = in[i];
        if (c >= '0' && c <= '9') {
            anyDigit = true;
            if (decimals == kDecimals) roundUp = c >= '5';
            if (decimals < kDecimals && units < kTooLarge) units = units * 10 + (c - '0');
            if (decimals >= 0) ++decimals;
        } else if (c == '-' || c == '(') {
            negative = true;
        } else if (decimals < 0 && !point.empty() && in.substr(i).starts_with(point)) {
            decimals = 0;
        }
    }
    BalType amount;
    amount.SetKind(kind);
    if (!anyDigit) return amount;
    for (int i = std::max(decimals, 0); i < kDecimals; ++i) units *= 10;
    units += roundUp;
    constexpr std::int64_t kLargest = std::numeric_limits<std::int64_t>::max();
    amount.SetFromUnits(units > kLargest ? kLargest : static_cast<std::int64_t>(units));
    if (units > kLargest) amount.SetMbits(amount.GetMbits() | kBalOverflow);
    amount.SetSign(negative);
    return amount;
}

}  // namespace

Util::TString Money2Str(const BalType& amount, std::uint32_t flags) {
    if ((amount.GetMbits() & kBalOverflow) != 0) return "*****.**";
    const bool hasValue = (amount.GetMbits() & kBalNoValue) == 0;
    if ((flags & kMoneyHideZero) != 0 && (!hasValue || amount.IsZero())) return {};

    const Form form = FormOf(amount, flags);
    const Digits digits = DigitsOf(amount, form, flags);
    const bool plain =
        (flags & kMoneyPlain) != 0 || (form == Form::Money && (flags & kMoneyTwoDecimals) != 0);
    const RegionalFormat& region = GetRegionalFormat();
    const std::string_view separator = region.groupSeparator;
    std::string number = plain ? std::string(digits.Whole()) : Grouped(digits.Whole(), separator);
    if (digits.decimals > 0) number += region.decimalPoint;
    number += digits.Fraction();
    if (form == Form::Percentage) number += '%';
    if (amount.IsNegative() && !digits.IsZero()) number = Signed(number, flags);
    return number;
}

Util::TString MoneyRange2Str(const BalType& from, const BalType& to, std::uint32_t flags) {
    return Money2Str(from, flags) + " - " + Money2Str(to, flags);
}

BalType String2Bal(const Util::TString& text) { return ReadAmount(text, 0); }
BalType String2Qnty(const Util::TString& text) { return ReadAmount(text, 1); }

Util::TString Float2String(double number, int decimals) {
    char text[400];
    std::snprintf(text, sizeof text, "%.*f", std::clamp(decimals, 0, 20), number);
    std::string out = text;
    if (out.find('.') != std::string::npos) {
        out.erase(out.find_last_not_of('0') + 1);
        if (out.back() == '.') out.pop_back();
    }
    return TString(std::string_view(out == "-0" ? "0" : out));
}

Util::TString GetCurrencyString(const Util::TString& symbol) {
    constexpr std::array<std::pair<std::string_view, const char*>, 4> kNames{
        {{"$", "Dollar"}, {"€", "Euro"}, {"£", "Pound"}, {"¥", "Yen"}}};
    for (const auto& [sign, name] : kNames)
        if (symbol == sign) return name;
    return symbol;
}

DMBalType::DMBalType(const BalType& itsAmount) : amount(itsAmount) {}

Util::TString DMBalType::GetString() const {
    const Digits digits = DigitsOf(amount, Form::Quantity, 0);
    std::string out = amount.IsNegative() && !digits.IsZero() ? "-" : "";
    out += digits.Whole();
    if (digits.decimals > 0) out += '.';
    out += digits.Fraction();
    return out;
}
