// The sections behind a report's body, each on pages of its own: comments, and the filters that were set.
#pragma once
#include "output/internal/printrun.h"

// Both answer false when printing must stop.
bool PrintFootnotesSection(const PrintRun& run);
bool PrintFiltersSection(const PrintRun& run);
