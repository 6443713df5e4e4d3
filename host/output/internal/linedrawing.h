// Draws one line of cells at a height of the page.
#pragma once
#include "host/output/internal/printfonts.h"
#include "host/output/internal/printvalues.h"

QColor ToQColor(COLORREF color);

struct LineDrawing {
    QPainter& painter;
    const PrintFonts& fonts;
    const PrintFormats& formats;
    std::int32_t left = 0, top = 0;  // of the line on the paper, in units
    bool wraps = false;              // texts may take several lines in their cell
};

// The cells of the line's strip: the frozen ones at their places, then those of the strip.
void DrawCells(const LineDrawing& drawing, const PrintLineValues& line, const PrintLineLayout& layout);

// Height that a line with this layout takes, in units.
std::int32_t LineHeightOf(const PrintLineLayout& layout);

// Calls with each cell that stands on the line's strip, and its place from the left edge of the page.
void ForCellsOnStrip(const PrintLineValues& line, const PrintLineLayout& layout,
                     const std::function<void(std::size_t cell, std::int32_t x)>& visit);
