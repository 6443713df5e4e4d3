// Printing, PDF and e-mail of a report.
#pragma once
#include "engine/report/rptdef.h"

enum PrintMode : unsigned { kPrintNoDialog = 1, kPrintSeveral = 2, kPrintCSV = 4, kPrintGrid = 8 };

// The document is called NameOfDocument, unless another name is given.
bool RepViewPrint(ReportTag* view, unsigned mode, const TString& documentName = {});
// Whether it lies across the paper, by the user's choice or because its columns need it.
bool RptPrintsInLandscape(const ReportDefTag* report);
bool ReportViewSendPDF(ReportTag* view, unsigned mode);
bool ReportViewSendExcel(ReportTag* view);
// folder and file are answered; both may be null.
bool GenerateReportsInPDF(ReportTag* view, unsigned mode, TString* folder, TString* file,
                          bool setUpPdfDriver);
// Runs what draws a report for paper or a file. False also when there is not enough memory: the user has been
// told, and the program goes on.
bool DrawnWithinMemory(const std::function<bool()>& draw);
bool UseExportOrPrintCache(const ReportDefTag* report, bool force, bool needCache);
bool IsGridPrintingEnabledForAll();
bool IsGridPrintingEnabledForReport(const ReportDefTag* report);
