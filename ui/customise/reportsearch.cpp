/*
 * Gates the report search, clears its results, and reads its switches and texts from the settings
 * at each call, keeping no state of its own.
 */
#include "ui/customise/reportsearch.h"

#include "engine/manager/filterbarswitches.h"
#include "engine/report/questions.h"
#include "engine/view/repview.h"
#include "ui/customise/usabilityswitches.h"

// Without a text the call ends before the hits are touched, so a caller that has already emptied
// the text itself gets neither the reset nor the redraw.
void RptResetReportSearch(ReportTag* view, ReportDefTag* report, bool clearText) {
    if (!report || report->search.text.IsEmpty()) return;
    if (clearText) report->search.text.Empty();
    report->search.current = report->search.next = report->search.previous = kNoSearchHit;
    if (view) RepViewInvalidateBody(view, nullptr, true);
}

// The feature switch must pass first. After that one failing condition is enough for a no: a
// consolidated report, a graph, a snapshot that is not live, or a report that cannot be
// customized.
bool IsReportSearchEnabled(const ReportDefTag* report) {
    if (!report || !CUsabilityVXCHelper::IsFeatureEnabledForReport("IsReportSearchFeatureEnabled",
                                                                   "IsReportSearchEnabledForAll",
                                                                   "GTMEnabledReportsForSearch", report))
        return false;
    return report->reportType != RT_CONSOLIDATED && !IsGraphReport(report->stdReportType) &&
           report->snapshotKind == kLiveReport && RptCanBeCustomized(report);
}

bool IsReportSearchDrawOptimized() {
    return CUsabilityVXCHelper::IsFeatureEnabled("IsReportSearchDrawOptimized");
}
bool IsReportSearchExpandRows() { return CUsabilityVXCHelper::IsFeatureEnabled("ReportSearchExpandRows"); }
TString GetReportSearchNoResultsMsg() { return CUsabilityVXCHelper::GetValue("ReportSearchNoResultsMsg"); }
TString GetReportSearchExpansionFailureMsg() {
    return CUsabilityVXCHelper::GetValue("ReportSearchExpansionFailureMsg");
}
