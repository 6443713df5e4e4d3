// Looks of a report on the screen: the colours behind its rows and titles, and which lines are drawn.
#pragma once
#include "host/windows/drawing.h"

enum class ThemeKind : unsigned { Classic, Redesigned, HighContrast };

class ReportThemePalette {
public:
    virtual ~ReportThemePalette() = default;
    virtual void Initialize() = 0;  // a second time: nothing
    ZarnColor GetRowKind1Color() const { return colours_.rows[0]; }
    ZarnColor GetRowKind2Color() const { return colours_.rows[1]; }
    ZarnColor GetRowKind3Color() const { return colours_.rows[2]; }
    ZarnColor GetRowKind4Color() const { return colours_.rows[3]; }
    ZarnColor GetColumnTitleColor1() const { return colours_.titles[0]; }
    ZarnColor GetColumnTitleColor2() const { return colours_.titles[1]; }
    ZarnColor GetRowSeparatorColor() const { return colours_.rowSeparator; }
    ZarnColor GetVerticalLineColor() const { return colours_.columnLine; }
    const char* GetResizeClueIcon() const { return colours_.resizeClue; }

protected:
    struct Colours {
        std::array<ZarnColor, 4> rows{};  // behind rows, by their style; none: no background
        std::array<ZarnColor, 2> titles{};
        ZarnColor rowSeparator{}, columnLine{};
        const char* resizeClue = "";
    };
    Colours colours_;
};

class ReportThemeLayout {
public:
    virtual ~ReportThemeLayout() = default;
    virtual bool UnderlineColumnTitles() const = 0;
    virtual bool FillColumnTitles() const = 0;
    virtual bool SeparateRows() const = 0;
    virtual bool DrawColumnLines() const = 0;
    virtual bool ShadeRows() const = 0;
    virtual bool WidenNarrowReports() const = 0;
};

class ReportTheme {
public:
    virtual ~ReportTheme() = default;
    virtual void Initialize() = 0;
    virtual ThemeKind GetKind() const = 0;
    virtual ReportThemePalette* GetPalette() = 0;
    virtual ReportThemeLayout* GetLayout() = 0;
};

// Null: none applies, and the report has no backgrounds.
std::unique_ptr<ReportTheme> CreateReportTheme(const ThemeKind* kind);
ThemeKind* GetReportThemeSetting();
