// The four services that the engine reaches without linking to them: printing, account registers, workbooks
// and usage tracking.
//
// Each is looked up when one of its operations is first called, and then kept. Without a registered service
// the call throws std::runtime_error, and the next call looks again.
#pragma once
#include "host/output/officeexport.h"
#include "host/output/printservice.h"
#include "host/output/registerviews.h"
#include "host/output/usagelog.h"

WPR_FunctionsInterface* GetWprFunctions();
AccountRegistersUI_FunctionsInterface* GetAccountRegistersUIFunctions();
WZMSIntg_FunctionsInterface* GetWZMSIntgFunctions();
Tracking_FunctionsInterface* GetTrackingFunctions();

// Null while nothing is tracked: the caller drops its record.
UsageLogger* TrackingGetUsageLogger();
