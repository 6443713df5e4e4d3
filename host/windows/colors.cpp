// Colours by number: the fixed palette, and made colours that carry their channels in the number.
#include <QApplication>
#include <QPalette>

#include "host/foundation/settings.h"
#include "host/windows/drawing.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"

namespace {

constexpr ZarnColor kMadeColor = 0x01000000;

enum class Contrast { Text, Background };

struct PaletteColor {
    ZarnColor number;
    std::uint8_t red, green, blue;
    Contrast highContrast;  // what stands in its place on a high-contrast desktop
};
constexpr PaletteColor kPalette[] = {
    {kZarnMark, 74, 74, 74, Contrast::Text},
    {kZarnFloor, 200, 200, 200, Contrast::Text},
    {kZarnBackground, 255, 255, 255, Contrast::Background},
    {kZarnText, 0, 0, 0, Contrast::Text},
    {kZarnNegative, 204, 0, 0, Contrast::Text},
    {kZarnScrollStrip, 240, 240, 240, Contrast::Background},
    {kZarnFrame, 64, 64, 64, Contrast::Text},
    {kZarnThemeText, 51, 51, 51, Contrast::Text},
    {kZarnTitleBand, 250, 250, 250, Contrast::Background},
};

GlueColorTag FromBytes(int red, int green, int blue) {
    constexpr int kSpread = 257;  // 0xFF becomes 0xFFFF
    return {std::uint16_t(red * kSpread), std::uint16_t(green * kSpread), std::uint16_t(blue * kSpread)};
}

GlueColorTag OfDesktop(Contrast role) {
    const QColor color =
        QApplication::palette().color(role == Contrast::Text ? QPalette::Text : QPalette::Base);
    return FromBytes(color.red(), color.green(), color.blue());
}

int Brightness(const GlueColorTag& color) {
    return (299 * (color.red >> 8) + 587 * (color.green >> 8) + 114 * (color.blue >> 8)) / 1000;
}

}  // namespace

COLORREF GlueColorToColorRef(const GlueColorTag& color) {
    return COLORREF(color.red >> 8) | COLORREF(color.green >> 8) << 8 | COLORREF(color.blue >> 8) << 16;
}

GlueColorTag ColorRefToGlueColor(COLORREF color) {
    return FromBytes(color & 0xFF, color >> 8 & 0xFF, color >> 16 & 0xFF);
}

GlueColorTag GetZarnColor(ZarnColor number) {
    if (number >= kMadeColor) return FromBytes(number >> 16 & 0xFF, number >> 8 & 0xFF, number & 0xFF);
    for (const PaletteColor& color : kPalette) {
        if (color.number != number) continue;
        return GlueIsHighContrastThemeOn() ? OfDesktop(color.highContrast)
                                           : FromBytes(color.red, color.green, color.blue);
    }
    return {};
}

ZarnColor CreateZarnColor(const GlueColorTag& color, MonoColorType) {
    return kMadeColor | (color.red >> 8) << 16 | (color.green >> 8) << 8 | color.blue >> 8;
}

ZarnColor SetZarnColor(ZarnColor, const GlueColorTag& color, MonoColorType mono) {
    return CreateZarnColor(color, mono);
}

ZarnColor ColorOfText(ZarnColor background, const GlueColorTag& wanted) {
    constexpr int kReadable = 60, kLight = 128;
    const int ground = Brightness(GetZarnColor(background));
    if (std::abs(ground - Brightness(wanted)) >= kReadable)
        return CreateZarnColor(wanted, MonoColorType::Dark);
    const GlueColorTag plain = ground >= kLight ? FromBytes(0, 0, 0) : FromBytes(255, 255, 255);
    return CreateZarnColor(plain, MonoColorType::Dark);
}

GlueColorTag GetRGBForColor(WzEnumerations::PredefinedColorType type) {
    using enum WzEnumerations::PredefinedColorType;
    if (GlueIsHighContrastThemeOn()) return OfDesktop(Contrast::Text);
    switch (type) {
        case RedText:
            return FromBytes(204, 0, 0);
        case TitleOnDark:
            return FromBytes(51, 102, 204);
        case TitleOnLight:
            return FromBytes(0, 51, 102);
        case Text:
            break;
    }
    return {};
}

COLORREF GetSysColor(int index) {
    constexpr int kWindowBackground = 5;
    return index == kWindowBackground ? GlueColorToColorRef(GetZarnColor(kZarnBackground)) : 0;
}

bool IsLightSwitchThemeOn() { return UtilGetPrivateProfileInt("Appearance", "LightSwitchTheme", 0) == 1; }

PRColorRef GlueColorToPRColorRef(const GlueColorTag& color) { return GlueColorToColorRef(color); }
GlueColorTag PRColorRefToGlueColor(PRColorRef color) { return ColorRefToGlueColor(color); }

QColor QColorOf(ZarnColor number) {
    const GlueColorTag color = GetZarnColor(number);
    return QColor(color.red >> 8, color.green >> 8, color.blue >> 8);
}
