// The ranges that columns of comparison are read with.
#pragma once
#include "engine/report/rptdef.h"

inline bool HasMonth(DateType32 date) { return date.GetMonth() != 0; }

// A range open at one end is closed with the company's first or last transaction (mileage reports: trip).
void CloseOpenEnd(const ReportDefTag* report, DateType32& from, DateType32& to);

// The previous period, the previous year or the year to date; without a comparison the report's own dates, or
// those of one of its columns.
RVDateRangeTag DaysOfComparison(ReportDefTag* report, CompareColTypeTag comparison,
                                std::optional<RVDateRangeTag> column = {});

// What is read for it: closed as above, and from the beginning where the report holds balances.
RVDateRangeTag ComparisonRange(ReportDefTag* report, CompareColTypeTag comparison);
