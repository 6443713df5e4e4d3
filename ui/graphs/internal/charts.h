// Drawing one graph into a rectangle, the same way on the screen and on paper.
//
// DrawGraph lays out titles and legend and gives the rest, the plot, to the bars or the pie. Small distances
// are given in screen pixels and turned into the device's dots by Dots. Where the context asks for it, every
// element leaves the region that it covers, for the mouse.
#pragma once
#include "ui/graphs/internal/graph.h"

namespace graphs {

struct DrawContext {
    GDrawDeviceType& device;
    bool colors = true;  // else patterns
    bool in3D = true;
    bool onScreen = true;
    int pixelRatio = 96;  // dots an inch
    int fontHeight = 0, charWidth = 0;
    std::vector<Region>* hitRegions = nullptr;  // null: none are collected

    int Dots(int pixels) const { return onScreen ? pixels : MulDiv(pixels, pixelRatio, 96); }
    int LineWidth() const { return std::max(1, Dots(1) / 2); }
};

inline constexpr std::uint32_t kOneLine = DT_SINGLELINE | DT_NOPREFIX;

// The graph, or the reason why there is none.
void DrawGraph(const DrawContext& context, CGraph& graph, const RECT& area);

// ---- Bar graphs

// Round steps, fewer than eight, over all values and zero.
void ComputeValueScale(CGraph& graph);
// The room that the labels need left of and below the plot.
int MeasureValueLabels(const DrawContext& context, const CGraph& graph);
int LayoutCategoryLabels(const DrawContext& context, CGraph& graph);
// With the labels of both axes. Moves the plot's top below the unit title.
void DrawValueAxis(const DrawContext& context, CGraph& graph);
int YOfValue(const CGraph& graph, double value);
void DrawBars(const DrawContext& context, CGraph& graph);

// ---- Pies and legends

[[nodiscard]] bool ComputeWedgePercents(CGraph& graph);         // and the totals; false: overflow
double PercentOf(const BalType& amount, const BalType& total);  // without sign; 0, or at least 0.01
void DrawPieChart(const DrawContext& context, CGraph& graph);
// Beside a wedge's label: its share of what is positive, else its amount.
TString WedgeValueText(const CGraph& graph, std::size_t series);
TString TotalLabel(const CGraph& graph);  // "Sub-Total" where the percentages are of something else
int MeasureLegend(const DrawContext& context, const CGraph& graph, int maxWidth);
void DrawLegend(const DrawContext& context, CGraph& graph);

// ---- Fills

enum class Face { Front, Lit, Shaded };  // of a body: as it is, darker, darker still
GlueColorTag DarkenColor(GlueColorTag color);
void DrawFace(const DrawContext& context, std::span<const Point> corners, GlueColorTag color, Face face);
void DrawBox(const DrawContext& context, const RECT& box, GlueColorTag color);
// Makes the region answer the mouse for that element.
void AddHitRegion(const DrawContext& context, CGraph& graph, std::size_t series, std::size_t group,
                  const Region& region);

}  // namespace graphs
