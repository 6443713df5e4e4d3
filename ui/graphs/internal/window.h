// Graph windows: their procedure, their bars, painting and printing, and what the mouse does in them.
#pragma once
#include "host/shell/batch.h"
#include "host/windows/messages.h"
#include "ui/graphs/internal/analyzer.h"

namespace graphs {

inline constexpr int kPrintCommand = 107, kRefreshCommand = 875;  // of the main menu

// ---- The window (window.cpp)

void RegisterGraphWindowClass();
void UnregisterGraphWindowClass();
// Builds the graphs and shows them in a window, which owns the analyzer. None: it could not be made.
HWND CreateGraphWindow(const TString& title, std::unique_ptr<CAnalyzer> analyzer);
void RestartCascade();  // the next zoomed graph opens in the middle

// ---- Storing (module.cpp)

// The command that brings the window back; not valid for a zoomed graph.
std::unique_ptr<BatchCommand> MakeBatchCommand(const CAnalyzer& analyzer);

// ---- Bars (toolbars.cpp)

[[nodiscard]] bool CreateGraphToolbars(CAnalyzer& analyzer);
bool DoAccelerator(const CAnalyzer& analyzer, std::int64_t key);  // true: a button had that letter

// ---- Painting (painting.cpp)

void PaintWindow(CAnalyzer& analyzer);  // inside WM_PAINT
void PrintGraphs(const CAnalyzer& analyzer);

// ---- The mouse, at the analyzer's click point (drilldown.cpp)

struct GraphHit {
    CGraph* graph;
    std::size_t series, group;
};
bool IsOverElement(const CAnalyzer& analyzer, Point point);
std::optional<GraphHit> GraphHitTest(CAnalyzer& analyzer);
void GraphShowValue(CAnalyzer& analyzer);
void GraphHideValue(CAnalyzer& analyzer);
void GraphHideElement(CAnalyzer& analyzer);
// Opens a graph that breaks the element down or, from such a graph, the transactions behind it.
void GraphKiroZoom(CAnalyzer& analyzer);

}  // namespace graphs
