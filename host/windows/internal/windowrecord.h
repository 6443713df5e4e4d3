// What stands behind a handle: the widget, its picture in memory, its procedure and what hangs on it.
//
// Records live in one table and are looked up by handle. A procedure may destroy its own window in any
// message, so whoever calls a procedure looks the record up again afterwards.
#pragma once
#include <QAccessible>
#include <QImage>
#include <QKeyEvent>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QPointer>
#include <QRegion>
#include <QWidget>
#include "host/windows/accessibletable.h"
#include "host/windows/messages.h"
#include "host/windows/window.h"

using MessageProcedure = std::function<std::int64_t(HWND, WindowsMessageTag, std::uint64_t, std::int64_t)>;

struct WindowRecord {
    HWND handle, parent;
    MessageProcedure procedure;
    std::uint16_t windowClass = 0;  // 0: a child window, an adopted widget or part of the main frame
    std::uint32_t style = 0;        // WindowClass::style
    ZarnColor background = kZarnNone;
    short kind = 0, number = 0;
    HINSTANCE module{};
    Util::TString title;

    QPointer<QWidget> surface;        // what the window's coordinates count from
    QPointer<QMdiSubWindow> frame;    // null: no window of the main frame
    bool ownsPicture = false;         // painted through WM_PAINT; others paint themselves
    std::shared_ptr<QImage> picture;  // what the window shows; null before the first painting
    QRegion invalid, beingPainted;    // logical pixels of the surface
    QSize toldSize{-1, -1};           // of the last WM_SIZE
    QSize untiled;  // size of the surface before the windows were tiled; invalid: they are not
    bool shown = false, painting = false, dying = false, redraw = true;
    bool arranging = false;                     // the program, not the user, changes the frame's state
    Qt::WindowState state = Qt::WindowNoState;  // minimised, maximised or neither, as the window was told
    std::map<const void*, void*> data;
    std::unique_ptr<AccessibleTable> table;  // what screen readers read of the picture; null: nothing
};

// Null for dead handles.
WindowRecord* FindRecord(HWND);
WindowRecord* FindRecordOf(const QWidget*);  // of this widget itself

// Adds a window to the table. The widget's end takes it out again.
WindowRecord& AddRecord(QWidget* surface, HWND parent);

// All living windows, oldest first.
std::vector<HWND> LivingWindows();

// The widget that carries a registered or child window: shows its picture and turns events into messages.
QWidget* MakeSurface(QWidget* parent);
QMdiSubWindow* MakeFrame(QWidget* surface);

// What screen readers find in place of such a widget: what lies on it, and the window's table.
QAccessibleInterface* MakeAccessibleSurface(QWidget* surface);

// A window of the main frame came to the front: tells the old and the new one, once.
void NoteFrontWindow(HWND);

// The surface has another size than the window was told: keeps the picture and sends WM_SIZE.
void NoteSize(HWND);

// Sends WM_PAINT for what is invalid.
void PaintInvalidPart(HWND);

// Height of the title bar and width of the frame around a surface.
QMargins FrameMargins();

// The mouse wheel turned over a window: false when it has no shown scroll bar for it.
bool ScrollByWheel(HWND, int lines, bool horizontal);

// Alt and a letter. A text field would write it, also one that nothing listens to.
bool IsAccelerator(const QKeyEvent&);
// Offers a pressed key to the report or graph window around the widget, before anything else gets it.
bool OfferKey(QWidget* focus, const QKeyEvent&);
// The Ctrl of a shortcut, such as Ctrl+Z, is no KeyboardOverride.
void NoteInput(const QEvent&);

// The key reached the window's own surface.
void DeliverKey(HWND, const QKeyEvent&);

// Host key code of a navigation key, 0 for all others.
short NavigationKey(std::uint64_t virtualKey);

// The area's true size, also before the main frame was first shown.
QSize ClientSize();

QMdiArea* ClientArea();  // null before the main frame exists

std::int64_t DefaultProcedure(HWND, WindowsMessageTag, std::uint64_t, std::int64_t);

inline QRect ToQRect(const RECT& r) { return QRect(r.left, r.top, r.right - r.left, r.bottom - r.top); }
inline RECT ToRECT(const QRect& r) {
    return RECT{r.left(), r.top(), r.left() + r.width(), r.top() + r.height()};
}
