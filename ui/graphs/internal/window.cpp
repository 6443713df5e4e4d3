/*
 * Runs a graph window from its creation to its end. CreateGraphWindow hands the analyzer to the
 * window, which finds it again for each message and frees it on WM_DESTROY. GraphWndProc offers a
 * message first to the mouse handling, then to the host's commands, and last to its own switch,
 * whose unanswered cases go on to the default procedure. Two subscribers bring in news of
 * regenerated reports and changed preferences, and the analyzer's ready flag holds back work while
 * reports are being rebuilt. The window class must be registered before the first window is
 * created.
 */
#include "ui/graphs/internal/window.h"

#include "engine/report/siblingproxies.h"
#include "host/output/printservice.h"
#include "host/shell/command.h"
#include "host/shell/notifications.h"
#include "host/windows/menus.h"
#include "host/windows/pictures.h"

namespace graphs {
namespace {

constexpr std::int64_t kDone = 1;
// Windows reports Escape as 27, both as a key and as a character, and sets the bit 4 in the wParam
// of mouse messages while Shift is down.
constexpr std::uint64_t kEscape = 27, kShiftHeld = 4;
constexpr int kArrow = 1, kDrillDownCursor = 1001;

// Set by RegisterGraphWindowClass and 0 while no class is registered.
std::uint16_t windowClass = 0;
std::optional<int> cascadeLeft;  // of the zoomed graph that was opened last

// ---- News from reports and preferences

class GraphMsgReceived : public CNotify<CNotifyDataGraphs> {
public:
    explicit GraphMsgReceived(CAnalyzer& itsAnalyzer) : analyzer(itsAnalyzer) {}

private:
    void Notify(const CNotifyDataGraphs* news) override {
        const bool fromParent = news->analyzer == analyzer.parent;
        // The news reaches the subscribers of other graph windows too, so anything that concerns
        // neither this analyzer nor its parent is dropped.
        if (!fromParent && news->analyzer != &analyzer) return;
        if (news->kind == CNotifyDataGraphs::Regenerating) {
            // Applies to news about the parent as well: the toolbars ignore clicks from here on.
            analyzer.ready = false;
        } else if (fromParent || news->kind == CNotifyDataGraphs::GoingAway) {
            Close();  // a zoomed graph shows a part of what its parent showed before
        } else if (news->kind == CNotifyDataGraphs::Regenerated) {
            GraphRebuild(analyzer);
        }
    }

    void Close() {
        analyzer.ready = false;
        // Several pieces of news may ask for closing, but the exchange lets only the first one
        // post the message. Posting also lets this notification end before the window and its
        // subscribers are destroyed.
        if (!std::exchange(analyzer.closing, true)) GluePostMessage(analyzer.window, WM_CLOSE);
    }

    CAnalyzer& analyzer;
};

// Redraws the window when a preference that affects the look of graphs has changed.
class GraphPrefsChanged : public CNotify<CNotifyDataPrefsChanged> {
public:
    explicit GraphPrefsChanged(CAnalyzer& itsAnalyzer) : analyzer(itsAnalyzer) {}

private:
    void Notify(const CNotifyDataPrefsChanged* change) override {
        const auto lookOf = [](const PrefsTag* prefs) {
            return std::pair(prefs->GetGraphIn2D(), prefs->GetGraphPatScr());
        };
        // If the old or the new preferences are missing they cannot be compared, so the graph is
        // repainted to be sure.
        const bool known = change && change->oldPrefs && change->newPrefs;
        if (known && lookOf(change->oldPrefs) == lookOf(change->newPrefs)) return;
        Repaint(analyzer);
        // Paints at once instead of waiting for the next WM_PAINT in the queue.
        UpdateWindow(analyzer.window);
    }

    CAnalyzer& analyzer;
};

// ---- Place

// Each a little right of the one before.
RECT ZoomWindowPlace(const RECT& screen) {
    constexpr int kLeastHeight = 200, kLeastLines = 15;
    const int offset = WZGetSystemMetrics()->cascadeOffset;
    const int width = 2 * screen.right / 3;
    const int wanted = std::max({screen.bottom / 2, kLeastLines * GetFontMetricsPlain(), kLeastHeight});
    // The least heights must not push the window beyond a small screen, so the screen has the last
    // word.
    const int height = std::min(wanted, screen.bottom), top = (screen.bottom - height) / 2;
    // The first window is centred. On a screen 1,200 wide the width is 800 and the first left edge
    // 200; with an offset of 20 the next are 220, 240 and so on up to 400. At 420 the window would
    // stick out, so it starts again at 20.
    cascadeLeft = cascadeLeft ? *cascadeLeft + offset : (screen.right - width) / 2;
    if (*cascadeLeft + width > screen.right) cascadeLeft = offset;
    return {*cascadeLeft, top, *cascadeLeft + width, top + height};
}

void PlaceGraphWindow(const CAnalyzer& analyzer) {
    constexpr short kTitleBar = 0, kSideFrame = 2;
    constexpr int kIndent = 5;
    const RECT screen = GetMainScreenRect();
    const RECT outer = analyzer.IsZoom() ? ZoomWindowPlace(screen)
                                         : RECT{kIndent, 0, kIndent + 3 * screen.right / 4, screen.bottom};
    // The outer place includes the frame and title bar, while the window is placed by its inner
    // surface, so both are taken off.
    RECT surface = InflateRect(outer, -GetWZSystemMetric(kSideFrame), -GetWZSystemMetric(kSideFrame));
    surface.top += GetWZSystemMetric(kTitleBar);
    GlueSetWindowSizePos(analyzer.window, surface);
}

// ---- Messages

void DestroyAnalyzer(CAnalyzer* owned) {
    // Takes back the ownership that CreateGraphWindow released; the analyzer is freed when this
    // function ends.
    const std::unique_ptr<CAnalyzer> analyzer(owned);
    // Messages that still arrive find no analyzer and go to the default procedure.
    SetWindowData<CAnalyzer>(analyzer->window, nullptr);
    // Must come before the news below, or the analyzer would hear of its own going away and post
    // WM_CLOSE to a window that is being destroyed.
    analyzer->subscribers.clear();
    if (!analyzer->IsZoom()) {
        // Zoomed graphs are told first, so that they stop taking clicks before the reports are
        // closed. A zoomed graph itself closes no reports.
        NotifyGraphs(CNotifyDataGraphs::GoingAway, *analyzer);
        CloseReports(*analyzer);
    }
    // The toolbars hold a pointer to the analyzer and so must go before it does.
    ToolbarDestroy(analyzer->toolbar);
    ToolbarDestroy(analyzer->incomeToolbar);
}

TString HelpIdOf(const CAnalyzer& analyzer) {
    return analyzer.Report() ? analyzer.Report()->helpID : TString();
}

void SetMenuState(const CAnalyzer& analyzer, const MenuStateRequest* request) {
    constexpr int kChangingTitles = 400, kGraphWord = 122, kPrintTitle = 200, kRefreshTitle = 235;
    if (!request || request->skip) return;
    const TString graph = GetWZWinString(kChangingTitles, kGraphWord);
    // A request without a menu covers both blocks; otherwise only the block whose menu is meant
    // runs.
    if (!request->menu || request->offset == MenuGetFileOffset()) {
        MenuReplaceItem(request->menu, kPrintCommand, kPrintTitle, graph, true);
        GetWprFunctions()->WprSetActivePrintKind(kPrintGraphs);
        GlueEnableMenuItem(request->menu, kPrintCommand, true);
    }
    if (!request->menu || request->offset == MenuGetEditOffset()) {
        // Only a graph that is not zoomed can regenerate its reports, in line with the answer to
        // kMsgRefresh.
        GlueEnableMenuItem(request->menu, kRefreshCommand, !analyzer.IsZoom());
        if (!analyzer.IsZoom())
            MenuReplaceItem(request->menu, kRefreshCommand, kRefreshTitle, graph, request->replaceTitles);
    }
}

bool GraphDoMenuCommand(const CAnalyzer& analyzer, int command) {
    if (command == kPrintCommand) PrintGraphs(analyzer);
    return command == kPrintCommand;
}

// True: the message was one of the mouse.
bool HandleMouse(CAnalyzer& analyzer, WindowsMessageTag message, bool shift, Point at) {
    // Losing the mouse capture counts as releasing the button, so the value does not stay on
    // screen if the release goes elsewhere.
    if (message == WM_RBUTTONUP || message == WM_CAPTURECHANGED) {
        GraphHideValue(analyzer);
    } else if (message == WM_MOUSEMOVE && IsOverElement(analyzer, at)) {
        GCursorSetCursor(HINSTANCE::Engine, kDrillDownCursor);
    } else if (message == WM_MOUSEMOVE) {
        GCursorSetStdCursor(kArrow);
    } else if (message == WM_RBUTTONDOWN || message == WM_LBUTTONDOWN || message == WM_LBUTTONDBLCLK) {
        // The point must be stored first, since the calls below take only the analyzer. Windows
        // sends WM_LBUTTONDOWN before a double click, so a plain press does no more than this, and
        // hiding needs Shift.
        analyzer.clickPoint = at;
        if (message == WM_RBUTTONDOWN) GraphShowValue(analyzer);
        if (message == WM_LBUTTONDOWN && shift) GraphHideElement(analyzer);
        if (message == WM_LBUTTONDBLCLK && !shift) GraphKiroZoom(analyzer);
    } else {
        return false;
    }
    return true;
}

bool CloseOnEscape(HWND window, std::uint64_t key) {
    if (key == kEscape) GluePostMessage(window, WM_CLOSE);
    return key == kEscape;
}

// No value: it is none of the host's own messages.
std::optional<std::int64_t> HandleHostMessage(CAnalyzer& analyzer, WindowsMessageTag message,
                                              std::uint64_t wParam, std::int64_t lParam) {
    // An answer of 0 still ends the handling, because the caller tests whether there is a value
    // and not what it is. Only an empty result lets the message go further.
    switch (message) {
        case kMsgMenuState:
            SetMenuState(analyzer, ParamRecord<const MenuStateRequest>(lParam));
            return kDone;
        case kMsgCommand:
            return GraphDoMenuCommand(analyzer, int(wParam));
        case kMsgKey:
            return CloseOnEscape(analyzer.window, wParam);
        case kMsgTranslateKey: {  // also while a button has the keyboard
            const MSG& key = *ParamRecord<MSG>(lParam);
            return key.message == WM_KEYDOWN && CloseOnEscape(analyzer.window, key.wParam);
        }
        case kMsgToolbarMouse:
            return kDone;
        case kMsgSavedReportCommand:
            // The release gives the command away with the answer, so the receiver has to free it.
            // A zoomed graph answers 0, for no command.
            return analyzer.IsZoom() ? 0 : RecordParam(MakeBatchCommand(analyzer).release());
        case kMsgSaveRestoreInfo:
            // An invalid command leaves nothing saved. Here the command stays owned and is freed
            // after the call.
            if (const auto command = MakeBatchCommand(analyzer); command->IsValid())
                SaveWindowRestoreInfo(analyzer.window, command->Type(), command.get());
            return kDone;
        case kMsgRefresh:
            if (!analyzer.IsZoom()) RegenerateReports(analyzer, true);
            return kDone;
        case kMsgHelp:
            ShowHelpTopic(HelpIdOf(analyzer));
            return kDone;
        default:
            return std::nullopt;
    }
}

std::int64_t GraphWndProc(HWND window, WindowsMessageTag message, std::uint64_t wParam, std::int64_t lParam,
                          DefaultWindowProc pass) {
    if (message == WM_CREATE) {
        // The record is the creation data from CreateGraphWindow. The handle is stored first, as
        // the code that follows works with analyzer.window.
        ParamRecord<CAnalyzer>(lParam)->window = window;
        SetWindowData(window, ParamRecord<CAnalyzer>(lParam));
    }
    CAnalyzer* analyzer = WindowData<CAnalyzer>(window);
    // Covers messages before WM_CREATE and after DestroyAnalyzer.
    if (!analyzer) return pass(window, message, wParam, lParam);
    if (HandleMouse(*analyzer, message, (wParam & kShiftHeld) != 0, ParamPoint(lParam))) return kDone;
    if (const auto answer = HandleHostMessage(*analyzer, message, wParam, lParam)) return *answer;

    switch (message) {
        case WM_DESTROY:
            DestroyAnalyzer(analyzer);
            return kDone;
        case WM_CLOSE:
            GlueDisposeWindow(window);
            return kDone;
        case WM_PAINT:
            PaintWindow(*analyzer);
            return kDone;
        // The default would erase the surface and set the cursor of the class. PaintWindow has to
        // cover the background, and HandleMouse picks the cursor.
        case WM_ERASEBKGND:
        case WM_SETCURSOR:
            return kDone;
        case WM_SIZE:
            analyzer->regionsDirty = true;
            ToolbarResize(analyzer->toolbar);
            ToolbarResize(analyzer->incomeToolbar);
            break;
        // A window with more than one graph needs more height: 200 instead of 115.
        case WM_GETMINMAXINFO:
            *ParamRecord<MINMAXINFO>(lParam) = {.minWidth = 300,
                                                .minHeight = analyzer->graphs.size() > 1 ? 200 : 115};
            break;
        case WM_SETFOCUS:
            CNotify<CNotifyRefreshHelpRTL>::NotifyAll(CNotifyRefreshHelpRTL{HelpIdOf(*analyzer)});
            break;
        case WM_MDIACTIVATE:
            // The lParam names the window being activated, so the one losing its place does
            // nothing. While all windows close, each may become active in turn, and refreshing it
            // would be wasted.
            if (ParamWindow(lParam) == window && analyzer->ready && !IsClosingAllWindows())
                RefreshStaleReports(*analyzer);
            break;
        case WM_CHAR:
            CloseOnEscape(window, wParam);
            break;
        case WM_SYSCHAR:
            // Keys that belong to the menu go to the default procedure, even if a toolbar would
            // know them.
            if (!IsMenuKey(wParam) && DoAccelerator(*analyzer, KeyToAccelerator(wParam))) return kDone;
            break;
        default:
            break;
    }
    return pass(window, message, wParam, lParam);
}

}  // namespace

void RegisterGraphWindowClass() {
    constexpr int kGraphIcon = 10064;
    // The bits 1 and 2 repaint the window when its height or width changes. Without 8 Windows
    // sends no WM_LBUTTONDBLCLK, and zooming would not work.
    constexpr std::uint32_t kRepaintsAndDoubleClicks = 1 | 2 | 8;
    windowClass = WZRegisterClass({.style = kRepaintsAndDoubleClicks,
                                   .icon = LoadPicture(HINSTANCE::Engine, PictureKind::Icon, kGraphIcon),
                                   .code = 11},
                                  GraphWndProc);
}

void UnregisterGraphWindowClass() { WZUnregisterClass(std::exchange(windowClass, 0)); }

// The next zoomed graph is centred again.
void RestartCascade() { cascadeLeft.reset(); }

HWND CreateGraphWindow(const TString& title, std::unique_ptr<CAnalyzer> owned) {
    constexpr short kGraphWindow = 14;
    constexpr int kGraphForm = 4;
    const HWND window = GlueLowGetWindow({.windowClass = windowClass,
                                          .title = title,
                                          .kind = kGraphWindow,
                                          .module = HINSTANCE::Engine,
                                          .creationData = owned.get()});
    if (!window) {
        // The unique_ptr frees the analyzer on return, but its reports need closing by hand.
        if (!owned->IsZoom()) CloseReports(*owned);
        return {};
    }
    // From here on the window owns the analyzer, and DestroyAnalyzer frees it.
    CAnalyzer& analyzer = *owned.release();
    // The subscribers post to and repaint analyzer.window, so they are added once the window
    // exists.
    analyzer.subscribers.push_back(std::make_unique<GraphMsgReceived>(analyzer));
    analyzer.subscribers.push_back(std::make_unique<GraphPrefsChanged>(analyzer));
    analyzer.userActionLog.Form(window, kGraphForm, title.c_str());
    if (!CreateGraphToolbars(analyzer)) {
        // Disposing of the window also ends the analyzer, so the reference must not be used after
        // this.
        GlueDisposeWindow(window);
        return {};
    }
    // The graphs are built and placed before the window is shown, so it does not appear empty or
    // jump.
    GraphRebuild(analyzer);
    PlaceGraphWindow(analyzer);
    ShowWindowInitialState(window);
    BringWindowToTop(window);
    return window;
}

}  // namespace graphs
