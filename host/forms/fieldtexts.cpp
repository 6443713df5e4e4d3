// Values as fields show them, and what users type.
#include <cmath>

#include "host/forms/internal/formobject.h"
#include "host/foundation/asciitexts.h"
#include "host/foundation/rates.h"
#include "host/foundation/settings.h"

using Util::TString;

namespace {

// A rate, which has more decimals than amounts. Where a comma is the decimal point, "1.250" may mean either.
std::optional<double> NumberOf(TString text) {
    const TString& point = GetRegionalFormat().decimalPoint;
    if (point != "." && text.Find(".") != Util::npos) return std::nullopt;
    text.ReplaceFirst(point, ".");
    return NumberIn<double>(text);
}

// "1:30" or "1.5" hours.
std::optional<FieldValue> TimeOf(const TString& text) {
    const std::size_t colon = text.Find(":");
    if (colon == Util::npos) {
        const auto hours = NumberOf(text);
        if (!hours || std::fabs(*hours) > 1e6) return std::nullopt;
        return TimeType::FromMinutes(std::int32_t(std::lround(*hours * 60)));
    }
    const auto hours = NumberIn<int>(text.Mid(0, colon)), minutes = NumberIn<int>(text.Mid(colon + 1));
    if (!hours || !minutes || *minutes < 0 || *minutes > 59) return std::nullopt;
    return TimeType::FromMinutes(*hours * 60 + (*hours < 0 ? -*minutes : *minutes));
}

std::optional<FieldValue> AmountOf(const TString& text, const BalType& like) {
    const BalType amount = like.Decompose() ? String2Qnty(text) : String2Bal(text);
    return amount.GetMbits() & (kBalNoValue | kBalOverflow) ? std::nullopt
                                                            : std::optional<FieldValue>(amount);
}

}  // namespace

TString WhyRefused(const FieldValue& like, bool isRead) {
    if (std::holds_alternative<DateType32>(like))
        return "This is not a date. Write it like " +
               TextOfValue(CreateDate(31, 12, GetSystemDate().GetYear())) + ".";
    if (!isRead && std::holds_alternative<BalType>(like)) return "This is not an amount.";
    if (!isRead && std::holds_alternative<double>(like))
        return "This is not a number. Write it like " + TextOfValue(1.25) + ".";
    return "This value is not allowed here.";
}

TString TextOfValue(const FieldValue& value) {
    struct Writer {
        TString operator()(std::monostate) const { return {}; }
        TString operator()(std::int64_t number) const { return Util::FormatText("%d", number); }
        TString operator()(double number) const { return Rate2String(float(number)); }
        TString operator()(const TString& text) const { return text; }
        TString operator()(DateType32 date) const { return DateToString(date, 2); }
        TString operator()(const BalType& amount) const {
            return amount.GetMbits() & kBalNoValue ? TString() : Money2Str(amount);
        }
        TString operator()(const TimeType& time) const { return time.GetDisplayableTime(); }
    };
    return std::visit(Writer(), value);
}

std::optional<FieldValue> ValueOfText(const TString& entered, const FieldValue& like, bool mayBeEmpty) {
    if (std::holds_alternative<TString>(like)) return entered;
    TString text = entered;
    text.Trim();
    if (text.IsEmpty()) {
        if (std::holds_alternative<DateType32>(like) && !mayBeEmpty) return std::nullopt;
        if (std::holds_alternative<DateType32>(like)) return NullDate();
        if (std::holds_alternative<TimeType>(like)) return TimeType();
        if (const auto* amount = std::get_if<BalType>(&like)) {
            BalType none;
            none.SetKind(amount->Decompose());
            return none;
        }
        return std::holds_alternative<double>(like) ? FieldValue(0.0) : FieldValue(std::int64_t(0));
    }
    if (std::holds_alternative<DateType32>(like)) {
        DateType32 date;
        return StringToDate(text, date) ? std::optional<FieldValue>(date) : std::nullopt;
    }
    if (std::holds_alternative<TimeType>(like)) return TimeOf(text);
    if (const auto* amount = std::get_if<BalType>(&like)) return AmountOf(text, *amount);
    if (std::holds_alternative<double>(like)) {
        const auto number = NumberOf(text);
        return number ? std::optional<FieldValue>(*number) : std::nullopt;
    }
    const auto number = NumberIn<std::int64_t>(text);
    return number ? std::optional<FieldValue>(*number) : std::nullopt;
}
