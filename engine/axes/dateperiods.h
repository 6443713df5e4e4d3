// Date periods: the steps in which the rows and columns of a report walk through time.
//
// A period kind numbers its periods one after another; a date belongs to exactly one number. Look the kind up
// in PeriodFuncTable and step from date to date, or count with the numbers and turn them back into dates.
// Results outside the calendar stay at its lowest and highest dates.
#pragma once
#include "host/foundation/dates.h"

enum DateFuncTypeType {
    kDays,
    kWeeks,
    kTwoWeeks,
    kFourWeeks,
    kHalfMonths,
    kMonths,
    kFiscalQuarters,
    kFiscalYears,
    kCalendarQuarters,
    kCalendarYears
};

// end: the last day of the period, else its first
using PeriodStep = void(DateType32& date, bool end);
using PeriodNumber = int(DateType32 date);
using PeriodDate = DateType32(int period, bool end);

struct PeriodFuncTag {
    PeriodStep* Next;  // to the period after the one that holds the date
    PeriodStep* Prev;
    PeriodNumber* DateToPeriod;
    PeriodDate* PeriodToDate;
};
extern const PeriodFuncTag PeriodFuncTable[10];  // by DateFuncTypeType

// The table's functions, for callers that know their kind. The host numbers the other periods itself.
PeriodStep IncRptDate, NextReportWeek, NextReport2Week, NextReport4Week, NextReportHalfMonth, NextReportMonth,
    NextReportFisQtr, NextReportFisYear, NextReportCalQtr, NextReportCalYear;
PeriodStep DecRptDate, PrevReportWeek, PrevReport2Week, PrevReport4Week, PrevReportHalfMonth, PrevReportMonth,
    PrevReportFisQtr, PrevReportFisYear, PrevReportCalQtr, PrevReportCalYear;
PeriodNumber RptDateTo2Week, RptDateTo4Week, RptDateToFisYear, RptDateToCalYear;
PeriodDate RptJDate2Date, Rpt2WeekToDate, Rpt4WeekToDate, RptFisYearToDate, RptCalYearToDate;
