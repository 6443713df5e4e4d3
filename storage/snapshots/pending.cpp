// Commented reports are not offered yet: none is made, stored or found, and no report has a comment.
#include <chrono>

#include "engine/definitions/notavailable.h"
#include "storage/snapshots/rptsnapshot.h"

ReportDefTag* CreateSnapshot(ReportDefTag*) {
    TellNotAvailable("Comment on Report");
    return nullptr;
}
void SaveSnapshot(ReportDefTag*) { TellNotAvailable("Saving a commented report"); }
void SaveAsNewSnapshot(ReportDefTag*, const TString&) { TellNotAvailable("Saving a commented report"); }
bool IsSnapshotAllowedForReportType(StandardReportType) { return false; }

ReportSnapshotMgr* ReportSnapshotMgr::GetInstance() {
    static ReportSnapshotMgr manager;
    return &manager;
}
ReportDefTag* ReportSnapshotMgr::OpenSnapshot(int, bool) { return nullptr; }
bool ReportSnapshotMgr::IsSnapshotOpen(int) { return false; }
std::vector<ReportSnapshotMetadata> ReportSnapshotMgr::GetVisibleSnapshots() { return {}; }
bool ReportSnapshotMgr::DeleteSnapshot(int) { return false; }
ReportSnapshotView& ReportSnapshotView::Instance() {
    static ReportSnapshotView view;
    return view;
}
void ReportSnapshotView::BringToFront() { TellNotAvailable("Commented Reports"); }

struct LoadTimer {
    using Clock = std::chrono::steady_clock;
    std::optional<Clock::time_point> started;
    Clock::duration elapsed{};
};
LoadTimer* LoadTimerInstance() {
    static LoadTimer timer;
    return &timer;
}
void LoadTimerStart(LoadTimer* timer) {
    if (timer) timer->started = LoadTimer::Clock::now();
}
bool LoadTimerStop(LoadTimer* timer) {
    if (!timer || !timer->started) return false;
    timer->elapsed = LoadTimer::Clock::now() - *timer->started;
    timer->started.reset();
    return true;
}
unsigned LoadTimerElapsedMs(LoadTimer* timer) {
    if (!timer) return 0;
    return unsigned(std::chrono::duration_cast<std::chrono::milliseconds>(timer->elapsed).count());
}
void LoadTimerRelease() { *LoadTimerInstance() = {}; }

int CFootnoteDataModelStore::GetFootnoteCount() const { return 0; }
bool CFootnoteDataModelStore::GetFootnote(int, FootnoteRecord&) const { return false; }
bool CFootnoteDataModelStore::HasChanges() const { return false; }
void FootnoteVisualCue::CueRectForCell(const RECT&, RECT& marker) { marker = {}; }
void FootnoteVisualCue::ShowAtCell(const RECT&, int, int) {}

bool CFootnoteWnd::RepositionInReport(HWND, HWND, HWND) { return false; }
void CFootnoteWnd::GetActiveCell(int& row, int& column) const { row = column = -1; }
void CFootnoteWnd::ResetActiveCell() {}
void CFootnoteWnd::GetHeaderRect(RECT& rect) const { rect = {}; }
FootnoteVisualCue* CFootnoteWnd::GetVisualCue() const { return nullptr; }
bool CFootnoteWnd::OnCommentDelete(int) { return false; }
bool CFootnoteWnd::OnCommentEdit(int) { return false; }
bool CFootnoteWnd::OnCommentSelect(int) { return false; }
bool CFootnoteWnd::OnCommentSave(int, const Util::TString&, int, int, bool, Util::TString&) { return false; }
void CFootnoteWnd::OnNewCommentCancel() {}

FootnotePane::FootnotePane(ReportDefTag*) {}
FootnotePane::~FootnotePane() = default;
int FootnotePane::Create(HWND) { return 0; }
