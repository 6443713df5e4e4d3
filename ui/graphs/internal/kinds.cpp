// The kinds of graph, and the words and colours that go with them.
#include "engine/transactions/listcriteria.h"
#include "ui/graphs/internal/analyzer.h"

namespace graphs {
namespace {

using enum GraphStyle;
using enum ParseMode;

// Title lines besides entries of the string block.
constexpr int kNone = 0, kDates = -1, kSummary = -3;

struct GraphKind {
    GraphStyle style;
    PARSE_TYPE groups, series;
    std::size_t fixedCount;
    NodeCount columnOffset;
    bool transposed;
    int titles[3];
};

// clang-format off
constexpr GraphKind kKinds[] = {
    {Bars, {Children, kDateNode},         {Children,   kProfitAndLossNode}, 0, 0, false, {1, kDates, kNone}},      // 0
    {Pie,  {Node,     kDateNode},         {Children,   kExpenseNode},       0, 0, false, {kSummary, kDates, 2}},
    {Bars, {Siblings, kDateNode},         {Siblings,   kAssetsNode},        0, 0, false, {3, kDates, kNone}},
    {Bars, {Children, kDateNode},         {Node,       kAccountRootNode},   0, 2, false, {4, kDates, kNone}},
    {Bars, {Children, kAccountRootNode},  {Node,       kDateNode},          2, 0, true,  {5, 6, kDates}},
    {Bars, {Children, kDateNode},         {Node,       kItemRootNode},      0, 1, false, {7, kDates, kNone}},      // 5
    {Pie,  {Node,     kDateNode},         {Children,   kItemRootNode},      0, 1, false, {8, kDates, 9}},
    {Bars, {Siblings, kAgingNode},        {Node,       kCustomerRootNode},  0, 0, false, {10, kDates, kNone}},
    {Pie,  {Node,     kAgingRootNode},    {Children,   kCustomerRootNode},  0, 0, false, {11, kDates, kNone}},
    {Bars, {Siblings, kAgingNode},        {Node,       kVendorRootNode},    0, 0, false, {12, kDates, kNone}},
    {Pie,  {Node,     kAgingRootNode},    {Children,   kVendorRootNode},    0, 0, false, {13, kDates, kNone}},     // 10
    {Bars, {Children, kDateNode},         {SubColumns, kCustomerRootNode},  2, 0, false, {1, kDates, kNone}},
    {Pie,  {Node,     kDateNode},         {Children,   kCustomerRootNode},  0, 1, false, {kSummary, kDates, 14}},
    {Bars, {Children, kDateNode},         {SubColumns, kClassRootNode},     2, 0, false, {1, kDates, kNone}},
    {Pie,  {Node,     kDateNode},         {Children,   kClassRootNode},     0, 1, false, {kSummary, kDates, 15}},
    {Bars, {Children, kDateNode},         {Node,       kCustomerRootNode},  0, 1, false, {7, kDates, kNone}},      // 15
    {Pie,  {Node,     kDateNode},         {Children,   kCustomerRootNode},  0, 1, false, {8, kDates, 14}},
    {Bars, {Children, kDateNode},         {Node,       kSalesRepRootNode},  0, 1, false, {7, kDates, kNone}},
    {Pie,  {Node,     kDateNode},         {Children,   kSalesRepRootNode},  0, 1, false, {8, kDates, 16}},
    {Bars, {Children, kDateNode},         {Node,       kCustomerRootNode},  0, 2, false, {4, kDates, kNone}},
    {Bars, {Children, kCustomerRootNode}, {Node,       kDateNode},          2, 0, true,  {17, 6, kDates}},         // 20
    {Bars, {Children, kDateNode},         {Node,       kClassRootNode},     0, 2, false, {4, kDates, kNone}},
    {Bars, {Children, kClassRootNode},    {Node,       kDateNode},          2, 0, true,  {18, 6, kDates}},
    {Pie,  {Node,     kDateNode},         {Children,   kIncomeNode},        0, 0, false, {kSummary, kDates, 2}},
    {Pie,  {Node,     kDateNode},         {Children,   kCustomerRootNode},  0, 0, false, {kSummary, kDates, 14}},
    {Pie,  {Node,     kDateNode},         {Children,   kClassRootNode},     0, 0, false, {kSummary, kDates, 15}},  // 25
    {Bars, {Children, kDateNode},         {SubColumns, kClassRootNode},     2, 0, false, {19, kDates, kNone}},
};
// clang-format on

TString DatesText(const ReportDefTag& report, DateType32 from, DateType32 to, bool isLong) {
    constexpr std::uint16_t kLong = 1, kAsOf = 8;
    const bool asOf = report.bits.Has(RptBit::BalanceReport);
    return DateRangeFormat(from, to, std::uint16_t((isLong ? kLong : 0) | (asOf ? kAsOf : 0)));
}

TString TitleLine(const CGraph& graph, int code) {
    if (code == kDates) return DatesTitle(*graph.Report(), graph.analyzer->dates);
    if (code != kSummary) return code == kNone ? TString() : Text(code);
    NodeCount start = NODELINKPTR_NULL;
    const NodeTreeTag* tree = FindStartIndex({Node, graph.series.source.nodeKind}, *graph.Report(), start);
    return tree ? SummaryTitle(graph, tree->nodes[start]) : TString();
}

// Assets stand on the zero line, liabilities hang below it, and net worth is the line between.
void StyleNetWorth(CGraph& graph) {
    for (GraphElement& series : graph.series.shown) {
        const AxisNodeTag kind = graph.Report()->hRowAxis->nodes[series.node].nodeType;
        series.style = kind == kEquityNode ? SeriesStyle::Line : SeriesStyle::Stacked;
        if (kind == kLiabilitiesNode) series.sign = NodeFlipType::Never;
    }
}

void Name(GraphElement& series, int text, GlueColorTag color) {
    series.label = Text(text);
    series.color = color;
}

void StyleVariance(CGraph& graph) {
    graph.hasLegend = false;
    graph.legendEntries = {{.label = Text(kFavorableText), .color = kBlue},
                           {.label = Text(kUnfavorableText), .color = kRed}};
    graph.series.shown.front().color = kNoColor;
    for (std::size_t g = 0; g < graph.groups.shown.size(); ++g)
        graph.groups.shown[g].color = GetGraphValue(graph, 0, g).IsPositive() ? kBlue : kRed;
}

}  // namespace

TString Text(int entry) {
    constexpr int kGraphTexts = 4200;
    return GetIndStringC(HINSTANCE::Engine, kGraphTexts, entry);
}

TString CurrencyText() {
    const PrefsTag& preferences = PrefsTag::Current();
    return preferences.GetUseMultiCurrency() ? preferences.GetHomeCurrency().GetCode()
                                             : WZGetSystemMetrics()->currencySymbol;
}

void ApplyGraphKind(CGraph& graph, int kind) {
    const GraphKind& row = kKinds[kind];
    graph.kind = kind;
    graph.style = row.style;
    graph.series.source = row.series;
    graph.groups.source = row.groups;
    graph.fixedCount = row.fixedCount;
    graph.columnOffset = row.columnOffset;
    graph.transposed = row.transposed;
    graph.hasLegend = true;
}

TString NodeLabel(const ReportDefTag& report, const NodeTAG& node, bool isLong) {
    constexpr int kOtherDatesLabel = 3;
    const LabelTAG& title = node.title;
    if (title.kind == kTextLabel && title.text) return StrGetEllipsizedPrefix(*title.text, kLabelLength);
    if (title.kind != kDatesLabel && int(title.kind) != kOtherDatesLabel) return {};
    return DatesText(report, title.dates.from, title.dates.to, isLong);
}

TString DatesTitle(const ReportDefTag& report, const DateCritTag& dates) {
    constexpr int kReportTexts = 9450, kAllTransactions = 1;
    TString text = DatesText(report, dates.from, dates.to, true);
    if (text.IsEmpty()) text = GetIndStringC(HINSTANCE::Engine, kReportTexts, kAllTransactions);
    const TString note = NoteOnFigures(&report);
    return note.IsEmpty() ? text : text + " " + note;
}

TString SummaryTitle(const CGraph& graph, const NodeTAG& node) {
    const ReportDefTag& report = *graph.Report();
    const NodeTAG& named = report.hSubColAxis ? report.hSubColAxis->nodes[graph.columnOffset] : node;
    TString title = NodeLabel(report, named, true) + Text(kSummaryText);
    title.TrimLeft();
    return title;
}

void BuildGraphTitles(CGraph& graph) {
    if (graph.kind < 0 || !graph.Report()) return;
    for (std::size_t line = 0; line < graph.titles.size(); ++line)
        graph.titles[line] = TitleLine(graph, kKinds[graph.kind].titles[line]);
}

void SetSeriesLabels(CAnalyzer& analyzer) {
    const Family family = analyzer.Definition().family;
    for (CGraph& graph : analyzer.graphs) {
        if (graph.noData || graph.IsPie()) continue;
        GraphElement& first = graph.series.shown.front();
        if (graph.budget == BudgetGraph::Variance) {
            StyleVariance(graph);
        } else if (graph.budget == BudgetGraph::ActualAndBudget) {
            Name(first, kActualText, kYellow);
            Name(graph.series.shown.back(), kBudgetText, kGreen);
        } else if (family == Family::NetWorth) {
            StyleNetWorth(graph);
        } else if (family == Family::Receivables || family == Family::Payables) {
            Name(first, kAmountDueText, family == Family::Receivables ? kBlue : kRed);
        } else if (family == Family::Sales) {
            first.label = (GetCurrencyString(CurrencyText()) + Text(kSalesText)).LeftChars(kLabelLength);
        }
    }
}

}  // namespace graphs
