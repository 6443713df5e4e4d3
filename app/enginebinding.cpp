#include "app/enginebinding.h"

#include "app/commandcheck.h"
#include "app/plugins/plugins.h"
#include "engine/definitions/ddm.h"
#include "engine/manager/module.h"
#include "engine/manager/windowcommands.h"
#include "engine/report/reporttitle.h"
#include "engine/report/siblingproxies.h"
#include "engine/view/cashflowform.h"
#include "engine/view/repview.h"
#include "host/business/businessforms.h"
#include "host/forms/form.h"
#include "host/output/plugins.h"
#include "host/shell/batch.h"
#include "host/shell/command.h"
#include "host/shell/notifications.h"
#include "host/shell/preferenceswindow.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "host/windows/window.h"
#include "output/reportexport.h"
#include "output/repprint.h"
#include "storage/memorized/rptmem.h"
#include "ui/customise/formatpreferences.h"
#include "ui/graphs/graphs.h"
#include "ui/window/kirozoom.h"

namespace {

constexpr char kAllTransactions = 0;

ProgramFeatureBucket AreaOfReport(StandardReportType type) {
    return DDM::AreaOf(type).value_or(ProgramFeatureBucket::General);
}

void ReportOnElement(const CAbstractEdListElement& element, bool openBalance) {
    EdListTag* list = EdListTypeToList(element.GetListType());
    (openBalance ? RptKiroBal : RptKiro)(rpt::kCustomDetail, nullptr, list, kAllTransactions, element);
}

OutputEngineProcedures OutputProcedures() {
    OutputEngineProcedures procedures;
    procedures.exportedReportFacts = [](ReportTag* view) {
        ReportDefTag* report = view->tree->hReport;
        return ExportedReportFacts{TitleInForce(report), report->format.numberFlags,
                                   RptMemImageForExport(report), RptPrintsInLandscape(report)};
    };
    procedures.reportTypeOf = [](const std::vector<std::byte>& memorizedRecord) {
        const auto* bytes = reinterpret_cast<const std::uint8_t*>(memorizedRecord.data());
        const auto header = RptMemReadHeader(ByteView(bytes, memorizedRecord.size()));
        return header ? std::int32_t(header->reportType) : 0;
    };
    procedures.reportOfEntry = [](const CAccnt& account, const CAbstractEdListElement& entry) {
        RptKiro(rpt::kCustomDetail, &account, EdListTypeToList(entry.GetListType()), kAllTransactions, entry);
    };
    return procedures;
}

std::int32_t OpenRegister(const CArguments& arguments, const WZCommandMap*) {
    std::int64_t record = 0;
    arguments.GetLong("account", record);
    const CAccnt account{std::int32_t(record)};
    if (account.IsNotValid()) return E_INVALIDARG;
    GetAccountRegistersUIFunctions()->AcctRegOpenTransaction(account, TargType(), false);
    return S_OK;
}

CDllWinApp& EngineObject() {
    static CDllWinApp object;
    return object;
}

}  // namespace

void BindEngine() {
    Engine().menuCommand = [](HWND window, std::int32_t command, std::uint8_t flag) {
        return RptMgrDoCommand(window, command, flag) || GraphDoCommand(window, command, flag);
    };
    SetStoredCommandRule(OnlyOpensAWindow);
    SetFormCommandProcedure([](const Util::TString& command) { ExecuteCommand(CCommandAndArgs(command)); });
    Engine().prefsRead = ReportInitPostPrefsRead;
    Engine().reportArea = AreaOfReport;
    Engine().classifyCash = [](HWND parent) { DoCFReportAssignAccts(parent); };
    SetReportFormatDialog(DoReportFormatPreferences);
    Engine().elementReport = ReportOnElement;
    Engine().runCommand = [](const Util::TString& command) { ExecuteCommand(command); };
    StartOutputServices(OutputProcedures());
    WZCommands.Add(new WZGenericCommand(HINSTANCE::MainWindow, "register", OpenRegister,
                                        {CommandWork::InAWindow, {"account"}}));
    RegisterBusinessCommands();
    RegisterPlugins();
    WZCommands.Add(new WZGenericCommand(
        HINSTANCE::Engine, "export_memorized",
        [](const CArguments& arguments, const WZCommandMap*) {
            const HRESULT result = ExportReport(arguments);
            if (result == E_INVALIDARG || result == kWrongDateOrder)
                WarnMsgO("FromDate and ToDate are days like 2024/3/15, the earlier one first.");
            else if (result < 0 && result != E_FAIL && result != kSheetNotWritten)  // these were told
                WarnMsgO(MsgText("%1 has no sheet \"%2\" that could be brought up to date with this company.")
                             .Arg(arguments.GetString("FileName"))
                             .Arg(arguments.GetString("SheetName")));
            return result;
        },
        {CommandWork::Unattended,
         {"FileName", "SheetName", "FromDate", "ToDate"},
         {{"FileName"}, {"SheetName"}}}));
}

void StartEngine() {
    EngineObject().InitInstance();
    ReportInitMod();
    GraphsWinInitMod();
    CNotify<CNotifyInitMod>::NotifyAll(CNotifyInitMod());
    AppMsg::ProcessQueue();
    ProcessPendingMessages();
}

void StopEngine() {
    GraphsWinTermMod();
    ReportTermMod();
    EngineObject().ExitInstance();
    StopOutputServices();
}
