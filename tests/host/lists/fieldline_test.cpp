#include <QComboBox>
#include <QCoreApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QWheelEvent>

#include "host/lists/eldictionary.h"
#include "host/lists/internal/fieldline.h"
#include "tests/support/companylists.h"

namespace {

constexpr std::int32_t kAccountOfItem = 7;

void Type(QWidget* field, const char* text) {
    for (const char* letter = text; *letter; ++letter) {
        QKeyEvent key(QEvent::KeyPress, 0, Qt::NoModifier, QString(*letter));
        QCoreApplication::sendEvent(field, &key);
    }
}

using FieldLine = CompanyLists;

TEST_F(FieldLine, ChangesOnlyByWhatItsUserDoes) {
    Account("Sales Tax Payable", AccntTypeType::OtherCurrentLiability);
    const CAccnt sales = Account("Sales", AccntTypeType::Income);
    Account("Cost of Goods Sold", AccntTypeType::CostOfGoodsSold);
    CItem lamp = Item("Lamp", ItemTypeType::InventoryPart);
    lamp.SetPostAccnt(CAccnt(EdListStringToItem(GetAccntListPtr(), "Cost of Goods Sold")));

    const CElDictionary& items = *GetElDictionary(GetDictID(EdListTypeType::Items, 0));
    const DictEntryTag& entry = *items.GetDictEntry(ComponentType::Own, kAccountOfItem);
    DictValue value;
    value.text = "Cost of Goods Sold";
    const lists::FieldLine line(entry, value);
    const std::unique_ptr<QWidget> widget(line.Widget());
    auto* box = dynamic_cast<QComboBox*>(widget.get());
    ASSERT_TRUE(box);
    box->show();
    box->setFocus();
    QWheelEvent notch(QPointF(5, 5), QPointF(5, 5), {}, QPoint(0, -120), Qt::NoButton, Qt::NoModifier,
                      Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(box, &notch);
    EXPECT_FALSE(notch.isAccepted());  // the form scrolls
    EXPECT_FALSE(line.IsChanged());

    box->lineEdit()->selectAll();
    Type(box->lineEdit(), "Sales");
    box->clearFocus();
    ASSERT_TRUE(line.IsChanged());
    ASSERT_EQ(line.Read(value), nullptr);
    ASSERT_TRUE(items.SetField(lamp, ComponentType::Own, kAccountOfItem, value));
    EXPECT_EQ(lamp.GetPostAccnt(), sales);
}

}  // namespace
