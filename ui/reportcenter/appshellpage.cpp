// A web page of the app shell: its options go to the plug-in, which then shows it.
#include "host/windows/window.h"
#include "ui/customise/usabilityswitches.h"
#include "ui/reportcenter/launchers.h"
#include "ui/reportcenter/pluginbridge.h"
#include "ui/reportcenter/reportcenterform.h"

using plugin::kBridge;
using Util::TString;

namespace {

constexpr std::int32_t kPageForm = 99999;
constexpr int kPageIcon = 10182;

// The initial values are the defaults. OptionsOf passes each member in as the starting value when
// it reads the argument of that name.
struct PageOptions {
    TString url = "/app/dt-app-shell/ftc";  // of whatever service the plug-in knows
    TString title = "Halcyra";
    TString configKey, experimentName;
    int authType = 0, showNavBar = 0, setLocalPlugin = 0, useIE = 0, isWPFModal = 0, allowMove = 1;
    int height = 940, width = 450, positionTop = -1, positionLeft = -1;
};

// One numeric option: the argument's name, the member that takes it and the conversion it needs. A
// new one needs a member, a row in the table and a place in HandOver's call.
struct NumberOption {
    const char* argument;
    int PageOptions::*value;
    int (CXTPDpi::*unscale)(int pixels) const;  // null: not a measure
};
// clang-format off
constexpr NumberOption kNumbers[] = {
    {"authType",       &PageOptions::authType,       nullptr},
    {"showNavBar",     &PageOptions::showNavBar,     nullptr},
    {"setLocalPlugin", &PageOptions::setLocalPlugin, nullptr},
    {"useIE",          &PageOptions::useIE,          nullptr},
    {"isWPFModal",     &PageOptions::isWPFModal,     nullptr},
    {"allowMove",      &PageOptions::allowMove,      nullptr},
    {"height",         &PageOptions::height,         &CXTPDpi::UnscaleY},
    {"width",          &PageOptions::width,          &CXTPDpi::UnscaleX},
    {"positionTop",    &PageOptions::positionTop,    &CXTPDpi::UnscaleY},
    {"positionLeft",   &PageOptions::positionLeft,   &CXTPDpi::UnscaleX},
};
// clang-format on

PageOptions OptionsOf(const CArguments& arguments) {
    PageOptions options;
    arguments.GetString("url", options.url);
    arguments.GetString("title", options.title);
    arguments.GetString("configKey", options.configKey);
    arguments.GetString("experimentName", options.experimentName);
    // GetLong works on a 64-bit number, so the member is copied out and back. The unscaling
    // applies to whatever the copy then holds, so a default height of 940 that no argument
    // replaced is converted as well.
    for (const NumberOption& number : kNumbers) {
        std::int64_t value = options.*number.value;
        arguments.GetLong(number.argument, value);
        options.*number.value = number.unscale ? (XTPDpiHelper()->*number.unscale)(int(value)) : int(value);
    }
    return options;
}

// The entry takes its values by position. After the configuration key come five ints in a row,
// height before width and left before top, and the compiler would not notice two of them
// exchanged. The title is a separate parameter because ShowInWindow sends an empty one.
void HandOver(const PageOptions& page, const TString& title) {
    using Text = const TString&;
    plugin::Call<int, int, int, int, Text, int, Text, Text, int, int, int, int, int, Text>(
        kBridge, "SetNativeShellOptions", page.isWPFModal, page.setLocalPlugin, page.showNavBar, page.useIE,
        page.url, page.authType, title, page.configKey, page.height, page.width, page.positionLeft,
        page.positionTop, page.allowMove, page.experimentName);
}

// The launch call carries only a window and fixed numbers, so the options must be handed over
// before it. A missing entry is reported and counts as not shown; the && keeps the null pointer
// from being called.
bool ShowAsDialog(const PageOptions& page) {
    HandOver(page, page.title);
    const auto* launch =
        PluginRegistry::Instance().Find<PluginWindowProc>(kBridge, "NativeShellPlaygroundLaunchModal");
    if (!launch) WPFContainerFormShared::TellMissing();
    return launch && (*launch)(GetCurrentWindow(), 100, 100, 1, 1) != 0;
}

bool ShowInWindow(FeatureWindow& window, const PageOptions& page) {
    HandOver(page, {});  // the window shows the title
    const FeatureWindowLook look{kBridge,    "NativeShellPlaygroundLaunch",
                                 kPageForm,  ReportCenterFormKind::ToDoList,
                                 page.width, page.height,
                                 kPageIcon};
    if (window.Open(look, page.title)) return true;
    Util::Ops::Log(
        Util::Ops::kError, Util::Ops::kOrdinary,
        "DTAppShell: Error launching plugin via NativeShell as a WPF user control embedded in WZ window");
    return false;
}

}  // namespace

std::int32_t NativeShellPlaygroundLaunch(const CArguments& arguments, const WZCommandMap*) {
    // One window for the whole run: while it can be brought forward, a further launch ignores its
    // arguments. Only ShowInWindow uses it, so a page shown as a dialog is not found here.
    static FeatureWindow window;
    if (window.BringForward()) return S_OK;
    const PageOptions page = OptionsOf(arguments);
    // Set only inside the guarded calls. If one breaks off before the assignment, this stays false
    // and the launch ends in E_FAIL.
    bool shown = false;
    if (page.isWPFModal != 0) {
        plugin::Guarded("DTAppShell: Error launching plugin via NativeShell as a WPF window",
                        [&] { shown = ShowAsDialog(page); });
    } else {
        plugin::Guarded(
            "DTAppShell: Error launching plugin via NativeShell as a WPF user control in WPF window",
            [&] { shown = ShowInWindow(window, page); });
    }
    return shown ? S_OK : E_FAIL;
}
