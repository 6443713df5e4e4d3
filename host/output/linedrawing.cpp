#include "host/output/internal/linedrawing.h"

#include <QPainter>

#include "host/foundation/fittext.h"
#include "host/foundation/qttexts.h"
#include "host/output/internal/printunits.h"
#include "host/windows/pictures.h"
#include "host/windows/qtbridge.h"

namespace {

constexpr double kHairline = kDotsPerInch * 0.5 / 72, kRuleGap = kDotsPerInch * 1.6 / 72;
const QColor kShade(240, 243, 247), kGrid(200, 200, 200), kNegative(204, 0, 0), kRule(70, 70, 70);

bool IsNumber(const PrintValue& value, PrintAlign align) {
    return AmountOf(value) != nullptr || std::holds_alternative<std::int64_t>(value.value) ||
           align >= kAlignAmount;
}

bool IsGrid(PrintBorder border) { return border >= kGridInner && border <= kGridLastTotal; }
bool HasSubtotalRule(PrintBorder border) {
    return border == kSubtotalRule || border == kGridInnerTotal || border == kGridFirstTotal ||
           border == kGridLastTotal;
}

class Cell {
public:
    Cell(const LineDrawing& line, const PrintCell& itsLayout, const PrintValue& itsValue, std::int32_t x)
        : drawing(line),
          layout(itsLayout),
          value(itsValue),
          metrics(line.fonts.Metrics(itsLayout.font)),
          box(Dots(line.left + x), Dots(line.top), Dots(itsLayout.width), Dots(itsLayout.height)) {}

    void Draw(double ascent) const {
        if (layout.border == kShadedLine) drawing.painter.fillRect(box, kShade);
        const Util::TString words = PrintedText(value, layout, drawing.formats);
        if (!words.IsEmpty()) DrawValue(ToQt(drawing.wraps ? words : ConvertCRLFToSpaces(words)), ascent);
        DrawBorder();
    }

private:
    void DrawValue(const QString& text, double ascent) const {
        QPainter& painter = drawing.painter;
        painter.setFont(drawing.fonts.Font(layout.font));
        painter.setPen(Ink());
        if (layout.kind == kValueGlyph) {
            DrawGlyph(Util::TString(text.toStdString()));
        } else if (IsNumber(value, layout.align)) {
            DrawNumber(text, ascent);
        } else if (drawing.wraps) {
            painter.drawText(box, Alignment() | Qt::AlignTop | Qt::TextWordWrap, text);
        } else {
            DrawText(text, ascent);
        }
    }

    QColor Ink() const {
        const BalType* amount = AmountOf(value);
        const bool red = amount && amount->IsNegative() && (drawing.formats.options & kPrintRedNegatives);
        return red ? kNegative : ToQColor(layout.colour);
    }

    int Alignment() const {
        if (layout.align == kAlignCentre) return Qt::AlignHCenter;
        return layout.align == kAlignRight ? Qt::AlignRight : Qt::AlignLeft;
    }

    // Column widths come from the screen, whose letters are a little narrower: a text may be squeezed before
    // a part of it is left out.
    void DrawText(const QString& text, double ascent) const {
        constexpr double kNarrowest = 0.88;
        QString shown = text;
        double natural = metrics.horizontalAdvance(text);
        if (natural > box.width()) {
            shown = ToQt(FitText(FromQt(text), box.width() / kNarrowest, [&](const Util::TString& part) {
                return metrics.horizontalAdvance(ToQt(part));
            }));
            natural = metrics.horizontalAdvance(shown);
        }
        const double width = std::min(natural, box.width());
        const double spare = box.width() - width;
        const double indent = layout.align == kAlignCentre  ? spare / 2
                              : layout.align == kAlignRight ? spare
                                                            : 0;
        DrawSqueezed(shown, natural, box.left() + indent, ascent, width);
        DrawComment(box.left() + indent + width, ascent);
    }

    // Figures stand right, the digits of all signs below each other. One that is too wide is drawn narrower:
    // an amount is never cut.
    void DrawNumber(const QString& text, double ascent) const {
        const double end = box.right() - RoomForSign(text);
        const double natural = metrics.horizontalAdvance(text), width = std::min(natural, end - box.left());
        DrawSqueezed(text, natural, end - width, ascent, width);
        DrawComment(end, ascent);
    }

    // `natural`: the width that the text has by itself.
    void DrawSqueezed(const QString& text, double natural, double x, double ascent, double width) const {
        const QPointF at(x, box.top() + ascent);
        QPainter& painter = drawing.painter;
        if (natural <= width) return painter.drawText(at, text);
        painter.save();
        painter.translate(at);
        painter.scale(width / natural, 1.0);
        painter.drawText(QPointF(0, 0), text);
        painter.restore();
    }

    double RoomForSign(const QString& text) const {
        const int style = drawing.formats.international.negativeStyle;
        if (style == 2 || text.endsWith(')') || text.endsWith('-')) return 0;
        return metrics.horizontalAdvance(style == 0 ? ')' : '-');
    }

    void DrawComment(double x, double ascent) const {
        constexpr double kSmaller = 0.65;
        if (value.comment <= 0) return;
        QPainter& painter = drawing.painter;
        QFont small = painter.font();
        small.setPixelSize(std::max(1, int(small.pixelSize() * kSmaller)));
        painter.setFont(small);
        painter.drawText(QPointF(x, box.top() + ascent * kSmaller), QString::number(value.comment));
    }

    void DrawGlyph(const Util::TString& text) const {
        const int height = int(metrics.ascent());  // a gap keeps it from the barcode below
        const Picture barcode = DictionaryBitmaps(text, 1);
        if (barcode.IsEmpty()) return;
        const double module = std::min(box.width() / barcode.Width(), kDotsPerInch / 96.0);
        QPainter& painter = drawing.painter;
        painter.save();
        painter.translate(box.topLeft());
        painter.scale(module, height);
        painter.drawPixmap(0, 0, PixmapOf(barcode, 1.0));
        painter.restore();
    }

    void DrawBorder() const {
        QPainter& painter = drawing.painter;
        painter.setPen(QPen(kRule, kHairline));
        if (layout.border == kTitleRule) return DrawRule(box.bottom() - kRuleGap);
        if (HasSubtotalRule(layout.border)) DrawRule(BelowText());
        if (layout.border == kTotalRule) {
            DrawRule(BelowText());
            DrawRule(BelowText() + kRuleGap);
        }
    }

    double BelowText() const { return box.top() + metrics.ascent() + metrics.descent() + kHairline; }
    void DrawRule(double at) const {
        drawing.painter.drawLine(QPointF(box.left(), at), QPointF(box.right(), at));
    }

    const LineDrawing& drawing;
    const PrintCell& layout;
    const PrintValue& value;
    const QFontMetricsF& metrics;
    const QRectF box;
};

}  // namespace

QColor ToQColor(COLORREF color) {
    return QColor(int(color & 0xFF), int(color >> 8 & 0xFF), int(color >> 16 & 0xFF));
}

void ForCellsOnStrip(const PrintLineValues& line, const PrintLineLayout& layout,
                     const std::function<void(std::size_t, std::int32_t)>& visit) {
    const std::size_t count = std::min(line.cells.size(), layout.cells.size());
    const std::size_t frozen = std::min<std::size_t>(line.frozenCells, count);
    for (std::size_t cell = 0; cell < frozen; ++cell) visit(cell, layout.cells[cell].x);
    const std::size_t first = std::max<std::size_t>(line.stripFirst, frozen);
    if (first >= count) return;
    const std::int32_t start = frozen < count ? layout.cells[frozen].x : 0;
    const std::int32_t shift = layout.cells[first].x - start;
    for (std::size_t cell = first; cell < std::min<std::size_t>(line.stripEnd, count); ++cell) {
        visit(cell, layout.cells[cell].x - shift);
    }
}

std::int32_t LineHeightOf(const PrintLineLayout& layout) {
    std::int32_t height = 0;
    for (const PrintCell& cell : layout.cells) height = std::max(height, cell.height);
    return height;
}

// Boxes around all cells of the line. The lines stand in the middle of the gaps, so that those of all rows
// meet; a title that runs over empty cells is not crossed.
static void DrawGrid(const LineDrawing& drawing, const PrintLineValues& line, const PrintLineLayout& layout) {
    const double top = Dots(drawing.top), bottom = Dots(drawing.top + LineHeightOf(layout));
    const std::size_t count = layout.cells.size();
    const std::int32_t gap =
        count < 2 ? 0 : layout.cells[count - 1].x - layout.cells[count - 2].x - layout.cells[count - 2].width;
    const double half = Dots(std::max(0, gap)) / 2;
    double end = 0;
    std::vector<double> edges;
    ForCellsOnStrip(line, layout, [&](std::size_t cell, std::int32_t x) {
        const double start = Dots(drawing.left + x);
        if (edges.empty()) {
            edges.push_back(Dots(drawing.left) - half);
        } else if (start > end) {
            edges.push_back(start - half);
        }
        end = std::max(end, start + Dots(layout.cells[cell].width));
    });
    if (edges.empty()) return;
    edges.push_back(end + half);
    drawing.painter.setPen(QPen(kGrid, kHairline));
    for (const double edge : edges) drawing.painter.drawLine(QPointF(edge, top), QPointF(edge, bottom));
    for (const double y : {top, bottom}) {
        drawing.painter.drawLine(QPointF(edges.front(), y), QPointF(edges.back(), y));
    }
}

void DrawCells(const LineDrawing& drawing, const PrintLineValues& line, const PrintLineLayout& layout) {
    double ascent = 0, right = 0;  // all texts of a line stand on one base line
    ForCellsOnStrip(line, layout, [&](std::size_t cell, std::int32_t x) {
        ascent = std::max(ascent, drawing.fonts.Metrics(layout.cells[cell].font).ascent());
        right = std::max(right, Dots(x + layout.cells[cell].width));
    });
    if (line.shaded) {
        const QRectF ground(Dots(drawing.left), Dots(drawing.top), right, Dots(LineHeightOf(layout)));
        drawing.painter.fillRect(ground, kShade);
    }
    ForCellsOnStrip(line, layout, [&](std::size_t cell, std::int32_t x) {
        Cell(drawing, layout.cells[cell], line.cells[cell], x).Draw(ascent);
    });
    const bool boxed =
        std::ranges::any_of(layout.cells, [](const PrintCell& cell) { return IsGrid(cell.border); });
    if (boxed) DrawGrid(drawing, line, layout);
}
