#include "ui/reportcenter/internal/reporttitle.h"

#include "engine/definitions/ddm.h"

TString TitleOfReportType(StandardReportType type) {
    constexpr int kReportTitles = 3000;
    constexpr int kJobTimeTitles = 300, kBeforeJobTimeReports = 119;
    TString title = GetIndStringC(HINSTANCE::Engine, kReportTitles, int(type));
    if (title.IsEmpty())
        title = GetIndStringC(GetTQVInstance(), kJobTimeTitles, int(type) - kBeforeJobTimeReports);
    const auto* definition = DDM::ReportDefinitionManager::Instance().GetReportDefinition(type);
    return title.IsEmpty() && definition ? definition->GetTitle(nullptr) : title;
}
