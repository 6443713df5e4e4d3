/*
 * Packs and checks calendar dates, moves them by days and converts them to and from local time
 * stamps. Moving goes through the day numbers of Date2JDate and JDate2Date, so months and leap
 * years need no care here. A single fixedToday, shared by the whole program and not locked,
 * replaces the clock's day in GetSystemDate and GetWZSystemTime while it is set; AsOfDay sets it
 * for a scope.
 */
#include "host/foundation/dates.h"

#include <ctime>

#include "host/foundation/systemdate.h"

namespace {

constexpr int kLastYear = 9999;

DateType32 fixedToday;

std::tm LocalTime(std::time_t stamp) {
    std::tm local{};
    localtime_r(&stamp, &local);
    return local;
}

DateType32 DateOf(const std::tm& time) {
    return CreateDate(time.tm_mday, time.tm_mon + 1, time.tm_year + 1900);
}

bool IsLeapYear(int year) { return year % 4 == 0 && (year % 100 != 0 || year % 400 == 0); }

}  // namespace

void DateType32::Get(int& year, int& month, int& day) const {
    year = GetYear();
    month = GetMonth();
    day = GetDay();
}

void DateType32::Set(int year, int month, int day) {
    const auto part = [](int value, int greatest) {
        return value >= 0 && value <= greatest ? static_cast<std::uint32_t>(value) : 0;
    };
    // A part too large for its bits would spill into its neighbour: day 300 would change the
    // month. Hence it becomes 0 instead.
    packed = part(year, 0xFFFF) << 16 | part(month, 0xFF) << 8 | part(day, 0xFF);
}

void DateType32::SetDay(int day) { Set(GetYear(), GetMonth(), day); }
bool DateType32::IsHigh() const { return *this == HighDate(); }
bool DateType32::ValidDate() const { return IsZero() || LegalDate(*this); }

void DateType32::Normalize() {
    int year, month, day;
    Get(year, month, day);
    if (month == 0 || day == 0) return;
    // 13/40/2024: the year becomes 2025 and the month 1, then 39 days are added to 1 January,
    // which gives 9 February 2025.
    year += (month - 1) / 12;
    month = (month - 1) % 12 + 1;
    if (year < 1 || year > kLastYear) return;
    *this = DateAdd(CreateDate(1, month, year), day - 1);
}

std::int32_t DateType32::GetYmd() const { return GetYear() * 10000 + GetMonth() * 100 + GetDay(); }

DateType32 DateType32::FromYmd(std::int32_t ymd) {
    // 20240315 splits into 15, 3 and 2024. Whether such a day exists is not checked.
    return ymd <= 0 ? DateType32() : CreateDate(ymd % 100, ymd / 100 % 100, ymd / 10000);
}

DateType32 NullDate() { return {}; }
DateType32 LowDate() { return CreateDate(1, 1, 1901); }
DateType32 HighDate() { return CreateDate(31, 12, kLastYear); }

DateType32 CreateDate(int day, int month, int year) {
    DateType32 date;
    date.Set(year, month, day);
    return date;
}

DateType32 GetSystemDate() {
    return fixedToday.IsZero() ? DateOf(LocalTime(std::time(nullptr))) : fixedToday;
}
void SetSystemDate(DateType32 today) { fixedToday = today; }

// Puts back what was set before, so objects of this kind can be nested but must end in reverse
// order.
AsOfDay::AsOfDay(DateType32 today) : former(std::exchange(fixedToday, today)) {}
AsOfDay::~AsOfDay() { fixedToday = former; }

bool LegalDate(DateType32 date, int, int) {
    int year, month, day;
    date.Get(year, month, day);
    // The month needs no test of its own: DaysInMonth answers 0 for one that does not exist, and
    // no day is that small.
    return year >= 1 && year <= kLastYear && day >= 1 && day <= DaysInMonth(month, year);
}

int DateCompare(DateType32 a, DateType32 b) { return a < b ? -1 : a > b ? 1 : 0; }

int DaysInMonth(int month, int year) {
    constexpr int kDays[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    if (month < 1 || month > 12) return 0;
    return month == 2 && IsLeapYear(year) ? 29 : kDays[month - 1];
}

void IncDate(DateType32& date) { date = DateAdd(date, 1); }
void DecDate(DateType32& date) { date = DateAdd(date, -1); }

DateType32 DateAdd(DateType32 date, int days) {
    if (!LegalDate(date)) return date;
    // In 64 bits, as a large `days` would overflow the sum. A result before day 1 is clamped to 0,
    // which JDate2Date turns into LowDate.
    const std::int64_t day = std::int64_t(Date2JDate(date)) + days;
    const std::int64_t last = Date2JDate(HighDate());
    return JDate2Date(static_cast<std::int32_t>(std::clamp<std::int64_t>(day, 0, last)));
}

DateType32 DateSub(DateType32 date, int days) {
    // The lowest int has no positive counterpart, so negating it would overflow.
    return DateAdd(date, days == std::numeric_limits<int>::min() ? std::numeric_limits<int>::max() : -days);
}

int DateMinusDate(DateType32 a, DateType32 b) {
    return LegalDate(a) && LegalDate(b) ? Date2JDate(a) - Date2JDate(b) : 0;
}

std::uint32_t GetWZRealSystemTime() { return static_cast<std::uint32_t>(std::time(nullptr)); }
std::uint32_t GetWZSystemTime() {
    const std::uint32_t now = GetWZRealSystemTime();
    if (fixedToday.IsZero()) return now;
    const std::tm time = LocalTime(now);
    // The fixed day with the clock's present time of day, so that stamps still advance within the
    // day.
    return DateToDateAndTime(fixedToday, time.tm_hour, time.tm_min, time.tm_sec);
}

DateType32 DateAndTimeToDate(std::uint32_t stamp) {
    return stamp == 0 ? NullDate() : DateOf(LocalTime(stamp));
}

std::uint32_t DateToDateAndTime(DateType32 date, int hour, int minute, int second) {
    if (!LegalDate(date)) return 0;
    std::tm time{};
    time.tm_year = date.GetYear() - 1900;
    time.tm_mon = date.GetMonth() - 1;
    time.tm_mday = date.GetDay();
    time.tm_hour = hour;
    time.tm_min = minute;
    time.tm_sec = second;
    // Lets mktime find out whether daylight saving time holds on that day; 0 would put summer
    // times an hour off.
    time.tm_isdst = -1;
    const std::int64_t stamp = std::mktime(&time);
    // Times before 1970, and the -1 with which mktime reports failure, become 0, the stamp for
    // none.
    return static_cast<std::uint32_t>(
        std::clamp<std::int64_t>(stamp, 0, std::numeric_limits<std::uint32_t>::max()));
}

void DateTimeToHMS(std::uint32_t stamp, int& hour, int& minute, int& second) {
    const std::tm time = LocalTime(stamp == 0 ? GetWZSystemTime() : stamp);
    hour = time.tm_hour;
    minute = time.tm_min;
    second = time.tm_sec;
}

TimeType TimeType::FromMinutes(std::int32_t minutes) {
    TimeType duration;
    // Tells a duration of 0 minutes from an empty one.
    duration.set = true;
    duration.minutes = minutes;
    return duration;
}
