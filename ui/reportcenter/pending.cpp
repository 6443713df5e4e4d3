// The report center is not offered yet: no commands, no menus.
#include "ui/reportcenter/rptnav.h"

void RptNavRegisterCommands() {}
void RptNavFreeBatchHandler() {}
void CreateFavoriteReportMenu() {}
void DestroyFavoriteReportMenu() {}
