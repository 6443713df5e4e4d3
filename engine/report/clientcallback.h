// Whoever opened a report may hear of its life, and keep a value with it. A null report has neither.
#pragma once
#include "engine/report/rptdef.h"

RptMsgProc* RptGetCallback(ReportDefTag* report);
RptMsgProc* RptSetCallback(ReportDefTag* report, RptMsgProc* callback);  // answers the one before
void RptSendCallbackMsg(ReportDefTag* report, RptMsgTag message, MsgValue a, MsgValue b);
MsgValue RptGetRefCon(ReportDefTag* report);
void RptSetRefCon(ReportDefTag* report, MsgValue value);
bool ShowsElsewhere(ReportDefTag* report);  // in a window of its own
