// Rows of a summary report by amount. A group moves as one: its heading, its members, its total.
#include "engine/report/axiskinds.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewlayout.h"
#include "host/lists/edlist.h"
#include "host/shell/reporttypes.h"

namespace {

constexpr int kBalanceSheetAxis = 9, kIncomeAxis = 11;
constexpr int kCostOfGoodsSold = 11, kOtherIncome = 27;  // account types

// Row axes with an order of their own.
bool HasFixedOrder(int axis) {
    constexpr int kAxes[] = {23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 36, 38, 40, 41, 61, 77, 78};
    return std::ranges::find(kAxes, axis) != std::end(kAxes);
}

// From which depth on rows are ordered; above it stand the fixed parts of a statement.
int FirstSortedLevel(int axis) {
    if (axis == kBalanceSheetAxis) return 2;
    if (axis != kIncomeAxis) return 1;
    const bool hasOther = FindFirstAccnt(AccntTypeType(kOtherIncome)) != 0;
    const bool hasCosts = FindFirstAccnt(AccntTypeType(kCostOfGoodsSold)) != 0;
    return 2 + hasOther + hasCosts;
}

// Rows that stay together; `row` carries the amount, and `before` are headings.
struct Block {
    std::vector<int> before;
    std::vector<Block> members;
    int row = -1;
    std::vector<int> after;  // further lines about it
    int level = 0;
    BalType amount;
    bool isOther = false;  // of the other income and expenses, which stand one level higher
};

class SortTree {
public:
    explicit SortTree(ReportTag* view) : view_(view), nodes_(RowNodes(view)) {
        const int count = int(view->rows.size());
        for (int row = 0; row < count; ++row) Add(row);
    }

    void Sort(int firstLevel, bool descending) { Sort(blocks_, firstLevel, descending); }

    std::vector<int> Order() const {
        std::vector<int> order;
        for (const Block& block : blocks_) Append(order, block);
        return order;
    }

private:
    const NodeTAG& NodeOf(int row) const { return nodes_[view_->rows[row].node]; }
    static int AnyRow(const Block& block) { return block.row >= 0 ? block.row : block.before.front(); }

    bool IsBelow(NodeCount node, NodeCount ancestor) const {
        while (node != NODELINKPTR_NULL && node != ancestor) node = nodes_[node].parent;
        return node == ancestor;
    }

    void Add(int row) {
        const RowEntry& entry = view_->rows[row];
        if (entry.kind == RowKind::Title) {
            const bool isNote = NodeOf(row).shape == NodeShape::InfoLine;
            if (isNote && !blocks_.empty()) {
                Block& owner = blocks_.back();
                (owner.row < 0 ? owner.before : owner.after).push_back(row);
            } else {
                blocks_.emplace_back().before = {row};
            }
            return;
        }
        Block block;
        block.row = row;
        block.level = entry.depth;
        block.amount = GetRowTotalValue(view_, row);
        block.isOther = IsOtherIncome(entry.node);
        while (!blocks_.empty() && IsBelow(view_->rows[AnyRow(blocks_.back())].node, entry.node)) {
            Block last = std::move(blocks_.back());
            blocks_.pop_back();
            if (last.row < 0 && view_->rows[last.before.front()].node == entry.node) {
                block.before = std::move(last.before);
                break;
            }
            block.members.push_back(std::move(last));
        }
        std::ranges::reverse(block.members);
        blocks_.push_back(std::move(block));
    }

    bool IsOtherIncome(NodeCount node) const {
        if (int(ReportOf(view_)->rowAxisTypeInUse) != kIncomeAxis) return false;
        for (; node != NODELINKPTR_NULL; node = nodes_[node].parent)
            if (const unsigned kind = nodes_[node].nodeType; kind >= 22 && kind <= 24) return true;
        return false;
    }

    static void Sort(std::vector<Block>& blocks, int firstLevel, bool descending) {
        for (Block& block : blocks) Sort(block.members, firstLevel, descending);
        const bool hasLooseHeadings = std::ranges::any_of(blocks, [](const Block& b) { return b.row < 0; });
        if (blocks.empty() || hasLooseHeadings) return;
        const bool isOther = blocks[0].isOther && blocks[0].level == 3;
        if (blocks[0].level < firstLevel && !isOther) return;
        std::ranges::stable_sort(blocks, [&](const Block& a, const Block& b) {
            if ((a.level == 0) != (b.level == 0)) return b.level == 0;
            const int order = BalPickyCompare(a.amount, b.amount, 1);
            return descending ? order > 0 : order < 0;
        });
    }

    static void Append(std::vector<int>& order, const Block& block) {
        order.insert(order.end(), block.before.begin(), block.before.end());
        for (const Block& member : block.members) Append(order, member);
        if (block.row >= 0) order.push_back(block.row);
        order.insert(order.end(), block.after.begin(), block.after.end());
    }

    ReportTag* view_;
    std::span<NodeTAG> nodes_;
    std::vector<Block> blocks_;
};

// The column that speaks for the row: the plain amount of the last group of columns, or its quantity where a
// report has no amounts.
int TotalColumn(const ReportTag* view) {
    const int last = int(view->cols.size()) - 1;
    const std::span<NodeTAG> subs = SubColumnNodes(view);
    std::optional<int> quantity;
    for (int c = last - int(subs.size()) + 1; c <= last && !subs.empty(); ++c) {
        const NodeTAG& sub = subs[view->cols[c].subNode];
        const bool isPlain = sub.op == NodeOperator::None && !sub.bits2.Has(NodeBit2::QuantityCells) &&
                             !sub.bits.Has(NodeBit::EmptyCells);
        if (!isPlain) continue;
        if (!sub.bits2.Has(NodeBit2::QuantityTotals)) return c;
        if (!quantity) quantity = c;
    }
    return quantity.value_or(last);
}

}  // namespace

BalType GetRowTotalValue(ReportTag* view, int row) {
    const StandardReportType type = ReportOf(view)->stdReportType;
    if (type == rpt::kTrialBalance || type == rpt::kAdjustedTrialBalance) {
        const int credit = int(view->cols.size()) - 1;
        const BalType credits = ShownAmount(view, row, credit);
        if (!(credits.GetMbits() & kBalNoValue)) return credits;
        return BalNegate(ShownAmount(view, row, credit - 1));
    }
    const BalType total = ShownAmount(view, row, TotalColumn(view));
    return total.GetMbits() & kBalNoValue ? refBalEmptyDollar : total;
}

bool SortSummaryRows(ReportTag* view) {
    const ReportDefTag* report = ReportOf(view);
    const int axis = int(report->rowAxisTypeInUse);
    if (!report->summarySortBy || HasFixedOrder(axis) || view->rows.empty() || view->cols.empty())
        return false;
    SortTree tree(view);
    tree.Sort(FirstSortedLevel(axis), report->summarySortDescending);
    std::vector<RowEntry> ordered;
    ordered.reserve(view->rows.size());
    for (const int row : tree.Order()) ordered.push_back(std::move(view->rows[row]));
    view->rows = std::move(ordered);
    return true;
}
