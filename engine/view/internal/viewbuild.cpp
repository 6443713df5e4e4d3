#include "engine/view/internal/viewbuild.h"

#include "engine/view/internal/viewaxes.h"

namespace {

// Styles of DateRangeFormat.
constexpr int kLongNames = 1;
constexpr int kOnlyLastDay = 8;

void SetViewDateStyles(ReportTag* view) {
    const TreeTAG* tree = view->tree;
    view->dateFormat = RptChooseDateFormat(tree->dateCrit.from, tree->dateCrit.to);
    const bool asOf = RptOnlyLastDayCounts(tree->dateCrit, tree->flags.Has(TreeBit::AsOfTitles));
    const int style = asOf ? kOnlyLastDay : 0;
    view->rowDateStyle = 0;
    view->colDateStyle = style;
    view->subColDateStyle = style;
    view->subtitleDateStyle = style | kLongNames;
}

TString Subtitle(ReportTag* view) {
    TreeTAG* tree = view->tree;
    if (tree->callBackProc) {
        const TString* text = tree->callBackProc(tree, ReportMsgTag::GetSubtitle, 0, 0).To<const TString>();
        if (text && !text->IsEmpty()) return *text;
    }
    const DateCritTag& dates = tree->dateCrit;
    if (ReportOf(view)->calendarType ==
        kExpiryDates) {  // stock as it is today, by the day on which it expires
        const TString days = DateRangeFormat(dates.from, dates.to, kLongNames);
        if (!days.IsEmpty()) return "Expiration: " + days;
    }
    return RptFormatDatesSubtitle(dates, tree->flags.Has(TreeBit::AsOfTitles));
}

NodeCount CountRowTitleColumns(TreeTAG* tree) {
    if (!tree->callBackProc) return 1;
    const auto titles = tree->callBackProc(tree, ReportMsgTag::GetRowHeaders, 0, 0).Take<RowHdrsTAG>();
    return titles ? NodeCount(titles->count) : 1;
}

}  // namespace

bool BuildRowsAndCols(ReportTag* view) {
    SetViewDateStyles(view);
    ReportOf(view)->format.defaultSubtitle = Subtitle(view).LeftChars(79);

    BuildRows(view);
    view->tree->rowTitleColumns = 0;
    view->twoTitleLines = 0;
    view->colTitleLines = 1;
    SetRowThemeStyles(view);

    const bool transColumns = HasTransColumns(view->tree);
    if (!transColumns || HasTitledRows(view->tree))
        view->tree->rowTitleColumns = CountRowTitleColumns(view->tree);
    if (transColumns) {
        TreeTAG* tree = view->tree;
        if (tree->callBackProc) tree->callBackProc(tree, ReportMsgTag::GetTransDict, 0, 0);  // makes it
        return BuildTransCols(view);
    }
    BuildSummaryColumns(view);
    return true;
}
