// What a screen reader finds in a report window.
#include <gtest/gtest.h>

#include <QAccessible>

#include "host/shell/reporttypes.h"
#include "host/windows/qtbridge.h"
#include "tests/support/company.h"
#include "tests/support/shownreport.h"

namespace {

std::string NameOf(QAccessibleInterface* found) {
    if (!found) return "nothing";
    const auto labels = found->relations(QAccessible::Label);
    if (!labels.isEmpty()) return NameOf(labels.first().first);
    const bool isValue = found->role() == QAccessible::ComboBox;  // it names itself after what is chosen
    return isValue ? "" : found->text(QAccessible::Name).toStdString();
}

// Everything below, the window itself first.
std::vector<QAccessibleInterface*> Everything(QAccessibleInterface* window) {
    std::vector<QAccessibleInterface*> found{window};
    for (std::size_t at = 0; at < found.size(); ++at)
        for (int i = 0; !found[at]->tableInterface() && i < found[at]->childCount(); ++i)
            found.push_back(found[at]->child(i));
    return found;
}

class ScreenReader : public testing::Test {
protected:
    ScreenReader() {
        company.Invoice("Abel", "2024-01-10", {{"Sales", 100}});
        company.Check("Landlord", "2024-01-15", {{"Rent", 40}});
    }
    static std::vector<QAccessibleInterface*> Find(const ShownReport& report) {
        ShowWindow(report.report->hWnd, ShowMode::Normal);
        return Everything(QAccessible::queryAccessibleInterface(WidgetOf(report.report->hWnd)));
    }
    Company company;
    Today today{"2024-03-15"};
};

TEST_F(ScreenReader, ReadsTitlesAndAmountsAsATable) {
    const ShownReport report(rpt::kProfitAndLoss, "2024-01-01", "2024-01-31");
    QAccessibleInterface* element = Find(report).back();
    ASSERT_TRUE(element->tableInterface());
    EXPECT_EQ(NameOf(element), "Profit & Loss, January 2024");
    const QAccessibleTableInterface& table = *element->tableInterface();
    EXPECT_EQ(table.columnDescription(1).toStdString(), "Jan 2024");
    int rent = 0;
    while (rent < table.rowCount() && table.rowDescription(rent) != "Rent") ++rent;
    QAccessibleInterface* amount = table.cellAt(rent, 1);
    ASSERT_TRUE(amount);
    EXPECT_EQ(NameOf(amount), "40.00");
    EXPECT_EQ(NameOf(amount->tableCellInterface()->rowHeaderCells().value(0)), "Rent");
    EXPECT_EQ(element->child(element->indexOfChild(amount)), amount);
    EXPECT_FALSE(table.cellAt(table.rowCount(), 1));
}

TEST_F(ScreenReader, HearsOfWhichItemAQuantityIs) {
    company.Part("Bolt", 1, 2);
    company.Bill("Maker", "2024-01-10", {{"Bolt", 10_pcs}});
    const ShownReport report(rpt::kValuationSummary, "2024-01-01", "2024-01-31");
    const QAccessibleTableInterface& table = *Find(report).back()->tableInterface();
    int bolt = 0;
    while (bolt < table.rowCount() && table.rowDescription(bolt) != "Bolt") ++bolt;
    ASSERT_LT(bolt, table.rowCount());
    EXPECT_EQ(NameOf(table.cellAt(bolt, 1)), "10");
}

// They toggle a button without a click.
TEST_F(ScreenReader, CanTurnAReportToCashBasis) {
    const ShownReport report(rpt::kProfitAndLoss, "2024-01-01", "2024-01-31", ShownReport::kWithBars);
    for (QAccessibleInterface* element : Find(report))
        if (NameOf(element) == "Cash")
            element->actionInterface()->doAction(QAccessibleActionInterface::toggleAction());
    ProcessPendingMessages();
    EXPECT_EQ(report.report->basis, kCashBasis);
}

TEST_F(ScreenReader, KnowsWhatEachFieldOfTheToolbarsIsFor) {
    for (const StandardReportType type :
         {rpt::kProfitAndLoss, rpt::kReceivablesAgingDetail, rpt::kAuditTrail}) {
        const ShownReport report(type, "", "", ShownReport::kWithBars);
        int fields = 0;
        for (QAccessibleInterface* element : Find(report)) {
            const auto* widget = qobject_cast<const QWidget*>(element->object());
            if (!widget || !widget->isVisible() || element->role() == QAccessible::Pane) continue;
            if (widget->focusPolicy() == Qt::NoFocus) continue;
            EXPECT_NE(NameOf(element), "") << type << ' ' << widget->metaObject()->className();
            ++fields;
        }
        EXPECT_GT(fields, 10);
    }
}

}  // namespace
