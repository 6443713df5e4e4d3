// What makes a report a frozen one, whether it was just copied or read from the store.
//
// A frozen report has a viewer callback of its own, which answers from the captured lines. So nothing that
// draws, prints or exports it can reach the company's data.
#pragma once
#include "engine/manager/creation.h"
#include "engine/view/repview.h"

namespace snapshot {

inline constexpr char kLinesCache[] = "ReportReadBehind";
inline constexpr char kOpeningLinesCache[] = "ReportBeginBalance";
inline constexpr char kTotalLinesCache[] = "ReportEndBalance";

// A definition of the type that was never generated, with an empty view. Null: refused or failed.
OwnedReport MakeEmptyReport(StandardReportType type);

// Its figures stand in transaction lines, not in cells.
inline bool HasLines(const TreeTAG& tree) { return tree.treeKind >= 1 && tree.treeKind <= 4; }

// Holds the only copy of its lines: it has no limits, whatever the settings say.
std::unique_ptr<TransLineCache> MakeFrozenCache(const char* name);
// Where the view keeps lines of that part of a group.
std::unique_ptr<TransLineCache>& CacheOf(ReportTag& view, const TransFillTAG& request);

// Marks the filled report as commented and takes from it all that was under way in the live one.
void Freeze(ReportDefTag& report);

// Throws badSnapshotExcep unless every index of the report leads to something and its sizes can be drawn.
void CheckReport(const ReportDefTag& report);

}  // namespace snapshot
