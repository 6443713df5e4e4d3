// Reports about one list element.
#pragma once
#include "engine/axes/drilldown.h"
#include "engine/manager/useractions.h"

inline constexpr int kZoomMessages = 25000;  // string block of what is told when nothing can be opened

void RptKiro(StandardReportType type, const CAccnt* registerAccount, EdListTag* list, char option,
             const CAbstractEdListElement& element);
void RptKiroBal(StandardReportType type, const CAccnt* registerAccount, EdListTag* list, char option,
                const CAbstractEdListElement& element);
// Opens a report with this filter, over the filter's dates. Answers its window; none: refused or failed.
HWND RptKiro2(StandardReportType type, const TCritEditTag& filter);
