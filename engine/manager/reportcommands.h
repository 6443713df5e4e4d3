// The commands that open standard reports: "wzw:pandl_standard" and its relatives.
#pragma once
#include "engine/report/rptdef.h"
#include "host/shell/command.h"

// Names the first argument that is not among `known`; empty: there is none.
TString ObjectionToOthers(const CArguments& arguments, std::span<const char* const> known);

// The code of a range that means certain days today, such as "Last Month".
bool IsNamedRange(std::int64_t code);

class ReportOpeningCommand : public WZCommand {
public:
    using WZCommand::WZCommand;
    // For those who typed them: which argument would be passed over, and how it is written. Empty: none.
    virtual TString ObjectionTo(const CArguments& arguments) const {
        return ObjectionToOthers(arguments, {});
    }
    // False: all that it can do is to say that its report is not part of this program.
    virtual bool HasReport() const { return true; }
};

class WZReportMenuCommand : public ReportOpeningCommand {
public:
    // The title is what a command without a menu row is called.
    WZReportMenuCommand(const TString& id, StandardReportType type, const TString& title = {});
    // Always 0: a refused or failed report has told the user.
    std::int32_t Execute(const CArguments& arguments, const WZCommandMap* map) const override;
    TString ObjectionTo(const CArguments& arguments) const override;
    bool HasReport() const override;

protected:
    void AfterOpening(HWND report) const;
    const StandardReportType type_;
};

// Families of commands with a source of their own.
void RegisterBudgetCommands();
void RegisterScheduleCommands();
void RegisterTemplateCommands();

// Schedules are for the owner alone in a company file that is not the sample. False: logged, and `refusal` is
// the entry of the host's warnings that says why.
[[nodiscard]] bool ScheduleReportPermissionAvailable(int& refusal);
