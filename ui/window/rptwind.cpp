#include "ui/window/rptwind.h"

#include "engine/manager/module.h"
#include "engine/manager/windowcommands.h"
#include "host/windows/window.h"

bool RptCreateWindow(ReportDefTag* report, StandardReportType, short windowId, const TString& title, bool,
                     const TString& titleOverride) {
    constexpr short kReportWindow = 12;
    const HWND window = GlueLowGetWindow({.windowClass = GetReportWindowClass(),
                                          .title = titleOverride.IsEmpty() ? title : titleOverride,
                                          .kind = kReportWindow,
                                          .number = windowId,
                                          .module = HINSTANCE::Engine});
    if (!window) return false;
    report->hWnd = window;
    SetWindowData(window, report);
    return true;
}

RECT RptGetReportAreaRect(ReportDefTag* report) {
    RECT area = GetChildFrameClientRect(report->hWnd);
    unsigned short height = 0, width = 0;
    RptGetToolbarsExtent(report, &height, &width);
    area.top += height;
    return area;
}
