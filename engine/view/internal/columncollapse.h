// Groups of columns that fold into one column, and the marks beside their titles.
#pragma once
#include "engine/view/repview.h"

inline constexpr int kCollapseMarkWidth = 20;  // beside a title

// Finds the columns that carry a mark, once for the columns as they are: true offers to open the group, false
// to close it.
void SetupCollapseMarks(ReportTag* view);
// Whether the title of a column has a mark on the screen.
bool HasCollapseMark(const ReportTag* view, const ColEntry& column);
// Opens or closes the group whose mark lies under the point. False: there is none.
bool SetHorizontalCollapseFlags(ReportTag* view, Point at);
