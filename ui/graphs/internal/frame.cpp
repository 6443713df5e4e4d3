// What all graphs have: titles, the places of legend and plot, and the fills of their elements.
#include "ui/graphs/internal/charts.h"

namespace graphs {
namespace {

// Patterns stand for the series colours of the same place; the last for all others. A set bit is left white.
using Pattern = std::array<std::uint8_t, 8>;
// clang-format off
constexpr Pattern kFacePatterns[std::size(kSeriesColors)] = {
    {0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55}, {0x77, 0xAB, 0xDD, 0xBA, 0x77, 0xEA, 0xDD, 0xAE},
    {0x88, 0x00, 0x11, 0x00, 0x88, 0x00, 0x11, 0x00}, {0xEE, 0xFF, 0xFB, 0xFF, 0xEE, 0xFF, 0xFF, 0xFF},
    {0xAA, 0x77, 0xAA, 0x55, 0xAA, 0x77, 0xAA, 0x55}, {0x55, 0x88, 0x55, 0xAA, 0x55, 0x88, 0x55, 0xAA},
    {0xEE, 0xDD, 0xBB, 0x77, 0xEE, 0xDD, 0xBB, 0x77}, {0xAA, 0xFF, 0xAA, 0xFF, 0xAA, 0xFF, 0xAA, 0xFF},
    {0x55, 0x00, 0x55, 0x00, 0x55, 0x00, 0x55, 0x00}, {0xAA, 0xAA, 0xAA, 0xAA, 0xAA, 0xAA, 0xAA, 0xAA},
    {0x88, 0x54, 0x22, 0x45, 0x88, 0x15, 0x22, 0x51}};
// Some rows are the front's own, so those colours look the same on every face in patterns. Both
// tables have one row for each series colour, and the two must keep the same order.
constexpr Pattern kSidePatterns[std::size(kSeriesColors)] = {
    {0xAA, 0x55, 0x2A, 0x55, 0xAA, 0x51, 0xAA, 0x55}, {0x07, 0x8B, 0xDD, 0xB8, 0x70, 0xE8, 0xDD, 0x8E},
    {0x08, 0x00, 0x11, 0x00, 0x80, 0x00, 0x11, 0x00}, {0xEE, 0xEE, 0xFB, 0xFB, 0xEE, 0xEE, 0xFF, 0xFF},
    kFacePatterns[4], kFacePatterns[5], kFacePatterns[6], kFacePatterns[7],
    {0x08, 0x00, 0x11, 0x00, 0x80, 0x00, 0x11, 0x00}, {0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55}};
// clang-format on

Brush PatternBrush(const Pattern* set, GlueColorTag color) {
    // The search stops at the last colour instead of the end, so an unknown colour gets the last
    // pattern and the index cannot leave the table.
    const auto* last = std::end(kSeriesColors) - 1;
    Pattern rows = set[std::find(kSeriesColors, last, color) - kSeriesColors];
    // The tables mark white with set bits and the brush wants the opposite. The cast drops the
    // upper bits, as ~ works on an int.
    for (std::uint8_t& row : rows) row = std::uint8_t(~row);
    return rows;
}
Brush GetFaceBrush(GlueColorTag color) { return PatternBrush(kFacePatterns, color); }
Brush GetSideBrush(GlueColorTag color) { return PatternBrush(kSidePatterns, color); }

// In colour the three faces differ, as Shaded is darkened twice. In patterns Lit and Shaded look
// alike.
Brush BrushOf(const DrawContext& context, GlueColorTag color, Face face) {
    if (!context.colors) return face == Face::Front ? GetFaceBrush(color) : GetSideBrush(color);
    if (face != Face::Front) color = DarkenColor(color);
    return face == Face::Shaded ? DarkenColor(color) : color;
}

// Answers the room that is left for the plot.
RECT DrawTitles(const DrawContext& context, const CGraph& graph, RECT area) {
    // The third title stands under the heading of bars but at the foot of a pie, and takes its
    // line even when empty. With lines of 15 and two headings, bars lose 45 at the top, a pie 30
    // at the top and 15 at the bottom.
    constexpr std::uint32_t kCentred = kOneLine | DT_FIT | DT_CENTER;
    const auto& [first, second, third] = graph.titles;
    const int line = context.fontHeight;
    RECT heading = area;
    heading.bottom = area.top + (second.IsEmpty() ? line : 2 * line);
    context.device.DrawText(first, heading, kCentred);
    context.device.DrawText(second, heading, kCentred | DT_BOTTOM);

    RECT note = area;
    note.top = graph.IsPie() ? area.bottom - line : heading.bottom;
    note.bottom = note.top + line;
    context.device.DrawText(third, note, kCentred);
    area.top = graph.IsPie() ? heading.bottom : note.bottom;
    if (graph.IsPie()) area.bottom = note.top;
    return area;
}

// Each step needs the one before: the labels show the scale, and their width must be taken off
// before the categories are laid out. The plot is a reference, so every change is seen by the
// calls that follow. Drawing the axis can still lower the top, so only then is it known whether
// room for bars is left.
void DrawBarChart(const DrawContext& context, CGraph& graph) {
    RECT& plot = graph.plot;
    plot.right -= (plot.right - plot.left) / 20;
    ComputeValueScale(graph);
    plot.left += MeasureValueLabels(context, graph);
    plot.bottom -= LayoutCategoryLabels(context, graph);
    DrawValueAxis(context, graph);
    if (!IsRectEmpty(plot)) DrawBars(context, graph);
}

// The legend gets at most about half the width. With a right edge of 400 and a legend of 100 on
// the screen, it stands from 295 to 395 and the rest ends at 295. Without a legend its rectangle
// has no width, so no click falls into it.
void DrawGraphFrame(const DrawContext& context, CGraph& graph, const RECT& area) {
    const int legendWidth = MeasureLegend(context, graph, (area.right - area.left + 1) / 2);
    graph.legend = area;
    graph.legend.right -= context.Dots(5);
    graph.legend.left = graph.legend.right - legendWidth;

    RECT rest = area;
    rest.right -= legendWidth != 0 ? legendWidth + context.Dots(5) : context.Dots(15);
    graph.plot = DrawTitles(context, graph, rest);
    if (legendWidth != 0) DrawLegend(context, graph);
    if (!graph.IsPie()) return DrawBarChart(context, graph);
    graph.plot.right -= (graph.plot.right - graph.plot.left) / 10;
    // This tenth is taken from what the line above has left: a plot from 0 to 200 becomes 18 to
    // 180.
    graph.plot.left += (graph.plot.right - graph.plot.left) / 10;
    DrawPieChart(context, graph);
}

}  // namespace

// The regions are emptied before anything can return, so elements of an earlier drawing stop
// answering even if only a message is shown or the area is empty.
void DrawGraph(const DrawContext& context, CGraph& graph, const RECT& area) {
    if (context.hitRegions) graph.regions.assign(graph.series.shown.size() * graph.groups.shown.size(), {});
    if (IsRectEmpty(area)) return;
    const auto saved = context.device.Save(GDrawDeviceType::Keep::Clip);
    context.device.ClipTo(area);
    // The percentages are computed last, only for graphs with data and without overflow, and a
    // failure there leads to the overflow text too. Where both flags are set, the text for missing
    // data wins.
    if (!graph.noData && !graph.overflow && ComputeWedgePercents(graph))
        return DrawGraphFrame(context, graph, area);
    context.device.DrawText(Text(graph.noData ? kNoDataText : kOverflowText), area,
                            kOneLine | DT_CENTER | DT_VCENTER | DT_NOCLIP);
}

// Takes a quarter of the full range from each channel: 0xFFFF becomes 0xBFFF and, darkened again,
// 0x7FFF. A channel of 0 is left alone, as it would wrap round to 0xC000.
GlueColorTag DarkenColor(GlueColorTag color) {
    for (std::uint16_t* channel : {&color.red, &color.green, &color.blue}) {
        if (*channel != 0) *channel = std::uint16_t(*channel - 0x4000);
    }
    return color;
}

void DrawFace(const DrawContext& context, std::span<const Point> corners, GlueColorTag color, Face face) {
    context.device.Polygon(corners, BrushOf(context, color, face), kZarnFrame);
}

// Goes through DrawFace, so flat bars and markers get the same fill and frame as the bodies in 3D.
void DrawBox(const DrawContext& context, const RECT& box, GlueColorTag color) {
    const Point corners[] = {
        {box.left, box.top}, {box.right, box.top}, {box.right, box.bottom}, {box.left, box.bottom}};
    DrawFace(context, corners, color, Face::Front);
}

void AddHitRegion(const DrawContext& context, CGraph& graph, std::size_t series, std::size_t group,
                  const Region& region) {
    // Without a list, as on paper, the graph's regions stay as they are. Otherwise DrawGraph has
    // sized them under the same condition, so the index fits. The graph's entry tells which
    // element was hit, the shared list only whether there is one.
    if (!context.hitRegions) return;
    graph.regions[graph.RegionIndex(series, group)] = region;
    context.hitRegions->push_back(region);
}

}  // namespace graphs
