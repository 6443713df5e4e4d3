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
struct PeriodFuncTag {
    void (*Next)(DateType32& date, bool end);  // to the period after the one that holds the date
    void (*Prev)(DateType32& date, bool end);
    int (*DateToPeriod)(DateType32 date);
    DateType32 (*PeriodToDate)(int period, bool end);
};
extern const PeriodFuncTag PeriodFuncTable[10];  // by DateFuncTypeType
