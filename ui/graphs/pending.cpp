// Graphs are not offered yet: who asks for one is told so.
#include "engine/definitions/notavailable.h"
#include "ui/graphs/graphs.h"

void GraphsWinInitMod() {}
void GraphsWinTermMod() {}
void GraphSetMenuState() {}
void GraphGetDefaultDateCrit(StandardReportType, DateCritTag&) {}
bool GraphDoCommand(HWND, int, std::uint8_t) { return false; }
short GetGraphId(short) { return 0; }
int GraphGenericCreate(int, const DateCritTag*, int, int) { return TellNotAvailable("This graph"); }
