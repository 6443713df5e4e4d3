// Messages: how windows hear of painting, keys, the mouse and commands, and how work is put off.
//
// A sent message calls the window's procedure now. Posted messages, tasks, timers and idle calls come one
// at a time, first in, first out, and only when no engine call is running: never inside a message box, a
// modal form or a progress step. Painting is the one thing that may happen in between.
#pragma once
#include "host/foundation/status.h"
#include "host/windows/types.h"

enum WindowsMessageTag : std::uint32_t {
    WM_CREATE = 1,  // lParam: creationData; sent before GlueLowGetWindow returns
    WM_DESTROY = 2,
    WM_MOVE = 3,
    WM_SIZE = 5,      // wParam 0 restored, 1 minimised, 2 maximised; lParam: size as a point
    WM_ACTIVATE = 6,  // wParam 1 or 0; windows outside the client area
    WM_SETFOCUS = 7,
    WM_PAINT = 15,  // the procedure makes a GDrawUpdateDevice
    WM_CLOSE = 16,
    WM_ERASEBKGND = 20,        // lParam: the GDrawDeviceType to paint on
    WM_SETTINGCHANGE = 26,     // lParam: const char* "intl"
    WM_SETCURSOR = 32,         // the mouse enters the surface
    WM_GETMINMAXINFO = 36,     // lParam: MINMAXINFO
    WM_WINDOWPOSCHANGED = 71,  // lParam: WINDOWPOS
    WM_NCDESTROY = 130,
    WM_KEYDOWN = 256,  // wParam: virtual key
    WM_CHAR = 258,     // wParam: character
    WM_SYSKEYDOWN = 260,
    WM_SYSCHAR = 262,
    WM_COMMAND = 273,     // wParam: control id, lParam: the button's window
    WM_SYSCOMMAND = 274,  // wParam: SC_...
    WM_TIMER = 275,
    WM_MOUSEMOVE = 512,  // mouse messages: wParam 1 left button, 4 Shift, 8 Control; lParam: point
    WM_LBUTTONDOWN = 513,
    WM_LBUTTONUP = 514,
    WM_LBUTTONDBLCLK = 515,
    WM_RBUTTONDOWN = 516,
    WM_RBUTTONUP = 517,
    WM_CAPTURECHANGED = 533,  // the mouse was taken away without ReleaseCapture
    WM_MDIACTIVATE = 546,     // wParam: old, lParam: new front window; to the old one, then to the new one
    WM_CUT = 768,
    WM_COPY = 769,
    WM_PASTE = 770,
    WM_UNDO = 772,
    kMsgMenuState = 1126,   // lParam: MenuStateRequest (menus.h)
    kMsgCommand = 1127,     // wParam: command, lParam: MenuCommand; answer 1 = done
    kMsgRegenerate = 1134,  // only by the engine to its own windows
    kMsgKey = 1135,         // wParam: host key code
    kMsgToolbarMouse = 1148,
    kMsgSavedReportCommand = 1154,
    kMsgSaveRestoreInfo = 1155,
    kMsgTranslateKey = 1156,  // lParam: MSG; answer not 0 = taken
    kMsgRefresh = 1178,
    kMsgAskBeforeClosing = 1180,  // about what would be lost, as WM_CLOSE does not ask; answer 1: it stays
    kMsgFrameActivated = 1181,    // wParam 1 or 0: the program gets or loses the desktop's attention
    kMsgHelp = 1209,
    kMsgSearch = 1222,
    kMsgHintTarget = 0x83E8,
    kMsgWhichReport = 0x83E9,
    kMsgToolbarShown = 0x83EA,
    kMsgWindowComplete = 0x83ED
};

// Calls the procedure now and answers what it answered; 0 for a dead window.
std::int64_t SendMessage(HWND, WindowsMessageTag, std::uint64_t wParam = 0, std::int64_t lParam = 0);

// Delivered later, in order; dropped when the window is gone by then.
void GluePostMessage(HWND, WindowsMessageTag, std::uint64_t wParam = 0, std::int64_t lParam = 0);

// Runs later, in the same queue as the posted messages.
void PostTask(std::function<void()>);

// A record in lParam, only with SendMessage: the receiver reads it while the sender waits.
template <class T>
std::int64_t RecordParam(T* record) {
    return reinterpret_cast<std::intptr_t>(record);
}
template <class T>
T* ParamRecord(std::int64_t lParam) {
    return reinterpret_cast<T*>(static_cast<std::intptr_t>(lParam));
}
std::int64_t PointParam(Point);
Point ParamPoint(std::int64_t);
std::int64_t WindowParam(HWND);
HWND ParamWindow(std::int64_t);

// wParam of WM_SYSCOMMAND.
enum : std::uint32_t { SC_MAXIMIZE = 0xF030, SC_CLOSE = 0xF060, SC_RESTORE = 0xF120 };

struct WINDOWPOS {
    bool shown = false, hidden = false;
};

// May be raised by the procedure.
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

// Repeats until killed; needs no window. Killing an unknown id does nothing.
std::uint64_t SetTimer(std::uint32_t milliseconds, std::function<void(std::uint64_t id)>);
void KillTimer(std::uint64_t id);

// Last message the loop delivered; WM_TIMER after a timer.
WindowsMessageTag GetLastMessage();

// Posted messages or tasks wait.
bool WZEventQueueNotEmpty();

// Long background work should yield now: true from 50 ms after the running timer or message call began.
bool InputIsWaiting();

// One for the process, set by host/shell. Called when nothing waits, with 0, 1, 2 ..., while it answers true.
void SetIdleHandler(std::function<bool(std::int32_t count)>);

// Held by host and program code around every call from a Qt slot into the engine: while one lives, nothing
// that was posted is delivered.
class EngineCall {
public:
    EngineCall();
    ~EngineCall();
    EngineCall(const EngineCall&) = delete;
    EngineCall& operator=(const EngineCall&) = delete;
};

// --- keys
//
// Host key codes: 8 Backspace, 26 Ctrl+Z, 27 Escape, 258 Enter, 261 Up, 262 Left, 263 Right, 264 Down,
// 265 Page Up, 266 Page Down, 271 Ctrl+Page Up, 272 Ctrl+Page Down, 310 Home, 311 Ctrl+Home, 312 End,
// 314 Ctrl+End, 316 Delete, 318 Alt+Down, 333 Alt+K, 364 and 365 zoom.

// Codes of 256 and above and characters stay what they are.
short WMCharKeyToWZKey(std::uint64_t key);

// 8, 9, 13, 27 for Backspace, Tab, Enter, Escape; 0 for all others.
short VirtKeyToChar(std::uint64_t virtualKey);

// 364 for Ctrl with +, 365 for Ctrl with -, else 0.
short WZZoomKeyDown(std::uint64_t virtualKey);

// Alt with this character opens a menu of the main frame.
bool IsMenuKey(std::uint64_t character);

// Upper-case letter: what ToolbarDoAccelerator compares with "&" letters.
std::int64_t KeyToAccelerator(std::uint64_t character);

// The user holds Ctrl to get another behaviour; actions 5 and 8 are asked. Headless: false.
bool KeyboardOverride(int action);

enum : std::uint64_t { VK_LEFT = 37, VK_RIGHT = 39, VK_DOWN = 40 };
