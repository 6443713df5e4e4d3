#include "storage/snapshots/internal/messages.h"

#include "engine/view/repview.h"
#include "host/journal/writefailure.h"
#include "host/windows/dialogs.h"

namespace snapshot {

void Warn(Warning warning) {
    constexpr int kTexts = 14709;
    const TString text = MsgText(GetWZWinInstance(), kTexts, int(warning)).Text();
    WZWarnMsgO(warning == Warning::NotSaved ? WithWriteFailure(text) : text);
}

void LogLoadingTime(const TString& what, const ReportDefTag& report) {
    if (!LoadTimerStop(LoadTimerInstance())) return;
    Util::Ops::Log(Util::Ops::kMetrics, Util::Ops::kMetricsEvent, "REPORTLOG : %s%d, Loading Time : %u", what,
                   report.tree.hRV->displayRows.size(), LoadTimerElapsedMs(LoadTimerInstance()));
}

}  // namespace snapshot
