#include "host/forms/toolbar.h"

#include <QtCore/QEvent>
#include <QtWidgets/QLayout>
#include <QtWidgets/QScrollArea>
#include <QtWidgets/QScrollBar>
#include <QtWidgets/QToolButton>

#include "host/forms/internal/formobject.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"

using Util::TString;

namespace {

struct Bar final : ToolbarTag {
    HWND window;
    int y = 0;
    short formId = 0;
    void* refCon = nullptr;
    bool refreshed = false;
    std::shared_ptr<FormMgrTag> manager = std::make_shared<FormMgrTag>();
    QPointer<QScrollArea> strip;  // slides when the window is too narrow
};

std::vector<std::unique_ptr<Bar>>& Bars() {  // the newest last
    static std::vector<std::unique_ptr<Bar>> bars;
    return bars;
}

Bar* Living(ToolbarTag* toolbar) {
    auto* bar = toolbar && GlueValidHandle(toolbar) ? static_cast<Bar*>(toolbar) : nullptr;
    return bar && IsWindow(bar->window) ? bar : nullptr;
}

// Ends the record at once; what may still be on the way out of one of its events ends a little later.
// With its strip gone, the pointer to it must not be read any more.
void End(Bar* bar, bool isStripGone = false) {
    const auto found = std::ranges::find_if(Bars(), [&](const auto& each) { return each.get() == bar; });
    if (found == Bars().end()) return;
    bar->manager->Detach();
    *bar->manager->alive = false;
    bar->manager->bar = nullptr;
    if (isStripGone) bar->strip.clear();
    if (bar->strip) {
        bar->strip->hide();
        bar->strip->deleteLater();
    }
    PostTask([keep = bar->manager] {});
    Bars().erase(found);
}

constexpr const char* kStripStyle = "QScrollArea { border: none; border-bottom: 1px solid palette(mid); }";

// In a window that is too narrow for all its objects, two arrows at its end slide it to and fro.
class Strip : public QScrollArea {
public:
    explicit Strip(QWidget* on) : QScrollArea(on) {
        AddArrow(back, Qt::LeftArrow, -1);
        AddArrow(forth, Qt::RightArrow, 1);
        connect(horizontalScrollBar(), &QScrollBar::rangeChanged, this, &Strip::ShowArrows);
        connect(horizontalScrollBar(), &QScrollBar::valueChanged, this, &Strip::ShowArrows);
    }

protected:
    void resizeEvent(QResizeEvent* event) override {
        QScrollArea::resizeEvent(event);
        ShowArrows();
    }

private:
    static constexpr int kArrowWidth = 20;

    void AddArrow(QToolButton*& arrow, Qt::ArrowType type, int direction) {
        arrow = new QToolButton(this);
        arrow->setArrowType(type);
        arrow->setFocusPolicy(Qt::NoFocus);
        arrow->setToolTip(tr("More buttons"));
        arrow->hide();
        connect(arrow, &QToolButton::clicked, this, [this, direction] {
            QScrollBar* position = horizontalScrollBar();
            position->setValue(position->value() + direction * viewport()->width() / 2);
        });
    }

    void ShowArrows() {
        const bool isNarrow = widget() && widget()->minimumSizeHint().width() > width();
        const int room = isNarrow ? 2 * kArrowWidth : 0;
        if (viewportMargins().right() != room) setViewportMargins(0, 0, room, 0);
        const QScrollBar* position = horizontalScrollBar();
        back->setGeometry(width() - 2 * kArrowWidth, 0, kArrowWidth, height() - 1);
        forth->setGeometry(width() - kArrowWidth, 0, kArrowWidth, height() - 1);
        back->setEnabled(position->value() > position->minimum());
        forth->setEnabled(position->value() < position->maximum());
        back->setVisible(isNarrow);
        forth->setVisible(isNarrow);
    }

    QToolButton *back = nullptr, *forth = nullptr;
};

QScrollArea* MakeStrip(QWidget* on, int height) {
    auto* strip = new Strip(on);
    strip->setStyleSheet(kStripStyle);
    strip->setWidgetResizable(true);
    strip->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    strip->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    strip->setFocusPolicy(Qt::NoFocus);
    strip->setFixedHeight(height);
    strip->setWidget(new QWidget);
    return strip;
}

void Place(const Bar& bar) {
    if (!bar.strip || !bar.strip->parentWidget()) return;
    const QWidget* surface = bar.strip->parentWidget();
    const int top = bar.y < 0 ? surface->height() - bar.strip->height() : bar.y;
    bar.strip->move(0, top);
    bar.strip->setFixedWidth(surface->width());
}

FormMgrTag* ManagerOf(ToolbarTag* toolbar) {
    Bar* bar = Living(toolbar);
    return bar ? bar->manager.get() : nullptr;
}

bool ReadAll(ToolbarTag* toolbar, bool show, bool restart) {
    Bar* bar = Living(toolbar);
    if (!bar) return false;
    const std::shared_ptr<FormMgrTag> manager = bar->manager;
    FormMgrRefresh(manager.get());
    const bool first = !std::exchange(bar->refreshed, true);
    if (!restart || first) manager->Send(first ? kBarFirstRefresh : kBarRefreshed, nullptr);
    for (std::size_t i = 0; restart && *manager->alive && i < manager->objects.size(); ++i)
        manager->Send(kBarSetObject, manager->objects[i].get());
    if (show && *manager->alive) ToolbarShow(toolbar);
    return *manager->alive;
}

}  // namespace

ToolbarTag* Toolbar(HWND window, int y, int height, short formId, ToolbarProc procedure, void* refCon,
                    std::vector<Field> fields) {
    QWidget* surface = WidgetOf(window);
    const formresource::Element* form = formresource::FindForm(formId);
    if (!surface || !form) return nullptr;
    auto owned = std::make_unique<Bar>();
    Bar* bar = owned.get();
    Bars().push_back(std::move(owned));
    bar->window = window;
    bar->y = y;
    bar->formId = formId;
    bar->refCon = refCon;
    bar->strip = MakeStrip(surface, height);
    // The strip goes later than its bar, in whose place a new one may be by then.
    QObject::connect(bar->strip, &QObject::destroyed, [bar, alive = bar->manager->alive] {
        if (*alive) End(bar, true);
    });
    bar->manager->bar = bar;
    bar->manager->Build(bar->strip->widget(), *form, fields);
    // No event before the caller has the handle.
    if (procedure)
        bar->manager->sender = [bar, procedure](FormEventType event, FormObjTag* object, short id,
                                                std::int64_t p1, std::int64_t p2) {
            return procedure(bar, event, object, id, p1, p2);
        };
    Place(*bar);
    bar->strip->show();
    return bar;
}

void ToolbarDestroy(ToolbarTag* toolbar) {
    if (Bar* bar = Living(toolbar)) End(bar);
}

bool ToolbarRefresh(ToolbarTag* toolbar, bool show) { return ReadAll(toolbar, show, false); }
void ToolbarRestart(ToolbarTag* toolbar) { ReadAll(toolbar, true, true); }

void ToolbarShow(ToolbarTag* toolbar) {
    if (Bar* bar = Living(toolbar); bar && bar->strip) bar->strip->show();
}
void ToolbarHide(ToolbarTag* toolbar) {
    if (Bar* bar = Living(toolbar); bar && bar->strip) bar->strip->hide();
}
void ToolbarResize(ToolbarTag* toolbar) {
    if (Bar* bar = Living(toolbar)) Place(*bar);
}

int ToolbarY(ToolbarTag* toolbar) {
    const Bar* bar = Living(toolbar);
    return bar && bar->strip ? bar->strip->y() : 0;
}
int ToolbarGetHeight(ToolbarTag* toolbar) {
    const Bar* bar = Living(toolbar);
    return bar && bar->strip ? bar->strip->height() : 0;
}
int ToolbarGetWidth(ToolbarTag* toolbar) {
    const Bar* bar = Living(toolbar);
    return bar && bar->strip ? bar->strip->widget()->sizeHint().width() : 0;
}
void* ToolbarGetRefCon(ToolbarTag* toolbar) {
    const Bar* bar = Living(toolbar);
    return bar ? bar->refCon : nullptr;
}
short ToolbarGetFormId(ToolbarTag* toolbar) {
    const Bar* bar = Living(toolbar);
    return bar ? bar->formId : short(0);
}
FormMgrTag* ToolbarGetFormMgr(ToolbarTag* toolbar) { return ManagerOf(toolbar); }

std::vector<FormObjTag*> ToolbarGetObjs(ToolbarTag* toolbar) {
    std::vector<FormObjTag*> objects;
    if (const FormMgrTag* manager = ManagerOf(toolbar))
        for (const auto& object : manager->objects) objects.push_back(object.get());
    return objects;
}

FormObjTag* ToolbarGetObjHandle(ToolbarTag* toolbar, short id) {
    return FormMgrGetObjHandle(ManagerOf(toolbar), id);
}
bool ToolbarValidObjID(ToolbarTag* toolbar, short id) { return ToolbarGetObjHandle(toolbar, id) != nullptr; }
void ToolbarRefreshObj(ToolbarTag* toolbar, short id) { FormObjRefresh(ToolbarGetObjHandle(toolbar, id)); }

void ToolbarShowObj(ToolbarTag* toolbar, short id) {
    if (FormObjTag* object = ToolbarGetObjHandle(toolbar, id)) object->SetVisible(true, true);
}
void ToolbarHideObj(ToolbarTag* toolbar, short id) {
    if (FormObjTag* object = ToolbarGetObjHandle(toolbar, id)) object->SetVisible(false, true);
}
void ToolbarShowAndReposObjs(ToolbarTag* toolbar, short id) { FormMgrShowObj(ManagerOf(toolbar), id); }
void ToolbarHideAndReposObjs(ToolbarTag* toolbar, short id) { FormMgrHideObj(ManagerOf(toolbar), id); }
void ToolbarEnableObj(ToolbarTag* toolbar, short id) { FormMgrEnableObj(ManagerOf(toolbar), id); }
void ToolbarDisableObj(ToolbarTag* toolbar, short id) { FormMgrDisableObj(ManagerOf(toolbar), id); }
void ToolbarSetObjTitle(ToolbarTag* toolbar, short id, const TString& title) {
    FormMgrSetObjTitle(ManagerOf(toolbar), id, title);
}
void ToolbarSetObjPicture(ToolbarTag* toolbar, short id, const Picture& picture) {
    FormObjSetPicture(ToolbarGetObjHandle(toolbar, id), picture);
}
void ToolbarSetObjFormat(ToolbarTag* toolbar, short id, int format) {
    FormMgrSetObjFormat(ManagerOf(toolbar), id, format);
}
void ToolbarAddFormat(ToolbarTag* toolbar, int format) {
    for (FormObjTag* object : ToolbarGetObjs(toolbar)) object->formats.insert(format);
}

bool ToolbarValidateCurObj(ToolbarTag* toolbar) {
    FormMgrTag* manager = ManagerOf(toolbar);
    return !manager || manager->StoreCurrent();
}

bool ToolbarExit(ToolbarTag* toolbar) {
    if (!ToolbarValidateCurObj(toolbar)) return false;
    if (FormMgrTag* manager = ManagerOf(toolbar)) manager->current = nullptr;
    return true;
}

bool ToolbarDoAccelerator(ToolbarTag* toolbar, std::int64_t key) {
    for (FormObjTag* object : ToolbarGetObjs(toolbar)) {
        if (!object->shown || !object->enabled || key == 0 || std::int64_t(LetterOf(object->title)) != key)
            continue;
        const bool isField = object->HasLabel();
        if (isField && object->focus)
            object->focus->setFocus(Qt::ShortcutFocusReason);  // which shows a frame
        return isField || object->UserTypesLetter();
    }
    return false;
}

bool ToolbarKeyDown(ToolbarTag* toolbar, short key, std::int64_t) {
    constexpr short kTab = 9;
    Bar* bar = Living(toolbar);
    const QWidget* surface = bar ? WidgetOf(bar->window) : nullptr;
    if (key != kTab || !surface || !surface->hasFocus()) return false;
    FormMgrSelectFirstObj(bar->manager.get());
    return !surface->hasFocus();
}

FormMgrTag* NewestBarOf(HWND window) {
    for (auto bar = Bars().rbegin(); bar != Bars().rend(); ++bar)
        if ((*bar)->window == window) return (*bar)->manager.get();
    return nullptr;
}
