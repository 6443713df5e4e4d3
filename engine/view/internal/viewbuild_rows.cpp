// Rows: a walk over the row axis.
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewbuild.h"
#include "host/windows/dialogs.h"

namespace {

constexpr int kReportTexts = 9450;
constexpr int kTotal = 2;
constexpr int kTooManyTransactions = 14;

// More lines than the display can number.
constexpr unsigned kMostLinesOfAGroup = 0x6000000;

// Root of the row axis whose total rows cannot be selected.
constexpr unsigned kDetailRoot = 169;

// Goes down the linked nodes and appends a RowEntry to view->rows for each thing to show, so the
// order of the calls is the order of the rows. One node can give a title, a block of lines and a
// total, or nothing.
class RowWalk {
public:
    explicit RowWalk(ReportTag* view)
        : view_(view), nodes_(RowNodes(view)), treeKind_(view->tree->treeKind) {}

    void Branch(NodeCount first) {
        for (NodeCount n = first; n != NODELINKPTR_NULL; n = nodes_[n].next) Node(nodes_[n]);
    }

private:
    bool ShowsLines() const { return treeKind_ == 1 || treeKind_ == 4; }
    static bool HasTitle(const NodeTAG& node) { return node.title.kind != kNoLabel; }
    static bool HasTotalTitle(const NodeTAG& node) { return node.totalTitle.kind != kNoLabel; }

    void Node(const NodeTAG& node) {
        // Children are reached through their parent's handler, so a hidden node takes its whole
        // branch with it. Its siblings still come, as Branch goes on with next.
        if (node.bits.Has(NodeBit::HiddenZero)) return;
        // The shape is asked before the Collapsed bit, so an info line or a leaf with that bit is
        // still treated by its shape.
        if (node.shape == NodeShape::InfoLine)
            InfoLine(node);
        else if (node.shape == NodeShape::Leaf)
            Leaf(node);
        else if (node.bits.Has(NodeBit::Collapsed))
            Collapsed(node);
        else
            Group(node);
    }

    void InfoLine(const NodeTAG& node) {
        if (!HasTitle(node)) return;
        RowEntry& row = Add(RowKind::Title, node, &node.title);
        if (node.parent == NODELINKPTR_NULL) return;
        const NodeTAG& parent = nodes_[node.parent];
        // An info line under a collapsed group sits one step inside the group, whatever its own
        // level: parent level 1 gives depth 2.
        if (parent.firstChild != NODELINKPTR_NULL && parent.bits.Has(NodeBit::Collapsed))
            row.depth = int(parent.level) + 1;
    }

    void Leaf(const NodeTAG& node) {
        if (ShowsLines()) {
            Transactions(node);
            return;
        }
        // A Lines row from here keeps lines at 0, which MapDisplayRows counts as one display row.
        // Blocks of transactions get their count in Lines().
        if (HasTitle(node))
            Add(treeKind_ == 2 || treeKind_ == 3 ? RowKind::Lines : RowKind::Marked, node, &node.title);
        Branch(node.firstInfoLine);
        Branch(node.firstChild);
        MarkLast(node);
    }

    void Transactions(const NodeTAG& node) {
        if (HasTitle(node)) Add(RowKind::Title, node, &node.title);
        Branch(node.firstInfoLine);
        if (node.txCount > 0) Lines(node);
        if (HasTotalTitle(node)) Add(RowKind::Total, node, &node.totalTitle);
    }

    void Lines(const NodeTAG& node) {
        if (node.bits.Has(NodeBit::NoTransactionLines)) return;
        // Exactly 0x6000000 lines still pass. Above that the user is warned and the block is left
        // out, while Transactions still writes the title and the total. The test comes before the
        // cast, so the count fits an int.
        if (node.txCount > kMostLinesOfAGroup) {
            WarnMsgO({HINSTANCE::Engine, texts::kWarnings, kTooManyTransactions});
            return;
        }
        // The reference from Add is used at once: the next Add may move the vector, since a node
        // can give more rows than the one reserved for it.
        Add(RowKind::Lines, node, nullptr).lines = int(node.txCount);
    }

    void Collapsed(const NodeTAG& node) {
        if (ShowsLines() && node.txCount > 0) {
            Transactions(node);  // with those of its children
            return;
        }
        // One row stands for the whole branch. It is a Total, so Add gives it a cellRow, but it
        // shows the heading's title when there is one.
        if (HasTotalTitle(node) || view_->bits.Has(ViewBit::TotalRowWithoutTitle))
            Add(RowKind::Total, node, HasTitle(node) ? &node.title : &node.totalTitle);
    }

    void Group(const NodeTAG& node) {
        if (HasTitle(node)) Add(RowKind::Title, node, &node.title);
        if (node.firstChild == NODELINKPTR_NULL) Branch(node.firstInfoLine);
        Branch(node.firstChild);
        // A root always has a total, "Total" when it has no name for it.
        const bool isPlainRoot = node.parent == NODELINKPTR_NULL && node.txCount == 0;
        if (HasTotalTitle(node) || isPlainRoot) Add(RowKind::Total, node, &node.totalTitle);
        MarkLast(node);
    }

    void MarkLast(const NodeTAG& node) {
        // Add set this bit from the row's own node. Here the closing node overrides it on the last
        // row so far, which may belong to a child.
        if (!view_->rows.empty())
            view_->rows.back().bits.Set(RowBit::NoTotalTitle, node.bits.Has(NodeBit::NoTotalTitle));
    }

    RowEntry& Add(RowKind kind, const NodeTAG& node, const LabelTAG* title) {
        RowEntry row;
        row.kind = kind;
        row.node = node.index;
        row.title = title ? Title(kind, *title) : nullptr;
        row.depth = int(node.level);
        row.subLevel = int(node.subLevel);
        row.lines = 0;
        row.bits.Set(RowBit::FlipAlways, node.flip == NodeFlipType::Always);
        row.bits.Set(RowBit::FlipByFormat, node.flip == NodeFlipType::ByFormat);
        row.bits.Set(RowBit::NoLine, node.bits.Has(NodeBit::NoLine));
        row.bits.Set(RowBit::NoTotalTitle, node.bits.Has(NodeBit::NoTotalTitle));
        const ReportDefTag* report = ReportOf(view_);
        row.bits.Set(RowBit::LevelCollapsed,
                     !IsCommentedReport(report) && node.bits2.Has(NodeBit2::LevelCollapsed));
        if (kind != RowKind::Title) {
            row.cellRow = node.orderIndex;
            const bool fixedTotal =
                kind == RowKind::Total && (unsigned(nodes_[0].nodeType) == kDetailRoot ||
                                           report->bits3.Has(RptBit3::TotalsNotSelectable));
            row.bits.Set(RowBit::Selectable, !node.bits.Has(NodeBit::NoCursor) && !fixedTotal);
        }
        return view_->rows.emplace_back(std::move(row));
    }

    TString* Title(RowKind kind, const LabelTAG& label) {
        const bool dated = !label.dates.from.IsZero() && !label.dates.to.IsZero();
        if (label.kind == kTextLabel || dated)
            return RptFormatTitle(view_, view_->rowStrings, label, view_->rowDateStyle);
        // Without a text or a full range of dates, a heading gets a space, which SetRowThemeStyles
        // sees as blank. Rows of other kinds get the report text for a total.
        return view_->rowStrings.AddString(
            kind == RowKind::Title ? TString(" ") : GetIndStringC(HINSTANCE::Engine, kReportTexts, kTotal));
    }

    ReportTag* view_;
    std::span<NodeTAG> nodes_;
    int treeKind_;
};

void MapDisplayRows(ReportTag* view) {
    view->displayRows.clear();
    for (NodeCount entry = 0; entry < view->rows.size(); ++entry) {
        const int lines = std::max(1, view->rows[entry].lines);
        // Entries with 0, 3 and 0 lines give {0,0}, {1,0}, {1,1}, {1,2}, {2,0}. The first number
        // is an index into view->rows, so the list has to be made anew when the rows change.
        for (int line = 0; line < lines; ++line) view->displayRows.push_back({entry, line});
    }
}

// The rows of the first row's branch and what stands above it: their totals are headings of the whole report.
class TopBranch {
public:
    TopBranch(std::span<NodeTAG> nodes, NodeCount start) : nodes_(nodes), members_(nodes.size()) {
        // Ancestors are marked alone, without their other children. The start node and the
        // siblings after it bring their descendants through Collect.
        for (NodeCount n = nodes_[start].parent; n != NODELINKPTR_NULL; n = nodes_[n].parent)
            members_[n] = true;
        for (NodeCount n = start; n != NODELINKPTR_NULL; n = nodes_[n].next) {
            members_[n] = true;
            Collect(nodes_[n].firstChild, 0);
        }
    }
    bool Has(NodeCount node) const { return node < members_.size() && members_[node]; }

private:
    void Collect(NodeCount first, int depth) {
        if (depth >= 2) return;
        for (NodeCount n = first; n != NODELINKPTR_NULL; n = nodes_[n].next) {
            if (nodes_[n].dataType != kEntryNode) members_[n] = true;
            // Only titled nodes count as a level, so nodes without a title don't use up the two
            // levels. A titled child of the start node is taken at depth 0 and its children at
            // depth 1; theirs arrive at 2 and stop.
            Collect(nodes_[n].firstChild, depth + (nodes_[n].title.kind != kNoLabel));
        }
    }

    std::span<NodeTAG> nodes_;
    std::vector<bool> members_;
};

bool IsBlank(const TString* title) {
    if (!title) return true;
    TString text = *title;
    text.Trim();
    return text.IsEmpty();
}

enum ThemeStyle { kNoStyle, kDetailStyle, kFirstTotalStyle, kInnerStyle, kHeadingStyle };

}  // namespace

void BuildRows(ReportTag* view) {
    view->rows.clear();
    view->rows.reserve(RowNodes(view).size());
    if (!RowNodes(view).empty()) RowWalk(view).Branch(0);
    MapDisplayRows(view);
}

void SetRowThemeStyles(ReportTag* view) {
    std::vector<RowEntry>& rows = view->rows;
    const std::span<NodeTAG> nodes = RowNodes(view);
    if (rows.empty() || nodes.empty()) return;
    const int firstDepth = rows[0].depth;
    // A marked first row with a deeper row after it heads the whole report. Later title rows at
    // its depth then count as inner ones.
    const bool oneHeading = rows[0].kind == RowKind::Marked && rows.size() > 1 && rows[1].depth > firstDepth;
    const bool isSummary = view->tree->treeKind == 0;
    const std::optional<TopBranch> top =
        isSummary ? std::optional<TopBranch>(std::in_place, nodes, rows[0].node) : std::nullopt;

    const auto styleOf = [&](const RowEntry& row) {
        const bool levelCollapsed = row.bits.Has(RowBit::LevelCollapsed);
        if (row.kind == RowKind::Total && !levelCollapsed && !IsBlank(row.title)) {
            // Detail totals are those outside the top branch, which is worked out for summaries
            // only, and those of collapsed groups.
            const bool isDetail =
                (top && !top->Has(row.node)) || nodes[row.node].bits.Has(NodeBit::Collapsed);
            return isDetail ? kDetailStyle : kFirstTotalStyle;
        }
        if (row.kind == RowKind::Lines || (row.kind == RowKind::Marked && !levelCollapsed))
            return kDetailStyle;
        if (oneHeading || row.depth != firstDepth) return kInnerStyle;
        return IsBlank(row.title) ? kNoStyle : kHeadingStyle;
    };
    for (RowEntry& row : rows) row.themeStyle = styleOf(row);
    // Comes after the loop, because styleOf gives this marked row the detail or the inner style.
    if (oneHeading) rows[0].themeStyle = kHeadingStyle;
}
