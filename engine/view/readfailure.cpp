#include "engine/view/readfailure.h"

#include "engine/report/failurereason.h"
#include "engine/view/repview.h"

TString ReadFailureText(const TString& reason) {
    return ParamString("The report cannot be made, because the company file cannot be read: %1.", {reason});
}

void TellReadFailure(ReportDefTag* report) {
    const TString reason = TakeReadFailure();
    if (reason.IsEmpty()) return;
    if (GlueValidHandle(report) && report->snapshotKind == kLiveReport) RepClearDisplayCache(report);
    TellWhyReportFails(report, ReadFailureText(reason));
}

bool EndReading(ReadScope& reading, ReportDefTag* report) {
    if (reading.End()) return true;
    TellReadFailure(report);
    return false;
}
