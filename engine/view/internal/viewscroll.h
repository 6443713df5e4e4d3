// Moves what a view shows.
#pragma once
#include "engine/view/repview.h"

// Shows the report from another first row and column on. `moveBars` false: the user holds a bar's thumb.
void RepViewScrollTo(ReportTag* view, int firstRow, int firstCol, bool moveBars = true);
// The first row, or column after the row titles, with which the asked one comes into view.
int RepViewFirstRowShowing(const ReportTag* view, int row);
int RepViewFirstColumnShowing(const ReportTag* view, int column);

// Moves the marks of the selected cell.
void RepViewSelect(ReportTag* view, int row, int column);
