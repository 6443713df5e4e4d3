#include "host/output/snapshotstore.h"

#include "host/journal/change.h"

namespace {

using Util::Status;

constexpr const char* kNameTaken = "-196";

Status NameTaken() {
    Status status(-1, "A commented report with this name exists already.");
    status.SetAttribute("DMExtendedError", kNameTaken);
    return status;
}

Status NotStored() { return Status(-1, "The commented report could not be stored."); }
Status NotFound() { return Status(-1, "This commented report no longer exists."); }

// There are a few hundred names at most, and letter case is a matter of the users' language.
bool IsNameTaken(const ReportSnapshotMetadata& record) {
    DBMgr::Statement names("SELECT id, name FROM abmc_report_snapshot_metadata");
    while (names.Step()) {
        if (names.Int(0) != record.id && Util::CompareStrings(names.Text(1), record.name) == 0) return true;
    }
    return false;
}

// Parameters 1 to 12 of both statements below.
void BindRecord(DBMgr::Statement& statement, const ReportSnapshotMetadata& record) {
    statement.BindAll(record.name, record.reportType, record.dateRangeText, record.fromDateText,
                      record.toDateText, record.dataSize, record.compressedSize, record.commentSize,
                      record.createdBy, record.modifiedBy, record.createdTime, record.modifiedTime);
}

Status UpdateRecord(const ReportSnapshotMetadata& record) {
    if (IsNameTaken(record)) return NameTaken();
    DBMgr::Statement update(
        "UPDATE abmc_report_snapshot_metadata SET name = ?1, report_type = ?2, date_range = ?3, "
        "from_date = ?4, to_date = ?5, data_size = ?6, compressed_size = ?7, comment_size = ?8, "
        "created_by = ?9, modified_by = ?10, created_time = ?11, modified_time = ?12 WHERE id = ?13");
    BindRecord(update, record);
    update.Bind(13, record.id);
    const int changed = update.Run();
    return changed == 1 ? Status() : changed == 0 ? NotFound() : NotStored();
}

bool InsertBlob(std::int32_t id, std::span<const std::byte> blob) {
    return DBMgr::Statement("INSERT INTO abmc_report_snapshot_data (id, report) VALUES (?1, ?2)", id, blob)
               .Run() == 1;
}

bool PutComments(std::int32_t id, const Util::TString& commentXml) {
    return DBMgr::Statement(
               "INSERT OR REPLACE INTO abmc_report_snapshot_comments (id, comment_xml) VALUES (?1, ?2)", id,
               commentXml)
               .Run() == 1;
}

}  // namespace

Status ReportSnapshotAdapter::AddSnapshot(ReportSnapshotMetadata& record, std::span<const std::byte> blob,
                                          const Util::TString& commentXml) {
    if (blob.size() != record.compressedSize || commentXml.Length() + 1 != record.commentSize) {
        return Status(-4, "The sizes of the commented report do not match.");
    }
    std::int32_t id = 0;
    const Status status = StoreChange([&]() -> Status {
        if (IsNameTaken(record)) return NameTaken();
        DBMgr::Statement insert(
            "INSERT INTO abmc_report_snapshot_metadata (name, report_type, date_range, from_date, to_date, "
            "data_size, compressed_size, comment_size, created_by, modified_by, created_time, modified_time, "
            "seen_types) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11, ?12, ?13)");
        BindRecord(insert, record);
        insert.Bind(13, record.seenTypes);
        if (insert.Run() != 1) return NotStored();
        id = std::int32_t(DBMgr::Statement::LastInsertId());
        return InsertBlob(id, blob) && PutComments(id, commentXml) ? Status() : NotStored();
    });
    if (status.Succeeded()) record.id = id;
    return status;
}

Status ReportSnapshotAdapter::UpdateSnapshot(ReportSnapshotMetadata& record,
                                             const Util::TString& commentXml) {
    if (commentXml.Length() + 1 != record.commentSize) {
        return Status(-4, "The sizes of the commented report do not match.");
    }
    return StoreChange([&]() -> Status {
        const Status status = UpdateRecord(record);
        return status.Succeeded() && !PutComments(record.id, commentXml) ? NotStored() : status;
    });
}

Status ReportSnapshotAdapter::UpdateSnapshotMetadata(const ReportSnapshotMetadata& record) {
    return StoreChange([&]() -> Status { return UpdateRecord(record); });
}

Status ReportSnapshotAdapter::GetSnapshotData(std::int32_t id, std::vector<std::byte>& blob,
                                              Util::TString& commentXml) {
    DBMgr::Statement read(
        "SELECT d.report, c.comment_xml FROM abmc_report_snapshot_data d "
        "JOIN abmc_report_snapshot_comments c ON c.id = d.id WHERE d.id = ?1",
        id);
    if (!read.Step()) return NotFound();
    blob = read.Blob(0);
    commentXml = read.Text(1);
    return {};
}

Status ReportSnapshotAdapter::DeleteSnapshot(std::int32_t id) {
    return StoreChange([&]() -> Status {
        DBMgr::Statement remove("DELETE FROM abmc_report_snapshot_metadata WHERE id = ?1", id);
        const int changed = remove.Run();
        return changed == 1 ? Status() : changed == 0 ? NotFound() : NotStored();
    });
}

Status ReportSnapshotAdapter::GetAllSnapshots(std::vector<ReportSnapshotMetadata>& records) {
    static std::vector<ReportSnapshotMetadata> last;
    static std::optional<std::uint64_t> lastChange;
    const DBMgr::DBManager* file = DBMgr::DBManager::GetActiveFileMgr();
    if (!file) return NotFound();
    const std::uint64_t change = file->GetChangeCount();
    if (lastChange != change) {
        DBMgr::Statement read(
            "SELECT id, name, report_type, date_range, from_date, to_date, data_size, compressed_size, "
            "comment_size, created_by, modified_by, created_time, modified_time, seen_types "
            "FROM abmc_report_snapshot_metadata ORDER BY id");
        std::vector<ReportSnapshotMetadata> found;
        while (read.Step()) {
            ReportSnapshotMetadata& record = found.emplace_back();
            record.id = std::int32_t(read.Int(0));
            record.name = read.Text(1);
            record.reportType = std::int32_t(read.Int(2));
            record.dateRangeText = read.Text(3);
            record.fromDateText = read.Text(4);
            record.toDateText = read.Text(5);
            record.dataSize = std::uint64_t(read.Int(6));
            record.compressedSize = std::uint64_t(read.Int(7));
            record.commentSize = std::uint64_t(read.Int(8));
            record.createdBy = std::uint16_t(read.Int(9));
            record.modifiedBy = std::uint16_t(read.Int(10));
            record.createdTime = std::uint32_t(read.Int(11));
            record.modifiedTime = std::uint32_t(read.Int(12));
            record.seenTypes = read.Text(13);
        }
        if (read.Failed()) return Status(-1, "The commented reports cannot be read.");
        last = std::move(found);
        lastChange = change;
    }
    records = last;
    return {};
}
