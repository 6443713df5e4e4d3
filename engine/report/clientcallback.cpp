#include "engine/report/clientcallback.h"

RptMsgProc* RptGetCallback(ReportDefTag* report) { return report ? report->clientCallback : nullptr; }

RptMsgProc* RptSetCallback(ReportDefTag* report, RptMsgProc* callback) {
    return report ? std::exchange(report->clientCallback, callback) : nullptr;
}

void RptSendCallbackMsg(ReportDefTag* report, RptMsgTag message, MsgValue a, MsgValue b) {
    if (report && report->clientCallback) report->clientCallback(report, message, a, b);
}

MsgValue RptGetRefCon(ReportDefTag* report) { return report ? report->refCon : MsgValue(); }

void RptSetRefCon(ReportDefTag* report, MsgValue value) {
    if (report) report->refCon = value;
}

bool ShowsElsewhere(ReportDefTag* report) {
    bool yes = false;
    RptSendCallbackMsg(report, RptMsgTag::ClientShowsReport, 0, &yes);
    return yes;
}
