#include "ui/graphs/internal/analyzer.h"

#include "engine/axes/dateutils.h"
#include "engine/definitions/standardreports.h"
#include "engine/manager/creation.h"
#include "engine/manager/generation.h"
#include "engine/manager/regeneration.h"
#include "engine/report/clientcallback.h"
#include "host/shell/reporttypes.h"
#include "host/windows/messages.h"

namespace graphs {
namespace {

using enum Family;
using stdreports::kToday;
using stdreports::kYearToDate;

// clang-format off
constexpr AnalyzerDef kAnalyzers[NUM_ANALYZERS] = {
    // family       view income graphs kinds  report                         dates      title toolbar
    {IncomeAndExpense, 0, false, 2, { 0,  1}, rpt::kIncomeAndExpenseGraph,   kYearToDate, 30, 16500},
    {Zoom,             0, false, 1, {-1, -1}, {},                            kYearToDate, 31, 16800},
    {NetWorth,         0, false, 1, { 2, -1}, rpt::kNetWorthGraph,           kYearToDate, 32, 16600},
    {Budget,           0, false, 2, { 3,  4}, rpt::kBudgetVsActualGraph,     kYearToDate, 33, 16700},
    {Sales,            0, false, 2, { 5,  6}, rpt::kSalesGraph,              kYearToDate, 34, 16900},
    {Receivables,      0, false, 2, { 7,  8}, rpt::kReceivablesAgingSummary, kToday,      35, 17100},
    {Payables,         0, false, 2, { 9, 10}, rpt::kPayablesAgingSummary,    kToday,      36, 17000},
    {IncomeAndExpense, 1, false, 2, {11, 12}, rpt::kNetIncomeByJobGraph,     kYearToDate, 30, 16500},
    {IncomeAndExpense, 2, false, 2, {13, 14}, rpt::kNetIncomeByClassGraph,   kYearToDate, 30, 16500},
    {Sales,            1, false, 2, {15, 16}, rpt::kSalesByCustomerGraph,    kYearToDate, 34, 16900},
    {Budget,           2, false, 2, {21, 22}, rpt::kBudgetByClassGraph,      kYearToDate, 33, 16700},
    {IncomeAndExpense, 0, true,  2, { 0, 23}, rpt::kIncomeAndExpenseGraph,   kYearToDate, 30, 16500},
    {IncomeAndExpense, 1, true,  2, {11, 24}, rpt::kNetIncomeByJobGraph,     kYearToDate, 30, 16500},
    {IncomeAndExpense, 2, true,  2, {13, 25}, rpt::kNetIncomeByClassGraph,   kYearToDate, 30, 16500},
    {Budget,           1, false, 2, {19, 20}, rpt::kBudgetByJobGraph,        kYearToDate, 33, 16700},
    {Sales,            2, false, 2, {17, 18}, rpt::kSalesByRepGraph,         kYearToDate, 34, 16900},
};
// clang-format on

const AnalyzerDef& DefinitionOfView(const CAnalyzer& analyzer, int view) {
    return DefinitionOf(FindAnalyzer(analyzer.Definition().family, view, analyzer.showsIncome));
}

void ApplyGraphKinds(CAnalyzer& analyzer) {
    for (CGraph& graph : analyzer.graphs) {
        const AnalyzerDef& definition = DefinitionOfView(analyzer, int(graph.curRep));
        ApplyGraphKind(graph, definition.kinds[graph.index]);
        if (definition.family == Budget)
            graph.budget = graph.index == 0 ? BudgetGraph::Variance : BudgetGraph::ActualAndBudget;
    }
}

void ShowRefreshNeeded(const CAnalyzer& analyzer, const ReportDefTag& report) {
    constexpr int kRefreshNeeded = 28;
    TString title = Text(analyzer.Definition().title);
    if (report.bits.Has(RptBit::RegenPending)) {
        NotifyGraphs(CNotifyDataGraphs::Changing, analyzer);
        title += GetIndStringC(HINSTANCE::Engine, texts::kWarnings, kRefreshNeeded);
    }
    WMSetTitle(analyzer.window, title);
}

void GraphReportCallback(ReportDefTag* report, RptMsgTag message, MsgValue, MsgValue out) {
    CAnalyzer* analyzer = RptGetRefCon(report).To<CAnalyzer>();
    if (!analyzer) return;
    switch (message) {
        case RptMsgTag::Freeing:
            NotifyGraphs(CNotifyDataGraphs::GoingAway, *analyzer, report);
            RptSetRefCon(report, 0);
            return GluePostMessage(analyzer->window, WM_CLOSE);
        case RptMsgTag::BeforeRegen:
            return NotifyGraphs(CNotifyDataGraphs::Regenerating, *analyzer, report);
        case RptMsgTag::AfterRegen:
        case RptMsgTag::DataChanged:
            if (report->hRowAxis) NotifyGraphs(CNotifyDataGraphs::Regenerated, *analyzer, report);
            return;
        case RptMsgTag::UpdateTitle:
            return ShowRefreshNeeded(*analyzer, *report);
        case RptMsgTag::ClientShowsReport:
            *out.To<bool>() = true;
            return;
        default:
            return;
    }
}

// With the override key held the user sees the report, too.
HWND CreateViewReport(StandardReportType type, CAnalyzer& analyzer) {
    constexpr int kShowReportKey = 8;
    const HWND window =
        OpenReport(type, {.dates = &analyzer.dates, .hidden = !KeyboardOverride(kShowReportKey)});
    ReportDefTag* report = WindowData<ReportDefTag>(window);
    if (!report) return {};
    analyzer.dates = report->dateCrit;
    RptSetCallback(report, GraphReportCallback);
    RptSetRefCon(report, &analyzer);
    return window;
}

}  // namespace

const AnalyzerDef& DefinitionOf(int analyzer) { return kAnalyzers[analyzer]; }

int FindAnalyzer(Family family, int view, bool income) {
    const auto* found = std::ranges::find_if(kAnalyzers, [&](const AnalyzerDef& each) {
        return each.family == family && each.view == view && each.income == income;
    });
    return found == std::end(kAnalyzers) ? -1 : int(found - kAnalyzers);
}

CGraph* CAnalyzer::GraphAt(int index) {
    const auto found = std::ranges::find(graphs, index, &CGraph::index);
    return found == graphs.end() ? nullptr : &*found;
}

void NotifyGraphs(CNotifyDataGraphs::Kind kind, const CAnalyzer& analyzer, const ReportDefTag* report) {
    CNotify<CNotifyDataGraphs>::NotifyAll(CNotifyDataGraphs{kind, report, &analyzer});
}

std::unique_ptr<CAnalyzer> CreateAnalyzer(int id, const DateCritTag* dates, bool combined, int graphIndex) {
    const AnalyzerDef& definition = DefinitionOf(id);
    auto analyzer = std::make_unique<CAnalyzer>();
    analyzer->id = id;
    analyzer->view = definition.view;
    analyzer->showsIncome = definition.income;
    analyzer->incomeButton = definition.income;
    analyzer->dates = Expanded(dates ? *dates : DateCritTag{definition.dateRange, kFiscalYear, {}, {}});
    analyzer->graphs.resize(combined ? std::size_t(definition.graphCount) : 1);
    for (CGraph& graph : analyzer->graphs) {
        graph.analyzer = analyzer.get();
        graph.index = graphIndex++;
    }
    return analyzer;
}

bool BuildAnalyzerReport(CAnalyzer& analyzer, int view) {
    const auto slot = std::size_t(view);
    if (!analyzer.graphs.front().reports[slot]) {
        const HWND report = CreateViewReport(DefinitionOfView(analyzer, view).report, analyzer);
        if (!report) return false;
        CloseReports(analyzer);
        for (CGraph& graph : analyzer.graphs) graph.reports[slot] = report;
    }
    for (CGraph& graph : analyzer.graphs) graph.curRep = slot;
    ApplyGraphKinds(analyzer);
    return true;
}

void CloseReports(CAnalyzer& analyzer) {
    const auto windows = analyzer.graphs.front().reports;
    for (CGraph& graph : analyzer.graphs) graph.reports = {};
    for (const HWND window : windows) {
        RptSetRefCon(WindowData<ReportDefTag>(window), 0);
        SendMessage(window, WM_CLOSE);
    }
    NotifyGraphs(CNotifyDataGraphs::ReportsClosed, analyzer);
}

void RebuildAnalyzerGraphs(CAnalyzer& analyzer) {
    for (CGraph& graph : analyzer.graphs) {
        graph.noData = !BuildGraphSeries(graph);
        BuildGraphTitles(graph);
    }
    SetSeriesLabels(analyzer);
    ToolbarRestart(analyzer.toolbar);
}

void GraphRebuild(CAnalyzer& analyzer) {
    const ReportDefTag* report = analyzer.Report();
    if (!report || analyzer.closing) return;
    if (!analyzer.IsZoom()) analyzer.dates = report->dateCrit;
    RebuildAnalyzerGraphs(analyzer);
    analyzer.ready = true;
    Repaint(analyzer);
}

void GraphNextGroup(CAnalyzer& analyzer) {
    for (CGraph& graph : analyzer.graphs) {
        for (GraphDimension* dimension : {&graph.series, &graph.groups})
            dimension->first = dimension->truncated ? NextPageStart(graph, *dimension) : 0;
    }
    GraphRebuild(analyzer);
}

void ToggleIncomeExpensePie(CAnalyzer& analyzer) {
    ApplyGraphKinds(analyzer);
    ShowFirstPage(analyzer);
    GraphRebuild(analyzer);
}

void ShowFirstPage(CAnalyzer& analyzer) {
    for (CGraph& graph : analyzer.graphs) graph.series.first = graph.groups.first = 0;
}

void Repaint(CAnalyzer& analyzer) {
    analyzer.regionsDirty = true;
    InvalidateRect(analyzer.window, nullptr);
}

void RegenerateReports(CAnalyzer& analyzer, bool always) {
    NotifyGraphs(CNotifyDataGraphs::Changing, analyzer);
    ReportDefTag* report = analyzer.Report();
    if (!report) return;
    if (!always && !report->bits.Has(RptBit::RegenPending) && report->dateCrit == analyzer.dates) return;
    ShowFirstPage(analyzer);
    report->dateCrit = analyzer.dates;
    const bool done = RptReGen(report);  // one that fails and cannot come back ends, and the graph with it
    if (!done && GlueValidHandle(report)) analyzer.dates = report->dateCrit;  // it is as it was
}

void RefreshStaleReports(CAnalyzer& analyzer) {
    ReportDefTag* report = analyzer.Report();
    if (analyzer.IsZoom() || !report || !report->bits.Has(RptBit::RegenPending)) return;
    const bool asks = report->bits2.Has(RptBit2::RegenDeferred) && !report->bits2.Has(RptBit2::RegenDeclined);
    if (!asks || RptUserWantsRegen(report)) RegenerateReports(analyzer, true);
}

}  // namespace graphs
