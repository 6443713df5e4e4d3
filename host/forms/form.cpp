#include "host/forms/form.h"

#include <QtCore/QEventLoop>
#include <QtCore/QTimer>
#include <QtGui/QCloseEvent>
#include <QtGui/QScreen>
#include <QtWidgets/QLayout>
#include <QtWidgets/QPushButton>

#include "host/forms/internal/formwindow.h"
#include "host/forms/internal/panels.h"
#include "host/forms/unattended.h"
#include "host/foundation/status.h"
#include "host/windows/menus.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"
#include "host/windows/unattended.h"
#include "host/windows/window.h"

using Util::TString;

namespace {

constexpr short kModelessKind = 10;
enum Role { kNone, kAccept, kDiscard, kGivesHelp };

FormDriver driver;
bool leftUnanswered = false;

std::vector<FormWinTag*>& OpenForms() {
    static std::vector<FormWinTag*> forms;
    return forms;
}

Role RoleOf(const FormObjTag& object) {
    const formresource::Element& element = object.element;
    if (object.Kind() != FormObjKind::Button) return kNone;
    if (element.Has("discard")) return kDiscard;
    if (element.Has("accept") || element.id == kFormOk) return kAccept;
    if (element.id == kFormCancel) return kDiscard;
    return GivesHelp(element) ? kGivesHelp : kNone;
}

// A form that grew with its content may now reach below the screen, with the buttons that close it.
void KeepOnScreen(QWidget& window) {
    const QRect room = window.screen()->availableGeometry(), now = window.frameGeometry();
    const int x = std::max(room.left(), std::min(now.left(), room.right() + 1 - now.width()));
    const int y = std::max(room.top(), std::min(now.top(), room.bottom() + 1 - now.height()));
    if (now.topLeft() != QPoint(x, y)) window.move(x, y);
}

// The close box and Escape come to the form, not to Qt.
class Dialog : public QDialog {
public:
    explicit Dialog(QWidget* parent) : QDialog(parent) {}
    std::function<void()> closeBox;
    void reject() override { closeBox(); }

protected:
    void closeEvent(QCloseEvent* event) override {
        event->ignore();
        closeBox();
    }
    bool event(QEvent* event) override {
        const bool done = QDialog::event(event);
        if (event->type() == QEvent::LayoutRequest && isVisible())
            QTimer::singleShot(0, this, [this] { KeepOnScreen(*this); });  // once it has its new size
        return done;
    }
};

// As in a dialog, an Enter that no field wants presses the default button.
class ModelessContent : public CompanyView {
    void ReadAgain() override {}  // what fills the form follows by itself

protected:
    void keyPressEvent(QKeyEvent* event) override {
        if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) {
            for (QPushButton* button : findChildren<QPushButton*>())
                if (button->isDefault() && button->isVisible()) return button->click();
        }
        QWidget::keyPressEvent(event);
    }
};

// "60x11": characters and lines. On a low screen the lists get fewer rows, so that the buttons stay in sight.
void SizeFor(QWidget& widget, const TString& size) {
    constexpr double kShareOfScreen = 0.9;  // its frame needs room, too
    const std::vector<TString> parts = size.Tokenize("x");
    if (parts.size() != 2) return;
    const QFontMetrics metrics = widget.fontMetrics();
    const QSize usual(ToQt(parts[0]).toInt() * metrics.averageCharWidth(),
                      ToQt(parts[1]).toInt() * metrics.lineSpacing());
    widget.resize(usual.boundedTo(widget.screen()->availableSize() * kShareOfScreen));
}

// Left to itself, Qt gives a window no more than two thirds of the screen.
void TakeWantedSize(QWidget& window) {
    if (window.testAttribute(Qt::WA_Resized)) return;  // it has its size
    window.ensurePolished();
    QSize size = window.sizeHint();
    const QLayout* layout = window.layout();
    if (layout && layout->hasHeightForWidth()) size.setHeight(layout->totalHeightForWidth(size.width()));
    window.resize(size.boundedTo(window.screen()->availableSize()));
}

void RunModal(FormWinTag& form, Dialog& dialog) {
    if (driver || Unattended::IsAtWork()) {
        if (driver) {
            dialog.show();
            const FormDriver present = driver;
            do {
                form.askAgain = false;
                present(&form);
            } while (form.open && form.askAgain);
        }
        // Nobody can answer: it closes as by its close box, and at last without being asked.
        if (form.open) form.PressCloseBox();
        if (form.open) form.Send(kFormDestroyed);
        form.open = false;
        return;
    }
    QEventLoop wait;
    form.closed = [&] { wait.quit(); };
    QObject::connect(&dialog, &QObject::destroyed, &wait, &QEventLoop::quit);
    dialog.setModal(true);
    TakeWantedSize(dialog);
    dialog.show();
    FormMgrSelectFirstObj(&form.manager);
    if (form.open) wait.exec();
}

void OpenModal(FormWinTag& form) {
    const HWND parent = form.options.parent ? form.options.parent : GetCurrentWindow();
    const QPointer<Dialog> dialog = new Dialog(WidgetOf(parent));  // ends with its parent, if that ends first
    dialog->closeBox = [&] {
        EngineCall call;
        form.PressCloseBox();
    };
    dialog->setWindowTitle(ToQt(form.resource.title));
    form.window = dialog;
    form.handle = AdoptWidget(dialog, kModelessKind, form.id, form.module);
    form.Open();
    if (form.open) RunModal(form, *dialog);
    if (std::exchange(form.open, false)) form.Send(kFormDestroyed);
    if (!dialog) return;
    dialog->hide();
    delete dialog;
}

std::int64_t HandleModeless(FormWinTag& form, HWND window, WindowsMessageTag message, std::uint64_t wParam,
                            std::int64_t lParam) {
    std::int64_t answer = 0;
    if (form.messages && form.messages(message, wParam, lParam, answer)) return answer;
    switch (message) {
        case WM_CLOSE:
            form.PressCloseBox();
            if (!form.open && IsClosingAllWindows()) GlueDisposeWindow(window);  // nobody waits for it
            return 0;
        case WM_DESTROY:  // disposed of without being closed
            if (std::exchange(form.open, false)) form.Send(kFormDestroyed);
            return DefaultMessage(window, message, wParam, lParam);
        case kMsgHelp:
            form.ShowHelp();
            return 1;
        case kMsgMenuState:
            return form.Send(kFormMenuOpens, nullptr, lParam);
        case kMsgCommand:
            return form.Send(kFormMenuItem, nullptr, std::int64_t(wParam));
        case WM_MDIACTIVATE: {
            const bool isInFront = ParamWindow(lParam) == window;
            const FormObjTag* last = form.manager.current;
            if (isInFront && last && last->focus) last->focus->setFocus();
            form.Send(kFormActivated, nullptr, isInFront);
            return 0;
        }
        default:
            return DefaultMessage(window, message, wParam, lParam);
    }
}

FormWinTag* OpenModeless(std::unique_ptr<FormWinTag> owned, QSize size) {
    FormWinTag* form = owned.get();
    auto* content = new ModelessContent;
    form->window = content;
    SizeFor(*content, form->resource.Text("size"));  // the frame is made for this size
    if (size.isValid()) content->resize(size);
    form->handle = AdoptAsDocument(content, form->resource.title, kModelessKind, form->id, form->module);
    form->Open();
    if (!form->open) {
        GlueDisposeWindow(form->handle);
        return nullptr;
    }
    // The window owns the form from now on; it ends after the event that closes it.
    QObject::connect(content, &QObject::destroyed, [form] { delete form; });
    owned.release();
    HandleMessages(form->handle,
                   [form](HWND window, WindowsMessageTag message, std::uint64_t wParam, std::int64_t lParam) {
                       return HandleModeless(*form, window, message, wParam, lParam);
                   });
    form->closed = [window = form->handle] { PostTask([window] { GlueDisposeWindow(window); }); };
    return form;
}

}  // namespace

FormWinTag::FormWinTag(HINSTANCE itsModule, short itsId, const formresource::Element& itsResource,
                       FormOptions&& itsOptions)
    : module(itsModule), id(itsId), resource(itsResource), options(std::move(itsOptions)) {
    if (!options.data) options.data = options.refCon;
    OpenForms().push_back(this);
}

FormWinTag::~FormWinTag() { std::erase(OpenForms(), this); }

std::int64_t FormWinTag::Send(FormEventType event, FormObjTag* object, std::int64_t p1, std::int64_t p2) {
    const short number = object ? object->element.id : short(0);
    return options.proc ? options.proc(this, event, object, number, p1, p2) : 0;
}

void FormWinTag::Open() {
    manager.form = this;
    manager.afterClick = [this](FormObjTag* object) { Clicked(object); };
    manager.sender = [this](FormEventType event, FormObjTag* object, short, std::int64_t p1,
                            std::int64_t p2) { return Send(event, object, p1, p2); };
    open = true;
    manager.Build(window, resource, options.fields);
    for (const auto& object : manager.objects) {
        // Taking the keyboard would store the typed text, and a refused one takes it back in mid-click.
        if (RoleOf(*object) == kDiscard) object->focus->setFocusPolicy(Qt::TabFocus);
    }
    SizeFor(*window, resource.Text("size"));
    if (Send(kFormCreated, nullptr, RecordParam(static_cast<char*>(options.data))) == 1) open = false;
    if (!open) return;
    StartTabs(manager);
    Send(kFormBeforeShow);
}

void FormWinTag::Clicked(FormObjTag* object) {
    const bool isOfForm = object->manager == &manager;
    const std::shared_ptr<bool> alive = manager.alive, objectAlive = object->manager->alive;
    // A text that was refused must not keep the user from cancelling.
    const bool discards = isOfForm && RoleOf(*object) == kDiscard;
    if ((!StoreEverything() && !discards) || !*objectAlive) return;
    const std::int64_t answer = object->manager->Send(kObjClicked, object);
    if (!*alive || !open) return;
    const auto action = static_cast<std::int16_t>(answer & 0xFFFF);
    const auto instead = static_cast<short>(answer >> 16);
    const short by = instead > 0 ? instead : object->element.id;
    const Role role = action == kClickDiscard   ? kDiscard
                      : action == kClickAccept  ? kAccept
                      : action == 0 && isOfForm ? RoleOf(*object)
                                                : kNone;
    if (action > 0)
        FormUserClicks(&manager, action);
    else if (role == kGivesHelp)
        ShowHelp();
    else if (role != kNone)
        Close(role == kAccept, by);
}

void FormWinTag::PressCloseBox() {
    for (const auto& object : manager.objects)
        if (RoleOf(*object) == kDiscard) return Clicked(object.get());
    Close(false, 0);
}

void FormWinTag::ShowHelp() {
    TString topic = resource.Text("help");
    TString other;
    if (Send(kFormHelpTopic, nullptr, RecordParam(&other)) == 1) topic = other;
    RunFormCommand("wzw:wzhelp?action=show&hapid=" + topic + "&scope=topic&mode=default");
}

bool FormWinTag::StoreEverything() { return manager.StoreCurrent() && StorePages(manager); }

bool FormWinTag::Close(bool accept, short by) {
    if (!open) return true;
    const bool atOnce = Send(kFormClosing, nullptr, std::int64_t(by) << 16, accept) == kCloseAtOnce;
    if (!atOnce && accept) {
        if (!StoreEverything() || Send(kFormValidate) == 1) return false;
        if (Send(kFormIsDirty) == 1 && Send(kFormSave) < 0) return false;
    }
    if (!open) return true;  // a procedure closed it meanwhile
    if (!atOnce && by != 0 && options.result) *options.result = by;
    open = false;
    Send(kFormDestroyed);
    manager.Detach();
    if (closed) closed();
    return true;
}

FormWinTag* FormOf(FormMgrTag* manager) {
    while (manager && !manager->form && manager->panel) manager = ManagerAround(manager->panel);
    return manager ? manager->form : nullptr;
}

FormWinTag* FormOfWindow(HWND window) {
    for (FormWinTag* form : OpenForms())
        if (window && form->handle == window) return form;
    return nullptr;
}

FormWinTag* OpenForm(HINSTANCE module, short id, const formresource::Element& resource, FormOptions options,
                     QSize size) {
    const bool modal = options.modal;
    if (!FormsGetAnswers()) {
        Util::Ops::Log(Util::Ops::kInfo, Util::Ops::kOrdinary, "Form %d was not answered", id);
        leftUnanswered = true;
    }
    auto form = std::make_unique<FormWinTag>(module, id, resource, std::move(options));
    if (!modal) return OpenModeless(std::move(form), size);
    OpenModal(*form);
    return nullptr;
}

FormWinTag* FormWinCreate(HINSTANCE module, short formId, FormOptions options) {
    const formresource::Element* resource = formresource::FindForm(formId);
    if (!resource) {
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "Form %d is missing", formId);
        return nullptr;
    }
    FormWinTag* form = OpenForm(module, formId, *resource, std::move(options));
    if (!form) return nullptr;
    ShowWindow(form->handle, ShowMode::Normal);
    FormMgrSelectFirstObj(&form->manager);
    return form;
}

void FormWinClose(FormWinTag* form, bool save) {
    if (form) form->Close(save, 0);
}
void* FormWinGetRefCon(FormWinTag* form) { return form ? form->options.refCon : nullptr; }
void FormWinSetRefCon(FormWinTag* form, void* refCon) {
    if (form) form->options.refCon = refCon;
}
HWND FormWinGetWindow(FormWinTag* form) { return form ? form->handle : HWND(); }
FormWinTag* FormWinHandleFromWindow(HWND window) { return FormOfWindow(window); }
FormMgrTag* FormWinGetFormMgr(FormWinTag* form) { return form ? &form->manager : nullptr; }
TString FormWinGetTitle(FormWinTag* form) { return form ? WMGetTitle(form->handle) : TString(); }
void FormWinSetTitle(FormWinTag* form, const TString& title) {
    if (form) WMSetTitle(form->handle, title);
}

void FormWinCenterWindow(FormWinTag* form) {
    const QWidget* parent = form && form->window ? form->window->parentWidget() : nullptr;
    if (!parent) return;
    TakeWantedSize(*form->window);
    const QPoint middle = parent->window()->frameGeometry().center();
    form->window->move(middle - QPoint(form->window->width() / 2, form->window->height() / 2));
}

FormMgrTag* FormMgrFromWindow(HWND window) {
    FormWinTag* form = FormOfWindow(window);
    return form ? &form->manager : NewestBarOf(window);
}

FormObjTag* FormWinGetObjHandle(FormWinTag* form, short id) {
    return FormMgrGetObjHandle(FormWinGetFormMgr(form), id);
}
void FormWinSetObjTitle(FormWinTag* form, short id, const TString& title) {
    FormMgrSetObjTitle(FormWinGetFormMgr(form), id, title);
}
void FormWinRefreshObj(FormWinTag* form, short id) { FormMgrRefreshObj(FormWinGetFormMgr(form), id); }
void FormWinEnableObj(FormWinTag* form, short id) { FormMgrEnableObj(FormWinGetFormMgr(form), id); }
void FormWinDisableObj(FormWinTag* form, short id) { FormMgrDisableObj(FormWinGetFormMgr(form), id); }

bool TakeUnansweredForm() { return std::exchange(leftUnanswered, false); }

bool FormsGetAnswers() { return driver || !Unattended::IsAtWork(); }

FormDriver SetFormDriver(FormDriver newDriver) { return std::exchange(driver, std::move(newDriver)); }

std::int64_t CFormIF::Proc(FormWinTag* form, FormEventType event, FormObjTag*, short id, std::int64_t p1,
                           std::int64_t p2) {
    auto* self = static_cast<CFormIF*>(FormWinGetRefCon(form));
    if (!self) return 0;
    switch (event) {
        case kFormCreated:
            self->m_form = form;
            return self->OnCreate(form) ? 0 : 1;
        case kFormClosing:
            return self->OnQueryClose(short(p1 >> 16), p2 != 0);
        case kObjClicked:
            return self->OnObjClick(id);
        default:
            return self->OnFormEvent(event, id, p1, p2);
    }
}
std::int64_t CFormIF::OnFormEvent(FormEventType, short, std::int64_t, std::int64_t) { return 0; }
bool CFormIF::OnCreate(FormWinTag*) { return true; }
int CFormIF::OnQueryClose(short, bool) { return 0; }
short CFormIF::OnObjClick(short) { return 0; }
