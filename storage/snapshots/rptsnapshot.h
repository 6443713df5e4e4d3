// Commented reports: a report frozen with its data, and the comments on its cells.
//
// CreateSnapshot copies a live report into a window of its own; SaveSnapshot keeps it in the company file,
// where ReportSnapshotMgr finds it again. Whatever happens to the books, its figures stay as they were.
#pragma once
#include "engine/manager/windowcommands.h"
#include "engine/report/rptdef.h"
#include "host/foundation/platform.h"
#include "host/output/snapshotstore.h"
#include "host/shell/notifications.h"
#include "storage/snapshots/footnotepane.h"

struct CNotifyReportWindowClosing;

class badSnapshotExcep : public std::exception {};            // a stored report cannot be read
class userCancelledSnapshotExcep : public std::exception {};  // while its lines were captured

// ---- Making one

bool IsSnapshotAllowedForReportType(StandardReportType type);
// Answers the commented report, which belongs to its window. Null: refused, cancelled or failed.
ReportDefTag* CreateSnapshot(ReportDefTag* report);
// The frozen copy alone, which is the caller's. Null: the user was told. Throws userCancelledSnapshotExcep.
ReportDefTag* CloneReport(ReportDefTag* live);
// Gives a frozen report its window, which owns it then. False: there is none, and the report is gone.
[[nodiscard]] bool ShowSnapshot(ReportDefTag* report, TString& title, bool show);
TString GetReportCfgPath();  // of the file that tells from how many rows on the user is asked

// ---- Storing it. Failures are told to the user; the report then has no id, or its comments count as
// changed.

// Asks for a name the first time; later only the comments are stored.
void SaveSnapshot(ReportDefTag* report);
// Without a question. A stored report stays as it is, and the window belongs to the new one.
void SaveAsNewSnapshot(ReportDefTag* report, const TString& name);

// Payload: this stored report was added, changed or deleted.
struct CNotifyReportSnapshot {
    std::int32_t id;
};

// The stored commented reports of the open company file, which of them are open here, and the locks that keep
// other users off these. Ask for the instance before each use: that brings its list up to date.
class ReportSnapshotMgr : CNotify<CNotifyReportWindowClosing>, CNotify<CNotifySystemClosingDataSaved> {
public:
    static ReportSnapshotMgr* GetInstance();

    // False: not listed; the record stays as it was, creator and id become 0.
    bool FindSnapshot(std::int32_t id, ReportSnapshotMetadata& record) const;
    bool FindSnapshotByName(const TString& name, std::uint16_t& creator, std::int32_t& id) const;
    // Those that the current user may open and print.
    std::vector<ReportSnapshotMetadata> GetVisibleSnapshots() const;
    bool IsCreatedByCurrentUser(std::int32_t id) const;
    bool IsSnapshotOpen(std::int32_t id) const;  // in a window of this program, also a hidden one
    void ReplaceSnapshotInList(const ReportSnapshotMetadata& record);

    // Null: not listed, or the user was told why not. A report that is open already comes to the front, so
    // who opens one only to print it ends it only when IsSnapshotOpen said no before. Never throws.
    ReportDefTag* OpenSnapshot(std::int32_t id, bool show);

    static constexpr short kGoOn = 51, kCancelled = 52;
    // Asks for the name of the report `id`, 0 for a new one. `replaced`: the user's other report of that
    // name, which is to go when this one is stored; else 0.
    short CanSaveSnapshot(TString& name, std::int32_t id, std::int32_t& replaced);
    // The replaced report goes in the same step, or not at all.
    [[nodiscard]] Util::Status AddNewSnapshot(const TString& name, StandardReportType type,
                                              const DateCritTag& dates, ReportDefTag* report,
                                              std::int32_t replaced = 0);
    // Tells the user. True: the name is taken, ask for another.
    static bool HandleSaveFailed(const Util::Status& status, const TString& name);

    bool RenameSnapshot(std::int32_t id);  // asks for the name; false: another user has the report
    bool DeleteSnapshot(std::int32_t id);  // false: it is still there, and the user was told why

private:
    ReportSnapshotMgr() = default;
    static bool IsVisible(const ReportSnapshotMetadata& record);
    void Notify(const CNotifyReportWindowClosing* closing) override;
    void Notify(const CNotifySystemClosingDataSaved*) override;

    // None: another user holds it, and this one was told. Without other users the lock is an idle one.
    std::optional<CFeatureLock> Lock(std::int32_t id) const;
    std::optional<CFeatureLock> LockForDeleting(std::int32_t id) const;
    void Keep(std::int32_t id, ReportDefTag* report, const CFeatureLock& lock);
    void Forget(std::int32_t id);
    void TakeAsStored(const ReportSnapshotMetadata& record, ReportDefTag* report);
    void RemoveFromList(std::int32_t id);
    [[nodiscard]] Util::Status StoreInPlaceOf(std::int32_t replaced,
                                              const std::function<Util::Status()>& store);

    struct OpenWindow {
        ReportDefTag* report;
        CFeatureLock lock;
    };
    std::map<std::int32_t, OpenWindow> open_;
    std::vector<ReportSnapshotMetadata> list_;
    bool loaded_ = false;
};

// ---- Measures how long a report takes to open; one for the process.

struct LoadTimer;
LoadTimer* LoadTimerInstance();
void LoadTimerStart(LoadTimer* timer);
bool LoadTimerStop(LoadTimer* timer);  // false: it was not running
unsigned LoadTimerElapsedMs(LoadTimer* timer);
void LoadTimerRelease();
