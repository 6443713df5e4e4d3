#include "engine/axes/dateperiods.h"

namespace {

constexpr int kFirstYear = 1901, kLastYear = 9999;

// Periods of several weeks begin at fixed weeks, the multiples of their length.
DateType32 WeeksToDate(int weeks, int period, bool end) {
    return WeekToDate(period * weeks + (end ? weeks - 1 : 0), end);
}

void Move(DateFuncTypeType kind, int periods, DateType32& date, bool end) {
    const PeriodFuncTag& functions = PeriodFuncTable[kind];
    const DateType32 moved = functions.PeriodToDate(functions.DateToPeriod(date) + periods, end);
    const bool isOutside = periods > 0 ? moved < date : moved > date;  // of the calendar
    date = !isOutside ? moved : periods > 0 ? HighDate() : LowDate();
}

}  // namespace

// ---- Numbers

int RptDateTo2Week(DateType32 date) { return DateToWeek(date) / 2; }
int RptDateTo4Week(DateType32 date) { return DateToWeek(date) / 4; }
// A fiscal year has the number of the calendar year in which it begins.
int RptDateToFisYear(DateType32 date) { return FirstDateOfFisYear(date).GetYear(); }
int RptDateToCalYear(DateType32 date) { return date.GetYear(); }

DateType32 RptJDate2Date(int day, bool end) { return JDate2Date(day, end); }
DateType32 Rpt2WeekToDate(int period, bool end) { return WeeksToDate(2, period, end); }
DateType32 Rpt4WeekToDate(int period, bool end) { return WeeksToDate(4, period, end); }

DateType32 RptCalYearToDate(int year, bool end) {
    if (year < kFirstYear || year > kLastYear) return end ? HighDate() : LowDate();
    return end ? CreateDate(31, 12, year) : CreateDate(1, 1, year);
}

DateType32 RptFisYearToDate(int year, bool end) {
    if (year < kFirstYear || year > kLastYear) return end ? HighDate() : LowDate();
    // 31 December always lies in the fiscal year that began in its calendar year.
    const DateType32 inside = CreateDate(31, 12, year);
    return end ? EndOfYear(inside, kFiscalYear) : FirstDateOfFisYear(inside);
}

// ---- Steps

void IncRptDate(DateType32& date, bool) { IncDate(date); }
void DecRptDate(DateType32& date, bool) { DecDate(date); }
void NextReportWeek(DateType32& date, bool end) { Move(kWeeks, 1, date, end); }
void PrevReportWeek(DateType32& date, bool end) { Move(kWeeks, -1, date, end); }
void NextReport2Week(DateType32& date, bool end) { Move(kTwoWeeks, 1, date, end); }
void PrevReport2Week(DateType32& date, bool end) { Move(kTwoWeeks, -1, date, end); }
void NextReport4Week(DateType32& date, bool end) { Move(kFourWeeks, 1, date, end); }
void PrevReport4Week(DateType32& date, bool end) { Move(kFourWeeks, -1, date, end); }
void NextReportHalfMonth(DateType32& date, bool end) { Move(kHalfMonths, 1, date, end); }
void PrevReportHalfMonth(DateType32& date, bool end) { Move(kHalfMonths, -1, date, end); }
void NextReportMonth(DateType32& date, bool end) { Move(kMonths, 1, date, end); }
void PrevReportMonth(DateType32& date, bool end) { Move(kMonths, -1, date, end); }
void NextReportFisQtr(DateType32& date, bool end) { Move(kFiscalQuarters, 1, date, end); }
void PrevReportFisQtr(DateType32& date, bool end) { Move(kFiscalQuarters, -1, date, end); }
void NextReportFisYear(DateType32& date, bool end) { Move(kFiscalYears, 1, date, end); }
void PrevReportFisYear(DateType32& date, bool end) { Move(kFiscalYears, -1, date, end); }
void NextReportCalQtr(DateType32& date, bool end) { Move(kCalendarQuarters, 1, date, end); }
void PrevReportCalQtr(DateType32& date, bool end) { Move(kCalendarQuarters, -1, date, end); }
void NextReportCalYear(DateType32& date, bool end) { Move(kCalendarYears, 1, date, end); }
void PrevReportCalYear(DateType32& date, bool end) { Move(kCalendarYears, -1, date, end); }

const PeriodFuncTag PeriodFuncTable[10] = {
    {IncRptDate, DecRptDate, Date2JDate, RptJDate2Date},
    {NextReportWeek, PrevReportWeek, DateToWeek, WeekToDate},
    {NextReport2Week, PrevReport2Week, RptDateTo2Week, Rpt2WeekToDate},
    {NextReport4Week, PrevReport4Week, RptDateTo4Week, Rpt4WeekToDate},
    {NextReportHalfMonth, PrevReportHalfMonth, DateToHalfMonth, HalfMonthToDate},
    {NextReportMonth, PrevReportMonth, DateToMonth, MonthToDate},
    {NextReportFisQtr, PrevReportFisQtr, DateToFiscalQuarter, FiscalQuarterToDate},
    {NextReportFisYear, PrevReportFisYear, RptDateToFisYear, RptFisYearToDate},
    {NextReportCalQtr, PrevReportCalQtr, DateToQuarter, QuarterToDate},
    {NextReportCalYear, PrevReportCalYear, RptDateToCalYear, RptCalYearToDate},
};
