// Drawing devices: one painter each, on a window's picture, on nothing, or on a printed page.
#include <QPainter>
#include <QPainterPath>

#include "host/windows/drawing.h"
#include "host/windows/internal/fontaccess.h"
#include "host/windows/internal/windowrecord.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"

// The painter is borrowed: whoever makes the page keeps it alive as long as the page and the
// devices on it are used.
struct PrintPage {
    QPainter* painter;
    int dotsPerInch;
    bool greys;
};

PrintDC MakePrintPage(QPainter& painter, int dotsPerInch, bool greys) {
    return new PrintPage{&painter, dotsPerInch, greys};
}

// Deletes the record alone; the painter stays with its owner.
void ReleasePrintPage(PrintDC page) { delete page; }

namespace {

// What Keep::Everything saves.
struct Look {
    HFONT font;
    ZarnColor foreground = kZarnText, background = kZarnBackground;
    QColor text = QColorOf(kZarnText);
    DrawMode mode = DrawMode::Copy;
};

// The engine's colours have 16 bits a channel and Qt's 8, so the upper byte is taken: 0xFFFF
// becomes 255.
QColor ToQColor(const GlueColorTag& color) {
    return QColor(color.red >> 8, color.green >> 8, color.blue >> 8);
}

// Each byte is one row and its highest bit the leftmost pixel, so a row of 0x80 gives the colour
// for ones at x = 0 and the colour for zeros at the other seven places.
QBrush PatternBrush(const std::array<std::uint8_t, 8>& rows, const QColor& ones, const QColor& zeros) {
    QImage tile(8, 8, QImage::Format_RGB32);
    for (int y = 0; y < 8; ++y) {
        for (int x = 0; x < 8; ++x)
            tile.setPixelColor(x, y, rows[std::size_t(y)] >> (7 - x) & 1 ? ones : zeros);
    }
    return QBrush(tile);
}

// Slanted edges are smoothed for a scope. Lines run through the middle of pixels, so upright ones stay sharp.
struct SmoothEdges {
    explicit SmoothEdges(QPainter& itsPainter) : painter(itsPainter) {
        // The saved state also covers pen and brush, so what a caller sets while this object lives
        // is undone with it.
        painter.save();
        painter.setRenderHint(QPainter::Antialiasing);
        painter.translate(0.5, 0.5);
    }
    ~SmoothEdges() { painter.restore(); }
    QPainter& painter;
};

// Centring wins when both it and right alignment are asked for. The vertical flags count for
// single lines alone; other text starts at the top. Unless DT_NOPREFIX is given, an ampersand
// marks the access letter and is not drawn itself.
int TextFlags(std::uint32_t format, int clipMode) {
    int flags = format & DT_CENTER ? Qt::AlignHCenter : format & DT_RIGHT ? Qt::AlignRight : Qt::AlignLeft;
    if (format & DT_SINGLELINE) {
        flags |= format & DT_VCENTER ? Qt::AlignVCenter : format & DT_BOTTOM ? Qt::AlignBottom : Qt::AlignTop;
        flags |= Qt::TextSingleLine;
    }
    if ((format & DT_NOCLIP) || clipMode == kNoClipText) flags |= Qt::TextDontClip;
    if (!(format & DT_NOPREFIX)) flags |= Qt::TextShowMnemonic;
    return flags;
}

// The smallest one can still be read.
QFont FontThatFits(QFont font, const QString& text, int width) {
    constexpr int kSmallest = 8;
    // Measures again after each pixel taken off and stops at 8 even if the text is still too wide;
    // DrawText then shortens the text itself. A font that starts at 8 or below is left as it is.
    while (font.pixelSize() > kSmallest && QFontMetrics(font).horizontalAdvance(text) > width)
        font.setPixelSize(font.pixelSize() - 1);
    return font;
}

}  // namespace

// What a device draws with. The painter is either its own, on a picture, or the one of a printed
// page, and comparing it with own tells the two apart. Because it may point into this very object,
// a canvas must stay where it was made. The order of the fields matters too: they end in reverse,
// so the painter finishes before the pixels go.
struct GDrawDeviceType::Canvas {
    std::shared_ptr<QImage> picture;  // kept alive while it is drawn on
    QImage alias;                     // the same pixels, so that several devices may draw at once
    QPainter own;
    QPainter* painter = &own;
    int dotsPerInch = GetScreenDpi();
    bool greys = false;
    RECT paintRect;
    HWND shownOn;  // copied to the screen when the device ends
    Look look;
    QFontMetrics metrics{QFont()};

    void DrawOn(std::shared_ptr<QImage> target) {
        picture = std::move(target);
        alias = QImage(picture->bits(), picture->width(), picture->height(), picture->bytesPerLine(),
                       picture->format());
        // With the ratio copied, drawing goes on in logical coordinates although the picture may
        // hold more pixels.
        alias.setDevicePixelRatio(picture->devicePixelRatio());
        own.begin(&alias);
    }
    // An empty handle stands for the default font. Painter and metrics get the same font at the
    // same resolution; if one were changed alone, TextWidth would no longer agree with what
    // DrawText draws.
    void UseFont(const HFONT& font) {
        look.font = font ? font : GDrawDefaultFont();
        const QFont drawn = FontAtDpi(*FontAccess::Record(look.font), dotsPerInch);
        painter->setFont(drawn);
        metrics = QFontMetrics(drawn);
    }
    void UseMode(DrawMode mode) {
        look.mode = mode;
        painter->setCompositionMode(mode == DrawMode::Invert ? QPainter::RasterOp_SourceXorDestination
                                                             : QPainter::CompositionMode_SourceOver);
    }
    // Inverting draws in white: exclusive or with white turns every pixel over.
    QColor Ink(const QColor& color) const {
        return look.mode == DrawMode::Invert ? QColor(Qt::white) : color;
    }
    QColor Foreground() const { return Ink(QColorOf(look.foreground)); }
};

static std::unique_ptr<QImage> NoPicture() { return std::make_unique<QImage>(1, 1, QImage::Format_RGB32); }

GDrawDeviceType::GDrawDeviceType(std::unique_ptr<Canvas> made) : canvas(std::move(made)) {
    // Without a window's picture or a page there is no active painter yet. One pixel is enough to
    // let such a device measure text and take drawing calls without effect on the screen.
    if (!canvas->painter->isActive()) canvas->DrawOn(NoPicture());
    canvas->UseFont({});
}

GDrawDeviceType::~GDrawDeviceType() {
    // Pairs with the save in GDrawNativeDevice, so the shared painter goes back to the page as it
    // was found.
    if (canvas->painter != &canvas->own) canvas->painter->restore();
    // Asks for a later repaint from the changed picture. A GDrawUpdateDevice leaves the handle
    // empty and asks for none.
    if (QWidget* widget = WidgetOf(canvas->shownOn)) widget->update();
}

const RECT& GDrawDeviceType::GetPaintRect() const { return canvas->paintRect; }
bool GDrawDeviceType::IsMonochrome() const { return canvas->greys; }
void GDrawDeviceType::GetPixRatio(short& x, short& y) const { x = y = short(canvas->dotsPerInch); }

HFONT GDrawDeviceType::SelectFont(const HFONT& font) {
    const HFONT former = canvas->look.font;
    canvas->UseFont(font);
    return former;
}

int GDrawDeviceType::TextWidth(std::string_view text) const {
    return text.empty() ? 0
                        : canvas->metrics.horizontalAdvance(QString::fromUtf8(text.data(), int(text.size())));
}

int GDrawDeviceType::AvgCharWidth() const {
    static const QString kLetters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
    const int count = int(kLetters.size());
    // Rounds up: with 52 letters a total of 364 gives 7 and 365 already gives 8.
    return (canvas->metrics.horizontalAdvance(kLetters) + count - 1) / count;
}

void GDrawDeviceType::GetFontInfo(int& ascent, int& descent) const {
    ascent = canvas->metrics.ascent();
    // The space between lines is counted as part of the descent, so ascent + descent is the
    // distance from one line to the next.
    descent = canvas->metrics.lineSpacing() - ascent;
}

void GDrawDeviceType::DrawText(std::string_view text, const RECT& area, std::uint32_t format, int clipMode) {
    if (text.empty()) return;
    const QString shown = QString::fromUtf8(text.data(), int(text.size()));
    const int flags = TextFlags(format, clipMode);
    QPainter& painter = *canvas->painter;
    // The shapes leave their own pen in the painter, so the text colour is set anew for each text.
    painter.setPen(canvas->Ink(canvas->look.text));
    const int width = area.right - area.left;
    if (!(format & DT_FIT) || canvas->metrics.horizontalAdvance(shown) <= width)
        return painter.drawText(ToQRect(area), flags, shown);
    const QFont usual = painter.font(), smaller = FontThatFits(usual, shown, width);
    // The smaller font goes straight to the painter, past the look and the metrics, and the usual
    // one is put back below. Eliding changes nothing when the smaller font was enough.
    painter.setFont(smaller);
    painter.drawText(ToQRect(area), flags, QFontMetrics(smaller).elidedText(shown, Qt::ElideRight, width));
    painter.setFont(usual);
}

void GDrawDeviceType::SetTextColor(COLORREF color) {
    canvas->look.text = ToQColor(ColorRefToGlueColor(color));
}

ZarnColor GDrawDeviceType::SetFG(ZarnColor color) {
    const ZarnColor former = canvas->look.foreground;
    // Asking with kZarnNone changes nothing and is the way to read the present colour. Any other
    // value replaces the text colour as well, including one given by SetTextColor.
    if (color == kZarnNone) return former;
    canvas->look.foreground = color;
    canvas->look.text = QColorOf(color);
    return former;
}

ZarnColor GDrawDeviceType::SetBG(ZarnColor color) {
    const ZarnColor former = canvas->look.background;
    if (color != kZarnNone) canvas->look.background = color;
    return former;
}

void GDrawDeviceType::Line(Point from, Point to, int width) {
    const bool straight = from.x == to.x || from.y == to.y;
    if (straight) {  // exact to the pixel, whatever the width
        const QPoint start(std::min(from.x, to.x), std::min(from.y, to.y));
        const QPoint end(std::max(from.x, to.x), std::max(from.y, to.y));
        // Both end points belong to the line. From (2, 5) to (9, 5) with width 3, before is 1 and
        // the bar starts at (2, 4), 8 wide and 3 high. With an even width the extra row or column
        // lies below or to the right.
        const int before = (width - 1) / 2;
        const bool upright = from.x == to.x && from.y != to.y;
        const QRect bar = upright ? QRect(start.x() - before, start.y(), width, end.y() - start.y() + 1)
                                  : QRect(start.x(), start.y() - before, end.x() - start.x() + 1, width);
        canvas->painter->fillRect(bar, canvas->Foreground());
        return;
    }
    const SmoothEdges smooth(*canvas->painter);
    canvas->painter->setPen(QPen(canvas->Foreground(), width));
    canvas->painter->drawLine(from.x, from.y, to.x, to.y);
}

void GDrawDeviceType::FrameRect(const RECT& r) {
    if (IsRectEmpty(r)) return;
    canvas->painter->setPen(canvas->Foreground());
    canvas->painter->setBrush(Qt::NoBrush);
    // A one-pixel pen covers one column and one row more than the size given to drawRect. Taking 1
    // off keeps the frame inside the rectangle, whose right and bottom no longer belong to it.
    canvas->painter->drawRect(r.left, r.top, r.right - r.left - 1, r.bottom - r.top - 1);
}

// Turns whichever of the four kinds a brush holds into a Qt brush. The two colours matter for the
// 8 by 8 pattern alone, where they paint the set and the cleared bits.
static QBrush Filling(const std::variant<ZarnColor, GlueColorTag, std::array<std::uint8_t, 8>, Picture>& fill,
                      const QColor& ones, const QColor& zeros) {
    if (const auto* number = std::get_if<ZarnColor>(&fill)) return QColorOf(*number);
    if (const auto* color = std::get_if<GlueColorTag>(&fill)) return ToQColor(*color);
    if (const auto* rows = std::get_if<std::array<std::uint8_t, 8>>(&fill))
        return PatternBrush(*rows, ones, zeros);
    return QBrush(PixmapOf(std::get<Picture>(fill), 1.0));
}

void GDrawDeviceType::FillRect(const RECT& r, const Brush& brush) {
    const QBrush filling = Filling(brush.fill, canvas->look.text, QColorOf(canvas->look.background));
    canvas->painter->fillRect(ToQRect(r),
                              canvas->look.mode == DrawMode::Invert ? QBrush(Qt::white) : filling);
}

void GDrawDeviceType::FillRoundRect(const RECT& r, double corner, const Brush& brush) {
    canvas->painter->setPen(Qt::NoPen);
    canvas->painter->setBrush(Filling(brush.fill, canvas->look.text, QColorOf(canvas->look.background)));
    canvas->painter->setRenderHint(QPainter::Antialiasing);
    canvas->painter->drawRoundedRect(ToQRect(r), corner, corner);
    // Smoothing is switched off again because frames and straight lines drawn later count on hard
    // edges.
    canvas->painter->setRenderHint(QPainter::Antialiasing, false);
}

void GDrawDeviceType::FrameRoundRect(const RECT& r, int cornerWidth, int cornerHeight, COLORREF color) {
    canvas->painter->setPen(canvas->Ink(ToQColor(ColorRefToGlueColor(color))));
    canvas->painter->setBrush(Qt::NoBrush);
    // The corners come as full width and height of the ellipse, while Qt wants radii: 8 becomes 4.
    canvas->painter->drawRoundedRect(ToQRect(r).adjusted(0, 0, -1, -1), cornerWidth / 2.0,
                                     cornerHeight / 2.0);
}

void GDrawDeviceType::Polygon(std::span<const Point> corners, const Brush& fill, ZarnColor frame) {
    QPolygon polygon;
    for (const Point corner : corners) polygon << QPoint(corner.x, corner.y);
    // A printer's dots are too small for a frame or a pattern to be seen.
    const int dots = canvas->painter == &canvas->own ? 1 : std::max(1, canvas->dotsPerInch / 96);
    // On a page of 600 dots per inch, dots is 600 / 96 = 6, so the frame is 3 dots wide and each
    // pixel of a pattern covers 6 by 6 dots. On a picture both are 1.
    const QPen pen(canvas->Ink(QColorOf(frame)), std::max(1, dots / 2));
    QBrush filling = Filling(fill.fill, canvas->look.text, QColorOf(canvas->look.background));
    filling.setTransform(QTransform::fromScale(dots, dots));
    // Has to come before pen and brush are set, so that its end takes them back along with the
    // shift by half a pixel.
    const SmoothEdges smooth(*canvas->painter);
    canvas->painter->setPen(frame == kZarnNone ? QPen(Qt::NoPen) : pen);
    canvas->painter->setBrush(filling);
    canvas->painter->drawPolygon(polygon, Qt::WindingFill);
}

void GDrawDeviceType::DrawPicture(const Picture& picture, Point at) {
    if (picture.IsEmpty()) return;
    // A canvas without an alias draws on a page. There, at 600 dots per inch, the scale is 6.25
    // and a picture 100 wide covers 625 dots. On a window with ratio 2 the pixmap is made at twice
    // the size but still covers 100 logical units.
    const double scale =
        canvas->alias.isNull() ? canvas->dotsPerInch / 96.0 : canvas->alias.devicePixelRatio();
    const QPixmap drawn = PixmapOf(picture, scale);
    const double size = canvas->alias.isNull() ? scale : 1.0;  // printed pictures grow with the resolution
    canvas->painter->drawPixmap(
        QRect(at.x, at.y, qRound(picture.Width() * size), qRound(picture.Height() * size)), drawn);
}

void GDrawDeviceType::SetDrawMode(DrawMode mode) { canvas->UseMode(mode); }
// Clips can only become narrower this way; an area is widened again when a Saved from before the
// call ends.
void GDrawDeviceType::ClipTo(const RECT& r) { canvas->painter->setClipRect(ToQRect(r), Qt::IntersectClip); }

// --- saved state

struct GDrawDeviceType::Saved::State {
    // A reference, so a Saved has to end before the device it came from.
    Canvas& canvas;
    Keep keep;
    bool clipped;
    QRegion clip;
    Look look;
};

GDrawDeviceType::Saved::Saved(std::unique_ptr<State> made) : state(std::move(made)) {}

GDrawDeviceType::Saved::~Saved() {
    state->canvas.painter->setClipRegion(state->clip);
    // Setting a region switches clipping on, so the flag has to follow it. In the other order a
    // painter that had no clip before would be left with an empty one and draw nothing.
    state->canvas.painter->setClipping(state->clipped);
    if (state->keep == Keep::Clip) return;
    state->canvas.look = state->look;
    // Font and mode also live in the painter and the metrics, so copying the look is not enough
    // for them. The colours are read from the look at each drawing call.
    state->canvas.UseFont(state->look.font);
    state->canvas.UseMode(state->look.mode);
}

std::unique_ptr<GDrawDeviceType::Saved> GDrawDeviceType::Save(Keep keep) {
    QPainter& painter = *canvas->painter;
    return std::unique_ptr<Saved>(new Saved(std::make_unique<Saved::State>(
        Saved::State{*canvas, keep, painter.hasClipping(), painter.clipRegion(), canvas->look})));
}

// --- the four kinds of device

GDrawUpdateDevice::GDrawUpdateDevice(HWND window)
    : GDrawDeviceType([window] {
          auto made = std::make_unique<Canvas>();
          const WindowRecord* record = FindRecord(window);
          if (!record || !record->picture) return made;
          made->DrawOn(record->picture);
          // Drawing outside the region that is being painted has no effect, and paintRect is the
          // box around that region.
          made->own.setClipRegion(record->beingPainted);
          made->paintRect = ToRECT(record->beingPainted.boundingRect());
          return made;
      }()) {}

GDrawDevice::GDrawDevice(HWND window)
    : GDrawDeviceType([window] {
          auto made = std::make_unique<Canvas>();
          const WindowRecord* record = FindRecord(window);
          if (!record || !record->picture) return made;
          made->DrawOn(record->picture);
          made->paintRect = GetClientRect(window);
          made->shownOn = window;
          return made;
      }()) {}

GDrawTempDevice::GDrawTempDevice() : GDrawDeviceType(std::make_unique<Canvas>()) {}

GDrawNativeDevice::GDrawNativeDevice(PrintDC page)
    : GDrawDeviceType([page] {
          auto made = std::make_unique<Canvas>();
          if (!page) return made;
          // Keeps font, clip and mode of this device from reaching the next one on the same page;
          // the destructor restores them.
          page->painter->save();
          made->painter = page->painter;
          made->dotsPerInch = page->dotsPerInch;
          made->greys = page->greys;
          made->paintRect = ToRECT(page->painter->viewport());
          return made;
      }()) {}

// --- compound shapes

static ZarnColor Between(const GlueColorTag& from, const GlueColorTag& to, int part, int whole) {
    // Works in signed numbers, so a channel may fall as well as rise. Half way from 0 to 65535
    // (part 1 of 2) gives 32767.
    const auto mix = [=](int a, int b) { return std::uint16_t(a + (b - a) * part / whole); };
    return CreateZarnColor({mix(from.red, to.red), mix(from.green, to.green), mix(from.blue, to.blue)},
                           MonoColorType::Dark);
}

void LsDrawRect(GDrawDeviceType& device, const RECT& r, ZarnColor top, ZarnColor bottom) {
    const int height = r.bottom - r.top;
    for (int y = 0; y < height; ++y) {
        // Dividing by height - 1 lets the last row reach the bottom colour exactly: three rows are
        // mixed at 0, 1/2 and 2/2. A single row divides by 1 and shows the top colour.
        const ZarnColor color = Between(GetZarnColor(top), GetZarnColor(bottom), y, std::max(1, height - 1));
        device.FillRect({r.left, r.top + y, r.right, r.top + y + 1}, Brush(color));
    }
}

void DrawTextGray(GDrawDeviceType& device, std::string_view text, const RECT& area, std::uint32_t format,
                  ZarnColor background) {
    const auto saved = device.Save(GDrawDeviceType::Keep::Everything);
    // The text gets the colour half way between foreground and background. The background is not
    // painted, so the caller has to name the one that is already there.
    const ZarnColor foreground = device.SetFG(kZarnNone);
    device.SetFG(Between(GetZarnColor(foreground), GetZarnColor(background), 1, 2));
    device.DrawText(text, area, format);
}

void DrawCheckInRect(GDrawDeviceType& device, const RECT& area, int kind) {
    constexpr int kLargest = 13, kCheckMark = 2, kAsterisk = 4, kFlash = 5;
    // The mark is a centred square of at most 13. In an area of 20 by 16 from 0, 0 it starts at 3,
    // 1, and place 5, 10 lands on 8, 11. Smaller areas shrink the places along with the mark.
    const int size = std::min({kLargest, area.right - area.left, area.bottom - area.top});
    const int x = (area.left + area.right - size) / 2, y = (area.top + area.bottom - size) / 2;
    // Places in thirteenths of the mark.
    const auto at = [=](int px, int py) { return Point{x + px * size / kLargest, y + py * size / kLargest}; };
    if (kind == kCheckMark) {
        device.Line(at(2, 7), at(5, 10), 2);
        device.Line(at(5, 10), at(11, 2), 2);
    } else if (kind == kAsterisk) {
        device.Line(at(6, 2), at(6, 10));
        device.Line(at(2, 4), at(10, 8));
        device.Line(at(2, 8), at(10, 4));
    } else if (kind == kFlash) {
        const std::array<Point, 6> flash = {at(8, 0), at(3, 7), at(6, 7), at(4, 12), at(10, 5), at(7, 5)};
        // SetFG is called here just to read the foreground, which fills the shape; there is no
        // frame.
        device.Polygon(flash, Brush(device.SetFG(kZarnNone)), kZarnNone);
    }
}

void ShowBobRect(GDrawDeviceType& device, const RECT& area) {
    const auto saved = device.Save(GDrawDeviceType::Keep::Everything);
    device.FillRect(area, Brush(ColorRefToGlueColor(0xE1FFFF)));
    device.SetFG(kZarnFrame);
    device.FrameRect(area);
}

void ShowBobText(GDrawDeviceType& device, const RECT& area, std::string_view text) {
    const auto saved = device.Save(GDrawDeviceType::Keep::Everything);
    device.SetTextColor(0);
    // The text keeps 5 pixels from the left edge and 3 from the top, and an ampersand in it is
    // shown as such.
    device.DrawText(text, {area.left + 5, area.top + 3, area.right, area.bottom}, DT_NOPREFIX);
}
