// The report behind a view: its axes and the size of its column groups.
#pragma once
#include "engine/view/repview.h"
#include "engine/view/treekinds.h"

inline ReportDefTag* ReportOf(const ReportTag* view) {
    return view && view->tree ? view->tree->hReport : nullptr;
}

// The nodes of an axis; an axis that the report lacks has none.
inline std::span<NodeTAG> Nodes(const Part<NodeTreeTag>& axis) {
    return axis ? std::span<NodeTAG>(axis->nodes) : std::span<NodeTAG>();
}
inline std::span<NodeTAG> RowNodes(const ReportTag* view) { return Nodes(ReportOf(view)->hRowAxis); }
inline std::span<NodeTAG> ColumnNodes(const ReportTag* view) { return Nodes(ReportOf(view)->hColAxis); }
inline std::span<NodeTAG> SubColumnNodes(const ReportTag* view) { return Nodes(ReportOf(view)->hSubColAxis); }

inline bool IsCommentedReport(const ReportDefTag* report) { return report->snapshotKind != kLiveReport; }

// Entry of a line on the screen. `row` must exist.
inline RowEntry& EntryOf(ReportTag* view, int row) { return view->rows[view->displayRows[row].entry]; }
inline const RowEntry& EntryOf(const ReportTag* view, int row) {
    return view->rows[view->displayRows[row].entry];
}

// Space between columns, and the smallest left margin.
inline constexpr int kColumnGap = 14;
// Space that a row keeps above and below its text.
inline constexpr int kRowSpace = 7;
inline int FullWidth(const ColEntry& column) { return column.width + kColumnGap; }
inline int WidthOf(const RECT& place) { return place.right - place.left; }

// Where a text stands in its place, as DrawText takes it: one line, standing on the bottom, "&" is a letter.
inline constexpr unsigned kTextLeft = DT_SINGLELINE | DT_BOTTOM | DT_NOPREFIX;
inline constexpr unsigned kTextRight = kTextLeft | DT_RIGHT;

// ReportTag::firstReadAheadRow and lastReadAheadRow when no lines wait to be read ahead.
inline constexpr int kNothingReadAhead = 0x7FFFFFFF;

// A line of the trace log about one row; `format` takes a number that tells the view, then the row.
void TraceRow(Util::LogText format, const ReportTag* view, int row, const auto&... more) {
    Util::Ops::Log(Util::Ops::kTrace, Util::Ops::kOrdinary, format, unsigned(std::uintptr_t(view)), row,
                   more...);
}
