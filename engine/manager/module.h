// The engine's start and stop.
#pragma once
#include "host/shell/appmsg.h"

// One object, made when the library is loaded; the program calls InitInstance once.
class CDllWinApp : public IdleListener {
public:
    bool InitInstance();
    bool OnIdle(std::int32_t count) override;
    int ExitInstance();
};
void ReportInitMod();            // before the first command
void ReportInitPostPrefsRead();  // after the company's preferences have been read
void ReportTermMod();
std::uint16_t GetReportWindowClass();  // for RptCreateWindow
void RptMgrSetMenuState();
