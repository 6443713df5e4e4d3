#include "storage/memorized/inspection.h"

#include "engine/definitions/ddm.h"
#include "engine/manager/creation.h"
#include "engine/report/txdict.h"
#include "host/shell/reporttypes.h"
#include "storage/memorized/internal/memorizing.h"
#include "storage/memorized/internal/tags.h"

using namespace memorized;

namespace {

// The dates of a tag that begins with them; `endFirst` as the paid-through dates are stored.
DateCritTag DatesAt(SerializedRecordBuffer& fields, bool endFirst) {
    DateCritTag dates;
    fields >> dates;
    if (endFirst) std::swap(dates.from, dates.to);
    return dates;
}

std::optional<DateCritTag> StoredDates(ByteView image) {
    constexpr std::size_t kDatesInLayout = 12;
    const std::optional<std::vector<StoredTag>> tags = SplitTags(BodyOf(image));
    if (!tags) return std::nullopt;
    const auto layout = std::ranges::find(*tags, kLayoutTag, &StoredTag::tag);
    const auto paidThrough = std::ranges::find(layout, tags->end(), kPaidThroughTag, &StoredTag::tag);
    if (paidThrough == tags->end()) return std::nullopt;

    SerializedRecordBuffer first(std::as_bytes(layout->payload)), third(std::as_bytes(paidThrough->payload));
    first.Skip(kDatesInLayout);
    DateCritTag dates = DatesAt(first, false);
    std::uint16_t basis = 0, calendar = 0;
    first >> basis >> calendar;
    if (RptMemReadHeader(image)->reportType == rpt::kPayrollLiabilityBalances) dates = DatesAt(third, true);
    dates.calendar = std::uint8_t(calendar);
    if (!first.Good() || !third.Good() || !dates.from.ValidDate() || !dates.to.ValidDate())
        return std::nullopt;
    return dates;
}

void CollectColumnTitles(const ReportDefTag& report, std::vector<TString>& titles, TString& sortedBy) {
    constexpr int kColumnTitles = 7200;
    constexpr unsigned kFirstColumnSort = 6;
    if (!report.hMemTxDict || !report.hTransDict) return;
    const auto& entries = report.hMemTxDict->entries;
    const auto& columns = report.hTransDict->columns;
    for (std::size_t i = 0; i < std::min(entries.size(), columns.size()); ++i) {
        if (!entries[i].shown || columns[i].titleID == 0) continue;
        const TString title = GetIndStringC(HINSTANCE::Engine, kColumnTitles, columns[i].titleID);
        if (title.IsEmpty()) continue;
        titles.push_back(title);
        if (report.sortBy != 0 && report.sortBy == columns[i].id + kFirstColumnSort) sortedBy = title;
    }
}

OwnedReport DTMBuildReportFromMemImage(const Bytes& image, const TString& name, const DateCritTag* dates,
                                       FlagSet<StdRptFlag> flags, TString& companyName,
                                       std::vector<TString>& columnTitles, TString& sortedBy) {
    companyName = PrefsTag::Current().GetCompanyName();
    if (RptMemIsRetiredType(RptMemReadHeader(image)->reportType)) return nullptr;
    std::unique_ptr<ReadScope> books;
    OwnedReport report = GenerateFromImage(image, name, dates, flags, books, false);
    if (report) CollectColumnTitles(*report, columnTitles, sortedBy);
    return report;
}

}  // namespace

void RptMemGetDateCrit(int record, int size, DateCritTag* dates) {
    if (!Util::Ops::Verify(size != 0, "size")) return;
    const Bytes image = RptMemReadFromDisk(record, size, false, nullptr);
    if (image.empty())
        return LogError(
            "There is an error in Memorized report. You should run Verify/Rebuild on this company file.");
    if (const std::optional<DateCritTag> stored = StoredDates(image)) {
        *dates = *stored;
        ExpandDateCrit(dates);
    }
}

bool RptMemGetFeatureBucket(const CMemRpt& memorized, ProgramFeatureBucket* bucket) {
    const std::optional<MemRptDiskHeaderTag> header = RptMemReadHeader(ImageOf(memorized));
    if (!header) return false;
    const auto area = DDM::AreaOf(header->reportType);
    if (area) *bucket = *area;
    return area && !DDM::DefinitionOf(header->reportType);
}

StandardReportType DTMGetMemRptEnum(std::int64_t record, int size) {
    Util::Ops::Verify(size != 0, "dtmsize");
    const auto header = RptMemReadHeader(RptMemReadFromDisk(int(record), size, false, nullptr));
    return header ? header->reportType : rpt::kNoReportType;
}

OwnedReport DTMMemorizedCustomRptFilters(int record, int size, const TString& name, TString& companyName,
                                         std::vector<TString>& columnTitles, TString& sortedBy,
                                         const DateCritTag* dates, FlagSet<StdRptFlag> flags, bool fromBuffer,
                                         const Bytes* buffer) try {
    if (!Util::Ops::Verify(size != 0, "size")) return nullptr;
    const Bytes image = RptMemReadFromDisk(record, size, fromBuffer, buffer);
    if (fromBuffer) return nullptr;
    if (image.empty()) {
        LogError("DTMCustomReports - There is an error in DTM Memorized report %s.", name);
        return nullptr;
    }
    return DTMBuildReportFromMemImage(image, SpokenName(name), dates, flags, companyName, columnTitles,
                                      sortedBy);
} catch (const std::exception& error) {
    LogError("DTMCustomReports - Exception occurred Message=%s", error.what());
    return nullptr;
} catch (...) {
    LogError("DTMCustomReports - Exception occurred");
    return nullptr;
}

void StoreTimeStampOfMemorizedReportsUsed() try {
    TString digits = GetSortableDateTime();
    for (const char separator : {'-', ' ', ':'}) digits.RemoveChar(separator);
    if (!DBPreferences::SetCompanyDBPreference("LAST_TIMESTAMP_MEMORIZED_REPORTS", digits))
        LogError(
            "DTMInStrumentation::StoreTimeStampOfMemorizedReportsUsed : Unable to write in preference DB");
} catch (...) {
    LogError(
        "DTMInStrumentation::StoreTimeStampOfMemorizedReportsUsed - Error while updating the date of "
        "memorized "
        "reports used in preference DB");
}
