// Periods: their numbers, years of every kind, and the ranges that users choose by name.
#include "host/foundation/dates.h"
#include "host/foundation/settings.h"

namespace {

// Held within 1 to 12 by SetYearStarts. Fiscal period numbers depend on them: a number taken
// before a change does not turn back into the same dates after it.
int fiscalStart = 1;  // first months
int taxStart = 1;

// Rounds down, where plain division goes toward zero: -1 / 12 gives -((12 - 1 + 1) / 12) = -1, not
// 0. Otherwise the period around zero would be nearly twice as long as the others. b must be
// positive.
std::int32_t FloorDivide(std::int32_t a, std::int32_t b) { return a >= 0 ? a / b : -((b - 1 - a) / b); }

// Days before the first of January of a year; year 1 has none.
std::int32_t DaysBeforeYear(int year) {
    const int past = year - 1;
    // One leap day for four years, none for full centuries except each fourth. Year 5 has 4 years
    // before it: 4 * 365 + 1 = 1461 days.
    return past * 365 + past / 4 - past / 100 + past / 400;
}

// Whatever is neither the calendar nor the tax year counts as fiscal, kExpiryDates included.
int StartMonth(int calendar) {
    if (calendar == kCalendarYear) return 1;
    return calendar == kTaxYear ? taxStart : fiscalStart;
}

// Spans of whole months, numbered through from a year that begins in `start`: quarters have 3, years 12.
std::int32_t DateToSpan(DateType32 date, int months, int start) {
    // Shifting by the first month makes a span begin at a multiple of `months`. With start 4, 10
    // February 2024 is month 24289, shifted 24286, and / 12 gives 2023: the year that began in
    // April 2023.
    return LegalDate(date) ? FloorDivide(DateToMonth(date) - (start - 1), months) : 0;
}

// Undoes DateToSpan and so needs the same months and start. Span 2023 of 12 months from April
// begins with month 2023 * 12 + 3, April 2023, and ends 11 months later, in March 2024.
DateType32 SpanToDate(std::int32_t span, bool end, int months, int start) {
    const std::int32_t first = span * months + (start - 1);
    return MonthToDate(end ? first + months - 1 : first, end);
}

bool IsLastOfMonth(DateType32 date) { return date.GetDay() == DaysInMonth(date.GetMonth(), date.GetYear()); }

DateType32 MonthsEarlier(DateType32 date, int months) {
    if (!LegalDate(date)) return date;
    const std::int32_t month = DateToMonth(date) - months;
    const DateType32 last = MonthToDate(month, true);
    // A last day stays one, and a day that the earlier month lacks becomes its last: one month
    // before 29 February 2024 is 31 January, before 30 March 2024 it is 29 February. Past this
    // line the day exists in the earlier month, so SetDay yields a legal date. Before year 1,
    // `last` is LowDate, whose day 1 ends here too.
    if (IsLastOfMonth(date) || date.GetDay() >= last.GetDay()) return last;
    DateType32 moved = MonthToDate(month, false);
    moved.SetDay(date.GetDay());
    return moved;
}

// No date is not legal either, so a missing limit counts as open just as LowDate and HighDate do.
bool IsOpen(DateType32 from, DateType32 to) {
    return !LegalDate(from) || !LegalDate(to) || from == LowDate() || to == HighDate();
}

enum class Unit { Day, Week, Month, Quarter, Year };
enum class Extent { Whole, ToDate };

struct NamedRange {
    int id;
    Unit unit;
    int first, last;  // periods counted from the present one
    Extent extent;
};

// The ids are those of DateCritTag::range and must stay unique, as the first match wins. `last`
// counts for Whole rows; a ToDate row ends at SameDay of `first`. On 20 March 2024, id 23 thus
// means 1 to 20 February.
constexpr NamedRange kNamedRanges[] = {
    {1, Unit::Day, 0, 0, Extent::Whole},          // Today
    {7, Unit::Day, -1, -1, Extent::Whole},        // Yesterday
    {2, Unit::Week, 0, 0, Extent::Whole},         // This Week
    {19, Unit::Week, 0, 0, Extent::ToDate},       //
    {8, Unit::Week, -1, -1, Extent::Whole},       // Last Week
    {22, Unit::Week, -1, -1, Extent::ToDate},     //
    {14, Unit::Week, 1, 1, Extent::Whole},        // Next Week
    {15, Unit::Week, 1, 4, Extent::Whole},        // Next 4 Weeks
    {3, Unit::Month, 0, 0, Extent::Whole},        // This Month
    {20, Unit::Month, 0, 0, Extent::ToDate},      //
    {9, Unit::Month, -1, -1, Extent::Whole},      // Last Month
    {23, Unit::Month, -1, -1, Extent::ToDate},    //
    {16, Unit::Month, 1, 1, Extent::Whole},       // Next Month
    {4, Unit::Quarter, 0, 0, Extent::Whole},      // This Quarter
    {21, Unit::Quarter, 0, 0, Extent::ToDate},    //
    {10, Unit::Quarter, -1, -1, Extent::Whole},   // Last Quarter
    {24, Unit::Quarter, -1, -1, Extent::ToDate},  //
    {17, Unit::Quarter, 1, 1, Extent::Whole},     // Next Quarter
    {5, Unit::Year, 0, 0, Extent::Whole},         // This Year
    {6, Unit::Year, 0, 0, Extent::ToDate},        //
    {11, Unit::Year, -1, -1, Extent::Whole},      // Last Year
    {12, Unit::Year, -1, -1, Extent::ToDate},     //
    {18, Unit::Year, 1, 1, Extent::Whole},        // Next Year
};

// Ranges that are not a run of equal periods around today; ExpandDateCrit works them out one by
// one.
enum OtherRange {
    kAll = 0,
    kThisYearToLastMonth = 56,
    kAlreadyExpired = 34,
    kYetToExpire = 35,
    kAllItems = 36
};

// Days and weeks have to be handled before this is called, since they would be taken for years.
int MonthsIn(Unit unit) { return unit == Unit::Month ? 1 : unit == Unit::Quarter ? 3 : 12; }

// First or last day of the period that lies `steps` periods after that of today.
DateType32 PeriodDay(const NamedRange& range, DateType32 today, int steps, bool end, int calendar) {
    if (range.unit == Unit::Day) return DateAdd(today, steps);
    if (range.unit == Unit::Week) return WeekToDate(DateToWeek(today) + steps, end);
    // For single months the start has no effect: DateToSpan subtracts it and SpanToDate adds it
    // again. For quarters and years it decides where they begin.
    const int months = MonthsIn(range.unit), start = StartMonth(calendar);
    return SpanToDate(DateToSpan(today, months, start) + steps, end, months, start);
}

// Today, or the same day so many periods earlier.
DateType32 SameDay(const NamedRange& range, DateType32 today) {
    // With first = -1 and a quarter, 15 May 2024 goes back 3 months to 15 February 2024. Weeks go
    // by 7 days, so that the weekday stays the same.
    if (range.first == 0) return today;
    return range.unit == Unit::Week ? DateAdd(today, 7 * range.first)
                                    : MonthsEarlier(today, -range.first * MonthsIn(range.unit));
}

}  // namespace

void SetYearStarts(int fiscalMonth, int taxMonth) {
    fiscalStart = std::clamp(fiscalMonth, 1, 12);
    taxStart = std::clamp(taxMonth, 1, 12);
}

std::int32_t Date2JDate(DateType32 date) {
    if (!LegalDate(date)) return 0;
    std::int32_t days = DaysBeforeYear(date.GetYear()) + date.GetDay();
    // 1 March 2024: 738885 days before the year, plus day 1, plus 31 and 29 for the months before,
    // is 738946.
    for (int month = 1; month < date.GetMonth(); ++month) days += DaysInMonth(month, date.GetYear());
    return days;
}

// A day is its own first and last, so the flag changes nothing.
DateType32 JDate2Date(std::int32_t day, bool) {
    static const std::int32_t lastDay = Date2JDate(HighDate());
    // Also the way back for the 0 that Date2JDate answers for a date that is not legal.
    if (day < 1) return LowDate();
    if (day >= lastDay) return HighDate();
    // An estimate by the mean length of a year, which the two loops below correct in either
    // direction. Day 366 gives year 1 here, but 365 days lie before year 2, so the first loop
    // moves on to year 2.
    int year = static_cast<int>((day - 1) / 365.2425) + 1;
    while (DaysBeforeYear(year + 1) < day) ++year;
    while (DaysBeforeYear(year) >= day) --year;
    // Day 61 of 2024: less 31 leaves 30, less 29 leaves 1, so it is 1 March.
    int rest = day - DaysBeforeYear(year), month = 1;
    while (rest > DaysInMonth(month, year)) rest -= DaysInMonth(month++, year);
    return CreateDate(rest, month, year);
}

// Day 1 was a Monday, so day numbers that divide by 7 are Sundays, and a first day of 0 makes
// weeks begin there. The numbers shift with the regional setting; do not keep them across a change
// of it.
std::int32_t DateToWeek(DateType32 date) {
    return LegalDate(date) ? FloorDivide(Date2JDate(date) - GetRegionalFormat().firstDayOfWeek, 7) : 0;
}

DateType32 WeekToDate(std::int32_t week, bool end) {
    // Friday, 15 March 2024 is day 738960. With a first day of 1 its week is 105565, which turns
    // back into day 738956, Monday 11 March, or 6 days later for the end.
    return JDate2Date(week * 7 + GetRegionalFormat().firstDayOfWeek + (end ? 6 : 0));
}

std::int32_t DateToHalfMonth(DateType32 date) {
    // The month number doubled, plus one for the second half: 15 March 2024 gives 48580, 16 March
    // 48581.
    return LegalDate(date) ? DateToMonth(date) * 2 + (date.GetDay() > 15 ? 1 : 0) : 0;
}

DateType32 HalfMonthToDate(std::int32_t halfMonth, bool end) {
    const std::int32_t month = FloorDivide(halfMonth, 2);
    const bool second = halfMonth - month * 2 == 1;
    // Asks for the last day just where the half month ends with the month. The other inner limits,
    // 15 and 16, are set below.
    DateType32 date = MonthToDate(month, end && second);
    // Outside the calendar MonthToDate answers LowDate or HighDate, whose day must not be changed.
    const bool inCalendar = DateToMonth(date) == month;
    if (inCalendar && second != end) date.SetDay(second ? 16 : 15);
    return date;
}

std::int32_t DateToMonth(DateType32 date) {
    // Counted from 0 within the year, so that December and the next January are neighbours: March
    // 2024 is 2024 * 12 + 2 = 24290.
    return LegalDate(date) ? date.GetYear() * 12 + date.GetMonth() - 1 : 0;
}

DateType32 MonthToDate(std::int32_t month, bool end) {
    // Rounding down keeps `number` within 1 to 12 even for a negative month, whose year then falls
    // below 1.
    const int year = FloorDivide(month, 12), number = month - year * 12 + 1;
    if (year < 1) return LowDate();
    if (year > HighDate().GetYear()) return HighDate();
    return CreateDate(end ? DaysInMonth(number, year) : 1, number, year);
}

std::int32_t DateToQuarter(DateType32 date) { return DateToSpan(date, 3, 1); }
DateType32 QuarterToDate(std::int32_t quarter, bool end) { return SpanToDate(quarter, end, 3, 1); }
std::int32_t DateToFiscalQuarter(DateType32 date) { return DateToSpan(date, 3, fiscalStart); }
DateType32 FiscalQuarterToDate(std::int32_t quarter, bool end) {
    return SpanToDate(quarter, end, 3, fiscalStart);
}
DateType32 LastDateOfMonth(std::int32_t month) { return MonthToDate(month, true); }

DateType32 FirstDateOfCalYear(DateType32 date) { return BeginningOfYear(date, kCalendarYear); }
DateType32 FirstDateOfFisYear(DateType32 date) { return BeginningOfYear(date, kFiscalYear); }
DateType32 FirstDateOfIncomeTaxYear(DateType32 date) { return BeginningOfYear(date, kTaxYear); }

DateType32 BeginningOfYear(DateType32 date, int calendar) {
    const int start = StartMonth(calendar);
    // With a fiscal year from July, 10 February 2024 gives 1 July 2023, and EndOfYear gives 30
    // June 2024. A date that is not legal comes back as it was.
    return LegalDate(date) ? SpanToDate(DateToSpan(date, 12, start), false, 12, start) : date;
}

DateType32 EndOfYear(DateType32 date, int calendar) {
    const int start = StartMonth(calendar);
    return LegalDate(date) ? SpanToDate(DateToSpan(date, 12, start), true, 12, start) : date;
}

DateType32 SameDayLastYear(DateType32 date) { return MonthsEarlier(date, 12); }
DateType32 SameDayLastMonth(DateType32 date) { return MonthsEarlier(date, 1); }

void GenericPrevPeriod(DateType32& from, DateType32& to) {
    if (IsOpen(from, to)) return;
    if (from.GetDay() == 1 && from <= to) {
        // Both end months count: January to March is 3, so 1 January to 31 March 2024 becomes 1
        // October to 31 December 2023.
        const int months = DateToMonth(to) - DateToMonth(from) + 1;
        from = MonthsEarlier(from, months);
        to = MonthsEarlier(to, months);
        return;
    }
    // Both end days count: 10 to 16 March is 7 days and becomes 3 to 9 March, which ends right
    // before the old start.
    const int days = DateMinusDate(to, from) + 1;
    from = DateSub(from, days);
    to = DateSub(to, days);
}

void ExpandDateCrit(DateCritTag* crit) {
    // Read once, so that both ends of the range refer to the same day even around midnight.
    const DateType32 today = GetSystemDate();
    for (const NamedRange& range : kNamedRanges) {
        if (range.id != crit->range) continue;
        crit->from = PeriodDay(range, today, range.first, false, crit->calendar);
        crit->to = range.extent == Extent::ToDate ? SameDay(range, today)
                                                  : PeriodDay(range, today, range.last, true, crit->calendar);
        return;
    }
    switch (crit->range) {
        case kAll:
        case kAllItems:
            crit->from = crit->to = NullDate();
            break;
        case kThisYearToLastMonth:
            // The end comes first, because the year is that of the last month and not of today: on
            // 10 January 2024 a calendar year gives 1 January to 31 December 2023.
            crit->to = LastDateOfMonth(DateToMonth(today) - 1);
            crit->from = BeginningOfYear(crit->to, crit->calendar);
            break;
        case kAlreadyExpired:
            crit->from = NullDate();
            // Today itself belongs to kYetToExpire, so the two ranges neither overlap nor leave a
            // gap.
            crit->to = DateSub(today, 1);
            break;
        case kYetToExpire:
            crit->from = today;
            crit->to = NullDate();
            break;
        default:
            break;
    }
}
