#pragma once
#include "host/windows/types.h"
// base of the engine's child windows and of the panels below
class CWnd {
public:
    virtual ~CWnd();  // destroys the window when it still lives
    HWND GetSafeHwnd() const;
    // hidden at first; false without a parent
    bool CreateChild(HWND parent, const RECT& inParent, int controlId, ZarnColor background = kZarnNone);
    int GetControlId() const;

protected:
    // false: default procedure
    virtual bool OnMessage(WindowsMessageTag, std::uint64_t wParam, std::int64_t lParam,
                           std::int64_t& answer);
};
class CMFCButton : public CWnd {  // flat button: text, picture on its right
public:
    // a click sends WM_COMMAND to the parent
    bool Create(HWND parent, const RECT&, int controlId, const Util::TString& title);
    void SetTitle(const Util::TString&);
    void SetImage(const Picture&);
    void Enable(bool);
    void SetMouseCursor(HINSTANCE, int cursor);
    // takes the size of text, picture and margins; answers it
    RECT SizeToContent();
    // margins 4 and 3
    int GetImageWidth() const;
    int GetImageHeight() const;
    int GetImageHorzMargin() const;
    int GetVertMargin() const;
};

struct ScrollBarTag;
// the answer is not used
using ScrollProc = std::int64_t (*)(ScrollBarTag*, int event, std::int32_t position);
// 1 vertical, 0 horizontal; hidden; null without a window
ScrollBarTag* ScrollBarNew(HWND window, ScrollProc, void* refCon, int style);
void ScrollBarDelete(ScrollBarTag*);      // null allowed; otherwise deleted with its window
void* ScrollBarGetRefCon(ScrollBarTag*);  // null for null
HWND ScrollBarGetWindow(ScrollBarTag*);
// 0 to max, one page step = the visible part as the procedure decides
void ScrollBarSetRange(ScrollBarTag*, std::int32_t max);
// kept inside the range; does not call the procedure
void ScrollBarSetPos(ScrollBarTag*, std::int32_t position, bool redraw = true);
void ScrollBarMove(ScrollBarTag*, const RECT&);
void ScrollBarShow(ScrollBarTag*, bool);
// paler while its window is not in front; still usable
void ScrollBarShowActive(ScrollBarTag*, bool active);
// pixels of the desktop's style; host/shell copies it into the metrics record
int ScrollBarThickness();
