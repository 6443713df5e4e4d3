// The commands that open standard reports: "wzw:pandl_standard" and its relatives.
#pragma once
#include "engine/definitions/rptdef.h"
#include "host/shell/command.h"

class WZReportMenuCommand : public WZCommand {
public:
    // What the host shows after the report has opened.
    enum class Marketing { None, Jobs, Taxes };
    WZReportMenuCommand(HINSTANCE module, const TString& id, StandardReportType type,
                        Marketing marketing = Marketing::None);
    // Always 0: a refused or failed report has told the user.
    std::int32_t Execute(const CArguments& arguments, const WZCommandMap* map) const override;

protected:
    void AfterOpening(HWND report) const;
    const StandardReportType type_;

private:
    const Marketing marketing_;
};
