// The title of a report type, wherever it is kept.
#pragma once
#include "host/shell/application.h"

Util::TString TitleOfReportType(StandardReportType type);  // empty: it has none
