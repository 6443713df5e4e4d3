// What a report's main list is filtered with, besides its criteria.
#pragma once
#include "engine/report/rptdef.h"
#include "host/journal/txfilters.h"

// Cash basis, 1099 or cash flow; null: every line counts on its own date.
const TxBasisFilter* TransBasisFilterOf(const ReportDefTag* report);

// The filter of a report type, its figures prepared; null: none.
TxListProc ReportFilterOf(ReportDefTag* report);

// A filter on retained earnings alone: they have few lines of their own, and the axis of accounts puts the
// results of closed years there.
void DropRetainedEarningsFilter(const ReportDefTag* report, TCritType& criteria);
