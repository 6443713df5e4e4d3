// A frozen report as one compressed block of bytes, and back. docs/commented-reports.md tells the form.
#pragma once
#include "engine/report/rptdef.h"

struct SnapshotBlob {
    std::vector<std::byte> bytes;
    std::uint64_t uncompressedSize = 0;  // the bytes do not tell it
};

// A failure leaves `blob` as it was. A report that could not be read again is not written.
[[nodiscard]] Util::Status SerializeReportSnapshot(const ReportDefTag* report, SnapshotBlob& blob);

// Fills an empty report of the stored type, which is a commented report afterwards. Throws badSnapshotExcep
// when the blob is damaged; the report is then of no use.
void DeSerializeReportSnapshot(const SnapshotBlob& blob, ReportDefTag* report);
