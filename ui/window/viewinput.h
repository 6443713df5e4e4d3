// Mouse and keyboard of a report window.
//
// The window procedure keeps one MouseState for each window, hands it in with every mouse message and stores
// the answer.
#pragma once
#include "engine/report/rptdef.h"

enum MouseState : unsigned {
    kMouseIdle = 0,
    kOnColumnEdge = 1,
    kSizingColumn = 2,
    kOnCell = 8,
    kOnColumnTitle = 16,
    kDraggingTitle = 32,
    kOnHeaderLink = 64,
    kDestroyView = 0xFFFFFFFF  // the report is broken: destroy it
};

// `at` in client coordinates. The new state.
MouseState HandleMouseMove(HWND window, Point at, ReportTag* view, MouseState state);
MouseState HandleLButtonDown(HWND window, Point at, ReportTag* view, MouseState state);
MouseState HandleLButtonUp(HWND window, Point at, ReportTag* view, MouseState state);
MouseState HandleCellSelect(HWND window, Point at, ReportTag* view, MouseState state);
// The window came to the front or left it.
void ResetMouseState(ReportTag* view, bool active);
// A right click: the user chooses the font of what lies there. False: destroy the view.
bool HandleSectionFontChange(Point at, ReportTag* view);

// Opens what the selected cell is made of.
void RepViewKiroZoomCurrentCell(ReportTag* view);
// For the host application: the same of another cell.
void WZ1099SummaryReportKZ(ReportTag* view, int row, int column);

void HandleReportKey(ReportTag* view, HWND window, int key, int modifiers);
// One zoom level up or down, as the keys do. False: no zoom, or no further level.
bool RptZoomStep(ReportDefTag* report, bool larger, const char* access);
// The user has chosen another level on a bar.
void RptFollowZoom(ReportDefTag* report, const char* access);
