// The commands of the shortage reports. With the argument "Assembly" (its record number) they show what is
// short for one build of "AdditionalPending" pieces.
#pragma once
#include "engine/manager/reportcommands.h"

class ShortageReportMenu : public WZReportMenuCommand {
public:
    using WZReportMenuCommand::WZReportMenuCommand;
    std::int32_t Execute(const CArguments& arguments, const WZCommandMap* map) const override;
    std::int32_t ExecuteRestAPI(const CArguments& arguments, const WZCommandMap* map, const TString& request,
                                TString& reply) const override;
    TString ObjectionTo(const CArguments& arguments) const override;
};
