// The commands of scheduled reports. They see to who may use them; the schedules, their windows and the
// runner are entries of a plug-in.
#include "engine/manager/internal/manager.h"
#include "engine/manager/reportcommands.h"
#include "host/shell/companyfile.h"
#include "host/shell/users.h"
#include "host/windows/dialogs.h"
#include "host/windows/window.h"
#include "storage/memorized/scheduledreports.h"
#include "ui/reportcenter/pluginbridge.h"
#include "ui/reportcenter/reportcenterform.h"

namespace {

using Util::Ops::kError, Util::Ops::kOrdinary;
using Util::Ops::Log;

// An entry that answers a number; `absent` when there is none.
int Ask(const char* entry, int absent) {
    const auto* function = PluginRegistry::Instance().Find<int()>(plugin::kBridge, entry);
    return function ? (*function)() : absent;
}

void TellRefusal(int refusal) {
    constexpr int kHostWarnings = 2003;
    WarnMsgO(MsgText(GetWZWinInstance(), kHostWarnings, refusal).Arg(GetOwnerUserName()));
}

bool MayUseSchedules() {
    int refusal = 0;
    if (ScheduleReportPermissionAvailable(refusal)) return true;
    TellRefusal(refusal);
    return false;
}

class WZRunScheduledReportsCommand : public WZCommand {
public:
    WZRunScheduledReportsCommand()
        : WZCommand("wzw:runscheduledreports", "Runs all the scheduled reports configured") {}
    TString VisibleName() const override { return "Run Scheduled Reports"; }
    CommandUse Use() const override { return {CommandWork::Unattended}; }

    // Fails also when a report that was due could not be written.
    std::int32_t Execute(const CArguments&, const WZCommandMap*) const override {
        if (int refusal = 0; !ScheduleReportPermissionAvailable(refusal)) {
            Log(kError, kOrdinary, "Scheduled Reports: No permission available. Unable to execute schedules");
            if (IsHeadless()) TellRefusal(refusal);  // else the hourly run would disturb the user
            return E_FAIL;
        }
        if (ScheduledReportsHelper::IsScheduledReportDeactivatedFromOCD()) {
            ScheduledReportsHelper::DeleteScheduleReportTask();
            Log(Util::Ops::kWarning, kOrdinary, "Scheduled Reports: Deactivated from OCD");
            return E_FAIL;
        }
        return Ask("RunScheduledReports", S_OK);
    }
};

std::int32_t SetupScheduleRptCmd(const CArguments&, const WZCommandMap*) {
    if (MayUseSchedules()) plugin::Call<>(plugin::kBridge, "LaunchScheduleSetupWindow");
    return 0;
}

// Without the system's task the schedules still run while their company file is open, so they stay active.
void RepairHourlyTask() {
    if (ScheduledReportsHelper::SetupScheduleReportTask() &&
        ScheduledReportsHelper::EnableScheduleReportTaskIfDisabled())
        plugin::Call<>(plugin::kBridge, "PromptEMailPasswordIfRequired");
}

std::int32_t OpenScheduledReportsCenterCmd(const CArguments&, const WZCommandMap*) {
    constexpr FeatureWindowLook kLook = {plugin::kBridge,
                                         "LaunchScheduleReportCenter",
                                         100022,
                                         ReportCenterFormKind::ScheduledReports,
                                         750,
                                         580,
                                         0};
    static FeatureWindow center;
    if (!MayUseSchedules() || center.BringForward()) return 0;
    if (center.Open(kLook, "Scheduled Report Center") && Ask("GetNumberOfActiveSchedulesSetup", 0) > 0)
        RepairHourlyTask();
    return 0;
}

}  // namespace

bool ScheduleReportPermissionAvailable(int& refusal) {
    const struct {
        bool applies;
        int message;
        const char* reason;
    } refusals[] = {{!CurrentUserIsOwner(), 2933, "User is not admin"},
                    {MultiUserMode(), 2934, "Company file is in multi-user mode"},
                    {CompanyFile::IsSample(), 2935, "Does not support Sample company file"}};
    for (const auto& one : refusals) {
        if (!one.applies) continue;
        Log(kError, kOrdinary, "Scheduled Reports Permission: %s", one.reason);
        refusal = one.message;
        return false;
    }
    return true;
}

void RegisterScheduleCommands() {
    WZCommands.Add(new WZRunScheduledReportsCommand);
    WZCommands.Add(new WZGenericCommand(HINSTANCE::Engine, "setup_scheduled_rpt", SetupScheduleRptCmd));
    WZCommands.Add(
        new WZGenericCommand(HINSTANCE::Engine, "scheduled_rpt_center", OpenScheduledReportsCenterCmd));
}
