// Bars, side by side or stacked, and lines with markers.
#include "ui/graphs/internal/charts.h"

namespace graphs {
namespace {

// Where the bars stand. Each series of plain bars has a slot in every group; stacked ones share the last.
class BarPlaces {
public:
    // Half a slot beyond the bars themselves is kept for their depth and the gap to the next
    // group. A bar is at most half an inch wide. With 600 dots at 96 an inch, 4 groups and 2
    // slots, a group has 150 dots, room is 60, width 48 and depth 12, so the first bar starts 21
    // dots from the left. Depth() reads width, so width must be set before start.
    BarPlaces(const DrawContext& context, const CGraph& graph) {
        const auto& series = graph.series.shown;
        const bool stacks = std::ranges::count(series, SeriesStyle::Stacked, &GraphElement::style) != 0;
        slots = std::max(1, int(std::ranges::count(series, SeriesStyle::Bar, &GraphElement::style)) + stacks);
        groupWidth = double(graph.plot.right - graph.plot.left) / double(graph.groups.shown.size());
        const double room = groupWidth / (slots + 0.5);
        width = std::max(1, std::min(int(room), context.pixelRatio / 2));
        start =
            graph.plot.left + (groupWidth - slots * width - Depth()) / 2;  // above the middle of the label
    }
    // The group's offset stays a double until the end, so rounding does not add up over many
    // groups. The slot's offset is in whole dots, so neighbouring bars touch exactly.
    int Left(std::size_t group, int slot) const {
        return int(start + double(group) * groupWidth) + slot * width;
    }
    int Middle(std::size_t group) const { return Left(group, 0) + slots * width / 2; }
    int Depth() const { return width / 4; }

    int slots = 1, width = 1;

private:
    double start = 0, groupWidth = 0;
};

// A series without a colour of its own takes that of the group, so its bars differ from group to
// group.
GlueColorTag ColorOf(const CGraph& graph, std::size_t series, std::size_t group) {
    const GlueColorTag own = graph.series.shown[series].color;
    return own == kNoColor ? graph.groups.shown[group].color : own;
}

// Lies at the height of value 0 and reaches beyond the plot's right edge by the depth. DrawGroup
// calls it again with a later start to repaint just the part right of a hanging bar.
void DrawBarFloor(const DrawContext& context, const CGraph& graph, int from, int depth) {
    if (!context.in3D) return;
    const int y = YOfValue(graph, 0), to = graph.plot.right;
    const Point corners[] = {{from, y}, {from + depth, y - depth}, {to + depth, y - depth}, {to, y}};
    context.device.Polygon(corners, kZarnFloor, kZarnFrame);
}

// Answers what it covers; a flat bar that is very low can still be hit.
Region Draw3DBar(const DrawContext& context, const RECT& bar, int depth, GlueColorTag color, bool hangs) {
    constexpr int kLeastHitHeight = 8;
    const auto [left, top, right, bottom] = bar;
    const Point backLeft{left + depth, top - depth}, backRight{right + depth, top - depth},
        backFoot{right + depth, bottom - depth};
    // A bar without height gets no front or side. In 3D its lid is still drawn, unless it hangs.
    if (bottom > top) {
        const Point side[] = {{right, top}, backRight, backFoot, {right, bottom}};
        if (context.in3D) DrawFace(context, side, color, Face::Shaded);
        DrawBox(context, bar, color);
    }
    if (!context.in3D) return Region::OfRect({left, top, right, std::max(bottom, top + kLeastHitHeight)});

    const Point lid[] = {{left, top}, backLeft, backRight, {right, top}};
    // A hanging piece of a stack touches the zero line or the piece above it, so it has no visible
    // lid, and the outline then skips the back left corner.
    if (!hangs) DrawFace(context, lid, color, Face::Lit);
    const Point outline[] = {{left, top},     hangs ? Point{right, top} : backLeft,
                             backRight,       backFoot,
                             {right, bottom}, {left, bottom}};
    return Region::OfPolygon(outline);
}

// Hidden bars take no slot, so the plain bars after them move left. Their width stays as BarPlaces
// computed it for all series.
void DrawGroup(const DrawContext& context, CGraph& graph, const BarPlaces& places, std::size_t group) {
    double stackAbove = 0, stackBelow = 0;
    int slot = 0;
    for (std::size_t s = 0; s < graph.series.shown.size(); ++s) {
        const SeriesStyle style = graph.series.shown[s].style;
        if (style == SeriesStyle::Line || IsElementHidden(graph, s, group)) continue;
        const double value = Bal2Double(GetGraphValue(graph, s, group));
        const bool stacked = style == SeriesStyle::Stacked;
        double& stack = value > 0 ? stackAbove : stackBelow;
        // Positive and negative pieces pile up separately from zero. Values 30, 20 and -10 get the
        // feet 0, 30 and 0 and so cover 0 to 30, 30 to 50 and -10 to 0.
        const double foot = stacked ? std::exchange(stack, stack + value) : 0;

        const int left = places.Left(group, stacked ? places.slots - 1 : slot++);
        if (left > graph.plot.right) return;
        const RECT bar{left, YOfValue(graph, std::max(foot, foot + value)), left + places.width,
                       YOfValue(graph, std::min(foot, foot + value))};
        const Region region =
            Draw3DBar(context, bar, places.Depth(), ColorOf(graph, s, group), stacked && value <= 0);
        AddHitRegion(context, graph, s, group, region);
        // The floor hides what of a hanging bar's side lies behind it.
        if (value < 0) DrawBarFloor(context, graph, bar.right, places.Depth());
    }
}

// A hidden group leaves no gap, as the line joins the visible points on either side. All lines
// come before the markers, so that none crosses a marker. Only the markers answer the mouse.
void DrawLineSeries(const DrawContext& context, CGraph& graph, const BarPlaces& places, std::size_t series) {
    std::vector<std::pair<std::size_t, Point>> points;
    for (std::size_t g = 0; g < graph.groups.shown.size(); ++g) {
        if (IsElementHidden(graph, series, g)) continue;
        const Point at{places.Middle(g), YOfValue(graph, Bal2Double(GetGraphValue(graph, series, g)))};
        if (!points.empty()) context.device.Line(points.back().second, at, context.LineWidth());
        points.emplace_back(g, at);
    }
    const int half = std::max(1, std::min(context.device.TextWidth("o"), places.width / 2));
    for (const auto& [group, at] : points) {
        const RECT marker{at.x - half, at.y - half, at.x + half, at.y + half};
        DrawBox(context, marker, ColorOf(graph, series, group));
        AddHitRegion(context, graph, series, group, Region::OfRect(marker));
    }
}

}  // namespace

// The order decides what covers what: the floor lies below the bars, a group covers the sides of
// the group to its left, and the lines come on top of all bars.
void DrawBars(const DrawContext& context, CGraph& graph) {
    const BarPlaces places(context, graph);
    DrawBarFloor(context, graph, graph.plot.left, places.Depth());
    for (std::size_t g = 0; g < graph.groups.shown.size(); ++g) DrawGroup(context, graph, places, g);
    for (std::size_t s = 0; s < graph.series.shown.size(); ++s) {
        if (graph.series.shown[s].style == SeriesStyle::Line) DrawLineSeries(context, graph, places, s);
    }
}

}  // namespace graphs
