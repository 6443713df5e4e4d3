// Mileage reports and consolidated reports are not offered yet: they end before a window opens, and who asks
// for one is told so.
#include "engine/definitions/notavailable.h"
#include "reports/special/specialreports.h"

bool IsTripReport(const ReportDefTag*) { return false; }
CRptTripHandler::CRptTripHandler(ReportDefTag*) {}
void CRptTripHandler::Notify(const CNotifyDataTrip*) {}
