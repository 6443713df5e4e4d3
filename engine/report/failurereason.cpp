#include "engine/report/failurereason.h"

void TellWhyReportFails(ReportDefTag* report, const MsgText& reason, CallPlace place) {
    if (GlueValidHandle(report)) report->reasonTold = true;
    WarnMsgO(reason, place);
}
