// Drawing: rectangles, colours, fonts and the devices that text and lines are drawn on.
//
// A window procedure draws inside WM_PAINT on a GDrawUpdateDevice, at any other time on a GDrawDevice, and
// measures without a window on a GDrawTempDevice. Colours are numbers; made colours need no release.
#pragma once
#include "host/windows/types.h"

bool IsRectEmpty(const RECT&);
bool PtInRect(const RECT&, Point);
RECT InflateRect(RECT, int dx, int dy);
RECT IntersectRect(const RECT&, const RECT&);  // empty: all zero
RECT UnionRect(const RECT&, const RECT&);      // an empty one does not count

// 64-bit product, nearest integer, halves away from zero; by 0: -1.
int MulDiv(int value, int times, int by);

// --- colours

COLORREF GlueColorToColorRef(const GlueColorTag&);  // high byte of each channel
GlueColorTag ColorRefToGlueColor(COLORREF);         // 8-bit v becomes v * 257

// Accepted, without effect: no device here is black and white by dithering.
enum class MonoColorType { Light = 0, Dark = 1 };

// Unknown numbers of the fixed palette read as black.
GlueColorTag GetZarnColor(ZarnColor);

// One colour has one number in every session; nobody owns it, so the old one needs no release.
ZarnColor CreateZarnColor(const GlueColorTag&, MonoColorType);
ZarnColor SetZarnColor(ZarnColor old, const GlueColorTag&, MonoColorType);

// The wanted colour, or black or white when it could not be read on this background.
ZarnColor ColorOfText(ZarnColor background, const GlueColorTag& wanted);

namespace WzEnumerations {
enum class PredefinedColorType { Text = 2, RedText = 5, TitleOnDark = 13, TitleOnLight = 14 };
}  // namespace WzEnumerations
GlueColorTag GetRGBForColor(WzEnumerations::PredefinedColorType);

// 5 (window background) = colour 12; others 0.
COLORREF GetSysColor(int index);

// Setting [Appearance] LightSwitchTheme, default 0.
bool IsLightSwitchThemeOn();

// --- fonts

// A font as reports store it. Faces that are not installed are drawn in a face of the same widths.
struct LOGFONTA {
    std::int32_t lfHeight = 0;  // below 0: points; above 0: line height in pixels
    std::int32_t lfWidth = 0, lfEscapement = 0, lfOrientation = 0, lfWeight = 400;
    std::uint8_t lfItalic = 0, lfUnderline = 0, lfStrikeOut = 0, lfCharSet = 0, lfOutPrecision = 0,
                 lfClipPrecision = 0, lfQuality = 0, lfPitchAndFamily = 0;
    Util::TString lfFaceName;  // 31 bytes at most when stored
    bool operator==(const LOGFONTA&) const = default;
};
using tagLOGFONTA = LOGFONTA;

// A shared value that releases itself; empty at first.
class HFONT {
public:
    explicit operator bool() const { return record != nullptr; }
    bool operator==(const HFONT&) const;

private:
    friend struct FontAccess;
    std::shared_ptr<const LOGFONTA> record;
};

// Never fails.
HFONT GDrawCreateFont(const LOGFONTA&);

// Plain interface font, and the same bold.
HFONT GDrawDefaultFont();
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

// The print service's forms of font and colour are the same.
using PRLogfont = LOGFONTA;
using PRColorRef = COLORREF;
PRLogfont LogfontToPRLogfont(const LOGFONTA&);
LOGFONTA PRLogfontToLogfont(const PRLogfont&);
PRColorRef GlueColorToPRColorRef(const GlueColorTag&);
GlueColorTag PRColorRefToGlueColor(PRColorRef);

// --- devices

enum : std::uint32_t {
    DT_CENTER = 1,
    DT_RIGHT = 2,
    DT_VCENTER = 4,
    DT_BOTTOM = 8,
    DT_SINGLELINE = 0x20,  // else line feeds break lines
    DT_NOCLIP = 0x100,
    DT_FIT = 0x200,      // a line that is too long is written in smaller letters
    DT_NOPREFIX = 0x800  // else "&" underlines the next letter
};
enum : int { kClipText = 2, kNoClipText = 4 };  // other clip modes: as 2

// Invert: drawing the same shape twice restores the picture.
enum class DrawMode { Copy = 13, Invert = 7 };

// What a shape is filled with.
class Brush {
public:
    Brush(ZarnColor color) : fill(color) {}
    Brush(const GlueColorTag& color) : fill(color) {}
    // 8 x 8 pattern, highest bit left, 1 = text colour, 0 = background.
    Brush(const std::array<std::uint8_t, 8>& rows) : fill(rows) {}
    // Repeated picture.
    Brush(const Picture& picture) : fill(picture) {}

private:
    friend class GDrawDeviceType;
    std::variant<ZarnColor, GlueColorTag, std::array<std::uint8_t, 8>, Picture> fill;
};

// A set of points, for the hit areas of graph elements.
class Region {
public:
    static Region OfRect(const RECT&);
    static Region OfPolygon(std::span<const Point>);  // winding fill
    bool IsEmpty() const;
    bool Contains(Point) const;
    void Unite(const Region&);

private:
    struct Shape;
    std::shared_ptr<const Shape> shape;
};

// What is common to all devices. A new device has the default font, colour 13 as foreground, colour 12 as
// background, transparent text, mode Copy and no clip of its own.
class GDrawDeviceType {
public:
    virtual ~GDrawDeviceType();
    GDrawDeviceType(const GDrawDeviceType&) = delete;
    GDrawDeviceType& operator=(const GDrawDeviceType&) = delete;

    // Area that must be painted: bounding box of the invalid part; else the whole surface.
    const RECT& GetPaintRect() const;

    // Printer set to greys: graphs then fill with patterns.
    bool IsMonochrome() const;

    // Dots per inch, screen 96 as a rule.
    void GetPixRatio(short& x, short& y) const;

    // Answers the former font; an empty one selects the default font.
    HFONT SelectFont(const HFONT&);

    // Pixels, 0 for an empty text.
    int TextWidth(std::string_view) const;

    // Of the letters a to z and A to Z, rounded up.
    int AvgCharWidth() const;

    // Their sum is the line height; line spacing counts as descent.
    void GetFontInfo(int& ascent, int& descent) const;

    // Text is cut at the rectangle unless DT_NOCLIP or clip mode 4 is given.
    void DrawText(std::string_view, const RECT&, std::uint32_t format, int clipMode = kClipText);
    void SetTextColor(COLORREF);

    // Foreground: text, lines, frames. Background: patterns. Both answer the former one;
    // kZarnNone changes nothing.
    ZarnColor SetFG(ZarnColor);
    ZarnColor SetBG(ZarnColor);

    // Lines are 1 pixel wide unless given; both end points are drawn.
    void Line(Point from, Point to, int width = 1);

    void FrameRect(const RECT&);
    void FillRect(const RECT&, const Brush&);
    void FillRoundRect(const RECT&, double corner, const Brush&);
    void FrameRoundRect(const RECT&, int cornerWidth, int cornerHeight, COLORREF);
    void Polygon(std::span<const Point>, const Brush& fill, ZarnColor frame);  // kZarnNone: no frame
    void DrawPicture(const Picture&, Point);  // an empty picture draws nothing
    void SetDrawMode(DrawMode);

    // Narrows the clip.
    void ClipTo(const RECT&);

    // Gives the saved things back when it ends, which must be before the device does.
    class Saved {
    public:
        ~Saved();

    private:
        friend class GDrawDeviceType;
        struct State;
        explicit Saved(std::unique_ptr<State>);
        std::unique_ptr<State> state;
    };
    enum class Keep { Clip, Everything };  // Everything: clip, font, colours, mode
    [[nodiscard]] std::unique_ptr<Saved> Save(Keep);

protected:
    struct Canvas;
    explicit GDrawDeviceType(std::unique_ptr<Canvas>);
    std::unique_ptr<Canvas> canvas;
};

// Only inside WM_PAINT; the clip is the invalid part.
class GDrawUpdateDevice : public GDrawDeviceType {
public:
    explicit GDrawUpdateDevice(HWND);
};

// Draws on a shown window at any time. What it drew stays until the area is made invalid and painted again.
class GDrawDevice : public GDrawDeviceType {
public:
    explicit GDrawDevice(HWND);
};

// Measures, draws nothing visible.
class GDrawTempDevice : public GDrawDeviceType {
public:
    GDrawTempDevice();
};

// A page of a running print job, made by host/output.
struct PrintPage;
using PrintDC = PrintPage*;

// Draws in the printer's dots; (0, 0) is the corner of the paper.
class GDrawNativeDevice : public GDrawDeviceType {
public:
    explicit GDrawNativeDevice(PrintDC);
};

// Fills with a run from one colour to the other.
void LsDrawRect(GDrawDeviceType&, const RECT&, ZarnColor top, ZarnColor bottom);

// Text half-way between its colour and the background.
void DrawTextGray(GDrawDeviceType&, std::string_view, const RECT&, std::uint32_t format,
                  ZarnColor background);

// Centred, at most 13 x 13. 0 nothing; 2 check mark; 4 asterisk (marked as cleared, not yet reconciled);
// 5 small flash (matched with the bank).
void DrawCheckInRect(GDrawDeviceType&, const RECT&, int kind);

// A tooltip's box and its text.
void ShowBobRect(GDrawDeviceType&, const RECT&);
void ShowBobText(GDrawDeviceType&, const RECT&, std::string_view);
