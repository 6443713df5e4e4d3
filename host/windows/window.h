#pragma once
#include "host/windows/types.h"
// exactly one per process, made first in main() of app/ and of the tests
class WindowSystem {
public:
    // headless: offscreen platform, no box ever waits
    WindowSystem(int& argc, char** argv, bool headless);
    ~WindowSystem();  // destroys windows that are left, newest first
    // event loop until the main frame has closed; answer = exit code
    int Run();
};
bool IsHeadless();
// command line and tests: delivers posted messages, due timers, paints, until nothing waits
void ProcessPendingMessages();

// the window still exists. Every call below accepts dead handles: no effect, answer 0, false or empty
bool IsWindow(HWND);

using DefaultWindowProc = std::int64_t (*)(HWND, WindowsMessageTag, std::uint64_t, std::int64_t);
using WindowProc = std::int64_t (*)(HWND, WindowsMessageTag, std::uint64_t wParam, std::int64_t lParam,
                                    DefaultWindowProc);

struct WindowClass {
    // 1 and 2: repaint wholly when height or width changes; 8: double clicks wanted; other bits ignored
    std::uint32_t style = 0;
    Picture icon;
    // painted before WM_PAINT; kZarnNone: the procedure paints everything. Reports pass kZarnBackground
    ZarnColor background = kZarnNone;
    std::uint16_t code = 0;  // 8 reports, 11 graphs
};
std::uint16_t WZRegisterClass(const WindowClass&, WindowProc);  // class value, never 0
void WZUnregisterClass(std::uint16_t);  // windows of the class that still live are destroyed first

constexpr int kDefaultPlace = std::numeric_limits<int>::min();
struct NewWindow {
    std::uint16_t windowClass = 0;
    Util::TString title;
    int x = kDefaultPlace, y = kDefaultPlace, width = kDefaultPlace, height = kDefaultPlace;
    short kind = 12;   // 10 form, 12 report, 14 graph
    short number = 0;  // report type; 32766 commented report; form id
    HINSTANCE module{};
    void* creationData = nullptr;  // handed to WM_CREATE
    HWND parent;                   // none: child of the main frame's client area
};
// an MDI child, never shown by this call; none when there is no main frame
HWND GlueLowGetWindow(const NewWindow&);
// destroys at once, without asking: WM_DESTROY and WM_NCDESTROY have been handled on return
void GlueDisposeWindow(HWND);

// One pointer of each type can hang on a window; not owned. Takes the place of the window's extra word.
template <class T>
void SetWindowData(HWND, T*);  // null takes it off
// null when the window is gone or carries none of this type
template <class T>
T* WindowData(HWND);
// Text, state, order
void WMSetTitle(HWND, const Util::TString&);
Util::TString WMGetTitle(HWND);
void SetWindowIcon(HWND, const Picture&);
short GetWindowNum(HWND);                                 // NewWindow::number
HWND FindOurWindow(short kind, short number, HINSTANCE);  // front-most such window or none
HWND GetParent(HWND);
bool IsWindowVisible(HWND);  // shown, also when covered or minimised
bool IsIconic(HWND);         // minimised
bool IsZoomed(HWND);         // maximised
bool IsWindowStable(HWND);   // exists, is shown, is neither painting nor being destroyed
enum class ShowMode { Hide = 0, Normal = 1, Maximized = 3, Minimized = 6, NoActivate = 8, Restore = 9 };
void ShowWindow(HWND, ShowMode);
// shows and activates; maximised when the window in front until now is maximised, else normal
void ShowWindowInitialState(HWND);
// raises and activates a shown window; a hidden one stays hidden
void BringWindowToTop(HWND);
// the user's choice of a window: restore when minimised, then BringWindowToTop
void ChooseWindow(HWND);
void WSetFocus(HWND);           // keyboard to the window's own surface
void EnableWindow(HWND, bool);  // off: the window and its children take no input
HWND WMFrontWindow();           // active child of the main frame, none when there is none
HWND WMFrontChildWindow();      // first in order from front to back, hidden ones included
HWND WMNextWindow(HWND);        // next one behind, none at the end
bool IsWindowInFront(HWND);     // == WMFrontWindow()
// owner for a new dialog: open modal form, else front window, else main frame
HWND GetCurrentWindow();
HWND GetWZFrameWind();  // main frame, none before it exists
// its client area, parent of all report, graph and modeless form windows
HWND GetWZClientWind();
// handed to the callbacks of host/shell
class CMainFrame {
public:
    HWND GetWindow() const;
};
CMainFrame* GetMainFrame();  // null before it exists
// true while the company file or the program closes its windows
bool IsClosingAllWindows();
void SetClosingAllWindows(bool);  // only by host/shell, around that closing
// puts the given shown windows one below the other, first at the back
void CascadeWindows(const std::vector<HWND>&);
// paints everything that waits to be painted, before long work
void UpdateAllWZWindows();
void HideShownPopupUIWidget();  // closes an open drop-down list, menu or calendar
bool AnyPopupUIWidgetWithFocus();
bool WCheckGDI();  // "enough graphics resources": always true

// Places. Client coordinates: pixels from the upper left corner of the window's own surface
RECT GetClientRect(HWND);
// the same for an MDI child: toolbars and report lie in it, the frame outside
RECT GetChildFrameClientRect(HWND);
RECT GetWindowRectInFrame(HWND);  // the surface in coordinates of the main frame's client area
// places the surface; the frame lies around it
void GlueSetWindowSizePos(HWND, const RECT& surfaceInFrame);
// child windows, and MDI children as GlueSetWindowSizePos
void MoveWindow(HWND, const RECT& inParent);
Point ClientToScreen(HWND, Point);
RECT MapWindowRect(HWND from, HWND to, const RECT&);
RECT GetMainScreenRect();              // (0, 0, width, height) of the main frame's client area
short GetWZSystemMetric(short index);  // table below
// false: no screen; headless answers 1280 x 1024
bool GetPrimaryScreenSize(int& width, int& height);
// dots per logical inch, 96 on most screens, the same in both directions
int GetScreenDpi();
bool SDIEnabled();  // single-window mode: always false
namespace MmsEngine {
bool IsMultiMonitorEnabled();
}  // namespace MmsEngine

// Painting requests
// none: everything. Never paints at once
void InvalidateRect(HWND, const RECT* area, bool withChildren = false);
void UpdateWindow(HWND);  // paints now what is invalid
// off: no WM_PAINT, the old picture stays; on: painting goes on, everything invalid when repaint
void WMSetRedraw(HWND, bool on, bool repaint);
// moves the picture, makes the uncovered part invalid; children stay
void ScrollWindow(HWND, int dx, int dy, const RECT& area, const RECT* clip);
void CaptureMouse(HWND);  // all mouse messages to this window until ReleaseCapture
void ReleaseCapture();

// Records whose pointers may outlive them (ReportDefTag, ToolbarTag) derive from this
class LiveRecord {
protected:
    LiveRecord();
    LiveRecord(const LiveRecord&);
    virtual ~LiveRecord();
};
// true only for a living T: false for null, freed and foreign pointers
template <class T>
bool GlueValidHandle(const T*);

bool GlueIsHighContrastThemeOn();
bool GlueIsAccessibiltyEnabled();  // a screen reader is connected: titles begin "Report: "
