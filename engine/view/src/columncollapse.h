// Groups of columns that fold into one column, and the marks beside their titles.
#pragma once
#include "engine/view/repview.h"

// Finds the columns that carry a mark: true offers to open the group, false to close it.
void SetupCollapseMarks(ReportTag* view);
// Whether the title of a column has a mark on the screen.
bool HasCollapseMark(const ReportTag* view, const ColEntry& column);
// Opens or closes the group whose mark lies under the point. False: there is none.
bool SetHorizontalCollapseFlags(ReportTag* view, Point at);
