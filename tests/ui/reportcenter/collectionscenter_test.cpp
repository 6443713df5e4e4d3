#include <QTreeWidget>

#include "app/plugins/collectionscenter.h"
#include "host/journal/otherprograms.h"
#include "host/windows/qtbridge.h"
#include "tests/support/otherprogram.h"
#include "tests/ui/reportcenter/program.h"

namespace {

using CollectionsCenter = InProgram;

// His next call would be noted for another one.
TEST_F(CollectionsCenter, SelectsNobodyInPlaceOfACustomerWhoIsGone) {
    const Today later("2024-06-15");  // both are overdue
    AddCollectionsPlugin();
    Run("wzw:payme");
    ASSERT_TRUE(WMFrontWindow());
    auto* list = WidgetOf(WMFrontWindow())->findChild<QTreeWidget*>();
    list->setCurrentItem(list->findItems("Baker", Qt::MatchExactly).at(0));
    OtherProgram(GetWZCurDataFSSpec()).Run("UPDATE name SET is_active = 0 WHERE name = 'Baker'");
    FollowOtherPrograms();
    ProcessPendingMessages();
    EXPECT_EQ(list->topLevelItemCount(), 1);
    EXPECT_TRUE(list->selectedItems().isEmpty());
}

// Else somebody is asked for money that he has paid.
TEST_F(CollectionsCenter, ShowsCreditsThatNoInvoiceHasUsed) {
    const Today later("2024-06-15");
    company.Invoice("Abel:Deck", "2024-04-02", {{"Sales", 60_usd}});
    company.CreditMemo("Abel", "2024-04-03", {{"Sales", 200_usd}});
    AddCollectionsPlugin();
    Run("wzw:payme");
    auto* list = WidgetOf(WMFrontWindow())->findChild<QTreeWidget*>();
    constexpr int kOverdue = 3, kBalance = 5;
    Texts rows;
    for (int i = 0; i < list->topLevelItemCount(); ++i) {
        const QTreeWidgetItem& row = *list->topLevelItem(i);
        rows.push_back((row.text(0) + " " + row.text(kOverdue) + " " + row.text(kBalance)).toStdString());
    }
    EXPECT_THAT(rows,
                testing::ElementsAre("Abel 107.00 -33.00", "Abel:Deck 60.00 -33.00", "Baker 50.00 50.00"));
}

}  // namespace
