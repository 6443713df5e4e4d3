// Form windows whose content a plug-in entry builds (host/output: PluginRegistry).
#pragma once
#include "host/forms/form.h"
#include "host/windows/menus.h"

class BatchCommand;  // host/shell

class WPFContainerFormShared {
public:
    // Made with new; deleted by its window. text: shown until the content stands.
    WPFContainerFormShared(const Util::TString& library, const Util::TString& entry, std::int32_t formId,
                           const Util::TString& text, int width, int height, bool unused);
    virtual ~WPFContainerFormShared();
    WPFContainerFormShared(const WPFContainerFormShared&) = delete;
    WPFContainerFormShared& operator=(const WPFContainerFormShared&) = delete;

    FormWinTag* GetFormWinHandle() const { return form; }  // exists, hidden, from construction on

    // Builds the content and shows the window. False: there is no such entry, which the user is told; the
    // window then closes by itself.
    bool LoadAndDisplay();
    bool LoadAndDisplayWithData(
        const std::string& data);  // the same; the data is for a browser that is not there

    // The same content in a dialog, until it is closed.
    static bool ShowWPFWindow(const Util::TString& library, const Util::TString& entry, HWND parent, int x,
                              int y, int width, int height);

protected:
    virtual int OnClose();  // 1 keeps the window
    virtual void OnSaveDesktop(HWND window);
    virtual BatchCommand* OnCreateBatchCommand();  // for the icon bar; null: none
    virtual std::int64_t OnSetMenuState(MenuStateRequest& request);
    virtual bool OnDoMenuCommand(std::int32_t command);  // true = done
    virtual void OnWinActivate(bool active);

private:
    bool HandleMessage(WindowsMessageTag message, std::uint64_t wParam, std::int64_t lParam,
                       std::int64_t& answer);
    Util::TString library, entry;
    FormWinTag* form = nullptr;
};

HWND FOWPFGetContainerWindow(FormObjTag* object);  // of object 10, the content
