// The ranges that columns of comparison are read with.
#pragma once
#include "engine/report/rptdef.h"

inline bool HasMonth(DateType32 date) { return date.GetMonth() != 0; }

// A range open at one end is closed with the company's first or last transaction (mileage reports: trip).
void CloseOpenEnd(const ReportDefTag* report, DateType32& from, DateType32& to);

// The range of the previous period, the previous year or the year to date, closed as above.
DateCritTag ComparisonRange(ReportDefTag* report, CompareColTypeTag comparison);
