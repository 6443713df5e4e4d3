// One field of a list entry in its editor: the widget and the value it began with.
//
// It changes only by what its user does to it. The mouse wheel scrolls the form past it, what is typed stays
// as typed, and a list below it offers what fits without choosing any.
#pragma once
#include "host/lists/eldictionary.h"

class QComboBox;
class QString;
class QWidget;

namespace lists {

// Whether the editor has a line for this field.
bool CanBeTyped(const DictEntryTag& entry);
// The entry's own name; its value is the whole one, with those above it.
bool IsOwnName(const DictEntryTag& entry);

// A list to choose from, with or without a text to type. Its user owns it.
QComboBox* MakePickBox(bool isEditable);

class FieldLine {
public:
    // `entry` must outlive it. The widget belongs to the form that it is put on.
    FieldLine(const DictEntryTag& entry, const DictValue& value);
    QWidget* Widget() const { return widget_; }
    const DictEntryTag& Entry() const { return entry_; }
    bool IsChanged() const;
    // What the text is not, when it is no value of this kind; else null.
    const char* Read(DictValue& value) const;

private:
    QWidget* MakeWidget() const;
    QString ShownText() const;
    QString Content() const;

    const DictEntryTag& entry_;
    DictValue before_;
    QWidget* widget_;
    Util::TString shown_;
};

}  // namespace lists
