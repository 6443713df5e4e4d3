// The form that explains the three ways to a report of one's own, and starts the one that is chosen.
#include "engine/manager/creation.h"
#include "host/forms/form.h"
#include "host/shell/reporttypes.h"
#include "host/shell/users.h"
#include "ui/reportcenter/launchers.h"

namespace {

constexpr short kHelpForm = 2800;
enum HelpObject : short {
    kCloseButton = 51,
    kHelp = 53,
    kSummaryLink = 2706,
    kDetailLink = 2711,
    kQueriesLink = 2805
};

std::int64_t HelpMeChooseFormProc(FormWinTag* form, FormEventType event, FormObjTag*, short object,
                                  std::int64_t, std::int64_t) {
    if (event == kFormBeforeShow) FormWinCenterWindow(form);
    if (event != kObjClicked) return 0;
    switch (object) {
        case kHelp:
            ExecuteCommand(CCommandAndArgs(
                "wzw:wzhelp?action=show&hapid=HAP_SUMMARY_TRXN_DETAIL&scope=topic&mode=default"));
            return kClickHandled;
        case kCloseButton:
        case kSummaryLink:
        case kDetailLink:
        case kQueriesLink:
            return kClickAccept;
        default:
            return kClickOrdinary;
    }
}

}  // namespace

std::int32_t HelpMeChoose(const CArguments&, const WZCommandMap*) {
    short chosen = kCloseButton;
    FormOptions options;
    options.proc = HelpMeChooseFormProc;
    options.result = &chosen;
    FormWinCreate(HINSTANCE::Engine, kHelpForm, std::move(options));

    // Only now, so that the report and its own dialog do not open behind this one.
    if (chosen == kSummaryLink) OpenReport(rpt::kCustomSummary);
    if (chosen == kDetailLink) OpenReport(rpt::kCustomDetail);
    if (chosen == kQueriesLink && ApproveLaunchWZCommand::ApproveAll("SetupODBCUsers")) ODBCSetup();
    return 0;
}
