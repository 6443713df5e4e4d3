#include "app/commandcheck.h"

#include "engine/definitions/standardreports.h"
#include "engine/manager/reportcommands.h"
#include "host/foundation/asciitexts.h"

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
    {"inc_exp_graph",          {"View"}, true},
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

bool IsRangeWithoutEnds(std::int64_t code) { return code == stdreports::kAllDates || IsNamedRange(code); }

// The dates of memorized_rpt and stdreport_byid count only when all that belongs to them is there.
TString ObjectionToDates(const CCommandAndArgs& command) {
    constexpr const char* kRange = "defaultdaterangeid";
    constexpr const char* kEnds[] = {"defaultdaterangelow", "defaultdaterangehigh"};
    const CArguments& arguments = command.Arguments();
    const bool hasEnds = arguments.Has(kEnds[0]) || arguments.Has(kEnds[1]);
    std::int64_t range = -1;
    if (!arguments.GetLong(kRange, range) && !hasEnds && !arguments.Has("calendartype")) return {};

    const auto isDate = [&](const char* name) {
        DateType32 date;
        return StringToDate(arguments.GetString(name), date);
    };
    const bool isNumber = arguments.GetString(kRange) == TString(std::to_string(range));
    const bool fits = range == stdreports::kCustomDates ? std::ranges::all_of(kEnds, isDate)
                                                        : !hasEnds && IsRangeWithoutEnds(range);
    const bool needsCalendar = GlueCompare(command.Command(), "memorized_rpt") == 0;
    if (isNumber && fits && (!needsCalendar || arguments.Has("calendartype"))) return {};
    return "Its dates are written defaultdaterangeid=13&calendartype=1&defaultdaterangelow=2024/1/1&"
           "defaultdaterangehigh=2024/12/31, or as the number of another range without the last two.";
}

// What begins with a number and goes on would name something else than was meant.
TString ObjectionToNumbers(const CArguments& arguments) {
    for (const char* name : {"RecordNumber", "ID", "account", "type", "ShareReport"}) {
        TString value;
        if (arguments.GetString(name, value) && !NumberIn<std::int64_t>(value))
            return ParamString("%1 is a number, not \"%2\".", {name, value});
    }
    return {};
}

}  // namespace

TString ObjectionTo(const CCommandAndArgs& command) {
    if (const auto* report = AsReportCommand(command)) return report->ObjectionTo(command.Arguments());
    const KnownArguments* known = KnownOf(command);
    if (!known) return {};
    TString objection = ObjectionToOthers(command.Arguments(), known->names);
    if (objection.IsEmpty()) objection = ObjectionToNumbers(command.Arguments());
    return objection.IsEmpty() ? ObjectionToDates(command) : objection;
}

bool OpensAReport(const CCommandAndArgs& command) {
    const KnownArguments* known = KnownOf(command);
    std::int64_t shares = 0;  // a report that is shared gets no window
    command.Arguments().GetLong("ShareReport", shares);
    return AsReportCommand(command) || (known && known->opensReport && shares < 1);
}
