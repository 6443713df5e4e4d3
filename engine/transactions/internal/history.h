// The history of a transaction: what is linked to it, and what each of these transactions consists of.
#pragma once
#include "engine/report/rptdef.h"
#include "host/journal/transaction.h"

// Types whose lines name items or accounts; others are shown whole.
bool HasItemLines(TViewType view);

// Links of one transaction, each linked transaction once, in their order. Those that the user may not see are
// left out.
std::vector<LTransRec> LinkedTransactionsOf(std::uint32_t transaction);

// The lines of a transaction that the history shows: items with an amount.
std::vector<const TargType*> ShownLinesOf(TransTag& transaction);

// Fills the totals of each transaction; false: failed.
bool TransHistoryTxListWalk(ReportDefTag* report);

// One line of the history.
MsgValue HistoryLine(TreeTAG* tree, MsgValue fill, MsgValue);
