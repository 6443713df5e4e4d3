// Where a printed report starts new pages.
//
// The body goes to the print service line by line. On request lines are held back near the end of a page,
// until it is known at which row the next page had best begin: before a group, or in the middle of many
// lines. What makes a group depends on the row axis (PageBreakRule). A report wider than one page is printed
// in strips; the first strip chooses the rows, the others begin their pages at the same ones.
#pragma once
#include "engine/axes/rptaxis.h"
#include "engine/view/viewentries.h"
#include "host/output/printservice.h"

struct GroupStart {                                                  // the row that begins a major group
    enum LevelTest { kNever, kAtLevel, kAboveLevel, kBehindLevel };  // the last looks at the row before
    LevelTest test = kNever;
    unsigned level{};
    NodeCount firstRow = 1;
    RowKind kind = RowKind::Title;
    std::optional<RowKind> before{};  // the row before must be of that kind
};
struct PageBreakRule {
    GroupStart lines;         // in reports of transaction lines
    GroupStart summary{};     // in summary reports
    std::uint32_t reserve{};  // height at the end of a page from which on lines are held; 0: a fifth
    RowKind lineKind = RowKind::Lines;  // rows among which a page may break where no group begins
    // Where a full page had best break, before the middle of its last lines is taken.
    enum Search { kFirstOfGroup, kHeadingBehindTotal, kNoSearch } search = kFirstOfGroup;
};
namespace pagebreaks {
extern const PageBreakRule kByFirstLevel, kBySecondLevel, kByFourthLevel, kAccounts, kBalanceSheet,
    kIncomeExpense, kCashFlow, kNames, kAgingCustomers, kItems, kOneItem, kJournal, kTransactionTypes,
    kTransactionDetail, kLinesOnly, kListElements;
// For the axes that payroll and time reports register
extern const PageBreakRule kByThirdLevel, kPayrollSummary, kTimeByEmployee;
}  // namespace pagebreaks

struct PendingLine {  // a body line that is held back
    NodeCount row{};
    std::uint32_t height{};
    PrintLineValues values;
    PrintLineLayout layout;
};
struct PageBreakState {  // of the body of one print job
    PrintJobId jobID{};
    ReportTag* view{};
    const PageBreakRule* rule{};
    bool started{};
    bool breaking{};  // the job asks for breaks of our own
    bool axisMode{};  // they are being chosen; cleared for the strips that repeat them
    bool keepTogether{}, groupPerPage{};
    std::uint32_t pageHeight{}, pendingHeight{};
    std::vector<PendingLine> pending;
    std::vector<bool> rowMarks;  // by display row: begins a page
};

PageBreakState* PageBreakStateInit(PageBreakState* state, PrintJobId job, ReportTag* view);
// Both: false: stop printing.
bool PageBreakAddLine(PageBreakState* state, const PrintLineValues& line, NodeCount row,
                      const PrintLineLayout& block);
bool PageBreakFlushLines(PageBreakState* state);  // after the last line of a strip
