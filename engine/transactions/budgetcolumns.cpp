// Budget and forecast columns: one question for each row or column that has a budget of its own.
#include "engine/axes/dateutils.h"
#include "engine/report/rptdef.h"
#include "engine/transactions/internal/cellsteps.h"
#include "engine/transactions/internal/comparison.h"
#include "engine/transactions/nodecounts.h"
#include "host/business/budgets.h"
#include "host/foundation/progress.h"

namespace {

class BudgetReader {
public:
    BudgetReader(ReportDefTag* report, NodeCount subColumn, const TCritType& criteria)
        : report_(report),
          criteria_(criteria),
          subColumn_(subColumn),
          datesAreRows_(AxisIsDateFunc(report->hRowAxis->axisID)),
          dates_(datesAreRows_ ? *report->hRowAxis : *report->hColAxis),
          others_(datesAreRows_ ? *report->hColAxis : *report->hRowAxis) {}

    bool HasBudgets() const { return dates_.budgetType != kNoBudget && others_.budgetType != kNoBudget; }
    const NodeTreeTag& Others() const { return others_; }
    void Fill(const NodeTAG& other);

private:
    void Ask(NodeCount other);
    BalType& Cell(NodeCount other, NodeCount date) const {
        const NodeCount row = datesAreRows_ ? date : other, column = datesAreRows_ ? other : date;
        return GetCellInArray(report_, *report_->hData, row, column, subColumn_)->amount;
    }
    bool IsAsked(const NodeTAG& node) const;
    RVDateRangeTag RangeOf(const NodeTAG& node) const;
    BalType NoBudget() const;
    void PutAnswer(NodeCount other, NodeCount date, const BalType& amount);
    bool ForWholeYears() const {
        return report_->whichCompareCol == COMPARE_YTD || report_->whichCompareCol == COMPARE_ANNUAL_BUDGET;
    }

    ReportDefTag* report_;
    const TCritType& criteria_;
    const NodeCount subColumn_;
    const bool datesAreRows_;
    NodeTreeTag &dates_, &others_;
};

// "No name" and "Unclassified": a budget by class may have amounts for the whole company, too.
bool IsForNone(const NodeTAG& node) { return node.nodeType == kNoNameNode || node.nodeType == kNoClassNode; }
bool CanBeBudgeted(const NodeTAG& node) { return node.dataType == kEntryNode || IsForNone(node); }

// What the node stands for narrows the question.
void AskFor(const NodeTreeTag& axis, const NodeTAG& node, BudDateRangeTag& question) {
    const std::int32_t record = IsForNone(node) ? kBudgetedForNone : node.value.recNum;
    if (axis.budgetType == kBudgetByAccount) question.accnt = record;
    if (axis.budgetType == kBudgetByName) question.name = record;
    if (axis.budgetType == kBudgetByClass) question.clas = record;
}

// A total over periods is added up later. Only budgets of whole years cannot be: there each period already
// holds the ones before it.
bool BudgetReader::IsAsked(const NodeTAG& node) const {
    if (dates_.budgetType != kBudgetByDate) return CanBeBudgeted(node);
    const bool isTotal = node.index == 0 && dates_.nodes.size() > 1 && node.firstChild != NODELINKPTR_NULL;
    return !isTotal || ForWholeYears();
}

RVDateRangeTag BudgetReader::RangeOf(const NodeTAG& node) const {
    RVDateRangeTag range{report_->dateCrit.from, report_->dateCrit.to};
    if (dates_.budgetType == kBudgetByDate && !node.value.period.to.IsZero()) range = node.value.period;
    if (!ForWholeYears()) return range;
    if (report_->whichCompareCol == COMPARE_ANNUAL_BUDGET) {
        const DateType32 day = range.to;
        return {BeginningOfYear(day, report_->calendarType), EndOfYear(day, report_->calendarType)};
    }
    // Up to the same day and from the same one as the actual figures beside it.
    const DateType32 first = range.from.IsZero() ? range.to : range.from;
    return {BeginningOfYear(first, report_->calendarType), range.to};
}

// Neither an element nor a sum of any, such as a group without accounts.
bool HoldsNothingBudgeted(const NodeTAG& node) {
    return !CanBeBudgeted(node) && node.firstChild == NODELINKPTR_NULL;
}

void BudgetReader::Fill(const NodeTAG& other) {
    for (const NodeTAG& node : dates_.nodes) {
        const bool isEmpty = !IsAsked(node) && HoldsNothingBudgeted(node);
        if (isEmpty || HoldsNothingBudgeted(other)) Cell(other.index, node.index) = NoBudget();
    }
    if (CanBeBudgeted(other)) Ask(other.index);
}

void BudgetReader::Ask(NodeCount other) {
    std::vector<BudDateRangeTag> questions;
    std::vector<NodeCount> asked;
    for (const NodeTAG& node : dates_.nodes) {
        if (!IsAsked(node)) continue;
        const RVDateRangeTag range = RangeOf(node);
        BudDateRangeTag question{};
        question.from = range.from;
        question.to = range.to;
        AskFor(others_, others_.nodes[other], question);
        AskFor(dates_, node, question);
        questions.push_back(question);
        asked.push_back(node.index);
    }
    const bool answered = BudGetDateRange(questions, criteria_, std::int32_t(report_->budgetCriteria));
    for (std::size_t i = 0; i < asked.size(); ++i)
        PutAnswer(other, asked[i], answered ? questions[i].amount : NoBudget());
}

// Nothing budgeted is not the same as a budget of nothing: the cell stays blank, and so does its difference.
// In graphs the difference is the whole actual amount, or the bars would not add up to their total.
BalType BudgetReader::NoBudget() const {
    return report_->bits2.Has(RptBit2::BlankNewAmounts) ? BalType() : refBalEmptyDollar;
}

void BudgetReader::PutAnswer(NodeCount other, NodeCount date, const BalType& amount) {
    BalType& cell = Cell(other, date);
    if (IsBlank(amount) || !HasValue(amount)) {
        cell = IsBlank(amount) ? NoBudget() : amount;
        return;
    }
    IncTxRefCount(&dates_, date, NODELINKPTR_NULL, nullptr);
    IncTxRefCount(&others_, other, NODELINKPTR_NULL, nullptr);
    IncTxRefCount(report_->hSubColAxis.get(), subColumn_, NODELINKPTR_NULL, nullptr);
    AddToCell(cell, amount);
}

}  // namespace

bool ReadBudgetColumns(ReportDefTag* report, NodeCount subColumn, BudgetProgress progress) {
    const std::unique_ptr<TCritType> criteria = EditToCrit(report->critEdit);
    BudgetReader reader(report, subColumn, *criteria);
    if (!reader.HasBudgets()) return true;
    const auto& nodes = reader.Others().nodes;
    const Working working(HINSTANCE::Engine, std::uint32_t(nodes.size()), texts::kProgress, int(progress),
                          int(kProgressCancel));
    for (const NodeTAG& node : nodes) {
        if (!Percent(1, false)) return false;
        reader.Fill(node);
    }
    return true;
}
