// Pies: the share of each wedge, and the circle or the tilted disc that shows them.
#include <cmath>
#include <numbers>

#include "ui/graphs/internal/charts.h"

namespace graphs {
namespace {

constexpr double kHalfTurn = std::numbers::pi, kTurn = 2 * kHalfTurn;

struct Disc {
    Point centre;
    int radiusX = 0, radiusY = 0, rim = 0;

    // Angles run from three o'clock upwards.
    Point At(double angle) const {
        return {centre.x + int(std::lround(radiusX * std::cos(angle))),
                centre.y - int(std::lround(radiusY * std::sin(angle)))};
    }
    double DistanceFromEdge(Point point) const {
        const double x = double(point.x - centre.x) / radiusX, y = double(point.y - centre.y) / radiusY;
        return std::abs(x * x + y * y - 1) / (2 * std::hypot(x / radiusX, y / radiusY));
    }
};

Disc DiscIn(const DrawContext& context, const RECT& plot) {
    const int width = plot.right - plot.left, height = plot.bottom - plot.top;
    Disc disc;
    if (context.in3D) {
        disc.radiusX = std::min(2 * height, width) / 2;
        disc.radiusY = disc.radiusX / 3;
        disc.rim = disc.radiusY / 2;
    } else {
        disc.radiusX = disc.radiusY =
            height < width ? (height - context.device.TextWidth("X")) / 2 : width / 2;
    }
    disc.centre = {plot.left + width / 2, plot.top + height / 2 - disc.rim / 2};
    return disc;
}

// Corners lie on whole pixels. Those that rounding has moved off the edge would make it ragged.
std::vector<Point> Arc(const Disc& disc, double from, double to) {
    constexpr double kStep = 0.01, kCloseEnough = 0.15;
    constexpr int kMostLeftOut = 12;
    std::vector<Point> points{disc.At(from)};
    int leftOut = 0;
    for (double step = std::floor(from / kStep) + 1; step * kStep < to; ++step) {
        const Point point = disc.At(step * kStep);
        if (disc.DistanceFromEdge(point) > kCloseEnough && ++leftOut < kMostLeftOut) continue;
        points.push_back(point);
        leftOut = 0;
    }
    points.push_back(disc.At(to));
    return points;
}

// Only the near half of the rim can be seen.
std::vector<Point> Rim(const Disc& disc, double from, double to) {
    if (disc.rim == 0 || to <= kHalfTurn) return {};
    std::vector<Point> points = Arc(disc, std::max(from, kHalfTurn), to);
    for (std::size_t i = points.size(); i-- > 0;) points.push_back({points[i].x, points[i].y + disc.rim});
    return points;
}

void DrawWedge(const DrawContext& context, CGraph& graph, std::size_t series, const Disc& disc, double from,
               double to) {
    const GlueColorTag color = graph.series.shown[series].color;
    const std::vector<Point> rim = Rim(disc, from, to);
    std::vector<Point> top = Arc(disc, from, to);
    if (to - from < kTurn) top.push_back(disc.centre);
    if (!rim.empty()) DrawFace(context, rim, color, Face::Lit);
    DrawFace(context, top, color, Face::Front);
    if (!context.hitRegions) return;
    Region region = Region::OfPolygon(top);
    if (!rim.empty()) region.Unite(Region::OfPolygon(rim));
    AddHitRegion(context, graph, series, 0, region);
}

}  // namespace

double PercentOf(const BalType& amount, const BalType& total) {
    constexpr double kLeast = 0.01;
    if (amount.IsZero() || total.IsZero()) return 0;
    return std::max(kLeast, std::abs(Bal2Double(amount)) * 100 / Bal2Double(total));
}

bool ComputeWedgePercents(CGraph& graph) {
    if (!graph.IsPie()) return true;
    std::vector<BalType> amounts;
    BalType positive = BalCreate(0, 0, 0);
    graph.pieTotal = graph.magnitudeTotal = positive;
    for (std::size_t s = 0; s < graph.series.shown.size(); ++s) {
        const BalType amount = IsElementHidden(graph, s, 0) ? BalType() : GetGraphValue(graph, s, 0);
        amounts.push_back(amount);
        BalAddPtr(graph.pieTotal, amount);
        BalAddPtr(graph.magnitudeTotal, BalAbs(amount));
        if (amount.IsPositive()) BalAddPtr(positive, amount);
    }
    graph.overflow = (graph.magnitudeTotal.GetMbits() & kBalOverflow) != 0;  // the largest of the sums
    if (graph.overflow) return false;
    if (!graph.keepsReferenceTotal)
        graph.referenceTotal = positive.IsZero() ? graph.magnitudeTotal : positive;
    graph.percentages.clear();
    for (const BalType& amount : amounts)
        graph.percentages.push_back(PercentOf(amount, graph.magnitudeTotal));
    return true;
}

void DrawPieChart(const DrawContext& context, CGraph& graph) {
    const Disc disc = DiscIn(context, graph.plot);
    if (disc.radiusY < 1) return;
    std::size_t count = graph.percentages.size();
    while (count > 0 && graph.percentages[count - 1] == 0) --count;
    double from = 0;
    for (std::size_t s = 0; s < count; ++s) {
        const double to = s + 1 == count ? kTurn : std::min(kTurn, from + graph.percentages[s] * kTurn / 100);
        if (to > from) DrawWedge(context, graph, s, disc, from, to);
        from = to;
    }
}

}  // namespace graphs
