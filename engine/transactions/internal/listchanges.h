// How the lists of an open report answer changes of the company.
#pragma once
#include "engine/report/rptdef.h"
#include "host/journal/txlist.h"

// The report will be gathered anew anyway.
bool WaitsForRegeneration(const ReportDefTag* report);

// Follows one change of a list: `apply` puts it into the report, and the report is drawn again. Where that
// cannot be done, and `apply` then answers false, the report is gathered anew.
using ApplyChange = bool(ReportDefTag* report, TxListTag& list, TxListProcMsgTag message,
                         const TxListChange& change);
void FollowChange(ReportDefTag* report, TxListTag& list, TxListProcMsgTag message, const TxListChange& change,
                  ApplyChange* apply);

// What a list whose lines are only added up does with them.
struct LineGathering {
    void (*read)(ReportDefTag* report, const TxListChange& line);
    ApplyChange* apply;
    void (*needs)(ReportDefTag* report, TCritType& criteria);
};
// The list procedure of such lists.
std::int64_t GatherLines(const LineGathering& gathering, TxListTag& list, TxListProcMsgTag message,
                         TxListChange& change);

// The list procedure of transaction reports and of other reports that show the lines of their list.
std::int64_t TransRptTxListProc(TxListTag& list, TxListProcMsgTag message, TxListChange& change);
// Of the list of everything before the report's dates.
std::int64_t OpeningBalanceTxListProc(TxListTag& list, TxListProcMsgTag message, TxListChange& change);
