#include "engine/axes/dateperiods.h"

#include <gtest/gtest.h>

namespace {

int Ymd(DateType32 date) { return date.GetYmd(); }
DateType32 Day(int ymd) { return DateType32::FromYmd(ymd); }

TEST(DatePeriods, LeadFromADateToThePeriodsBesideIt) {
    SetYearStarts(4, 1);  // the fiscal year begins in April
    struct {
        DateFuncTypeType kind;
        int day, next, nextEnd, previous, previousEnd;
    } const cases[] = {
        {kDays, 20240229, 20240301, 20240301, 20240228, 20240228},
        {kWeeks, 20240313, 20240317, 20240323, 20240303, 20240309},
        {kTwoWeeks, 20240313, 20240317, 20240330, 20240218, 20240302},
        {kFourWeeks, 20240313, 20240331, 20240427, 20240204, 20240302},
        {kHalfMonths, 20240110, 20240116, 20240131, 20231216, 20231231},
        {kHalfMonths, 20240303, 20240316, 20240331, 20240216, 20240229},
        {kMonths, 20241215, 20250101, 20250131, 20241101, 20241130},
        {kFiscalQuarters, 20240331, 20240401, 20240630, 20231001, 20231231},
        {kFiscalYears, 20240331, 20240401, 20250331, 20220401, 20230331},
        {kFiscalYears, 20240401, 20250401, 20260331, 20230401, 20240331},
        {kCalendarQuarters, 20240510, 20240701, 20240930, 20240101, 20240331},
        {kCalendarYears, 20240510, 20250101, 20251231, 20230101, 20231231},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << "kind " << c.kind << ", day " << c.day);
        const PeriodFuncTag& steps = PeriodFuncTable[c.kind];
        const auto moved = [&](auto step, bool end) {
            DateType32 date = Day(c.day);
            step(date, end);
            return Ymd(date);
        };
        EXPECT_EQ(moved(steps.Next, false), c.next);
        EXPECT_EQ(moved(steps.Next, true), c.nextEnd);
        EXPECT_EQ(moved(steps.Prev, false), c.previous);
        EXPECT_EQ(moved(steps.Prev, true), c.previousEnd);
    }
    SetYearStarts(1, 1);
}

TEST(DatePeriods, StayInsideTheCalendar) {
    for (const DateFuncTypeType kind : {kMonths, kFiscalYears, kCalendarYears}) {
        DateType32 date = Day(99991215);
        PeriodFuncTable[kind].Next(date, false);
        EXPECT_EQ(Ymd(date), 99991231) << kind;
    }
    EXPECT_EQ(PeriodFuncTable[kCalendarYears].PeriodToDate(1900, false), LowDate());
    EXPECT_EQ(PeriodFuncTable[kFiscalYears].PeriodToDate(10000, true), HighDate());
}

}  // namespace
