#pragma once
#include "host/windows/types.h"
bool IsRectEmpty(const RECT&);
bool PtInRect(const RECT&, Point);
RECT InflateRect(RECT, int dx, int dy);
RECT IntersectRect(const RECT&, const RECT&);
RECT UnionRect(const RECT&, const RECT&);
// 64-bit product, nearest integer, halves away from zero; by 0: -1
int MulDiv(int value, int times, int by);
COLORREF GlueColorToColorRef(const GlueColorTag&);  // high byte of each channel
GlueColorTag ColorRefToGlueColor(COLORREF);         // 8-bit v becomes v * 257

// accepted, without effect: no device here is black and white by dithering
enum class MonoColorType { Light = 0, Dark = 1 };
GlueColorTag GetZarnColor(ZarnColor);
GlueColorTag GetZarnColor(int palette, ZarnColor);  // palette is always 0
ZarnColor CreateZarnColor(const GlueColorTag&, MonoColorType);
// the new number; old needs no release
ZarnColor SetZarnColor(ZarnColor old, const GlueColorTag&, MonoColorType);
ZarnColor DuplicateZarnColor(ZarnColor);  // the same number
void DestroyZarnColor(ZarnColor);         // nothing
// wanted, or black or white when it could not be read
ZarnColor ColorOfText(ZarnColor background, const GlueColorTag& wanted);
namespace WzEnumerations {
enum class PredefinedColorType { Text = 2, RedText = 5, TitleOnDark = 13, TitleOnLight = 14 };
}
GlueColorTag GetRGBForColor(WzEnumerations::PredefinedColorType);
COLORREF GetSysColor(int index);  // 5 (window background) = colour 12; others 0
// setting [Appearance] LightSwitchTheme, default 0
bool IsLightSwitchThemeOn();
// also tagLOGFONTA; all of it is stored with reports
struct LOGFONTA {
    std::int32_t lfHeight = 0;  // below 0: points; above 0: line height in pixels
    std::int32_t lfWidth = 0, lfEscapement = 0, lfOrientation = 0, lfWeight = 400;
    std::uint8_t lfItalic = 0, lfUnderline = 0, lfStrikeOut = 0, lfCharSet = 0, lfOutPrecision = 0,
                 lfClipPrecision = 0, lfQuality = 0, lfPitchAndFamily = 0;
    Util::TString lfFaceName;  // 31 bytes at most when stored
    bool operator==(const LOGFONTA&) const = default;
};
using tagLOGFONTA = LOGFONTA;
// shared value, releases itself; empty at first
class HFONT {
public:
    explicit operator bool() const;
    bool operator==(const HFONT&) const;
};
// never fails; also in place of CreateFontIndirectA
HFONT GDrawCreateFont(const LOGFONTA&);
HFONT GDrawDefaultFont();  // plain interface font
HFONT GetZarnFontBold();   // the same, bold
Util::TString GetPlainFontFace();
short GetFontMetricsPlain();  // line height of the plain font in pixels

struct FontMetrics {  // order as stored; measured by the engine
    int closeParen = 0, nine = 0, symbol1 = 0, symbol2 = 0, lineHeight = 0, currency = 0, percent = 0,
        minus = 0, descent = 0, averageWidth = 0;
    bool operator==(const FontMetrics&) const = default;
};
struct WZFontTAG {
    HFONT font;
    LOGFONTA logFont;
    GlueColorTag color;
    ZarnColor colorId = 0;
    FontMetrics metrics;
    std::int32_t further = 0;
};

// the print service's forms are the same
using PRLogfont = LOGFONTA;
using PRColorRef = COLORREF;
PRLogfont LogfontToPRLogfont(const LOGFONTA&);
LOGFONTA PRLogfontToLogfont(const PRLogfont&);
PRColorRef GlueColorToPRColorRef(const GlueColorTag&);
GlueColorTag PRColorRefToGlueColor(PRColorRef);
enum : std::uint32_t {
    DT_CENTER = 1,
    DT_RIGHT = 2,
    DT_VCENTER = 4,
    DT_BOTTOM = 8,
    DT_SINGLELINE = 0x20,
    DT_NOCLIP = 0x100,
    DT_NOPREFIX = 0x800
};
enum : int { kClipText = 2, kNoClipText = 4 };  // other clip modes: as 2
// Invert: drawing the same shape twice restores the picture
enum class DrawMode { Copy = 13, Invert = 7 };

class Brush {  // value
public:
    Brush(ZarnColor);
    Brush(const GlueColorTag&);
    // 8 x 8 pattern, highest bit left, 1 = text colour, 0 = background
    Brush(const std::array<std::uint8_t, 8>& rows);
    Brush(const Picture&);  // repeated picture
};
class Region {  // value: hit areas of graph elements
public:
    // winding fill
    static Region OfRect(const RECT&);
    static Region OfEllipse(const RECT&);
    static Region OfPolygon(std::span<const Point>);
    bool IsEmpty() const;
    bool Contains(Point) const;
    void Unite(const Region&);
};

// base; not copied. A new device has the default font, colour 13 as foreground,
class GDrawDeviceType {
    // colour 12 as background, transparent text, mode Copy, no clip of its own
public:
    virtual ~GDrawDeviceType();
    // what it is
    // area that must be painted: bounding box of the invalid part; else the whole surface
    const RECT& GetPaintRect() const;
    // printer set to greys: graphs then fill with patterns
    bool IsMonochrome() const;
    void GetPixRatio(short& x, short& y) const;  // dots per inch, screen 96 as a rule
    // text
    // the former font; an empty one selects the default font
    HFONT SelectFont(const HFONT&);
    int TextWidth(std::string_view) const;  // pixels, 0 for an empty text
    int AvgCharWidth() const;               // of the letters a to z and A to Z, rounded up
    // their sum is the line height; line spacing counts as descent
    void GetFontInfo(int& ascent, int& descent) const;
    void DrawText(std::string_view, const RECT&, std::uint32_t format, int clipMode = kClipText);
    void SetTextColor(COLORREF);
    // fills the text's box with the background colour first
    void SetOpaqueText(bool);
    // colours and lines: 1 pixel wide unless given
    ZarnColor SetFG(ZarnColor);                      // text, lines, frames; the former one
    ZarnColor SetBG(ZarnColor);                      // background of opaque text and of patterns
    void Line(Point from, Point to, int width = 1);  // both end points are drawn
    // the same with a remembered point
    void MoveTo(Point);
    void LineTo(Point);
    void FrameRect(const RECT&);
    void FillRect(const RECT&, const Brush&);
    void FillRoundRect(const RECT&, double corner, const Brush&);
    void FrameRoundRect(const RECT&, int cornerWidth, int cornerHeight, COLORREF);
    // frame kZarnNone: no frame
    void Polygon(std::span<const Point>, const Brush& fill, ZarnColor frame);
    void DrawPicture(const Picture&, Point);  // an empty picture draws nothing
    void SetDrawMode(DrawMode);
    // clip and state
    void ClipTo(const RECT&);  // narrows the clip
    // gives the saved things back when it ends, before the device does
    class Saved {
    public:
        ~Saved();
    };
    enum class Keep { Clip, Everything };  // Everything: clip, font, colours, mode
    [[nodiscard]] std::unique_ptr<Saved> Save(Keep);
};
// only inside WM_PAINT; the clip is the invalid part
class GDrawUpdateDevice : public GDrawDeviceType {
public:
    explicit GDrawUpdateDevice(HWND);
};
// draws on a shown window at any time
class GDrawDevice : public GDrawDeviceType {
public:
    explicit GDrawDevice(HWND);
};
// measures, draws nothing visible
class GDrawTempDevice : public GDrawDeviceType {
public:
    GDrawTempDevice();
};
// a page of a running print job, made by host/output (WprGetPrintDC)
struct PrintPage;
using PrintDC = PrintPage*;
// printer's dots, (0, 0) = corner of the paper
class GDrawNativeDevice : public GDrawDeviceType {
public:
    explicit GDrawNativeDevice(PrintDC);
};

// runs from one colour to the other
void LsDrawRect(GDrawDeviceType&, const RECT&, ZarnColor top, ZarnColor bottom);
// half-way between text and background
void DrawTextGray(GDrawDeviceType&, std::string_view, const RECT&, std::uint32_t format,
                  ZarnColor background);
// centred, at most 13 x 13
void DrawCheckInRect(GDrawDeviceType&, const RECT&, int kind);
// tooltip box: fill 255, 255, 225, frame colour 27
void ShowBobRect(GDrawDeviceType&, const RECT&);
// black, 5 right of and 3 below the box's corner
void ShowBobText(GDrawDeviceType&, const RECT&, std::string_view);
