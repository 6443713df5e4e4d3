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

// Families of commands with a source of their own.
void RegisterBudgetCommands();
void RegisterScheduleCommands();
void RegisterTemplateCommands();

// Schedules are for the owner alone in a company file that is not the sample. False: logged, and `refusal` is
// the entry of the host's warnings that says why.
[[nodiscard]] bool ScheduleReportPermissionAvailable(int& refusal);
