// The report center is not offered yet: no commands, no menus, no record of what was opened.
#include "ui/reportcenter/rptnav.h"

void RptNavRegisterCommands() {}
void RptNavFreeBatchHandler() {}
void CreateFavoriteReportMenu() {}
void DestroyFavoriteReportMenu() {}

ReportBridgeWrapper& ReportBridgeWrapper::Instance() {
    static ReportBridgeWrapper bridge;
    return bridge;
}
void ReportBridgeWrapper::RecordOpenRptTimeStamp(bool, int) {}
TString ReportBridgeWrapper::GetDateRangeForMemRpt(const CMemRpt&) { return {}; }

bool GetWZRDirectory(TString& folder, bool) {
    folder = {};
    return false;
}
