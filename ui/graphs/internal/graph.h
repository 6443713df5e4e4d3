// One graph: which nodes of a report it shows, and what was read from them.
//
// A graph has two dimensions. Series have a colour each: the bars of one group, the wedges of a pie. Groups
// stand along the category axis: months, aging periods, accounts. A PARSE_TYPE finds each in the report's
// axes.
#pragma once
#include "engine/axes/rptaxis.h"
#include "host/windows/drawing.h"

namespace graphs {

inline constexpr int MAX_GRAPHS = 4;                       // reports that a graph can keep, one for each view
inline constexpr NodeCount kOtherNode = NODELINKPTR_NULL;  // stands for all that found no room
inline constexpr std::size_t kLabelLength = 40;

// Entries of the graphs' string block.
enum GraphText {
    kActualText = 20,
    kBudgetText = 21,
    kAmountDueText = 22,
    kSalesText = 23,
    kOtherText = 24,
    kNextGroupText = 45,
    kFirstGroupText = 46,
    kSummaryText = 47,
    kFavorableText = 48,
    kUnfavorableText = 49,
    kVarianceTitle = 50,
    kMonthlyBudgetTitle = 51,
    kZoomTitle = 52,
    kFirstPercentFormat = 57,
    kPercentFormat = 58,
    kSubTotalText = 59,
    kTotalText = 60,
    kPercentSample = 62,
    kNoDataText = 63,
    kUnitSample = 64,
    kInText = 65,
    kPluralText = 66,
    kOverflowText = 68
};
TString Text(int entry);
TString CurrencyText();  // "$", or with several currencies the code of the home currency

// The first series gets the first colour, and so on.
inline constexpr GlueColorTag kSeriesColors[] = {
    {0, 0xFFFF, 0},      {0x8000, 0, 0},      {0xFFFF, 0xFFFF, 0}, {0, 0, 0xFFFF},      {0, 0x8000, 0},
    {0xFFFF, 0, 0},      {0, 0xFFFF, 0xFFFF}, {0x8000, 0x8000, 0}, {0, 0x8000, 0x8000}, {0xFFFF, 0, 0xFFFF},
    {0x4000, 0, 0x8000}, {0, 0x4000, 0x8000}, {0x8000, 0x4000, 0}, {0, 0, 0},           {0, 0, 0}};
inline constexpr GlueColorTag kGreen = kSeriesColors[0], kYellow = kSeriesColors[2], kBlue = kSeriesColors[3],
                              kRed = kSeriesColors[5], kNoColor{};

enum class ParseMode {
    Node,       // the start node alone
    Children,   // its children
    Siblings,   // it and those that follow it
    SubColumns  // the start node once for each of its sub-columns
};
struct PARSE_TYPE {
    ParseMode mode{};
    AxisNodeTag nodeKind{};
    // That very node, good until the report is generated again. None: the first of its kind.
    NodeCount node = NODELINKPTR_NULL;
};

enum class GraphStyle { Bars, Pie };
enum class SeriesStyle { Bar, Stacked, Line };
enum class BudgetGraph { None, Variance, ActualAndBudget };

struct GraphElement {  // a series or a group
    TString label{};
    GlueColorTag color{};
    NodeCount node = kOtherNode;
    NodeFlipType sign = NodeFlipType::Never;
    NodeCount subColumn = 0;  // of a series, counted from the graph's column offset
    SeriesStyle style = SeriesStyle::Bar;
    bool hidden = false;  // by the user, until the graph is built again
    bool IsOther() const { return node == kOtherNode; }
};

struct GraphDimension {
    PARSE_TYPE source;
    std::size_t limit = 0;   // elements on one page; 0: all
    std::size_t first = 0;   // where the page begins
    bool truncated = false;  // another page follows
    std::vector<GraphElement> shown;
};

struct ValueScale {  // in whole units of money
    double minimum = 0, maximum = 100, step = 25, divisor = 1;
};

struct CAnalyzer;
struct CGraph {
    // What it shows
    CAnalyzer* analyzer = nullptr;
    int index = 0;  // among the analyzer's graphs, also where each has a window of its own
    int kind = -1;  // row of the table of kinds; a zoomed graph has none
    GraphStyle style{};
    BudgetGraph budget{};
    GraphDimension series, groups;
    bool transposed = false;     // groups are the report's rows, series its columns
    NodeCount columnOffset = 0;  // first sub-column that is read
    std::size_t fixedCount = 0;  // of series that are sub-columns
    GlueColorTag colorOverride;  // of the first series
    bool hasLegend = true;
    bool keepsReferenceTotal = false;  // its percentages are those of the pie it was zoomed from
    std::array<HWND, MAX_GRAPHS> reports;
    std::size_t curRep = 0;

    // Read from the report
    std::array<TString, 3> titles;
    std::vector<GraphElement> legendEntries;  // listed in place of the series
    BalType otherAmount;
    bool noData = true, overflow = false;

    // Worked out for every drawing
    BalType pieTotal, magnitudeTotal, referenceTotal;
    std::vector<double> percentages;  // of the circle, by series
    ValueScale scale;
    RECT plot, legend;
    int legendRowHeight = 0, labelRows = 1;
    std::size_t labelStep = 1;
    std::vector<Region> regions;  // by group, then by series

    ReportDefTag* Report() const { return WindowData<ReportDefTag>(reports[curRep]); }
    bool IsPie() const { return style == GraphStyle::Pie; }
    std::size_t RegionIndex(std::size_t s, std::size_t g) const { return g * series.shown.size() + s; }
};

inline bool IsElementHidden(const CGraph& graph, std::size_t series, std::size_t group) {
    return graph.series.shown[series].hidden || graph.groups.shown[group].hidden;
}

// ---- Kinds (kinds.cpp)

void ApplyGraphKind(CGraph& graph, int kind);
void BuildGraphTitles(CGraph& graph);  // a zoomed graph keeps those it was given
// The title of a node; dates in their short or long form.
TString NodeLabel(const ReportDefTag& report, const NodeTAG& node, bool isLong = false);
TString DatesTitle(const ReportDefTag& report, const DateCritTag& dates);
// "Expense Summary": after the sub-column that the graph reads, without any after `node`.
TString SummaryTitle(const CGraph& graph, const NodeTAG& node);
// Labels, colours and styles that do not come from the report's nodes.
void SetSeriesLabels(CAnalyzer& analyzer);

// ---- Reading the report (series.cpp)

// The axis that holds the start node, and in `index` that node or, for its children, the first of them. Null:
// there is no such node, which is told.
const NodeTreeTag* FindStartIndex(const PARSE_TYPE& source, const ReportDefTag& report, NodeCount& index);
// Fills the present page of both dimensions. False: nothing to show.
[[nodiscard]] bool BuildGraphSeries(CGraph& graph);
// The amount of one bar or wedge, with the sign that the report gives it.
BalType GetGraphValue(const CGraph& graph, std::size_t series, std::size_t group);
// Where the page behind the present one begins: at what "Other" holds.
std::size_t NextPageStart(const CGraph& graph, const GraphDimension& dimension);

}  // namespace graphs
