// Commands to report windows, and what windows tell those who listen.
#pragma once
#include "engine/report/rptdef.h"

// A command to one report window; false: not known, refused or failed.
bool RptDoCommand(HWND window, int command, std::uint8_t flag);
// A menu command that opens a report; false: not known.
bool RptMgrDoCommand(HWND window, int command, std::uint8_t flag);

struct CNotifyReportWindowClosing {
    ReportDefTag* hReport;
};
struct CNotifyReportWindowCreated {
    ReportDefTag* hReport;
};

void RptGetToolbarsExtent(ReportDefTag* report, unsigned short* height, unsigned short* width);
void RptCreateFootnoteHandler(ReportDefTag* report);
void RptSendReportAsPdf(ReportDefTag* report);
