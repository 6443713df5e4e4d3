#include "engine/report/reporttitle.h"

#include "host/lists/elements.h"
#include "host/shell/preferences.h"
#include "host/shell/reporttitles.h"

Util::TString TitleInForce(const ReportDefTag* report) {
    const FormatTAG& format = report->format;
    return format.title.IsEmpty()
               ? BuildReportTitleWithSite(report, &report->critEdit.critSite, format.defaultTitle)
               : format.title;
}

Util::TString NameOfDocument(const ReportDefTag* report) {
    const CMemRpt memorized(report->snapshotKind == kLiveReport ? report->memRptRecNum : 0);
    return memorized.IsValid() ? memorized.GetName() : TitleInForce(report);
}

Util::TString BuildReportTitleWithSite(const ReportDefTag* report, const EdListCritTag* sites,
                                       const Util::TString& title) {
    if (!report || !sites) return title;
    const Util::TString whole = title.IsEmpty() ? StandardTitleOf(report->stdReportType) : title;
    const CSite site(EdListCritGetOne(*sites));
    if (!site.IsValid()) return whole;
    return whole + " - " + (PrefsTag::Current().GetRSB() ? site.GetQualifiedName() : site.GetName());
}
