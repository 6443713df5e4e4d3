// Opening a memorized report: from its image to a report with its window.
#include "engine/definitions/ddm.h"
#include "engine/definitions/initialisers.h"
#include "engine/manager/creation.h"
#include "engine/manager/useractions.h"
#include "engine/report/questions.h"
#include "engine/report/txdict.h"
#include "engine/report/usage.h"
#include "host/criteria/selections.h"
#include "host/foundation/platform.h"
#include "host/foundation/progress.h"
#include "host/foundation/settings.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"
#include "reports/lists/lrptmgr.h"
#include "reports/special/consolidatedreport.h"
#include "storage/memorized/internal/memorizing.h"
#include "ui/reportcenter/rptnav.h"
#include "ui/window/layouttoolbars.h"

using namespace memorized;

namespace {

// The status line says that a report is being made.
struct BuildingReport {
    BuildingReport() { SetWorkingTitle(GetIndStringC(HINSTANCE::Engine, texts::kProgress, kBuilding)); }
    ~BuildingReport() { SetWorkingTitle(""); }
    static constexpr int kBuilding = 7;
};

// Graphs have no such record, nor has the type that only asks which reconciliation to show.
bool CanBeMemorized(StandardReportType type) {
    if (IsGraphReport(type) || type == rpt::kReconciliationLauncher) return false;
    if (DDM::DefinitionOf(type)) return true;
    const CreateReportFuncsTag* row = RptListFind(type);
    return row && row->initProc != ConsolidatedReport::CreateProc;
}

void RecommendNewWorksheet() {
    constexpr int kColumnTitles = 7200, kTitle = 6, kRecommendation = 218;
    MessageContextContainer().InfoMsgO(MsgText(HINSTANCE::Engine, kColumnTitles, kRecommendation),
                                       MsgText(HINSTANCE::Engine, kColumnTitles, kTitle));
}

void UseDates(ReportDefTag& report, const DateCritTag& dates) {
    DateCritTag& shown = ShownDates(report);
    shown = dates;
    if (&shown != &report.enteredDateCrit) report.dateCrit = dates;
}

OwnedReport NewReport(StandardReportType type, const DateCritTag* dates, FlagSet<StdRptFlag> flags) {
    const bool hidden = flags.Has(StdRptFlag::Hidden), noModify = flags.Has(StdRptFlag::NoModify);
    OwnedReport report =
        RptCreateHReport(type, dates, nullptr, nullptr,
                         {.skipPermission = flags.Has(StdRptFlag::NoPermissionCheck), .fromMemorized = true});
    if (!report) return nullptr;
    // Custom reports, too, have been set up already. Nobody can answer the dialog of a hidden one.
    const bool isPreferred = !noModify && !hidden && PrefsTag::Current().GetCustomizeOnStart();
    report->bits.Set(RptBit::CustomizeOnOpen,
                     isPreferred || (noModify && flags.Has(StdRptFlag::ForceModify)));
    report->bits.Set(RptBit::CreatedHidden, hidden);
    return report;
}

void NoteOpening(ReportDefTag* report, std::uint32_t milliseconds) {
    static const bool isTimed = KillSwitchHelper::IsFeatureEnabled("ReportMetrics", "EnableFeature");
    if (isTimed)
        TrackReportUserAction(report, milliseconds, "REPORTS_PERFORMANCE", "REPORT_GENERATION",
                              "MEMORIZED_REPORT");
    if (!KillSwitchHelper::IsFeatureEnabled("DTM", "MemorizedReportTracking")) return;
    SendTrackingEvent(kFeatureUsageEvent,
                      Util::FormatText("Event=DTM_INSTRUMENTATION,AccessPoint=MemorizedReport,UserAction="
                                       "OpenAction,PARAMS= reportTitle=%s, reportId=%d",
                                       report->format.defaultTitle, report->stdReportType));
}

// Lays the settings over a new report of the type. Those on costs of jobs left out goods and advances before,
// by a filter on accounts that was not their user's.
bool ReadImage(ReportDefTag* report, const MemRptDiskHeaderTag& header, ByteView image, bool quiet,
               bool* told) {
    if (!BuildReportFromMemorizedBuf(report, BodyOf(image), true, quiet, told)) return false;
    EdListCritTag& accounts = report->critEdit.critAccount;
    if (report->critEdit.critBillingSel != 0 && accounts.sel == criteria::kCostAccounts &&
        !header.accountFilterChanged)
        accounts = report->savedCritEdit.critAccount;
    return true;
}

}  // namespace

bool RptMemIsRetiredType(StandardReportType type) {
    // Nothing is left of these types but their numbers in people's files.
    constexpr unsigned kRetired[] = {17, 24, 40, 41, 47, 58, 59, 95, 112, 123, 135, 297};
    return std::ranges::count(kRetired, type) != 0;
}

TString memorized::SpokenName(const TString& name) {
    constexpr std::size_t kLongest = 127;
    return GlueIsAccessibiltyEnabled() ? ("Report: " + name).LeftChars(kLongest) : name;
}

OwnedReport memorized::DefinitionOf(ByteView image, bool* told) {
    const std::optional<MemRptDiskHeaderTag> header = RptMemReadHeader(image);
    if (!header || !CanBeMemorized(header->reportType)) return nullptr;
    OwnedReport report = RptCreateHReport(header->reportType, nullptr, nullptr, nullptr,
                                          {.skipPermission = true, .fromMemorized = true});
    if (!report || !ReadImage(report.get(), *header, image, true, told)) return nullptr;
    report->bits.Set(RptBit::CustomizeOnOpen, false);
    if (report->hMemTxDict) RecallTxDict(report.get());
    return report;
}

OwnedReport memorized::GenerateFromImage(ByteView image, const TString& name, const DateCritTag* dates,
                                         FlagSet<StdRptFlag> flags, std::unique_ptr<ReadScope>& books,
                                         bool tellDamage) {
    const std::optional<MemRptDiskHeaderTag> header = RptMemReadHeader(image);
    if (!header || !CanBeMemorized(header->reportType)) {
        if (tellDamage) TellReportIsDamaged();
        return nullptr;
    }
    OwnedReport report = NewReport(header->reportType, dates, flags);
    if (!report) return nullptr;
    if (bool told = !tellDamage; !ReadImage(report.get(), *header, image, false, &told)) {
        if (!told) TellReportIsDamaged();
        return nullptr;
    }
    if (dates) UseDates(*report, *dates);
    FixUpTxDictForBasis(report.get());
    if (!RptMemCheckPermission(report.get(), header->accountFilterChanged, true)) return nullptr;
    books = RptDoReport(report.get(), 0, name, !flags.Has(StdRptFlag::Hidden), false);
    return books ? std::move(report) : nullptr;
}

ReportDefTag* RptMemGenBuffer(int windowId, const Bytes& record, bool, const TString& name,
                              const DateCritTag* dates, FlagSet<StdRptFlag> flags) {
    constexpr int kNoWindowId = 0xFFFF;
    const std::optional<MemRptDiskHeaderTag> header = RptMemReadHeader(record);
    const StandardReportType type = header ? header->reportType : rpt::kNoReportType;
    if (RptMemIsRetiredType(type)) {
        WZInfoMsgO(
            "This report has been changed and old versions can no longer be opened.  Please delete this "
            "memorized report and create a new one.");
        return nullptr;
    }
    const BuildingReport working;
    if (type == rpt::kFormerInventoryWorksheet) RecommendNewWorksheet();
    std::unique_ptr<ReadScope> books;
    OwnedReport report = GenerateFromImage(record, name, dates, flags, books);
    if (!report) return nullptr;
    ReportDefTag* shown = report.get();
    const bool hasId = windowId >= 0 && windowId < kNoWindowId;
    const bool made =
        RptCreateViewer(std::move(report), std::move(books), hasId ? short(windowId) : short(type), name,
                        {.show = !flags.Has(StdRptFlag::Hidden),
                         .noToolbars = flags.Has(StdRptFlag::NoToolbars),
                         .regenInsteadOfModify = flags.Has(StdRptFlag::NoModify)});
    return made ? shown : nullptr;
}

ReportDefTag* RptMemReadAndGenerate(int record, int size, const TString& name, const DateCritTag* dates,
                                    FlagSet<StdRptFlag> flags, bool fromBuffer, const Bytes* buffer) {
    constexpr short kOfWorkbook = 2;
    const Bytes image = RptMemReadFromDisk(record, size, fromBuffer, buffer);
    if (image.empty()) {
        fromBuffer ? LogError("There is an error in generating Excel Report") : LogDamagedReport(name);
        TellReportIsDamaged();
        return nullptr;
    }
    if (!fromBuffer) return RptMemGenBuffer(-1, image, true, SpokenName(name), dates, flags);

    ReportDefTag* report = RptMemGenBuffer(-1, image, true, {}, dates, flags);
    if (!report) {
        LogError("There is an error in Excel Report");
    } else if (!ValidateReportTemplate(report, kOfWorkbook)) {
        LogError("ValidateReportTemplate failed while generating Excel Report");
    }
    return report;
}

ReportDefTag* RptMemGenerate(const CMemRpt& chosen, const DateCritTag* dates, FlagSet<StdRptFlag> flags,
                             bool recordOpen) {
    constexpr int kGone = 4700;
    if (!WCheckGDI()) return nullptr;
    EdListRefreshList(GetMemRptListPtr());  // others may have changed or deleted it since it was chosen
    const CMemRpt memorized(chosen.GetRecNum());
    if (memorized.IsNotValid()) {
        WZWarnMsgO(kGone);
        return nullptr;
    }
    const std::uint32_t start = GetTickCount();
    ReportDefTag* report = RptMemReadAndGenerate(memorized.GetMemRptRecNum(), int(memorized.GetSize()),
                                                 memorized.GetName(), dates, flags, false, nullptr);
    if (!report) return nullptr;
    report->memRptRecNum = memorized.GetRecNum();
    report->memRptModTime = memorized.GetModTime();
    AppMsg::ProcessQueue();
    if (!GlueValidHandle(report)) return nullptr;
    if (recordOpen) ReportBridgeWrapper::Instance().RecordOpenRptTimeStamp(false, memorized.GetRecNum());
    NoteOpening(report, GetTickCount() - start);
    return report;
}
