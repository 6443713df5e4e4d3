// What a report is called: on its page, in its window, as a file and when it is memorized.
#pragma once
#include "engine/report/rptdef.h"

// The user's own title, or else the report's with its site.
Util::TString TitleInForce(const ReportDefTag* report);
// On a disk, in a mail and at the printer: the name that it is memorized under, or else its title.
Util::TString NameOfDocument(const ReportDefTag* report);
// The title, empty for that of the report's type, with the site's name behind it when a single one is chosen.
Util::TString BuildReportTitleWithSite(const ReportDefTag* report, const EdListCritTag* sites,
                                       const Util::TString& title);
