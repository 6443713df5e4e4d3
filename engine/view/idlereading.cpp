// Reading ahead: while nobody does anything, the lines below the visible ones are built, so that scrolling is
// fast. All of it runs between messages, in steps that end as soon as somebody waits.
#include "engine/view/idlereading.h"

#include "engine/view/repview.h"
#include "host/foundation/platform.h"
#include "host/foundation/settings.h"
#include "host/journal/companydb.h"
#include "host/shell/companyfile.h"
#include "host/windows/messages.h"

namespace {

constexpr std::uint32_t kPause = 1000;

void StartAnew(ReportTag* view) {
    constexpr int kNone = 0x7FFFFFFF;
    view->firstReadAheadRow = view->lastReadAheadRow = kNone;
    view->readAheadCount = -1;
}

}  // namespace

bool IsReportReadAheadDisabled() {
    static const bool disabled = UtilGetPrivateProfileInt("debugging", "DisableReportsReadAhead", 0) != 0;
    return disabled;
}

RptReadAheadManager& RptReadAheadManager::Instance() {
    static RptReadAheadManager manager;
    return manager;
}

void RptReadAheadManager::DoesReportWantToReadAhead(ReportTag* view) {
    if (!view || IsReportReadAheadDisabled() || view->tree->treeKind == 0 ||
        std::ranges::count(views_, view) != 0)
        return;
    if (view->tree->hReport && view->tree->hReport->snapshotKind != kLiveReport) return;  // has all its lines
    views_.push_back(view);
    StartAnew(view);
}

void RptReadAheadManager::RemoveReport(ReportTag* view) {
    std::erase(views_, view);
    if (view) StartAnew(view);
    if (views_.empty()) Disarm();
}

bool RptReadAheadManager::OnIdle() {
    // The end of its own timer is no new idleness.
    if (GetLastMessage() == WM_TIMER) return false;
    Disarm();
    if (!views_.empty()) Arm(kPause);
    return false;
}

// Others wait for the company file while a transaction is open.
bool RptReadAheadManager::ShouldYield() {
    if (InputIsWaiting() || WZEventQueueNotEmpty()) return true;
    return MultiUserMode() && TransactionManager::IsTransactionOpen() &&
           GetTickCount() - start_ > 2 * CInternalLock::GetInternalLockDelayMs() / 3;
}

void RptReadAheadManager::Arm(std::uint32_t milliseconds) {
    timer_ = SetTimer(milliseconds, [](std::uint64_t) { Instance().Work(); });
}

void RptReadAheadManager::Disarm() {
    if (timer_ != 0) KillTimer(std::exchange(timer_, 0));
}

bool RptReadAheadManager::ReadAheadIn(HWND window) {
    const ReportDefTag* report = WindowData<ReportDefTag>(window);
    ReportTag* view = report ? report->tree.hRV : nullptr;
    if (!view || std::ranges::count(views_, view) == 0) return false;
    if (report->bits3.Has(RptBit3::Printing) || !RepViewAcceptsInput(view)) return false;
    return RepViewReadAhead(view);
}

void RptReadAheadManager::Work() {
    Disarm();
    start_ = GetTickCount();
    for (HWND window = WMFrontChildWindow(); window; window = WMNextWindow(window)) {
        if (!IsWindowVisible(window)) continue;
        if (ReadAheadIn(window) || ShouldYield()) return Arm(2 * CInternalLock::GetInternalLockDelayMs());
    }
}
