#include "engine/axes/form1099.h"
#include "engine/transactions/cellarray.h"
#include "host/business/accountgroups.h"
#include "tests/engine/axes/axes.h"

namespace {

TEST_F(Axes, CompareWithOtherPeriods) {
    SetRange("2024-03-01", "2024-03-31");
    const auto titles = [&](const CompareColTag& wanted) {
        Texts columns;
        const auto tree = Build(axis::kComparison, {.subColumnSettings = wanted});
        for (const NodeTAG& node : tree->nodes)
            columns.push_back(node.title.text ? std::string(std::string_view(*node.title.text))
                                              : "dates " + std::to_string(node.title.kind));
        return columns;
    };
    EXPECT_EQ(titles({.prevPeriod = true, .prevPeriodChange = true, .ytd = true, .pctYtd = true}),
              (Texts{"dates 5", "dates 7", "$ Change", "dates 8", "% YTD"}));
    EXPECT_EQ(titles({.qty = true, .avgPrice = true}), (Texts{"Qty", "dates 5", "Avg Price"}));
    // A budget alone is headed by its dates; there is no amount that it could be compared with.
    EXPECT_EQ(titles({.noActual = true, .budget = true, .overBudget = true}), (Texts{"dates 5"}));
}

TEST_F(Axes, ReportAmountsOfA1099FromTheirThresholdOn) {
    T1099CategoryTag rents;
    rents.name = "Rents";
    rents.threshold = 600_usd;
    rents.accounts = {company.Account("Rent").GetRecNum()};
    ASSERT_TRUE(T1099ManagerType::GetManager().m_SaveCategory(0, rents));
    company.Check("Vale", "2024-01-10", {{"Rent", 600}});
    company.Check("Hall", "2024-01-10", {{"Rent", 599.99}, {"Paper", 50}});
    report.critEdit.critAccount.sel = 25;  // expenses
    report.hColAxis = Build(axis::k1099Categories);
    EXPECT_EQ(Amounts(*report.hColAxis), (Figures{{"Rents", 1199.99}, {"Uncategorized", 50}}));

    report.hRowAxis = Build(axis::kPayablesVendors);
    CellArray cells(report.hRowAxis->nodes.size() * report.hColAxis->nodes.size());
    report.hData = &cells;
    const NodeCount column = FindNodeInAxis(report.hColAxis.get(), k1099CategoryNode);
    const auto cellOf = [&](const char* vendor) {
        const CName name = company.Name(vendor, NameTypeType::Vendor);
        return GetCellInArray(&report, cells, report.hRowAxis->hIndex[name.GetRecNum()], column, 0);
    };
    cellOf("Vale")->amount = 600_usd;
    cellOf("Hall")->amount = 599.99_usd;
    report.showBelowThreshold = true;
    Apply1099Thresholds(&report);
    EXPECT_EQ(cellOf("Hall")->amount, 599.99_usd);
    report.showBelowThreshold = false;
    Apply1099Thresholds(&report);
    EXPECT_EQ(cellOf("Vale")->amount, 600_usd);
    EXPECT_TRUE(cellOf("Hall")->amount.GetMbits() & kBalNoValue);

    CName vendor;
    BalType amount;
    EXPECT_EQ(Rpt1099VendorsToPrint(&report), 1);
    ASSERT_TRUE(Rpt1099GetVendorInfo(&report, 0, 0, &vendor, &amount));
    EXPECT_EQ(vendor.GetName(), "Vale");
    EXPECT_EQ(amount, 600_usd);
    EXPECT_FALSE(Rpt1099GetVendorInfo(&report, 1, kAll1099Categories, nullptr, nullptr));
}

TEST_F(Axes, SplitLinesByTheirSide) {
    company.Journal("2024-01-10", {{"Checking", 100}, {"Sales", -80}, {"Interest", -20}});
    EXPECT_EQ(Amounts(*Build(axis::kDebitCredit)), (Figures{{"Debit", 100}, {"Credit", -100}}));
    report.critEdit.critAccount.sel = 20;  // income and expenses
    EXPECT_EQ(Amounts(*Build(axis::kIncomeExpenseSummary)), (Figures{{"Income", -100}}));
    EXPECT_EQ(Amounts(*Build(axis::kTransactionTypes)), (Figures{{"Journal", -100}}));
}

}  // namespace
