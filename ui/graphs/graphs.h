#pragma once
#include "host/shell/application.h"
struct DateCritTag;
void GraphsWinInitMod(), GraphsWinTermMod(), GraphSetMenuState(),
    GraphGetDefaultDateCrit(StandardReportType, DateCritTag&);
bool GraphDoCommand(HWND, int command, std::uint8_t flag);
short GetGraphId(short reportType);
int GraphGenericCreate(int analyzer, const DateCritTag*, int by, int income);
