#include "ui/reportcenter/internal/reporttitle.h"

#include "engine/definitions/ddm.h"
#include "host/shell/reporttitles.h"

TString TitleOfReportType(StandardReportType type) {
    constexpr int kJobTimeTitles = 300, kBeforeJobTimeReports = 119;
    TString title = StandardTitleOf(type);
    if (title.IsEmpty())
        title = GetIndStringC(GetTQVInstance(), kJobTimeTitles, int(type) - kBeforeJobTimeReports);
    const auto* definition = DDM::ReportDefinitionManager::Instance().GetReportDefinition(type);
    return title.IsEmpty() && definition ? definition->GetTitle(nullptr) : title;
}
