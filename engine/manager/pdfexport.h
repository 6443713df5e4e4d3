// Reports as PDF files and other one-call exports.
#pragma once
#include "engine/report/rptdef.h"

// False: the file was not written.
bool SaveReportAsPdf(ReportDefTag* report, const TString& path);

// Writes the memorized report of this name, in any letter case, protected by the password.
enum class PdfExportResult { Done = 0, NotWritten = 1, NotMade = 2, NotProtected = 3 };
PdfExportResult ExportReportAsPdf(const TString& memorizedReport, const TString& path,
                                  const TString& password);

// For the host application: makes a standard report out of sight and exports it with the user's choices.
// Dates and filter may be null.
void ExportStdReport(StandardReportType type, const DateCritTag* dates, const TCritEditTag* filter);
