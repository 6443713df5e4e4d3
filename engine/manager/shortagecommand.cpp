#include "engine/manager/internal/shortagecommand.h"

#include "engine/definitions/initialisers.h"
#include "engine/definitions/standardreports.h"
#include "engine/manager/creation.h"
#include "host/criteria/selections.h"
#include "host/windows/dialogs.h"

namespace {

std::unique_ptr<ReportClientData> BuildOf(const CItem& assembly, const CArguments& arguments,
                                          const TString& reply) {
    auto build = std::make_unique<ReportClientData_RecQty>();
    build->itemRecNum = unsigned(assembly.GetRecNum());
    build->reply = reply;
    build->additionalPendingQty = String2Qnty(arguments.GetString("AdditionalPending"));
    build->previousPendingQty = String2Qnty(arguments.GetString("AdditionalPendingOld"));
    build->previousPendingItem = arguments.GetString("ItemPendingOld");
    build->pendingSaved = Util::CompareStrings(arguments.GetString("PendingSaved"), "yes") == 0;
    return build;
}

}  // namespace

TString ShortageReportMenu::ObjectionTo(const CArguments& arguments) const {
    constexpr const char* kOfABuild[] = {"Assembly", "AdditionalPending", "AdditionalPendingOld",
                                         "ItemPendingOld", "PendingSaved"};
    std::int64_t record = 0;
    if (!arguments.GetLong("Assembly", record)) return WZReportMenuCommand::ObjectionTo(arguments);
    if (CItem(std::int32_t(record)).GetType() != ItemTypeType::Assembly)
        return "Assembly is not the record number of an assembly.";
    for (const char* argument : {"AdditionalPending", "AdditionalPendingOld"}) {
        const TString pieces = arguments.GetString(argument);
        if (!pieces.IsEmpty() && !HasValue(String2Qnty(pieces)))
            return ParamString("%1 is a quantity, not \"%2\".", {argument, pieces});
    }
    return ObjectionToOthers(arguments, kOfABuild);
}

std::int32_t ShortageReportMenu::Execute(const CArguments& arguments, const WZCommandMap* map) const {
    TString reply;
    return ExecuteRestAPI(arguments, map, {}, reply);
}

std::int32_t ShortageReportMenu::ExecuteRestAPI(const CArguments& arguments, const WZCommandMap* map,
                                                const TString&, TString& reply) const {
    constexpr int kAboutShortages = 2607;
    std::int64_t record = 0;
    if (!arguments.GetString("Assembly").IsEmpty() && arguments.GetLong("Assembly", record))
        OneTimeMessage(kAboutShortages);
    const CItem assembly{std::int32_t(record)};
    if (assembly.GetType() != ItemTypeType::Assembly) return WZReportMenuCommand::Execute(arguments, map);

    TCritEditTag filter;
    filter.critSwitch2 = 0;  // purchase orders, too
    filter.critItem.sel = criteria::kSet;
    filter.critItem.list = EdListSelHandle({assembly.GetRecNum()});
    DateCritTag today;
    today.range = stdreports::kToday;
    RptSetShortageMenuLaunch(true);
    OpenReport(type_,
               {.dates = &today, .filter = &filter, .clientObject = BuildOf(assembly, arguments, reply)});
    RptSetShortageMenuLaunch(false);
    return 0;
}
