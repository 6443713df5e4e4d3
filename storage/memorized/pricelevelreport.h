// The command that asks for a price level and opens the item price list with that level's prices.
#pragma once
#include "host/shell/command.h"
#include "host/shell/notifications.h"

namespace PriceLevelReport {

// The dialog does not wait: the report opens when it is closed with OK. There is one dialog at most.
class PriceLevelReportDialogCommand : public WZCommand {
public:
    PriceLevelReportDialogCommand();
    std::int32_t Execute(const CArguments& arguments, const WZCommandMap* map) const override;  // always 0
};

// Adds the command when the modules have started.
class PriceLevelReportDialogInitMod : public CNotify<CNotifyInitMod> {
    void Notify(const CNotifyInitMod*) override;
};

}  // namespace PriceLevelReport
