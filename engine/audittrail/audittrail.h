// Audit reports: their transactions, rows and lines.
#pragma once
#include "engine/axes/rptaxis.h"
#include "engine/transactions/translines.h"
#include "host/journal/txlist.h"

// Makes the report's audit trail of present and deleted transactions.
bool CheckForNonTrackedFieldsInAuditTrailReports(ReportDefTag* report);
AxisCreateProc CreateAuditAxis;  // a group of rows for each transaction
std::unique_ptr<TransLine> FillInAuditTrailLine(TreeTAG* tree, TransFillTAG* fill);

// Procedure of the list that finds the present transactions of a trail. It keeps no line; the list stays open
// to hear of changes, each of which makes the trail anew.
std::int64_t AuditTrailIdsTxListProc(TxListTag& list, TxListProcMsgTag message, TxListChange& change);

// Finds what differs between the versions of each transaction, as far as the shown columns go; lines
// highlight it. False: cancelled.
bool MarkChangedFields(ReportDefTag* report);
