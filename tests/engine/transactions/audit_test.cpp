/*
 * Checks what the audit trail report lists after transactions are changed, deleted or added. Each
 * test enters its transactions in a company of its own and compares the report's lines, one per
 * posted line of a version.
 */
#include <gtest/gtest.h>

#include "tests/engine/transactions/company.h"

namespace {

using Lines = std::vector<std::string>;

TEST(AuditTrail, ShowsFormerVersionsAndDeletions) {
    Company company;
    CCheck* check = nullptr;
    ASSERT_EQ(CCheck::Create(nullptr, check), 0);
    // Declared after the company, so the check is freed before the books are.
    const std::unique_ptr<CCheck> owned(check);
    check->SetTransDate(Day("2024-01-10"));
    check->SetName(company.Name("Landlord", NameTypeType::Vendor));
    check->SetAccount(company.Account("Checking"));
    CDocLine* line = nullptr;
    check->AddExpenseLine(line);
    line->SetAccount(company.Account("Rent"));
    line->SetAmount(500_usd);
    ASSERT_EQ(check->Save(), 0);
    // Saving again makes the 500.00 a prior version.
    line->SetAmount(550_usd);
    ASSERT_EQ(check->Save(), 0);
    // A deleted transaction keeps a row without figures, followed by its last version.
    ASSERT_TRUE(DeleteTransaction(company.Deposit("2024-01-20", {{"Sales", 200}})));

    ReportOf report(rpt::kAuditTrail, "2024-01-01", "2024-01-31");
    EXPECT_EQ(report.Lines({kColState, kColDate, kColAccount, kColDebit, kColCredit}),
              (Lines{"Latest 01/10/2024 Checking - 550.00", "- - Rent 550.00 -",
                     "Prior 01/10/2024 Checking - 500.00", "- - Rent 500.00 -", "Deleted - - - -",
                     "Prior 01/20/2024 Checking 200.00 -", "- - Sales - 200.00"}));
    // Index 4 is the row of the deletion, which still names who did it.
    EXPECT_EQ(report.Lines({kColModifiedBy})[4], "Admin");
}

TEST(AuditTrail, ListsATransactionThatIsEnteredWhileItIsOpen) {
    Company company;
    company.Check("Mill", "2024-01-10", {{"Rent", 60}});
    ReportOf trail(rpt::kAuditTrail, "2000-01-01", "2100-01-01");
    company.Check("Mill", "2024-01-11", {{"Rent", 7}});
    // The report was made before the second check, so only redrawing can bring in its 7.00.
    EXPECT_TRUE(trail.Redraw());
    EXPECT_EQ(trail.Lines({kColDebit}), (std::vector<std::string>{"-", "60.00", "-", "7.00"}));
}

}  // namespace
