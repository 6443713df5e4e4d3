// The header on the screen: company, title and dates in the middle, time, date and basis on the left.
#include "engine/view/internal/viewaxes.h"
#include "engine/view/repdraw.h"

namespace {

constexpr int kHeaderMargin = 14;

struct HeaderText {
    HeaderPlaces::Text text;
    FontSection font;
};
// By side (1 left, 2 middle) and line.
constexpr HeaderText kHeaderTexts[2][3] = {
    {{HeaderPlaces::Time, kTimeFont}, {HeaderPlaces::Date, kDateFont}, {HeaderPlaces::Basis, kBasisFont}},
    {{HeaderPlaces::Company, kCompanyFont},
     {HeaderPlaces::Title, kTitleFont},
     {HeaderPlaces::Subtitle, kSubtitleFont}},
};
constexpr int kMiddleSide = 2;

// Keeps a text clear of the one that was drawn on its line before.
RECT ClearOf(RECT place, const RECT& other, unsigned format) {
    if (WidthOf(other) == 0) return place;
    if (format & DT_CENTER) {
        const int overlap = std::max({0, other.right + kHeaderMargin - place.left,
                                      other.left < place.right && other.left > place.left
                                          ? place.right + kHeaderMargin - other.left
                                          : 0});
        place.left += overlap;
        place.right -= overlap;
    } else if (format & DT_RIGHT) {
        place.left = std::max(place.left, other.right + kHeaderMargin);
    } else {
        place.right = std::min(place.right, other.left - kHeaderMargin);
    }
    return place;
}

}  // namespace

bool CReportDrawScreen::InitializeHeader() {
    saved_.reset();
    saved_ = device_->Save(GDrawDeviceType::Keep::Everything);
    report->header.texts = {};
    return true;
}

void CReportDrawScreen::FinishHeader() { saved_.reset(); }

RECT CReportDrawScreen::PlaceInHeader(int textWidth, unsigned format, int top, int lineHeight) const {
    const RECT& frame = report->headerRect;
    const int width = std::min(textWidth, WidthOf(frame) - 2 * kHeaderMargin);
    int left = frame.left + kHeaderMargin;
    if (format & DT_CENTER) left = frame.left + (WidthOf(frame) - width) / 2;
    if (format & DT_RIGHT) left = frame.right - kHeaderMargin - width;
    return {left, top, left + width, top + lineHeight};
}

void CReportDrawScreen::PutText(const char* text, int format, int clipMode, int side, int line) {
    const auto& [which, font] = kHeaderTexts[side - 1][line - 1];
    UseSection(font);
    const int lineHeight = fonts[font].metrics.lineHeight;
    RECT place = PlaceInHeader(device_->TextWidth(text), unsigned(format), report->header.lines[line - 1].top,
                               lineHeight);
    if (side == kMiddleSide)
        place = ClearOf(place, report->header.texts[kHeaderTexts[0][line - 1].text], unsigned(format));
    report->header.texts[which] = place;
    const unsigned fit = side == kMiddleSide ? unsigned(DT_FIT) : 0;
    if (WidthOf(place) > 0) device_->DrawText(text, place, unsigned(format) | fit, clipMode);
}

// A link that takes the place which the line's texts leave.
void CReportDrawScreen::PutHeaderText(const char* text, int format, int clipMode, int line) {
    LOGFONTA font;
    SetLF(font, 8, 400, "Arial");
    device_->SelectFont(GDrawCreateFont(font));
    device_->SetTextColor(
        GlueColorToColorRef(GetRGBForColor(WzEnumerations::PredefinedColorType::TitleOnDark)));
    RECT place =
        PlaceInHeader(device_->TextWidth(text), unsigned(format), report->header.lines[line - 1].top, 14);
    for (const auto& side : kHeaderTexts)
        place = ClearOf(place, report->header.texts[side[line - 1].text], unsigned(format));
    report->header.link = WidthOf(place) > 0 ? place : RECT{};
    if (WidthOf(place) > 0) device_->DrawText(text, place, unsigned(format), clipMode);
}
