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
    ChooseWages({"Rent", "Supplies"});
    EXPECT_EQ(ReportOf(rpt::kPayroll, "2024-01-01", "2024-01-31").Row("Net Pay"), "35.00 35.00");
    // With another name it has another place in the list.
    ASSERT_EQ(DBMgr::Statement("UPDATE account SET name = 'Yearly bonus' WHERE name = 'Rent'").Run(), 1);
    company.Reopen();
    ChooseWages({"Supplies"});
    EXPECT_EQ(ReportOf(rpt::kPayroll, "2024-01-01", "2024-01-31").Row("Net Pay"), "5.00 5.00");
}

}  // namespace
