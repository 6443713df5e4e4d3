// The small box beside the pointer: "Click to view details", or what a link in the header offers.
#pragma once
#include "engine/report/flagset.h"
#include "host/windows/drawing.h"

class CReportKiroZoomToolTip {
public:
    explicit CReportKiroZoomToolTip(HWND window);

    void Show(Point at);                           // above and right of the point
    void ShowText(Point at, const TString& text);  // below and left of it
    void Hide();

private:
    void ShowAt(const RECT& place, const TString& text);

    HWND window_;
    RECT place_{};
    bool shown_ = false;
};
