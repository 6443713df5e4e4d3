// Columns under the mouse: sized at the right edge of their titles, and in transaction reports moved by them.
//
// Only one window has the mouse, so there is one drag in the process.
#pragma once
#include "engine/view/repview.h"

// The column whose edge lies under a point of the title band, -1 none.
int ColumnEdgeAt(const ReportTag* view, Point at);
// The column that can be moved by the title under the point, -1 none.
int MovableColumnAt(const ReportTag* view, Point at);

void BeginSizing(ReportTag* view, HWND window, int column, Point at);
void ContinueSizing(HWND window, Point at);
// Gives the column its new width. False: the view is broken.
bool EndSizing(ReportTag* view, HWND window);

void BeginMoving(ReportTag* view, HWND window, int column, Point at);
void ContinueMoving(ReportTag* view, HWND window, Point at);
void EndMoving(ReportTag* view, HWND window, Point at);
