#include "host/forms/container.h"

#include <QtGui/QKeyEvent>
#include <QtWidgets/QBoxLayout>

#include "host/forms/internal/formwindow.h"
#include "host/output/plugins.h"
#include "host/shell/command.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"

using Util::TString;

namespace {

constexpr short kContent = WPFContainerFormShared::kContentObject;
constexpr const char* kDataProperty = "contentData";

const formresource::Element& ContentOnly() {
    static const formresource::Element form{"form", 0, {}, {}, {}, {{{"container", kContent}}}};
    return form;
}

// False: there is no such entry, or it built nothing.
bool BuildContent(const TString& library, const TString& entry, FormWinTag* form) {
    const auto* build = PluginRegistry::Instance().Find<PluginWindowProc>(library, entry);
    const HWND room = FormObjGetWindow(FormWinGetObjHandle(form, kContent));
    const RECT area = GetClientRect(room);
    return build && (*build)(room, area.left, area.top, area.right - area.left, area.bottom - area.top) != 0;
}

// Keys come to a window only when nothing inside it has taken them.
class EscapeWatcher : public QObject {
public:
    EscapeWatcher(QWidget* window, std::function<void()> itsAction)
        : QObject(window), action(std::move(itsAction)) {
        window->installEventFilter(this);
    }

private:
    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() != QEvent::KeyPress || static_cast<QKeyEvent*>(event)->key() != Qt::Key_Escape)
            return false;
        EngineCall call;
        action();
        return true;
    }
    std::function<void()> action;
};

}  // namespace

WPFContainerFormShared::WPFContainerFormShared(const TString& itsLibrary, const TString& itsEntry,
                                               std::int32_t itsFormId, const TString& text, int width,
                                               int height, bool)
    : library(itsLibrary), entry(itsEntry), formId(itsFormId) {
    FormOptions options;
    options.modal = false;
    form = OpenForm(HINSTANCE::MainWindow, 0, ContentOnly(), std::move(options), {width, height});
    if (!form) return;
    form->messages = [this](WindowsMessageTag message, std::uint64_t wParam, std::int64_t lParam,
                            std::int64_t& answer) { return HandleMessage(message, wParam, lParam, answer); };
    QObject::connect(form->window, &QObject::destroyed, [this] { delete this; });
    new EscapeWatcher(form->window, [this] { OnEscape(); });
    WMSetTitle(form->handle, text);
}

WPFContainerFormShared::~WPFContainerFormShared() = default;

bool WPFContainerFormShared::LoadAndDisplay() {
    if (form && BuildContent(library, entry, form)) {
        form->window->setFocusProxy(WidgetOf(ContentWindow()));
        OnBeforeShow();
        ShowWindow(form->handle, ShowMode::Normal);
        return true;
    }
    TellMissing();
    FormWinClose(form, false);
    return false;
}

bool WPFContainerFormShared::LoadAndDisplayWithData(const std::string& data) {
    if (QWidget* room = WidgetOf(ContentWindow()))
        room->setProperty(kDataProperty, QByteArray::fromStdString(data));
    return LoadAndDisplay();
}

std::string WPFContainerFormShared::DataFor(HWND room) {
    const QWidget* widget = WidgetOf(room);
    return widget ? widget->property(kDataProperty).toByteArray().toStdString() : std::string();
}

void WPFContainerFormShared::TellMissing() { WZInfoMsgO("This window is not part of this program."); }

HWND WPFContainerFormShared::ContentWindow() const {
    return FOWPFGetContainerWindow(FormWinGetObjHandle(form, kContent));
}

bool WPFContainerFormShared::ShowWPFWindow(const TString& library, const TString& entry, HWND parent, int,
                                           int, int, int) {
    struct Content {
        TString library, entry;
        bool built = false;
    } content{library, entry};
    FormOptions options;
    options.refCon = &content;
    options.parent = parent;
    options.proc = [](FormWinTag* form, FormEventType event, FormObjTag*, short, std::int64_t, std::int64_t) {
        auto& wanted = *static_cast<Content*>(FormWinGetRefCon(form));
        if (event != kFormCreated) return std::int64_t(0);
        wanted.built = BuildContent(wanted.library, wanted.entry, form);
        return std::int64_t(wanted.built ? 0 : 1);
    };
    OpenForm(HINSTANCE::MainWindow, 0, ContentOnly(), std::move(options));
    if (!content.built) TellMissing();
    return content.built;
}

bool WPFContainerFormShared::HandleMessage(WindowsMessageTag message, std::uint64_t wParam,
                                           std::int64_t lParam, std::int64_t& answer) {
    switch (message) {
        case WM_CLOSE:
            // At once, not after this event: a company file closes only when its windows are gone.
            if ((IsClosingAllWindows() || OnMayClose()) && OnClose() != kKeepWindow && form->Close(false, 0))
                GlueDisposeWindow(form->handle);
            return true;
        case kMsgAskBeforeClosing:
            answer = !OnMayClose();
            return true;
        case WM_SETFOCUS:
            OnGetIsActiveCursor();
            return false;
        case kMsgHelp:
            ExecuteCommand(CCommandAndArgs("wzw:wzhelp?action=show&hapid=" + OnGetHapID()));
            answer = 1;
            return true;
        case kMsgSaveRestoreInfo:
            OnSaveDesktop(form->handle);
            return true;
        case kMsgSavedReportCommand:
            answer = RecordParam(OnCreateBatchCommand());
            return true;
        case kMsgMenuState:
            answer = OnSetMenuState(*ParamRecord<MenuStateRequest>(lParam));
            return true;
        case kMsgCommand:
            answer = OnDoMenuCommand(std::int32_t(wParam));
            return true;
        case WM_MDIACTIVATE:
            OnWinActivate(ParamWindow(lParam) == form->handle);
            return false;
        default:
            return false;
    }
}

bool WPFContainerFormShared::OnMayClose() { return true; }
int WPFContainerFormShared::OnClose() { return 0; }
void WPFContainerFormShared::OnEscape() { GluePostMessage(form->handle, WM_CLOSE); }
void WPFContainerFormShared::OnSaveDesktop(HWND) {}
BatchCommand* WPFContainerFormShared::OnCreateBatchCommand() { return nullptr; }
std::int64_t WPFContainerFormShared::OnSetMenuState(MenuStateRequest&) { return 0; }
bool WPFContainerFormShared::OnDoMenuCommand(std::int32_t) { return false; }
void WPFContainerFormShared::OnWinActivate(bool) {}

HWND FOWPFGetContainerWindow(FormObjTag* object) { return FormObjGetWindow(object); }

HWND FOWPFRenewContent(FormObjTag* object) {
    QWidget* room = WidgetOf(FormObjGetWindow(object));
    if (!room) return {};
    room->setFocusProxy(nullptr);
    for (QWidget* content : room->findChildren<QWidget*>(Qt::FindDirectChildrenOnly)) {
        content->hide();
        content->deleteLater();
    }
    auto* host = new QWidget(room);
    host->setObjectName("WZ2WPFContainer");
    host->resize(room->size());
    const HWND window = AdoptWidget(host, 0, 0, HINSTANCE::MainWindow);
    FormObjSetHostedWindow(object, window);
    return window;
}
