// Dates: calendar dates, the periods in which reports walk through time, date ranges and their wording, time
// stamps and durations.
//
// A date is a plain value; 0 is no date. A period kind (week, month, fiscal quarter ...) numbers its periods
// one after another: turn a date into a number, walk with the numbers, and turn them back into dates at the
// end.
#pragma once

#include "host/foundation/texts.h"

enum CalendarTypeTag : std::int32_t { kCalendarYear = 0, kFiscalYear = 1, kTaxYear = 3, kExpiryDates = 4 };
enum ReportBasisTag : std::int32_t { kAccrualBasis = 0, kCashBasis = 1, kNoBasis = 2 };

class DateType32 {  // the order of the values is that of the calendar
public:
    constexpr DateType32() = default;

    std::uint32_t Get() const { return packed; }  // year << 16 | month << 8 | day: the stored form
    void Set(std::uint32_t stored) { packed = stored; }
    void Get(int& year, int& month, int& day) const;

    // Parts are kept as given, valid or not; one that does not fit (0 to 255, year to 65535) becomes 0.
    void Set(int year, int month, int day);
    void SetDay(int day);
    int GetYear() const { return static_cast<int>(packed >> 16); }  // 0 = that part is missing
    int GetMonth() const { return static_cast<int>(packed >> 8 & 0xFF); }
    int GetDay() const { return static_cast<int>(packed & 0xFF); }

    bool IsZero() const { return packed == 0; }
    void SetZero() { packed = 0; }
    bool IsHigh() const;

    bool ValidDate() const;  // no date at all, or a legal one
    void Normalize();        // 13/40/2024 becomes 9 February 2025; month or day 0: unchanged

    // 20240315, 0 = no date: the company file's form.
    std::int32_t GetYmd() const;
    static DateType32 FromYmd(std::int32_t ymd);

    auto operator<=>(const DateType32&) const = default;

private:
    std::uint32_t packed = 0;
};

DateType32 NullDate();  // no date
DateType32 LowDate();   // 1 January 1901: "from the beginning"
DateType32 HighDate();  // 31 December 9999
DateType32 CreateDate(int day, int month, int year);

// "Today" of every report. A date set for it (command line, tests) stays until it is set to no date.
DateType32 GetSystemDate();
void SetSystemDate(DateType32 today);

bool LegalDate(DateType32 date, int = 0, int = 0);  // day, month and year exist, year 1 to 9999
int DateCompare(DateType32 a, DateType32 b);        // -1, 0, 1
int DaysInMonth(int month, int year);
void IncDate(DateType32& date);
void DecDate(DateType32& date);
DateType32 DateAdd(DateType32 date, int days);
DateType32 DateSub(DateType32 date, int days);
int DateMinusDate(DateType32 a, DateType32 b);  // days from b to a; 0 when one is not legal

// Numbers of periods, one higher for each next period; 0 for a date that is not legal. Turned back into a
// date: `end` false the first, true the last day of the period. What lies before year 1 is LowDate, after
// 9999 HighDate.
std::int32_t Date2JDate(DateType32 date);  // days; 1 January of year 1 is day 1
DateType32 JDate2Date(std::int32_t day, bool end = false);
std::int32_t DateToWeek(DateType32 date);
DateType32 WeekToDate(std::int32_t week, bool end);
std::int32_t DateToHalfMonth(DateType32 date);  // 1 to 15, 16 to last
DateType32 HalfMonthToDate(std::int32_t halfMonth, bool end);
std::int32_t DateToMonth(DateType32 date);
DateType32 MonthToDate(std::int32_t month, bool end);
std::int32_t DateToQuarter(DateType32 date);
DateType32 QuarterToDate(std::int32_t quarter, bool end);
std::int32_t DateToFiscalQuarter(DateType32 date);
DateType32 FiscalQuarterToDate(std::int32_t quarter, bool end);

DateType32 LastDateOfMonth(std::int32_t month);  // a number of DateToMonth
DateType32 FirstDateOfCalYear(DateType32 date);
DateType32 FirstDateOfFisYear(DateType32 date);
DateType32 FirstDateOfIncomeTaxYear(DateType32 date);

// The year that holds the date. calendar: 0 calendar year, 3 income-tax year, else fiscal year.
DateType32 BeginningOfYear(DateType32 date, int calendar);
DateType32 EndOfYear(DateType32 date, int calendar);

// The last day of a month stays a last day, so that a February compares with a whole February.
DateType32 SameDayLastYear(DateType32 date);
DateType32 SameDayLastMonth(DateType32 date);

// The period before: a range that begins on the first of a month moves back by the months it touches, any
// other by its own number of days. A range with an open end stays.
void GenericPrevPeriod(DateType32& from, DateType32& to);

// First months of the fiscal and the tax year, 1 to 12. Set when a company file opens or its preferences
// change.
void SetYearStarts(int fiscalMonth, int taxMonth);

inline constexpr std::int8_t kCustomRange = 13;  // of DateCritTag: the user gave the dates

struct DateCritTag {            // a date range as the user chose it
    std::int8_t range = 0;      // 0 all, 3 this month, 13 custom ...
    std::uint8_t calendar = 0;  // low byte of CalendarTypeTag
    DateType32 from, to;        // no date = no limit
    bool operator==(const DateCritTag&) const = default;
};
struct RVDateRangeTag {
    DateType32 from, to;
};

// Fills in the dates that the range means today. Custom and unknown ranges keep theirs.
void ExpandDateCrit(DateCritTag* crit);

enum DateFormatTag : std::int32_t {
    kDateShort = 0,       // 03/15/24
    kDateMonShort = 1,    // Mar 15, 24
    kDateMonthShort = 2,  // March 15, 24
    kDateMon = 3,         // Mar 15, 2024
    kDateMonth = 4,       // March 15, 2024
    kDateIso = 10         // 2024-03-15
};

// Dates of report headers. No date: today.
Util::TString FormatDate(DateType32 date, int dateFormat);
Util::TString DateToString(DateType32 date, int yearFormat);  // 1 "03/15/24", 2 "03/15/2024"; no date: ""

// False: not a date, out unchanged. Three numbers in the regional order, or with a year of four digits in
// front.
bool StringToDate(const Util::TString& text, DateType32& out);
bool StringToDateFormat(const Util::TString& text, int dateFormat, DateType32& out);

// A range in words: "Mar 1 - 15, 2024". style bit 0: long, as in a subtitle ("January through March 2024");
// bit 3: only the end date counts ("As of March 15, 2024"). Without any limit: "".
Util::TString DateRangeFormat(DateType32 from, DateType32 to, std::uint16_t style);

class DMDateType {  // a date as queries write it: "2024-03-15", "" without a date
public:
    explicit DMDateType(DateType32 date);
    Util::TString GetString() const;

private:
    DateType32 date;
};

// Time stamps: seconds since 1970 UTC, 0 = none; read and written in local time. SetSystemDate moves no
// clock.
std::uint32_t GetWZSystemTime();  // now
std::uint32_t GetWZRealSystemTime();
DateType32 DateAndTimeToDate(std::uint32_t stamp);
std::uint32_t DateToDateAndTime(DateType32 date, int hour, int minute, int second);
void DateTimeToHMS(std::uint32_t stamp, int& hour, int& minute, int& second);  // 24 hours; 0: now
Util::TString DateAndTimeToString(std::uint32_t stamp, int yearFormat);        // "03/15/2024 14:05:09"; 0: ""
Util::TString GetSortableDateTime();                                           // now, "2024-03-15 14:05:09"

class TimeType {  // a duration; new = empty
public:
    static TimeType FromMinutes(std::int32_t minutes);
    std::int32_t Minutes() const { return minutes; }
    bool IsEmpty() const { return !set; }
    Util::TString GetDisplayableTime(int displayType = 0) const;  // "12:05"; empty: ""
    auto operator<=>(const TimeType&) const = default;

private:
    bool set = false;
    std::int32_t minutes = 0;
};
