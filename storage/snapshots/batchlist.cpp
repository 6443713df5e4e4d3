#include "storage/snapshots/batchlist.h"

#include "storage/snapshots/rptsnapshot.h"

namespace {

constexpr int kFullYear = 2;

// Dates are stored in one fixed form and shown in the user's.
TString ShownDate(const TString& stored) {
    DateType32 date;
    return StringToDateFormat(stored, kDateIso, date) ? DateToString(date, kFullYear) : TString();
}

std::unique_ptr<FOBinderVoidStar> ReadOnly(SnapshotBatchEntry* entry, TString SnapshotBatchEntry::*text) {
    using Setter = CBFunctor2wRet<const TString&, CBFunctor0, std::int32_t>;
    return std::make_unique<FOBinder<TString>>(Setter(), CBFunctor0wRet<TString>(entry, text));
}

}  // namespace

std::int32_t SnapshotBatchEntry::SetSelectedFlag(const bool& on, CBFunctor0) {
    selected = on;
    return 0;
}

CProcessReportSnapshots::CProcessReportSnapshots(const bool* stop) { Fill(stop); }

void CProcessReportSnapshots::Fill(const bool* stop) {
    for (const ReportSnapshotMetadata& record : ReportSnapshotMgr::GetInstance()->GetVisibleSnapshots()) {
        if (stop && *stop) return;
        entries.push_back(MakeEntry(record));
    }
}

std::unique_ptr<SnapshotBatchEntry> CProcessReportSnapshots::MakeEntry(const ReportSnapshotMetadata& record) {
    auto entry = std::make_unique<SnapshotBatchEntry>();
    entry->name = record.name;
    entry->createdDate = DateToString(DateAndTimeToDate(record.createdTime), kFullYear);
    entry->fromDate = ShownDate(record.fromDateText);
    entry->toDate = ShownDate(record.toDateText);
    entry->snapshotID = record.id;
    return entry;
}

std::unique_ptr<FOBinderVoidStar> CreateSelectedBinder(SnapshotBatchEntry* entry) {
    using Setter = CBFunctor2wRet<const bool&, CBFunctor0, std::int32_t>;
    return std::make_unique<FOBinder<bool>>(Setter(entry, &SnapshotBatchEntry::SetSelectedFlag),
                                            CBFunctor0wRet<bool>(entry, &SnapshotBatchEntry::selected));
}
std::unique_ptr<FOBinderVoidStar> CreateReportIdBinder(SnapshotBatchEntry* entry) {
    return ReadOnly(entry, &SnapshotBatchEntry::name);
}
std::unique_ptr<FOBinderVoidStar> CreateGroupTitleBinder(SnapshotBatchEntry* entry) {
    return ReadOnly(entry, &SnapshotBatchEntry::createdDate);
}
std::unique_ptr<FOBinderVoidStar> CreateEntityTextBinder(SnapshotBatchEntry* entry) {
    return ReadOnly(entry, &SnapshotBatchEntry::fromDate);
}
std::unique_ptr<FOBinderVoidStar> CreateReportTitleBinder(SnapshotBatchEntry* entry) {
    return ReadOnly(entry, &SnapshotBatchEntry::toDate);
}
