// Child windows of the engine: the base class, a picture button and the scroll bars.
//
// Derive from CWnd and take the messages in OnMessage; the object owns its window.
#pragma once
#include "host/windows/types.h"

class CWnd {
public:
    CWnd() = default;
    CWnd(const CWnd&) = delete;
    CWnd& operator=(const CWnd&) = delete;
    virtual ~CWnd();  // destroys the window when it still lives

    HWND GetSafeHwnd() const;  // none before CreateChild and after the window's end

    // Hidden at first; false without a parent.
    bool CreateChild(HWND parent, const RECT& inParent, int controlId, ZarnColor background = kZarnNone);
    int GetControlId() const { return control; }

protected:
    // False: the default procedure answers.
    virtual bool OnMessage(WindowsMessageTag, std::uint64_t wParam, std::int64_t lParam,
                           std::int64_t& answer);

private:
    HWND window;
    int control = 0;
};

// Flat button: text, and a picture on its right. A click sends WM_COMMAND to the parent.
class CMFCButton : public CWnd {
public:
    bool Create(HWND parent, const RECT&, int controlId, const Util::TString& title);
    void SetTitle(const Util::TString&);
    void SetImage(const Picture&);
    void Enable(bool);
    void SetMouseCursor(HINSTANCE, int cursor);

    // Takes the size of text, picture and margins, and answers it.
    RECT SizeToContent();
    int GetImageWidth() const { return image.Width(); }
    int GetImageHorzMargin() const { return 4; }
    int GetVertMargin() const { return 3; }

protected:
    bool OnMessage(WindowsMessageTag, std::uint64_t wParam, std::int64_t lParam,
                   std::int64_t& answer) override;

private:
    void Paint();
    void Redraw();
    Util::TString text;
    Picture image;
    HINSTANCE cursorModule{};
    int cursor = 0;
    bool enabled = true, pressed = false;
};

// --- scroll bars

struct ScrollBarTag;

// What the user did: 3 line up or left, 4 line down or right, 5 page up or left, 6 page down or right,
// 7 thumb moving, 8 to the start, 9 to the end, 10 thumb let go or place set (also by the mouse wheel).
// 7 and 10 carry the position, the others the bar's present one. The bar then shows what the procedure set;
// the answer is not used.
using ScrollProc = std::int64_t (*)(ScrollBarTag*, int event, std::int32_t position);

// Style 1 vertical, 0 horizontal. Hidden at first; null without a window. Deleted with its window.
ScrollBarTag* ScrollBarNew(HWND window, ScrollProc, void* refCon, int style);
void ScrollBarDelete(ScrollBarTag*);      // null allowed
void* ScrollBarGetRefCon(ScrollBarTag*);  // null for null
HWND ScrollBarGetWindow(ScrollBarTag*);

// 0 to max. A page step is the visible part, as the procedure decides.
void ScrollBarSetRange(ScrollBarTag*, std::int32_t max);

// Kept inside the range; does not call the procedure.
void ScrollBarSetPos(ScrollBarTag*, std::int32_t position, bool redraw = true);
void ScrollBarMove(ScrollBarTag*, const RECT&);
void ScrollBarShow(ScrollBarTag*, bool);

// Paler while its window is not in front; still usable.
void ScrollBarShowActive(ScrollBarTag*, bool active);

// Pixels of the desktop's style.
int ScrollBarThickness();
