// What follows a PDF that could not be written, whether it was to be saved or mailed.
#pragma once
#include "engine/report/rptdef.h"

// Tells the user, unless he knows the reason already, and the usage log why no repair was offered. A report
// that could not be made anew may have ended.
void TellNoPdf(const ReportDefTag* report);
