#include "host/foundation/dates.h"

#include <gtest/gtest.h>

namespace {

DateType32 Day(const char* text) {
    DateType32 date;
    EXPECT_EQ(StringToDateFormat(text, kDateIso, date), *text != '\0') << text;
    return date;
}

std::string Iso(DateType32 date) { return DMDateType(date).GetString().c_str(); }

class Dates : public testing::Test {
protected:
    void SetUp() override {
        SetSystemDate(Day("2024-03-15"));  // a Friday
        SetYearStarts(7, 1);
    }
    void TearDown() override {
        SetSystemDate(NullDate());
        SetYearStarts(1, 1);
    }
};

TEST_F(Dates, EveryDayHasItsNumberAndBack) {
    EXPECT_EQ(Date2JDate(Day("0001-01-01")), 1);
    DateType32 date = Day("1899-12-30");
    std::int32_t number = Date2JDate(date);
    while (date < Day("2101-01-02")) {
        ASSERT_EQ(JDate2Date(number), date) << Iso(date);
        IncDate(date);
        ASSERT_EQ(Date2JDate(date), ++number) << Iso(date);
    }
    EXPECT_EQ(DateMinusDate(Day("2024-03-01"), Day("2024-02-28")), 2);
    EXPECT_EQ(Iso(DateAdd(Day("2023-12-31"), 60)), "2024-02-29");
    EXPECT_EQ(DateAdd(HighDate(), 5), HighDate());
    EXPECT_FALSE(LegalDate(CreateDate(29, 2, 1900)));
    DateType32 strange = CreateDate(40, 13, 2024);
    strange.Normalize();
    EXPECT_EQ(Iso(strange), "2025-02-09");
}

TEST_F(Dates, PeriodsFollowOneAnotherWithoutGaps) {
    EXPECT_EQ(DateToWeek(Day("2024-03-03")), 105564);
    const struct {
        const char* name;
        std::int32_t (*number)(DateType32);
        DateType32 (*date)(std::int32_t, bool);
    } kinds[] = {{"week", DateToWeek, WeekToDate},
                 {"half month", DateToHalfMonth, HalfMonthToDate},
                 {"month", DateToMonth, MonthToDate},
                 {"quarter", DateToQuarter, QuarterToDate},
                 {"fiscal quarter", DateToFiscalQuarter, FiscalQuarterToDate}};
    for (const auto& kind : kinds) {
        std::int32_t number = kind.number(Day("2023-01-01"));
        for (int i = 0; i < 120; ++i, ++number) {
            const DateType32 first = kind.date(number, false), last = kind.date(number, true);
            ASSERT_EQ(kind.number(first), number) << kind.name << ' ' << Iso(first);
            ASSERT_EQ(kind.number(last), number) << kind.name << ' ' << Iso(last);
            ASSERT_EQ(kind.date(number + 1, false), DateAdd(last, 1)) << kind.name << ' ' << Iso(last);
        }
    }
    SetYearStarts(2, 1);  // fiscal quarters begin in February, May ...
    EXPECT_EQ(Iso(FiscalQuarterToDate(DateToFiscalQuarter(Day("2024-01-31")), false)), "2023-11-01");
    EXPECT_EQ(DateToFiscalQuarter(Day("2024-02-01")), 2024 * 4);
}

TEST_F(Dates, NamedRangesMeanWhatTheySay) {
    const struct {
        int range, calendar;
        const char *from, *to;
    } cases[] = {
        {0, 1, "", ""},
        {36, 1, "", ""},
        {1, 1, "2024-03-15", "2024-03-15"},
        {7, 1, "2024-03-14", "2024-03-14"},
        {2, 1, "2024-03-10", "2024-03-16"},
        {19, 1, "2024-03-10", "2024-03-15"},
        {3, 1, "2024-03-01", "2024-03-31"},
        {20, 1, "2024-03-01", "2024-03-15"},
        {4, 1, "2024-01-01", "2024-03-31"},
        {21, 1, "2024-01-01", "2024-03-15"},
        {5, 1, "2023-07-01", "2024-06-30"},
        {5, 0, "2024-01-01", "2024-12-31"},
        {6, 1, "2023-07-01", "2024-03-15"},
        {56, 1, "2023-07-01", "2024-02-29"},
        {8, 1, "2024-03-03", "2024-03-09"},
        {22, 1, "2024-03-03", "2024-03-08"},
        {9, 1, "2024-02-01", "2024-02-29"},
        {23, 1, "2024-02-01", "2024-02-15"},
        {10, 1, "2023-10-01", "2023-12-31"},
        {24, 1, "2023-10-01", "2023-12-15"},
        {11, 1, "2022-07-01", "2023-06-30"},
        {12, 1, "2022-07-01", "2023-03-15"},
        {14, 1, "2024-03-17", "2024-03-23"},
        {15, 1, "2024-03-17", "2024-04-13"},
        {16, 1, "2024-04-01", "2024-04-30"},
        {17, 1, "2024-04-01", "2024-06-30"},
        {18, 1, "2024-07-01", "2025-06-30"},
        {34, 4, "", "2024-03-14"},
        {35, 4, "2024-03-15", ""},
        {13, 1, "2020-01-01", "2020-01-02"},
        {30, 1, "2020-01-01", "2020-01-02"},
    };
    for (const auto& expected : cases) {
        DateCritTag crit{static_cast<std::int8_t>(expected.range),
                         static_cast<std::uint8_t>(expected.calendar), Day("2020-01-01"), Day("2020-01-02")};
        ExpandDateCrit(&crit);
        EXPECT_EQ(Iso(crit.from), expected.from) << "range " << expected.range;
        EXPECT_EQ(Iso(crit.to), expected.to) << "range " << expected.range;
    }
    SetSystemDate(Day("2024-07-10"));  // the first month of the fiscal year: the whole year before
    DateCritTag crit{56, 1, {}, {}};
    ExpandDateCrit(&crit);
    EXPECT_EQ(Iso(crit.from) + Iso(crit.to), "2023-07-012024-06-30");
}

TEST_F(Dates, EarlierPeriodsKeepTheEndsOfMonths) {
    EXPECT_EQ(Iso(SameDayLastMonth(Day("2024-03-31"))), "2024-02-29");
    EXPECT_EQ(Iso(SameDayLastYear(Day("2025-02-28"))), "2024-02-29");
    EXPECT_EQ(Iso(SameDayLastYear(Day("2024-02-29"))), "2023-02-28");
    EXPECT_EQ(Iso(SameDayLastMonth(Day("2024-03-30"))), "2024-02-29");
    const char* const cases[][4] = {{"2024-03-01", "2024-03-15", "2024-02-01", "2024-02-15"},
                                    {"2024-01-01", "2024-03-31", "2023-10-01", "2023-12-31"},
                                    {"2024-03-10", "2024-03-16", "2024-03-03", "2024-03-09"},
                                    {"", "2024-03-16", "", "2024-03-16"}};
    for (const auto& [from, to, earlierFrom, earlierTo] : cases) {
        DateType32 first = Day(from), last = Day(to);
        GenericPrevPeriod(first, last);
        EXPECT_EQ(Iso(first), earlierFrom);
        EXPECT_EQ(Iso(last), earlierTo);
    }
}

TEST_F(Dates, RangesAreWordedForColumnsAndSubtitles) {
    const char* const cases[][4] = {
        {"2024-03-15", "2024-03-15", "Mar 15, 2024", "March 15, 2024"},
        {"2024-03-01", "2024-03-31", "Mar 2024", "March 2024"},
        {"2024-01-01", "2024-03-31", "Jan - Mar 2024", "January through March 2024"},
        {"2023-11-01", "2024-01-31", "Nov 2023 - Jan 2024", "November 2023 through January 2024"},
        {"2024-03-01", "2024-03-15", "Mar 1 - 15, 2024", "March 1 - 15, 2024"},
        {"2024-01-15", "2024-03-20", "Jan 15 - Mar 20, 2024", "January 15 through March 20, 2024"},
        {"2023-12-15", "2024-01-14", "Dec 15, 2023 - Jan 14, 2024",
         "December 15, 2023 through January 14, 2024"},
        {"1901-01-01", "2024-03-15", "Through Mar 15, 2024", "Through March 15, 2024"},
        {"2024-03-01", "9999-12-31", "From Mar 1, 2024", "From March 1, 2024"},
        {"", "", "", ""}};
    for (const auto& [from, to, column, subtitle] : cases) {
        EXPECT_EQ(DateRangeFormat(Day(from), Day(to), 0), column);
        EXPECT_EQ(DateRangeFormat(Day(from), Day(to), 1), subtitle);
    }
    EXPECT_EQ(DateRangeFormat({}, Day("2024-03-15"), 8), "Mar 15, 2024");
    EXPECT_EQ(DateRangeFormat({}, Day("2024-03-15"), 9), "As of March 15, 2024");
}

TEST_F(Dates, AreWrittenAndReadInTheRegionalOrder) {
    const DateType32 date = Day("2024-03-05");
    const std::pair<int, const char*> formats[] = {{kDateShort, "03/05/24"},
                                                   {kDateMonShort, "Mar 5, 24"},
                                                   {kDateMonthShort, "March 5, 24"},
                                                   {kDateMon, "Mar 5, 2024"},
                                                   {kDateMonth, "March 5, 2024"},
                                                   {kDateIso, "2024-03-05"},
                                                   {7, "03/05/24"}};
    for (const auto& [format, text] : formats) EXPECT_EQ(FormatDate(date, format), text);
    EXPECT_EQ(FormatDate(NullDate(), kDateIso), "2024-03-15");
    DateType32 read;
    for (const char* text : {"3/5/24", "03-05-2024", "2024.3.5", "3 5 24"}) {
        read.SetZero();
        EXPECT_TRUE(StringToDate(text, read)) << text;
        EXPECT_EQ(read, date) << text;
    }
    for (const char* text : {"2/30/2024", "3/5", "3/5/2024/1", "Mar 5 2024", ""})
        EXPECT_FALSE(StringToDate(text, read)) << text;
    EXPECT_EQ(read, date);
    EXPECT_FALSE(StringToDateFormat("3/5/2024", kDateIso, read));
    EXPECT_TRUE(StringToDate("1/1/70", read) && read.GetYear() == 1970);
}

TEST_F(Dates, TimeStampsAreLocalTime) {
    const std::uint32_t stamp = DateToDateAndTime(Day("2024-03-15"), 14, 5, 9);
    EXPECT_EQ(DateAndTimeToDate(stamp), Day("2024-03-15"));
    EXPECT_EQ(DateAndTimeToString(stamp, 2), "03/15/2024 14:05:09");
    EXPECT_EQ(DateAndTimeToString(0, 2), "");
    EXPECT_EQ(TimeType::FromMinutes(725).GetDisplayableTime(), "12:05");
    EXPECT_EQ(TimeType().GetDisplayableTime(), "");
}

}  // namespace
