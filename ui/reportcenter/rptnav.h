#pragma once
#include "engine/definitions/rptdef.h"
class CMemRpt;
void RptNavRegisterCommands(), RptNavFreeBatchHandler(), CreateFavoriteReportMenu(),
    DestroyFavoriteReportMenu();
class ReportBridgeWrapper {
public:
    static ReportBridgeWrapper& Instance();
    void RecordOpenRptTimeStamp(bool isStandardReport, int id);
    TString GetDateRangeForMemRpt(const CMemRpt&);
};
bool GetWZRDirectory(TString& folder, bool componentsFolder);
