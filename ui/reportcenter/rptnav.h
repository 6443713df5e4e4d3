// The report center: where reports are found, with its favourites and recent reports.
#pragma once
#include "engine/definitions/rptdef.h"
class CMemRpt;

void RptNavRegisterCommands();
void RptNavFreeBatchHandler();
void CreateFavoriteReportMenu();
void DestroyFavoriteReportMenu();

// Tells the report center which reports are used.
class ReportBridgeWrapper {
public:
    static ReportBridgeWrapper& Instance();
    void RecordOpenRptTimeStamp(bool isStandardReport, int id);
    TString GetDateRangeForMemRpt(const CMemRpt& memorized);
};

bool GetWZRDirectory(TString& folder, bool componentsFolder);
