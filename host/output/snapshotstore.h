// The store of commented reports: frozen reports with their data and comments, in the company file.
//
// Every operation is one database transaction: all or nothing. A name exists once, in any letter case.
#pragma once
#include "host/foundation/status.h"

struct ReportSnapshotMetadata {  // one commented report; copied by value
    std::int32_t id = 0;         // given by the store, > 0 once stored, never given out twice
    Util::TString name;
    std::int32_t reportType = 0;
    Util::TString dateRangeText, fromDateText, toDateText;
    std::uint64_t dataSize = 0, compressedSize = 0;
    std::uint64_t commentSize = 0;  // length of the comment XML + 1
    std::int32_t extra = 0;         // not stored
    Util::TString seenTypes;  // of transactions, by its maker: TViewBitset::to_string. Empty: nobody noted it
    std::uint16_t createdBy = 0, modifiedBy = 0;
    std::uint32_t createdTime = 0, modifiedTime = 0;  // GetWZSystemTime
};

// Failures: a taken name has the status attribute "DMExtendedError" = "-196"; code -7 means that another
// process is writing. Everything else is a plain failure with a message. In all cases nothing was written.
class ReportSnapshotAdapter {
public:
    // Stores a new report and writes its id into record. The blob must have compressedSize bytes, the comment
    // XML commentSize - 1.
    static Util::Status AddSnapshot(ReportSnapshotMetadata& record, std::span<const std::byte> blob,
                                    const Util::TString& commentXml);

    // Metadata and comments; the frozen report stays.
    static Util::Status UpdateSnapshot(ReportSnapshotMetadata& record, const Util::TString& commentXml);
    static Util::Status UpdateSnapshotMetadata(const ReportSnapshotMetadata& record);

    static Util::Status GetSnapshotData(std::int32_t id, std::vector<std::byte>& blob,
                                        Util::TString& commentXml);
    static Util::Status DeleteSnapshot(std::int32_t id);

    // Replaces the content; ordered by id. Cheap while nothing in the file has changed.
    static Util::Status GetAllSnapshots(std::vector<ReportSnapshotMetadata>& records);
};
