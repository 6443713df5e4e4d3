#include <QComboBox>
#include <QCompleter>
#include <QLineEdit>
#include <QPlainTextEdit>

#include "host/forms/internal/formobject.h"
#include "host/foundation/qttexts.h"
#include "host/foundation/settings.h"
#include "host/lists/internal/fielddefs.h"
#include "host/lists/internal/fieldline.h"
#include "host/lists/numberfields.h"
#include "host/shell/users.h"
#include "host/windows/qtbridge.h"

namespace lists {
namespace {

QComboBox* MakeChoice(int textBlock, std::int32_t chosen) {
    QComboBox* choice = MakePickBox(false);
    for (const std::int32_t code : CodesOf(textBlock))
        choice->addItem(ToQt(TextOfCode(textBlock, code)), code);
    choice->setCurrentIndex(choice->findData(chosen));
    return choice;
}

QComboBox* MakeElements(const Reference& offered, const QString& chosen) {
    QComboBox* choice = MakePickBox(true);
    choice->addItem(QString());
    EdListViewIter iter(EdListTypeToList(offered.list), offered.kind, EdListHideType::WithoutHidden);
    for (CAbstractEdListElement element = iter.First(); element.IsValid(); element = iter.Next())
        if (MayBeOffered(element) && !(offered.isTop && element.GetSubLevel() > 0))
            choice->addItem(ToQt(element.GetQualifiedName()));
    choice->setCurrentText(chosen);
    return choice;
}

}  // namespace

bool IsOwnName(const DictEntryTag& entry) {
    constexpr std::int32_t kItself = 2;
    return entry.def && entry.field == kItself &&
           (entry.component == ComponentType::Own || entry.component == ComponentType::Payroll) &&
           std::holds_alternative<Computed>(entry.def->source);
}

bool CanBeTyped(const DictEntryTag& entry) {
    if ((entry.flags & DictEntryTag::kNotAvailable) != 0 || entry.component == ComponentType::PriceLevel)
        return false;
    return IsOwnName(entry) || !entry.def || !std::holds_alternative<Computed>(entry.def->source);
}

QComboBox* MakePickBox(bool isEditable) {
    auto* box = new QComboBox;
    if (!isEditable) return box;
    box->setEditable(true);
    box->setInsertPolicy(QComboBox::NoInsert);
    box->completer()->setFilterMode(Qt::MatchContains);
    box->completer()->setCompletionMode(QCompleter::PopupCompletion);
    QObject::connect(box->lineEdit(), &QLineEdit::editingFinished, box,
                     [box] {  // the only one that is offered for what was typed
                         box->completer()->setCompletionPrefix(box->currentText());
                         if (box->lineEdit()->isModified() && !box->currentText().isEmpty() &&
                             box->completer()->completionCount() == 1)
                             box->setEditText(box->completer()->currentCompletion());
                     });
    QObject::connect(
        box, &QComboBox::activated, box, [box] { SelectTextOf(box); }, Qt::QueuedConnection);
    return box;
}

FieldLine::FieldLine(const DictEntryTag& entry, const DictValue& value)
    : entry_(entry), before_(value), widget_(MakeWidget()), shown_(FromQt(Content())) {}

QWidget* FieldLine::MakeWidget() const {
    if (const FieldDef* def = entry_.def) {
        if (const auto* code = std::get_if<Code>(&def->source))
            return MakeChoice(code->textBlock, before_.code);
        if (const auto* named = std::get_if<Reference>(&def->source))
            return MakeElements(*named, ToQt(before_.text));
        if (const auto* covered = std::get_if<Covered>(&def->source)) {
            constexpr std::int32_t kCustomers = 1;
            return MakeElements({{}, covered->list, covered->list == EdListTypeType::Names ? kCustomers : 0},
                                ToQt(before_.text));
        }
    }
    if (entry_.dataType == DictDataTypeType::MultiLine) {
        auto* text = new QPlainTextEdit(ShownText());
        text->setTabChangesFocus(true);
        return text;
    }
    return new QLineEdit(ShownText());
}

bool FieldLine::IsChanged() const { return FromQt(Content()) != shown_; }

const char* FieldLine::Read(DictValue& value) const {
    value = before_;
    value.type = entry_.dataType;
    value.text = FromQt(Content());
    if (const auto* choice = dynamic_cast<const QComboBox*>(widget_); choice && !choice->isEditable())
        value.code = choice->currentData().toInt();
    if (entry_.dataType == DictDataTypeType::Amount) {
        value.text.Trim();
        value.amount = String2Bal(value.text);
        if (value.text.Find("%") != Util::npos) value.amount.SetMbits(value.amount.GetMbits() | kBalPercent);
        const bool isAmount = HasValue(value.amount) && (value.amount.GetMbits() & kBalOverflow) == 0;
        return value.text.IsEmpty() || isAmount ? nullptr : "%1: This is not an amount.";
    }
    if (IsNumberField(entry_)) {
        if (!ValueOfText(value.text, 0.0, true)) return "%1: This is not a number.";
        value.text.Trim();
        value.text.ReplaceFirst(GetRegionalFormat().decimalPoint, ".");
    }
    if (entry_.dataType != DictDataTypeType::Date) return nullptr;
    value.date = {};
    return value.text.IsEmpty() || StringToDate(value.text, value.date) ? nullptr : "%1 is not a date.";
}

QString FieldLine::ShownText() const {
    if (entry_.dataType == DictDataTypeType::Date) return ToQt(DateToString(before_.date, 2));
    const QString point = ToQt(GetRegionalFormat().decimalPoint);
    if (IsNumberField(entry_)) return ToQt(before_.text).replace('.', point);
    if (entry_.dataType != DictDataTypeType::Amount) return ToQt(before_.text);
    if (!HasValue(before_.amount)) return {};
    const QString number = ToQt(DMBalType(before_.amount).GetString()).replace('.', point);
    return (before_.amount.GetMbits() & kBalPercent) != 0 ? number + '%' : number;
}

QString FieldLine::Content() const {
    if (const auto* choice = dynamic_cast<const QComboBox*>(widget_)) return choice->currentText();
    if (const auto* lines = dynamic_cast<const QPlainTextEdit*>(widget_)) return lines->toPlainText();
    return static_cast<const QLineEdit*>(widget_)->text();
}

}  // namespace lists
