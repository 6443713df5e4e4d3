#include "ui/reportcenter/rptnav.h"

#include "engine/report/usage.h"
#include "host/shell/command.h"
#include "host/shell/menutable.h"
#include "ui/reportcenter/batchcommands.h"
#include "ui/reportcenter/pluginbridge.h"
#include "ui/reportcenter/reportcenterform.h"

namespace {

constexpr int kTexts = 9450;
enum Text { kTitle = 5, kPleaseWait = 6 };

constexpr FeatureWindowLook kReportCenter{
    plugin::kReportHost, "LaunchReportCenter", 100000, ReportCenterFormKind::ReportCenter, 750, 580, 10152};

// clang-format off
constexpr std::pair<const char*, const char*> kTradeCategories[] = {
    {"REPNAV_CAT_CONTRACTOR",   "Contractor"},
    {"REPNAV_CAT_WHOLESALE",    "Mfg & Wholesale"},
    {"REPNAV_CAT_RETAIL",       "Retail"},
    {"REPNAV_CAT_PROFESSIONAL", "Professional Services"},
    {"REPNAV_CAT_NONPROFIT",    "Nonprofit"},
    {"REPNAV_CAT_JOBCOSTING",   "Project Costing"},
    {"REPNAV_CAT_PAYROLL",      "Employees & Payroll"},
};
// clang-format on

std::vector<std::unique_ptr<BatchHandler>> batchHandlers;
FeatureWindow reportCenter;

void TrackCategory(const CArguments& arguments) {
    constexpr int kCategoryChosen = 49, kFirstCategoryEvent = 30;
    std::int64_t category = 0;
    arguments.GetLong("tabcat", category);
    CArguments event;
    event.PutLong("eventType", kCategoryChosen);
    event.PutLong("eventId", std::int64_t{std::int32_t(category)} + kFirstCategoryEvent);
    ExecuteCommand(CCommandAndArgs("wzw:TrackingLogEventCmd", event));
}

void NoteWhereToStart(const CArguments& arguments) {
    TString text;
    if (arguments.GetString("tab", text)) ReportCenterInitState::SetActiveTabName(text);
    if (arguments.GetString("tabcat", text)) {
        TrackCategory(arguments);
        ReportCenterInitState::SetActiveCatName(text);
    }
    if (arguments.GetString("category", text))
        ReportCenterInitState::SetIsFirstTimeDefaultGroupName(GetRptNavCategoryName(text));
}

}  // namespace

void RptNavRegisterCommands() {
    WZCommands.Add(new WZGenericCommand(HINSTANCE::Engine, "rptnav", RptNavCommandProc,
                                        {CommandWork::InAWindow, {"tab", "tabcat", "category", "src"}}));
    WZCommands.Add(new WZGenericCommand(HINSTANCE::Engine, "stdreport_byid", GenerateStdReportByID,
                                        {CommandWork::OpensReport,
                                         {"ID", "defaultdaterangeid", "calendartype", "defaultdaterangelow",
                                          "defaultdaterangehigh", "Origin"},
                                         {{"ID"}}}));
    if (CWzxCommandsMgr* documents = CWzxCommandsMgr::Instance())
        documents->Add(kNavigatorDocument, GenerateReportNavStandardXML);
    batchHandlers = MakeReportCenterBatchHandlers();
}

void RptNavFreeBatchHandler() { batchHandlers.clear(); }

std::int32_t RptNavCommandProc(const CArguments& arguments, const WZCommandMap*) {
    constexpr unsigned kOpeningEvent = 242;
    DisplayBIOTM();
    if (reportCenter.BringForward()) return S_OK;
    NoteWhereToStart(arguments);
    LogReportUsageEvent(kOpeningEvent, "REPORTS_PERFORMANCE", "REPORT_CENTER_OPEN", "REPORTS_MENU", {});
    const bool opened = reportCenter.Open(kReportCenter, GetIndStringC(HINSTANCE::Engine, kTexts, kTitle),
                                          GetIndStringC(HINSTANCE::Engine, kTexts, kPleaseWait));
    return opened ? S_OK : kCommandNotOffered;
}

TString GetRptNavCategoryName(TString code) {
    for (const auto& [known, name] : kTradeCategories) {
        if (Util::CompareStrings(code, known) == 0) return name;
    }
    return code;
}

std::int32_t GenerateReportNavStandardXML(const CArguments&, std::string& document) {
    TString text;
    const ACE::AccessPointList* reports = ACE::AccessPointList::FindByID("REPORTS_NAVIGATOR");
    if (reports) {
        reports->Render(text);
        document = text;
    }
    Util::Ops::Log(Util::Ops::kMetrics, Util::Ops::kNavigator, "%s", text);
    return reports ? S_OK : E_FAIL;
}
