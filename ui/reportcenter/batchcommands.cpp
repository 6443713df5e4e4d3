/*
 * Supplies the shortcut actions for the report center, the feature windows and app shell plug-ins,
 * and the handlers that create them. Five window actions share one class, which finds its row in
 * kActions by type number whenever it needs a label, command, icon or area; the navigator and the
 * plug-in action carry their own values. A handler makes a default command of its class, so the
 * type number given to the handler must be the one the command's constructor uses.
 */
#include "ui/reportcenter/batchcommands.h"

#include "host/shell/command.h"
#include "host/shell/preferences.h"

using Util::TString;

namespace {

constexpr int kCommandNames = 5700, kCommandTips = 5701;  // by form
constexpr int kTipsByType = 11900;
constexpr int kNavigatorForm = 44, kReportCenterForm = 59;
constexpr std::int32_t kNavigatorMenuCommand = 1067;
constexpr std::int32_t kNavigatorIcon = 10135, kNavigatorArea = 6, kNavigatorIconType = 5;
constexpr std::int32_t kNoArea = 0, kNoIconType = -1;

struct IconBarAction {
    std::int32_t type;
    const char* command;
    const char* label;
    std::int32_t icon, area, iconType;
    bool needsSingleCurrency;
};
// clang-format off
constexpr IconBarAction kActions[] = {
    {batchtype::kReportCenter,  "wzw:ReportNavigator?src=iconbar", "Reports",        10152, 2, 10, false},
    {batchtype::kCalendar,      "wzw:wz_calendar",                 "Calendar",       10176, 0, 12, false},
    {batchtype::kIncomeTracker, "wzw:moneybar",                    "Income Tracker", 10185, 0, 12, true},
    {batchtype::kBillTracker,   "wzw:expense_tracker",             "Bill Tracker",   10232, 0, 12, true},
    {batchtype::kLeadCenter,    "wzw:lead_center",                 "Leads",          10175, 0, 12, false},
};
// clang-format on

const IconBarAction& ActionOf(std::int32_t type) {
    // The type must have a row, because the result of the search is dereferenced as it stands.
    // kReportNavigator and kAppShell have none, and their classes do not come here.
    return *std::ranges::find(kActions, type, &IconBarAction::type);
}

// Makes a handler for one command class and keeps the constructors of its base. Command must be
// constructible without arguments.
template <class Command, class Base = BatchHandler>
struct HandlerOf : Base {
    using Base::Base;
    BatchCommand* NewCommand() override { return new Command; }
};
using RptNavBatchHandler = HandlerOf<RptNavBatchCommand, TBarHandler>;
using ReportCenterBatchHandler = HandlerOf<ReportCenterBatchCommand, TBarHandler>;

}  // namespace

RptNavBatchCommand::RptNavBatchCommand()
    : MenuItemBatchCommand(batchtype::kReportNavigator, kNavigatorMenuCommand) {}
void RptNavBatchCommand::GetName(TString& name) const {
    name = GetWZWinString(kCommandNames, kNavigatorForm);
}
void RptNavBatchCommand::GetToolTip(TString& tip) const {
    tip = GetWZWinString(kCommandTips, kNavigatorForm);
}
std::int32_t RptNavBatchCommand::DefaultIconID() const { return kNavigatorIcon; }
std::int32_t RptNavBatchCommand::DefaultFeatureArea() const { return kNavigatorArea; }
std::int32_t RptNavBatchCommand::GetIconType() const { return kNavigatorIconType; }

IconBarBatchCommand::IconBarBatchCommand(std::int32_t itsType) : WZCommandBatchCommand(itsType) {
    SetName(ActionOf(itsType).label);
    // No area and no icon type are passed here; the overrides below give both from the row.
    Init(ActionOf(itsType).command, kNoArea, kNoIconType);
}
bool IconBarBatchCommand::ShouldIBeDisplayed() const {
    // With several currencies in use, Income Tracker and Bill Tracker are hidden; the other three
    // rows stay.
    return !ActionOf(Type()).needsSingleCurrency || !PrefsTag::Current().GetUseMultiCurrency();
}
// The type number itself picks the string: the calendar's tip is looked up with 11900 and 123.
void IconBarBatchCommand::GetToolTip(TString& tip) const { tip = GetWZWinString(kTipsByType, Type()); }
std::int32_t IconBarBatchCommand::DefaultIconID() const { return ActionOf(Type()).icon; }
std::int32_t IconBarBatchCommand::DefaultFeatureArea() const { return ActionOf(Type()).area; }
std::int32_t IconBarBatchCommand::GetIconType() const { return ActionOf(Type()).iconType; }

WZAppshellBatchCommand::WZAppshellBatchCommand(const TString& pluginId)
    : WZCommandBatchCommand(batchtype::kAppShell) {
    SetName(pluginId);
    Init(pluginId, kNoArea, kNoIconType);
}

// The stored string is an identifier, not a command. It travels as an argument of one fixed
// command that is the same for all plug-ins.
CCommandAndArgs WZAppshellBatchCommand::CommandToRun() const {
    CArguments arguments;
    arguments.PutString("pluginid", GetCommandString());
    arguments.PutString("plugincontext", "VIEW_SHORTCUT");
    return {"wzw:launch_appshell_plugin", arguments};
}

std::vector<std::unique_ptr<BatchHandler>> MakeReportCenterBatchHandlers() {
    using namespace batchtype;
    std::vector<std::unique_ptr<BatchHandler>> handlers;
    // The two bar handlers also take a form number, 44 and 59; the others need only their type.
    handlers.push_back(std::make_unique<RptNavBatchHandler>(kReportNavigator, kNavigatorForm));
    handlers.push_back(std::make_unique<ReportCenterBatchHandler>(kReportCenter, kReportCenterForm));
    handlers.push_back(std::make_unique<HandlerOf<WZCalendarBatchCommand>>(kCalendar));
    handlers.push_back(std::make_unique<HandlerOf<WZMoneyBarBatchCommand>>(kIncomeTracker));
    handlers.push_back(std::make_unique<HandlerOf<WZBillTrackerBatchCommand>>(kBillTracker));
    handlers.push_back(std::make_unique<HandlerOf<WPFLeadCenterBatchCommand>>(kLeadCenter));
    handlers.push_back(std::make_unique<HandlerOf<WZAppshellBatchCommand>>(kAppShell));
    return handlers;
}
