// What users do with reports, for the usage log.
#include "engine/manager/useractions.h"
#include "engine/manager/filterbarswitches.h"
#include "engine/report/usage.h"
#include "host/shell/companyfile.h"
#include "ui/customise/filterbar.h"

namespace {

TString FiltersInForce(ReportDefTag* report) {
    TString text;
    if (!report->pFilterBar || !CanShowShowFilters(report)) return text;
    for (const auto& [name, setting] : report->pFilterBar->GetReportFilterSettings(report))
        text += Util::FormatText("%s = %s; ", name, setting);
    return text;
}

}  // namespace

void TrackReportUserAction(ReportDefTag* report, unsigned milliseconds, TString event, TString userAction,
                           TString accessPoint) {
    if (!report) return;
    const bool fromReportCenter = report->useAltDateOnCreate;  // only the center opens reports with it
    const TString metrics = Util::FormatText(
        "ReportId = %d; ReportTitle = %s; ReportGenerationTime(ms) = %u; Company File size(bytes) = %u; "
        "Filter = {%s}; "
        "SortedBy = %d; OpenFromReportCenter = %d;",
        int(report->stdReportType), report->format.defaultTitle, milliseconds, CompanyFile::GetSize(),
        FiltersInForce(report), unsigned(report->sortBy), int(fromReportCenter));
    LogReportUsageEvent(kFeatureUsageEvent, event, userAction, accessPoint, metrics);
    Util::Ops::Log(Util::Ops::kMetrics, Util::Ops::kMetricsEvent, "Report Metrics = %s", metrics);
}
