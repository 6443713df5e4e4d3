// Small signs that a view draws over its picture: around the selected cell, beside rows and column titles,
// and while a column is moved or sized.
#pragma once
#include "host/windows/drawing.h"

// Two arrow heads that point at the selected cell from both sides.
void DrawCurrentCellMarks(GDrawDeviceType& device, const RECT& cell);
// Points right while a row is collapsed, down while it is open.
void DrawCollapseMarker(GDrawDeviceType& device, const RECT& place, bool collapsed);
// A plus or a minus sign beside the title of a column group. `lines`: title lines that it is high.
void DrawCollapseExpandBox(GDrawDeviceType& device, const RECT& box, bool collapsed, bool hasGroupTitles);
// The picture that shows where a column title can be dragged.
void DrawResizeClue(GDrawDeviceType& device, const RECT& title, const char* iconName);
