// Windows: their life, state, order and places, and the program's main frame.
//
// A window is a handle with a procedure that gets numbered messages (messages.h). Report and graph
// windows live inside the main frame; forms and toolbars of host/forms are windows of the same model.
// Every call accepts dead handles: no effect, and the answer is 0, false or empty.
#pragma once
#include "host/windows/types.h"

// The window system of the process: exactly one, made first in main() of the program and of the tests.
class WindowSystem {
public:
    // With `headless` everything runs on the offscreen platform and no box ever waits for an answer.
    WindowSystem(int& argc, char** argv, bool headless);
    ~WindowSystem();  // destroys windows that are left, newest first
    WindowSystem(const WindowSystem&) = delete;
    WindowSystem& operator=(const WindowSystem&) = delete;

    // Event loop until the main frame has closed. Answers the exit code.
    int Run();
};

bool IsHeadless();

// For the command line and tests: delivers posted messages, due timers and paints until nothing waits.
void ProcessPendingMessages();

// The window still exists.
bool IsWindow(HWND);

using DefaultWindowProc = std::int64_t (*)(HWND, WindowsMessageTag, std::uint64_t, std::int64_t);
using WindowProc = std::int64_t (*)(HWND, WindowsMessageTag, std::uint64_t wParam, std::int64_t lParam,
                                    DefaultWindowProc);

struct WindowClass {
    // 1 and 2: repaint wholly when height or width changes; 8: double clicks wanted; other bits ignored.
    std::uint32_t style = 0;
    Picture icon{};
    // Painted before WM_PAINT; kZarnNone: the procedure paints everything.
    ZarnColor background = kZarnNone;
    std::uint16_t code = 0;  // 8 reports, 11 graphs
};

// Answers the class value, never 0.
std::uint16_t WZRegisterClass(const WindowClass&, WindowProc);

// Windows of the class that still live are destroyed first.
void WZUnregisterClass(std::uint16_t windowClass);

constexpr int kDefaultPlace = std::numeric_limits<int>::min();

struct NewWindow {
    std::uint16_t windowClass = 0;
    Util::TString title{};
    int x = kDefaultPlace, y = kDefaultPlace, width = kDefaultPlace, height = kDefaultPlace;
    short kind = 12;   // 10 form, 12 report, 14 graph
    short number = 0;  // report type; 32766 commented report; form id
    HINSTANCE module{};
    void* creationData = nullptr;  // handed to WM_CREATE
    HWND parent{};                 // none: child of the main frame's client area
};

// Makes a window inside the main frame. It stays hidden until ShowWindow. None when there is no main frame.
HWND GlueLowGetWindow(const NewWindow&);

// Destroys at once, without asking: WM_DESTROY and WM_NCDESTROY have been handled on return.
void GlueDisposeWindow(HWND);

// One pointer of each type can hang on a window; it is not owned. Null takes it off.
template <class T>
void SetWindowData(HWND, T*);

// Null when the window is gone or carries none of this type.
template <class T>
T* WindowData(HWND);

// --- text, state, order

void WMSetTitle(HWND, const Util::TString&);
Util::TString WMGetTitle(HWND);
void SetWindowIcon(HWND, const Picture&);

// NewWindow::number.
short GetWindowNum(HWND);

// Front-most such window or none.
HWND FindOurWindow(short kind, short number, HINSTANCE);

HWND GetParent(HWND);
bool IsWindowVisible(HWND);  // shown, also when covered or minimised
bool IsIconic(HWND);         // minimised
bool IsZoomed(HWND);         // maximised
bool IsWindowStable(HWND);   // exists, is shown, is neither painting nor being destroyed

enum class ShowMode { Hide = 0, Normal = 1, Maximized = 3, Minimized = 6, NoActivate = 8, Restore = 9 };
void ShowWindow(HWND, ShowMode);

// Shows and activates; maximised when the window in front until now is maximised, else normal.
void ShowWindowInitialState(HWND);

// Raises and activates a shown window; a hidden one stays hidden.
void BringWindowToTop(HWND);

// The user's choice of a window: restored when minimised, then brought to the top.
void ChooseWindow(HWND);

// Gives the keyboard to the window's own surface.
void WSetFocus(HWND);

// Off: the window and its children take no input.
void EnableWindow(HWND, bool on);

// Active child of the main frame, none when there is none.
HWND WMFrontWindow();

// First in order from front to back, hidden ones included; then the next one behind, none at the end.
HWND WMFrontChildWindow();
HWND WMNextWindow(HWND);

bool IsWindowInFront(HWND);

// Owner for a new dialog: the open modal form, else the front window, else the main frame.
HWND GetCurrentWindow();

// The main frame and its client area, the parent of all report, graph and modeless form windows.
// None before the frame exists.
HWND GetWZFrameWind();
HWND GetWZClientWind();

// True while the company file or the program closes its windows. Set only by host/shell around that.
bool IsClosingAllWindows();
void SetClosingAllWindows(bool);

// Puts the given shown windows one below the other, the first at the back.
void CascadeWindows(const std::vector<HWND>&);

// Paints everything that waits to be painted, before long work.
void UpdateAllWZWindows();

// Closes an open drop-down list, menu or calendar.
void HideShownPopupUIWidget();
bool AnyPopupUIWidgetWithFocus();

// "Enough graphics resources": always true.
bool WCheckGDI();

// --- places. Client coordinates are pixels from the upper left corner of the window's own surface

RECT GetClientRect(HWND);
RECT GetChildFrameClientRect(HWND);

// The surface in coordinates of the main frame's client area, and placing it there. The window's frame
// lies around the surface; reading and placing agree, so fitting a window twice moves it once.
RECT GetWindowRectInFrame(HWND);
void GlueSetWindowSizePos(HWND, const RECT& surfaceInFrame);

// Places a child window inside its parent; windows of the main frame as GlueSetWindowSizePos.
void MoveWindow(HWND, const RECT& inParent);

Point ClientToScreen(HWND, Point);
RECT MapWindowRect(HWND from, HWND to, const RECT&);

// (0, 0, width, height) of the main frame's client area.
RECT GetMainScreenRect();

// Pixel measures by index: 0 height of a child's title bar; 1 its frame above plus below; 2 its frame on
// one side; 7 and 8 height and width of the client area, at least 480 and 640. All others 0.
short GetWZSystemMetric(short index);

// False without a screen. Headless answers 1280 x 1024.
bool GetPrimaryScreenSize(int& width, int& height);

// Dots per logical inch, 96 on most screens, the same in both directions.
int GetScreenDpi();

// Single-window mode: always false.
bool SDIEnabled();

// --- painting requests

// Never paints at once. No area: everything.
void InvalidateRect(HWND, const RECT* area, bool withChildren = false);

// Paints now what is invalid.
void UpdateWindow(HWND);

// Off: no WM_PAINT, the old picture stays. On: painting goes on, everything is invalid with `repaint`.
void WMSetRedraw(HWND, bool on, bool repaint);

// All mouse messages go to this window until ReleaseCapture.
void CaptureMouse(HWND);
void ReleaseCapture();

// --- records whose pointers may outlive them

// ReportDefTag, ToolbarTag and the like derive from this, so that GlueValidHandle can tell living from
// freed ones.
class LiveRecord {
protected:
    LiveRecord();
    LiveRecord(const LiveRecord&);
    LiveRecord& operator=(const LiveRecord&) { return *this; }
    virtual ~LiveRecord();
};

// True only for a living T: false for null, freed and foreign pointers. Never reads through a dead one.
template <class T>
bool GlueValidHandle(const T*);

bool GlueIsHighContrastThemeOn();

// A screen reader is connected.
bool GlueIsAccessibiltyEnabled();

// --- bodies of the templates

namespace windowdata {
template <class T>
inline constexpr char kTypeKey = 0;  // its address stands for the type, which may be incomplete
void Set(HWND, const void* typeKey, void* data);
void* Get(HWND, const void* typeKey);
bool IsLiving(const LiveRecord*);
}  // namespace windowdata

template <class T>
void SetWindowData(HWND window, T* data) {
    windowdata::Set(window, &windowdata::kTypeKey<T>, data);
}

template <class T>
T* WindowData(HWND window) {
    return static_cast<T*>(windowdata::Get(window, &windowdata::kTypeKey<T>));
}

template <class T>
bool GlueValidHandle(const T* pointer) {
    const LiveRecord* record = pointer;
    return windowdata::IsLiving(record) && dynamic_cast<const T*>(record) == pointer;
}
