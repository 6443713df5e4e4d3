// A right click on any text of a report changes its font.
#include "engine/report/siblingproxies.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewgeometry.h"
#include "host/windows/dialogs.h"
#include "ui/customise/fontspage.h"
#include "ui/window/viewinput.h"

namespace {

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

FontChange ChooseSectionFont(HWND window, FormatTAG& format, int section) {
    WZFontTAG& font = format.fonts[std::size_t(section)];
    const WZFontTAG before = font;
    const FontChange change = AskForSectionFont(window, section, font);
    const WZFontTAG now = font;
    if (change == FontChange::Related)
        for (WZFontTAG& other : format.fonts) FollowFont(other, before, now);
    return change;
}

}  // namespace

bool HandleSectionFontChange(Point at, ReportTag* view) {
    ReportDefTag* report = ReportOf(view);
    const bool inHeader = at.y < view->headerRect.bottom;
    const int section = inHeader ? SectionInHeader(view, at) : SectionInBody(view, at);
    if (section < 0) return true;
    const FontChange change = ChooseSectionFont(report->hWnd, report->format, section);
    if (change == FontChange::None) return true;
    RVFontChangeInfoType factors;
    RptDeleteFonts(report->format);
    MakeFonts(report, &factors, "Refresh");
    const bool onlyHeader = inHeader && change == FontChange::One;
    return RefreshReport(view, {.notify = true,
                                .fullLayout = !onlyHeader,
                                .relayout = true,
                                .updateNow = true,
                                .fontChange = &factors});
}
