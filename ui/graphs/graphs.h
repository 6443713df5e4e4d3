// Graphs drawn from standard reports, in windows of their own.
//
// A graph never reads the books: it builds a hidden report and shows its cells, so both always agree. What a
// window shows is said by its analyzer, a number from 0 to 15 (internal/analyzer.h).
#pragma once
#include "host/foundation/dates.h"
#include "host/shell/application.h"

void GraphsWinInitMod();  // after ReportInitMod
void GraphsWinTermMod();
void GraphSetMenuState();  // the menu items need an open company

// Sets the kind of range with which a graph of that report type is offered; the dates stay.
void GraphGetDefaultDateCrit(StandardReportType type, DateCritTag& dates);

bool GraphDoCommand(HWND window, int command, std::uint8_t flag);  // true: was the graphs' own

// The analyzer of a report type; -1, and a line in the log, when it has none.
short GetGraphId(short reportType);

// The report from which a graph of that type is drawn; for any other type, that type.
StandardReportType ReportBehindGraph(StandardReportType type);

// Opens an analyzer's graphs, without dates over its own range: in one window, or where the user has set it
// so in one each. Answers the last window; none: refused.
inline constexpr int kAllGraphs = -1;
HWND GraphCreateWindows(int analyzer, const DateCritTag* dates, int graphIndex = kAllGraphs,
                        bool wasCombined = false);

// For the host application: the same for a view of the analyzer. by: 0 account or item, 1 customer, 2 class
// or rep. income 1: the pie of income and expense shows income. Always answers 0.
int GraphGenericCreate(int analyzer, const DateCritTag* dates, int by, int income);

// What brings a graph window back. Stored in this order, in 28 bytes.
struct CGraphMem {
    std::uint16_t version = 0;
    std::int16_t analyzer = 0;
    DateCritTag dates{};
    std::int32_t view = 0;          // only carried along
    std::int32_t showsExpense = 0;  // likewise
    std::uint16_t graphIndex = 0;
    std::int32_t combined = 0;  // all graphs stood in one window
};
// Opens it again. Null and records that make no sense open nothing.
void GraphMemGenBuff(const CGraphMem* record);
