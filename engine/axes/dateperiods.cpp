#include "engine/axes/dateperiods.h"

namespace {

constexpr int kFirstYear = 1901, kLastYear = 9999;

void NextDay(DateType32& date, bool) { IncDate(date); }
void PrevDay(DateType32& date, bool) { DecDate(date); }

// Periods of two and four weeks begin at fixed weeks, the multiples of their length.
template <int N>
int DateToWeeks(DateType32 date) {
    return DateToWeek(date) / N;
}
template <int N>
DateType32 WeeksToDate(int period, bool end) {
    return WeekToDate(period * N + (end ? N - 1 : 0), end);
}

// A fiscal year has the number of the calendar year in which it begins.
int DateToFisYear(DateType32 date) { return FirstDateOfFisYear(date).GetYear(); }
int DateToCalYear(DateType32 date) { return date.GetYear(); }

DateType32 CalYearToDate(int year, bool end) {
    if (year < kFirstYear || year > kLastYear) return end ? HighDate() : LowDate();
    return end ? CreateDate(31, 12, year) : CreateDate(1, 1, year);
}

DateType32 FisYearToDate(int year, bool end) {
    if (year < kFirstYear || year > kLastYear) return end ? HighDate() : LowDate();
    // 31 December always lies in the fiscal year that began in its calendar year.
    const DateType32 inside = CreateDate(31, 12, year);
    return end ? EndOfYear(inside, kFiscalYear) : FirstDateOfFisYear(inside);
}

template <auto DateToPeriod, auto PeriodToDate, int Step>
void Move(DateType32& date, bool end) {
    date = PeriodToDate(DateToPeriod(date) + Step, end);
}

template <auto DateToPeriod, auto PeriodToDate>
constexpr PeriodFuncTag Numbered() {
    return {Move<DateToPeriod, PeriodToDate, 1>, Move<DateToPeriod, PeriodToDate, -1>, DateToPeriod,
            PeriodToDate};
}

}  // namespace

const PeriodFuncTag PeriodFuncTable[10] = {
    {NextDay, PrevDay, Date2JDate, JDate2Date},
    Numbered<DateToWeek, WeekToDate>(),
    Numbered<DateToWeeks<2>, WeeksToDate<2>>(),
    Numbered<DateToWeeks<4>, WeeksToDate<4>>(),
    Numbered<DateToHalfMonth, HalfMonthToDate>(),
    Numbered<DateToMonth, MonthToDate>(),
    Numbered<DateToFiscalQuarter, FiscalQuarterToDate>(),
    Numbered<DateToFisYear, FisYearToDate>(),
    Numbered<DateToQuarter, QuarterToDate>(),
    Numbered<DateToCalYear, CalYearToDate>(),
};
