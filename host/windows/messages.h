#pragma once
#include "host/foundation/status.h"
#include "host/windows/types.h"
enum WindowsMessageTag : std::uint32_t {
    WM_CREATE = 1,
    WM_DESTROY = 2,
    WM_MOVE = 3,
    WM_SIZE = 5,
    WM_ACTIVATE = 6,
    WM_SETFOCUS = 7,
    WM_PAINT = 15,
    WM_CLOSE = 16,
    WM_ERASEBKGND = 20,
    WM_SETTINGCHANGE = 26,
    WM_SETCURSOR = 32,
    WM_GETMINMAXINFO = 36,
    WM_WINDOWPOSCHANGED = 71,
    WM_NCDESTROY = 130,
    WM_KEYDOWN = 256,
    WM_CHAR = 258,
    WM_SYSKEYDOWN = 260,
    WM_SYSCHAR = 262,
    WM_COMMAND = 273,
    WM_SYSCOMMAND = 274,
    WM_TIMER = 275,
    WM_MOUSEMOVE = 512,
    WM_LBUTTONDOWN = 513,
    WM_LBUTTONUP = 514,
    WM_LBUTTONDBLCLK = 515,
    WM_RBUTTONDOWN = 516,
    WM_RBUTTONUP = 517,
    WM_CAPTURECHANGED = 533,
    WM_MDIACTIVATE = 546,
    WM_CUT = 768,
    WM_COPY = 769,
    WM_PASTE = 770,
    WM_UNDO = 772,
    kMsgMenuState = 1126,
    kMsgCommand = 1127,
    kMsgRegenerate = 1134,
    kMsgKey = 1135,
    kMsgToolbarMouse = 1148,
    kMsgSavedReportCommand = 1154,
    kMsgSaveRestoreInfo = 1155,
    kMsgTranslateKey = 1156,
    kMsgRefresh = 1178,
    kMsgFrameActivated = 1181,
    kMsgHelp = 1209,
    kMsgSearch = 1222,
    kMsgHintTarget = 0x83E8,
    kMsgWhichReport = 0x83E9,
    kMsgToolbarShown = 0x83EA,
    kMsgWindowComplete = 0x83ED
};
// calls the procedure now; 0 for a dead window
std::int64_t SendMessage(HWND, WindowsMessageTag, std::uint64_t wParam = 0, std::int64_t lParam = 0);
// later, in order; dropped when the window is gone by then
void GluePostMessage(HWND, WindowsMessageTag, std::uint64_t wParam = 0, std::int64_t lParam = 0);
// host/shell's application messages use the same queue
void PostTask(std::function<void()>);

// a record in lParam, only with SendMessage
template <class T>
std::int64_t RecordParam(T* record);
template <class T>
T* ParamRecord(std::int64_t lParam);
std::int64_t PointParam(Point);
Point ParamPoint(std::int64_t);
std::int64_t WindowParam(HWND);
HWND ParamWindow(std::int64_t);

// wParam of WM_SYSCOMMAND
enum : std::uint32_t { SC_MAXIMIZE = 0xF030, SC_CLOSE = 0xF060, SC_RESTORE = 0xF120 };
// SWP_SHOWWINDOW, SWP_HIDEWINDOW
struct WINDOWPOS {
    bool shown = false, hidden = false;
};
// may be raised by the procedure
struct MINMAXINFO {
    int minWidth = 120, minHeight = 60;
};
struct MSG {
    HWND window;
    WindowsMessageTag message;
    std::uint64_t wParam;
    std::int64_t lParam;
};
struct MenuCommand {
    HWND window;
    std::int32_t command = 0;
    bool fromMenu = false;
};

// repeats until killed; needs no window
std::uint64_t SetTimer(std::uint32_t milliseconds, std::function<void(std::uint64_t id)>);
void KillTimer(std::uint64_t id);  // unknown id: nothing
// last message the loop delivered; WM_TIMER after a timer
WindowsMessageTag GetLastMessage();
bool WZEventQueueNotEmpty();  // posted messages or tasks wait
bool InputIsWaiting();
// one, set by host/shell; called when nothing waits, again while it answers true
void SetIdleHandler(std::function<bool(std::int32_t count)>);

// held by host/ and app/ code around every call from a Qt slot into the engine
class EngineCall {
public:
    EngineCall();
    ~EngineCall();
};
// 256 and above unchanged; characters unchanged (26, 27 ...)
short WMCharKeyToWZKey(std::uint64_t key);
// 8, 9, 13, 27 for Backspace, Tab, Enter, Escape; 0 for all others
short VirtKeyToChar(std::uint64_t virtualKey);
// 364 for Ctrl with +, 365 for Ctrl with -, else 0
short WZZoomKeyDown(std::uint64_t virtualKey);
bool IsMenuKey(std::uint64_t character);  // Alt + character opens a menu of the main frame
// upper-case letter: what ToolbarDoAccelerator compares with "&" letters
std::int64_t KeyToAccelerator(std::uint64_t character);
// the user holds Ctrl; actions 5 and 8 are asked; headless: false
bool KeyboardOverride(int action);
enum : std::uint64_t { VK_LEFT = 37, VK_RIGHT = 39, VK_DOWN = 40 };
