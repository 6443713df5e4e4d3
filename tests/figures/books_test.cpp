// The books themselves: journals, lists of transactions and what accountants check them with.
#include <gtest/gtest.h>

#include "engine/axes/axiskinds.h"
#include "tests/support/reportof.h"

namespace {

constexpr int kFind = 118, kListByDate = 208, kCustomSummary = 231;
using Lines = std::vector<std::string>;

// Whenever they were entered; what is found begins with the newest.
TEST(Books, ListTransactionsByDate) {
    Company company;
    company.Check("Mill", "2024-03-05", {{"Rent", 30}});
    company.Check("Mill", "2024-01-05", {{"Rent", 10}});
    company.Check("Mill", "2024-02-05", {{"Rent", 20}});
    ReportOf list(kListByDate, "2024-01-01", "2024-12-31"), found(kFind, "2024-01-01", "2024-12-31");
    EXPECT_EQ(list.Lines({kColDate, kColCredit}),
              (Lines{"01/05/2024 10.00", "02/05/2024 20.00", "03/05/2024 30.00"}));
    EXPECT_EQ(found.Lines({kColDate, kColAccount}),
              (Lines{"03/05/2024 Checking", "03/05/2024 Rent", "02/05/2024 Checking", "02/05/2024 Rent",
                     "01/05/2024 Checking", "01/05/2024 Rent"}));
}

// Also what was posted before the report's first day.
TEST(Books, TitleBalancesOfAccountsByTheirDay) {
    Company company;
    company.Check("Mill", "2024-02-05", {{"Rent", 30}});
    ReportOf custom(kCustomSummary, "2024-03-01", "2024-03-31", [](ReportDefTag& report) {
        report.bits.Set(RptBit::CustomizeOnOpen, false);
        report.rowAxisType = axis::kAccounts;
    });
    EXPECT_EQ(custom.Row("Rent"), "-30.00");
    EXPECT_EQ(custom->format.defaultSubtitle, "As of March 31, 2024");
}

}  // namespace
