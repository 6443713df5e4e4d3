// The ways to a graph: menu commands, the report center, and the records of desktop and icon bar.
#include "engine/definitions/standardreports.h"
#include "engine/report/questions.h"
#include "host/foundation/records.h"
#include "host/shell/command.h"
#include "host/shell/reporttypes.h"
#include "host/windows/menus.h"
#include "ui/graphs/graphs.h"
#include "ui/graphs/internal/window.h"

using namespace graphs;

namespace {

// Negative, so CanBeOpened turns it down and GraphCreateWindows returns an empty handle for it.
constexpr int kNoAnalyzer = -1;
constexpr std::int32_t kGraphBatchType = 5;
constexpr std::uint16_t kRecordVersion = 1;
constexpr std::size_t kRecordSize = 28;

// Menu command first, analyzer second. Command 309 is listed with kNoAnalyzer: GraphDoCommand
// reports it as handled, yet no window opens.
constexpr std::pair<int, int> kAnalyzerOfCommand[] = {
    {297, kExpenseByAccount}, {299, kSalesByItem},      {301, kReceivables},    {303, kPayables},
    {305, kNetWorth},         {307, kBudgetByAccounts}, {309, kNoAnalyzer},     {807, kExpenseByJob},
    {809, kExpenseByClass},   {811, kSalesByCustomer},  {813, kBudgetByClasses}};

// Report type first, then the analyzer a graph of that type starts with. GraphGenericCreate may
// still swap some of these for another variant of the same family.
constexpr std::pair<StandardReportType, short> kAnalyzerOfType[] = {
    {rpt::kIncomeAndExpenseGraph, kExpenseByAccount}, {rpt::kNetWorthGraph, kNetWorth},
    {rpt::kBudgetVsActualGraph, kBudgetByAccounts},   {rpt::kSalesGraph, kSalesByItem},
    {rpt::kReceivablesGraph, kReceivables},           {rpt::kPayablesGraph, kPayables}};

// Zoomed graphs come from a double click alone.
bool CanBeOpened(int analyzer) { return analyzer >= 0 && analyzer < NUM_ANALYZERS && analyzer != kZoom; }

// Takes a snapshot from which GraphMemGenBuff can open the graph again. The analyzer must already
// hold at least one graph, because the index is read from the first. The expense flag is set only
// in the income and expense family, and there only while income is not shown.
CGraphMem GraphMakeMemBuffer(const CAnalyzer& analyzer) {
    return {.version = kRecordVersion,
            .analyzer = std::int16_t(analyzer.id),
            .dates = analyzer.dates,
            .view = analyzer.view,
            .showsExpense = analyzer.Definition().family == Family::IncomeAndExpense && !analyzer.showsIncome,
            .graphIndex = std::uint16_t(analyzer.graphs.front().index),
            .combined = WZGetSystemMetrics()->combinedGraphs};
}

// Carries a graph record through storing, comparing and running. The record is the working form;
// the byte array serves only the exchange with storage.
class GraphBatchCommand : public BatchCommand {
public:
    explicit GraphBatchCommand(const CGraphMem& itsRecord = {})
        : BatchCommand(kGraphBatchType), record(itsRecord) {}

    // Writes the fields in the order in which ReleaseAndFlipReadBufferPtr reads them, so a change
    // to one needs the same change to the other. The stream must not grow beyond kRecordSize, the
    // length of the array it is copied into. The returned span points into this object and is good
    // only as long as the command lives.
    std::span<std::uint8_t> GetReadWriteInfo() override {
        SerializedRecordBuffer out;
        out << record.version << record.analyzer << record.dates << record.view << record.showsExpense
            << record.graphIndex << record.combined;
        std::ranges::transform(out.Bytes(), bytes.begin(), std::to_integer<std::uint8_t>);
        return bytes;
    }
    // Reads the record back from the command's own byte array. The size is capped, so a claim of
    // 40 bytes still reads 28, while a claim of 10 offers the reader just 10. The fields are
    // filled as they are read, so after a false result the record may be partly changed.
    bool ReleaseAndFlipReadBufferPtr(bool, std::size_t size) override {
        SerializedRecordBuffer in(
            std::as_bytes(std::span<std::uint8_t>(bytes).first(std::min(size, kRecordSize))));
        in >> record.version >> record.analyzer >> record.dates >> record.view >> record.showsExpense >>
            record.graphIndex >> record.combined;
        return in.Good();
    }
    void Execute() override { GraphMemGenBuff(&record); }
    // A zoomed graph fails here through CanBeOpened, which is how MakeBatchCommand can return a
    // command for it that is not valid.
    bool IsValid() const override { return record.version == kRecordVersion && CanBeOpened(record.analyzer); }
    // Two commands are the same when analyzer and dates agree; view, graph index and the combined
    // flag do not count. A command of another class makes the cast null and so compares unequal,
    // and an invalid command is not even equal to itself.
    bool operator==(const BatchCommand& other) const override {
        const auto* graph = dynamic_cast<const GraphBatchCommand*>(&other);
        return graph && IsValid() && graph->IsValid() && graph->record.analyzer == record.analyzer &&
               graph->record.dates == record.dates;
    }
    // Only the record is copied. The byte array of the copy starts zeroed and is filled when the
    // copy is itself written.
    std::unique_ptr<BatchCommand> NewAndCopy() const override {
        return std::make_unique<GraphBatchCommand>(record);
    }
    void GetName(TString& name) const override { name.Empty(); }
    std::int32_t DefaultFeatureArea() const override { return 6; }
    std::int32_t GetIconType() const override { return 9; }

private:
    CGraphMem record;
    std::array<std::uint8_t, kRecordSize> bytes{};  // the stored form while it is read or written
};

class GraphBatchHandler : public BatchHandler {
public:
    GraphBatchHandler() : BatchHandler(kGraphBatchType) {}
    // Starts with an empty record, whose fields arrive later through ReleaseAndFlipReadBufferPtr.
    BatchCommand* NewCommand() override { return new GraphBatchCommand; }
};
// Optional, so that the handler is built in GraphsWinInitMod and destroyed in GraphsWinTermMod
// instead of living as long as the program.
std::optional<GraphBatchHandler> batchHandler;

// A view other than "class" or "customer", or none, keeps expenses by account. The result is 0
// even when no window could be opened.
std::int32_t IncExpGraphCommand(const CArguments& arguments, const WZCommandMap*) {
    const TString view = arguments.GetString("View");
    int analyzer = kExpenseByAccount;
    if (Util::CompareStrings(view, "class") == 0) analyzer = kExpenseByClass;
    if (Util::CompareStrings(view, "customer") == 0) analyzer = kExpenseByJob;
    GraphCreateWindows(analyzer, nullptr);
    return 0;
}

}  // namespace

// Returns the last window made, or an empty handle if there was none. A null dates pointer is
// passed on to CreateAnalyzer, as the menu commands do.
HWND GraphCreateWindows(int id, const DateCritTag* dates, int graphIndex, bool wasCombined) {
    if (!CanBeOpened(id)) return {};
    const AnalyzerDef& definition = DefinitionOf(id);
    const bool combined = WZGetSystemMetrics()->combinedGraphs != 0;
    // With combined graphs one window holds them all, so kAllGraphs and 0 are the only indexes let
    // through. Otherwise the index must lie below the graph count of the definition.
    if (graphIndex < kAllGraphs || graphIndex >= (combined ? 1 : definition.graphCount)) return {};
    RestartCascade();

    const int first = std::max(graphIndex, 0);
    // Take a definition with two graphs and separate windows. kAllGraphs opens indexes 0 and 1;
    // index 1 from a separate window opens just that one; index 0 from a combined window opens
    // both, since that window showed both.
    const bool oneWindow = combined || (graphIndex != kAllGraphs && !wasCombined);
    HWND last;
    for (int index = first; index < (oneWindow ? first + 1 : definition.graphCount); ++index) {
        std::unique_ptr<CAnalyzer> analyzer = CreateAnalyzer(id, dates, combined, index);
        // A failed report ends the loop, and the analyzer is destroyed with its pointer. Windows
        // opened in earlier rounds stay.
        if (!BuildAnalyzerReport(*analyzer, definition.view)) break;  // the next has the same report
        last = CreateGraphWindow(Text(definition.title), std::move(analyzer));
    }
    return last;
}

std::unique_ptr<BatchCommand> graphs::MakeBatchCommand(const CAnalyzer& analyzer) {
    return std::make_unique<GraphBatchCommand>(GraphMakeMemBuffer(analyzer));
}

void GraphsWinInitMod() {
    constexpr const char* kCommand = "inc_exp_graph";
    RegisterGraphWindowClass();
    batchHandler.emplace();
    // GraphsWinTermMod leaves this command registered, so without the check a second start of the
    // module would add it again.
    if (!WZCommands.Find(kCommand))
        WZCommands.Add(new WZGenericCommand(HINSTANCE::Engine, kCommand, IncExpGraphCommand,
                                            {CommandWork::OpensReport, {"View"}}));
}

void GraphsWinTermMod() {
    UnregisterGraphWindowClass();
    batchHandler.reset();
}

void GraphSetMenuState() {
    constexpr int kCompanyIsOpen = 1;
    // These are the entries of kAnalyzerOfCommand up to 309; the commands from 807 on get no
    // condition here.
    for (const int command : {297, 299, 301, 303, 305, 307, 309})
        SetConstrictor(FindSectionByWellKnownID(command), kCompanyIsOpen, 0, 2);
}

// Types are compared as short, the width in which callers pass them. A type without a graph is
// logged and gives kNoAnalyzer, which callers must test before they ask for a definition.
short GetGraphId(short reportType) {
    for (const auto& [type, analyzer] : kAnalyzerOfType) {
        if (short(type) == reportType) return analyzer;
    }
    using namespace Util::Ops;
    Log(kUnexpected, kAssertion, "Report Id-%d is not a graph in GetGraphId()!", reportType);
    return kNoAnalyzer;
}

StandardReportType ReportBehindGraph(StandardReportType type) {
    // IsGraphReport is asked first, so an ordinary report passes through unchanged without an
    // entry in the log.
    const int analyzer = IsGraphReport(type) ? GetGraphId(short(type)) : kNoAnalyzer;
    return analyzer == kNoAnalyzer ? type : DefinitionOf(analyzer).report;
}

void GraphGetDefaultDateCrit(StandardReportType type, DateCritTag& dates) {
    // The income and expense graph is kept out of the lookup and gets today, like a type that is
    // no graph. Only range and calendar are set; the from and to dates stay as the caller left
    // them.
    const bool hasOwnRange = IsGraphReport(type) && type != rpt::kIncomeAndExpenseGraph;
    const int analyzer = hasOwnRange ? GetGraphId(short(type)) : kNoAnalyzer;
    dates.range =
        analyzer == kNoAnalyzer ? std::int8_t(stdreports::kToday) : DefinitionOf(analyzer).dateRange;
    dates.calendar = 1;
}

// True means that the command belongs to a graph, not that a window opened.
bool GraphDoCommand(HWND, int command, std::uint8_t) {
    const auto* found = std::ranges::find(kAnalyzerOfCommand, command, &std::pair<int, int>::first);
    if (found == std::end(kAnalyzerOfCommand)) return false;
    GraphCreateWindows(found->second, nullptr);
    return true;
}

// For these three analyzers, "by" selects a variant of the same family; income counts only for
// expenses by account, and only when it is exactly 1. If the family has no such variant, the
// analyzer asked for is kept. Other analyzers ignore both arguments.
int GraphGenericCreate(int analyzer, const DateCritTag* dates, int by, int income) {
    if (analyzer == kExpenseByAccount || analyzer == kBudgetByAccounts || analyzer == kSalesByItem) {
        const int variant =
            FindAnalyzer(DefinitionOf(analyzer).family, by, analyzer == kExpenseByAccount && income == 1);
        if (variant != kNoAnalyzer) analyzer = variant;
    }
    GraphCreateWindows(analyzer, dates);
    return 0;
}

// A null record or one of another version is ignored. Analyzer and index come from storage
// unchecked and are tested in GraphCreateWindows.
void GraphMemGenBuff(const CGraphMem* record) {
    if (!record || record->version != kRecordVersion) return;
    GraphCreateWindows(record->analyzer, &record->dates, record->graphIndex, record->combined != 0);
}
