#include <gtest/gtest.h>

#include "host/shell/reporttypes.h"
#include "tests/engine/transactions/company.h"

namespace {

using Lines = std::vector<std::string>;

TEST(AuditTrail, ShowsFormerVersionsAndDeletions) {
    const Today entered("2024-01-25");
    Company company;
    CCheck* check = nullptr;
    ASSERT_EQ(CCheck::Create(nullptr, check), 0);
    const std::unique_ptr<CCheck> owned(check);
    check->SetTransDate(Day("2024-01-10"));
    check->SetName(company.Name("Landlord", NameTypeType::Vendor));
    check->SetAccount(company.Account("Checking"));
    CDocLine* line = nullptr;
    check->AddExpenseLine(line);
    line->SetAccount(company.Account("Rent"));
    line->SetAmount(500_usd);
    ASSERT_EQ(check->Save(), 0);
    line->SetAmount(550_usd);
    ASSERT_EQ(check->Save(), 0);
    ASSERT_TRUE(DeleteTransaction(company.Deposit("2024-01-20", {{"Sales", 200}})));

    ReportOf report(rpt::kAuditTrail, "2024-01-01", "2024-01-31");
    EXPECT_EQ(report.Lines({kColState, kColDate, kColAccount, kColDebit, kColCredit}),
              (Lines{"Latest 01/10/2024 Checking - 550.00", "- - Rent 550.00 -",
                     "Prior 01/10/2024 Checking - 500.00", "- - Rent 500.00 -", "Deleted - - - -",
                     "Prior 01/20/2024 Checking 200.00 -", "- - Sales - 200.00"}));
    EXPECT_EQ(report.Lines({kColModifiedBy})[4], "Admin");
}

TEST(AuditTrail, ListsATransactionThatIsEnteredWhileItIsOpen) {
    Company company;
    company.Check("Mill", "2024-01-10", {{"Rent", 60}});
    ReportOf trail(rpt::kAuditTrail, "2000-01-01", "2100-01-01");
    company.Check("Mill", "2024-01-11", {{"Rent", 7}});
    EXPECT_TRUE(trail.Redraw());
    EXPECT_EQ(trail.Lines({kColDebit}), (std::vector<std::string>{"-", "60.00", "-", "7.00"}));
}

TEST(AuditTrail, FindsTransactionsByAnyOfTheirLines) {
    Company company;
    company.Check("Mill", "2024-01-10", {{"Rent", 60}});
    company.Check("Mill", "2024-01-11", {{"Supplies", 7}});
    ReportOf trail(rpt::kAuditTrail, "2000-01-01", "2100-01-01", [&](ReportDefTag& report) {
        EdListCritSetOne(report.critEdit.critAccount, company.Account("Rent").GetRecNum());
    });
    EXPECT_EQ(trail.Lines({kColAccount}), (Lines{"Checking", "Rent"}));
}

// Entered on the 2nd, voided on the 4th, deleted on the 6th: each is found in its own time, though a deletion
// is all that is left of the transaction.
TEST(AuditTrail, FindsWhatHappenedBeforeADeletion) {
    Company company;
    std::uint32_t invoice = 0;
    const auto on = [](const char* date, const auto& act) {
        const Today day(date);
        act();
    };
    on("2024-03-02", [&] { invoice = company.Invoice("Abel", "2024-02-20", {{"Sales", 70}}); });
    on("2024-03-04", [&] { ASSERT_TRUE(VoidTransaction(invoice)); });
    on("2024-03-06", [&] { ASSERT_TRUE(DeleteTransaction(invoice)); });
    const struct {
        StandardReportType type;
        const char *from, *to;
        bool found;
    } cases[] = {
        {rpt::kAuditTrail, "2024-03-01", "2024-03-03", true},
        {rpt::kAuditTrail, "2024-03-05", "2024-03-05", false},
        {rpt::kAuditTrail, "2024-03-06", "2024-03-06", true},
        {rpt::kVoidedDeletedDetail, "2024-03-01", "2024-03-03", false},
        {rpt::kVoidedDeletedDetail, "2024-03-04", "2024-03-05", true},
        {rpt::kVoidedDeletedSummary, "2024-03-04", "2024-03-05", true},
        {rpt::kVoidedDeletedSummary, "2024-03-06", "2024-03-07", true},
    };
    for (const auto& [type, from, to, found] : cases)
        EXPECT_EQ(!ReportOf(type, from, to).Lines({kColNum}).empty(), found) << type << " " << from;
}

// What a filter asks for is gone since the change that it looks for.
TEST(AuditTrail, FindsAChangeByWhatATransactionWasBefore) {
    Company company;
    std::uint32_t invoice = 0, check = 0;
    {
        const Today entered("2024-01-20");
        invoice = company.Invoice("Abel", "2024-01-20", {{"Sales", 70}});
        check = company.Check("Mill", "2024-01-20", {{"Rent", 60}});
    }
    {
        const Today changed("2024-03-10");
        ASSERT_TRUE(VoidTransaction(invoice));
        journal::Entry entry;
        ASSERT_TRUE(journal::ReadEntry(check, entry));
        entry.header[journal::Trans::Date] = 20240215;
        ASSERT_TRUE(journal::Save(entry, TActionType::Changed));
    }
    const auto worth70 = [](ReportDefTag& report) {
        report.critEdit.critAmount = 70_usd;
        report.critEdit.critExtraA = 0;
    };
    const auto ofJanuary = [](ReportDefTag& report) {
        report.dateCrit = {.range = kCustomRange, .from = Day("2024-01-01"), .to = Day("2024-01-31")};
    };
    const struct {
        StandardReportType type;
        const char *from, *to;
        ReportOf::Change filter;
        std::size_t lines;
    } cases[] = {
        {rpt::kVoidedDeletedSummary, "2024-03-01", "2024-03-31", worth70, 2},
        {rpt::kVoidedDeletedSummary, "2024-01-01", "2024-02-28", worth70, 0},
        {rpt::kVoidedDeletedSummary, "2024-03-11", "2024-03-31", worth70, 0},
        {rpt::kAuditTrail, "2024-03-01", "2024-03-31", ofJanuary, 8},
        {rpt::kAuditTrail, "2024-02-01", "2024-02-28", ofJanuary, 0},
    };
    for (const auto& [type, from, to, filter, lines] : cases)
        EXPECT_EQ(ReportOf(type, from, to, filter).Lines({kColNum}).size(), lines) << type << " " << from;
}

}  // namespace
