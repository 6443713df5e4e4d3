// What the mouse does to a bar or a wedge: shows its amount, hides it, or goes to what it is made of.

#include "engine/axes/dateutils.h"
#include "engine/definitions/standardreports.h"
#include "host/windows/pictures.h"
#include "ui/graphs/internal/window.h"
#include "ui/window/kirozoom.h"

namespace graphs {
namespace {

// Regions are stored group by group, so with 3 series index 7 is series 1 of group 2. DrawGraph
// sizes the list as series times groups, so without series the loop does not run and nothing is
// divided by zero.
std::optional<GraphHit> ElementAt(CGraph& graph, Point point) {
    const std::size_t seriesCount = graph.series.shown.size();
    for (std::size_t i = graph.regions.size(); i-- > 0;) {  // what was drawn last lies on top
        if (graph.regions[i].Contains(point)) return GraphHit{&graph, i % seriesCount, i / seriesCount};
    }
    return std::nullopt;
}

// Hidden wedges have no row, so the rows are counted over the visible ones. With the legend's top
// at 100 and rows of 16, the first ends at 121 and the second at 137, so y = 125 is the second
// visible wedge. A point below the last row hits nothing.
std::optional<GraphHit> LegendRowAt(CGraph& graph, Point point) {
    constexpr int kMargin = 5;
    if (!graph.IsPie() || !PtInRect(graph.legend, point)) return std::nullopt;
    int rowBottom = graph.legend.top + kMargin;
    for (std::size_t s = 0; s < graph.series.shown.size(); ++s) {
        if (IsElementHidden(graph, s, 0)) continue;
        rowBottom += graph.legendRowHeight;
        if (point.y < rowBottom) return GraphHit{&graph, s, 0};
    }
    return std::nullopt;
}

// Right of and above the point, unless the window ends there.
RECT ValueBoxPlace(const CAnalyzer& analyzer, const TString& text) {
    // The box flips to the left of the point if it would pass the window's right edge, and below
    // the point if it would cover the toolbar.
    const GDrawTempDevice device;
    const int width = device.TextWidth(text) + 2 * device.AvgCharWidth(),
              height = GetFontMetricsPlain() * 3 / 2;
    const Point at = analyzer.clickPoint;
    const int left = at.x + width > GetClientRect(analyzer.window).right ? at.x - width : at.x;
    const int top = at.y - height < ToolbarGetHeight(analyzer.toolbar) ? at.y : at.y - height;
    return {left, top, left + width, top + height};
}

// An element that was double-clicked, other than "Other".
struct Target {
    const CGraph& graph;
    const GraphElement& series;
    const NodeTAG& seriesNode;
    const NodeTAG& groupNode;
    ReportDefTag& report;
};

// Series are the report's rows and groups its columns, unless the graph is transposed. The caller
// must have checked that there is a report and that neither element is "Other". The result refers
// into graph and report, so it must not outlive them.
Target TargetOf(const GraphHit& hit) {
    const CGraph& graph = *hit.graph;
    ReportDefTag& report = *graph.Report();
    const auto& seriesNodes = (graph.transposed ? report.hColAxis : report.hRowAxis)->nodes;
    const auto& groupNodes = (graph.transposed ? report.hRowAxis : report.hColAxis)->nodes;
    const GraphElement& series = graph.series.shown[hit.series];
    return {graph, series, seriesNodes[series.node], groupNodes[graph.groups.shown[hit.group].node], report};
}

PARSE_TYPE From(const NodeTAG& node, ParseMode mode) { return {mode, node.nodeType, node.index}; }

// Works on its own copy of the dates, so all that is not set here stays as the caller had it.
DateCritTag PeriodOf(const NodeTAG& node, DateCritTag dates) {
    dates.range = stdreports::kCustomDates;
    dates.from = node.value.period.from;
    dates.to = node.value.period.to;
    return dates;
}

// The cell is given in the report's own rows and columns, hence the swap for a transposed graph. A
// subcolumn is set only if the report has such an axis.
void OpenTransactions(const Target& target) {
    KiroZoomInfo cell{.row = target.seriesNode.index, .column = target.groupNode.index, .line = 0};
    if (target.graph.transposed) std::swap(cell.row, cell.column);
    if (const NodeTreeTag* subColumns = target.report.hSubColAxis.get()) {
        cell.subColumn = target.series.subColumn + target.graph.columnOffset;
        // Behind the difference to a budget stand the actual transactions.
        const bool isBudget = target.graph.budget != BudgetGraph::None;
        if (isBudget && subColumns->nodes[cell.subColumn].nodeType == kDifferenceNode) cell.subColumn = 0;
    }
    RptKiroZoom(&target.report, &cell);
}

// "Other": the same graph from its next page on.
void ShowRest(CGraph& child, const CGraph& graph) {
    // The assignment overwrites everything in the child, its owner too, so the owner is kept aside
    // and put back, and the other changes must follow it.
    CAnalyzer* owner = child.analyzer;
    child = graph;
    child.analyzer = owner;
    child.index = 0;
    child.kind = -1;
    child.series.first = NextPageStart(graph, graph.series);
    child.groups.first = NextPageStart(graph, graph.groups);
    child.keepsReferenceTotal = true;
}

// A month of a budget by accounts; an account by months.
void BreakDownBudget(CGraph& child, const Target& target) {
    // The clicked group becomes the only series and the children of the clicked series become the
    // groups, so the axes change places. If the group is a date, the period is narrowed to it
    // first, because the title is made from the new dates.
    DateCritTag& dates = child.analyzer->dates;
    child.budget = target.graph.budget;
    child.series.source = From(target.groupNode, ParseMode::Node);
    child.groups.source = From(target.seriesNode, ParseMode::Children);
    child.transposed = target.groupNode.nodeType == kDateNode;
    if (child.transposed) {
        dates = PeriodOf(target.groupNode, dates);
        child.titles = {Text(kVarianceTitle), {}, DatesTitle(target.report, dates)};
    } else {
        child.titles = {Text(kMonthlyBudgetTitle), DatesTitle(target.report, dates),
                        NodeLabel(target.report, target.groupNode)};
    }
}

// A wedge becomes bars, one for each period.
void BreakDownWedge(CGraph& child, const Target& target) {
    // The single series keeps the colour of its wedge, so the user recognises it, and needs no
    // legend. The dates stay those of the pie.
    child.series.source = From(target.seriesNode, ParseMode::Node);
    child.groups.source = From(target.groupNode, ParseMode::Children);
    child.colorOverride = target.series.color;
    child.hasLegend = false;
    child.titles = {
        NodeLabel(target.report, target.seriesNode), {}, DatesTitle(target.report, child.analyzer->dates)};
}

// A bar becomes a pie of the rows that add up to it.
void BreakDownBar(CGraph& child, const Target& target) {
    // The dates must be narrowed before the titles are made from them. BreakDown has already set
    // the column offset, and the bar's subcolumn is added to it: offset 1 and subcolumn 2 give 3,
    // the same sum that OpenTransactions uses.
    DateCritTag& dates = child.analyzer->dates;
    dates = PeriodOf(target.groupNode, dates);
    child.style = GraphStyle::Pie;
    child.series.source = From(target.seriesNode, ParseMode::Children);
    child.groups.source = From(target.groupNode, ParseMode::Node);
    child.columnOffset += target.series.subColumn;
    const bool isAging = target.groupNode.nodeType == kAgingNode;
    child.titles = {SummaryTitle(child, target.seriesNode),
                    isAging ? NodeLabel(target.report, target.groupNode) : DatesTitle(target.report, dates),
                    {}};
}

// The child goes on with the report of the clicked graph. The offset must be set before
// BreakDownBar adds to it. Budgets are tested first, so they take their own way whatever the
// style.
void BreakDown(CGraph& child, const Target& target) {
    child.reports = target.graph.reports;
    child.curRep = target.graph.curRep;
    child.columnOffset = target.graph.columnOffset;
    if (target.graph.budget != BudgetGraph::None) return BreakDownBudget(child, target);
    return target.graph.IsPie() ? BreakDownWedge(child, target) : BreakDownBar(child, target);
}

}  // namespace

// Regions of a drawing that no longer agrees with the graphs are ignored until the window is
// painted again.
bool IsOverElement(const CAnalyzer& analyzer, Point point) {
    if (!analyzer.ready || analyzer.regionsDirty) return false;
    return std::ranges::any_of(analyzer.hitRegions,
                               [&](const Region& region) { return region.Contains(point); });
}

// Works on clickPoint, which must be set before. A legend row is found only where the window's hit
// regions cover the point too. Within a graph its elements come before the legend.
std::optional<GraphHit> GraphHitTest(CAnalyzer& analyzer) {
    if (!IsOverElement(analyzer, analyzer.clickPoint)) return std::nullopt;
    for (CGraph& graph : analyzer.graphs) {
        if (const auto hit = ElementAt(graph, analyzer.clickPoint)) return hit;
        if (const auto hit = LegendRowAt(graph, analyzer.clickPoint)) return hit;
    }
    return std::nullopt;
}

// The capture lets the window hear of the button's release even outside its borders.
// GraphHideValue gives it back.
void GraphShowValue(CAnalyzer& analyzer) {
    const std::optional<GraphHit> hit = GraphHitTest(analyzer);
    if (!hit) return;
    const TString text = CurrencyText() + Money2Str(GetGraphValue(*hit->graph, hit->series, hit->group));
    analyzer.valueBox = ValueBox{ValueBoxPlace(analyzer, text), text};
    CaptureMouse(analyzer.window);
    InvalidateRect(analyzer.window, nullptr);
}

// May be called at any time: without a box it returns early and does not release a capture that it
// did not take.
void GraphHideValue(CAnalyzer& analyzer) {
    if (!std::exchange(analyzer.valueBox, std::nullopt)) return;
    ReleaseCapture();
    InvalidateRect(analyzer.window, nullptr);
}

void GraphHideElement(CAnalyzer& analyzer) {
    constexpr int kArrow = 1;
    const std::optional<GraphHit> hit = GraphHitTest(analyzer);
    if (!hit) return;
    CGraph& graph = *hit->graph;
    // The last visible wedge cannot be hidden, so a pie is never left empty by this. In a bar
    // graph the whole group goes, not the single bar.
    if (graph.IsPie() && std::ranges::count(graph.series.shown, false, &GraphElement::hidden) < 2) return;
    (graph.IsPie() ? graph.series.shown[hit->series] : graph.groups.shown[hit->group]).hidden = true;
    Repaint(analyzer);
    GCursorSetStdCursor(kArrow);
}

// Goes one step deeper with each double click: a bar opens a pie, a wedge of it opens bars by
// period, and such a bar opens its transactions. A zoom of a zoom gets the first analyzer as
// parent, so all windows of one chain share it.
void GraphKiroZoom(CAnalyzer& analyzer) {
    const std::optional<GraphHit> hit = GraphHitTest(analyzer);
    if (!hit || !hit->graph->Report()) return;
    const CGraph& graph = *hit->graph;
    const DateCritTag dates = DatesAsShown(analyzer.dates);
    std::unique_ptr<CAnalyzer> zoom = CreateAnalyzer(kZoom, &dates, true, 0);
    zoom->parent = analyzer.IsZoom() ? analyzer.parent : &analyzer;
    // "Other" must be sorted out before TargetOf, which looks up a single node for each element.
    if (graph.series.shown[hit->series].IsOther() || graph.groups.shown[hit->group].IsOther()) {
        ShowRest(zoom->graphs.front(), graph);
    } else {
        const Target target = TargetOf(*hit);
        const bool hasPeriods = graph.IsPie() && target.groupNode.firstChild != NODELINKPTR_NULL;
        // In a zoomed window only a wedge whose group has children is broken down further. On this
        // way out the prepared analyzer is destroyed unused.
        if (analyzer.IsZoom() && !hasPeriods) return OpenTransactions(target);
        BreakDown(zoom->graphs.front(), target);
    }
    CreateGraphWindow(Text(kZoomTitle), std::move(zoom));
}

}  // namespace graphs
