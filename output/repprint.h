#pragma once
#include "engine/definitions/rptdef.h"
enum PrintMode : unsigned { kPrintNoDialog = 1, kPrintSeveral = 2, kPrintCSV = 4, kPrintGrid = 8 };
bool RepViewPrint(ReportTag*, unsigned mode), ReportViewSendPDF(ReportTag*, unsigned mode),
    ReportViewSendExcel(ReportTag*);
// folder, file: answered, may be null
bool GenerateReportsInPDF(ReportTag*, unsigned mode, TString* folder, TString* file, bool setUpPdfDriver);
bool UseExportOrPrintCache(const ReportDefTag*, bool force, bool needCache), IsGridPrintingEnabledForAll();
ReportTest IsGridPrintingEnabledForReport;
void LogReportUsageEvent(unsigned eventId, TString event, TString userAction, TString accessPoint,
                         TString parameters);
