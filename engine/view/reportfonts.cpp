#include "engine/view/reportfonts.h"

#include "engine/view/internal/viewaxes.h"

namespace {

using WzEnumerations::PredefinedColorType;

constexpr int kPointsPerInch = 72;
constexpr std::uint8_t kDraftQuality = 2;

struct DefaultFont {
    short points, weight;
    bool isTitle;
};
constexpr DefaultFont kDefaultFonts[12] = {
    {8, 700, false},  // column labels
    {8, 700, false},  // row labels
    {8, 400, false},  // data
    {8, 700, false},  // totals
    {12, 700, true},  // company name
    {14, 700, true},  // title
    {10, 700, true},  // subtitle
    {8, 700, true},   // date
    {8, 700, true},   // page number
    {8, 400, false},  // transactions
    {8, 700, true},   // time
    {8, 700, true},   // basis
};

// A point size as a height in pixels, scaled by the zoom.
HFONT MakeScaledFont(LOGFONTA font, int dotsPerInch, double scale) {
    const int pixels = MulDiv(dotsPerInch, font.lfHeight, kPointsPerInch);
    font.lfHeight = int(std::abs(pixels * scale));
    font.lfQuality = kDraftQuality;
    return GDrawCreateFont(font);
}

// Average letters are whole pixels wide, too rough a measure of how much a text grows.
int WidthOfSample(GDrawDeviceType& device, const HFONT& font) {
    device.SelectFont(font);
    return device.TextWidth(
        "The quick brown fox jumps over the lazy dog, ABCDEFGHIJKLMNOPQRSTUVWXYZ 0123456789");
}

}  // namespace

FontMetrics MeasureFont(GDrawDeviceType& device, const HFONT& font) {
    device.SelectFont(font);
    const SystemMetricsTag& symbols = *WZGetSystemMetrics();
    int ascent = 0, descent = 0;
    device.GetFontInfo(ascent, descent);
    return {.closeParen = device.TextWidth(")"),
            .nine = device.TextWidth("9"),
            .symbol1 = device.TextWidth(symbols.decimalPoint),
            .symbol2 = device.TextWidth(symbols.thousandsSeparator),
            .lineHeight = ascent + descent,
            .currency = device.TextWidth(symbols.currencySymbol),
            .percent = device.TextWidth("%"),
            .minus = device.TextWidth("-"),
            .descent = descent,
            .averageWidth = device.AvgCharWidth()};
}

bool BuildFonts(FormatTAG& format, RVFontChangeInfoType* change, double scale) {
    GDrawTempDevice device;
    short dotsAcross = 0, dotsDown = 0;
    device.GetPixRatio(dotsAcross, dotsDown);
    for (std::size_t section = 0; section < format.fonts.size(); ++section) {
        WZFontTAG& record = format.fonts[section];
        // Only logged: the old font frees itself, so the user loses nothing.
        constexpr int kFontBuiltTwice = 1939, kNotShown = 0;
        if (record.font && scale == -1.0) ErrorHandler(kFontBuiltTwice, 258, 1, kNotShown);
        const int sample = record.font ? WidthOfSample(device, record.font) : 0;
        const int before = record.metrics.averageWidth;
        record.font =
            scale == -1.0 ? GDrawCreateFont(record.logFont) : MakeScaledFont(record.logFont, dotsDown, scale);
        record.metrics = MeasureFont(device, record.font);
        if (!change) continue;
        if (sample)
            change->factors[section] = double(WidthOfSample(device, record.font)) / sample;
        else
            change->factors[section] = before ? double(record.metrics.averageWidth) / before : 1.0;
    }
    return true;
}

double RptLetterGrowth(const LOGFONTA& font, double from, double to) {
    GDrawTempDevice device;
    short dotsAcross = 0, dotsDown = 0;
    device.GetPixRatio(dotsAcross, dotsDown);
    const auto width = [&](double scale) {
        return WidthOfSample(device, MakeScaledFont(font, dotsDown, scale));
    };
    return double(width(to)) / std::max(1, width(from));
}

void RptDeleteFonts(FormatTAG& format) {
    for (WZFontTAG& record : format.fonts) record.font = HFONT();
}

int RptLetterWidth(const WZFontTAG& font) {
    GDrawTempDevice device;
    return font.font ? WidthOfSample(device, font.font) : 0;
}

HFONT RptHighlightFont(const WZFontTAG& lines) {
    LOGFONTA font = lines.logFont;
    font.lfHeight = lines.metrics.lineHeight;
    font.lfWeight = 700;
    font.lfItalic = 1;
    return GDrawCreateFont(font);
}

bool RptFontsEqual(const WZFontTAG& a, const WZFontTAG& b) {
    return a.logFont == b.logFont && a.color == b.color && GetZarnColor(a.colorId) == GetZarnColor(b.colorId);
}

int ClientFntHeight(const ReportTag* view, int section) {
    const int height = ReportOf(view)->format.fonts[section].metrics.lineHeight;
    const bool severalLines = (section == kDataFont || section == kTransactionFont) && view->linesPerRow >= 2;
    return severalLines ? height * view->linesPerRow : height;
}

int RptRoomForSign(const FormatTAG& format, int section, const TString& amount) {
    const std::string_view text = amount;
    const FontMetrics& widths = format.fonts[section].metrics;
    if (format.numberFlags & kTrailingMinus) return text.ends_with('-') ? 0 : widths.minus;
    if (format.numberFlags & kParentheses) return text.ends_with(')') ? 0 : widths.closeParen;
    return 0;
}

void SetLF(LOGFONTA& font, short points, short weight, const TString& face) {
    font = {};
    font.lfHeight = -points;
    font.lfWeight = weight;
    font.lfOutPrecision = 3;
    font.lfClipPrecision = 2;
    font.lfQuality = kDraftQuality;
    font.lfPitchAndFamily = 0x10;
    font.lfFaceName = face;
}

void RptSetDefaultReportFonts(FormatTAG& format) {
    constexpr std::uint32_t kLayoutFlags = (1u << unsigned(FormatBit::NoInnerGroupTitles)) - 1;
    const std::uint32_t otherFlags = format.flags & ~kLayoutFlags;
    format = FormatTAG();
    format.flags |= otherFlags;
    for (std::size_t section = 0; section < format.fonts.size(); ++section) {
        WZFontTAG& font = format.fonts[section];
        font.logFont.lfFaceName = GetPlainFontFace();
        font.logFont.lfHeight = -kDefaultFonts[section].points;
        font.logFont.lfWeight = kDefaultFonts[section].weight;
        font.color = GetZarnColor(kZarnThemeText);
        font.colorId = kZarnThemeText;
    }
}

bool SetDefaultFormat(FormatTAG& format, bool all) {
    const GlueColorTag text = GetZarnColor(kZarnText);
    const bool lightWindow = (GetSysColor(5) & 0xE0E0E0) != 0;
    const GlueColorTag title =
        GetRGBForColor(lightWindow ? PredefinedColorType::TitleOnLight : PredefinedColorType::TitleOnDark);
    for (std::size_t section = 0; section < format.fonts.size(); ++section) {
        const auto& [points, weight, isTitle] = kDefaultFonts[section];
        WZFontTAG& record = format.fonts[section];
        record = {};
        SetLF(record.logFont, points, weight, "Arial");
        record.color = isTitle ? title : text;
        record.colorId = isTitle ? CreateZarnColor(title, MonoColorType::Dark) : kZarnText;
    }
    format.flags = (format.flags | 1u) & ~2u;
    if (!all) return true;
    const FormatTAG defaults;
    format.flags = defaults.flags;
    format.dateFormat = defaults.dateFormat;
    format.numberFlags = defaults.numberFlags;
    for (TString* headerText : {&format.companyName, &format.title, &format.defaultTitle, &format.subtitle,
                                &format.defaultSubtitle, &format.extraFooterLine, &format.extraFooterLine2})
        headerText->Empty();
    return true;
}
