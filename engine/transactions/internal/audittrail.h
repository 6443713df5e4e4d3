// Lines of audit reports.
#pragma once
#include "engine/transactions/translines.h"

std::unique_ptr<TransLine> FillInAuditTrailLine(TreeTAG* tree, TransFillTAG* fill);

// Finds what differs between the versions of each transaction, as far as the shown columns go; lines
// highlight it.
void MarkChangedFields(ReportDefTag* report);
