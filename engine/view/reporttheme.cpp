#include "engine/view/reporttheme.h"

#include "host/foundation/settings.h"
#include "host/windows/window.h"

namespace {

ZarnColor Colour(std::uint8_t red, std::uint8_t green, std::uint8_t blue) {
    return CreateZarnColor(ColorRefToGlueColor(COLORREF(red | green << 8 | blue << 16)),
                           MonoColorType::Light);
}

class ClassicPalette : public ReportThemePalette {
public:
    void Initialize() override {
        colours_.rows = {kZarnNone, Colour(238, 244, 247), Colour(227, 227, 227), Colour(213, 213, 213)};
        colours_.titles = {kZarnTitleBand, Colour(241, 241, 241)};
        colours_.rowSeparator = colours_.columnLine = Colour(226, 226, 226);
        colours_.resizeClue = "SIZECLUE";
    }
};

class RedesignedPalette : public ReportThemePalette {
public:
    void Initialize() override {
        colours_.rows = {kZarnNone, Colour(238, 244, 247), Colour(245, 245, 245), Colour(219, 219, 219)};
        colours_.titles = {kZarnTitleBand, Colour(241, 241, 241)};
        colours_.rowSeparator = colours_.columnLine = Colour(242, 242, 242);
        colours_.resizeClue = "GRIPPER";
    }
};

// Lines instead of colours; also the look for high contrast.
class ClassicLayout : public ReportThemeLayout {
public:
    bool UnderlineColumnTitles() const override { return true; }
    bool FillColumnTitles() const override { return false; }
    bool SeparateRows() const override { return false; }
    bool DrawColumnLines() const override { return false; }
    bool ShadeRows() const override { return false; }
    bool WidenNarrowReports() const override { return false; }
};

class RedesignedLayout : public ReportThemeLayout {
public:
    bool UnderlineColumnTitles() const override { return false; }
    bool FillColumnTitles() const override { return true; }
    bool SeparateRows() const override { return true; }
    bool DrawColumnLines() const override { return true; }
    bool ShadeRows() const override { return true; }
    bool WidenNarrowReports() const override { return true; }
};

template <ThemeKind Kind, class Palette, class Layout>
class Theme : public ReportTheme {
public:
    Theme() { Theme::Initialize(); }
    void Initialize() override { palette_.Initialize(); }
    ThemeKind GetKind() const override { return Kind; }
    ReportThemePalette* GetPalette() override { return &palette_; }
    ReportThemeLayout* GetLayout() override { return &layout_; }

private:
    Palette palette_;
    Layout layout_;
};

using ClassicTheme = Theme<ThemeKind::Classic, ClassicPalette, ClassicLayout>;
using RedesignedTheme = Theme<ThemeKind::Redesigned, RedesignedPalette, RedesignedLayout>;
using HighContrastTheme = Theme<ThemeKind::HighContrast, ClassicPalette, ClassicLayout>;

bool WantsClassicLook() {
    const Util::TString setting = UtilGetPrivateProfileString("MISC", "ENABLECLASSICREPORTTHEME", "N");
    return !setting.IsEmpty() && (setting[0] == 'Y' || setting[0] == 'y');
}

}  // namespace

std::unique_ptr<ReportTheme> CreateReportTheme(const ThemeKind* kind) {
    if (GlueIsHighContrastThemeOn()) return std::make_unique<HighContrastTheme>();
    if (WantsClassicLook()) return std::make_unique<ClassicTheme>();
    switch (*kind) {
        case ThemeKind::Classic:
            return std::make_unique<ClassicTheme>();
        case ThemeKind::Redesigned:
            return std::make_unique<RedesignedTheme>();
        case ThemeKind::HighContrast:
            return std::make_unique<HighContrastTheme>();
    }
    return nullptr;
}

ThemeKind* GetReportThemeSetting() {
    static ThemeKind setting = ThemeKind::Redesigned;
    return &setting;
}
