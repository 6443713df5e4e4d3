#include "engine/transactions/internal/comparison.h"

#include "engine/axes/comparisonaxis.h"

namespace {

// Hours, rate, quantity and amount, as far as the report shows them.
NodeCount AmountColumns(const CompareColTag& options) {
    return NodeCount(options.hours) + NodeCount(options.hours && options.rate) + NodeCount(options.qty) +
           NodeCount(!options.qtyOnly);
}

// What sales reports show beside their own amounts; a calculated column is there only with what it is made
// of.
NodeCount SalesColumns(const CompareColTag& options) {
    const bool amount = !options.qtyOnly, costs = options.cogs && PrefsTag::Current().GetInventory();
    const bool margin = options.grossMargin && costs && amount;
    return NodeCount(options.pctOfSales && amount) + NodeCount(options.avgPrice && options.qty && amount) +
           NodeCount(costs) + NodeCount(options.avgCogs && options.qty && costs) + NodeCount(margin) +
           NodeCount(options.grossMarginPct && margin);
}

// Without actual figures there is nothing to compare with.
NodeCount ChangeColumns(const CompareColTag& options, bool shown) {
    return shown && !options.noActual ? NodeCount(options.qty) + NodeCount(!options.qtyOnly) : 0;
}

}  // namespace

ComparisonBlocks::ComparisonBlocks(const CompareColTag& options) {
    const CompareColTag o = WithOperandColumns(options);
    const NodeCount amounts = AmountColumns(o);
    const bool hasAmount = !o.noActual && !o.qtyOnly;
    const NodeCount budgets = 1 + (hasAmount ? NodeCount(o.overBudget) + NodeCount(o.pctOfBudget) : 0);
    actual = o.noActual ? 0 : amounts + SalesColumns(o);
    budget = o.budget ? budgets : 0;
    forecast = o.forecast ? budgets : 0;
    previousPeriod = !o.prevPeriod ? 0
                                   : amounts + ChangeColumns(o, o.prevPeriodPctChange) +
                                         ChangeColumns(o, o.prevPeriodChange);
    previousYear = !o.prevYear
                       ? 0
                       : amounts + ChangeColumns(o, o.prevYearPctChange) + ChangeColumns(o, o.prevYearChange);
    const bool hasYearToDate = o.ytd && !(o.ytdBudget && o.noActual);
    yearToDate = hasYearToDate ? amounts + ChangeColumns(o, o.pctYtd) : 0;
    yearToDateBudget = o.ytdBudget ? budgets : 0;
}

NodeCount ComparisonBlocks::FirstOf(CompareColTypeTag comparison) const {
    NodeCount first = 0;
    if (comparison == COMPARE_NONE) return first;
    first += actual + budget + forecast;
    if (comparison == COMPARE_PREV_PERIOD) return first;
    first += previousPeriod;
    if (comparison == COMPARE_PREV_YEAR) return first;
    return first + previousYear;
}

ReportDefTag::ListSlot ListOf(CompareColTypeTag comparison) {
    switch (comparison) {
        case COMPARE_PREV_PERIOD:
            return ReportDefTag::kPreviousPeriod;
        case COMPARE_PREV_YEAR:
            return ReportDefTag::kPreviousYear;
        case COMPARE_YTD:
            return ReportDefTag::kYearToDate;
        default:
            return ReportDefTag::kMainList;
    }
}

void SelectComparison(ReportDefTag* report, CompareColTypeTag comparison, NodeCount firstSubColumn) {
    report->whichCompareCol = comparison;
    report->subColumnBase = firstSubColumn;
    for (NodeTreeTag* axis : {report->hRowAxis.get(), report->hColAxis.get(), report->hSubColAxis.get()}) {
        if (axis) axis->bits.Set(NodeTreeBit::ComparisonPass, comparison != COMPARE_NONE);
    }
}
