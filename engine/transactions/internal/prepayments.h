// Open prepayments: what customers paid in advance, and what of it was used since.
#pragma once
#include "engine/report/rptdef.h"

// Adds every prepayment to the totals of its customer and of all above him.
void AddPrepaymentTotals(ReportDefTag* report);
