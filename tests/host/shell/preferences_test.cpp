#include <gtest/gtest.h>

#include <QDialogButtonBox>
#include <QListWidget>
#include <QPushButton>

#include "host/shell/internal/preferencesdialog.h"
#include "host/shell/reporttypes.h"
#include "tests/support/reportof.h"

namespace {

// The user checks the accounts of the first list that have these names, and no others.
void ChooseWages(const QStringList& accounts) {
    const auto window = MakePreferencesDialog(8, 1);
    const QList<QListWidgetItem*> all =
        window->findChildren<QListWidget*>()[1]->findItems("*", Qt::MatchWildcard);
    for (QListWidgetItem* item : all)
        item->setCheckState(accounts.contains(item->text()) ? Qt::Checked : Qt::Unchecked);
    window->findChild<QDialogButtonBox*>()->button(QDialogButtonBox::Ok)->click();
}

TEST(Preferences, SayWhichAccountsThePayrollReportShows) {
    Company company;
    company.Name("Eve", NameTypeType::Employee);
    company.Journal("2024-01-31", {{"Rent", 30, "Eve"}, {"Supplies", 5, "Eve"}, {"Checking", -35}});
    company.Journal("2024-01-31", {{"Paper", 2, "Eve"}, {"Checking", -2}});
    // What lies below an account counts with it.
    ASSERT_EQ(
        DBMgr::Statement("UPDATE account SET parent_id = (SELECT id FROM account WHERE name = 'Supplies') "
                         "WHERE name = 'Paper'")
            .Run(),
        1);
    company.Reopen();
    ChooseWages({"Rent", "Supplies"});
    EXPECT_EQ(ReportOf(rpt::kPayroll, "2024-01-01", "2024-01-31").Row("Net Pay"), "37.00 37.00");
    // With another name it has another place in the list.
    ASSERT_EQ(DBMgr::Statement("UPDATE account SET name = 'Yearly bonus' WHERE name = 'Rent'").Run(), 1);
    company.Reopen();
    ChooseWages({"Supplies"});
    EXPECT_EQ(ReportOf(rpt::kPayroll, "2024-01-01", "2024-01-31").Row("Net Pay"), "7.00 7.00");
}

}  // namespace
