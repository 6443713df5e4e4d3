// The widgets behind registered and child windows: they show the window's picture and turn Qt's events
// into messages.
#include <QApplication>
#include <QMouseEvent>
#include <QPainter>

#include "host/windows/drawing.h"
#include "host/windows/internal/windowrecord.h"
#include "host/windows/qtbridge.h"

namespace {

std::uint64_t MouseKeys(const QSinglePointEvent& event) {
    constexpr std::uint64_t kLeftButton = 1, kShift = 4, kControl = 8;
    return (event.buttons() & Qt::LeftButton ? kLeftButton : 0) |
           (event.modifiers() & Qt::ShiftModifier ? kShift : 0) |
           (event.modifiers() & Qt::ControlModifier ? kControl : 0);
}

class Surface : public QWidget {
public:
    explicit Surface(QWidget* parent) : QWidget(parent) {
        setMouseTracking(true);
        setFocusPolicy(Qt::StrongFocus);
        setAttribute(Qt::WA_OpaquePaintEvent);
    }

protected:
    void paintEvent(QPaintEvent* event) override {
        EngineCall call;
        PaintInvalidPart(Handle());
        const WindowRecord* record = FindRecordOf(this);
        if (!record || !record->picture) return;
        QPainter painter(this);
        painter.setClipRegion(event->region());
        painter.drawImage(QPoint(0, 0), *record->picture);
    }
    void resizeEvent(QResizeEvent*) override {
        EngineCall call;
        NoteSize(Handle());
    }
    void mouseMoveEvent(QMouseEvent* event) override { Mouse(WM_MOUSEMOVE, event); }
    void mousePressEvent(QMouseEvent* event) override {
        if (event->button() == Qt::LeftButton) Mouse(WM_LBUTTONDOWN, event);
        if (event->button() == Qt::RightButton) Mouse(WM_RBUTTONDOWN, event);
    }
    void mouseReleaseEvent(QMouseEvent* event) override {
        if (event->button() == Qt::LeftButton) Mouse(WM_LBUTTONUP, event);
        if (event->button() == Qt::RightButton) Mouse(WM_RBUTTONUP, event);
    }
    void mouseDoubleClickEvent(QMouseEvent* event) override {
        constexpr std::uint32_t kDoubleClicksWanted = 8;
        const WindowRecord* record = FindRecordOf(this);
        const bool wanted = record && (record->style & kDoubleClicksWanted);
        if (event->button() == Qt::LeftButton) Mouse(wanted ? WM_LBUTTONDBLCLK : WM_LBUTTONDOWN, event);
    }
    void wheelEvent(QWheelEvent* event) override {
        constexpr int kLinesPerNotch = 3, kNotch = 120;
        const bool sideways = event->angleDelta().x() != 0 || (event->modifiers() & Qt::ShiftModifier);
        const int angle = event->angleDelta().x() != 0 ? event->angleDelta().x() : event->angleDelta().y();
        wheelAngle += angle;
        const int lines = wheelAngle * kLinesPerNotch / kNotch;
        wheelAngle -= lines * kNotch / kLinesPerNotch;
        if (lines != 0 && !ScrollByWheel(Handle(), -lines, sideways)) event->ignore();
    }
    void keyPressEvent(QKeyEvent* event) override {
        const WindowRecord* record = FindRecordOf(this);
        if (record && !record->frame) return event->ignore();  // a panel's keys are for the window around it
        // What a field on the window leaves unused is not meant for the window, except accelerators and help.
        const QWidget* holder = QApplication::focusWidget();
        const bool isOfField = holder && holder != this && isAncestorOf(holder);
        if (isOfField && !(event->modifiers() & Qt::AltModifier) && event->key() != Qt::Key_F1) return;
        EngineCall call;
        DeliverKey(Handle(), *event);
    }
    void leaveEvent(QEvent*) override { PointerLeft(); }
    // Qt does not tell a widget that the pointer went on to one inside it, such as a toolbar.
    void childEvent(QChildEvent* event) override {
        if (event->added()) event->child()->installEventFilter(this);
        if (event->removed()) event->child()->removeEventFilter(this);
    }
    bool eventFilter(QObject* child, QEvent* event) override {
        if (event->type() == QEvent::Enter && !dynamic_cast<Surface*>(child)) PointerLeft();
        return false;
    }
    void enterEvent(QEnterEvent*) override { Tell(WM_SETCURSOR); }
    void focusInEvent(QFocusEvent*) override {
        Tell(WM_SETFOCUS);
        // Behind Qt's own word that this widget has the keyboard: the last one counts.
        QMetaObject::invokeMethod(
            this, [this] { NoteSelectedCell(Handle()); }, Qt::QueuedConnection);
    }

private:
    HWND Handle() const {
        const WindowRecord* record = FindRecordOf(this);
        return record ? record->handle : HWND{};
    }
    void PointerLeft() {  // what follows the pointer ends
        constexpr Point kOutside{-1, -1};
        if (QApplication::mouseButtons() != Qt::NoButton || QWidget::mouseGrabber() == this) return;
        EngineCall call;
        SendMessage(Handle(), WM_MOUSEMOVE, 0, PointParam(kOutside));
    }
    void Tell(WindowsMessageTag message) {
        EngineCall call;
        SendMessage(Handle(), message);
    }
    void Mouse(WindowsMessageTag message, const QMouseEvent* event) {
        EngineCall call;
        const QPoint at = event->position().toPoint();
        SendMessage(Handle(), message, MouseKeys(*event), PointParam({at.x(), at.y()}));
    }

    int wheelAngle = 0;  // turned since the last whole line
};

constexpr Qt::WindowStates kArrangedStates = Qt::WindowMinimized | Qt::WindowMaximized;

class Frame : public QMdiSubWindow {
protected:
    void closeEvent(QCloseEvent* event) override {
        event->ignore();  // the procedure decides, and destroys the window itself
        // A key pressed while the dialog opened: the dialog works with the window and would end with it.
        if (QApplication::activeModalWidget()) return;
        EngineCall call;
        if (const WindowRecord* record = FindRecordOf(this)) {
            SendMessage(record->handle, WM_SYSCOMMAND, SC_CLOSE);
        }
    }
    // Escape that nothing in the window has used closes it. Reports and graphs get theirs before.
    void keyPressEvent(QKeyEvent* event) override {
        if (event->matches(QKeySequence::Cancel))
            close();
        else
            QMdiSubWindow::keyPressEvent(event);
    }
    void moveEvent(QMoveEvent* event) override {
        QMdiSubWindow::moveEvent(event);
        EngineCall call;
        const WindowRecord* record = FindRecordOf(this);
        if (record && record->shown) SendMessage(record->handle, WM_MOVE);
    }
    void changeEvent(QEvent* event) override {
        QMdiSubWindow::changeEvent(event);
        WindowRecord* record = FindRecordOf(this);
        if (event->type() != QEvent::WindowStateChange || !record || record->arranging) return;
        const auto state = Qt::WindowState((windowState() & kArrangedStates).toInt());
        if (state == record->state) return;
        EngineCall call;
        const HWND window = record->handle;
        // The window hears of the command while it still counts as what it was.
        if (state != Qt::WindowMinimized) {
            SendMessage(window, WM_SYSCOMMAND, state == Qt::WindowMaximized ? SC_MAXIMIZE : SC_RESTORE);
        }
        if ((record = FindRecord(window))) record->state = state;
    }
};

QAccessibleInterface* AccessibleSurface(const QString&, QObject* object) {
    auto* surface = dynamic_cast<Surface*>(object);
    return surface ? MakeAccessibleSurface(surface) : nullptr;
}

}  // namespace

QWidget* MakeSurface(QWidget* parent) {
    QAccessible::installFactory(AccessibleSurface);  // once; Qt knows it from then on
    return new Surface(parent);
}

QMdiSubWindow* MakeFrame(QWidget* surface) {
    auto* frame = new Frame;
    frame->setWidget(surface);
    frame->setWindowIcon(QApplication::windowIcon());
    ClientArea()->addSubWindow(frame);
    frame->hide();
    return frame;
}

void NoteSize(HWND window) {
    WindowRecord* record = FindRecord(window);
    if (!record || record->dying || !record->surface) return;
    const QSize size = record->surface->size();
    if (size == record->toldSize) return;

    constexpr std::uint32_t kRepaintOnHeight = 1, kRepaintOnWidth = 2;
    const bool wholly = (size.height() != record->toldSize.height() && (record->style & kRepaintOnHeight)) ||
                        (size.width() != record->toldSize.width() && (record->style & kRepaintOnWidth));
    const QRegion everything(QRect(QPoint(0, 0), size));
    record->invalid += wholly ? everything : everything - QRect(QPoint(0, 0), record->toldSize);
    record->toldSize = size;
    const std::uint64_t state = record->state == Qt::WindowMinimized   ? 1
                                : record->state == Qt::WindowMaximized ? 2
                                                                       : 0;
    SendMessage(window, WM_SIZE, state, PointParam({size.width(), size.height()}));
    if (!(record = FindRecord(window)) || !record->frame) return;

    MINMAXINFO limits;
    SendMessage(window, WM_GETMINMAXINFO, 0, RecordParam(&limits));
    if (!(record = FindRecord(window)) || !record->frame) return;
    const QMargins around = FrameMargins();
    record->frame->setMinimumSize(limits.minWidth + around.left() + around.right(),
                                  limits.minHeight + around.top() + around.bottom());
}

// A picture of the surface's size; what was painted stays.
static void FitPicture(WindowRecord& record) {
    const qreal scale = record.surface->devicePixelRatioF();
    const QSize size = (QSizeF(record.surface->size()) * scale).toSize().expandedTo({1, 1});
    const std::shared_ptr<QImage> old = record.picture;
    if (old && old->size() == size && old->devicePixelRatio() == scale) return;
    record.picture = std::make_shared<QImage>(size, QImage::Format_RGB32);
    record.picture->setDevicePixelRatio(scale);
    record.picture->fill(QColorOf(record.background ? record.background : kZarnBackground));
    if (old && old->devicePixelRatio() == scale) {
        QPainter(record.picture.get()).drawImage(QPoint(0, 0), *old);
    } else {
        record.invalid = record.surface->rect();
    }
}

void PaintInvalidPart(HWND window) {
    WindowRecord* record = FindRecord(window);
    if (!record || !record->ownsPicture || record->dying || record->painting || !record->redraw) return;
    FitPicture(*record);
    if (record->invalid.isEmpty()) return;

    record->painting = true;
    record->beingPainted = std::exchange(record->invalid, {}) & record->surface->rect();
    {
        GDrawUpdateDevice device(window);
        if (record->background) device.FillRect(device.GetPaintRect(), Brush(record->background));
        SendMessage(window, WM_ERASEBKGND, 0, RecordParam<GDrawDeviceType>(&device));
    }
    SendMessage(window, WM_PAINT);
    if (!(record = FindRecord(window))) return;
    record->painting = false;
    record->beingPainted = {};
}
