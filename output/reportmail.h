// Reports by mail: one report, or several in one mail.
//
// A batch prepares each report with ReportSendPreparePDF and then calls SendMailHelper once, which also
// removes the files.
#pragma once
#include "host/output/mail.h"
#include "output/repprint.h"

// Prints the report into a PDF of its own name and attaches it; the first report makes the mail. The file's
// path is answered, empty when none was written. False: the report could not be printed.
bool ReportSendPreparePDF(ReportTag* view, unsigned mode, TString& attachmentPath, const TString& reportName,
                          std::unique_ptr<CMailMessage>& mail, const std::vector<TString>& attachments);

// False: nobody took the mail, or there is none.
bool SendMailHelper(std::unique_ptr<CMailMessage> mail, const std::vector<TString>& attachments);
