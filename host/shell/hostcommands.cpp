#include "host/shell/internal/hostcommands.h"

#include <QtCore/QUrl>
#include <QtGui/QDesktopServices>

#include "host/lists/listui.h"
#include "host/shell/batch.h"
#include "host/shell/command.h"
#include "host/shell/companyfile.h"
#include "host/shell/menutable.h"
#include "host/shell/preferenceswindow.h"
#include "host/windows/dialogs.h"
#include "host/windows/window.h"

namespace {

using Util::TString;

constexpr std::int32_t kDone = 0;

// A page of resources/help, or the plain truth.
std::int32_t ShowHelp(const TString& topic) {
    const bool plainName = std::string_view(topic).find_first_of("/\\") == Util::npos;
    const auto page = plainName ? ReadResourceFile("help/" + topic + ".html") : std::nullopt;
    if (page)
        MessageContextContainer().InfoMsgOHTML("Help", *page);
    else
        WZInfoMsgO("There is no help for this topic yet.");
    return page ? kDone : E_FAIL;
}

std::int32_t OpenAddress(const CArguments& arguments) {
    const TString address = arguments.GetString("url");
    constexpr std::string_view kTopicMark = "WZURL_ID=";
    if (const std::size_t topic = address.Find(kTopicMark); topic != Util::npos) {
        const std::vector<TString> words = address.Mid(topic + kTopicMark.size()).Tokenize("&#");
        return ShowHelp(words.empty() ? TString() : words.front());
    }
    const QUrl url(QString::fromUtf8(address.c_str()), QUrl::StrictMode);
    const bool isWeb = url.isValid() && (url.scheme() == "http" || url.scheme() == "https");
    return isWeb && !IsHeadless() && QDesktopServices::openUrl(url) ? kDone : E_FAIL;
}

std::int32_t OpenList(const CArguments& arguments) {
    std::int64_t type = 0;
    arguments.GetLong("type", type);
    EdListTag* list = EdListTypeToList(static_cast<EdListTypeType>(type));
    if (!list) return E_INVALIDARG;
    EdListPopup(list);
    return kDone;
}

std::int32_t OpenPreferences(const CArguments& arguments) {
    std::int64_t page = 1, tab = 1;
    arguments.GetLong("page", page);
    arguments.GetLong("tab", tab);
    const bool opened = DoPreferences(static_cast<std::int32_t>(page), static_cast<std::int32_t>(tab));
    return opened ? kDone : E_FAIL;
}

std::int32_t Cascade() {
    std::vector<HWND> shown;
    for (HWND window = WMFrontChildWindow(); window; window = WMNextWindow(window))
        if (IsWindowVisible(window) && !IsIconic(window)) shown.insert(shown.begin(), window);
    CascadeWindows(shown);
    return kDone;
}

std::int32_t AddWindowToIconBar() {
    if (AddFrontWindowToIconBar()) return kDone;
    WarnMsgO(WMFrontWindow() ? "The window in front cannot be added to the icon bar."
                             : "Open a report first, then add it to the icon bar.");
    return E_FAIL;
}

// The same command under the number by which windows know it.
CommandProcedure Numbered(std::int32_t number) {
    return [number](const CArguments&, const WZCommandMap*) {
        if (!WMFrontWindow()) WarnMsgO("Open a report first.");
        return DispatchMenuCommand({}, number, 0) ? kDone : E_FAIL;
    };
}

// Another command with the same arguments.
CommandProcedure Alias(const char* name) {
    return
        [name](const CArguments& arguments, const WZCommandMap*) { return ExecuteCommand(name, arguments); };
}

template <class Procedure>
CommandProcedure WithArguments(Procedure procedure) {
    return [procedure](const CArguments& arguments, const WZCommandMap*) { return procedure(arguments); };
}

}  // namespace

void AddHostCommands() {
    struct Command {
        const char* name;
        CommandProcedure run;
        CommandUse use{};
    };
    using enum CommandWork;
    const Command commands[] = {
        {"wzhelp",
         WithArguments([](const CArguments& arguments) { return ShowHelp(arguments.GetString("hapid")); }),
         {InAWindow, {"action", "hapid", "scope", "mode"}}},
        {"wzbrowser", WithArguments(OpenAddress), {InAWindow, {"url"}}},
        {"ReportNavigator", Alias("rptnav"), {InAWindow, {"tab", "tabcat", "category", "src"}}},
        {"prev_recon_report", Alias("last_recon_report")},
        {"print", Numbered(107), {Unattended}},
        {"Print_With_Grid", Numbered(6881), {Unattended}},
        {"Save_As_PDF", Numbered(1805), {Unattended}},
        {"close_company",
         WithArguments([](const CArguments&) { return CompanyFile::Close(OpenMode::User) ? kDone : E_FAIL; }),
         {Unattended}},
        {"preferences", WithArguments(OpenPreferences), {InAWindow, {"page", "tab"}}},
        {"list", WithArguments(OpenList), {InAWindow, {"type"}}},
        {"cascade_windows", WithArguments([](const CArguments&) { return Cascade(); })},
        {"add_to_icon_bar",
         WithArguments([](const CArguments&) { return AddWindowToIconBar(); }),
         {Unattended}},
    };
    for (const auto& [name, run, use] : commands)
        WZCommands.Add(new WZGenericCommand(HINSTANCE::MainWindow, name, run, use));
}
