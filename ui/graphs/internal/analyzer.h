// Analyzers: what one graph window shows, and the hidden report behind it.
//
// The table names the report and the graph kinds of each analyzer. A CAnalyzer belongs to its window. It is
// the client of its report, hears when that is generated again or ends, and tells all graph windows.
#pragma once
#include "host/forms/toolbar.h"
#include "host/foundation/callbacks.h"
#include "host/output/usagelog.h"
#include "ui/graphs/internal/graph.h"

namespace graphs {

// Stored with the desktop and the icon bar.
enum AnalyzerId {
    kExpenseByAccount,
    kZoom,
    kNetWorth,
    kBudgetByAccounts,
    kSalesByItem,
    kReceivables,
    kPayables,
    kExpenseByJob,
    kExpenseByClass,
    kSalesByCustomer,
    kBudgetByClasses,
    kIncomeByAccount,
    kIncomeByJob,
    kIncomeByClass,
    kBudgetByJobs,
    kSalesByRep,
    NUM_ANALYZERS
};
enum class Family { IncomeAndExpense, Zoom, NetWorth, Budget, Sales, Receivables, Payables };

struct AnalyzerDef {
    Family family;
    int view;     // 0 by account or item, 1 by customer, 2 by class or rep; also the slot of its report
    bool income;  // the pie starts with income
    int graphCount;
    int kinds[2];
    StandardReportType report;
    std::int8_t dateRange;
    int title;
    short toolbar;
};
const AnalyzerDef& DefinitionOf(int analyzer);  // which must be below NUM_ANALYZERS
// The analyzer of a family that has this view; -1: none.
int FindAnalyzer(Family family, int view, bool income);

struct ValueBox {
    RECT place;
    TString text;
};

struct CAnalyzer {
    int id = 0;
    std::vector<CGraph> graphs;  // one or two
    DateCritTag dates;
    int view = 0;          // as the view buttons show it
    int incomeButton = 0;  // as the buttons below the pie show it
    bool showsIncome = false;
    const CAnalyzer* parent = nullptr;  // of a zoomed graph: the first one. Only compared: it may be gone

    HWND window;
    ToolbarTag* toolbar = nullptr;  // the bars end with the window
    ToolbarTag* incomeToolbar = nullptr;
    bool ready = false;  // the graphs agree with the report: they may be drawn and clicked
    bool closing = false;
    bool regionsDirty = true;
    std::vector<Region> hitRegions;  // all that answers the mouse
    Point clickPoint;
    std::optional<ValueBox> valueBox;  // while the right button is held
    std::vector<std::unique_ptr<CNotificationBase>> subscribers;
    LogUserAction userActionLog;

    const AnalyzerDef& Definition() const { return DefinitionOf(id); }
    bool IsZoom() const { return id == kZoom; }
    ReportDefTag* Report() const { return graphs.front().Report(); }
    CGraph* GraphAt(int index);  // null: it stands in another window
};

struct CNotifyDataGraphs {
    enum Kind { Regenerating, Regenerated, GoingAway, ReportsClosed, Changing } kind;
    const ReportDefTag* report;
    const CAnalyzer* analyzer;
};
void NotifyGraphs(CNotifyDataGraphs::Kind kind, const CAnalyzer& analyzer,
                  const ReportDefTag* report = nullptr);

// With all its graphs (`combined`) or the one of that index; without dates over its own range.
std::unique_ptr<CAnalyzer> CreateAnalyzer(int id, const DateCritTag* dates, bool combined, int graphIndex);
// Builds the report of a view, unless it is there, and gives the graphs that view's kinds. False: the report
// was refused or failed, and nothing has changed.
[[nodiscard]] bool BuildAnalyzerReport(CAnalyzer& analyzer, int view);
void CloseReports(CAnalyzer& analyzer);

void RebuildAnalyzerGraphs(CAnalyzer& analyzer);
void GraphRebuild(CAnalyzer& analyzer);  // the same with the report's dates, and has the window painted
void GraphNextGroup(CAnalyzer& analyzer);
void ToggleIncomeExpensePie(CAnalyzer& analyzer);  // after showsIncome has changed
void ShowFirstPage(CAnalyzer& analyzer);           // from the next rebuild on
void Repaint(CAnalyzer& analyzer);

// Generates the report again with the analyzer's dates. Unless `always`, a current one with these dates
// stays.
void RegenerateReports(CAnalyzer& analyzer, bool always);
// The same for a report that is out of date, when the user wants it.
void RefreshStaleReports(CAnalyzer& analyzer);

}  // namespace graphs
