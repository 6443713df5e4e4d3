// The body of a report, drawn through any renderer: rows of amounts, or lines of transactions.
#pragma once
#include <set>

#include "engine/view/repview.h"

inline constexpr int kScreen = 0;  // CReportDraw::GetOutputKind

void DrawSummaryReport(ReportTag* view, CReportDraw* renderer);
void DrawTransReport(ReportTag* view, CReportDraw* renderer);

// The rows of one draw, and which of them hold what the user searches.
struct DrawnRows {
    int first, last;
    std::set<int> hits;
    // Draws the background of a row; that of a hit only once.
    void DrawBackground(CReportDraw* renderer, int row);
};
DrawnRows RowsToDraw(ReportTag* view, CReportDraw* renderer);
// The columns in front of the data, with the backgrounds of the rows.
void DrawRowTitles(ReportTag* view, CReportDraw* renderer, DrawnRows& rows);

// Numbers of the comments on the cells of a commented report.
void DrawFootnoteReferences(ReportDefTag* report, CReportDraw* renderer);
// The hits before and after the present one, round the ends when the whole report was drawn.
void UpdateSearchHitNeighbours(ReportDefTag* report, const std::set<int>& hits, int firstDrawn, int lastDrawn,
                               int rowCount);
