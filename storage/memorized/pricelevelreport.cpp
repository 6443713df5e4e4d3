// The item price list of one price level, and the dialog that asks which.
#include "storage/memorized/pricelevelreport.h"

#include "engine/manager/creation.h"
#include "host/forms/form.h"
#include "host/shell/companyfile.h"
#include "host/shell/reporttypes.h"

namespace PriceLevelReport {
namespace {

constexpr short kLevelForm = 12300, kLevelField = 103;

// Owned by the dialog.
struct ChosenLevel {
    CPriceLevel level{0};
    bool accepted = false;
};

std::int64_t DialogProc(FormWinTag* form, FormEventType event, FormObjTag*, short objectId, std::int64_t,
                        std::int64_t) {
    auto* choice = static_cast<ChosenLevel*>(FormWinGetRefCon(form));
    if (!choice) return 0;
    if (event == kObjClicked && objectId != kLevelField) choice->accepted = objectId == kFormOk;
    if (event != kFormDestroyed) return 0;
    const std::unique_ptr<ChosenLevel> last(choice);
    FormWinSetRefCon(form, nullptr);
    if (last->accepted && last->level.IsValid()) {
        CAbstractEdListElement* level = &last->level;
        OpenReport(rpt::kItemPriceList, {.context = level});
    }
    return 0;
}

}  // namespace

PriceLevelReportDialogCommand::PriceLevelReportDialogCommand()
    : WZCommand("wzw:price_level_report_dialog", "Open price level report dialog") {}

std::int32_t PriceLevelReportDialogCommand::Execute(const CArguments&, const WZCommandMap*) const {
    constexpr short kFormWindow = 10;
    if (!SystemIsOpen()) {
        Util::Ops::Log(Util::Ops::kUnexpected, Util::Ops::kOrdinary,
                       "A company file must be open to use this command.");
        return 0;
    }
    if (const HWND open = FindOurWindow(kFormWindow, kLevelForm, HINSTANCE::Engine)) {
        ChooseWindow(open);
        return 0;
    }
    auto* choice = new ChosenLevel;
    FormOptions options;
    options.proc = DialogProc;
    options.refCon = choice;
    options.modal = false;
    options.fields.push_back(Field::Element(kLevelField, choice->level));
    FormWinCreate(HINSTANCE::Engine, kLevelForm, std::move(options));
    return 0;
}

void PriceLevelReportDialogInitMod::Notify(const CNotifyInitMod*) {
    WZCommands.Add(new PriceLevelReportDialogCommand);
}

}  // namespace PriceLevelReport
