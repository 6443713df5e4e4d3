#include "app/commandcheck.h"

#include "engine/manager/reportcommands.h"

namespace {

struct KnownArguments {
    const char* command;
    std::vector<const char*> names;
    bool opensReport = false;
};

// Commands other than those of the standard reports.
// clang-format off
const KnownArguments kKnown[] = {
    {"memorized_rpt",          {"RecordNumber", "ReportTitle", "ShareReport", "defaultdaterangeid", "calendartype",
                                "defaultdaterangelow", "defaultdaterangehigh", "Origin"}, true},
    {"stdreport_byid",         {"ID", "defaultdaterangeid", "calendartype", "defaultdaterangelow",
                                "defaultdaterangehigh", "Origin"}, true},
    {"itemprice_customer_ask", {}, true},
    {"inc_exp_graph",          {}, true},
    {"export_memorized",       {"FileName", "SheetName", "FromDate", "ToDate"}},
    {"import_template",        {"File"}},
    {"export_template",        {"RecordNumber", "File"}},
    {"ExportAllReports",       {"Reports"}},
    {"ExportReportsForTest",   {"File"}},
    {"ExportReportSnapshotsForTest", {"File"}},
    {"list",                   {"type"}},
    {"register",               {"account"}},
};
// clang-format on

const KnownArguments* KnownOf(const CCommandAndArgs& command) {
    for (const KnownArguments& known : kKnown)
        if (GlueCompare(known.command, command.Command()) == 0) return &known;
    return nullptr;
}

const ReportOpeningCommand* AsReportCommand(const CCommandAndArgs& command) {
    return dynamic_cast<const ReportOpeningCommand*>(WZCommands.Find(command.Command()));
}

}  // namespace

TString ObjectionTo(const CCommandAndArgs& command) {
    if (const auto* report = AsReportCommand(command)) return report->ObjectionTo(command.Arguments());
    const KnownArguments* known = KnownOf(command);
    return known ? ObjectionToOthers(command.Arguments(), known->names) : TString();
}

bool OpensAReport(const CCommandAndArgs& command) {
    const KnownArguments* known = KnownOf(command);
    return AsReportCommand(command) || (known && known->opensReport);
}
