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

// A number without its sign: so many of its digits stand behind the point.
struct Decimal {
    std::uint64_t digits;
    std::size_t decimals;
};

// The number of hundred-thousandths with so many decimals, divided by 10^shift before it is rounded.
Decimal Rounded(std::int64_t units, int decimals, int shift) {
    const std::uint64_t size =
        units < 0 ? 0 - static_cast<std::uint64_t>(units) : static_cast<std::uint64_t>(units);
    std::uint64_t step = 1;
    for (int i = decimals; i < kDecimals + shift; ++i) step *= 10;
    const std::uint64_t rest = size % step;
    return {size / step + (rest >= step - rest ? 1 : 0), static_cast<std::size_t>(decimals)};
}

Decimal WithoutTrailingZeros(Decimal number, std::size_t kept = 0) {
    for (; number.decimals > kept && number.digits % 10 == 0; --number.decimals) number.digits /= 10;
    return number;
}

Decimal DecimalOf(const BalType& amount, Form form, std::uint32_t flags) {
    const std::int64_t units = !HasValue(amount) ? 0 : amount.GetUnits();
    // A share is rounded. A rate, such as that of a tax, is said as it is.
    if (form == Form::Percentage)
        return (flags & kMoneyPercent) != 0 ? Rounded(units, 1, 0)
                                            : WithoutTrailingZeros(Rounded(units, kDecimals, 0), 1);
    if (form == Form::Money)
        return Rounded(units, (flags & kMoneyNoCents) != 0 ? 0 : 2, (flags & kMoneyThousands) != 0 ? 3 : 0);
    // A price has cents, and more where one piece costs less than one.
    return WithoutTrailingZeros(Rounded(units, kDecimals, 0), (flags & kMoneyTwoDecimals) != 0 ? 2 : 0);
}

std::string Written(Decimal number, std::string_view point, std::string_view groupSeparator) {
    std::string text = std::to_string(number.digits);
    if (text.size() <= number.decimals) text.insert(0, number.decimals + 1 - text.size(), '0');
    std::size_t at = text.size() - number.decimals;
    if (number.decimals > 0) text.insert(at, point);
    for (; at > 3 && !groupSeparator.empty(); at -= 3) text.insert(at - 3, groupSeparator);
    return text;
}

std::string Signed(const std::string& number, std::uint32_t flags) {
    if ((flags & kMoneyPlain) != 0) return "-" + number;
    if ((flags & kMoneyParentheses) != 0) return "(" + number + ")";
    if ((flags & kMoneyTrailingMinus) != 0) return number + "-";
    return "-" + number;
}

// What users write around a number and what tells nothing about it.
constexpr std::string_view kPassedOver[] = {" ", "\t", "\u00a0", "\u202f", "+", ")",
                                            "%", "$",  "€",      "£",      "¥", "₹"};
constexpr std::string_view kBlanks[] = {" ", "\u00a0", "\u202f"};

// The one of these that the text begins with; empty: none.
std::string_view StartOf(std::string_view text, std::span<const std::string_view> known) {
    const auto found =
        std::ranges::find_if(known, [&](std::string_view one) { return text.starts_with(one); });
    return found == known.end() ? std::string_view() : *found;
}

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// Reads a number from left to right. What cannot belong to it makes it none at all, never another one.
class AmountReader {
public:
    explicit AmountReader(std::string_view text) : rest(text) {}

    bool Read() {
        while (!rest.empty()) {
            const std::size_t length = ReadNext();
            if (length == 0) return false;
            rest.remove_prefix(length);
        }
        return anyDigit && IsGroupWhole();
    }

    BalType Amount(int kind) const {
        constexpr std::int64_t kLargest = std::numeric_limits<std::int64_t>::max();
        __int128 whole = units;
        for (int i = std::max(decimals, 0); i < kDecimals; ++i) whole *= 10;
        whole += roundUp;
        BalType amount;
        amount.SetKind(kind);
        amount.SetFromUnits(whole > kLargest ? kLargest : static_cast<std::int64_t>(whole));
        if (whole > kLargest) amount.SetMbits(amount.GetMbits() | kBalOverflow);
        amount.SetSign(negative);
        return amount;
    }

private:
    std::size_t ReadNext() {
        const char c = rest.front();
        if (IsDigit(c)) return ReadDigit(c) ? 1 : 0;
        if (const std::string_view point = region.decimalPoint; rest.starts_with(point)) {
            if (decimals >= 0 || hasEnded || !IsGroupWhole()) return 0;
            decimals = 0;
            inGroup = -1;
            return point.size();
        }
        if (const std::string_view separator = Separator(); !separator.empty())
            return BeginGroup() ? separator.size() : 0;
        if (const std::string_view passed = StartOf(rest, kPassedOver); !passed.empty()) {
            hasEnded = hasEnded || anyDigit;
            return passed.size();
        }
        if ((c != '-' && c != '(') || std::exchange(negative, true)) return 0;
        hasEnded = anyDigit;
        return 1;
    }

    bool ReadDigit(char c) {
        constexpr __int128 kTooLarge = __int128(1) << 100;
        if (hasEnded) return false;
        anyDigit = true;
        if (inGroup >= 0) ++inGroup;
        if (decimals == kDecimals) roundUp = c >= '5';
        if (decimals < kDecimals && units < kTooLarge) units = units * 10 + (c - '0');
        if (decimals >= 0) ++decimals;
        return true;
    }

    // That of the user's format, which keyboards may lack, or a blank between two digits.
    std::string_view Separator() const {
        const std::string_view own = region.groupSeparator;
        if (own == "\u2019" && rest.starts_with('\'')) return "'";
        const std::string_view blank = StartOf(rest, kBlanks);
        if (blank.empty()) return !own.empty() && rest.starts_with(own) ? own : std::string_view();
        return anyDigit && rest.size() > blank.size() && IsDigit(rest[blank.size()]) ? blank
                                                                                     : std::string_view();
    }

    // 1,234,567 or, as in India, 12,34,567. "0,655" is no 655.
    bool BeginGroup() {
        if (decimals >= 0 || hasEnded || units == 0) return false;
        const bool isFirst = inGroup < 0;
        inThrees = isFirst ? units <= 999 : inThrees && inGroup == 3;
        inPairs = isFirst ? units <= 99 : inPairs && inGroup == 2;
        inGroup = 0;
        return inThrees || inPairs;
    }

    // "1,5" is no 15: who writes it means one and a half.
    bool IsGroupWhole() const { return inGroup < 0 || inGroup == 3; }

    const RegionalFormat& region = GetRegionalFormat();
    std::string_view rest;
    __int128 units = 0;
    int decimals = -1;                       // -1: before the decimal point
    int inGroup = -1;                        // digits since the last separator; -1: there was none
    bool inThrees = false, inPairs = false;  // how the digits may be grouped
    bool negative = false, anyDigit = false, hasEnded = false, roundUp = false;
};

BalType ReadAmount(const TString& text, int kind) {
    AmountReader reader(text);
    if (reader.Read()) return reader.Amount(kind);
    BalType none;
    none.SetKind(kind);
    return none;
}

}  // namespace

Util::TString Money2Str(const BalType& amount, std::uint32_t flags) {
    if ((amount.GetMbits() & kBalOverflow) != 0) return "*****.**";
    const bool hasValue = HasValue(amount);
    if ((flags & kMoneyHideZero) != 0 && (!hasValue || amount.IsZero())) return {};

    const Form form = FormOf(amount, flags);
    const Decimal number = DecimalOf(amount, form, flags);
    const bool plain =
        (flags & kMoneyPlain) != 0 || (form == Form::Money && (flags & kMoneyTwoDecimals) != 0);
    const RegionalFormat& region = GetRegionalFormat();
    const std::string_view separator = region.groupSeparator;
    std::string text = Written(number, region.decimalPoint, plain ? "" : separator);
    if (form == Form::Percentage) text += '%';
    if (amount.IsNegative() && number.digits != 0) text = Signed(text, flags);
    return text;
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
    const Decimal number = DecimalOf(amount, Form::Quantity, 0);
    const std::string text = Written(number, ".", "");
    return amount.IsNegative() && number.digits != 0 ? "-" + text : text;
}
