#include <QComboBox>
#include <QCoreApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QWheelEvent>

#include "host/foundation/settings.h"
#include "host/lists/eldictionary.h"
#include "host/lists/internal/fielddefs.h"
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

void Leave(QWidget* field) {
    QFocusEvent leaving(QEvent::FocusOut, Qt::TabFocusReason);
    QCoreApplication::sendEvent(field, &leaving);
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

    // An account that is offered no more stays, also where its name is part of another.
    box->setCurrentText("Tax");
    Leave(box->lineEdit());
    EXPECT_EQ(box->currentText(), "Tax");

    box->lineEdit()->selectAll();
    Type(box->lineEdit(), "Sales");
    Leave(box->lineEdit());
    ASSERT_TRUE(line.IsChanged());
    ASSERT_EQ(line.Read(value), nullptr);
    ASSERT_TRUE(items.SetField(lamp, ComponentType::Own, kAccountOfItem, value));
    EXPECT_EQ(lamp.GetPostAccnt(), sales);
}

TEST_F(FieldLine, ShowsAndReadsTheSizeOfAUnitInTheUsersOwnFormat) {
    const lists::FieldDef& size = lists::FieldsOfEditor(EdListTypeType::Units, 0).back();
    ASSERT_STREQ(size.title, "Base Units in One");
    const DictEntryTag entry{size.field, size.component, size.type, 0, nullptr, &size};
    DictValue value;
    value.text = "0.25";
    SetSetting("Format", "DecimalPoint", ",");
    const lists::FieldLine line(entry, value);
    const std::unique_ptr<QWidget> widget(line.Widget());
    auto& edit = dynamic_cast<QLineEdit&>(*widget);
    EXPECT_EQ(edit.text(), "0,25");
    edit.setText("2,5");
    EXPECT_EQ(line.Read(value), nullptr);
    EXPECT_EQ(value.text, "2.5");
    edit.setText("1.250");  // it may be meant as 1250
    EXPECT_NE(line.Read(value), nullptr);
    SetSetting("Format", "DecimalPoint", ".");
}

}  // namespace
