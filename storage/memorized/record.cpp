// From a report to the image of its memorized record, and back.
#include <tuple>
#include "engine/axes/dateutils.h"
#include "engine/definitions/initialisers.h"
#include "engine/report/axiskinds.h"
#include "engine/report/questions.h"
#include "engine/report/reportkeys.h"
#include "engine/report/reporttitle.h"
#include "engine/report/siblingproxies.h"
#include "engine/transactions/typetests.h"
#include "host/business/closingdate.h"
#include "host/criteria/selections.h"
#include "host/journal/writefailure.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"
#include "storage/memorized/internal/memorizing.h"
#include "storage/memorized/internal/tags.h"

using namespace memorized;
using Outcome = Payload::Outcome;

namespace {

constexpr std::uint16_t kTagMagic = 0x5744;
constexpr std::uint16_t kRecordKind = 1;

void HeaderContents(Payload& p, MemRptDiskHeaderTag& header) {
    std::uint16_t kind = kRecordKind;
    p.Number<std::uint16_t>(kind);
    p.Number<std::uint16_t>(header.size);
    p.Text(header.title, kLongestName + 1);
    p.Number<std::uint16_t>(header.reportType);
    p.Number<std::int32_t>(header.origin);
    p.Number<std::uint32_t>(header.accountFilterChanged);
    p.Pad(4);
}

constexpr const char* kTooLong = "Its filters name more entries than can be stored.";

// ---- Writing

void TakePrintDefaults(Settings& settings) {
    WPR_FunctionsInterface& service = *GetWprFunctions();
    FlagSet<RptBit2>& options = settings.printOptions;
    options.Set(RptBit2::FitToWidth, service.WprGetDefaultFitToWidth(kPrintReports));
    options.Set(RptBit2::KeepGroupsTogether, service.WprGetDefaultPrintOptionA(kPrintReports));
    options.Set(RptBit2::NewPagePerGroup, service.WprGetDefaultPrintOptionB(kPrintReports));
    settings.pagesWide = int(service.WprGetDefaultPagesWide(kPrintReports));
}

[[nodiscard]] bool WriteTag(Bytes& body, const TagRow& row, Settings& settings) {
    if (row.use == TagUse::OnlyRead || (row.applies && !row.applies(&settings.report))) return true;
    Payload payload;
    row.contents(payload, settings);
    if (payload.GetOutcome() != Outcome::Good) return payload.GetOutcome() == Outcome::LeftOut;
    if (row.length != kOwnLength) {
        if (!Util::Ops::Verify(payload.All().size() <= row.length, "the fields fit their tag")) return false;
        payload.Pad(row.length - payload.All().size());
    }
    return AddMemRptTag(body, row.tag, payload.All());
}

[[nodiscard]] bool BuildMemorizedBufFromReport(MemRptTag& memorized, ReportDefTag& report,
                                               bool keepOwnPrintOptions) {
    Settings settings(report);
    if (!keepOwnPrintOptions) TakePrintDefaults(settings);
    for (const TagRow& row : TagTable()) {
        if (!WriteTag(memorized.body, row, settings)) return false;
    }
    return AddMemRptTag(memorized.body, kEndTag, {});
}

// ---- Reading

Outcome ReadTag(const StoredTag& stored, Settings& settings) {
    const auto row = std::ranges::find(TagTable(), stored.tag, &TagRow::tag);
    if (row == TagTable().end() || (row->applies && !row->applies(&settings.report))) return Outcome::Good;
    const std::size_t length = stored.payload.size();
    const bool hasOwnLength = row->length == kOwnLength;
    if (!hasOwnLength && length != row->length && (length == 0 || length != row->earlierLength))
        return row->use == TagUse::AnyLength ? Outcome::Good : Outcome::Failed;
    Payload payload(stored.payload, hasOwnLength ? length : row->length);
    row->contents(payload, settings);
    return payload.GetOutcome();
}

// Balances are owed whether or not they are paid, and each is somebody's.
void KeepBalancesByName(ReportDefTag& report, AxisType names, int warning, bool quiet) {
    if (report.rowAxisType == names && report.basis == kAccrualBasis) return;
    report.rowAxisType = names;
    report.basis = kAccrualBasis;
    if (!quiet) WarnMsgO(MsgText(HINSTANCE::Engine, texts::kWarnings, warning));
}

// As the type does by itself; other dates are the user's own choice.
bool CoversFormerlyClosedDates(const ReportDefTag& report) {
    const auto isCovered = [&](const ClosingDate& closed) {
        DateType32 date;
        return StringToDate(closed.GetClosingDate(), date) && date == report.dateCrit.to &&
               DateAndTimeToDate(closed.GetClosingDateCreatedTimeStamp()) == report.enteredDateCrit.from;
    };
    return report.dateCrit.range == kCustomRange && report.enteredDateCrit.range == kCustomRange &&
           report.enteredDateCrit.to == HighDate() &&
           std::ranges::any_of(ClosingDateHistory::Read(), isCovered);
}

// Once these types showed what is open now below any date. Whoever memorized them has not chosen that.
void DateOpenBalances(ReportDefTag& report) {
    if (rpt::IsOneOf(report.stdReportType,
                     {rpt::kOpenInvoices, rpt::kUnpaidBillsDetail, rpt::kOpenBalancesByProject,
                      rpt::kReceivablesAgingDetailByClass, rpt::kBillsByDueDate, rpt::kUnpaidBillsByJob,
                      rpt::kUnpaidJobBillsByVendor}))
        report.bits.Set(RptBit::DatedOpenBalances);
}

void PutSettingsRight(ReportDefTag& report, bool isPresentVersion, bool quiet) {
    constexpr int kCustomerOptionsIgnored = 44, kVendorOptionsIgnored = 45;
    constexpr std::uint8_t kOnOneStatement = 4, kOpenOnly = 2;
    constexpr TxRptSortByTag kByName{3};
    const StandardReportType type = report.stdReportType;
    // Lists of open documents could once be stored on cash basis, which knows only what was paid.
    if (report.critEdit.critAgingSwitch == kOpenOnly && report.basis == kCashBasis &&
        !ContainsBasisSetting(type))
        report.basis = kAccrualBasis;
    if (type == rpt::kCustomerBalanceDetail)
        KeepBalancesByName(report, axis::kCustomers, kCustomerOptionsIgnored, quiet);
    if (type == rpt::kVendorBalanceDetail)
        KeepBalancesByName(report, axis::kVendors, kVendorOptionsIgnored, quiet);
    if (HasProperty(type, DDM::ReportKeyTag::DaysToPay))
        report.basis = kAccrualBasis;  // on the other one a sale begins with its payment
    if (HasProperty(type, DDM::ReportKeyTag::OfReconciliation) &&
        report.critEdit.critCleared == kOnOneStatement) {
        report.critEdit.critCleared = 0;
        report.critEdit.critReconFrom = NullDate();
    }
    if (type == rpt::kClosingDateExceptions && CoversFormerlyClosedDates(report)) {
        CoverClosedDates(&report);
        report.critEdit.dateCrit = report.dateCrit;
        report.critEdit.enteredDateCrit = report.enteredDateCrit;
    }
    if (type == rpt::kPayrollTransactionsByName && !isPresentVersion && report.sortBy == kByName)
        report.sortBy = {};
}

// Amounts may be left out only where something stands in their place.
bool LeavesAColumn(const CompareColTag& c, bool isOfMiles) {
    return (!c.qtyOnly || c.qty || (isOfMiles && c.miles)) && (!c.noActual || c.budget || c.forecast);
}

// 1 for an axis that does not walk through time. An open end counts as today.
std::int64_t PeriodsOf(ReportDefTag& report, AxisType axisType) {
    if (!AxisIsDateFunc(axisType)) return 1;
    DateCritTag dates = report.DatesInForce();
    ExpandDateCrit(&dates);
    const bool isOpenEnded = dates.to.IsZero() || (dates.to.IsHigh() && report.reportType != RT_FORECAST);
    const bool hasNoStart = dates.from <= LowDate();
    const auto periodOf = PeriodsOf(&report, axisType).DateToPeriod;
    return 1 + std::abs(periodOf(isOpenEnded ? GetSystemDate() : dates.to) -
                        periodOf(hasNoStart ? GetSystemDate() : dates.from));
}

// A damaged year is still a date, but its days would keep the program busy for minutes, or use up its memory.
bool HasEndlessPeriods(ReportDefTag& report) {
    constexpr std::int64_t kMostPeriods = 40'000, kMostCells = 4'000'000;  // more than a century of days
    const std::int64_t rows = PeriodsOf(report, report.rowAxisType);
    const std::int64_t columns = PeriodsOf(report, report.colAxisType);
    return std::max(rows, columns) > kMostPeriods || rows * columns > kMostCells;
}

// The company files of a combined report are not among its settings, nor is the share that a class has in the
// lines of a balance sheet: they would come back with other figures.
bool IsToldBySettings(const ReportDefTag* report) {
    return report->reportType != RT_CONSOLIDATED && !IsKiroZoomBalanceSheetByClassReport(report);
}

bool Differ(const EdListCritTag& a, const EdListCritTag& b) {
    return a.sel != b.sel || (a.sel == criteria::kSet && a.list.GetRecords() != b.list.GetRecords());
}

}  // namespace

std::optional<std::vector<StoredTag>> memorized::SplitTags(ByteView body) {
    std::vector<StoredTag> tags;
    while (body.size() >= kTagHeaderSize) {
        std::uint16_t magic = 0, length = 0;
        std::int16_t tag = 0;
        SerializedRecordBuffer(std::as_bytes(body.first(kTagHeaderSize))) >> magic >> tag >> length;
        body = body.subspan(kTagHeaderSize);
        if (magic != kTagMagic || length > body.size()) break;
        if (tag == kEndTag) return tags;
        tags.push_back({tag, body.first(length)});
        body = body.subspan(length);
    }
    return std::nullopt;
}

bool memorized::AddMemRptTag(Bytes& body, std::int16_t tag, ByteView payload) {
    if (payload.size() > std::numeric_limits<std::uint16_t>::max()) {
        NoteWriteFailure(kTooLong);
        return false;
    }
    SerializedRecordBuffer header;
    header << kTagMagic << tag << std::uint16_t(payload.size());
    for (const ByteView part : {ViewOf(header.Bytes()), payload})
        body.insert(body.end(), part.begin(), part.end());
    return true;
}

// The Filters page may have moved the type's accounts from the one account filter to the other.
bool memorized::HasChangedAccountFilter(const ReportDefTag& report) {
    const EdListCritTag &saved1 = report.savedCritEdit.critAccount,
                        &saved2 = report.savedCritEdit.critAccount2;
    const EdListCritTag &now1 = report.critEdit.critAccount, &now2 = report.critEdit.critAccount2;
    const auto isAll = [](const EdListCritTag& accounts) { return accounts.sel == 0; };
    if (!Differ(saved1, now1) && !Differ(saved2, now2)) return false;
    if (isAll(now1) && isAll(now2)) return true;
    if (isAll(saved1) && isAll(saved2)) return true;
    if (!isAll(saved1) && !isAll(saved2)) return Differ(saved1, now2);
    return Differ(saved1, now2) && Differ(saved2, now1);
}

void memorized::TellReportIsDamaged() {
    constexpr int kErrorsDetected = 8;
    WarnMsgO(MsgText(HINSTANCE::Engine, texts::kWarnings, kErrorsDetected));
}

std::optional<MemRptDiskHeaderTag> RptMemReadHeader(ByteView image) {
    if (image.size() < kMemRptHeaderSize) return std::nullopt;
    MemRptDiskHeaderTag header;
    Payload fields(image.first(kMemRptHeaderSize), kMemRptHeaderSize);
    HeaderContents(fields, header);
    return header;
}

std::unique_ptr<MemRptTag> RptMemNew(ReportDefTag* report, bool, bool keepOwnPrintOptions) {
    if (!IsToldBySettings(report)) return nullptr;
    auto memorized = std::make_unique<MemRptTag>();
    if (!BuildMemorizedBufFromReport(*memorized, *report, keepOwnPrintOptions)) return nullptr;
    memorized->header = {.size = std::uint16_t(kMemRptHeaderSize + memorized->body.size()),
                         .title = TitleInForce(report),
                         .reportType = report->stdReportType,
                         .accountFilterChanged = HasChangedAccountFilter(*report)};
    return memorized;
}

Bytes MemRptToDisk(const MemRptTag* memorized, bool) {
    if (!memorized) return {};
    if (kMemRptHeaderSize + memorized->body.size() > kMemRptMostBytes) {
        LogError(
            "The report cannot be memorized.  The report definition is too long to fit into a memorized "
            "report "
            "buffer");
        NoteWriteFailure(kTooLong);
        return {};
    }
    MemRptDiskHeaderTag header = memorized->header;
    Payload image;
    HeaderContents(image, header);
    image.Append(memorized->body);
    return {image.All().begin(), image.All().end()};
}

std::vector<std::byte> RptMemImageForExport(ReportDefTag* report, std::int32_t origin) {
    if (report->snapshotKind != kLiveReport) return {};
    const auto before = std::pair(report->bits2, report->pagesWide);
    const std::unique_ptr<MemRptTag> memorized = RptMemNew(report, true, false);
    std::tie(report->bits2, report->pagesWide) = before;  // nobody has memorized it
    if (memorized) memorized->header.origin = origin;
    const Bytes image = MemRptToDisk(memorized.get(), false);
    const std::span<const std::byte> bytes = std::as_bytes(ByteView(image));
    return {bytes.begin(), bytes.end()};
}

bool BuildReportFromMemorizedBuf(ReportDefTag* report, ByteView body, bool, bool quiet, bool* messageShown) {
    const std::optional<std::vector<StoredTag>> tags = SplitTags(body);
    if (!tags || report->reportType == RT_CONSOLIDATED) return false;
    Settings settings(*report);
    const CompareColTag ownColumns = report->compareOptions;
    Outcome worst = Outcome::Good;
    for (const StoredTag& tag : *tags) {
        worst = std::max(worst, ReadTag(tag, settings));
        if (worst == Outcome::Told && messageShown) *messageShown = true;
        if (worst == Outcome::Stopped) return false;
    }
    const auto has = [&](int tag) { return std::ranges::count(*tags, tag, &StoredTag::tag) != 0; };
    if (!has(kDayOfOpenBalancesTag)) DateOpenBalances(*report);
    PutSettingsRight(*report, has(kPresentVersionTag), quiet);
    // Beside sub-columns of a report's own, such as debit and credit, the switches would fill some that it
    // lacks.
    if (report->subColAxisType != axis::kSummary && report->subColAxisType != axis::kComparison)
        report->compareOptions = ownColumns;
    // The switches of the columns lie in several tags.
    const bool hasColumns =
        LeavesAColumn(report->compareOptions, ownColumns.miles) || report->compareOptions == ownColumns;
    if (worst == Outcome::Good && hasColumns && !HasEndlessPeriods(*report)) return true;
    if (messageShown && !std::exchange(*messageShown, true)) TellReportIsDamaged();
    return false;
}
