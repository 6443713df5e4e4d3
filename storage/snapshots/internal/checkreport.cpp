// What drawing, printing and exporting take for granted of a report, asked of one that comes from outside.
#include "storage/snapshots/internal/frozenreport.h"
#include "storage/snapshots/internal/itemstream.h"

namespace snapshot {
namespace {

using Nodes = std::span<const NodeTAG>;

Nodes NodesOf(const Part<NodeTreeTag>& axis) { return axis ? Nodes(axis->nodes) : Nodes(); }

bool IsWithin(int value, int least, int most) { return value >= least && value <= most; }

// Takes away the nodes that no link leads to, again and again: those of a circle stay.
void CheckLinks(Nodes nodes, std::initializer_list<NodeCount NodeTAG::*> links) {
    std::vector<unsigned> incoming(nodes.size());
    for (const NodeTAG& node : nodes) {
        for (const auto link : links) {
            if (node.*link == NODELINKPTR_NULL) continue;
            Require(node.*link < nodes.size(), "a link leads to no node");
            ++incoming[node.*link];
        }
    }
    std::vector<NodeCount> free;
    for (NodeCount node = 0; node < nodes.size(); ++node)
        if (incoming[node] == 0) free.push_back(node);
    for (std::size_t taken = 0; taken < free.size(); ++taken) {
        for (const auto link : links) {
            const NodeCount target = nodes[free[taken]].*link;
            if (target != NODELINKPTR_NULL && --incoming[target] == 0) free.push_back(target);
        }
    }
    Require(free.size() == nodes.size(), "links lead in a circle");
}

void CheckAxis(Nodes nodes) {
    CheckLinks(nodes, {&NodeTAG::parent});
    CheckLinks(nodes, {&NodeTAG::next, &NodeTAG::firstChild, &NodeTAG::firstInfoLine});
}

void CheckFormat(const ReportDefTag& report) {
    constexpr int kLargestFont = 1000, kWidestColumn = 32767, kMostPages = 1000;
    for (const WZFontTAG& font : report.format.fonts) {
        const LOGFONTA& face = font.logFont;
        for (const int size : {face.lfHeight, face.lfWidth, face.lfWeight})
            Require(IsWithin(size, -kLargestFont, kLargestFont), "a font has no usable size");
    }
    Require(IsWithin(report.format.sizeAllColumns, -kWidestColumn, kWidestColumn), "columns are too wide");
    Require(IsWithin(report.pagesWide, 0, kMostPages), "it is printed on too many pages");
}

// Every entry is shown once, in order, on as many rows as it has lines.
void CheckDisplayRows(const ReportTag& view) {
    const bool hasLines = HasLines(*view.tree);
    std::size_t shown = 0;
    for (NodeCount entry = 0; entry < view.rows.size(); ++entry) {
        const RowEntry& row = view.rows[entry];
        const std::size_t first = shown;
        while (shown < view.displayRows.size() && view.displayRows[shown].entry == entry) ++shown;
        const int count = int(shown - first);
        const bool spans = hasLines && row.kind == RowKind::Lines;
        Require(spans ? count == row.lines || (count == 1 && row.lines == 0) : count == 1,
                "rows and their lines do not agree");
        Require(IsWithin(row.lines, 0, int(view.displayRows.size())), "a row has too many lines");
    }
    Require(shown == view.displayRows.size(), "a line belongs to no row");
}

void CheckRows(const ReportTag& view, Nodes nodes) {
    for (const RowEntry& row : view.rows) Require(row.node < nodes.size(), "a row has no node");
    CheckDisplayRows(view);
}

void CheckSummaryColumns(const ReportTag& view, Nodes nodes, Nodes subNodes) {
    const std::size_t titles = view.tree->rowTitleColumns;
    Require(titles > 0 && !nodes.empty(), "there are no columns");
    for (const ColEntry& column : std::span(view.cols).subspan(titles)) {
        const bool combines = column.kind == kDifferenceColumn || column.kind == kPercentChangeColumn ||
                              column.kind == kPercentOfColumn || column.kind == kPercentOfFixedColumn;
        Require(column.node < nodes.size(), "a column has no node");
        Require(column.subNode < subNodes.size() || (subNodes.empty() && !combines),
                "a column has no sub-node");
    }
    Require(titles + view.twoTitles.size() * subNodes.size() <= view.cols.size(), "a group has no columns");
}

void CheckColumns(const ReportDefTag& report, const ReportTag& view) {
    constexpr int kTitleLines = 3, kMostLinesInRow = 100;
    const Nodes subNodes = NodesOf(report.hSubColAxis);
    Require(!view.cols.empty() && report.tree.rowTitleColumns <= view.cols.size(), "there are no columns");
    for (const ColEntry& column : view.cols) {
        Require(column.width >= 0, "a column has no width");
        Require(column.colID <= std::numeric_limits<std::uint16_t>::max(), "a column's id cannot be stored");
    }
    Require(IsWithin(view.colTitleLines, 0, kTitleLines) && IsWithin(view.twoTitleLines, 0, kTitleLines) &&
                view.colTitleLines + view.twoTitleLines > 0,
            "titles have too many lines");
    Require(IsWithin(view.linesPerRow, 0, kMostLinesInRow), "rows have too many lines");
    Require(!view.bits.Has(ViewBit::GroupTitles) || !subNodes.empty(), "groups have no columns");
    if (!HasLines(report.tree)) CheckSummaryColumns(view, NodesOf(report.hColAxis), subNodes);
}

}  // namespace

void CheckReport(const ReportDefTag& report) {
    Require(report.tree.treeKind == 0 || HasLines(report.tree), "it is of no known layout");
    for (const auto* axis : {&report.hRowAxis, &report.hColAxis, &report.hSubColAxis})
        CheckAxis(NodesOf(*axis));
    CheckFormat(report);
    CheckRows(*report.tree.hRV, NodesOf(report.hRowAxis));
    CheckColumns(report, *report.tree.hRV);
}

}  // namespace snapshot
