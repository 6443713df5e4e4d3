#include "app/plugins/plugins.h"

#include <QVBoxLayout>

#include "app/plugins/collectionscenter.h"
#include "app/plugins/reportcenter.h"
#include "app/plugins/schedules.h"
#include "app/plugins/sharewindow.h"
#include "app/plugins/todobox.h"
#include "engine/report/usage.h"
#include "host/output/usagelog.h"
#include "host/windows/qtbridge.h"
#include "ui/reportcenter/launchers.h"

namespace {

std::int32_t LogTrackingEvent(const CArguments& arguments, const WZCommandMap*) {
    std::int64_t type = 0, id = 0;
    arguments.GetLong("eventType", type);
    arguments.GetLong("eventId", id);
    LogUsagePair(TrackingPair::Event, std::uint32_t(type), std::uint32_t(id));
    return 0;
}

struct Launcher {
    const char* command;
    FeatureLauncher* procedure;
    CommandUse use{};
};
// clang-format off
const Launcher kLaunchers[] = {
    {"moneybar",            OpenMoneyBar},
    {"expense_tracker",     OpenExpenseTracker},
    {"payme",               OpenWPFPaymentCenter},
    {"lead_center",         OpenWPFLeadCenter},
    {"wz_calendar",         OpenWPFWZCalendar},
    {"todo_center",         OpenWPFToDoCenter},
    {"merge_vendors",       OpenMergeVendors},
    {"launch_pad",          OpenWPFLaunchPad},
    {"receive_payment",     OpenWPFWZReceivePayment, {CommandWork::InAWindow, {"ipdprioritycode"}}},
    {"lending_offer",       OpenFundaraBanner},
    {"vat_selection",       OpenVatSelectionScreen},
    {"help_me_choose",      HelpMeChoose},
    {"native_shell",        NativeShellPlaygroundLaunch},
    {"share_template",      OpenWPFShareTemplate, {CommandWork::InAWindow, {"metadataXml"}}},
    {"TrackingLogEventCmd", LogTrackingEvent, {CommandWork::Unattended, {"eventType", "eventId"}}},
};
// clang-format on

}  // namespace

void RegisterPlugins() {
    for (const Launcher& launcher : kLaunchers)
        WZCommands.Add(
            new WZGenericCommand(HINSTANCE::MainWindow, launcher.command, launcher.procedure, launcher.use));

    AddReportCenterEntries();
    // One line for each plug-in.
    AddCollectionsPlugin();
    AddSchedulePlugin();
    AddSharePlugin();
    AddToDoBox();
}

std::int64_t FillPluginWindow(HWND room, CompanyView* content) {
    QWidget* parent = WidgetOf(room);
    if (!parent) {
        delete content;
        return 0;
    }
    if (!parent->layout()) (new QVBoxLayout(parent))->setContentsMargins(0, 0, 0, 0);
    parent->layout()->addWidget(content);
    parent->setFocusProxy(content);
    content->show();
    return 1;
}
