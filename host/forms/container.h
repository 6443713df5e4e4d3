// Form windows whose content a plug-in entry builds (host/output: PluginRegistry).
#pragma once
#include "host/forms/form.h"
#include "host/windows/menus.h"

class BatchCommand;  // host/shell

class WPFContainerFormShared {
public:
    static constexpr short kContentObject = 10;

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
    // The same; the entry finds the data with DataFor.
    bool LoadAndDisplayWithData(const std::string& data);
    static std::string DataFor(HWND room);

    // The same content in a dialog, until it is closed.
    static bool ShowWPFWindow(const Util::TString& library, const Util::TString& entry, HWND parent, int x,
                              int y, int width, int height);

    static void TellMissing();  // that a window is not part of this program

    virtual std::int32_t OnGetUniqueFormID() const { return formId; }  // too large for a window's number
    virtual bool OnFtuAvailable() const { return false; }              // it has a tour for new users
    virtual void OnGetFtuRect(std::int64_t, std::int64_t) {}
    virtual bool OnGetIsActiveCursor() { return true; }  // the window has got the keyboard

protected:
    static constexpr int kKeepWindow = 1;
    HWND ContentWindow() const;

    virtual void OnBeforeShow() {}  // the content stands
    virtual bool OnMayClose();  // asks about what would be lost, once: where all close, before the first does
    virtual int OnClose();      // kKeepWindow, or 0
    virtual void OnEscape();    // the content did not take the key; as it stands: asks to close
    virtual Util::TString OnGetHapID() const { return "HAP_NO_HAP_ID"; }  // topic of help
    virtual void OnSaveDesktop(HWND window);
    virtual BatchCommand* OnCreateBatchCommand();  // for the icon bar; null: none
    virtual std::int64_t OnSetMenuState(MenuStateRequest& request);
    virtual bool OnDoMenuCommand(std::int32_t command);  // true = done
    virtual void OnWinActivate(bool active);

private:
    bool HandleMessage(WindowsMessageTag message, std::uint64_t wParam, std::int64_t lParam,
                       std::int64_t& answer);
    Util::TString library, entry;
    std::int32_t formId;
    FormWinTag* form = nullptr;
};

HWND FOWPFGetContainerWindow(FormObjTag* object);  // of the content object

// Throws the content away. Answers an empty window that fills the object, for the next.
HWND FOWPFRenewContent(FormObjTag* object);
