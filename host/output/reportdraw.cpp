#include "host/output/reportdraw.h"

void CReportDraw::StoreFonts(const WZFontTAG* twelveFonts) {
    std::copy_n(twelveFonts, fonts.size(), fonts.begin());
}

void CReportDraw::SetColors() {
    std::transform(fonts.begin(), fonts.end(), colours.begin(),
                   [](const WZFontTAG& font) { return GlueColorToColorRef(font.color); });
}

void CReportDraw::GetRowRange(std::int32_t firstShown, std::int32_t lastShown, std::int32_t rowCount,
                              std::int32_t* firstRow) {
    *firstRow = firstShown;
    lastRow = std::min(lastShown, rowCount - 1);
}

void CReportDraw::GetColRange(std::int32_t firstShown, std::int32_t endShown, std::int32_t) {
    firstColumn = std::uint32_t(firstShown);
    endColumn = endShown;
}
