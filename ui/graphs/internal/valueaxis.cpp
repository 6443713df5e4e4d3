// The axes of a bar graph: the scale of amounts at its left, the labels of the groups below it.
#include <cmath>

#include "ui/graphs/internal/charts.h"

namespace graphs {
namespace {

// Beyond the first limit LayoutCategoryLabels leaves out labels; beyond the second
// ComputeValueScale takes a larger step.
constexpr int kMostLabelRows = 4, kMostIntervals = 7;

// The least and the greatest height that anything reaches, in cents.
std::pair<double, double> ValueRange(const CGraph& graph) {
    // Starting at 0 keeps the zero line within the range, even if all amounts have the same sign.
    // A graph without visible elements gives 0 and 0.
    double low = 0, high = 0;
    for (std::size_t g = 0; g < graph.groups.shown.size(); ++g) {
        double stackBelow = 0, stackAbove = 0;
        for (std::size_t s = 0; s < graph.series.shown.size(); ++s) {
            if (IsElementHidden(graph, s, g)) continue;
            auto reach = double(GetGraphValue(graph, s, g).GetPennies());
            // Stacked amounts pile up from zero in both directions, and reach becomes the running
            // total of its side. Amounts of 300, -100 and 200 reach 300, -100 and 500, so the
            // range is -100 to 500.
            if (graph.series.shown[s].style == SeriesStyle::Stacked)
                reach = (reach > 0 ? stackAbove : stackBelow) += reach;
            low = std::min(low, reach);
            high = std::max(high, reach);
        }
    }
    return {low, high};
}

// The divisor shortens the labels. A step of 2,000 gives 1,000, so 4,000 is labelled 4; a step of
// exactly 1,000 is still written in full, unlike one of exactly a million, which is divided.
double DivisorOf(double step) {
    if (step >= 1e9) return 1e9;
    if (step >= 1e6) return 1e6;
    return step > 1e3 ? 1e3 : 1;
}

std::vector<double> Ticks(const ValueScale& scale) {
    std::vector<double> ticks;
    // Whole ticks are counted and then multiplied, so rounding errors do not add up and zero comes
    // out as exactly 0, which DrawTicks tests for. From -5,000 to 10,000 by 5,000 the ticks run
    // from -1 to 2, both ends included.
    const long last = std::lround(scale.maximum / scale.step);
    for (long tick = std::lround(scale.minimum / scale.step); tick <= last; ++tick)
        ticks.push_back(double(tick) * scale.step);
    return ticks;
}

// Cents are shown only for steps below 1, where labels without them could look alike. The test
// uses the step before division.
TString ValueLabel(const ValueScale& scale, double value) {
    return Money2Str(Double2Bal(value / scale.divisor, 0),
                     scale.step >= 1 ? std::uint32_t(kMoneyNoCents) : 0);
}

TString Multiples(const ValueScale& scale) {  // "1,000's"
    return Money2Str(Double2Bal(scale.divisor, 0), kMoneyNoCents) + Text(kPluralText);
}

TString UnitTitle(const ValueScale& scale) {
    return scale.divisor == 1 ? CurrencyText() : CurrencyText() + Text(kInText) + Multiples(scale);
}

void DrawTextAt(const DrawContext& context, const TString& text, int x, int y) {
    const RECT place{x, y, x + context.device.TextWidth(text), y + context.fontHeight};
    // The rectangle is only as wide as the measured text, and DT_NOCLIP keeps any overhang from
    // being cut off.
    context.device.DrawText(text, place, kOneLine | DT_NOCLIP);
}

// The groups that have a label when only each `step`-th gets one.
std::vector<std::size_t> LabelledGroups(const CGraph& graph, std::size_t step) {
    std::vector<std::size_t> groups;
    for (std::size_t g = 0; g < graph.groups.shown.size(); g += step) {
        // A group without a label is dropped and no neighbour takes its place, so the result can
        // be shorter than the step suggests, or empty.
        if (!graph.groups.shown[g].label.IsEmpty()) groups.push_back(g);
    }
    return groups;
}

// Labels take turns in as many rows as keep them apart.
int RowsNeeded(const DrawContext& context, const CGraph& graph, std::size_t step) {
    const std::vector<std::size_t> groups = LabelledGroups(graph, step);
    if (groups.empty()) return 1;
    int widest = 0;
    for (const std::size_t g : groups)
        widest = std::max(widest, context.device.TextWidth(graph.groups.shown[g].label));
    // The slot is the width per label, not per group. In a plot of 300 pixels with 6 labels it is
    // 50; if the widest label and its gap need 115, three rows are needed, since labels in one row
    // then lie 150 apart.
    const int count = int(groups.size()), slot = (graph.plot.right - graph.plot.left) / count;
    // The limit of one row per label ends the loop even when the slot is 0.
    int rows = 1;
    while (slot * rows < widest + context.Dots(5) && rows < count) ++rows;
    return rows;
}

// Groups too narrow for labels beside each other have one row with a few of them.
bool IsNarrow(const DrawContext& context, const CGraph& graph) {
    // Counts all shown groups, labelled or not, and so does not depend on the label step.
    const double slot = double(graph.plot.right - graph.plot.left) / double(graph.groups.shown.size());
    return slot < 3.5 * context.charWidth;
}

// Of very many labels: the first, the last and those at the quarters. Counted from 1.
bool IsLandmark(std::size_t number, std::size_t count) {
    // Of 12 labels this keeps 1, 3, 6, 9 and 12; of 10 it keeps 1, 2, 4, 6 and 10. The bound of
    // three quarters drops number 8 there, which would crowd the last. Below 4 labels the quarter
    // is 0 and must not be used as a divisor.
    const std::size_t quarter = count / 4;
    return number == 1 || number == count ||
           (quarter != 0 && number % quarter == 0 && 4 * number <= 3 * count);
}

TString CategoryLabel(const DrawContext& context, const CGraph& graph, std::size_t group) {
    constexpr int kPrintedWithoutBlanks[] = {0, 2, 3, 5, 7, 9};
    const TString& label = graph.groups.shown[group].label;
    // Blanks are stripped on paper only, for the listed kinds of graph. RowsNeeded measures the
    // label with its blanks.
    return !context.onScreen && std::ranges::count(kPrintedWithoutBlanks, graph.kind) ? StripChars(label, ' ')
                                                                                      : label;
}

// Relies on labelStep and labelRows as LayoutCategoryLabels left them; there must be at least one
// row.
void DrawCategoryLabels(const DrawContext& context, const CGraph& graph) {
    const RECT& plot = graph.plot;
    const double slot = double(plot.right - plot.left) / double(graph.groups.shown.size());
    const bool narrow = IsNarrow(context, graph);
    const std::vector<std::size_t> groups = LabelledGroups(graph, graph.labelStep);
    // Holds the right end of the last label drawn in each row. The lowest integer lets the first
    // label of a row always fit.
    std::vector<int> rowEnds(std::size_t(graph.labelRows), std::numeric_limits<int>::min());
    for (std::size_t k = 0; k < groups.size(); ++k) {
        if (narrow && !IsLandmark(k + 1, groups.size())) continue;
        const std::size_t row = narrow ? 0 : k % rowEnds.size();
        const TString label = CategoryLabel(context, graph, groups[k]);
        const int width = context.device.TextWidth(label);
        // Centres the label under its group. With the plot at 50 and slots of 40, group 2 has its
        // centre at 50 + 2.5 * 40 = 150, so a label 30 wide starts at 135, less a small shift.
        const int x = plot.left + int((double(groups[k]) + 0.5) * slot) - width / 2 - context.Dots(2);
        // A label that would run into the one before it in its row is left out, and the row's end
        // stays as it was.
        if (x < rowEnds[row]) continue;
        rowEnds[row] = x + width;
        const int y = plot.bottom + context.Dots(context.onScreen ? 3 : 7) + int(row) * context.fontHeight;
        DrawTextAt(context, label, x, y);
    }
}

void DrawTicks(const DrawContext& context, const CGraph& graph) {
    const int x = graph.plot.left, reach = context.Dots(5);
    int lastLabelTop = std::numeric_limits<int>::max();
    for (const double value : Ticks(graph.scale)) {
        const int y = YOfValue(graph, value);
        // The tick at zero runs across the whole plot as the base line of the bars. Lines are
        // drawn before the label test, so a tick may stand without a label.
        context.device.Line({x - reach, y}, {value == 0 ? graph.plot.right : x + reach, y},
                            context.LineWidth());
        const int top = y - context.fontHeight / 2;
        // Values rise, so tops move up the screen. With a font height of 12 and the last label at
        // 200, the next needs a top of 188 or less.
        if (top > lastLabelTop - context.fontHeight) continue;
        const TString label = ValueLabel(graph.scale, value);
        DrawTextAt(context, label, x - context.device.TextWidth(label) - context.Dots(9), top);
        lastLabelTop = top;
    }
}

}  // namespace

// Tries steps of 1, 2 and 5 times each power of ten, from 10 cents up, until the range fits into
// seven intervals. A high of 123,456 cents needs 13 intervals of 10,000 but 7 of 20,000, giving a
// scale from 0 to 1,400 in steps of 200. The ends are multiples of the step, so zero falls on a
// tick.
void ComputeValueScale(CGraph& graph) {
    constexpr double kCents = 100;
    const auto [low, high] = ValueRange(graph);
    graph.scale = {};
    // With no height to show, the scale keeps the defaults of ValueScale.
    if (low == high) return;
    for (double power = 10;; power *= 10) {
        for (const double step : {power, 2 * power, 5 * power}) {
            const double first = std::floor(low / step), last = std::ceil(high / step);
            if (last - first > kMostIntervals) continue;
            graph.scale = {first * step / kCents, last * step / kCents, step / kCents,
                           DivisorOf(step / kCents)};
            return;
        }
    }
}

int MeasureValueLabels(const DrawContext& context, const CGraph& graph) {
    const GDrawDeviceType& device = context.device;
    // DrawValueAxis centres the unit title on the axis, so only half of it needs room at the left.
    int width = std::max(device.TextWidth(Text(kUnitSample) + Multiples(graph.scale)),
                         device.TextWidth(UnitTitle(graph.scale))) /
                2;
    for (const double value : Ticks(graph.scale))
        width = std::max(width, device.TextWidth(ValueLabel(graph.scale, value)));
    // The margin must cover the gap of Dots(9) that DrawTicks leaves between label and axis.
    return width + context.Dots(10);
}

int LayoutCategoryLabels(const DrawContext& context, CGraph& graph) {
    graph.labelStep = 1;
    // A larger step leaves fewer labels, and rows never outnumber labels, so the loop ends at the
    // latest with four of them.
    while ((graph.labelRows = RowsNeeded(context, graph, graph.labelStep)) > kMostLabelRows)
        ++graph.labelStep;
    // Must follow the loop, which would overwrite it. Narrow groups put their few landmarks in a
    // single row.
    if (IsNarrow(context, graph)) graph.labelRows = 1;
    return graph.labelRows * context.fontHeight + context.Dots(10);
}

int YOfValue(const CGraph& graph, double value) {
    // Pixels count downwards, so the share is taken off the bottom. On a scale from 0 to 1,400 and
    // a plot from 100 to 300, the value 350 has a share of 0.25 and lies at 250.
    const double share = (value - graph.scale.minimum) / (graph.scale.maximum - graph.scale.minimum);
    return graph.plot.bottom - int(std::lround(share * (graph.plot.bottom - graph.plot.top)));
}

void DrawValueAxis(const DrawContext& context, CGraph& graph) {
    RECT& plot = graph.plot;
    // Makes room for the unit title by changing the graph's own plot, so later calls of YOfValue
    // use the smaller area. A second call on the same plot would shrink it again.
    plot.top += context.Dots(10) + context.fontHeight;
    if (IsRectEmpty(plot)) return;
    context.device.Line({plot.left, plot.top}, {plot.left, plot.bottom}, context.LineWidth());
    DrawTicks(context, graph);
    const TString unit = UnitTitle(graph.scale);
    DrawTextAt(context, unit, plot.left - context.device.TextWidth(unit) / 2,
               plot.top - context.fontHeight * 3 / 2);
    DrawCategoryLabels(context, graph);
}

}  // namespace graphs
