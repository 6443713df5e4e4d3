// Mileage reports and consolidated reports are not offered yet: they end before a window opens, and who asks
// for one is told so.
#include "engine/definitions/notavailable.h"
#include "reports/special/specialreports.h"

bool IsTripReport(const ReportDefTag*) { return false; }
CRptTripHandler::CRptTripHandler(ReportDefTag*) {}
void CRptTripHandler::Notify(const CNotifyDataTrip*) {}

bool ConsolidatedReport::CreateProc(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This report"); }
bool ConsolidatedReport::RowAxisProc(NodeTreeTag*, const AxisDefTag*) { return false; }
bool ConsolidatedReport::ColAxisProc(NodeTreeTag*, const AxisDefTag*) { return false; }
bool ConsolidatedReport::SubcolAxisProc(NodeTreeTag*, const AxisDefTag*) { return false; }
MsgValue ConsolidatedReportViewerProc(TreeTAG*, ReportMsgTag message, MsgValue, MsgValue) {
    return message == ReportMsgTag::Populate ? 1 : 0;
}
int ConsolidateReportsCmd(const CArguments&, const WZCommandMap*) {
    TellNotAvailable("Combine Reports");
    return -1;
}
