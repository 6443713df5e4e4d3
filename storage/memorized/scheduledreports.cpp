#include "storage/memorized/scheduledreports.h"

#include "host/foundation/platform.h"
#include "host/foundation/settings.h"
#include "host/windows/pictures.h"
#include "storage/memorized/internal/memorizing.h"
#include "ui/reportcenter/reportbridgewrapper.h"

using namespace memorized;

namespace {

Util::TaskScheduler Task() {
    return {"WZScheduledReport", ScheduledReportsHelper::GetSchedulerAppPath().c_str()};
}

[[nodiscard]] bool Make(Util::TaskScheduler& task) {
    if (task.CreateMSSchedTask() != 0 || task.SetTaskTriggerEveryHour() != 0 || task.SetTaskAction() != 0)
        return false;
    const GCursorLockStdCursor wait;
    return task.SaveMSSchedTask() == 0;
}

}  // namespace

TString ScheduledReportsHelper::GetSchedulerAppPath() { return Util::GetSchedulerProgram(); }

bool ScheduledReportsHelper::SetupScheduleReportTask() {
    if (std::error_code error; !std::filesystem::exists(Util::ToPath(GetSchedulerAppPath()), error)) {
        Util::Ops::Log(Util::Ops::kTrace, Util::Ops::kOrdinary,
                       "ReportJobRunner.exe does not exists in scheduler path");
        return false;
    }
    Util::TaskScheduler task = Task();
    const bool isOlder = task.DoesMSSchedTaskExists();
    if ((isOlder && task.StartsProgram()) || Make(task)) return true;
    if (!isOlder) task.DeleteMSSchedTask();
    return false;
}

bool ScheduledReportsHelper::ScheduleReportTaskExists() { return Task().DoesMSSchedTaskExists(); }

bool ScheduledReportsHelper::DeleteScheduleReportTask() {
    Util::TaskScheduler task = Task();
    if (!task.DoesMSSchedTaskExists() || task.DeleteMSSchedTask()) return true;
    LogError("Deleting scheduled report task failed");
    return false;
}

bool ScheduledReportsHelper::EnableScheduleReportTaskIfDisabled() {
    Util::TaskScheduler task = Task();
    if (task.DoesMSSchedTaskExists() && task.SetTaskEnabledState(true)) return true;
    LogError("Enabling the scheduled report task failed");
    return false;
}

bool ScheduledReportsHelper::IsScheduledReportDeactivatedFromOCD() {
    static TString answer;
    if (answer.IsEmpty()) answer = UtilGetPrivateProfileString("Information", "IsScheduleEnabled");
    return answer == "false";
}

void ScheduledReportsHelper::GetMemorizedReportDetails(std::list<Details>& details) {
    constexpr std::size_t kLongestDates = 259;
    for (const CMemRpt& report : AllElements()) {
        if (report.GetSize() == 0) continue;
        const TString qualified = report.GetQualifiedName();
        const std::size_t colon = qualified.Find(":");
        const TString group = colon == Util::npos ? TString() : qualified.Mid(0, colon);
        const TString dates = ReportBridgeWrapper::Instance().GetDateRangeForMemRpt(report);
        details.emplace_back(group, report.GetName(), qualified, dates.LeftChars(kLongestDates));
    }
}

void ScheduledReportsHelper::GetNumberOfMemorizedReports(int& count) {
    count = EdListViewIter(GetMemRptListPtr()).GetTotal();
}

TString ScheduledReportsHelper::GetNameOfNthMemorizedReport(int n) {
    return EdListViewIter(GetMemRptListPtr()).Nth(n).GetName();
}
