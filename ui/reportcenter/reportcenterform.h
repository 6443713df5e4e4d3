// The window around the report center and around every other feature whose content a plug-in entry builds.
//
// Its kind decides how it answers the host about the Edit menu, the focus, the icon bar, the saved desktop
// and closing. Most callers only describe their window and hand it to a FeatureWindow.
#pragma once
#include "host/forms/container.h"

enum class ReportCenterFormKind : std::int32_t {
    ReportCenter = 0,
    CollectionsCenter = 1,
    LaunchPad = 2,
    LeadCenter = 3,
    Calendar = 4,
    ToDoList = 5,  // also pages of the app shell
    IncomeTracker = 7,
    ExpenseTracker = 8,
    ScheduledReports = 9,
    MergeVendors = 10,
    BrowserPage = 12
};

// Made with new; its window deletes it.
class ReportCenterForm : public WPFContainerFormShared {
public:
    ReportCenterForm(const char* pluginLibrary, const char* entryPoint, std::int32_t formId,
                     const Util::TString& parameterText, ReportCenterFormKind kind, int width, int height,
                     bool flag);

    // Of browser pages.
    void SetPluginId(std::string id) { pluginId = std::move(id); }
    void SetUniqueUrl(std::string url) { uniqueUrl = std::move(url); }
    void SetBrowserInstanceId(std::string id) { browserInstanceId = std::move(id); }

    // The tour for new users: has this window one, and the trackers' turn to say what it points at.
    bool OnFtuAvailable() const override;
    void OnGetFtuRect(std::int64_t a, std::int64_t b) override;

    bool OnGetIsActiveCursor() override;

protected:
    bool OnMayClose() override;
    int OnClose() override;
    void OnSaveDesktop(HWND window) override;
    BatchCommand* OnCreateBatchCommand() override;
    std::int64_t OnSetMenuState(MenuStateRequest& request) override;
    bool OnDoMenuCommand(std::int32_t command) override;
    void OnWinActivate(bool active) override;

private:
    bool IsOneOf(std::initializer_list<ReportCenterFormKind> kinds) const;
    HWND EditingControl() const;  // the content, when it takes the commands of the Edit menu
    void FocusControl();

    ReportCenterFormKind formKind;
    std::string pluginId, uniqueUrl, browserInstanceId;
};

class ReceivePaymentForm : public WPFContainerFormShared {
public:
    using WPFContainerFormShared::WPFContainerFormShared;
};

struct FeatureWindowLook {
    const char* library;
    const char* entry;
    std::int32_t formId;
    ReportCenterFormKind kind;
    int width, height;  // at least
    int icon;           // of the main window; 0: none
};

// A window of which there is one at most: the last one that was opened through this object.
class FeatureWindow {
public:
    HWND Handle() const { return window; }

    // When it is open: restores it and brings it to the top. False: it is not open.
    bool BringForward() const;

    // A new window. waitText: its title while the content is being built, when that is another. False: nobody
    // builds the content, which the user is told; no window stays.
    [[nodiscard]] bool Open(const FeatureWindowLook& look, const Util::TString& title,
                            const Util::TString& waitText = {});

private:
    HWND window;
};

// Makes the form with its title and icon; nothing is built or shown yet. Null: there is no main window.
ReportCenterForm* NewFeatureForm(const FeatureWindowLook& look, const Util::TString& title,
                                 const Util::TString& waitText = {});
