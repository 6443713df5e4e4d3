// Dates and aging buckets of reports.
#include <gtest/gtest.h>

#include "engine/axes/dateutils.h"
#include "engine/report/axiskinds.h"
#include "tests/support/company.h"

namespace {

// A part of a month is compared with the same part of the month before.
TEST(ReportDates, PeriodBefore) {
    struct Case {
        AxisType columns;
        const char *from, *to, *fromBefore, *toBefore;
    };
    for (const Case& c : {Case{axis::kMonths, "2024-03-01", "2024-03-31", "2024-02-01", "2024-02-29"},
                          Case{axis::kMonths, "2024-03-01", "2024-03-10", "2024-02-01", "2024-02-10"},
                          Case{axis::kMonths, "2024-03-20", "2024-03-31", "2024-02-20", "2024-02-29"},
                          Case{axis::kQuarters, "2024-04-01", "2024-06-30", "2024-01-01", "2024-03-31"},
                          Case{axis::kSummary, "2024-03-05", "2024-03-11", "2024-02-27", "2024-03-04"}}) {
        ReportDefTag report;
        report.colAxisType = c.columns;
        DateType32 from = Day(c.from), to = Day(c.to);
        RptPrevPeriod(&report, &from, &to);
        EXPECT_EQ(from, Day(c.fromBefore)) << c.from;
        EXPECT_EQ(to, Day(c.toBefore)) << c.to;
    }
}

// One range begins where another one ends, also a year earlier; only a leap day shares its day.
TEST(ReportDates, YearBefore) {
    struct Case {
        const char *from, *to, *fromBefore, *toBefore;
    };
    for (const Case& c : {Case{"2025-02-27", "2025-02-27", "2024-02-27", "2024-02-27"},
                          Case{"2025-02-28", "2025-02-28", "2024-02-28", "2024-02-29"},
                          Case{"2025-02-28", "2025-03-06", "2024-02-28", "2024-03-06"},
                          Case{"2024-02-29", "2024-02-29", "2023-02-28", "2023-02-28"},
                          Case{"2024-02-29", "2024-03-06", "2023-02-28", "2023-03-06"},
                          Case{"", "2025-02-28", "", "2024-02-29"}}) {
        const RVDateRangeTag before = SameDaysLastYear({Day(c.from), Day(c.to)});
        EXPECT_EQ(before.from, Day(c.fromBefore)) << c.from;
        EXPECT_EQ(before.to, Day(c.toBefore)) << c.to;
    }
}

TEST(ReportDates, AgingBuckets) {
    struct Case {
        int interval, through, days;
        const char* text;
    };
    for (const Case& c : {Case{30, 90, 0, "0 - 30"}, Case{30, 90, 31, "31 - 60"}, Case{30, 90, 90, "61 - 90"},
                          Case{30, 90, 91, "> 90"}, Case{30, 100, 95, "91 - 100"}, Case{0, 90, 30, "0 - 30"},
                          Case{1, 1, 2, "> 1"}, Case{1, 90, 0, "0 - 1"}, Case{30, 90, -1, ""}}) {
        ReportDefTag report;
        report.agingInterval = c.interval;
        report.agingThrough = c.through;
        EXPECT_EQ(BuildFIFOAgingLineText(&report, c.days), c.text);
    }
}

}  // namespace
