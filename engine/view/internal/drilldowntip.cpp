#include "engine/view/internal/drilldowntip.h"

#include "host/windows/window.h"

namespace {

constexpr char kDrillDownText[] = "Click to view details";
constexpr int kTextHeight = 13;

int WidthOf(HWND window, const TString& text) { return GDrawDevice(window).TextWidth(text) + 10; }
constexpr int kHeight = kTextHeight + 6;

}  // namespace

CReportKiroZoomToolTip::CReportKiroZoomToolTip(HWND window) : window_(window) {}

void CReportKiroZoomToolTip::Show(Point at) {
    const int width = WidthOf(window_, kDrillDownText);
    ShowAt({at.x + 8, at.y - kHeight - 10, at.x + 8 + width, at.y - 10}, kDrillDownText);
}

void CReportKiroZoomToolTip::ShowText(Point at, const TString& text) {
    const int width = WidthOf(window_, text);
    ShowAt({at.x - width - 8, at.y + 10, at.x - 8, at.y + 10 + kHeight}, text);
}

void CReportKiroZoomToolTip::ShowAt(const RECT& place, const TString& text) {
    if (place != place_) Hide();
    place_ = place;
    shown_ = true;
    GDrawDevice device(window_);
    ShowBobRect(device, place_);
    ShowBobText(device, place_, text);
}

void CReportKiroZoomToolTip::Hide() {
    if (!shown_) return;
    InvalidateRect(window_, &place_);
    UpdateWindow(window_);
    shown_ = false;
}
