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

}  // namespace
