// Why a report cannot be made. Whoever finds the reason tells it; whoever then gives up on the report says
// something only when nobody has found one.
#pragma once
#include "engine/report/rptdef.h"
#include "host/windows/dialogs.h"

// Tells the user. The report may be null.
void TellWhyReportFails(ReportDefTag* report, const MsgText& reason, CallPlace = Util::Here::current());
