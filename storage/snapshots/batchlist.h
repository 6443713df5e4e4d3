// The stored commented reports as rows of the form that processes several reports at once.
//
// The rows are made once, when the form is built; later changes of the stored reports do not reach them.
#pragma once
#include "host/forms/binder.h"
#include "host/output/snapshotstore.h"

struct SnapshotBatchEntry {
    bool selected = false;  // the row's check box
    Util::TString name, createdDate, fromDate, toDate;
    std::int32_t snapshotID = -1;  // for ReportSnapshotMgr::OpenSnapshot

    std::int32_t SetSelectedFlag(const bool& on, CBFunctor0 caller);  // always 0
};

class CProcessReportSnapshots {
public:
    // One entry for each report that the current user may see; none when `*stop` is set. Null is allowed.
    explicit CProcessReportSnapshots(const bool* stop);
    virtual ~CProcessReportSnapshots() = default;

    std::vector<std::unique_ptr<SnapshotBatchEntry>> entries;
    SnapshotBatchEntry currentRow;  // for binders of no row

private:
    void Fill(const bool* stop);
    static std::unique_ptr<SnapshotBatchEntry> MakeEntry(const ReportSnapshotMetadata& record);
};

// The fields 0 to 4 of the table. Only the first can be changed; the entry must outlive its binders.
std::unique_ptr<FOBinderVoidStar> CreateSelectedBinder(SnapshotBatchEntry* entry);
std::unique_ptr<FOBinderVoidStar> CreateReportIdBinder(SnapshotBatchEntry* entry);     // name
std::unique_ptr<FOBinderVoidStar> CreateGroupTitleBinder(SnapshotBatchEntry* entry);   // created date
std::unique_ptr<FOBinderVoidStar> CreateEntityTextBinder(SnapshotBatchEntry* entry);   // from
std::unique_ptr<FOBinderVoidStar> CreateReportTitleBinder(SnapshotBatchEntry* entry);  // to
