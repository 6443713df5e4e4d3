// The bars above and below the graphs, and the forms that ask for dates.
#include "engine/axes/dateutils.h"
#include "engine/definitions/standardreports.h"
#include "engine/manager/generation.h"
#include "host/shell/menutable.h"
#include "ui/graphs/internal/window.h"

namespace graphs {
namespace {

// Each family has three view buttons, in the order of its views.
constexpr short kFirstView = 1, kLastView = 9, kViews = 3;
// These numbers tie the code to the toolbar resources, and Click receives them as its button. The
// view buttons 1 to 9 are kept out of the list because Click handles them as a range, so a new
// entry must stay clear of that range.
enum Button : short {
    kNextGroup = 90,
    kPrint,
    kDateRange,
    kAsOfDate,
    kBudgetDates,
    kRefresh,
    kIncome = 1001,
    kExpense
};
// The value is both the resource number of the form and the switch by which GraphDateDialog picks
// the list of ranges and treats the dates.
enum DateForm : short { kDateRangeForm = 8000, kAsOfForm = 8100, kBudgetDatesForm = 10900 };
enum DateObject : short { kRange = 8001, kFrom, kTo };
constexpr short kAllRanges = 1514, kBudgetRanges = 1542;  // lists of date ranges
constexpr short kIncomeToolbar = 18500;

// A working copy that the form edits through its fields. The analyzer keeps its own dates until
// the form has been confirmed.
struct DateChoice {
    DateCritTag dates;
    bool mayBeEmpty;  // budgets need both ends
};

// Keeps the range and the two dates of the form in step: a picked range sets the dates, and an
// edited date makes the range a custom one.
std::int64_t GraphDateFormProc(FormWinTag* form, FormEventType event, FormObjTag*, short object, std::int64_t,
                               std::int64_t) {
    constexpr int kRangeListWidth = 200;
    DateChoice& choice = *static_cast<DateChoice*>(FormWinGetRefCon(form));
    FormMgrTag* manager = FormWinGetFormMgr(form);
    if (event == kPickWidth && object == kRange) return kRangeListWidth;
    if (event == kFormCreated && choice.mayBeEmpty) {
        // The format is set once, on creation. Budget forms skip it, so their dates do not get the
        // format that permits an empty field.
        for (const short date : {kFrom, kTo}) FormMgrSetObjFormat(manager, date, kMayBeEmpty);
    }
    if (event != kObjClicked && event != kObjChanged) return 0;
    if (object == kRange) {
        ExpandDateCrit(&choice.dates);
        FODateRangeRefresh(manager, kFrom, kTo);
    } else if (object == kFrom || object == kTo) {
        choice.dates.range = stdreports::kCustomDates;
        FormMgrRefreshObj(manager, kRange);
    }
    return 0;
}

void GraphDateDialog(CAnalyzer& analyzer, DateForm form) {
    DateChoice choice{analyzer.dates, analyzer.Definition().family != Family::Budget};
    DateCritTag& dates = choice.dates;
    // The pick list must outlive the form, as the range field shows its entries; it is held here
    // and in the field.
    const PickListPtr ranges = PickListIDLoadResource(form == kBudgetDatesForm ? kBudgetRanges : kAllRanges);
    SetCalendarTypeString(ranges.get(), CalendarTypeTag(dates.calendar));
    short result = 0;
    FormOptions options;
    options.proc = GraphDateFormProc;
    options.refCon = &choice;
    // The result starts at 0 and is read right after FormWinCreate, so the form must have finished
    // by then. It also points at choice, which lives only in this call.
    options.result = &result;
    options.fields = {Field::Var(kRange, dates.range, ranges), Field::Var(kFrom, dates.from),
                      Field::Var(kTo, dates.to)};
    FormWinCreate(HINSTANCE::Engine, form, std::move(options));
    if (result != kFormOk) return;

    // A form for a single date yields a period of one day, so the start follows the end before the
    // dates are checked any further.
    if (form == kAsOfForm) dates.from = dates.to;
    // This compares with the old dates, so it must run before they are overwritten below.
    GiveWayToNewDate(dates, analyzer.dates);
    // Dates entered the wrong way round are swapped. An end that is not a legal date is left where
    // it is, because comparing with it would tell nothing about the order.
    if (LegalDate(dates.to) && dates.from > dates.to) std::swap(dates.from, dates.to);
    analyzer.dates = dates;
    RegenerateReports(analyzer, false);
}

void SwitchView(CAnalyzer& analyzer, int view) {
    // If the report cannot be built there is nothing to show, so the window is asked to close. The
    // message is posted, which lets the toolbar callback that led here return first.
    if (!BuildAnalyzerReport(analyzer, view)) return GluePostMessage(analyzer.window, WM_CLOSE);
    ShowFirstPage(analyzer);
    GraphRebuild(analyzer);
    BringWindowToTop(analyzer.window);
    WSetFocus(analyzer.window);
}

void ShowIncome(CAnalyzer& analyzer, bool income) {
    // The exchange stores the new choice and yields the old one, so a click on the button that is
    // already active does not toggle the pie.
    if (std::exchange(analyzer.showsIncome, income) != income) ToggleIncomeExpensePie(analyzer);
}

void Click(CAnalyzer& analyzer, short button) {
    // The remainder drops the family and leaves the view: button 5 gives (5 - 1) % 3 = 1, the
    // second view, just as buttons 2 and 8 do.
    if (button >= kFirstView && button <= kLastView)
        return SwitchView(analyzer, (button - kFirstView) % kViews);
    switch (button) {
        case kNextGroup:
            return GraphNextGroup(analyzer);
        case kPrint:
            return PrintGraphs(analyzer);
        case kDateRange:
            return GraphDateDialog(analyzer, kDateRangeForm);
        case kAsOfDate:
            return GraphDateDialog(analyzer, kAsOfForm);
        case kBudgetDates:
            return GraphDateDialog(analyzer, kBudgetDatesForm);
        case kRefresh:
            return PostCommand(analyzer.window, kRefreshCommand, 1, 0);
        case kIncome:
        case kExpense:
            return ShowIncome(analyzer, button == kIncome);
        default:
            return;
    }
}

void UpdatePagingButton(CAnalyzer& analyzer) {
    // A zoomed window pages its only graph at index 0, the others page the graph at index 1.
    // Without such a graph the button is disabled.
    const CGraph* graph = analyzer.GraphAt(analyzer.IsZoom() ? 0 : 1);
    const bool hasNext = graph && (graph->series.truncated || graph->groups.truncated);
    const bool isPaged = graph && (graph->series.first != 0 || graph->groups.first != 0);
    // On the last of several pages the button offers the way back to the first group. With one
    // page it is disabled and keeps the title for the next group.
    ToolbarSetObjTitle(analyzer.toolbar, kNextGroup,
                       Text(isPaged && !hasNext ? kFirstGroupText : kNextGroupText));
    (hasNext || isPaged ? ToolbarEnableObj : ToolbarDisableObj)(analyzer.toolbar, kNextGroup);
}

// Serves both toolbars. Clicks are dropped while the analyzer is not ready, and the result is
// nonzero only for an accelerator that was handled.
std::int64_t GraphToolbarProc(ToolbarTag* toolbar, FormEventType event, FormObjTag*, short object,
                              std::int64_t key, std::int64_t) {
    CAnalyzer& analyzer = *static_cast<CAnalyzer*>(ToolbarGetRefCon(toolbar));
    if (event == kBarSetObject && object == kNextGroup) UpdatePagingButton(analyzer);
    if (event == kObjClicked && analyzer.ready) Click(analyzer, object);
    return event == kBarAccelerator && DoAccelerator(analyzer, key);
}

}  // namespace

bool CreateGraphToolbars(CAnalyzer& analyzer) {
    constexpr int kBottom = -1;
    const int height = FormPosition2PixelH(16) + 8;
    // All nine buttons share analyzer.view as their variable, so they act as one choice.
    std::vector<Field> views;
    for (short button = kFirstView; button <= kLastView; ++button)
        views.push_back(Field::Var(button, analyzer.view));
    analyzer.toolbar = Toolbar(analyzer.window, 0, height, analyzer.Definition().toolbar, GraphToolbarProc,
                               &analyzer, views);
    if (analyzer.Definition().family == Family::IncomeAndExpense && analyzer.GraphAt(1)) {
        analyzer.incomeToolbar = Toolbar(
            analyzer.window, kBottom, height, kIncomeToolbar, GraphToolbarProc, &analyzer,
            {Field::Var(kIncome, analyzer.incomeButton), Field::Var(kExpense, analyzer.incomeButton)});
        ToolbarRefresh(analyzer.incomeToolbar);
    }
    // Success depends on the main toolbar alone. CreateGraphWindow disposes of the window when
    // this is false.
    return ToolbarRefresh(analyzer.toolbar);
}

bool DoAccelerator(const CAnalyzer& analyzer, std::int64_t key) {
    // The income toolbar gets the key only if the main one did not take it.
    return ToolbarDoAccelerator(analyzer.toolbar, key) || ToolbarDoAccelerator(analyzer.incomeToolbar, key);
}

}  // namespace graphs
