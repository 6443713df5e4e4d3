#pragma once
#include "host/forms/form.h"
#include "host/windows/menus.h"
class BatchCommand;  // host/shell
// a form window whose content a plug-in entry builds
class WPFContainerFormShared {
public:
    WPFContainerFormShared(const Util::TString& library, const Util::TString& entry, std::int32_t formId,
                           const Util::TString& text,
                           // made with new; deleted by its window. text: shown until the content stands
                           int width, int height, bool);
    virtual ~WPFContainerFormShared();
    FormWinTag* GetFormWinHandle() const;  // exists, hidden, from construction on
    // builds the content and shows the window. No such entry: "This window is not part
    bool LoadAndDisplay();
    // of this program.", false, and the event loop closes the window
    // the same; the data is for the embedded browser, which does not exist here
    bool LoadAndDisplayWithData(const std::string&);
    // modal
    static bool ShowWPFWindow(const Util::TString& library, const Util::TString& entry, HWND parent, int x,
                              int y, int width, int height);

protected:
    virtual int OnClose();                                   // 1 keeps the window; 0
    virtual void OnSaveDesktop(HWND);                        // window message 1155
    virtual BatchCommand* OnCreateBatchCommand();            // 1154; null
    virtual std::int64_t OnSetMenuState(MenuStateRequest&);  // 1126; 0
    virtual bool OnDoMenuCommand(std::int32_t command);      // 1127; true = done
    virtual void OnWinActivate(bool);
};
HWND FOWPFGetContainerWindow(FormObjTag*);  // window of object 10, the content
