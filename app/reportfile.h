// Writing the report in front to a file.
#pragma once

#include "host/foundation/texts.h"

enum class ReportFileResult { Written, NoReport, NotAllowed, UnknownForm, Failed };

// The ending of the file chooses its form. The report's window closes when the file is written.
ReportFileResult WriteReportFile(const Util::TString& file);
