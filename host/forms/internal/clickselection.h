// The first click in a text field selects its text, so that what is typed replaces it; also where the
// keyboard has come by Tab before.
#pragma once
#include <QtGui/QFocusEvent>
#include <QtWidgets/QLineEdit>

class ClickSelection : public QObject {
public:
    // `focus` has the keyboard for the field; it may be the field itself. `isWanted` is asked at each click.
    ClickSelection(
        QLineEdit* edit, QWidget* focus, std::function<bool()> isWanted = [] { return true; })
        : QObject(edit), edit_(edit), focus_(focus), isWanted_(std::move(isWanted)) {
        edit->installEventFilter(this);
        if (focus != edit) focus->installEventFilter(this);
    }

private:
    bool eventFilter(QObject* watched, QEvent* event) override {
        if (watched == focus_ && event->type() == QEvent::FocusIn) {
            // What was typed before a list or menu opened is clicked to be corrected.
            const Qt::FocusReason reason = static_cast<QFocusEvent*>(event)->reason();
            isFirstClick_ = reason <= Qt::BacktabFocusReason ||
                            (reason != Qt::ActiveWindowFocusReason && !edit_->isModified());
        }
        if (watched == edit_ && event->type() == QEvent::MouseButtonRelease &&
            std::exchange(isFirstClick_, false) && !edit_->hasSelectedText() && isWanted_())
            edit_->selectAll();
        return false;
    }

    QLineEdit* edit_;
    QWidget* focus_;
    std::function<bool()> isWanted_;
    bool isFirstClick_ = false;
};
