// The services behind the four named interfaces, for StartOutputServices.
#pragma once
#include "host/output/officeexport.h"
#include "host/output/plugins.h"
#include "host/output/printservice.h"
#include "host/output/registerviews.h"
#include "host/output/usagelog.h"

std::shared_ptr<WPR_FunctionsInterface> MakePrintService();
std::shared_ptr<WZMSIntg_FunctionsInterface> MakeOfficeExport();
std::shared_ptr<AccountRegistersUI_FunctionsInterface> MakeRegisterViews();
std::shared_ptr<Tracking_FunctionsInterface> MakeTracking();

// What the program gave to StartOutputServices.
const OutputEngineProcedures& OutputEngine();

// Adds this folder's tables to company files.
void RegisterOutputTables();
