#include "engine/view/pagebreak.h"
#include "engine/report/siblingproxies.h"
#include "engine/view/repview.h"

namespace pagebreaks {
namespace {
using enum GroupStart::LevelTest;
using enum RowKind;
constexpr GroupStart kNoGroups{};
// Lists with sub-elements: a heading behind the total of the group before
constexpr GroupStart kNestedGroups{.test = kAboveLevel, .level = 2, .before = Total};
constexpr std::uint32_t kLongReserve = 74000, kMediumReserve = 64000;
}  // namespace

const PageBreakRule kByFirstLevel{.lines = {.test = kAtLevel, .level = 0}};
const PageBreakRule kBySecondLevel{.lines = {.test = kAtLevel, .level = 1}};
const PageBreakRule kByFourthLevel{.lines = {.test = kAtLevel, .level = 3, .firstRow = 2}};
const PageBreakRule kAccounts{.lines = {.test = kAtLevel, .level = 1}, .reserve = kLongReserve};
const PageBreakRule kBalanceSheet{.lines = {.test = kAtLevel, .level = 0},
                                  .summary = {.test = kAtLevel, .level = 0}};
const PageBreakRule kIncomeExpense{
    .lines = {.test = kBehindLevel, .level = 2, .firstRow = 2, .before = Total},
    .summary = {.test = kBehindLevel, .level = 2, .firstRow = 2, .before = Total}};
const PageBreakRule kCashFlow{.lines = {.test = kAtLevel, .level = 2},
                              .summary = {.test = kAtLevel, .level = 2}};
const PageBreakRule kNames{.lines = kNestedGroups};
const PageBreakRule kAgingCustomers{.lines = kNestedGroups, .reserve = kLongReserve};
const PageBreakRule kItems{.lines = kNestedGroups, .summary = kNestedGroups, .reserve = kLongReserve};
const PageBreakRule kOneItem{.lines = kNestedGroups, .reserve = kMediumReserve};
const PageBreakRule kJournal{.lines = {.test = kAboveLevel, .level = 1, .kind = Lines, .before = Total}};
const PageBreakRule kTransactionTypes{.lines = {.test = kAtLevel, .level = 0}};
const PageBreakRule kTransactionDetail{
    .lines = {.test = kAtLevel, .level = 0, .firstRow = 2, .before = Total},
    .search = PageBreakRule::kHeadingBehindTotal};
const PageBreakRule kLinesOnly{.lines = kNoGroups, .search = PageBreakRule::kNoSearch};
const PageBreakRule kListElements{.lines = kNoGroups, .lineKind = Marked, .search = PageBreakRule::kNoSearch};
const PageBreakRule kByThirdLevel{.lines = {.test = kAtLevel, .level = 2}};
const PageBreakRule kPayrollSummary{.lines = {.test = kAtLevel, .level = 0},
                                    .summary = {.test = kAtLevel, .level = 0}};
const PageBreakRule kTimeByEmployee{.lines = {.test = kAtLevel, .level = 1, .firstRow = 2},
                                    .summary = {.test = kAtLevel, .level = 1, .firstRow = 2}};
}  // namespace pagebreaks

namespace {

constexpr NodeCount kNoRow = NODELINKPTR_NULL;

bool ListsTransactions(const PageBreakState& state) { return state.view->tree->treeKind != 0; }

const RowEntry& RowOf(const PageBreakState& state, NodeCount row) {
    return state.view->rows[state.view->displayRows[row].entry];
}

RowKind KindOf(const PageBreakState& state, NodeCount row) { return RowOf(state, row).kind; }

unsigned LevelOf(const PageBreakState& state, NodeCount row) {
    const NodeCount node = RowOf(state, row).node;
    return node == kNoRow ? 0 : state.view->tree->hReport->hRowAxis->nodes[node].level;
}

std::uint32_t Reserve(const PageBreakState& state) {
    constexpr std::uint32_t kLeast = 37000, kMost = 74000;
    return state.rule->reserve ? state.rule->reserve : std::clamp(state.pageHeight / 5, kLeast, kMost);
}

// --- Which rows begin a group ---

bool BeginsGroup(const PageBreakState& state, NodeCount row) {
    const GroupStart& group = ListsTransactions(state) ? state.rule->lines : state.rule->summary;
    if (!state.groupPerPage || group.test == GroupStart::kNever) return false;
    if (row < group.firstRow || KindOf(state, row) != group.kind) return false;
    // Without totals a group ends with its lines.
    auto before = group.before;
    const bool noTotals = state.view->tree->hReport->bits2.Has(RptBit2::TotalsDisallowed);
    if (before == RowKind::Total && noTotals) before = RowKind::Lines;
    if (before && KindOf(state, row - 1) != *before) return false;
    switch (group.test) {
        case GroupStart::kAtLevel:
            return LevelOf(state, row) == group.level;
        case GroupStart::kAboveLevel:
            return LevelOf(state, row) < group.level;
        default:
            return LevelOf(state, row - 1) == group.level;
    }
}

// --- Where a page breaks that the held lines do not fit on ---

bool IsFree(const PageBreakState& state, NodeCount row) { return row != 0 && !state.rowMarks[row]; }

// The last held row of one kind behind a row that fits the test
template <class Test>
NodeCount FindLast(const PageBreakState& state, RowKind kind, Test before) {
    for (auto line = state.pending.rbegin(); line != state.pending.rend(); ++line)
        if (IsFree(state, line->row) && KindOf(state, line->row) == kind &&
            before(KindOf(state, line->row - 1)))
            return line->row;
    return kNoRow;
}

NodeCount FindFirstOfRun(const PageBreakState& state, RowKind kind) {
    return FindLast(state, kind, [kind](RowKind before) { return before != kind; });
}
NodeCount FindBehindTotal(const PageBreakState& state, RowKind kind) {
    return FindLast(state, kind, [](RowKind before) { return before == RowKind::Total; });
}

// The middle of the last rows of one kind, so that no line stands alone on either page
NodeCount FindMiddleOfRun(const PageBreakState& state, RowKind kind) {
    constexpr NodeCount kLongestLook = 4;
    const NodeCount first = state.pending.front().row, last = state.pending.back().row;
    for (NodeCount end = last + 1; end-- > first;) {
        if (KindOf(state, end) != kind || !IsFree(state, end)) continue;
        NodeCount start = end;
        while (end - start + 1 < kLongestLook && IsFree(state, start) && KindOf(state, start - 1) == kind)
            --start;
        const NodeCount count = end - start + 1, middle = start + count / 2;
        if (count > 1 && middle > first) return middle;
    }
    return kNoRow;
}

NodeCount FindGroupBorder(const PageBreakState& state) {
    if (state.rule->search == PageBreakRule::kNoSearch) return kNoRow;
    if (state.rule->search == PageBreakRule::kHeadingBehindTotal)
        return FindBehindTotal(state, RowKind::Title);
    if (ListsTransactions(state)) return FindFirstOfRun(state, state.rule->lines.kind);
    const NodeCount heading = FindFirstOfRun(state, RowKind::Title);
    const NodeCount behindTotal = FindBehindTotal(state, RowKind::Marked);
    if (heading == kNoRow || behindTotal == kNoRow) return heading == kNoRow ? behindTotal : heading;
    return std::max(heading, behindTotal);
}

NodeCount ChooseRow(const PageBreakState& state, NodeCount row) {
    if (!state.keepTogether) return row;
    const RowKind lineKind = ListsTransactions(state) ? state.rule->lineKind : RowKind::Marked;
    NodeCount chosen = FindGroupBorder(state);
    if (chosen == kNoRow) chosen = FindMiddleOfRun(state, lineKind);
    return chosen == kNoRow ? row : chosen;
}

// --- Output ---

bool Print(const PageBreakState& state, const PrintLineValues& values, const PrintLineLayout& layout) {
    auto* service = GetWprFunctions();
    service->WprSetPrintBlock(state.jobID, values.block, layout);
    return service->WprOutputPrintLine(state.jobID, &values);
}

void ReadPageHeight(PageBreakState& state) {
    PrintPageMetrics metrics{};
    GetWprFunctions()->WprGetPageMetrics(state.jobID, metrics);
    state.pageHeight = metrics.usableHeight;
}

bool Start(PageBreakState& state) {
    auto* service = GetWprFunctions();
    state.started = true;
    if (!service->WprOutputPrintLine(state.jobID, nullptr)) return false;
    ReadPageHeight(state);
    const bool paged = state.pageHeight != kPrintUnlimited;
    state.keepTogether = paged && service->WprGetPageBreakOptionA(state.jobID);
    state.groupPerPage =
        paged && service->WprGetPageBreakOptionB(state.jobID) && service->WprGetPageBreakOptionC(state.jobID);
    state.breaking = state.axisMode = state.keepTogether || state.groupPerPage;
    return true;
}

// Lines are held from the reserve at the end of a page on, until a new page is due.
bool ChooseBreak(PageBreakState& state, const PrintLineValues& values, NodeCount row,
                 const PrintLineLayout& layout) {
    auto* service = GetWprFunctions();
    const std::uint32_t height = service->WprMeasurePrintLine(state.jobID, layout);
    const bool overflows = service->WprNeedsNewPage(state.jobID, state.pendingHeight + height);
    const bool nearEnd = state.keepTogether && service->WprNeedsNewPage(state.jobID, Reserve(state));
    const bool begins = BeginsGroup(state, row);
    const bool holds = !state.pending.empty() || nearEnd || overflows || begins;
    if (!holds) return Print(state, values, layout);

    state.pending.push_back({row, height, values, layout});
    state.pendingHeight += height;
    if (!overflows && !begins) return true;
    state.rowMarks[begins ? row : ChooseRow(state, row)] = true;
    if (!PageBreakFlushLines(&state)) return false;
    ReadPageHeight(state);
    return true;
}

}  // namespace

PageBreakState* PageBreakStateInit(PageBreakState* state, PrintJobId job, ReportTag* view) {
    *state = {};
    state->jobID = job;
    state->view = view;
    state->rowMarks.resize(view->displayRows.size());
    const AxisFuncTag* type = RptAxisListFind(view->tree->hReport->rowAxisType);
    if (type) state->rule = type->pageBreaks;
    return state;
}

bool PageBreakAddLine(PageBreakState* state, const PrintLineValues& line, NodeCount row,
                      const PrintLineLayout& block) {
    if (!state->started && !Start(*state)) return false;
    if (state->breaking && state->axisMode && state->rule) return ChooseBreak(*state, line, row, block);
    const bool repeats = state->breaking && !state->axisMode && state->rowMarks[row];
    if (repeats && !GetWprFunctions()->WprNewPage(state->jobID)) return false;
    return Print(*state, line, block);
}

bool PageBreakFlushLines(PageBreakState* state) {
    const std::vector<PendingLine> lines = std::exchange(state->pending, {});
    state->pendingHeight = 0;
    for (const PendingLine& line : lines) {
        if (state->rowMarks[line.row] && !GetWprFunctions()->WprNewPage(state->jobID)) return false;
        if (!Print(*state, line.values, line.layout)) return false;
    }
    return true;
}
