// Dates, ranges and times as texts, and texts as dates.
#include <charconv>

#include "host/foundation/dates.h"
#include "host/foundation/settings.h"
#include "host/foundation/stringresources.h"

namespace {

using Util::TString;

// Words of dates: main window, string block 2.
constexpr int kWords = 2;
// Entry numbers within the block, which must match the string resources. Months are added to the
// first two as 1 to 12, so long names take entries 1 to 12 and short ones 13 to 24.
enum Word {
    kLongMonths = 0,
    kShortMonths = 12,
    kDash = 25,
    kThrough = 26,
    kUpTo = 27,
    kFrom = 28,
    kAsOf = 29
};

TString Word(int entry) { return GetWZWinString(kWords, entry); }
TString MonthName(DateType32 date, bool longName) {
    return Word((longName ? kLongMonths : kShortMonths) + date.GetMonth());
}

TString ShortYear(DateType32 date) { return Util::FormatText("%02d", date.GetYear() % 100); }
TString FullYear(DateType32 date) { return Util::FormatText("%d", date.GetYear()); }

// The year is filled up with zeros when it is less than `fullYear`.
TString NumberDate(DateType32 date, RegionalFormat::Order order, char separator, int year, int fullYear) {
    // The longest result has 13 characters: a year of 65535, month and day up to 255, and two
    // separators.
    std::array<char, 24> text;
    char* end = text.data();
    const auto add = [&](int number, int full) {
        if (end != text.data()) *end++ = separator;
        // `full` is the smallest number of the wanted width, a power of ten. For 5 and 10 one zero
        // is written, giving "05"; 824 and 1000 give "0824". Stopping at 1 keeps a number 0 from
        // getting one zero too many.
        for (; number < full && full > 1; full /= 10) *end++ = '0';
        end = std::to_chars(end, text.data() + text.size(), number).ptr;
    };
    // The month stands in the middle or in front, so one call serves all three orders, while day
    // and year each have two possible places.
    if (order == RegionalFormat::YearMonthDay) add(year, fullYear);
    if (order == RegionalFormat::DayMonthYear) add(date.GetDay(), 10);
    add(date.GetMonth(), 10);
    if (order != RegionalFormat::DayMonthYear) add(date.GetDay(), 10);
    if (order != RegionalFormat::YearMonthDay) add(year, fullYear);
    return std::string_view(text.data(), end);
}

TString NumberDate(DateType32 date, bool shortYear) {
    const RegionalFormat& region = GetRegionalFormat();
    const int year = shortYear ? date.GetYear() % 100 : date.GetYear();
    // A short year needs the filling: 2005 % 100 is 5 and must be shown as "05". A full year is
    // written without it.
    return NumberDate(date, region.dateOrder, region.dateSeparator, year, shortYear ? 10 : 1);
}

TString IsoDate(DateType32 date) {
    return NumberDate(date, RegionalFormat::YearMonthDay, '-', date.GetYear(), 1000);
}

TString DayAndMonth(DateType32 date, bool longName) {
    return Util::FormatText("%s %d", MonthName(date, longName), date.GetDay());
}

TString WordDate(DateType32 date, bool longName) {
    return DayAndMonth(date, longName) + ", " + FullYear(date);
}

TString MonthAndYear(DateType32 date, bool longName) {
    return MonthName(date, longName) + " " + FullYear(date);
}

// Looks at the two ends alone; the range may span several months.
bool AreWholeMonths(DateType32 from, DateType32 to) {
    return from.GetDay() == 1 && to.GetDay() == DaysInMonth(to.GetMonth(), to.GetYear());
}

TString ClosedRange(DateType32 from, DateType32 to, bool longWords) {
    const bool sameYear = from.GetYear() == to.GetYear();
    const bool sameMonth = sameYear && from.GetMonth() == to.GetMonth();
    const auto join = [&](const TString& a, const TString& b) {
        return ParamString(Word(longWords ? kThrough : kDash), {a, b});
    };
    // The cases run from the shortest wording to the longest, and each relies on those before it
    // having been ruled out. A single day comes first, as it would otherwise be written as a range
    // within one month.
    if (from == to) return WordDate(from, longWords);
    // Without the order check, 1 April to 31 March 2024 would pass for whole months.
    if (AreWholeMonths(from, to) && from < to) {
        if (sameMonth) return MonthAndYear(to, longWords);
        // The year is named once when both ends share it: "January through March 2024", but
        // November 2023 and January 2024 each keep theirs.
        return join(sameYear ? MonthName(from, longWords) : MonthAndYear(from, longWords),
                    MonthAndYear(to, longWords));
    }
    if (sameMonth) {
        const TString rest = Util::FormatText("%d, %d", to.GetDay(), to.GetYear());
        // Takes the dash in the long style too: the right side is just a day and year, as in
        // "March 1 - 15, 2024".
        return ParamString(Word(kDash), {DayAndMonth(from, longWords), rest});
    }
    return join(sameYear ? DayAndMonth(from, longWords) : WordDate(from, longWords), WordDate(to, longWords));
}

// Years typed with one or two digits fall between 1970 and 2069: 69 becomes 2069, 70 becomes 1970.
// With three or four digits the year is taken as typed.
int FullYearOf(int year, std::size_t digits) {
    if (digits > 2) return year;
    return year < 70 ? year + 2000 : year + 1900;
}

}  // namespace

Util::TString FormatDate(DateType32 date, int dateFormat) {
    // Replaced before the switch, so that the default form shows today as well.
    if (date.IsZero()) date = GetSystemDate();
    switch (dateFormat) {
        case kDateMonShort:
            return DayAndMonth(date, false) + ", " + ShortYear(date);
        case kDateMonthShort:
            return DayAndMonth(date, true) + ", " + ShortYear(date);
        case kDateMon:
            return WordDate(date, false);
        case kDateMonth:
            return WordDate(date, true);
        case kDateIso:
            return IsoDate(date);
        // kDateShort and unknown formats: numbers in the regional order, with two digits for the
        // year.
        default:
            return NumberDate(date, true);
    }
}

Util::TString DateToString(DateType32 date, int yearFormat) {
    return date.IsZero() ? TString() : NumberDate(date, yearFormat == 1);
}

bool StringToDate(const Util::TString& text, DateType32& out) {
    const std::vector<TString> parts = text.Tokenize("/-. ");
    if (parts.size() != 3) return false;
    std::array<int, 3> numbers{};
    for (std::size_t i = 0; i < 3; ++i) {
        const std::string_view digits = parts[i];
        // Signs and letters are refused here, and at most four digits keep the sum below from
        // overflowing.
        if (digits.size() > 4 || digits.find_first_not_of("0123456789") != Util::npos) return false;
        for (const char digit : digits) numbers[i] = numbers[i] * 10 + (digit - '0');
    }
    auto order = GetRegionalFormat().dateOrder;
    // Four digits in front can be nothing but a year, so "2024-03-15" is read alike in every
    // region.
    if (parts[0].Length() == 4) order = RegionalFormat::YearMonthDay;
    const std::size_t yearAt = order == RegionalFormat::YearMonthDay ? 0 : 2;
    const std::size_t monthAt = order == RegionalFormat::MonthDayYear ? 0 : 1;
    // The three positions add up to 3, so the day takes the one left over: 3 - 2 - 0 = 1 for
    // month, day, year, and 3 - 2 - 1 = 0 for day, month, year.
    const std::size_t dayAt = 3 - yearAt - monthAt;
    const DateType32 date =
        CreateDate(numbers[dayAt], numbers[monthAt], FullYearOf(numbers[yearAt], parts[yearAt].Length()));
    // Refuses days such as 31 April before `out` is touched.
    if (!LegalDate(date)) return false;
    out = date;
    return true;
}

bool StringToDateFormat(const Util::TString& text, int dateFormat, DateType32& out) {
    DateType32 date;
    // The ISO form must match to the character: StringToDate also accepts "2024-3-15", but that
    // differs from "2024-03-15" when written back. For other formats whatever StringToDate can
    // read is enough.
    if (!StringToDate(text, date) || (dateFormat == kDateIso && text != IsoDate(date))) return false;
    out = date;
    return true;
}

Util::TString DateRangeFormat(DateType32 from, DateType32 to, std::uint16_t style) {
    const bool longWords = (style & 1) != 0, onlyEnd = (style & 8) != 0;
    // The outermost dates of the calendar mean no limit, just as no date does, and do not appear
    // in the text.
    const bool hasFrom = !from.IsZero() && from != LowDate();
    const bool hasTo = !to.IsZero() && to != HighDate();
    // Checked before any wording, since the month names are looked up by number. A start that is
    // not legal gives an empty text even where just the end would be shown.
    if ((hasFrom && !LegalDate(from)) || (hasTo && !LegalDate(to))) return {};
    if (onlyEnd) {
        if (!hasTo) return {};
        const TString end = WordDate(to, longWords);
        // The short style leaves out the words "As of" and shows the bare date.
        return longWords ? ParamString(Word(kAsOf), {end}) : end;
    }
    // From here on at most one side is limited once this case is done; a range without limits
    // falls through to the empty text.
    if (hasFrom && hasTo) return ClosedRange(from, to, longWords);
    if (hasTo) return ParamString(Word(kUpTo), {WordDate(to, longWords)});
    if (hasFrom) return ParamString(Word(kFrom), {WordDate(from, longWords)});
    return {};
}

DMDateType::DMDateType(DateType32 itsDate) : date(itsDate) {}
Util::TString DMDateType::GetString() const { return date.IsZero() ? TString() : IsoDate(date); }

Util::TString DateAndTimeToString(std::uint32_t stamp, int yearFormat) {
    if (stamp == 0) return {};
    int hour, minute, second;
    DateTimeToHMS(stamp, hour, minute, second);
    return Util::FormatText("%s %02d:%02d:%02d", DateToString(DateAndTimeToDate(stamp), yearFormat), hour,
                            minute, second);
}

Util::TString GetSortableDateTime() {
    // Read once, so that date and time belong to the same second even when midnight passes in
    // between.
    const std::uint32_t now = GetWZSystemTime();
    int hour, minute, second;
    DateTimeToHMS(now, hour, minute, second);
    return Util::FormatText("%s %02d:%02d:%02d", IsoDate(DateAndTimeToDate(now)), hour, minute, second);
}

Util::TString TimeType::GetDisplayableTime(int) const {
    if (IsEmpty()) return {};
    // Widened before the sign is turned, as the lowest int has no positive counterpart.
    const std::int64_t size = minutes < 0 ? -std::int64_t(minutes) : minutes;
    // The sign is written apart, because -5 minutes have 0 hours and would lose it: "-0:05". Hours
    // run on past a day, so 1500 minutes are "25:00".
    return Util::FormatText("%s%d:%02d", minutes < 0 ? "-" : "", size / 60, size % 60);
}
