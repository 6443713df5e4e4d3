#include "output/internal/printrun.h"

#include <cmath>

namespace {

constexpr std::int32_t kUsualFontSize = 3600, kUsualPageWidth = 288000;
constexpr int kBold = 700;

int PointsOf(const WZFontTAG& font) { return font.logFont.lfHeight < 0 ? -font.logFont.lfHeight : 8; }

std::int32_t Zoomed(std::int32_t width, double zoom) {
    return zoom == 0 || zoom == 1 ? width : std::int32_t(std::abs(width * zoom));
}

}  // namespace

void PrintRun::Prepare() {
    constexpr std::int32_t kScreenGap = 14;
    for (std::size_t i = 0; i < fonts.size(); ++i) {
        fonts[i] = service->WprCreatePrintFont(job, report->format.fonts[i].logFont);
    }
    LOGFONTA strong = report->format.fonts[kTransactionFont].logFont;
    strong.lfWeight = kBold;
    strong.lfItalic = 1;
    emphasis = service->WprCreatePrintFont(job, strong);
    gap = Width(kColumnLabelFont, kScreenGap, 0);

    PrintPaper paper{};
    pageWidth = kUsualPageWidth;
    if (!service->WprGetPaperSize(job, paper)) return;
    pageWidth = paper.printableWidth == kPrintUnlimited ? kNoPageEnd : std::int32_t(paper.printableWidth);
}

std::int32_t Unzoomed(const ReportDefTag* report, std::int32_t pixels) {
    constexpr int kUsualLevel = 2;
    const double onScreen = GetZoomScaleFactor(report->zoomLevel, false);
    if (!isZoomEnabledForReport(report) || onScreen <= 0) return pixels;
    return std::int32_t(std::lround(pixels * GetZoomScaleFactor(kUsualLevel, false) / onScreen));
}

std::int32_t PrintRun::Width(FontSection font, std::int32_t pixels, int margins) const {
    const auto known = std::int32_t(service->WprGetFontSize(job, fonts[font]));
    const std::int32_t size = known == 0 ? kUsualFontSize : known;
    const std::int32_t width = service->WprMulDiv(pixels, size, PointsOf(report->format.fonts[font]));
    return Zoomed(width, zoom) + margins * size / 2;
}

COLORREF PrintRun::Colour(int font) const {
    return GlueColorToPRColorRef(report->format.fonts[std::size_t(font)].color);
}

std::int32_t PrintRun::LineHeight(int font) const {
    return service->WprGetFontLineHeight(job, fonts[std::size_t(font)]);
}
