// What happens to a report when the company file could not be read for it.
#pragma once
#include "engine/report/rptdef.h"
#include "host/journal/readscope.h"

TString ReadFailureText(const TString& reason);

// After a ReadScope has ended badly: forgets the lines that were read in it and tells the user, unless that
// was done already. Does nothing when a report failed for another reason. The report may be null.
void TellReadFailure(ReportDefTag* report);

// Ends the scope; false: it failed, and the user has been told.
[[nodiscard]] bool EndReading(ReadScope& reading, ReportDefTag* report);
