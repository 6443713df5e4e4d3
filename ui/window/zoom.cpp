// The zoom of a report's window: one level up or down.
#include "engine/report/regeneration.h"
#include "engine/view/reportfonts.h"
#include "host/forms/toolbar.h"
#include "ui/window/buttonbar.h"
#include "ui/window/viewinput.h"

// Levels run from 0 to kLargestZoomLevel. A step beyond either end is logged and refused, leaving
// the level as it was; true means the level has changed.
bool RptZoomStep(ReportDefTag* report, bool larger, const char* access) {
    if (!isZoomEnabledForReport(report)) {
        doZoomLogging(report, "ReportZoom", access, "ZoomDisabled", true);
        return false;
    }
    const bool atEnd = larger ? report->zoomLevel >= kLargestZoomLevel : report->zoomLevel <= 0;
    if (atEnd) {
        doZoomLogging(report, "ReportZoom", access, larger ? "Above" : "Below", true);
        return false;
    }
    report->zoomLevel += larger ? 1 : -1;
    for (ToolbarTag* bar : {report->hButtonBar, report->hLayoutToolbar})
        ToolbarRefreshObj(bar, buttonbar::kZoom);
    // Comes after the new level is stored, so the regeneration posted there is for that level.
    RptFollowZoom(report, access);
    return true;
}

// Logs the zoom and posts a regeneration without changing the level itself.
void RptFollowZoom(ReportDefTag* report, const char* access) {
    if (!isZoomEnabledForReport(report)) return;
    doZoomLogging(report, "ReportZoom", access, "", true);
    PostRegenReport(report, GetVXCOptimizationLevel() == 0);
}
