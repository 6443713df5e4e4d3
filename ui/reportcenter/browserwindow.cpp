/*
 * Opens plug-in pages as windows in the main frame, or raises one that is already open. A launch
 * parses the JSON, checks the required values, searches two tables of known windows, and only then
 * builds, places and records a new one. These static tables are the shared state: launches fill
 * and prune them, and ForgetBrowserWindow takes a closing window out. Closing takes a path of its
 * own, from the plug-in through the page's script to the user.
 */
#include "ui/reportcenter/browserwindow.h"

#include "host/foundation/json.h"
#include "host/foundation/platform.h"
#include "host/foundation/settings.h"
#include "host/shell/preferences.h"
#include "host/windows/dialogs.h"
#include "host/windows/window.h"
#include "ui/reportcenter/pluginbridge.h"
#include "ui/reportcenter/reportcenterform.h"

using Util::JsonValues;
using Util::TString;

namespace {

constexpr std::int32_t kBrowserForm = 100028;
constexpr int kBrowserIcon = 10175;
constexpr int kNotGiven = -1;
constexpr int kDialogBaseWidth = 8, kDialogBaseHeight = 16;  // pixels of 4 by 8 dialog units

struct PageWindow {
    std::string url;
    HWND window;
};
// Each window opened here is entered, so one plug-in can have several, even with the same address.
// The map below holds only windows whose launch asked for UniqueUrlSupported, one for each
// address.
std::multimap<std::string, PageWindow> s_pluginWindows;  // by plug-in
std::map<std::string, HWND> s_uniqueUrlForms;            // by address; handles, which may outlive a window

// The rows are checked in order and the first gap decides the answer: with PluginId and Url both
// absent, the caller gets kBrowserPluginIdMissing.
struct RequiredValue {
    const char* key;
    bool isNumber;
    HRESULT missing;
    const char* complaint;
};
// clang-format off
constexpr RequiredValue kRequired[] = {
    {"BrowserInstanceId", false, kBrowserInstanceIdMissing, "AppshellV2: LaunchBrowserAsMDI : Browser Instance id missing in the parameters"},
    {"WindowTitle",       false, kBrowserTitleMissing,      "AppshellV2: LaunchBrowserAsMDI : Widow Title missing in the parameters"},
    {"PluginId",          false, kBrowserPluginIdMissing,   "AppshellV2: LaunchBrowserAsMDI : pluginId missing in the parameters"},
    {"MinWidth",          true,  kBrowserMinWidthMissing,   "AppshellV2: LaunchBrowserAsMDI : Min Width missing in the parameters"},
    {"MinHeight",         true,  kBrowserMinHeightMissing,  "AppshellV2: LaunchBrowserAsMDI : Min Height missing in the parameters"},
    {"Url",               false, kBrowserUrlMissing,        "LaunchBrowserAsMDI : Url missing in the parameters"},
};
// clang-format on

void Trace(const char* step) { Util::Ops::Log(Util::Ops::kTrace, Util::Ops::kOrdinary, "%s", step); }

// Empty text counts as missing, and so does a number that Integer cannot give. OpenWindow relies
// on this check when it dereferences MinWidth and MinHeight without a test.
HRESULT CheckRequired(const JsonValues& values) {
    for (const RequiredValue& required : kRequired) {
        const bool given =
            required.isNumber ? values.Integer(required.key).has_value() : !values.Text(required.key).empty();
        if (given) continue;
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "%s", required.complaint);
        return required.missing;
    }
    return S_OK;
}

struct Place {
    int x, y, width, height;
    bool IsComplete() const {
        return x != kNotGiven && y != kNotGiven && width != kNotGiven && height != kNotGiven;
    }
};

Place Filling(HWND window) {
    const RECT area = GetClientRect(window);
    return {0, 0, area.right - area.left, area.bottom - area.top};
}

// Far beyond any screen, so that sums of such numbers stay numbers.
int Pixels(const JsonValues& values, const char* key) {
    constexpr long kFarthest = 1000000;
    const std::string text = values.Text(key);
    if (text.empty()) return kNotGiven;
    // Text that does not begin with a number gives 0, which counts as given; "120px" gives 120.
    return int(std::clamp(std::strtol(text.c_str(), nullptr, 10), -kFarthest, kFarthest));
}

// Width and height come in dialog units: 400 by 300 becomes 800 by 600 pixels. In an area of 1200
// by 1000 that puts the corner at (200, 200). A window larger than the area starts at 0, so its
// upper left corner is not pushed outside.
Place Centered(const Place& inDialogUnits) {
    const Place area = Filling(IsIconic(GetWZFrameWind()) ? GetWZFrameWind() : GetWZClientWind());
    const int width = MulDiv(inDialogUnits.width, kDialogBaseWidth, 4);
    const int height = MulDiv(inDialogUnits.height, kDialogBaseHeight, 8);
    return {std::max((area.width - width) / 2, 0), std::max((area.height - height) / 2, 0), width, height};
}

Place WantedPlace(const JsonValues& values) {
    const Place client = Filling(GetWZClientWind());
    if (values.Text("BrowserSize") == "fullClient") return client;
    if (values.Text("BrowserSize") == "fullScreen") return Filling(GetWZFrameWind());

    Place place{Pixels(values, "XOffset"), Pixels(values, "YOffset"), Pixels(values, "Width"),
                Pixels(values, "Height")};
    // One measure that is too large replaces both: in a client area of 1200 by 900, a wish for
    // 1500 by 400 becomes 1200 by 900. This holds too when the other measure was not given.
    if (place.width > client.width || place.height > client.height) {
        place.width = client.width;
        place.height = client.height;
    }
    // Centering needs both measures but no offsets, since it works out its own. Without it, a
    // missing offset leaves the place incomplete and OpenWindow does not move the window.
    const bool hasSize = place.width != kNotGiven && place.height != kNotGiven;
    const std::string center = values.Text("Center");
    return hasSize && (center == "yes" || center == "y") ? Centered(place) : place;
}

bool RaiseWindowOfPlugin(const std::string& pluginId, const std::string& url) {
    const auto [first, end] = s_pluginWindows.equal_range(pluginId);
    const auto page = std::find_if(first, end, [&](const auto& entry) { return entry.second.url == url; });
    if (page == end) return false;
    ShowWindow(page->second.window, ShowMode::Normal);
    return true;
}

// All pages of the accountant center may have to share one window.
bool RaiseWindowOfAddress(const std::string& url) {
    const auto isForAccountants = [](const std::string& address) {
        return address.find("AccountantCenter.html") != std::string::npos;
    };
    auto page = s_uniqueUrlForms.find(url);
    if (page == s_uniqueUrlForms.end() && isForAccountants(url) &&
        KillSwitchHelper::IsFeatureEnabled("IEToCEFCore", "AcctWindowCheck")) {
        // Reached only when the exact address has no entry. The map is sorted, so the first
        // accountant page by address is taken.
        page = std::ranges::find_if(s_uniqueUrlForms,
                                    [&](const auto& entry) { return isForAccountants(entry.first); });
    }
    if (page == s_uniqueUrlForms.end()) return false;
    ChooseWindow(page->second);
    return true;
}

bool WantsOneWindow(const JsonValues& values) { return values.Text("UniqueUrlSupported") == "1"; }

bool RaiseOpenWindow(const JsonValues& values) {
    // Windows that no longer exist go first, so that neither search raises a dead handle.
    std::erase_if(s_pluginWindows, [](const auto& entry) { return !IsWindow(entry.second.window); });
    std::erase_if(s_uniqueUrlForms, [](const auto& entry) { return !IsWindow(entry.second); });
    const std::string url = values.Text("Url");
    // Two independent requests: by plug-in and address, or by address alone. If the launch asks
    // for neither, a second window opens even for a page already shown.
    if (values.Boolean("BringMDIWindowToTop", false) && RaiseWindowOfPlugin(values.Text("PluginId"), url))
        return true;
    return WantsOneWindow(values) && RaiseWindowOfAddress(url);
}

void Remember(ReportCenterForm& form, HWND window, const JsonValues& values) {
    const std::string url = values.Text("Url");
    s_pluginWindows.emplace(values.Text("PluginId"), PageWindow{url, window});
    form.SetPluginId(values.Text("PluginId"));
    form.SetBrowserInstanceId(values.Text("BrowserInstanceId"));
    if (!WantsOneWindow(values)) return;
    // A later window with the same address takes over the entry.
    s_uniqueUrlForms[url] = window;
    form.SetUniqueUrl(url);
}

HRESULT OpenWindow(const JsonValues& values, const std::string& parameters) {
    Trace("AppshellV2: LaunchBrowserAsMDI : Creating wpf hosting container");
    const FeatureWindowLook look{plugin::kBridge,
                                 "LaunchBrowserMDI",
                                 kBrowserForm,
                                 ReportCenterFormKind::BrowserPage,
                                 *values.Integer("MinWidth"),
                                 *values.Integer("MinHeight"),
                                 kBrowserIcon};
    ReportCenterForm* form = NewFeatureForm(look, values.Text("WindowTitle"));
    Trace("AppshellV2: LaunchBrowserAsMDI : Calling Load and Display With Data");
    // Leaving here keeps a window that failed to load out of both tables.
    if (!form || !form->LoadAndDisplayWithData(parameters)) return E_FAIL;

    const HWND window = FormWinGetWindow(form->GetFormWinHandle());
    const Place place = WantedPlace(values);
    // All four numbers must be known and the preference must be 0. The rectangle is given by its
    // edges: x 100 and width 400 make a right edge of 500.
    if (place.IsComplete() && PrefsTag::Current().GetBrowserPlacement() == 0)
        MoveWindow(window, {place.x, place.y, place.x + place.width, place.y + place.height});
    Remember(*form, window, values);
    Trace("AppshellV2: LaunchBrowserAsMDI : Success");
    return S_OK;
}

}  // namespace

HRESULT LaunchBrowserAsMDI(std::string parameters) {
    Util::Ops::Log(Util::Ops::kTrace, Util::Ops::kOrdinary, "AppshellV2Perf: LaunchBrowserAsMDI Execute:: %d",
                   GetTickCount());
    Trace("AppshellV2: LaunchBrowserAsMDI : Enter");
    const std::optional<JsonValues> values = JsonValues::Parse(parameters);
    if (!values) return E_FAIL;
    if (const HRESULT missing = CheckRequired(*values); missing != S_OK) return missing;
    return RaiseOpenWindow(*values) ? S_OK : OpenWindow(*values, parameters);
}

void ForgetBrowserWindow(const std::string& pluginId, HWND window, const std::string& uniqueUrl) {
    // A plug-in can have several windows, so the handle must match as well. An address without an
    // entry is no trouble: erasing an absent key does nothing.
    std::erase_if(s_pluginWindows, [&](const auto& entry) {
        return entry.first == pluginId && entry.second.window == window;
    });
    s_uniqueUrlForms.erase(uniqueUrl);
}

std::pair<bool, std::string> ParseCanCloseJson(const std::string& answer) {
    const std::optional<JsonValues> values = JsonValues::Parse(answer);
    if (!values) {
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary,
                       "ParseCanCloseJson : Json response is not proper from the plugin");
        // An answer that cannot be read lets the window close, as does one without CanClose.
        return {true, {}};
    }
    std::string message = values->Text("Message");
    if (message.empty()) message = "You've unsaved changes. Do you want to save them before you proceed?";
    return {values->Boolean("CanClose", true), message};
}

bool DisplayMessageAndGetCanClose(const std::string& message) {
    return MessageContextContainer().YesNoMsgO("Unsaved changes", TString(message));
}

bool CanCloseBrowserWindow(std::string browserInstanceId) {
    // The typeof test lets a page that defines no such function return nothing instead of
    // throwing.
    constexpr const char* kQuestion =
        "(function() { if (typeof window.canCloseHostWindow !== 'undefined') { return "
        "window.canCloseHostWindow(); } })(); ";
    const PluginRegistry& plugins = PluginRegistry::Instance();
    // The two entries fail in opposite ways. Without OnPreClose, or when it says false, the window
    // stays open and the page is not asked. Without EvaluateJavaScript, or with an empty answer,
    // it may close.
    const auto* goesOn = plugins.Find<bool(std::string)>(plugin::kBridge, "OnPreClose");
    if (!goesOn || !(*goesOn)(browserInstanceId)) return false;

    const auto* evaluate =
        plugins.Find<std::string(std::string, std::string)>(plugin::kBridge, "EvaluateJavaScript");
    const std::string answer = evaluate ? (*evaluate)(browserInstanceId, kQuestion) : std::string();
    if (answer.empty()) return true;
    const auto [canClose, message] = ParseCanCloseJson(answer);
    return canClose || DisplayMessageAndGetCanClose(message);
}
