// What is said once about a report before it opens for the first time.
#include "engine/manager/internal/manager.h"
#include "host/forms/form.h"
#include "host/foundation/settings.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"
#include "ui/reportcenter/pluginbridge.h"

namespace {

constexpr short kDoNotShowAgain = 12416, kContinue = 12417;

void IntroduceItemProfitability() {
    constexpr short kForm = 12415;
    constexpr int kShown = 2677;
    if (OneTimeMessageAsked(kShown) || IsSDKClient() ||
        !PrefsTag::Current().IsItemProfitDetailEnhancementEnabled())
        return;
    bool forGood = false;
    FormOptions options;
    options.fields = {Field::Var(kDoNotShowAgain, forGood)};
    options.proc = [](FormWinTag*, FormEventType event, FormObjTag*, short object, std::int64_t,
                      std::int64_t) {
        return event == kObjClicked && object == kContinue ? std::int64_t(kClickAccept) : 0;
    };
    FormWinCreate(HINSTANCE::Engine, kForm, std::move(options));
    if (forGood) SetOneTimeMessageAsked(kShown);
}

void IntroduceTurnover() {
    constexpr int kShown = 2675;
    static const bool wanted =
        KillSwitchHelper::IsFeatureEnabled("InventoryEnhancements", "TurnOverWelcomeScreen");
    if (!wanted || !PrefsTag::Current().GetInventory() || OneTimeMessageAsked(kShown)) return;
    plugin::Guarded("Memory allocation failed for WPFContainerFormShared (LaunchTurnOverWelcomeWindow)",
                    [] { plugin::Call<std::int32_t>(plugin::kBridge, "LaunchTurnOverWelcomeWindow", 0); });
}

}  // namespace

void ShowAnyPreReportScreen(StandardReportType type) {
    if (type == rpt::kItemProfitability) IntroduceItemProfitability();
    if (type == rpt::kInventoryTurnoverByItem) IntroduceTurnover();
}
