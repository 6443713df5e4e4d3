/*
 * Runs the queue through which posted messages, tasks and timer ticks reach the engine one at a
 * time. Enqueue adds an entry and WakePump asks Qt for one Pump, which delivers the front entry
 * inside an EngineCall; the end of that call wakes the pump again while there is more to do. The
 * count of open EngineCalls is the gate: above 0 nothing is delivered. SendMessage bypasses the
 * queue and calls the window's procedure directly.
 */
#include "host/windows/messages.h"

#include <QApplication>
#include <QTimer>
#include <deque>

#include "host/foundation/platform.h"
#include "host/windows/drawing.h"
#include "host/windows/internal/windowrecord.h"
#include "host/windows/qtbridge.h"

namespace {

struct Waiting {
    std::function<void()> work;
    WindowsMessageTag message;
    std::uint64_t timer = 0;  // 0: posted
};

std::deque<Waiting> queue;
std::map<std::uint64_t, std::unique_ptr<QTimer>> timers;
std::function<bool(std::int32_t)> idleHandler;
// Goes to the next idle call. It is -1 once the handler has answered false, until a delivery or a
// new handler sets it to 0.
std::int32_t idleCount = 0;
int openCalls = 0;
bool pumpComes = false;
WindowsMessageTag lastMessage{};
double callBegan = 0;

void WakePump();

// Delivers one thing that waits, or one idle call when nothing does.
void Pump() {
    // Cleared before the work, or the end of the call below could not ask for the next Pump.
    pumpComes = false;
    if (openCalls > 0) return;  // the call's end wakes the pump again
    EngineCall call;
    if (!queue.empty()) {
        // Taken out of the queue before it runs, because the work may post more or deliver entries
        // itself.
        const Waiting next = std::move(queue.front());
        queue.pop_front();
        lastMessage = next.message;
        idleCount = 0;
        next.work();
        return;  // more, or the idle handler, comes with the end of this call
    }
    // A handler that answers true, true, false is called with 0, 1 and 2, then rests.
    if (idleHandler && idleCount >= 0) idleCount = idleHandler(idleCount) ? idleCount + 1 : -1;
}

bool AnythingToDo() { return !queue.empty() || (idleHandler && idleCount >= 0); }

void WakePump() {
    // One Pump on its way is enough, and during a call it would deliver nothing. Without an
    // application the work simply stays in the queue.
    if (pumpComes || openCalls > 0 || !qApp) return;
    pumpComes = true;
    QTimer::singleShot(0, qApp, Pump);
}

void Enqueue(Waiting waiting) {
    queue.push_back(std::move(waiting));
    WakePump();
}

bool IsTickWaiting(std::uint64_t timer) {
    return std::ranges::any_of(queue, [=](const Waiting& w) { return w.timer == timer; });
}

}  // namespace

std::int64_t SendMessage(HWND window, WindowsMessageTag message, std::uint64_t wParam, std::int64_t lParam) {
    const WindowRecord* record = FindRecord(window);
    if (!record) return 0;
    const MessageProcedure procedure = record->procedure;  // the window may end inside the call
    return procedure(window, message, wParam, lParam);
}

void GluePostMessage(HWND window, WindowsMessageTag message, std::uint64_t wParam, std::int64_t lParam) {
    // The window is looked up on delivery, so a message to one that has ended does nothing.
    Enqueue({[=] { SendMessage(window, message, wParam, lParam); }, message});
}

void PostTask(std::function<void()> task) { Enqueue({std::move(task), WindowsMessageTag{}}); }

void DeliverWaiting() {
    // The count is taken at the start: if three entries wait and each posts another, three are
    // delivered and three remain. The test for an empty queue keeps Pump from making an idle call
    // here.
    for (std::size_t count = queue.size(); count > 0 && openCalls == 0 && !queue.empty(); --count) Pump();
}

std::int64_t PointParam(Point at) {
    // The low half holds x and the high half y. Going through 32 unsigned bits keeps a negative x
    // out of y's half: (-1, 2) becomes 0x2FFFFFFFF, and ParamPoint restores both signs.
    return std::int64_t(std::uint32_t(at.x)) | std::int64_t(std::uint64_t(std::uint32_t(at.y)) << 32);
}
Point ParamPoint(std::int64_t value) {
    return {std::int32_t(std::uint64_t(value) & 0xFFFFFFFFu), std::int32_t(std::uint64_t(value) >> 32)};
}
std::int64_t WindowParam(HWND window) { return window.id; }
HWND ParamWindow(std::int64_t value) { return HWND{std::uint32_t(value)}; }

std::uint64_t SetTimer(std::uint32_t milliseconds, std::function<void(std::uint64_t id)> tick) {
    static std::uint64_t lastId = 0;
    const std::uint64_t id = ++lastId;
    auto timer = std::make_unique<QTimer>();
    const auto shared = std::make_shared<const decltype(tick)>(std::move(tick));  // it may remember something
    QObject::connect(timer.get(), &QTimer::timeout, [id, shared] {
        // At most one tick per timer waits, so a long call does not pile them up.
        if (IsTickWaiting(id)) return;
        const auto run = [id, shared] {
            const auto work = shared;  // the tick may kill its timer
            // A tick that was already waiting when its timer was killed is dropped here.
            if (timers.contains(id)) (*work)(id);
        };
        Enqueue({run, WM_TIMER, id});
    });
    timer->start(int(milliseconds));
    timers.emplace(id, std::move(timer));
    return id;
}

void KillTimer(std::uint64_t id) {
    const auto found = timers.find(id);
    if (found == timers.end()) return;
    // Qt deletes the timer later, but its id leaves the map at once, which is what silences it.
    found->second.release()->deleteLater();
    timers.erase(found);
}

WindowsMessageTag GetLastMessage() { return lastMessage; }
bool WZEventQueueNotEmpty() { return !queue.empty(); }

bool InputIsWaiting() {
    constexpr double kSlice = 0.05;  // seconds; there is no dependable test for waiting input
    return Util::SecondsSinceStart() - callBegan >= kSlice;
}

void SetIdleHandler(std::function<bool(std::int32_t)> handler) {
    idleHandler = std::move(handler);
    idleCount = 0;
    if (idleHandler) WakePump();
}

EngineCall::EngineCall() {
    // Only the outermost call starts the clock that InputIsWaiting reads; nested ones do not
    // extend the time.
    if (openCalls++ == 0) callBegan = Util::SecondsSinceStart();
}

EngineCall::~EngineCall() {
    if (--openCalls == 0 && AnythingToDo()) WakePump();
}

void ProcessPendingMessages() {
    do {
        QCoreApplication::sendPostedEvents();
        // Qt's processEvents does not carry out deferred deletions by itself, so they are sent
        // explicitly.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QCoreApplication::processEvents();
    } while (openCalls == 0 && AnythingToDo());
}

std::int64_t DefaultProcedure(HWND window, WindowsMessageTag message, std::uint64_t wParam, std::int64_t) {
    static const std::map<WindowsMessageTag, const char*> kClipboard = {
        {WM_CUT, "cut"}, {WM_COPY, "copy"}, {WM_PASTE, "paste"}, {WM_UNDO, "undo"}};
    switch (message) {
        case WM_CLOSE:
            GlueDisposeWindow(window);
            break;
        case WM_SYSCOMMAND:
            // Goes through the window's own procedure, which can treat closing in its own way.
            if (wParam == SC_CLOSE) SendMessage(window, WM_CLOSE);
            if (wParam == SC_MAXIMIZE) ShowWindow(window, ShowMode::Maximized);
            if (wParam == SC_RESTORE) ShowWindow(window, ShowMode::Restore);
            break;
        case WM_KEYDOWN:
            if (const short key = NavigationKey(wParam))
                return SendMessage(window, kMsgKey, std::uint64_t(key));
            break;
        case WM_CUT:
        case WM_COPY:
        case WM_PASTE:
        case WM_UNDO:
            // Text fields have these as slots; other widgets do not know them.
            if (QWidget* field = QApplication::focusWidget()) {
                const char* slot = kClipboard.at(message);
                // The lookup needs the full signature, "copy()", while invokeMethod takes the bare
                // name.
                if (field->metaObject()->indexOfSlot((std::string(slot) + "()").c_str()) >= 0) {
                    return QMetaObject::invokeMethod(field, slot);
                }
            }
            break;
        default:
            break;
    }
    return 0;
}
