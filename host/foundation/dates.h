#pragma once
#include "host/foundation/texts.h"
// stored as one byte
enum CalendarTypeTag : std::int32_t { kCalendarYear = 0, kFiscalYear = 1, kTaxYear = 3, kExpiryDates = 4 };
enum ReportBasisTag : std::int32_t { kAccrualBasis = 0, kCashBasis = 1, kNoBasis = 2 };

// a calendar date; 0 = no date. Value order is calendar order
class DateType32 {
public:
    DateType32() = default;
    std::uint32_t Get() const;  // year << 16 | month << 8 | day: the stored form
    void Set(std::uint32_t);
    void Get(int& year, int& month, int& day) const;
    // parts are kept as given (0 to 255, year to 65535; outside: 0), valid or not
    void Set(int year, int month, int day);
    void SetDay(int);
    void SetMonth(int);
    void SetYear(int);
    // 0 = that part is missing
    int GetYear() const;
    int GetMonth() const;
    int GetDay() const;
    bool IsZero() const;
    void SetZero();
    void SetLow();
    void SetHigh();
    bool IsHigh() const;
    bool ValidDate() const;  // no date at all, or a legal one
    // 13/40/2024 becomes 9 February 2025; month or day 0: unchanged
    void Normalize();
    // 20240315, 0 = no date: the company file's form
    std::int32_t GetYmd() const;
    static DateType32 FromYmd(std::int32_t);
    auto operator<=>(const DateType32&) const = default;
};
// none; 1 January 1901; 31 December 9999
DateType32 NullDate();
DateType32 LowDate();
DateType32 HighDate();
DateType32 CreateDate(int day, int month, int year);
DateType32 GetSystemDate();      // "today" of every report
void SetSystemDate(DateType32);  // command line and tests; no date: follow the clock again
// day, month and year exist, year 1 to 9999; extra arguments have no meaning
bool LegalDate(DateType32, int = 0, int = 0);
int DateCompare(DateType32, DateType32);  // -1, 0, 1
int DaysInMonth(int month, int year);
void IncDate(DateType32&);
void DecDate(DateType32&);
DateType32 DateAdd(DateType32, int days);
DateType32 DateSub(DateType32, int days);
int DateMinusDate(DateType32 a, DateType32 b);  // days from b to a; 0 when one is not legal

// Numbers of periods rise by 1. end: false first day, true last day of the period.
std::int32_t Date2JDate(DateType32);
DateType32 JDate2Date(std::int32_t day, bool end = false);
std::int32_t DateToWeek(DateType32);
DateType32 WeekToDate(std::int32_t, bool end);
// 1 to 15, 16 to last
std::int32_t DateToHalfMonth(DateType32);
DateType32 HalfMonthToDate(std::int32_t, bool end);
std::int32_t DateToMonth(DateType32);
DateType32 MonthToDate(std::int32_t, bool end);
std::int32_t DateToQuarter(DateType32);
DateType32 QuarterToDate(std::int32_t, bool end);
std::int32_t DateToFiscalQuarter(DateType32);
DateType32 FiscalQuarterToDate(std::int32_t, bool end);
DateType32 LastDateOfMonth(std::int32_t month);  // number of DateToMonth
DateType32 FirstDateOfCalYear(DateType32);
DateType32 FirstDateOfFisYear(DateType32);
DateType32 FirstDateOfIncomeTaxYear(DateType32);
// 0 calendar, 3 income-tax, else fiscal year that holds the date
DateType32 BeginningOfYear(DateType32, int calendar);
DateType32 EndOfYear(DateType32, int calendar);
DateType32 SameDayLastYear(DateType32);
DateType32 SameDayLastMonth(DateType32);
void GenericPrevPeriod(DateType32& from, DateType32& to);
// 1 to 12; host/shell, when a file opens and when the preferences change
void SetYearStarts(int fiscalMonth, int taxMonth);

struct DateCritTag {            // a date range as the user chose it
    std::int8_t range = 0;      // table below
    std::uint8_t calendar = 0;  // low byte of CalendarTypeTag
    DateType32 from, to;        // no date = no limit
    bool operator==(const DateCritTag&) const = default;
};
struct RVDateRangeTag {
    DateType32 from, to;
};
void ExpandDateCrit(DateCritTag*);  // fills from and to for today

enum DateFormatTag : std::int32_t {
    kDateShort = 0,
    kDateMonShort = 1,
    kDateMonthShort = 2,
    kDateMon = 3,
    kDateMonth = 4,
    kDateIso = 10
};
// header dates; no date: today
Util::TString FormatDate(DateType32, int dateFormat);
// 1 "03/15/24", 2 "03/15/2024"; no date: ""
Util::TString DateToString(DateType32, int yearFormat);
// false: not a date, out unchanged
bool StringToDate(const Util::TString&, DateType32& out);
bool StringToDateFormat(const Util::TString&, int dateFormat, DateType32& out);
// wording below; "" = cannot be worded
Util::TString DateRangeFormat(DateType32 from, DateType32 to, std::uint16_t style);
// "2024-03-15", ""
class DMDateType {
public:
    explicit DMDateType(DateType32);
    Util::TString GetString() const;
};

// Time stamps: seconds since 1970 UTC, unsigned, 0 = none; read and written in local time
std::uint32_t GetWZSystemTime();      // now
std::uint32_t GetWZRealSystemTime();  // the same clock; SetSystemDate moves neither
DateType32 DateAndTimeToDate(std::uint32_t);
std::uint32_t DateToDateAndTime(DateType32, int hour, int minute, int second);
void DateTimeToHMS(std::uint32_t, int& hour, int& minute, int& second);  // 24 hours; 0: now
// "03/15/2024 14:05:09"; 0: ""
Util::TString DateAndTimeToString(std::uint32_t, int yearFormat);
Util::TString GetSortableDateTime();  // now, "2024-03-15 14:05:09"

class TimeType {  // a duration; new = empty
public:
    static TimeType FromMinutes(std::int32_t);
    std::int32_t Minutes() const;
    bool IsEmpty() const;
    void SetEmpty();
    Util::TString GetDisplayableTime(int displayType = 0) const;  // "12:05"; empty: ""
    auto operator<=>(const TimeType&) const = default;
};  // stored: i32 minutes, u8 1 = set
