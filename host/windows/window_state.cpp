// Text, state, order and places of windows, and the requests to paint them.
#include <cmath>

#include <QAbstractItemView>
#include <QApplication>
#include <QMainWindow>
#include <QPainter>
#include <QScreen>

#include "host/windows/internal/windowrecord.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"

namespace {

HWND toldFront;  // the front window as the windows were told
bool closingAll = false;

constexpr int kNoScreenWidth = 1280, kNoScreenHeight = 1024;

// Windows of the main frame from front to back.
std::vector<HWND> FrontToBack() {
    std::vector<HWND> windows;
    if (!ClientArea()) return windows;
    const QList<QMdiSubWindow*> frames = ClientArea()->subWindowList(QMdiArea::StackingOrder);
    for (auto frame = frames.rbegin(); frame != frames.rend(); ++frame) {
        const WindowRecord* record = FindRecordOf(*frame);
        if (record && !record->dying) windows.push_back(record->handle);
    }
    return windows;
}

void Activate(HWND window) {
    WindowRecord* record = FindRecord(window);
    if (!record || !record->frame || !record->shown) return;
    ClientArea()->setActiveSubWindow(record->frame);
    record->frame->raise();
    NoteFrontWindow(window);
}

// Tells a window that it was shown or hidden.
void NoteShown(HWND window, bool shown) {
    WindowRecord* record = FindRecord(window);
    if (!record || record->shown == shown) return;
    record->shown = shown;
    WINDOWPOS change{.shown = shown, .hidden = !shown};
    SendMessage(window, WM_WINDOWPOSCHANGED, 0, RecordParam(&change));
}

void ShowFrame(WindowRecord& record, ShowMode mode) {
    QMdiSubWindow& frame = *record.frame;
    const HWND window = record.handle;
    record.arranging = true;
    switch (mode) {
        case ShowMode::Hide:
            frame.hide();
            break;
        case ShowMode::Maximized:
            frame.showMaximized();
            break;
        case ShowMode::Minimized:
            frame.showMinimized();
            break;
        case ShowMode::NoActivate:
            frame.show();
            break;
        case ShowMode::Normal:
        case ShowMode::Restore:
            frame.showNormal();
            break;
    }
    if (!IsWindow(window)) return;  // it was told its size, and closed
    record.arranging = false;
    if (mode != ShowMode::Hide) {
        record.state = frame.isMinimized()   ? Qt::WindowMinimized
                       : frame.isMaximized() ? Qt::WindowMaximized
                                             : Qt::WindowNoState;
    }
}

}  // namespace

// --- text

void WMSetTitle(HWND window, const Util::TString& title) {
    WindowRecord* record = FindRecord(window);
    if (!record) return;
    record->title = title;
    QWidget* outer = record->frame ? static_cast<QWidget*>(record->frame) : record->surface.data();
    if (outer) outer->setWindowTitle(QString::fromUtf8(title.c_str()));
}

Util::TString WMGetTitle(HWND window) {
    const WindowRecord* record = FindRecord(window);
    return record ? record->title : Util::TString();
}

void SetWindowIcon(HWND window, const Picture& picture) {
    const WindowRecord* record = FindRecord(window);
    if (record && record->frame && !picture.IsEmpty()) {
        record->frame->setWindowIcon(QIcon(PixmapOf(picture, 1.0)));
    }
}

short GetWindowNum(HWND window) {
    const WindowRecord* record = FindRecord(window);
    return record ? record->number : short(0);
}

HWND FindOurWindow(short kind, short number, HINSTANCE module) {
    for (const HWND window : FrontToBack()) {
        const WindowRecord* record = FindRecord(window);
        if (record->kind == kind && record->number == number && record->module == module) return window;
    }
    return {};
}

// --- state

bool IsWindow(HWND window) { return FindRecord(window) != nullptr; }

HWND GetParent(HWND window) {
    const WindowRecord* record = FindRecord(window);
    return record ? record->parent : HWND{};
}

bool IsWindowVisible(HWND window) {
    const WindowRecord* record = FindRecord(window);
    if (!record) return false;
    return record->ownsPicture || record->frame ? record->shown
                                                : record->surface && !record->surface->isHidden();
}

bool IsIconic(HWND window) {
    const WindowRecord* record = FindRecord(window);
    return record && record->state == Qt::WindowMinimized;
}

bool IsZoomed(HWND window) {
    const WindowRecord* record = FindRecord(window);
    return record && record->state == Qt::WindowMaximized;
}

bool IsWindowStable(HWND window) {
    const WindowRecord* record = FindRecord(window);
    return record && IsWindowVisible(window) && !record->painting && !record->dying;
}

void ShowWindow(HWND window, ShowMode mode) {
    WindowRecord* record = FindRecord(window);
    if (!record || !record->surface) return;
    if (!record->frame) {
        record->surface->setVisible(mode != ShowMode::Hide);
        NoteShown(window, mode != ShowMode::Hide);
        return;
    }
    if (mode == ShowMode::Restore && record->shown && record->state == Qt::WindowNoState)
        return Activate(window);
    ShowFrame(*record, mode);
    NoteSize(window);
    NoteShown(window, mode != ShowMode::Hide);
    if (mode == ShowMode::Hide) {
        NoteFrontWindow(WMFrontWindow());
    } else if (mode != ShowMode::NoActivate && mode != ShowMode::Minimized) {
        Activate(window);
    }
}

void ShowWindowInitialState(HWND window) {
    ShowWindow(window, IsZoomed(WMFrontWindow()) ? ShowMode::Maximized : ShowMode::Normal);
}

void BringWindowToTop(HWND window) { Activate(window); }

void ChooseWindow(HWND window) {
    if (IsIconic(window)) ShowWindow(window, ShowMode::Restore);
    BringWindowToTop(window);
}

void WSetFocus(HWND window) {
    if (QWidget* widget = WidgetOf(window)) widget->setFocus();
}

void EnableWindow(HWND window, bool on) {
    if (QWidget* widget = WidgetOf(window)) widget->setEnabled(on);
}

// --- order

// In a form to the field that had it last, in other windows to the surface or whom that has named.
static void GiveKeyboard(HWND window) {
    const QWidget* surface = WidgetOf(window);
    const bool isForm = surface && !surface->focusProxy() && !FindRecord(window)->ownsPicture;
    QWidget* last = isForm ? surface->focusWidget() : nullptr;
    if (last && last->isVisible() && last->isEnabled())
        last->setFocus();
    else
        WSetFocus(window);
}

void NoteFrontWindow(HWND window) {
    // While the one in front goes, it is still seen. The next one may ask something, and is told afterwards.
    const WindowRecord* front = FindRecord(toldFront);
    if (window == toldFront || (front && front->dying)) return;
    const HWND old = std::exchange(toldFront, window);
    SendMessage(old, WM_MDIACTIVATE, old.id, WindowParam(window));
    SendMessage(window, WM_MDIACTIVATE, old.id, WindowParam(window));
    if (toldFront == window && !closingAll) GiveKeyboard(window);
}

HWND WMFrontWindow() {
    for (const HWND window : FrontToBack()) {
        if (IsWindowVisible(window)) return window;
    }
    return {};
}

HWND WMFrontChildWindow() {
    const std::vector<HWND> windows = FrontToBack();
    return windows.empty() ? HWND{} : windows.front();
}

HWND WMNextWindow(HWND window) {
    const std::vector<HWND> windows = FrontToBack();
    const auto at = std::ranges::find(windows, window);
    return at == windows.end() || at + 1 == windows.end() ? HWND{} : at[1];
}

bool IsWindowInFront(HWND window) { return window && window == WMFrontWindow(); }

HWND GetCurrentWindow() {
    if (const HWND modal = HandleOf(QApplication::activeModalWidget())) return modal;
    const HWND front = WMFrontWindow();
    return front ? front : GetWZFrameWind();
}

bool IsClosingAllWindows() { return closingAll; }
void SetClosingAllWindows(bool closing) { closingAll = closing; }

void CascadeWindows(const std::vector<HWND>& windows) {
    const QMargins frame = FrameMargins();
    const RECT room = GetMainScreenRect();
    int step = 0;
    for (const HWND window : windows) {
        if (!IsWindowVisible(window)) continue;
        ShowWindow(window, ShowMode::Restore);
        WindowRecord* record = FindRecord(window);
        if (!record || !record->surface) continue;  // it was told that it is shown, and closed
        const QSize untiled = std::exchange(record->untiled, {});
        if (step > room.bottom / 2) step = 0;
        const int x = frame.left() + step, y = frame.top() + step;
        const QSize size = (untiled.isValid() ? untiled : record->surface->size())
                               .boundedTo({room.right - frame.right() - x, room.bottom - frame.bottom() - y});
        GlueSetWindowSizePos(window, {x, y, x + size.width(), y + size.height()});
        BringWindowToTop(window);
        step += frame.top();
    }
}

void TileWindows() {
    for (const HWND window : FrontToBack()) {
        WindowRecord* record = FindRecord(window);
        if (!record->untiled.isValid() && record->state == Qt::WindowNoState)
            record->untiled = record->surface->size();
    }
    if (ClientArea()) ClientArea()->tileSubWindows();
}

void HideShownPopupUIWidget() {
    if (QWidget* popup = QApplication::activePopupWidget()) popup->close();
}

bool AnyPopupUIWidgetWithFocus() { return QApplication::activePopupWidget() != nullptr; }
bool WCheckGDI() { return true; }

// --- places

RECT GetClientRect(HWND window) {
    const QWidget* widget = WidgetOf(window);
    return widget ? RECT{0, 0, widget->width(), widget->height()} : RECT{};
}

RECT GetChildFrameClientRect(HWND window) { return GetClientRect(window); }

RECT GetWindowRectInFrame(HWND window) {
    const WindowRecord* record = FindRecord(window);
    if (!record || !record->surface) return {};
    if (!record->frame) return MapWindowRect(window, GetWZClientWind(), GetClientRect(window));
    const QPoint corner = record->frame->pos() + record->surface->pos();
    return ToRECT(QRect(corner, record->surface->size()));
}

void GlueSetWindowSizePos(HWND window, const RECT& surfaceInFrame) {
    WindowRecord* record = FindRecord(window);
    if (!record || !record->surface) return;
    const QRect place = ToQRect(surfaceInFrame);
    if (record->frame) {
        record->frame->setGeometry(place.marginsAdded(FrameMargins()));
        if (!IsWindow(window)) return;  // it was told its size, and closed
        // A hidden frame would pass its size on only when shown.
        record->surface->setGeometry(record->frame->contentsRect());
    } else {
        record->surface->setGeometry(place);
    }
    NoteSize(window);
}

void MoveWindow(HWND window, const RECT& inParent) { GlueSetWindowSizePos(window, inParent); }

Point ClientToScreen(HWND window, Point at) {
    const QWidget* widget = WidgetOf(window);
    if (!widget) return at;
    const QPoint on = widget->mapToGlobal(QPoint(at.x, at.y));
    return {on.x(), on.y()};
}

RECT MapWindowRect(HWND from, HWND to, const RECT& area) {
    const QWidget* source = WidgetOf(from);
    const QWidget* target = WidgetOf(to);
    QRect moved = ToQRect(area);
    if (source) moved.moveTopLeft(source->mapToGlobal(moved.topLeft()));
    if (target) moved.moveTopLeft(target->mapFromGlobal(moved.topLeft()));
    return ToRECT(moved);
}

RECT GetMainScreenRect() {
    const QSize size = ClientSize();
    return {0, 0, size.width(), size.height()};
}

short GetWZSystemMetric(short index) {
    const QMargins frame = FrameMargins();
    const RECT area = GetMainScreenRect();
    switch (index) {
        case 0:
            return short(frame.top() - frame.bottom());
        case 1:
            return short(2 * frame.bottom());
        case 2:
            return short(frame.left());
        case 7:
            return short(area.bottom);
        case 8:
            return short(area.right);
        default:
            return 0;
    }
}

bool GetPrimaryScreenSize(int& width, int& height) {
    const QScreen* screen = QGuiApplication::primaryScreen();
    if (!IsHeadless() && !screen) return false;
    width = IsHeadless() ? kNoScreenWidth : screen->size().width();
    height = IsHeadless() ? kNoScreenHeight : screen->size().height();
    return true;
}

int GetScreenDpi() {
    const QScreen* screen = IsHeadless() ? nullptr : QGuiApplication::primaryScreen();
    return screen ? qRound(screen->logicalDotsPerInch()) : 96;
}

bool SDIEnabled() { return false; }

// --- painting requests

void InvalidateRect(HWND window, const RECT* area, bool withChildren) {
    WindowRecord* record = FindRecord(window);
    if (!record || !record->surface) return;
    const double scale = record->surface->devicePixelRatioF();
    // Where points are no whole pixels, a line on the edge covers one of the next point, too.
    const int spill = scale != std::floor(scale) ? 1 : 0;
    const QRect wanted =
        area ? ToQRect(*area).adjusted(-spill, -spill, spill, spill) : record->surface->rect();
    const QRect invalid = wanted & record->surface->rect();
    record->invalid += invalid;
    record->surface->update(invalid);
    if (!withChildren) return;
    for (const HWND child : LivingWindows()) {
        if (GetParent(child) == window) InvalidateRect(child, nullptr, true);
    }
}

void UpdateWindow(HWND window) {
    const WindowRecord* record = FindRecord(window);
    if (!record || !IsWindowVisible(window) || !record->surface) return;
    PaintInvalidPart(window);
    if (QWidget* widget = WidgetOf(window)) widget->repaint();
}

void UpdateAllWZWindows() {
    for (const HWND window : LivingWindows()) {
        const WindowRecord* record = FindRecord(window);
        if (record && record->ownsPicture) UpdateWindow(window);
    }
}

void WMSetRedraw(HWND window, bool on, bool repaint) {
    WindowRecord* record = FindRecord(window);
    if (!record || !record->surface) return;
    record->redraw = on;
    if (on && repaint) record->invalid = record->surface->rect();
    if (on) record->surface->update();
}

static HWND mouseOwner;

void CaptureMouse(HWND window) {
    QWidget* widget = WidgetOf(window);
    if (!widget) return;
    const HWND former = std::exchange(mouseOwner, window);
    if (former && former != window) SendMessage(former, WM_CAPTURECHANGED);
    widget->grabMouse();
}

void ReleaseCapture() {
    if (QWidget* widget = WidgetOf(std::exchange(mouseOwner, {}))) widget->releaseMouse();
}
