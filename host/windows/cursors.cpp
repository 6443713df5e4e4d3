// Cursors by number, drawn by code like the pictures.
#include <QApplication>
#include <QCursor>
#include <QPainter>

#include "host/windows/pictures.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"

namespace {

constexpr int kSize = 24;

// The handle is drawn after the glass with a thicker pen, and its end at 20 plus half the pen
// stays inside the 24 pixels of the pixmap.
void Magnifier(QPainter& p, const QColor& line, const QColor& glass) {
    p.setBrush(glass);
    p.setPen(QPen(line, 2));
    p.drawEllipse(QPointF(9, 9), 6, 6);
    p.setPen(QPen(line, 3, Qt::SolidLine, Qt::RoundCap));
    p.drawLine(QPointF(14, 14), QPointF(20, 20));
}
void DarkMagnifier(QPainter& p) { Magnifier(p, QColor(40, 40, 40), QColor(255, 255, 255, 120)); }
void LightMagnifier(QPainter& p) { Magnifier(p, QColor(240, 240, 240), QColor(0, 0, 0, 120)); }

void ArrowWithQuestion(QPainter& p, const QColor& line, const QColor& fill) {
    static const QPointF kArrow[] = {{1, 1}, {1, 15}, {5, 11}, {8, 17}, {10, 16}, {7, 10}, {12, 10}};
    p.setPen(line);
    p.setBrush(fill);
    p.drawPolygon(kArrow, int(std::size(kArrow)));
    QFont font = p.font();
    font.setPixelSize(13);
    font.setBold(true);
    p.setFont(font);
    p.setPen(line);
    p.drawText(QPointF(14, 13), "?");
}
void DarkHelp(QPainter& p) { ArrowWithQuestion(p, Qt::black, Qt::white); }
void LightHelp(QPainter& p) { ArrowWithQuestion(p, Qt::white, Qt::black); }

struct NumberedCursor {
    int number;
    Qt::CursorShape shape;
    void (*paint)(QPainter&);  // null: the desktop's own shape
    int hotX, hotY;
};
// The hot spot is given in pixels of the pixmap: 9, 9 is the middle of the magnifier's glass and
// 1, 1 the tip of the arrow. Rows without a paint function do not use theirs.
constexpr NumberedCursor kCursors[] = {
    {1000, Qt::SplitHCursor, nullptr, 0, 0},       {1001, Qt::ArrowCursor, DarkMagnifier, 9, 9},
    {1002, Qt::ArrowCursor, LightMagnifier, 9, 9}, {1003, Qt::ClosedHandCursor, nullptr, 0, 0},
    {1004, Qt::OpenHandCursor, nullptr, 0, 0},     {1005, Qt::PointingHandCursor, nullptr, 0, 0},
    {1006, Qt::ArrowCursor, DarkHelp, 1, 1},       {1007, Qt::ArrowCursor, LightHelp, 1, 1},
};

// The first row with the number decides; a number that is not in the table gives the plain arrow.
QCursor CursorOf(int number) {
    for (const NumberedCursor& cursor : kCursors) {
        if (cursor.number != number) continue;
        if (!cursor.paint) return cursor.shape;
        QPixmap pixmap(kSize, kSize);
        // A new pixmap has undefined contents, so it has to be cleared before anything is drawn.
        pixmap.fill(Qt::transparent);
        QPainter painter(&pixmap);
        painter.setRenderHint(QPainter::Antialiasing);
        cursor.paint(painter);
        // Painting has to end before the pixmap is handed to the cursor.
        painter.end();
        return QCursor(pixmap, cursor.hotX, cursor.hotY);
    }
    return Qt::ArrowCursor;
}

QCursor StandardCursor(int number) { return number == 3 ? Qt::WaitCursor : Qt::ArrowCursor; }

// The cursor is set on the widget that lies under the pointer at this moment and stays with it
// until another is set. Nothing happens when no widget is found there.
void SetUnderPointer(const QCursor& cursor) {
    if (QWidget* widget = WidgetOf(HandleOf(QApplication::widgetAt(QCursor::pos()))))
        widget->setCursor(cursor);
}

}  // namespace

void GCursorSetCursor(HINSTANCE, int cursor) { SetUnderPointer(CursorOf(cursor)); }
void GCursorSetStdCursor(int cursor) { SetUnderPointer(StandardCursor(cursor)); }

// Qt stacks override cursors, so locks may be nested: each one pushes its cursor here and its
// destructor takes the topmost off again.
GCursorLockStdCursor::GCursorLockStdCursor(int cursor) {
    QApplication::setOverrideCursor(StandardCursor(cursor));
}
GCursorLockStdCursor::~GCursorLockStdCursor() { QApplication::restoreOverrideCursor(); }
