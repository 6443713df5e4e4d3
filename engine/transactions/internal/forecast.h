// The cash-flow forecast: open receivables, open payables and the bank accounts, each from a list of its own.
#pragma once
#include "engine/report/rptdef.h"

bool CFFCreateTxLists(ReportDefTag* report);
