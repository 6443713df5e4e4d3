// Graphs drawn from standard reports, in windows of their own.
#pragma once
#include "host/shell/application.h"
struct DateCritTag;

void GraphsWinInitMod();
void GraphsWinTermMod();
void GraphSetMenuState();
void GraphGetDefaultDateCrit(StandardReportType type, DateCritTag& dates);
bool GraphDoCommand(HWND window, int command, std::uint8_t flag);  // true: was the graphs' own
short GetGraphId(short reportType);
int GraphGenericCreate(int analyzer, const DateCritTag* dates, int by, int income);  // not 0: opened
