// Whether a report stands upright or across the paper when nobody has said so. It is asked before any page is
// made, so it goes by the columns on the screen.
#pragma once
#include "engine/report/rptdef.h"

bool NeedsLandscape(const ReportTag* view);
