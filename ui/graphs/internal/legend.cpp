// Legends: a swatch and a label for each series; for pies also each wedge's share and the total.
#include "host/foundation/settings.h"
#include "ui/graphs/internal/charts.h"

namespace graphs {
namespace {

std::span<const GraphElement> EntriesOf(const CGraph& graph) {
    if (!graph.legendEntries.empty() || !graph.hasLegend) return graph.legendEntries;
    return graph.series.shown;
}

int SwatchSize(const DrawContext& context) { return 3 * context.fontHeight / 4; }
int TextIndent(const DrawContext& context) { return 3 * SwatchSize(context) / 2 + context.Dots(5); }
int ValueGap(const DrawContext& context) { return 3 * context.charWidth; }
bool HasTotal(const CGraph& graph) { return graph.IsPie() && !graph.magnitudeTotal.IsZero(); }
TString MoneyText(const BalType& amount) { return CurrencyText() + Money2Str(amount); }

// Answers the room that is left for the label.
RECT DrawValue(const DrawContext& context, RECT row, const TString& text, bool negative) {
    const bool inRed = negative && context.onScreen && context.colors;
    const ZarnColor former = context.device.SetFG(inRed ? kZarnNegative : kZarnNone);
    context.device.DrawText(text, row, kOneLine | DT_RIGHT | DT_VCENTER | DT_NOCLIP);
    context.device.SetFG(former);
    row.right = std::max(row.left, row.right - context.device.TextWidth(text) - ValueGap(context));
    return row;
}

void DrawEntry(const DrawContext& context, const GraphElement& entry, const RECT& row) {
    const int size = SwatchSize(context);
    const int right = row.left - context.Dots(5), top = (row.top + row.bottom - size) / 2;
    DrawBox(context, {right - size, top, right, top + size}, entry.color);
    context.device.DrawText(entry.label, row, kOneLine | DT_VCENTER);
}

void DrawTotal(const DrawContext& context, const CGraph& graph, const RECT& row) {
    context.device.Line({row.left, row.top}, {row.right, row.top}, context.LineWidth());
    DrawValue(context, row, MoneyText(graph.pieTotal), false);
    context.device.DrawText(TotalLabel(graph), row, kOneLine | DT_VCENTER | DT_NOCLIP);
}

void DrawFrame(const DrawContext& context, const RECT& box) {
    Point from{box.left, box.top};
    for (const Point to :
         {Point{box.right, box.top}, {box.right, box.bottom}, {box.left, box.bottom}, {box.left, box.top}})
        context.device.Line(std::exchange(from, to), to, context.LineWidth());
}

}  // namespace

TString WedgeValueText(const CGraph& graph, std::size_t series) {
    const BalType amount = GetGraphValue(graph, series, 0);
    if (!amount.IsPositive()) return MoneyText(amount);
    bool isFirst = true;
    for (std::size_t s = 0; s < series; ++s)
        isFirst &= IsElementHidden(graph, s, 0) || !GetGraphValue(graph, s, 0).IsPositive();
    const TString format = Text(isFirst ? kFirstPercentFormat : kPercentFormat);
    TString share = Util::FormatText(format.c_str(), PercentOf(amount, graph.referenceTotal));
    share.ReplaceFirst(".", GetRegionalFormat().decimalPoint);
    return share;
}

TString TotalLabel(const CGraph& graph) {
    return Text(BalPickyCompare(graph.referenceTotal, graph.magnitudeTotal, 1) == 0 ? kTotalText
                                                                                    : kSubTotalText);
}

int MeasureLegend(const DrawContext& context, const CGraph& graph, int maxWidth) {
    const GDrawDeviceType& device = context.device;
    const int margins = TextIndent(context) + context.Dots(5);
    const auto entries = EntriesOf(graph);
    int width = 0;
    for (std::size_t i = 0; i < entries.size(); ++i) {
        if (entries[i].label.IsEmpty()) continue;
        int needed = device.TextWidth(entries[i].label) + margins + context.Dots(2);
        if (graph.IsPie()) {
            needed += ValueGap(context) + std::max(device.TextWidth(WedgeValueText(graph, i)),
                                                   device.TextWidth(Text(kPercentSample)));
        }
        width = std::max(width, needed);
    }
    width = std::min(width, maxWidth);
    if (!HasTotal(graph)) return width;
    return std::max(width, margins + device.TextWidth(TotalLabel(graph) + "  " + MoneyText(graph.pieTotal)));
}

void DrawLegend(const DrawContext& context, CGraph& graph) {
    RECT& legend = graph.legend;
    const int margin = context.Dots(5), height = graph.legendRowHeight = context.fontHeight;
    RECT row{legend.left + TextIndent(context), legend.top + margin, legend.right - margin,
             legend.top + margin + height};
    const auto nextRow = [&] { row.top = std::exchange(row.bottom, row.bottom + height); };
    const auto entries = EntriesOf(graph);
    for (std::size_t i = 0; i < entries.size(); ++i) {
        if (entries[i].hidden) continue;
        RECT labelRoom = row;
        if (graph.IsPie())
            labelRoom =
                DrawValue(context, row, WedgeValueText(graph, i), GetGraphValue(graph, i, 0).IsNegative());
        DrawEntry(context, entries[i], labelRoom);
        nextRow();
    }
    legend.bottom = row.top;
    if (graph.IsPie() && context.hitRegions) context.hitRegions->push_back(Region::OfRect(legend));
    if (HasTotal(graph)) {
        row.top += context.Dots(2);
        row.bottom += context.Dots(4);
        DrawTotal(context, graph, row);
        nextRow();
    }
    DrawFrame(context, {legend.left, legend.top + context.Dots(3), legend.right, row.top + context.Dots(3)});
}

}  // namespace graphs
