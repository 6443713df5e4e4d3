// Panels, tab controls, containers and pictures.
#include <QtGui/QScreen>
#include <QtWidgets/QLabel>
#include <QtWidgets/QScrollArea>
#include <QtWidgets/QScrollBar>
#include <QtWidgets/QTabBar>
#include <QtWidgets/QTabWidget>
#include <QtWidgets/QTableView>
#include <QtWidgets/QVBoxLayout>

#include "host/forms/internal/formwindow.h"
#include "host/forms/internal/panels.h"
#include "host/windows/messages.h"
#include "host/windows/pictures.h"
#include "host/windows/qtbridge.h"

using formresource::Element;
using Util::TString;

struct SubFormTag {
    SubFormTag(FormObjTag* itsObject, QWidget* itsRoom) : object(itsObject), room(itsRoom) {
        auto* layout = new QVBoxLayout(room);
        layout->setContentsMargins(0, 0, 0, 0);
    }

    // Throws the content away. What is still on the way out of one of its events ends a little later.
    void Clear() {
        if (content) {
            content->hide();
            content->deleteLater();
        }
        if (manager) {
            manager->Detach();
            *manager->alive = false;
            PostTask([keep = manager] {});
        }
        content = new QWidget;
        room->layout()->addWidget(content);
        manager = std::make_shared<FormMgrTag>();
        manager->panel = this;
        manager->surface = content;
    }

    void Build() {
        Clear();
        if (procedure)
            procedure(manager.get(), kPanelBuild, nullptr, 0, RecordParam(this), RecordParam(this));
    }

    bool Fill(short formId, const std::vector<Field>& fields) {
        const Element* resource = formId == 0 ? nullptr : formresource::FindForm(formId);
        if (!resource) return formId == 0;
        FormMgrTag* own = manager.get();
        own->afterClick = [own](FormObjTag* clicked) {
            if (FormWinTag* form = FormOf(own)) form->Clicked(clicked);
        };
        own->sender = [this, own](FormEventType event, FormObjTag* about, short id, std::int64_t p1,
                                  std::int64_t p2) {
            return procedure ? procedure(own, event, about, id, p1, p2) : 0;
        };
        own->Build(content, *resource, fields);  // lists ask the procedure for their rows at once
        StartTabs(*own);
        if (FormWinTag* form = FormOf(own)) OrderForKeyboard(form->manager);
        NameFields();
        return true;
    }

    // For screen readers: a field without a title goes by the text above the panel.
    void NameFields() const {
        const auto& around = object->manager->objects;
        const auto self =
            std::ranges::find(around, object, [](const auto& candidate) { return candidate.get(); });
        if (self == around.begin() || self == around.end()) return;
        const auto* heading = qobject_cast<QLabel*>((*std::prev(self))->widget.data());
        if (!heading) return;
        for (const auto& field : manager->objects)
            if (field->HasLabel() && !field->label && field->focus->accessibleName().isEmpty())
                field->focus->setAccessibleName(heading->text());
    }

    FormObjTag* object;
    QPointer<QWidget> room, content;
    std::shared_ptr<FormMgrTag> manager;
    SubFormProc procedure = nullptr;
    void* data = nullptr;
    void* refCon = nullptr;
};

namespace {

class PanelObject : public FormObjTag {
public:
    PanelObject(const Element& itsElement, FormMgrTag& itsManager)
        : FormObjTag(itsElement, itsManager), panel(this, new QWidget) {
        SetWidget(panel.room);
        panel.room->setFocusPolicy(Qt::NoFocus);
        SetLeastSize(*panel.room);
        panel.Clear();
    }
    bool HasLabel() const override { return false; }
    bool TakesRoom() const override { return true; }
    void Bound() override {
        panel.procedure = field.panelProcedure;
        panel.data = field.data;
        panel.refCon = field.refCon;
        if (panel.procedure) panel.Build();
    }
    void Refresh() override { FormMgrRefresh(panel.manager.get()); }
    FormObjTag* FindBelow(short id) override { return panel.manager ? panel.manager->Find(id) : nullptr; }
    SubFormTag panel;
};

// Room for a page of tabs. It scrolls where the screen is too low for the whole form.
class PageRoom : public QScrollArea {
public:
    PageRoom() {
        setWidgetResizable(true);
        setFrameShape(QFrame::NoFrame);
        setFocusPolicy(Qt::NoFocus);
        setWidget(new QWidget);
        viewport()->setAutoFillBackground(false);
        widget()->setAutoFillBackground(false);
    }
    QSize sizeHint() const override { return Fitting(widget()->sizeHint()); }
    QSize minimumSizeHint() const override { return Fitting(widget()->minimumSizeHint()); }
    bool hasHeightForWidth() const override { return widget()->hasHeightForWidth(); }
    int heightForWidth(int width) const override {
        return std::min(widget()->heightForWidth(width) + kRounding, Room().height());
    }

protected:
    bool event(QEvent* event) override {
        // The page has grown, or the screen's scale has changed its texts.
        if (event->type() == QEvent::LayoutRequest || event->type() == QEvent::Show) {
            FitLists();
            updateGeometry();
        }
        return QScrollArea::event(event);
    }

private:
    // On a small screen the lists give up rows and width first, so that all else stays in sight.
    void FitLists() {
        constexpr int kFewRows = 6, kAroundRow = 4, kFewLetters = 26;
        const QSize wanted = widget()->sizeHint();
        const int height = hasHeightForWidth() ? widget()->heightForWidth(wanted.width()) : wanted.height();
        const int tooHigh = height + kRounding - Room().height();
        const int tooWide = widget()->minimumSizeHint().width() + kRounding - Room().width();
        QTableView* widest = nullptr;
        for (auto* list : widget()->findChildren<QTableView*>()) {
            if (!widest || list->minimumWidth() > widest->minimumWidth()) widest = list;
            if (tooHigh <= 0) continue;
            const int now =
                std::min(std::max(list->sizeHint().height(), list->minimumHeight()), list->maximumHeight());
            const int least = std::min(now, kFewRows * (list->fontMetrics().lineSpacing() + kAroundRow));
            list->setMinimumHeight(std::min(list->minimumHeight(), least));
            list->setMaximumHeight(std::max(now - tooHigh, least));
        }
        if (!widest || tooWide <= 0) return;
        const int now = widest->minimumWidth();
        const int least = std::min(now, kFewLetters * widest->fontMetrics().averageCharWidth());
        widest->setMinimumWidth(std::max(now - tooWide, least));
    }

    static constexpr int kRounding = 2;  // what a form may lose where the screen's scale is not whole

    QSize Room() const {  // of the screen, without the title, the tabs and the buttons
        constexpr int kColumnsAround = 4, kLinesAround = 8;
        const int line = fontMetrics().lineSpacing();
        return screen()->availableGeometry().size() - QSize(kColumnsAround, kLinesAround) * line;
    }
    QSize Fitting(QSize size) const {
        const int bar = verticalScrollBar()->sizeHint().width();
        const QSize room = Room();
        size += {kRounding, kRounding};
        if (size.height() > room.height()) size.rwidth() += bar;
        return size.boundedTo(room);
    }
};

struct Page {
    short id;
    std::unique_ptr<SubFormTag> content;  // null until the first visit
};

}  // namespace

struct SubTabTag {
    std::function<bool(short)> activate;
    std::function<void(short)> disable;
    SubTabProc procedure = nullptr;
    void* data = nullptr;
    short active = 0;
};

namespace {

class TabsObject : public FormObjTag {
public:
    TabsObject(const Element& itsElement, FormMgrTag& itsManager) : FormObjTag(itsElement, itsManager) {
        tabs = new QTabWidget;
        tabs->blockSignals(true);
        for (const formresource::Line& line : element.lines) {
            for (const Element& tab : line) {
                tabs->addTab(new PageRoom, ToQt(tab.title));
                pages.push_back({tab.id, nullptr});
            }
        }
        tabs->blockSignals(false);
        if (element.Has("pages"))
            tabs->tabBar()->hide();  // of a wizard: its buttons turn them
        else
            tabs->tabBar()->setUsesScrollButtons(false);  // no form is narrower than its tabs
        SetWidget(tabs, tabs->tabBar());
        if (element.Has("pages")) tabs->tabBar()->setFocusPolicy(Qt::NoFocus);
        record.activate = [this](short id) { return Activate(id); };
        record.disable = [this](short id) {
            if (const int index = IndexOf(id); index >= 0) tabs->setTabEnabled(index, false);
        };
        QObject::connect(tabs, &QTabWidget::currentChanged, [this](int index) {
            EngineCall call;
            if (index < 0 || std::size_t(index) >= pages.size()) return;
            // The focus of the page that went out of sight would else fall on some button.
            if (Activate(pages[std::size_t(index)].id)) tabs->setFocus();
        });
    }
    FormObjKind Kind() const override { return FormObjKind::Tabs; }
    bool HasLabel() const override { return false; }
    bool TakesRoom() const override { return true; }
    void Bound() override {
        record.procedure = field.tabProcedure;
        record.data = field.data;
    }
    void Refresh() override {
        if (FormMgrTag* shownPage = ShownPage()) FormMgrRefresh(shownPage);
    }
    FormObjTag* FindBelow(short id) override {
        FormMgrTag* shownPage = ShownPage();
        return shownPage ? shownPage->Find(id) : nullptr;
    }
    bool UserEnters(const TString& text) override {
        for (int i = 0; i < tabs->count(); ++i)
            if (GlueCompare(WithoutLetterMark(FromQt(tabs->tabText(i))), text) == 0)
                return tabs->isTabEnabled(i) && Activate(pages[std::size_t(i)].id);
        return false;
    }

    void Start() {
        if (!record.procedure) return;
        short first =
            record.active != 0 ? record.active : short(record.procedure(&record, kTabStart, 0, 0, 0));
        for (int i = 0; first == 0 && i < tabs->count(); ++i)
            if (tabs->isTabEnabled(i)) first = pages[std::size_t(i)].id;
        // With all pages there, the form has the size of the largest and keeps it. A wizard's come one by
        // one.
        for (int i = 0; !element.Has("pages") && i < tabs->count(); ++i)
            if (tabs->isTabEnabled(i) && !pages[std::size_t(i)].content) Activate(pages[std::size_t(i)].id);
        Activate(first);
    }

    FormMgrTag* ShownPage() {
        const int index = IndexOf(record.active);
        const SubFormTag* content = index < 0 ? nullptr : pages[std::size_t(index)].content.get();
        return content ? content->manager.get() : nullptr;
    }

    SubTabTag record;

private:
    int IndexOf(short id) const {
        for (std::size_t i = 0; i < pages.size(); ++i)
            if (pages[i].id == id) return int(i);
        return -1;
    }

    void Select(int index) {
        const QSignalBlocker quiet(tabs);
        tabs->setCurrentIndex(index);
    }

    bool Activate(short id) {
        const int index = IndexOf(id);
        if (index < 0 || id == record.active) return index >= 0;
        FormWinTag* form = FormOf(manager);
        if (record.active != 0 && form && !form->StoreEverything()) {
            Select(IndexOf(record.active));  // the refused field keeps its page
            return false;
        }
        SubFormProc procedure = nullptr;
        if (record.procedure) record.procedure(&record, kTabWhichPage, id, RecordParam(&procedure), 0);
        record.active = id;
        Select(index);
        Page& page = pages[std::size_t(index)];
        if (page.content) {
            FormMgrRefresh(page.content->manager.get());
            if (form) OrderForKeyboard(form->manager);
        } else if (procedure) {
            auto* room = static_cast<PageRoom*>(tabs->widget(index));
            page.content = std::make_unique<SubFormTag>(this, room->widget());
            page.content->procedure = procedure;
            page.content->data = record.data;
            page.content->refCon = record.data;
            page.content->Build();
            room->updateGeometry();
        }
        return true;
    }

    QTabWidget* tabs;
    std::vector<Page> pages;
};

class ContainerObject : public FormObjTag {  // room for a window that the caller makes; also pictures
public:
    ContainerObject(const Element& itsElement, FormMgrTag& itsManager) : FormObjTag(itsElement, itsManager) {
        if (element.kind == "picture") {
            auto* picture = new QLabel;
            const HINSTANCE module = element.Has("host") ? HINSTANCE::MainWindow : HINSTANCE::Engine;
            const Picture image = LoadPicture(module, PictureKind::Bitmap, element.Number("picture"));
            if (!image.IsEmpty()) picture->setPixmap(PixmapOf(image, 1.0));
            SetWidget(picture);
        } else {
            SetWidget(new QWidget);
        }
    }
    bool HasLabel() const override { return false; }
    bool TakesRoom() const override { return element.kind == "container"; }

    void Host(QWidget* guest) {
        if (!widget->layout()) (new QVBoxLayout(widget))->setContentsMargins(0, 0, 0, 0);
        guest->setParent(widget);
        widget->layout()->addWidget(guest);
        guest->show();
    }
    HWND handle;
};

}  // namespace

std::unique_ptr<FormObjTag> MakePanelObject(const Element& element, FormMgrTag& manager) {
    if (element.kind == "panel") return std::make_unique<PanelObject>(element, manager);
    if (element.kind == "tabs") return std::make_unique<TabsObject>(element, manager);
    const bool isRoom = element.kind == "container" || element.kind == "picture";
    return isRoom ? std::make_unique<ContainerObject>(element, manager) : nullptr;
}

void StartTabs(FormMgrTag& manager) {
    for (const auto& object : manager.objects)
        if (auto* tabs = dynamic_cast<TabsObject*>(object.get())) tabs->Start();
}

FormMgrTag* ManagerBelow(FormObjTag& object) {
    if (auto* tabs = dynamic_cast<TabsObject*>(&object)) return tabs->ShownPage();
    auto* panel = dynamic_cast<PanelObject*>(&object);
    return panel ? panel->panel.manager.get() : nullptr;
}

static void ChainForKeyboard(FormMgrTag& manager, QWidget*& last) {
    for (const auto& object : manager.objects) {
        if (object->focus && object->focus->focusPolicy() != Qt::NoFocus) {
            if (last) QWidget::setTabOrder(last, object->focus);
            last = object->focus;
        }
        if (FormMgrTag* below = ManagerBelow(*object)) ChainForKeyboard(*below, last);
    }
}

void OrderForKeyboard(FormMgrTag& manager) {
    QWidget* last = nullptr;
    ChainForKeyboard(manager, last);
}

bool StorePages(FormMgrTag& manager) {
    for (const auto& object : manager.objects) {
        FormMgrTag* below = ManagerBelow(*object);
        if (below && (!below->StoreCurrent() || !StorePages(*below))) return false;
    }
    return true;
}

FormMgrTag* ManagerAround(SubFormTag* panel) {
    return panel && panel->object ? panel->object->manager : nullptr;
}

SubFormTag* FormMgrGetObjRefHandle(FormMgrTag* manager, short id) {
    auto* panel = dynamic_cast<PanelObject*>(FormMgrGetObjHandle(manager, id));
    return panel ? &panel->panel : nullptr;
}

bool SubFormSetOffsets(SubFormTag* panel, short formId, std::vector<Field> fields) {
    return panel && panel->Fill(formId, fields);
}
void SubFormSetRefCon(SubFormTag* panel, void* refCon) {
    if (panel) panel->refCon = refCon;
}
void* SubFormGetRefCon(SubFormTag* panel) { return panel ? panel->refCon : nullptr; }
void SubFormUpdate(SubFormTag* panel, void* data, SubFormProc procedure) {
    if (!panel) return;
    panel->data = data;
    panel->procedure = procedure;
    panel->Build();
}
FormWinTag* SubFormGetParentFormWinHandle(SubFormTag* panel) {
    return panel ? FormOf(ManagerAround(panel)) : nullptr;
}
FormObjTag* SubFormGetParentObjHandle(SubFormTag* panel) { return panel ? panel->object : nullptr; }
FormMgrTag* SubFormGetFormMgr(SubFormTag* panel) { return panel ? panel->manager.get() : nullptr; }

SubTabTag* FOSubTabGetSubTabHandle(FormObjTag* object) {
    auto* tabs = dynamic_cast<TabsObject*>(object);
    return tabs ? &tabs->record : nullptr;
}
void* FOSubGetDataHandle(SubTabTag* tabs) { return tabs ? tabs->data : nullptr; }
short FOSubTabGetActiveTab(SubTabTag* tabs) { return tabs ? tabs->active : short(0); }
bool FOSubTabSetActiveTab(SubTabTag* tabs, short tabId) { return tabs && tabs->activate(tabId); }
void FOSubTabDisableTab(SubTabTag* tabs, short tabId) {
    if (tabs) tabs->disable(tabId);
}

HWND FormObjGetWindow(FormObjTag* object) {
    auto* room = dynamic_cast<ContainerObject*>(object);
    if (!room || !room->widget) return {};
    if (!room->handle) room->handle = AdoptWidget(room->widget, 0, room->element.id, HINSTANCE::None);
    return room->handle;
}
void FormObjSetHostedWindow(FormObjTag* object, HWND window) {
    auto* room = dynamic_cast<ContainerObject*>(object);
    QWidget* guest = WidgetOf(window);
    if (room && room->widget && guest) room->Host(guest);
}
