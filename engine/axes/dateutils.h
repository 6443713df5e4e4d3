// Dates and aging of reports: date axes, the period before, the aging date and its buckets, the wording of
// date ranges, and the check whether a filter leaves anything for an axis.
#pragma once
#include "engine/axes/rptaxis.h"
#include "host/forms/picklist.h"

inline bool IsComplete(DateType32 date) { return date.GetDay() && date.GetMonth() && date.GetYear(); }

bool AxisIsDateFunc(AxisType axis);
// The periods that a date axis walks in. Any other axis is an internal error and walks in days.
DateFuncTypeType RptAxisToDateFunc(ReportDefTag* report, AxisType axis);
const PeriodFuncTag& PeriodsOf(ReportDefTag* report, AxisType axis);
// Moves the range back by one of the report's column periods; a range inside a period keeps its place in it.
void RptPrevPeriod(ReportDefTag* report, DateType32* from, DateType32* to);
// The same days of the year before, where each begins on the same one in whatever range: 28 February 2025
// stands for two days of 2024.
RVDateRangeTag SameDaysLastYear(RVDateRangeTag days);
bool RptDateRangeIsAll(const ReportDefTag* report);

// The same range with the days that its name means today.
DateCritTag Expanded(DateCritTag dates);
// The day of balances that are asked for by a range; without a last one it is today.
DateType32 DayOfBalances(const DateCritTag& dates);
// The dates of an open report for one that is opened from it: by their name, such as "This Month", only while
// that still means the same days.
DateCritTag DatesAsShown(const DateCritTag& dates);

// The day to which the report ages.
DateType32 RptAgingDate(ReportDefTag* report);
// Whether open balances are those of that day, not of now. A list that is titled by its range has no such day
// when it covers all dates.
bool RptDatesOpenBalances(const ReportDefTag* report);
// Whether its groups are periods of one balance, so that each begins with what the one before has left.
bool RptCarriesBalances(const ReportDefTag* report);
// Days a bucket. An interval below 1 becomes 30.
int SettleAgingInterval(ReportDefTag* report);
// First day of the bucket that holds so many days; NODELINKPTR_NULL below 0.
unsigned AgingBucketStart(ReportDefTag* report, int days);
TString BuildFIFOAgingLineText(ReportDefTag* report, int days);

// Reports name their ranges by a calendar of their own. One that means other days by the calendar it comes
// with is answered as these days.
DateCritTag ForOtherCalendar(DateCritTag range);

// Puts the report's dates into its working filter.
void SetDateInRptCrit(ReportDefTag* report, const DateCritTag& dates);
// False: the filter leaves nothing that these axes could show. `warn`: the user is told, and the answer is
// true.
bool RptCheckAxisAndFilter(AxisType rows, AxisType columns, const TCritEditTag* filter, bool warn,
                           StandardReportType type);

// "This Fiscal Year": the text of a date range in a calendar's words; empty when the calendar has none.
void GetCalendarTypeString(CalendarTypeTag calendar, short range, TString& text);
// Give every item of a list these words, put the calendar's word into neutral ones, or exchange it.
void SetCalendarTypeString(PickListTag* list, CalendarTypeTag calendar);
void InsertCalendarTypeString(PickListTag* list, CalendarTypeTag calendar);
void ChangeCalendarTypeString(PickListTag* list, CalendarTypeTag from, CalendarTypeTag to);

// The engine's own pick lists; the second keeps the items' numbers.
PickListPtr RptUtilGetPickHandle(short id);
PickListPtr RptUtilGetPickIDHandle(short id);
// "All" as 0, then the choices of a custom field from 1 on. Null for a field that is only typed.
class CustomFieldsDataType;
PickListPtr RptUtilGetCustomFieldPickHandle(const CustomFieldsDataType& field);

bool IsCategoryReportEnabledInVXC();
bool IsReportOptimizationEnabled();
