// A right click on any text of a report changes its font.
#include "engine/report/siblingproxies.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewgeometry.h"
#include "host/windows/dialogs.h"
#include "ui/window/viewinput.h"

namespace {

constexpr int kSectionNames = 9500;
constexpr int kChangingFont = 16, kChangeRelated = 17;

// The section whose text lies under the point, -1 none.
int SectionInHeader(const ReportTag* view, Point at) {
    constexpr struct {
        HeaderPlaces::Text text;
        FontSection section;
    } kTexts[] = {{HeaderPlaces::Company, kCompanyFont}, {HeaderPlaces::Date, kDateFont},
                  {HeaderPlaces::Time, kTimeFont},       {HeaderPlaces::Basis, kBasisFont},
                  {HeaderPlaces::Title, kTitleFont},     {HeaderPlaces::Subtitle, kSubtitleFont}};
    for (const auto& [text, section] : kTexts)
        if (PtInRect(view->header.texts[text], at)) return section;
    return -1;
}

int SectionInBody(const ReportTag* view, Point at) {
    if (at.y < view->bodyRect.top + view->colTitleHeight) return kColumnLabelFont;
    const CellPlace cell = RepViewCellAt(view, at);
    if (!cell) return -1;
    const RowEntry& row = EntryOf(view, cell.row);
    if (row.kind == RowKind::Total && row.bits.Has(RowBit::GrandTotal)) return kTotalFont;
    const bool isSummary = !HasTransColumns(view->tree);
    if (isSummary && at.x < view->leftMargin + view->rowTitleWidth) return kRowLabelFont;
    if (row.kind == RowKind::Total) return kDataFont;
    if (row.kind == RowKind::Lines) return kTransactionFont;
    return isSummary ? kDataFont : kRowLabelFont;
}

void SetColour(WZFontTAG& font, const GlueColorTag& colour) {
    font.color = colour;
    font.colorId = SetZarnColor(font.colorId, colour, MonoColorType::Dark);
}

template <class T>
void TakeOver(T& value, const T& before, const T& now) {
    if (value == before) value = now;
}

// Other sections that looked the same in some way go with it.
void ChangeRelated(FormatTAG& format, const WZFontTAG& before, const WZFontTAG& now) {
    for (WZFontTAG& font : format.fonts) {
        LOGFONTA& f = font.logFont;
        const LOGFONTA &old = before.logFont, &chosen = now.logFont;
        if (GlueCompare(f.lfFaceName, old.lfFaceName) == 0) {
            f.lfFaceName = chosen.lfFaceName;
            f.lfPitchAndFamily = chosen.lfPitchAndFamily;
            f.lfCharSet = chosen.lfCharSet;
        }
        TakeOver(f.lfHeight, old.lfHeight, chosen.lfHeight);
        TakeOver(f.lfWidth, old.lfWidth, chosen.lfWidth);
        TakeOver(f.lfWeight, old.lfWeight, chosen.lfWeight);
        TakeOver(f.lfItalic, old.lfItalic, chosen.lfItalic);
        TakeOver(f.lfUnderline, old.lfUnderline, chosen.lfUnderline);
        TakeOver(f.lfStrikeOut, old.lfStrikeOut, chosen.lfStrikeOut);
        if (font.color == before.color) SetColour(font, now.color);
    }
}

enum class Change { None, One, Related };

Change ChooseSectionFont(HWND window, FormatTAG& format, int section) {
    WZFontTAG& font = format.fonts[std::size_t(section)];
    const WZFontTAG before = font;
    LOGFONTA chosen = font.logFont;
    COLORREF colour = GlueColorToPRColorRef(font.color);
    const TString title = GetIndStringC(HINSTANCE::Engine, kSectionNames, section + 1);
    if (!GetWprFunctions()->WprChooseFont(chosen, colour, window, title)) return Change::None;
    const YNC_Tag related =
        MessageContextContainer().YesNoCancelMsgO({HINSTANCE::Engine, texts::kWarnings, kChangingFont},
                                                  {HINSTANCE::Engine, texts::kWarnings, kChangeRelated});
    if (related == YNC_Tag::Cancel) return Change::None;
    font.logFont = chosen;
    SetColour(font, PRColorRefToGlueColor(colour));
    if (related == YNC_Tag::No) return Change::One;
    ChangeRelated(format, before, WZFontTAG(font));
    return Change::Related;
}

}  // namespace

bool HandleSectionFontChange(Point at, ReportTag* view) {
    ReportDefTag* report = ReportOf(view);
    const bool inHeader = at.y < view->headerRect.bottom;
    const int section = inHeader ? SectionInHeader(view, at) : SectionInBody(view, at);
    if (section < 0) return true;
    const Change change = ChooseSectionFont(report->hWnd, report->format, section);
    if (change == Change::None) return true;
    RVFontChangeInfoType factors;
    RptDeleteFonts(report->format);
    if (isZoomEnabledForReport(report))
        buildFontsForZoom(report, &factors, "ReportZoom", "Refresh");
    else
        BuildFonts(report->format, &factors, -1.0);
    const bool onlyHeader = inHeader && change == Change::One;
    return RefreshReport(view, {.notify = true,
                                .fullLayout = !onlyHeader,
                                .relayout = true,
                                .updateNow = true,
                                .fontChange = &factors});
}
