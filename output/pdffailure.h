// What follows a PDF that could not be written, whether it was to be saved or mailed.
#pragma once
#include "host/shell/reporttypes.h"

// Tells the user, and the usage log why no repair was offered. Who may not print reports of the type knows
// the reason already.
void TellNoPdf(StandardReportType type);
