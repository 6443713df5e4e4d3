#include "host/forms/container.h"

#include <QtWidgets/QLabel>
#include <QtWidgets/QLayout>

#include "host/forms/internal/formwindow.h"
#include "host/output/plugins.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"

using Util::TString;

namespace {

constexpr short kContent = 10;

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

void TellMissing() { WZInfoMsgO("This window is not part of this program."); }

}  // namespace

WPFContainerFormShared::WPFContainerFormShared(const TString& itsLibrary, const TString& itsEntry,
                                               std::int32_t, const TString& text, int width, int height, bool)
    : library(itsLibrary), entry(itsEntry) {
    FormOptions options;
    options.modal = false;
    form = OpenForm(HINSTANCE::MainWindow, 0, ContentOnly(), std::move(options));
    if (!form) return;
    form->messages = [this](WindowsMessageTag message, std::uint64_t wParam, std::int64_t lParam,
                            std::int64_t& answer) { return HandleMessage(message, wParam, lParam, answer); };
    QObject::connect(form->window, &QObject::destroyed, [this] { delete this; });
    form->window->setMinimumSize(width, height);
    WMSetTitle(form->handle, text);
}

WPFContainerFormShared::~WPFContainerFormShared() = default;

bool WPFContainerFormShared::LoadAndDisplay() {
    if (form && BuildContent(library, entry, form)) {
        ShowWindow(form->handle, ShowMode::Normal);
        return true;
    }
    TellMissing();
    FormWinClose(form, false);
    return false;
}

bool WPFContainerFormShared::LoadAndDisplayWithData(const std::string&) { return LoadAndDisplay(); }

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
            return OnClose() == 1;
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

int WPFContainerFormShared::OnClose() { return 0; }
void WPFContainerFormShared::OnSaveDesktop(HWND) {}
BatchCommand* WPFContainerFormShared::OnCreateBatchCommand() { return nullptr; }
std::int64_t WPFContainerFormShared::OnSetMenuState(MenuStateRequest&) { return 0; }
bool WPFContainerFormShared::OnDoMenuCommand(std::int32_t) { return false; }
void WPFContainerFormShared::OnWinActivate(bool) {}

HWND FOWPFGetContainerWindow(FormObjTag* object) { return FormObjGetWindow(object); }
