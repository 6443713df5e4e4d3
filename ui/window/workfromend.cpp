#include "ui/window/workfromend.h"

#include "engine/definitions/rptdef.h"

// Every balance is added up from the first transaction on.
void RptStartWorkFromEnd(ReportDefTag* report) { report->bits3.Set(RptBit3::WorkFromEnd, false); }
