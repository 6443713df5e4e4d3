#pragma once
#include "host/foundation/status.h"
struct ReportSnapshotMetadata {  // one commented report; copied by value
    // given by the store, > 0 once stored, never given out twice
    std::int32_t id = 0;
    Util::TString name;
    std::int32_t reportType = 0;  // WzEnumerations::StandardReportType
    Util::TString dateRangeText, fromDateText, toDateText;
    std::uint64_t dataSize = 0, compressedSize = 0;
    std::uint64_t commentSize = 0;  // length of the comment XML + 1
    std::int32_t extra = 0;         // not stored
    std::uint16_t createdBy = 0, modifiedBy = 0;
    std::uint32_t createdTime = 0, modifiedTime = 0;  // GetWZSystemTime
};
// every operation is one database transaction: all or nothing
class ReportSnapshotAdapter {
public:
    // Stores a new report and writes its id into record. blob must have compressedSize bytes, commentXml
    // commentSize - 1.
    static Util::Status AddSnapshot(ReportSnapshotMetadata& record, std::span<const std::byte> blob,
                                    const Util::TString& commentXml);
    // metadata and comments; blob untouched
    static Util::Status UpdateSnapshot(ReportSnapshotMetadata& record, const Util::TString& commentXml);
    static Util::Status UpdateSnapshotMetadata(const ReportSnapshotMetadata& record);
    static Util::Status GetSnapshotData(std::int32_t id, std::vector<std::byte>& blob,
                                        Util::TString& commentXml);
    static Util::Status DeleteSnapshot(std::int32_t id);
    // replaces the content; ordered by id
    static Util::Status GetAllSnapshots(std::vector<ReportSnapshotMetadata>& records);
};
