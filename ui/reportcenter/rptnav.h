// The report center: where reports are found, with its favourites and recent reports.
//
// What the window shows is a plug-in's work (app/plugins). This folder opens it, keeps what it remembers,
// opens the reports that it asks for, and launches the host's other windows of the same make.
#pragma once
#include "engine/definitions/rptdef.h"
#include "ui/reportcenter/initstate.h"
#include "ui/reportcenter/reportbridgewrapper.h"
#include "ui/reportcenter/services.h"

void RptNavRegisterCommands();
void RptNavFreeBatchHandler();
void CreateFavoriteReportMenu();
void DestroyFavoriteReportMenu();
