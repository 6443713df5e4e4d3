// The run through all report numbers, and the commands of the harness.
#include "testsupport/exportreporttest.h"

#include <cerrno>
#include <charconv>

#include "engine/definitions/companyneeds.h"
#include "engine/report/questions.h"
#include "host/business/budgets.h"
#include "host/business/missingreports.h"
#include "host/output/outputfile.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"
#include "storage/memorized/budgetwizards.h"
#include "testsupport/internal/exportrequest.h"

namespace {

using namespace rpt;
using Request = ExportReportTestingStructTag;
using Selection = std::set<StandardReportType>;

constexpr StandardReportType kLastExported = kStockStatusByLotNumber;

// What is still to be exported. Several runs at once take from the same.
Selection& Waiting() {
    static Selection waiting;
    return waiting;
}

int problems = 0;  // of the last run

// ---- Which reports

std::optional<std::uint32_t> ReportNumber(TString text) {
    text.Trim();
    const std::string_view digits = text;
    std::uint32_t number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    const bool whole = error == std::errc() && end == digits.data() + digits.size();
    return whole && number <= kNoReportType ? std::optional(number) : std::nullopt;
}

// "1-5,8". Empty: the text is no such list.
Selection SelectionOf(const TString& text) {
    Selection selection;
    for (const TString& range : text.Tokenize(",")) {
        const std::size_t dash = range.Find("-");
        const auto first = ReportNumber(range.Mid(0, dash));
        const auto last = dash == Util::npos ? first : ReportNumber(range.Mid(dash + 1));
        if (!first || !last || *last < *first) return {};
        for (std::uint32_t number = *first; number <= *last; ++number)
            selection.insert(StandardReportType(number));
    }
    return selection;
}

struct Unsupported {
    const char* reason;
    std::vector<StandardReportType> reports;
};

// Numbers that never had a title need no row: they are passed over before.
const Unsupported kUnsupported[] = {
    {"Obsolete report", {kFormerBudget1, kFormerBudget3, kFormerBudget4}},
    {"This report is a graph",
     {kIncomeAndExpenseGraph, kNetWorthGraph, kBudgetVsActualGraph, kSalesGraph, kNetIncomeByJobGraph,
      kNetIncomeByClassGraph, kSalesByCustomerGraph, kSalesByRepGraph, kBudgetByJobGraph, kBudgetByClassGraph,
      kReceivablesGraph, kPayablesGraph}},
    {"Consolidation reports need consolidated info I don't have",
     {kCombinedBalanceSheet, kCombinedProfitAndLoss, kCombinedStatementOfCashFlow, kCombinedTrialBalance,
      kCombinedSummaryBalanceSheet, kCombinedBalanceSheetPrevYearComparison,
      kCombinedProfitAndLossPrevYearComparison, kCombinedProfitAndLossYtdComparison,
      kCombinedProfitAndLossByClass, kCombinedSalesByCustomer}},
    {"Prompts for an account number",
     {kMissingChecks, kReconciliationDiscrepancy, kReconciliationDetail, kReconciliationSummary}},
    {"This is a ZOOM report", {kTransactionDetail, kSalesTaxRevenueKiroZoom}},
    {"Report needs input, or doesn't work for reasons we should investigate",
     {kFormerOpenPurchaseOrders, kSalesTaxLiability, kSalesTaxRevenueSummary, kUnrealizedGainsAndLosses,
      kTransactionListBySerialNumber, kTransactionListByLotNumber, kPriceListForCustomer}},
};

bool HasPayrollAccounts() { return HasPayrollItemsForAccount(); }

bool HasPurchaseOrders() {
    return CAccnt::FindSpecial(SpecialAccountTypeType::PurchaseOrders, SpecialAction::LookUp).IsValid();
}

bool HasClosingDate() {
    const PrefsTag& prefs = PrefsTag::Current();
    return !prefs.GetCurrentClosingDate().IsZero() || !prefs.GetPreviousClosingDate().IsZero();
}

// Null: it can be exported.
const char* WhyUnsupported(StandardReportType report) {
    if (report > kLastExported) return "You asked for a report number out-of-range.";
    if (report == kPayroll && !HasPayrollAccounts())
        return "This Company file doesn't have the needed settings/accounts/whatever";
    if (MissingFeature(report) != 0) return "This company doesn't use what the report is about";
    if (IsOneOf(report, {kOpenPurchaseOrders, kOpenPurchaseOrdersDetail, kOpenPurchaseOrdersByJob}) &&
        !HasPurchaseOrders())
        return "There are no purchase orders on which to report";
    if (report == kClosingDateExceptions && !HasClosingDate()) return "No closing date is set";
    for (const Unsupported& row : kUnsupported)
        if (std::ranges::find(row.reports, report) != row.reports.end()) return row.reason;
    return nullptr;
}

bool NeedsBudget(StandardReportType report) {
    return IsOneOf(report, {kProfitAndLossBudgetPerformance, kProfitAndLossBudgetOverview,
                            kProfitAndLossBudgetVsActual});
}

// False: the company has none.
bool TakeFirstBudget(Request& request) {
    CBudgetReportWizard wizard{int(request.report)};
    if (wizard.SelectBudget(0) < 0) return false;
    request.budget = {unsigned(wizard.GetSelectedBudget()), wizard.rows, wizard.columns};
    request.isBudgetReport = true;
    std::int32_t kind = 0, axis = 0;
    DecodeBudgetHeaderRecNum(wizard.GetSelectedBudget(), kind, axis, request.budgetYear);
    if (axis != kBudgetBalanceSheet) return true;
    if (request.report == kProfitAndLossBudgetOverview) request.report = kBalanceSheetBudgetOverview;
    if (request.report == kProfitAndLossBudgetVsActual) request.report = kBalanceSheetBudgetVsActual;
    return true;
}

// ---- The run

// A folder that cannot be made is named all the same, so that writing fails and does not land elsewhere.
TString OutputFolder() {
    const TString made = CExternalFiles::GetDirectory(true);
    return made.IsEmpty() ? CExternalFiles::GetDirectory(false) : made;
}

void StartReportLog() {
    constexpr int kShortYear = 1;
    const TString path = GetReportLogPath(OutputFolder());
    OutputFile::Writer log(path, OutputFile::Replaces::Own);
    log.Write(Util::FormatText("Halcyra Report Export Starting on %s.  System Date set to: %s\n",
                               DateAndTimeToString(GetWZRealSystemTime(), kShortYear),
                               DateToString(GetSystemDate(), kShortYear)));
    if (!log.Commit()) {
        const TString text =
            Util::FormatText("Unable to create the Report Export Log File (%s): Error %d", path, errno);
        Util::Ops::Log(Util::Ops::kMetrics, Util::Ops::kMetricsEvent, "%s", text);
        WZWarnMsgO(text);
    }
}

// Answers what the log says of it; nothing: it failed.
std::optional<TString> ExportAsXml(StandardReportType report, const TString& folder) {
    if (const char* reason = WhyUnsupported(report)) return TString("Unsupported: ") + reason;
    Request request;
    request.report = report;
    request.kind = ExportTestKind::Xml;
    request.folder = folder;
    if (NeedsBudget(report) && !TakeFirstBudget(request))
        return "Unsupported: This is a budget report but there are no budgets in the file.";
    const ExportTestResult result = ExportTestReport(request, false);
    if (!result.succeeded && IsMissingReport(report))
        return "Unsupported: This report is not part of this program";
    if (!result.succeeded) return std::nullopt;
    return Util::FormatText("Time: %0.2f seconds", result.milliseconds / 1000.0);
}

void ExportOneReportByNumber(StandardReportType report) {
    const TString title = ExportTestTitle(report), folder = OutputFolder();
    if (title.IsEmpty()) return;
    std::optional<TString> outcome;
    try {
        outcome = ExportAsXml(report, folder);
    } catch (const std::exception& error) {
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "%s failed: %s", title, error.what());
    }
    if (!outcome) ++problems;
    WriteReportLog(
        folder, Util::FormatText("%d:[%s] %s\n", report, title, outcome.value_or("Problem: See WZWin.log")));
}

class ExportOneReport : public SequencedAppMsg {
    void ProcessMsg() override {
        if (Waiting().empty()) return;
        ExportOneReportByNumber(Waiting().extract(Waiting().begin()).value());
        new ExportOneReport;  // the queue owns it
    }
};

// ---- Commands

void AddConfigurationCommand(const char* name, HRESULT (*run)(const TString&)) {
    const auto execute = [run](const CArguments& arguments, const WZCommandMap*) {
        return run(arguments.GetString("File"));
    };
    WZCommands.Add(new WZGenericCommand(HINSTANCE::Engine, name, execute,
                                        {CommandWork::Unattended, {"File"}, {{"File"}}}));
}

class SetupWZCommand : public SequencedAppMsg {
    void ProcessMsg() override {
        WZCommands.Add(new ExportAllReports);
        AddConfigurationCommand("ExportReportsForTest", ExportReportsForTest);
        AddConfigurationCommand("ExportReportSnapshotsForTest", ExportReportSnapshotsForTest);
    }
};

}  // namespace

ExportAllReports::ExportAllReports()
    : WZCommand("wzw:ExportAllReports", "Export all reasonable reports to disk", "Reports=1-5,8", "VERY SLOW",
                "Exports most reports to disk as XML", "IsUserAdmin", "IsUserAdmin") {}

std::int32_t ExportAllReports::Execute(const CArguments& arguments, const WZCommandMap*) const {
    TString wanted = arguments.GetString("Reports");
    if (wanted.IsEmpty()) wanted = Util::FormatText("0-%d", kLastExported);
    Selection selection = SelectionOf(wanted);
    if (selection.empty()) {
        WZWarnMsgO(MsgText("\"%1\" is not a list of report numbers like 1-5,8.").Arg(wanted));
        return E_INVALIDARG;
    }
    Waiting() = std::move(selection);
    problems = 0;
    StartReportLog();
    new ExportOneReport;  // the queue owns it
    return S_OK;
}

int ExportAllReports::TakeProblems() { return std::exchange(problems, 0); }

void ExportReportTestInitMod::Notify(const CNotifyInitMod*) { new SetupWZCommand; }
