/*
 * Answers the host for windows whose content comes from a plug-in entry, with the form's kind
 * choosing each answer. Edit commands and focus changes travel to the content window as messages,
 * and the table of edit commands serves both enabling the menu items and carrying them out.
 * Closing a browser page also disposes of its control and its registration before the common
 * closing runs. NewFeatureForm makes and dresses a form, and FeatureWindow keeps the handle of the
 * last one so that it can be brought forward again.
 */
#include "ui/reportcenter/reportcenterform.h"

#include "host/windows/messages.h"
#include "host/windows/pictures.h"
#include "host/windows/window.h"
#include "ui/reportcenter/batchcommands.h"
#include "ui/reportcenter/browserwindow.h"
#include "ui/reportcenter/pluginbridge.h"

using Util::TString;
using enum ReportCenterFormKind;

namespace {

// What the content is told. It gets the kind of its window with most of them.
constexpr std::uint64_t kTakeFocus = 5;  // with WM_SETFOCUS
// Goes with the copy, cut and paste messages when the menu is being set up. The command itself
// sends 0 from the table, which is how the content tells a question from an order.
constexpr std::uint64_t kOnlyAsking = 1;
constexpr WindowsMessageTag kMsgOtherEditing{133};

// Ties a menu command to the message that carries it out. The last field goes along as the first
// message parameter; it is what tells select all, clear and find apart, since those three share
// one message.
struct EditCommand {
    std::int32_t command;
    WindowsMessageTag message;
    std::uint64_t which;
};
// clang-format off
constexpr EditCommand kEditCommands[] = {
    {125, WM_COPY,          0},
    {123, WM_CUT,           0},
    {127, WM_PASTE,         0},
    {133, kMsgOtherEditing, 5},  // select all
    {129, kMsgOtherEditing, 6},  // clear
    {135, kMsgOtherEditing, 7},  // find
};
// clang-format on

constexpr std::string_view kPluginsWithShortcut[] = {"UploadBillsPlugin", "SASPlugin", "CFPlugin"};

BatchCommand* PlainCommand(const char* text) { return new WZCommandBatchCommand(text, 0, -1); }

}  // namespace

ReportCenterForm::ReportCenterForm(const char* pluginLibrary, const char* entryPoint, std::int32_t itsFormId,
                                   const TString& parameterText, ReportCenterFormKind kind, int width,
                                   int height, bool flag)
    : WPFContainerFormShared(pluginLibrary, entryPoint, itsFormId, parameterText, width, height, flag),
      formKind(kind) {}

bool ReportCenterForm::IsOneOf(std::initializer_list<ReportCenterFormKind> kinds) const {
    return std::ranges::count(kinds, formKind) > 0;
}

// Only browser pages can refuse to close; the other kinds agree at once.
bool ReportCenterForm::OnMayClose() {
    return formKind != BrowserPage || CanCloseBrowserWindow(browserInstanceId);
}

// For a browser page the control is disposed of and the window forgotten first, because
// ForgetBrowserWindow needs the window handle and the base class closes the form last.
int ReportCenterForm::OnClose() {
    if (formKind != BrowserPage) return WPFContainerFormShared::OnClose();
    plugin::Call<std::string>(plugin::kBridge, "DisposeUserControl", browserInstanceId);
    Util::Ops::Log(Util::Ops::kMetrics, Util::Ops::kMetricsEvent,
                   "AppshellV2: Launch Plugin/Browser execution completed, ID: %s", pluginId);
    ForgetBrowserWindow(pluginId, FormWinGetWindow(GetFormWinHandle()), uniqueUrl);
    return WPFContainerFormShared::OnClose();
}

// Hands out a command made with new, which the caller must delete; OnSaveDesktop does so through
// its unique_ptr.
BatchCommand* ReportCenterForm::OnCreateBatchCommand() {
    switch (formKind) {
        case CollectionsCenter:
            return PlainCommand("wzw:payme");
        case LeadCenter:
            return new WPFLeadCenterBatchCommand;
        case Calendar:
            return new WZCalendarBatchCommand;
        case ToDoList:
            return PlainCommand("wzw:todo_center");
        case IncomeTracker:
            return PlainCommand("wzw:moneybar");
        case ExpenseTracker:
            return PlainCommand("wzw:expense_tracker");
        case BrowserPage:
            // The listed plug-ins get a command that carries their id; other browser pages share
            // the report center's command.
            if (std::ranges::count(kPluginsWithShortcut, pluginId))
                return new WZAppshellBatchCommand(pluginId);
            return new ReportCenterBatchCommand;
        default:
            return new ReportCenterBatchCommand;
    }
}

// Saves a command with which the window can be restored. The two trackers use command types of
// their own here, not the plain text commands of OnCreateBatchCommand. Kinds that match none of
// these tests, such as Calendar or BrowserPage, leave the pointer null and save nothing.
void ReportCenterForm::OnSaveDesktop(HWND window) {
    std::unique_ptr<BatchCommand> command;
    if (IsOneOf({ReportCenter, CollectionsCenter, LeadCenter})) command.reset(OnCreateBatchCommand());
    if (formKind == IncomeTracker) command = std::make_unique<WZMoneyBarBatchCommand>();
    if (formKind == ExpenseTracker) command = std::make_unique<WZBillTrackerBatchCommand>();
    if (command) SaveWindowRestoreInfo(window, command->Type(), command.get());
}

// The null handle for the other kinds is what makes OnSetMenuState and OnDoMenuCommand decline.
HWND ReportCenterForm::EditingControl() const {
    return IsOneOf({LeadCenter, ToDoList, BrowserPage}) ? ContentWindow() : HWND();
}

std::int64_t ReportCenterForm::OnSetMenuState(MenuStateRequest& request) {
    const HWND control = EditingControl();
    // Other menus than Edit are left alone.
    if (!control || request.offset != MenuGetEditOffset()) return 0;
    for (const EditCommand& edit : kEditCommands) {
        // Select all, clear and find are enabled without asking. Copy, cut and paste are enabled
        // only when the content answers the question with something other than 0.
        if (edit.message == kMsgOtherEditing || SendMessage(control, edit.message, kOnlyAsking) != 0)
            GlueEnableMenuItem(request.menu, edit.command, true);
    }
    return SendMessage(control, WM_SETFOCUS, kTakeFocus);
}

bool ReportCenterForm::OnDoMenuCommand(std::int32_t command) {
    const HWND control = EditingControl();
    // Searches the table by command number. Command 129, for example, finds the row of clear and
    // sends kMsgOtherEditing with 6 and the form's kind; a number that is not in the table returns
    // false, so the command counts as not handled.
    const auto* edit = std::ranges::find(kEditCommands, command, &EditCommand::command);
    if (!control || edit == std::end(kEditCommands)) return false;
    SendMessage(control, edit->message, edit->which, std::int64_t(formKind));
    return true;
}

void ReportCenterForm::FocusControl() {
    SendMessage(ContentWindow(), WM_SETFOCUS, kTakeFocus, std::int64_t(formKind));
}

void ReportCenterForm::OnWinActivate(bool active) {
    if (active && IsOneOf({LeadCenter, ToDoList, IncomeTracker, ExpenseTracker})) FocusControl();
}

bool ReportCenterForm::OnGetIsActiveCursor() {
    if (IsOneOf({LeadCenter, ToDoList, IncomeTracker})) FocusControl();
    return true;
}

bool ReportCenterForm::OnFtuAvailable() const { return formKind == IncomeTracker; }

void ReportCenterForm::OnGetFtuRect(std::int64_t a, std::int64_t b) {
    // Both entries are called, whichever tracker this is, and an entry that is not registered is
    // skipped by Call.
    for (const char* name : {"GetRectForIncomeTrackerWorkFlowView", "GetRectForExpenseTrackerWorkFlowView"})
        plugin::Call<int, int>(plugin::kBridge, name, int(a), int(b));
}

ReportCenterForm* NewFeatureForm(const FeatureWindowLook& look, const TString& title,
                                 const TString& waitText) {
    // Checked before the form is made, so a null result leaves nothing to clean up.
    if (!GetWZClientWind()) return nullptr;
    auto* form =
        new ReportCenterForm(look.library, look.entry, look.formId, waitText.IsEmpty() ? title : waitText,
                             look.kind, look.width, look.height, true);
    const HWND window = FormWinGetWindow(form->GetFormWinHandle());
    if (!title.IsEmpty()) WMSetTitle(window, title);
    // The icon is loaded from the main program's resources, not from the plug-in's.
    if (look.icon != 0) SetWindowIcon(window, LoadPicture(GetWZWinInstance(), PictureKind::Icon, look.icon));
    return form;
}

// The handle is not reset when the window closes, so visibility decides whether the window still
// counts as open.
bool FeatureWindow::BringForward() const {
    if (!IsWindowVisible(window)) return false;
    ChooseWindow(window);
    return true;
}

// Doesn't look at an earlier window: its handle is simply replaced. Callers who want a single
// window must try BringForward first.
bool FeatureWindow::Open(const FeatureWindowLook& look, const TString& title, const TString& waitText) {
    ReportCenterForm* form = NewFeatureForm(look, title, waitText);
    if (!form) return false;
    // The handle is taken before loading, since the form belongs to its window and must not be
    // touched once a failed load has removed that window. The handle left behind then fails the
    // test in BringForward.
    window = FormWinGetWindow(form->GetFormWinHandle());
    return form->LoadAndDisplay();
}
