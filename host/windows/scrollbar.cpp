// Scroll bars: real bars of the desktop whose procedure decides what a step means.
#include <QGraphicsOpacityEffect>
#include <QScrollBar>
#include <QStyle>

#include "host/windows/controls.h"
#include "host/windows/internal/windowrecord.h"
#include "host/windows/messages.h"

struct ScrollBarTag {
    HWND window;
    ScrollProc procedure = nullptr;
    void* refCon = nullptr;
    QPointer<QScrollBar> bar;
};

namespace {

std::vector<std::unique_ptr<ScrollBarTag>>& Bars() {
    static std::vector<std::unique_ptr<ScrollBarTag>> bars;
    return bars;
}

enum ScrollEvent {
    kLineUp = 3,
    kLineDown = 4,
    kPageUp = 5,
    kPageDown = 6,
    kThumbMoves = 7,
    kToStart = 8,
    kToEnd = 9,
    kPlaceSet = 10
};

int EventOf(int action) {
    switch (action) {
        case QAbstractSlider::SliderSingleStepAdd:
            return kLineDown;
        case QAbstractSlider::SliderSingleStepSub:
            return kLineUp;
        case QAbstractSlider::SliderPageStepAdd:
            return kPageDown;
        case QAbstractSlider::SliderPageStepSub:
            return kPageUp;
        case QAbstractSlider::SliderToMinimum:
            return kToStart;
        case QAbstractSlider::SliderToMaximum:
            return kToEnd;
        case QAbstractSlider::SliderMove:
            return kThumbMoves;
        default:
            return 0;
    }
}

void Tell(ScrollBarTag* bar, int event, int position) {
    EngineCall call;
    bar->procedure(bar, event, position);
}

// The slider has moved its handle already, but not its value: it stays where the procedure puts it.
void Act(ScrollBarTag* bar, int action) {
    const int event = EventOf(action);
    const int wanted = bar->bar->sliderPosition(), present = bar->bar->value();
    if (event == 0) return;
    if (event == kThumbMoves) return Tell(bar, bar->bar->isSliderDown() ? kThumbMoves : kPlaceSet, wanted);
    bar->bar->setSliderPosition(present);
    Tell(bar, event, present);
}

}  // namespace

ScrollBarTag* ScrollBarNew(HWND window, ScrollProc procedure, void* refCon, int style) {
    const WindowRecord* record = FindRecord(window);
    if (!record || !record->surface || !procedure) return nullptr;
    auto* bar = new QScrollBar(style == 1 ? Qt::Vertical : Qt::Horizontal, record->surface);
    bar->hide();
    bar->setCursor(Qt::ArrowCursor);
    Bars().push_back(std::make_unique<ScrollBarTag>(ScrollBarTag{window, procedure, refCon, bar}));
    ScrollBarTag* made = Bars().back().get();
    QObject::connect(bar, &QScrollBar::actionTriggered, bar, [made](int action) { Act(made, action); });
    QObject::connect(bar, &QScrollBar::sliderReleased, bar,
                     [made] { Tell(made, kPlaceSet, made->bar->sliderPosition()); });
    QObject::connect(bar, &QObject::destroyed, [made] {
        std::erase_if(Bars(), [made](const auto& known) { return known.get() == made; });
    });
    return made;
}

void ScrollBarDelete(ScrollBarTag* bar) {
    const auto known = std::ranges::find_if(Bars(), [=](const auto& b) { return b.get() == bar; });
    if (known == Bars().end()) return;  // null, or gone with its window
    QScrollBar* widget = bar->bar;
    Bars().erase(known);
    if (!widget) return;
    widget->disconnect();
    widget->hide();
    widget->deleteLater();  // its own signal may still be running
}

void* ScrollBarGetRefCon(ScrollBarTag* bar) { return bar ? bar->refCon : nullptr; }
HWND ScrollBarGetWindow(ScrollBarTag* bar) { return bar ? bar->window : HWND{}; }

void ScrollBarSetRange(ScrollBarTag* bar, std::int32_t max) {
    if (bar && bar->bar) bar->bar->setRange(0, std::max(0, max));
}

void ScrollBarSetPos(ScrollBarTag* bar, std::int32_t position, bool) {
    if (!bar || !bar->bar) return;
    bar->bar->setValue(position);
    if (!bar->bar->isSliderDown()) bar->bar->setSliderPosition(bar->bar->value());
}

void ScrollBarMove(ScrollBarTag* bar, const RECT& place) {
    if (bar && bar->bar) bar->bar->setGeometry(ToQRect(place));
}

void ScrollBarShow(ScrollBarTag* bar, bool shown) {
    if (!bar || !bar->bar) return;
    bar->bar->setVisible(shown);
    if (shown) bar->bar->raise();
}

void ScrollBarShowActive(ScrollBarTag* bar, bool active) {
    constexpr double kPale = 0.6;
    if (!bar || !bar->bar) return;
    auto* effect = active ? nullptr : new QGraphicsOpacityEffect(bar->bar);
    if (effect) effect->setOpacity(kPale);
    bar->bar->setGraphicsEffect(effect);
}

int ScrollBarThickness() { return QScrollBar(Qt::Vertical).sizeHint().width(); }

bool ScrollByWheel(HWND window, int lines, bool horizontal) {
    const Qt::Orientation wanted = horizontal ? Qt::Horizontal : Qt::Vertical;
    for (const auto& bar : Bars()) {
        if (bar->window != window || !bar->bar || bar->bar->isHidden() || bar->bar->orientation() != wanted)
            continue;
        const int position = std::clamp(bar->bar->value() + lines, 0, bar->bar->maximum());
        Tell(bar.get(), kPlaceSet, position);
        return true;
    }
    return false;
}
