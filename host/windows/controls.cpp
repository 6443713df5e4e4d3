/*
 * Ties C++ objects to child windows: the window's record holds a procedure that offers each
 * message to the object's OnMessage and turns to DefaultProcedure when that returns false.
 * CreateChild has to come first, because until then GetSafeHwnd gives an empty handle. The button
 * keeps its text, picture and state in fields, asks for a repaint when its look changes, and draws
 * everything anew on WM_PAINT. A press and a release inside it become one WM_COMMAND to the
 * parent.
 */
#include "host/windows/controls.h"

#include <QWidget>

#include "host/foundation/qttexts.h"
#include "host/windows/drawing.h"
#include "host/windows/internal/windowrecord.h"
#include "host/windows/messages.h"
#include "host/windows/pictures.h"

CWnd::~CWnd() {
    // The procedure holds a bare pointer to this object, so it is replaced before the window is
    // disposed of. A message sent during the disposal would otherwise call into an object that is
    // already being destroyed.
    if (WindowRecord* record = FindRecord(window)) record->procedure = DefaultProcedure;  // the object ends
    GlueDisposeWindow(window);
}

HWND CWnd::GetSafeHwnd() const { return IsWindow(window) ? window : HWND{}; }

bool CWnd::CreateChild(HWND parent, const RECT& inParent, int controlId, ZarnColor background) {
    const WindowRecord* around = FindRecord(parent);
    // One object has one window at a time: a second call while the first window lives changes
    // nothing and returns false.
    if (!around || !around->surface || GetSafeHwnd()) return false;
    QWidget* surface = MakeSurface(around->surface);
    surface->hide();
    surface->setFocusPolicy(Qt::NoFocus);  // a click on it leads the keyboard to the window around it
    WindowRecord& record = AddRecord(surface, parent);
    record.ownsPicture = true;
    record.background = background;
    record.procedure = [this](HWND at, WindowsMessageTag message, std::uint64_t wParam, std::int64_t lParam) {
        std::int64_t answer = 0;
        return OnMessage(message, wParam, lParam, answer) ? answer
                                                          : DefaultProcedure(at, message, wParam, lParam);
    };
    // The handle is stored before the move, so that OnMessage can already use GetSafeHwnd if the
    // move brings a message.
    window = record.handle;
    control = controlId;
    MoveWindow(window, inParent);
    return true;
}

bool CWnd::OnMessage(WindowsMessageTag, std::uint64_t, std::int64_t, std::int64_t&) { return false; }

// --- the button

bool CMFCButton::Create(HWND parent, const RECT& place, int controlId, const Util::TString& title) {
    if (!CreateChild(parent, place, controlId, kZarnBackground)) return false;
    SetTitle(title);
    return true;
}

void CMFCButton::Redraw() { InvalidateRect(GetSafeHwnd(), nullptr); }

void CMFCButton::SetTitle(const Util::TString& title) {
    text = title;
    if (const WindowRecord* record = FindRecord(GetSafeHwnd()))
        record->surface->setAccessibleName(ToQt(title).trimmed());
    Redraw();
}

void CMFCButton::SetImage(const Picture& picture) {
    image = picture;
    Redraw();
}

void CMFCButton::Enable(bool on) {
    enabled = on;
    EnableWindow(GetSafeHwnd(), on);
    Redraw();
}

void CMFCButton::SetMouseCursor(HINSTANCE module, int number) {
    cursorModule = module;
    cursor = number;
}

RECT CMFCButton::SizeToContent() {
    GDrawTempDevice device;
    int ascent = 0, descent = 0;
    device.GetFontInfo(ascent, descent);
    // A picture adds its own width and one more margin as the gap to the text. With a text of 40
    // and a picture of 16 the width becomes 40 + (16 + 4) + 2 * 4 = 68.
    const int pictureWidth = image.IsEmpty() ? 0 : image.Width() + GetImageHorzMargin();
    const int width = device.TextWidth(text) + pictureWidth + 2 * GetImageHorzMargin();
    const int height = std::max(ascent + descent, image.Height()) + 2 * GetVertMargin();
    const HWND self = GetSafeHwnd();
    // The present place is mapped to the parent's coordinates, which MoveWindow takes, so the
    // upper left corner stays where it is.
    const RECT place = MapWindowRect(self, GetParent(self), GetClientRect(self));
    MoveWindow(self, {place.left, place.top, place.left + width, place.top + height});
    return {0, 0, width, height};
}

void CMFCButton::Paint() {
    GDrawUpdateDevice device(GetSafeHwnd());
    const RECT area = GetClientRect(GetSafeHwnd());
    // At a width of 68 with a picture of 16, the words get 4 to 48 and the picture starts at 48.
    const RECT words{GetImageHorzMargin(), area.top, area.right - GetImageHorzMargin() - image.Width(),
                     area.bottom};
    constexpr std::uint32_t kOneLine = DT_SINGLELINE | DT_VCENTER;
    if (enabled) {
        device.DrawText(text, words, kOneLine);
    } else {
        DrawTextGray(device, text, words, kOneLine, kZarnBackground);
    }
    device.DrawPicture(
        image, {area.right - GetImageHorzMargin() - image.Width(), (area.bottom - image.Height()) / 2});
}

bool CMFCButton::OnMessage(WindowsMessageTag message, std::uint64_t, std::int64_t lParam,
                           std::int64_t& answer) {
    answer = 0;
    const HWND self = GetSafeHwnd();
    switch (message) {
        case WM_PAINT:
            Paint();
            return true;
        case WM_SETCURSOR:
            if (cursor) GCursorSetCursor(cursorModule, cursor);
            return true;
        case WM_LBUTTONDOWN:
            // A disabled button never becomes pressed, so the release that follows sends no
            // command.
            pressed = enabled;
            return true;
        case WM_LBUTTONUP:
            // The exchange clears the flag before the place is tested, so letting go outside
            // cancels the click and does not leave the button pressed.
            if (std::exchange(pressed, false) && PtInRect(GetClientRect(self), ParamPoint(lParam))) {
                SendMessage(GetParent(self), WM_COMMAND, std::uint64_t(GetControlId()), WindowParam(self));
            }
            return true;
        default:
            return false;
    }
}
